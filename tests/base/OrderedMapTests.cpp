/*
 * Checks OrderedMap and OrderedSet for their order of walking, which depends on which places
 * removed entries have left free. A random run performs the same steps on the map and on Model, a
 * slow but plain version of the rules, and compares the two. The other tests fix what callers lean
 * on: entries that stay at their address, and sets that may change during a walk.
 */
#include "base/OrderedSet.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <random>
#include <string>

using namespace Quillmont::Base;

namespace {

/// The described order in its plainest form: a list of places, and the emptied ones in the order they were emptied.
class Model {
public:
    bool Add(int key, const std::string& value) {
        if (Find(key)) return false;
        if (_holes.empty()) _places.emplace_back();
        // The place emptied last is filled first. Without a hole it is the one just appended, so
        // both checks of _holes have to come before the pop.
        const std::size_t place = _holes.empty() ? _places.size() - 1 : _holes.back();
        if (!_holes.empty()) _holes.pop_back();
        _places[place] = {key, value};
        return true;
    }
    bool Remove(int key) {
        for (std::size_t i = 0; i < _places.size(); ++i) {
            if (!_places[i] || _places[i]->first != key) continue;
            // The place stays in the list as an empty one, so the entries behind it keep their
            // positions.
            _places[i].reset();
            _holes.push_back(i);
            return true;
        }
        return false;
    }
    std::string* Find(int key) {
        for (auto& place : _places)
            if (place && place->first == key) return &place->second;
        return nullptr;
    }
    // Forgets the holes as well, so the next entry goes to place 0 again.
    void Clear() { *this = Model(); }
    std::vector<std::pair<int, std::string>> Walk() const {
        std::vector<std::pair<int, std::string>> walked;
        for (const auto& place : _places)
            if (place) walked.push_back(*place);
        return walked;
    }

private:
    std::vector<std::optional<std::pair<int, std::string>>> _places;
    std::vector<std::size_t> _holes;
};

using Map = OrderedMap<int, std::string>;

std::vector<std::pair<int, std::string>> WalkOf(const Map& map) { return {map.begin(), map.end()}; }

} // namespace

TEST(OrderedMap, KeepsTheOrderThroughRandomUse) {
    for (unsigned seed = 0; seed < 40; ++seed) {
        std::mt19937 random(seed);
        // With 12 keys, from -6 to 5, most steps hit keys that were used before and holes are
        // filled again and again. With 300 keys, from -150 to 149, the map grows larger.
        const int keys = seed % 2 ? 12 : 300;
        Map map;
        Model model;
        for (int step = 0; step < 1500; ++step) {
            const int key = static_cast<int>(random() % static_cast<unsigned>(keys)) - keys / 2;
            const std::string value = std::to_string(step);
            switch (random() % 12) {
            case 0:
            case 1:
            case 2:
            case 3:
                EXPECT_EQ(map.Add(key, value), model.Add(key, value));
                break;
            case 4:
            case 5:
            case 6:
            case 7:
                EXPECT_EQ(map.Remove(key), model.Remove(key));
                break;
            case 8:
                map.Set(key, value);
                // Setting a key that exists changes the value and leaves its place alone; a new
                // key is placed as by Add().
                if (!model.Add(key, value)) *model.Find(key) = value;
                break;
            case 9:
                map[key] += value;
                // Does nothing if the key exists. If not, the entry starts out empty, as map[key]
                // has to do, and the value is appended to that.
                model.Add(key, {});
                *model.Find(key) += value;
                break;
            case 10:
                if (random() % 40 == 0) map.Clear(), model.Clear();
                break;
            default:
                // The model is left as it is: copying, or moving out and back, must change neither
                // the entries nor the places that later ones will take.
                if (random() % 2) map = Map(map); // a copy has the holes of its original
                else map = std::exchange(map, Map());
            }
            ASSERT_EQ(map.Contains(key), model.Find(key) != nullptr);
            if (map.Contains(key)) {
                ASSERT_EQ(*map.Find(key), *model.Find(key));
            }
            if (step % 10 == 0) {
                ASSERT_EQ(WalkOf(map), model.Walk()) << "seed " << seed << ", step " << step;
            }
        }
        EXPECT_EQ(map.Count(), model.Walk().size());
    }
}

TEST(OrderedMap, EntriesStayInMemoryWhileOthersComeAndGo) {
    Map map;
    map.Add(0, "first");
    const std::string* value = map.Find(0);
    // Thousands of additions make the map grow, and the removals leave holes all over it; the
    // pointer from before has to outlast both.
    for (int i = 1; i < 5000; ++i) map.Add(i, "more");
    for (int i = 1; i < 5000; i += 2) map.Remove(i);
    EXPECT_EQ(map.Find(0), value);
    EXPECT_EQ(*value, "first");
}

TEST(OrderedSet, MayChangeWhileItIsWalked) {
    struct Case {
        char at;
        std::string remove, add, walked;
    };
    const Case cases[] = {
        {'b', "b", "", "abcd"},    // the one it stands on
        {'a', "bc", "", "ad"},     // what is ahead
        {'c', "a", "", "abcd"},    // what is behind
        {'d', "", "xy", "abcdxy"}, // added at the end: met
        {'b', "b", "x", "abcd"},   // taking a place behind or under it: not met
        {'a', "c", "x", "abxd"},   // taking a place ahead: met
        {'c', "abcd", "", "abc"},
    };
    for (const Case& now : cases) {
        OrderedSet<char> set;
        for (char c : std::string("abcd")) set.Add(c);
        std::string walked;
        for (char c : set) {
            walked += c;
            if (c != now.at) continue;
            // Removing comes first so that the added ones find holes. At 'a', removing c frees
            // place 2 and x takes it, still ahead of the walk: a, b, x, d.
            for (char gone : now.remove) set.Remove(gone);
            for (char added : now.add) set.Add(added);
        }
        EXPECT_EQ(walked, now.walked) << "at " << now.at << " -" << now.remove << " +" << now.add;
    }
}

TEST(OrderedSet, AnEmptiedSetFillsItsPlacesFromTheLastOneEmptied) {
    OrderedSet<std::string> set;
    for (const char* name : {"a", "b"}) set.Add(name);
    while (!set.IsEmpty()) set.Remove(*set.begin()); // the key given is the entry's own
    // Place 0 was emptied first and place 1 last, so x goes to place 1 and y to place 0, which
    // puts y in front.
    for (const char* name : {"x", "y"}) set.Add(name);
    EXPECT_EQ(*set.begin(), "y");
    // Clearing is not the same as removing one by one: no order of holes remains, and x is in
    // front this time.
    set.Clear();
    for (const char* name : {"x", "y"}) set.Add(name);
    EXPECT_EQ(*set.begin(), "x");
    EXPECT_NE(std::ranges::find(set, "y"), set.end());
}
