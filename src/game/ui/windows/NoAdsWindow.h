#pragma once
#include "game/shell/windows/LevelWindows.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// No advertisement can be shown now, wherever it was asked for.
class NoAdsWindow final : public Ui::Window, public LoaderOf<OpenNoAdsWindow> {
    COMPONENT(NoAdsWindow)
public:
    void Load(EAdsPlace place, std::string logPlace, Base::Action<> onClose) override;

protected:
    void AttachListeners() override;

private:
    void OnOkClick(Ui::BaseButton&) { Close(); }

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
};

} // namespace Quillmont::Game
