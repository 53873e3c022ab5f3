#pragma once
#include "game/offers/PackPrice.h"
#include "game/offers/PassOfferWindow.h"

namespace Quillmont::Game {

/// Who stands behind a pass, in the bundle of its sale.
class BattlePassSaleOfferCharImage final : public Platform::Component {
    COMPONENT(BattlePassSaleOfferCharImage)
public:
    void SetImage(const std::shared_ptr<const Platform::Sprite>& picture);

private:
    Platform::Ref<Platform::Image> _image;
};

/// The golden pass for less.
class BattlePassSaleSpecialOfferWindow final : public PassOfferWindow,
                                               public LoaderOf<BattlePassSaleSpecialOfferWindowEntry> {
    COMPONENT(BattlePassSaleSpecialOfferWindow)
public:
    void Load(std::shared_ptr<BattlePass> pass, BankType type, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;

private:
    void ShowArt();

    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<PackPrice> _price;
    Platform::Ref<Platform::Image> _bgImage;
    std::vector<Platform::Ref<Platform::Image>> _coloredImages; ///< in the pack's second colour
    std::vector<Platform::Ref<Platform::Image>> _decorImages;   ///< with the signs of the season
    Platform::Ref<Platform::Transform> _characterPlace, _decorPlace;
    std::shared_ptr<BattlePass> _battlePass;
};

} // namespace Quillmont::Game
