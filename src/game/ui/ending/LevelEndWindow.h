#pragma once
#include "game/player/economy/Purchase.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/ending/LevelEndCharacter.h"
#include "game/ui/level/LevelGoals.h"
#include "game/ui/level/WinStreakPanel.h"
#include "game/ui/level/WindowCounters.h"
#include "game/ui/rewards/UIDrop.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// Before a level is given up: what would go on with it when there are no turns left, or else whether the player means
/// it; and then what would be lost. Whoever opened it closes it when the answer has been taken.
class LevelEndWindow final : public Ui::Window,
                             public LoaderOf<OpenOutOfTurnsWindow>,
                             public LoaderOf<OpenLevelQuitWindow> {
    COMPONENT(LevelEndWindow)
public:
    enum class LevelEndWindowState : std::uint8_t {
        None = 0,
        BuyTurns = 1,
        LoseStuff = 2,
        InfiniteLives = 3,
        LevelExit = 4,
    };
    inline static Platform::Ref<LevelEndWindow> CurrentInstance; ///< that is being shown

    /// No turns are left for the `failCount`th time. The answer is what the player goes on with; nothing: not at all.
    void Load(int failCount, Base::Action<std::vector<int>> onProlong) override;
    /// The answer is whether the player leaves.
    void Load(Base::Action<bool> onQuit) override;
    void CloseAsSoonAsPossible();
    void OnCloseTriggered() override;
    LevelEndWindowState CurrentState() const { return _levelEndWindowState; }

protected:
    void AttachListeners() override;
    void BeginShow() override;
    void AnimateHide(Base::Action<> onDone) override;
    void ClearOnDestroy(bool restart) override;

private:
    void LoadContent(bool openedVoluntary);
    void Place();
    void ShowTexts();
    void ShowOffer();
    void ShowLostItems();
    void AddLostItem(const UIDrop::Data& data);
    void ShowAdsCounter();
    bool OffersAds() const;

    Platform::SceneObject* BlockOf(LevelEndWindowState state) const;
    void SwitchToState(LevelEndWindowState state);
    void Replace(Platform::SceneObject& old, Platform::SceneObject& next);
    bool TryUpdateContent(); ///< false when there is nothing more to say
    void Decide(bool decision);

    void OnContinueClick(Ui::BaseButton&) { Decide(false); }
    void OnQuitClick(Ui::BaseButton&);
    void OnBuyClick(Ui::BaseButton&);
    void OnWatchAdsClick(Ui::BaseButton&);
    void OnAdDone(const ShowAdResult& result);
    void OfferMoney();
    void OnTurnsBought(const Drops& drops);
    Purchase MoreTurns(Purchase::Cost cost) const;
    void GetDrop(const Purchase& purchase);
    void OnBought(const Purchase::Receipt& receipt);

    void ShowPass();
    void OnBattlePassBuyed();
    void RemovePass();

    void ShowBanner();
    void HideBanner();
    void OnOtherWindowOpening(Ui::BaseWindow& other);
    void OnOtherWindowClosed(Ui::BaseWindow& other);

    Platform::Ref<Platform::SceneObject> _buyTurnsBlock, _loseBlock, _infiniteLivesBlock, _exitBlock, _extraBoosts;
    Platform::Ref<Platform::Label> _infiniteLivesTimer, _actionCount, _offerText, _buyText, _priceText, _watchText,
        _adsCounter;
    Platform::Ref<Platform::Image> _movesBoostIcon;
    Platform::Ref<Platform::UiRect> _box;
    Platform::Ref<LevelGoalsPanel> _goals, _exitGoals;
    Platform::Ref<Platform::Transform> _lostItems, _extraBoostsPlace, _passPlace, _crystal;
    std::shared_ptr<Platform::Template> _itemTemplate;
    Platform::Ref<Ui::BaseButton> _buyButton, _watchAdsButton;
    Platform::Ref<Ui::SimpleTextButton> _continueButton, _quitButton;
    Platform::Ref<Platform::SceneObject> _continuePlace;
    Platform::Ref<WindowCounters> _counters;
    Platform::Ref<WinStreakPanel> _winStreakPanel;
    Platform::Ref<LevelEndCharacter> _character;

    Base::Action<bool> _onDecisionDone;
    LevelEndWindowState _levelEndWindowState = LevelEndWindowState::None;
    bool _openedVoluntary = false, _successBuy = false, _closeRequested = false, _needShowBuyTurns = true;
    bool _bannerShowed = false;
    bool _hasAnythingToLose = false;
    int _failCount = 0;
    const MarketLibItem* _marketLib = nullptr;
    std::vector<int> _buyingBoosts;
    std::optional<AdsPriceController::Transaction> _adsTransaction;
    std::vector<Platform::Ref<UIDrop>> _items;
    Platform::Sequence _stateSwitchTween;
    Base::Subscription _livesTicks, _closeWhenOpen, _opening, _closing, _screenChanged;
};

} // namespace Quillmont::Game
