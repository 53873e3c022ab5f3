#pragma once
#include "engine/mechs/moves/MatchMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// Shows matches: the tiles pop one after the other, or run together into the boost tile that they make. Matches that
/// follow each other sound higher and higher.
class MatchMechView final : public MechViewOf<MatchMech>,
                            public IMatchMechListener,
                            public ITileDestroyingMechView,
                            public IM3Updatable {
public:
    using MechViewOf::MechViewOf;

    /// The match that is being resolved.
    struct MatchData {
        std::vector<BoardCell*> sortedInvolvedCells; ///< up along columns, to the right along rows
        std::vector<Tile*> sortedInvolvedTiles;      ///< as they were, in the same order
        BoardCell* originCell = nullptr;
        Tile* spawnedBoost = nullptr;
        /// Which way its tiles bend on their flight to the goal; the same for all of them. Below 0: not drawn yet.
        float shiftRandomFactorForFlight = -1;

        int IndexOf(const Tile& tile) const; ///< -1 when it is not in the match
    };
    MatchData* CurrentData() { return _currentData ? &*_currentData : nullptr; }
    std::optional<HypotheticalMatchData> GetBestMatchOnField() { return _mech.GetBestHypotheticalMatchOnField(); }

    void OnMatch(const MatchDetectionData& match) override;
    void OnMatchTriedToGenerateBoostTile(Tile* spawnedBoost) override;
    void OnMatchEnded() override;

    int ViewDestroyOrder() const override { return ViewDestroyOrder::MATCH; }
    TileDestruction TryShowDestroyTile(Tile& tile) override;

private:
    static constexpr float MATCH3_BLOWS_DELAY = 0.02f;
    static constexpr float MATCH3_LAST_AUDIO_DELAY = 1; ///< after such a pause the notes begin anew
    static constexpr int LAST_SOUND = 6;

    void PerformLoad() override { ListenTo(_mech.listener, *this); }
    void UpdateM3() override;
    void ShowBoostBirth();
    void ShowTileViewEmergenceToBoost(GridCell currentCell, IColoredTileView& tileView, GridCell boostCell);

    std::optional<MatchData> _currentData;
    std::vector<TileView*> _tilesForShowMatch; ///< taken over from the tiles view
    int _currentMatchSound = 1;
    float _passedTime = 0; ///< since the last match without a boost tile
};

} // namespace Quillmont::Game::M3
