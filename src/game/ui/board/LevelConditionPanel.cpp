/*
 * Shows what a level asks for: its number, the turns left and an item for each goal, or one
 * counter in their place during the bonus phase. Reload builds the items from the loaded round and
 * lays them out. Callers then fetch an item by its goal to update it, and items report when their
 * completion has been seen, so that a waiting handler runs after the last one. Sizes and places
 * are set in Arrange, which has to run after a change in the number of items, the tickets or the
 * orientation.
 */
#include "game/ui/board/LevelConditionPanel.h"
#include "engine/mechs/flow/GoalMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/player/library/LevelName.h"
#include "game/shell/StartLevelEventData.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/level/ILevelPasses.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game::M3 {

// --- A goal

LevelConditionItem::LevelConditionItem(UiRect& parent, UiRect& numbers, M3Sprite picture, std::optional<Vec2> pivot)
    : _root(Assets::Get<Template>("LevelConditionItem")->Instantiate(&parent)),
      _number(Assets::Get<Template>("LevelConditionNumber")->Instantiate(&numbers)) {
    SceneObject& image = Part("Icon/Picture");
    image.Get<Image>().SetSprite(std::move(picture));
    // Without a pivot of its own the picture keeps the one from the template.
    if (pivot) image.GetRect().SetPivot(*pivot);
}

LevelConditionItem::~LevelConditionItem() {
    // The delay captures this item, so it must end before the item does. The two parts hang in
    // layers of the panel and have to be destroyed by hand, unless they have already gone with it.
    _completion.Kill();
    for (const Ref<SceneObject>& part : {_root, _number})
        if (part) part->Destroy();
}

// Picture and number have different parents, so both get the same position and scale; that keeps
// them together as long as the two layers share an origin.
void LevelConditionItem::Place(Vec2 position, float scale) {
    for (const Ref<SceneObject>& part : {_root, _number}) {
        part->GetRect().SetAnchoredPosition(position);
        part->GetTransform().SetLocalScale({scale, scale, 1});
    }
}

// The item is hidden but stays in the panel's list, so GetGoalItem still finds it and its
// completion still counts.
void LevelConditionItem::Hide() {
    _root->SetActive(false);
    _number->SetActive(false);
}

// The picture grows to 1.2 in 0.1 s and falls back to 1 in 0.05 s. The number starts at that
// moment, 0.15 s after the delay, and needs another 0.125 s, so an item takes 0.275 s.
void LevelConditionItem::AddShow(Sequence& motion, float delay) {
    constexpr float STEP = 0.05f, LARGE = 1.2f;
    const auto grow = [&motion](SceneObject& part, float start, float time) {
        Transform& transform = part.GetTransform();
        // Set right away and not by the sequence, so the part stays unseen until its turn comes.
        transform.SetLocalScale({0, 0, 1});
        motion.Insert(start, Tweens::Scale(transform, LARGE, time));
        motion.Insert(start + time, Tweens::Scale(transform, 1, STEP));
    };
    grow(Part("Icon/Picture"), delay, 2 * STEP);
    grow(NumberPart("Count"), delay + 3 * STEP, 1.5f * STEP);
}

Vec3 LevelConditionItem::GetConditionIconPosition() const { return Part("Icon").GetTransform().Position(); }
void LevelConditionItem::PlayIconAnimation() { Part("Icon").Get<Animator>().SetTrigger("hit"); }

void LevelConditionItem::SetCount(int count, bool hideZero) {
    // A hidden zero is an empty text on a label that stays active, so the next count brings the
    // number back by itself.
    NumberPart("Count/Text").Get<Label>().SetText(count == 0 && hideZero ? std::string() : std::to_string(count));
}

void LevelConditionItem::ShowComplete(EGoalMode mode) {
    // Later calls do nothing: the sound, the mark and the report come once per item.
    if (std::exchange(_isComplete, true)) return;
    PlayLevelClip("condition_complete");
    // A Collect goal shows how many it has and not how many are missing, so its number stays. The
    // others trade the number for the mark.
    if (mode != EGoalMode::Collect) {
        NumberPart("Count").SetActive(false);
        NumberPart("Done").SetActive(true);
        Transform& mark = NumberPart("Done").GetTransform();
        mark.SetLocalScale({});
        Tweens::Scale(mark, 1, 0.35f).SetEase(EEase::OutBack);
    }
    const auto finish = [this] {
        // The flag has to be up before the event, because CheckCompletion reads it while handling
        // that event.
        _hasShownCompletion = true;
        CompletionShownEvent();
    };
    _completion = Tweens::Delay(COMPLETION_TIME, finish, false);
}

// --- Turns and goals

DECLARE_COMPONENT(LevelConditionPanel, Ui::Panel) {
    type.Field("sheet", &LevelConditionPanel::_sheet)
        .Field("turns", &LevelConditionPanel::_turns)
        .Field("goals", &LevelConditionPanel::_goals)
        .Field("numbers", &LevelConditionPanel::_numbers)
        .Field("shadowsTransform", &LevelConditionPanel::_shadowsTransform)
        .Field("elementsTransform", &LevelConditionPanel::_elementsTransform)
        .Field("turnsLabel", &LevelConditionPanel::_turnsLabel)
        .Field("levelLabel", &LevelConditionPanel::_levelLabel)
        .Field("turnsAnimator", &LevelConditionPanel::_turnsAnimator)
        .Field("turnsNumberAnimator", &LevelConditionPanel::_turnsNumberAnimator);
}

void LevelConditionPanel::PerformInit() {
    LevelPanelOf::PerformInit();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &LevelConditionPanel::Arrange));
}

void LevelConditionPanel::PerformBeforeShow() {
    LevelPanelOf::PerformBeforeShow();
    _isWarning = false; // the animator has begun anew
    // The reminder decides what HasTickets answers, and Arrange, called within Reload, sizes the
    // sheet by it. So this comes first.
    ShowPassReminder();
    Reload();
    ShowLevel();
}

/// A level that is only tried out brings nothing.
void LevelConditionPanel::ShowPassReminder() {
    if (_passReminder) _passReminder->Destroy();
    const StartLevelEventData* played = IHudGame::Get().LevelInPlay();
    if (!played || !played->level || played->debugMode || played->replay) return;
    _passReminder = ILevelPasses::Get().CreateReminder(*_sheet, played->level->HardnessCurrencyMultiplier());
}

void LevelConditionPanel::Reload() {
    Clear();
    const LevelRoundView* round = LevelRoundView::TryGet();
    // Without a loaded round the sheet is laid out with no goals, and the label keeps the turns it
    // last showed.
    if (!round || !round->IsLoaded()) return Arrange();
    LoadGoals();
    Arrange();
    OnTurnCountChanged(round->Api().TurnMech());
}

void LevelConditionPanel::ForgetRound() {
    const LevelRoundView* round = LevelRoundView::TryGet();
    // Clears when the round is gone and the panel is hidden, whichever of the two comes last.
    // PerformAfterHide asks again for the case that the round went first.
    if (State() == PanelState::Hided && !(round && round->IsLoaded())) Clear();
}

void LevelConditionPanel::Clear() {
    _items.clear();
    // The sequence scales parts of the bonus item, so it ends before the item is destroyed.
    _magicTimeShow.Kill();
    _magicTimeItem.reset();
    // A handler that still waits is dropped without being called.
    _onCompletionAnimsDone = {};
}

void LevelConditionPanel::LoadGoals() {
    const LevelRoundView& round = LevelRoundView::Get();
    for (Goal* goal : round.GetMech<GoalMech>()->RoundGoals()) {
        IGoalAffectMechView& view = round.GetGoalAffectMechView(goal->ProviderMechId());
        const M3Sprite picture = view.GetSpriteForGoalPanel(*goal);
        const bool hasPivot = view.NeedsPivotCorrectionForSpriteInGoalPanel(*goal);
        auto item = std::make_unique<LevelConditionItem>(*_goals, *_numbers, picture,
                                                         hasPivot ? std::optional(picture->Pivot()) : std::nullopt);
        item->SetCount(goal->Mode() == EGoalMode::Collect ? goal->progress.CurrentCount() : goal->progress.LeftCount(),
                       false);
        item->CompletionShownEvent.Add(Bind(this, &LevelConditionPanel::CheckCompletion));
        // A goal already met when the items are built plays its completion again, so a handler
        // waits another 1.25 s for it. The subscription above is in place by then.
        if (goal->IsComplete()) item->ShowComplete(goal->Mode());
        // The goal's address serves as a key for GetGoalItem and is not followed later, so items
        // may stay for a while after their round has gone.
        _items.emplace_back(goal, std::move(item));
    }
}

void LevelConditionPanel::ShowLevel() {
    const Match3Screen* screen = Match3Screen::TryGet();
    _levelLabel->SetText(LevelName(screen ? screen->TargetLevelLibItem().order : 0));
}

void LevelConditionPanel::Arrange() {
    constexpr float WIDTH = 162, HEIGHT = 170, CLOSE = 160, FOOT = 40, ROOMY = 1.17f;
    constexpr std::size_t MANY = 4;
    const bool isPortrait = Screen::IsPortrait();
    // Hidden goals are still placed in the bonus phase, but the sheet is sized for the single
    // counter.
    const std::size_t count = _magicTimeItem ? 1 : _items.size();
    // On its side the panel is as long as its goals need.
    const float height = HasTickets() ? CLOSE : HEIGHT;
    // Two goals without tickets make a wide-screen sheet 290 + 2 * 170 = 630 long. Its top is then
    // 315 - 132 = 183, where the turns stand, and the goals follow at 183 - 204 = -21 and -191.
    // With tickets the goals stand 160 apart and the foot adds 40, which makes 650.
    const float length = 290 + height * static_cast<float>(count) + (HasTickets() ? FOOT : 0), top = length / 2 - 132;
    _sheet->SetSize(isPortrait ? Vec2{1000, 224} : Vec2{236, length});
    _turns->SetAnchoredPosition(isPortrait ? Vec2{-376, 4} : Vec2{0, top});
    const float scale = isPortrait && count < MANY ? ROOMY : 1;
    const auto place = [&](LevelConditionItem& item, std::size_t index) {
        const auto i = static_cast<float>(index);
        // Upright, the goals spread evenly around x = 46. Two of them are enlarged by 1.17 and
        // stand 94.77 to either side of it; from four on the scale is 1 and they stand 162 apart.
        const float aside = i - (static_cast<float>(count) - 1) / 2;
        item.Place(isPortrait ? Vec2{46 + aside * WIDTH * scale, 0} : Vec2{0, top - 204 - i * height}, scale);
    };
    for (std::size_t i = 0; i < _items.size(); ++i) place(*_items[i].second, i);
    if (_magicTimeItem) place(*_magicTimeItem, 0);
}

void LevelConditionPanel::AddShow(Sequence& motion) {
    constexpr float TIME = 0.4f, FIRST_ITEM = 0.125f, BETWEEN_ITEMS = 0.025f;
    _sheet->SetAnchoredPosition(AwayFrom({0, 1}, {-1, 0}));
    motion.Insert(0, Tweens::MoveAnchored(*_sheet, {}, TIME).SetEase({EEase::OutBack, 1.1f}));
    // Items start while the sheet is still on its way: a fourth one begins at 0.2 s and is
    // complete at 0.475 s, shortly after the sheet has settled.
    for (std::size_t i = 0; i < _items.size(); ++i)
        _items[i].second->AddShow(motion, FIRST_ITEM + BETWEEN_ITEMS * static_cast<float>(i));
}

void LevelConditionPanel::AddHide(Sequence& motion) {
    constexpr float TIME = 0.3f;
    motion.Insert(0, Tweens::MoveAnchored(*_sheet, AwayFrom({0, 1}, {-1, 0}), TIME).SetEase(EEase::InQuad));
}

void LevelConditionPanel::OnTurnCountChanged(const ITurnMech& turnMech) {
    // A balance below zero is shown as 0, and 0 does not glow.
    SetTurnCount(std::max(0, turnMech.TurnsCountBalance().LeftCount()));
}

/// The last ones glow; in the bonus phase few are no danger any more.
void LevelConditionPanel::SetTurnCount(int count) {
    constexpr int FEW_TURNS = 5;
    _turnsLabel->SetText(std::to_string(count));
    const bool hasChanged = std::exchange(_shownTurns, count) != count;
    // The animators are left alone while the panel is inactive. _isWarning then still tells what
    // was last played, so a later call can catch up.
    if (!Owner().IsActiveInHierarchy()) return;
    const bool isWarning = count >= 1 && count <= FEW_TURNS && !_magicTimeItem;
    // Played on a change only; doing it on each turn would start the glow anew.
    if (std::exchange(_isWarning, isWarning) != isWarning) _turnsAnimator->Play(isWarning ? "5moves" : "idle");
    if (hasChanged) _turnsNumberAnimator->SetTrigger("hit");
}

// Goals are compared by address, so it takes the round's own goal object and not an equal copy.
ILevelConditionItem& LevelConditionPanel::GetGoalItem(const Goal& goal) {
    for (const auto& [shown, item] : _items)
        if (shown == &goal) return *item;
    throw Base::Error("goal has no item!");
}

void LevelConditionPanel::PerformOnCompletionAnimsDone(Action<> handler) {
    // A new handler replaces one that waits. If all items are done already, or there are none, it
    // runs within this very call.
    _onCompletionAnimsDone = std::move(handler);
    CheckCompletion();
}

void LevelConditionPanel::CheckCompletion() {
    const bool all =
        std::all_of(_items.begin(), _items.end(), [](const auto& entry) { return entry.second->HasShownCompletion(); });
    // The handler is taken out before it runs, so it runs once and may itself set the next one.
    if (Action<> done = all ? std::exchange(_onCompletionAnimsDone, {}) : Action<>()) done();
}

// --- The bonus phase

void LevelConditionPanel::ShowMagicTime() {
    for (const auto& [goal, item] : _items) item->Hide();
    _magicTimeItem = std::make_unique<LevelConditionItem>(*_goals, *_numbers, GetSprite("icon-gem"), std::nullopt);
    _magicTimeItem->SetCount(0, false);
    _magicTimeCoinsCount = 0;
    Arrange();
    _magicTimeShow.Kill();
    _magicTimeShow = Sequence::Create();
    _magicTimeItem->AddShow(_magicTimeShow, 0);
    // The count is the same, so the number does not bounce, but with the bonus item in place a
    // glow for the last turns goes out.
    SetTurnCount(_shownTurns);
}

Vec3 LevelConditionPanel::MagicTimeCoinPosition() const {
    // A replay may be ahead of the panel.
    return _magicTimeItem ? _magicTimeItem->GetConditionIconPosition() : _goals->Position();
}

void LevelConditionPanel::AddMagicTimeCoins(int count) {
    // Coins that arrive before ShowMagicTime has made the counter are not counted.
    if (!_magicTimeItem || count == 0) return;
    _magicTimeCoinsCount += count;
    _magicTimeItem->SetCount(_magicTimeCoinsCount, false);
    _magicTimeItem->PlayIconAnimation();
    PlayLevelClip("coin_fly");
}

} // namespace Quillmont::Game::M3
