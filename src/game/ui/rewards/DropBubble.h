#pragma once
#include "game/ui/rewards/UIDrop.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

/// Tells for a few seconds what a reward holds. Hard money has a place of its own, all else takes one slot after the
/// other.
class DropBubble final : public Platform::Component {
    COMPONENT(DropBubble)
public:
    void SetDropInfo(const Drops& drops);
    void Show();
    void Hide();
    void Dispose(); ///< at once

protected:
    void OnDisabled() override { Dispose(); }

private:
    bool Fill(std::size_t slot, const UIDrop::Data& data);

    Platform::Ref<Platform::SceneObject> _hardGroup;
    Platform::Ref<Platform::Label> _hardLabel;
    std::vector<Platform::Ref<UIDrop>> _boostItems;
    Platform::Ref<Platform::CanvasGroup> _canvasGroup;
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Game
