#pragma once
#include "base/Instance.h"
#include "core/scene/RtSnapshot.h"

namespace Quillmont::Game {

/// While windows are open, a still picture takes the place of what a camera sees, so that it need not draw behind them.
class GameSnapshotController final : public Base::Instance<GameSnapshotController>, public Base::Trackable {
public:
    /// See RtSnapshot. There must be a window manager.
    GameSnapshotController(Platform::Camera& camera, Platform::RawImage& rawImage, float textureScale);
    ~GameSnapshotController() { Dispose(); }
    /// The camera draws again.
    void Dispose();

private:
    void OnWindowOpening();
    void OnAllWindowsClosed();
    void Freeze(bool isFrozen);

    Core::RtSnapshot _rtSnapshot;
    bool _isFrameCaptured = false;
    Base::Subscription _windowOpening, _allWindowsClosed;
};

} // namespace Quillmont::Game
