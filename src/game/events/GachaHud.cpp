/*
 * Shows the lucky dip outside its own windows: a mark beside the home, an overlay that explains
 * the event, and a panel after a level that turns new tokens into draws. The panel works in two
 * steps. Load reads the tokens the player already has and puts everything back to the state before
 * the level, then AnimateProgress adds timed steps to a sequence that belongs to the caller. The
 * panel decides when each round starts, while its bar carries out one move at a time, so the
 * offsets of both have to fit together.
 */
#include "game/events/GachaHud.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

constexpr float STEP = 0.015f; ///< the times of the bar after a level are counted in it

/// Null while the event can't be seen.
GachaEventController* Event() {
    // The player may not exist yet, or may have no events, so both are tested before the event is
    // asked anything.
    EventsController* events = Player::TryGet() ? Player::Get().Events : nullptr;
    return events && events->GachaEvent().IsReadyToShow() ? &events->GachaEvent() : nullptr;
}

} // namespace

// --- Beside the home

DECLARE_COMPONENT(GachaEventItem, EventSidePanelItem) {}

// CanBuyOneGacha is static and needs no event, so the test of Event() is what keeps the mark away
// while the event can't be seen.
bool GachaEventItem::HasNews() const { return Event() && GachaEventController::CanBuyOneGacha(); }

// --- What it is about

DECLARE_COMPONENT(GachaInfoOverlay, EventInfoOverlay) {
    type.Field("levelBtn", &GachaInfoOverlay::_levelBtn).Field("levelNumber", &GachaInfoOverlay::_levelNumber);
}

void GachaInfoOverlay::OnAwake() {
    EventInfoOverlay::OnAwake();
    _levelBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) {
        Core::Debug::Log("GachaInfoOverlay: OnLevelBtnClick");
        Hide();
        GameUIController::Get().TryShowLevelStartWindow("GachaInfoOverlay : OnLevelBtnClick", false, nullptr);
    }));
}

void GachaInfoOverlay::Load(Base::Action<> onDone) {
    EventInfoOverlay::Load(std::move(onDone));
    _levelNumber->SetText(std::to_string(Player::Get().Levels->CurrentLevelOrder()));
}

// In each row the first number plus the last gives the end of the move: 25 + 6 = 31, where the
// same part starts to shrink back to 1. Each arrow starts growing as the one before it begins to
// shrink, at 37, 43 and 49. The table is static because the returned span only points at it.
std::span<const KeyTime> GachaInfoOverlay::AfterPictures() const {
    enum EPart { LEVEL = OWN_PARTS, PLAY, ARROW_1, ARROW_2, ARROW_3 };
    constexpr auto SCALE = KeyTime::EWhat::Scale;
    static constexpr KeyTime STEPS[] = {
        {25, LEVEL, SCALE, 1.1f, 6},   {25, PLAY, SCALE, 1.1f, 6},    {31, LEVEL, SCALE, 1, 6},
        {31, PLAY, SCALE, 1, 6},       {37, ARROW_1, SCALE, 1.1f, 6}, {43, ARROW_1, SCALE, 1, 8},
        {43, ARROW_2, SCALE, 1.1f, 6}, {49, ARROW_2, SCALE, 1, 8},    {49, ARROW_3, SCALE, 1.1f, 6},
        {55, ARROW_3, SCALE, 1, 8},
    };
    return STEPS;
}

// --- After a level

DECLARE_COMPONENT(GachaProgressBar, Component) {
    type.Field("bar", &GachaProgressBar::_bar)
        .Field("currentCount", &GachaProgressBar::_currentCount)
        .Field("oldCountCount", &GachaProgressBar::_oldCountCount)
        .Field("maxCount", &GachaProgressBar::_maxCount)
        .Field("animator", &GachaProgressBar::_animator);
}

// Sets the bar at once, without motion. The range of the bar is at least 1 even if maxValue is 0,
// while the label shows maxValue as it is.
void GachaProgressBar::Load(int maxValue, int value) {
    _bar->Load(0, static_cast<float>(std::max(maxValue, 1)));
    _maxCount->SetText("/" + std::to_string(maxValue));
    _oldCountCount->SetText(std::to_string(value));
    UpdateValue(static_cast<float>(value));
}

// Keeps the value beside the bar because the tween in AnimateProgress reads it through Value and
// writes it back here.
void GachaProgressBar::UpdateValue(float value) {
    _value = value;
    _bar->UpdateValue(value);
}

// The new number is set at the start, and the old label catches up once the "progress" clip has
// had 20 steps. A move to a value above 0 takes 15 + 20 = 35 steps, or 0.525 s.
void GachaProgressBar::AnimateProgress(Sequence& sequence, float time, int value) {
    constexpr float FILL = 15 * STEP, READ = 20 * STEP;
    const std::string count = std::to_string(value);
    sequence.InsertCallback(time, Bind(this, [this, count] { _currentCount->SetText(count); }));
    sequence.Insert(time, Tweens::Property<&GachaProgressBar::Value, &GachaProgressBar::UpdateValue>(
                              *this, static_cast<float>(value), FILL));
    // When the bar empties, the clip starts together with the move instead of waiting for its end.
    const float filled = value > 0 ? time + FILL : time;
    sequence.InsertCallback(filled, Bind(this, [this] { _animator->Play("progress", 0); }));
    sequence.InsertCallback(filled + READ, Bind(this, [this, count] {
                                _oldCountCount->SetText(count);
                                _animator->Play("idle", 0);
                            }));
}

DECLARE_COMPONENT(GachaLevelWinPanel, Component) {
    type.Field("title", &GachaLevelWinPanel::_title)
        .Field("attemptsCount", &GachaLevelWinPanel::_attemptsCount)
        .Field("oldAttemptsCount", &GachaLevelWinPanel::_oldAttemptsCount)
        .Field("progressbar", &GachaLevelWinPanel::_progressbar)
        .Field("animator", &GachaLevelWinPanel::_animator)
        .Field("particles", &GachaLevelWinPanel::_particles);
}

// Works backwards from the present tokens. With a price of 3, 7 tokens now and 5 of them new,
// there were 2 before: 0 draws then, 2 now, and a rest of 1. The bar starts at 2 of 3. A price of
// 0 gives no draws, so it divides by nothing.
void GachaLevelWinPanel::Load(int addCurrencyCount) {
    const int price = GachaEventController::OneChanceBuyPrice(), now = Player::Get().Money->GetGachaCount();
    const int before = std::max(now - addCurrencyCount, 0);
    _countAllTake = price > 0 ? now / price : 0;
    _countAllOldTake = price > 0 ? before / price : 0;
    _rest = now - price * _countAllTake;
    _title->SetText(LocaleLibrary::Text("panels.gachaLevelWin.title"));
    // Both labels start with the old count, since AddAttempt brings in the new ones one by one.
    for (const auto& label : {_attemptsCount, _oldAttemptsCount}) label->SetText(std::to_string(_countAllOldTake));
    _progressbar->Load(price, before - price * _countAllOldTake);
    _particles->SetActive(true);
}

// Needs Load first. Each new draw takes a round of 10 + 60 + 40 = 110 steps, or 1.65 s: the bar
// fills, the count goes up, the bar empties. Two draws thus put the last move 3.3 s after the
// delay, and the particles go off 1.2 s later.
void GachaLevelWinPanel::AnimateProgress(Sequence& sequence, float delay) {
    constexpr int FULL = 3; ///< what a draw costs in all seasons so far
    constexpr float COUNTED = 10 * STEP, SEEN = 60 * STEP, EMPTIED = 40 * STEP, END = 80 * STEP;
    float time = delay;
    for (int count = _countAllOldTake + 1; count <= _countAllTake; ++count) {
        _progressbar->AnimateProgress(sequence, time, FULL);
        time += COUNTED;
        AddAttempt(sequence, time, count);
        time += SEEN;
        _progressbar->AnimateProgress(sequence, time, 0);
        time += EMPTIED;
    }
    // After a round the bar is already at 0, so a rest of 0 needs no further move. Without a new
    // draw no round has run, and this is the only move of the bar.
    if (_rest > 0 || _countAllTake == _countAllOldTake) _progressbar->AnimateProgress(sequence, time, _rest);
    sequence.InsertCallback(time + END, Bind(this, [this] { _particles->SetActive(false); }));
}

// The new count comes in with the "new" clip while the old label still holds the previous one. The
// old label changes 60 steps later, just before "idle", which is also when the bar begins to
// empty.
void GachaLevelWinPanel::AddAttempt(Sequence& sequence, float time, int count) {
    constexpr float SEEN = 60 * STEP;
    const std::string text = std::to_string(count);
    sequence.InsertCallback(time, Bind(this, [this, text] {
                                _attemptsCount->SetText(text);
                                _animator->Play("new", 0);
                            }));
    sequence.InsertCallback(time + SEEN, Bind(this, [this, text] {
                                _oldAttemptsCount->SetText(text);
                                _animator->Play("idle", 0);
                            }));
}

} // namespace Quillmont::Game
