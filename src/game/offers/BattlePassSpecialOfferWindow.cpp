/*
 * Hands the shared decor offer its type and a way to open this same window again with a new close
 * action.
 */
#include "game/offers/BattlePassSpecialOfferWindow.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(BattlePassSpecialOfferWindow, DecorOfferWindow) {}

void BattlePassSpecialOfferWindow::Load(BankType type, Base::Action<> onClose) {
    LoadDecorOffer(type, std::move(onClose),
                   [type](Base::Action<> again) { OpenBattlePassSpecialOfferWindow(type, std::move(again), false); });
}

} // namespace Quillmont::Game
