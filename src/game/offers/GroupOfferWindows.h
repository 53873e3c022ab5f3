#pragma once
#include "game/offers/OfferBuyItems.h"
#include "game/player/offers/GroupOffers.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/offers/OfferWindow.h"

/// Windows of the offers that sell several packs side by side.
namespace Quillmont::Game {

class GroupOfferWindow : public OfferWindow {
    COMPONENT(GroupOfferWindow)
protected:
    GroupOfferWindow() = default;

    /// What `Load` begins with. `places` says which of the offer's packs stands on which card.
    bool LoadGroup(BankType type, const std::vector<std::size_t>& places, Base::Action<> onClose);
    void BuyOne(const BankLibItem& pack);
    std::size_t LastCard() const; ///< on which stands what was bought last
    void MarkBought();            ///< nobody buys it again

    void AttachListeners() override;
    void BeginShow() override;
    void AnimateHide(Base::Action<> onDone) override;
    void OnSold(const Drops& goods) override;

private:
    std::vector<Platform::Ref<SpecialOfferBuyItem>> _buyItems;
    std::vector<const BankLibItem*> _lastBankLibItems; ///< of the purchase that is under way
};

/// Two packs. Whoever has bought one may buy the other as well.
class DoubleSpecialOfferWindow final : public GroupOfferWindow, public LoaderOf<OpenDoubleSpecialOfferWindow> {
    COMPONENT(DoubleSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;
};

/// One of three packs, or all of them for less.
class TripleSpecialOfferWindow final : public GroupOfferWindow, public LoaderOf<OpenTripleSpecialOfferWindow> {
    COMPONENT(TripleSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _allBuyBtn;
};

} // namespace Quillmont::Game
