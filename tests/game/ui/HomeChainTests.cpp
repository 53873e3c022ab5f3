/*
 * Runs the chain of windows that greets a player at home, and checks which of them open, in what
 * order and how often. One object answers for offers, events, passes and server presents, and
 * notes the name of whatever is opened in a list that the fixture owns. ComeHome empties that
 * list, runs the chain to its end while pressing back, and leaves the tests to compare the list,
 * the chain's report or the player's money.
 */
#include "game/player/IServerPresents.h"
#include "game/player/economy/IGameClock.h"
#include "game/ui/HudFixture.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Base::Bind;

/// Everything there could be, and all of it wants to be seen.
class BusyLiveOps final : public IHomeOffers, public IHomeEvents, public IHomePasses, public IServerPresents {
public:
    std::vector<std::string>& opened;
    std::set<BankType> offers; ///< that exist
    mutable std::vector<AdminReward> presents;
    mutable std::vector<Drops> passDrops;
    mutable std::vector<int> acknowledged;
    // When false, only the listed offers exist, and events, passes and news are absent.
    bool hasAll = true;
    std::int64_t lastShown = 0;

    explicit BusyLiveOps(std::vector<std::string>& opened) : opened(opened) {}

private:
    template<class Base_>
    struct Feature : Base_ {
        Feature(const BusyLiveOps& all, std::string name) : all(all), name(std::move(name)) {}
        bool IsReadyToShow() const override { return true; }
        void OnWindowShown() override {}
        void OpenWindow(bool, Base::Action<> onDone) override {
            all.opened.push_back(name);
            Core::Juggler::InvokeAfterWaitFrame(std::move(onDone), 2); // the player looks at it
        }
        const BusyLiveOps& all;
        std::string name;
    };
    struct Offer_ final : Feature<IHomeOffer> {
        using Feature::Feature;
        std::int64_t LastWindowShowTime() const override { return all.lastShown; }
        bool WasShownInSession() const override { return false; }
        bool WantsToShowSpecialWindow(bool) const override { return true; }
    };
    struct Event_ final : Feature<IHomeEvent> {
        using Feature::Feature;
        bool WasEverShown() const override { return false; }
        bool WasShownInSession() const override { return false; }
    };
    struct Pass_ final : Feature<IHomePass> {
        using Feature::Feature;
        bool WasShownInSession() const override { return false; }
        bool WasEverShown() const override { return false; }
        bool HasNewLevel() const override { return false; }
        bool ReturnsFromPreview() const override { return false; }
        bool IsPurchased() const override { return false; }
        void SetReason(EReason) override {}
    };

    IHomeOffer* Offer(BankType type) const override {
        if (!hasAll && !offers.contains(type)) return nullptr;
        // Made on first request and kept: a map's nodes do not move, so the pointer stays valid
        // while other offers are added.
        return &_offers.try_emplace(type, *this, std::string(NameOf(type))).first->second;
    }
    std::vector<BankType> ActiveOffers() const override { return {offers.begin(), offers.end()}; }
    IHomeEvent* Event(EHomeEvent event) const override {
        return hasAll ? &_events.try_emplace(event, *this, std::string(NameOf(event)) + "Event").first->second
                      : nullptr;
    }
    IHomePass* Pass(bool isShort) const override {
        return hasAll ? &_passes.try_emplace(isShort, *this, isShort ? "ShortPass" : "RegularPass").first->second
                      : nullptr;
    }
    void ShowNews(EHomeNews news, Done onDone) const override {
        // The callback must come even when there is nothing to show, or the chain would stop here.
        if (!hasAll) return onDone();
        opened.emplace_back(NameOf(news));
        Core::Juggler::InvokeAfterWaitFrame(std::move(onDone), 2);
    }
    std::vector<Drops> TakePendingPassDrops(int atMost) override {
        // Takes from the front and leaves the rest: with 20 waiting and a limit of 6, 6 go out and
        // 14 stay.
        const auto end = passDrops.begin() + std::min<std::ptrdiff_t>(atMost, std::ssize(passDrops));
        std::vector<Drops> taken(passDrops.begin(), end);
        passDrops.erase(passDrops.begin(), end);
        return taken;
    }
    bool HasPendingPassDrops() const override { return !passDrops.empty(); }
    // Gives the whole list each time, whatever has been acknowledged, so it is the caller who must
    // not pay twice.
    std::vector<AdminReward> AdminRewards() const override { return presents; }
    void TellAdminRewardTaken(int id) const override { acknowledged.push_back(id); }

    mutable std::map<BankType, Offer_> _offers;
    mutable std::map<EHomeEvent, Event_> _events;
    mutable std::map<bool, Pass_> _passes;
};

class HomeChainTest : public HudTest {
protected:
    HomeChainTest() {
        Reachability::SetForced(EReachability::Local);
        // One object serves all four interfaces. They are set for the whole process, so the
        // destructor clears them again.
        IHomeOffers::Set(liveOps);
        IHomeEvents::Set(liveOps);
        IHomePasses::Set(liveOps);
        IServerPresents::Set(liveOps);
    }
    ~HomeChainTest() override {
        IHomeOffers::Set(nullptr);
        IHomeEvents::Set(nullptr);
        IHomePasses::Set(nullptr);
        IServerPresents::Set(nullptr);
        Reachability::SetForced(std::nullopt);
    }
    /// The player says yes to everything.
    void ComeHome(bool isReturn = false) {
        opened.clear();
        bool isDone = false;
        windows->BeginWindowChainProcess(hud->Chain().Create(isReturn), Bind(this, [&] { isDone = true; }));
        // Time runs in steps of 0.05 with back pressed at every tenth, so a window that waits for
        // the player is closed. After 2000 steps the chain counts as stuck.
        for (int i = 0; i < 2000 && !isDone; ++i) {
            Run(0.05f);
            if (i % 10 == 0) PressBack();
        }
        EXPECT_TRUE(isDone);
        Run(1);
    }

    std::vector<std::string> opened;
    // Declared after the list, whose reference it keeps, so the list is there first.
    std::shared_ptr<BusyLiveOps> liveOps = std::make_shared<BusyLiveOps>(opened);
};

TEST_F(HomeChainTest, EverythingComesInTheOrderThatPlayersKnow) {
    ComeHome();
    // Compares every step with its place and its spelling; a dash marks a step that was passed
    // over.
    EXPECT_EQ(hud->Chain().Report(), R"(RunnerRewards: -
BoostsOfLevel: -
PendingPassDrops: -
AdminRewards: -
Rating: -
CoinsForBeginners: shown
NpcSkinConversion: shown
MoneyBox: shown
AFK: shown
OfferReminder: -
CollectionGrew: shown
MysteryCaseRewards: shown
MysteryCaseEvent: shown
CollectionEvent: shown
FreeSticker: shown
StickerAlbumEvent: shown
BattlePassTickets: -
ShortPass: shown
RegularPass: shown
DoubleBPOffer: shown
DecorSkinConversion: shown
DoubleSpecialOffer: shown
ShorBPOffer: shown
RegularBPOffer: shown
ShortBPExtension: shown
RegularBPExtension: shown
BoostsOffer: shown
ShorSaleBPOffer: shown
RegularSaleBPOffer: shown
TripleSpecialOffer: shown
Cascade: shown
PiggyBank: shown
BattlePassDecorDialogue: shown
BattlePassDecorEvent: shown
DailyBonus: shown
MegaBoostEvent: shown
GachaEvent: shown
GachaHasEnded: shown
)");
    // Coming back shows only the two passes and the decor event, and without a connection nothing
    // at all.
    ComeHome(true);
    EXPECT_EQ(opened, (std::vector<std::string>{"ShortPass", "RegularPass", "BattlePassDecorEvent"}));
    Reachability::SetForced(EReachability::None);
    ComeHome(true);
    EXPECT_TRUE(opened.empty());
}

TEST_F(HomeChainTest, OffersRestForSixHours) {
    // One second short of six hours, 21599 seconds ago, keeps the offer away; 21601 lets it come.
    liveOps->lastShown = IGameClock::Get().Now() - 6 * 60 * 60 + 1;
    ComeHome();
    EXPECT_EQ(std::ranges::count(opened, "PiggyBank"), 0);
    liveOps->lastShown = IGameClock::Get().Now() - 6 * 60 * 60 - 1;
    ComeHome();
    EXPECT_EQ(std::ranges::count(opened, "PiggyBank"), 1);
}

/// The library says: every third time, and through all of them once.
TEST_F(HomeChainTest, PlayersAreRemindedOfEachOfferNowAndThen) {
    std::string text = SMALL_STORY;
    const std::string client = R"("client":{)";
    text.insert(text.find(client) + client.size(),
                R"("randomSpecialOfferReminder":{"stateTransitionType":0,"howOftenToShow":2,"showCountInSession":1},)");
    libraries.Load(text);
    // With the other features gone, each opened window is a reminder.
    liveOps->hasAll = false;
    liveOps->offers = {BankType::Newbie, BankType::SimpleOffer};
    std::vector<std::size_t> counts;
    std::set<std::string> names;
    for (int i = 0; i < 12; ++i) {
        ComeHome();
        counts.push_back(opened.size());
        names.insert(opened.begin(), opened.end());
    }
    // Two visits are skipped before each reminder, as howOftenToShow is 2, so offers come at
    // visits 3 and 6. Each of the two has then had its single turn, and the other six visits stay
    // empty.
    EXPECT_EQ(counts, (std::vector<std::size_t>{0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 0}));
    EXPECT_EQ(names, (std::set<std::string>{"Newbie", "SimpleOffer"}));
}

/// The server hands out again what it has not heard of.
TEST_F(HomeChainTest, EachPresentIsTakenOnce) {
    liveOps->hasAll = false;
    // Three presents of 5 make 15. The second visit finds the same three in the list and must
    // neither pay nor acknowledge them again.
    for (const int id : {11, 12, 13})
        liveOps->presents.push_back({id, "For you", "Because.", Drops(Drops::Items{DropItem::Money(2, 5)})});
    const int before = player->Money->GetHardCount();
    ComeHome();
    ComeHome();
    EXPECT_EQ(liveOps->acknowledged, (std::vector<int>{11, 12, 13}));
    EXPECT_EQ(player->Money->GetHardCount(), before + 15);
    EXPECT_EQ(player->Money->GetFakeHardCount(), before + 15);
}

TEST_F(HomeChainTest, WhatAPassLeftBehindComesInHandfuls) {
    liveOps->hasAll = false;
    // Twenty drops of 1 must all arrive within one visit, however few are taken at a time.
    liveOps->passDrops.assign(20, Drops(Drops::Items{DropItem::Money(2, 1)}));
    const int before = player->Money->GetHardCount();
    ComeHome();
    EXPECT_EQ(player->Money->GetHardCount(), before + 20);
    EXPECT_TRUE(liveOps->passDrops.empty());
    EXPECT_EQ(hud->State(), GameUIController::UIState::Main);
}

TEST_F(HomeChainTest, NobodyTalksBelowTheWindowsThatFollowWhatAPassLeftBehind) {
    liveOps->passDrops.assign(1, Drops(Drops::Items{DropItem::Money(2, 1)}));
    ComeHome();
    const auto talk = std::ranges::find(opened, "BattlePassDecorDialogue");
    // If the offer were missing, its iterator would be the end and this would fail. If the talk
    // were missing, this would pass, so the next check is needed.
    EXPECT_LT(std::ranges::find(opened, "PiggyBank"), talk);
    EXPECT_NE(talk, opened.end());
}

} // namespace
} // namespace Quillmont::Game
