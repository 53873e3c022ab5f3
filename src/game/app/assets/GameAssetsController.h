#pragma once
#include "game/app/assets/AssetsController.h"
#include "game/player/library/QuestLibraries.h"
#include "platform/audio/AudioClip.h"

namespace Quillmont::Game {

/// The game's bundles: those that it can't do without, those of the next quests, and those to be fetched for later.
class GameAssetsController final : public AssetsController {
public:
    // Numbers that the library never changes.
    static constexpr int FONTS_CH_BUNDLE_ID = 0, AUDIO_SHARED_BUNDLE_ID = 1, FONTS_EU_BUNDLE_ID = 2,
                         MAIN_M3_BUNDLE_ID = 3, MAIN_UI_BUNDLE_ID = 4, ARTDES_SHARED_BUNDLE_ID = 5,
                         FONTS_JP_BUNDLE_ID = 603, FONTS_KR_BUNDLE_ID = 604, RunnerMetaAssetsId = 4219,
                         RunnerMetaScenesId = 4220;
    /// Null when the library has no such bundle.
    static const Core::BundleLibItem* FindBundle(int id);

    static GameAssetsController* TryGet() { return static_cast<GameAssetsController*>(AssetsController::TryGet()); }
    static GameAssetsController& Get() { return static_cast<GameAssetsController&>(AssetsController::Get()); }

    /// Null until they are chosen; the register owns them.
    IAssetFactory *MainUi = nullptr, *MainM3 = nullptr, *AudioShared = nullptr, *FontEu = nullptr, *FontCh = nullptr,
                  *FontJp = nullptr, *FontKr = nullptr, *ArtdesShared = nullptr;
    /// The letters of all texts; those of other scripts are added to them.
    std::shared_ptr<Platform::Font> MyriadProFont, PoetsenOneFont;
    std::shared_ptr<Platform::AudioDatabase> SharedSounds;
    bool IsRunnerMetaReady = false;

    /// Anew after another library may have come: bundles whose files are the same stay open.
    ProcessRef CreateReloadProcess();
    void InitFactories(const Base::Action<>& onDone);
    void PreloadMainM3(const Base::Action<>& onDone);
    void InitArtdesSharedFactory(const Base::Action<>& onDone);
    ProcessRef PreloadRunnerMetaGame();
    void PreloadAllMainUiAtlases(const Base::Action<>& onDone);
    void PreloadAllMainUiAssets(const Base::Action<>& onDone) { MainUi->PreloadAllAssets(onDone); }

    /// What a quest shows lies on the device, and so does the next chapter when this one ends with it.
    static bool HasAssetsForQuest(const QuestLibItem& quest);
    using OnError = Base::Action<const Core::BundleLibItem&>;
    /// What a quest shows. It ends in any case; `onError` hears of each bundle that cannot be had.
    ProcessRef PreloadAssetsForQuest(const QuestLibItem& quest, const OnError& onError = nullptr);
    void DownloadAsset(const Core::BundleLibItem& bundle, const OnError& onError, const Base::Action<>& onDone);

    enum EUpdateState { Failed = -1, Waiting = 0, Downloaded = 1 };
    struct Update {
        int bundleId;
        EUpdateState state = Waiting;
    };
    /// In the order in which they are to come. Nothing ever leaves the list.
    std::vector<Update> AssetsForDownload;
    std::vector<Update>& GetAssetsForUpdate(int chaptersCountForReloading);
    int GetDownloadedBundlesCount() const;

private:
    /// Windows are to open at once, so their pictures stay.
    std::vector<std::shared_ptr<Platform::Asset>> _uiPages;

    /// A bundle without which the game does not go on.
    struct CoreBundle {
        int id;
        IAssetFactory* GameAssetsController::*field;
        void (GameAssetsController::*onReady)(const Base::Action<>& onDone);
    };
    static const CoreBundle FONTS_EU, MAIN_UI, AUDIO, MAIN_M3, ARTDES;

    ProcessRef PerformCreateInitProcess() override;
    void Preload(const CoreBundle& core, const Base::Action<>& onDone);
    void PreloadFromWeb(const CoreBundle& core, const Core::BundleLibItem& item, const Base::Action<>& onDone);
    std::optional<std::string> TryGetUrlOfShipped(int id) const;
    bool TryUseAnyShippedVersion(const CoreBundle& core, const Base::Action<>& onDone);
    void Use(const CoreBundle& core, IAssetFactory& factory, const Base::Action<>& onDone);
    void AskForRetry(const CoreBundle& core, const Base::Action<>& onDone);

    void Finish(const Base::Action<>& onDone) { onDone(); }
    void ActualizeFontFallbacks(const Base::Action<>& onDone);
    void AddAsianFont(const std::string& locale, const Base::Action<>& onDone);
    void PreloadSounds(const Base::Action<>& onDone);
    void PreloadM3Atlases(const Base::Action<>& onDone);

    static std::vector<const Core::BundleLibItem*> BundlesOf(const QuestLibItem& quest);
    Bundles CollectForUpdate(int chaptersCountForReloading);
};

} // namespace Quillmont::Game
