#include "game/events/BattlePassDecorEventWindow.h"
#include "game/passes/BattlePassWindow.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/TutorialLayer.h"
#include "game/tutorial/objects/Targets.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

/// A part of a window, which stands still while one looks at it.
template<class W, auto MASK>
class StillWindowTarget : public TutorialObjectController {
public:
    ~StillWindowTarget() override {
        if (_window) _window->UnlockWin();
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        const Image* mask = (_window.TryGet()->*MASK)();
        if (!mask) return {};
        return {TutorialHiderHole::FromGuiObjectRect(*mask)};
    }

protected:
    W& Window() const { return *_window; }
    void PerformReady() override {
        _window = W::CurrentInstance();
        _window->LockWin();
    }

private:
    EPresence Find() override { return PresenceOf(W::CurrentInstance()); }
    Ref<W> _window;
};

using GoldLineTarget = StillWindowTarget<BattlePassWindow, &BattlePassWindow::GoldLineMask>;
using TokensTarget = StillWindowTarget<BattlePassDecorEventWindow, &BattlePassDecorEventWindow::CurrencyMask>;
using ChestsTarget = StillWindowTarget<BattlePassDecorEventWindow, &BattlePassDecorEventWindow::ChestsMask>;

/// All furniture that there is passes by once. No touch ends that.
class DecorsTarget final
    : public StillWindowTarget<BattlePassDecorEventWindow, &BattlePassDecorEventWindow::DecorsMask> {
public:
    bool HasAction() const override { return true; }

private:
    void PerformStartActionTracking() override { Window().MoveScroll(Bind(this, &DecorsTarget::DispatchActionDone)); }
};

/// Where the golden pass is bought. Nothing leads elsewhere in the window until then.
class ActivatePassTarget final : public TutorialObjectController {
public:
    ~ActivatePassTarget() override {
        TryStopActionTracking();
        SetLocked(false);
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        return {TutorialHiderHole::FromGuiObjectRect(*_window->ActivateBPButtonMask())};
    }
    bool HasAction() const override { return true; }
    std::vector<SceneObject*> EnumerateNeededGuiObjectsForAction() const override { return {&Button().Owner()}; }

private:
    Ui::BaseButton& Button() const { return _window->ActivationBpButton(); }
    EPresence Find() override { return PresenceOf(BattlePassWindow::CurrentInstance()); }
    void PerformReady() override {
        _window = BattlePassWindow::CurrentInstance();
        SetLocked(true);
    }
    void PerformShowArrow(Base::Action<> onDone) override {
        Tools().arrows.AddArrow(TutorialLayer::Get().MiddleOf(Button().Owner().GetRect()), 90, 120, std::move(onDone));
    }
    void PerformStartActionTracking() override {
        _click = Button().SubscribeClick(Bind(this, [this](Ui::BaseButton&) { DispatchActionDone(); }));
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
    case TutorialObject::CurrencyPanelOfBattlePassDecorEventWindow:
        return std::make_unique<TokensTarget>();
    case TutorialObject::DecorsOfBattlePassDecorEventWindow:
        return std::make_unique<DecorsTarget>();
    case TutorialObject::ChestsPanelOfBattlePassDecorEventWindow:
        return std::make_unique<ChestsTarget>();
    default:
        return nullptr;
    }
}

} // namespace Quillmont::Game
