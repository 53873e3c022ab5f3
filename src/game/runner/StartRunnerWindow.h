#pragma once
#include "game/shell/GameWindowManager.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// Offers a run before a level.
class StartRunnerWindow final : public Ui::Window, public LoaderOf<GameWindowManager::OpenRunnerStartWindow> {
    COMPONENT(StartRunnerWindow)
public:
    void Load(std::string levelSceneName) override;

protected:
    void AttachListeners() override;

private:
    void OnPlayClicked(Ui::BaseButton&);

    Platform::Ref<Ui::SimpleTextButton> _playButton;
    std::string _levelSceneName;
};

} // namespace Quillmont::Game
