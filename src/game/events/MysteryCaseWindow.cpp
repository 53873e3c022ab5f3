/*
 * Runs the window of the case event, from the start page through the levels to the payout or the
 * loss. A click settles the result with the event controller first; the animations then only show
 * it, and their completion callbacks lead to the next step. Enter sets up a page and gives control
 * back to the player, while Play holds the one running sequence that a tap can finish. Answers
 * that come later, from other windows or from giving the reward, go through InThisOpening and are
 * dropped once `_opening` has moved on.
 */
#include "game/events/MysteryCaseWindow.h"
#include "base/Random.h"
#include "base/Text.h"
#include "game/events/MysteryCaseHud.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/Purchase.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/library/BankLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "platform/input/Input.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using enum EMysteryCaseState;

namespace {

MysteryCaseEventController& Event() { return Player::Get().Events->MysteryCaseEvent(); }

// Times of the case animations are multiples of this: 20 units are 0.3.
constexpr float UNIT = 0.015f;

// Indices into `_startParts`, so the list bound in the scene must keep this order.
enum EStartPart { WORDS, GOOD_WORDS, BAD_WORDS, GOOD_CASE, BAD_CASE, START, TRAY };
constexpr float START_UNIT = 0.025f;
using enum KeyTime::EWhat;
// Times and durations are in START_UNIT. The words, cases and button swell a little and shrink to
// 0, the last of them at 20 + 10 = 30; the tray grows from 40 on.
constexpr KeyTime BEGIN[] = {
    {0, WORDS, Scale, 1.05f, 5},      {5, WORDS, Scale, 0, 10},          {5, GOOD_WORDS, Scale, 1.05f, 5},
    {5, GOOD_CASE, ScaleX, 1.06f, 5}, {5, GOOD_CASE, ScaleY, 1.06f, 10}, {10, GOOD_WORDS, Scale, 0, 10},
    {10, BAD_WORDS, Scale, 1.05f, 5}, {10, BAD_CASE, ScaleX, 1.06f, 5},  {10, BAD_CASE, ScaleY, 1.06f, 10},
    {10, GOOD_CASE, ScaleX, 0, 15},   {15, BAD_WORDS, Scale, 0, 10},     {15, GOOD_CASE, ScaleY, 0, 10},
    {15, BAD_CASE, ScaleX, 0, 15},    {20, BAD_CASE, ScaleY, 0, 10},     {20, START, Scale, 0, 10},
    {40, TRAY, Scale, 1, 10},
};

} // namespace

DECLARE_COMPONENT(MysteryCaseWindow, Ui::Window) {
    using W = MysteryCaseWindow;
    type.Field("startContent", &W::_startContent)
        .Field("gameContent", &W::_gameContent)
        .Field("startParts", &W::_startParts)
        .Field("firstDescription", &W::_firstDescription)
        .Field("secondDescription", &W::_secondDescription)
        .Field("thirdDescription", &W::_thirdDescription)
        .Field("freePlayBtn", &W::_freePlayBtn)
        .Field("playBtn", &W::_playBtn)
        .Field("playLabel", &W::_playLabel)
        .Field("playPrice", &W::_playPrice)
        .Field("takeDropBtn", &W::_takeDropBtn)
        .Field("eventTimer", &W::_eventTimer)
        .Field("freeTimer", &W::_freeTimer)
        .Field("eventTimerLabel", &W::_eventTimerLabel)
        .Field("freeTimerLabel", &W::_freeTimerLabel)
        .Field("boxes", &W::_boxes)
        .Field("stepItems", &W::_stepItems)
        .Field("gains", &W::_gains)
        .Field("light", &W::_light)
        .Field("bigPrizeCrystallsCount", &W::_bigPrizeCrystallsCount)
        .Field("bigPrizeStepLabel", &W::_bigPrizeStepLabel)
        .Field("infoBtn", &W::_infoBtn)
        .Field("tutorialMask", &W::_tutorialMask);
}

void MysteryCaseWindow::OnAwake() {
    Window::OnAwake();
    SetFullScreen(true);
    WantFrames(true);
}

// --- Its pages

void MysteryCaseWindow::Load(EMysteryCaseState state, Base::Action<> onClose) {
    // Registered before the early returns, so the caller is also told when a window that was open
    // already closes.
    OnceClosed([onClose](BaseWindow&) { onClose(); });
    if (State() == WindowState::Open || State() == WindowState::Opening) return;
    _isOver = false;
    if (!Event().LibItem()) return; // its time has gone while this waited
    // Callbacks made by InThisOpening keep the number they were made with, so those from an
    // earlier opening do nothing from here on.
    ++_opening;
    BecomeCurrent();
    SetTexts();
    _gains->SetDrops(Event().GainedRewardsDrops()); // from now on each find joins the others where it flies
    Enter(state);
}

void MysteryCaseWindow::SetTexts() {
    Dummy().title->SetText(Locale("mysteryCase.title"));
    _firstDescription->SetText(Locale("mysteryCase.firstDescription"));
    _secondDescription->SetText(Locale("mysteryCase.secondDescription"));
    _thirdDescription->SetText(Locale("mysteryCase.thirdDescription"));
    _takeDropBtn->SetText(Locale("mysteryCase.takeDropBtn"));
    _bigPrizeCrystallsCount->SetText(std::to_string(Event().FinalMoneyReward()));
    _bigPrizeStepLabel->SetText(Base::Format(Locale("mysteryCase.bigPrizeStep"), Event().TopLevel()));
}

void MysteryCaseWindow::Enter(EMysteryCaseState state) {
    // Must come first: IsPlaying reads it, and the contents, progress and timers below depend on
    // that.
    _currentWindowState = state;
    _isLost = _isSkipping = false;
    _light->alpha = 0;
    _startContent->SetActive(!IsPlaying());
    _gameContent->SetActive(IsPlaying());
    // The opening animation leaves these parts at scale 0, so they are restored for the next visit
    // to the start page.
    for (const auto& part : _startParts) part->GetTransform().SetLocalScale({1, 1, 1});
    // After a paid continuation the cases keep what they held; in the other states they are
    // emptied and get new contents on the next click.
    for (const auto& box : _boxes) state == AfterFail ? box->ResetAfterFailSuitcase() : box->ResetSuitcase();
    SetStartButton();
    SetProgress(IsPlaying() ? Event().CurrentLevel() : 1);
    SetTimers();
    _isReady = IsPlaying();
    AllowInteraction();
}

void MysteryCaseWindow::SetStartButton() {
    const bool isFree = Event().FreeAttemptIsAvailable();
    _freePlayBtn->Owner().SetActive(isFree);
    _playBtn->Owner().SetActive(!isFree);
    _freePlayBtn->SetText(Locale("mysteryCase.freePlay"));
    const MarketLibItem* item = MarketLibrary::Get().GetItem(MarketLibrary::ID_MYSTERY_CASE_RESTART);
    _playLabel->SetText(Locale("mysteryCase.paidPlay"));
    // Without a market item the price reads 0, but OnPlayClick then refuses to start a run.
    _playPrice->SetText(std::to_string(item ? item->Price().GetHard() : 0));
}

// Integer division finds the page: levels 1 to 5 give 1, level 7 gives (7 - 1) / 5 * 5 + 1 = 6. A
// level below 1 counts as 1.
int MysteryCaseWindow::FirstLevelOfPage(int level) { return (std::max(level, 1) - 1) / STEPS * STEPS + 1; }

void MysteryCaseWindow::SetProgress(int currentLevel) {
    using enum MysteryCaseStepItem::EGlow;
    int level = FirstLevelOfPage(currentLevel);
    // The glow is worked out once for the current level and handed to each step; on the start page
    // there is none.
    const auto glow = !IsPlaying() ? None : Event().CheckLevelIsGuaranteed(currentLevel) ? Blue : Yellow;
    for (const auto& step : _stepItems) step->SetLevel(level++, currentLevel, glow);
}

/// Only before a run does time matter.
void MysteryCaseWindow::SetTimers() {
    const int left = Event().GetLeftTime(), untilFree = Event().GetTimeUntilNextFreeAttempt();
    // A free attempt that would come only after the event has ended is not announced.
    const bool isWaiting = !IsPlaying() && !Event().FreeAttemptIsAvailable() && untilFree < left;
    _eventTimer->SetActive(!IsPlaying());
    _freeTimer->SetActive(isWaiting);
    // OnFrame calls this each frame on the start page, so a label is written only when its number
    // has changed. The free time is remembered only while its timer is shown.
    if (std::exchange(_shownTime, left) != left) _eventTimerLabel->SetText(SecondsToTimeString(left));
    if (isWaiting && std::exchange(_shownFreeTime, untilFree) != untilFree)
        _freeTimerLabel->SetText(Locale("mysteryCase.freeAttempTimerDescription") + " " +
                                 SecondsToTimeString(untilFree));
}

void MysteryCaseWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_freePlayBtn, Bind(this, &MysteryCaseWindow::OnFreePlayClick));
    ListenTo(*_playBtn, Bind(this, &MysteryCaseWindow::OnPlayClick));
    ListenTo(*_takeDropBtn, Bind(this, [this](Ui::BaseButton&) { OpenQuitWindow(false); }));
    ListenTo(*_infoBtn, [](Ui::BaseButton&) { GameUIController::Get().ShowOverlay<MysteryCaseInfoOverlay>(nullptr); });
    for (const auto& box : _boxes) ListenTo(box->OnBoxClick, Bind(this, &MysteryCaseWindow::OnBoxClick));
    ListenTo(Event().ReceivedFreeAttempt, Bind(this, &MysteryCaseWindow::SetStartButton));
    ListenTo(Event().OnTimerExpired, Bind(this, &MysteryCaseWindow::OnTimerExpired));
}

void MysteryCaseWindow::ClearOnDestroy(bool restart) {
    // Cuts off the answers still under way, such as a reward being given or a question in another
    // window.
    ++_opening;
    _sequence.Kill();
    _isReady = false;
    _gains->ClearDrops();
    // The window may be torn down after the player is gone, and Event() goes through the player.
    if (Player::TryGet()) Event().TrySetNextFreeAttempStamp();
    Window::ClearOnDestroy(restart);
}

void MysteryCaseWindow::OnFrame() {
    if (State() != WindowState::Open || !Event().LibItem()) return;
    if (!IsPlaying()) SetTimers();
    if (!_sequence || !Input::ButtonWentDown()) return;
    // Set before completing, because the completion may start the next animation. A tap while a
    // winning case opens thus also finishes the flight to the gains, until Enter clears the flag.
    _isSkipping = true;
    _sequence.Complete();
}

/// While it runs nothing else can be touched.
void MysteryCaseWindow::Play(Sequence sequence, Base::Action<> onDone) {
    // Stored before it may be completed, so that a completion callback which plays another
    // sequence replaces this one and is not overwritten by it.
    _sequence = sequence;
    _sequence.OnComplete(std::move(onDone));
    if (_isSkipping) _sequence.Complete();
}

// --- A run begins

void MysteryCaseWindow::OnFreePlayClick(Ui::BaseButton&) {
    // Checked again at the click, since the time may have run out while the button was still
    // shown.
    if (Event().IsTimeExpired() || !Event().FreeAttemptIsAvailable()) return;
    Event().UseFreeAttempt();
    Begin(true, 0);
}

void MysteryCaseWindow::OnPlayClick(Ui::BaseButton&) {
    const MarketLibItem* item = MarketLibrary::Get().GetItem(MarketLibrary::ID_MYSTERY_CASE_RESTART);
    if (!item || Event().IsTimeExpired()) return;
    const Purchase run{.cost = item->Price(), .give = [] { Event().OweRun(); }};
    // Too little money leads to the bank without locking anything, so the player can come back and
    // try again.
    if (!run.CanPay()) {
        OpenBankWindow("mystery_case", "", false, nullptr, false);
        return;
    }
    // Stays locked until the receipt comes. On success the lock lasts through the opening
    // animation and Enter lifts it; on failure it is lifted here.
    LockInteraction();
    run.Buy(Bind(this, [this, item](const Purchase::Receipt& receipt) {
        if (receipt) Begin(false, item->Price().GetHard());
        else AllowInteraction();
    }));
}

void MysteryCaseWindow::Begin(bool isFree, int hardSpent) {
    Event().CurrentAttemptIsFree = isFree;
    // Comes before the record and the animation, which read the level and the gains of the new
    // run.
    Event().ResetEventData(false);
    GameAnalyticsController::LogEvent(Records::MysteryCaseMetaData(
        isFree ? "free" : "paid", hardSpent, Event().CurrentLevel(), "mystery_case", "mystery_case"));
    PlayOpenGameState();
}

void MysteryCaseWindow::PlayOpenGameState() {
    // The first case grows in at 30 * 0.025 = 0.75, just when the last part of the start page has
    // shrunk away; the others follow 0.125 apart.
    constexpr float FIRST = 30 * START_UNIT, BETWEEN = 5 * START_UNIT;
    LockInteraction();
    ILessons::Get().OnMoment(TutorialTrigger::MysteryBoxChooseBoxesStart);
    // From here on IsPlaying is true, so OnFrame leaves the timers alone. The start content stays
    // active for its animation until Enter(Default) hides it.
    _currentWindowState = Default;
    _sequence.Kill();
    _gains->SetDrops(Event().GainedRewardsDrops());
    _gameContent->SetActive(true);
    _startParts[TRAY]->GetTransform().SetLocalScale({0, 0, 1});
    Sequence sequence = PlayTimeline(BEGIN, _startParts, START_UNIT, "MysteryCaseWindow::PlayOpenGameState");
    float time = FIRST;
    for (const auto& box : _boxes) {
        box->Hide();
        box->GrowIn(sequence, time);
        time += BETWEEN;
    }
    Play(sequence, Bind(this, [this] { Enter(Default); }));
}

// --- A case is opened

void MysteryCaseWindow::OnBoxClick(MysteryCaseBoxItem& box) {
    if (Locked() || !IsPlaying()) return;
    LockInteraction();
    _isReady = false;
    // After a continuation the contents are already known from the failed try and must not be
    // drawn again.
    if (_currentWindowState != AfterFail) SetBoxesContent(box);
    Event().OnCaseOpened();
    // Everything from here to the animation books the result at once. Skipping the animation, or
    // the event ending during it, therefore changes nothing about what was won or lost.
    _isLost = box.HasBills();
    if (_isLost) {
        Event().ResetUnclaimedReward();
    } else {
        Event().UpdateGainedRewards(box.Drop());
        // The final reward is added only after the find of the top level, and both are paid out
        // together at the end of the run.
        if (Event().TopLevelReached()) Event().GainFinalReward();
    }
    PlayBoxOpen(box);
}

/// Whichever is chosen wins or loses as the level has it. Where something can go wrong, one of them is the bad one.
void MysteryCaseWindow::SetBoxesContent(MysteryCaseBoxItem& chosen) {
    const bool hasWon = Event().PlayerWonLevelReward();
    const std::vector<DropItem>& rest = Event().CurrentLevelRestRewards();
    const auto place = std::ranges::find(_boxes, &chosen, &Ref<MysteryCaseBoxItem>::TryGet) - _boxes.begin();
    const int others = static_cast<int>(_boxes.size()) - 1;
    // A lost level puts the bad one at the chosen place, and -1 means there is none. Otherwise
    // another case is drawn: with three cases, place 1 and a draw of 0 give (1 + 1 + 0) % 3 = 2,
    // and a draw of 1 gives 0.
    const auto bad = !hasWon ? place
                     : Event().GuaranteedWinLevel()
                         ? -1
                         : (place + 1 + Base::Random::Shared().Range(0, others)) % (others + 1);
    std::size_t next = 0;
    // The comparison is sign-safe, so -1 matches no index. The cases not chosen take the remaining
    // rewards in order; if these run out, a case is left as it was.
    for (std::size_t i = 0; i < _boxes.size(); ++i) {
        MysteryCaseBoxItem& box = *_boxes[i];
        if (std::cmp_equal(i, bad)) box.SetBills();
        else if (&box == &chosen) box.SetReward(Event().CurrentLevelReward());
        else if (next < rest.size()) box.SetReward(rest[next++]);
    }
}

void MysteryCaseWindow::PlayBoxOpen(MysteryCaseBoxItem& chosen) {
    constexpr Ui::DebugInfo INFO = "MysteryCaseWindow::PlayBoxOpen";
    constexpr float OTHERS = 25 * UNIT, LIGHT = 20 * UNIT, LIGHT_TIME = 12 * UNIT;
    _sequence.Complete();
    _light->GetTransform().SetPosition(chosen.GetTransform().Position());
    auto sequence = Sequence::Create();
    // The length of the rattle shifts everything else: the chosen case opens at `begin`, the light
    // starts 0.3 later, and the others open 0.375 later.
    const float begin = chosen.Rattle(sequence);
    for (const auto& box : _boxes) {
        const bool isChosen = box.TryGet() == &chosen;
        // Cases that are not active take no part in the animation.
        if (box->Owner().IsActive()) box->OpenSuitcase(sequence, isChosen ? begin : begin + OTHERS, isChosen);
    }
    if (!_isLost) sequence.Insert(begin + LIGHT, Ui::DOFadeDbg(*_light, INFO, 1, LIGHT_TIME));
    Play(sequence, Bind(this, [this, &chosen] { FinishLevel(chosen); }));
}

void MysteryCaseWindow::FinishLevel(MysteryCaseBoxItem& chosen) {
    // A win stays locked until Enter opens the next level. A loss unlocks and stops skipping,
    // because the player now has to answer in another window.
    if (!_isLost) return PlayFinishLevel(chosen);
    _isSkipping = false;
    AllowInteraction();
    OpenMysteryCaseBadBoxWindow(InThisOpening(&MysteryCaseWindow::OnBadBoxWindowClose), false);
}

/// What was found flies to the others.
void MysteryCaseWindow::PlayFinishLevel(MysteryCaseBoxItem& chosen) {
    constexpr Ui::DebugInfo INFO = "MysteryCaseWindow::PlayFinishLevel";
    constexpr float FLY = 20 * UNIT, SETTLE = 5 * UNIT, LARGE = 1.16f;
    const UIDrop::Data found = chosen.Reward().DropData();
    // The event has already booked the find, so the gains passed here include it. The place stays
    // unseen until the copy has landed.
    const Ref<UIDrop> place = &_gains->AddDropToPanel(Event().GainedRewardsDrops(), found.dropItem);
    // A copy flies, so the reward of the case can stay where it is; it is hidden meanwhile and
    // shown again on landing, as the case is used for later levels.
    Transform& flying = _gains->Create(_gameContent->GetTransform(), found).GetTransform();
    flying.SetPosition(chosen.Reward().GetTransform().Position());
    chosen.Reward().Owner().SetActive(false);

    auto sequence = Sequence::Create();
    sequence.Insert(0, Ui::DOMoveDbg(flying, INFO, place->GetTransform().Position(), FLY));
    sequence.Insert(0, Ui::DOFadeDbg(*_light, INFO, 0, FLY));
    sequence.Insert(FLY, Ui::DOScaleDbg(flying, INFO, LARGE, SETTLE));
    sequence.Insert(FLY + SETTLE, Ui::DOScaleDbg(flying, INFO, 1, SETTLE));
    // At 0.3 + 2 * 0.075 = 0.45 the copy is swapped for the real place. Both are checked first, as
    // the row may have been cleared in the meantime.
    sequence.InsertCallback(FLY + 2 * SETTLE,
                            Bind(this, [this, place, fly = Ref<SceneObject>(flying.Owner()), &chosen] {
                                if (place) place->Owner().Get<CanvasGroup>().alpha = 1;
                                if (fly) fly->Destroy();
                                chosen.Reward().Owner().SetActive(true);
                            }));
    if (!Event().TopLevelReached()) ShowNextLevel(sequence, FLY + 2 * SETTLE);
    Play(sequence, Bind(this, &MysteryCaseWindow::OnFinishAnimComplete));
}

void MysteryCaseWindow::ShowNextLevel(Sequence& sequence, float time) {
    constexpr float BETWEEN_BOXES = 5 * UNIT, BETWEEN_STEPS = 3 * UNIT, TURNED = 36 * UNIT;
    // The event raises its level only in OnFinishAnimComplete, so the coming one is computed here.
    const int next = Event().CurrentLevel() + 1;
    float boxTime = time, stepTime = time;
    for (const auto& box : _boxes) {
        box->Change(sequence, boxTime);
        boxTime += BETWEEN_BOXES;
    }
    // Going from 5 to 6, the first step shows 1 but the new page begins at 6, so the page turns.
    // From 3 to 4 both are 1, and only the marks move.
    const bool turnsPage = FirstLevelOfPage(next) != _stepItems.front()->Level();
    int level = FirstLevelOfPage(next);
    for (const auto& step : _stepItems) {
        if (turnsPage) step->ShowChangeLevel(sequence, stepTime, level++);
        stepTime += BETWEEN_STEPS;
    }
    // On a turned page the marks wait 0.54 for the steps to change; otherwise they move at once.
    sequence.InsertCallback(turnsPage ? time + TURNED : time, Bind(this, [this, next] { SetProgress(next); }));
}

void MysteryCaseWindow::OnFinishAnimComplete() {
    if (Event().TopLevelReached()) {
        // The level is not raised at the top; the run ends once the reward has been given.
        Event().GiveReward(InThisOpening(&MysteryCaseWindow::EndRun));
        return;
    }
    // Must precede Enter, which reads the current level for the progress.
    Event().LevelUp();
    Enter(Default);
}

// --- It ends

/// Whoever plays is asked first.
void MysteryCaseWindow::OnCloseTriggered() {
    if (State() != WindowState::Open || Locked()) return;
    if (IsPlaying()) OpenQuitWindow(true);
    else Window::OnCloseTriggered();
}

void MysteryCaseWindow::OpenQuitWindow(bool isQuit) {
    // The question is asked only when nothing is running, and the answer counts only in the same
    // opening. Declining leaves the run as it was.
    if (IsPlaying() && !Locked())
        OpenMysteryCaseQuitWindow(isQuit, InThisOpening(&MysteryCaseWindow::OnQuitWindowClose), false);
}

void MysteryCaseWindow::OnQuitWindowClose(bool isTaken) {
    if (isTaken) EndRun();
}

void MysteryCaseWindow::OnBadBoxWindowClose(bool goesOn) {
    // The level stays the same, and Enter clears `_isLost`, so the gains count as the player's
    // again if the time runs out.
    if (goesOn) Enter(AfterFail);
    else EndRun();
}

void MysteryCaseWindow::EndRun() {
    Event().TrySetNextFreeAttempStamp();
    // Returns to the start page while the event can still be shown. After the timer has expired
    // `_isOver` forces the window to close.
    if (!_isOver && Event().IsReadyToShow()) Enter(StartWindow);
    else Close();
}

/// What was found until then is the player's, unless it was lost.
void MysteryCaseWindow::OnTimerExpired() {
    // A second call does nothing. While the window is not open `_isOver` is left untouched, as the
    // state is tested first.
    if (State() != WindowState::Open || std::exchange(_isOver, true)) return;
    ++_opening; // whatever else is under way counts no more
    _sequence.Kill();
    LockInteraction();
    // Made after `_opening` was raised; made earlier, it would be dropped along with the rest.
    const auto close = InThisOpening(&MysteryCaseWindow::EndRun);
    if (IsPlaying() && !_isLost) Event().GiveReward(close);
    else close();
}

} // namespace Quillmont::Game
