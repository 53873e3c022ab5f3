#pragma once
#include "game/services/consent/ATTracking.h"
#include "game/shell/windows/AccountWindows.h"
#include "ui/framework/buttons/TextButtons.h"

/// They say why the system is about to ask whether the game may follow its player elsewhere, and make it ask.
namespace Quillmont::Game {

class BaseAskIDFAWindow : public Ui::Window {
    COMPONENT(BaseAskIDFAWindow)
public:
    void OnCloseTriggered() override { Ask("close"); }

protected:
    explicit BaseAskIDFAWindow(int windowId) : _windowId(windowId) {}
    void Open(bool closedByHiderClick, Base::Action<> onClose);
    void AttachListeners() override;
    void ClearOnDestroy(bool restart) override;

    virtual void OnAnswer(EAuthorizationStatus status) = 0;
    /// Whoever opened the window hears of its end once.
    Base::Action<> TakeOnClose();

private:
    void OnOkClick(Ui::BaseButton&) { Ask("next"); }
    void Ask(std::string_view status);

    int _windowId; ///< for reports
    bool _hasAsked = false;
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _okBtn;
    Base::Action<> _onClose;
};

class AskIDFANoRewardWindow final : public BaseAskIDFAWindow, public LoaderOf<OpenAskIDFANoRewardWindow> {
    COMPONENT(AskIDFANoRewardWindow)
public:
    AskIDFANoRewardWindow() : BaseAskIDFAWindow(0) {}
    void Load(Base::Action<> onClose) override { Open(true, std::move(onClose)); }

private:
    void OnAnswer(EAuthorizationStatus status) override;
};

/// There is a present for either answer.
class AskIDFAWindow final : public BaseAskIDFAWindow, public LoaderOf<OpenAskIDFAWindow> {
    COMPONENT(AskIDFAWindow)
public:
    AskIDFAWindow() : BaseAskIDFAWindow(1) {}
    void Load(const RewardLibItem* acceptReward, const RewardLibItem* refuseReward, Base::Action<> onClose) override;

private:
    void OnAnswer(EAuthorizationStatus status) override;
    void GiveReward(const RewardLibItem* reward, std::string_view status);

    Platform::Ref<Platform::Label> _acceptDescription, _refuseDescription, _acceptCount, _refuseCount;
    const RewardLibItem *_acceptRewardLibItem = nullptr, *_refuseRewardLibItem = nullptr;
};

} // namespace Quillmont::Game
