#pragma once
#include "game/shell/windows/EventWindows.h"
#include "game/ui/StepsOverlay.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// Bees have come: the event of the mega boost introduces itself.
class MegaBoostWindow final : public Ui::Window, public LoaderOf<OpenMegaBoostWindow> {
    COMPONENT(MegaBoostWindow)
public:
    /// `fromReminder`: the player has asked for it, and goes back to where he was.
    void Load(bool fromReminder, Base::Action<> onDone) override;

protected:
    void AttachListeners() override;

private:
    void OnPlayClick(Ui::BaseButton&);
    void OnInfoClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _playBtn;
    Platform::Ref<Ui::BaseButton> _infoBtn;
    bool _fromReminder = false;
    Base::Action<> _onDone; ///< until somebody else has taken it over
};

/// Three steps tell what to do with the bees.
class MegaBoostInfoOverlay final : public StepsOverlay {
    COMPONENT(MegaBoostInfoOverlay)
public:
    void Load(Base::Action<> onDone) { PrepareSteps(std::move(onDone)); }
};

} // namespace Quillmont::Game
