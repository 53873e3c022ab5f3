#pragma once
#include "game/player/economy/Purchase.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/flights/FlyAnimationHelper.h"
#include "game/ui/level/WindowCounters.h"
#include "game/ui/rewards/UIDrop.h"
#include "ui/framework/buttons/TextButtons.h"

/// The small windows around boosts and turns.
namespace Quillmont::Game {

struct MarketLibItem;
struct BankTypeLibItem;

/// Sells a pack of one boost for crystals. What is bought in a window before a level is also taken along.
class BoostBuyWindow final : public Ui::Window, public LoaderOf<OpenBoostBuyWindow> {
    COMPONENT(BoostBuyWindow)
public:
    void Load(const BoostLibItem* boost, Platform::Ref<Ui::Window> startLevelWindow, Base::Action<> callback,
              std::string placeTag, bool fromRestartWindow) override;

protected:
    void AttachListeners() override;
    void OnCompleteHiding() override;
    void ClearOnDestroy(bool restart) override;

private:
    /// Where it was asked for, as the shop and the reports call it.
    struct Place {
        std::string_view tag, bank, trade, report;
    };
    static const Place* FindPlace(std::string_view tag);
    void OnBuyClick(Ui::BaseButton&);

    Platform::Ref<Ui::BaseButton> _buyButton;
    Platform::Ref<Platform::Label> _description, _buttonLabel, _priceLabel, _boostCount;
    Platform::Ref<Platform::Image> _boostImage;
    Platform::Ref<Platform::UiRect> _buyButtonCrystalIcon;
    Platform::Ref<WindowCounters> _counters;
    Platform::Ref<FlyAnimationHelper> _flyAnimationHelper;

    Platform::Ref<Ui::Window> _startLevelWindow;
    const BoostLibItem* _boost = nullptr;
    const MarketLibItem* _market = nullptr;
    Base::Action<> _callback;
    std::string _placeTag;
    bool _fromRestartWindow = false;
    Platform::Sequence _flight;
};

/// Offers a pack of the shop that has turns in it to a player who has none left.
class BuyTurnsWindow final : public Ui::Window, public LoaderOf<BuyTurnsWindowEntry> {
    COMPONENT(BuyTurnsWindow)
public:
    void Load(const BankLibItem* bankItem, Base::Action<const Drops&> onBuy) override;

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    static constexpr const char *PLACE = "fail_level", *BANK_PLACE = "bank_fail_level"; ///< for reports

    void ShowContents();
    void OnBuyClick(Ui::BaseButton&);
    void OnBought(const Purchase::Receipt& receipt);
    void OnBankClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _boostTurnsLabel;
    Platform::Ref<Platform::Transform> _dropPlace;
    Platform::Ref<Ui::SimpleTextButton> _buyBtn, _bankBtn;
    std::shared_ptr<Platform::Template> _dropTemplate;

    const BankLibItem* _bankItem = nullptr;
    Drops _drops;
    Base::Action<const Drops&> _onBuy;
    std::vector<Platform::Ref<UIDrop>> _items;
    std::uint32_t _lastShowLevel = 0;
};

/// A boost that a level has given to the player.
class NewBoostWindow final : public Ui::Window, public LoaderOf<OpenNewBoostWindow> {
    COMPONENT(NewBoostWindow)
public:
    void Load(std::shared_ptr<const Drops> drops, Base::Action<> callback) override;

protected:
    void AttachListeners() override;
    void OnCompleteHiding() override;

private:
    void OnTakeClick(Ui::BaseButton&) { Close(); }

    Platform::Ref<Ui::SimpleTextButton> _takeButton;
    Platform::Ref<Platform::Label> _description, _boostCount;
    Platform::Ref<Platform::Image> _boostImage;
    Base::Action<> _callback;
};

} // namespace Quillmont::Game
