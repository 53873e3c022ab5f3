#pragma once
#include "game/match3/Names.h"
#include "platform/tween/Tween.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game::M3 {

/// A panel around the board. Its template puts its parts in their places; what stands there moves in and out of the
/// screen on its own, so that the screen may turn meanwhile.
class LevelPanel : public Ui::Panel {
protected:
    LevelPanel();
    /// Adds how it comes, from its first moment on, and how it goes.
    virtual void AddShow(Sequence& motion) = 0;
    virtual void AddHide(Sequence& motion) = 0;

    /// From a place along the edge to beyond it, by which the panel comes and goes.
    static Vec2 AwayFrom(Vec2 uprightEdge, Vec2 wideEdge);

private:
    class Mover;
};

/// One that the board talks to by its face. It can be touched once it has come.
template<class Face>
class LevelPanelOf : public LevelPanel, public Face {
public:
    bool IsReadyForInteraction() const final { return _isReady; }

protected:
    void PerformBeforeShow() override { _isReady = false; }
    void PerformAfterShow() override {
        _isReady = true;
        Face::ReadyForInteractionEvent();
    }
    void PerformBeforeHide() override { _isReady = false; }

private:
    bool _isReady = false;
};

/// Leaves free what the device covers of the screen, on all sides; its parent fills the canvas.
class SafeScreen final : public Component {
    COMPONENT(SafeScreen)
protected:
    void OnAwake() override;

private:
    void Fit();
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game::M3
