#pragma once
#include "game/meta/home/DecorOfferWindow.h"
#include "game/shell/windows/OfferWindows.h"

namespace Quillmont::Game {

/// Something for the room, on offer by itself.
class DecorSkinConversionSpecialOfferWindow final : public DecorOfferWindow,
                                                    public LoaderOf<OpenDecorSkinConversionSpecialOfferWindow> {
    COMPONENT(DecorSkinConversionSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;
};

} // namespace Quillmont::Game
