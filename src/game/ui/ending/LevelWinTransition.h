#pragma once
#include "game/ui/ending/LevelEndCharacter.h"
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"
#include "ui/framework/animations/OverlayTransition.h"

namespace Quillmont::Game {

/// How the party after a win begins: its panel slides up, music plays, and the player's character cheers.
class LevelWinTransition final : public Ui::OverlayTransition {
    COMPONENT(LevelWinTransition)
public:
    Base::Event<> OnStartHide;

    void Prepare() override { _contentPos = _bottomPanel->AnchoredPosition(); }
    void Show() override;
    void Hide() override;
    /// It is over; the overlay only fades.
    void HidePanels();
    LevelEndCharacter& Character() const { return *_character; }

protected:
    void RemoveListeners() override;

private:
    void TryCheer();

    Platform::Ref<Platform::UiRect> _bottomPanel;
    Platform::Ref<Platform::Animator> _description;
    Platform::Ref<LevelEndCharacter> _character;
    Platform::Vec2 _contentPos;
    Platform::Sequence _sequence, _highlight;
    bool _isLoaded = false, _hasArrived = false;
};

} // namespace Quillmont::Game
