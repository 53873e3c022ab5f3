/*
 * Shows a row of buttons for taking boosts into a level and keeps them in step with the window
 * that holds the choice. The panel makes the buttons and uses them again on later loads. A button
 * gathers its circumstances, LookFor turns them into one look, and Apply draws it and tells the
 * window what is chosen. Count changes, timer ticks and the end of an unlimited boost lead back
 * into the same path. LoadBoost must come before a button can show a boost, and Clear cuts it off
 * from the window and the events.
 */
#include "game/ui/level/ChooseBoostPanel.h"
#include "engine/core/Replay.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelName.h"
#include "game/ui/TimeText.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

// --- A boost

DECLARE_COMPONENT(ChooseBoostButton, Ui::BaseButton) {
    type.Field("background", &ChooseBoostButton::_background)
        .Field("boostIcon", &ChooseBoostButton::_boostIcon)
        .Field("countMark", &ChooseBoostButton::_countMark)
        .Field("tutorialMask", &ChooseBoostButton::_tutorialMask)
        .Field("normalBackground", &ChooseBoostButton::_normalBackground)
        .Field("chosenBackground", &ChooseBoostButton::_chosenBackground)
        .Field("disabledBackground", &ChooseBoostButton::_disabledBackground)
        .Field("chosenMark", &ChooseBoostButton::_chosenMark)
        .Field("buyMark", &ChooseBoostButton::_buyMark)
        .Field("countCanvasGroup", &ChooseBoostButton::_countCanvasGroup)
        .Field("countLabel", &ChooseBoostButton::_countLabel)
        .Field("timer", &ChooseBoostButton::_timer)
        .Field("lockLabel", &ChooseBoostButton::_lockLabel)
        .Field("unlimitedGroup", &ChooseBoostButton::_unlimitedGroup)
        .Field("lockGroup", &ChooseBoostButton::_lockGroup)
        .Field("glow", &ChooseBoostButton::_glow);
}

int ChooseBoostButton::MinLevel(int boostId) {
    const ControlClient::BoostsMinLevel& levels = ControlLibrary::Client()->boostsMinLevel;
    switch (boostId) {
    case BoostLibrary::ID_SPINNER:
        return levels.spinner;
    case BoostLibrary::ID_DOUBLE_BEE:
        return levels.bees;
    case BoostLibrary::ID_ROCKET_AND_BOMB:
        return levels.fireworksAndBomb;
    default:
        // A boost without a level of its own counts as locked at practically any level, since the
        // current one would have to reach the largest int.
        return std::numeric_limits<int>::max();
    }
}

bool ChooseBoostButton::IsUnlocked(int boostId) {
    // The level itself is enough: with a minimum of 12, the boost is open at 12 and locked at 11.
    return static_cast<int>(Player::Get().Levels->CurrentLevelOrder()) >= MinLevel(boostId);
}

// The order of the tests is their priority. A replay comes before the level check, so it shows
// what was taken then, whatever is open now; an unlimited boost comes before the count and the
// choice.
ChooseBoostButton::ELook ChooseBoostButton::LookFor(const Situation& s) {
    if (!s.hasBoost) return ELook::Locked;
    if (s.isReplay) return s.isInReplay ? ELook::ReplaySelected : ELook::ReplayNotSelected;
    if (!s.isUnlocked && !s.isDebug) return ELook::Locked;
    if (s.isUnlimited) return ELook::Unlimited;
    const bool canTake = s.isDebug || s.isHeld;
    // A choice holds only while the boost can be had. One that is chosen but no longer held, not
    // infinite and not got for an ad falls through to NeedBuy, and Apply then takes it back from
    // the window.
    if ((canTake || s.isInfinite) && s.isChosen) return ELook::Chosen;
    if (!s.isDebug && s.isGotForAd) return ELook::Chosen;
    if (s.isInfinite) return ELook::Chosen;
    return canTake ? ELook::Normal : ELook::NeedBuy;
}

void ChooseBoostButton::LoadBoost(IStartLevelWindow& window, int buttonIndex, const BoostLibItem& boost,
                                  const Mode& mode) {
    constexpr int LAST_INDEX = 2;
    // The index serves only as a limit of three buttons. It is checked before Clear, so a refused
    // load leaves the button as it was.
    if (buttonIndex < 0 || buttonIndex > LAST_INDEX) throw Base::Error("invalid button index!");
    // Ends the subscriptions of the previous boost; a button that is used again would otherwise
    // react to them as well.
    Clear();
    _window = &window;
    _boost = &boost;
    _mode = mode;
    // The button may have been infinite for its last boost, and that must not carry over to this
    // one.
    _isInfinite = false;
    // In debug mode counts don't matter, so there is nothing to listen to.
    if (!mode.isDebug) {
        BoostsController& boosts = *Player::Get().Boosts;
        _listening.push_back(boosts.OnCountChanged.Subscribe(Bind(this, [this](int id) {
            if (_boost && _boost->id == id) ChangeState();
        })));
        _listening.push_back(boosts.OnTick.Subscribe(Bind(this, &ChooseBoostButton::UpdateTimer)));
        _listening.push_back(boosts.OnUnlimitedDisable.Subscribe(Bind(this, [this] {
            if (_state == State::Unlimited) ChangeState();
        })));
    }
    _boostIcon->SetSprite(MainPicture(boost.ImagePath()));
    // An old choice is dropped before the first look. ChangeState may choose the boost again at
    // once, for example when it is unlimited. A replay leaves the window's choice alone.
    if (!mode.replay) window.Unchoose(boost.id);
    ChangeState();
}

void ChooseBoostButton::Clear() {
    _sequence.Kill();
    // The subscriptions go before the pointers, as their handlers work with the boost and the
    // window.
    _listening.clear();
    _boost = nullptr;
    _window = nullptr;
}

void ChooseBoostButton::OnDestroyed() {
    Clear();
    BaseButton::OnDestroyed();
}

bool ChooseBoostButton::IsUnlimited() const {
    const Save::BoostItem* held = Player::Get().Boosts->GetUnlimitedBoost(_boost->id);
    // The record can outlive its time, so the end is compared too. An end equal to now already
    // counts as over.
    return held && held->unlimited && held->endTimestamp > IGameClock::Get().Now();
}

ChooseBoostButton::Situation ChooseBoostButton::Look() const {
    // Without a boost the other fields are not read, and LookFor answers Locked from this one
    // alone. The window needs no check below, because LoadBoost and Clear set and drop it together
    // with the boost.
    if (!_boost) return {.hasBoost = false};
    Situation situation{.isReplay = _mode.replay != nullptr,
                        .isUnlocked = IsUnlocked(_boost->id),
                        .isUnlimited = IsUnlimited(),
                        .isDebug = _mode.isDebug,
                        .isInfinite = _isInfinite,
                        .isHeld = Player::Get().Boosts->GetBoostCount(_boost->id) > 0,
                        .isChosen = _window->IsChosen(_boost->id),
                        .isGotForAd = _window->LastGotBoostAfterAdv == _boost->id};
    if (_mode.replay)
        situation.isInReplay = std::ranges::any_of(_mode.replay->startBoostsInfos, [this](const auto& info) {
            return static_cast<int>(info.type) == _boost->id;
        });
    return situation;
}

void ChooseBoostButton::ChangeState() { Apply(LookFor(Look())); }

void ChooseBoostButton::SetInfiniteBoostMode() {
    // Set before the look is worked out, and kept until the next LoadBoost. It makes an open boost
    // Chosen even with a count of 0, and PerformOnClick then ignores clicks.
    _isInfinite = true;
    ChangeState();
}

void ChooseBoostButton::SetTutorBoostUsingState() {
    // Apply writes the real count into the label, so the sign has to be set after it. The next
    // ChangeState draws the button normally again.
    Apply(ELook::Normal);
    _countLabel->SetText("∞");
}

void ChooseBoostButton::SetMark(const std::shared_ptr<const Sprite>& mark) {
    // The label and the mark share one place: exactly one of them is active.
    _countLabel->Owner().SetActive(!mark);
    _countMark->Owner().SetActive(mark != nullptr);
    if (mark) _countMark->SetSprite(mark);
}

void ChooseBoostButton::Apply(ELook look) {
    constexpr float PALE = 0.4f;
    struct Row {
        State state;
        const std::shared_ptr<const Sprite>& background;
        const std::shared_ptr<const Sprite>& mark;
        bool hasCount, isLocked;
    };
    // The rows hold references to the pictures, so the empty one has to be an object that lives on
    // and not a temporary.
    static const std::shared_ptr<const Sprite> NONE;
    // A boost got for an ad is shown as chosen but locked, so the player can't put it away with a
    // click.
    const bool isGift = _window && _boost && _window->LastGotBoostAfterAdv == _boost->id;
    const Row rows[] = {
        {State::Normal, _normalBackground, NONE, true, false},
        {State::Chosen, _chosenBackground, _chosenMark, true, isGift},
        {State::NeedBuy, _normalBackground, _buyMark, true, false},
        {State::Unlimited, _chosenBackground, NONE, false, false},
        {State::Disabled, _disabledBackground, NONE, false, true},
        {State::Disabled, _chosenBackground, _chosenMark, true, true},
        {State::Disabled, _normalBackground, NONE, false, true},
        {State::Disabled, _disabledBackground, NONE, false, true},
    };
    // The look is the index, so the rows must stay in the order of ELook's values, and a new look
    // needs a row at its own place.
    const Row& row = rows[static_cast<std::size_t>(look)];
    _state = row.state;
    if (_boost && _window) {
        // The choice is written here, so drawing a look also changes the window. Locked and replay
        // looks leave it untouched.
        if (look == ELook::Chosen || look == ELook::Unlimited) _window->Choose(*_boost, false);
        // Also one that was taken while it cost nothing, and now there is none.
        if (look == ELook::Normal || look == ELook::NeedBuy) _window->Unchoose(_boost->id);
    }
    _background->SetSprite(row.background);
    _countCanvasGroup->Owner().SetActive(row.hasCount);
    SetMark(row.mark);
    const bool hasNoEnd = _mode.isDebug || _isInfinite;
    if (_boost) {
        const int held = Player::Get().Boosts->GetBoostCount(_boost->id);
        // A held count of 3 gives "3"; in debug or infinite mode the sign stands in its place,
        // whatever the count.
        _countLabel->SetText(hasNoEnd ? "∞" : std::to_string(held));
    }
    _unlimitedGroup->SetActive(look == ELook::Unlimited);
    _lockGroup->SetActive(look == ELook::Locked);
    _boostIcon->SetColor(Color{1, 1, 1, look == ELook::Locked ? PALE : 1});
    _glow->SetActive(look == ELook::Chosen || look == ELook::Unlimited);
    if (look == ELook::Locked && _boost) _lockLabel->SetText(LevelName(MinLevel(_boost->id)));
    if (row.isLocked) Lock();
    else Unlock();
    // Fills in the time right away; otherwise the text of an earlier boost would stand there until
    // the next tick.
    if (look == ELook::Unlimited) UpdateTimer();
}

void ChooseBoostButton::UpdateTimer() {
    if (!_boost) return;
    const Save::BoostItem* held = Player::Get().Boosts->GetUnlimitedBoost(_boost->id);
    const std::int64_t left = held ? held->endTimestamp - IGameClock::Get().Now() : 0;
    // With an end at 1000 and now at 940, it shows 60 seconds. At 1000 nothing is left, so the
    // look is worked out anew; IsUnlimited is false by then, so Apply does not come back here and
    // the two can't call each other forever.
    if (left > 0) _timer->SetText(SecondsToTimeString(left));
    else if (_state == State::Unlimited) ChangeState();
}

void ChooseBoostButton::PerformOnClick() {
    constexpr float VOLUME = 0.42f;
    if (_isInfinite) return;
    // A click switches between Chosen and Normal, and Apply passes the change to the window. In
    // other states, such as NeedBuy, just the sound is played here; the panel's own click listener
    // passes the boost on.
    if (_state == State::Chosen) Apply(ELook::Normal);
    else if (_state == State::Normal) Apply(ELook::Chosen);
    Ui::IUiGame::Get().PlaySound(*this, "default_click_v2", VOLUME);
}

// --- Coming and going

void ChooseBoostButton::PrepareForAnimation(float delay) {
    _animDelay = delay;
    // A tween still running would write its own scale over the zero set below.
    _sequence.Kill();
    _background->GetTransform().SetLocalScale({0, 0, 1});
    _boostIcon->GetTransform().SetLocalScale({0, 0, 1});
    _countCanvasGroup->alpha = 0;
}

void ChooseBoostButton::Animate(float scale, float alpha, EEase ease, bool withCount) {
    constexpr float COUNT_START = 0.08f, COUNT_TIME = 0.02f;
    constexpr Ui::DebugInfo INFO = "ChooseBoostButton::Animate";
    // Coming and going move the same parts, so the earlier sequence has to end before the new one
    // starts.
    _sequence.Kill();
    _sequence = Sequence::Create();
    for (Image* part : {_background.TryGet(), _boostIcon.TryGet()})
        _sequence.Insert(0, Ui::DOScaleDbg(part->GetTransform(), INFO, scale, ANIM_DURATION).SetEase(ease));
    // The count fades between 0.08 and 0.10 s, counted from the start of the scaling; the button's
    // own delay comes before both.
    if (withCount) _sequence.Insert(COUNT_START, Ui::DOFadeDbg(*_countCanvasGroup, INFO, alpha, COUNT_TIME));
    _sequence.SetDelay(_animDelay);
}

void ChooseBoostButton::AnimateShow() { Animate(1, 1, EEase::OutBack, true); }
void ChooseBoostButton::AnimateHide() { Animate(0, 0, EEase::InBack, true); }

// --- All of them

DECLARE_COMPONENT(ChooseBoostPanel, Component) {
    type.Field("buttonTemplate", &ChooseBoostPanel::_buttonTemplate).Field("content", &ChooseBoostPanel::_content);
}

void ChooseBoostPanel::Load(const std::vector<const BoostLibItem*>& boosts, IStartLevelWindow& window,
                            const ChooseBoostButton::Mode& mode) {
    // Buttons left over from a longer list stay off, and the loop turns on as many as there are
    // boosts.
    for (const auto& button : _buttons) button->Owner().SetActive(false);
    for (std::size_t i = 0; i < boosts.size(); ++i) {
        // A button is made only when those at hand run out: with two present and three boosts,
        // index 2 makes the third.
        if (i == _buttons.size()) {
            auto& made = _buttonTemplate->Instantiate<ChooseBoostButton>(_content.TryGet());
            // Added once, when the button is made, so using it again does not report a click
            // twice. The boost is read at the click and not captured, because a later load may
            // have changed it.
            made.AddClickListener(Bind(this, [this](Ui::BaseButton& clicked) {
                const auto& button = static_cast<ChooseBoostButton&>(clicked);
                if (!button.IsInfinite() && button.Boost()) OnBoostClick(*button.Boost());
            }));
            _buttons.emplace_back(made);
        }
        _buttons[i]->Owner().SetActive(true);
        _buttons[i]->LoadBoost(window, static_cast<int>(i), *boosts[i], mode);
    }
}

ChooseBoostButton* ChooseBoostPanel::Find(int boostId) const {
    for (const auto& button : _buttons)
        if (button->Boost() && button->Boost()->id == boostId) return button.TryGet();
    return nullptr;
}

bool ChooseBoostPanel::ChangeState(int boostId) {
    ChooseBoostButton* button = Find(boostId);
    if (button) button->ChangeState();
    // True if a button for this boost was found, whether or not its look changed.
    return button;
}

void ChooseBoostPanel::SetInfiniteBoostMode(int boostId) {
    if (ChooseBoostButton* button = Find(boostId)) button->SetInfiniteBoostMode();
}

void ChooseBoostPanel::UpdateButtonsState() {
    for (const auto& button : _buttons)
        if (button->Boost()) button->ChangeState();
}

void ChooseBoostPanel::PrepareForAnimation() {
    for (std::size_t i = 0; i < _buttons.size(); ++i)
        _buttons[i]->PrepareForAnimation(static_cast<float>(i) * BUTTONS_ANIM_DELAY);
}

void ChooseBoostPanel::Show() {
    for (const auto& button : _buttons) button->Show();
    OnShow();
}

void ChooseBoostPanel::Hide() {
    for (const auto& button : _buttons) button->Hide();
    OnHide();
}

void ChooseBoostPanel::Clear() {
    for (const auto& button : _buttons)
        if (button) button->Clear();
}

} // namespace Quillmont::Game
