/*
 * Shows each sculpt as a pooled animation whose sprite depends on level and variation, and plays
 * its hits, taps, rides and end. A changed level swaps the picture; destruction sends the figure
 * to the goal if that is still open, or else lets it fade. Clips that a sculpt survives go through
 * PlayThenIdle, which brings the animation back to its idle loop. The goal view is fetched in
 * PerformPostLoad and has to be there before a sculpt flies to the goal.
 */
#include "engine/mechs/blockers/SculptMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

class SculptMechGfx final : public MechGfx<SculptMechGfx> {
public:
    static constexpr int VARIATION_COUNT = 4;
    ByAnimatorM3GfxAnimationPool elements{"Sculpt_Element"};
    ByActivationM3GfxAnimationPool tapFx{"Sculpt_TapFx", 1}, switchFx{"Sculpt_SwitchFx", 1},
        offFx{"Sculpt_OffFx", 1.4f};
    M3Sprite block = GetSprite("sculpt-3"), roughFigure = GetSprite("sculpt-2");
    std::vector<M3Sprite> figures = GetSprites("sculpt-1v", 1, VARIATION_COUNT);

    void Populate(LevelRound& round) override {
        constexpr std::size_t TO_COME = 5;
        const std::size_t count = round.FindMech<SculptMech>()->Elements().size();
        // One picture per sculpt and up to five to spare: 3 sculpts give 6, 20 give 25.
        elements.Populate(static_cast<int>(count + std::min(count, TO_COME)));
        tapFx.Populate(2);
        switchFx.Populate(5);
        offFx.Populate(5);
    }
    /// Damaged files have other levels and variations.
    const M3Sprite& GetPicture(const Sculpt& sculpt) const {
        // Level 3 and above is the block, 2 the rough figure; 1 and anything below shows the
        // finished figure.
        if (sculpt.level > 1) return sculpt.level > 2 ? block : roughFigure;
        return GetFigure(sculpt.variation);
    }
    const M3Sprite& GetFigure(int variation) const {
        // Variations count from 1 and the list from 0. Values out of range go to the nearest
        // figure, so 0 shows the first and 9 the fourth.
        return figures[static_cast<std::size_t>(std::clamp(variation, 1, VARIATION_COUNT) - 1)];
    }
};

/// A block of stone becomes a rough figure, then one of four finished ones, which flies to its goal.
class SculptMechView final : public ElementMechView<SculptMech>, public ISpriteGoalFlyView {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(Sculpt& sculpt) override {
        constexpr float DUST_DELAY = 0.1f;
        PlayThenIdle(ShowChange(sculpt, Layers().fig2, "off"), "on");
        ShowBurst(SculptMechGfx::Get().switchFx.GetInstance(Layers().explosion.fx), PlaceOf(sculpt), DUST_DELAY);
        PlayLevelClip("sculpt_hit");
    }
    void OnDestroyed(Sculpt& sculpt) override {
        SculptMechGfx& gfx = SculptMechGfx::Get();
        Goal* goal = _mech.MainGoal();
        const bool flies = goal && !goal->IsComplete();
        // Runs before ShowEnd ends the picture whose position it needs. The variation travels with
        // the element and comes back in GetSpriteForGoalElement.
        if (flies) _goalMechView->StartMoveSingleElement(AnimOf(sculpt).Display().Position(), *goal, sculpt.variation);
        ShowEnd(sculpt, Layers().fig2, flies ? "off-goal" : "fade");
        ShowBurst((flies ? gfx.tapFx : gfx.offFx).GetInstance(Layers().explosion.fx), PlaceOf(sculpt));
        PlayLevelClip("sculpt_destroy");
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("sculpt.png"); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        return SculptMechGfx::Get().GetFigure(std::get<int>(element));
    }

private:
    M3GfxAnimation& MakePicture(const Sculpt& sculpt) override {
        M3GfxAnimation& anim = SculptMechGfx::Get().elements.GetInstance(Layers().fig2);
        // The pooled animation may still carry the sprite of another sculpt.
        anim.Display().Child(0).Owner().Get<SpriteRenderer>().SetSprite(SculptMechGfx::Get().GetPicture(sculpt));
        anim.PlayLoopWithRandomSpeed("idle", MAX_SPEED_RATIO);
        return anim;
    }
    void PerformPostLoad() override { _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>(); }
    /// A chip flies off where the finger is. Others are asked, too.
    bool ShowTap(const Sculpt& sculpt, GridPoint tapPoint) override {
        constexpr float MAX_DISTANCE = 0.35f;
        PlayThenIdle(AnimOf(sculpt), "tap");
        const GridPoint middle = sculpt.cell->Pos().CenterPoint();
        const float rows = tapPoint.row - middle.row, cols = tapPoint.col - middle.col,
                    distance = std::hypot(rows, cols);
        // Keeps the chip within 0.35 cells of the middle. A tap 0.3 rows and 0.4 columns off is
        // 0.5 away, so the share is 0.7 and the chip appears 0.21 rows and 0.28 columns off. The
        // test also keeps a distance of 0 from being divided by.
        const float share = distance > MAX_DISTANCE ? MAX_DISTANCE / distance : 1;
        ShowBurst(SculptMechGfx::Get().tapFx.GetInstance(Layers().explosion.fx),
                  BoardView::GetLocalPosition(middle, rows * share, cols * share));
        PlayLevelClip("sculpt_tap");
        return false;
    }
    void ShowRide(const Sculpt&, M3GfxAnimation& anim) override { PlayThenIdle(anim, "conveyor"); }

    static constexpr float MAX_SPEED_RATIO = 1.15f;
    static void PlayThenIdle(M3GfxAnimation& anim, const char* state) {
        constexpr float CROSSFADE = 0.2f;
        anim.PlayOnce(state, [&anim] { anim.PlayLoopWithRandomSpeed("idle", MAX_SPEED_RATIO, false, CROSSFADE); });
    }

    GoalMechView* _goalMechView = nullptr;
};

} // namespace

extern const MechViewKind SCULPT_VIEW = MechViewKindOf<SculptMechView, SculptMechGfx>;

} // namespace Quillmont::Game::M3
