/*
 * Builds a debug panel with one button that starts and stops the story machine, and an unseen
 * button over the whole game that can only stop it. OnStart serves both: it flips _onStart and
 * brings the caption, the blocker and the machine in line with it. The machine is made at the
 * first start and used again at later ones.
 */
#include "game/debug/TestMachine.h"
#include "game/debug/hud/HUDDelegate.h"
#include "game/debug/widgets/Widgets.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// Starts and stops the machine that walks the story. While it runs, a tap on the game stops it.
class TestMachineQuestWidget final : public HUDWidget {
    void Initialize() override {
        SetTitle("Walk the story");
        MakeBlocker();
        _startBtn = AddButton("Start", Bind(this, &TestMachineQuestWidget::OnStart), &AddRow());
    }
    /// Behind the tools and above the game.
    void MakeBlocker() {
        // Hangs on the root of the HUD, not on this panel, so OnDismiss has to destroy it.
        UiRect& rect = SceneObject::Create("BlockerClickToStop->TM", &HUDDelegate::Get().Root()).GetRect();
        rect.SetAnchors({0, 0}, {1, 1});
        rect.SetSizeDelta({0, 0});
        rect.SetAsFirst();
        _blocker = rect.Owner();
        _blocker->Add<Image>().SetColor({0, 0, 0, 0});
        _blocker->Add<Button>().clicked.Add(Bind(this, [this] {
            if (_onStart) OnStart();
        }));
        _blocker->SetActive(false);
    }
    void OnStart() {
        _onStart = !_onStart;
        Tint(*_startBtn, _onStart ? ON : OFF);
        SetCaption(*_startBtn, _onStart ? "Stop" : "Start");
        _blocker->SetActive(_onStart);
        // _context exists here, because _onStart can turn false only after a start has made it.
        if (!_onStart) return _context->Deactivate();
        if (!_context) {
            _context = std::make_shared<TestMachine>();
            ITestMachine::Set(_context);
        }
        _context->Activate();
        _context->OpenWindowQuest();
    }
    void OnDismiss() override {
        if (_blocker) _blocker->Destroy();
        // Without a context the machine was never started, so there is nothing to stop or to take
        // out of ITestMachine.
        if (!_context) return;
        _context->Deactivate();
        ITestMachine::Set(nullptr);
    }

    Ref<SceneObject> _blocker;
    Ref<Button> _startBtn;
    std::shared_ptr<TestMachine> _context;
    bool _onStart = false;
};

} // namespace

Widgets::Made Widgets::TestMachineQuest() { return std::make_unique<TestMachineQuestWidget>(); }

} // namespace Quillmont::Game
