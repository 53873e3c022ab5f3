/*
 * Shows popcorn packs, with a separate template for each of three levels. A level change swaps the
 * pack, plays its entrance and then falls back to idling, which depends on the level: from 2 up
 * the pack stirs at intervals, below that it loops without a pause. Other animations go through
 * PlayThenIdle, which silences the stirring first and starts the idling again at the end. The
 * generators of those stirrings are made after load and must exist before a hit, a tap or a ride
 * is shown.
 */
#include "engine/mechs/blockers/PopcornMech.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class PopcornMechGfx final : public MechGfx<PopcornMechGfx> {
public:
    static constexpr int MAX_LEVEL = 3;
    /// Damaged files have packs of other levels.
    M3GfxAnimation& GetPack(int level, Transform& parent) {
        // Level 1 is place 0. A level of 0 or less shows the first pack and a level of 7 the
        // third, so the index stays within the array.
        return _packs[static_cast<std::size_t>(std::clamp(level, 1, MAX_LEVEL) - 1)].GetInstance(parent);
    }
    ByActivationM3GfxAnimationPool transformFx{"Popcorn_TransformFx", 1}, blowFx{"Popcorn_BlowFx", 1};

    void Populate(LevelRound&) override {
        for (ByAnimatorM3GfxAnimationPool& pack : _packs) pack.Populate(5);
        transformFx.Populate(8);
        blowFx.Populate(5);
    }

private:
    ByAnimatorM3GfxAnimationPool _packs[MAX_LEVEL] = {ByAnimatorM3GfxAnimationPool("Popcorn_Pack_Hp1"),
                                                      ByAnimatorM3GfxAnimationPool("Popcorn_Pack_Hp2"),
                                                      ByAnimatorM3GfxAnimationPool("Popcorn_Pack_Hp3")};
};

/// Popcorn warms up with every hit: it stirs now and then, then boils and smokes all the time, and at last bursts over
/// the cells around it.
class PopcornMechView final : public ElementMechView<PopcornMech>, public IGoalAffectMechView {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(Popcorn& popcorn) override {
        constexpr float TRANSFORM_DELAY = 0.27f;
        ShowChange(popcorn, Layers().explosion.fig2, "off");
        PlayThenIdle(popcorn, "on");
        ShowBurst(PopcornMechGfx::Get().transformFx.GetInstance(Layers().explosion.fx), PlaceOf(popcorn),
                  TRANSFORM_DELAY);
        PlayLevelClip("popcorn_hit");
    }
    void OnDestroyed(Popcorn& popcorn) override {
        constexpr float HIGHLIGHT_DELAY = 0.4f, BLOW_DELAY = 0.5f;
        // Without this an idle event could still come and play on a pack that is on its way out.
        _stirrings.at(&popcorn).events.Deactivate();
        ShowEnd(popcorn, Layers().fig2, "off");
        // Popcorn removed at level 3 also plays the ends of packs 2 and 1, as if it had been hit
        // down to them. At level 1 the loop does nothing.
        for (int level = popcorn.level - 1; level > 0; --level) { // a robot spares it the hits
            M3GfxAnimation& pack = PopcornMechGfx::Get().GetPack(level, Layers().explosion.fig2);
            pack.Display().SetLocalPosition(PlaceOf(popcorn));
            pack.PlayOnceAndRelease("off");
        }
        ShowBurst(PopcornMechGfx::Get().blowFx.GetInstance(Layers().explosion.fx), PlaceOf(popcorn), BLOW_DELAY);
        // Disabled cells in the surroundings get no highlight.
        for (const BoardCell* cell : popcorn.cell->EnumerateAroundCells(true))
            if (cell->IsEnabled()) SharedGfx::Get().ShowCellHighlightFx(cell->Pos(), HIGHLIGHT_DELAY);
        PlayLevelClip("popcorn_destroy");
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("popcorn.png"); }

private:
    /// Kept to the end of the round, since its events come late.
    struct Stirring final : IIdleEventHandler {
        Stirring(PopcornMechView& view, const Popcorn& popcorn) : view(view), popcorn(popcorn) {}
        // The animation is looked up when the event comes and not stored, because a level change
        // replaces it.
        void HandleIdleEvent() override { view.AnimOf(popcorn).PlayOnce("idle"); }
        PopcornMechView& view;
        const Popcorn& popcorn;
        IdleEventGenerator events{*this, 6, 10};
    };

    M3GfxAnimation& MakePicture(const Popcorn& popcorn) override {
        M3GfxAnimation& pack = PopcornMechGfx::Get().GetPack(popcorn.level, Layers().fig2);
        pack.GotoAndStop("idle");
        return pack;
    }
    void PerformPostLoad() override {
        for (const Popcorn* popcorn : _mech.Elements()) {
            // Built in place in the map, whose entries do not move. The generator holds a
            // reference to its own Stirring, so a copy or a move would leave it pointing to the
            // old one.
            Stirring& stirring = _stirrings.try_emplace(popcorn, *this, *popcorn).first->second;
            if (popcorn->level < 2) ShowIdle(*popcorn);
            else stirring.events.ActivateWithProgress();
        }
    }
    bool ShowTap(const Popcorn& popcorn, GridPoint) override {
        PlayThenIdle(popcorn, "tap");
        PlayLevelClip("popcorn_tap");
        return true;
    }
    void ShowRide(const Popcorn& popcorn, M3GfxAnimation&) override { PlayThenIdle(popcorn, "conveyor"); }

    void PlayThenIdle(const Popcorn& popcorn, const char* state) {
        // Stops the generator so that an idle event cannot cut into this animation. ShowIdle turns
        // it on again if the level calls for it.
        _stirrings.at(&popcorn).events.Deactivate();
        AnimOf(popcorn).PlayOnce(state, [this, &popcorn] { ShowIdle(popcorn); });
    }
    void ShowIdle(const Popcorn& popcorn) {
        // The level is read when the animation has ended, so the idling fits the level of that
        // moment.
        if (popcorn.level < 2) AnimOf(popcorn).PlayLoop("idle");
        else _stirrings.at(&popcorn).events.Activate();
    }

    std::map<const Popcorn*, Stirring> _stirrings;
};

} // namespace

extern const MechViewKind POPCORN_VIEW = MechViewKindOf<PopcornMechView, PopcornMechGfx>;

} // namespace Quillmont::Game::M3
