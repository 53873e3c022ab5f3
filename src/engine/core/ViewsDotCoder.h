#pragma once
#include "engine/core/GridCell.h"

namespace Quillmont::Match3Core {

/// Which of the four cells that meet at the node belong to an area: 1 for up-left, 2 up-right, 4 down-left, 8
/// down-right. Views choose corners and edges of outlines by it.
template<class HasCell>
int GetDotCodeInArea(HasCell hasCell, GridNode node) {
    return hasCell(node.UpLeftCell()) * 1 + hasCell(node.UpRightCell()) * 2 + hasCell(node.DownLeftCell()) * 4 +
           hasCell(node.DownRightCell()) * 8;
}

} // namespace Quillmont::Match3Core
