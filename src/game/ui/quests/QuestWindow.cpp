/*
 * Shows the current chapter as a row of ranges, a present with its progress and a sheet of cards
 * for the quests that can be started, and leads a clicked card through to payment. A click goes
 * through OnItemClick, StartQuest and HandOver; then the window closes, or LiveReload brings new
 * cards. _completedRangeId ties this together: RememberRange sets it before the payment, the row
 * goes on showing that range as current, and ShowNewRange uses it up to play the change. The
 * chapter's present comes after that. Interaction is locked while these steps run.
 */
#include "game/ui/quests/QuestWindow.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "game/player/Player.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/services/ads/GameAdsController.h"
#include "game/shell/ITestMachine.h"
#include "game/ui/GameUIController.h"
#include "game/ui/quests/QuestStart.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/layout/SafeArea.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

namespace {

/// What it takes of the place's picture is given back below: whoever is at home there stands clear of the buttons.
float Notch() { return -SafeArea::GetNotchOffset(SafeArea::ESide::Top); }

} // namespace

DECLARE_COMPONENT(QuestWindow, Ui::Window) {
    type.Field("rangeTemplate", &QuestWindow::_rangeTemplate)
        .Field("questTemplate", &QuestWindow::_questTemplate)
        .Field("rangesScroll", &QuestWindow::_rangesScroll)
        .Field("ranges", &QuestWindow::_ranges)
        .Field("quests", &QuestWindow::_quests)
        .Field("questsGroup", &QuestWindow::_questsGroup)
        .Field("view", &QuestWindow::_view)
        .Field("chapterImage", &QuestWindow::_chapterImage)
        .Field("host", &QuestWindow::_host)
        .Field("advItem", &QuestWindow::_advItem)
        .Field("questsScroll", &QuestWindow::_questsScroll)
        .Field("sheet", &QuestWindow::_sheet)
        .Field("prizeProgressbar", &QuestWindow::_prizeProgressbar)
        .Field("prizeLabel", &QuestWindow::_prizeLabel)
        .Field("prizeButton", &QuestWindow::_prizeButton)
        .Field("prizeCheck", &QuestWindow::_prizeCheck)
        .Field("prizeEffect", &QuestWindow::_prizeEffect)
        .Field("prizeBubble", &QuestWindow::_prizeBubble)
        .Field("softCurrencyPanel", &QuestWindow::_softCurrencyPanel)
        .Field("flyAnimationHelper", &QuestWindow::_flyAnimationHelper);
}

// Asked for anew each time, so a player must exist whenever the window does something.
QuestController& QuestWindow::Quests() { return *Player::Get().Quests; }

void QuestWindow::OnAwake() {
    Window::OnAwake();
    SetFullScreen(true);
    SetClosedByHiderClick(false);
    _screenChanged = Screen::Changed().Subscribe(Bind(this, [this] {
        _questsScroll->Content()->SetAnchoredPosition({}); // it was pushed along the other axis
        Arrange();
    }));
    TakeAlong(*_softCurrencyPanel);
    _softCurrencyPanel->AddClickListener(Bind(this, [](BaseButton&) {
        GameUIController::Get().ShowMetaTutorialOverlay(true, "QuestWindow:OnSoftPanelClick");
    }));
}

// --- What it shows

void QuestWindow::Load(Action<> onClose) {
    BecomeCurrent();
    _onClose = std::move(onClose);
    Quests().SetHasQuestsToRemind(false);
    // Filling comes first, because Arrange counts the cards and the film card to find the size of
    // the sheet.
    Fill();
    Arrange();
}

void QuestWindow::SetScrollOn(bool isOn) {
    _questsScroll->SetEnabled(isOn);
    _rangesScroll->SetEnabled(isOn);
}

/// The sheet is as high as its cards need it, or as wide on a wide screen; what remains belongs to the place.
void QuestWindow::Arrange() {
    constexpr float ROW = 458, COLUMN = 480, HEAD = 390, EDGES = 56;
    const bool isUpright = Screen::IsPortrait();
    const Vec2 canvas = Owner().GetRect().Size();
    // The film card takes a cell like any quest. Rows are rounded up: 4 cards make 2 rows of 2
    // when upright, and on a wide screen 2 rows in 3 columns.
    const std::size_t cards = _questItems.size() + (_advDrop ? 1 : 0), columns = !isUpright && cards > 2 ? 3 : 2;
    const auto rows = static_cast<float>((cards + columns - 1) / columns);
    _quests->SetColumns(static_cast<int>(columns));
    // Set before SetSheetTop, which reads it. Three columns leave canvas.x - 3 * 480 - 2 * 56 to
    // the place.
    _sheetLeft = isUpright ? 0 : canvas.x - static_cast<float>(columns) * COLUMN - 2 * EDGES;
    // On a canvas 2400 high, 2 rows leave 2400 - 390 - 916 - 56 = 1038 above the sheet. More rows
    // push its top up, but not past the highest place allowed. On a wide screen only half of the
    // free height is taken.
    const float highest = (isUpright ? 575 : 150) + Notch(), free = canvas.y - HEAD - rows * ROW - EDGES;
    SetSheetTop(std::max(highest, isUpright ? free : free / 2));
}

/// Cards have come or gone before the player's eyes.
void QuestWindow::ArrangeSlowly() {
    // Arrange jumps to the goal, which is read off and taken back at once; the tween then goes
    // there from the old top. Only the top moves slowly: a change of columns on a wide screen
    // shows immediately.
    constexpr float TIME = 0.3f;
    const float before = _sheetTop;
    Arrange();
    const float after = _sheetTop;
    SetSheetTop(before);
    // An earlier motion may still be under way, and two of them would both set the top.
    _sheetMotion.Kill();
    _sheetMotion = Tweens::Property<&QuestWindow::SheetTop, &QuestWindow::SetSheetTop>(*this, after, TIME);
}

// The tween calls this for each of its steps, so everything that depends on the top is worked out
// anew here: the sheet, the picture and who stands in it.
void QuestWindow::SetSheetTop(float top) {
    constexpr float BENEATH = 80, TALLEST = 600, SMALLER = 440, COUNTERS = 170, ASIDE = 270;
    const Vec2 canvas = Owner().GetRect().Size();
    const bool isUpright = Screen::IsPortrait();
    // The picture reaches 80 further than the sheet's edge and goes on behind it.
    const Vec2 seen = isUpright ? Vec2{canvas.x, top + BENEATH} : Vec2{_sheetLeft + BENEATH, canvas.y};
    _sheetTop = top;
    _sheet->SetOffsetMin({_sheetLeft, 0});
    _sheet->SetOffsetMax({0, -top});
    // The width is given as the difference to the canvas, and the picture moves by half of that to
    // keep to the left edge. With 928 seen of 2400 that is -1472 and -736.
    _view->SetSizeDelta({seen.x - canvas.x, seen.y});
    _view->SetAnchoredPosition({(seen.x - canvas.x) / 2, 0});
    // At the highest top, 575 + Notch(), this leaves 575 + 80 - 170 = 485, whatever the notch.
    // From a top of 690 + Notch() on it stays at 600.
    const float side = isUpright ? std::min(TALLEST, seen.y - COUNTERS - Notch()) : SMALLER;
    UiRect& host = _host->Owner().GetRect();
    host.SetSize({side, side});
    host.SetAnchoredPosition({isUpright ? ASIDE : seen.x / 2 - ASIDE, 0}); // beside the door
}

void QuestWindow::Fill() {
    const QuestChapterLibItem* chapter = Quests().CurrentChapter();
    if (!chapter) return;
    // Settled before anything is filled, since both the ranges and the prize go by this id.
    const QuestRangeLibItem* range = _completedRangeId ? QuestRangeLibrary::Get().GetItem(*_completedRangeId) : nullptr;
    if (!range || !Quests().HasCompletedRange(*range)) _completedRangeId.reset(); // its last quest came to nothing
    Dummy().title->SetText(chapter->title);
    FillPicture();
    FillRanges();
    FillPrize();
    FillAd();
    FillCards("Load");
}

/// The place, and who is at home there.
void QuestWindow::FillPicture() {
    const QuestChapterLibItem& chapter = *Quests().CurrentChapter();
    const LocationLibItem* location = LocationLibrary::Get().GetItem(chapter.location);
    const NpcLibItem* npc = location ? location->Npc() : nullptr;
    LoadImage(chapter.AssetBundle(), "chapter_quest_bg", *_chapterImage);
    LoadImage(npc ? npc->BaseAssetBundle() : nullptr, "navigation_character_complete", *_host);
}

void QuestWindow::LoadImage(const Core::BundleLibItem* bundle, const char* name, Image& image) {
    const auto show = [&image](std::shared_ptr<const Sprite> picture) {
        if (!picture) return;
        image.SetSprite(std::move(picture));
        image.Owner().SetActive(true);
    };
    // Bound to the image and not to the window, as the image is all that the callback touches.
    LoadBundlePicture(bundle, name, Bind(&image, show));
}

void QuestWindow::FillRanges() {
    using enum RangeItem::EType;
    for (const auto& item : _rangeItems)
        if (item) item->Owner().Destroy();
    _rangeItems.clear();
    // A range just finished is still marked as the current one, so that ShowNewRange can play the
    // change before the player's eyes.
    const int currentId = _completedRangeId         ? *_completedRangeId
                          : Quests().CurrentRange() ? Quests().CurrentRange()->id
                                                    : 0;
    std::vector<const QuestRangeLibItem*> ranges;
    // Ids that the library does not know drop out here, before the gaps are counted.
    for (const int id : Quests().CurrentChapter()->Ranges())
        if (const QuestRangeLibItem* range = QuestRangeLibrary::Get().GetItem(id)) ranges.push_back(range);
    constexpr float LENGTH = 740, SHORTEST = 40, LONGEST = 250, UNDER_DISCS = 40;
    // A single range is treated like two, or the next line would divide by zero.
    const float gaps = static_cast<float>(std::max<std::size_t>(ranges.size(), 2) - 1);
    // 4 ranges get (740 - 96 * 3) / 3, about 151. For 2 it would be 644, which is held at 250, and
    // for 8 about 10, which is raised to 40.
    const float gap = std::clamp((LENGTH - 96 * gaps) / gaps, SHORTEST, LONGEST);
    _ranges->SetSpacing(gap);
    for (const QuestRangeLibItem* range : ranges) {
        auto& item = _rangeTemplate->Instantiate<RangeItem>(&_ranges->GetTransform());
        // Current is asked first: a remembered range is completed already and would otherwise be
        // shown as such.
        item.Load(*range,
                  range->id == currentId               ? Current
                  : Quests().HasCompletedRange(*range) ? Completed
                                                       : Inactive,
                  range == ranges.back() ? 0 : gap + UNDER_DISCS);
        _rangeItems.emplace_back(item);
    }
}

/// The one before it stands at the left edge, if there are more than fit.
void QuestWindow::ScrollToCurrentRange() {
    const auto isCurrent = [](const auto& item) { return item->Stage() == RangeItem::EType::Current; };
    const auto current = std::ranges::find_if(_rangeItems, isCurrent);
    if (current == _rangeItems.end()) return;
    // The items may have only just been made. Without a layout pass, their places and the width of
    // the row could not be relied on below.
    Loop::RunLayout();
    const UiRect& row = _ranges->Owner().GetRect();
    // The row is placed by its middle, so it can move either way by half of what does not fit.
    const float hidden = std::max(0.0f, row.Size().x - _rangesScroll->Viewport().Size().x) / 2;
    const UiRect& first = (current == _rangeItems.begin() ? *current : *std::prev(current))->Owner().GetRect();
    const float left = first.LocalPosition().x + row.Size().x / 2 - first.Size().x / 2;
    // A row of 1000 in a view of 740 hides 130 on each side. If the chosen item begins at 152, the
    // row moves to 130 - 152 = -22. One that begins at 280 would need -150 and stops at -130,
    // where the row's right end meets the edge.
    _ranges->Owner().GetRect().SetAnchoredPosition({std::max(hidden - left, -hidden), row.AnchoredPosition().y});
}

void QuestWindow::FillPrize() {
    const QuestChapterLibItem& chapter = *Quests().CurrentChapter();
    const bool isTaken = Quests().GotPresentForCurrentChapter();
    _prizeBubble->ToggleState(false);
    _prizeProgressbar->Owner().SetActive(!isTaken);
    _prizeCheck->SetActive(isTaken);
    // Once the present is taken there is only the tick to show, with no progress and no bubble to
    // open.
    if (isTaken) return _prizeButton->Lock();
    _prizeButton->Unlock();
    // The range under way is left out, so its finished quests do not show in the bar yet.
    // ShowNewRange adds them when the range is done.
    SetShown(
        Progress(_completedRangeId ? QuestRangeLibrary::Get().GetItem(*_completedRangeId) : Quests().CurrentRange()));
    if (const Drops* drops = chapter.Drops())
        _prizeBubble->Setup(*drops, {.title = LocaleLibrary::Text("windows.quest.prizeTitle"), .dropsPerRow = 3});
    else Core::Debug::LogErrorFormat("В главе с id {0} не указан дроп", chapter.id);
}

void QuestWindow::FillAd() {
    const GameAdsController* ads = Player::Get().Ads;
    const bool isOffered = ads && ads->CanShowAdsNow(EAdsPlace::Quest_window).IsAvailable();
    // Kept because Arrange counts it as a card and OnWatchClick gives it out. An offer without
    // drops leaves the card hidden.
    _advDrop = isOffered ? ads->GetDrops(EAdsPlace::Quest_window) : std::nullopt;
    if (_advDrop) _advItem->Load(*_advDrop);
    _advItem->Owner().SetActive(_advDrop.has_value());
}

void QuestWindow::FillCards(std::string_view from) {
    Core::Debug::LogFormat("QuestWindow:LoadQuestsList (from:{0})", from);
    for (const auto& item : _questItems) {
        if (!item) continue;
        Core::Debug::LogFormat("QuestWindow: rem item click listener (1) (item={0})", item->DbgString());
        item->Owner().Destroy();
    }
    _questItems.clear();
    // When a range has just been finished this is already the next one, while the row of discs
    // still marks the old one.
    const QuestRangeLibItem* range = Quests().CurrentRange();
    if (!range) return;
    for (const int id : Quests().GetActiveQuestsInRange(*range)) {
        const QuestLibItem* quest = QuestLibrary::Get().GetItem(id);
        if (!quest) continue;
        auto& item = _questTemplate->Instantiate<QuestItem>(&_quests->GetTransform());
        item.Load(*quest);
        Core::Debug::LogFormat("QuestWindow: add item click listener (1) (item={0})", item.DbgString());
        item.OnButtonClick.Add(Bind(this, &QuestWindow::OnItemClick));
        _questItems.emplace_back(item);
    }
    // New cards are added behind the film card, so it has to be sent to the end again.
    _advItem->GetTransform().SetAsLast();
}

/// After a quest that nobody plays: what has opened comes in at once.
void QuestWindow::LiveReload() {
    // The new cards would otherwise stand in their places for a moment before they slide in.
    if (_completedRangeId) SetQuestsVisible(false);
    FillCards("LiveReload");
    ArrangeSlowly();
    const Action<> onDone = Bind(this, [this] { GiveChapterPrize([] { ITestMachine::Get().TryBuyQuest(); }); });
    // The wait gives the grid time to place the new cards, because SlideCardsIn takes their places
    // as its goals.
    Core::Juggler::InvokeAfterWaitFrame(*this, Bind(this, [this, onDone] { ShowNewRange(onDone); }), 1);
}

QuestItem* QuestWindow::FindQuestItem(int questId) const {
    for (const auto& item : _questItems)
        if (item && item->CurrentQuest().id == questId) return item.TryGet();
    return nullptr;
}

/// Of the chapter, without what was done in a range that still counts as open.
float QuestWindow::Progress(const QuestRangeLibItem* ignored) const {
    // If 6 of 10 quests are done, 2 of them in the ignored range, the answer is 4 / 10; with
    // nothing ignored it is 6 / 10. A chapter without quests gives 0.
    const int all = Quests().CurrentChapterTotalQuestCount();
    int done = Quests().CurrentChapterCompletedQuestCount();
    if (ignored)
        done -= static_cast<int>(std::ranges::count_if(
            ignored->quests, [](const auto& quest) { return Quests().IsQuestComplete(quest.questId); }));
    return all > 0 ? static_cast<float>(done) / static_cast<float>(all) : 0;
}

void QuestWindow::SetShown(float progress) {
    _shownProgress = progress;
    _prizeProgressbar->UpdateProgress(progress);
    // Cut, not rounded: 2 of 3 shows as 66%. The small extra keeps a float that lies a hair below
    // 57 from showing as 56.
    _prizeLabel->SetText(std::to_string(static_cast<int>(progress * 100 + 0.001f)) + "%");
}

// Runs through SetShown, so the bar and the number move together.
Tween QuestWindow::ShowProgress(float progress, float seconds) {
    return Tweens::Property<&QuestWindow::Shown, &QuestWindow::SetShown>(*this, progress, seconds)
        .SetEase(EEase::Linear);
}

// --- Coming and going

void QuestWindow::AttachListeners() {
    Window::AttachListeners();
    // Only the fixed buttons are bound here. Each quest card is bound when FillCards makes it.
    ListenTo(*_prizeButton, Bind(this, &QuestWindow::TogglePrize));
    ListenTo(_advItem->WatchBtn(), Bind(this, &QuestWindow::OnWatchClick));
}

void QuestWindow::AnimateShow(Action<> onDone) {
    // With a new range to come, the cards wait unseen until SlideCardsIn has moved them away.
    if (_completedRangeId) SetQuestsVisible(false);
    LockInteraction();
    ScrollToCurrentRange();
    Window::AnimateShow(Bind(this, [this, onDone] {
        AllowInteraction();
        onDone(); // what follows can be interrupted by closing
        // The prize waits for the new range to finish: both keep their animation in _sequence, and
        // the second would take the place of the first.
        ShowNewRange(Bind(this, [this] { GiveChapterPrize([] { ITestMachine::Get().TryBuyQuest(); }); }));
    }));
}

void QuestWindow::Close() {
    if (State() == WindowState::Closing) Core::Debug::LogWarning("Trying to close QuestWindow multiple times!");
    // Taken out before it is called, so a second Close has nothing left to report.
    const Action<> onClose = std::exchange(_onClose, nullptr);
    Window::Close();
    onClose();
    // Comes last, after the window has begun to close and its opener knows: a quest paid in
    // HandOver that has to be played starts here.
    Player::Get().ExecuteLastQuestProcess();
}

void QuestWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    // Dropped without a call, so only Close reports the end.
    _onClose = nullptr;
    _sequence.Kill();
    _sheetMotion.Kill();
    // The killed sequences may have stopped halfway, with the grid off, the cards hidden or the
    // effect on. These lines put all that back.
    _quests->SetEnabled(true);
    SetQuestsVisible(true);
    _prizeEffect->SetActive(false);
    _prizeBubble->Clear();
}

// --- Playing a quest

void QuestWindow::OnItemClick(QuestItem& item) {
    // A second click does nothing until Prepare has answered the first.
    if (Locked()) return;
    Core::Debug::LogFormat("QuestWindow:OnItemClick (questId={0})", item.CurrentQuest().id);
    Core::Debug::Log("QuestWindow:LockInteraction");
    LockInteraction();
    // The card may be gone by the time loading ends, so it is held by a Ref and tested. The lock
    // is given back first, and StartQuest takes its own.
    const auto onReady = [this, card = Ref<QuestItem>(item)](bool isReady) {
        Core::Debug::Log("QuestWindow:AllowInteraction");
        AllowInteraction();
        if (isReady && card) StartQuest(*card);
    };
    QuestStart::Prepare(item.CurrentQuest(), "QuestWindow:StartQuest", Bind(this, onReady));
}

/// Coins fly to the card, and it gets its tick.
void QuestWindow::StartQuest(QuestItem& item) {
    LockInteraction();
    const Ref<QuestItem> card = item;
    const QuestLibItem& quest = item.CurrentQuest();
    // Nothing is paid before this runs, after the flight and the tick. The range is remembered
    // before the payment, because afterwards the quest may count as complete and could no longer
    // be found open.
    const Action<> onDone = Bind(this, [this, &quest] {
        AllowInteraction();
        RememberRange(quest);
        HandOver(quest);
    });
    const auto onFlown = [card, onDone] {
        // If the card has gone in the meantime, the quest is still paid for, just without its
        // tick.
        if (card) card->AnimateStart(onDone);
        else onDone();
    };
    _softCurrencyPanel->ShowLeaving(quest.Price().GetSoft());
    _sequence =
        _flyAnimationHelper->AnimateFlyingMoney({.container = GetTransform(),
                                                 .start = static_cast<UiRect&>(_softCurrencyPanel->HUDReceiver()),
                                                 .end = item.PriceIcon(),
                                                 .time = 0.7f,
                                                 .delay = 0.07f,
                                                 .scaleTarget = {},
                                                 .onDone = Bind(this, onFlown)});
}

/// The last quest of a range: when the player is back, the next range opens.
void QuestWindow::RememberRange(const QuestLibItem& quest) {
    const QuestRangeLibItem* range = Quests().CurrentRange();
    if (!range || Quests().IsQuestGonnaCompleteChapter(quest)) return;
    const auto isOpen = [](const auto& quest) { return !Quests().IsQuestComplete(quest.questId); };
    // With 3 of 4 quests complete, the one still open is the quest now being started, so the range
    // ends with it.
    if (std::ranges::count_if(range->quests, isOpen) == 1) _completedRangeId = range->id;
}

void QuestWindow::HandOver(const QuestLibItem& quest) {
    const QuestStart::EResult result = QuestStart::Pay(quest);
    if (result == QuestStart::EResult::Refused) {
        // Nothing was paid, so the range is not finished and no change may be played for it.
        _completedRangeId.reset();
        Close();
        return Player::Get().Price->ShowCantPayPrice(quest.Price());
    }
    if (result == QuestStart::EResult::Paid) {
        // A quest that has to be played gets an empty screen and begins in Close. One that is done
        // at once keeps the window open as long as there is an active chapter to go on with.
        if (!QuestStart::TryComplete(quest)) GameUIController::Get().SwitchToEmpty();
        else if (Quests().HasActiveQuestChapter()) return LiveReload();
    }
    Close();
}

// --- What has opened, and the present

void QuestWindow::ShowNewRange(Action<> onDone) {
    constexpr float PROGRESS_TIME = 0.25f;
    // Taking the id also clears it, so the change is played once. Without an id the caller goes on
    // at once.
    if (!std::exchange(_completedRangeId, std::nullopt)) return onDone();
    LockInteraction();
    _quests->SetEnabled(false); // cards move freely
    _sequence = Sequence::Create();
    const auto isCurrent = [](const auto& item) { return item->Stage() == RangeItem::EType::Current; };
    const auto finished = std::ranges::find_if(_rangeItems, isCurrent);
    if (finished != _rangeItems.end()) {
        (*finished)->TransitionTo(RangeItem::EType::Completed);
        if (std::next(finished) != _rangeItems.end()) (*std::next(finished))->TransitionTo(RangeItem::EType::Current);
    }
    // The bar and the present start at the moment the last card stands still.
    const float time = SlideCardsIn(_sequence);
    _sequence.Insert(time, ShowProgress(Progress(nullptr), PROGRESS_TIME));
    WobblePresent(_sequence, time);
    _sequence.OnComplete(Bind(this, [this, onDone] {
        // Switched on again only when the cards are back at the places that the grid had given
        // them.
        _quests->SetEnabled(true);
        AllowInteraction();
        onDone();
    }));
}

/// One after the other, each a little too far; answers when all of them stand.
float QuestWindow::SlideCardsIn(Sequence& sequence) {
    constexpr DebugInfo INFO = "QuestWindow::SlideCardsIn";
    constexpr float START = 0.25f, DELAY = 0.08f, TIME = 0.35f, BACK_TIME = 0.15f, BEYOND = 40;
    const Vec2 canvas = Owner().GetRect().Size();
    // The cards come along this direction: from below when upright, from the right on a wide
    // screen. They start a whole canvas back and first go 40 beyond their place.
    const Vec2 way = Screen::IsPortrait() ? Vec2{0, 1} : Vec2{-1, 0};
    float time = START;
    for (const auto& item : _questItems) {
        UiRect& card = item->Owner().GetRect();
        const Vec2 place = card.AnchoredPosition();
        card.SetAnchoredPosition({place.x - way.x * canvas.x, place.y - way.y * canvas.y});
        sequence.Insert(time, DOAnchorPosDbg(card, INFO, place + way * BEYOND, TIME));
        sequence.Insert(time + TIME, DOAnchorPosDbg(card, INFO, place, BACK_TIME));
        time += DELAY;
    }
    // Shown only now, when every card has been moved away from its place.
    SetQuestsVisible(true);
    // Three cards start at 0.25, 0.33 and 0.41 s, and the last one stands at 0.41 + 0.35 + 0.15 =
    // 0.91 s. The loop has added one delay too many, which is taken off here.
    return time - DELAY + TIME + BACK_TIME;
}

void QuestWindow::WobblePresent(Sequence& sequence, float time) {
    constexpr DebugInfo INFO = "QuestWindow::WobblePresent";
    struct Step {
        float value, seconds;
    };
    constexpr Step ANGLES[] = {{3, 0.25f}, {-5.85f, 0.53f}, {0.27f, 0.28f}, {0, 0.27f}};
    constexpr Step SCALES[] = {{1.07f, 0.25f}, {1.2f, 0.59f}, {0.93f, 0.17f}, {1, 0.32f}};
    const auto shine = [this](bool isOn) { return Bind(this, [this, isOn] { _prizeEffect->SetActive(isOn); }); };
    sequence.InsertCallback(time, shine(true));
    float at = time;
    // Each step begins where the one before it ends. Both tables last 1.33 s and end at angle 0
    // and scale 1, so turning and growing stop together.
    for (const auto& [angle, seconds] : ANGLES) {
        sequence.Insert(at, DOLocalRotateDbg(Present(), INFO, {0, 0, angle}, seconds));
        at += seconds;
    }
    at = time;
    for (const auto& [scale, seconds] : SCALES) {
        sequence.Insert(at, DOScaleDbg(Present(), INFO, scale, seconds));
        at += seconds;
    }
    sequence.InsertCallback(at, shine(false));
}

/// The present opens when one quest is left.
void QuestWindow::GiveChapterPrize(Action<> onDone) {
    constexpr DebugInfo INFO = "QuestWindow::GiveChapterPrize";
    constexpr float BAR_TIME = 0.3f, CHECK_TIME = 0.2f;
    const Action<Action<>> show = Quests().TryGiveChapterRewards();
    if (!show) return onDone();
    LockInteraction();
    _sequence = Sequence::Create();
    // The bar runs to its end although a quest may still be open.
    _sequence.Append(ShowProgress(1, BAR_TIME));
    _sequence.AppendCallback(Bind(this, [this] {
        // FillPrize puts the tick in place of the bar. It is shrunk in the same callback, or it
        // would flash up in full size before it grows.
        FillPrize();
        _prizeCheck->GetTransform().SetLocalScale({0, 0, 1});
    }));
    _sequence.Append(DOScaleDbg(_prizeCheck->GetTransform(), INFO, 1, CHECK_TIME).SetEase(EEase::OutBack));
    _sequence.OnComplete(Bind(this, [this, show, onDone] {
        AllowInteraction();
        show(onDone);
    }));
}

void QuestWindow::TogglePrize(BaseButton&) {
    const QuestChapterLibItem* chapter = Quests().CurrentChapter();
    // Without drops FillPrize has not set the bubble up, so it stays shut.
    if (chapter && chapter->Drops()) _prizeBubble->ToggleState();
}

/// However the film ends, the window can be used again.
void QuestWindow::OnWatchClick(BaseButton&) {
    if (!CanWatchAd(EAdsPlace::Quest_window, nullptr, "quest_window")) return;
    LockInteraction();
    Player::Get().Ads->ShowAd(EAdsPlace::Quest_window, _advDrop, Bind(this, [this](const ShowAdResult& result) {
                                  // Started is not the end of the film, so the lock stays until
                                  // another result comes.
                                  if (result.Status == EAdStatus::Started) return;
                                  AllowInteraction();
                                  _advItem->Owner().SetActive(false);
                                  // Taken out before the sheet is arranged, which would otherwise
                                  // still count the film card. Whatever the result, the offer
                                  // stays away until the next Load.
                                  const std::optional<Drops> drops = std::exchange(_advDrop, std::nullopt);
                                  ArrangeSlowly();
                                  if (drops && result.Status == EAdStatus::Watched)
                                      GameUIController::Get().ShowReward({.drops = *drops});
                              }));
}

} // namespace Quillmont::Game
