/*
 * Sets up two idling gates for each portal when the view loads and keeps them in _gates. Later
 * calls search that list, by portal to play a passage and by edge to show or hide a gate.
 */
#include "game/match3/views/PortalMechView.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

class PortalMechGfx final : public MechGfx<PortalMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool orange{"Portal_Orange"}, blue{"Portal_Blue"};
};

extern const MechViewKind PORTAL_VIEW = MechViewKindOf<PortalMechView, PortalMechGfx>;

void PortalMechView::PerformLoad() {
    PortalMechGfx& gfx = PortalMechGfx::Get();
    for (const PortalMech::Portal* portal : _mech.Portals()) {
        const auto add = [&](const PortalGatewayLayout& gateway, ByAnimatorM3GfxAnimationPool& pool) {
            M3GfxAnimation& gate = pool.GetInstance(Layers().fig1);
            gate.Display().SetLocalPosition(BoardView::GetLocalPosition(gateway.Edge()));
            // One quarter turn for each step of the direction's id: 1 gives -90, 3 gives -270.
            gate.Display().SetLocalAngles({0, 0, -90.0f * static_cast<float>(gateway.dir.Id())});
            gate.PlayLoop("idle");
            _gates.push_back({portal, gateway.Edge(), &gate});
        };
        add(portal->gateway1Layout, gfx.orange);
        add(portal->gateway2Layout, gfx.blue);
    }
}

void PortalMechView::ShowPortalIn(GridEdge edge) {
    const PortalMech::Portal* portal = _mech.FindPortal(edge);
    // Both gates of the portal play, not just the one at the edge, and then idle again. An edge
    // without a portal plays nothing.
    for (const Gate& gate : _gates)
        if (portal && gate.portal == portal) gate.anim->PlayOnce("in", [anim = gate.anim] { anim->PlayLoop("idle"); });
}

void PortalMechView::SetShown(GridEdge edge, bool isShown) {
    // Compares edges, not portals, so one gate can be hidden while its partner stays.
    for (const Gate& gate : _gates)
        if (gate.edge == edge) gate.anim->Display().Owner().SetActive(isShown);
}

} // namespace Quillmont::Game::M3
