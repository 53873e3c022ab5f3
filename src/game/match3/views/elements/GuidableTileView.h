/*
 * Templates for tiles that are brought to receiver cells, which a GuidableTileLook fills with
 * asset names, sounds and a colour. The mech and the look are part of the type, so each pair has
 * its own GuidableTileGfx, and the views reach it with the same two arguments. A tile view picks a
 * random sprite when it loads, and the mech view reads it back for the flight to the goal. The
 * mech view also marks the receivers and hides marks in cells that HollowMechView still covers.
 */
#pragma once
#include "base/Random.h"
#include "engine/mechs/tiles/GuidableTileMech.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/elements/HollowMechView.h"
#include "game/match3/views/elements/TileElementView.h"

/// Tiles that are brought to receivers, and the marks on those cells.
namespace Quillmont::Game::M3 {

// Passed by reference as a template argument, so a look has to be an object with static storage
// duration.
struct GuidableTileLook {
    static constexpr int VARIATION_COUNT = 4;
    const char* element;
    const char* receiverMark;
    const char* sprites; ///< of the variations, without their numbers
    const char* goal;
    const char* tapSound;
    const char* endSound;
    Color fxColor;
};

template<class Mech, const GuidableTileLook& LOOK>
class GuidableTileGfx final : public MechGfx<GuidableTileGfx<Mech, LOOK>> {
public:
    ByAnimatorM3GfxAnimationPool elements{LOOK.element}, receiverMarks{LOOK.receiverMark};
    std::vector<M3Sprite> sprites = GetSprites(LOOK.sprites, 1, LOOK.VARIATION_COUNT);

    void Populate(LevelRound& round) override {
        elements.Populate(static_cast<int>(round.FindMech<Mech>()->Tiles().size()) + 5);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant, Transform& parent) override {
        // This is the last variation each time, so such images look alike although the tiles
        // differ.
        return &SharedGfx::Get().CreateTileImage(sprites.back(), parent);
    }
};

/// No two of them need look alike.
template<class Mech, const GuidableTileLook& LOOK>
class GuidableTileView final : public OneAnimTileView<Tile>, public ITappedTileView {
public:
    // Gives the variation this tile wears, so that what flies to the goal looks the same; null
    // without an animation.
    M3Sprite GetSprite() const { return _mainAnim ? PartOf(*_mainAnim, 0).GetSprite() : nullptr; }

    void ShowAppear(float) override { ShowIdle(); }
    void ShowIdle() override {
        TileView::ShowIdle();
        if (_mainAnim) _mainAnim->PlayLoop("idle");
    }
    void ShowBlow() override {} // it leaves for its goal
    void ShowTapEffect() override {
        if (_mainAnim) _mainAnim->PlayOnce("tap", [this] { ShowIdle(); });
        PlayLevelClip(LOOK.tapSound);
    }

private:
    void PerformLoad() override {
        auto& gfx = GuidableTileGfx<Mech, LOOK>::Get();
        // The result is used as an index, so it has to stay within 0 to 3.
        const int variation = Base::Random::Shared().Range(0, LOOK.VARIATION_COUNT);
        _mainAnim = &gfx.elements.GetInstance(Content());
        PartOf(*_mainAnim, 0).SetSprite(gfx.sprites[static_cast<std::size_t>(variation)]);
    }
    void PerformClear() override {
        // ShowBlow does nothing, so the end sound comes from here, with whatever clears the view.
        PlayLevelClip(LOOK.endSound);
        OneAnimTileView::PerformClear();
    }
    void PerformUnfreeze() override {
        if (_mainAnim) _mainAnim->PlayLoopFromPos("idle", 0);
    }
};

template<class Mech, const GuidableTileLook& LOOK>
class GuidableTileMechView final : public MechViewOf<GuidableTileMech>,
                                   public ISpriteGoalFlyView,
                                   public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    Goal* FindGoalForTileFly(Tile&) override { return _mech.MainGoal(); }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite(LOOK.goal); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        // The element must hold a tile, or std::get throws. Without a fitting view there is no
        // sprite to give.
        const auto* view = TilesView::Get().GetTileViewAs<GuidableTileView<Mech, LOOK>>(std::get<const Tile*>(element));
        return view ? view->GetSprite() : nullptr;
    }
    Color GetFxColorByTile(const Tile&) const override { return LOOK.fxColor; }

private:
    void PerformLoad() override {
        for (const BoardCell* cell : _mech.ReceiverCells()) {
            M3GfxAnimation& mark = GuidableTileGfx<Mech, LOOK>::Get().receiverMarks.GetInstance(Layers().front);
            mark.Display().SetLocalPosition(BoardView::GetCellCenter(cell->Pos()));
            mark.Display().Owner().SetActive(true); // the last round may have hidden it
            mark.PlayLoop("idle");
            _marks.emplace(cell, &mark);
        }
    }
    /// A mark in a hidden cell shows when that cell does.
    void PerformPostLoad() override {
        // Without a hollow view the marks stay as PerformLoad left them, in sight.
        auto* hollow = LevelRoundView::Get().GetMechView<HollowMechView>();
        if (!hollow) return;
        for (const auto& [cell, mark] : _marks) mark->Display().Owner().SetActive(!hollow->HasElementAtCell(*cell));
        Keep(hollow->ElementRemoveEvent.Subscribe(Bind(this, &GuidableTileMechView::OnHollowRemoved)));
    }
    void OnHollowRemoved(BoardCell& cell) {
        // The cell that opens need not be a receiver.
        if (const auto mark = _marks.find(&cell); mark != _marks.end()) mark->second->Display().Owner().SetActive(true);
    }

    std::map<const BoardCell*, M3GfxAnimation*> _marks; ///< by their receivers
};

// The three types must get the same Mech and LOOK, or they would use different pools and sprites.
template<class Mech, const GuidableTileLook& LOOK>
inline constexpr MechViewKind GUIDABLE_TILE_VIEW =
    MechViewKindOf<GuidableTileMechView<Mech, LOOK>, GuidableTileGfx<Mech, LOOK>, GuidableTileView<Mech, LOOK>>;

} // namespace Quillmont::Game::M3
