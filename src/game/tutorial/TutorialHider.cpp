/*
 * Dims the screen with a painted picture whose holes stay bright. Holes are made from interface
 * objects or board cells in units of the lessons' layer. `Show` keeps them and has `Paint` turn
 * the distance of every pixel to its nearest hole into a colour, while `Fade` moves the alpha of
 * the image. `_currentState` decides whether a call starts a fade, joins one or has nothing to do,
 * and `_onShowDone` holds the one callback that waits for the dark.
 */
#include "game/tutorial/TutorialHider.h"
#include "game/match3/views/BoardView.h"
#include "game/tutorial/TutorialLayer.h"
#include "platform/scene/SceneObject.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Game {

using namespace Platform;
using Match3Core::GridCell;

// --- Holes

TutorialHiderHole TutorialHiderHole::FromGuiObjectRect(const UiRect& object, float radius, float padSize) {
    return {TutorialLayer::Get().RectOf(object, padSize), radius, ALL};
}

/// A picture that is stretched has corners of its own; any other one is taken for round.
TutorialHiderHole TutorialHiderHole::FromGuiObjectRect(const Image& maskImage, float padSize) {
    constexpr float CORNER = 56;
    const auto& object = maskImage.Owner().GetRect();
    const bool isSliced = maskImage.Mode() != ESpriteMode::Simple;
    // The radius comes from the object's own size, before padding: a simple picture of 100 by 60
    // gets 30, a stretched one 56 whatever its size.
    return FromGuiObjectRect(object, isSliced ? CORNER : std::min(object.Size().x, object.Size().y) / 2, padSize);
}

std::vector<TutorialHiderHole> TutorialHiderHole::FromM3BoardCells(std::span<const GridCell> cells) {
    constexpr float ROUNDING = 0.24f; // of a cell
    const auto isOpen = [&](int row, int col) { return std::ranges::find(cells, GridCell{row, col}) != cells.end(); };
    const TutorialLayer& layer = TutorialLayer::Get();
    std::vector<TutorialHiderHole> holes;
    for (const GridCell cell : cells) {
        // Rows count downwards, so one step down and none to the right is the bottom left corner
        // of the cell, and the opposite is its top right one.
        const Vec2 low = layer.FromBoard(M3::BoardView::GetLocalPosition(cell, 1, 0));
        const Vec2 high = layer.FromBoard(M3::BoardView::GetLocalPosition(cell, 0, 1));
        TutorialHiderHole& hole = holes.emplace_back();
        hole.canvasRect = {low.x, low.y, high.x - low.x, high.y - low.y};
        hole.radius = hole.canvasRect.width * ROUNDING;
        // A corner is round only if the two neighbours beside it and the one across it are all
        // closed. For the cells (2,3) and (2,4) the left one gets BOTTOM_LEFT and TOP_LEFT, which
        // is 5, and the right one 10, so that together they look like one bar.
        const auto sticksOut = [&](int down, int right) {
            return !isOpen(cell.row + down, cell.col) && !isOpen(cell.row, cell.col + right) &&
                   !isOpen(cell.row + down, cell.col + right);
        };
        hole.roundCorners =
            static_cast<std::uint8_t>((sticksOut(1, -1) ? BOTTOM_LEFT : 0) | (sticksOut(1, 1) ? BOTTOM_RIGHT : 0) |
                                      (sticksOut(-1, -1) ? TOP_LEFT : 0) | (sticksOut(-1, 1) ? TOP_RIGHT : 0));
    }
    return holes;
}

float TutorialHiderHole::DistanceTo(Vec2 point) const {
    // A rect may have a negative size when its object is mirrored, hence the absolute values.
    const Vec2 middle = canvasRect.Center(), half = {std::abs(canvasRect.width) / 2, std::abs(canvasRect.height) / 2};
    const Vec2 from = point - middle;
    // The flags are laid out so that a shift by one turns left into right: 4 becomes 8 at the top,
    // 1 becomes 2 at the bottom.
    const int corner = (from.y > 0 ? TOP_LEFT : BOTTOM_LEFT) << (from.x > 0 ? 1 : 0);
    const float round = (roundCorners & corner) != 0 ? std::min({radius, half.x, half.y}) : 0;
    // The box is shrunk by the radius, and the radius is taken off the distance again at the end.
    // With half sizes 50 and 30 and radius 10, a point 60 to the right of the middle gives 20 - 10
    // = 10, and the very corner gives 14.1 - 10 = 4.1, so it lies outside.
    const Vec2 beyond = {std::max(std::abs(from.x) - half.x + round, 0.0f),
                         std::max(std::abs(from.y) - half.y + round, 0.0f)};
    return std::max(beyond.Length() - round, 0.0f);
}

// --- The picture

namespace {

/// Over and Under are what lies in front and what it covers, with alpha multiplied in.
Color Cover(Color over, Color under) {
    const float left = 1 - over.a;
    return {over.r + under.r * left, over.g + under.g * left, over.b + under.b * left, over.a + under.a * left};
}

// Brings a colour into the form that `Cover` expects; the alpha of `color` itself is ignored, and
// `share` takes its place.
Color Covering(Color color, float share) { return {color.r * share, color.g * share, color.b * share, share}; }

// Goes from 0 to 1 with a soft start and end, and stays at these values outside the range.
float Rise(float from, float to, float at) {
    const float share = std::clamp((at - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

/// So far around a hole the picture differs from the plain dark.
constexpr float REACH = 34;

/// Bright up to 8 units beyond the hole, then a warm ring that fades into the dark.
Color ShadeAt(float distance) {
    constexpr Color DARK{0.165f, 0.063f, 0.188f}, WARM{1, 0.88f, 0.54f};
    // The glow is full from 10 to 13 and has gone at REACH, where the dark has long been complete.
    // The colour there is exactly the plain dark, so no seam shows where `Paint` stops measuring.
    const float glow = Rise(5, 10, distance) * (1 - Rise(13, REACH, distance));
    return Cover(Covering(WARM, glow * 0.9f), Covering(DARK, Rise(2, 20, distance)));
}

std::uint8_t ToByte(float part) { return static_cast<std::uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); }

} // namespace

Pixels TutorialHider::Paint(Rect area, std::span<const TutorialHiderHole> holes) {
    const int width = std::max(static_cast<int>(area.width / GRAIN), 1),
              height = std::max(static_cast<int>(area.height / GRAIN), 1);
    // The pixels are stretched a little to fill the area exactly: 101 units make 50 pixels of 2.02
    // units. Even an empty area gives one pixel.
    const Vec2 grain = {area.width / static_cast<float>(width), area.height / static_cast<float>(height)};
    // REACH stands for "no hole near". Each hole can only lower the value, so holes that touch or
    // overlap merge, in whatever order they come.
    std::vector<float> distances(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), REACH);
    for (const TutorialHiderHole& hole : holes) {
        const Rect& rect = hole.canvasRect;
        // Only pixels that a hole can change are visited. With a grain of 2, a hole from 100 to
        // 200 takes the columns 33 to 117; one far outside the area takes none.
        const auto from = [](float at, float step) { return std::max(static_cast<int>((at - REACH) / step), 0); };
        const auto to = [](float at, float step, int most) {
            return std::min(static_cast<int>((at + REACH) / step) + 1, most);
        };
        const float left = std::min(rect.x, rect.XMax()) - area.x, right = std::max(rect.x, rect.XMax()) - area.x;
        const float bottom = std::min(rect.y, rect.YMax()) - area.y, top = std::max(rect.y, rect.YMax()) - area.y;
        for (int y = from(bottom, grain.y); y < to(top, grain.y, height); ++y)
            for (int x = from(left, grain.x); x < to(right, grain.x, width); ++x) {
                // Measured at the middle of the pixel. Row 0 is the lowest one.
                const Vec2 point = {area.x + (static_cast<float>(x) + 0.5f) * grain.x,
                                    area.y + (static_cast<float>(y) + 0.5f) * grain.y};
                float& distance = distances[static_cast<std::size_t>(y) * static_cast<std::size_t>(width) +
                                            static_cast<std::size_t>(x)];
                distance = std::min(distance, hole.DistanceTo(point));
            }
    }
    Pixels picture(width, height);
    // Most of a screen is usually far from any hole, so its colour is worked out once.
    const Color dark = ShadeAt(REACH);
    std::uint8_t* pixel = picture.bytes.data();
    for (const float distance : distances) {
        const Color shade = distance < REACH ? ShadeAt(distance) : dark;
        for (const float part : {shade.r, shade.g, shade.b, shade.a}) *pixel++ = ToByte(part);
    }
    return picture;
}

// --- Coming and going

TutorialHider::TutorialHider(UiRect& layer)
    : _image(SceneObject::Create("TutorialHider", &layer, SceneObject::EKind::Ui).Add<RawImage>()) {
    UiRect& rect = _image->Owner().GetRect();
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetSizeDelta({0, 0});
    // It only dims; touches go through to what lies below.
    _image->SetCatchesTouches(false);
    _image->SetColor(Color{}.WithAlpha(0));
    _image->Owner().SetActive(false);
}

TutorialHider::~TutorialHider() {
    _fadeTween.Kill();
    if (_image) _image->Owner().Destroy();
}

void TutorialHider::Show(std::vector<TutorialHiderHole> holes, Base::Action<> onDone) {
    if (!_image) return onDone();
    _holes = std::move(holes);
    // The new picture is set in any state, so a change of holes while it is dark or darkening is
    // seen at once, without another fade.
    _image->SetTexture(
        std::make_shared<Texture>("TutorialHider", Paint(TutorialLayer::Get().Area().LocalRect(), _holes)));
    if (_currentState == State::Active) return onDone();
    _onShowDone = std::move(onDone);
    // The running fade goes on and will call the new callback in place of the former one.
    if (_currentState == State::FadeIn) return;
    _image->Owner().SetActive(true);
    // Coming back from a fade that is half done takes half the time: with alpha 0.35, 0.35 / 0.7 *
    // 0.2 = 0.1 seconds.
    const float missing = MAX_ALPHA - _image->GetColor().a;
    Fade(State::FadeIn, State::Active, MAX_ALPHA, missing / MAX_ALPHA * FULL_FADE_IN_DURATION);
}

void TutorialHider::TryHide() {
    if (_currentState == State::Inactive || _currentState == State::FadeOut || !_image) return;
    // Whoever waited for the dark is not called any more. The holes and the picture stay until the
    // fade has ended.
    _onShowDone = nullptr;
    Fade(State::FadeOut, State::Inactive, 0, _image->GetColor().a / MAX_ALPHA * FULL_FADE_OUT_DURATION);
}

void TutorialHider::Fade(State through, State end, float alpha, float seconds) {
    _currentState = through;
    _fadeTween.Kill();
    // The state changes before the callback runs, and the callback is taken out of its field
    // first, so it may call `Show` or `TryHide` itself without its new request being lost.
    _fadeTween = Tweens::Fade(*_image, alpha, seconds).SetEase(EEase::Linear).OnComplete(Base::Bind(this, [this, end] {
        _currentState = end;
        if (end == State::Inactive) return Release();
        std::exchange(_onShowDone, nullptr)();
    }));
}

void TutorialHider::Release() {
    _image->Owner().SetActive(false);
    _image->SetTexture(nullptr);
    _holes.clear();
}

} // namespace Quillmont::Game
