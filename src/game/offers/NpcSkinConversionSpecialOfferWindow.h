#pragma once
#include "game/offers/OfferBuyItems.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/ending/LevelEndCharacter.h"
#include "game/ui/offers/OfferWindow.h"
#include "game/ui/offers/PackDrops.h"
#include "platform/ui/ScrollView.h"

namespace Quillmont::Game {

/// Something to wear. Whoever the player plays has it on already. Money pays for it, or a number of films.
class NpcSkinConversionSpecialOfferWindow final : public OfferWindow,
                                                  public LoaderOf<NpcSkinConversionSpecialOfferWindowEntry> {
    COMPONENT(NpcSkinConversionSpecialOfferWindow)
public:
    void Load(BankType type, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void BeginShow() override;
    void OnFilmWatched() override;
    std::string RewardTitle() const override { return PackText(4); }
    void ClearOnDestroy(bool restart) override;

private:
    void ShowSkins(const Drops& goods);
    void ShowOtherGoods(Drops goods);
    void TryOnSkins();

    Platform::Ref<Ui::SimpleTextButton> _buyButton, _watchAdsButton;
    Platform::Ref<Platform::SceneObject> _buyContent, _adsContent; ///< one of them is seen
    Platform::Ref<Platform::Label> _adsCounter, _description;
    Platform::Ref<PackPrice> _price;
    Platform::Ref<Platform::Image> _topBg, _bottomBg; ///< painted in the colours of the pack

    Platform::Ref<Platform::ScrollView> _scroll;
    Platform::Ref<Platform::SceneObject> _layout;
    std::shared_ptr<Platform::Template> _skinTemplate;
    Platform::Ref<LevelEndCharacter> _character;
    Platform::Ref<Platform::Transform> _place; ///< of the character
    std::vector<const NpcSkinLibItem*> _skins;
    Platform::Tween _turn;

    Platform::Ref<Platform::SceneObject> _dropPanel; ///< what else there is
    Platform::Ref<UIDrop> _currencyDrop;
    Platform::Ref<BankItemStartLevelBoostsGroup> _drops;
};

} // namespace Quillmont::Game
