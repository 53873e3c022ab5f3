#pragma once
#include "engine/core/GridCell.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/RawImage.h"
#include <span>

namespace Quillmont::Game {

/// A part of the screen that stays bright while all else is dimmed. Holes that touch are one.
struct TutorialHiderHole {
    enum ECorner : std::uint8_t { BOTTOM_LEFT = 1, BOTTOM_RIGHT = 2, TOP_LEFT = 4, TOP_RIGHT = 8, ALL = 15 };

    Platform::Rect canvasRect; ///< in units of the lessons' layer
    float radius = 0;
    std::uint8_t roundCorners = ALL; ///< the others are square

    /// Around what an object shows; the corners follow its picture.
    static TutorialHiderHole FromGuiObjectRect(const Platform::Image& maskImage, float padSize = 0);
    static TutorialHiderHole FromGuiObjectRect(const Platform::UiRect& object, float radius, float padSize = 0);
    /// Whole cells of a board; where they meet others the corners are square.
    static std::vector<TutorialHiderHole> FromM3BoardCells(std::span<const Match3Core::GridCell> cells);

    /// How far a point lies outside; 0 inside.
    float DistanceTo(Platform::Vec2 point) const;
};

/// Dims the screen but for some holes, around which it shines. What is seen is painted once each time it is shown, and
/// takes no memory afterwards.
class TutorialHider final : public Base::Trackable {
public:
    static constexpr float MAX_ALPHA = 0.7f, FULL_FADE_IN_DURATION = 0.2f, FULL_FADE_OUT_DURATION = 0.1f;
    enum class State : std::uint8_t { Inactive, FadeIn, Active, FadeOut };

    explicit TutorialHider(Platform::UiRect& layer);
    ~TutorialHider();

    /// `onDone` comes when it is dark, unless somebody else shows or hides it before.
    void Show(std::vector<TutorialHiderHole> holes, Base::Action<> onDone);
    void TryHide();
    bool IsActive() const { return _currentState == State::Active; }
    State CurrentState() const { return _currentState; }
    const std::vector<TutorialHiderHole>& Holes() const { return _holes; }

    /// What the screen looks like behind it, a pixel for each `GRAIN` units.
    static constexpr float GRAIN = 2;
    static Platform::Pixels Paint(Platform::Rect area, std::span<const TutorialHiderHole> holes);

private:
    void Fade(State through, State end, float alpha, float seconds);
    void Release();

    Platform::Ref<Platform::RawImage> _image;
    std::vector<TutorialHiderHole> _holes;
    Platform::Tween _fadeTween;
    State _currentState = State::Inactive;
    Base::Action<> _onShowDone;
};

} // namespace Quillmont::Game
