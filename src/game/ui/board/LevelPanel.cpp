/*
 * Gives the panels around the board their motion and keeps a rect inside the safe part of the
 * screen. Mover hands each panel a new sequence to fill; SafeScreen fits itself on awaking and
 * whenever the screen changes.
 */
#include "game/ui/board/LevelPanel.h"
#include "platform/device/Screen.h"
#include "platform/draw/Canvas.h"

namespace Quillmont::Game::M3 {

class LevelPanel::Mover final : public PanelAnimator {
    void ProceedAnimateShow() override {
        _currentAnimation = Sequence::Create();
        static_cast<LevelPanel&>(Owner()).AddShow(_currentAnimation);
    }
    void ProceedAnimateHide() override {
        _currentAnimation = Sequence::Create();
        static_cast<LevelPanel&>(Owner()).AddHide(_currentAnimation);
    }
};

LevelPanel::LevelPanel() : Panel(std::make_unique<Mover>()) {}

Vec2 LevelPanel::AwayFrom(Vec2 uprightEdge, Vec2 wideEdge) {
    constexpr float FAR = 420;
    return (Screen::IsPortrait() ? uprightEdge : wideEdge) * FAR;
}

DECLARE_COMPONENT(SafeScreen, Component) {}

void SafeScreen::OnAwake() {
    Fit();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &SafeScreen::Fit));
}

void SafeScreen::Fit() {
    const Canvas* canvas = Canvas::RootOf(Owner());
    if (!canvas) return;
    const float unitsPerPixel = canvas->Owner().GetRect().Size().y / Screen::Size().y;
    const Rect safe = Screen::SafeArea();
    UiRect& rect = Owner().GetRect();
    // With 1920 units for 2400 pixels the factor is 0.8, so a safe area from 100 to 2300 upwards
    // gives offsets of 80 and -80.
    rect.SetOffsetMin(Vec2{safe.x, safe.y} * unitsPerPixel);
    rect.SetOffsetMax((Vec2{safe.XMax(), safe.YMax()} - Screen::Size()) * unitsPerPixel);
}

} // namespace Quillmont::Game::M3
