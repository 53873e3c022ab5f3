/*
 * Makes one generation source for each sub id up front and hands them out by reference. A source
 * keeps no tiles and passes each call on to the maker, which must outlive it.
 */
#include "engine/mechs/shared/VariantSources.h"
#include "engine/core/M3Exception.h"

namespace Quillmont::Match3 {

class VariantSources::Source final : public TileGenerationSource {
public:
    Source(ITileVariantMaker& maker, int subId) : _maker(maker), _subId(subId) {}
    // The sub id plays no part here, so the sources of one maker are enabled or disabled together.
    bool IsEnabledForGeneratorMech(bool checkCreationAllowed) const override {
        return _maker.TestGenerationSourceIsEnabled(checkCreationAllowed);
    }
    Tile& CreateTile() override { return _maker.GetTileForGenerationSource(_subId); }

private:
    ITileVariantMaker& _maker;
    const int _subId;
};

VariantSources::VariantSources(ITileVariantMaker& maker, int firstSubId, int count) : _firstSubId(firstSubId) {
    for (int i = 0; i < count; ++i) _sources.push_back(std::make_unique<Source>(maker, firstSubId + i));
}

TileGenerationSource& VariantSources::Get(int subId) {
    const auto index = static_cast<std::size_t>(subId - _firstSubId); // below the first one it is far too large
    // With first id 1 and 3 sources, ids 1 to 3 give indexes 0 to 2, and 4 is refused.
    if (index >= _sources.size()) throw M3Exception("VariantSources", "unknown sub id: " + std::to_string(subId));
    return *_sources[index];
}

} // namespace Quillmont::Match3
