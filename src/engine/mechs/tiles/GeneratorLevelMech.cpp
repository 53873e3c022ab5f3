/*
 * Reads the generators of a level from two formats of its block and lists them for the round. Both
 * readers fill the same fields: colours, kinds of tiles, usual generators that share one set of
 * props, and custom ones with props of their own. A weight belongs to the kind at the same
 * position in tileVariants, so the order of the two lists must agree; both readers end with Check,
 * which compares their lengths. EnumerateAllGenerators applies the colour overrides and returns
 * entries that point into this mech.
 */
#include "engine/mechs/tiles/GeneratorLevelMech.h"
#include "base/Text.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/core/LevelData.h"
#include "engine/rules/M3Diff.h"
#include <cmath>
#include <numeric>

namespace Quillmont::Match3 {
namespace {

using Base::Json;

GeneratorLayout ReadLayout(const Json& layout, const LevelBlock& block) {
    return {block.ToCell(layout["p"]), block.ToDir(layout["d"])};
}

/// A kind of tile of the level. Whether the round has its mech is seen when the generators are made.
TileVariant ReadTile(const Json& tile, const LevelBlock& block) {
    const TileVariant variant{LevelBlock::ToInt(tile["m"]), LevelBlock::ToInt(tile["t"])};
    // The sub id of a simple tile is its colour, so it has to be a valid one as well.
    if (!FindMechById(variant.parentMechId) ||
        (variant.parentMechId == MechId::SIMPLE_TILE && !M3Diff::IsColorId(variant.subId)))
        block.Refuse(Base::Format("invalid tile: {0}, {1}", variant.parentMechId, variant.subId));
    return variant;
}

void ReadColors(GeneratorLevelMech& mech, const LevelBlock& block) {
    for (const Json& color : block.List("colors")) {
        const std::optional<int> colorId = block.ToColorId(color);
        // No colour is an allowed answer of ToColorId, but a generator needs a real one here.
        if (!colorId) block.Refuse("invalid color id: 0");
        mech.generatableColorIds.push_back(*colorId);
    }
}

/// Every generator has a weight for each kind of tile, and drops no other.
void Check(const GeneratorLevelMech& mech, const GeneratorProps& props) {
    const auto isKnown = [&](const GeneratorDrop::Item& item) {
        return std::ranges::find(mech.tileVariants, item.tileVariant) != mech.tileVariants.end();
    };
    // One sum is enough to test all weights, since a single NaN or infinity keeps it from being
    // finite. The length matters because Generator reads the weights by the index of the kind.
    if (!std::isfinite(std::accumulate(props.weights.begin(), props.weights.end(), 0.0f)) ||
        props.weights.size() != mech.tileVariants.size() || !std::ranges::all_of(props.drop.items, isKnown))
        throw Base::Error("invalid data!");
}

void Check(const GeneratorLevelMech& mech) {
    Check(mech, mech.usualGeneratorProps);
    for (const GeneratorLevelMech::CustomGenerator& generator : mech.customGenerators) Check(mech, generator.props);
}

/// Before generators had bubbles of their own, the bubbles' block told how many come.
float GetGlobalBubbleGenerationProbability(const JsonLevelImporter& importer) {
    constexpr int FIRST_VERSION_WITHOUT = 50;
    // Without a bubble block, or with one of version 50 or later, the result is 0; a block of
    // version 49 still gives its "genProb".
    const JsonLevelImporter::Block* bubbles = importer.FindBlock(MechId::BUBBLE);
    return bubbles && bubbles->reader->version < FIRST_VERSION_WITHOUT ? LevelBlock::ToFloat(bubbles->block["genProb"])
                                                                       : 0;
}

/// The weights of the level, but for the kinds that the generator weighs otherwise.
std::vector<float> ReadWeightsV20(const Json& variants, const Json& exceptions) {
    std::vector<float> weights;
    for (const Json& variant : variants.Items()) {
        // An exception replaces the weight of the variant with the same mech and sub id. If the
        // level weighs two kinds 10 and 20 and the exception gives the second 5, the result is 10
        // and 5. One that fits no variant has no effect, so there is always one weight for each
        // variant, in the level's order.
        const auto exception = std::ranges::find_if(exceptions.Items(), [&](const Json& item) {
            return LevelBlock::ToInt(item["tile"]["m"]) == LevelBlock::ToInt(variant["tile"]["m"]) &&
                   LevelBlock::ToInt(item["tile"]["t"]) == LevelBlock::ToInt(variant["tile"]["t"]);
        });
        weights.push_back(LevelBlock::ToFloat((exception == exceptions.Items().end() ? variant : *exception)["w"]));
    }
    return weights;
}

void ReadV20(GeneratorLevelMech& mech, const LevelBlock& block) {
    ReadColors(mech, block);
    for (const Json& variant : block.List("variants")) mech.tileVariants.push_back(ReadTile(variant["tile"], block));
    for (const Json& layout : block.List("usuals")) mech.usualGeneratorLayouts.push_back(ReadLayout(layout, block));
    const float bubbleGenProbability = GetGlobalBubbleGenerationProbability(block.Importer());
    // No exceptions here: the usual generators take the level's weights as they are.
    mech.usualGeneratorProps.weights = ReadWeightsV20(block["variants"], {});
    mech.usualGeneratorProps.bubbleGenProbability = bubbleGenProbability;
    for (const Json& custom : block.List("customs")) {
        GeneratorProps props;
        props.weights = ReadWeightsV20(block["variants"], custom["variants"]);
        props.bubbleGenProbability = bubbleGenProbability;
        // The start tiles become the drop list of this generator, and none of them comes in a
        // bubble.
        for (const Json& tile : custom["startTiles"].Items())
            props.drop.items.push_back({ReadTile(tile, block), false});
        mech.customGenerators.push_back({ReadLayout(custom["layout"], block), std::move(props)});
    }
    Check(mech);
}

// Reads one set of props, in the same form for usual and custom generators. The weights carry no
// kind with them, so their order must be that of the block's "tiles".
GeneratorProps ReadPropsV50(const Json& data, const LevelBlock& block) {
    GeneratorProps props;
    for (const Json& weight : data["w"].Items()) props.weights.push_back(LevelBlock::ToFloat(weight));
    props.weightLinkFlags = data["wl"].AsText();
    const Json& drop = data["d"];
    // Bit 0 makes the list looped and bit 1 makes it smart: 2 is smart only, 3 is both.
    const int flags = LevelBlock::ToInt(drop["f"]);
    props.drop.isLooped = (flags & 1) != 0;
    props.drop.isSmart = (flags & 2) != 0;
    for (const Json& item : drop["i"].Items())
        props.drop.items.push_back({ReadTile(item["t"], block), LevelBlock::ToInt(item["b"]) == 1});
    props.bubbleGenProbability = LevelBlock::ToFloat(data["bp"]);
    // Bubbles may be among these; Generator tells them from tiles with IsBubble.
    for (const Json& item : data["vi"].Items())
        props.visualItems.push_back({LevelBlock::ToInt(item["m"]), LevelBlock::ToInt(item["t"])});
    return props;
}

void ReadV50(GeneratorLevelMech& mech, const LevelBlock& block) {
    ReadColors(mech, block);
    for (const Json& tile : block.List("tiles")) mech.tileVariants.push_back(ReadTile(tile, block));
    const Json& usuals = block["usuals"];
    for (const Json& layout : usuals["layouts"].Items())
        mech.usualGeneratorLayouts.push_back(ReadLayout(layout, block));
    // In this format the bubble probability belongs to the props, so each custom generator can
    // have its own.
    mech.usualGeneratorProps = ReadPropsV50(usuals["props"], block);
    for (const Json& custom : block.List("customs"))
        mech.customGenerators.push_back({ReadLayout(custom["l"], block), ReadPropsV50(custom["p"], block)});
    Check(mech);
}

constexpr BlockReader READERS[] = {{20, ReadBlock<ReadV20>}, {50, ReadBlock<ReadV50>}};

} // namespace

extern const LevelDataKind GENERATOR_DATA{MakeLevelMech<GeneratorLevelMech>, READERS};

// Writes the overrides into the usual props before listing the generators; custom generators keep
// their own weights. A second call sets the same values again. The entries point to the props in
// this mech, so it must stay alive, and customGenerators must not grow, as long as they are in
// use.
std::vector<GeneratorLevelMech::Generator> GeneratorLevelMech::EnumerateAllGenerators() {
    for (const auto& [colorId, weightInHundredths] : genColorWeightOverrides) {
        // A weight of 250 hundredths becomes 2.5. A colour that is not among the level's kinds is
        // passed over, as it has no place in the weights.
        const auto found = std::ranges::find(tileVariants, TileVariant{MechId::SIMPLE_TILE, colorId});
        if (found != tileVariants.end())
            usualGeneratorProps.weights[static_cast<std::size_t>(found - tileVariants.begin())] =
                static_cast<float>(weightInHundredths) / 100.0f;
    }
    std::vector<Generator> generators;
    // All usual generators share one props object, so a change to it reaches each of them.
    for (const GeneratorLayout& layout : usualGeneratorLayouts) generators.push_back({layout, &usualGeneratorProps});
    for (const CustomGenerator& generator : customGenerators)
        generators.push_back({generator.layout, &generator.props});
    return generators;
}

} // namespace Quillmont::Match3
