/*
 * Plays lessons on a HUD by sending taps and letting time run, then checks which step is playing,
 * what a touch can reach and what stays behind when a step ends. The fixture adds five steps to
 * the story library, builds a controller on a layer as large as the canvas and enters the main
 * screen; the tests start steps through triggers. One test works the interaction locker without a
 * lesson, and one feeds in steps whose loading must fail. The hider and the bubble are checked
 * last, as plain calculations without the fixture.
 */
#include "base/Random.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/player/economy/FinishedLessons.h"
#include "game/tutorial/Lessons.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/HudFixture.h"
#include "game/ui/hud/MainPanels.h"
#include "game/ui/level/StartLevelWindow.h"
#include "game/ui/quests/QuestWindow.h"
#include "platform/driver/Driver.h"
#include "platform/ui/EventSystem.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

constexpr auto ENTERED = TutorialTrigger::MainSceneEnteredWithCurrentQuestCompletable;

/// Quest 1 can be paid: the button, then the price. A lesson about the window before level 1, and one that only talks.
constexpr const char* LESSONS = R"("tutorialStep":[
    {"id":7,"trigger":{"typeId":4,"params":"1"},"object":{"typeId":4},"actionMode":true,"hiderEnabled":true,"bubble":{"text":"Here!"}},
    {"id":8,"trigger":{"typeId":1,"params":"7"},"object":{"typeId":5,"params":"1"},"actionMode":true,"hiderEnabled":true},
    {"id":9,"trigger":{"typeId":3,"params":"1"},"object":{"typeId":7},"actionMode":true},
    {"id":10,"trigger":{"typeId":22},"bubble":{"text":"Never"}},
    {"id":11,"trigger":{"typeId":27},"bubble":{"text":"Any touch will do"}}],)";

class TutorialTest : public HudTest {
protected:
    // The order counts: the library text is loaded first, the lessons are registered next, and
    // only then is the controller built and initialised. Anchors from 0 to 1 with a zero size
    // delta stretch the layer over its parent.
    TutorialTest() : layer(SceneObject::Create("Tutorial", canvas).GetRect()) {
        layer.SetAnchors({0, 0}, {1, 1});
        layer.SetSizeDelta({0, 0});
        std::string text = SMALL_STORY;
        // Position 1 is just behind the opening brace, and LESSONS ends with a comma, so the
        // result is still one valid JSON object.
        text.insert(1, LESSONS);
        libraries.Load(text);
        ILessons::Set(std::make_shared<Lessons>());
        lessons.emplace(layer);
        lessons->Init();
        hud->SwitchToMain(GameUIController::ScreenEnterType::Enter);
        Run(3);
    }
    // The controller goes before the registered lessons do; left to the member's own destructor it
    // would go after them.
    ~TutorialTest() override {
        lessons.reset();
        ILessons::Set(nullptr);
    }

    int PlayedStep() const { return lessons->IsPlaying() ? lessons->PlayingStep()->id : 0; }
    void BeginFirstQuest() {
        player->Money->ChangeMoneyDatas(1, 50);
        lessons->ActivateTrigger(ENTERED);
        Run(1);
    }
    /// What a finger would touch there.
    static const SceneObject* Under(const UiRect& object) {
        const Camera& camera = *Camera::All().front();
        const auto hit = TouchHits::Front(camera.WorldToScreen(object.ToWorldPoint(object.LocalRect().Center())).XY());
        return hit ? hit->object : nullptr;
    }
    // The front object may be a child of the button, such as its picture, so it is enough that it
    // lies inside the button's transform.
    static bool CanTouch(const Component& button) {
        const SceneObject* under = Under(button.Owner().GetRect());
        return under && under->GetTransform().IsInside(button.Owner().GetTransform());
    }
    template<class Panel>
    Ui::BaseButton& ButtonOf() const {
        return hud->Panels().Find<Panel>()->Button();
    }

    M3::LevelImporterFactory levelFiles{[](const std::string&) { return std::string(); }};
    UiRect& layer;
    std::optional<TutorialController> lessons;
};

// Step 8 names step 7 in its trigger, so the two play as one lesson: the tap on the quest button
// moves from 7 to 8, and 7 is recorded as closed only after the quest card has been tapped too.
// From then on the same trigger starts nothing.
TEST_F(TutorialTest, AHandLeadsToTheFirstQuestAndNeverAgain) {
    lessons->ActivateTrigger(ENTERED);
    EXPECT_EQ(PlayedStep(), 0) << "nothing can be paid yet";
    BeginFirstQuest();
    EXPECT_EQ(PlayedStep(), 7);
    EXPECT_FALSE(CanTouch(ButtonOf<LevelStartPanel>()));
    ASSERT_TRUE(CanTouch(ButtonOf<QuestPanel>()));
    Tap(ButtonOf<QuestPanel>().Owner());
    Run(2);
    EXPECT_EQ(PlayedStep(), 8);
    EXPECT_FALSE(player->Tutorial->IsStepClosed(7)) << "the lesson goes on";
    const QuestItem* card = QuestWindow::CurrentInstance()->FindQuestItem(1);
    ASSERT_TRUE(CanTouch(card->GetButton()));
    Tap(card->GetButton().Owner());
    Run(3);
    EXPECT_EQ(PlayedStep(), 0);
    EXPECT_TRUE(player->Tutorial->IsStepClosed(7));
    lessons->ActivateTrigger(ENTERED);
    EXPECT_EQ(PlayedStep(), 0);
}

/// Its window closes before or after the step is seen: the player can go on, and the lesson comes again.
TEST_F(TutorialTest, AStepEndsWithWhatItIsAbout) {
    // The window closes 0.7, 1.1 and 2.1 after the tap. Step 7 is never recorded as closed here,
    // which is why the trigger can start it again in the next pass.
    for (const float seen : {0.1f, 0.5f, 1.5f}) {
        BeginFirstQuest();
        Tap(ButtonOf<QuestPanel>().Owner());
        Run(0.6f + seen);
        ASSERT_TRUE(QuestWindow::CurrentInstance());
        QuestWindow::CurrentInstance()->Close();
        Run(2);
        EXPECT_EQ(PlayedStep(), 0) << seen;
        EXPECT_FALSE(player->Tutorial->IsStepClosed(7));
        EXPECT_TRUE(CanTouch(ButtonOf<LevelStartPanel>())) << seen;
    }
}

TEST_F(TutorialTest, ATouchEndsWhatOnlyTalksButNotTheOneThatBeganIt) {
    // The finger is already down when step 11 begins, and that press must not count as the touch
    // that ends it.
    Input::Report({.kind = InputEvent::EKind::Down, .position = {500, 500}});
    Frames(1);
    lessons->ActivateTrigger(TutorialTrigger::CascadeOfferWindowOpen);
    Run(1);
    EXPECT_EQ(PlayedStep(), 11);
    lessons->LockClick();
    Tap(layer.Owner());
    EXPECT_EQ(PlayedStep(), 11);
    lessons->UnlockClick();
    Tap(layer.Owner());
    Run(1);
    EXPECT_EQ(PlayedStep(), 0);
}

/// Steps end at any frame, in any way; afterwards nothing of them is left, whoever came or went meanwhile.
TEST_F(TutorialTest, AbortedAtAnyMomentItLeavesNothingBehind) {
    player->Money->ChangeMoneyDatas(1, 50);
    Base::Random random(5);
    const auto settle = [&] {
        Input::Reset();
        if (auto* windows = GameWindowManager::TryGet()) windows->CloseAllWindows(false);
        Run(4);
    };
    constexpr int KNOWN = 30;  ///< rounds after which whatever is made once is there
    constexpr int CLOSING = 4; ///< listeners of windows that are about to go; a leak would outgrow them
    Leftovers most;
    for (int round = 0; round < 60; ++round) {
        // A round opens the level start window or fires one of two triggers, then mixes taps and
        // turns of the screen into a random number of frames, so the ending below meets steps at
        // varied moments.
        if (random.Range(0, 3) == 0) hud->TryShowLevelStartWindow("test", true, nullptr);
        else lessons->ActivateTrigger(random.Range(0, 2) ? ENTERED : TutorialTrigger::CascadeOfferWindowOpen);
        const int frames = random.Range(0, 40);
        for (int i = 0; i < frames; ++i) {
            Frames(1, 0.05f);
            if (random.Range(0, 8) == 0) Tap(ButtonOf<QuestPanel>().Owner());
            if (random.Range(0, 30) == 0) Screen::SetSize(random.Range(0, 2) ? Vec2{1080, 2340} : Vec2{2340, 1080}, 90);
        }
        switch (random.Range(0, 3)) {
        case 0:
            lessons->AbortPlaying();
            break;
        case 1:
            lessons->ForceAbortTutorialPlaying();
            player->Tutorial->ClearAllDataForDebug();
            break;
        default:
            if (auto* windows = GameWindowManager::TryGet()) windows->CloseAllWindows(false);
            Run(1);
            lessons->AbortPlaying();
        }
        Screen::SetSize({1080, 1920});
        settle();
        lessons->AbortPlaying(); // it may have begun anew: the player is home again
        Run(1);
        ASSERT_EQ(PlayedStep(), 0) << round;
        ASSERT_TRUE(EventSystem::IsOn());
        ASSERT_TRUE(CanTouch(ButtonOf<LevelStartPanel>())) << round;
        ASSERT_TRUE(CanTouch(ButtonOf<QuestPanel>())) << round;
        const Leftovers after = Leftovers::Count();
        // Rounds 0 to 30 only raise the maximum, so the two checks below cannot fail in them;
        // rounds 31 to 59 are measured against it. With a peak of 100 listeners 104 would still
        // pass, while objects get no allowance.
        if (round <= KNOWN)
            most = {std::max(most.objects, after.objects), 0, 0, std::max(most.listeners, after.listeners), 0};
        ASSERT_LE(after.listeners, most.listeners + CLOSING) << round;
        ASSERT_LE(after.objects, most.objects) << round;
    }
}

/// A window that is locked while it comes, and opened by its own motion, can be touched after the lesson.
TEST_F(TutorialTest, LocksOfOthersSurviveThoseOfLessons) {
    // The group changes its own flag from false to true while the locker is active. The locker
    // must hold touches off on top of that flag: if it saved false and wrote it back on
    // Deactivate, the layer would stay dead to touches.
    auto& own = layers[2]->Owner().Add<CanvasGroup>();
    own.blocksTouches = false;
    TutorialInteractionLocker locker;
    locker.AddExcludedGuiObject(ButtonOf<QuestPanel>().Owner());
    locker.Activate();
    own.blocksTouches = true;
    EXPECT_FALSE(CanvasGroup::Around(layers[2]->Owner()).blocksTouches);
    EXPECT_TRUE(CanTouch(ButtonOf<QuestPanel>()));
    EXPECT_FALSE(CanTouch(ButtonOf<LevelStartPanel>()));
    locker.Deactivate();
    EXPECT_TRUE(CanvasGroup::Around(layers[2]->Owner()).blocksTouches);
    EXPECT_TRUE(CanTouch(ButtonOf<LevelStartPanel>()));
}

TEST_F(TutorialTest, StepsThatCouldNeverBePlayedAreRefused) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"id":1,"bubble":{"text":"x"}})", "a trigger"},
        {R"({"id":1,"trigger":{"typeId":26},"actionMode":true,"bubble":{"text":"x"}})", "for action"},
        {R"({"id":1,"trigger":{"typeId":26}})", "for show"},
        {R"({"id":1,"trigger":{"typeId":20},"bubble":{"text":"x"}})", "there is no 20"},
        {R"({"id":1,"trigger":{"typeId":6,"params":"4"},"bubble":{"text":"x"}})", "parsing error"},
        {R"({"id":1,"trigger":{"typeId":2,"params":"first"},"bubble":{"text":"x"}})", "parsing error"},
    };
    for (const auto& [step, fault] : cases) {
        lessons.reset();
        std::string text = SMALL_STORY;
        text.insert(1, std::string(R"("tutorialStep":[)") + step + "],");
        libraries.Load(text);
        lessons.emplace(layer);
        try {
            lessons->Init();
            ADD_FAILURE() << fault;
        } catch (const Base::Error& error) {
            EXPECT_NE(std::string(error.Message()).find(fault), std::string::npos) << error.Message();
        }
    }
}

// --- Pictures

TEST(TutorialHider, IsBrightInItsHolesAndShinesAroundThem) {
    // x, y, width and height, then a corner radius and the corners that get it. The first hole
    // spans x from -100 to 0 and the second from 0 to 100. At (-99, 49) the first is round: the
    // arc's centre is (-60, 10), about 55 away, which is more than the radius of 40.
    const TutorialHiderHole holes[] = {{{-100, -50, 100, 100}, 40, TutorialHiderHole::TOP_LEFT},
                                       {{0, -50, 100, 100}, 0, 0}}; // they touch
    const Rect area{-540, -960, 1080, 1920};
    const Pixels picture = TutorialHider::Paint(area, holes);
    const auto alphaAt = [&](float x, float y) {
        return picture.At(static_cast<int>((x - area.x) / TutorialHider::GRAIN),
                          static_cast<int>((y - area.y) / TutorialHider::GRAIN))[3];
    };
    EXPECT_EQ(alphaAt(-50, 0), 0);
    EXPECT_EQ(alphaAt(0, 0), 0) << "nothing between them";
    EXPECT_EQ(alphaAt(99, -49), 0) << "a square corner";
    EXPECT_GT(alphaAt(-99, 49), 0) << "a round one";
    EXPECT_EQ(alphaAt(300, 300), 255);
    const auto* ring = picture.At(static_cast<int>((112 - area.x) / TutorialHider::GRAIN),
                                  static_cast<int>((0 - area.y) / TutorialHider::GRAIN));
    EXPECT_GT(ring[0], ring[2]) << "warm";
}

TEST(TutorialBubble, StandsWhereItIsToldButNeverOverWhatItMeans) {
    using Step = TutorialStepLibItem;
    const auto place = [](Step::HAlign h, Step::VAlign v, int x, int y) {
        return TutorialBubble::PlaceFor({h, v, {x, y}}, {1000, 2000}, {700, 280});
    };
    // The bubble is 700 by 280 and keeps 20 from the edge: x = 350 + 20 = 370, y = -(140 + 20) =
    // -160.
    EXPECT_EQ(place(Step::HAlign::Left, Step::VAlign::Top, 0, 0), (Vec2{370, -160}));
    EXPECT_EQ(place(Step::HAlign::Center, Step::VAlign::Center, 0, 0), (Vec2{500, -1000}));
    // From the bottom y would be -(2000 - 140 - 20) = -1840; the offset of -100 lifts it to -1740.
    EXPECT_EQ(place(Step::HAlign::Right, Step::VAlign::Bottom, 0, -100), (Vec2{630, -1740}));
    // Starting at the centre line, the bubble would reach from 500 to 1200, so it is held at 1000
    // - 350 - 20 = 630.
    EXPECT_EQ(place(Step::HAlign::RightOfCenter, Step::VAlign::UnderCenter, 0, 0), (Vec2{630, -1140}));

    const Rect room{0, 0, 1000, 2000}, wanted{100, 800, 700, 280};
    EXPECT_EQ(TutorialBubble::FindRoom(wanted, room, {{0, 1500, 200, 200}}), wanted);
    // The wanted place covers y from 800 to 1080 and meets each target. The last one fills 0 to
    // 1000, so only the space below it is left.
    for (const Rect target : {Rect{300, 900, 200, 200}, Rect{0, 700, 1000, 500}, Rect{0, 0, 1000, 1000}}) {
        const Rect found = TutorialBubble::FindRoom(wanted, room, {target});
        EXPECT_TRUE(found.y >= target.YMax() || found.YMax() <= target.y) << target.y;
        EXPECT_TRUE(found.y >= 0 && found.YMax() <= 2000);
    }
}

} // namespace
} // namespace Quillmont::Game
