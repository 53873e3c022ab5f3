/*
 * Reads a level's portals as pairs of gateways, each a cell with a direction, and finds the
 * partner of a given gateway.
 */
#include "engine/mechs/moves/PortalLevelMech.h"
#include "base/Text.h"
#include "engine/core/LevelData.h"
#include "engine/core/M3Exception.h"

namespace Quillmont::Match3 {
namespace {

PortalGatewayLayout ReadGateway(const Base::Json& gateway, const LevelBlock& block) {
    const GridDir dir = block.ToDir(gateway["d"]);
    // Only main directions are accepted; others are refused before a layout is built.
    if (!dir.IsMain()) block.Refuse("invalid gateway direction: " + dir.Text());
    return {block.ToCell(gateway["p"]), dir};
}

void Read(PortalLevelMech& mech, const LevelBlock& block) {
    for (const Base::Json& portal : block.List("portals"))
        mech.portals.push_back({ReadGateway(portal["g1"], block), ReadGateway(portal["g2"], block)});
}

constexpr BlockReader READERS[] = {{26, ReadBlock<Read>}};

} // namespace

extern const LevelDataKind PORTAL_DATA{MakeLevelMech<PortalLevelMech>, READERS};

// Gateways are compared with `==`, so an equal copy works as an argument. One that equals neither
// end throws instead of returning a default.
const PortalGatewayLayout& PortalLevelMech::Portal::GetAnotherGateway(const PortalGatewayLayout& gateway) const {
    if (gateway == gateway1Layout) return gateway2Layout;
    if (gateway == gateway2Layout) return gateway1Layout;
    throw M3Exception("Portal",
                      Base::Format("Портал не содержит эти ворота {0} {1}", gateway.pos.Text(), gateway.dir.Name()));
}

} // namespace Quillmont::Match3
