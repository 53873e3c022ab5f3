/*
 * Lists the account windows that the debug tools can open, and makes up the data that some of them
 * take. AccountWindowRows names one opener in each row, and the helpers above it supply sample
 * saves and presents as arguments.
 */
#include "core/util/TimeUtil.h"
#include "game/debug/windows/WindowRows.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/sync/SyncGame.h"
#include "game/services/server/GameResponses.h"
#include "game/shell/windows/AccountWindows.h"

namespace Quillmont::Game {
namespace {

const RewardLibItem* PresentOfType(std::string_view type) {
    // The loop variable must stay a reference, as its address is handed out. The first present of
    // the type wins, and null means that there is none.
    for (const RewardLibItem& present : RewardLibrary::Get().EnumerateItems())
        if (present.type == type) return &present;
    return nullptr;
}
PlayerDataRef SaveAtLevel(std::uint32_t order) {
    auto save = std::make_shared<Save::PlayerData>();
    save->levels.currentLevelOrder = order;
    // Level 12 gives 1200 of each currency and level 20 gives 2000, so the two saves can be told
    // apart. Only currencies that a new save already lists get a count.
    for (auto& currency : save->moneyData.currencyCounts) currency.count = static_cast<int>(order) * 100;
    return save;
}
std::shared_ptr<const ResponseGame> ServerSaveAtLevel(std::uint32_t order) {
    auto game = std::make_shared<ResponseGame>();
    game->lastSyncStamp = Core::TimeUtil::GetTimestampInMilliseconds();
    // Copies the sample save into the answer, which is stamped with the present time.
    game->syncData = *SaveAtLevel(order);
    return game;
}

} // namespace

std::vector<WindowRow> AccountWindowRows() {
    return {
        WINDOW_ROW(OpenMainSettingsWindow),
        WINDOW_ROW(OpenAdvancedSettingsWindow),
        WINDOW_ROW(OpenLanguageSettingsWindow),
        WINDOW_ROW(OpenAvatarNicknameWindow),
        WINDOW_ROW(OpenDeleteAccountWindow),
        WINDOW_ROW(OpenPrivacyPolicyWindow),
        WINDOW_ROW(OpenEnableNotificationsWindow),
        WINDOW_ROW(OpenSocialLoginWindow),
        WINDOW_ROW(OpenSocialLoginRewardWindow),
        WINDOW_ROW(OpenSocialLoginErrorWindow),
        WINDOW_ROW(OpenVersionControlWindow, nullptr, SaveAtLevel(12), ServerSaveAtLevel(20)),
        WINDOW_ROW(OpenVersionAlertWindow, nullptr, SaveAtLevel(12)),
        WINDOW_ROW(OpenToSupportWindow),
        WINDOW_ROW(OpenReferalWindow),
        WINDOW_ROW(OpenAskIDFANoRewardWindow),
        WINDOW_ROW(OpenAskIDFAWindow, PresentOfType("idfa_accept"), PresentOfType("idfa_refused")),
    };
}

} // namespace Quillmont::Game
