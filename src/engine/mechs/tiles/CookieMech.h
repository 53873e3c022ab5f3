#pragma once
#include "engine/mechs/tiles/ElementTileMech.h"

namespace Quillmont::Match3 {

struct CookieRules : ElementTileRules {
    static constexpr int ID = MechId::COOKIE;
    static constexpr int LEVEL_COUNT = 2;
    static constexpr bool STOPS_LINE_WAVES = true;
};

/// Cookies: whatever hits them, two hits each.
class CookieMech final : public HinderingTiles<ElementTileMech<LevelTile, CookieRules>> {
public:
    /// Levels that ask for any other kind get the small one.
    TileGenerationSource& GetOwnTileGenerationSource(int subId) override {
        return ElementTileMech::GetOwnTileGenerationSource(subId == CookieRules::LEVEL_COUNT ? subId : 1);
    }
};

} // namespace Quillmont::Match3
