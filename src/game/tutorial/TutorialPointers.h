#pragma once
#include "engine/core/GridDir.h"
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include <vector>

/// What shows players where to touch. Places are those of the lessons' layer.
namespace Quillmont::Game {

/// A hand that makes the gesture again and again. There is one at a time.
class TutorialHandTool final {
public:
    enum class ActionType : std::uint8_t { Tap, Swipe, DoubleTap };

    ~TutorialHandTool() { HideHand(); }
    /// One that is shown already moves there.
    void ShowHand(Platform::Vec2 place, ActionType actionType, Match3Core::GridDir dir = {});
    void HideHand();
    /// What it lies over.
    std::vector<Platform::Rect> Covered() const;
    bool IsShown() const { return static_cast<bool>(_hand); }
    static std::string GetAnimationName(ActionType actionType, Match3Core::GridDir dir);

private:
    Platform::Ref<Platform::Animator> _hand;
};

/// Points at something from a distance, and nods.
class TutorialArrow final : public Platform::Component {
    COMPONENT(TutorialArrow)
public:
    /// `angle` is where it stands, seen from what it points at.
    void Setup(float angle, float distance);
    void Show(Base::Action<> onDone);
    void HideAndSelfDestroy(Base::Action<> onDone);
    Platform::UiRect& Picture() const { return _image->Owner().GetRect(); }

private:
    void FadeTo(const char* info, float alpha, Base::Action<> onDone);

    Platform::Ref<Platform::UiRect> _rotator, _spacer;
    Platform::Ref<Platform::Image> _image;
};

class TutorialArrowTool final {
public:
    ~TutorialArrowTool() { ForceRemoveAllArrows(); }
    /// `onDone` comes when it has appeared.
    void AddArrow(Platform::Vec2 place, float angle, float distance, Base::Action<> onDone);
    /// `onDone` comes when all have faded.
    void RemoveAllArrows(Base::Action<> onDone);
    void ForceRemoveAllArrows();
    bool IsEmpty() const { return _arrows.empty(); }
    std::vector<Platform::Rect> Covered() const;

private:
    std::vector<Platform::Ref<TutorialArrow>> _arrows;
};

} // namespace Quillmont::Game
