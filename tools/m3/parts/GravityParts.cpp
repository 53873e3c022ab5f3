#include "m3/parts/PartKit.h"

namespace Quillmont::M3Tool {

/// Each leads down, whatever lies behind its ends: tiles must not fall in a circle.
void AddPortals(LevelDraft& draft) {
    const int cols = draft.colCount, count = draft.rowCount * cols;
    Json portals = Json::Array();
    for (int i = draft.random.Range(2, 10); i > 0; --i) {
        const int entry = draft.random.Range(0, count - cols);
        const int exit = draft.random.Range((entry / cols + 1) * cols, count);
        if (draft.IsInPlay(entry) && draft.IsInPlay(exit))
            portals.Add(Object({{"g1", Object({{"p", entry}, {"d", GridDir(GridDir::DOWN).Id()}})},
                                {"g2", Object({{"p", exit}, {"d", GridDir(GridDir::UP).Id()}})}}));
    }
    draft.AddBlock(MechId::PORTAL, Object({{"portals", portals}}));
}

} // namespace Quillmont::M3Tool
