/*
 * Fills and drives the goals, the turn count, the boost buttons and the globe inside the pieces
 * that LevelHud lays out. Load makes an item for each goal of the round; their completion events
 * meet in CheckCompletion, which releases a waiting handler once all have been shown. In the bonus
 * phase one item that counts coins takes the place of the goals, which are hidden but kept. A
 * click on a boost first resets the panel through ClearState, then marks the new choice, dims the
 * rest and tells the listeners. The globe's fill is only a picture: _isFull alone decides whether
 * a click launches it.
 */
#include "game/match3/hud/LevelHudParts.h"
#include "engine/mechs/flow/GoalMech.h"
#include "engine/mechs/flow/TutorialMech.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/LevelRoundView.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game::M3 {

// --- A goal

LevelConditionItem::LevelConditionItem(UiRect& parent, UiRect& numbers, M3Sprite picture, std::optional<Vec2> pivot)
    : _root(Assets::Get<Template>("LevelConditionItem")->Instantiate(&parent)),
      _number(Assets::Get<Template>("LevelConditionNumber")->Instantiate(&numbers)) {
    SceneObject& image = Part("Icon/Picture");
    image.Get<Image>().SetSprite(std::move(picture));
    // Without a pivot the one from the template stays.
    if (pivot) image.GetRect().SetPivot(*pivot);
}

LevelConditionItem::~LevelConditionItem() {
    // The delayed callback uses this item, so it must not run after the item is gone.
    _completion.Kill();
    for (const Ref<SceneObject>& part : {_root, _number})
        if (part) part->Destroy();
}

// Picture and number hang below different parents; the same position and scale for both keep them
// together.
void LevelConditionItem::Place(Vec2 position, float scale) {
    for (const Ref<SceneObject>& part : {_root, _number}) {
        part->GetRect().SetAnchoredPosition(position);
        part->GetTransform().SetLocalScale({scale, scale, 1});
    }
}

void LevelConditionItem::Hide() {
    _root->SetActive(false);
    _number->SetActive(false);
}

void LevelConditionItem::Appear() {
    // The size to grow to is read from the item itself, so Place must have run before. Place
    // scales x and y alike, hence x is enough.
    const float scale = _root->GetTransform().LocalScale().x;
    for (const Ref<SceneObject>& part : {_root, _number}) {
        part->GetTransform().SetLocalScale({});
        Tweens::Scale(part->GetTransform(), scale, 0.4f).SetEase(EEase::OutBack);
    }
}

Vec3 LevelConditionItem::GetConditionIconPosition() const { return Part("Icon").GetTransform().Position(); }
void LevelConditionItem::PlayIconAnimation() { Part("Icon").Get<Animator>().SetTrigger("hit"); }

void LevelConditionItem::SetCount(int count, bool hideZero) {
    NumberPart("Count/Text").Get<Label>().SetText(count == 0 && hideZero ? std::string() : std::to_string(count));
}

void LevelConditionItem::ShowComplete(EGoalMode mode) {
    // Later calls do nothing: no second sound, and CompletionShownEvent comes once.
    if (std::exchange(_isComplete, true)) return;
    PlayLevelClip("condition_complete");
    // Goals of the Collect mode keep their number; the others swap it for a mark that grows out of
    // nothing.
    if (mode != EGoalMode::Collect) {
        NumberPart("Count").SetActive(false);
        NumberPart("Done").SetActive(true);
        Transform& mark = NumberPart("Done").GetTransform();
        mark.SetLocalScale({});
        Tweens::Scale(mark, 1, 0.35f).SetEase(EEase::OutBack);
    }
    const auto finish = [this] {
        // Set before the event, because its listener CheckCompletion asks each item for this flag.
        _hasShownCompletion = true;
        CompletionShownEvent();
    };
    _completion = Tweens::Delay(COMPLETION_TIME, finish, false);
}

// --- Turns and goals

void LevelHud::LevelConditionPanel::Clear() {
    _items.clear();
    _magicTimeItem.reset();
    // A handler that still waits belongs to the level that is left and must not be run by the
    // goals of the next one.
    _onCompletionAnimsDone = {};
}

void LevelHud::LevelConditionPanel::Load(LevelRound& round) {
    Clear();
    UiRect &goals = _hud.Part("Conditions/Goals"), &numbers = _hud.Part("Conditions/Numbers");
    for (Goal* goal : round.FindMech<GoalMech>()->RoundGoals()) {
        IGoalAffectMechView& view = LevelRoundView::Get().GetGoalAffectMechView(goal->ProviderMechId());
        const M3Sprite picture = view.GetSpriteForGoalPanel(*goal);
        const bool hasPivot = view.NeedsPivotCorrectionForSpriteInGoalPanel(*goal);
        auto item = std::make_unique<LevelConditionItem>(goals, numbers, picture,
                                                         hasPivot ? std::optional(picture->Pivot()) : std::nullopt);
        // Collect goals show the count reached so far, the others what is left.
        item->SetCount(goal->Mode() == EGoalMode::Collect ? goal->progress.CurrentCount() : goal->progress.LeftCount(),
                       false);
        // Added before ShowComplete can start the delay that ends in this event.
        item->CompletionShownEvent.Add(Bind(this, &LevelConditionPanel::CheckCompletion));
        // A goal can be complete from the start. It too reports only after COMPLETION_TIME, so a
        // handler set right after loading waits for it.
        if (goal->IsComplete()) item->ShowComplete(goal->Mode());
        _items.emplace_back(goal, std::move(item));
    }
}

// Upright, goals stand in a row around x = 46: three are enlarged to 1.17 and stand about 190
// apart, at -144, 46 and 236; four keep their size and stand 162 apart, from -197 to 289. On a
// wide screen they form a column below the turns: three make a panel 290 + 3 * 170 = 800 long,
// with the turns at 400 - 132 = 268 and the goals at 64, -106 and -276.
void LevelHud::LevelConditionPanel::Arrange(bool isPortrait) {
    constexpr float WIDTH = 162, HEIGHT = 170, ROOMY = 1.17f;
    constexpr std::size_t MANY = 4;
    // The hidden goals are still in _items in the bonus phase, but only the coins need room.
    const std::size_t count = _magicTimeItem ? 1 : _items.size();
    // On its side the panel is as long as its goals need.
    const float length = 290 + HEIGHT * static_cast<float>(count), top = length / 2 - 132;
    _hud.Part("Conditions").SetSize(isPortrait ? Vec2{1000, 224} : Vec2{236, length});
    _hud.Part("Conditions/Moves").SetAnchoredPosition(isPortrait ? Vec2{-376, 4} : Vec2{0, top});
    const float scale = isPortrait && count < MANY ? ROOMY : 1;
    const auto place = [&](LevelConditionItem& item, std::size_t index) {
        const auto i = static_cast<float>(index);
        const float aside = i - (static_cast<float>(count) - 1) / 2;
        item.Place(isPortrait ? Vec2{46 + aside * WIDTH * scale, 0} : Vec2{0, top - 204 - i * HEIGHT}, scale);
    };
    for (std::size_t i = 0; i < _items.size(); ++i) place(*_items[i].second, i);
    if (_magicTimeItem) place(*_magicTimeItem, 0);
}

void LevelHud::LevelConditionPanel::OnTurnCountChanged(const ITurnMech& turnMech) {
    // A balance below zero is shown as 0.
    SetTurnCount(std::max(0, turnMech.TurnsCountBalance().LeftCount()));
}

void LevelHud::LevelConditionPanel::SetTurnCount(int count) {
    constexpr int FEW_TURNS = 5;
    SceneObject& number = _hud.Part("Conditions/Moves/Number").Owner();
    Label& label = number.FindChild("Text")->Get<Label>();
    label.SetText(std::to_string(count));
    // 5 turns are red and 6 are not; once the round is won the number is never red.
    label.SetColor(count <= FEW_TURNS && !_hud._isWon ? *ParseHexColor("#d8353f") : *ParseHexColor("#7b3b2e"));
    // The first number does not bounce, since _shownTurns is still -1. Later ones do, even when
    // the number is the same, as long as the panel is active.
    if (std::exchange(_shownTurns, count) >= 0 && number.IsActiveInHierarchy())
        number.Get<Animator>().SetTrigger("hit");
}

ILevelConditionItem& LevelHud::LevelConditionPanel::GetGoalItem(const Goal& goal) {
    // Goals are matched by address: an equal copy of a goal finds nothing and throws.
    for (const auto& [shown, item] : _items)
        if (shown == &goal) return *item;
    throw Base::Error("goal has no item!");
}

// Runs the handler at once if all goals have shown their completion already, or if there are none.
// A handler that still waits is replaced.
void LevelHud::LevelConditionPanel::PerformOnCompletionAnimsDone(Action<> handler) {
    _onCompletionAnimsDone = std::move(handler);
    CheckCompletion();
}

void LevelHud::LevelConditionPanel::CheckCompletion() {
    const bool all =
        std::all_of(_items.begin(), _items.end(), [](const auto& entry) { return entry.second->HasShownCompletion(); });
    // Taken out of the field before the call, so that it runs once and may itself ask for another.
    if (Action<> done = all ? std::exchange(_onCompletionAnimsDone, {}) : Action<>()) done();
}

void LevelHud::LevelConditionPanel::ShowMagicTime() {
    // Hidden, not removed: GetGoalItem still has to find them.
    for (const auto& [goal, item] : _items) item->Hide();
    _magicTimeItem = std::make_unique<LevelConditionItem>(
        _hud.Part("Conditions/Goals"), _hud.Part("Conditions/Numbers"), GetSprite("icon-gem"), std::nullopt);
    _magicTimeItem->SetCount(0, false);
    _magicTimeCoinsCount = 0;
    // Needs the new item, which makes the panel as long as one goal, and must come before Appear,
    // which grows to the scale set here.
    _hud.Arrange();
    _magicTimeItem->Appear();
}

Vec3 LevelHud::LevelConditionPanel::MagicTimeCoinPosition() const {
    // A replay may be ahead of the panel.
    return _magicTimeItem ? _magicTimeItem->GetConditionIconPosition() : _hud.Part("Conditions/Goals").Position();
}

void LevelHud::LevelConditionPanel::AddMagicTimeCoins(int count) {
    // Zero coins would otherwise bounce the picture and play the sound.
    if (!_magicTimeItem || count == 0) return;
    _magicTimeCoinsCount += count;
    _magicTimeItem->SetCount(_magicTimeCoinsCount, false);
    _magicTimeItem->PlayIconAnimation();
    PlayLevelClip("coin_fly");
}

// --- Boosts

LevelHud::LevelBoostPanel::LevelBoostPanel(LevelHud& hud) : _hud(hud) {
    struct Boost {
        int id;
        const char* picture;
        float tilt; ///< degrees
    };
    constexpr Boost BOOSTS[] = {{4, "boost-hammer", 32}, {5, "boost-maul", 32}, {6, "boost-glove", -14}};
    for (const auto& [boostId, picture, tilt] : BOOSTS) {
        SceneObject& button = Assets::Get<Template>("LevelBoostButton")->Instantiate(&_hud.Part("Boosts"));
        SceneObject& icon = *button.FindChild("Face/Icon");
        icon.Get<Image>().SetSprite(GetSprite(picture));
        icon.GetTransform().SetLocalAngles({0, 0, tilt});
        // The id is copied into the handler, which outlives the loop.
        button.Get<Button>().clicked.Add(Bind(this, [this, id = boostId] { OnClick(id); }));
        _slots.push_back({boostId, button});
    }
}

void LevelHud::LevelBoostPanel::Arrange(bool isPortrait, bool withMegaBoost) {
    // Upright, the globe is the fourth in the row: the buttons stand at -330, -110 and 110, and
    // LevelHud::Arrange puts the globe at 330. Without it they are centred at -220, 0 and 220.
    const float middle = isPortrait && withMegaBoost ? 1.5f : 1;
    for (std::size_t i = 0; i < _slots.size(); ++i) {
        const float place = (static_cast<float>(i) - middle) * 220;
        _slots[i].button->GetRect().SetAnchoredPosition(isPortrait ? Vec2{place, 0} : Vec2{0, -place});
    }
}

// Sends no OnBoostChosen; OnClick and DropChoice do that after it.
void LevelHud::LevelBoostPanel::ClearState() {
    _chosenId = NO_BOOST;
    _hud.HideHiderPanel();
    for (const Slot& slot : _slots) {
        const int count = ILevelGame::Get().BoostCount(slot.boostId);
        slot.button->FindChild("Face/Chosen")->SetActive(false);
        // A boost that the player has none of stays visible but pale, without its badge.
        slot.button->FindChild("Face/Icon")->Get<Image>().SetColor(Color{}.WithAlpha(count > 0 ? 1 : 0.4f));
        slot.button->FindChild("Face/Badge")->SetActive(count > 0);
        slot.button->FindChild("Face/Badge/Count")->Get<Label>().SetText(std::to_string(count));
    }
}

void LevelHud::LevelBoostPanel::OnClick(int boostId) {
    LevelRound& round = LevelRoundView::Get().Round();
    if (ILevelGame::Get().BoostCount(boostId) <= 0 || !RoundInteractions::Get().M3RoundInteractionsAllowed() ||
        round.IsReplayPlaybackMode())
        return;
    // A lesson about something else would refuse it, and it would keep touches away from the lesson.
    if (const auto* tutorial = round.FindMech<TutorialMech>(); tutorial && !tutorial->TestAllowsBoostAction()) return;
    // Must be read before ClearState, which forgets the choice.
    const bool isTakenBack = boostId == _chosenId;
    ClearState();
    if (isTakenBack) return OnBoostChosen(NO_BOOST);
    _chosenId = boostId;
    for (const Slot& slot : _slots)
        if (slot.boostId == boostId) slot.button->FindChild("Face/Chosen")->SetActive(true);
    // Comes after ClearState, which has just lifted the dimming.
    _hud.ShowHiderPanel(EHidden::AllButBoosts);
    // Going from boost 4 straight to boost 5 sends only 5, with no NO_BOOST in between.
    OnBoostChosen(boostId);
}

// --- The mega boost

LevelHud::LevelMegaBoostPanel::LevelMegaBoostPanel(LevelHud& hud) : _hud(hud) {
    _hud.Part("MegaBoost").Owner().Get<Button>().clicked.Add(Bind(this, &LevelMegaBoostPanel::OnClick));
}

void LevelHud::LevelMegaBoostPanel::OnClick() {
    if (_isFull) LaunchEvent();
    else GetAnimator().SetTrigger("hit");
}

void LevelHud::LevelMegaBoostPanel::SetFill(float part, float time) {
    Image& honey = _hud.Part("MegaBoost/Face/Body/Honey").Owner().Get<Image>();
    // A filling that still runs would pull the same picture towards its old goal.
    _filling.Kill();
    _filling = Tweens::Property<&Image::Fill, &Image::SetFill>(honey, part, time);
}

void LevelHud::LevelMegaBoostPanel::SetFull(bool isFull) {
    _isFull = isFull;
    GetAnimator().SetBool("full", isFull);
}

void LevelHud::LevelMegaBoostPanel::SetupProgressBar(int scoreToLaunch) {
    // At least 1, as ShowGlobeBeeReact divides by it.
    _scoreToLaunch = std::max(1, scoreToLaunch);
    SetFull(false);
    SetFill(0, 0);
}

void LevelHud::LevelMegaBoostPanel::ShowGlobeBeeReact(int beesCount, bool isFilled) {
    // 15 bees of 20 fill it to 0.75. The caller says when it is full; the quotient does not decide
    // that.
    SetFill(isFilled ? 1 : static_cast<float>(beesCount) / static_cast<float>(_scoreToLaunch), 0.4f);
    GetAnimator().SetTrigger("hit");
    SetFull(isFilled);
}

void LevelHud::LevelMegaBoostPanel::ShowOnStartSwapsAnim() {
    constexpr float TIME_OF_STARS = 1.5f;
    // Comes at once, not after the 1.5 seconds of draining, so that a click meanwhile can't launch
    // it again.
    SetFull(false);
    GetAnimator().SetTrigger("hit");
    SetFill(0, TIME_OF_STARS);
}

// Cuts short a slow draining that still runs and empties the rest quickly.
void LevelHud::LevelMegaBoostPanel::ShowOnEndSwapsAnim() { SetFill(0, 0.2f); }

} // namespace Quillmont::Game::M3
