#pragma once
#include "core/process/Process.h"
#include "game/player/library/QuestLibraries.h"
#include "game/runner/Score.h"

namespace Quillmont::Game {

/// Brings runs into the game: between levels as a screen of their own, after a dialogue over the place where it was.
class RunnerService {
public:
    using Done = Base::Action<>;

    /// What follows the dialogue of a quest: a run where the library has one, else nothing.
    static std::shared_ptr<Core::Process> CheckAvailability(const QuestStep& step);
    /// The coins that an obstacle costs, when the library says so.
    static void BindStaticData();
    /// For a run after a dialogue: calls back once it is over and paid.
    static void BindUiPresenters(const std::string& sceneName, Done onDone);

    /// The player wants to leave: what he has gathered is his, and he may think better of it.
    static void AskToLeave(int coins);
    /// Nobody looks at the place behind a run.
    static void SetGameCameraActive(bool isActive);

private:
    static void LoadScene(const std::string& sceneName, Done onDone);
    static void OnDialogueRunEnded(const std::string& sceneName, const Runner::LevelMeta& meta, Done onDone);
};

} // namespace Quillmont::Game
