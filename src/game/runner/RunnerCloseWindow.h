#pragma once
#include "game/shell/windows/RunnerWindows.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// Asks before a run ends early, and shows what the player keeps. However it closes, he stays unless he says otherwise.
class RunnerCloseWindow final : public Ui::Window, public LoaderOf<OpenRunnerCloseWindow> {
    COMPONENT(RunnerCloseWindow)
public:
    void Load(int coins, Base::Action<> onStay, Base::Action<> onLeave) override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Platform::Label> _description, _coins;
    Platform::Ref<Ui::SimpleTextButton> _stayButton, _leaveButton;
    bool _leaves = false;
};

} // namespace Quillmont::Game
