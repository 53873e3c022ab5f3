/*
 * Makes overlays on demand and keeps them for reuse: Provide looks among those made and calls Make
 * only for a type not found there. A hidden overlay is switched off, not destroyed, until the
 * destructor disposes of those that still exist.
 */
#include "game/ui/HudOverlays.h"
#include "game/shell/IWindowGame.h"

namespace Quillmont::Game {

HudOverlays::~HudOverlays() {
    for (const auto& overlay : _made)
        if (overlay) overlay->Dispose();
}

Ui::Overlay& HudOverlays::Make(const std::string& name, EWindowSource source) {
    IObjectFactory* factory = IWindowGame::Get().Factory(source, {}, nullptr);
    if (!factory) throw Base::Error("the bundle of the overlay " + name + " is not there");
    auto& overlay = factory->InstantiateObject(name, _layer.TryGet(), false)->Get<Ui::Overlay>();
    overlay.OnHideDone.Add([](Ui::Overlay& gone) { gone.Owner().SetActive(false); });
    overlay.OnEnded.Add(Base::Bind(this, [this](Ui::Overlay&) { _onEnded(); }));
    overlay.Owner().SetActive(false);
    _made.emplace_back(overlay);
    return overlay;
}

Ui::Overlay* HudOverlays::Topmost() const {
    // The highest sibling index wins: of two shown overlays at 2 and 5, the one at 5 is returned.
    Ui::Overlay* topmost = nullptr;
    for (const auto& overlay : _made)
        if (overlay && overlay->IsShown() &&
            (!topmost || overlay->GetTransform().SiblingIndex() > topmost->GetTransform().SiblingIndex()))
            topmost = overlay.TryGet();
    return topmost;
}

} // namespace Quillmont::Game
