/*
 * Plays tutorial steps on a running home or level and checks that what they point at is on the
 * screen and can be touched. A test first brings up the panel or window that holds a target, then
 * calls Point, which plays one step for each screen size, turns the screen under it, aborts it and
 * compares the objects and listeners left. The last two tests let the game's own lessons run in a
 * level instead. The tutorial's switch and the game clock are static, so the fixtures set them
 * back in their destructors.
 */
#include "game/debug/GameBot.h"
#include "game/events/GachaEventWindow.h"
#include "game/home/HomeFixture.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/boosts/MegaBoostMechView.h"
#include "game/meta/dressing/BodyPartsPanel.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/NpcController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/GachaEventController.h"
#include "game/player/events/MegaBoostEventController.h"
#include "game/player/events/MysteryCaseEventController.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/EventLibraries.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/StartLevelEventData.h"
#include "game/shell/windows/EventWindows.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/shell/windows/OfferWindows.h"
#include "game/shell/windows/PassWindows.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/hud/MainPanels.h"
#include "platform/assets/Assets.h"
#include "platform/driver/ScreenView.h"
#include "platform/scene/EnumNames.h"
#include "platform/scene/Template.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// With it pictures of all targets are saved in the folder that it names.
const char* PictureFolder() { return std::getenv("MAPLE_PICTURES"); }

/// Whatever a lesson can point at, where the game has it: it is lit on upright and wide screens with a notch, what is
/// asked for can be touched, and afterwards nothing of the lesson is left.
class TargetTest : public HomeTest {
protected:
    TargetTest() : HomeTest({.draws = PictureFolder() != nullptr}) {
        driver.SetHurry(true);
        EXPECT_TRUE(IsHome());
        TutorialController::ENABLED = false; // only what is asked for here
        Player::Get().GetData().levels.currentLevelOrder = 60;
        Player::Get().ForcedSave(); // who asked before it asks anew
        lessons.emplace(*AppContent::Get().Layers().tutorial);
        lessons->Init();
    }
    ~TargetTest() override {
        lessons.reset();
        TutorialController::ENABLED = true;
    }

    // Made for polling with Comes: a call that still finds a window open after trying to close it
    // says false, and the next call looks again, so a window that turns up late is caught too.
    static bool ClosesWindows() {
        auto& windows = GameWindowManager::Get();
        if (windows.HasOpenedWindows()) windows.CloseAllWindows(true);
        return !windows.HasOpenedWindows();
    }

    // The optional prepare runs in each round after the screen has its size and before the count,
    // so that what it opens is not taken for a leftover of the lesson.
    void Point(TutorialObject object, const std::string& params = {}, const Base::Action<>& prepare = nullptr) {
        constexpr int OTHERS = 2; ///< listeners that windows add meanwhile; a leak of lessons shows in many rounds
        SCOPED_TRACE(NameOf(object));
        std::vector<Vec2> screens = {{1080, 2340}, {2340, 1080}};
        if (PictureFolder()) screens.insert(screens.end(), {{1080, 1920}, {1920, 1080}});
        for (const Vec2 size : screens) {
            const bool isTall = std::max(size.x, size.y) > 2000;
            driver.SetScreen(size, isTall ? 90 : 0);
            if (prepare) prepare();
            driver.RunFor(1);
            const Leftovers before = Leftovers::Count();
            Play(object, params);
            if (PictureFolder())
                driver.Shot(Base::Format("{0}/{1}-{2}x{3}.png", PictureFolder(), NameOf(object),
                                         static_cast<int>(size.x), static_cast<int>(size.y)));
            // Turns the screen under the running step, whose holes must follow the new layout.
            // Both lists of sizes end with a wide screen, so a call to Point leaves the screen
            // upright.
            driver.SetScreen({size.y, size.x}, isTall ? 90 : 0);
            driver.RunFor(1);
            // The turn may have ended the step; then its clean-up is what is left to check.
            if (lessons->AwaitsPlayer()) ExpectShown();
            lessons->AbortPlaying();
            driver.RunFor(1);
            EXPECT_FALSE(lessons->IsPlaying());
            EXPECT_TRUE(EventSystem::IsOn());
            EXPECT_LE(Leftovers::Count().objects, before.objects);
            EXPECT_LE(Leftovers::Count().listeners, before.listeners + OTHERS);
        }
    }

    /// What the game's own lesson says of it, if there is one.
    static TutorialStepLibItem StepAbout(TutorialObject object) {
        // The first step of the library with this type is taken whole, so its own text and layout
        // are what is tested; the step made up below serves targets that no lesson uses.
        for (const TutorialStepLibItem& own : TutorialStepLibrary::Get().EnumerateItems())
            if (own.object.typeId == object) return own;
        TutorialStepLibItem step;
        // Taken from the target's controller, so that the step does not await an action the target
        // does not have.
        step.actionMode = TutorialObjectControllerFactory::CreateController(object)->HasAction();
        step.hiderEnabled = true;
        step.bubble.text = "Hazel: Here it is.";
        step.bubble.hLayout.vAlign = step.bubble.vLayout.vAlign = TutorialStepLibItem::VAlign::Center;
        step.bubble.hLayout.hAlign = step.bubble.vLayout.hAlign = TutorialStepLibItem::HAlign::Center;
        return step;
    }
    void Play(TutorialObject object, const std::string& params) {
        // Kept in a member, so the step outlives this call while the controller plays it. The
        // params given here replace those of the library, which may name another item.
        step = StepAbout(object);
        step.object = {object, params};
        lessons->StartStepPlaying(step);
        // Waits for either end, so a step that finishes by itself fails at once with its message
        // instead of running into the time limit.
        ASSERT_TRUE(Comes([this] { return lessons->AwaitsPlayer() || !lessons->IsPlaying(); }));
        ASSERT_TRUE(lessons->IsPlaying()) << "it has gone";
        driver.RunFor(0.2f);
        ExpectShown();
    }
    void ExpectShown() {
        const Rect screen = AppContent::Get().Layers().tutorial->LocalRect();
        for (const TutorialHiderHole& hole : lessons->Hider().Holes())
            EXPECT_TRUE(screen.Contains(hole.canvasRect.Center()));
        for (const SceneObject* awaited : lessons->AwaitedObjects()) EXPECT_TRUE(CanTouch(*awaited)) << awaited->Name();
    }
    static bool CanTouch(const SceneObject& object) {
        // Asks for the foremost thing under the centre. It has to lie inside the object's own
        // branch, so a child that takes the touch is fine, and a window or anything else lying
        // above it is not.
        const auto hit = TouchHits::Front(ScreenView::RectOf(object).Center());
        return hit && hit->object->GetTransform().IsInside(object.GetTransform());
    }
    void Tap(const SceneObject& object) { driver.Tap(ScreenView::RectOf(object).Center()); }
    void CloseWindows() {
        GameWindowManager::Get().CloseAllWindows(false);
        EXPECT_TRUE(IsHome());
    }

    /// With the lessons that belong to it.
    void PlayLevel(int level) {
        // The old controller goes before the switch is turned on and a new one is made, so the two
        // do not share the layer and the new one starts with lessons allowed.
        lessons.reset();
        TutorialController::ENABLED = true;
        lessons.emplace(*AppContent::Get().Layers().tutorial);
        lessons->Init();
        Player::Get().GetData().levels.currentLevelOrder = level;
        // TrySwitchToMatch3Screen may refuse, hence the wait until the home can be left. A failed
        // assertion ends only this method, so callers wrap it in ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(Comes([] { return ScreenManager::Get().MayLeave(); }));
        ASSERT_TRUE(ScreenManager::Get().TrySwitchToMatch3Screen({.level = LevelLibrary::Get().GetItem(level)}));
    }
    void LeaveLevel() {
        ScreenManager::Get().SwitchOutFromMatch3Screen();
        ASSERT_TRUE(Comes([] { return IHudGame::Get().CurrentMainScreen().has_value(); }));
    }

    std::optional<TutorialController> lessons;
    TutorialStepLibItem step;
};

/// What a lesson says is read at a glance, on any screen.
TEST_F(TargetTest, SentencesTakeTwoLinesAtMost) {
    constexpr int LINES = 2;
    auto& bubble =
        Assets::Get<Template>("TutorialBubble")->Instantiate<TutorialBubble>(&*AppContent::Get().Layers().tutorial);
    Label& words = bubble.Owner().FindDescendant("Text")->Get<Label>();
    for (const TutorialStepLibItem& lesson : TutorialStepLibrary::Get().EnumerateItems()) {
        if (lesson.bubble.text.empty()) continue;
        // One bubble serves all steps: Arrange fills it anew, so the lines must be counted after
        // it.
        bubble.Arrange(lesson.bubble, {});
        EXPECT_LE(words.LineCount(), LINES) << lesson.bubble.text;
    }
}

TEST_F(TargetTest, PanelsOfTheHome) {
    using enum TutorialObject;
    GameUIController::Find<BaseMapPanel>()->SetNavigationEnabled(true);
    for (const TutorialObject object : {QuestsButtonOfMainScene, PlayButtonOfMainScene, HomeButtonOfMainScene,
                                        WardrobeButtonOfMainScene, MakeupButtonOfMainScene, MapButtonOfMainScene})
        Point(object);
    // Each pair names the panel that must be shown before its target can be pointed at; it is
    // hidden again before the next one comes.
    const std::pair<EHudPanel, TutorialObject> later[] = {{EHudPanel::Selection, SelectionButtonOfMainScene},
                                                          {EHudPanel::SelectionEnd, SelectionEndButtonOfMainScene},
                                                          {EHudPanel::HubCurrency, HubCurrencyPanelOfMainScene}};
    for (const auto& [panel, object] : later) {
        GameUIController::Get().Panels().Show(panel);
        Point(object);
        GameUIController::Get().Panels().Hide(panel);
    }
}

TEST_F(TargetTest, WindowsOfTheHome) {
    using enum TutorialObject;
    OpenQuestWindow([] {}, false);
    Point(QuestItemOfQuestsWindow, "101");
    CloseWindows();
    OpenNavigationWindow(false);
    Point(CharsPanelOfNavigationWindow);
    CloseWindows();
    GameUIController::Get().TryShowLevelStartWindow("test", false, nullptr);
    for (const TutorialObject object :
         {BoostButtonsOfStartLevelWindow, PlayButtonOfStartLevelWindow, AllAreaOfStartLevelWindow, WinStreakPanel})
        Point(object);
    CloseWindows();
}

TEST_F(TargetTest, WindowsOfPassesAndOffers) {
    using enum TutorialObject;
    // Held by reference, because the pass may still be empty here and be filled in while Comes
    // runs frames.
    const auto& pass = Player::Get().BattlePasses->Short;
    ASSERT_TRUE(Comes([&pass] { return pass && pass->IsActive(); }));
    OpenBattlePassWindow(
        pass, "test", "test", [] {}, false);
    Point(GoldDropLineOfBattlePassWindow);
    Point(ActivateBPButtonOfBattlePassWindow);
    CloseWindows();
    Reachability::SetForced(EReachability::Local);
    SpecialOffersController& offers = *Player::Get().SpecialOffers;
    offers.DebugStart();
    ASSERT_TRUE(Comes([&offers] {
        const auto* cascade = offers.GetOffer<BaseSpecialOfferController>(BankType::Cascade);
        return cascade && cascade->IsReadyToShow();
    }));
    OpenCascadeSpecialWindow([] {}, false);
    Point(CascadeOfferItem);
    CloseWindows();
}

/// The first day of an event.
class EventDay final : public IGameClock {
public:
    explicit EventDay(std::string_view type) {
        const auto items = EventLibrary::Get().EnumerateItems();
        const auto item = std::ranges::find(items, type, [](const EventLibItem& i) { return i.event.type; });
        // The library's begin is in milliseconds and the clock in seconds: a begin of
        // 1800000000000 gives 1800000000 + 3600, one hour into the event. The clock then stands
        // still, so the event cannot run out by it during a test. The type has to be one that the
        // library holds.
        _now = static_cast<std::int64_t>(item->event.begin / 1000) + 3600;
    }
    std::int64_t Now() const override { return _now; }

private:
    std::int64_t _now = 0;
};

class EventTargetTest : public TargetTest {
protected:
    EventTargetTest() { Reachability::SetForced(EReachability::Local); }
    ~EventTargetTest() override { IGameClock::Set(nullptr); }

    // The clock is changed first, and then the events are disposed, loaded and started again, so
    // that they reckon with the new time. A null type keeps the present clock, for a caller that
    // has set the date itself. False means that the event did not get ready in time.
    bool Begins(const IHomeEvent& event, const char* type) {
        if (type) IGameClock::Set(std::make_shared<EventDay>(type));
        events.Dispose();
        events.ReloadData(Player::Get().GetData());
        events.Init();
        return Comes([&event] { return event.IsReadyToShow(); });
    }
    EventsController& events = *Player::Get().Events;
};

TEST_F(EventTargetTest, FurnitureForTokens) {
    using enum TutorialObject;
    const auto& pass = Player::Get().BattlePasses->Short;
    ASSERT_TRUE(Comes([&pass] { return pass && pass->IsActive(); }));
    driver.SetDate(2026, 12, 26); // it comes a day later
    ASSERT_TRUE(Begins(events.BattlePassDecorEvent(), nullptr));
    GameUIController::Get().Panels().Show(EHudPanel::BPTokenCurrency);
    Point(BPTokenCurrencyPanel);
    OpenBattlePassDecorWindow([] {}, false);
    for (const TutorialObject object : {CurrencyPanelOfBattlePassDecorEventWindow, DecorsOfBattlePassDecorEventWindow,
                                        ChestsPanelOfBattlePassDecorEventWindow})
        Point(object);
}

TEST_F(EventTargetTest, TheLuckyDip) {
    using enum TutorialObject;
    ASSERT_TRUE(Begins(events.GachaEvent(), "gacha"));
    OpenGachaEventWindow([] {}, false);
    for (const TutorialObject object :
         {SkinAndMachineGachaEventWindow, LoupSelectionGachaEventWindow, OpenButtonSelectionGachaEventWindow})
        Point(object);
    // Given to Point as prepare: the list is gone after each lesson, so it is opened anew for each
    // screen size.
    const auto openList = [] { GachaEventWindow::CurrentInstance()->DropInfoBtn().Owner().Get<Button>().Click(); };
    Point(DropSelectionGachaEventWindow, {}, openList); // which closes with its lesson
}

TEST_F(EventTargetTest, BoxesInTheAttic) {
    ASSERT_TRUE(Begins(events.MysteryCaseEvent(), "mysteryCase"));
    OpenMysteryCaseWindow(
        EMysteryCaseState::Default, [] {}, false);
    Point(TutorialObject::BoxesPlaceOfMysteryCaseWindow);
}

TEST_F(EventTargetTest, ThePictureAlbum) {
    using enum TutorialObject;
    ASSERT_TRUE(Begins(events.StickerAlbumEvent(), "stickerAlbum"));
    // Given before the window opens, so that the album has a new sticker to point at.
    events.StickerAlbumEvent().TryGiveSticker(StickerType::Ads, nullptr, true);
    OpenStickerAlbumWindow([] {}, false);
    Point(NewStickerPlaceOfStickerAlbumWindow);
    Point(UnclaimedStickerPlaceOfStickerAlbumWindow);
}

TEST_F(EventTargetTest, AroundTheBoard) {
    using enum TutorialObject;
    constexpr int LEVEL = 60, MOST_BEES = 100;
    ASSERT_TRUE(Begins(events.MegaBoostEvent(), "megaBoost"));
    // PlayLevel is not used, because it would turn the game's own lessons on, and they could mix
    // with the steps played here.
    ASSERT_TRUE(Comes([] { return ScreenManager::Get().MayLeave(); }));
    ASSERT_TRUE(ScreenManager::Get().TrySwitchToMatch3Screen({.level = LevelLibrary::Get().GetItem(LEVEL)}));
    ASSERT_TRUE(Comes([] { return M3::Match3Screen::TryGet() && M3::Match3Screen::Get().GuiIsReadyForInteraction(); }));
    auto* globe = M3::LevelRoundView::Get().GetMechView<M3::MegaBoostMechView>();
    // The limit of 100 flights at 0.1 seconds each ends the loop after about 10 seconds of play if
    // the globe does not fill; the assertion below tells the two endings apart.
    for (int bees = 0; bees < MOST_BEES && !globe->CanActivateMegaBoost(); ++bees) {
        globe->StartSparkleCurveFly({}, false);
        driver.RunFor(0.1f);
    }
    driver.RunFor(2);
    ASSERT_TRUE(globe->CanActivateMegaBoost());
    Point(MegaBoostPanel);
    Point(LevelGoalsAndTurns);
    Point(BoostButtonOfInGameBoostPanel, std::to_string(BoostLibrary::ID_HAMMER));
    ScreenManager::Get().SwitchOutFromMatch3Screen();
    ASSERT_TRUE(Comes([] { return IHudGame::Get().CurrentMainScreen().has_value(); }));
}

TEST_F(TargetTest, FurnitureAndItsLooks) {
    using enum TutorialObject;
    constexpr const char* BENCH = "Rooms/Garden_1/Decor/Bench";
    ASSERT_TRUE(GoTo(2));
    Own(BENCH, "Var_1");
    LocationScreen::Get().SwitchToEditDecorState();
    driver.RunFor(1);
    Point(DecorBubble, BENCH);
    LocationScreen::Get().EditDecor(Decor(BENCH), true, nullptr);
    ASSERT_TRUE(ComesState("BuyDecor"));
    // The panel may not exist for some frames after the state has changed, so TryGet is asked
    // before Get.
    ASSERT_TRUE(Comes([] { return SkinsPanel::TryGet() && SkinsPanel::Get().IsReadyForInteraction(); }));
    driver.RunFor(2);
    Point(SkinsPanelOfAnyScene);
}

TEST_F(TargetTest, Clothes) {
    Player::Get().Npc->AddSkin(NpcLibrary::MAIN_NPC_ID, 111); // a coat
    IHudGame::Get().GoTo(MainScreenType::Wardrobe);
    const auto* change = GameUIController::Find<SelectionPanel>();
    // The day's present may have come by now, and opens in between.
    ASSERT_TRUE(Comes([change] { return ClosesWindows() && change->IsReadyForInteraction(); }));
    Tap(change->Button().Owner());
    Point(TutorialObject::BodyPartBubble, std::to_string(NpcBodyPartLibrary::COAT));
    Tap(BodyPartsPanel::Get().FindPart(NpcBodyPartLibrary::COAT)->Button().Owner());
    ASSERT_TRUE(Comes([] { return SkinsPanel::TryGet() && SkinsPanel::Get().IsReadyForInteraction(); }));
    // The last item of the panel lends its id, so the target is one that the panel really holds.
    Point(TutorialObject::SkinsPanelItem, std::to_string(SkinsPanel::Get().Items().back()->SkinLibItem()->id));
}

/// The steps stand in the level, and the bot does what is shown: it takes the helper, and uses it where the hand is.
TEST_F(TargetTest, HelpersOnTheBoard) {
    constexpr std::pair<int, int> LEVELS[] = {{8, 1081}, {14, 1141}, {16, 1162}}; // with their last step
    for (const auto& [level, last] : LEVELS) {
        SCOPED_TRACE(level);
        const auto count = [] { return Player::Get().Boosts->GetBoostCount(BoostLibrary::ID_HAMMER); };
        // Taken before the level starts: the bot uses the helper during the lesson, and the
        // player's own stock must be the same afterwards.
        const int before = count();
        ASSERT_NO_FATAL_FAILURE(PlayLevel(level));
        GameBot bot(1);
        // Inside the lambda, step is the number taken from last and hides the fixture's member.
        // The finished step is tested for null before its id is read, as there may be none yet.
        // Level 8, for instance, is done when step 1081 is finished and nothing plays.
        ASSERT_TRUE(Comes([this, step = last] {
            return lessons->LastFinishedStep() && lessons->LastFinishedStep()->id == step && !lessons->IsPlaying();
        }));
        EXPECT_EQ(count(), before) << "it is lent";
        ASSERT_NO_FATAL_FAILURE(LeaveLevel());
    }
}

/// The tiles of a pond rise for a moment after its rules have come to rest.
TEST_F(TargetTest, NothingIsTaughtOnAnEmptyBoard) {
    constexpr int POND = 91;
    ASSERT_NO_FATAL_FAILURE(PlayLevel(POND));
    // Once the lesson asks for something, the count of floating tiles must be 0 already. The check
    // follows without running further frames, which could let the tiles land and hide a lesson
    // that came too early.
    ASSERT_TRUE(Comes([this] { return lessons->AwaitsPlayer(); }));
    EXPECT_EQ(M3::TilesView::Get().floatingAnimCount, 0);
    LeaveLevel();
}

} // namespace
} // namespace Quillmont::Game
