#pragma once
#include "base/OrderedMap.h"
#include "engine/mechs/gravity/GravityCell.h"
#include "engine/mechs/moves/PortalLevelMech.h"
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Knows which sides of cells are joined. Routes, falls and directions ask it.
class PortalMech final : public BaseMech, public IPortalMech {
public:
    static constexpr int ID = MechId::PORTAL;
    using Portal = PortalLevelMech::Portal;

    void Load(Level& level) override;

    /// Each portal once, in the level's order.
    std::vector<const Portal*> Portals() const;
    const Portal* FindPortal(GridEdge edge) const;
    /// Where it leads from there; none for a gateway that it does not have: from behind, a portal is a wall.
    static const PortalGatewayLayout* FindFarGateway(const Portal& portal, const PortalGatewayLayout& gateway);
    std::optional<GridCell> GetPosBehindPortalEdge(GridEdge edge) const override;
    /// The portal's end in that cell; of two there, the first.
    static const PortalGatewayLayout& GetPortalGatewayLayoutFromPos(const Portal& portal, GridCell pos);
    bool HasGravityCellPortalToAnotherCellInOutDir(const GravityCell& from, const GravityCell& to) const;

private:
    Base::OrderedMap<GridEdge, Portal> _portalsByEdge; ///< a portal stands under both of its edges
};

} // namespace Quillmont::Match3
