/*
 * Shows gifts that open level by level, and keeps the tile inside frozen once it can be seen. A
 * hit arrives with the level already lowered, so the clip to play belongs to the level above.
 * Gifts that are open from the start are frozen after loading, the others when they reach the open
 * level, and the end of a gift unfreezes its tile. A flower inside is sent to the goal through the
 * GoalMechView, which is looked up after loading.
 */
#include "engine/mechs/covers/GiftMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class GiftMechGfx final : public MechGfx<GiftMechGfx> {
public:
    static constexpr int MAX_LEVEL = 4;
    ByAnimatorM3GfxAnimationPool elements{"Gift_Element"};
    ByActivationM3GfxAnimationPool ribbonFx{"Gift_RibbonFx", 1}, paperFx{"Gift_PaperFx", 1};
    M3Sprite flower = GetSprite("flower");

    void Populate(LevelRound&) override {
        ribbonFx.Populate(5);
        paperFx.Populate(5);
    }
};

/// Wrapped cells. Under a ribbon and thick paper nobody sees the tile; then it shows in the open wrapping, and stands
/// still. Some hold a flower in its place, which flies to its goal.
class GiftMechView final : public ElementMechView<GiftMech>, public TileCover<Gift>, public ISpriteGoalFlyView {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(Gift& gift) override {
        constexpr float RIBBON_DELAY = 0.25f;
        // The event comes after the drop: a level of 3 here means that "hp4Destroy" has to play
        // and the ribbon bursts.
        const int oldLevel = gift.level + 1;
        if (oldLevel == GiftMechGfx::MAX_LEVEL)
            ShowBurst(GiftMechGfx::Get().ribbonFx.GetInstance(Layers().explosion.fx), PlaceOf(gift), RIBBON_DELAY);
        PlayThenIdle(gift, AnimOf(gift), StateOf(oldLevel, "Destroy"));
        // Equal, not lower or equal, so that the tile is frozen once, on the way from 3 to 2.
        if (gift.level == FIRST_OPEN_LEVEL) TilesView::Get().FreezeTileInCell(*gift.cell);
        ShowPaper(gift);
    }
    void OnDestroyed(Gift& gift) override {
        M3GfxAnimation& anim = AnimOf(gift);
        TilesView::Get().UnfreezeTileInCell(*gift.cell, false);
        Goal* goal = _mech.MainGoal();
        if (goal && !goal->IsComplete() && gift.hasFlower)
            _goalMechView->StartMoveSingleElement(anim.Display().Position(), *goal);
        // A flower that flies to the goal must not also be seen in the closing clip.
        ShowFlower(anim, false);
        ShowEnd(gift, Layers().fig1, StateOf(gift.level, "Destroy"));
        ShowPaper(gift);
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("flower.png"); }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return GiftMechGfx::Get().flower; }

private:
    static constexpr int FIRST_OPEN_LEVEL = 2; ///< from here on the tile can be seen

    M3GfxAnimation& MakePicture(const Gift& gift) override {
        M3GfxAnimation& anim = GiftMechGfx::Get().elements.GetInstance(Layers().fig1);
        // Set both ways, as a picture from the pool may still be as its last gift left it.
        ShowFlower(anim, gift.hasFlower);
        anim.GotoAndStop(StateOf(gift.level, "Idle"));
        return anim;
    }
    void PerformPostLoad() override {
        _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>();
        for (const Gift* gift : _mech.Elements())
            if (gift->level <= FIRST_OPEN_LEVEL) TilesView::Get().FreezeTileInCell(*gift->cell);
    }
    bool ShowTap(const Gift&, GridPoint) override {
        PlayLevelClip("ice_tap");
        return true;
    }
    void ShowRide(const Gift& gift, M3GfxAnimation& anim) override {
        PlayThenIdle(gift, anim, StateOf(gift.level, "conveyor"));
    }

    /// "hp3Idle"; damaged files have gifts of other levels.
    static std::string StateOf(int level, const char* what) {
        // The clamp keeps to the clips of levels 1 to 4: level 0 with "Destroy" gives
        // "hp1Destroy", level 7 with "Idle" gives "hp4Idle".
        return Base::Format("hp{0}{1}", std::clamp(level, 1, GiftMechGfx::MAX_LEVEL), what);
    }
    static void PlayThenIdle(const Gift& gift, M3GfxAnimation& anim, const std::string& state) {
        // The level is read when the clip ends, not when it starts, so the idle picture fits the
        // level of that moment. The gift and the animation are held by reference and must last
        // that long.
        anim.PlayOnce(state, [&gift, &anim] { anim.GotoAndStop(StateOf(gift.level, "Idle")); });
    }
    static void ShowFlower(const M3GfxAnimation& anim, bool isThere) {
        anim.Display().Child(0).Owner().SetActive(isThere);
    }
    static void ShowPaper(const Gift& gift) {
        ShowBurst(GiftMechGfx::Get().paperFx.GetInstance(Layers().explosion.fx), PlaceOf(gift));
        PlayLevelClip("gift_open");
    }

    GoalMechView* _goalMechView = nullptr;
};

} // namespace

extern const MechViewKind GIFT_VIEW = MechViewKindOf<GiftMechView, GiftMechGfx>;

} // namespace Quillmont::Game::M3
