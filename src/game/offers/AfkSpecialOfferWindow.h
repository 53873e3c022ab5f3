#pragma once
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/offers/OfferWindow.h"
#include "game/ui/offers/PackDrops.h"

namespace Quillmont::Game {

/// For who comes back after a while. It costs money, or some films.
class AfkSpecialOfferWindow final : public OfferWindow, public LoaderOf<OpenAfkSpecialOfferWindow> {
    COMPONENT(AfkSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void OnFilmWatched() override;

private:
    Platform::Ref<Ui::SimpleTextButton> _buyButton, _watchAdsButton;
    Platform::Ref<Platform::Label> _adsCounter;
    Platform::Ref<OfferDrops> _drops;
};

} // namespace Quillmont::Game
