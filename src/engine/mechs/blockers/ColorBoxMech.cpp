/*
 * Gives coloured boxes without a set colour a random one, drawn from the colours the generator can
 * make, once the shared post-load has succeeded.
 */
#include "engine/mechs/blockers/ColorBoxMech.h"

namespace Quillmont::Match3 {

extern const MechKind COLOR_BOX_MECH = MechKindOf<ColorBoxMech>;

int ColorBoxMech::TryPostLoad(Level& level) {
    const int result = BaseBoxMech::TryPostLoad(level);
    // Leaving here on NOT_READY keeps repeated calls from drawing random numbers before the boxes
    // are ready.
    if (result != LevelLoadingResultCode::OK) return result;
    const std::span<const int> levelColorIds = Api().GeneratorMech().GeneratableColorIds();
    for (ColorBox* box : Elements())
        if (box->hasRandomColor) box->colorId = Api().Random().ChooseFromList(levelColorIds);
    return result;
}

} // namespace Quillmont::Match3
