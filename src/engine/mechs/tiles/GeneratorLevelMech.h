#pragma once
#include "engine/core/LevelBlock.h"
#include "engine/rules/Tile.h"

namespace Quillmont::Match3 {

/// Where a generator stands and which way its tiles fall in.
struct GeneratorLayout {
    GridCell pos;
    GridDir dir;

    friend constexpr bool operator==(const GeneratorLayout&, const GeneratorLayout&) = default;
    constexpr int HashCode() const { return pos.HashCode() ^ (dir.Id() << 6); }
};

/// Tiles that a generator hands out before, or instead of, those it draws.
struct GeneratorDrop {
    struct Item {
        TileVariant tileVariant;
        bool withBubble;
    };
    bool isLooped = false;
    bool isSmart = false;
    std::vector<Item> items;
};

/// A kind of tile that is shown on the generator.
struct GeneratorVisualItem {
    int relatedMechId;
    int subId;

    bool IsBubble() const { return relatedMechId == MechId::BUBBLE; }
    TileVariant ToTileVariant() const { return {relatedMechId, subId}; }
};

struct GeneratorProps {
    std::vector<float> weights; ///< one for each tile variant of the level
    GeneratorDrop drop;
    float bubbleGenProbability = 0;
    std::vector<GeneratorVisualItem> visualItems;
    std::string weightLinkFlags; ///< kept for the level editor
};

/// The colours, the kinds of tiles and the generators of a level.
class GeneratorLevelMech : public BaseLevelMech {
public:
    struct ColorWeightOverride {
        int colorId;
        int weightInHundredths;
        friend constexpr bool operator==(const ColorWeightOverride&, const ColorWeightOverride&) = default;
    };
    struct Generator {
        GeneratorLayout layout;
        const GeneratorProps* props;
    };
    struct CustomGenerator {
        GeneratorLayout layout;
        GeneratorProps props;
    };

    /// The usual generators, then the custom ones. Puts the colour weights that the caller asked for into the usual
    /// generators first.
    std::vector<Generator> EnumerateAllGenerators();

    std::vector<int> generatableColorIds;
    std::vector<TileVariant> tileVariants;
    std::vector<GeneratorLayout> usualGeneratorLayouts;
    GeneratorProps usualGeneratorProps; ///< shared by all usual generators
    std::vector<CustomGenerator> customGenerators;
    std::vector<ColorWeightOverride> genColorWeightOverrides; ///< set by the caller
};

} // namespace Quillmont::Match3
