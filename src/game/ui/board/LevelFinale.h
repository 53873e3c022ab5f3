#pragma once
#include "game/ui/board/LevelHud.h"

namespace Quillmont::Game::M3 {

/// What players see when they have won: a banner comes down, its coins fly to the panel, and a touch may skip the rest.
class LevelHud::Finale final : public Base::Trackable {
public:
    explicit Finale(LevelHud& hud);

    void ShowGoalsComplete(int coins, Action<> onDone);
    void ShowSkip(Action<> onSkip);
    void HideSkip();
    void Hide();

private:
    static constexpr int MOST_FLYING_COINS = 8;

    SceneObject& Part(const char* path) const { return _hud.Part(path).Owner(); }
    /// Leave after so many seconds; the answer is when the last one has arrived.
    float FlyCoins(float startTime, int coins);

    LevelHud& _hud;
    Sequence _show;
    Action<> _onSkip;
};

} // namespace Quillmont::Game::M3
