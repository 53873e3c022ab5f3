#pragma once
#include "game/player/economy/Purchase.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/level/WindowCounters.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

struct MarketLibItem;

/// Lives are missing: it tells when the next one comes, and offers all of them for crystals or some for an
/// advertisement. With all lives it leads to the next level.
class LivesBuyWindow final : public Ui::Window, public LoaderOf<OpenLivesBuyWindow> {
    COMPONENT(LivesBuyWindow)
public:
    void Load(Base::Action<> onComplete) override;

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    void ShowFull();
    void ShowNotEnough();
    void OfferAd();
    void OfferPass();
    void RemovePass();
    void UpdateTimer();
    void OnBuyClick(Ui::BaseButton&);
    void OnBought(const Purchase::Receipt& receipt);
    void OnWatchAdvClick(Ui::BaseButton&);
    void OnAdDone(const ShowAdResult& result);
    void OnPlayClick(Ui::BaseButton&);
    void CloseUnlessClosing();
    void OnClosedHandler(Ui::BaseWindow&);

    Platform::Ref<Platform::Label> _livesCountLabel, _description, _timer;
    Platform::Ref<Platform::SceneObject> _timerGroup, _playPlace, _passPlace;
    Platform::Ref<Ui::SimpleTextButton> _playButton;
    Platform::Ref<Ui::BaseButton> _buyButton, _watchAdvButton;
    Platform::Ref<Platform::Label> _buyLabel, _priceLabel, _advLabel;
    Platform::Ref<WindowCounters> _counters;

    std::optional<Drops> _advDrop;
    const MarketLibItem* _marketLib = nullptr;
    Base::Action<> _onComplete;
    bool _isScheduledForClosing = false; ///< what was bought is still on its way
    bool _livesBought = false;
    Base::Subscription _ticks;
};

/// In place of the other one while lives have no end.
class LivesUnlimitedWindow final : public Ui::Window, public LoaderOf<OpenLivesUnlimitedWindow> {
    COMPONENT(LivesUnlimitedWindow)
public:
    void Load() override;

protected:
    void AttachListeners() override;
    void OnCompleteShowing() override;
    void ClearOnDestroy(bool restart) override;

private:
    void UpdateTimer();
    void OnPlayClick(Ui::BaseButton&);

    Platform::Ref<Ui::SimpleTextButton> _playButton;
    Platform::Ref<Platform::Label> _timerDescription, _timer;
    Base::Subscription _ticks;
};

/// A heart that was bought flies into the counter of the HUD.
class LivesBuyDoneAnim final : public Platform::Component {
    COMPONENT(LivesBuyDoneAnim)
public:
    void Show();

private:
    void Fly();
    void Finish();

    Platform::Ref<Platform::UiRect> _heart;
    Platform::Ref<Platform::CanvasGroup> _group;
    Platform::Ref<Platform::Label> _counter;
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Game
