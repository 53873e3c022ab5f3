#pragma once
#include "engine/mechs/shared/CellAnswers.h"
#include "engine/mechs/shared/CellElementMech.h"

namespace Quillmont::Match3 {

/// Its level is how many hits it still takes: one for each envelope that no hit has asked for yet.
class EnvelopeBox : public CellElement {
public:
    std::vector<int> envelopeColorIds; ///< from the bottom to the top
    int tempProcessCount = 0;          ///< envelopes that are about to go
    int lastEnvelopeRemovalTime = 0;
    BoardCell* matchLockedCell = nullptr; ///< when its envelopes do not match
    bool IsOnBoard() const { return cell->Find<EnvelopeBox>() == this; }
};

/// The level changes as soon as a hit has asked for an envelope, which goes a little later.
struct IEnvelopeMechListener : IElementListener<EnvelopeBox> {
    virtual void OnBoxEnvelopeRemove(EnvelopeBox& box, int envelopeIndex) = 0;
    virtual void OnBoxDestroyedInForceMode(EnvelopeBox& box) = 0; ///< in place of OnDestroyed
};

/// Boxes with a pile of envelopes. The top one is a tile that matches by its colour and never falls; its match, or one
/// of that colour beside it, takes it off.
class EnvelopeMech final : public CellElementMech<EnvelopeMech, EnvelopeBox, IEnvelopeMechListener>,
                           public Occupier<EnvelopeMech>,
                           public Rider<EnvelopeMech>,
                           public ShuffleVeto<EnvelopeMech>,
                           public ParquetVeto<EnvelopeMech>,
                           public IGravityRouteAffectMech,
                           public IRobotReactMech,
                           public ITilePaintReactMech,
                           public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::ENVELOPE, GOAL_PRIORITY = 3, HIT_REACT_ORDER = HitOrder::ELEMENTS;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    /// Only while it accepts hits, and unless something covers the envelope.
    void ReactOnCellHit(BoardCell& cell, Hit& hit) override;
    bool WillHaveEffectOnCellStrongHit(const BoardCell& cell) const override { return AcceptsHits(cell); }
    void ReactOnElementHit(EnvelopeBox& box, const Hit& hit);
    void RemoveElement(EnvelopeBox& box); ///< with all its envelopes, which count
    void OnElementMoved(EnvelopeBox& box);
    void ReactOnTilePainted(Tile& tile) override;

    bool IsReadyToReactOnRobotMove(const BoardCell& from, const BoardCell& to) const override;
    bool ReactOnRobotMove(BoardCell& from, BoardCell& to) override;

    /// Nothing falls out of it.
    bool AllowsGravityRoute(const BoardCell& from, const BoardCell&, EMovingType) const override {
        return !Closes(from);
    }
    bool AllowsGravityRouteFromGenerator(const BoardCell&) const override { return true; }
    void RemoveGravityRouteAffectionAtCell(BoardCell& cell) override { UnoccupyCellTileSlot(cell); }
    void MarkJetHitCellsForGravityRouteAllowance(IJetHitCellMarker& marker, BoardCell& from, BoardCell&,
                                                 EMovingType) override {
        MarkToOpen(marker, from);
    }

private:
    bool AcceptsHits(const BoardCell& cell) const;
    Tile& CreateEnvelopeTile(int colorId);
    void LockMatching(EnvelopeBox& box);
    void UnlockMatching(EnvelopeBox& box);
    void RemoveTopEnvelope(EnvelopeBox& box);
    void TakeBoxOffBoard(EnvelopeBox& box, bool isForced);

    IRobotMech* _robotMech = nullptr; ///< none in levels without robots
    bool _altModeEnabled = false;     ///< envelopes do not match
};

} // namespace Quillmont::Match3
