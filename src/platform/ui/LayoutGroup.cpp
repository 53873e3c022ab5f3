/*
 * Measures and places the children of rows, columns and grids, one axis at a time. `Measure`
 * collects the children into a shared list and stores the group's own wish; `Place` reads both. As
 * that list holds wishes for the last measured axis only, an axis must be placed before the other
 * is measured. Widths have to be settled before heights, because a grid without fixed counts works
 * out its rows from its width.
 */
#include "platform/ui/LayoutGroup.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/LayoutElement.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Platform {

DECLARE_COMPONENT(LayoutGroup, LayoutPart) {
    type.Field("padding", &LayoutGroup::_padding).Field("align", &LayoutGroup::_align);
}

DECLARE_COMPONENT(LinearLayout, LayoutGroup) {
    type.Field("spacing", &LinearLayout::_spacing)
        .Field("sizesWidths", &LinearLayout::_sizesWidths)
        .Field("sizesHeights", &LinearLayout::_sizesHeights)
        .Field("spreadsWidths", &LinearLayout::_spreadsWidths)
        .Field("spreadsHeights", &LinearLayout::_spreadsHeights);
}

DECLARE_COMPONENT(RowLayout, LinearLayout) {}
DECLARE_COMPONENT(ColumnLayout, LinearLayout) {}

DECLARE_COMPONENT(GridLayout, LayoutGroup) {
    type.Field("cellSize", &GridLayout::_cellSize)
        .Field("spacing", &GridLayout::_spacing)
        .Field("columns", &GridLayout::_columns)
        .Field("rows", &GridLayout::_rows);
}

void Padding::Fields(RecordFields& fields) { fields("left", left)("right", right)("top", top)("bottom", bottom); }

const std::vector<LayoutGroup::Item>& LayoutGroup::Collect(EAxis axis, bool withWishes) {
    _items.clear();
    for (Transform* child : GetTransform().Children()) {
        SceneObject& object = child->Owner();
        if (object.IsActiveInHierarchy() && object.TryRect() && !LayoutElement::IsIgnored(object))
            _items.push_back({object.TryRect(), withWishes ? Layouts::WishOf(object, axis) : LayoutWish()});
    }
    return _items;
}

float LayoutGroup::Length(EAxis axis) const {
    const UiRect* rect = Owner().TryRect();
    return rect ? LengthOf(rect->Size(), axis) : 0;
}

// Anchored to the upper left, the position counts from there with y upwards, so a start from the
// top turns negative: start 10, height 40 and pivot 0.5 give y = -30.
void LayoutGroup::PutAt(UiRect& rect, EAxis axis, float start) {
    constexpr Vec2 UPPER_LEFT{0, 1};
    if (rect.AnchorMin() != UPPER_LEFT || rect.AnchorMax() != UPPER_LEFT) {
        // Moving the anchors can alter the size, so it is read before and put back.
        const Vec2 size = rect.Size();
        rect.SetAnchors(UPPER_LEFT, UPPER_LEFT);
        rect.SetSize(size);
    }
    Vec2 place = rect.AnchoredPosition();
    if (axis == EAxis::X) place.x = start + rect.Pivot().x * rect.Size().x;
    else place.y = -start - (1 - rect.Pivot().y) * rect.Size().y;
    if (place != rect.AnchoredPosition()) rect.SetAnchoredPosition(place);
}

void LinearLayout::SetSizes(bool widths, bool heights) {
    Change(_sizesWidths, widths);
    Change(_sizesHeights, heights);
}

void LinearLayout::SetSpreads(bool widths, bool heights) {
    Change(_spreadsWidths, widths);
    Change(_spreadsHeights, heights);
}

/// Who keeps its own length wishes for just that.
LayoutWish LinearLayout::WishOf(const Item& item, EAxis axis) const {
    LayoutWish wish = item.wish;
    if (!SizesChildren(axis)) wish.min = wish.preferred = LengthOf(item.rect->Size(), axis), wish.share = 0;
    if (axis == EAxis::X ? _spreadsWidths : _spreadsHeights) wish.share = std::max(wish.share, 1.f);
    return wish;
}

void LinearLayout::Measure(EAxis axis) {
    LayoutWish all{0, 0, 0};
    for (const Item& item : Collect(axis, SizesChildren(axis))) {
        const LayoutWish wish = WishOf(item, axis);
        if (axis == _main) {
            all = {all.min + wish.min, all.preferred + wish.preferred, all.share + wish.share};
        } else {
            all = {std::max(all.min, wish.min), std::max(all.preferred, wish.preferred),
                   std::max(all.share, wish.share)};
        }
    }
    // One gap fewer than children; the empty test keeps the unsigned size minus 1 from wrapping.
    const float gaps = axis == _main && !Items().empty() ? _spacing * static_cast<float>(Items().size() - 1) : 0;
    all.min = std::max(0.f, all.min + gaps + Around(axis));
    all.preferred = std::max(all.min, all.preferred + gaps + Around(axis));
    SetWish(axis, all);
}

void LinearLayout::Place(EAxis axis) {
    if (axis == _main) PlaceAlong(axis);
    else PlaceAcross(axis);
}

void LinearLayout::PlaceAlong(EAxis axis) {
    // With least 100, preferred 200 and length 150, `content` is 0.5 and each child gets the
    // middle of its own two lengths. Below the least it stays 0 and the children overrun; with
    // both equal it is 1, which avoids a division by 0.
    const LayoutWish all = Wish(axis);
    const float length = Length(axis), free = length - all.preferred;
    // Between what they need and what they would like, all give way alike.
    const float content =
        all.preferred > all.min ? std::clamp((length - all.min) / (all.preferred - all.min), 0.f, 1.f) : 1;
    // Free room goes ahead of the first child only if nobody takes a share of it; otherwise 60
    // free with shares 1 and 2 become 20 and 40.
    float at = Before(axis) + (free > 0 && all.share <= 0 ? free * Lead(axis) : 0);
    for (const Item& item : Items()) {
        const LayoutWish wish = WishOf(item, axis);
        const float room = std::lerp(wish.min, wish.preferred, content) +
                           (free > 0 && all.share > 0 ? free * wish.share / all.share : 0);
        Put(item, axis, at, room);
        at += room + _spacing;
    }
}

void LinearLayout::PlaceAcross(EAxis axis) {
    const float room = Length(axis) - Around(axis);
    for (const Item& item : Items()) {
        const LayoutWish wish = WishOf(item, axis);
        // The upper bound is raised to the least, since `clamp` needs ordered bounds. In a room of
        // 100, a wish of 20 to 60 gives 60, or 100 with a share; in a room of 10 it gives 20 and
        // sticks out.
        const float length = std::clamp(room, wish.min, std::max(wish.min, wish.share > 0 ? room : wish.preferred));
        Put(item, axis, Before(axis) + (room - length) * Lead(axis), length);
    }
}

void LinearLayout::Put(const Item& item, EAxis axis, float start, float room) const {
    // Size first, because the start is worked out from the size the child then has. A child of 40
    // that keeps its length in a room of 100 starts 30 in when `Lead` is 0.5.
    if (SizesChildren(axis)) SetLength(*item.rect, axis, room);
    PutAt(*item.rect, axis, start + (room - LengthOf(item.rect->Size(), axis)) * Lead(axis));
}

void GridLayout::SetColumns(int count) {
    Change(_columns, count);
    Change(_rows, 0);
}

void GridLayout::SetRows(int count) {
    Change(_rows, count);
    // `ColumnsFor` looks at columns first, so a count left here would hide the rows.
    Change(_columns, 0);
}

int GridLayout::ColumnsFor(int items) const {
    if (_columns > 0) return _columns;
    if (_rows > 0) return std::max(1, (items + _rows - 1) / _rows);
    // The last column has no gap after it, so one spacing is added to the room: 320 with cells of
    // 100 and gaps of 10 gives 330 / 110 = 3.
    const float step = _cellSize.x + _spacing.x, room = Length(EAxis::X) - Around(EAxis::X) + _spacing.x;
    constexpr float ROUNDING = 0.001f;
    // The cap keeps the cast within `int`, and the result is at least 1 because the callers divide
    // by it.
    return step > 0 ? std::max(1, static_cast<int>(std::min(room / step + ROUNDING, 1e6f))) : std::max(1, items);
}

float GridLayout::LengthOfCells(EAxis axis, int count) const {
    // Otherwise no cells would have a length of minus one gap.
    if (count == 0) return 0;
    const auto number = static_cast<float>(count);
    return number * LengthOf(_cellSize, axis) + (number - 1) * LengthOf(_spacing, axis);
}

void GridLayout::Measure(EAxis axis) {
    const int count = static_cast<int>(Collect(axis, false).size());
    const int columns = ColumnsFor(count);
    float least, liked;
    if (axis == EAxis::Y) {
        least = liked = LengthOfCells(axis, (count + columns - 1) / columns);
    } else if (_columns > 0 || _rows > 0) {
        least = liked = LengthOfCells(axis, _columns > 0 ? _columns : std::min(columns, count));
    } else { // as broad as high
        least = LengthOfCells(axis, std::min(1, count));
        // Ten items like 4 columns, though one is enough for them.
        liked = LengthOfCells(axis, static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count)))));
    }
    SetWish(axis, {std::max(0.f, least + Around(axis)), std::max(0.f, liked + Around(axis)), -1});
}

void GridLayout::Place(EAxis axis) {
    const int count = static_cast<int>(Items().size());
    if (count == 0) return;
    const int columns = ColumnsFor(count);
    const int lines = axis == EAxis::X ? std::min(columns, count) : (count + columns - 1) / columns;
    // Negative when the cells do not fit; `Lead` then decides on which side they stick out.
    const float free = Length(axis) - Around(axis) - LengthOfCells(axis, lines);
    const float first = Before(axis) + free * Lead(axis);
    for (int i = 0; i < count; ++i) {
        UiRect& rect = *Items()[static_cast<std::size_t>(i)].rect;
        const int line = axis == EAxis::X ? i % columns : i / columns;
        SetLength(rect, axis, LengthOf(_cellSize, axis));
        PutAt(rect, axis, first + static_cast<float>(line) * (LengthOf(_cellSize, axis) + LengthOf(_spacing, axis)));
    }
}

} // namespace Quillmont::Platform
