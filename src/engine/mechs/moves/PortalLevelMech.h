#pragma once
#include "engine/core/LevelBlock.h"

namespace Quillmont::Match3 {
using namespace Match3Core;

/// One end of a portal: a cell and the side of it that leads through.
struct PortalGatewayLayout {
    GridCell pos;
    GridDir dir;

    GridEdge Edge() const { return pos.GetEdge(dir); }
    friend constexpr bool operator==(const PortalGatewayLayout&, const PortalGatewayLayout&) = default;
};

class PortalLevelMech : public BaseLevelMech {
public:
    struct Portal {
        PortalGatewayLayout gateway1Layout;
        PortalGatewayLayout gateway2Layout;

        /// An engine error for a gateway of another portal.
        const PortalGatewayLayout& GetAnotherGateway(const PortalGatewayLayout& gateway) const;
    };
    std::vector<Portal> portals;
};

} // namespace Quillmont::Match3
