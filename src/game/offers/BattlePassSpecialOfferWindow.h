#pragma once
#include "game/meta/home/DecorOfferWindow.h"
#include "game/shell/windows/OfferWindows.h"

namespace Quillmont::Game {

/// Something for the room, for the time of a battle pass.
class BattlePassSpecialOfferWindow final : public DecorOfferWindow, public LoaderOf<OpenBattlePassSpecialOfferWindow> {
    COMPONENT(BattlePassSpecialOfferWindow)
public:
    void Load(BankType type, Base::Action<> onClose) override;
};

} // namespace Quillmont::Game
