/*
 * Runs the window that lists the event's decors in groups of two and leads from there to the
 * showroom. PrepareForAnimation fills it from the event controller, Turn lays it out for the
 * screen's orientation, and OnCompleteShowing scrolls the list and tries for the chest. From then
 * on UpdateTimer follows the event, and once time is up _isFinished keeps the window locked. Item
 * and preview clicks both end in LeaveFor, which fetches bundles, closes the window and then goes
 * on. The scroll position outlives that trip in the event controller.
 */
#include "game/events/BattlePassDecorEventWindow.h"
#include "game/events/DecorEventPanels.h"
#include "game/meta/home/IShowroom.h"
#include "game/meta/home/SkinBundles.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/EventsController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/ScrollTrack.h"
#include "game/ui/TimeText.h"
#include "platform/device/Screen.h"
#include "platform/input/Gestures.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/layout/ScreenLayouts.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Ui::BaseButton;

namespace {

BattlePassDecorEventController& Event() { return Player::Get().Events->BattlePassDecorEvent(); }

} // namespace

void BattlePassDecorEventWindow::ArtPiece::Fields(RecordFields& f) {
    f("number", number)("turns", turns)("onlyWide", onlyWide)("place", place);
}

DECLARE_COMPONENT(BattlePassDecorEventWindow, Ui::Window) {
    using W = BattlePassDecorEventWindow;
    type.Field("title", &W::_title)
        .Field("tokensCount", &W::_tokensCount)
        .Field("multiplier", &W::_multiplier)
        .Field("multiplierBadge", &W::_multiplierBadge)
        .Field("generalTimer", &W::_generalTimer)
        .Field("generalTimerLabel", &W::_generalTimerLabel)
        .Field("infoButton", &W::_infoButton)
        .Field("closeButton", &W::_closeButton)
        .Field("currencyButton", &W::_currencyButton)
        .Field("previewButton", &W::_previewButton)
        .Field("prizeItem", &W::_prizeItem)
        .Field("fullBg", &W::_fullBg)
        .Field("fullBgShape", &W::_fullBgShape)
        .Field("colored", &W::_colored)
        .Field("groupTemplate", &W::_groupTemplate)
        .Field("scrollRect", &W::_scrollRect)
        .Field("itemsPlace", &W::_itemsPlace)
        .Field("currencyMask", &W::_currencyMask)
        .Field("decorsMask", &W::_decorsMask)
        .Field("chestsMask", &W::_chestsMask)
        .Field("artPieces", &W::_artPieces);
}

void BattlePassDecorEventWindow::OnAwake() {
    Window::OnAwake();
    SetFullScreen(true);
    OnOpening.Add([](BaseWindow&) { ILessons::Get().OnMoment(TutorialTrigger::BattlePassDecorEventWindowOpen); });
}

// --- Before it is seen

void BattlePassDecorEventWindow::Load(Base::Action<> onClose) {
    OnceClosed(Bind(this, [this, onClose](BaseWindow&) { OnWindowClosed(onClose); }));
    // The lock is paired with _oneFinger: emptying that subscription in ClearOnDestroy gives the
    // lock back, so it outlasts the closing and ends with the window.
    Input::AddMultiTouchLock();
    _oneFinger = Base::Subscription([] { Input::RemoveMultiTouchLock(); });
    BecomeCurrent();
    GameAnalyticsController::LogEvent(Records::OpenWindowMetaData("token_on_gem", "", 0));
}

void BattlePassDecorEventWindow::PrepareForAnimation() {
    BattlePassDecorEventController& event = Event();
    event.SortDecors();
    if (event.IsReadyToShow()) event.CheckCollectItems(); // some may have come from elsewhere
    event.NeedToShowEventWindowAfterBuy = false;
    // Takes the position that LeaveFor saved and puts -1 back, so that it serves one reopening;
    // OnCompleteShowing reads a negative value as no saved position.
    _scrollLastPos = std::exchange(event.BeforePreviewScrollPosition, -1.0f);
    // Cleared before SetLocked is called below, which would otherwise keep the lock of an event
    // that ended during an earlier showing.
    _isFinished = false;
    // No time of zero or more equals -1, so the next UpdateTimer is sure to write the label.
    _lastShownTime = -1;
    _title->SetText(event.LibItemTitle());
    for (const auto& image : _colored) image->SetColor(ParseHtmlColor(event.LibItem()->event.mainColor));
    BuildGroups();
    _prizeItem->Load();
    SetLocked(false);
    _scrollRect->SetEnabled(true); // it may have closed while it was locked
    // May find the time already over and set _isFinished, so the timer's visibility is decided
    // after it. The groups have to be built by now, as it may lock and disable them.
    UpdateTimer(event.GetLeftTime());
    _generalTimer->SetActive(!_isFinished);
    UpdateTokens();
    Turn();
}

// A group takes two decors, so the count is rounded up: 5 decors give (5 + 1) / 2 = 3 groups,
// loaded from the indices 0, 2 and 4. Groups of an earlier showing are kept and loaded again;
// surplus ones are destroyed from the end.
void BattlePassDecorEventWindow::BuildGroups() {
    const auto count = static_cast<std::size_t>(Event().DecorsCount() + 1) / 2;
    while (_groups.size() > count) {
        _groups.back()->Owner().Destroy();
        _groups.pop_back();
    }
    while (_groups.size() < count)
        _groups.emplace_back(_groupTemplate->Instantiate<BattlePassDecorEventDropItemsGroup>(_itemsPlace.TryGet()));
    for (std::size_t i = 0; i < count; ++i) _groups[i]->Load(static_cast<int>(2 * i), *this);
}

// Runs before the window is shown and again when the screen turns. The list gets its direction
// first, since centring and scroll position are measured from it.
void BattlePassDecorEventWindow::Turn() {
    const bool isVertical = Screen::IsPortrait();
    ScrollTrack::Turn(*_scrollRect, *_itemsPlace, isVertical);
    _prizeItem->HideHelpPanel();
    const auto& pass = Player::Get().BattlePasses->Short;
    const auto art = pass ? pass->ArtBundleFactory() : nullptr;
    // Without a short pass, its art bundle or the sprite, the background keeps the picture and
    // shape it has.
    const auto picture = art ? art->Find<Sprite>(isVertical ? "bpWindowFullBg" : "bpWindowFullBgWide") : nullptr;
    if (picture) {
        _fullBg->SetSprite(picture);
        _fullBgShape->SetAspect(picture->Size().x / picture->Size().y);
    }
    ShowArt(isVertical);
    CenterTrack(isVertical);
    ScrollTrack::SetPosition(*_scrollRect, FirstToBuy());
}

/// What does not fill a wide screen stands in its middle.
void BattlePassDecorEventWindow::CenterTrack(bool isVertical) {
    auto& track = _itemsPlace->Owner().Get<Ui::TurningLayout>();
    // The old padding goes first and the layout runs at once, so that the width measured below is
    // that of the list alone in its present direction.
    track.SetPadding({});
    if (isVertical) return;
    Loop::RunLayout();
    // A viewport of 1200 and a list of 900 leave 300, so the left padding is 150; a list of 1500
    // leaves -300, which max turns into 0.
    const float free = _scrollRect->Viewport().Size().x - _itemsPlace->Size().x;
    track.SetPadding({.left = std::max(0.0f, free / 2)});
}

void BattlePassDecorEventWindow::ShowArt(bool isVertical) {
    // Pieces of the former orientation are destroyed before new ones are made, or they would pile
    // up with each turn.
    for (const auto& decor : std::exchange(_decors, {}))
        if (decor) decor->Destroy();
    for (const ArtPiece& piece : _artPieces) {
        if (piece.onlyWide && isVertical) continue;
        // A piece that turns is looked up for the present orientation, the others by number alone;
        // if the event has none, the place stays empty.
        const auto made = piece.turns ? Event().GetDecor(piece.number, isVertical) : Event().GetDecor(piece.number);
        if (made) _decors.emplace_back(made->Instantiate(piece.place.TryGet()));
    }
    if (!_groups.empty()) _groups.front()->ShowArt(isVertical);
}

float BattlePassDecorEventWindow::FirstToBuy() const {
    constexpr float FREE = 20;
    const auto found = std::ranges::find_if(_groups, [](const auto& group) { return !group->HasUnclaimeDecor(); });
    // If the search finds nothing, the first group is the target. With no groups at all, begin()
    // equals end(), and the present position is returned instead of reading past the list.
    const auto& group = found == _groups.end() ? _groups.begin() : found;
    if (group == _groups.end()) return ScrollTrack::Position(*_scrollRect);
    Loop::RunLayout();
    return ScrollTrack::TargetFor(*_scrollRect, (*group)->Owner().GetRect(), FREE);
}

void BattlePassDecorEventWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_closeButton, Bind(this, &BattlePassDecorEventWindow::OnCloseClick));
    ListenTo(*_infoButton, [](BaseButton&) { BattlePassDecorEventInfoOverlay::Open(); });
    ListenTo(*_currencyButton, [](BaseButton&) { OpenBattlePassDecorMultiplierBuyWindow(false); });
    ListenTo(*_previewButton, Bind(this, [this](BaseButton&) { OnDecorsBtnClick(); }));
    ListenTo(Gestures::WentDown(), Bind(this, [this](const Finger&) { _prizeItem->HideHelpPanel(); }));
    // The label shows the fake token count, so it has to follow OnFakeChanged.
    ListenTo(Player::Get().Money->OnFakeChanged, Bind(this, &BattlePassDecorEventWindow::UpdateTokens));
    ListenTo(Event().OnUpdate, Bind(this, &BattlePassDecorEventWindow::UpdateTimer));
}

// --- When it stands

/// The chest of a full third opens by itself.
void BattlePassDecorEventWindow::OnCompleteShowing() {
    constexpr Ui::DebugInfo INFO = "BattlePassDecorEventWindow:MoveToFirstUnTakenItem";
    _scrolling.Kill();
    // A position saved before a preview goes before FirstToBuy; 0 is a valid saved position, hence
    // the test for >= 0.
    _scrolling = ScrollTrack::ScrollTo(*_scrollRect, INFO, _scrollLastPos >= 0 ? _scrollLastPos : FirstToBuy());
    // Locked before TryGetChest, so that even a callback that comes at once has the lock to undo.
    // If _isFinished was set in the meantime, SetLocked(false) leaves the window locked.
    SetLocked(true);
    _prizeItem->TryGetChest(Bind(this, [this](bool eventFinished) {
        SetLocked(false);
        if (eventFinished) Close();
    }));
    Window::OnCompleteShowing();
}

void BattlePassDecorEventWindow::OnLateFrame() {
    // The overlap is measured anew each time, because the list can be moved by a finger, a tween
    // or a new layout.
    for (const auto& group : _groups)
        group->SetSeen(ScrollTrack::Overlap(group->Owner().GetRect(), _scrollRect->Viewport()));
}

void BattlePassDecorEventWindow::SetLocked(bool isLocked) {
    // A finished event overrules the argument, so SetLocked(false) then locks as well. The close
    // button is not among those locked below, which leaves the player a way out.
    isLocked |= _isFinished;
    for (BaseButton* button : {_infoButton.TryGet(), _previewButton.TryGet()})
        isLocked ? button->Lock() : button->Unlock();
    for (const auto& group : _groups) group->SetLocked(isLocked);
}

void BattlePassDecorEventWindow::UpdateTimer(int secondsLeft) {
    // The exchange lets the end be handled once: 1 second left changes nothing, the first call
    // with 0 locks the window and disables the groups, and later calls skip this until
    // PrepareForAnimation resets the flag.
    if (secondsLeft < 1 && !std::exchange(_isFinished, true)) {
        SetLocked(true);
        for (const auto& group : _groups) group->SetDisabledIfTimeEnd();
    }
    // Read again at each update, so the badge follows a multiplier that changes while the window
    // is open; at 1 it is hidden.
    const int multiplier = Event().Multiplier();
    _multiplierBadge->SetActive(multiplier > 1);
    _multiplier->SetText("x" + std::to_string(multiplier));
    // The text is made again only when the time differs from the last one shown; negative times
    // are written as zero.
    if (std::exchange(_lastShownTime, secondsLeft) != secondsLeft)
        _generalTimerLabel->SetText(SecondsToTimeString(std::max(secondsLeft, 0)));
}

void BattlePassDecorEventWindow::UpdateTokens() {
    _tokensCount->SetText(std::to_string(Player::Get().Money->GetFakeBPTokenCount()));
}

// --- Ways to the rooms

void BattlePassDecorEventWindow::LeaveFor(const std::vector<const DecorSkinLibItem*>& skins, Base::Action<> go) {
    // Interaction and scrolling stay off during the fetch, so no second trip can be started from
    // here while one is pending.
    LockWin();
    FetchBundles(BundlesOf(skins), Bind(this, [this, go](bool isSuccess) {
                     // The window may have begun to close during the fetch; the trip is then
                     // dropped and nothing is unlocked.
                     if (State() == WindowState::Closing || State() == WindowState::Closed) return;
                     UnlockWin();
                     // After a failed fetch, or if the event ended meanwhile, the player stays in
                     // this window.
                     if (!isSuccess || _isFinished) return;
                     if (auto* hud = GameUIController::TryGet()) hud->SwitchToEmpty();
                     // Saved before Close, while the track can still be measured, for
                     // PrepareForAnimation to pick up. The trip itself starts after Close has been
                     // called.
                     Event().BeforePreviewScrollPosition = ScrollTrack::Position(*_scrollRect);
                     Close();
                     go();
                 }));
}

void BattlePassDecorEventWindow::TakeItem(const DecorSkinLibItem& skin, const Price& price) {
    // Shared with the function below, which runs when the bundles have come and TakeItem has long
    // returned.
    const auto decor = std::make_shared<const BPEventDecor>(BPEventDecor{&skin, price});
    LeaveFor({&skin}, [decor] { IShowroom::Get().OfferDecor(decor); });
}

void BattlePassDecorEventWindow::OnDecorItemClick(const DecorSkinLibItem& skin) {
    PreviewDecors({&skin}, 0, Locale("battlepassEvent.onePreviewItemLabel"));
}

void BattlePassDecorEventWindow::OnDecorsBtnClick() {
    std::vector<const DecorSkinLibItem*> skins;
    for (const int id : Event().DecorsIds())
        if (const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(id)) skins.push_back(skin);
    // Owned skins move to the front and both parts keep their order: 1, 2, 3, 4 with 2 and 4 owned
    // becomes 2, 4, 1, 3. Ids without a library item were left out above.
    std::ranges::stable_partition(skins, &DecorSkinLibItem::IsOwned);
    if (!skins.empty())
        PreviewDecors(std::move(skins), Event().CentralDecor(), Locale("battlepassEvent.allPreviewItemsLabel"));
}

void BattlePassDecorEventWindow::PreviewDecors(std::vector<const DecorSkinLibItem*> skins, int centerDecorId,
                                               const std::string& title) {
    // The type needs its Game:: here, because inside the class the plain name means this method.
    const auto decors = std::make_shared<const Game::PreviewDecors>(
        Game::PreviewDecors{.decors = skins, .centerDecorId = centerDecorId, .title = title});
    LeaveFor(skins, [decors] { IShowroom::Get().PreviewDecors(decors, nullptr); });
}

// --- Its end

/// While it goes, no battle pass opens by itself.
void BattlePassDecorEventWindow::OnCloseTriggered() {
    // Set before the base starts the closing, and taken back in OnWindowClosed. The HUD may be
    // absent, so both places ask for it with TryGet.
    if (auto* hud = GameUIController::TryGet()) hud->Chain().forbidsPasses = true;
    Window::OnCloseTriggered();
}

// The callback comes last, when the tweens are stopped, the groups cleared and passes allowed
// again, so whatever it opens meets a finished window.
void BattlePassDecorEventWindow::OnWindowClosed(const Base::Action<>& onClose) {
    Event().ShowedMainWindow = true;
    _scrolling.Kill();
    _lesson.Kill();
    for (const auto& group : _groups) group->ClearItems();
    if (auto* hud = GameUIController::TryGet()) hud->Chain().forbidsPasses = false;
    onClose();
}

void BattlePassDecorEventWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _oneFinger = {};
}

// --- Lessons

void BattlePassDecorEventWindow::LockWin() {
    // Unlike SetLocked, this stops interaction with the window as a whole and the scrolling too.
    // It keeps no count, so one UnlockWin undoes several calls.
    LockInteraction();
    _scrollRect->SetEnabled(false);
}

void BattlePassDecorEventWindow::UnlockWin() {
    AllowInteraction();
    _scrollRect->SetEnabled(true);
}

void BattlePassDecorEventWindow::MoveScroll(Base::Action<> onDone) {
    constexpr float TIME = 0.8f, BACK = 1.2f;
    const float end = ScrollTrack::End(*_scrollRect);
    // A lesson that is still scrolling is stopped first, or two sequences would pull at the same
    // list.
    _lesson.Kill();
    _lesson = Sequence::Create();
    const auto scroll = [&](Ui::DebugInfo info, float to) {
        return ScrollTrack::ScrollTo(*_scrollRect, info, to, TIME).SetEase(EEase::Linear);
    };
    _lesson.Insert(0, scroll("BattlePassDecorEventWindowContent:MoveScrollForTutorial1", end));
    // Goes to the opposite end: with an end of 0 the way back leads to 1. The first scroll takes 0
    // to 0.8 s, the list rests until 1.2 s, and the return ends at 2.0 s, when onDone is called.
    _lesson.Insert(BACK, scroll("BattlePassDecorEventWindowContent:MoveScrollForTutorial2", 1 - end));
    _lesson.OnComplete(std::move(onDone));
}

} // namespace Quillmont::Game
