#pragma once
#include "game/match3/gfx/M3GfxBlock.h"
#include "game/match3/views/MechView.h"
#include "game/match3/views/boosts/BoostTileView.h"
#include "game/match3/views/boosts/JetFlyProcessView.h"

namespace Quillmont::Game::M3 {

class MegaBoostMechView;

class JetMechGfx final : public MechGfx<JetMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Jet_Element"};
    ByActivationM3GfxAnimationPool crossExplosions{"Jet_Explosion", 0.9f};
    ByActivationM3GfxAnimationPool doubleFlights{"StartBonus_DoubleJetFx", 2.2f};

    void Populate(LevelRound&) override;
    SceneObject* TryCreateTileVariantImage(TileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(_imageSprite, parent);
    }

private:
    M3Sprite _imageSprite = GetSprite("bee");
};

/// The tile is a bee. It never bursts: it flies away.
class JetTileView final : public BoostTileView<JetTile> {
public:
    void ShowBlow() override {}
    /// It meets another boost tile.
    void ShowMeeting() {
        if (_mainAnim) _mainAnim->PlayOnce("beeMatchBee");
    }

private:
    void PerformLoad() override { _mainAnim = &JetMechGfx::Get().elements.GetInstance(Content()); }
};

/// Shows how bees leave their tiles, fly and land.
class JetMechView final : public MechViewOf<JetMech>,
                          public IJetMechListener,
                          public ITileDestroyingMechView,
                          public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    /// The next flight from the cell takes this bee over, with what it carries; those that find none get a new one.
    void RegisterFlight(M3GfxAnimation& bee, GridCell startCell, M3GfxAnimation* cargo = nullptr) {
        _waitingBees.push_back({&bee, cargo, startCell});
    }

    void OnJetProcessStart(JetFlightProcess& process) override;
    void OnJetProcessFlightStart(JetFlightProcess& process, GridPoint toPoint, int duration, bool isTemporary) override;
    void OnJetProcessEnd(JetFlightProcess& process) override;
    void OnJetWaveProcessHitCell(BoardCell& cell) override { SharedGfx::Get().ShowCellHighlightFx(cell.Pos(), 0.3f); }
    void OnJetLaunchHits(EJetStart start, BoardCell& startCell) override;
    void OnDoubleJetFlightActivate() override;

    int ViewDestroyOrder() const override { return ViewDestroyOrder::BOOST_TILE; }
    TileDestruction TryShowDestroyTile(Tile& tile) override;
    Color GetFxColorByTile(const Tile&) const override { return {0.863f, 0.722f, 0.918f}; }

private:
    struct WaitingBee {
        M3GfxAnimation* anim;
        M3GfxAnimation* cargo;
        GridCell startCell;
    };
    void PerformLoad() override;
    void PerformPostLoad() override;
    WaitingBee TakeBee(GridCell startCell);
    void ReleaseIfStillWaiting(const M3GfxAnimation& bee);

    MegaBoostMechView* _megaBoostMechView = nullptr;
    std::vector<WaitingBee> _waitingBees; ///< in the order in which they came
    M3PlainPool<JetFlyProcessView> _flyProcessViewPool;
    std::unordered_map<const JetFlightProcess*, JetFlyProcessView*> _flyProcessViewsByModel;
};

} // namespace Quillmont::Game::M3
