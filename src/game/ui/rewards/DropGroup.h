#pragma once
#include "base/Event.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

/// A picture with a number beneath it that pops up, and later lifts away.
class DropGroup final : public Platform::Component {
    COMPONENT(DropGroup)
public:
    static constexpr float ANIM_DURATION = 0.24f;
    Base::Event<> OnShow, OnHide;

    void SetDropCount(int count, const std::string& prefix) { _count->SetText(prefix + std::to_string(count)); }

    void PrepareForAnimation();
    void Show();
    void Hide();
    void ClearAnimation() { _sequence.Kill(); }

protected:
    void OnDestroyed() override { ClearAnimation(); }

private:
    Platform::Ref<Platform::Image> _icon;
    Platform::Ref<Platform::Label> _count;
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Game
