#pragma once
#include "game/player/offers/IOfferGame.h"

namespace Quillmont::Game {

/// Gives the special offers their windows, places, films and reports.
class OfferGame final : public IOfferGame {
public:
    bool HasPlace() const override;
    bool IsInPlace(const DecorLibItem& decor) const override;
    bool CanShowAdsEver(EAdsPlace place) const override;
    void OpenWindow(BaseSpecialOfferController& offer, bool manual, Done onDone) override;
    void LogActivity(const BaseSpecialOfferController& offer, std::string_view place, std::string_view status) override;

private:
    int _clothesPack = 0; ///< whose window was opened last: each pack of clothes brings one of its own
};

} // namespace Quillmont::Game
