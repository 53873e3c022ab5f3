/*
 * Sells furniture for pass tokens, with a library, bundles and a showroom made for the tests. A
 * tap on Buy leads to the showroom, where Room pays at once and tells the event, which gives out
 * chests as the pieces add up. The tests compare what was paid, the coins from the chests and the
 * windows opened and closed, so a double payment, a repeated chest or a window that never reports
 * its end shows up.
 */
#include "game/events/BattlePassDecorEventWindow.h"
#include "game/meta/home/IShowroom.h"
#include "game/player/economy/Purchase.h"
#include "game/player/events/EventsController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"
#include "game/ui/HudFixture.h"
#include "platform/AllocationCount.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

constexpr int PIECES = 7, PRICE = 5, CHEST = 100; // a chest has so many coins more than the one before

/// A short pass, and furniture that costs one token more with each piece.
std::string Library() {
    const auto money = [](int id, int count) {
        return R"([{"id":1,"data":{"currency":[{"currencyID":)" + std::to_string(id) + R"(,"count":)" +
               std::to_string(count) + "}]}}]";
    };
    std::string skins, pieces, chests;
    for (int i = 0; i < PIECES; ++i) {
        const std::string comma = i ? "," : "", id = std::to_string(i + 1);
        skins += comma + R"({"id":)" + id + R"(,"decorId":1,"bundleId":1,"systemId":"Var_)" + id + "\"}";
        // Piece i has skin i + 1 and costs PRICE + i tokens: skin 1 costs 5 and skin 7 costs 11.
        pieces += comma + R"({"decorSkins":)" + id + R"(,"price":)" + money(3, PRICE + i) + "}";
    }
    for (int i = 1; i <= 3; ++i) chests += (i > 1 ? R"(,{"drop":)" : R"({"drop":)") + money(1, CHEST * i) + "}";
    std::string text = SMALL_STORY;
    // Takes off the closing brace so that more lists can follow; the last brace of the text below
    // closes the whole again. SMALL_STORY must therefore end in that brace, with nothing behind
    // it.
    text.pop_back();
    return text +
           R"(,"bundle":[{"id":1,"title":"pass-ui"},{"id":2,"title":"pass-winter"},{"id":3,"title":"event-decor"},
            {"id":4,"title":"event-decor-winter"}],
        "bank":[{"id":1}],"decor":[{"id":1,"scenePath":"sofa"}],"decorSkins":[)" +
           skins + R"(],
        "battlepass":[{"id":2,"uiBundle":1,"artBundle":2,"priceUnlock":1,"rewardsByStep":[{"price":10},{"price":10}],
            "battlepassData":{"type":"short","durationInDays":7,"begin":{"day":1,"month":1},"end":{"day":31,"month":12}}}],
        "event":[{"id":4,"uiBundle":3,"artBundle":4,"event":{"type":"battlePassDecorEvent","battlePassType":2,"decors":[)" +
           pieces + R"(]},"arrayDrop":[)" + chests + "]}]}";
}

class ShippedBundles final : public IBundles {
    void Open(const Core::BundleLibItem& item, Base::Action<BundleRef> onDone) const override {
        // Answers before Open returns, so no frame has to pass. The title is the file name:
        // pass-ui is read from bundles/pass-ui.bundle.
        onDone(Bundle::Open(Files::ShippedFolder() + "/bundles/" + item.title + ".bundle"));
    }
};

/// Everything looks like a present.
class Presents final : public IBundlePictures {
    void LoadSprite(const Core::BundleLibItem&, const std::string&, OnSprite onDone) override {
        onDone(Assets::Find<Sprite>("icon-gift"));
    }
};

/// Whoever looks at something in the room buys it there.
class Room final : public IShowroom {
public:
    int paid = 0;
    void OfferDecor(std::shared_ptr<const BPEventDecor> decor) override {
        const Purchase purchase{.cost = decor->price,
                                .goods = Drops(Drops::Items{DropItem::DecorSkin(decor->decor->id)})};
        // A failed ASSERT leaves this method, not the test. Nothing is bought then, and the test
        // that waits for paid to grow fails in its turn.
        ASSERT_TRUE(purchase.CanPay());
        purchase.Buy();
        paid += decor->price.GetBPToken();
        // Comes after Buy, so that the piece is already the player's when the event looks.
        Player::Get().Events->BattlePassDecorEvent().OnDecorCollect();
    }
};

class DecorEventTest : public HudTest {
protected:
    DecorEventTest() {
        Reachability::SetForced(EReachability::Local);
        IBundles::Set(std::make_shared<ShippedBundles>());
        IShowroom::Set(room);
        libraries.Load(Library());
        player->SetData(player->GetData());
        // Gives up after 200 half seconds without a failure of its own, which is why tests that
        // need the event assert IsReadyToShow first.
        for (int i = 0; i < 200 && !Event().IsReadyToShow(); ++i) Run(0.5f);
    }
    ~DecorEventTest() override {
        // The windows close first and get a frame for it, while the showroom and the bundles are
        // still set.
        windows->CloseAllWindows(true);
        Run(0.1f);
        IShowroom::Set(nullptr);
        IBundles::Set(nullptr);
        Reachability::SetForced(std::nullopt);
    }

    BattlePassDecorEventController& Event() const { return player->Events->BattlePassDecorEvent(); }
    void Open() {
        // A window that is still there is used again and not counted, so opened and closed can be
        // compared.
        if (BattlePassDecorEventWindow::CurrentInstance()) return;
        ++opened;
        OpenBattlePassDecorWindow(Bind(this, [this] { ++closed; }), false);
    }
    int Coins() const { return player->Money->GetSoftCount(); }
    void Give(int tokens) const { Drops(Drops::Items{DropItem::Money(3, tokens)}).ApplyDrops(true); }

    Presents pictures;
    std::shared_ptr<Room> room = std::make_shared<Room>();
    int opened = 0, closed = 0;
};

TEST_F(DecorEventTest, FromTheFirstPieceToTheLastEachChestComesOnceAndThenItIsOver) {
    ASSERT_TRUE(Event().IsReadyToShow());
    // 7 * 5 + 7 * 6 / 2 = 35 + 21 = 56. The player gets exactly this, so a piece paid for twice
    // would leave too little for the last one.
    constexpr int ALL = PIECES * PRICE + PIECES * (PIECES - 1) / 2;
    Give(ALL);
    const int coins = Coins();
    for (int step = 0; step < 4 * PIECES && Event().IsReadyToShow(); ++step) {
        Open();
        Run(3);
        for (int i = 0; i < 40 && hud->HasActiveOverlays(); ++i) { // what was in a chest
            PressBack();
            Run(0.5f);
        }
        const auto* window = BattlePassDecorEventWindow::CurrentInstance();
        if (!window) continue;
        const auto items = window->Owner().FindAllInChildren<BattlePassDecorEventDropItem>(true);
        // The first item for which HasUnclaimeDecor is false is the one to buy. If there is none,
        // the window is closed, and the next step opens it again as long as the event is ready.
        const auto next = std::ranges::find_if_not(items, &BattlePassDecorEventDropItem::HasUnclaimeDecor);
        if (next == items.end()) {
            // The pointer is to const, so Close is reached through the owner.
            window->Owner().Get<BattlePassDecorEventWindow>().Close();
            Run(1);
            continue;
        }
        const int before = room->paid;
        Tap(*(*next)->Owner().FindDescendant("Buy"));
        ASSERT_TRUE(WaitFor([&] { return room->paid > before; }));
        Run(1);
    }
    Run(3);
    EXPECT_FALSE(Event().IsReadyToShow()) << "there is nothing left to buy";
    EXPECT_FALSE(windows->HasOpenedWindows()) << "it closes after the last chest";
    EXPECT_EQ(closed, opened);
    EXPECT_EQ(room->paid, ALL);
    EXPECT_EQ(player->Money->GetCurrencyCount(3), 0);
    EXPECT_EQ(Coins() - coins, CHEST + 2 * CHEST + 3 * CHEST);
}

TEST_F(DecorEventTest, WhatCameFromElsewhereCountsToo) {
    ASSERT_TRUE(Event().IsReadyToShow());
    // These pieces come as plain drops, past Room, so nobody calls OnDecorCollect and the event
    // has to find them itself.
    for (int skin = 1; skin <= 3; ++skin) Drops(Drops::Items{DropItem::DecorSkin(skin)}).ApplyDrops(true);
    Open();
    Run(1);
    EXPECT_EQ(Event().DecorsCollectCount(), 3);
    EXPECT_EQ(Event().GettedChests(), 1);
}

TEST_F(DecorEventTest, NothingIsBoughtAfterItsTime) {
    ASSERT_TRUE(Event().IsReadyToShow());
    // More than the 56 that all pieces cost, so a lack of tokens cannot be what prevents the
    // purchase.
    Give(100);
    Open();
    Run(1);
    player->BattlePasses->Short->Finish();
    Run(3);
    // The window may be gone with the pass or still be there; if it is, a tap on Buy must do
    // nothing.
    if (auto* window = BattlePassDecorEventWindow::CurrentInstance()) {
        Tap(*window->Owner().FindDescendant("Buy"));
        Run(1);
    }
    EXPECT_EQ(room->paid, 0);
}

TEST_F(DecorEventTest, LookingAfterEventsTakesNoMemory) {
    constexpr int FRAMES = 600;
    Core::IUpdateHandler& events = *player->Events;
    // A first round lets whatever is allocated once be allocated; in the second not one allocation
    // may be added. Update is called directly, so the rest of a frame does not count.
    for (int i = 0; i < FRAMES; ++i) events.Update();
    const std::size_t before = AllocationCount();
    for (int i = 0; i < FRAMES; ++i) events.Update();
    EXPECT_EQ(AllocationCount(), before);
}

} // namespace
} // namespace Quillmont::Game
