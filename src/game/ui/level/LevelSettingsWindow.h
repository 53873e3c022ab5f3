#pragma once
#include "game/shell/windows/LevelWindows.h"
#include "ui/framework/buttons/SwitchButtons.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// What can be changed while a level is played, and the way out of it.
class LevelSettingsWindow final : public Ui::Window, public LoaderOf<LevelSettingsWindowEntry> {
    COMPONENT(LevelSettingsWindow)
public:
    void Load(bool useMegaboostSettingsIcon, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;

private:
    void OnExitClick(Ui::BaseButton&);
    void OnSoundClick(Ui::BaseButton&);
    void OnMusicClick(Ui::BaseButton&);

    Platform::Ref<Ui::BaseButton> _exitLevelButton;
    Platform::Ref<Ui::IconChangeButton> _soundBtn, _musicBtn;
};

} // namespace Quillmont::Game
