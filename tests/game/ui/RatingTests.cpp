/*
 * Checks when the game may ask for a rating and what follows from each answer. The first part
 * plays a year of won levels for several seeds and holds the controller against a small model of
 * the limits, kept in local variables. The second part opens one window inside a chain, touches it
 * in a given way and checks the saved rating, the money, what opened outside and that the chain
 * went on once. Both build their library from text and replace the window game, the outside and
 * the connection, which have to be reset afterwards.
 */
#include "base/Random.h"
#include "base/Text.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/player/PlayerFixture.h"
#include "game/services/rating/RateUsController.h"
#include "game/shell/windows/RatingWindows.h"
#include "game/ui/HudFixture.h"
#include "platform/device/Outside.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Base::Bind;

/// A story with these windows, and these limits for them.
std::string RatingLibraries(const std::string& limits, const std::string& windows) {
    // The limits go in as the first entry of the client's settings. The windows are added at the
    // end: the text is cut before its last brace, and the brace is written again behind the new
    // list.
    const std::string story =
        Base::Replace(SMALL_STORY, R"("control":{"client":{)", R"("control":{"client":{"rateUs":{)" + limits + "},");
    return story.substr(0, story.rfind('}')) + R"(,"rateWindow":[)" + windows + "]}";
}

// The levels are separated by blanks, and each becomes a trigger of its own. The text in more
// stands between two other keys, so it must be empty or end with a comma.
std::string Window(int id, const std::string& type, const std::string& more, const std::string& levels) {
    std::string triggers;
    for (const std::string& level : Base::Split(levels, ' '))
        triggers += (triggers.empty() ? "" : ",") + (R"({"triggerType":"winLevel","value":")" + level + "\"}");
    return R"({"id":)" + std::to_string(id) + R"(,"windowType":")" + type + "\"," + more + R"("showTrigger":[)" +
           triggers + "]}";
}

// Asks for the current player on each call instead of keeping a pointer.
class Windows final : public IWindowGame {
    IRateUs* RateUs() const override { return Player::Get().RateUs; }
};

/// What was opened outside the game.
class Store final : public Outside {
public:
    explicit Store(std::string& heard) : _heard(heard) {}
    // Keeps just the scheme and a blank, so an address that begins with "mailto:" is heard as
    // "mailto ".
    void OpenUrl(const std::string& address) override { _heard += address.substr(0, address.find(':')) + " "; }
    void RequestReview() override { _heard += "review "; }

private:
    std::string& _heard;
};

// --- The limits

class RatingYear : public PlayerTest, public testing::WithParamInterface<int> {};

/// Levels are won at any time, online or not, and every question is answered in some way.
TEST_P(RatingYear, NoLimitIsEverBroken) {
    constexpr int HOUR = 3600, INTERVAL = 7 * 24 * HOUR, SESSIONS = 3, SHOWS = 2, LEVELS = 2000;
    const bool onlyOncePerVersion = GetParam() % 2 == 1;
    std::string odd, even;
    // Odd levels open the window with stars and even ones the native one. Every level below LEVELS
    // thus has a window, and when none opens, the limits are the reason. Steps average about 30
    // hours, so a year needs some 300 levels, far fewer than 2000.
    for (int level = 1; level < LEVELS; ++level) (level % 2 ? odd : even) += " " + std::to_string(level);
    const LoadedLibraries libraries(
        RatingLibraries(Base::Format(R"("revoteSupported":{0},"interval":{1},"sessionInterval":{2},"showsLimit":{3})",
                                     onlyOncePerVersion ? "true" : "false", INTERVAL, SESSIONS, SHOWS),
                        Window(1, "stars", "", odd.substr(1)) + "," + Window(2, "native", "", even.substr(1))));
    std::string heard;
    Outside::Set(std::make_unique<Store>(heard));
    IWindowGame::Set(std::make_shared<Windows>());

    Base::Random random(static_cast<std::uint64_t>(GetParam()));
    SimulatedGame game;
    game.Start();
    const std::int64_t end = game.Now() + 365 * 24 * HOUR;
    std::int64_t lastTime = 0;
    int lastRatedSession = 0, lastRating = 0, reviews = 0, questions = 0;
    bool hasRated = false;
    while (game.Now() < end) {
        game.Pass(random.Range(HOUR / 4, 60 * HOUR));
        if (random.Range(0, 3) > 0) game.Restart();
        const bool isOnline = random.Range(0, 4) > 0;
        Reachability::SetForced(isOnline ? EReachability::Local : EReachability::None);
        // Fetched again in each round, after a possible restart, instead of being kept across it.
        Save::PlayerData& data = Player::Get().GetData();
        ++data.levels.currentLevelOrder;
        RateUsController& rateUs = *Player::Get().RateUs;
        rateUs.OpenRateUsWindow("winLevel");

        // Both limits must be exceeded, not just reached: after a rating in session 10, session 13
        // is too early and 14 is the first that will do.
        const bool hasRested = game.Now() - lastTime > INTERVAL && data.sessionId - lastRatedSession > SESSIONS;
        // A lastTime of 0 stands for no question yet, and the first one needs no rest. A rating of
        // five ends the questions for good.
        const bool mayAsk =
            isOnline && !(onlyOncePerVersion && hasRated) && (lastTime == 0 || (hasRested && lastRating < 5));
        ASSERT_EQ(!rateUs.WindowToOpen().empty(), mayAsk) << "after " << questions << " questions";
        if (!mayAsk) continue;
        ++questions;
        const int before = static_cast<int>(data.rateUsData.nativeShows.size());
        if (rateUs.WindowToOpen() == "native") {
            int answers = 0;
            OpenRateUsWindowByType([&] { ++answers; });
            EXPECT_EQ(answers, 1);
            // Silence from the store is accepted only when the player's data already holds SHOWS
            // native shows. The model then stays as it was, since no review took place.
            if (std::exchange(heard, {}).empty()) {
                EXPECT_EQ(before, SHOWS) << "the store was not asked for no reason";
                continue;
            }
            EXPECT_LE(++reviews, SHOWS);
            lastRating = 0;
        } else if (random.Range(0, 2) == 0) {
            // A cancelled question moves the time alone; session and rating still count from the
            // last answer.
            rateUs.OnCancelClick();
            rateUs.OnRateUsWindowOpened(true);
            lastTime = game.Now();
            continue;
        } else {
            // Five stars would end the questions early, so they are let in only from the seventh
            // question on.
            lastRating = random.Range(1, questions > 6 ? 6 : 5);
            rateUs.OnRateClick(lastRating, false);
            rateUs.OnRateUsWindowOpened(true);
        }
        lastTime = game.Now();
        lastRatedSession = data.sessionId;
        hasRated = true;
    }
    EXPECT_GE(questions, 1);
    // One question at the start and one for each of the 52 full weeks of the year make 53.
    EXPECT_LE(questions, 53);
    IWindowGame::Set(nullptr);
    // The store refers to heard, a local string, so it has to go before the test returns.
    Outside::Set(nullptr);
    Reachability::SetForced(std::nullopt);
}

// The end is left out, so the seeds are 1 to 8, and the odd ones allow one rating per version.
INSTANTIATE_TEST_SUITE_P(Seeds, RatingYear, testing::Range(1, 9));

// --- The windows

struct Path {
    const char* window;
    const char* more;  ///< what the library says of it
    const char* touch; ///< what is touched: an object of the window, "back", or "gone" when something else closes it
    // The rating saved afterwards, 0 when none was given; Yes in giftBefore leaves it at 0 too.
    int rating;
    const char* outside; ///< what opens outside the game
    int money = 0;       ///< what the player gets
    bool leaves = false; ///< the game goes to the background and comes back

    // GoogleTest finds this function by its name and prints a failing case with it instead of raw
    // bytes.
    friend void PrintTo(const Path& path, std::ostream* out) {
        *out << path.window << ", " << path.touch << (path.leaves ? ", leaves" : "");
    }
};

class RatingTest : public HudTest, public testing::WithParamInterface<Path> {
protected:
    RatingTest() {
        IWindowGame::Set(std::make_shared<Windows>());
        Outside::Set(std::make_unique<Store>(heard));
        Reachability::SetForced(EReachability::Local);
        libraries.Load(RatingLibraries(R"("showsLimit":1)", Window(3, GetParam().window, GetParam().more, "2")));
        // The window's one trigger is level 2, so the level has to be set before the event is
        // reported.
        player->GetData().levels.currentLevelOrder = 2;
        player->RateUs->OpenRateUsWindow("winLevel");
    }
    ~RatingTest() override {
        IWindowGame::Set(nullptr);
        Outside::Set(nullptr);
        Reachability::SetForced(std::nullopt);
    }
    /// The second step stands for all that comes after the question.
    void BeginChain() {
        auto chain = std::make_shared<Core::SerialProcess>();
        chain->AddAsyncAction([](Base::Action<> done) { OpenRateUsWindowByType(std::move(done)); });
        chain->AddSyncAction(Bind(this, [this] { ++next; }));
        windows->BeginWindowChainProcess(chain, Bind(this, [this] { ++ends; }));
    }
    void Touch() {
        const std::string_view touch = GetParam().touch;
        if (touch == "back") return windows->CloseCurrent(false);
        if (touch == "gone") return windows->CloseCurrent(true);
        SceneObject* button = windows->WindowsLayer().Owner().FindDescendant(touch);
        // Inside a helper, a failed ASSERT leaves only the helper; the test itself goes on.
        ASSERT_NE(button, nullptr);
        for (int taps = 0; taps < 3; ++taps) button->Get<Button>().Click(); // an eager finger rates once
    }

    std::string heard;
    int next = 0, ends = 0;
};

constexpr const char* ASKS = R"("goodRatingAction":"native","badRatingAction":"support",)";
// Here a good rating begins at 5, while the cases with ASKS already treat four stars as good.
constexpr const char* GIVES =
    R"("goodRatingAction":"store","badRatingAction":"support","goodRatingMinValue":5,"positiveLink":"https://a","drops":[{"id":1,"data":{"currency":[{"currencyID":2,"count":7}]}}],)";
constexpr const char* ONLY_GIVES = R"("drops":[{"id":1,"data":{"currency":[{"currencyID":2,"count":7}]}}],)";

TEST_P(RatingTest, WhateverIsTouchedTheChainGoesOnOnce) {
    const Path& path = GetParam();
    const int money = player->Money->GetHardCount();
    BeginChain();
    Run(2);
    EXPECT_EQ(next, 0);
    Touch();
    Run(1);
    if (path.leaves) {
        Loop::SetPaused(true);
        Loop::SetPaused(false);
    }
    // Sixty rounds of 0.2 seconds are the limit, so a chain that hangs fails below instead of
    // blocking the run.
    for (int i = 0; i < 60 && ends == 0; ++i) {
        PressBack(); // whatever is shown wants to be seen and put away
        Run(0.2f);
    }
    // Time for a second, late end to show itself before the counts are compared.
    Run(2);
    EXPECT_EQ(next, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(player->GetData().rateUsData.rating, path.rating);
    EXPECT_EQ(heard, path.outside);
    EXPECT_EQ(player->Money->GetHardCount(), money + path.money);
    EXPECT_EQ(player->Money->GetFakeHardCount(), money + path.money);
    EXPECT_FALSE(windows->HasOpenedWindows());
    // The window is compared by its text, but more by its pointer, which works because the cases
    // hand over the constant ASKS itself.
    if (path.window == std::string_view("starsAndDrops") && path.more == ASKS) TakeFaults(); // it has no present
}

INSTANTIATE_TEST_SUITE_P(
    Paths, RatingTest,
    testing::Values(Path{"stars", ASKS, "Star1", 1, "mailto "}, Path{"stars", ASKS, "Star3", 3, "mailto "},
                    Path{"stars", ASKS, "Star4", 4, "review "}, Path{"stars", ASKS, "Star5", 5, "review "},
                    Path{"stars", ASKS, "back", 0, ""}, Path{"stars", ASKS, "gone", 0, ""},
                    Path{"starsAndDrops", GIVES, "Star2", 2, "mailto "},
                    Path{"starsAndDrops", GIVES, "Star5", 5, "https ", 7, true},
                    Path{"starsAndDrops", GIVES, "Star5", 5, "https ", 7, false},
                    Path{"starsAndDrops", ONLY_GIVES, "Star5", 5, "", 7},
                    Path{"starsAndDrops", ASKS, "Star5", 5, "review "}, Path{"starsAndDrops", GIVES, "back", 0, ""},
                    Path{"thumbsUp", ASKS, "Yes", 5, "review "}, Path{"thumbsUp", ASKS, "No", 1, "mailto "},
                    Path{"starless", ASKS, "Yes", 5, "review "}, Path{"giftBefore", ASKS, "Yes", 0, ""},
                    Path{"giftBefore", ASKS, "No", 1, ""}, Path{"giftBefore", ASKS, "back", 0, ""}));

} // namespace
} // namespace Quillmont::Game
