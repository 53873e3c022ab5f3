#pragma once
#include "game/player/save/ProgressData.h"
#include "game/shell/MainScreen.h"

namespace Quillmont::Game {

/// What the story tells while it shows the cutscenes of quests. Whoever plays them derives from it.
class IQuestsCutscenes : public Base::Instance<IQuestsCutscenes> {
public:
    virtual ~IQuestsCutscenes() = default;
    virtual void Activate() = 0; ///< hears of quests from now on
    /// Goes on with what was under way when the game ended; once.
    virtual void RestorePreviousSessionCutscenes() = 0;
    virtual bool IsCutsceneShowing() const = 0;

    Base::Event<Save::QuestData::QuestState> OnShowCutscenesStarted; ///< of a quest in this state
    Base::Event<> OnShowAllCutscenesDone;
};

/// What the location does at the moment: "Idle", "EditDecor", "Cutscene", "Empty" ... Its state machine derives from
/// it.
class ILocationStates : public Base::Instance<ILocationStates> {
public:
    virtual ~ILocationStates() = default;
    virtual std::string CurrentType() const = 0;
    virtual std::string PreviousType() const = 0;
    virtual void SwitchToCutsceneState() = 0;
    virtual void SwitchToEditDecorState(const std::string& from) = 0;
    virtual void SwitchToIdleState(bool afterDialogue) = 0; ///< without having entered
};

/// What all main screens do: each has one and calls it from its operations of the same names. It ends a quest that came
/// with the switch, and keeps the location in step with the cutscenes.
class MainScreenHelper final : public Base::Trackable {
public:
    void OnLoad(const MainScreenParamsForLoad& params);
    void OnBeforeBeginWork();
    void OnAfterBeginWork();
    void OnBeforeEndWork();

private:
    void OnShowCutscenesStarted(Save::QuestData::QuestState state);
    void FrameStory();
    void OnShowAllCutscenesDone();

    std::string _music; ///< of this place
    const QuestLibItem* _questForPlay = nullptr;
    Base::Action<int> _onQuestComplete;
    bool _startedDialogue = false; ///< the cutscenes end in a dialogue
    bool _fromEditDecor = false;   ///< they came while the player chose a decor
    Base::Subscription _started, _done;
};

} // namespace Quillmont::Game
