#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

class TutorialLevelMech : public BaseLevelMech {
public:
    struct Step {
        std::vector<GridCell> swapMarkPoses;
        std::vector<GridCell> boostMarkPoses;
        std::vector<GridCell> dblTapMarkPoses;
        std::vector<GridCell> highlightMarkPoses;
        bool useHider; ///< the board outside the marks is darkened

        bool NeedSpecialAction() const {
            return !swapMarkPoses.empty() || !boostMarkPoses.empty() || !dblTapMarkPoses.empty();
        }
    };
    std::vector<Step> steps;
    bool enabled = true;
};

} // namespace Quillmont::Match3
