#pragma once
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/offers/OfferWindow.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

/// A room before and after: with these coins it goes faster. The two photos fly in, then everything else pops up, and
/// Hazel with it.
class CoinsForBeginnersSpecialOfferWindow final : public OfferWindow,
                                                  public LoaderOf<CoinsForBeginnersSpecialOfferWindowEntry> {
    COMPONENT(CoinsForBeginnersSpecialOfferWindow)
public:
    void Load(BankType type, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void BeginShow() override;
    void AnimateHide(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;

private:
    std::vector<Platform::Ref<Platform::CanvasGroup>> _parts; ///< in the order of the entrance's table
    Platform::Ref<Platform::Label> _beforeCardTitle, _afterCardTitle, _coinsCount;
    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Sequence _moves;
};

} // namespace Quillmont::Game
