#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Makes tiles for generators and for objects that hold tiles.
struct ITileVariantMaker {
    /// `checkCreationAllowed` also asks whether one more tile may be made now.
    virtual bool TestGenerationSourceIsEnabled(bool checkCreationAllowed) const = 0;
    virtual Tile& GetTileForGenerationSource(int subId) = 0; ///< not on the board yet
};

/// The generation sources of a mech, one for each of its sub ids.
class VariantSources {
public:
    VariantSources(ITileVariantMaker& maker, int firstSubId, int count);
    VariantSources(const VariantSources&) = delete;

    /// An engine error for a sub id that the mech does not have: levels name them.
    TileGenerationSource& Get(int subId);

private:
    class Source;
    std::vector<std::unique_ptr<TileGenerationSource>> _sources;
    int _firstSubId;
};

} // namespace Quillmont::Match3
