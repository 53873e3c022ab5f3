#pragma once
#include "base/Random.h"
#include "game/debug/play/UnsteadyBundles.h"
#include <memory>
#include <string>

namespace Quillmont::Game {
struct LevelLibItem;
class BattlePass;
} // namespace Quillmont::Game

namespace Grove {

/// Takes part in all passes and live events, and takes whatever they give.
class Seasons {
public:
    Seasons(std::uint64_t seed, bool buysPasses);
    ~Seasons();

    void OnLevelWon(const Quillmont::Game::LevelLibItem& level);
    /// When somebody comes to play.
    void OnSitting();
    /// What is on: "night-market 4, Collection".
    static std::string Tell();

private:
    void TakeStages(Quillmont::Game::BattlePass& pass) const;
    void Collect(const Quillmont::Game::LevelLibItem& level);
    void DrawPrizes();
    void OpenBoxes();

    Quillmont::Base::Random _random;
    bool _buysPasses;
    std::shared_ptr<Quillmont::Game::UnsteadyBundles> _bundles;
};

} // namespace Grove
