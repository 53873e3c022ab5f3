/*
 * Runs windows through their manager: queued, stacked, chained, closed early, failing, destroyed
 * and ended by time. `WindowTest` records the manager's events and each window's opening and
 * closing as words in one string, and `Heard` takes them out, so each check covers what happened
 * since the last. Windows are made in the loading layer, handed to `Open`, and advanced with
 * `Run`. `TestWindow` can delay its content or throw on demand, which lets the tests stop an
 * opening at a chosen point.
 */
#include "ui/UiFixture.h"
#include "ui/framework/panels/BasePanel.h"
#include "ui/framework/windows/TimedWindow.h"
#include "ui/framework/windows/WindowManager.h"

namespace Quillmont::Ui {
namespace {

using State = BaseWindow::WindowState;

/// Fills itself at once, later, or fails to.
class TestWindow final : public Window {
    COMPONENT(TestWindow)
public:
    void Load(bool closesByHider, bool closesByTrigger) {
        SetClosedByHiderClick(closesByHider);
        SetClosedByTriggered(closesByTrigger);
    }
    void LoadFullScreen() { SetFullScreen(true); }
    void SetTitle(std::string_view title) { Dummy().title->SetText(title); }
    // Gives the held-back content to the opening with this index. It calls the base directly, so
    // nothing is recorded again. The index must belong to an opening that has already been
    // recorded.
    void FinishLoading(int opening) { Window::PrepareContent(openings[static_cast<std::size_t>(opening)]); }

    Event<> news; ///< of something that the window shows
    int heard = 0;
    // `loadsLater` holds content back until `FinishLoading`, `fails` throws while the content is
    // prepared, and `hooksFail` throws from the hooks that call `Fail`.
    bool loadsLater = false, fails = false, hooksFail = false;
    std::vector<Opening> openings;
    std::vector<float> widths; ///< of what it stands in, each time that it was turned

protected:
    void PrepareContent(Opening opening) override {
        // Recorded before the flags are looked at, so openings that fail or wait have their index
        // too.
        openings.push_back(opening);
        if (fails) throw Base::Error("no content");
        if (!loadsLater) Window::PrepareContent(opening);
    }
    // Opening a window again takes the same path, so it is recorded, delayed or failed like the
    // first time.
    void ReloadContent(Opening opening) override { PrepareContent(opening); }
    void AttachListeners() override {
        Window::AttachListeners();
        ListenTo(news, [this] { ++heard; });
    }
    void PrepareForAnimation() override { Fail(); }
    void BeginShow() override {
        // The base does its work before the failure, so only the exception itself is tested, not a
        // step left out.
        Window::BeginShow();
        Fail();
    }
    // The width is read at the moment of the call, which shows whether the layout was already done
    // by then.
    void OnTurned() override { widths.push_back(Owner().GetRect().Parent()->Owner().GetRect().Size().x); }
    void PerformClosed() override { Fail(); }
    void ClearOnDestroy(bool restart) override {
        Window::ClearOnDestroy(restart);
        Fail();
    }

private:
    void Fail() const {
        if (hooksFail) throw Base::Error("a hook");
    }
};
DECLARE_COMPONENT(TestWindow, Window) {}

class EndingWindow final : public TimedWindow {
    COMPONENT(EndingWindow)
public:
    void Load(std::int64_t seconds, std::vector<Ref<BaseButton>> buttons) {
        left = seconds;
        // `left` is read anew at each asking, so a test moves time on by changing the field.
        EndWith([this] { return left; }, std::move(buttons));
    }
    using BaseWindow::AllowInteraction;
    using BaseWindow::LockInteraction;
    std::int64_t left = 0;
    std::string shown;

protected:
    // Keeps each value that was shown, in order, so repeats would be seen.
    void ShowSecondsLeft(std::int64_t seconds) override { shown += std::to_string(seconds) + " "; }
};
DECLARE_COMPONENT(EndingWindow, TimedWindow) {}

class TestManager final : public WindowManager {
public:
    TestManager(Transform& windows, Transform& pending) : WindowManager(windows, pending) {}
};

class WindowTest : public FrameworkTest, public Base::Trackable {
protected:
    WindowTest() {
        UiRect& layer = AddLayer("Windows");
        manager = std::make_unique<TestManager>(layer, AddLayer("PendingWindows"));
        manager->OnAllWindowsClosingEvent.Add(Note("closing"));
        manager->OnAllWindowsClosedEvent.Add(Note("closed"));
        manager->OnFullScreenWindowsToggle.Add(Bind(this, [this](bool on) { heard += on ? "full " : "notfull "; }));
    }
    // Runs before the base fixture tears the scene down, while the windows and layers still exist.
    ~WindowTest() override { manager->Dispose(); }

    UiRect& AddLayer(const char* name) {
        UiRect& layer = SceneObject::Create(name, canvas).GetRect();
        // Anchored to all four edges with no extra size, the layer covers the canvas and follows
        // it when the screen turns.
        layer.SetAnchors({0, 0}, {1, 1});
        layer.SetSizeDelta({0, 0});
        return layer;
    }

    TestWindow& AddWindow(const std::string& name) {
        // Windows start in the loading layer; it is the manager that brings them from there when
        // they are opened.
        SceneObject& object = Assets::Get<Template>("WindowFrame")->Instantiate(&manager->LoadingWindowsLayer());
        object.SetName(name);
        auto& window = object.Add<TestWindow>();
        window.OnClosed.Add(Bind(this, [this, name](BaseWindow&) { heard += name + "- "; }));
        window.OnOpened.Add(Bind(this, [this, name](BaseWindow&) { heard += name + "+ "; }));
        return window;
    }
    Action<> Note(std::string word) {
        return Bind(this, [this, word] { heard += word + " "; });
    }
    // Empties the record as it returns it.
    std::string Heard() { return std::exchange(heard, {}); }
    // The half rounds to the nearest frame: 0.3 / 0.05 may come out just below 6 and would be cut
    // to 5.
    void Run(float seconds) { Frames(static_cast<int>(seconds / 0.05f + 0.5f), 0.05f); }
    // Raises the event directly, so it does not matter what covers the hider.
    void TapHider() { manager->Hider().OnHiderClick.Raise(); }

    std::unique_ptr<TestManager> manager;
    std::string heard;
};

TEST_F(WindowTest, QueuedWindowsComeOneAfterAnother) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b");
    manager->Open(a, true);
    manager->Open(b, true);
    // The first window is being opened but stays invisible until its show begins; the second
    // waits, switched off.
    EXPECT_EQ(a.Owner().Get<CanvasGroup>().alpha, 0);
    EXPECT_FALSE(b.Owner().IsActive());
    Run(1);
    EXPECT_EQ(a.State(), State::Open);
    EXPECT_EQ(a.Owner().Get<CanvasGroup>().alpha, 1);
    EXPECT_EQ(manager->Hider().State(), WindowsHider::WindowsHiderState::Show);
    a.Close();
    // A second `Close` during the first changes nothing: "a-" is heard once.
    a.Close();
    Run(1);
    EXPECT_EQ(Heard(), "a+ a- b+ ");
    EXPECT_FALSE(a.Owner().IsActive());
    b.Close();
    // With no window left to follow, the closing is announced inside `Close`; "closed" comes only
    // when the motion is over. Between `a` and `b` neither was heard.
    EXPECT_EQ(Heard(), "notfull closing ");
    Run(1);
    EXPECT_EQ(Heard(), "b- closed ");
    EXPECT_EQ(manager->Hider().State(), WindowsHider::WindowsHiderState::Hide);
}

TEST_F(WindowTest, HearsOnlyWhileItIsThere) {
    TestWindow& a = AddWindow("a");
    for (int opening = 1; opening < 3; ++opening) {
        manager->Open(a, true);
        Run(1);
        a.news();
        // Listeners are attached once for each opening and dropped at its end. One left over from
        // the first opening would make the second count too high.
        EXPECT_EQ(a.heard, opening);
        a.Close();
        Run(1);
        a.news();
        EXPECT_EQ(a.heard, opening) << "it has gone";
    }
}

TEST_F(WindowTest, TapsOnTheHiderCloseFromTheTop) {
    TestWindow &a = AddWindow("a"), &top = AddWindow("top");
    manager->Open(a, true);
    manager->Open(top, false);
    Run(0.2f);
    TapHider(); // both are still coming
    Run(1);
    // The hider stands directly below the topmost window and thus covers the ones beneath it.
    EXPECT_EQ(manager->Hider().GetTransform().SiblingIndex(), top.GetTransform().SiblingIndex() - 1);
    TapHider();
    Run(1);
    // The tap during the opening was ignored: both windows opened, and only the later tap closed
    // the top one.
    EXPECT_EQ(Heard(), "a+ top+ top- ");
    TapHider();
    Run(1);
    EXPECT_EQ(Heard(), "notfull closing a- closed ");
}

/// A window that is closed before it was seen ends as every other one does, and does not come after all.
TEST_F(WindowTest, ClosingBeforeTheShowCancelsIt) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b");
    a.loadsLater = true;
    manager->Open(a, true);
    manager->Open(b, true);
    Run(0.3f);
    a.Close();
    // The content arrives after the window was closed and must not bring it back. The queue has to
    // move on to `b` without an "a+".
    a.FinishLoading(0);
    Run(1);
    EXPECT_EQ(Heard(), "a- b+ ");
    EXPECT_FALSE(a.Owner().IsActive());

    manager->Open(a, false);
    a.FinishLoading(0); // the answer to the first opening is no content for the second
    Run(1);
    EXPECT_FALSE(a.Owner().IsActive());
    // Index 1 is the opening that is under way, so this content is accepted.
    a.FinishLoading(1);
    a.Close(); // it waits for the end of the frame
    Run(1);
    EXPECT_EQ(Heard(), "a- ");
    // Only `b` is left. The window that was closed ahead of its show is not counted.
    EXPECT_EQ(manager->OpenedWindowsAmount(), 1);
}

/// Who asked for them is gone: nothing of theirs must happen when somebody else opens the window.
TEST_F(WindowTest, WhatWasDroppedBeforeItOpenedIsForgotten) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b");
    manager->Open(a, true);
    // Two ways to drop a waiting window: by closing it, or by ending everything that waits.
    for (const bool all : {false, true}) {
        b.OnceClosed([this](BaseWindow&) { heard += "dropped "; });
        manager->Open(b, true);
        if (all) manager->EndWindowChainProcess(false);
        else b.Close();
    }
    a.Close();
    Run(1);
    manager->Open(b, true);
    Run(1);
    b.Close();
    Run(1);
    // Neither drop leaves a trace: there is no "b-" for them, and "dropped" is not heard even when
    // `b` is really closed later.
    EXPECT_EQ(Heard(), "notfull closing a- closed b+ notfull closing b- closed ");
}

TEST_F(WindowTest, HooksThatFailHoldNobodyUp) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b");
    a.hooksFail = true;
    manager->Open(a, true);
    manager->Open(b, true);
    Run(1);
    a.Close();
    Run(1);
    b.Close();
    Run(1);
    EXPECT_EQ(Heard(), "a+ a- b+ notfull closing b- closed ");
    EXPECT_EQ(manager->Hider().State(), WindowsHider::WindowsHiderState::Hide);
    // One for each of the four hooks that throw, across one opening and one closing.
    EXPECT_EQ(TakeFaults().size(), 4u);
    // The window is still torn down after the test, and its hooks must not fail there.
    a.hooksFail = false;
}

/// As the first window of a tab that was never shown.
TEST_F(WindowTest, IsToldWhatToShowBeforeItWakes) {
    // In a layer that is switched off the new window has not woken, yet `SetTitle` must already
    // reach its label.
    manager->LoadingWindowsLayer().Owner().SetActive(false);
    TestWindow& a = AddWindow("a");
    a.SetTitle("Hello");
    manager->Open(a, true);
    Run(1);
    EXPECT_EQ(Heard(), "a+ ");
}

TEST_F(WindowTest, AWindowThatIsOpenStaysWhenItIsOpenedAgain) {
    TestWindow& a = AddWindow("a");
    for (const bool useQueue : {false, true}) {
        manager->Open(a, useQueue);
        Run(1);
        // Opening it again, with or without the queue, leaves it as it is: still fully visible,
        // counted once, and without a second "a+".
        manager->Open(a, false);
        manager->Open(a, true);
        EXPECT_EQ(a.Owner().Get<CanvasGroup>().alpha, 1);
        EXPECT_EQ(manager->OpenedWindowsAmount(), 1);
        a.Close();
        Run(1);
        EXPECT_EQ(Heard(), "a+ notfull closing a- closed ");
    }
}

/// "Retry" closes an alert, fails at once and opens the same one again.
TEST_F(WindowTest, AWindowOpenedWhileItClosesEndsThatFirst) {
    TestWindow& a = AddWindow("a");
    for (const bool useQueue : {false, true}) {
        manager->Open(a, useQueue);
        Run(1);
        a.Close();
        Run(0.05f);
        // The closing is one frame old. Opening again completes it first, so "a-" is heard inside
        // this call and "a+" only later.
        manager->Open(a, useQueue);
        EXPECT_EQ(Heard(), "a+ notfull closing a- "); // one is open: not all have closed
        Run(1);
        EXPECT_EQ(Heard(), "a+ ");
        // Or whoever hears of its end opens it again.
        const auto again = Bind(this, [&](BaseWindow& window) { manager->Open(window, useQueue); });
        // Added after the listener from `AddWindow`, so "a-" is recorded before the window is
        // opened again.
        a.OnClosed.Add(again);
        a.Close();
        Run(0.3f);
        // Otherwise each later closing would open it once more. This removes the recording
        // listener as well, which is why it is added again below.
        a.OnClosed.Clear();
        Run(1);
        EXPECT_EQ(a.State(), State::Open);
        EXPECT_EQ(Heard(), "notfull closing a- a+ ");
        a.OnClosed.Add(Bind(this, [this](BaseWindow&) { heard += "a- "; }));
        a.Close();
        Run(1);
        Heard();
    }
}

/// Its last hide has locked it, and the show unlocks it: what `Load` asked for in between must hold then.
TEST_F(WindowTest, ClosingFlagsSetForTheNextOpeningHold) {
    TestWindow& alert = AddWindow("alert");
    // The order crosses both changes, from closable to not and back, so a flag left over from the
    // opening before would show.
    for (const bool closable : {true, false, true}) {
        alert.Load(closable, closable);
        manager->Open(alert, true);
        // While the window is not open yet it cannot be closed this way, even if `Load` has
        // allowed it.
        EXPECT_FALSE(alert.ClosedByTriggered());
        Run(1);
        EXPECT_EQ(alert.ClosedByHiderClick(), closable);
        TapHider();
        manager->CloseCurrent(false);
        Run(1);
        // The tap and the unforced `CloseCurrent` respect the flags. The forced one below closes
        // the window in any case.
        EXPECT_EQ(alert.State(), closable ? State::Closed : State::Open);
        manager->CloseCurrent(true);
        Run(1);
        EXPECT_EQ(alert.State(), State::Closed);
    }
}

TEST_F(WindowTest, FullScreenWindowsAreToldWhileTheyAreOpen) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b");
    a.LoadFullScreen();
    manager->Open(a, true);
    Run(0.2f);
    a.Close(); // before it was open
    Run(1);
    // It never got as far as being open, so "full" was not announced.
    EXPECT_EQ(Heard(), "notfull closing a- closed ");
    manager->Open(a, true);
    Run(1);
    manager->Open(b, false);
    Run(1);
    a.Close();
    Run(1);
    // A window on top does not end the full screen; the closing of `a` does. There is no
    // "closing", because `b` is still open.
    EXPECT_EQ(Heard(), "a+ full b+ notfull a- ");
}

TEST_F(WindowTest, AWindowWithoutContentHoldsNobodyUp) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b");
    a.fails = true;
    manager->Open(a, true);
    manager->Open(b, true);
    Run(1);
    // `a` is given up before `b` is in the queue, so its end looks like that of the last window
    // and "closing" is heard. "closed" is not, as `b` has arrived by then.
    EXPECT_EQ(Heard(), "notfull closing a- b+ ");
    EXPECT_EQ(TakeFaults().size(), 1u);
}

TEST_F(WindowTest, DestroyedWindowsAreForgotten) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b"), &c = AddWindow("c");
    manager->Open(a, true);
    manager->Open(b, true);
    Run(1);
    a.Owner().Destroy(); // without asking
    EXPECT_EQ(TakeFaults().size(), 1u);
    Run(1);
    // There is no "a-" for a window destroyed behind the manager's back, but the queue must still
    // go on to `b`.
    EXPECT_EQ(Heard(), "a+ b+ ");
    manager->Open(c, true);
    b.Dispose(true); // as it should be
    Run(1);
    // Disposing of an open window raises no fault and no "b-", and it makes room for `c`.
    EXPECT_EQ(Heard(), "c+ ");
    manager->Open(c, false);
    manager->CloseAllWindows(true);
    EXPECT_FALSE(manager->HasOpenedWindows());
    // No frame has run: closing with `true` takes effect inside the call, and the single windows
    // are not heard.
    EXPECT_EQ(Heard(), "notfull closed ");
}

class CounterPanel final : public BasePanel {
    COMPONENT(CounterPanel)
};
DECLARE_COMPONENT(CounterPanel, BasePanel) {}

/// One that its template names, and one that came by itself.
TEST_F(WindowTest, PanelsComeGoAndAreDestroyedWithTheirWindow) {
    // The template below names both types, so they must be registered before it is instantiated; a
    // name already known is left alone.
    for (const ComponentType* type : {&TestWindow::StaticType(), &CounterPanel::StaticType()})
        if (!ComponentTypes::Find(type->Name())) ComponentTypes::Add(*type);
    const auto text = Base::Json::Parse(R"({"children": [{"template": "WindowFrame", "name": "Window",
        "components": {"TestWindow": {"panels": ["Named"]}}, "children": [
            {"name": "Named", "components": {"CounterPanel": {}}}, {"name": "Told", "components": {"CounterPanel": {}}}]}]})");
    const auto made = Template::Parse("Counted", text, Assets::All());
    // The second round closes the window before any frame has run, so its panels must never
    // appear.
    for (const bool isSeen : {true, false}) {
        auto& window = *made->Instantiate(&manager->LoadingWindowsLayer()).FindInChildren<TestWindow>(true);
        const Ref<CounterPanel> named = window.Owner().FindChild("Named")->Get<CounterPanel>();
        const Ref<CounterPanel> told = window.Owner().FindChild("Told")->Get<CounterPanel>();
        // This panel is not in the template's list and is handed over in code.
        window.TakeAlong(*told);
        const auto areShown = [&](bool shown) {
            const auto state = shown ? BasePanel::PanelState::Shown : BasePanel::PanelState::Hided;
            return named->State() == state && told->State() == state;
        };
        // The second opening shows that a panel handed over once goes along every time.
        for (int opening = 0; opening < 2; ++opening) {
            manager->Open(window, true);
            EXPECT_TRUE(areShown(false));
            if (isSeen) Run(1);
            EXPECT_TRUE(areShown(isSeen));
            window.Close();
            Run(1);
            EXPECT_TRUE(areShown(false));
        }
        window.Dispose(true);
        // Both references turn false, so the panels were destroyed together with the window.
        EXPECT_FALSE(named || told);
    }
}

TEST_F(WindowTest, HearsThatTheScreenWasTurnedWhileItIsSeen) {
    TestWindow& a = AddWindow("a");
    manager->Open(a, true);
    Run(1);
    const float upright = canvas->Size().x;
    Screen::SetSize({1920, 1080});
    EXPECT_TRUE(a.widths.empty()); // nothing has its place yet
    Run(0.1f);
    const float wide = canvas->Size().x;
    EXPECT_GT(wide, upright);
    // Told once, and with the new width, so the layout is already done when the window hears of
    // it.
    EXPECT_EQ(a.widths, std::vector{wide});
    a.Close();
    Run(1);
    Screen::SetSize({1080, 1920});
    Run(0.1f);
    // A closed window is not told about a turn.
    EXPECT_EQ(a.widths.size(), 1u);
    manager->Open(a, true);
    Screen::SetSize({1920, 1080}); // it is filled, but comes with the end of the frame
    Run(1);
    EXPECT_EQ(a.widths, (std::vector{wide, wide}));
}

class ChainTest : public WindowTest {
protected:
    std::shared_ptr<Core::SerialProcess> Chain(std::vector<TestWindow*> windows) {
        auto chain = std::make_shared<Core::SerialProcess>();
        for (TestWindow* window : windows)
            chain->AddAsyncAction([this, window](Action<> done) {
                manager->Open(*window, true);
                window->OnClosed.Add([done](BaseWindow& closed) {
                    // Keeps a later closing from finishing this step twice. It also removes the
                    // listener from `AddWindow`, so a second closing of the same window would not
                    // be recorded.
                    closed.OnClosed.Clear();
                    done();
                });
            });
        return chain;
    }
};

TEST_F(ChainTest, ChainsRunOneAfterAnother) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b"), &c = AddWindow("c");
    // Without a process there is nothing to wait for, and the callback runs at once.
    manager->BeginWindowChainProcess(nullptr, Note("none"));
    manager->BeginWindowChainProcess(Chain({&a, &b}), Note("first"));
    manager->BeginWindowChainProcess(Chain({&c}), Note("second"));
    EXPECT_TRUE(manager->HasWindowsChain());
    for (TestWindow* window : {&a, &b, &c}) {
        Run(1);
        EXPECT_EQ(window->State(), State::Open);
        window->Close();
    }
    Run(1);
    // The second chain starts only after the first has been answered and its last window is gone.
    EXPECT_EQ(Heard(), "none a+ a- b+ b- first closed c+ c- second closed ");
    EXPECT_FALSE(manager->HasWindowsChain());
}

TEST_F(ChainTest, ClosingAllEndsTheRunningChainAndDropsTheOthers) {
    TestWindow &a = AddWindow("a"), &b = AddWindow("b");
    manager->BeginWindowChainProcess(Chain({&a}), Note("first"));
    manager->BeginWindowChainProcess(Chain({&b}), Note("second"));
    Run(1);
    WindowManager::SetBlockCloseAllWindows(true);
    manager->CloseAllWindows(false);
    // The block is static and would reach into other tests, so it is lifted right after use.
    WindowManager::SetBlockCloseAllWindows(false);
    EXPECT_EQ(a.State(), State::Open);
    manager->CloseAllWindows(false);
    Run(1);
    // The running chain is answered although it was cut short. The waiting one is dropped without
    // a callback: no "second", and `b` never opens.
    EXPECT_EQ(Heard(), "a+ first notfull closing a- closed ");
    manager->BeginWindowChainProcess(Chain({&b}), Note("third"));
    Run(1);
    // The manager can still run a new chain after everything was closed.
    EXPECT_EQ(b.State(), State::Open);
}

TEST_F(WindowTest, TimeEndsAWindowButNothingThatWasBegun) {
    SceneObject& object = Assets::Get<Template>("WindowFrame")->Instantiate(&manager->LoadingWindowsLayer());
    auto& window = object.Add<EndingWindow>();
    BaseButton& button = *object.FindInChildren<BaseButton>(true);
    window.Load(2, {});
    manager->Open(window, true);
    Run(1);
    window.LockInteraction();
    window.left = 0;
    Run(1);
    EXPECT_EQ(window.State(), State::Open);
    // A value is shown only when it changes. Time is up, but the window stays open as long as the
    // interaction is locked.
    EXPECT_EQ(window.shown, "2 0 ");
    window.AllowInteraction();
    Run(1);
    EXPECT_EQ(window.State(), State::Closed);

    window.Load(-5, {button});
    manager->Open(window, true);
    Run(1);
    // Time was up before it opened. With buttons to switch off, the window stays and only they
    // stop working.
    EXPECT_EQ(window.State(), State::Open);
    EXPECT_FALSE(button.Owner().Get<Platform::Button>().IsInteractable());
    window.Close();
    Run(1);
    // Closing gives the button back, so it works again for the next opening.
    EXPECT_TRUE(button.Owner().Get<Platform::Button>().IsInteractable());
}

} // namespace
} // namespace Quillmont::Ui
