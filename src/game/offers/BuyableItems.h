#pragma once
#include "game/player/library/BankLibraries.h"
#include "game/player/offers/GroupOffers.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/animation/Animator.h"
#include "platform/loop/Routine.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// Something on sale in a window, for whichever money.
class IUiBuyableItem {
public:
    virtual ~IUiBuyableItem() = default;
    virtual OfferSubItemType ItemType() const = 0;
    virtual int ItemId() const = 0; ///< 0 while it shows nothing
    virtual void Lock() = 0;
    virtual void Unlock() = 0;
};

/// A helper, for money of the game or for a film. What follows from a click is up to the window.
class UiSimpleMarketItem final : public Platform::Component, public IUiBuyableItem {
    COMPONENT(UiSimpleMarketItem)
public:
    Base::Event<const MarketLibItem&> OnBuyClick;

    void SetInfo(const MarketLibItem& marketItem);
    /// In place of what the item holds, the player gets these for a film.
    void SetAdvInfo(const MarketLibItem& marketItem, const Drops& drops);

    OfferSubItemType ItemType() const override { return OfferSubItemType::Market; }
    int ItemId() const override { return _marketItem ? _marketItem->id : 0; }
    const MarketLibItem* MarketItem() const { return _marketItem; } ///< null while it shows nothing
    void Lock() override;                                           ///< nobody has it for a film either
    void Unlock() override;
    Platform::Transform& PriceIcoTransform() const { return *_priceIcoTransform; } ///< to where the price flies

protected:
    void OnAwake() override;
    void OnEnabled() override { StartRoutine(Beckon(*this)); }

private:
    static Platform::Routine Beckon(UiSimpleMarketItem& item);
    void Show(const MarketLibItem& marketItem, const Drops& drops, bool isForFilm);

    Platform::Ref<UIDrop> _boost;
    Platform::Ref<Platform::Transform> _priceIcoTransform;
    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<Ui::SimpleTextButton> _advWatchButton; ///< some have none
    Platform::Ref<Platform::Animator> _btnAnimator;
    const MarketLibItem* _marketItem = nullptr;
};

} // namespace Quillmont::Game
