#pragma once
#include "game/match3/hud/ILevelHud.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game::M3 {

/// Short texts that pop up over the board, stay for a moment and go. One that is asked for again begins anew.
class LevelPopupText final : public Component, public ILevelPopupTextController {
    COMPONENT(LevelPopupText)
public:
    void ShowNoMoves() override { Show(NO_MOVES, 1.1f); }
    void ShowReshuffle() override { Show(RESHUFFLE, 0.9f); }
    void ShowNoTurnsForMegaBoost() override { Show(NO_TURNS_FOR_MEGA_BOOST, 1.2f); }
    void HideAll();

private:
    enum EText { NO_MOVES, RESHUFFLE, NO_TURNS_FOR_MEGA_BOOST };
    void Show(EText text, float time);

    std::vector<Ref<CanvasGroup>> _items; ///< in the order of the texts
    std::array<Sequence, 3> _shows;
};

} // namespace Quillmont::Game::M3
