#include "game/ui/quests/QuestWindow.h"
#include "game/player/Player.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/IHudGame.h"
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(QuestWindow, Ui::Window) {
    type.Field("rangeTemplate", &QuestWindow::_rangeTemplate)
        .Field("questTemplate", &QuestWindow::_questTemplate)
        .Field("ranges", &QuestWindow::_ranges)
        .Field("quests", &QuestWindow::_quests)
        .Field("questsScroll", &QuestWindow::_questsScroll)
        .Field("sheet", &QuestWindow::_sheet)
        .Field("cardsArea", &QuestWindow::_cardsArea)
        .Field("prizeProgressbar", &QuestWindow::_prizeProgressbar)
        .Field("prizeLabel", &QuestWindow::_prizeLabel)
        .Field("prizeButton", &QuestWindow::_prizeButton)
        .Field("prizeCheck", &QuestWindow::_prizeCheck)
        .Field("prizeBubble", &QuestWindow::_prizeBubble)
        .Field("softCurrencyPanel", &QuestWindow::_softCurrencyPanel)
        .Field("flyAnimationHelper", &QuestWindow::_flyAnimationHelper);
}

QuestController& QuestWindow::Quests() { return *Player::Get().Quests; }

void QuestWindow::OnAwake() {
    Window::OnAwake();
    SetFullScreen(true);
    SetClosedByHiderClick(false);
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &QuestWindow::Arrange));
}

// --- What it shows

void QuestWindow::Load(Action<> onClose) {
    _onClose = std::move(onClose);
    Quests().SetHasQuestsToRemind(false);
    Arrange();
    Fill();
}

void QuestWindow::Arrange() {
    const bool isUpright = Screen::IsPortrait();
    _sheet->SetOffsetMax({0, isUpright ? -612.0f : -150.0f});
    _cardsArea->SetOffsetMax({-40, isUpright ? -390.0f : -250.0f});
    _quests->SetColumns(isUpright ? 2 : 0);
    _quests->SetRows(isUpright ? 0 : 1);
    _questsScroll->SetAxes(!isUpright, isUpright);
}

void QuestWindow::Fill() {
    const QuestChapterLibItem* chapter = Quests().CurrentChapter();
    if (!chapter) return;
    Dummy().title->SetText(chapter->title);
    FillRanges();
    FillCards();
    SetShown(Progress());
    const bool isTaken = Quests().GotPresentForCurrentChapter();
    _prizeCheck->SetActive(isTaken);
    _prizeBubble->ToggleState(false);
    if (const Drops* drops = chapter->Drops())
        _prizeBubble->Setup(*drops, {.title = LocaleLibrary::Text("windows.quest.prizeTitle"), .dropsPerRow = 3});
}

void QuestWindow::FillRanges() {
    for (const auto& item : _rangeItems)
        if (item) item->Owner().Destroy();
    _rangeItems.clear();
    const QuestRangeLibItem* current = Quests().CurrentRange();
    for (const int id : Quests().CurrentChapter()->Ranges()) {
        const QuestRangeLibItem* range = QuestRangeLibrary::Get().GetItem(id);
        if (!range) continue;
        auto& item = _rangeTemplate->Instantiate<RangeItem>(_ranges.TryGet());
        item.Load(*range, range == current                     ? RangeItem::EType::Current
                          : Quests().HasCompletedRange(*range) ? RangeItem::EType::Completed
                                                               : RangeItem::EType::Inactive);
        _rangeItems.emplace_back(item);
    }
}

void QuestWindow::FillCards() {
    for (const auto& item : _questItems)
        if (item) item->Owner().Destroy();
    _questItems.clear();
    const QuestRangeLibItem* range = Quests().CurrentRange();
    if (!range) return;
    for (const int id : Quests().GetActiveQuestsInRange(*range)) {
        const QuestLibItem* quest = QuestLibrary::Get().GetItem(id);
        if (!quest) continue;
        auto& item = _questTemplate->Instantiate<QuestItem>(&_quests->GetTransform());
        item.Load(*quest);
        item.OnButtonClick.Add(Bind(this, &QuestWindow::OnItemClick));
        _questItems.emplace_back(item);
    }
}

QuestItem* QuestWindow::FindQuestItem(int questId) const {
    for (const auto& item : _questItems)
        if (item && item->CurrentQuest().id == questId) return item.TryGet();
    return nullptr;
}

float QuestWindow::Progress() const {
    const int all = Quests().CurrentChapterTotalQuestCount();
    return all > 0 ? static_cast<float>(Quests().CurrentChapterCompletedQuestCount()) / static_cast<float>(all) : 0;
}

void QuestWindow::SetShown(float progress) {
    _shownProgress = progress;
    _prizeProgressbar->UpdateProgress(progress);
    _prizeLabel->SetText(std::to_string(static_cast<int>(progress * 100 + 0.001f)) + "%");
}

void QuestWindow::ShowProgress(float seconds) {
    _progressTween.Kill();
    _progressTween = Tweens::Property<&QuestWindow::Shown, &QuestWindow::SetShown>(*this, Progress(), seconds);
}

// --- Coming and going

void QuestWindow::AttachListeners() {
    Window::AttachListeners();
    _prizeButton->RemoveClickListener(Bind(this, &QuestWindow::TogglePrize));
    _prizeButton->AddClickListener(Bind(this, &QuestWindow::TogglePrize));
    _softCurrencyPanel->Show();
}

void QuestWindow::DetachListeners() {
    Window::DetachListeners();
    _prizeButton->RemoveClickListener(Bind(this, &QuestWindow::TogglePrize));
}

void QuestWindow::OnCompleteShowing() {
    Window::OnCompleteShowing();
    GiveChapterPrize();
}

void QuestWindow::Close() {
    const Action<> onClose = std::exchange(_onClose, nullptr);
    _softCurrencyPanel->Hide();
    Window::Close();
    onClose();
    Player::Get().ExecuteLastQuestProcess();
}

void QuestWindow::Dispose(bool destroyObj) {
    if (destroyObj && _softCurrencyPanel) _softCurrencyPanel->Dispose();
    Window::Dispose(destroyObj);
}

void QuestWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _onClose = nullptr;
    _sequence.Kill();
    _progressTween.Kill();
    _prizeBubble->Clear();
}

// --- Playing a quest

void QuestWindow::OnItemClick(QuestItem& item) {
    if (Locked()) return;
    const QuestLibItem& quest = item.CurrentQuest();
    if (Quests().IsQuestGonnaCompleteChapter(quest) && Quests().IsLastChapter() && IHudGame::Get().HasStory()) {
        GameWindowManager::OpenChaptersEndAlert(nullptr, false);
        return;
    }
    if (!Player::Get().Price->CheckCanPayPrice(quest.Price()))
        return Player::Get().Price->ShowCantPayPrice(quest.Price());
    StartQuest(item);
}

/// Coins fly to the card, and it gets its tick.
void QuestWindow::StartQuest(QuestItem& item) {
    LockInteraction();
    const Ref<QuestItem> card = item;
    const QuestLibItem& quest = item.CurrentQuest();
    const Action<> onDone = Bind(this, [this, &quest] {
        AllowInteraction();
        HandOver(quest);
    });
    const auto onFlown = [card, onDone] {
        if (card) card->AnimateStart(onDone);
        else onDone();
    };
    _sequence =
        _flyAnimationHelper->AnimateFlyingMoney({.container = GetTransform(),
                                                 .start = static_cast<UiRect&>(_softCurrencyPanel->HUDReceiver()),
                                                 .end = item.PriceIcon(),
                                                 .time = 0.7f,
                                                 .delay = 0.07f,
                                                 .scaleTarget = {},
                                                 .onDone = Bind(this, onFlown)});
}

void QuestWindow::HandOver(const QuestLibItem& quest) {
    Player& player = Player::Get();
    player.CurrentLocationId = Quests().CurrentChapter()->location;
    if (!IHudGame::Get().HasStory()) return CompleteHere(quest);
    if (IHudGame::Get().PlayQuestElsewhere(quest)) return Close();
    if (player.PayAndProcessQuest(quest) == -1) {
        Close();
        return player.Price->ShowCantPayPrice(quest.Price());
    }
    if (quest.GetQuestType(true) == EQuestType::Empty) {
        player.ExecuteLastQuestProcess();
        return SlideCardsIn();
    }
    GameUIController::Get().SwitchToEmpty();
    Close();
}

/// Without a story there is nothing to see of it but what comes next.
void QuestWindow::CompleteHere(const QuestLibItem& quest) {
    Player& player = Player::Get();
    if (player.PayAndProcessQuest(quest) == -1) return;
    player.ExecuteLastQuestProcess();
    Quests().AddCompletedQuest(quest);
    if (!Quests().HasActiveQuestChapter()) return Close();
    SlideCardsIn();
}

void QuestWindow::SlideCardsIn() {
    constexpr DebugInfo INFO = "QuestWindow::SlideCardsIn";
    constexpr float POP_TIME = 0.3f, POP_DELAY = 0.08f, BAR_TIME = 0.4f;
    const QuestRangeLibItem* range = Quests().CurrentRange();
    FillRanges();
    FillCards();
    ShowProgress(BAR_TIME);
    if (range && std::exchange(_shownRange, range->id) != range->id)
        for (const auto& item : _rangeItems)
            if (item->Stage() == RangeItem::EType::Current) item->TransitionTo(RangeItem::EType::Current);
    _sequence = Sequence::Create();
    float time = 0;
    for (const auto& item : _questItems) {
        item->GetTransform().SetLocalScale({0, 0, 1});
        _sequence.Insert(time, DOScaleDbg(item->GetTransform(), INFO, 1, POP_TIME).SetEase(EEase::OutBack));
        time += POP_DELAY;
    }
    _sequence.OnComplete(Bind(this, &QuestWindow::GiveChapterPrize));
}

/// The present opens when one quest is left.
void QuestWindow::GiveChapterPrize() {
    const Action<Action<>> show = Quests().TryGiveChapterRewards();
    if (!show) return;
    LockInteraction();
    show(Bind(this, [this] {
        AllowInteraction();
        _prizeCheck->SetActive(Quests().GotPresentForCurrentChapter());
    }));
}

} // namespace Quillmont::Game
