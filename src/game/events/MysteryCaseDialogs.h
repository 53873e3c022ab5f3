#pragma once
#include "game/events/MysteryCaseItems.h"
#include "game/services/ads/AdsController.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/level/WindowCounters.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/Window.h"

/// What is asked while the player opens cases.
namespace Quillmont::Game {

/// Nothing was in the case. Whoever pays or watches a film goes on and keeps everything.
class MysteryCaseBadBoxWindow final : public Ui::Window, public LoaderOf<OpenMysteryCaseBadBoxWindow> {
    COMPONENT(MysteryCaseBadBoxWindow)
public:
    void Load(Base::Action<bool> onDone) override; ///< told whether the player goes on

protected:
    void AttachListeners() override;
    void OnCloseClick(Ui::BaseButton&) override { Close(); }
    void PrepareForAnimation() override { _gains->SetDrops(_atStake); }
    void ClearOnDestroy(bool restart) override;

private:
    void SetTexts();
    void SetButtons();
    void OnBuyButtonClick(Ui::BaseButton&);
    void OnWatchAdvClick(Ui::BaseButton&);
    void OnFilmEnded(const ShowAdResult& result);
    void OnTimerExpired();
    void FinishPurchase(std::string_view status, int hardSpent);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<MysteryCaseGains> _gains;
    Platform::Ref<Ui::BaseButton> _buyContinueBtn;
    Platform::Ref<Platform::Label> _buyLabel, _priceLabel;
    Platform::Ref<Ui::SimpleTextButton> _advBtn, _freePlayBtn;
    Platform::Ref<WindowCounters> _counters;

    Drops _atStake;
    bool _isTutorialState = false, _isWatching = false;
    bool _isOver = false; ///< the event ended meanwhile
    bool _goesOn = false;
};

/// Whoever stops takes what was found. The big prize asks whether that is wise.
class MysteryCaseQuitWindow final : public Ui::Window, public LoaderOf<OpenMysteryCaseQuitWindow> {
    COMPONENT(MysteryCaseQuitWindow)
public:
    void Load(bool isQuit, Base::Action<bool> onDone) override; ///< told, when all has been seen, whether it was taken

protected:
    void AttachListeners() override;
    void OnCloseClick(Ui::BaseButton&) override;
    void PrepareForAnimation() override;
    void ClearOnDestroy(bool restart) override;

private:
    Platform::Ref<Platform::Label> _description, _grandPrizeLabel, _grandPrizeCountLabel;
    Platform::Ref<Platform::SceneObject> _found; ///< holds the gains, and what is said of them
    Platform::Ref<MysteryCaseGains> _gains;
    Platform::Ref<Ui::SimpleTextButton> _continueBtn, _exitBtn;

    Base::Action<bool> _onDone;
};

} // namespace Quillmont::Game
