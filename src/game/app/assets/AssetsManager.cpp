/*
 * Fetches bundles and then levels ahead of need, one at a time, in rounds. CheckAssetsForUpdate
 * decides what is wanted, and Restart begins a round unless something is under way. The end of
 * each download reports the result and starts the next one, until nothing is left to try or too
 * many bundles fail in a row. DownloadIsPaused is looked at between downloads, so setting it lets
 * the current one finish. Completed chapters and a returning connection start new rounds.
 */
#include "game/app/assets/AssetsManager.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "core/scheduler/Juggler.h"
#include "core/util/InternetChecker.h"
#include "core/util/TimeUtil.h"
#include "game/player/Player.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "platform/assets/BundleCache.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::BundleLibItem;
using Core::Debug;

namespace {

const QuestController* Quests() {
    const Player* player = Player::TryGet();
    return player ? player->Quests : nullptr;
}

std::map<std::string, std::uint32_t> LevelSizes() {
    std::map<std::string, std::uint32_t> sizes;
    // Event levels are entered second, so their size wins when both libraries name the same file.
    for (const LevelLibItem& level : LevelLibrary::Get().EnumerateItems()) sizes[level.file] = level.size;
    for (const LevelLibItem& level : EventLevelLibrary::Get().EnumerateItems()) sizes[level.file] = level.size;
    return sizes;
}

// The action is taken by value: the coroutine goes on after the caller has returned, when a
// reference would point to nothing.
Routine CallAfter(float seconds, Base::Action<> action) {
    co_await WaitReal{seconds};
    action();
}

} // namespace

void AssetsManager::Initialize() {
    constexpr int FEWEST_DAYS = 30;
    // The setting can lengthen the expiry but not shorten it below 30 days: 7 becomes 30, while 45
    // stays 45.
    const int days = std::max(FEWEST_DAYS, ControlLibrary::Client()->bundlesCacheExpiration);
    BundleCache::SetExpirationDelay(std::int64_t{days} * Core::TimeUtil::SECONDS_PER_DAY);
    _onlineStatus = Reachability::OnChanged().Subscribe(
        Bind(this, [this](EReachability kind) { OnChange_OnlineStatus(kind != EReachability::None); }));
    // Chapter events are heard only if the player exists by now, so Initialize belongs after the
    // player is loaded.
    if (const Player* player = Player::TryGet(); player && player->Quests) {
        _chapterComplete = player->Quests->OnChapterComplete.Subscribe(Bind(this, &AssetsManager::OnChapterComplete));
        _chapterLeft = player->Quests->OnChapterCompleteAfterSwithToScreen.Subscribe(
            Bind(this, &AssetsManager::OnChapterCompleteAfterSwithToScreen));
    }
}

void AssetsManager::Clear() {
    for (Base::Subscription* subscription : {&_onlineStatus, &_chapterComplete, &_chapterLeft}) subscription->Reset();
    Core::Juggler::StopRoutine(std::exchange(_pause, {}));
    // A download still under way may end after this, and the flag keeps its handler from starting
    // another.
    DownloadIsPaused = true;
}

void AssetsManager::CheckAssetsForUpdate(bool checkLevels) {
    const ControlClient& client = *ControlLibrary::Client();
    // A setting of -1 means as many chapters as lastChapter says, and 0 turns the check off.
    const int count = client.chaptersCountForReloading == -1 ? client.lastChapter : client.chaptersCountForReloading;
    if (count == 0) return;
    const QuestController* quests = Quests();
    const int current = quests ? quests->CurrentChapterOrder() : 0;
    // With current chapter 4, a count of 3 and lastChapter 20 this gives min(6, 19) = 6.
    // OnChapterComplete compares against it to see when the next chapters are due.
    _lastLoadedChapter = std::min(current + count - 1, client.lastChapter - 1);
    GameAssetsController::Get().GetAssetsForUpdate(count);
    // The level list is left alone while a level is being fetched or the pause after one runs,
    // because the round is still working through it.
    if (!checkLevels || _isLevelRunning) return;
    const Player* player = Player::TryGet();
    const auto next = player && player->Levels ? static_cast<std::size_t>(player->Levels->CurrentLevelOrder()) : 0;
    std::vector<std::string> levels, eventLevels;
    const std::vector<LevelLibItem*>& byOrder = LevelLibrary::Get().LevelsByOrder();
    // Starts at the player's current level but not below 1, so place 0 in the list is passed over.
    // Gaps in the order are logged and skipped.
    for (std::size_t order = std::max<std::size_t>(next, 1); order < byOrder.size(); ++order)
        if (const LevelLibItem* level = byOrder[order]) levels.push_back(level->file);
        else Core::Debug::LogErrorFormat("Нет уровня с порядковым номером {0}", order);
    for (const LevelLibItem& level : EventLevelLibrary::Get().EnumerateItems()) eventLevels.push_back(level.file);
    _levels.FindLevelsForDownload(levels, eventLevels);
}

void AssetsManager::UpdateAssets() { Restart(); }

/// What is under way goes on, and then the round with it.
void AssetsManager::Restart() {
    HasErrors = false;
    _failedInARow = 0;
    if (!_loader && !_isLevelRunning) UpdateBundles(false);
}

// Starts the first bundle that still needs fetching and returns; OnBundleEnded calls it again for
// the next. When no bundle is left, the levels follow. skipWithError passes over those marked
// Failed, which would otherwise be picked again at once and keep the round from ending.
void AssetsManager::UpdateBundles(bool skipWithError) {
    using enum GameAssetsController::EUpdateState;
    for (auto& update : GameAssetsController::Get().AssetsForDownload) {
        if (update.state == Downloaded || (skipWithError && update.state == Failed)) continue;
        const BundleLibItem* bundle = GameAssetsController::FindBundle(update.bundleId);
        if (!bundle) { // another library knows nothing of it: nobody will miss it
            update.state = Downloaded;
            continue;
        }
        _loader = std::make_unique<WebAssetBundleLoader>(*bundle);
        // The handlers go in before ProcessRequest, since the download may end within that call.
        _loader->HandleOnStart(
            Bind(this, [this, bundle](RequestRef request) { OnStart_AssetDownload(bundle, std::move(request)); }));
        const auto onEnded = [=, this](bool isDone) { OnBundleEnded(*bundle, isDone, skipWithError); };
        _loader->HandleOnComplete(Bind(this, [onEnded](const AssetBundleLoader::BundleRef&) { onEnded(true); }));
        _loader->HandleOnError(Bind(this, [onEnded](const std::string&) { onEnded(false); }));
        return _loader->ProcessRequest(false);
    }
    UpdateLevels(false);
}

/// After a few failures in a row nobody is there: the others wait for the next round.
void AssetsManager::OnBundleEnded(const BundleLibItem& bundle, bool isDone, bool skipWithError) {
    constexpr int FEW = 3;
    using enum GameAssetsController::EUpdateState;
    if (!isDone) Debug::LogError("AssetManager. Error download: " + bundle.bundleFile().binary);
    for (auto& update : GameAssetsController::Get().AssetsForDownload)
        if (update.bundleId == bundle.id) update.state = isDone ? Downloaded : Failed;
    // Has to be read before the loader is moved away below.
    const std::int64_t time = Core::TimeUtil::GetTimestampInMilliseconds() - _loader->LoadingStartTimestamp;
    GameAnalyticsController::LogEvent(Records::DownloadsBundlesData("in_session", bundle.id, bundle.bundleFile().size,
                                                                    isDone ? "complete" : "failed",
                                                                    static_cast<std::uint32_t>(time)));
    // This runs inside the loader's own handler, so the loader must live until the function
    // returns. Emptying the member first also lets a listener of the events below start a new
    // download.
    const auto loader = std::move(_loader); // the caller
    (isDone ? OnComplete_AssetDownload : OnError_AssetDownload).Raise(&bundle);
    _failedInARow = isDone ? 0 : _failedInARow + 1;
    // A listener may have started the next bundle already, and a second loader would replace it.
    if (DownloadIsPaused || _loader) return;
    // The third failure in a row makes the count 3 and ends the round, without trying the levels
    // either. Once a bundle has failed, skipWithError stays true for the rest of the round.
    if (_failedInARow < FEW) UpdateBundles(skipWithError || !isDone);
    else EndRound();
}

void AssetsManager::UpdateLevels(bool skipWithError) {
    for (const auto& level : _levels.LevelsForDownload()) {
        // A state of 1 means downloaded and -1 failed, as OnLevelEnded sets them.
        if (level->state == 1 || (skipWithError && level->state == -1)) continue;
        _isLevelRunning = true;
        // A level has no bundle and no request to show, so listeners get null for both.
        OnStart_AssetDownload(nullptr, nullptr);
        return _levels.DownloadLevel(
            level->fileName, Bind(this, [=, this](bool isDone) { OnLevelEnded(*level, isDone, skipWithError); }));
    }
    EndRound();
}

// Counts what is missing, so with 12 wanted and 10 there HasErrors becomes true and listeners hear
// false. The flags are set before the call, so that a listener can start a new round from it.
void AssetsManager::EndRound() {
    const int missing = TotalCount() - UpdatedCount();
    DownloadIsPaused = true;
    HasErrors = missing > 0;
    OnAllAssetsLoaded(missing < 1);
}

// Unlike bundles, failed levels are not counted, so the round goes on through the whole list.
void AssetsManager::OnLevelEnded(M3::LevelImporterFactory::Download& level, bool isDone, bool skipWithError) {
    constexpr float PAUSE = 0.05f;
    _isLevelRunning = false;
    level.state = isDone ? 1 : -1;
    if (!isDone) Debug::LogErrorFormat("AssetManager. Error download level id: {0}", level.fileName);
    (isDone ? OnComplete_AssetDownload : OnError_AssetDownload).Raise(nullptr);
    if (DownloadIsPaused || _loader || _isLevelRunning) return;
    // Stays true during the pause so that Restart does not begin a second round beside this one.
    _isLevelRunning = true; // until the pause is over
    _pause = Core::Juggler::StartRoutine(CallAfter(PAUSE, Bind(this, [this, skip = skipWithError || !isDone] {
                                                       _isLevelRunning = false;
                                                       // Looks at the flag again, because the connection
                                                       // may have gone during the pause.
                                                       if (!DownloadIsPaused) UpdateLevels(skip);
                                                   })));
}

// What the player has reached.

void AssetsManager::OnChapterComplete(const QuestChapterLibItem&) {
    const QuestController* quests = Quests();
    // Nothing happens while enough chapters lie ahead. With _lastLoadedChapter 6 and
    // chaptersCountBeforeEnd 1, chapters below 5 return here, and chapter 5 asks for more.
    if (!quests ||
        quests->CurrentChapterOrder() < _lastLoadedChapter - ControlLibrary::Client()->chaptersCountBeforeEnd)
        return;
    CheckAssetsForUpdate(false);
    // Offline the list is already renewed, and the download starts when the connection returns.
    if (!Core::InternetChecker::IsConnectionAvailable()) return;
    // EndRound left this set, and without clearing it the new round would stop after its first
    // download.
    DownloadIsPaused = false;
    Restart();
}

/// Nobody plays it again.
void AssetsManager::OnChapterCompleteAfterSwithToScreen(const QuestChapterLibItem& chapter) {
    if (const BundleLibItem* bundle = chapter.AssetBundle()) {
        AssetsController& assets = AssetsController::Get();
        // Unloads the bundle with its objects before its file leaves the cache. The lookup may
        // give null, which is ignored.
        assets.DestroyAssetFactory(assets.TryGetFactoryInCache(bundle), true);
        AssetsController::DeleteBundleFromCache(*bundle);
    }
    // For the quests only the cached files are deleted; their factories, if there are any, stay
    // registered.
    for (const QuestLibItem* quest : chapter.GetQuests())
        if (const BundleLibItem* bundle = quest ? quest->BundleLibItem() : nullptr)
            AssetsController::DeleteBundleFromCache(*bundle);
}

void AssetsManager::OnChange_OnlineStatus(bool isConnected) {
    // Losing the connection does not cancel the current download, it just keeps the next from
    // starting.
    DownloadIsPaused = !isConnected;
    if (isConnected) Restart();
}

// Figures.

int AssetsManager::TotalCount() const {
    return static_cast<int>(GameAssetsController::Get().AssetsForDownload.size() + _levels.LevelsForDownloadCount());
}

int AssetsManager::UpdatedCount() const {
    return GameAssetsController::Get().GetDownloadedBundlesCount() + _levels.GetDownloadedLevelCount();
}

// Bundles or levels that the libraries don't know add nothing, so the sum can be lower than the
// counts suggest.
std::uint32_t AssetsManager::CountBytes(bool onlyDownloaded) const {
    std::uint32_t bytes = 0;
    for (const auto& update : GameAssetsController::Get().AssetsForDownload)
        if (const BundleLibItem* bundle = GameAssetsController::FindBundle(update.bundleId);
            bundle && (!onlyDownloaded || update.state == GameAssetsController::Downloaded))
            bytes += bundle->bundleFile().size;
    // Spares building the size table from both level libraries when there is no level to look up.
    if (_levels.LevelsForDownload().empty()) return bytes;
    const auto sizes = LevelSizes();
    for (const auto& level : _levels.LevelsForDownload())
        if (const auto size = sizes.find(level->fileName);
            size != sizes.end() && (!onlyDownloaded || level->state == 1))
            bytes += size->second;
    return bytes;
}

} // namespace Quillmont::Game
