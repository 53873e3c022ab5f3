/*
 * Describes the whole menu as a tree of rows and makes the widget for a panel's name. HUDDelegate
 * builds its entries from NodeTree(), and an entry that opens a panel passes the name in its row
 * to MakeWidget. Rows and widgets are joined by that text alone, so a name that matches nothing is
 * noticed only when its entry is opened.
 */
#include "base/Text.h"
#include "game/debug/hud/HUDWidget.h"
#include "game/debug/widgets/Panels.h"
#include "game/debug/widgets/Widgets.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/services/device/OperatingSystem.h"
#include "game/ui/GameUIController.h"
// All tools: where each stands in the menu, and which panel it opens. docs/tools.md tells how to add one.

namespace Quillmont::Game {
namespace {

// TryGet comes first, so that Get is called only when the screen exists.
bool IsInLevel() { return M3::Match3Screen::TryGet() && M3::Match3Screen::Get().LevelRoundIsLoaded(); }

std::string EngineVersion() { return "v" + OperatingSystem::EngineVersion(); }

void ShowTaps(bool isOn) {
    // HUDDelegate also calls this with false while it is being built, whether or not there is a
    // game UI by then; without one the call does nothing.
    if (auto* hud = GameUIController::TryGet()) hud->ShowTapEffect = isOn;
}

/// Panels with rules of their own.
constexpr std::pair<std::string_view, Widgets::Made (*)()> WIDGETS[] = {
    {"ConsoleWidget", &Widgets::Console},
    {"RemoteDebugWidget", &Widgets::RemoteDebug},
    {"FpsWidget", &Widgets::Fps},
    {"ClearDataWidget", &Widgets::ClearData},
    {"LevelWidget", &Widgets::Level},
    {"ReplayWidget", &Widgets::Replay},
    {"LibraryWidget", &Widgets::Library},
    {"AppsFlyerWidget", &Widgets::AppsFlyer},
    {"DressingWidget", &Widgets::Dressing},
    {"CharactersSkinsWidget", &Widgets::CharactersSkins},
    {"CharDialogAnimationWidget", &Widgets::CharDialogAnimation},
    {"TestMachineQuestWidget", &Widgets::TestMachineQuest},
};

std::vector<NodeRow> PassNodes(bool isShort) {
    // Both passes use the same three titles, so ForceNodeClick("Tickets") reaches the entries of
    // both.
    if (isShort)
        return {{"BattlePassShortActivateNode", "Golden ticket", "BattlePassShortActivateWidget"},
                {"BattlePassShortResetNode", "Begin anew", "BattlePassShortResetWidget"},
                {"BattlePassShortTicketsNode", "Tickets", "BattlePassShortTicketsWidget"}};
    return {{"BattlePassRegularActivateNode", "Golden ticket", "BattlePassRegularActivateWidget"},
            {"BattlePassRegularResetNode", "Begin anew", "BattlePassRegularResetWidget"},
            {"BattlePassRegularTicketsNode", "Tickets", "BattlePassTicketsWidget"}};
}

} // namespace

const std::vector<NodeRow>& NodeTree() {
    // Built at the first call and kept, because each HUDNode refers to its row instead of copying
    // it. What can change while the program runs is therefore given as a function: isVisible and
    // getTitle are asked anew whenever a level is drawn. The order of rows is their order in the
    // ring, clockwise from the top. Fields given without names follow the order in NodeRow; a row
    // that leaves some out in between names them. A row with rows of its own becomes a level, any
    // other a switch.
    static const std::vector<NodeRow> tree{
        {"ConsoleNode", "Console", "ConsoleWidget"},
        {"SkipperNode", "Skip", "SkipperWidget"},
        {"PlayerDataNode",
         "Player",
         "",
         {{"CurrencyNode", "Money", "CurrencyWidget"},
          {"LivesNode", "Lives", "LivesWidget"},
          {"BoostNode", "Boosts", "BoostWidget"},
          {"TimeHackNode", "Clock", "TimeHackWidget"},
          {"DailyBonusNode",
           "Daily present",
           "",
           {{"NextDayNode", "Next day", "NextDayWidget"}, {"ResetDailyBonusNode", "Reset", "ResetDailyBonusWidget"}}},
          {"ClearDataNode", "Clear data", "ClearDataWidget"},
          {"SoftRestartNode", "Restart", "SoftRestartWidget"}}},
        {"QuestNode",
         "Story",
         "",
         {{"SetQuestNode", "To a quest", "SetQuestWidget"},
          {"QuestInfoNode", "Where it is", "QuestInfoWidget"},
          {"TestMachineQuestNode", "Walk it", "TestMachineQuestWidget"},
          {"ShowDecorNode", "Decor", "DecorRewardOverlayWidget"}}},
        {"Match3Node",
         "Match-3",
         "",
         {{"LevelNode", "Levels", "LevelWidget"},
          {"LogReplayNode", "Replay", "ReplayWidget"},
          {.name = "AddTurnsNode", .title = "Turns", .widget = "AddTurnsWidget", .isVisible = IsInLevel},
          {.name = "TransformGemsNode",
           .title = "Make boosts",
           .widget = "TransformGemsWidget",
           .isVisible = IsInLevel},
          {.name = "TapEffectNode", .title = "Show taps", .onToggle = ShowTaps},
          {.name = "VersionNode", .getTitle = EngineVersion}}},
        {"CharNode",
         "People",
         "",
         {{"DressingNode", "Clothes", "DressingWidget"},
          {"CharSkinsNode", "Who has what", "CharactersSkinsWidget"},
          {"CharDialogAnimationNode", "Talk", "CharDialogAnimationWidget"}}},
        {"HacksNode",
         "Features",
         "",
         {{"BattlePassNode",
           "Passes",
           "",
           {{"BattlePassRegularNode", "Long pass", "", PassNodes(false)},
            {"BattlePassShortNode", "Short pass", "", PassNodes(true)}}},
          {"EventsNode",
           "Events",
           "",
           {{"CollectionNode", "Collection", "CollectionWidget"},
            {"StickerAlbumNode", "Album", "StickerAlbumWidget"},
            {"GachaNode", "Lucky dip", "GachaWidget"},
            {"MysteryCaseNode",
             "Cases",
             "",
             {{"MysteryCaseLuckySwitcherNode", "The next one", "MysteryCaseLuckyWidget"},
              {"ResetMysteryCaseNode", "Reset", "ResetMysteryCaseEventWidget"}}}}},
          {"BankNode", "Offers", "BankWidget"},
          {"AdsNode", "Films", "", {{"AdsSwitcherNode", "How they end", "AdsWidget"}}},
          {"AppsFlyerNode", "Attribution", "AppsFlyerWidget"},
          {"LibraryNode", "Server and library", "LibraryWidget"}}},
        {"UtilsNode",
         "Program",
         "",
         {{"AppStatsNode", "Versions", "AppStatsWidget"},
          {"BuildDateNode", "Built", "BuildDateWidget"},
          {"FpsNode", "Pace", "FpsWidget"},
          {"FrameRateNode", "Frame rate", "FrameRateWidget"},
          {"MemoryNode", "Memory", "MemoryWidget"},
          {"ScreenInfoNode", "Screen", "ScreenInfoWidget"},
          {"GraphicsApiNode", "Graphics", "GraphicsApiWidget"},
          {"MaxTexSizeNode", "Textures", "MaxTexSizeWidget"},
          {"IDFANode", "Ad id", "IDFAWidget"},
          {"TimeMachineNode", "Time", "TimeMachineWidget"},
          {"PhysicsNode", "Cloth", "MagicaPhysicsWidget"},
          {"NetNode", "Network", "NetConnectionWidget"}}},
        {.name = "RemoteDebugNode", .title = "Log by UDP", .widget = "RemoteDebugWidget", .isActiveOnStart = true},
    };
    // The last row starts switched on, so its panel opens while HUDDelegate is being built,
    // without a tap.
    return tree;
}

const PlainPanel* PlainWidget::Find(std::string_view name) {
    // Collected once, at the first search. Find hands out pointers into this vector, so it must
    // not change afterwards.
    static const std::vector<PlainPanel> panels = [] {
        std::vector<PlainPanel> all;
        for (auto* list : {&Panels::OfDevice, &Panels::OfPlayer, &Panels::OfLevel, &Panels::OfPasses, &Panels::OfOffers,
                           &Panels::OfEvents})
            std::ranges::move(list(), std::back_inserter(all));
        // The lists are joined in the order above, and the search takes the first match: if two
        // lists had a panel of the same name, the earlier list would win.
        return all;
    }();
    const auto found = std::ranges::find(panels, name, &PlainPanel::name);
    // Null is an ordinary answer here and tells MakeWidget to go on with WIDGETS.
    return found == panels.end() ? nullptr : &*found;
}

std::unique_ptr<HUDWidget> MakeWidget(std::string_view name) {
    // Plain panels come first, so an entry in WIDGETS with the name of a plain panel would not be
    // reached.
    if (const PlainPanel* panel = PlainWidget::Find(name)) return std::make_unique<PlainWidget>(*panel);
    for (const auto& [widget, make] : WIDGETS)
        if (widget == name) return make();
    // HUDPanel::Show uses the widget without a check, so a null must not be returned from here.
    // HUDDelegate::OpenWidget calls this before it makes the panel, and so an unknown name leaves
    // no empty panel behind.
    throw Base::Error("the tools have no panel " + std::string(name));
}

} // namespace Quillmont::Game
