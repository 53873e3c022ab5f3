#include "game/passes/BattlePassWindow.h"
#include "game/tutorial/TutorialLayer.h"
#include "game/tutorial/objects/Targets.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

std::vector<TutorialHiderHole> HoleOf(const Image* mask) {
    if (!mask) return {};
    return {TutorialHiderHole::FromGuiObjectRect(*mask)};
}

/// What the golden pass brings. The window stands still while it is looked at.
class GoldLineTarget final : public TutorialObjectController {
public:
    ~GoldLineTarget() override {
        if (_window) _window->UnlockWin();
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override { return HoleOf(_window->GoldLineMask()); }

private:
    EPresence Find() override { return PresenceOfPanel(BattlePassWindow::CurrentInstance()); }
    void PerformReady() override {
        _window = BattlePassWindow::CurrentInstance();
        _window->LockWin();
    }
    Ref<BattlePassWindow> _window;
};

/// Where it is bought. Nothing leads elsewhere in the window until then.
class ActivatePassTarget final : public TutorialObjectController {
public:
    ~ActivatePassTarget() override {
        TryStopActionTracking();
        SetLocked(false);
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        return HoleOf(_window->ActivateBPButtonMask());
    }
    bool HasAction() const override { return true; }
    std::vector<SceneObject*> EnumerateNeededGuiObjectsForAction() const override { return {&Button().Owner()}; }

private:
    Ui::BaseButton& Button() const { return _window->ActivationBpButton(); }
    EPresence Find() override { return PresenceOfPanel(BattlePassWindow::CurrentInstance()); }
    void PerformReady() override {
        _window = BattlePassWindow::CurrentInstance();
        SetLocked(true);
    }
    void PerformShowArrow(Base::Action<> onDone) override {
        Tools().arrows.AddArrow(TutorialLayer::Get().MiddleOf(Button().Owner().GetRect()), 90, 120, std::move(onDone));
    }
    void PerformStartActionTracking() override {
        _click = Button().SubscribeClick(Base::Bind(this, [this](Ui::BaseButton&) { DispatchActionDone(); }));
    }
    void PerformStopActionTracking() override { _click.Reset(); }
    void SetLocked(bool isLocked) {
        if (std::exchange(_isLocked, isLocked) != isLocked && _window)
            _window->SetGoToBigPrizeButtonLockState(isLocked);
    }

    Ref<BattlePassWindow> _window;
    bool _isLocked = false;
    Base::Subscription _click;
};

} // namespace

TutorialTarget MakeWindowTarget(TutorialObject object) {
    switch (object) {
    case TutorialObject::GoldDropLineOfBattlePassWindow:
        return std::make_unique<GoldLineTarget>();
    case TutorialObject::ActivateBPButtonOfBattlePassWindow:
        return std::make_unique<ActivatePassTarget>();
    default:
        return nullptr;
    }
}

} // namespace Quillmont::Game
