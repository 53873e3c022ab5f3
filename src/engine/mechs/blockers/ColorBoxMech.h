#pragma once
#include "engine/mechs/blockers/BaseBoxMech.h"

namespace Quillmont::Match3 {

class ColorBox : public BaseBox, public IColorGroupObject {
public:
    int colorId = 0;
    bool hasRandomColor = false; ///< and so is in no colour group
    int GetColorIdForColorGroup() const override { return colorId; }
    void SetColorIdForColorGroup(int newColorId) override { colorId = newColorId; }
};

/// Boxes in a colour: of the matches beside them only those of that colour harm them.
class ColorBoxMech final : public BaseBoxMech<ColorBoxMech, ColorBox>, public IColorGroupObjectOwnMech {
public:
    static constexpr int ID = MechId::COLOR_BOX;

    int TryPostLoad(Level& level) override;
    static void SetUp(ColorBox& box, const BoxLevelMech::Box& data) {
        box.colorId = data.colorId.value_or(0);
        box.hasRandomColor = !data.colorId;
    }
    static bool TestHitAllowed(const ColorBox& box, const Hit& hit) {
        return hit.IsStrong() || hit.ColorId() == box.colorId;
    }
    IColorGroupObject* FindColorGroupObjectAtCell(const BoardCell& cell) const override {
        ColorBox* box = FindElement(cell);
        return box && !box->hasRandomColor ? box : nullptr;
    }
};

} // namespace Quillmont::Match3
