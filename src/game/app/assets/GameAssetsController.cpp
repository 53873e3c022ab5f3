/*
 * Opens the game's asset bundles from what is already open, from the files that came with the
 * game, or from the server. Core bundles go through one chain: Preload chooses a source, Use
 * stores the factory in the row's field and waits, and the row's onReady finishes and calls
 * onDone. A failure there leads to AskForRetry, which starts Preload again, so the game waits
 * until the bundle is open. Quest and runner bundles take simpler paths that end even when a
 * bundle can't be had. CollectForUpdate and GetAssetsForUpdate fill AssetsForDownload, the shared
 * list for the background download.
 */
#include "game/app/assets/GameAssetsController.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ConditionalProcess.h"
#include "core/process/ParallelProcess.h"
#include "core/scheduler/Juggler.h"
#include "game/app/assets/AssetsHelper.h"
#include "game/app/assets/LocalBundlesHelper.h"
#include "game/app/assets/WebAssetBundleLoadingManager.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/BattlePassLibrary.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/AppContent.h"
#include "game/shell/windows/MessageWindows.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Core::BundleLibItem;
using Core::BundleLibrary;
using Core::ConditionalProcess;
using Core::Debug;
using Core::SerialProcess;
using Controller = GameAssetsController;

// Each row joins a bundle, the member that gets its factory and the step that runs once it is
// open. Callbacks keep references to the rows until loading ends, so a row must not be a local
// variable.
const Controller::CoreBundle Controller::FONTS_EU{FONTS_EU_BUNDLE_ID, &Controller::FontEu,
                                                  &Controller::ActualizeFontFallbacks};
const Controller::CoreBundle Controller::MAIN_UI{MAIN_UI_BUNDLE_ID, &Controller::MainUi, &Controller::Finish};
const Controller::CoreBundle Controller::AUDIO{AUDIO_SHARED_BUNDLE_ID, &Controller::AudioShared,
                                               &Controller::PreloadSounds};
const Controller::CoreBundle Controller::MAIN_M3{MAIN_M3_BUNDLE_ID, &Controller::MainM3, &Controller::PreloadM3Atlases};
const Controller::CoreBundle Controller::ARTDES{ARTDES_SHARED_BUNDLE_ID, &Controller::ArtdesShared,
                                                &Controller::Finish};

const BundleLibItem* GameAssetsController::FindBundle(int id) { return BundleLibrary::Get().GetItem(id); }

// The bundles that the game can't do without.

Controller::ProcessRef GameAssetsController::PerformCreateInitProcess() {
    auto process = std::make_shared<Core::ParallelProcess>(true, "GameAssetsController.PerformCreateInitProcess");
    process->AddAsyncAction(Bind(this, &Controller::InitFactories)).SetDebugTag("InitFactories");
    return process;
}

// The library is read when the process runs, not when it is created, so a new one has to be in
// place only by then. InitFactories comes last, because Preload must no longer find outdated
// factories; for those still held by their field it is done at once.
Controller::ProcessRef GameAssetsController::CreateReloadProcess() {
    auto process = std::make_shared<SerialProcess>();
    process->AddSyncAction(Bind(this, [this] {
        std::set<std::string> current;
        for (const BundleLibItem& item : BundleLibrary::Get().EnumerateItems())
            current.insert(item.bundleFile().binary);
        CleanUpIf([&](const std::string& binary) { return !current.contains(binary); });
        // The register owns the factories, so a field whose factory has left it must be cleared;
        // otherwise Preload's comparison and the users of the field would work with a pointer to
        // something gone.
        for (IAssetFactory** field :
             {&MainUi, &MainM3, &AudioShared, &FontEu, &FontCh, &FontJp, &FontKr, &ArtdesShared})
            if (*field && !IsRegistered(**field)) *field = nullptr;
        IsRunnerMetaReady = false;
    }));
    process->AddAsyncAction(Bind(this, &Controller::InitFactories));
    return process;
}

// The UI waits for the fonts, and the atlases wait for both, since PreloadAllMainUiAtlases uses
// MainUi, which is null until Use sets it. Audio waits for nothing, but where it is enabled it
// holds the atlases back too.
void GameAssetsController::InitFactories(const Action<>& onDone) {
    auto process = std::make_shared<ConditionalProcess>(true, "GameAssetsController.InitFactories");
    const auto add = [&](const char* tag, const CoreBundle& core) {
        return process->AddAsyncAction(Bind(this, [this, &core](Action<> done) { Preload(core, done); }))
            .SetDebugTag(tag);
    };
    auto fonts = add("fontItem", FONTS_EU);
    auto ui = add("mainUiItem", MAIN_UI);
    auto atlases =
        process->AddAsyncAction(Bind(this, &Controller::PreloadAllMainUiAtlases)).SetDebugTag("mainUiPreloadAllItem");
    ui.AddRequirements({fonts});
    atlases.AddRequirements({fonts, ui});
    if (const ControlClient* client = ControlLibrary::Client(); client && client->enableAudio) {
        auto audio = add("audioItem", AUDIO);
        atlases.AddRequirements({audio});
    }
    process->Execute(onDone);
}

void GameAssetsController::PreloadAllMainUiAtlases(const Action<>& onDone) {
    MainUi->PreloadAllAtlases(Bind(this, [this, onDone] {
        _uiPages = static_cast<const AssetFactory&>(*MainUi).GetBundle()->Loaded(EAssetKind::Texture);
        onDone();
    }));
}

// A missing library item is an error here and is thrown at once, although Preload itself could go
// on with a shipped file.
void GameAssetsController::PreloadMainM3(const Action<>& onDone) {
    if (!FindBundle(MAIN_M3_BUNDLE_ID)) throw Base::Error("MainM3 bundle lib item not found!");
    Preload(MAIN_M3, onDone);
}

void GameAssetsController::InitArtdesSharedFactory(const Action<>& onDone) {
    if (!FindBundle(ARTDES_SHARED_BUNDLE_ID)) return onDone(); // nothing is shared yet
    Preload(ARTDES, onDone);
}

/// From the register, the files that came with the game, or the server; at last from an older file that came with it.
void GameAssetsController::Preload(const CoreBundle& core, const Action<>& onDone) {
    const BundleLibItem* item = FindBundle(core.id);
    // A factory that the field already holds needs no second onReady. One that is in the register
    // but not in the field, for instance because something else opened it, still goes through Use.
    if (IAssetFactory* known = TryGetFactoryInCache(item)) {
        if (this->*core.field == known) return onDone();
        return Use(core, *known, onDone);
    }
    if (item && IsShipped(item->bundleFile().binary))
        return Use(core, GetLocalAssetFactory(item->bundleFile().binary, false), onDone);
    if (item) return PreloadFromWeb(core, *item, onDone);
    if (!TryUseAnyShippedVersion(core, onDone)) AskForRetry(core, onDone);
}

/// The first failure is enough to take the shipped version; where there is none, the second attempt decides.
void GameAssetsController::PreloadFromWeb(const CoreBundle& core, const BundleLibItem& item, const Action<>& onDone) {
    // Two callbacks compete for one decision: WaitFor's answer and the first bundle error. The
    // shared flag lets the one that comes first choose, so onDone is handed on only once.
    IAssetFactory& web = GetWebAssetFactory(item, true);
    const auto isDecided = std::make_shared<bool>(false);
    WaitFor(web, Bind(this, [=, this, &core, &web](bool isThere) {
                if (std::exchange(*isDecided, true)) return;
                if (isThere) Use(core, web, onDone);
                else if (!TryUseAnyShippedVersion(core, onDone)) AskForRetry(core, onDone);
            }));
    if (*isDecided) return;
    web.HandleOnBundleError(Bind(this, [=, this, &core, &web] {
        // With no shipped file the error is left alone and the flag stays false, so WaitFor's
        // answer still counts.
        if (*isDecided || !TryGetUrlOfShipped(core.id)) return;
        *isDecided = true;
        // The web factory is destroyed a frame later, because this code runs inside its own error
        // callback. The flag is already set, so an answer from WaitFor that the destruction might
        // cause is ignored.
        Core::Juggler::InvokeAfterWaitFrame(Bind(this,
                                                 [=, this, &core, &web] {
                                                     DestroyAssetFactory(&web, true);
                                                     TryUseAnyShippedVersion(core, onDone);
                                                 }),
                                            0);
    }));
}

std::optional<std::string> GameAssetsController::TryGetUrlOfShipped(int id) const {
    const auto binary = AssetsHelper::TryGetUrlInStreamingAssets(id);
    return binary && !binary->empty() && IsShipped(*binary) ? binary : std::nullopt;
}

// True means that Use has taken over, not that the bundle is open. onDone is then its business and
// the caller must do nothing more; on false, onDone has not been touched.
bool GameAssetsController::TryUseAnyShippedVersion(const CoreBundle& core, const Action<>& onDone) {
    const auto binary = TryGetUrlOfShipped(core.id);
    if (binary) Use(core, GetLocalAssetFactory(*binary, false), onDone);
    return binary.has_value();
}

// The field is set before the factory is ready, so a field that isn't null does not prove that the
// bundle is open. On failure it goes back to null before the retry, or Preload could take the
// failed factory for a finished one.
void GameAssetsController::Use(const CoreBundle& core, IAssetFactory& factory, const Action<>& onDone) {
    this->*core.field = &factory;
    WaitFor(factory, Bind(this, [=, this, &core](bool isThere) {
                if (isThere) return (this->*core.onReady)(onDone);
                this->*core.field = nullptr;
                AskForRetry(core, onDone);
            }));
}

// The retry begins again at Preload, so all sources are looked through anew. Without the pause, an
// alert that answers at once would make Preload and this method chase each other without a break.
void GameAssetsController::AskForRetry(const CoreBundle& core, const Action<>& onDone) {
    constexpr float PAUSE = 0.5f; // where nothing can be asked, the answer comes at once
    if (auto* content = AppContent::TryGet())
        Loop::Guard("the last window", [&] { content->ProvideFatalErrorOverlay(); });
    OpenAlert(
        Bind(this, [=, this,
                    &core] { Core::Juggler::Invoke(PAUSE, Bind(this, [=, this, &core] { Preload(core, onDone); })); }),
        true);
}

void GameAssetsController::PreloadSounds(const Action<>& onDone) {
    AudioShared->GetAsync<AudioDatabase>("SharedAudioDatabase",
                                         Bind(this, [this, onDone](std::shared_ptr<AudioDatabase> sounds) {
                                             SharedSounds = std::move(sounds);
                                             onDone();
                                         }));
}

/// The player needs them when the first level begins, so nobody waits for all of them.
void GameAssetsController::PreloadM3Atlases(const Action<>& onDone) {
    MainM3->PreloadAllAtlases(nullptr);
    onDone();
}

// Letters.

void GameAssetsController::ActualizeFontFallbacks(const Action<>& onDone) {
    // The fonts are fetched one after the other, and AddAsianFont comes last, because it adds its
    // letters to both of them.
    FontEu->GetAsync<Font>("MyriadPro-Regular SDF", Bind(this, [=, this](std::shared_ptr<Font> myriad) {
                               MyriadProFont = std::move(myriad);
                               FontEu->GetAsync<Font>(
                                   "Poetsen_One_MG", Bind(this, [=, this](std::shared_ptr<Font> poetsen) {
                                       PoetsenOneFont = std::move(poetsen);
                                       const Player* player = Player::TryGet();
                                       const bool isKnown = player && player->Settings;
                                       AddAsianFont(isKnown ? player->Settings->Locale() : "", onDone);
                                   }));
                           }));
}

static void AddFallback(Font& font, const std::shared_ptr<Font>& letters) {
    auto fallbacks = font.Fallbacks();
    // This can run again for the same letters after a reload, so a font that is already in the
    // list isn't added twice.
    if (std::ranges::find(fallbacks, letters) != fallbacks.end()) return;
    fallbacks.push_back(letters);
    font.SetFallbacks(std::move(fallbacks));
}

// For "jp" the row gives bundle 603 and the field FontJp, and the font is asked for under the name
// "jp" as well. Locales that are not in FONTS end at once. A bundle unknown to the library is only
// logged, so the game goes on without these letters.
void GameAssetsController::AddAsianFont(const std::string& locale, const Action<>& onDone) {
    struct Asian {
        std::string_view locale;
        int bundle;
        IAssetFactory* GameAssetsController::*field;
    };
    // The callback below keeps a pointer into this table after the method has returned, so the
    // table has to be static.
    static constexpr Asian FONTS[] = {{"ch", FONTS_CH_BUNDLE_ID, &Controller::FontCh},
                                      {"jp", FONTS_JP_BUNDLE_ID, &Controller::FontJp},
                                      {"kr", FONTS_KR_BUNDLE_ID, &Controller::FontKr}};
    const auto* asian = std::ranges::find(FONTS, locale, &Asian::locale);
    if (asian == std::end(FONTS)) return onDone();
    const BundleLibItem* item = FindBundle(asian->bundle);
    if (!item) {
        Debug::LogError("Can't init bundle for locale : " + locale);
        return onDone();
    }
    const Action<> tryAgain = Bind(this, [=, this] { AddAsianFont(locale, onDone); });
    // A bundle that opens but yields no font doesn't hold up the game: it is logged and onDone
    // still runs.
    const Action<std::shared_ptr<Font>> addLetters = Bind(this, [=, this](const std::shared_ptr<Font>& letters) {
        if (!letters) Debug::LogError("Can't load asset with locale " + locale);
        else
            for (const auto& font : {MyriadProFont, PoetsenOneFont}) AddFallback(*font, letters);
        onDone();
    });
    IAssetFactory& factory = GetAssetFactory(item, true);
    WaitFor(factory, Bind(this, [=, this, &factory](bool isThere) {
                // A bundle that can't be opened does hold it up: after the alert and half a second
                // the whole method runs again, and onDone waits until one run gets through.
                if (!isThere) return OpenAlert(Bind(this, [=] { Core::Juggler::Invoke(0.5f, tryAgain); }), true);
                this->*asian->field = &factory;
                factory.GetAsync<Font>(locale, addLetters, true);
            }));
}

// What comes later.

Controller::ProcessRef GameAssetsController::PreloadRunnerMetaGame() {
    auto process = std::make_shared<SerialProcess>();
    // The counter is shared, because the callbacks write to it after this method has returned.
    // Loading begins while the process is being built; its steps only wait, and a failure ends a
    // step too.
    const auto ready = std::make_shared<int>(0);
    int count = 0;
    for (const int id : {RunnerMetaAssetsId, RunnerMetaScenesId}) {
        const BundleLibItem* item = FindBundle(id);
        if (!item) continue;
        ++count;
        IAssetFactory& factory = GetAssetFactory(item, false); // both are on their way now
        process->AddAsyncAction(Bind(this, [this, ready, &factory](Action<> done) {
            WaitFor(factory, [ready, done](bool isThere) {
                *ready += isThere;
                done();
            });
        }));
    }
    // Both bundles must be known and open. If the library has only one of them and it loads, count
    // and ready are both 1, and the flag is still false.
    process->AddSyncAction(Bind(this, [this, ready, count] { IsRunnerMetaReady = count == 2 && *ready == count; }));
    return process;
}

// Nulls are removed at the end, so callers can dereference each entry.
std::vector<const BundleLibItem*> GameAssetsController::BundlesOf(const QuestLibItem& quest) {
    std::vector<const BundleLibItem*> bundles;
    if (const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(&quest))
        bundles.push_back(chapter->AssetBundle());
    bundles.push_back(quest.BundleLibItem());
    if (quest.decor != 0)
        for (const DecorSkinLibItem* skin : DecorSkinLibrary::Get().EnumerateDefaultSkinsForDecor(quest.decor))
            bundles.push_back(FindBundle(skin->bundleId));
    std::erase(bundles, nullptr);
    return bundles;
}

// This asks for more than PreloadAssetsForQuest fetches: when the quest ends its chapter, the next
// chapter's bundle counts here as well.
bool GameAssetsController::HasAssetsForQuest(const QuestLibItem& quest) {
    std::vector<const BundleLibItem*> bundles = BundlesOf(quest);
    const QuestController* quests = Player::Get().Quests;
    if (quests && quests->IsQuestGonnaCompleteChapter(quest))
        if (const QuestChapterLibItem* next = quests->FindNextChapter())
            if (const BundleLibItem* bundle = next->AssetBundle()) bundles.push_back(bundle);
    return std::ranges::none_of(bundles, [](const BundleLibItem* bundle) {
        const std::string& file = bundle->bundleFile().binary;
        // A bundle without a file name is no obstacle, as there is nothing to fetch for it;
        // DownloadAsset passes over it in the same way.
        const bool isOld = !file.empty() && LocalBundlesHelper::CheckLocalBundleNeedUpdate(*bundle);
        if (isOld) Core::Debug::LogWarning("need update " + file);
        return isOld;
    });
}

Controller::ProcessRef GameAssetsController::PreloadAssetsForQuest(const QuestLibItem& quest, const OnError& onError) {
    auto process = std::make_shared<SerialProcess>();
    for (const BundleLibItem* bundle : BundlesOf(quest))
        process->AddAsyncAction(
            Bind(this, [this, bundle, onError](Action<> done) { DownloadAsset(*bundle, onError, done); }));
    return process;
}

void GameAssetsController::DownloadAsset(const BundleLibItem& bundle, const OnError& onError, const Action<>& onDone) {
    if (bundle.bundleFile().binary.empty()) return onDone();
    // This must be asked before GetAssetFactory, after which the register would know the factory
    // in any case. Only a factory opened here may be closed again; one that was there before may
    // have other users.
    const bool isOwn = !TryGetFactoryInCache(&bundle);
    IAssetFactory& factory = GetAssetFactory(&bundle, false);
    WaitFor(factory, Bind(this, [this, isOwn, &factory, &bundle, onError, onDone](bool isThere) {
                if (!isThere) onError(bundle);
                else if (isOwn) DestroyAssetFactory(&factory, false); // who needs it opens it from the disk
                onDone();
            }));
}

// The order here becomes the order of the download list, with the chapters last. The add helper
// leaves out nulls and repeats, but the chapters are appended as they come, so the result can hold
// a bundle twice; GetAssetsForUpdate sorts that out.
Controller::Bundles GameAssetsController::CollectForUpdate(int chaptersCountForReloading) {
    Bundles bundles;
    const auto add = [&](BundleLibItem* bundle) {
        if (bundle && std::ranges::none_of(bundles, [&](const auto* other) { return other->id == bundle->id; }))
            bundles.push_back(bundle);
    };
    const auto find = [](int id) { return BundleLibrary::Get().GetItem(id); };
    for (const BankLibItem& item : BankLibrary::Get().EnumerateItems()) add(item.Bundle());
    for (const BattlePassLibItem& pass : BattlePassLibrary::Get().EnumerateItems()) {
        add(find(pass.artBundle));
        add(find(pass.uiBundle));
    }
    for (const Save::DecorItem& placed : Player::Get().GetData().decorData.decorItems) {
        // Placed items with no state, or with "state" in it in upper or lower case, are passed
        // over: "State_2" becomes "state_2" and is skipped.
        if (placed.state.empty() || Base::ToLower(placed.state).find("state") != std::string::npos) continue;
        if (const DecorLibItem* decor = DecorLibrary::Get().GetItemByScenePath(placed.decorPath))
            for (const DecorSkinLibItem* skin : DecorSkinLibrary::Get().EnumerateItemsForDecor(decor->id))
                add(find(skin->bundleId));
    }
    for (const NpcSkinLibItem& skin : NpcSkinLibrary::Get().EnumerateItems()) add(skin.AssetBundle());
    if (LibrariesData* document = GameLibraryController::Get().CurrentData()) {
        const Bundles chapters =
            LibrariesDataUtil::GetBundlesForStartPlusNextChapters(*document, chaptersCountForReloading);
        bundles.insert(bundles.end(), chapters.begin(), chapters.end());
    }
    return bundles;
}

// An entry keeps its state from earlier rounds. With 7 already in the list and 7, 9, 9 collected,
// just 9 is added, and only once. Growth can move the entries, so don't keep references to single
// ones across calls.
std::vector<Controller::Update>& GameAssetsController::GetAssetsForUpdate(int chaptersCountForReloading) {
    for (const BundleLibItem* bundle : CollectForUpdate(chaptersCountForReloading))
        if (!bundle->bundleFile().binary.empty() && LocalBundlesHelper::CheckLocalBundleNeedUpdate(*bundle) &&
            std::ranges::find(AssetsForDownload, bundle->id, &Update::bundleId) == AssetsForDownload.end())
            AssetsForDownload.push_back({bundle->id});
    return AssetsForDownload;
}

// Waiting and failed entries both count as not downloaded.
int GameAssetsController::GetDownloadedBundlesCount() const {
    return static_cast<int>(std::ranges::count(AssetsForDownload, Downloaded, &Update::state));
}

} // namespace Quillmont::Game
