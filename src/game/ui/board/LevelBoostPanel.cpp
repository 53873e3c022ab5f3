/*
 * Builds the row of boost buttons shown during a level and turns taps on them into aiming, buying
 * or a refusal. The panel makes one button per table row; each button works out its own state from
 * the player's stock, the level and debug mode, and dresses itself to match. A tap goes to the
 * panel, which checks that the round takes input, marks the button as chosen and asks the HUD to
 * darken the board. The choice lasts until the states are worked out anew, by ClearState, by a
 * change of the boosts or by hiding the panel.
 */
#include "game/ui/board/LevelBoostPanel.h"
#include "engine/mechs/flow/TutorialMech.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/player/ILessons.h"
#include "game/player/library/LevelName.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game::M3 {

// --- A boost

DECLARE_COMPONENT(ChooseLevelBoostButton, Ui::BaseButton) {
    type.Field("background", &ChooseLevelBoostButton::_background)
        .Field("boostIcon", &ChooseLevelBoostButton::_boostIcon)
        .Field("countMark", &ChooseLevelBoostButton::_countMark)
        .Field("tutorialMask", &ChooseLevelBoostButton::_tutorialMask)
        .Field("normalBackground", &ChooseLevelBoostButton::_normalBackground)
        .Field("disabledBackground", &ChooseLevelBoostButton::_disabledBackground)
        .Field("canvasGroup", &ChooseLevelBoostButton::_canvasGroup)
        .Field("slide", &ChooseLevelBoostButton::_slide)
        .Field("badge", &ChooseLevelBoostButton::_badge)
        .Field("lockGroup", &ChooseLevelBoostButton::_lockGroup)
        .Field("countLabel", &ChooseLevelBoostButton::_countLabel)
        .Field("lockLabel", &ChooseLevelBoostButton::_lockLabel);
}

// Debug mode beats the lock, and the lock beats the rest: a boost that is held or infinite stays
// Disabled until its level comes. Unlocked with none held gives NeedBuy, while the same with
// isInfinite gives Normal. Chosen never comes from here; Choose sets it.
ChooseLevelBoostButton::State ChooseLevelBoostButton::StateFor(const Situation& s) {
    if (!s.isDebug && !s.isUnlocked) return State::Disabled;
    return s.isDebug || s.isHeld || s.isInfinite ? State::Normal : State::NeedBuy;
}

// Only the pointer to the picture's name is kept, so the string must outlive the button. The
// literals in PerformInit's table do.
void ChooseLevelBoostButton::Load(int boostId, const char* picture, float tilt) {
    _boostId = boostId;
    _picture = picture;
    _boostIcon->GetTransform().SetLocalAngles({0, 0, tilt});
}

// Needs a running ILevelGame, which is why ChangeState asks TryGet first. Without a match-3 screen
// debug mode counts as off.
ChooseLevelBoostButton::Situation ChooseLevelBoostButton::Look() const {
    const ILevelGame& game = ILevelGame::Get();
    const Match3Screen* screen = Match3Screen::TryGet();
    return {.isDebug = screen && screen->DebugMode(),
            .isUnlocked = game.CurrentLevelOrder() >= game.BoostMinLevel(_boostId),
            .isHeld = game.BoostCount(_boostId) > 0,
            .isInfinite = game.InfiniteBoostId() == _boostId};
}

void ChooseLevelBoostButton::ChangeState() {
    if (ILevelGame::TryGet()) Apply(StateFor(Look()));
}

void ChooseLevelBoostButton::Choose() { Apply(State::Chosen); }

void ChooseLevelBoostButton::Apply(State state) {
    constexpr float UNLOCK_DELAY = 0.5f, PALE = 0.4f;
    _state = state;
    // An unlock still pending from an earlier Normal would otherwise open a button that has been
    // chosen in the meantime.
    _unlocking.Kill();
    // Chosen keeps the look the button had and merely stops it from taking taps.
    if (state == State::Chosen) return Lock();
    // LevelHiderPanel copies this sprite from the button. It is there by then, because a tap can
    // choose a button only in Normal, and reaching Normal leads through this line.
    if (!_boostIcon->GetSprite()) _boostIcon->SetSprite(Assets::Find<Sprite>(_picture));
    const Situation situation = Look();
    const bool isDisabled = state == State::Disabled, isNormal = state == State::Normal;
    _background->SetSprite(isDisabled ? _disabledBackground : _normalBackground);
    _boostIcon->SetColor(Color{1, 1, 1, isDisabled ? PALE : 1});
    _lockGroup->SetActive(isDisabled);
    _badge->SetActive(!isDisabled);
    // Normal shows the number and NeedBuy the mark. Disabled has the lock in place of the badge
    // and names the level that opens the boost.
    _countMark->Owner().SetActive(!isNormal);
    _countLabel->Owner().SetActive(isNormal);
    if (isDisabled) _lockLabel->SetText(LevelName(ILevelGame::Get().BoostMinLevel(_boostId)));
    const bool hasNoEnd = situation.isDebug || situation.isInfinite;
    _countLabel->SetText(hasNoEnd ? "∞" : std::to_string(ILevelGame::Get().BoostCount(_boostId)));
    // One that has just been used is not taken again by a second tap.
    if (!isNormal) return Unlock();
    // Each pass into Normal starts this half second again, also when a change of stock merely
    // refreshes the button.
    Lock();
    _unlocking = Tweens::Delay(UNLOCK_DELAY, Bind(this, [this] { Unlock(); }), false);
}

void ChooseLevelBoostButton::Refuse() {
    constexpr float TIME = 0.3f;
    // Finishing the earlier shake puts the button back at rest. A new one begun halfway would take
    // the displaced spot as its base, and fast taps would make the button creep.
    _refusal.Complete();
    _refusal = Tweens::PunchPosition(*_slide, {14, 0, 0}, TIME, 4);
}

void ChooseLevelBoostButton::PerformOnClick() {
    constexpr float VOLUME = 0.42f;
    Ui::IUiGame::Get().PlaySound(*this, "default_click_v2", VOLUME);
}

// The button comes from 170 units below its place when upright, or from the right on a wide
// screen, goes 16 beyond it in 0.125 s and settles in 0.075 s. The start pose is set at once and
// not after the delay, so a button that waits for its turn is invisible.
void ChooseLevelBoostButton::AddShow(Sequence& motion, float delay) {
    constexpr float RISE = 0.125f, SETTLE = 0.075f, FROM = 170, BEYOND = 16;
    const Vec2 way = Screen::IsPortrait() ? Vec2{0, -1} : Vec2{1, 0};
    // A running shake moves the same _slide and would fight the positions set here.
    _refusal.Complete();
    _slide->SetAnchoredPosition(way * FROM);
    _canvasGroup->alpha = 0;
    motion.Insert(delay, Tweens::MoveAnchored(*_slide, way * -BEYOND, RISE).SetEase(EEase::OutBack));
    motion.Insert(delay + RISE, Tweens::MoveAnchored(*_slide, {}, SETTLE).SetEase(EEase::OutBack));
    motion.Insert(delay, Tweens::Fade(*_canvasGroup, 1, RISE));
}

void ChooseLevelBoostButton::OnDestroyed() {
    _unlocking.Kill();
    _refusal.Kill();
    BaseButton::OnDestroyed();
}

// --- All of them

DECLARE_COMPONENT(LevelBoostPanel, Ui::Panel) {
    type.Field("buttonTemplate", &LevelBoostPanel::_buttonTemplate)
        .Field("boostButtonsContent", &LevelBoostPanel::_buttonsContent)
        .Field("settings", &LevelBoostPanel::_settings)
        .Field("settingsButton", &LevelBoostPanel::_settingsButton);
}

void LevelBoostPanel::PerformInit() {
    struct Boost {
        int id;
        const char* picture;
        float tilt; ///< degrees
    };
    // The order here is the order in the row. LevelHiderPanel::ShowFor keeps its hints in a table
    // of its own under the same ids, and an id missing there is aimed without a hint.
    constexpr Boost BOOSTS[] = {{4, "boost-hammer", 32}, {5, "boost-maul", 32}, {6, "boost-glove", -14}};
    LevelPanelOf::PerformInit();
    for (const auto& [id, picture, tilt] : BOOSTS) {
        auto& button = _buttonTemplate->Instantiate<ChooseLevelBoostButton>(_buttonsContent.TryGet());
        button.Load(id, picture, tilt);
        button.AddClickListener(Bind(this, &LevelBoostPanel::OnBoostClick));
        _boostButtons.emplace_back(button);
    }
    _settingsButton->AddClickListener(&LevelBoostPanel::OnSettingsClick);
    // This subscription stays for as long as the panel does, while the one to the boosts is held
    // from show to hide.
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &LevelBoostPanel::Arrange));
    Arrange();
}

void LevelBoostPanel::PerformBeforeShow() {
    LevelPanelOf::PerformBeforeShow();
    if (ILevelGame* game = ILevelGame::TryGet())
        _boostsChanged = game->BoostsChangedEvent.Subscribe(Bind(this, &LevelBoostPanel::UpdateButtons));
    // Stock and globe may both have changed while the panel was hidden and not subscribed to the
    // boosts, so states and places are worked out afresh.
    UpdateButtons();
    Arrange();
}

/// Whoever aims when the level ends gives it up.
void LevelBoostPanel::PerformBeforeHide() {
    LevelPanelOf::PerformBeforeHide();
    _boostsChanged = {};
    ClearState();
}

/// The globe of the mega boost stands at the end of their row.
void LevelBoostPanel::Arrange() {
    constexpr float DISTANCE = 220, ROOM_UPRIGHT = 110, ROOM_WIDE = 90;
    const bool isPortrait = Screen::IsPortrait(), hasGlobe = ILevelGame::TryGet() && ILevelGame::Get().MegaBoost();
    const float room = !hasGlobe ? 0 : isPortrait ? ROOM_UPRIGHT : ROOM_WIDE;
    // Places count from the middle of the row: three buttons stand at -220, 0 and 220. With a
    // globe on an upright screen they move by 110 to -330, -110 and 110, which frees the end of
    // the row. On a wide screen the row runs downwards, hence the minus below: place -310 becomes
    // y 310, at the top.
    const auto middle = static_cast<float>(_boostButtons.size() - 1) / 2;
    for (std::size_t i = 0; i < _boostButtons.size(); ++i) {
        const float place = (static_cast<float>(i) - middle) * DISTANCE - room;
        _boostButtons[i]->Owner().GetRect().SetAnchoredPosition(isPortrait ? Vec2{place, 0} : Vec2{0, -place});
    }
}

void LevelBoostPanel::AddShow(Sequence& motion) {
    constexpr float BETWEEN_BUTTONS = 0.05f, SETTINGS_TIME = 0.3f;
    // AddHide pushes the whole content away, but the show moves the buttons one by one, so the
    // content has to be back at zero first.
    _buttonsContent->SetAnchoredPosition({});
    // The third button starts at 0.1 s and takes 0.2 s, so the row is complete at 0.3 s, together
    // with the settings button.
    for (std::size_t i = 0; i < _boostButtons.size(); ++i)
        _boostButtons[i]->AddShow(motion, BETWEEN_BUTTONS * static_cast<float>(i));
    _settings->SetLocalScale({0, 0, 1});
    motion.Insert(0, Tweens::Scale(*_settings, 1, SETTINGS_TIME).SetEase(EEase::OutBack));
}

void LevelBoostPanel::AddHide(Sequence& motion) {
    constexpr float TIME = 0.3f;
    motion.Insert(0, Tweens::MoveAnchored(*_buttonsContent, AwayFrom({0, -1}, {1, 0}), TIME).SetEase(EEase::InQuad));
    motion.Insert(0, Tweens::Scale(*_settings, 0, TIME).SetEase(EEase::InBack));
}

ChooseLevelBoostButton* LevelBoostPanel::GetBoostButton(int boostId) const {
    for (const auto& button : _boostButtons)
        if (button->BoostId() == boostId) return button.TryGet();
    return nullptr;
}

// Each state is worked out from scratch, which also takes a chosen button out of Chosen.
void LevelBoostPanel::UpdateButtons() {
    for (const auto& button : _boostButtons) button->ChangeState();
}

void LevelBoostPanel::ClearState() {
    if (ILevelHud* hud = ILevelHud::TryGet()) hud->HideHiderPanel();
    UpdateButtons();
}

void LevelBoostPanel::OnBoostClick(Ui::BaseButton& clicked) {
    auto& button = static_cast<ChooseLevelBoostButton&>(clicked);
    const LevelRoundView* view = LevelRoundView::TryGet();
    // Until the round is loaded there is nothing to ask about input, and a tap is ignored without
    // a shake.
    if (!view || !view->IsLoaded()) return;
    const MechApi& round = view->Api();
    const auto* tutorial = view->Round().FindMech<TutorialMech>();
    // A lesson about something else would refuse it, and it would keep touches away from the lesson.
    const bool isAllowed = RoundInteractions::Get().M3RoundInteractionsAllowed() &&
                           !view->Round().IsReplayPlaybackMode() && round.InputMech().IsInputEnabled() &&
                           (!tutorial || tutorial->TestAllowsBoostAction());
    using enum ChooseLevelBoostButton::State;
    // This check stands before the one for buying, so while boosts are not allowed a tap opens no
    // shop window either.
    if (!isAllowed || button.CurrentState() == Disabled) return button.Refuse();
    if (button.CurrentState() == NeedBuy) return ILevelGame::Get().OpenBoostBuyWindow(button.BoostId());
    if (button.CurrentState() != Normal) return;
    // Choosing locks the button before the HUD and the others hear of it.
    button.Choose();
    ILevelHud::Get().ShowHiderPanel(button.BoostId(), button.Owner().GetRect());
    OnBoostChosen(button.BoostId());
}

/// Not in the middle of a lesson, nor while the board takes no moves.
void LevelBoostPanel::OnSettingsClick(Ui::BaseButton&) {
    const LevelRoundView* view = LevelRoundView::TryGet();
    if (view && view->IsLoaded() && view->Api().InputMech().IsInputEnabled() && !ILessons::Get().IsTutorialPlaying() &&
        RoundInteractions::Get().M3RoundInteractionsAllowed())
        ILevelGame::Get().OpenLevelSettings();
}

} // namespace Quillmont::Game::M3
