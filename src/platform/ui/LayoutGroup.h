#pragma once
#include "platform/ui/Layouts.h"
#include <array>

namespace Quillmont::Platform {

class RecordFields;

/// May be below 0.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    void Fields(RecordFields& fields);
    bool operator==(const Padding&) const = default;
};

/// Places the active children of its object one after the other, from the upper left. Switched off they stay where they
/// are and may be moved; switched on again they go back to their places.
class LayoutGroup : public LayoutPart, public ILayoutWisher {
    COMPONENT(LayoutGroup)
public:
    const Padding& GetPadding() const { return _padding; }
    void SetPadding(const Padding& padding) { Change(_padding, padding); }
    /// Where they stand when there is more room than they need: from (0, 0), the lower left, to (1, 1).
    Vec2 Align() const { return _align; }
    void SetAlign(Vec2 align) { Change(_align, align); }

    LayoutWish Wish(EAxis axis) const override { return _wishes[static_cast<std::size_t>(axis)]; }

protected:
    struct Item {
        UiRect* rect = nullptr;
        LayoutWish wish;
    };
    /// What is to be placed, with its wishes for an axis where somebody asks for them.
    const std::vector<Item>& Collect(EAxis axis, bool withWishes);
    const std::vector<Item>& Items() const { return _items; }
    void SetWish(EAxis axis, const LayoutWish& wish) { _wishes[static_cast<std::size_t>(axis)] = wish; }

    float Before(EAxis axis) const { return axis == EAxis::X ? _padding.left : _padding.top; }
    float Around(EAxis axis) const {
        return axis == EAxis::X ? _padding.left + _padding.right : _padding.top + _padding.bottom;
    }
    /// The part of free room that lies before the first one.
    float Lead(EAxis axis) const { return axis == EAxis::X ? _align.x : 1 - _align.y; }
    float Length(EAxis axis) const;
    /// `start` counts from the left or from the top.
    static void PutAt(UiRect& rect, EAxis axis, float start);

    template<class T>
    void Change(T& field, const T& value) {
        if (field == value) return;
        field = value;
        Layouts::Mark(Owner());
    }

private:
    Padding _padding;
    Vec2 _align{0, 1};
    std::vector<Item> _items;
    std::array<LayoutWish, 2> _wishes;
};

/// In a row or a column.
class LinearLayout : public LayoutGroup {
    COMPONENT(LinearLayout)
public:
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { Change(_spacing, spacing); }
    /// Whether the children get the lengths that they wish for, instead of keeping their own.
    void SetSizes(bool widths, bool heights);
    /// Whether they share all the room there is, even if none of them wishes for more.
    void SetSpreads(bool widths, bool heights);

protected:
    explicit LinearLayout(EAxis main) : _main(main) {}
    /// For one that is a row at times and a column at others.
    void SetMain(EAxis main) { Change(_main, main); }
    void Measure(EAxis axis) override;
    void Place(EAxis axis) override;
    bool SizesChildren(EAxis axis) const override { return axis == EAxis::X ? _sizesWidths : _sizesHeights; }

private:
    LayoutWish WishOf(const Item& item, EAxis axis) const;
    void PlaceAlong(EAxis axis);
    void PlaceAcross(EAxis axis);
    void Put(const Item& item, EAxis axis, float start, float room) const;

    EAxis _main;
    float _spacing = 0;
    bool _sizesWidths = false, _sizesHeights = false;
    bool _spreadsWidths = false, _spreadsHeights = false;
};

class RowLayout final : public LinearLayout {
    COMPONENT(RowLayout)
public:
    RowLayout() : LinearLayout(EAxis::X) {}
};

class ColumnLayout final : public LinearLayout {
    COMPONENT(ColumnLayout)
public:
    ColumnLayout() : LinearLayout(EAxis::Y) {}
};

/// In cells of one size, row by row.
class GridLayout final : public LayoutGroup {
    COMPONENT(GridLayout)
public:
    Vec2 CellSize() const { return _cellSize; }
    void SetCellSize(Vec2 size) { Change(_cellSize, size); }
    Vec2 Spacing() const { return _spacing; }
    void SetSpacing(Vec2 spacing) { Change(_spacing, spacing); }
    /// So many, and as many rows as that takes.
    void SetColumns(int count);
    void SetRows(int count);

protected:
    void Measure(EAxis axis) override;
    void Place(EAxis axis) override;
    bool SizesChildren(EAxis) const override { return true; }

private:
    int ColumnsFor(int items) const;
    float LengthOfCells(EAxis axis, int count) const;

    Vec2 _cellSize{100, 100}, _spacing;
    int _columns = 0, _rows = 0; ///< both 0: as many columns as fit
};

} // namespace Quillmont::Platform
