#pragma once
#include "game/meta/MainScreenHelper.h"
#include "game/meta/story/CutscenesController.h"
#include "game/meta/story/quests/QuestBundles.h"
#include "game/player/quests/QuestController.h"
#include <set>

namespace Quillmont::Game {

class CurtainController;
class ISceneDecor;

/// Tells the story of quests: what happens before and after each of them, the choice that it offers, and how the chosen
/// thing is set up. When one part is over the quest goes on to its next state, and that begins the next part.
class QuestsCutscenesController final : public IQuestsCutscenes,
                                        public Base::Instance<QuestsCutscenesController>,
                                        public Base::Trackable {
public:
    using Base::Instance<QuestsCutscenesController>::Get;
    using Base::Instance<QuestsCutscenesController>::TryGet;
    using Done = Base::Action<>;
    using QuestState = QuestController::QuestState;
    using Player = std::shared_ptr<CutscenesController>;

    QuestsCutscenesController() = default;
    ~QuestsCutscenesController() override { Dispose(); }

    std::shared_ptr<Core::Process> CreateInitProcess(std::vector<QuestController*> questControllers);
    void Activate() override;
    void Deactivate(); ///< no timeline plays any more; dialogues go on
    void Dispose();

    Base::Event<ISceneDecor*> OnPlayStateSelectVariant; ///< null when it does not stand there

    bool IsSkipCutsceneState() const { return _isSkipCutsceneState; } ///< the player has had enough of this part
    bool IsCutsceneShowing() const override { return _isCutsceneShowing; }
    QuestState CurrentState() const { return _currentState; }
    std::size_t PlayerCount() const { return _cutscenesControllers.size(); }
    std::vector<std::string> PlayerNames() const; ///< of what is played

    void RestorePreviousSessionCutscenes() override;
    /// After things in the scene were exchanged.
    void RepairBindingsAfterAnyChange(Done onDone);
    void LoadQuestBundle(const QuestLibItem& quest, Done onDone);
    /// For testers: the story up to there is told, and the game starts anew.
    static void SetQuest(int questId);

    static Player CreateCutscenesController(const std::string& name);

private:
    /// A part of a quest's story: its steps and who plays them.
    struct Chain {
        const QuestLibItem* quest;
        QuestState state;
        Player player;
    };
    using ChainRef = std::shared_ptr<Chain>;
    struct Step {
        const QuestStep* dialogue = nullptr;
        CutscenesController::Asset backgroundCutscene;
        bool needScrollMainCamera = false;
    };

    void OnQuestStateChanged(int questId, QuestState state);
    void Tell(const QuestLibItem& quest); ///< what belongs to its state
    void PlayQuestCutscene(int questId);
    void PlayBefore(const QuestLibItem& quest);
    void PlayDuring(const QuestLibItem& quest);
    void PlayAfter(const QuestLibItem& quest);

    void SelectVariant(const QuestLibItem& quest);
    void SelectDecor(const QuestLibItem& quest);
    void SelectMakeup(const QuestLibItem& quest);
    void OnChosen(const QuestLibItem& quest, const std::string& variant);
    void SetVariant(const QuestLibItem& quest);
    void SetUpDecor(const QuestLibItem& quest);
    void SetUpDressing(const QuestLibItem& quest);
    void PlaySetup(const QuestLibItem& quest, const CutscenesController::Asset& timeline, Done onDone);
    void SetNextState(const QuestLibItem& quest);
    void ShowBodyPart(const QuestLibItem& quest);

    ChainRef BeginChain(const QuestLibItem& quest, QuestState state);
    void ProvidePlayer(Chain& chain);
    void EndChain(const Chain& chain);
    void TellStarted();
    void RunSteps(const ChainRef& chain, const std::vector<QuestStep>& steps, const std::string& prefix, Done onDone);
    void ShowQuestStep(const ChainRef& chain, const Step& step, Done onDone);
    void ShowDialogue(const ChainRef& chain, const Step& step, Done onDone);
    void OnSkipCutscene();

    void OnRangeComplete();
    void DisposePlayersOf(QuestState state);
    void SetDuringActive(bool isActive);
    void ReleasePreviousQuest();

    std::vector<const QuestLibItem*> CurrentQuests(bool (*isMeant)(QuestState)) const;
    const QuestController::QuestItem* FindCurrent(int questId) const;
    QuestController* GetControllerByQuest(const QuestLibItem& quest) const;
    void SetQuestState(const QuestLibItem& quest, QuestState state);
    void CompleteQuest(const QuestLibItem& quest);

    // After a restart.
    void RestoreAll();
    void TellWhatWaited();
    void CompleteOnRestore(const QuestLibItem& quest);
    void CompleteDecor(const QuestLibItem& quest);
    void CompleteMakeup(const QuestLibItem& quest);

    std::vector<QuestController*> _questControllers;
    QuestBundles _bundles;
    std::vector<std::pair<Player, QuestState>> _cutscenesControllers; ///< each with what it plays for
    std::set<int> _waiting;                                           ///< quests that have no place to be told in yet
    std::string _prevCutscenePrefix;
    int _prevQuestId = 0; ///< whose end was told last
    QuestState _currentState = QuestState::Before;
    bool _isActive = false, _cutscenesRestored = false;
    bool _isSkipCutsceneState = false, _isCutsceneShowing = false;
    std::vector<std::weak_ptr<Core::Process>> _steps; ///< that run
    std::vector<Base::Subscription> _listening;
};

} // namespace Quillmont::Game
