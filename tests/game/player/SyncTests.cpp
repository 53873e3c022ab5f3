/*
 * Drives SyncManager through one simulated server and three simulated devices that share a clock,
 * and compares the save on the device with the one on the server. A test takes a device in hand,
 * plays or pays on it, and runs frames. Each frame moves the clock, delivers due answers, and then
 * updates the game. Only one device is in hand at a time, because Player, SyncManager, the data
 * folder and the preferences are global, so switching has to swap them all together. The named
 * tests pin down single rules, and the seeded ones run long random sequences and compare the
 * result with a record of what must remain.
 */
#include "game/player/PlayerFixture.h"
#include "game/player/save/PlayerGameSettings.h"
#include "game/player/sync/SyncManager.h"
#include "platform/net/Reachability.h"
#include <random>
#include <set>

using namespace Quillmont;
using namespace Quillmont::Game;

namespace {

/// One server for all devices and accounts. An answer comes some frames later; a lost one is a failure after a while.
class Server final : public ISyncGame {
public:
    // The answer is a copy of the game as it is now, not as it will be on delivery, so a long
    // delay hands out an old state. Whether it gets lost is settled now too. The pointer given to
    // onDone leads into the queued closure and is only good during the call.
    void GetData(int, Base::Action<const SyncGetDataResponse*> onDone) override {
        ++gets;
        if (loseRequests) return Later([onDone] { onDone(nullptr); });
        Later([onDone, answer = SyncGetDataResponse{Game(), 0}, lost = loseAnswers] {
            onDone(lost ? nullptr : &answer);
        });
    }
    // The upload is stored at once and only the answer waits. With loseAnswers the server has the
    // save although the sender hears a failure, so a client that repeats it must not count
    // anything twice. With loseRequests nothing is stored at all.
    void SetData(const Upload& upload, Base::Action<bool> onDone) override {
        ++sets;
        if (!loseRequests) {
            const auto form = Base::Json::Parse(upload.game);
            ResponseGame& game = Game();
            Base::JsonFields::ReadJson(form["syncData"], game.syncData);
            game.lastSyncDevice = upload.deviceHash;
            game.lastSyncStamp = Platform::Time::UtcMilliseconds();
        }
        Later([onDone, success = !loseRequests && !loseAnswers] { onDone(success); });
    }
    // The choice is made at once, but told later like any other answer. Both callbacks get the
    // same delay and keep their order, so onChoice comes before onClosed. The server's game must
    // hold a save, since it is dereferenced.
    void ChooseSave(const Save::PlayerData& local, const ResponseGame& server, Base::Action<bool> onChoice,
                    Base::Action<> onClosed) override {
        const bool useLocal = choose(local, *server.syncData);
        Later([onChoice, useLocal] { onChoice(useLocal); });
        Later(onClosed);
    }

    /// What the device in hand is due to hear; a device keeps its own while it is put away.
    void Answer() {
        // The list is taken out before the loop, so requests made from within an answer join a new
        // list and wait for the next call. An answer with delay 0 comes on the next call, one with
        // delay 5 on the sixth: five calls count it down to 0, then it runs.
        for (auto& [frames, answer] : std::exchange(pending, {})) {
            if (frames > 0) pending.emplace_back(frames - 1, answer);
            else answer();
        }
    }

    /// Of the account that plays on the device in hand.
    ResponseGame& Game() { return games[Player::Get().PlayerId()]; }

    std::map<std::string, ResponseGame> games;
    // The first keeps uploads from the server, the second stores them but reports a failure. Both
    // are read when a request is made, so changing them does not touch answers already on their
    // way.
    bool loseRequests = false, loseAnswers = false;
    int delay = 0, gets = 0, sets = 0;
    std::function<bool(const Save::PlayerData&, const Save::PlayerData&)> choose = [](auto&, auto&) { return true; };
    std::vector<std::pair<int, Base::Action<>>> pending;

private:
    void Later(Base::Action<> answer) { pending.emplace_back(delay, std::move(answer)); }
};

} // namespace

// Fixture with three devices of one player, each with its own folder, Player, SyncManager and
// unanswered requests. Take, PutAway, Start and KillInHand are the only ways a device changes its
// state, and they keep the global instances in line with inHand.
class SyncTest : public PlayerTest {
protected:
    struct Device {
        std::string name, folder;
        std::unique_ptr<Player> player;
        std::unique_ptr<SyncManager> sync;
        std::vector<std::pair<int, Base::Action<>>> pending;
    };

    SyncTest() {
        Platform::Reachability::SetForced(Platform::EReachability::Local);
        // The list is filled here and must not grow later, because inHand points into it.
        for (const char* name : {"a", "b", "c"}) devices.push_back({name, folder.Path() + "/" + name, {}, {}, {}});
    }
    ~SyncTest() override {
        // The objects go first, then the workers are finished, and only then does the data folder
        // change back, so that the steps before it still see the folder they worked with.
        for (Device& each : devices) each.sync.reset(), each.player.reset();
        Platform::Workers::Finish();
        Platform::Files::SetDataFolder(folder.Path());
        Platform::Reachability::SetForced(std::nullopt);
    }

    // A frame stands for 100 ms, so Tick(100) is ten seconds. Answers come before the update,
    // which lets the game react to them in the same frame.
    void Tick(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            Platform::Time::SetUtcMilliseconds(now += 100);
            server.Answer();
            Frames(1);
        }
    }
    /// Runs frames until the work has called back.
    bool Wait(const std::function<void(Base::Action<bool>)>& work) {
        // The work may call back at once, and then no frame runs. Otherwise it has 200 frames, or
        // 20 seconds. A false result can mean a refusal or a timeout, but only the timeout fails
        // the test here.
        std::optional<bool> result;
        work([&result](bool done) { result = done; });
        for (int i = 0; i < 200 && !result; ++i) Tick();
        EXPECT_TRUE(result) << "it never ended";
        return result.value_or(false);
    }

    /// The device that was in hand is paused and put away.
    void Take(Device& device) {
        if (inHand == &device) return;
        // The old device must be put away while its folder is still set. Then folder, preferences
        // and pending answers are those of the new one before any of its code runs. A device
        // without a player, new or killed, starts from what its folder holds.
        PutAway();
        inHand = &device;
        Platform::Files::SetDataFolder(device.folder);
        Platform::Preferences::Reload();
        server.pending = std::exchange(device.pending, {});
        if (!device.player) return Start();
        Player::SetInstance(device.player.get());
        SyncManager::SetInstance(device.sync.get());
        Core::Juggler::AddLateUpdateHandler(*device.player);
        Core::Juggler::AddPauseHandler(*device.player);
        Core::Juggler::AddPauseHandler(*device.sync);
        Platform::Loop::SetPaused(false);
    }
    void PutAway() {
        if (!inHand) return;
        // The pause is announced while the handlers are still registered, so player and manager
        // hear of it. Only after that are they taken off the loop.
        Platform::Loop::SetPaused(true);
        Platform::Workers::Finish();
        if (inHand->player) { // else the game was killed
            inHand->player->HoldTillNextFinalization(); // events ask for the player in hand
            Core::Juggler::RemoveLateUpdateHandler(*inHand->player);
            Core::Juggler::RemovePauseHandler(*inHand->player);
            Core::Juggler::RemovePauseHandler(*inHand->sync);
        }
        // Answers stay with the device that asked. Their frames don't count down while it is away,
        // so one may arrive long after the server has moved on.
        inHand->pending = std::exchange(server.pending, {});
        inHand = nullptr;
    }

    /// As the game starts on the device in hand: load, sign in, end a conflict, and begin anew after one.
    void Start() {
        Device& device = *inHand;
        Platform::Loop::SetPaused(false);
        Tick(20); // no two devices begin within one second
        device.player = std::make_unique<Player>();
        device.player->CreateInitProcess()->Execute();
        // The same id everywhere makes the devices share one game on the server.
        device.player->Settings->SetMobileId("player");
        device.sync = std::make_unique<SyncManager>(server, 3);
        // With a bad connection the sign-in is skipped and the game starts with the local save
        // alone. Otherwise a new account gets the local save, and a known one is merged with it.
        if (!server.loseRequests && !server.loseAnswers) {
            const bool isNew = server.Game().lastSyncStamp == 0;
            Wait(
                [&](auto done) { isNew ? device.sync->Sync(done) : device.sync->Merge(server.Game(), done, 0, true); });
        }
        // True means that the game has to be started again, so the player is disposed of and Start
        // calls itself. It ends with the first start for which Finalize gives false.
        if (Wait([&](auto done) { device.sync->Finalize(done); })) {
            device.player->Dispose();
            return Start();
        }
        device.player->CreateFinalizationProcess()->Execute();
        device.sync->Activate();
    }
    /// To another account, or with none back to that of the device; the game starts anew. False when what was played
    /// can't be sent before.
    bool SignIn(const std::string& socialId) {
        Wait([&](auto done) { SyncManager::Get().UpdateData(true, done); });
        SettingsController& settings = *Player::Get().Settings;
        // Still dirty after the update means the upload failed. Changing accounts now would lose
        // that progress, so the account stays as it was and the caller gets false.
        if (settings.IsDirty()) return false;
        settings.SetSocialId(socialId);
        KillInHand();
        Start();
        return true;
    }
    // Unlike PutAway there is no pause, and unlike a restart no Dispose, so nothing is told to
    // save. Answers under way are dropped with the process that waited for them. inHand stays set,
    // but Player::Get() must not be used again before Start.
    void KillInHand() {
        inHand->sync.reset();
        inHand->player.reset();
        server.pending.clear();
        Platform::Workers::Finish();
        Platform::Preferences::Reload();
    }

    /// Progress, as a number that stands for what was done.
    void Play(int token) {
        Player::Get().GetData().rewards.push_back(token);
        ++Player::Get().GetData().levels.currentLevelOrder;
        Player::Get().SaveData();
    }
    // Saved at once, because the random test counts payments exactly, and a kill in the very next
    // step must not cost one.
    void Pay(int bankId) {
        Player::Get().AddBilling({now, "", bankId, 1, 1, ""});
        Player::Get().ForcedSave();
    }

    std::int64_t now = 1'800'000'000'000;
    Server server;
    std::vector<Device> devices;
    Device* inHand = nullptr;
};

TEST_F(SyncTest, OnlyChangesAreSentAndAllWhoAskHearOneAnswer) {
    Take(devices[0]);
    Tick(100);
    EXPECT_FALSE(Player::Get().Settings->IsDirty());
    server.gets = server.sets = 0;
    Tick(100);
    EXPECT_EQ(server.gets, 0);
    Play(1);
    int heard = 0;
    // Three questions in one frame share one request. heard counts successes only, so 3 means that
    // each caller was told, and told that it worked.
    for (int i = 0; i < 3; ++i) SyncManager::Get().UpdateData(false, [&](bool success) { heard += success; });
    Tick(5);
    EXPECT_EQ(heard, 3);
    EXPECT_EQ(server.gets, 1);
    EXPECT_EQ(server.Game().syncData->rewards, std::vector{1});
}

TEST_F(SyncTest, WhatChangesWhileItIsSentIsSentAgain) {
    Take(devices[0]);
    Tick(100);
    Play(1);
    server.delay = 5;
    // With a delay of 5 the answer comes on the sixth tick. Token 2 is played in between, so the
    // success for token 1 must not mark the save as clean. The later ticks then send both.
    SyncManager::Get().Sync(nullptr);
    Play(2);
    Tick(6);
    EXPECT_TRUE(Player::Get().Settings->IsDirty());
    Tick(100);
    EXPECT_FALSE(Player::Get().Settings->IsDirty());
    EXPECT_EQ(server.Game().syncData->rewards, (std::vector{1, 2}));
}

TEST_F(SyncTest, WhatTheServerHasIsOnTheDeviceToo) {
    Take(devices[0]);
    Tick(100);
    Play(1);
    SyncManager::Get().Sync(nullptr);
    Tick(2);
    EXPECT_FALSE(Player::Get().Settings->IsDirty());
    // No forced save comes before the kill. Once the settings are clean, the folder must already
    // hold what the server has, or a kill would leave the device behind its own upload.
    KillInHand();
    EXPECT_EQ(Stored()->rewards, std::vector{1});
}

TEST_F(SyncTest, ACleanDeviceTakesOverWhatAnotherDid) {
    Take(devices[0]);
    Pay(1);
    Tick(100);
    Take(devices[1]); // new, so it has changes of its own: the player is asked and keeps this device's
    Pay(2);
    Play(7);
    Tick(100);
    KillInHand();
    Take(devices[0]);
    KillInHand();
    // The first device has nothing unsent, so it takes over the rewards {7} without a question.
    // Both payments are there, although the second device had won the conflict: payments are
    // joined even where only one side's progress stays.
    Start();
    EXPECT_EQ(Player::Get().GetData().rewards, std::vector{7});
    EXPECT_EQ(Player::Get().GetData().billing.count, 2);
}

TEST_F(SyncTest, AnAnswerFromBeforeAPauseIsNotTrusted) {
    Take(devices[0]);
    Play(1);
    Tick(100);
    Play(2);
    server.delay = 5;
    // The request leaves while the server has {1} and the device {1, 2}. Its answer waits with the
    // first device while the second one sends {1, 3}. Acting on that old answer would put {1, 2}
    // over it.
    SyncManager::Get().UpdateData(false, nullptr);
    server.choose = [](auto&, auto&) { return false; };
    Take(devices[1]);
    Play(3);
    Tick(100);
    Take(devices[0]);
    Tick(10);
    EXPECT_EQ(server.Game().syncData->rewards, (std::vector{1, 3}));
}

TEST_F(SyncTest, AServerWithoutASaveReplacesNothing) {
    Take(devices[0]);
    Play(1);
    Tick(100);
    // A default PlayerData does not count as a save. Merge has to refuse it, report one fault and
    // leave the device alone. The next test sets the stamp to 0 to get an empty save that does
    // count.
    const ResponseGame broken{"other", 5, Save::PlayerData(), 0};
    EXPECT_FALSE(Wait([&](auto done) { SyncManager::Get().Merge(broken, done, 0, true); }));
    EXPECT_EQ(Player::Get().GetData().rewards, std::vector{1});
    EXPECT_EQ(TakeFaults().size(), 1u);
}

/// A server that was put back to a backup, or lies.
TEST_F(SyncTest, WhoeverIsFurtherIsAsked) {
    Take(devices[0]);
    for (int i = 1; i < 10; ++i) Play(i);
    Tick(100);
    ASSERT_FALSE(Player::Get().Settings->IsDirty());
    int asked = 0;
    server.choose = [&](auto&, auto&) { return ++asked, true; };
    Save::PlayerData empty;
    empty.stamp = 0;
    // The device is clean and would normally take over the server's save in silence. Having nine
    // rewards against none, it must ask instead, and the choice for the local save must also bring
    // the nine back to the server.
    server.Game() = {"another", 5, empty, 0};
    KillInHand();
    Start();
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(Player::Get().GetData().rewards.size(), 9u);
    EXPECT_EQ(server.Game().syncData->rewards.size(), 9u);
}

TEST_F(SyncTest, ARestartLeavesOneTimer) {
    Take(devices[0]);
    Tick(100);
    server.delay = 3;
    Play(1);
    SyncManager::Get().UpdateData(false, nullptr);
    // The manager is stopped and started with a request still open. When its late answer comes, it
    // must not set off a second timer next to the new one. 31 * 10 frames are 31 seconds, in which
    // one timer asks ten times at most.
    SyncManager::Get().Dispose();
    SyncManager::Get().Activate();
    server.loseAnswers = true;
    server.gets = 0;
    Tick(31 * 10);
    EXPECT_LE(server.gets, 10);
}

/// Each account has a game of its own, whoever sent the last one from this device.
TEST_F(SyncTest, WhoSignsInAndOutLosesNoGame) {
    int asked = 0;
    server.choose = [&](auto&, auto&) { return ++asked, false; };
    Take(devices[0]);
    Play(1);
    // The device's own game has {1}, and the new account carries on from it to {1, 2}. Signing out
    // finds {1} again and adds 3. The next sign-in meets {1, 3} on the device and {1, 2} on the
    // server and asks, and the answer here is the server's. Signing out once more must still find
    // {1, 3}.
    ASSERT_TRUE(SignIn("friend"));
    EXPECT_EQ(Player::Get().GetData().rewards, std::vector{1}) << "a new account goes on with what was played";
    Play(2);
    ASSERT_TRUE(SignIn(""));
    EXPECT_EQ(Player::Get().GetData().rewards, std::vector{1}) << "the device has a game of its own";
    EXPECT_EQ(asked, 0);
    Play(3);
    ASSERT_TRUE(SignIn("friend"));
    EXPECT_EQ(asked, 1) << "both were played";
    EXPECT_EQ(Player::Get().GetData().rewards, (std::vector{1, 2}));
    ASSERT_TRUE(SignIn(""));
    EXPECT_EQ(Player::Get().GetData().rewards, (std::vector{1, 3}));
    EXPECT_EQ(asked, 1);
}

TEST_F(SyncTest, WhileALevelIsPlayedTheSaveStays) {
    Take(devices[0]);
    Play(1);
    Tick(100);
    // Once disposed of, the manager may still be handed a merge, but must not replace the save
    // that a running level works on. The other game is a copy, so the server keeps its own.
    SyncManager::Get().Dispose();
    ResponseGame other = server.Game();
    other.lastSyncDevice = "another";
    other.syncData->rewards = {1, 7};
    Wait([&](auto done) { SyncManager::Get().Merge(other, done, 0, true); }); // a late sign-in
    EXPECT_EQ(Player::Get().GetData().rewards, std::vector{1});
}

/// Devices that change hands, accounts that come and go, lost answers, pauses and kills: what was paid stays paid once,
/// and progress ends only by the player's choice or with the few frames that a kill may cost.
class SyncPlay : public SyncTest, public testing::WithParamInterface<int> {};

TEST_P(SyncPlay, NothingIsLostOrCountedTwice) {
    // mt19937 gives the same numbers on every platform, while the standard distributions may not.
    // Taking the remainder keeps a failing seed repeatable.
    std::mt19937 random(GetParam());
    const auto chance = [&](int percent) { return static_cast<int>(random() % 100) < percent; };
    std::set<int> kept; // progress that must still be there at the end
    int payments = 0, token = 0;
    server.choose = [&](const Save::PlayerData& local, const Save::PlayerData& remote) {
        const bool useLocal = chance(50);
        const auto& winner = (useLocal ? local : remote).rewards;
        // The choice replaces the whole record, since the loser's progress is given up on purpose.
        // Tokens both sides had stay in it through the winner.
        kept = std::set(winner.begin(), winner.end());
        return useLocal;
    };
    const auto killInHand = [&] {
        const bool wasSent = !Player::Get().Settings->IsDirty();
        const std::vector<int> had = Player::Get().GetData().rewards;
        KillInHand();
        const auto stored = Stored();
        const std::vector<int> has = stored ? stored->rewards : std::vector<int>();
        // A clean save must survive a kill whole. Otherwise the last tokens may be gone: with {4,
        // 5} in memory and {4} stored, 5 leaves the record, so the end doesn't ask for it.
        EXPECT_TRUE(!wasSent || has == had) << "the server knows more than the device";
        for (const int each : had)
            if (std::ranges::find(has, each) == has.end()) kept.erase(each);
    };
    Take(devices[0]);
    for (int step = 0; step < 400; ++step) {
        server.delay = static_cast<int>(random() % 8);
        server.loseRequests = chance(10);
        server.loseAnswers = chance(10);
        switch (random() % 8) {
        case 0:
        case 1:
        case 2:
            Play(++token), kept.insert(token);
            break;
        case 3:
            Pay(++payments);
            break;
        case 4:
            Tick(static_cast<int>(random() % 60));
            break;
        case 5:
            SyncManager::Get().UpdateData(false, nullptr);
            break;
        case 6:
            Take(devices[random() % devices.size()]);
            break;
        default:
            if (chance(50)) break;
            killInHand();
            Start();
        }
    }
    server.loseRequests = server.loseAnswers = false;
    // In the first round each device brings what it still holds to the server. The second lets the
    // earlier ones fetch what the later ones sent.
    for (int round = 0; round < 2; ++round) {
        for (Device& device : devices) {
            Take(device);
            KillInHand();
            Start();
            Tick(100);
        }
    }
    const Save::PlayerData& data = Player::Get().GetData();
    EXPECT_EQ(data.billing.count, payments);
    const std::set<int> have(data.rewards.begin(), data.rewards.end());
    for (const int each : kept) EXPECT_TRUE(have.contains(each)) << each;
    EXPECT_EQ(server.Game().syncData->billing.count, payments);
}

/// No account gets another one's game but by the player's choice.
TEST_P(SyncPlay, EachAccountKeepsItsGame) {
    std::mt19937 random(GetParam());
    const std::string accounts[] = {"", "friend", "aunt"};
    std::map<std::string, std::set<int>> kept;
    int token = 0;
    server.choose = [&](const Save::PlayerData& local, const Save::PlayerData& remote) {
        const bool useLocal = random() % 2;
        const auto& winner = (useLocal ? local : remote).rewards;
        // The question is about the account that is signed in now, so only its record is replaced.
        // Tokens that a new account inherits are not recorded for it, only those played or chosen
        // under it.
        kept[Player::Get().PlayerId()] = std::set(winner.begin(), winner.end());
        return useLocal;
    };
    Take(devices[0]);
    for (int step = 0; step < 300; ++step) {
        server.delay = static_cast<int>(random() % 8);
        server.loseRequests = random() % 10 == 0;
        server.loseAnswers = random() % 10 == 0;
        switch (random() % 6) {
        case 0:
        case 1:
            Play(++token), kept[Player::Get().PlayerId()].insert(token);
            break;
        case 2:
            Tick(static_cast<int>(random() % 60));
            break;
        case 3:
            Take(devices[random() % 2]);
            break;
        default:
            // A refused sign-in is fine here: the account stays, and the next token is recorded
            // under the id that is really in use.
            SignIn(accounts[random() % 3]);
        }
    }
    server.loseRequests = server.loseAnswers = false;
    for (int round = 0; round < 2; ++round) {
        for (Device* device : {&devices[0], &devices[1]}) {
            Take(*device);
            // Take does nothing for a device already in hand, so its last step may not be written
            // yet. The kill below would cost a token that is still on record.
            Player::Get().ForcedSave();
            KillInHand();
            Start();
            Tick(100);
        }
    }
    for (const std::string& account : accounts) {
        ASSERT_TRUE(SignIn(account));
        const auto& has = Player::Get().GetData().rewards;
        for (const int each : kept[Player::Get().PlayerId()])
            EXPECT_TRUE(std::ranges::find(has, each) != has.end()) << account << " has lost " << each;
    }
}

// The end is not included, so the seeds are 1 to 8.
INSTANTIATE_TEST_SUITE_P(Seeds, SyncPlay, testing::Range(1, 9));
