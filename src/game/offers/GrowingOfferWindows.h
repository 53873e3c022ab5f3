#pragma once
#include "game/offers/PackPrice.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/StepsOverlay.h"
#include "game/ui/offers/OfferWindow.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "ui/framework/widgets/Progressbars.h"

/// Windows of the offers that grow with every won level.
namespace Quillmont::Game {

// How they work, in pictures that come one after another.

class MoneyBoxInfoOverlay final : public StepsOverlay {
    COMPONENT(MoneyBoxInfoOverlay)
public:
    void Load(Base::Action<> onDone) { PrepareSteps(std::move(onDone)); }
};
class PiggyBankInfoOverlay final : public StepsOverlay {
    COMPONENT(PiggyBankInfoOverlay)
public:
    void Load(Base::Action<> onDone) { PrepareSteps(std::move(onDone)); }
};

/// The tin that saves hard money. It can be bought from a certain amount on; full it will not shut.
class MoneyBoxSpecialOfferWindow final : public OfferWindow, public LoaderOf<OpenMoneyBoxWindow> {
    COMPONENT(MoneyBoxSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void ShowSecondsLeft(std::int64_t seconds) override;

private:
    void ShowFill(int least, int most);
    void OnBuyClick(Ui::BaseButton&);

    Platform::Ref<Platform::SceneObject> _shut, _lifted, _full; ///< pictures of the tin
    Platform::Ref<Platform::SceneObject> _timerGroup;           ///< only during the last hour
    Platform::Ref<Platform::SceneObject> _barGroup;             ///< not when it is full
    Platform::Ref<Ui::Progressbar> _bar;
    Platform::Ref<Platform::UiRect> _mark; ///< where it may be opened
    Platform::Ref<Platform::Label> _leastLabel, _mostLabel, _countLabel, _description;
    Platform::Ref<Ui::SimpleTextButton> _buyButton;
    Platform::Ref<PackPrice> _price;
    Platform::Ref<Ui::DummyButton> _infoButton;
    int _collected = 0;
    Drops _goods; ///< with what the player saw in it, whatever came in since
};

/// The pig that counts won levels. Until it is full it invites to play.
class UnicornPiggyBankSpecialOfferWindow final : public OfferWindow, public LoaderOf<OpenUnicornPiggyBankWindow> {
    COMPONENT(UnicornPiggyBankSpecialOfferWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void OnCompleteShowing() override;
    void ClearOnDestroy(bool restart) override;

private:
    void ShowCount(int seen);
    void SetFull(bool isFull);
    void Think(bool ofPrize); ///< else of the levels that are left
    void RecordProgress();
    void OnPlayClick(Ui::BaseButton&);

    Platform::Ref<Platform::SceneObject> _counting, _full; ///< pictures of the pig
    Platform::Ref<Ui::Progressbar> _bar;
    Platform::Ref<Platform::Label> _countLabel, _description;
    Platform::Ref<Platform::UiRect> _firstStar,
        _secondStar;                                      ///< where they stand on the bar; what was won is their child
    std::vector<Platform::Ref<Platform::UiRect>> _clouds; ///< what the pig thinks, from its head upwards
    Platform::Ref<Platform::Label> _bubbleText, _prizeCount;
    Platform::Ref<Platform::SceneObject> _prize;
    Platform::Ref<Ui::DummyButton> _gift, _infoButton;
    Platform::Ref<Ui::SimpleTextButton> _buyButton, _playButton;
    Platform::Ref<PackPrice> _price;
    Platform::Sequence _growth, _thinking;
};

} // namespace Quillmont::Game
