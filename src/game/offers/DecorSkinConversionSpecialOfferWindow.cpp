/*
 * Starts the decor offer of type DecorSkinConversion through LoadDecorOffer and hands it a
 * callback that opens this window again with a new close action.
 */
#include "game/offers/DecorSkinConversionSpecialOfferWindow.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(DecorSkinConversionSpecialOfferWindow, DecorOfferWindow) {}

void DecorSkinConversionSpecialOfferWindow::Load(Base::Action<> onClose) {
    LoadDecorOffer(BankType::DecorSkinConversion, std::move(onClose),
                   [](Base::Action<> again) { OpenDecorSkinConversionSpecialOfferWindow(std::move(again), false); });
}

} // namespace Quillmont::Game
