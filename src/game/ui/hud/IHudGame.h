#pragma once
#include "base/Door.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/shell/MainScreen.h"
#include <optional>

namespace Quillmont::Game {

struct StartLevelEventData;

/// What the HUD asks of the places, the story and the levels behind it. The answers here are those of a game that has
/// one quiet place and nothing else.
class IHudGame : public Base::Door<IHudGame> {
public:
    virtual ~IHudGame() = default;

    /// Of the place that is shown: "Idle", "EditDecor" ... or "Empty".
    virtual std::string SceneState() const { return "Idle"; }
    virtual bool IsCutsceneShowing() const { return false; }
    virtual void HideCurtain() const {} ///< of a scene
    /// Somebody shows quests and completes them; else they are done once they are paid.
    virtual bool HasStory() const { return false; }
    /// Goes to where the quest belongs, where it is paid and played; false when that is here. While the player can't
    /// leave, the quest waits unpaid.
    virtual bool PlayQuestElsewhere(const QuestLibItem&) const { return false; }

    /// None while a level is played or something loads.
    virtual std::optional<MainScreenType> CurrentMainScreen() const { return MainScreenType::Location; }
    virtual bool ComesFromLevel() const { return false; } ///< the screen before was a level
    virtual void GoTo(MainScreenType) const {}
    virtual void GoToPlace(const LocationLibItem&) const {}
    /// To the place where the story began.
    virtual void GoHome(Base::Action<> onDone) const { onDone(); }
    virtual bool IsAtHome() const { return true; }
    virtual std::string PlaceForLog() const { return {}; } ///< the screen, and who is at home there
    /// Whether there is something to choose for the place or the person that is shown.
    virtual bool CanShowSelection() const { return false; }

    /// Whether something for the home has its place where the player is, and that place is open.
    virtual bool IsDecorOpen(const DecorSkinLibItem&) const { return false; }
    /// Goes there, for the player to choose its look.
    virtual void GoToDecor(const DecorSkinLibItem&) const {}

    /// False when it does not begin: lives are missing, or the game is on its way to another screen.
    virtual bool StartLevel(const StartLevelEventData&) const { return false; }
    /// What the level that is played began with; null when none is.
    virtual const StartLevelEventData* LevelInPlay() const { return nullptr; }
    /// The player wants to leave the level that is being played, which may not be possible now.
    virtual void LeaveLevel() const {}

    virtual bool IsRunnerReady() const { return false; }
};

} // namespace Quillmont::Game
