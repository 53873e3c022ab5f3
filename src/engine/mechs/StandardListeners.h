#pragma once
#include "engine/mechs/moves/ShuffleMech.h"
#include "engine/rules/LevelRound.h"

namespace Quillmont::Match3 {

/// Answers and delays as the views do, for rounds without views. Some rules ask whether anybody watches: without these
/// listeners a headless round goes another way than the same one on screen.
class StandardListeners final : public IShuffleMechListener {
public:
    /// After the round has loaded. The listeners must outlive its level.
    void Join(LevelRound& round);

private:
    void OnShuffleStarted(std::span<Tile* const>) override {}
    void OnShuffleFinished() override {}
    void OnShuffleFailed() override {}
};

} // namespace Quillmont::Match3
