#pragma once
#include "game/shell/windows/AccountWindows.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// A new player reads how his data is treated. Only to accept it closes the window.
class PrivacyPolicyWindow final : public Ui::Window, public LoaderOf<PrivacyPolicyWindowEntry> {
    COMPONENT(PrivacyPolicyWindow)
public:
    void Load(bool closeByHider, Base::Action<> onClose, Base::Action<> onAcceptBtn) override;
    void OnCloseTriggered() override {}

protected:
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

private:
    void OnAccept(Ui::BaseButton&);
    static void OnRead(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _privacyPolicyBtn, _acceptBtn;
    Base::Action<> _onAcceptBtn;
};

} // namespace Quillmont::Game
