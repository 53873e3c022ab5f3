#pragma once
#include "game/events/DailyBonusItems.h"
#include "game/services/ads/AdsController.h"
#include "game/shell/windows/EventWindows.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/TimedWindow.h"

namespace Quillmont::Game {

class DailyBonusController;

/// What stands in the window of the daily present: a card for each day, and the ways to take that of today. The cards
/// stand in rows on an upright screen, the last one below them; on a wide one it stands at their side.
class DailyBonusWindowContent final : public Platform::Component {
    COMPONENT(DailyBonusWindowContent)
public:
    void Load(const DailyBonusController& daily);
    void UpdateTime(std::int64_t seconds); ///< until the run of days is over
    /// Locked until the next day comes, of which `nextDay` tells.
    void SetState(bool isLocked, const std::string& nextDay);
    void UpdateCanTakeItem(int dayIndex);
    void ShowDropClaim(int dayIndex, Base::Action<> onDone);
    void PrepareForAnimation();
    void AnimateShowContent(Base::Action<> onDone);
    void ClearOnDestroy();

    Ui::BaseButton& InfoButton() const { return *_infoButton; }
    Ui::BaseButton& ClaimButton() const { return *_claimButton; }
    Ui::BaseButton& AdsButton() const { return *_adsButton; }

protected:
    void OnAwake() override;

private:
    using Group = Platform::Ref<Platform::CanvasGroup>;
    void SetText();
    void SetItems(const DailyBonusController& daily);
    void PlaceItems();
    void CheckAdvContent(bool isLocked);
    std::vector<Group> WhatPops() const;
    void StartShine();

    Platform::Ref<Platform::Label> _timerLabel, _dayTimerText, _adsDescription;
    Platform::Ref<Platform::SceneObject> _timer;
    Group _dayTimer, _adsText, _claimBtnContent, _adsBtnContent, _info;
    Platform::Ref<Ui::DummyButton> _infoButton;
    Platform::Ref<Ui::SimpleTextButton> _claimButton, _adsButton;
    Platform::Ref<Platform::UiRect> _daysPos;
    std::shared_ptr<Platform::Template> _smallDayItem, _bigDayItem;

    std::vector<Platform::Ref<DailyBonusBaseItem>> _dayItems;
    Platform::Sequence _sequence;
    Base::Subscription _turned;
};

/// A present for each day that the player comes by; for a film he gets it twice.
class DailyBonusWindow final : public Ui::TimedWindow, public LoaderOf<OpenDailyBonusWindow> {
    COMPONENT(DailyBonusWindow)
public:
    void Load(std::string openingReason, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void PrepareForAnimation() override { _content->PrepareForAnimation(); }
    void AnimateShow(Base::Action<> onDone) override;
    void ShowSecondsLeft(std::int64_t seconds) override;
    void ClearOnDestroy(bool restart) override;

private:
    void Refresh();
    void OnClaimClick(Ui::BaseButton&);
    void OnAdsClick(Ui::BaseButton&);
    void OnCompletedShowAd(const ShowAdResult& result);
    void OnEndDaily();
    void Claim(bool isDoubled);

    Platform::Ref<DailyBonusWindowContent> _content;
    int _currentDayIndex = 0, _currentDailyLibItemId = 0;
    Drops _currentDayDrop; ///< of the day that the window shows, also when the run ends during a film
    bool _canTakeBonus = false;
    bool _isWatching = false;
    bool _needCloseWindow = false; ///< the run of days is over
};

} // namespace Quillmont::Game
