#pragma once
#include "game/offers/BankChoice.h"
#include "game/offers/BankItems.h"
#include "game/player/economy/Purchase.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/ui/ScrollView.h"

namespace Quillmont::Game {

/// The sheet of the shop. It runs down on upright screens and to the right on wide ones.
class BankItemsContent final : public Platform::Component {
    COMPONENT(BankItemsContent)
public:
    void SetRootController(BankWindow& rootController) { _rootController = &rootController; }
    /// Fills all rows. `onStart`: the cards wait beside the screen until `AnimateShowContent`.
    void InitializeContent(const BankChoice::Packs& simple, const BankChoice::Packs& sets, bool onStart);
    void AnimateShowContent(Base::Action<> onDone);
    /// Nothing moves or hears any more.
    void DetachRootControllerListener();
    void SetCanUpdate(bool canUpdate) { WantFrames(false, canUpdate); }

    const std::vector<BaseBankItem*>& BuyableItems() const { return _buyable; }
    bool HasFirstPayPack() const { return _firstPayActionItem->Owner().IsActive(); }

protected:
    void OnAwake() override;
    void OnLateFrame() override;

private:
    void Turn();
    bool ShowPass();
    bool ShowFirstPayPack();
    void ShowSets(const std::vector<Platform::Ref<PackBankItem>>& slots, const BankChoice::Packs& packs);
    void ShowSimple(const std::vector<Platform::Ref<BankSimpleItem>>& slots, const BankChoice::Packs& packs,
                    bool withFilm);
    void Add(BaseBankItem& item);
    void SetText();
    void NameWhatIsSeen();

    Platform::Ref<Platform::ScrollView> _scroll;
    Platform::Ref<Platform::UiRect> _strip;
    Platform::Ref<Platform::SceneObject> _front, _side; ///< who sells, on upright and on wide screens
    Platform::Ref<Platform::SceneObject> _packTitle, _simpleTitle, _wideTitle;
    Platform::Ref<Platform::Label> _title;
    Platform::Ref<Platform::SceneObject> _passPlace;
    Platform::Ref<PackBankItem> _firstPayActionItem;
    std::vector<Platform::Ref<PackBankItem>> _firstPackItems, _secondPackItems;
    std::vector<Platform::Ref<BankSimpleItem>> _firstSimpleItems, _secondSimpleItems;

    Platform::Ref<BankWindow> _rootController;
    bool _showsSets = false;             ///< the title of a wide screen does
    std::vector<BaseBankItem*> _buyable; ///< in the order in which they come in
    std::size_t _animated = 0;           ///< so many of them do
    std::vector<Base::Subscription> _listening;
    Base::Subscription _screenChanged;
    Platform::Sequence _sequence;
    Base::Action<> _onShown; ///< once all cards have come in
};

/// The shop: gems and sets for real money.
class BankWindow final : public Ui::Window, public LoaderOf<BankWindowEntry> {
    COMPONENT(BankWindow)
public:
    void Load(std::string bankPlaceTag, std::string metaPlaceTag, bool fromRestartWindow) override;

    void OnClick_BuyBtn(const BankLibItem& pack);
    void ReloadItems();
    /// Its cards do so during a film: the back key must not close the shop beneath it.
    using Ui::Window::AllowInteraction;
    using Ui::Window::LockInteraction;
    /// While something else is on the screen the shop holds still and lies in the dark.
    void ChangeCanvases(bool hide);
    void ShowReward(const Drops& drops, Reward::DropManagement dropManagement);

protected:
    void OnAwake() override;
    void AnimateShow(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;

private:
    void LogEntry() const;
    void FindPacks();
    void OnPurchaseEnd(const BankLibItem& pack, const Purchase::Receipt& receipt);

    Platform::Ref<BankItemsContent> _content;
    BankChoice::Packs _simpleLibItems, _packLibItems; ///< as the library lists them
    std::string _bankPlaceTag, _metaPlaceTag;
    bool _fromRestartWindow = false;
    std::string _lastLoadTrace; ///< who opened it, while it is open
};

} // namespace Quillmont::Game
