/*
 * Shows a safe as a root with a door on it and up to four lights, and plays its hits, taps and
 * opening. ShowOpening sets off a timed chain: the door and the lights go off, ShowGold puts the
 * gold on the root, and End sends the gold to the goal, if there is one, and releases what is
 * left. The scheduled steps keep a pointer to the view, so a SafeView must live and stay at its
 * address until End has run.
 */
#include "engine/mechs/blockers/SafeMech.h"
#include "game/match3/views/elements/ObjectMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class SafeMechGfx final : public MechGfx<SafeMechGfx> {
public:
    static constexpr int LIGHT_COUNT = 4;
    ByAnimatorM3GfxAnimationPool roots{"Safe_SafeRoot"}, contents{"Safe_SafeContent"}, caps{"Safe_SafeCap"},
        keys{"Safe_SafeKey"};
    ByActivationM3GfxAnimationPool goldFx{"Safe_GoldFx", 1.3f};
    M3Sprite goal = GetSprite("safe.png");

    void Populate(LevelRound& round) override {
        constexpr int MOST_AT_ONCE = 3;
        const auto count = static_cast<int>(round.FindMech<SafeMech>()->Objects().size());
        contents.Populate(std::min(count, MOST_AT_ONCE));
        goldFx.Populate(std::min(count, MOST_AT_ONCE));
        const float share = count < 2 ? 1 : count < 4 ? 0.8f : 0.6f;
        // Four lights per safe, scaled down as the number of safes grows: 1 safe gives 4 keys, 3
        // give 9.6 rounded up to 10, and 6 give 14.4 rounded up to 15.
        keys.Populate(static_cast<int>(std::ceil(share * static_cast<float>(LIGHT_COUNT * count))));
    }
};

/// A light on the door comes on with every hit. After the last one the door swings open, and out comes the gold.
class SafeView {
public:
    explicit SafeView(const Safe& safe)
        : _root(SafeMechGfx::Get().roots.GetInstance(Layers().fig2)),
          _cap(SafeMechGfx::Get().caps.GetInstance(_root.Display().Child(0))) {
        _root.Display().SetLocalPosition(BoardView::GetLocalPosition(safe.rect.CenterPoint()));
        _root.GotoAndStop("stay");
        _cap.GotoAndStop("blink");
        while (LightCount() < LightCountAt(safe.level)) AddLight().GotoAndStop("stay-on");
        if (safe.level == 1) _cap.PlayLoop("blink");
    }

    void ShowTap() { _root.PlayOnce("shake", {}, 1, 0.2f); }
    void ShowDamage(int level) {
        if (LightCount() < LightCountAt(level)) AddLight().PlayOnce("on");
        _root.PlayOnce("shake");
        if (level == 1) _cap.PlayLoopFromPos("blink", 0);
    }
    void ShowOpening(Goal* goal) {
        constexpr float DOOR_DELAY = 0.35f, FIRST_LIGHT = 32.0f / 60, LIGHT_STEP = 5.0f / 60, GOLD_DELAY = 70.0f / 60,
                        END_DELAY = 2.55f;
        // Pairs with StartPreparedMoveSingleElement in End, which has to get the same goal.
        if (goal) Goals().PrepareToStartMoveSingleElement(*goal);
        _root.PlayOnce("shake");
        _cap.PlayOnceAndRelease("off", 1, 0, DOOR_DELAY);
        float delay = FIRST_LIGHT;
        // Emptying _lights first leaves no pointer to an animation that releases itself. Four
        // lights go off at about 0.53, 0.62, 0.70 and 0.78 s.
        for (M3GfxAnimation* light : std::exchange(_lights, {})) {
            light->PlayOnceAndRelease("off", 1, 0, delay);
            delay += LIGHT_STEP;
        }
        // GOLD_DELAY has to stay below END_DELAY, because End uses the _content that ShowGold
        // sets. The gold comes at about 1.17 s, and the end begins at 2.55 s.
        M3TimeLineScheduler::Get().AddAction(GOLD_DELAY, [this] { ShowGold(); });
        M3TimeLineScheduler::Get().AddAction(
            END_DELAY, [this, goal] { _root.PlayOnce(goal ? "off" : "fade", [this, goal] { End(goal); }); });
    }

private:
    int LightCount() const { return static_cast<int>(_lights.size()); }
    // Level 4 gives 1 light, level 1 gives all 4, and level 5 none. Levels have to be 1 or more,
    // as PLACES has just four entries.
    static int LightCountAt(int level) { return SafeMechGfx::LIGHT_COUNT + 1 - level; }

    M3GfxAnimation& AddLight() {
        constexpr std::array<Vec3, SafeMechGfx::LIGHT_COUNT> PLACES = {
            {{-0.63f, 0.23f, 0}, {-0.22f, 0.23f, 0}, {0.2f, 0.23f, 0}, {0.62f, 0.23f, 0}}};
        M3GfxAnimation& light = SafeMechGfx::Get().keys.GetInstance(_cap.Display().Child(0));
        // The size is read before the new light is added, so the first one gets index 0, the
        // leftmost place.
        light.Display().SetLocalPosition(PLACES[_lights.size()]);
        return *_lights.emplace_back(&light);
    }
    void ShowGold() {
        constexpr float SHOW_TIME = 73.0f / 60, BELOW_MIDDLE = 0.2f, FX_SIZE = 0.4f;
        _content = &SafeMechGfx::Get().contents.GetInstance(_root.Display().Child(0));
        _content->GotoAndStop("off");
        _content->PlayOnce("off", {}, 1, 0, SHOW_TIME);
        M3GfxAnimation& burst = SafeMechGfx::Get().goldFx.GetInstance(Layers().fig2);
        burst.Display().SetLocalScale({FX_SIZE, FX_SIZE, 1});
        ShowBurst(burst, _root.Display().LocalPosition() + Vec3{0, -BELOW_MIDDLE * BoardView::CELL_SIZE, 0});
        PlayLevelClip("safe_gold");
    }
    void End(Goal* goal) {
        // The flight starts where the gold is shown, so the position is read before Release.
        if (goal) Goals().StartPreparedMoveSingleElement(_content->Display().Child(0).Position(), *goal);
        _content->Release();
        _root.Release();
    }

    M3GfxAnimation &_root, &_cap;
    std::vector<M3GfxAnimation*> _lights; ///< from left to right
    M3GfxAnimation* _content = nullptr;
};

class SafeMechView final : public ObjectMechView<SafeMech, SafeView, IElementListener<Safe>>,
                           public ISpriteGoalFlyView,
                           public ITappedMechView {
public:
    using ObjectMechView::ObjectMechView;

    void OnLevelChanged(Safe& safe) override {
        ViewOf(safe).ShowDamage(safe.level);
        PlayLevelClip("safe_hit");
    }
    void OnDestroyed(Safe& safe) override {
        ViewOf(safe).ShowOpening(_mech.MainGoal());
        PlayLevelClip("safe_open");
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return SafeMechGfx::Get().goal; }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return SafeMechGfx::Get().goal; }
    // Gives true only when a safe lies under the tap and has answered it.
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const Safe* safe = _mech.FindObject(tapCell);
        if (!safe) return false;
        ViewOf(*safe).ShowTap();
        PlayLevelClip("safe_tap");
        return true;
    }
};

} // namespace

extern const MechViewKind SAFE_VIEW = MechViewKindOf<SafeMechView, SafeMechGfx>;

} // namespace Quillmont::Game::M3
