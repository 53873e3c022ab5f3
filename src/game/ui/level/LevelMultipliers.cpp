/*
 * Works out which multipliers to show for a level and keeps their clocks running. PlanFor turns
 * the level's multiplier and the state of the events into a plan without touching the scene; Show
 * lays the plan out, fills the bubble and writes the times. OnFrame makes a new plan while a clock
 * is shown and compares it with the stored one: a changed second renews the text, any other change
 * calls Show again. Load has to come first, for Show reads the level that it stores.
 */
#include "game/ui/level/LevelMultipliers.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/TimeText.h"
#include "game/ui/level/LevelExtras.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using TokenMultipliers = ILevelEvents::TokenMultipliers;

namespace {

std::string Times(int count) { return "x" + std::to_string(count); }

} // namespace

DECLARE_COMPONENT(LevelMultipliers, Component) {
    type.Field("plate", &LevelMultipliers::_plate)
        .Field("difficulty", &LevelMultipliers::_difficulty)
        .Field("multiplierObject", &LevelMultipliers::_multiplierObject)
        .Field("x3Object", &LevelMultipliers::_x3Object)
        .Field("timerPlate", &LevelMultipliers::_timerPlate)
        .Field("multiplierText", &LevelMultipliers::_multiplierText)
        .Field("timer", &LevelMultipliers::_timer)
        .Field("x3Text", &LevelMultipliers::_x3Text)
        .Field("x3Timer", &LevelMultipliers::_x3Timer)
        .Field("currencyIcon", &LevelMultipliers::_currencyIcon)
        .Field("bubble", &LevelMultipliers::_bubble)
        .Field("bubbleShowButton", &LevelMultipliers::_bubbleShowButton);
}

/// What the level itself multiplies is told first; of what events do, that which nothing else tells.
LevelMultipliers::Plan LevelMultipliers::PlanFor(int levelMultiplier, const std::optional<TokenMultipliers>& tokens) {
    // Both sides of the choice are named values, so the reference binds to one of them without a
    // copy; none has to live as long as event does.
    const TokenMultipliers none, &event = tokens ? *tokens : none;
    const bool isOnlyX3 = event.isX3 && !event.isX2;
    const bool isOfLevel = levelMultiplier != 1;
    Plan plan;
    if (isOfLevel || event.isX2 || isOnlyX3) {
        plan.isOfTokens = !isOfLevel;
        plan.hasBubble = isOfLevel;
        // The level's own multiplier takes the main place. For a level of 1 with both events, X2
        // stands there with its clock and X3 goes beside it; with X3 alone, X3 takes the main
        // place and hasX3 stays false, so it is not shown twice.
        plan.shown = isOfLevel ? levelMultiplier : isOnlyX3 ? TokenMultipliers::X3 : TokenMultipliers::X2;
        if (!isOfLevel) plan.timeLeft = isOnlyX3 ? event.x3TimeLeft : event.x2TimeLeft;
    }
    if (event.isX3 && !isOnlyX3) {
        plan.hasX3 = true;
        plan.x3TimeLeft = event.x3TimeLeft;
    }
    // Events multiply each other: both together give X2 * X3, none gives 1. The level's multiplier
    // is left out here and comes in with FillBubble.
    plan.tokens = (event.isX2 ? TokenMultipliers::X2 : 1) * (event.isX3 ? TokenMultipliers::X3 : 1);
    return plan;
}

void LevelMultipliers::OnAwake() {
    WantFrames(true);
    _bubbleShowButton->AddClickListener(Bind(this, [this](Ui::BaseButton&) { _bubble->ToggleState(); }));
}

void LevelMultipliers::Load(const LevelLibItem& level, std::shared_ptr<const Sprite> plate,
                            std::shared_ptr<const Material> letters) {
    // Only the address is kept, and OnFrame reads through it later, so the level has to live until
    // Clear or the next Load.
    _level = &level;
    _plate->Get<Image>().SetSprite(std::move(plate));
    _difficulty->SetMaterial(std::move(letters));
    Show();
}

void LevelMultipliers::Clear() {
    // Without a level OnFrame returns at once, so a cleared panel asks for no more times.
    _level = nullptr;
    _bubble->Clear();
}

std::string LevelMultipliers::NameOf(LevelDifficulty difficulty) {
    switch (difficulty) {
    case LevelDifficulty::Medium:
        return LocaleLibrary::Text("windows.startLevel.middleDifficulty");
    case LevelDifficulty::Hard:
        return LocaleLibrary::Text("windows.startLevel.hardDifficulty");
    default:
        return {};
    }
}

void LevelMultipliers::Show() {
    constexpr float MARGIN = 30, ROOM_FOR_MULTIPLIER = 200, WIDTH = 516, WIDTH_WITHOUT_NAME = 188;
    const std::optional<TokenMultipliers> tokens = ILevelEvents::Get().GetTokenMultipliers();
    const int multiplier = _level->HardnessCurrencyMultiplier();
    // Stored before anything is laid out, because FillBubble takes the tokens from the stored plan
    // and OnFrame compares with it.
    _plan = PlanFor(multiplier, tokens);
    const std::string difficulty = NameOf(_level->Difficulty());
    Owner().SetActive(!difficulty.empty() || _plan.shown > 0 || _plan.hasX3);
    _plate->SetActive(!difficulty.empty());
    UiRect& place = Owner().GetRect();
    place.SetSize({difficulty.empty() ? WIDTH_WITHOUT_NAME : WIDTH, place.Size().y});
    _difficulty->SetText(difficulty);
    // The name's right edge moves in by 200 where a multiplier stands beside it, otherwise by 30.
    _difficulty->Owner().GetRect().SetOffsetMax({_plan.shown > 0 ? -ROOM_FOR_MULTIPLIER : -MARGIN, -2});
    _multiplierObject->SetActive(_plan.shown > 0);
    _x3Object->SetActive(_plan.hasX3);
    _multiplierText->SetText(Times(_plan.shown));
    _x3Text->SetText(Times(TokenMultipliers::X3));
    const int currency = _plan.isOfTokens ? CurrencyLibrary::BP_TOKEN_ID : CurrencyLibrary::SOFT_ID;
    _currencyIcon->SetSprite(MainPicture(CurrencyLibrary::Picture(currency)));
    _timerPlate->SetActive(_plan.isOfTokens);
    if (_plan.hasBubble) {
        FillBubble(multiplier, tokens.has_value());
        _bubbleShowButton->Unlock();
    } else {
        _bubble->Clear();
        _bubble->ToggleState(false);
        _bubbleShowButton->Lock();
    }
    ShowTimes(_plan);
}

/// With all that the level multiplies.
void LevelMultipliers::FillBubble(int multiplier, bool hasTokens) {
    constexpr int PER_ROW = 2;
    std::vector<UIDrop::Data> drops = {
        UIDrop::Data::CreateCurrencyMultiplierData(DropItem::Money(CurrencyLibrary::SOFT_ID, multiplier))};
    std::ranges::copy(LevelExtras::Promised(multiplier), std::back_inserter(drops));
    // Tokens are listed whenever there is a state of the events, even if they multiply nothing: a
    // level of 3 then tells 3 * 1, and 3 * X2 during an X2 event.
    if (hasTokens)
        drops.push_back(UIDrop::Data::CreateCurrencyMultiplierData(
            DropItem::Money(CurrencyLibrary::BP_TOKEN_ID, multiplier * _plan.tokens)));
    _bubble->Setup(drops, {.title = LocaleLibrary::Text("windows.startLevel.multiplierLabel"),
                           .dropsPerRow = PER_ROW,
                           .disableOnAnyPress = true});
}

void LevelMultipliers::ShowTimes(const Plan& plan) {
    // A time of 0 leaves the old text in place; for a level's own multiplier the plate of the
    // clock is hidden anyway.
    if (plan.timeLeft > 0) _timer->SetText(SecondsToTimeString(plan.timeLeft));
    if (plan.hasX3) _x3Timer->SetText(SecondsToTimeString(plan.x3TimeLeft));
}

/// Whatever ends is shown anew without it.
void LevelMultipliers::OnFrame() {
    // With no clock in the plan there is nothing to count down, so the events are not asked.
    if (!_level || (!_plan.isOfTokens && !_plan.hasX3)) return;
    const std::optional<TokenMultipliers> tokens = ILevelEvents::Get().GetTokenMultipliers();
    Plan plan = PlanFor(_level->HardnessCurrencyMultiplier(), tokens);
    // The new plan borrows the old times, so the comparison below sees everything but the clocks.
    // From 61 to 60 seconds the plans are equal and just the text changes; if X2 ends while X3
    // runs, shown and hasX3 differ and Show lays out anew.
    const int timeLeft = std::exchange(plan.timeLeft, _plan.timeLeft);
    const int x3TimeLeft = std::exchange(plan.x3TimeLeft, _plan.x3TimeLeft);
    if (plan != _plan) return Show();
    if (timeLeft == _plan.timeLeft && x3TimeLeft == _plan.x3TimeLeft) return;
    _plan.timeLeft = timeLeft;
    _plan.x3TimeLeft = x3TimeLeft;
    ShowTimes(_plan);
}

} // namespace Quillmont::Game
