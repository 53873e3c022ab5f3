/*
 * Points lessons at parts of the pass, event and sticker album windows. Find turns the state of
 * the current window into a presence; once that is Ready, holes, pointers and tracking work on the
 * window, which is either looked up again or kept in a Ref that PerformReady sets. What a target
 * locks or leaves open on a window is undone in its destructor, which first checks that there is a
 * window to undo it on.
 */
#include "game/events/BattlePassDecorEventWindow.h"
#include "game/events/GachaEventWindow.h"
#include "game/events/StickerAlbumWindow.h"
#include "game/passes/BattlePassWindow.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/TutorialLayer.h"
#include "game/tutorial/objects/Targets.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

constexpr float CORNER = 56;

/// A part of a window, which stands still while one looks at it.
template<class W, auto MASK>
class StillWindowTarget : public TutorialObjectController {
public:
    ~StillWindowTarget() override {
        // The reference stays empty if the target was never ready, so a window is not unlocked
        // without having been locked here.
        if (_window) _window->UnlockWin();
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        // MASK is a member function fixed at compile time, so one class serves several windows and
        // parts. It is called through the reference, which PerformReady must have set; a window
        // without that mask gets no hole.
        const Image* mask = (_window.TryGet()->*MASK)();
        if (!mask) return {};
        return {TutorialHiderHole::FromGuiObjectRect(mask->Owner().GetRect(), CORNER)};
    }

protected:
    W& Window() const { return *_window; }
    void PerformReady() override {
        // Find has just answered Ready in the same Look, so there is a current window. Look calls
        // this once, which keeps locks and unlocks in pairs.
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
    // The end of the action comes as the callback of MoveScroll, so there is no subscription to
    // keep or to reset.
    void PerformStartActionTracking() override { Window().MoveScroll(Bind(this, &DecorsTarget::DispatchActionDone)); }
};

/// A picture that waits for its place in the album: the hand lifts it, or shows where it belongs. Nothing is dimmed.
class StickerTarget final : public TutorialObjectController {
public:
    explicit StickerTarget(bool isPlace) : _isPlace(isPlace) {}
    ~StickerTarget() override {
        // Both calls do nothing unless their start came before, so a target that was dropped early
        // does not touch the tools.
        TryStopActionTracking();
        TryHideArrow();
    }
    std::vector<const UiRect*> EnumerateKeptFree() const override {
        std::vector<const UiRect*> ends = {&Album().StickerSlot().GetRect()};
        // Both ends of the move are kept free, whichever one the hand points at. The place is left
        // out when no sticker waits.
        if (const SceneObject* place = Album().FirstStickerToClaim()) ends.push_back(&place->GetRect());
        return ends;
    }
    bool HasAction() const override { return true; }
    std::vector<SceneObject*> EnumerateNeededGuiObjectsForAction() const override {
        // Claiming needs both ends, lifting just the slot. The place exists here because Find does
        // not answer Ready without it.
        if (_isPlace) return {&Album().StickerSlot(), Album().FirstStickerToClaim()};
        return {&Album().StickerSlot()};
    }

private:
    static StickerAlbumWindow& Album() { return *StickerAlbumWindow::CurrentInstance(); }
    EPresence Find() override {
        const EPresence window = PresenceOf(StickerAlbumWindow::CurrentInstance());
        // An open album with no sticker to claim counts as Missing. If the window was Coming while
        // it opened, Look then marks the target as gone instead of waiting on. The window is
        // tested first, as Album() dereferences it.
        return window == EPresence::Ready && _isPlace && !Album().FirstStickerToClaim() ? EPresence::Missing : window;
    }
    void PerformShowArrow(Base::Action<> onDone) override {
        using enum TutorialHandTool::ActionType;
        const SceneObject& at = _isPlace ? *Album().FirstStickerToClaim() : Album().StickerSlot();
        // The hand taps the place in the album, or swipes up from the slot to show the lift.
        Tools().hand.ShowHand(TutorialLayer::Get().MiddleOf(at.GetRect()), _isPlace ? Tap : Swipe,
                              Match3Core::GridDir::UP);
        onDone();
    }
    void PerformStartActionTracking() override {
        // Each variant listens to its own event: for the slot the drag is enough, and the sticker
        // need not be claimed.
        _done = (_isPlace ? Album().OnClaim : Album().OnDrag).Subscribe(Bind(this, &StickerTarget::DispatchActionDone));
    }
    void PerformStopActionTracking() override { _done.Reset(); }

    bool _isPlace;
    Base::Subscription _done;
};

/// What is in the machine of the lucky dip. The list closes with the step, and the player can draw once for nothing.
class DropListTarget final : public TutorialObjectController {
public:
    ~DropListTarget() override {
        GachaEventWindow* window = GachaEventWindow::CurrentInstance();
        // The list is closed only if the step got as far as ShowArrow and the window still takes
        // input; the window is looked up anew because it may have closed meanwhile.
        if (_wasShown && window && window->IsReadyForInteraction()) window->TutorialCloseDropInfo();
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        const Image& list = *GachaEventWindow::CurrentInstance()->DropTutorialMask();
        return {TutorialHiderHole::FromGuiObjectRect(list.Owner().GetRect(), CORNER)};
    }

private:
    EPresence Find() override { return PresenceOf(GachaEventWindow::CurrentInstance()); }
    void PerformShowArrow(Base::Action<> onDone) override {
        // No pointer is drawn. The call just records for the destructor that the step was shown.
        _wasShown = true;
        onDone();
    }
    bool _wasShown = false;
};

/// Where the golden pass is bought. Nothing leads elsewhere in the window until then.
class ActivatePassTarget final : public TutorialObjectController {
public:
    ~ActivatePassTarget() override {
        TryStopActionTracking();
        // Does nothing if PerformReady never ran, since the flag is then still false.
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
        // onDone is handed on to the arrow tool instead of being called here, unlike with the
        // hands above.
        Tools().arrows.AddArrow(TutorialLayer::Get().MiddleOf(Button().Owner().GetRect()), 90, 120, std::move(onDone));
    }
    void PerformStartActionTracking() override {
        _click = Button().SubscribeClick(Bind(this, [this](Ui::BaseButton&) { DispatchActionDone(); }));
    }
    void PerformStopActionTracking() override { _click.Reset(); }
    void SetLocked(bool isLocked) {
        // The window hears of changes only: true, true, false makes two calls, and a first false
        // makes none.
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
    case TutorialObject::UnclaimedStickerPlaceOfStickerAlbumWindow:
        // The flag picks the end of the move: true for the place in the album, false for the slot
        // that the sticker is lifted from.
        return std::make_unique<StickerTarget>(true);
    case TutorialObject::NewStickerPlaceOfStickerAlbumWindow:
        return std::make_unique<StickerTarget>(false);
    case TutorialObject::DropSelectionGachaEventWindow:
        return std::make_unique<DropListTarget>();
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
