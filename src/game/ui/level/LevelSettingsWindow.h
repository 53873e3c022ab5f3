#pragma once
#include "game/shell/GameWindowManager.h"
#include "ui/framework/buttons/SwitchButtons.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// What can be changed while a level is played, and the way out of it.
class LevelSettingsWindow final : public Ui::Window, public LoaderOf<GameWindowManager::LevelSettingsWindowEntry> {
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

/// There is nothing more to play, or no more story: it says what to do until there is.
class LastLevelWindow final : public Ui::Window, public LoaderOf<GameWindowManager::LastLevelWindowEntry> {
    COMPONENT(LastLevelWindow)
public:
    void Load(std::string title, std::string subtitle, std::string okBtn, std::string okNoTransitionBtn,
              Base::Action<> callback) override;

protected:
    void AttachListeners() override;

private:
    /// To where players meet; none when there is no such place.
    static Base::Action<> WayToGroup();
    void OnGroupClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _subtitle;
    Platform::Ref<Ui::SimpleTextButton> _groupBtn;
    Base::Action<> _callback, _toGroup;
};

} // namespace Quillmont::Game
