/*
 * Checks the overlays that hand over presents and the bubble that lists them. The overlay tests
 * share one path: CountEnds supplies the callback, the overlay is shown and runs for a while, and
 * TapAway closes it and checks that the callback came once. In between, the tests look at the
 * player's money or at the rows on the screen.
 */
#include "game/meta/home/DecorRewardOverlay.h"
#include "game/ui/HudFixture.h"
#include "game/ui/rewards/DropBubble.h"
#include "game/ui/rewards/PresentOverlays.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Base::Bind;

class PresentOverlaysTest : public HudTest {
protected:
    // Starts the count again, so it has to be called for each overlay before TapAway expects
    // exactly one end.
    Base::Action<> CountEnds() {
        ends = 0;
        return Bind(this, [this] { ++ends; });
    }
    /// A tap on the dark at its edge, as often as it wants.
    void TapAway() {
        // An overlay may need several taps, so they go on until none is active. The limit of 20
        // taps, about 12 seconds, turns an overlay that will not close into a failure instead of
        // an endless loop.
        for (int taps = 0; taps < 20 && hud->HasActiveOverlays(); ++taps) {
            Input::Report({.kind = InputEvent::EKind::Down, .position = {540, 40}});
            Run(0.1f);
            Input::Report({.kind = InputEvent::EKind::Up, .position = {540, 40}});
            Run(0.5f);
        }
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(hud->HasActiveOverlays());
    }
    int ends = 0;
};

TEST_F(PresentOverlaysTest, WhoComesBackGetsEverythingOnce) {
    RewardLibItem reward;
    reward.title = "Hello again";
    const Drops drops(Drops::Items{DropItem::Money(2, 20), DropItem::Boost(3, 1), DropItem::Boost(1, 1),
                                   DropItem::Boost(2, 1), DropItem::InfiniteLives(30)});
    reward.drop = drops.GetAllDropDatas();
    const int before = player->Money->GetHardCount();
    for (int visit = 1; visit <= 2; ++visit) {
        hud->ShowOverlay<ReturnRewardOverlay>(reward, CountEnds());
        Run(0.6f); // they are still on their way
        TapAway();
        // The same reward comes on both visits, so the second expects 40 more than at the start.
        // Both counters must agree although the taps begin while things are still moving.
        EXPECT_EQ(player->Money->GetHardCount(), before + 20 * visit);
        EXPECT_EQ(player->Money->GetFakeHardCount(), before + 20 * visit);
    }
    hud->ShowOverlay<BoostDropOverlay>(DropItem::Boost(3, 2), CountEnds());
    Run(1);
    TapAway();
}

/// Six go into the upper row, six below, and then the shorter row takes the next.
TEST_F(PresentOverlaysTest, ThingsForTheHouseStandInTwoRows) {
    std::string text = SMALL_STORY, looks;
    // Fifteen skins of one decor, as many as the largest case below asks for. The comma goes
    // before each skin except the first.
    for (int id = 1; id <= 15; ++id) {
        const std::string number = std::to_string(id);
        looks += (id > 1 ? "," : "") + (R"({"decorId":1,"id":)" + number) + R"(,"systemId":"Var_)" + number + "\"}";
    }
    text.insert(1, R"("decor":[{"id":1,"scenePath":"kitchen/lamp","room":1}],"decorSkins":[)" + looks + "],");
    libraries.Load(text);
    struct Case {
        int skins, upper, lower;
    };
    // With fifteen, six and six leave three over; the result of 7 and 8 means that one goes up and
    // two go below.
    for (const auto& [count, upper, lower] : {Case{1, 1, 0}, Case{6, 6, 0}, Case{8, 6, 2}, Case{15, 7, 8}}) {
        Drops drops;
        for (int id = 1; id <= count; ++id) drops.AddDecorSkin(id);
        auto& overlay = hud->ShowOverlay<DecorRewardOverlay>(drops, DecorRewardOverlay::Reason{}, std::optional<int>(),
                                                             CountEnds());
        Run(1.5f);
        EXPECT_EQ(overlay.Owner().FindDescendant("Upper")->GetTransform().ChildCount(), upper);
        EXPECT_EQ(overlay.Owner().FindDescendant("Lower")->GetTransform().ChildCount(), lower);
        TapAway();
    }
    TakeFaults(); // there are no bundles with their pictures here
}

TEST_F(PresentOverlaysTest, ABubbleShowsWhatFits) {
    auto& bubble = Make<DropBubble>("DropBubble");
    bubble.Owner().SetActive(true);
    bubble.SetDropInfo(Drops(Drops::Items{DropItem::Money(1, 50), DropItem::Money(2, 7), DropItem::Boost(1, 1)}));
    bubble.Show();
    Run(0.3f);
    EXPECT_EQ(bubble.Owner().Get<CanvasGroup>().alpha, 1);
    // Money 2 appears in the object Hard, so three drops need just two of the numbered places and
    // Three stays off.
    EXPECT_TRUE(bubble.Owner().FindDescendant("Hard")->IsActive());
    EXPECT_TRUE(bubble.Owner().FindDescendant("Two")->IsActive());
    EXPECT_FALSE(bubble.Owner().FindDescendant("Three")->IsActive());
    Run(5);
    EXPECT_EQ(bubble.Owner().Get<CanvasGroup>().alpha, 0);
}

} // namespace
} // namespace Quillmont::Game
