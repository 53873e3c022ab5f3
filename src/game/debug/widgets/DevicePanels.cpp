/*
 * Describes small panels for the device, the running program and the story as rows of one table,
 * which OfDevice returns. A row names functions that fetch its text, its choice or what its
 * buttons do, so values are read when a function is called and not when the table is made. The
 * player, the library and the story may be absent, and the texts then show a dash or nothing in
 * their place.
 */
#include "base/Text.h"
#include "core/config/ConfigurationData.h"
#include "core/library/BundleLibrary.h"
#include "core/logging/DebugLogger.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "engine/rules/M3Diff.h"
#include "game/debug/widgets/Panels.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/people/Swing.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/quests/QuestController.h"
#include "game/services/device/OperatingSystem.h"
#include "game/shell/Skipper.h"
#include "platform/device/Device.h"
#include "platform/device/Outside.h"
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include <chrono>
#include <filesystem>

namespace Quillmont::Game {

using namespace Platform;
using EThen = PanelButton::EThen;

namespace {

/// When the program was linked.
std::int64_t BuildTime() {
    namespace fs = std::filesystem;
    // One error code serves both calls. If the link to the running program can't be read, the path
    // is empty and asking for its time fails too, so the check at the end covers both.
    std::error_code fault;
    const auto written = fs::last_write_time(fs::read_symlink("/proc/self/exe", fault), fault);
    // The file clock may count from another beginning than the system clock, so the time is
    // converted before its seconds are taken.
    const auto since = std::chrono::file_clock::to_sys(written).time_since_epoch();
    return fault ? 0 : std::chrono::duration_cast<std::chrono::seconds>(since).count();
}

std::string BuildDate() {
    const Core::DateTime at = Core::TimeUtil::TimestampToDateTime(static_cast<double>(BuildTime()));
    // D2 fills up to two digits, so that the third of May reads 05-03.
    return Base::Format("{0}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2}", at.year, at.month, at.day, at.hour, at.minute,
                        at.second);
}

std::string Or(const std::string& text, const char* otherwise) { return text.empty() ? otherwise : text; }

std::string AppStats() {
    // Either can be null here. A missing library or player gives "-" for its line, while the other
    // lines are still filled. Of the two Russian words for the library, the first says that it is
    // up to date and the second that it comes from the cache.
    const GameLibraryController* library = GameLibraryController::TryGet();
    const Player* player = Player::TryGet();
    return "Build: " + Or(OperatingSystem::GameVersion(), "-") +
           Base::Format("\nMatch-3: {0}.{1} (core:{2})", Match3::M3Diff::VERSION, Match3::M3Diff::MINOR_VERSION,
                        Match3::M3Diff::CORE_VERSION) +
           "\nAssets: " + Or(Core::BundleLibItem::PREFERRED_ASSET_VARIANT, "-") +
           "\nLibrary: " + GameLibraryController::GetCurrentVersionForShow() + ", " +
           (!library                     ? "-"
            : library->CurrentIsActual() ? "Актуальная"
                                         : "Из кэша") +
           "\nUser: " + (player && player->Settings ? Base::ToText(player->Settings->Id()) : "-");
}

std::string IdsOf(const QuestController* story) {
    std::vector<std::string> ids;
    // Without a story the list stays empty and joins to an empty text, so callers may pass null.
    if (story)
        for (const auto& quest : story->CurrentQuests()) ids.push_back(Base::ToText(quest.id));
    return Base::Join(ids, ", ");
}

std::string QuestInfo() {
    const Player* player = Player::TryGet();
    const auto* story = QuestsCutscenesController::TryGet();
    return "Quests ids: " + IdsOf(player ? player->Quests : nullptr) +
           "\nHub quests ids: " + IdsOf(player ? player->HubQuests : nullptr) +
           "\nCutscenes: " + Base::Join(story ? story->PlayerNames() : std::vector<std::string>(), ", ");
}

std::string Identifier() {
    // The first line tells whether there is an identifier at all, the second gives it and is empty
    // if there is none.
    const std::string id = Outside::Get().RequestAdvertisingIdentifier();
    return Base::Format("{0}\n{1}", !id.empty(), id);
}

void CopyIdentifier() {
    const std::string id = Outside::Get().RequestAdvertisingIdentifier();
    // An empty identifier is not copied, so the clipboard keeps what it had.
    if (!id.empty()) Outside::Get().PushToClipboard(id);
}

// The options of FrameRateWidget list the same rates in the same order, because a choice is passed
// as its position. Change both together.
constexpr std::array FRAME_RATES{30, 45, 60};

int ChosenFrameRate() {
    const auto found = std::ranges::find(FRAME_RATES, Loop::TargetFrameRate());
    // A rate of 45 gives 1. One that is not in the list, such as 50, gives -1, and no option is
    // marked.
    return found == FRAME_RATES.end() ? -1 : static_cast<int>(found - FRAME_RATES.begin());
}

void ChooseFrameRate(int option) {
    // A negative option means that none is chosen and leaves the rate alone. The upper end is not
    // checked, so an option has to be below the number of rates.
    if (option >= 0) Loop::SetTargetFrameRate(FRAME_RATES[static_cast<std::size_t>(option)]);
}

} // namespace

std::vector<PlainPanel> Panels::OfDevice() {
    constexpr float OFTEN = 10;
    // The rows with a single option are switches: `choose` ignores the position it gets and flips
    // the state, and `chosen` answers 0 for on and -1 for off. The names before the values have to
    // follow the order in which PlainPanel declares its fields. In TimeMachineWidget, Number(0)
    // reads the first field, which begins with 1, the same pace that Reset sets.
    return {
        {.name = "BuildDateWidget", .title = "Built", .text = BuildDate},
        {.name = "MemoryWidget",
         .title = "Memory",
         .text =
             [] {
                 return Base::Format("{0}/{1} Mb", OperatingSystem::UsedRamMemory(),
                                     Device::GetFacts().memoryMegabytes);
             },
         .textEvery = OFTEN},
        {.name = "GraphicsApiWidget", .title = "Graphics", .text = [] { return Device::GetFacts().graphicsApi; }},
        {.name = "MaxTexSizeWidget",
         .title = "Largest texture",
         .text = [] { return Base::ToText(Device::GetFacts().maxTextureSize); }},
        {.name = "ScreenInfoWidget",
         .title = "Screen",
         .text = [] { return Base::Format("{0}\n{1}", Screen::Size().x, Screen::Size().y); },
         .textEvery = PlainPanel::ALWAYS},
        {.name = "FrameRateWidget",
         .title = "Frames per second",
         .choice = {.options = {"30", "45", "60"}, .choose = ChooseFrameRate, .chosen = ChosenFrameRate}},
        {.name = "IDFAWidget",
         .title = "Advertising id",
         .text = Identifier,
         .buttons = {{"Copy", CopyIdentifier, EThen::Stay}}},
        {.name = "AppStatsWidget",
         .title = "This program",
         .text = AppStats,
         .buttons = {{"Send log", &Core::DebugLogger::ForceSendLogForm, EThen::Close}}},
        {.name = "QuestInfoWidget", .title = "Story", .text = QuestInfo, .textEvery = PlainPanel::ALWAYS},
        {.name = "SkipperWidget",
         .title = "Skip",
         .text = &Skipper::Tags,
         .textEvery = PlainPanel::ALWAYS,
         .buttons = {{"Skip", &Skipper::Skip, EThen::Stay}}},
        {.name = "MagicaPhysicsWidget",
         .title = "Hair and skirts",
         .choice = {.options = {"Swing"},
                    .choose = [](int) { Swing::isOn = !Swing::isOn; },
                    .chosen = [] { return Swing::isOn ? 0 : -1; }}},
        {.name = "NetConnectionWidget",
         .title = "Connection",
         .choice = {.options = {"Internet"},
                    .choose = [](int) { Core::InternetChecker::ToggleDebugInternetConnection(); },
                    .chosen = [] { return Core::InternetChecker::IsConnectionAvailable() ? 0 : -1; }}},
        {.name = "TimeMachineWidget",
         .title = "Pace of time",
         .fields = {{"Times as fast", "1"}},
         .buttons = {{"Apply", [](const PanelInput& in) { Time::SetScale(static_cast<float>(in.Number(0))); }},
                     {"Reset", [] { Time::SetScale(1); }}}},
    };
}

} // namespace Quillmont::Game
