#pragma once
#include "engine/mechs/shared/Instability.h"

namespace Quillmont::Match3 {

struct IShuffleMechListener {
    virtual void OnShuffleStarted(std::span<Tile* const> tiles) = 0;
    virtual void OnShuffleFinished() = 0;
    virtual void OnShuffleFailed() = 0;
};

/// When the board has come to rest without a move left, deals the colours of its tiles anew until there is one and no
/// match is ready. Tiles keep their places.
class ShuffleMech final : public BaseMech,
                          public IShuffleMech,
                          public IStabilizationReactMech,
                          public IStabilizableMech {
public:
    static constexpr int ID = MechId::SHUFFLE;
    /// With a listener a shuffle takes its time and locks the input; without one it takes none. Replays need the same.
    IShuffleMechListener* listener = nullptr;

    void Load(Level& level) override;
    void KeepState(StateKeeper& keeper) override;

    int StabilizationReactOrder() const override { return StabilizationOrder::SHUFFLE; }
    void ReactOnSystemStabilization() override { TryMakeShuffle(false); }
    void ForceShuffleForDebug() override { TryMakeShuffle(true); }
    bool IsStable() const override { return _instability.IsStable(); }
    int ShuffleCount() const { return _shuffleCount; }

private:
    static constexpr int SHUFFLE_TIME = 2200;
    static constexpr int MAX_ATTEMPTS = 50000;

    void TryMakeShuffle(bool isForced);
    void Shuffle(const CellSet& cells);
    void CollectTiles();
    bool TryPaintField(const CellSet& cells);
    void Finish();
    void Fail();

    std::span<IShuffleAffectMech* const> _affectMechs;
    std::vector<Tile*> _tilesForShuffle;
    std::vector<int> _tilesColors;
    int _shuffleCount = 0;
    bool _isFailed = false;
    Instability _instability{*this};
};

} // namespace Quillmont::Match3
