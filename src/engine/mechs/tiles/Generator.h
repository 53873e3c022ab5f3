#pragma once
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Makes the tiles that fall into one cell from outside the board: first those of its drop list, then whatever it draws
/// by weight.
class Generator {
public:
    struct Generated {
        Tile& tile;
        bool withBubble;
        bool isVisual; ///< of a kind that is shown on the generator
    };

    /// `sources` stand for the kinds of tiles of the level, in its order.
    Generator(const GeneratorLevelMech::Generator& data, std::span<const TileVariant> kinds,
              std::span<TileGenerationSource* const> sources, bool hasBubbles);

    const GeneratorLayout& Layout() const { return _layout; }
    const std::vector<GeneratorVisualItem>& VisualItems() const { return _props->visualItems; }
    bool HasZeroTotalWeight() const { return _variants.empty(); }
    /// Whether there is always something to draw: elements among the tiles run out.
    bool HasEndlessKind() const { return _hasEndlessKind; }
    /// Whether it hands out tiles that have a place to fly to, however many that are.
    bool DropsTooMuch() const;

    void AddVariant(TileGenerationSource& source, float weight, TileVariant kind);
    void ClearVariants() { _variants.clear(); }
    /// A drop list that is handed out once has its tiles from the start.
    void PostLoad();
    /// At most two draws, none for a tile of the drop list.
    Generated GenerateTile(M3Randomizer& random);
    bool HasDropTileWithoutLoop(const TileKinds& kinds) const;

    bool isActive = false;
    /// The column of tiles that is falling in: when the last one began to fall, and how far behind the cell it was.
    int nextTileVirtualFallStartTime = NO_COLUMN;
    int nextTileVirtualFallDist = NO_COLUMN;
    static constexpr int NO_COLUMN = -1;

    int nextDropItemIndex = 0;
    std::string SenderTitle() const { return "Generator"; }

private:
    struct Variant {
        TileGenerationSource* source;
        float weight;
        bool isVisual;
        bool isEnabled = false; ///< as of the last draw
    };
    struct DropItem {
        TileGenerationSource* source;
        TileVariant kind;
        bool withBubble;
        bool isVisual;
        Tile* preCreatedTile = nullptr;
    };
    bool HasDrop() const { return nextDropItemIndex < static_cast<int>(_dropItems.size()); }
    bool IsVisual(TileVariant kind) const;
    const Variant& ChooseVariant(M3Randomizer& random);

    GeneratorLayout _layout;
    const GeneratorProps* _props;
    std::vector<Variant> _variants;
    std::vector<DropItem> _dropItems;
    bool _hasEndlessKind = false;
    bool _bubbleGenerationEnabled;
    bool _bubbleGenerationIsVisual;
};

} // namespace Quillmont::Match3
