#pragma once
#include "game/offers/BuyableItems.h"
#include "game/player/library/BankLibraries.h"
#include "game/services/ads/AdTypes.h"
#include "game/ui/offers/PackDrops.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "ui/framework/buttons/TextButtons.h"

/// What stands on the sheet of the shop. Each item shows one pack; what follows from a click is up to the shop.
namespace Quillmont::Game {

class BankWindow;

/// One pack on its card.
class BaseBankItem : public Platform::Component, public IUiBuyableItem {
    COMPONENT(BaseBankItem)
public:
    Base::Event<const BankLibItem&> OnBuyClick;

    OfferSubItemType ItemType() const final { return OfferSubItemType::Bank; }
    int ItemId() const final { return _bankItem ? _bankItem->id : 0; }
    void Lock() final { _buyButton->Lock(); }
    void Unlock() final { _buyButton->Unlock(); }
    /// What nobody sees is not drawn, nor does it move.
    virtual void SetAnimActive(bool active);
    void SetParticleActive(bool active) { _particles->SetActive(active); }

    // The cards come in from the right when the shop opens: first fast, then back to where they belong.
    void SetStartPosition();
    void Show(Platform::Sequence& sequence, float delay, float seconds = ANIM_SHOW_DURATION);
    void ShowSecond(Platform::Sequence& sequence, float delay, float seconds);
    void MoveToEndPos(Platform::Sequence& sequence, float delay);
    void StandStill();

    static constexpr float ANIM_SHOW_DURATION = 0.1f;

protected:
    BaseBankItem() = default;
    void OnAwake() override;
    void Fill(const BankLibItem& pack);
    void SetPack(const BankLibItem* pack) { _bankItem = pack; } ///< for those that show more than a pack
    /// Each is reported once until the item is filled again.
    void AddLogListeners();
    void RemoveLogListeners() { _logging.clear(); }

    using Picture = std::shared_ptr<const Platform::Sprite>;
    /// None when there are too few pictures; the log says so.
    const Picture* FindPicture(const std::vector<Picture>& pictures, BankType type, BankType first) const;

    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<Platform::Image> _design;
    std::vector<Picture> _designImages; ///< one for each type of pack

private:
    void OnClick(Ui::BaseButton&);

    Platform::Ref<Platform::UiRect> _contentTransform;
    Platform::Ref<Platform::CanvasGroup> _canvasGroup;
    Platform::Ref<Ui::DummyButton> _areaTapItem;
    Platform::Ref<Platform::Label> _currencyLabel;
    Platform::Ref<Platform::SceneObject> _particles;
    const BankLibItem* _bankItem = nullptr;
    std::vector<Base::Subscription> _logging;
};

/// Gems, or what a film brings.
class BankSimpleItem final : public BaseBankItem {
    COMPONENT(BankSimpleItem)
public:
    enum class EType : std::int32_t { Simple = 0, Advertisement = 1 };

    void SetRootController(BankWindow& rootController) { _rootController = &rootController; }
    void SetInfo(const BankLibItem& bankItem, EType type);

protected:
    void OnAwake() override;

private:
    void SwitchToType(EType type);
    void OnWatchClick(Ui::BaseButton&);
    void OnAdDone(EAdStatus status);

    Platform::Ref<Platform::CanvasGroup> _simpleContainerCanvasGroup, _advertisementContainerCanvasGroup;
    Platform::Ref<Platform::Label> _advInfo;
    Platform::Ref<Ui::SimpleTextButton> _watchButton;
    Platform::Ref<BankWindow> _rootController;
    std::optional<Drops> _advDrop;
};

/// A set, or the pack for who has never bought anything.
class PackBankItem final : public BaseBankItem {
    COMPONENT(PackBankItem)
public:
    void SetInfo(const BankLibItem& bankItem);
    void SetAnimActive(bool active) override;

private:
    Platform::Ref<Platform::Label> _packTitle;
    Platform::Ref<Platform::Image> _designBack; ///< what the set holds lies between the two
    std::vector<Picture> _designBacks;
    Platform::Ref<BankItemStartLevelBoostsGroup> _boostsGroup;
    bool _logMoveItem = false; ///< reports when it comes into sight
    bool _logMoveGive = false;
};

} // namespace Quillmont::Game
