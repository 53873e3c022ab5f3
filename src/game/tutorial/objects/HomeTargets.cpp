/*
 * Handles the tutorial targets that need more than a click on a fixed button: a quest card, a
 * bubble over furniture, the panel of looks or one look in it, and the win streak. Each class
 * tells in Find whether its target can be shown; the holes, arrows and action tracking then use
 * the target without checking again. Several hold something still for a while, such as a list, all
 * input, some panels or a window. The destructors release what is still held, so a step that ends
 * early leaves nothing locked.
 */
#include "base/Text.h"
#include "core/process/Process.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/player/economy/WinStreakController.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/TutorialLayer.h"
#include "game/tutorial/objects/Targets.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/level/StartLevelWindow.h"
#include "game/ui/quests/QuestWindow.h"
#include "game/ui/tutorials/TutorialOverlays.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

constexpr float CORNER = 56;

/// A quest on its card, and the price that starts it. The list stands still meanwhile.
class QuestItemTarget final : public TutorialObjectController {
public:
    // Stopping the tracking also unlocks the list, so a step that ends before the click does not
    // leave it stuck.
    ~QuestItemTarget() override { TryStopActionTracking(); }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        return {TutorialHiderHole::FromGuiObjectRect(Item()->Owner().GetRect(), CORNER)};
    }
    bool HasAction() const override { return true; }
    std::vector<SceneObject*> EnumerateNeededGuiObjectsForAction() const override { return {&Item()->Owner()}; }

private:
    void PerformLoad(const std::string& params) override { _questId = ToInt(params); }
    // Looked up at each use, so no pointer to a card outlives the list. The window must be open,
    // as it is not checked here.
    QuestItem* Item() const { return QuestWindow::CurrentInstance()->FindQuestItem(_questId); }
    EPresence Find() override {
        const EPresence window = PresenceOf(QuestWindow::CurrentInstance());
        // Item() is asked only when the window is ready, because it follows the window's pointer.
        // A ready window without the quest is Missing and not Coming: waiting would not help.
        return window == EPresence::Ready && !Item() ? EPresence::Missing : window;
    }
    void PerformShowArrow(Base::Action<> onDone) override {
        Tools().arrows.AddArrow(TutorialLayer::Get().MiddleOf(Item()->GetButton().Owner().GetRect()), 90, 150,
                                std::move(onDone));
    }
    void PerformStartActionTracking() override {
        _click = Item()->OnButtonClick.Subscribe(Bind(this, [this](QuestItem&) { DispatchActionDone(); }));
        // Scrolling would move the card away from its hole and its arrow.
        QuestWindow::CurrentInstance()->LockScroll();
    }
    void PerformStopActionTracking() override {
        _click.Reset();
        // The window may have closed before the tracking stops; then there is no list left to
        // unlock.
        if (QuestWindow* window = QuestWindow::CurrentInstance()) window->UnlockScroll();
    }

    int _questId = 0;
    Base::Subscription _click;
};

/// What floats over a piece of furniture. The camera goes there first, and nothing can be touched on the way; whatever
/// else it waits for may need a touch.
class DecorBubbleTarget final : public TutorialObjectController {
public:
    ~DecorBubbleTarget() override {
        TryStopActionTracking();
        // Needed when the step ends while the camera is still on its way; otherwise the player
        // could touch nothing afterwards.
        SetInputOn(true);
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        return {TutorialHiderHole::FromGuiObjectRect(*_bubble->TutorialMask())};
    }
    bool HasAction() const override { return true; }
    std::vector<SceneObject*> EnumerateNeededGuiObjectsForAction() const override {
        return {&_bubble->Button().Owner()};
    }

private:
    void PerformLoad(const std::string& params) override {
        auto* decors = SceneDecorController::TryGet();
        const auto quest = Base::ParseInt(params);
        // A number is looked up as a quest, any other text as it stands: "214" goes to the first
        // search as 214, "sofa" to the second.
        DecorBubble* bubble = !decors ? nullptr
                              : quest ? decors->Bubbles().FindBubble(*quest)
                                      : decors->Bubbles().FindBubble(params);
        if (!bubble) throw Base::Error("Не получилось найти баббл декора по параметру " + params);
        _bubble = bubble;
        // Comes after the check that may throw, so a wrong parameter does not leave the input off.
        // Find turns it on again.
        SetInputOn(false);
        _scrollProcess = bubble->GetScrollToBubbleProcess();
        _scrollProcess->Execute();
    }
    EPresence Find() override {
        constexpr float LONGEST_WAY = 2; // somebody else may have taken the camera
        // Adds a step at each call, so the limit is right only if Find is asked once in each
        // frame.
        _waited += Time::Step();
        const bool scrolls =
            _waited < LONGEST_WAY && _scrollProcess->CurrentState() == Core::Process::State::InProgress;
        // The input comes back as soon as the camera has arrived or the time is up, and before the
        // checks below. So it is also on when the bubble turns out to be missing, or when the
        // player first has to close what covers it.
        if (!scrolls) SetInputOn(true);
        if (!_bubble || !_bubble->Owner().IsActiveInHierarchy()) return EPresence::Missing;
        const bool isCovered = GameUIController::TryGet() && GameUIController::Get().HasActiveOverlays();
        return scrolls || isCovered || !_bubble->IsReadyForInteraction() ? EPresence::Coming : EPresence::Ready;
    }
    void PerformShowArrow(Base::Action<> onDone) override {
        Tools().arrows.AddArrow(TutorialLayer::Get().MiddleOf(_bubble->Button().Owner().GetRect()), 40, 75,
                                std::move(onDone));
    }
    void PerformStartActionTracking() override {
        _click = _bubble->Button().SubscribeClick(Bind(this, [this](Ui::BaseButton&) { DispatchActionDone(); }));
    }
    void PerformStopActionTracking() override { _click.Reset(); }
    void SetInputOn(bool isOn) {
        // Acts only on a change, which keeps the calls to the event system in pairs. The first
        // SetInputOn(false) finds _isInputOff false and disables; a second finds it true and does
        // nothing. SetInputOn(true) then finds true and enables, and another one does nothing.
        if (std::exchange(_isInputOff, !isOn) == isOn)
            isOn ? GameUIController::EnableEventSystem() : GameUIController::DisableEventSystem();
    }

    // The bubble may go away during the step, so Find checks the reference before using it.
    Ref<DecorBubble> _bubble;
    std::shared_ptr<Core::Process> _scrollProcess;
    float _waited = 0;
    bool _isInputOff = false;
    Base::Subscription _click;
};

/// The looks that can be chosen, all of them or one. Two panels may come along with them: a step that began before all
/// of them stand still would lock them halfway.
class SkinsTarget : public TutorialObjectController {
public:
    ~SkinsTarget() override {
        TryStopActionTracking();
        // The locks may still be there if the step ends before its target was ready.
        RemoveAllLocks();
    }

protected:
    // Locks are added and removed under this name, so both sides must use the same one.
    static constexpr std::string_view LOCK = "SkinsPanelOfAnySceneController";

    EPresence Find() override {
        SkinsPanel* skins = SkinsPanel::TryGet();
        if (!skins) return EPresence::Missing;
        // Time counts only from the moment the panel of looks exists, so the delays in HasSettled
        // start there.
        _waited += Time::Step();
        if (!skins->IsReadyForInteraction()) return EPresence::Coming;
        // Once all has settled it stays so, and the other panels are not asked or locked again.
        if (_isSettled) return EPresence::Ready;
        AddLock(skins);
        const bool isSettled[] = {HasSettled(GameUIController::Find<SelectionEndPanel>()),
                                  HasSettled(GameUIController::Find<HubCurrencyPanel>()), PrepareItem(*skins)};
        _isSettled = std::ranges::find(isSettled, false) == std::end(isSettled); // all are asked, since each may lock
        return _isSettled ? EPresence::Ready : EPresence::Coming;
    }
    // The player needs the panels for the step itself, so what was locked for the wait is
    // released.
    void PerformReady() override { RemoveAllLocks(); }
    // Asked again at each look until everything has settled, so an override must bear repeated
    // calls. It returns false as long as its item is not in place.
    virtual bool PrepareItem(SkinsPanel&) { return true; }

private:
    /// One that does not come is given up.
    bool HasSettled(ReadyPanel* panel) {
        // A panel that does not exist holds nothing up. One that does gets 0.3 to start moving; if
        // it is hidden or hiding after that, it is waited for until 0.7 in all. At 0.1 the answer
        // is no, at 0.5 a hidden panel still gives no, and at 0.8 it is given up. One that is
        // ready at 0.5 is locked and counts as settled.
        constexpr float DELAY = 0.3f, RETRY = 0.4f;
        if (!panel) return true;
        if (_waited < DELAY) return false;
        using State = Ui::BasePanel::PanelState;
        if (panel->State() == State::Hiding || panel->State() == State::Hided) return _waited >= DELAY + RETRY;
        if (!panel->IsReadyForInteraction()) return false;
        AddLock(panel);
        return true;
    }
    void AddLock(Ui::BasePanel* panel) {
        // Called again while other panels are waited for. One lock for each panel is enough, and
        // RemoveAllLocks takes off just one.
        if (std::ranges::find(_panelsWithLock, Ref(panel)) != _panelsWithLock.end()) return;
        panel->AddInteractionLock(LOCK);
        _panelsWithLock.emplace_back(panel);
    }
    void RemoveAllLocks() {
        // The list is emptied first, so a second call finds nothing to remove. Panels that are
        // gone by now are skipped.
        for (const auto& panel : std::exchange(_panelsWithLock, {}))
            if (panel) panel->RemoveInteractionLock(LOCK);
    }

    float _waited = 0;
    bool _isSettled = false;
    std::vector<Ref<Ui::BasePanel>> _panelsWithLock;
};

// Lights each look in sight and ends when one is accepted, whichever it is.
class SkinsPanelTarget final : public SkinsTarget {
public:
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        std::vector<TutorialHiderHole> holes;
        for (const SceneObject* item : ItemsInSight())
            holes.push_back(TutorialHiderHole::FromGuiObjectRect(item->GetRect(), CORNER));
        return holes;
    }
    bool HasAction() const override { return true; }
    std::vector<SceneObject*> EnumerateNeededGuiObjectsForAction() const override { return ItemsInSight(); }

private:
    // An item counts when its middle lies inside the tutorial layer's area, so one cut off at the
    // edge may still be lit. Holes and touchable objects both come from here, so they follow the
    // same rule.
    static std::vector<SceneObject*> ItemsInSight() {
        const TutorialLayer& layer = TutorialLayer::Get();
        std::vector<SceneObject*> objects;
        for (const auto& item : SkinsPanel::Get().Items())
            if (layer.Area().LocalRect().Contains(layer.MiddleOf(item->Owner().GetRect())))
                objects.push_back(&item->Owner());
        return objects;
    }
    void PerformStartActionTracking() override {
        // Listens to the panel and not to its items: the step ends when a look is accepted, not at
        // a click on one.
        _accepted =
            SkinsPanel::Get().OnSkinAccept.Subscribe(Bind(this, [this](SkinPanelItem&) { DispatchActionDone(); }));
    }
    void PerformStopActionTracking() override { _accepted.Reset(); }
    Base::Subscription _accepted;
};

// Adds to the common wait that the list must first scroll to the wanted look.
class SkinItemTarget final : public SkinsTarget {
public:
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        const SkinPanelItem* item = SkinsPanel::Get().GetItemById(_skinId);
        return {TutorialHiderHole::FromGuiObjectRect(item->Owner().GetRect(), CORNER)};
    }

private:
    void PerformLoad(const std::string& params) override {
        _skinId = ToInt(params, "Не получилось интерпретировать " + params +
                                    " как id скина (элемент панели скинов в туториале)");
    }
    bool PrepareItem(SkinsPanel& panel) override {
        // Only the first call gets past this line and starts the scrolling; later ones just report
        // whether it has ended.
        if (std::exchange(_isScrolling, true)) return _isInView;
        const SkinPanelItem* item = panel.GetItemById(_skinId);
        // An id without an item would never come into view, so this throws instead of waiting
        // without end.
        if (!item)
            throw Base::Error(
                Base::Format("Не получилось найти элемент со скином {0} (элемент панели скинов в туториале)", _skinId));
        panel.ScrollToItem(*item, Bind(this, [this] { _isInView = true; }));
        // The flag is read again instead of returning false, because the scrolling may have called
        // back already if the item was in view.
        return _isInView;
    }
    int _skinId = 0;
    bool _isScrolling = false, _isInView = false;
};

/// How many levels were won in a row. Its window waits until the drawer has come out.
class WinStreakTarget final : public TutorialObjectController {
public:
    ~WinStreakTarget() override {
        // Also stops the panel's animation if this step started it. It is done here because the
        // base destructor could no longer reach PerformHideArrow of this class.
        TryHideArrow();
        SetWindowLocked(false);
    }
    std::vector<TutorialHiderHole> EnumerateHolesForHider() const override {
        return {TutorialHiderHole::FromGuiObjectRect(WinStreakPanel::CurrentInstance->Owner().GetRect(), CORNER)};
    }

private:
    void PerformLoad(const std::string&) override {
        // Without the streak or its panel there is nothing to wait for, so the window is not
        // locked.
        if (WinStreakController::IsEnabled() && WinStreakPanel::CurrentInstance) SetWindowLocked(true);
    }
    EPresence Find() override { return PresenceOfPanel(WinStreakPanel::CurrentInstance.TryGet()); }
    void PerformReady() override { SetWindowLocked(false); }
    void PerformShowArrow(Base::Action<> onDone) override {
        const TutorialStepLibItem* before = TutorialController::Get().LastFinishedStep();
        // The animation runs only if the step finished just before was the one started by the
        // streak. The answer is kept so that hiding the arrow stops only what was started here.
        _animates = before && before->trigger.typeId == TutorialTrigger::WinStreakStarted;
        if (_animates) WinStreakPanel::CurrentInstance->ShowAnimationForTutor();
        Tools().arrows.AddArrow(
            TutorialLayer::Get().MiddleOf(WinStreakPanel::CurrentInstance->GetButton().Owner().GetRect()), 90, 120,
            std::move(onDone));
    }
    void PerformHideArrow() override {
        // The exchange makes sure that the animation is stopped once at most, and the panel may be
        // gone by then.
        if (std::exchange(_animates, false) && WinStreakPanel::CurrentInstance)
            WinStreakPanel::CurrentInstance->StopAnimationForTutor();
    }
    void SetWindowLocked(bool isLocked) {
        // Asking twice for the same state does nothing, so Lock and Unlock stay in pairs although
        // both PerformReady and the destructor unlock.
        if (std::exchange(_isLocked, isLocked) == isLocked) return;
        // The window is remembered when it is locked, so the unlocking reaches the same one even
        // if another is current by then. If it has closed, the reference is empty and nothing is
        // called.
        if (isLocked) _window = StartLevelWindow::CurrentInstance();
        if (_window) isLocked ? _window->Lock() : _window->Unlock();
    }
    Ref<StartLevelWindow> _window;
    bool _isLocked = false, _animates = false;
};

} // namespace

// Objects without a class here give null, which is not an error.
TutorialTarget MakeHomeTarget(TutorialObject object) {
    switch (object) {
    case TutorialObject::QuestItemOfQuestsWindow:
        return std::make_unique<QuestItemTarget>();
    case TutorialObject::DecorBubble:
        return std::make_unique<DecorBubbleTarget>();
    case TutorialObject::SkinsPanelOfAnyScene:
        return std::make_unique<SkinsPanelTarget>();
    case TutorialObject::SkinsPanelItem:
        return std::make_unique<SkinItemTarget>();
    case TutorialObject::WinStreakPanel:
        return std::make_unique<WinStreakTarget>();
    default:
        return nullptr;
    }
}

} // namespace Quillmont::Game
