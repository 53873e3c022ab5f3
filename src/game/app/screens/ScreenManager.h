#pragma once
#include "game/app/screens/LastSight.h"
#include "game/shell/IGameScreens.h"
#include "game/shell/MainScreen.h"

namespace Quillmont::Game {

struct StartLevelEventData;

/// The game's screens and every way between them.
class ScreenManager final : public IGameScreens {
public:
    using Done = Base::Action<>;

    static ScreenManager* TryGet() { return static_cast<ScreenManager*>(IGameScreens::TryGet()); }
    static ScreenManager& Get() { return static_cast<ScreenManager&>(IGameScreens::Get()); }

    // Start.

    void PreLoadMainScreens(int targetLocationId, Done onDone);
    void PreSwitchToStartScreen(const std::string& screenName, int targetLocationId, Done onDone);
    void SwitchOutFromLoadingScreen(const std::string& preSwitchedScreenName);
    void DoSoftRestart(bool needReloadLibrary, bool doNothingIfWrongState) override;

    // Levels and the runner, and back to where the player came from.

    /// False without a life: the player is offered some instead.
    bool TrySwitchToMatch3Screen(const StartLevelEventData& eventData);
    void SwitchOutFromMatch3Screen();
    void SwitchToRunnerScreen(const std::string& levelSceneName);
    void SwitchOutFromRunnerScreen();

    // Between the main screens.

    void SwitchToLocationScreen(std::shared_ptr<const LocationScreenParamsForLoad> params, bool withCurtains,
                                Done onDone = nullptr);
    void SwitchToLocationScreen(); ///< the player's current one
    void SwitchToDressingScreen(DressingType dressingType, std::shared_ptr<const DressingScreenParamsForLoad> params,
                                bool withCurtains, Done onDone = nullptr, AsyncAction betweenScreensAction = nullptr);
    /// `onReturn` hears when the player is back from the preview.
    void SwitchToLocationScreenForDecorPreview(int locationId, std::shared_ptr<const PreviewDecors> decors,
                                               Done onShowLocationDone, Done onReturn);
    /// These show what the player has just got, or may buy with what a pass brings.
    void SwitchToLocationScreenForDecorDropSet(int locationId, const DecorSkinLibItem& gettedDecor,
                                               Done onShowLocationDone);
    void SwitchToLocationScreenForBPEventDecorBuy(int locationId, std::shared_ptr<const BPEventDecor> decor);
    void SwitchToDressingScreenForDropSet(DressingType dressingType, int npcId, const NpcSkinLibItem& dropSkin);
    void SwitchToPreviousScreenFromPreviewOrDropSetLocationState(bool afterBuyDecor) override;
    /// To where the current quests are; the player stays when they have no place.
    void AutoSwitchToCurrentRangeScreen(const QuestLibItem* quest, Base::Action<int> onQuestComplete,
                                        bool skipIfCorrectScreen, Done onTransitionDone);

    bool MayLeave() const override { return IsReady() && !IsKeptHere(); }
    bool IsReady() const; ///< for the story, which keeps nobody from itself
    void SetLoadingShown(bool isShown, Base::Action<> onDone) override;
    std::string ScreenForLog() const override;

private:
    void PerformInit() override {}
    void PerformStart() override;
    std::unique_ptr<BaseScreen> CreateScreen(const std::string& screenName) override;
    void PerformShowCurtains(Done onDone) override;
    void PerformHideCurtains(Done onDone) override;
    void PerformCut() override;
    void PerformCutEnd() override { _lastSight.Fade(); }
    void OnCurrentScreenChanged() override;
    void OnSwitchFailed() override;

    static int LocationToReturnTo(int shownLast);
    /// Null for others than the main screens.
    static std::shared_ptr<MainScreenParamsForLoad> ParamsFor(const std::string& screenName, int locationId);
    /// The main screen where the player sees this place or who lives there. Empty when he is elsewhere.
    std::string ShownOf(int locationId) const;
    void ReturnTo(const std::string& mainScreen, int locationId);

    std::string _lastNonMatch3Screen;
    bool _switchOverlayLoadingMarkEnabled = false;
    bool _switchedOutFromLoadingScreenAtLeastOnce = false;
    Done _onReturnToPreviousScreen;
    LastSight _lastSight;
};

} // namespace Quillmont::Game
