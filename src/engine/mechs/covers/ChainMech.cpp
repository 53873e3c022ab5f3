/*
 * Loads chains into their cells and counts them for the goal as they are worn off. Only strong
 * hits count; CellElementMech handles the damage, and RemoveElement does the closing bookkeeping.
 * Loading puts the chains in place first, and the goal is set up in TryPostLoad.
 */
#include "engine/mechs/covers/ChainMech.h"
#include "engine/core/Level.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

class ChainLevelMech : public BaseLevelMech {
public:
    struct ChainElement {
        GridCell pos;
        int level;
        bool isFlipped;
    };
    std::vector<ChainElement> chainElements;
};

void Read(ChainLevelMech& mech, const LevelBlock& block) {
    // Only an "f" of exactly 1 flips the chain; other numbers leave it unflipped.
    for (const Base::Json& element : block.List("elems"))
        mech.chainElements.push_back(
            {block.ToCell(element["p"]), LevelBlock::ToInt(element["l"]), LevelBlock::ToInt(element["f"]) == 1});
}

constexpr BlockReader READERS[] = {
    {45, ReadBlock<Read>}, {47, ReadBlock<Read>, ReadGoalByFlag<AddGoalForAll<"elems">>}, {55, ReadBlock<Read>}};

} // namespace

extern const MechKind CHAIN_MECH = MechKindOf<ChainMech>;
extern const LevelDataKind CHAIN_DATA{MakeLevelMech<ChainLevelMech>, READERS};

void ChainMech::Load(Level& level) {
    for (const auto& chain : level.GetMech<ChainLevelMech>().chainElements)
        AddElement(chain.pos, chain.level).isFlipped = chain.isFlipped;
}

int ChainMech::TryPostLoad(Level&) {
    _goal.PostLoad();
    // Comes after PostLoad, so the count of single levels starts on a goal that is already set up.
    StartFineCount();
    return LevelLoadingResultCode::OK;
}

void ChainMech::ReactOnElementHit(ChainElement& chain, const Hit& hit) {
    // A weak hit leaves the chain untouched and causes no new search for matches. A strong one may
    // give the tile back to play, so its cell is looked at again.
    if (!hit.IsStrong()) return;
    CellElementMech::ReactOnElementHit(chain, hit);
    Api().MatchMech().RecheckMatchAtCell(*chain.cell);
}

void ChainMech::RemoveElement(ChainElement& chain) {
    TakeOutOfCell(chain);
    if (listener) listener->OnDestroyed(chain);
    _goal.AddOne();
    // Adds the levels the chain still has, so one taken off early counts for as many steps as one
    // worn down hit by hit.
    _goal.AddSteps(chain.level);
}

} // namespace Quillmont::Match3
