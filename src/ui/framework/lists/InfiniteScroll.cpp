/*
 * Shows a long list with a few recycled views. InitData clears the old views, sizes the content
 * for all items and makes new views; from then on a scroll change runs Assign, which moves views
 * to new items and raises OnFill so that the owner fills them. MoveTo only records a wish, which
 * OnFrame turns into scrolling. Because listeners may rebuild the list in the middle of Assign,
 * _build tells a running loop that its views are gone.
 */
#include "ui/framework/lists/InfiniteScroll.h"
#include "base/Log.h"
#include "core/util/QMExtension.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {
namespace {

constexpr int SPARE_VIEWS = 4;
constexpr float CLOSE_ENOUGH = 1e-4f;

} // namespace

DECLARE_COMPONENT(InfiniteScroll, Component) {
    type.Field("type", &InfiniteScroll::_type)
        .Field("itemTemplate", &InfiniteScroll::_itemTemplate)
        .Field("scrollSpeedMultiplier", &InfiniteScroll::_scrollSpeedMultiplier)
        .Field("topPadding", &InfiniteScroll::_topPadding)
        .Field("bottomPadding", &InfiniteScroll::_bottomPadding)
        .Field("leftPadding", &InfiniteScroll::_leftPadding)
        .Field("rightPadding", &InfiniteScroll::_rightPadding)
        .Field("itemSpacing", &InfiniteScroll::_itemSpacing);
}

void InfiniteScroll::OnAwake() {
    FindParts();
    // Emptied so that the next rectangle change rebuilds a list filled before waking, even if the
    // size is the same.
    _builtSize = {}; // its place on the screen is known only now
    WantRectChanges();
}

void InfiniteScroll::FindParts() {
    // InitData and MoveTo may come before OnAwake; a second pass would add the scroll listener
    // twice.
    if (_scroll) return;
    _scroll = Owner().Get<ScrollView>();
    _scroll->SetAxes(!IsVertical(), IsVertical());
    _content = _scroll->Content();
    _scroll->changed.Add(Bind(this, [this](Vec2) { Assign(); }));
    if (const UiRect* item = _itemTemplate ? _itemTemplate->Prototype().TryRect() : nullptr)
        _itemLength = LengthOf(item->Size(), Axis());
    else if (_itemTemplate) Base::Log::Warning("The template of the list's items has no rectangle: they have no size");
    SetScrollSpeedMultiplier(_scrollSpeedMultiplier);
}

void InfiniteScroll::InitData(int count) {
    FindParts();
    Clear();
    _count = count;
    ++_build;
    Layouts::Update();
    _builtSize = Owner().GetRect().Size();
    const float spaces = static_cast<float>(std::max(count - 1, 0) * _itemSpacing);
    // Ten items of 100 with gaps of 2 and paddings of 5 give 1000 + 10 + 18 = 1028.
    const float length = static_cast<float>(count) * _itemLength + PaddingBefore() + PaddingAfter() + spaces;
    SetLength(*_content, Axis(), length);
    if (count == 0 || _itemLength <= 0) {
        Base::Log::Warning(IsVertical() ? "Item height is 0, can't create views"
                                        : "Item width is 0, can't create views");
        return;
    }
    // A viewport of 450 and items of 100 give 5 + 4 = 9 views, or fewer for a shorter list.
    MakeViews(std::min(count, static_cast<int>(std::ceil(ViewportLength() / _itemLength)) + SPARE_VIEWS));
    Assign();
}

void InfiniteScroll::MakeViews(int number) {
    for (int i = 0; i < number; ++i) {
        UiRect& rect = _itemTemplate->Instantiate(_content.TryGet()).GetRect();
        if (IsVertical()) {
            rect.SetPivot({0.5f, 1});
            rect.SetAnchors({0, 1}, {1, 1});
            rect.SetOffsetMin({_leftPadding, rect.OffsetMin().y});
            rect.SetOffsetMax({-_rightPadding, rect.OffsetMax().y});
        } else {
            rect.SetPivot({0, 0.5f});
            rect.SetAnchors({0, 0}, {0, 1});
            rect.SetOffsetMin({rect.OffsetMin().x, _bottomPadding});
            rect.SetOffsetMax({rect.OffsetMax().x, -_topPadding});
        }
        SetLength(rect, Axis(), _itemLength);
        _views.push_back({rect});
    }
}

/// How much of the content lies before the viewport.
float InfiniteScroll::ScrolledLength() const {
    const UiRect& viewport = _scroll->Viewport();
    const Rect view = viewport.LocalRect(), own = _content->LocalRect();
    // The viewport's upper left corner in the content's own coordinates serves both directions:
    // its y for vertical lists, its x for horizontal ones.
    const Vec3 start = _content->FromOther(viewport, {view.x, view.YMax(), 0});
    return IsVertical() ? own.YMax() - start.y : start.x - own.x;
}

/// Gives each view the item that it stands for at this place of the list; half of the spare ones lie before it. Whoever
/// fills one may build the list anew.
void InfiniteScroll::Assign() {
    const int number = static_cast<int>(_views.size());
    if (number == 0) return;
    const int seen = static_cast<int>(std::floor((ScrolledLength() - PaddingBefore()) / Step()));
    // Clamped so that views stand for existing items at both ends: of 20 items with 9 views, first
    // is at most 11.
    const int first = std::clamp(seen - SPARE_VIEWS / 2, 0, _count - number);
    const int build = _build;
    for (int i = 0; i < number && _build == build; ++i) {
        // Gives view i the one item in the window whose index modulo number is i. With 9 views and
        // first = 5, view 4 gets 13 and view 5 gets 5; when first becomes 6, only view 5 changes,
        // to 14.
        const int index = first + (i - first % number + number) % number;
        if (View& view = _views[static_cast<std::size_t>(i)]; view.index != index) PutAt(view, index);
    }
}

void InfiniteScroll::PutAt(View& view, int index) {
    view.index = index;
    SceneObject& object = view.rect->Owner();
    object.SetName(std::to_string(index));
    const Vec2 place = view.rect->AnchoredPosition();
    view.rect->SetAnchoredPosition(IsVertical() ? Vec2{place.x, -PlaceOf(index)} : Vec2{PlaceOf(index), place.y});
    // Raised last, since a listener may rebuild the list and destroy this view.
    OnFill.Raise(index, object);
}

void InfiniteScroll::Clear() {
    if (_count == 0) return;
    // A begun move has locked the axes and must release them; one still waiting survives, so
    // MoveTo may come just before InitData.
    if (_move && _move->target >= 0) EndMove();
    for (const View& view : std::exchange(_views, {}))
        if (view.rect) view.rect->Owner().Destroy();
    SetLength(*_content, Axis(), ViewportLength());
    _count = 0;
    ++_build;
}

void InfiniteScroll::AddLastItem() { InitData(_count + 1); }

void InfiniteScroll::RemoveLastItem() {
    if (_count > 1) InitData(_count - 1);
    else Clear();
}

/// Another screen: the list begins at its start.
void InfiniteScroll::OnRectChanged() {
    if (_count == 0 || Owner().GetRect().Size() == _builtSize) return;
    InitData(_count);
    // A vertical scroll position is 1 at the start and 0 at the end, a horizontal one the reverse.
    // InitData filled the views for the old position, hence the second Assign.
    SetPosition(IsVertical() ? 1 : 0);
    Assign();
}

void InfiniteScroll::SetPosition(float position) {
    if (IsVertical()) _scroll->SetVerticalPosition(position);
    else _scroll->SetHorizontalPosition(position);
}

void InfiniteScroll::MoveTo(MoveDirection direction, float scrollSpeedMultiplier) {
    const bool isAlong = IsVertical() == (direction == MoveDirection::Top || direction == MoveDirection::Bottom);
    if (!isAlong) {
        Base::Log::Warning(IsVertical() ? "Can't move to left or to right because scroll type is vertical"
                                        : "Can't move to top or to bottom because scroll type is horizontal");
        return;
    }
    const bool isStart = direction == MoveDirection::Top || direction == MoveDirection::Left;
    MoveTo(isStart ? 0 : _count - 1, scrollSpeedMultiplier);
}

void InfiniteScroll::MoveTo(int index, float scrollSpeedMultiplier) {
    FindParts();
    if (_move && _move->target >= 0) EndMove();
    _move = {index, scrollSpeedMultiplier < 0 ? _scrollSpeedMultiplier : scrollSpeedMultiplier};
    WantFrames(true);
}

/// The last screen stays full.
void InfiniteScroll::BeginMove() {
    const float hidden = LengthOf(_content->Size(), Axis()) - ViewportLength();
    if (_count == 0 || hidden <= 0) return EndMove();
    // With 600 hidden, item 3 at 311 gives a way of about 0.52 and a vertical target of 0.48; item
    // 9 at 923 is capped at 1.
    const float way = std::min(PlaceOf(std::clamp(_move->index, 0, _count - 1)) / hidden, 1.0f);
    _move->target = IsVertical() ? 1 - way : way;
    _move->distance = std::abs(Position() - _move->target);
    _scroll->SetAxes(false, false);
}

void InfiniteScroll::EndMove() {
    _move.reset();
    _scroll->SetAxes(!IsVertical(), IsVertical());
    WantFrames(false);
}

/// Covers a growing part of what is left of the way.
void InfiniteScroll::OnFrame() {
    if (!_move) return;
    if (_move->target < 0) {
        BeginMove();
        if (!_move) return;
    }
    Move& move = *_move;
    // The share is of the remaining way and reaches 1 once the timer equals the distance: 0.5 of
    // the list at speed 1 takes about half a second at most.
    const float share = move.distance > 0 ? std::min(move.timer / move.distance, 1.0f) : 1;
    const float position = Position();
    SetPosition(std::clamp(position + share * (move.target - position), 0.0f, 1.0f));
    if (share >= 1 || std::abs(Position() - move.target) < CLOSE_ENOUGH) return EndMove();
    // Speed 0 fills the timer, so the next frame jumps to the target.
    move.timer = move.speed < CLOSE_ENOUGH ? move.distance : move.timer + Time::Step() * move.speed;
}

bool InfiniteScroll::IsVisible(int index) const {
    // An item without a view is not visible; with one, a partial overlap is enough, but touching
    // edges are not.
    const auto view = std::ranges::find(_views, index, &View::index);
    if (view == _views.end()) return false;
    const Rect own = Core::QMExtension::WorldRect(*view->rect), all = Core::QMExtension::WorldRect(_scroll->Viewport());
    return own.x < all.XMax() && all.x < own.XMax() && own.y < all.YMax() && all.y < own.YMax();
}

} // namespace Quillmont::Ui
