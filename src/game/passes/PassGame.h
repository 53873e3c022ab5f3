/*
 * Declares the game's answer to IPassGame. It has no state of its own, so one object can serve any
 * number of passes.
 */
#pragma once
#include "game/player/passes/IPassGame.h"

namespace Quillmont::Game {

/// The windows, films and reports that battle passes ask for.
class PassGame final : public IPassGame {
public:
    bool AreStepAdsPossible() override;
    void OpenWindow(const PassRef& pass, const std::string& openedFromTag, bool byItself, Done onDone) override;
    // False if a window of this very pass is still in use; nothing is released then.
    bool DisposeWindows(const BattlePass& pass) override;
    Platform::SceneObject* CreateTurnsPanel(const PassRef& pass, Platform::Transform& place, Done onPurchased) override;
    void ShowBigPrize(const Drops& drops) override;

    void LogStepReward(const BattlePass& pass, const Drops& drops, std::string_view status, int step) override;
    void LogBigPrize(const BattlePass& pass, const Drops& drops) override;
    void LogHint(const BattlePass& pass) override;
    void LogDecorsPreview(const BattlePass& pass) override;
};

} // namespace Quillmont::Game
