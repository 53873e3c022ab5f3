/*
 * Declares the window that keeps a level's name from Load until its play button is clicked.
 */
#pragma once
#include "game/shell/windows/RunnerWindows.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// Offers a run before a level.
class StartRunnerWindow final : public Ui::Window, public LoaderOf<OpenRunnerStartWindow> {
    COMPONENT(StartRunnerWindow)
public:
    void Load(std::string levelSceneName) override;

protected:
    void AttachListeners() override;

private:
    void OnPlayClicked(Ui::BaseButton&);

    Platform::Ref<Ui::SimpleTextButton> _playButton;
    // Set by Load and read at the click, so Load has to come first.
    std::string _levelSceneName;
};

} // namespace Quillmont::Game
