#pragma once
#include "game/shell/GameSnapshotController.h"

namespace Quillmont::Game {

/// Behind windows a place stands still: a picture of it takes its place, which need not be drawn anew. Behind one that
/// fills the screen nothing is drawn at all.
class StillBehindWindows final : public Base::Trackable {
public:
    explicit StillBehindWindows(Platform::Camera& camera);
    ~StillBehindWindows();

private:
    void Begin();
    void End();
    void OnFullScreenToggle(bool isOpen);

    Platform::Ref<Platform::Camera> _camera;
    Platform::Ref<Platform::RawImage> _picture;
    std::unique_ptr<GameSnapshotController> _snapshot;
    Base::Subscription _screenChanged, _fullScreenWindows;
};

} // namespace Quillmont::Game
