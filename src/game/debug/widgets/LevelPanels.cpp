/*
 * Builds the debug panels for the turns of the played level, for what a tapped tile turns into,
 * and for the outcome of advertisements. Turns go into the round as an input action, while the
 * other two set a mode on a view or a controller and do nothing when that is absent.
 */
#include "game/debug/widgets/Panels.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/InputMechView.h"
#include "game/player/Player.h"
#include "game/services/ads/GameAdsController.h"

namespace Quillmont::Game {
namespace {

void ChangeTurns(const PanelInput& input) {
    M3::Match3Screen::Get().Round().TryTriggerInputAction(
        {.id = Match3::InputActionId::DBG_CHANGE_TURNS, .value = input.Change(0)});
}

void ChooseTransform(int option) {
    using enum M3::EDbgTransformMode;
    // In the order of the panel's options, which index it: option 2, "Bees", gives Jet. A new
    // option needs its mode at the same place.
    constexpr std::array MODES{ColorBomb, Bomb, Jet, LineHor, LineVer};
    const auto* views = M3::LevelRoundView::TryGet();
    auto* input = views ? views->GetMechView<M3::InputMechView>() : nullptr;
    if (!input) return;
    if (option < 0) input->DisableDebugTileTransform();
    else input->EnableDebugTileTransform(MODES[static_cast<std::size_t>(option)]);
}

using AdsState = GameAdsController::AdsSwitcherStateType;
// None comes first, so each state stands one place after its option, and option -1, nothing
// chosen, falls on None.
constexpr std::array ADS_STATES{AdsState::None, AdsState::AlwaysSuccess, AdsState::SkipAds, AdsState::NoAds};

GameAdsController* Ads() { return Player::TryGet() ? Player::Get().Ads : nullptr; }

// The inverse of ChooseAds: SkipAds is at index 2, which gives option 1, "Skipped".
int ChosenAds() {
    return Ads() ? static_cast<int>(std::ranges::find(ADS_STATES, Ads()->SwitcherState) - ADS_STATES.begin()) - 1 : -1;
}

void ChooseAds(int option) {
    if (Ads()) Ads()->SwitcherState = ADS_STATES[static_cast<std::size_t>(option + 1)];
}

} // namespace

std::vector<PlainPanel> Panels::OfLevel() {
    return {
        {.name = "AddTurnsWidget",
         .title = "Turns",
         .fields = {{"Turns", "5"}},
         .buttons = {{.caption = "Add", .act = ChangeTurns}, {.caption = "Subtract", .act = ChangeTurns, .sign = -1}}},
        {.name = "TransformGemsWidget",
         .title = "A tap makes a",
         .choice = {.options = {"Spinner", "Bomb", "Bees", "Rocket, across", "Rocket, upright"},
                    .choose = ChooseTransform,
                    .endsWithPanel = true}},
        {.name = "AdsWidget",
         .title = "Advertisements",
         .choice = {.options = {"Success", "Skipped", "No ads"},
                    .choose = ChooseAds,
                    .chosen = ChosenAds,
                    .endsWithPanel = true}},
    };
}

} // namespace Quillmont::Game
