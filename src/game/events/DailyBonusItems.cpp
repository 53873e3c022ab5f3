/*
 * Draws one day of the daily bonus and plays its change from today's look to the taken one. Load
 * stores the drops and the number, fills the slots and takes the state from the player's
 * controller. PlayTake runs a fixed timeline over the parts and then sets the final look itself,
 * without asking the controller. The small day hooks into this through CheckDrops and SetClaim, to
 * replace equal labels by a single one.
 */
#include "game/events/DailyBonusItems.h"
#include "game/player/Player.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/shell/windows/WindowText.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

// Indices into _parts, so that list has to hold its groups in this order; Body() relies on BODY
// being the first.
enum EPart { BODY, TODAY, PLAIN, TICK, GIFTS, CIRCLES };

constexpr float UNIT = 0.02f, TAKEN_GIFTS = 0.45f, TODAY_IS_OVER = 19;
constexpr auto SCALE = KeyTime::EWhat::Scale, FADE = KeyTime::EWhat::Fade;
// Each row is start, part, what changes, target and length, in steps of UNIT. The body's rows
// follow on from each other: 0+10, 10+9, 19+7, 26+5. The tick ends last, at 28+5 = 33 steps or
// 0.66 seconds. The last targets of today, plain, tick and gifts are the values Show sets for a
// taken day, so nothing jumps at the end.
constexpr KeyTime TAKE[] = {
    {0, BODY, SCALE, 1.1f, 10},   {0, TODAY, FADE, 0.46f, 10}, {10, TODAY, FADE, 0, 9},
    {10, PLAIN, FADE, 1, 9},      {10, BODY, SCALE, 0.8f, 9},  {19, BODY, SCALE, 1.1f, 7},
    {21, TICK, FADE, 1, 7},       {21, TICK, SCALE, 1.13f, 7}, {21, GIFTS, FADE, TAKEN_GIFTS, 7},
    {26, BODY, SCALE, 1, 5},      {28, TICK, SCALE, 1, 5},     {0, CIRCLES, FADE, 0.46f, 10},
    {10, CIRCLES, FADE, 0.2f, 6}, {16, CIRCLES, FADE, 1, 9},
};

} // namespace

DECLARE_COMPONENT(DailyBonusBaseItem, Component) {
    type.Field("parts", &DailyBonusBaseItem::_parts)
        .Field("slots", &DailyBonusBaseItem::_slots)
        .Field("stars", &DailyBonusBaseItem::_stars)
        .Field("starsClick", &DailyBonusBaseItem::_starsClick)
        .Field("tap", &DailyBonusBaseItem::_tap)
        .Field("dayBg", &DailyBonusBaseItem::_dayBg)
        .Field("completeDaySprite", &DailyBonusBaseItem::_completeDaySprite)
        .Field("notCompleteDaySprite", &DailyBonusBaseItem::_notCompleteDaySprite)
        .Field("todayLabel", &DailyBonusBaseItem::_todayLabel)
        .Field("dayLabel", &DailyBonusBaseItem::_dayLabel)
        .Field("shine", &DailyBonusBaseItem::_shine);
}
DECLARE_COMPONENT(DailyBonusSmalItem, DailyBonusBaseItem) {
    type.Field("timeDropsLabel", &DailyBonusSmalItem::_timeDropsLabel);
}
DECLARE_COMPONENT(DailyBonusBigItem, DailyBonusBaseItem) {}

void DailyBonusBaseItem::Load(const DailyLibItem::Day& day, int number) {
    _drops = day.CreateDrops();
    _day = number;
    _todayLabel->SetText(WindowText("dailyBonus.currentDay"));
    _dayLabel->SetText(WindowText("dailyBonus.day") + " " + std::to_string(number));
    SetDrop();
}

void DailyBonusBaseItem::SetDrop() {
    const auto datas = UIDrop::DatasOf(_drops);
    for (std::size_t i = 0; i < _slots.size(); ++i) {
        _slots[i]->Owner().SetActive(i < datas.size());
        if (i < datas.size()) _slots[i]->SetData(datas[i]);
    }
    // The slots must be filled first, because the small day reads the label of its first slot. The
    // state comes last, because a taken day hides the shared label that CheckDrops may have just
    // shown.
    CheckDrops();
    SetState();
}

void DailyBonusBaseItem::SetState() {
    const DailyBonusController& daily = *Player::Get().DailyBonus;
    const bool isCurrent = _day == daily.CurrentDay();
    // With day 3 current, days 1 and 2 are taken and 4 is plain. Day 3 has today's look only while
    // its bonus can be taken; before that it looks like a day to come.
    Show(isCurrent && daily.IsAvailableTakeBonus(), _day < daily.CurrentDay());
}

void DailyBonusBaseItem::Show(bool isToday, bool isTaken) {
    _parts[TODAY]->alpha = isToday ? 1 : 0;
    _parts[PLAIN]->alpha = isToday ? 0 : 1;
    _parts[TICK]->alpha = isTaken ? 1 : 0;
    _parts[GIFTS]->alpha = isTaken ? TAKEN_GIFTS : 1;
    _stars->SetActive(isToday);
    _dayBg->SetSprite(isTaken ? _completeDaySprite : _notCompleteDaySprite);
    if (!isTaken) return;
    for (const auto& slot : _slots) slot->Label()->Owner().SetActive(false);
    SetClaim();
}

void DailyBonusBaseItem::SetTaking(bool isTaking) {
    _starsClick->SetActive(isTaking);
    _tap->SetActive(isTaking);
}

void DailyBonusBaseItem::PlayTake(Base::Action<> onDone) {
    constexpr Ui::DebugInfo INFO = "DailyBonusBaseItem::PlayTake";
    // TICKED and TICK_TIME repeat the start and length of the tick's first rows in TAKE, so the
    // amounts fade out just as the tick appears. Change them together.
    constexpr float LARGE_TICK = 1.5f, TICKED = 21, TICK_TIME = 7;
    _sequence.Kill();
    _dayBg->SetSprite(_completeDaySprite);
    _parts[TICK]->GetTransform().SetLocalScale({LARGE_TICK, LARGE_TICK, 1});
    SetTaking(true);
    _sequence = PlayTimeline(TAKE, _parts, UNIT, INFO);
    for (const auto& slot : _slots)
        _sequence.Insert(TICKED * UNIT, Ui::DOFadeDbg(*slot->Label(), INFO, 0, TICK_TIME * UNIT));
    _sequence.InsertCallback(TODAY_IS_OVER * UNIT, Base::Bind(this, [this] { _stars->SetActive(false); }));
    _sequence.OnComplete(Base::Bind(this, [this, onDone] {
        Show(false, true);
        SetTaking(false);
        onDone();
    }));
}

// --- Small ones

void DailyBonusSmalItem::CheckDrops() {
    const auto& boosts = DayDrops().unlimitedBoosts;
    // One label stands for all only if there are at least two boosts, nothing else is among the
    // drops and their values are equal. Two boosts of 30 share a label; 30 and 60, or two boosts
    // with coins, keep their own.
    const bool isShared =
        boosts.size() > 1 && boosts.size() == DayDrops().GetAllDropItems().size() &&
        std::ranges::all_of(boosts, [&](const DropItem& boost) { return boost.value == boosts.front().value; });
    _timeDropsLabel->Owner().SetActive(isShared);
    if (!isShared) return;
    _timeDropsLabel->SetText(_slots.front()->DropData().label);
    for (const auto& slot : _slots) slot->Label()->Owner().SetActive(false);
}

void DailyBonusSmalItem::SetClaim() { _timeDropsLabel->Owner().SetActive(false); }

} // namespace Quillmont::Game
