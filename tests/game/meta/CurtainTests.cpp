/*
 * Tests the curtain that frames story scenes, with its Next and Skip buttons and the question
 * asked before a skip. The fixture builds the layers, the curtain and the window manager, and
 * writes each curtain event as a word into one string. Tests tap buttons, let frames run, then
 * take that string out and compare it, which also shows when an event comes. The last test reaches
 * the curtain through MainScreenHelper instead of calling it directly.
 */
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "game/meta/MainScreenHelper.h"
#include "game/meta/story/CurtainController.h"
#include "game/shell/GameWindowManager.h"
#include "ui/UiFixture.h"
#include "ui/framework/RootContent.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

class CurtainTests : public Ui::FrameworkTest {
protected:
    static void SetUpTestSuite() {
        Core::RegisterComponents();
        RegisterComponents();
    }
    CurtainTests() {
        // The layers are made in this order, so dialog begins with a higher sibling index than
        // uiUpper. AskToSkip relies on that.
        for (Ref<Transform>* layer :
             {&content.layerRefs.uiLower, &content.layerRefs.uiUpper, &content.layerRefs.dialog})
            *layer = AddLayer("Layer");
        curtain = std::make_unique<CurtainController>(*content.layerRefs.uiLower);
        manager = std::make_unique<GameWindowManager>(AddLayer("Windows"), AddLayer("PendingWindows"));
        curtain->Activate();
        curtain->OnCurtainShown.Add([this] { heard += "shown "; });
        curtain->OnCurtainHided.Add([this] { heard += "hidden "; });
        curtain->OnNext.Add([this] { heard += "next "; });
        curtain->OnSkip.Add([this] { heard += "skip "; });
        Run(0.2f);
    }
    ~CurtainTests() override {
        // The curtain goes first, while the window manager is still there.
        curtain.reset();
        manager->Dispose();
    }

    Transform& AddLayer(const char* name) {
        UiRect& layer = SceneObject::Create(name, canvas).GetRect();
        layer.SetAnchors({0, 0}, {1, 1});
        layer.SetSizeDelta({0, 0});
        return layer;
    }
    // Adding 0.5 rounds to the nearest frame count. Run(0.2f) has to make 4 frames, and a quotient
    // just below 4 would otherwise be cut to 3.
    static void Run(float seconds) { Frames(static_cast<int>(seconds / 0.05f + 0.5f), 0.05f); }
    // Empties the log as it returns it, so the next comparison sees only what was heard since.
    std::string TakeHeard() { return std::exchange(heard, {}); }
    SceneObject& Button(const char* name) const { return *curtain->Curtain()->Owner().FindChild(name); }
    // While the question is open the dialog layer lies below uiUpper, and the answer has to put it
    // back at once. The answer is the name of a button, looked up in the whole scene after the
    // window has had a second to come.
    void AskToSkip(const char* answer) {
        Tap(Button("Skip"));
        Run(1);
        EXPECT_LT(content.layerRefs.dialog->SiblingIndex(), content.layerRefs.uiUpper->SiblingIndex());
        Tap(*Scenes::FindObject(answer));
        EXPECT_GT(content.layerRefs.dialog->SiblingIndex(), content.layerRefs.uiUpper->SiblingIndex());
    }

    Ui::RootContent content;
    std::unique_ptr<CurtainController> curtain;
    std::unique_ptr<GameWindowManager> manager;
    std::string heard;
};

TEST_F(CurtainTests, ComesAndGoesWithItsButtons) {
    EXPECT_FALSE(curtain->Curtain()->IsShown());
    curtain->ShowCurtain();
    EXPECT_TRUE(curtain->Curtain()->IsShown()); // before it has come
    // The curtain counts as shown from the call on, but the event waits until it has finished
    // coming.
    EXPECT_EQ(TakeHeard(), "");
    Run(1);
    EXPECT_EQ(TakeHeard(), "shown ");
    EXPECT_TRUE(Button("Skip").IsActive());
    Tap(Button("Next"));
    EXPECT_EQ(TakeHeard(), "next ");
    curtain->showSkipBtn = false;
    curtain->HideSkipButton();
    EXPECT_FALSE(Button("Skip").IsActive());
    // showSkipBtn is still false, so showing the curtain again must not bring the button back.
    curtain->ShowCurtainNow();
    EXPECT_FALSE(Button("Skip").IsActive());
    curtain->ShowSkipButton(); // a chat is over
    EXPECT_TRUE(Button("Skip").IsActive());
    curtain->HideCurtain();
    // Both have to be false straight after the call; only the event waits for the curtain to be
    // gone.
    EXPECT_FALSE(curtain->Curtain()->IsShown() || Button("Skip").IsActive());
    Run(1);
    EXPECT_EQ(TakeHeard(), "hidden ");
    // Without a curtain on screen, asking for the button has no effect.
    curtain->ShowSkipButton();
    EXPECT_FALSE(Button("Skip").IsActive());
}

TEST_F(CurtainTests, ASkipConcernsTheSceneThatItWasAskedFor) {
    curtain->ShowCurtainNow();
    Run(1);
    TakeHeard();
    AskToSkip("Cancel");
    Run(2);
    EXPECT_EQ(TakeHeard(), "");
    AskToSkip("Confirm");
    // A confirmed skip is not reported at once: nothing is heard after 0.5 seconds, and the event
    // has come after 1.5. In that gap ForgetSkip can still take it back, as it does further down.
    Run(0.5f);
    EXPECT_EQ(TakeHeard(), "");
    Run(1);
    EXPECT_EQ(TakeHeard(), "skip ");
    AskToSkip("Confirm");
    curtain->ForgetSkip(); // the next scene has begun meanwhile
    Run(2);
    EXPECT_EQ(TakeHeard(), "");
}

struct Story final : IQuestsCutscenes {
    void Activate() override {}
    void RestorePreviousSessionCutscenes() override {}
    bool IsCutsceneShowing() const override { return isShowing; }
    bool isShowing = false;
};

// Keeps the last state asked for as its type, so a test can read which switch the helper made.
// PreviousType does not follow the changes.
struct Location final : ILocationStates {
    std::string CurrentType() const override { return type; }
    std::string PreviousType() const override { return "Empty"; }
    void SwitchToCutsceneState() override { type = "Cutscene"; }
    void SwitchToEditDecorState(const std::string&) override { type = "EditDecor"; }
    void SwitchToIdleState(bool) override { type = "Idle"; }
    std::string type = "Empty";
};

TEST_F(CurtainTests, AStoryThatLeadsToAnotherPlaceIsFramedThereToo) {
    Story story;
    Location location;
    // The helper is given neither the story nor the location, yet it works with both, so they have
    // to exist by the time it is used.
    MainScreenHelper place;
    // The two calls make up one arrival and have to come in this order. The type is returned as a
    // copy, so later switches do not change it.
    const auto comeIn = [&] {
        place.OnBeforeBeginWork();
        place.OnAfterBeginWork();
        return location.type;
    };
    EXPECT_EQ(comeIn(), "Empty");
    story.isShowing = true;
    // The first arrival only switches the location to its Cutscene state and leaves the curtain
    // down. On the second the location is already in that state, and the curtain has to come.
    EXPECT_EQ(comeIn(), "Cutscene");
    EXPECT_FALSE(curtain->Curtain()->IsShown());
    comeIn(); // a present has hidden the curtain meanwhile
    EXPECT_TRUE(curtain->Curtain()->IsShown());
}

} // namespace
} // namespace Quillmont::Game
