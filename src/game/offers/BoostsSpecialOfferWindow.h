/*
 * Declares an offer window for a single pack: Load fills the views below, and AttachListeners
 * later lets the button buy what was loaded.
 */
#pragma once
#include "game/offers/PackPrice.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/offers/OfferWindow.h"
#include "game/ui/offers/PackDrops.h"

namespace Quillmont::Game {

/// Helpers for difficult levels, out of a toolbox.
class BoostsSpecialOfferWindow final : public OfferWindow, public LoaderOf<OpenBoostsSpecialOfferWindow> {
    COMPONENT(BoostsSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void AttachListeners() override;

private:
    // Load uses these three at once, so the scene has to fill them.
    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<PackPrice> _price;
    Platform::Ref<OfferDrops> _drops;
};

} // namespace Quillmont::Game
