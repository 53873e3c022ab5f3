#pragma once
#include "platform/scene/Template.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// A list of any length on a scroll view. It has only as many views as fill the screen, and four more; those that leave
/// at one end come again at the other, and the owner fills them anew.
class InfiniteScroll final : public Component {
    COMPONENT(InfiniteScroll)
public:
    enum class ScrollType { Vertical = 0, Horizontal = 1 };
    enum class MoveDirection { Top = 0, Bottom = 1, Left = 2, Right = 3 };

    /// A view stands for this item from now on.
    Event<int, SceneObject&> OnFill;

    void InitData(int count);
    void Clear();
    void AddLastItem();
    void RemoveLastItem();

    /// Scrolls there by itself; fingers have to wait. About `scrollSpeedMultiplier` whole lists in a second, 0 for at
    /// once, below 0 for the list's own speed.
    void MoveTo(MoveDirection direction, float scrollSpeedMultiplier = -1);
    void MoveTo(int index, float scrollSpeedMultiplier = -1);
    bool IsVisible(int index) const;

    ScrollType GetScrollType() const { return _type; }
    int Count() const { return _count; }
    float ScrollSpeedMultiplier() const { return _scrollSpeedMultiplier; }
    void SetScrollSpeedMultiplier(float speed) { _scrollSpeedMultiplier = std::max(speed, 0.0f); }

protected:
    void OnAwake() override;
    void OnFrame() override;
    void OnRectChanged() override;

private:
    struct View {
        Ref<UiRect> rect;
        int index = -1;
    };
    struct Move {
        int index = 0;
        float speed = 0;
        float target = -1; ///< of the scroll view; below 0 before it has begun
        float distance = 0, timer = 0;
    };

    bool IsVertical() const { return _type == ScrollType::Vertical; }
    EAxis Axis() const { return IsVertical() ? EAxis::Y : EAxis::X; }
    /// The template's own, with the gap to the next one.
    float Step() const { return _itemLength + static_cast<float>(_itemSpacing); }
    float PaddingBefore() const { return IsVertical() ? _topPadding : _leftPadding; }
    float PaddingAfter() const { return IsVertical() ? _bottomPadding : _rightPadding; }
    float PlaceOf(int index) const { return PaddingBefore() + static_cast<float>(index) * Step(); }
    float ViewportLength() const { return LengthOf(_scroll->Viewport().Size(), Axis()); }
    float ScrolledLength() const;

    /// A list may be filled before it wakes, as in a tab that nobody has opened yet.
    void FindParts();
    void MakeViews(int number);
    void Assign();
    void PutAt(View& view, int index);
    float Position() const { return IsVertical() ? _scroll->VerticalPosition() : _scroll->HorizontalPosition(); }
    void SetPosition(float position);
    void BeginMove();
    void EndMove();

    ScrollType _type = ScrollType::Vertical;
    std::shared_ptr<Template> _itemTemplate;
    float _scrollSpeedMultiplier = 0;
    float _topPadding = 5, _bottomPadding = 5, _leftPadding = 5, _rightPadding = 5;
    int _itemSpacing = 2;

    Ref<ScrollView> _scroll;
    Ref<UiRect> _content;
    std::vector<View> _views; ///< an item belongs to the view with its number modulo theirs
    int _count = 0;
    int _build = 0; ///< rises when the views are made or destroyed
    float _itemLength = 0;
    Vec2 _builtSize; ///< of its own, when the views were made
    std::optional<Move> _move;
};

} // namespace Quillmont::Ui
