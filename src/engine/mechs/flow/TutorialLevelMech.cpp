#include "engine/mechs/flow/TutorialLevelMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

void Read(TutorialLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& step : block.List("steps"))
        mech.steps.push_back({block.ToCells(step["scm"]), block.ToCells(step["bcm"]), block.ToCells(step["dtcm"]),
                              block.ToCells(step["hcm"]), LevelBlock::ToInt(step["h"]) == 1});
}

constexpr BlockReader READERS[] = {{80, ReadBlock<Read>}};

} // namespace

extern const LevelDataKind TUTORIAL_DATA{MakeLevelMech<TutorialLevelMech>, READERS};

} // namespace Quillmont::Match3
