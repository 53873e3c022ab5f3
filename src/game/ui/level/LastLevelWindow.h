#pragma once
#include "game/shell/windows/LevelWindows.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// There is nothing more to play, or no more story: it says what to do until there is.
class LastLevelWindow final : public Ui::Window, public LoaderOf<LastLevelWindowEntry> {
    COMPONENT(LastLevelWindow)
public:
    void Load(std::string title, std::string subtitle, std::string okBtn, std::string okNoTransitionBtn,
              Base::Action<> callback) override;

protected:
    void AttachListeners() override;
    void OnCompleteShowing() override;

private:
    /// To where players meet; none when there is no such place.
    static Base::Action<> WayToGroup();
    void OnGroupClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _subtitle;
    Platform::Ref<Ui::SimpleTextButton> _groupBtn;
    Base::Action<> _callback, _toGroup;
};

} // namespace Quillmont::Game
