/*
 * Makes the tiles of one generator. The constructor ties each kind to its source and weight and
 * builds the drop list, and PostLoad creates the tiles of a list that is not looped. GenerateTile
 * then serves the list from nextDropItemIndex on and draws by weight when the list has nothing to
 * give. The props are only pointed to, so the level data must outlive the generator.
 */
#include "engine/mechs/tiles/Generator.h"
#include "engine/core/InputActionText.h"

namespace Quillmont::Match3 {

Generator::Generator(const GeneratorLevelMech::Generator& data, std::span<const TileVariant> kinds,
                     std::span<TileGenerationSource* const> sources, bool hasBubbles)
    : _layout(data.layout),
      _props(data.props),
      _bubbleGenerationEnabled(hasBubbles && data.props->bubbleGenProbability > 0),
      _bubbleGenerationIsVisual(_bubbleGenerationEnabled &&
                                std::ranges::any_of(data.props->visualItems, &GeneratorVisualItem::IsBubble)) {
    // Kinds, sources and weights run in parallel: the same index means the same kind in all three.
    for (std::size_t i = 0; i < kinds.size(); ++i) AddVariant(*sources[i], _props->weights[i], kinds[i]);
    for (const GeneratorDrop::Item& item : _props->drop.items) {
        // Each drop item must be among the kinds, because its position there picks the source.
        const auto index = std::ranges::find(kinds, item.tileVariant) - kinds.begin();
        _dropItems.push_back({sources[static_cast<std::size_t>(index)], item.tileVariant, item.withBubble,
                              IsVisual(item.tileVariant) || (item.withBubble && _bubbleGenerationIsVisual)});
    }
}

void Generator::AddVariant(TileGenerationSource& source, float weight, TileVariant kind) {
    constexpr double MIN_WEIGHT = 1e-6;
    // Kinds of practically no weight are left out, so they can neither be drawn nor count as
    // endless.
    if (static_cast<double>(weight) < MIN_WEIGHT) return;
    _variants.push_back({&source, weight, IsVisual(kind)});
    _hasEndlessKind |= kind.parentMechId == MechId::SIMPLE_TILE || IsBoostTileMechId(kind.parentMechId);
}

bool Generator::DropsTooMuch() const {
    constexpr std::array FLYING_TILES = {MechId::BOOK, MechId::FLOWER_POT, MechId::AQUARIUM, MechId::TICKET};
    return _props->drop.isLooped && !_props->drop.isSmart && std::ranges::any_of(_dropItems, [&](const DropItem& item) {
               return std::ranges::find(FLYING_TILES, item.kind.parentMechId) != FLYING_TILES.end();
           });
}

bool Generator::IsVisual(TileVariant kind) const {
    return std::ranges::any_of(_props->visualItems, [kind](const GeneratorVisualItem& item) {
        // Bubble items stand for no kind of tile; the constructor looks for them separately.
        return !item.IsBubble() && item.ToTileVariant() == kind;
    });
}

void Generator::PostLoad() {
    // A looped list needs new tiles on every pass, so GenerateTile creates them one by one.
    if (_props->drop.isLooped) return;
    for (DropItem& item : _dropItems) item.preCreatedTile = &item.source->CreateTile();
}

Generator::Generated Generator::GenerateTile(M3Randomizer& random) {
    if (HasDrop()) {
        const DropItem& item = _dropItems[static_cast<std::size_t>(nextDropItemIndex)];
        // While the source of a smart list's item is not enabled, the index stays where it is:
        // this tile is drawn by weight, and the same item is tried again next time. The argument
        // is true if the tile has yet to be created.
        if (!_props->drop.isSmart || item.source->IsEnabledForGeneratorMech(!item.preCreatedTile)) {
            ++nextDropItemIndex;
            // With three items the index goes from 0 to 2 and then back to 0, so a looped list
            // never runs out.
            if (_props->drop.isLooped && !HasDrop()) nextDropItemIndex = 0;
            return {item.preCreatedTile ? *item.preCreatedTile : item.source->CreateTile(), item.withBubble,
                    item.isVisual};
        }
    }
    // The bubble is drawn before the kind; the other order would give different tiles for the same
    // random numbers.
    const bool withBubble = _bubbleGenerationEnabled && random.GetBool(_props->bubbleGenProbability);
    const Variant& variant = ChooseVariant(random);
    return {variant.source->CreateTile(), withBubble, variant.isVisual || (withBubble && _bubbleGenerationIsVisual)};
}

const Generator::Variant& Generator::ChooseVariant(M3Randomizer& random) {
    float totalWeight = 0;
    for (Variant& variant : _variants) {
        variant.isEnabled = variant.source->IsEnabledForGeneratorMech(true);
        if (variant.isEnabled) totalWeight += variant.weight;
    }
    // With enabled weights 2 and 3, a draw of 1.5 picks the first kind, while 4 leaves about 2
    // after the first and picks the second. The small deduction lets a draw of the full 5 still
    // fall within the second.
    float rest = random.GetFloat(0, totalWeight) - 0.00001f;
    const Variant* last = nullptr; // takes what rounding leaves over
    for (const Variant& variant : _variants) {
        if (!variant.isEnabled) continue;
        if (rest < variant.weight) return variant;
        rest -= variant.weight;
        last = &variant;
    }
    // Happens when there are no variants or none of their sources is enabled.
    if (!last) throw M3Exception(*this, "Selection by weight failed!");
    return *last;
}

/// The whole list counts as long as some of it is still to come.
bool Generator::HasDropTileWithoutLoop(const TileKinds& kinds) const {
    return !_props->drop.isLooped && HasDrop() &&
           std::ranges::any_of(_dropItems, [&](const DropItem& item) { return kinds.Include(item.kind); });
}

} // namespace Quillmont::Match3
