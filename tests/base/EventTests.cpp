/*
 * Puts Event, Subscription, Callback and InlineFunction through the cases where handlers change
 * things while they run. Handlers write to one shared string, and its text shows who was called
 * and in which order. Two rules run through the event tests: a raise works on the handlers that
 * were there when it began, and a handler whose owner has died is silent at once. The random test
 * checks both against a simple model with raises inside raises.
 */
#include "base/Event.h"
#include "base/InlineFunction.h"
#include "base/Random.h"
#include <functional>
#include <gtest/gtest.h>
#include <map>
#include <string>

using namespace Quillmont::Base;

namespace {

// Shared by the handlers of the whole file, so a test has to clear it, or go through Raised,
// before it compares.
std::string heard;

// Being Trackable lets a bound handler find out that its owner is gone, so a test may destroy a
// listener without removing it first.
struct Listener : Trackable {
    explicit Listener(std::string n) : name(std::move(n)) {}
    void Hear(int) { heard += name; }
    void HearToo(int) { heard += name + "2"; }
    int Ask(int n) const { return n + 1; }
    std::string name;
};

void Free(int) { heard += "free"; }

struct EventTest : testing::Test {
    EventTest() { heard.clear(); }
    std::string Raised() {
        heard.clear();
        event->Raise(0);
        return heard;
    }
    // Event and listeners are held by pointers so that a test can destroy them at a chosen moment,
    // even from inside a handler.
    std::unique_ptr<Event<int>> event = std::make_unique<Event<int>>();
    std::unique_ptr<Listener> a = std::make_unique<Listener>("a"), b = std::make_unique<Listener>("b");
};

} // namespace

TEST_F(EventTest, MembershipGoesByIdentity) {
    // A handler is known by its owner and its method. The same pair may join twice and is then
    // called twice, while an empty handler is not added at all.
    event->Add(Bind(a.get(), &Listener::Hear));
    event->Add(Bind(b.get(), &Listener::Hear));
    event->Add(Bind(a.get(), &Listener::Hear));
    event->Add(Free);
    event->Add(nullptr);
    EXPECT_EQ(Raised(), "abafree");
    EXPECT_FALSE(event->Remove(Bind(a.get(), &Listener::HearToo)));
    EXPECT_TRUE(event->Remove(Bind(a.get(), &Listener::Hear))); // the later one
    EXPECT_EQ(Raised(), "abfree");
    EXPECT_TRUE(event->Remove(Free));
    // A lambda has no name to go by, so only a copy of the handler that was added finds it again.
    // The one written out anew below has the same text but another identity.
    const Action<int> lambda = Bind(b.get(), [](int) { heard += "lambda"; });
    event->Add(lambda);
    EXPECT_FALSE(event->Remove(Bind(b.get(), [](int) { heard += "lambda"; })));
    EXPECT_TRUE(event->Remove(lambda));
    EXPECT_EQ(Raised(), "ab");
}

TEST_F(EventTest, ARaiseWorksOnTheListAsItWas) {
    event->Add([this](int) {
        heard += "(";
        event->Remove(Bind(a.get(), &Listener::Hear)); // still called
        b.reset();                                     // silent from now on
        event->Add([](int) { heard += "new"; });       // hears the next raise
    });
    event->Add(Bind(a.get(), &Listener::Hear));
    event->Add(Bind(b.get(), &Listener::Hear));
    // The first handler has removed a, but a is on the list this raise works on and is still
    // heard. The owner of b is dead, which counts at once.
    EXPECT_EQ(Raised(), "(a");
    // This raise adds another "new" as well, but only the one from the first raise is heard.
    EXPECT_EQ(Raised(), "(new");
}

TEST_F(EventTest, AHandlerMayRaiseClearOrDestroyTheEvent) {
    int depth = 0;
    // Three raises run inside each other and the innermost clears the event. Each still has a on
    // its own list, so three x come on the way in and three a on the way out.
    event->Add([&](int) {
        heard += "x";
        if (++depth < 3) event->Raise(0);
        else event->Clear();
    });
    event->Add(Bind(a.get(), &Listener::Hear));
    EXPECT_EQ(Raised(), "xxxaaa");
    EXPECT_TRUE(event->IsEmpty());

    // The handler destroys the event in the middle of its raise, so the list being walked has to
    // outlive the event for a to be heard.
    event->Add([this](int) { event.reset(); });
    event->Add(Bind(a.get(), &Listener::Hear));
    heard.clear();
    event->Raise(0);
    EXPECT_EQ(heard, "a");
}

TEST_F(EventTest, ASubscriptionEndsItsOwnMembershipOnly) {
    Subscription first = event->Subscribe(Bind(a.get(), &Listener::Hear));
    Subscription second = event->Subscribe(Bind(b.get(), &Listener::Hear));
    Subscription third = event->Subscribe(Bind(a.get(), &Listener::Hear));
    // The first and third subscriptions hold equal handlers. Remove would take the later one, but
    // a subscription ends exactly its own, so b now comes before a.
    first.Reset();
    EXPECT_EQ(Raised(), "ba");
    // Assigning ends the third membership, the last a, before it takes over that of b.
    third = std::move(second); // ends what it held
    EXPECT_EQ(Raised(), "b");
    event.reset();
    third.Reset(); // the event may be gone
}

TEST_F(EventTest, GoneOwnersLeaveAndTheirAddressesAreNotMistaken) {
    // Both listeners are built in the same memory, so they share an address. If only addresses
    // were compared, the young one would be taken for the dead one and could remove its handler.
    alignas(Listener) std::byte memory[sizeof(Listener)];
    auto* old = new (memory) Listener("old");
    event->Add(Bind(old, &Listener::Hear));
    old->~Listener();
    auto* young = new (memory) Listener("young");
    EXPECT_FALSE(event->Remove(Bind(young, &Listener::Hear)));
    EXPECT_EQ(Raised(), "");
    event->Add(Bind(young, &Listener::Hear));
    // The handler of the dead listener no longer counts, only the new one.
    EXPECT_EQ(event->Count(), 1u);
    // Nothing else destroys an object that was built in place.
    young->~Listener();
}

TEST_F(EventTest, WhatAGoneHandlerHeldMayJoin) {
    const auto join = [this](void*) { event->Add(Free); };
    // A shared_ptr made from null and a deleter still calls the deleter when its last copy goes.
    // So join runs when the event drops the handler of a, which means that the event is changed
    // while it is clearing up.
    event->Add(Bind(a.get(), [last = std::shared_ptr<void>(nullptr, join)](int) {}));
    a.reset();
    event->Add(Bind(b.get(), &Listener::Hear));
    // Had Free joined as soon as a died, it would come first. The order shows that b got its place
    // before the dead handler was dropped.
    EXPECT_EQ(Raised(), "bfree");
}

/// Handlers join, leave, raise, clear and die at random, also inside each other; a list of names tells who is next.
TEST(Event, RandomHandlersAreCalledAsTheListWasWhenTheRaiseBegan) {
    // Holds a reference to the function and not a copy, as that function gets its body only later,
    // once the model it uses is complete.
    struct Member : Trackable {
        Member(int id, std::function<void(int)>& called) : id(id), called(called) {}
        void Hear() { called(id); }
        int id;
        std::function<void(int)>& called;
    };
    // The model of one raise: the list as it was at the start and the place of the handler
    // expected next.
    struct Raise {
        std::vector<int> list;
        std::size_t next = 0;
    };
    for (std::uint64_t seed = 0; seed < 3000; ++seed) {
        Random random(seed);
        Event<> event;
        std::map<int, std::unique_ptr<Member>> members;
        std::vector<int> list; // who has joined, in their order
        // Works as a stack: the last entry is the innermost raise, the one whose handlers are
        // being called.
        std::vector<Raise> raises;
        int lastId = 0;
        std::function<void(int)> called;
        // Members that died since the raise began are not called, so the model steps over them
        // too.
        const auto skipGone = [&](Raise& raise) {
            while (raise.next < raise.list.size() && !members.contains(raise.list[raise.next])) ++raise.next;
        };
        const auto change = [&] {
            const auto any = members.empty()
                                 ? members.end()
                                 : std::next(members.begin(), random.Range(0, static_cast<int>(members.size())));
            switch (any == members.end() ? 0 : random.Range(0, 12)) {
            case 0:
            case 1:
            case 2: {
                // Ids are never used again, so a dead one left in a list cannot be mistaken for a
                // newcomer.
                const int id = ++lastId;
                event.Add(Bind((members[id] = std::make_unique<Member>(id, called)).get(), &Member::Hear));
                list.push_back(id);
                return;
            }
            case 3:
            case 4: // once more
                event.Add(Bind(any->second.get(), &Member::Hear));
                list.push_back(any->first);
                return;
            case 5:
            case 6:
            case 7: {
                const auto latest = std::find(list.rbegin(), list.rend(), any->first);
                EXPECT_EQ(event.Remove(Bind(any->second.get(), &Member::Hear)), latest != list.rend());
                // Remove takes the latest equal handler, so the model searches from the back. The
                // base of a reverse iterator lies one element further on, hence the step before
                // it: from 1, 2, 1 the last 1 goes.
                if (latest != list.rend()) list.erase(std::next(latest).base());
                return;
            }
            case 8:
                if (random.Range(0, 4) != 0) return;
                event.Clear();
                list.clear();
                return;
            case 9:
            case 10:
                // The index already points past the running handler, so the one before it is the
                // member now being called, and that one is spared. The index is at least 1 here,
                // as within a raise changes come only from handlers. Members running in outer
                // raises may die, for Hear reads nothing of its own after the call.
                if (raises.empty() || raises.back().list[raises.back().next - 1] != any->first) members.erase(any);
                return;
            default:
                if (raises.size() >= 3) return;
                // The copy is taken before the event is raised, as handlers change the list while
                // it runs. At most three raises are nested, which keeps a run finite.
                raises.push_back({list});
                event.Raise();
                skipGone(raises.back());
                // Whoever is left once the raise has ended must be dead; anyone alive would have
                // been passed over.
                EXPECT_EQ(raises.back().next, raises.back().list.size());
                raises.pop_back();
            }
        };
        called = [&](int id) {
            // The reference must not be used once the changes below begin, since a nested raise
            // can make the vector grow and move its entries.
            Raise& raise = raises.back();
            skipGone(raise);
            ASSERT_LT(raise.next, raise.list.size());
            ASSERT_EQ(raise.list[raise.next++], id) << "seed " << seed;
            for (int i = random.Range(0, 3); i > 0; --i) change();
        };
        for (int i = 0; i < 60; ++i) change();
    }
}

TEST(Callback, EmptyOnesOfEveryKindAreEmptyAndHarmless) {
    // Wrapping an empty function or a null pointer must give an empty callback, not a full one
    // that fails when called. The same holds when an empty callback is converted to another
    // signature.
    const std::function<int(int)> noFunction;
    int (*const noPointer)(int) = nullptr;
    EXPECT_FALSE((Callback<int(int)>(noFunction)));
    EXPECT_FALSE((Callback<int(int)>(noPointer)));
    EXPECT_FALSE((Callback<long(int)>(Callback<int(int)>())));
    EXPECT_EQ((Callback<int(int)>()(5)), 0);

    auto owner = std::make_unique<Listener>("a");
    const Callback<int(int)> ask = Bind(owner.get(), &Listener::Ask);
    EXPECT_EQ(ask(5), 6);
    owner.reset();
    // With its owner gone the callback gives the default result, 0 instead of 6, and does not
    // touch the dead object.
    EXPECT_EQ(ask(5), 0);
    EXPECT_FALSE(ask.IsAlive());
}

TEST(Callback, MayReplaceItselfWhileItRuns) {
    Action<> action;
    std::string text = "kept";
    action = [&action, text] {
        action = nullptr;
        heard = text; // what it captured lives until the call ends
    };
    action();
    EXPECT_EQ(heard, "kept");
    EXPECT_FALSE(action);
}

TEST(InlineFunction, CopiesKeepWhatTheyCaptured) {
    int sum = 0;
    InlineFunction<void(int)> add = [&sum, factor = 2](int n) { sum += n * factor; };
    // The copy keeps its own factor but shares the reference to sum, so 21 * 2 still arrives there
    // after the first function has been emptied.
    InlineFunction<void(int)> copy = add;
    add = {};
    EXPECT_FALSE(add);
    copy(21);
    EXPECT_EQ(sum, 42);
}
