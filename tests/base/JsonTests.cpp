#include "base/Json.h"
#include "base/Event.h"
#include "base/InlineFunction.h"
#include "base/Instance.h"
#include "base/ListSort.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/ScopeGuard.h"
#include "base/Text.h"
#include <gtest/gtest.h>

using namespace Quillmont::Base;

namespace {
struct Inner {
    int p = 0;
    void Fields(JsonFields& f) { f("p", p); }
};
struct Outer {
    int count = 7;
    float speed = 0.1f;
    std::optional<std::string> name;
    std::vector<Inner> items;
    Json rest;
    void Fields(JsonFields& f) { f("count", count)("speed", speed)("name", name)("items", items).Rest(rest); }
};
} // namespace

TEST(Json, RecordsReadAndWriteThroughOneFieldList) {
    const auto record = FromJson<Outer>(R"({"items":[{"p":3},{}],"later":[1,{"a":null}]})");
    EXPECT_EQ(record.count, 7);
    ASSERT_EQ(record.items.size(), 2u);
    EXPECT_EQ(record.items[0].p, 3);
    EXPECT_EQ(ToJson(record), R"({"count":7,"speed":0.1,"items":[{"p":3},{"p":0}],"later":[1,{"a":null}]})");
    EXPECT_THROW(FromJson<Outer>("{\"count\":"), JsonError);
}

TEST(Text, FormatsLikeTheGameWritesThem) {
    EXPECT_EQ(Format("[{0:0.00}s] {1}", 1.5f, "x"), "[1.50s] x");
    EXPECT_EQ(Format("{0:D3}|{1:X2}|{0}|{2}", -7, 171, true), "-007|AB|-7|True");
}

TEST(Event, RaiseWorksOnTheListAsItWas) {
    struct Owner : Trackable {
        Event<int>* event = nullptr;
        std::string heard;
        void First(int n) {
            heard += std::to_string(n);
            event->Remove(Bind(this, &Owner::Second));
            event->Add(Bind(this, [this](int) { heard += "late"; }));
        }
        void Second(int) { heard += "second"; }
    };
    Event<int> event;
    auto owner = std::make_unique<Owner>();
    owner->event = &event;
    event.Add(Bind(owner.get(), &Owner::First));
    event.Add(Bind(owner.get(), &Owner::Second));
    event.Raise(1);
    EXPECT_EQ(owner->heard, "1second");
    owner.reset();
    event.Raise(2);
}
