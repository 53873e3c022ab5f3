#include "engine/mechs/gravity/PortalMech.h"
#include "engine/core/Level.h"
#include <algorithm>

namespace Quillmont::Match3 {

extern const MechKind PORTAL_MECH = MechKindOf<PortalMech>;

void PortalMech::Load(Level& level) {
    for (const Portal& portal : level.GetMech<PortalLevelMech>().portals) {
        _portalsByEdge.Set(portal.gateway1Layout.Edge(), portal);
        _portalsByEdge.Set(portal.gateway2Layout.Edge(), portal);
    }
}

std::vector<const PortalMech::Portal*> PortalMech::Portals() const {
    std::vector<const Portal*> portals;
    for (const auto& [edge, portal] : _portalsByEdge) {
        const auto isSame = [&p = portal](const Portal* other) {
            return other->gateway1Layout == p.gateway1Layout && other->gateway2Layout == p.gateway2Layout;
        };
        if (std::none_of(portals.begin(), portals.end(), isSame)) portals.push_back(&portal);
    }
    return portals;
}

const PortalMech::Portal* PortalMech::FindPortal(GridEdge edge) const { return _portalsByEdge.Find(edge); }

const PortalGatewayLayout* PortalMech::FindFarGateway(const Portal& portal, const PortalGatewayLayout& gateway) {
    if (gateway == portal.gateway1Layout) return &portal.gateway2Layout;
    return gateway == portal.gateway2Layout ? &portal.gateway1Layout : nullptr;
}

std::optional<GridCell> PortalMech::GetPosBehindPortalEdge(GridEdge edge) const {
    const Portal* portal = FindPortal(edge);
    if (!portal) return std::nullopt;
    return portal->gateway1Layout.Edge() == edge ? portal->gateway2Layout.pos : portal->gateway1Layout.pos;
}

const PortalGatewayLayout& PortalMech::GetPortalGatewayLayoutFromPos(const Portal& portal, GridCell pos) {
    if (portal.gateway1Layout.pos == pos) return portal.gateway1Layout;
    if (portal.gateway2Layout.pos == pos) return portal.gateway2Layout;
    throw M3Exception("PortalMech", "Портал не связан с ячейкой:" + pos.Text());
}

bool PortalMech::HasGravityCellPortalToAnotherCellInOutDir(const GravityCell& from, const GravityCell& to) const {
    if (from.outDir == GridDir::ZERO) return false;
    const GridCell pos = from.boardCell->Pos();
    const Portal* portal = FindPortal(pos.GetEdge(from.outDir));
    return portal && portal->GetAnotherGateway(GetPortalGatewayLayoutFromPos(*portal, pos)).pos == to.boardCell->Pos();
}

} // namespace Quillmont::Match3
