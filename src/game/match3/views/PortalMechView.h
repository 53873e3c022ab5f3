#pragma once
#include "engine/mechs/gravity/PortalMech.h"
#include "game/match3/views/MechView.h"

namespace Quillmont::Game::M3 {

/// The gates of portals: an orange one where tiles go in, a blue one where they come out.
class PortalMechView final : public MechViewOf<PortalMech>, public IEdgeElementContainsMechView {
public:
    using MechViewOf::MechViewOf;

    /// Something passes through the portal at this edge.
    void ShowPortalIn(GridEdge edge);
    void ShowElementAtEdge(GridEdge edge) override { SetShown(edge, true); }
    void HideElementAtEdge(GridEdge edge) override { SetShown(edge, false); }

private:
    void PerformLoad() override;
    void SetShown(GridEdge edge, bool isShown);

    struct Gate {
        const PortalMech::Portal* portal;
        GridEdge edge;
        M3GfxAnimation* anim;
    };
    std::vector<Gate> _gates;
};

} // namespace Quillmont::Game::M3
