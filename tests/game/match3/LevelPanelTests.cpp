/*
 * Checks the panels around the board: the dark with its open cells, popup texts, tickets, boosts
 * and the mega boost. Panels are looked up by object name once a level is loaded, then touched
 * through the driver or called directly, and their states and screen rectangles are compared with
 * the board's cells. Small fakes play the game behind the panels and count what is asked of them.
 * A fake ILevelGame is handed to nobody: it is built after the stage, which has a plain one of its
 * own, and is the one the panels ask from then on.
 */
#include "game/match3/ShownLevel.h"
#include "game/match3/views/InputMechView.h"
#include "game/match3/views/boosts/MegaBoostMechView.h"
#include "game/player/LibraryDocuments.h"
#include "game/shell/StartLevelEventData.h"
#include "game/ui/board/LevelBoostPanel.h"
#include "game/ui/board/LevelHider.h"
#include "game/ui/board/MegaBoostPanel.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/level/ILevelPasses.h"
#include "platform/assets/Bundle.h"
#include "platform/driver/ScreenView.h"
#include "platform/scene/Template.h"
#include "platform/ui/EventSystem.h"

namespace Quillmont::Game::M3 {
namespace {

constexpr int HAMMER = 4;

// Needs a loaded level, because the object is looked up by name among what is on screen at that
// moment. The reference is good only as long as that panel exists.
template<class Panel>
Panel& Shown(const char* name) {
    return Scenes::FindObject(name)->Get<Panel>();
}

// --- The dark

TEST(LevelHider, PiecesFaceTheCellsThatAreOpen) {
    // One cell has four corner nodes, of rows 3 and 4 and columns 3 and 4. The node of row 3 and
    // column 4 has the cell to its lower left and needs no flip; that of row 4 and column 3 needs
    // both.
    const GridCell alone[] = {{3, 3}}, pair[] = {{3, 3}, {3, 4}};
    const auto corners = HiderForm::ForCells(alone);
    ASSERT_EQ(corners.size(), 4u);
    for (const HiderForm& form : corners) {
        EXPECT_EQ(form.texture, "tutorial-mask-corner");
        EXPECT_EQ(form.flipsX, form.node.col == 3); // the picture lies open to the lower left
        EXPECT_EQ(form.flipsY, form.node.row == 4);
    }
    // Two cells side by side touch six nodes: four outer corners, and two in the middle where the
    // edge runs straight on, which take the horizontal line.
    const auto forms = HiderForm::ForCells(pair);
    EXPECT_EQ(forms.size(), 6u);
    EXPECT_EQ(std::ranges::count(forms, "tutorial-mask-hor-line", &HiderForm::texture), 2);
}

/// On any screen, with any cells.
TEST(LevelHider, ATouchReachesACellExactlyWhenItIsOpen) {
    constexpr Vec2 SIZES[] = {{1080, 1920}, {1920, 1080}, {1080, 2640}, {240, 320}, {1000, 1000}, {2560, 720}};
    LevelStage stage;
    Base::Random random(4);
    for (const char* file : {"main/002.json", "main/020.json", "demo/combo.json"}) {
        ASSERT_EQ(stage.Play(file), "");
        ASSERT_TRUE(stage.AwaitPlay());
        const auto& button = *Shown<LevelBoostPanel>("LevelBoostPanel").GetBoostButton(HAMMER);
        stage.hud.ShowHiderPanel(HAMMER, button.Owner().GetRect());
        stage.driver.RunFor(0.5f);
        auto& panel = Shown<LevelHiderPanel>("LevelHiderPanel");
        for (const Vec2 size : SIZES) {
            stage.driver.SetScreen(size, random.Range(0, 2) ? 0.0f : 60.0f);
            std::vector<GridCell> cells, open;
            for (const BoardCell& cell : LevelRoundView::Get().UnhiddenCells()) cells.push_back(cell.Pos());
            // Each cell is opened with a chance of one half, so none or all of them may be open as
            // well.
            std::ranges::copy_if(cells, std::back_inserter(open), [&](GridCell) { return random.Range(0, 2) == 0; });
            panel.Open(open);
            stage.driver.RunFor(0.1f);
            // Checks both directions at once: a cell in the dark must have the panel over it, and
            // an open one must have nothing of the UI over it.
            for (const GridCell cell : cells)
                EXPECT_EQ(EventSystem::IsOverUi(InputMechView::GetScreenPoint(cell)),
                          std::ranges::count(open, cell) == 0)
                    << file << " " << size.x << "x" << size.y << " " << cell.Text();
        }
        stage.screen.Unload();
    }
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

TEST(LevelPopupText, EveryTextCanBeRead) {
    LevelStage stage;
    ASSERT_EQ(stage.Play("demo/combo.json"), "");
    ASSERT_TRUE(stage.AwaitPlay());
    ILevelPopupTextController& popups = stage.hud.PopupTexts();
    popups.ShowNoMoves();
    popups.ShowReshuffle();
    popups.ShowNoTurnsForMegaBoost();
    stage.driver.RunFor(0.5f);
    for (const char* name : {"NoMoves", "Reshuffle", "NoTurnsForMegaBoost"}) {
        const Label* label = Scenes::FindObject(name)->FindInChildren<Label>();
        // A label that is not found fails here under its popup's name, since the null check comes
        // before the text is read.
        EXPECT_TRUE(label && !label->Text().empty()) << name;
    }
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

// --- Tickets

/// Any level that counts, while two passes run.
struct PassTime final : IHudGame, ILevelPasses {
    const StartLevelEventData* LevelInPlay() const override { return &played; }
    SceneObject* CreateReminder(Transform& place, int) const override {
        return &bundle->Find<Template>("BattlePassLevelReminder")->Instantiate(&place);
    }
    // Must stay above the next member: members are initialised in order, and played takes its
    // level from the library that this one loads.
    LoadedLibraries libraries{SMALL_STORY};
    StartLevelEventData played{.level = LevelLibrary::Get().GetItem(1)};
    // Held for as long as the fake lives, because each reminder is instantiated from a template
    // inside it.
    std::shared_ptr<Bundle> bundle = Bundle::Open(Files::ShippedFolder() + "/bundles/pass-ui.bundle");
};

// Rectangles that merely share an edge do not overlap: with one from 0 to 10 and the other from 10
// to 20, 10 < 10 is false.
bool Overlap(const Rect& a, const Rect& b) {
    return a.x < b.XMax() && b.x < a.XMax() && a.y < b.YMax() && b.y < a.YMax();
}

TEST(LevelConditionPanel, TicketsAndWhatIsSaidOfThemCoverNoTiles) {
    constexpr Vec2 SIZES[] = {{1536, 2048}, {1080, 1920}, {1080, 2340}, {1920, 1080}, {2340, 1080}, {2048, 1536}};
    LevelStage stage;
    const auto time = std::make_shared<PassTime>();
    // One object answers for both interfaces. These are global, so both are set back to null at
    // the end, or later tests would find passes running.
    IHudGame::Set(time);
    ILevelPasses::Set(time);
    for (const Vec2 size : SIZES) {
        stage.driver.SetScreen(size, 0);
        // Of nine, ten and eleven rows, with three goals and with four.
        for (const char* file : {"main/019.json", "main/027.json", "main/094.json", "main/078.json", "main/120.json"}) {
            ASSERT_EQ(stage.Play(file), "");
            ASSERT_TRUE(stage.AwaitPlay());
            const Rect screen{0, 0, size.x, size.y}, plate = ScreenView::RectOf(*Scenes::FindObject("Plate")),
                                                     bubble = ScreenView::RectOf(*Scenes::FindObject("Bubble"));
            const std::string where = Base::Format("{0} {1}x{2}", file, size.x, size.y);
            for (const Rect& part : {plate, bubble})
                EXPECT_TRUE(part.x >= 0 && part.y >= 0 && part.XMax() <= size.x && part.YMax() <= size.y) << where;
            // Width of a cell in pixels, from two neighbours of one row. It is measured anew for
            // each level and screen size, as both can change the scale.
            const float side = InputMechView::GetScreenPoint({0, 1}).x - InputMechView::GetScreenPoint({0, 0}).x;
            for (const BoardCell& cell : LevelRoundView::Get().UnhiddenCells()) {
                const Vec2 middle = InputMechView::GetScreenPoint(cell.Pos());
                if (!screen.Contains(middle)) continue; // on another page
                // The square around the cell's middle: with a side of 100 and a middle of 250, 400
                // it runs from 200 to 300 and from 350 to 450.
                const Rect tile{middle.x - side / 2, middle.y - side / 2, side, side};
                EXPECT_FALSE(Overlap(tile, plate)) << where << " " << cell.Pos().Text();
                EXPECT_FALSE(Overlap(tile, bubble)) << where << " " << cell.Pos().Text();
                // Wider than the two checks above: no part of the UI at all may lie over the
                // middle of a tile.
                EXPECT_FALSE(EventSystem::IsOverUi(middle)) << where << " " << cell.Pos().Text();
            }
            stage.screen.Unload();
        }
    }
    IHudGame::Set(nullptr);
    ILevelPasses::Set(nullptr);
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

// --- Boosts

struct Shopper final : ILevelGame {
    int BoostCount(int) const override { return count; }
    // The id doubles as the level that unlocks it. At level 5 the hammer with id 4 is open, and
    // the glove with id 6 is still closed.
    int BoostMinLevel(int boostId) const override { return boostId; }
    int CurrentLevelOrder() const override { return 5; }
    void SpendBoost(int) override { Change(-1); }
    void OpenBoostBuyWindow(int) override { ++asked; }
    // The count changes before the event goes out, so panels that read it in answer get the new
    // value. Spending takes the same path and is announced too.
    void Change(int delta) {
        count += delta;
        BoostsChangedEvent();
    }
    // The number of boosts owned, and how often the panel wanted to open the shop.
    int count = 0, asked = 0;
};

TEST(LevelBoostPanel, ABoostIsBoughtAimedTakenBackAndUsedOnce) {
    using enum ChooseLevelBoostButton::State;
    LevelStage stage;
    Shopper game;
    ASSERT_EQ(stage.Play("demo/combo.json"), "");
    ASSERT_TRUE(stage.AwaitPlay());
    const auto& panel = Shown<LevelBoostPanel>("LevelBoostPanel");
    const ChooseLevelBoostButton &hammer = *panel.GetBoostButton(HAMMER), &glove = *panel.GetBoostButton(6);
    const Camera& camera = stage.hud.UiCamera();
    // Goes through the UI camera to a real touch, so whatever lies over the button would catch it.
    // The wait after it lets the panel respond before the next step.
    const auto tap = [&](const ChooseLevelBoostButton& button) {
        stage.driver.Tap(camera.WorldToScreen(button.GetTransform().Position()).XY());
        stage.driver.RunFor(0.6f);
    };
    EXPECT_EQ(glove.CurrentState(), Disabled);
    EXPECT_EQ(hammer.CurrentState(), NeedBuy);
    // A closed boost must not lead to the shop: after both taps only the hammer's request has been
    // counted.
    tap(glove);
    tap(hammer);
    EXPECT_EQ(game.asked, 1);
    // The panel has to learn of the purchase from the event alone; nothing is tapped before its
    // state is read.
    game.Change(1);
    EXPECT_EQ(hammer.CurrentState(), Normal);
    stage.driver.RunFor(0.6f);
    tap(hammer);
    EXPECT_EQ(hammer.CurrentState(), Chosen);
    tap(hammer); // in the dark: taken back
    EXPECT_EQ(hammer.CurrentState(), Normal);
    tap(hammer);
    const GridCell cell{4, 4};
    // The second tap comes while the first is still being carried out and must not use another
    // boost: the count ends at 0, not at -1.
    for (int i = 0; i < 2; ++i) stage.driver.Tap(InputMechView::GetScreenPoint(cell));
    stage.driver.RunFor(0.1f);
    EXPECT_EQ(hammer.CurrentState(), NeedBuy); // while the last one is still at work
    stage.driver.RunFor(3);
    EXPECT_EQ(game.count, 0);
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

// --- The mega boost

struct Trader final : ILevelGame, IMegaBoostTrade {
    // One object is both the game and the trade. Paying is split in two, asking whether it can
    // begin and then the payment itself, so a test can tell a refused launch from a paid one.
    std::optional<MegaBoostScores> MegaBoost() const override { return {{7, 3, 1}}; }
    IMegaBoostTrade& MegaBoostTrade() override { return *this; }
    bool Free() const override { return false; }
    bool ActiveForHard() const override { return costsCrystals; }
    // The price rises with each payment: 10 at first, 15 after one, 20 after two.
    int HardPrice() const override { return 10 + 5 * paid; }
    bool TryBeginPaying() override { return isRich; }
    void Pay() override { ++paid; }
    // Answers at once, inside the call, so the result can be read right after the press.
    void WatchAd(Action<bool> onDone) override { onDone(watches); }
    void OnMegaBoostActivated() override { ++launched; }

    // Switches that a test sets before it presses: whether crystals or an advertisement pay for
    // the launch, whether there are enough crystals, and whether the advertisement is watched to
    // its end.
    bool costsCrystals = true, isRich = true, watches = true;
    int paid = 0, launched = 0;
};

// Brings the mega boost to the point where it can be launched, and presses its button.
struct MegaBoostPanelTest : testing::Test {
    // With this file and seed the two named cells hold the pieces that fill the globe in one move;
    // the wait lets them finish. Uses EXPECT, as the ASSERT macros cannot leave a function that
    // returns a value.
    MegaBoostPanel& FillGlobe() {
        EXPECT_EQ(stage.Play("demo/combo.json", 2), "");
        EXPECT_TRUE(stage.AwaitPlay());
        stage.screen.Round().Api().InputMech().TryTriggerAction(
            {.id = InputActionId::NEARBY_POS, .pos = {5, 3}, .toPos = {5, 4}}); // two bees
        stage.driver.RunFor(9);
        return Shown<MegaBoostPanel>("MegaBoostPanel");
    }
    void Press() {
        // Clicks the button directly and not by a touch on screen, so nothing that covers it can
        // interfere.
        Shown<MegaBoostPanel>("MegaBoostPanel").StartMegaBoostButton().Owner().Get<Button>().Click();
        stage.driver.RunFor(0.1f);
    }
    LevelStage stage{{.seed = 4}};
    Trader game;
};

TEST_F(MegaBoostPanelTest, ItsHintCoversTilesOnlyForWhoAsks) {
    constexpr Vec2 SIZES[] = {{1080, 1920}, {1536, 2048}, {1080, 2340}, {1920, 1080}, {2340, 1080}};
    // Gives the hint its text for as long as the test runs.
    const LoadedLibraries texts{R"({"locale":{"overlays":{"megaBoostInfo":{"tutorialBubble":"Tap"}}}})"};
    int shown = 0;
    for (const Vec2 size : SIZES) {
        stage.driver.SetScreen(size);
        for (const char* file :
             {"main/019.json", "main/027.json", "main/044.json", "main/120.json"}) { // nine to eleven rows
            ASSERT_EQ(stage.Play(file), "");
            ASSERT_TRUE(stage.AwaitPlay());
            stage.driver.RunFor(1);
            const SceneObject& bubble = *Scenes::FindObject("MegaBoostPanel")->FindDescendant("Bubble");
            // A hint that appears by itself must leave every cell free. Where there is no room it
            // stays hidden until the button is pressed, and may then cover tiles.
            if (bubble.IsActive()) {
                ++shown;
                for (const BoardCell& cell : LevelRoundView::Get().UnhiddenCells())
                    EXPECT_FALSE(ScreenView::RectOf(bubble).Contains(InputMechView::GetScreenPoint(cell.Pos())))
                        << file << " " << size.x << "x" << size.y << " " << cell.Pos().Text();
            } else {
                Press();
                EXPECT_TRUE(bubble.IsActive());
            }
            stage.screen.Unload();
        }
    }
    // Of the 20 pairs of screen and level, at least 5 must show the hint by themselves and at
    // least 1 must not, so both branches above have really run.
    EXPECT_GT(shown, 4);
    EXPECT_LT(shown, 20);

    stage.driver.SetScreen({1080, 2160});
    ASSERT_EQ(stage.Play("main/024.json"), "");
    ASSERT_TRUE(stage.AwaitPlay());
    stage.driver.RunFor(1);
    const SceneObject& bubble = *Scenes::FindObject("MegaBoostPanel")->FindDescendant("Bubble");
    EXPECT_TRUE(bubble.IsActive());
    // The level stays loaded: the panel has to decide again when the screen turns, not only when
    // it opens.
    stage.driver.SetScreen({2160, 1080});
    stage.driver.RunFor(1);
    EXPECT_FALSE(bubble.IsActive()) << "turned, the board reaches down to it";
}

/// The board may refuse, and the player may have too little: neither costs anything.
TEST_F(MegaBoostPanelTest, OnlyALaunchThatBeginsIsPaid) {
    using enum MegaBoostPanel::MegaBoostState;
    const MegaBoostPanel& panel = FillGlobe();
    ASSERT_EQ(panel.CurrentState(), NeedBuy);
    // The first press meets a board that accepts nothing, the second a player who cannot pay.
    // Neither may launch or cost anything, and the globe stays full for the presses that follow.
    RoundInteractions::Get().AddM3RoundInteractionsLock();
    Press();
    RoundInteractions::Get().RemoveM3RoundInteractionsLock();
    game.isRich = false;
    Press();
    EXPECT_EQ(game.launched + game.paid, 0);
    EXPECT_EQ(panel.CurrentState(), NeedBuy);
    game.isRich = true;
    // Only the first of the three launches; the other two find the boost in progress and must not
    // be charged.
    for (int i = 0; i < 3; ++i) Press();
    EXPECT_EQ(panel.CurrentState(), InProgress);
    EXPECT_EQ(game.launched, 1);
    EXPECT_EQ(game.paid, 1);
    stage.driver.RunFor(12);
    EXPECT_EQ(panel.CurrentState(), NotReady);
}

TEST_F(MegaBoostPanelTest, AnAdvertisementThatWasNotSeenSetsNothingOff) {
    using enum MegaBoostPanel::MegaBoostState;
    // Set before the level loads, so the panel asks for an advertisement from the start, and the
    // first one counts as not seen.
    game.costsCrystals = game.watches = false;
    const MegaBoostPanel& panel = FillGlobe();
    ASSERT_EQ(panel.CurrentState(), NeedWatchAds);
    Press();
    EXPECT_EQ(game.launched, 0);
    game.watches = true;
    Press();
    EXPECT_EQ(game.launched, 1);
    // A launch that was paid for by watching must not go through Pay as well.
    EXPECT_EQ(game.paid, 0);
    EXPECT_EQ(panel.CurrentState(), InProgress);
}

} // namespace
} // namespace Quillmont::Game::M3
