/*
 * Plays the gacha event through its window and buttons, against a clock that the tests move by
 * hand. LuckyDip writes a story whose prizes add up to a telling sum, the fixture loads it and
 * gives short ways to hand out tokens, open the window and press a button, and the tests compare
 * wallet, tokens and balls left. Two kinds of time matter: Run lets frames pass for windows and
 * animations, while the clock's field decides when the event is over.
 */
#include "game/events/GachaEventWindow.h"
#include "game/events/GachaHud.h"
#include "game/events/OneEventFixture.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/library/EconomyLibraries.h"
#include <random>
#include <thread>

namespace Quillmont::Game {
namespace {

// Thirteen is more than one draw of ten and no multiple of it, so a game passes through ten at
// once, a smaller handful and single balls.
constexpr int PRIZES = 13, DRAW_PRICE = 3;

/// The small story with prizes of 1, 2, 4, 8 ... coins: a sum tells which of them the player has. The last ball holds
/// crystals too.
std::string LuckyDip() {
    const auto coins = [](int currency, int count) {
        return R"({"currencyID":)" + std::to_string(currency) + R"(,"count":)" + std::to_string(count) + "}";
    };
    const auto money = [&](int currency, int count, const std::string& more = {}) {
        return R"([{"id":1,"data":{"currency":[)" + coins(currency, count) + more + "]}}]";
    };
    std::string rewards;
    for (int i = 0; i < PRIZES; ++i) {
        const std::string more = i + 1 == PRIZES ? "," + coins(CurrencyLibrary::HARD_ID, 5) : std::string();
        // Ball i is worth 1 << i coins, from 1 for the first to 4096 for the thirteenth, and all
        // weights are equal, so any order of balls can come up.
        rewards +=
            (i > 0 ? "," : "") + (R"({"weight":1,"drop":)" + money(CurrencyLibrary::SOFT_ID, 1 << i, more) + "}");
    }
    Base::Json story = Base::Json::Parse(SMALL_STORY);
    story.Set("market", Base::Json::Parse(R"([{"id":21,"price":)" + money(CurrencyLibrary::GACHA, DRAW_PRICE) + "}]"));
    story.Set("bundle", Base::Json::Parse(R"([{"id":1,"title":"event-dip"}])"));
    story.Set("event", Base::Json::Parse(R"([{"id":7,"title":"Dip","uiBundle":1,"artBundle":1,"event":{"type":"gacha",
        "startOnLevel":1,"duration":90000,"iteration":90000,"rateCurrency":10,"rewards":[)" +
                                         rewards + "]}}]"));
    return story.Write();
}

class Clock final : public IGameClock {
    std::int64_t Now() const override { return now; }

public:
    // Stands still unless a test writes to it; adding 90000, the event's duration, ends the event.
    std::int64_t now = 1'767'225'600;
};

} // namespace

class GachaTest : public OneEventTest, public testing::WithParamInterface<unsigned> {
protected:
    GachaTest() {
        // The clock must be in place before Begin, which waits until the event is ready. As a
        // member it is already built when this body runs.
        IGameClock::Set(clock);
        Begin(LuckyDip(), EventType::Gacha);
    }
    ~GachaTest() override { IGameClock::Set(nullptr); }
    GachaEventController& Event() const { return player->Events->GachaEvent(); }
    int Tokens() const { return player->Money->GetGachaCount(); }
    void GiveTokens(int count) { player->Money->ChangeMoneyDatas(CurrencyLibrary::GACHA, count); }
    int Coins() const { return player->Money->GetSoftCount(); }

    Ui::Window& Open() {
        Ui::Window& window = *OpenGachaEventWindow(Bind(this, [this] { ++ends; }), false);
        Run(2);
        return window;
    }
    // A button that is missing or hidden is passed over without a failure, so a test may press
    // "Skip" at any moment; whether a press did something must be checked afterwards.
    void Press(const char* name) {
        const Platform::SceneObject* button = canvas->Owner().FindDescendant(name);
        if (button && button->IsActiveInHierarchy()) Tap(*button);
    }
    static bool IsLocked(const Ui::Window& window) { return !window.Owner().Get<Platform::CanvasGroup>().interactable; }

    std::shared_ptr<Clock> clock = std::make_shared<Clock>();
    int ends = 0;
};

/// One by one, many at once, skipped at any moment: down to the last ball, with each number of them on the way.
TEST_P(GachaTest, EachPrizeComesOnceAndTheMachineAlwaysStandsStillInTheEnd) {
    ASSERT_TRUE(Event().IsReadyToShow());
    std::mt19937 random(GetParam());
    const int before = Coins();
    Ui::Window& window = Open();
    int left = PRIZES;
    while (left > 0) {
        // Seed 0 draws singly to the end, the other seeds mix. The last ball is left to the single
        // button whatever the seed.
        const bool isOne = left == 1 || GetParam() == 0 || random() % 4 != 0;
        // Ten cost as much as nine: 27 tokens. A smaller handful has no discount, so 7 cost 21.
        const int count = isOne ? 1 : std::min(left, 10), price = DRAW_PRICE * (count == 10 ? 9 : count);
        // Exactly the price is given, so a count of zero after the press shows that neither more
        // nor less was taken.
        GiveTokens(price);
        Press(isOne ? "OpenOne" : "OpenTen");
        left -= count;
        ASSERT_EQ(Tokens(), 0);
        ASSERT_EQ(Event().CountNotGetRewards(), left) << "they are the player's before the machine moves";
        const int coins = Coins();
        Press("OpenOne"); // nothing but "Skip" answers now
        // At most 400 steps of 0.05, that is 20 seconds of play, so a window that stays locked
        // fails the test instead of hanging it.
        for (int i = 0; i < 400 && IsLocked(window); ++i) {
            if (random() % 8 == 0) Press("Skip");
            Run(0.05f);
        }
        ASSERT_FALSE(IsLocked(window)) << "with " << left << " left";
        // The wallet was read right after the draw; neither the animation nor skipping it may add
        // a second time.
        ASSERT_EQ(Coins(), coins);
    }
    // 1 + 2 + ... + 4096 = 8191. Thirteen powers of two reach that sum in one way, each of them
    // once, so a prize given twice in place of another would show here.
    EXPECT_EQ(Coins(), before + (1 << PRIZES) - 1);
    EXPECT_EQ(player->Money->GetFakeSoftCount(), Coins());
    Run(4);
    EXPECT_FALSE(Event().IsActive()) << "nothing is left";
    Press("Leave");
    Run(2);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(windows->HasOpenedWindows());
}
INSTANTIATE_TEST_SUITE_P(AnyOrder, GachaTest, testing::Values(0u, 1u, 2u, 3u));

using GachaWindowsTest = GachaTest;

// The alias gives these tests a suite name of their own beside the parameterized one. They have no
// parameter, so GetParam must not be called in them.
TEST_F(GachaWindowsTest, TokensThatAreMissingAreSoldAndTheDrawGoesOn) {
    // Index 12 is the ball with crystals. Marked as drawn, it cannot blur the crystal count below,
    // and 12 balls are left.
    player->GetData().gachaEventItem.collectedDrop = {PRIZES - 1}; // it holds what is paid with
    player->Money->ChangeMoneyDatas(CurrencyLibrary::HARD_ID, 100 - player->Money->GetHardCount());
    GiveTokens(1);
    Open();
    Press("OpenOne");
    Run(2);
    windows->CloseCurrent(false);
    Run(2);
    EXPECT_EQ(Tokens(), 1);
    EXPECT_EQ(Event().CountNotGetRewards(), PRIZES - 1) << "who does not buy keeps what he has";
    Press("OpenOne");
    Run(2);
    Press("Buy");
    Run(2);
    // Two of the three tokens are missing, and at a rateCurrency of 10 they cost 20.
    EXPECT_EQ(player->Money->GetHardCount(), 100 - 20);
    EXPECT_EQ(Tokens(), 0);
    EXPECT_EQ(Event().CountNotGetRewards(), PRIZES - 2);
}

/// Who ends the game before the first draw has the lesson again.
TEST_F(GachaWindowsTest, ItsLessonGivesWhatOneDrawLacks) {
    for (const int tokens : {0, 1, DRAW_PRICE, DRAW_PRICE + 2}) {
        // The difference may be negative: the first round leaves 3 tokens, so the second one takes
        // 2 away to begin with 1.
        GiveTokens(tokens - Tokens());
        Open();
        GachaEventWindow::CurrentInstance()->TutorialCloseDropInfo();
        // The lesson fills up to the price and no further: 0, 1 and 3 all become 3, while 5 stays
        // 5.
        EXPECT_EQ(Tokens(), std::max(tokens, DRAW_PRICE));
        windows->CloseAllWindows(true);
        Run(2);
    }
}

TEST_F(GachaWindowsTest, WhatWasPaidInTheLastMomentIsDrawn) {
    player->GetData().gachaEventItem.collectedDrop = {PRIZES - 1};
    player->Money->ChangeMoneyDatas(CurrencyLibrary::HARD_ID, 100);
    const int coins = Coins();
    const Ui::Window& window = Open();
    Press("OpenOne");
    Run(2);
    Press("Buy");
    // The event runs out after the tap on "Buy" and before another frame, so the draw has to be
    // finished although its time is over.
    clock->now += 90000;
    Run(2);
    EXPECT_GT(Coins(), coins);
    EXPECT_EQ(Tokens(), 0);
    Run(10);
    EXPECT_FALSE(IsLocked(window)) << "the prize was seen";
}

TEST_F(GachaWindowsTest, WhoSkipsSeesAllThingsAlsoWhereABallHeldTwo) {
    // Three of thirteen are gone, so the ten that are left come out in one draw, the double ball
    // among them.
    player->GetData().gachaEventItem.collectedDrop = {0, 1, 2};
    GiveTokens(9 * DRAW_PRICE);
    const Ui::Window& window = Open();
    Press("OpenTen");
    const Platform::SceneObject& skip = *window.Owner().FindDescendant("Skip");
    for (int i = 0; i < 200 && !skip.IsActiveInHierarchy(); ++i) Run(0.05f);
    Press("Skip");
    Run(1);
    const auto slots = window.Owner().FindAllInChildren<GachaRewardSlot>();
    // Nine balls with one thing and one with two make 11 slots.
    EXPECT_EQ(std::ranges::count_if(slots, [](const auto* slot) { return slot->Owner().IsActiveInHierarchy(); }), 11);
}

TEST_F(GachaWindowsTest, NothingIsDrawnOnceTheTimeIsOver) {
    GiveTokens(100);
    Ui::Window& window = Open();
    clock->now += 90000;
    Run(5);
    const int coins = Coins();
    Press("OpenOne");
    Press("OpenTen");
    Run(5);
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(Tokens(), 0) << "they end with the event";
    EXPECT_EQ(window.State(), Ui::BaseWindow::WindowState::Open) << "who reads may go on";
}

/// What the bar says after a level: tokens before it, what it brought, and the draws that are shown in the end.
TEST_F(GachaWindowsTest, ALevelTellsHowManyDrawsItMadePossible) {
    // Draws are whole thirds of the tokens: 1 + 6 = 7 gives 2, and 5 + 1 = 6 gives 2 as well,
    // though the bar starts from 1 there.
    for (const auto& [before, gained, draws] : {std::tuple{0, 2, "0"}, {2, 1, "1"}, {1, 6, "2"}, {5, 1, "2"}}) {
        SCOPED_TRACE(before);
        // The wallet already holds the total when the panel loads; the panel is told the gain and
        // has to show the state before it first.
        GiveTokens(before + gained - Tokens());
        auto& panel =
            Event().UIFactory()->Get<Platform::Template>("GachaLevelWinPanel")->Instantiate<GachaLevelWinPanel>(canvas);
        panel.Load(gained);
        const auto& shown = panel.Owner().FindDescendant("Old")->Get<Platform::Label>();
        EXPECT_EQ(shown.Text(), std::to_string(before / DRAW_PRICE));
        Platform::Sequence sequence = Platform::Sequence::Create();
        panel.AnimateProgress(sequence, 1);
        Run(8);
        EXPECT_EQ(shown.Text(), draws);
        panel.Owner().Destroy();
    }
}

} // namespace Quillmont::Game
