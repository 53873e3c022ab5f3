/*
 * Runs the daily bonus window: it lays out the days, lets the player claim the current one,
 * plainly or doubled by an ad, and closes when the run ends. DailyBonusWindow makes the decisions
 * and talks to the controller, while DailyBonusWindowContent places and animates what is seen.
 * Both ways of claiming meet in Claim, which gives the drops, moves the controller on, plays the
 * day's change and shows the reward before input is allowed again. _currentDayDrop,
 * _currentDayIndex, _isWatching and _needCloseWindow carry the state between clicks, the ad's
 * result and the end of the run.
 */
#include "game/events/DailyBonusWindow.h"
#include "game/events/DailyBonusHud.h"
#include "game/player/Player.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

constexpr float UNIT = 0.02f;

DailyBonusController& Daily() { return *Player::Get().DailyBonus; }

/// How the days stand on one shape of the screen.
struct DaysPlan {
    int inRow;
    // Size of a small day, distance from one small day to the next, and size of the last day. Step
    // minus day is the gap.
    Vec2 day, step, last;
    bool lastIsBelow;
};
// Seven days make two rows of three with the last below: the area is 818 wide and 2 * 304 + 266 =
// 874 high.
constexpr DaysPlan UPRIGHT{3, {262, 282}, {278, 304}, {818, 266}, true};
// Seven days make one row of six with the last at its right: the area is 6 * 206 + 326 = 1562 wide
// and 400 high.
constexpr DaysPlan WIDE{6, {190, 300}, {206, 320}, {326, 400}, false};

// Grows the group past its size while it fades in, for 0.2 seconds, and lets it settle to 1 in
// another 0.14. Where it starts from is set by PrepareForAnimation.
void Pop(Sequence& sequence, CanvasGroup& group, float time) {
    constexpr Ui::DebugInfo INFO = "DailyBonusWindowContent::AnimateShowContent";
    constexpr float LARGE = 1.1f, GROW = 10 * UNIT, SETTLE = 7 * UNIT;
    sequence.Insert(time, Ui::DOScaleDbg(group.GetTransform(), INFO, LARGE, GROW));
    sequence.Insert(time, Ui::DOFadeDbg(group, INFO, 1, GROW));
    sequence.Insert(time + GROW, Ui::DOScaleDbg(group.GetTransform(), INFO, 1, SETTLE));
}

} // namespace

// --- What stands in it

DECLARE_COMPONENT(DailyBonusWindowContent, Component) {
    using C = DailyBonusWindowContent;
    type.Field("timer", &C::_timer)
        .Field("timerLabel", &C::_timerLabel)
        .Field("dayTimer", &C::_dayTimer)
        .Field("dayTimerText", &C::_dayTimerText)
        .Field("adsText", &C::_adsText)
        .Field("adsDescription", &C::_adsDescription)
        .Field("info", &C::_info)
        .Field("infoButton", &C::_infoButton)
        .Field("claimButton", &C::_claimButton)
        .Field("claimBtnContent", &C::_claimBtnContent)
        .Field("adsButton", &C::_adsButton)
        .Field("adsBtnContent", &C::_adsBtnContent)
        .Field("daysPos", &C::_daysPos)
        .Field("smallDayItem", &C::_smallDayItem)
        .Field("bigDayItem", &C::_bigDayItem);
}

void DailyBonusWindowContent::OnAwake() {
    // A turn may come before any day is loaded; PlaceItems then does nothing.
    _turned = Screen::Changed().Subscribe(Bind(this, &DailyBonusWindowContent::PlaceItems));
}

void DailyBonusWindowContent::Load(const DailyBonusController& daily) {
    SetText();
    SetItems(daily);
}

void DailyBonusWindowContent::SetText() {
    _claimButton->SetText(WindowText("dailyBonus.takeBtn"));
    _adsButton->SetText(WindowText("dailyBonus.advBtn"));
    _adsDescription->SetText(WindowText("dailyBonus.advDescription"));
}

void DailyBonusWindowContent::SetItems(const DailyBonusController& daily) {
    // Loading again must not leave the earlier days or their running sequence behind.
    ClearOnDestroy();
    const auto& days = daily.Days();
    for (std::size_t i = 0; i < days.size(); ++i) {
        // The last day gets the big look, so a run of one day has no small one at all.
        const auto& look = i + 1 < days.size() ? _smallDayItem : _bigDayItem;
        auto& item = look->Instantiate(_daysPos.TryGet()).Get<DailyBonusBaseItem>();
        item.Load(days[i], static_cast<int>(i) + 1);
        _dayItems.emplace_back(item);
    }
    PlaceItems();
}

void DailyBonusWindowContent::PlaceItems() {
    if (_dayItems.empty()) return;
    const DaysPlan& plan = Screen::IsPortrait() ? UPRIGHT : WIDE;
    const int small = static_cast<int>(_dayItems.size()) - 1;
    // Rows are rounded up: 7 small days with 3 in a row give (7 + 2) / 3 = 3 rows.
    const int rows = (small + plan.inRow - 1) / plan.inRow, columns = std::min(small, plan.inRow);
    const Vec2 gap = plan.step - plan.day;
    const Vec2 all{static_cast<float>(columns) * plan.step.x, static_cast<float>(rows) * plan.step.y};
    // Counting in steps leaves one gap after the last column and row. It is kept on the side where
    // the last day follows, as the space before that day, and taken off on the other side.
    const Vec2 size = plan.lastIsBelow ? Vec2{std::max(all.x - gap.x, plan.last.x), all.y + plan.last.y}
                                       : Vec2{all.x + plan.last.x, std::max(all.y - gap.y, plan.last.y)};
    _daysPos->SetSize(size);
    const auto place = [&](const Ref<DailyBonusBaseItem>& item, Vec2 itemSize, Vec2 at) {
        item->Owner().GetRect().SetSize(itemSize);
        item->Owner().GetRect().SetAnchoredPosition(at);
    };
    for (int i = 0; i < small; ++i) {
        // How many stand in this row, which may be fewer than fit. On upright screens such a row
        // is centred: with 5 small days the second row holds 2, at -139 and 139.
        const int row = i / plan.inRow, inRow = std::min(plan.inRow, small - row * plan.inRow);
        const float column = static_cast<float>(i % plan.inRow), below = static_cast<float>(row);
        // Places count from the middle of the area. With seven days the rows lie at (874 - 282) /
        // 2 = 296 and 296 - 304 = -8, and the last day at -304, one gap of 22 below the second
        // row.
        const Vec2 upright{(column - static_cast<float>(inRow - 1) / 2) * plan.step.x,
                           (size.y - plan.day.y) / 2 - below * plan.step.y};
        // Here the columns start at the left edge, also in a row that is not full: with seven days
        // the first is at (190 - 1562) / 2 = -686.
        const Vec2 wide{(plan.day.x - size.x) / 2 + column * plan.step.x,
                        (static_cast<float>(rows - 1) / 2 - below) * plan.step.y};
        place(_dayItems[static_cast<std::size_t>(i)], plan.day, plan.lastIsBelow ? upright : wide);
    }
    place(_dayItems.back(), plan.last,
          plan.lastIsBelow ? Vec2{0, (plan.last.y - size.y) / 2} : Vec2{(size.x - plan.last.x) / 2, 0});
}

void DailyBonusWindowContent::UpdateTime(std::int64_t seconds) {
    _timer->SetActive(seconds > 0);
    _timerLabel->SetText(SecondsToTimeString(seconds));
}

void DailyBonusWindowContent::SetState(bool isLocked, const std::string& nextDay) {
    _dayTimer->Owner().SetActive(isLocked);
    _dayTimerText->SetText(WindowText("dailyBonus.nextDayDescription") + " " + nextDay);
    for (Ui::BaseButton* button : {&ClaimButton(), &AdsButton()}) isLocked ? button->Lock() : button->Unlock();
    CheckAdvContent(isLocked);
}

void DailyBonusWindowContent::CheckAdvContent(bool isLocked) {
    const bool canShowAds = Player::Get().Ads->CanShowAdsNow(EAdsPlace::Daily).IsAvailable();
    // The button's content depends on the ad alone, while the text also goes away when the day is
    // locked.
    _adsBtnContent->Owner().SetActive(canShowAds);
    _adsText->Owner().SetActive(canShowAds && !isLocked);
}

void DailyBonusWindowContent::UpdateCanTakeItem(int dayIndex) {
    for (const auto& item : _dayItems)
        if (item->DailyIndex() == dayIndex) item->SetState();
}

void DailyBonusWindowContent::ShowDropClaim(int dayIndex, Base::Action<> onDone) {
    _adsText->Owner().SetActive(false); // it would show through the words below the present
    for (const auto& item : _dayItems)
        if (item->DailyIndex() == dayIndex) return item->PlayTake(std::move(onDone));
    // Without a matching day the chain still has to go on: Claim has locked the window, and it is
    // unlocked only at the end of what onDone starts.
    onDone();
}

std::vector<DailyBonusWindowContent::Group> DailyBonusWindowContent::WhatPops() const {
    std::vector<Group> groups;
    for (const auto& item : _dayItems) groups.emplace_back(item->Body());
    // The order is the order of appearing. PrepareForAnimation hides exactly this list and
    // AnimateShowContent brings it back, so a group added here takes part in both.
    groups.insert(groups.end(), {_dayTimer, _adsText, _claimBtnContent, _adsBtnContent, _info});
    return groups;
}

void DailyBonusWindowContent::PrepareForAnimation() {
    constexpr float SMALL = 0.5f;
    _sequence.Kill();
    for (const Group& group : WhatPops()) {
        group->alpha = 0;
        group->GetTransform().SetLocalScale({SMALL, SMALL, 1});
    }
    for (const auto& item : _dayItems) item->Shine().Owner().SetActive(false);
}

/// One after another. What is not there now may come later, so it is made ready too, but nothing waits for it.
void DailyBonusWindowContent::AnimateShowContent(Base::Action<> onDone) {
    constexpr float BETWEEN = 4 * UNIT;
    _sequence.Kill();
    _sequence = Sequence::Create();
    float time = 0;
    for (const Group& group : WhatPops()) {
        // A hidden group shares the time of the one before it: shown, hidden, shown start at 0.08,
        // 0.08 and 0.16 seconds.
        if (group->Owner().IsActive()) time += BETWEEN;
        Pop(_sequence, *group, time);
    }
    _sequence.OnComplete(Bind(this, [this, onDone] {
        // This replaces _sequence by the endless one, so the showing has to be finished first.
        StartShine();
        onDone();
    }));
}

/// A gleam crosses all days now and then.
void DailyBonusWindowContent::StartShine() {
    constexpr Ui::DebugInfo INFO = "DailyBonusWindowContent::StartShine";
    constexpr float BEGIN = 10 * UNIT, TIME = 90 * UNIT, PERIOD = 140 * UNIT;
    _sequence.Kill();
    _sequence = Sequence::Create();
    for (const auto& item : _dayItems) {
        UiRect& shine = item->Shine();
        // Half of both widths together puts the gleam just outside the day at either end: a day of
        // 262 and a gleam of 100 give -181 to 181.
        const float way = (item->Owner().GetRect().Size().x + shine.Size().x) / 2;
        shine.SetAnchoredPosition({-way, 0});
        shine.Owner().SetActive(true);
        _sequence.Insert(BEGIN, Ui::DOAnchorPosXDbg(shine, INFO, way, TIME).SetEase(EEase::Linear));
    }
    // The empty callback only lengthens the round: the gleam moves from 0.2 to 2 seconds, and the
    // next round starts at 2.8.
    _sequence.InsertCallback(PERIOD, [] {});
    _sequence.SetLoops(-1);
}

void DailyBonusWindowContent::ClearOnDestroy() {
    // The sequence moves the gleams inside the days, so it has to stop before they are destroyed.
    _sequence.Kill();
    for (const auto& item : std::exchange(_dayItems, {})) {
        if (!item) continue;
        item->Clear();
        item->Owner().Destroy();
    }
}

// --- The window

DECLARE_COMPONENT(DailyBonusWindow, Ui::TimedWindow) { type.Field("content", &DailyBonusWindow::_content); }

void DailyBonusWindow::Load(std::string openingReason, Base::Action<> onClose) {
    OnceClosed([onClose](BaseWindow&) { onClose(); });
    Dummy().title->SetText(Locale("dailyBonus.title"));
    DailyBonusController& daily = Daily();
    daily.SetWindowShowed();
    _isWatching = false;
    // It may have waited for its turn until there was nothing left to show.
    _needCloseWindow = !daily.CurrentDailyLibItem();
    // While the run goes on it has a second left at least: its end is told by an event, which comes first.
    EndWith([this] { return _needCloseWindow ? 0 : std::max<std::int64_t>(Daily().TimeToEnd(), 1); });
    // Without a current run the content is not loaded; Refresh returns early for the same reason.
    if (_needCloseWindow) return;
    _currentDayIndex = daily.CurrentDayIndex();
    _currentDailyLibItemId = daily.CurrentLibItemId();
    // Set before Refresh, so that it sees no change: the days have just taken their state from the
    // controller in Load.
    _canTakeBonus = daily.IsAvailableTakeBonus();
    _content->Load(daily);
    Refresh();
    GameAnalyticsController::LogEvent(
        Records::DailyBonusMetaData(_currentDailyLibItemId, openingReason, "open_window", 0));
}

void DailyBonusWindow::AttachListeners() {
    TimedWindow::AttachListeners();
    ListenTo(_content->ClaimButton(), Bind(this, &DailyBonusWindow::OnClaimClick));
    ListenTo(_content->AdsButton(), Bind(this, &DailyBonusWindow::OnAdsClick));
    ListenTo(_content->InfoButton(),
             [](Ui::BaseButton&) { GameUIController::Get().ShowOverlay<DailyBonusInfoOverlay>(Base::Action<>()); });
    ListenTo(Daily().OnEndDaily, Bind(this, &DailyBonusWindow::OnEndDaily));
}

void DailyBonusWindow::AnimateShow(Base::Action<> onDone) {
    // The content starts once the window itself has appeared, and the caller hears of the end only
    // after the last group has popped.
    TimedWindow::AnimateShow(Bind(this, [this, onDone] { _content->AnimateShowContent(onDone); }));
}

void DailyBonusWindow::ShowSecondsLeft(std::int64_t seconds) {
    _content->UpdateTime(seconds);
    // Asking on each call lets a day that becomes ready while the window is open unlock the
    // buttons. During a claim or an ad the window is locked and its state is left alone.
    if (!Locked()) Refresh();
}

void DailyBonusWindow::Refresh() {
    if (_needCloseWindow) return;
    const DailyBonusController& daily = Daily();
    const bool canTake = daily.IsAvailableTakeBonus();
    // The day's look is renewed only on the change from not ready to ready. The other change is
    // drawn by PlayTake.
    if (std::exchange(_canTakeBonus, canTake) != canTake && canTake) _content->UpdateCanTakeItem(_currentDayIndex);
    _content->SetState(!canTake, canTake ? std::string() : SecondsToTimeString(daily.TimeToTakeDay()));
}

void DailyBonusWindow::OnClaimClick(Ui::BaseButton&) {
    // The buttons show the state of the last refresh, so the controller is asked again before
    // anything is given.
    if (!Daily().IsAvailableTakeBonus()) return Refresh();
    // Copied now, because Claim moves the controller on and still needs this day's drops.
    _currentDayDrop = Daily().CurrentDailyDrops();
    Claim(false);
}

void DailyBonusWindow::OnAdsClick(Ui::BaseButton&) {
    if (!Daily().IsAvailableTakeBonus()) return Refresh();
    if (!CanWatchAd(EAdsPlace::Daily)) return;
    LockInteraction();
    // Set before the ad starts: should the run end while it is on, OnEndDaily leaves the claim to
    // OnCompletedShowAd.
    _isWatching = true;
    _currentDayDrop = Daily().CurrentDailyDrops();
    Drops twice = _currentDayDrop;
    twice.AddToDrops(Daily().CurrentDailyDropData());
    Player::Get().Ads->ShowAd(EAdsPlace::Daily, twice, Bind(this, &DailyBonusWindow::OnCompletedShowAd));
}

/// Whatever became of the film, the window goes on. The day is taken once, also when the run ended meanwhile.
void DailyBonusWindow::OnCompletedShowAd(const ShowAdResult& result) {
    // Started is not a result yet and must not use up the flag. The first result that follows
    // clears it, so a second one cannot claim again.
    if (result.Status == EAdStatus::Started || !std::exchange(_isWatching, false)) return;
    const bool isWatched = result.Status == EAdStatus::Watched;
    // A watched ad doubles the drops. An ad not watched gives the plain ones if the run has ended,
    // as there will be no other chance; otherwise the player gets the buttons back.
    if (isWatched || _needCloseWindow) return Claim(isWatched);
    AllowInteraction();
    Refresh();
}

/// What could still be taken is not lost.
void DailyBonusWindow::OnEndDaily() {
    // From here the end time given in Load is 0 and Refresh does nothing, so the flag must be set
    // before any return.
    _needCloseWindow = true;
    if (_isWatching || !Daily().IsAvailableTakeBonus()) return;
    _currentDayDrop = Daily().CurrentDailyDrops();
    Claim(false);
}

void DailyBonusWindow::Claim(bool isDoubled) {
    LockInteraction();
    Drops drops = _currentDayDrop;
    // Adds the day's own drops once more: 100 coins become 200. The analytics record below is
    // built from the doubled amount.
    if (isDoubled) drops.AddToDrops(_currentDayDrop.GetAllDropDatas());
    auto record =
        Records::DropChangedMetaData("daily_reward", Base::Format("daily_{0}", _currentDailyLibItemId), drops);
    record.step = static_cast<std::uint32_t>(_currentDayIndex + 1);
    record.status = isDoubled ? "claim_ads" : "claim";
    GameAnalyticsController::LogEvent(record);

    // The drops are given before any animation, so the reward at the end is shown with
    // DropManagement::Fake.
    drops.ApplyRealDrops(true, true);
    // PickupBonus may move the current day, so the old index is kept for the animation, and the
    // new one is read afterwards for the next refresh.
    const int taken = _currentDayIndex;
    Daily().PickupBonus(_needCloseWindow);
    _currentDayIndex = Daily().CurrentDayIndex();
    // Lets the next Refresh notice when the following day is ready and renew its look.
    _canTakeBonus = false;

    const auto onShown = [this] {
        AllowInteraction();
        Refresh();
    };
    // The day's change plays first, then the reward, and input returns when the reward reports
    // that it is done.
    _content->ShowDropClaim(taken, Bind(this, [this, drops, onShown] {
                                GameUIController::Get().ShowReward({.drops = drops,
                                                                    .onDone = Bind(this, onShown),
                                                                    .dropManagement = Reward::DropManagement::Fake,
                                                                    .showPresent = true});
                            }));
}

void DailyBonusWindow::ClearOnDestroy(bool restart) {
    // The content's sequence and days go before the base clears the window around them.
    _content->ClearOnDestroy();
    TimedWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
