#include "base/OrderedSet.h"
#include <gtest/gtest.h>
#include <string>

using namespace Quillmont::Base;

TEST(OrderedSet, NewEntryTakesThePlaceRemovedLast) {
    OrderedSet<char> set;
    for (char c : {'a', 'b', 'c', 'd'}) set.Add(c);
    set.Remove('b');
    set.Remove('c');
    set.Add('x');
    set.Add('y');
    std::string walked;
    for (char c : set) walked += c;
    EXPECT_EQ(walked, "ayxd");
}
