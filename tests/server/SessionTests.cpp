/*
 * Plays whole launches of the game against a local test server and checks what the player is left
 * with: the save, the account, the library in force, the server's time. A launch is built by
 * Begin, which makes the session and then the sync over it and runs both sign-in processes to
 * their end; Start also settles a save conflict, and End takes it all down. The next launch finds
 * what was left in the device's folder, in the server's folder and in the fixture's account
 * string. Tests shape the server beforehand, by files under its folder or by moods, and afterwards
 * read the requests it got and the faults that were logged. Taking either of those lists empties
 * it, so a later check sees what came since.
 */
#include "core/config/Testers.h"
#include "core/server/CoreRequests.h"
#include "game/RegisterComponents.h"
#include "game/player/IServerPresents.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/save/PlayerGameSettings.h"
#include "game/player/sync/SyncManager.h"
#include "game/services/server/GameRequestController.h"
#include "game/services/server/GameRequests.h"
#include "game/services/server/ILibraryBundles.h"
#include "game/services/server/PingController.h"
#include "game/services/server/ServerAnswers.h"
#include "game/services/social/SocialLoginHelper.h"
#include "game/shell/GameWindowManager.h"
#include "platform/assets/Bundle.h"
#include "platform/device/Outside.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"
#include "platform/ui/TextInput.h"
#include "server/ServerFixture.h"
#include "ui/RegisterComponents.h"
#include <random>

namespace Quillmont::Game {
namespace {

/// The session's own requests and saves, but the player has chosen already.
class ChoosingSync final : public ISyncGame {
public:
    // True keeps the save of the device that is starting, false takes the one the server holds.
    bool useLocal = true;
    // Counts over several launches, since the object outlives End. A test can so tell that a later
    // start did not ask again.
    int asked = 0;

private:
    void GetData(int sessionId, Base::Action<const SyncGetDataResponse*> onDone) override {
        _server->GetData(sessionId, std::move(onDone));
    }
    void SetData(const Upload& upload, Base::Action<bool> onDone) override {
        _server->SetData(upload, std::move(onDone));
    }
    // Answers inside the call, so a conflict ends without a window or a frame in between. The
    // choice is told before the closing, so it is known by the time the question counts as closed.
    void ChooseSave(const Save::PlayerData&, const ResponseGame&, Base::Action<bool> onChoice,
                    Base::Action<> onClosed) override {
        ++asked;
        onChoice(useLocal);
        onClosed();
    }
    std::shared_ptr<ISyncGame> _server = ServerAnswers::MakeSyncGame();
};

/// A canvas with windows, from the game's own templates.
class Screens {
public:
    Screens() {
        // Runs once per process, for the first Screens made. The lookups skip a registration that
        // has been done elsewhere, one for the framework's components and one for the game's. The
        // returned vector is static and so holds the bundles open for later tests too.
        static const auto bundles = [] {
            if (!Platform::ComponentTypes::Find("WindowDummy")) Ui::RegisterComponents();
            if (!Platform::ComponentTypes::Find("AlertWindow")) RegisterComponents();
            std::vector<std::shared_ptr<Platform::Bundle>> open;
            for (const char* name : {"FontsEu", "MainUi"})
                open.push_back(
                    Platform::Bundle::Open(MAPLE_BINARY_DIR "/content/bundles/" + std::string(name) + ".bundle"));
            return open;
        }();
        auto& canvas = Platform::SceneObject::Create("Canvas", nullptr, Platform::SceneObject::EKind::Ui);
        canvas.Add<Platform::Canvas>();
        const auto add = [&](const char* name) -> Platform::Transform& {
            return Platform::SceneObject::Create(name, &canvas.GetTransform()).GetTransform();
        };
        _canvas = canvas;
        // Both parents hang below the canvas, so Find reaches whatever the manager opens in either
        // of them.
        _windows = std::make_unique<GameWindowManager>(add("Windows"), add("PendingWindows"));
    }
    // A test's local Screens goes before the fixture's destructor calls End, so the windows are
    // disposed of while the session still stands.
    ~Screens() { _windows->Dispose(); }
    // Looks at any depth below the canvas. A window that did not open ends the test with its name
    // instead of a null pointer.
    Platform::SceneObject& Find(std::string_view name) const {
        if (Platform::SceneObject* found = _canvas->FindDescendant(name)) return *found;
        throw Base::Error("there is no " + std::string(name));
    }

private:
    Platform::Ref<Platform::SceneObject> _canvas;
    std::unique_ptr<GameWindowManager> _windows;
};

class SessionTest : public ServerTest {
protected:
    // For tests that stop with a session still running. After a test's own End there is nothing
    // left to dispose of: sync is empty already and session is checked for null.
    ~SessionTest() override { End(); }

    /// As the game starts on a device of that name, up to the end of a conflict.
    void Start(const std::string& device) {
        Begin(device, choice);
        // The bool is dropped, as only the end matters here. If there is a conflict, choice
        // answers it during this call.
        Run([&](auto done) { sync->Finalize([done](bool) { done(); }); });
    }
    // The order matters: the folder is set before preferences and player are loaded from it, and
    // the account is put in before PlayerId() is handed to the session. The game given here is the
    // one that will be asked about a conflict, and it is used by reference, so it must live as
    // long as sync.
    void Begin(const std::string& device, ISyncGame& game) {
        // One folder for each device name. The same name later finds what that device left behind,
        // while a new name begins with nothing.
        Platform::Files::SetDataFolder(folder.Path() + "/" + device);
        Platform::Preferences::Reload();
        Load("{}");
        LoadPlayer();
        player->Settings->SetHash(device);
        // An empty account means a player the server has yet to name. A filled one makes this
        // device sign in as the same player as the launch before.
        if (!account.empty()) player->Settings->SetMobileId(account);
        session = std::make_shared<GameRequestController>(player->PlayerId(), "en", server.Host());
        session->Init(nullptr);
        sync = std::make_unique<SyncManager>(game, 0);
        Run([&](auto done) { session->InitProcess()->Execute(done); });
        // Begins when the first process has called back, as Run does not return before that or
        // before its wait has run out.
        Run([&](auto done) { session->InitContinueProcess()->Execute(done); });
        // Kept for the next launch. After a first start with an empty account this is the id that
        // was given out, and a second device then signs in with it.
        account = player->PlayerId();
    }
    // The sync goes before the session it was made after. Dispose is called outright because
    // resetting the pointer merely drops this one reference. No save is asked for here, so a test
    // that needs one calls ForcedSave first.
    void End() {
        sync.reset();
        if (session) session->Dispose();
        session.reset();
        Kill();
    }
    // Hands the work a callback and lets the game go on until it is called, be it at once or
    // frames later. A wait that runs out is noted as a failure but does not leave the test.
    void Run(const std::function<void(Base::Action<>)>& work) {
        bool isDone = false;
        work([&] { isDone = true; });
        EXPECT_TRUE(Wait([&] { return isDone; })) << "it never ended";
    }
    // The token marks who has played, so the rewards tell later whose save won. It is written to
    // the device but not sent; that takes Upload.
    void Play(int token) {
        player->GetData().rewards.push_back(token);
        player->ForcedSave();
    }
    void Upload() {
        Run([&](auto done) { sync->UpdateData(true, [done](bool) { done(); }); });
    }

    std::string account;
    ChoosingSync choice;
    std::shared_ptr<GameRequestController> session;
    std::unique_ptr<SyncManager> sync;
};

// With useLocal the first device sends {1}, the second keeps its empty save, adds 2 and sends {2},
// which the first then takes over. Without it the second takes {1}, and both end with {1, 2}.
TEST_F(SessionTest, TwoDevicesWithOneAccount) {
    for (const bool useLocal : {true, false}) {
        // Together with the new device names this makes the second pass a new player on empty
        // devices; otherwise it would meet the saves of the first pass.
        account.clear();
        choice = ChoosingSync();
        choice.useLocal = useLocal;
        const std::string name = useLocal ? "local" : "other";
        Start(name + "-a");
        Play(1);
        Upload();
        End();
        Start(name + "-b"); // a new device has changes of its own
        EXPECT_EQ(choice.asked, 1);
        EXPECT_EQ(player->GetData().rewards, useLocal ? std::vector<int>() : std::vector{1});
        Play(2);
        Upload();
        // A copy, since the next Start loads the player anew.
        const std::vector<int> last = player->GetData().rewards;
        End();
        Start(name + "-a"); // sent all it had, so it takes over what the other did
        // Still 1: the return to the first device raised no second question.
        EXPECT_EQ(choice.asked, 1);
        EXPECT_EQ(player->GetData().rewards, last);
        End();
    }
}

/// The same by hand: which game to keep is asked in windows, in the server's words.
TEST_F(SessionTest, ThePlayerChoosesOneOfTwoGames) {
    const Screens screens;
    // The real sync game instead of ChoosingSync, so that a conflict opens windows.
    const auto game = ServerAnswers::MakeSyncGame();
    // The server mixes this into its answers. The title must turn up in the second window, and the
    // confirmation list holds the word the player has to type.
    Platform::Files::Write(folder.Path() + "/server/answers.json", R"({"initControl":{"window":{"versionAlert":
        {"title":"The server asks","confirmationDictionary":["OK"]}}}})");
    for (const char* side : {"Left", "Right"}) {
        account.clear();
        Start(side + std::string("-a"));
        Play(1);
        Upload();
        End();
        // Begin and not Start: Start waits for Finalize to end, and that cannot happen before the
        // buttons below are clicked.
        Begin(side + std::string("-b"), *game);
        bool isOver = false;
        sync->Finalize([&](bool) { isOver = true; });
        // Gives the window time to open, as Find throws when it is not there yet.
        Frames(10);
        screens.Find("Games").FindChild(side)->FindChild("Select")->Get<Platform::Button>().Click();
        Frames(10);
        EXPECT_EQ(screens.Find("VersionAlertWindow").FindDescendant("Title")->Get<Platform::Label>().Text(),
                  "The server asks");
        // The list says "OK" and lower case is typed, so the case of the letters must not count.
        screens.Find("Entry").Get<Platform::TextInput>().SetText("ok");
        screens.Find("Confirm").Get<Platform::Button>().Click();
        EXPECT_TRUE(Wait([&] { return isOver; }));
        // Left is the game of this device, which has no rewards yet; Right is the one the first
        // device sent, with {1}.
        EXPECT_EQ(player->GetData().rewards, side == std::string("Left") ? std::vector<int>() : std::vector{1});
        End();
    }
}

// Answers every login with the one result it was made with, inside the call. An empty userId
// counts as not signed in.
class ScriptedSocial final : public SocialService {
public:
    explicit ScriptedSocial(LoginResult result) : _result(std::move(result)) {}
    bool IsLoggedIn() const override { return _isLoggedIn; }
    void Login(Base::Action<const LoginResult&> onDone) override {
        // Set before the answer goes out, so whoever is called back already finds the new state in
        // IsLoggedIn.
        _isLoggedIn = !_result.userId.empty();
        onDone(_result);
    }
    void Logout() override { _isLoggedIn = false; }

private:
    LoginResult _result;
    bool _isLoggedIn = false;
};

/// Each attempt has one answer, and what networks say never brings a key into the log.
TEST_F(SessionTest, WhoSignsInIsKnownByAnotherName) {
    Start("a");
    Core::ConfigurationData::Instance().Server().UseHost(server.Host());
    // Comes after Start because Begin loads an empty document, which would put this switch out of
    // force.
    Load(R"({"control":{"client":{"fbAuthorizeButtonsEnabled":true}}})");
    SocialLoginHelper::Init();
    struct Case {
        SocialService::LoginResult result;
        bool isLoggedIn;
        std::size_t faults;
    };
    // Three attempts in one session: no user and nothing to report, an error whose raw answer
    // carries a token and leaves two faults, and a user who is let in.
    for (const auto& [result, isLoggedIn, faults] :
         {Case{{"", true, "", ""}, false, 0},
          Case{{"", false, "no such user", R"({"access_token":"do-not-tell"})"}, false, 2},
          Case{{"friend-7", false, "", ""}, true, 0}}) {
        SocialLoginHelper::SetService(std::make_unique<ScriptedSocial>(result));
        std::vector<bool> answers;
        SocialLoginHelper::Login([&](bool answer) { answers.push_back(answer); });
        ASSERT_TRUE(Wait([&] { return !answers.empty(); }));
        // Comparing the whole list also proves that there was a single answer; a second call would
        // make it longer.
        EXPECT_EQ(answers, std::vector{isLoggedIn});
        EXPECT_EQ(player->Settings->SocialId(), result.userId);
        const auto told = TakeFaults();
        EXPECT_EQ(told.size(), faults);
        for (const std::string& fault : told) EXPECT_EQ(fault.find("do-not-tell"), fault.npos) << fault;
    }
    // The social name stands before the device's own account while the player is signed in. After
    // Logout the account known from Start is back.
    EXPECT_EQ(player->PlayerId(), "friend-7");
    SocialLoginHelper::Logout();
    EXPECT_EQ(player->PlayerId(), account);
    // The service and the configuration are shared by the whole process, so they are put back for
    // the tests that follow.
    SocialLoginHelper::SetService(nullptr);
    Core::ConfigurationData::Reset();
}

/// Whoever starts the game may name the certificate of a server of his own.
TEST_F(SessionTest, AServerWithANamedCertificateConfirmsNoAdmin) {
    Start("phone");
    // The server keeps one file for each account. Changing it between two launches makes the
    // second sign-in bring an admin, without any change on the device.
    const std::string file = folder.Path() + "/server/players/" + account + ".json";
    Base::Json person = Base::Json::Parse(Platform::Files::Read(file));
    ASSERT_EQ(person["type"].AsText(), "user");
    person.Set("type", "admin");
    Platform::Files::Write(file, person.Write());
    End();
    Start("phone");
    // Shows that the server's answer did arrive. Without this check a failed sign-in would also
    // give the false expected below.
    EXPECT_GT(player->Settings->Id(), 0) << "it knows the player";
    EXPECT_FALSE(Core::Testers::MayUseTools());
    Core::Testers::Reset();
}

/// However slow the server is, and however many ask meanwhile.
TEST_F(SessionTest, ANewPlayerGetsOneAccount) {
    LoadPlayer();
    // Built by hand instead of by Begin, since the requests below have to be sent before
    // InitProcess runs. The empty id stands for a player without an account.
    session = std::make_shared<GameRequestController>("", "ru", server.Host());
    session->Init(nullptr);
    sync = std::make_unique<SyncManager>(choice, 0);
    // The server answers with an empty locale, which must leave the "ru" given to the session in
    // place.
    Platform::Files::Write(folder.Path() + "/server/answers.json", R"({"game":{"authvars":{"locale":""}}})");
    int answers = 0;
    // Three requests are under way before there is a session. They have to wait for one sign-in
    // and not begin one each.
    for (int i = 0; i < 3; ++i)
        StatRequest::Send("[]", false)->Handle([&](const auto& result) { answers += result.isSuccess; });
    Run([&](auto done) { session->InitProcess()->Execute(done); });
    ASSERT_TRUE(Wait([&] { return answers == 3; }));
    // One initV3 comes first and then the three that waited. There is no authorize, unlike for the
    // known account in the next test.
    EXPECT_EQ(TakeHeard(), (std::vector<std::string>{"initV3", "stat.send", "stat.send", "stat.send"}));
    EXPECT_EQ(session->AuthData().platformId, player->Settings->MobileId());
    EXPECT_EQ(session->AuthData().locale, "ru") << "the server has not chosen another language";
}

TEST_F(SessionTest, RequestsWaitForTheSessionAndGoOnWithoutIt) {
    LoadPlayer();
    player->Settings->SetMobileId("somebody");
    session = std::make_shared<GameRequestController>("somebody", "en", server.Host());
    session->Init(nullptr);
    sync = std::make_unique<SyncManager>(choice, 0);
    int answers = 0;
    const auto ask = [&] {
        StatRequest::Send("[]", false)->Handle([&](const auto& result) { answers += result.isSuccess; });
    };
    // Nobody has run InitProcess here: the request itself sets the session going and is sent as
    // the last of four, after the sync has put the save on the server.
    ask();
    ASSERT_TRUE(Wait([&] { return answers == 1; }));
    EXPECT_EQ(TakeHeard(), (std::vector<std::string>{"initV3", "authorize", "sync.setData", "stat.send"}));

    session = std::make_shared<GameRequestController>("somebody", "en", server.Host());
    session->Init(nullptr);
    // For one request the server's answer is empty. The session then has no init data and skips
    // authorize, yet the waiting request is still sent and succeeds.
    server.GetMoods().Set("initV3", EMood::Empty, 1);
    ask();
    ASSERT_TRUE(Wait([&] { return answers == 2; }));
    EXPECT_EQ(TakeHeard(), (std::vector<std::string>{"initV3", "stat.send"}));
    EXPECT_EQ(session->InitResponseControl(), nullptr);

    session = std::make_shared<GameRequestController>("somebody", "en", server.Host());
    session->Init(nullptr);
    // This time authorize is refused once. Both waiting requests share that one attempt and go out
    // after it, which brings the count from 2 to 4.
    server.GetMoods().Set("authorize", EMood::Error1, 1);
    ask(), ask();
    ASSERT_TRUE(Wait([&] { return answers == 4; }));
    EXPECT_EQ(TakeHeard(), (std::vector<std::string>{"initV3", "authorize", "stat.send", "stat.send"}));
    // Taken without a check, as their number does not matter here.
    TakeFaults();
}

/// The server tells when the player was seen first; the days are counted from there.
TEST_F(SessionTest, TheDaysBetweenVisitsAreCounted) {
    // In milliseconds, 86,400,000 of them, the unit in which lastTimeSeen is moved below.
    constexpr std::int64_t DAY = 24 * 60 * 60 * 1000;
    // Two visits that save and send come first. The third then finds lastTimeSeen filled in and no
    // day gone.
    for (int visit = 0; visit < 2; ++visit) {
        Start("a");
        player->ForcedSave();
        Run([&](auto done) { sync->UpdateData(true, [done](bool) { done(); }); });
        End();
    }
    Start("a");
    EXPECT_GT(player->GetData().lastTimeSeen, 0);
    EXPECT_EQ(player->GetData().daysGone, 0);
    // Makes the last visit five days older instead of moving the clock. It is saved on the device
    // and not sent, so the next launch has to count from there and find 5.
    player->GetData().lastTimeSeen -= 5 * DAY;
    player->ForcedSave();
    End();
    Start("a");
    EXPECT_EQ(player->GetData().daysGone, 5);
}

/// Fails wherever a save is compared with another one.
class FaultySync final : public ISyncGame {
    bool IsWebBuild() const override { throw Base::Error("a save that can't be used"); }
};

TEST_F(SessionTest, ASaveThatCannotBeUsedDoesNotHoldTheStart) {
    FaultySync game;
    account = "somebody";
    // Begin's own waits fail the test if the exception leaves a process hanging. What remains to
    // be checked is that it was reported once.
    Begin("a", game);
    EXPECT_EQ(TakeFaults().size(), 1u);
}

/// A present is taken whole or not at all: the server keeps it for a game that knows it.
TEST_F(SessionTest, PresentsOfUnknownKindsWait) {
    Start("a");
    ServerAnswers::Give();
    const DropData money = DropItem::Money(1, 5).ConvertToDropData();
    // Present 7 holds money and something of kind 999, which the game does not know; present 8
    // holds the same money alone. The known half of 7 must not be handed out, so 8 is left and one
    // fault is logged.
    session->rewards = {{7, "", "", {money, {999, {}}}}, {8, "", "", {money}}};
    const std::vector<AdminReward> presents = IServerPresents::Get().AdminRewards();
    ASSERT_EQ(presents.size(), 1u);
    EXPECT_EQ(presents.front().id, 8);
    EXPECT_EQ(TakeFaults().size(), 1u);
    ServerAnswers::TakeBack();
}

/// What a start needs to come home, with more libraries or others.
std::string Story(const std::string& others = "{}") {
    Base::Json story = Base::Json::Parse(R"({
        "bundle":[{"id":1,"file":{"binary":"home-1","crc":"1F"}}],"location":[{"id":1,"bundle":1}],
        "quest":[{"id":1,"bundle":1}],"questRange":[{"id":1,"type":"decorating","quests":[{"questId":1}]}],
        "questChapter":[{"id":1,"bundle":1,"location":1,"quest":[1]}],"boost":[{"id":7}],
        "market":[{"id":7},{"id":8},{"id":9},{"id":11},{"id":12},{"id":13},{"id":14},{"id":15}]})");
    const Base::Json given = Base::Json::Parse(others);
    for (const auto& [name, library] : given.Members()) story.Set(name, library);
    return DocumentText(story.Write());
}

class LibraryFromServerTest : public SessionTest {
protected:
    // Changes the server's file alone; the game meets it at the next start.
    void Offer(const std::string& text) { Platform::Files::Write(folder.Path() + "/server/static/" + PATH, text); }
    /// A start up to the library that is in force then.
    void StartWithLibrary() {
        // A new controller for each launch, so nothing is carried over in memory and a library
        // from before can only come from the device. The local library is loaded first, and the
        // check after it may put the server's in its place.
        library = std::make_unique<GameLibraryController>();
        Start("a");
        Run([&](auto done) { library->LoadDataFromLocal([done](const std::string&) { done(); }); });
        Run([&](auto done) { session->TryCheckAbTest(done); });
    }
    static constexpr const char* PATH = "library/main_en.json";
    std::unique_ptr<GameLibraryController> library;
};

/// A new library comes into force when it is whole; a broken one changes nothing, and the start goes on all the same.
TEST_F(LibraryFromServerTest, ItComesWhenItIsSound) {
    StartWithLibrary();
    // Nothing has been offered yet, so this is the address of the library that came with the game.
    // It is copied, as StartWithLibrary replaces the controller.
    const std::string shipped = library->CurrentUrl();
    TakeFaults();
    End();
    // In order: text cut after 100 characters, no chapters, no location 1 for the chapter, a range
    // with the missing quest 5, a chapter with the missing quest 7, a location in the missing
    // bundle 9, and two entries with the id 3.
    for (const std::string& broken :
         {Story().substr(0, 100), Story(R"({"questChapter":[]})"), Story(R"({"location":[{"id":2,"bundle":1}]})"),
          Story(R"({"questRange":[{"id":1,"type":"decorating","quests":[{"questId":5}]}]})"),
          Story(R"({"questChapter":[{"id":1,"bundle":1,"location":1,"quest":[7]}]})"),
          Story(R"({"location":[{"id":1,"bundle":9}]})"), Story(R"({"bankType":[{"id":3},{"id":3}]})")}) {
        Offer(broken);
        StartWithLibrary();
        EXPECT_EQ(library->CurrentUrl(), shipped);
        EXPECT_EQ(TakeFaults().size(), 1u) << broken;
        End();
    }
    Offer(Story(R"({"currency":[{"id":7}]})"));
    StartWithLibrary();
    EXPECT_EQ(library->CurrentUrl(), PATH);
    EXPECT_TRUE(library->CurrentIsActual());
    // The currency is in this offer alone, so it proves that the new content is in force and not
    // merely its address.
    EXPECT_EQ(library->CurrentData()->currency->size(), 1u);
    const LibrariesData* document = library->CurrentData();
    Run([&](auto done) { session->TryCheckAbTest(done); });
    // The same address in memory means that the second check did not build the document again.
    EXPECT_EQ(library->CurrentData(), document) << "it is there already";
    End();
}

/// Whatever is wrong with it, it costs two starts at most.
TEST_F(LibraryFromServerTest, OneThatNeverComesHomeIsNotTakenAgain) {
    StartWithLibrary();
    const std::string shipped = library->CurrentUrl();
    End();
    Offer(Story());
    // No launch here calls PassTrial, so each End counts against the library. It is in force for
    // two starts, and from the third on the shipped one is back although the server still offers
    // the other.
    for (const char* inForce : {PATH, PATH, shipped.c_str(), shipped.c_str()}) {
        StartWithLibrary();
        EXPECT_EQ(library->CurrentUrl(), inForce);
        End(); // before it is home
    }
    // Other content at the same address gets a trial of its own, so the earlier failures do not
    // count against it.
    Offer(Story(R"({"currency":[{"id":7}]})")); // it was mended
    StartWithLibrary();
    EXPECT_EQ(library->CurrentUrl(), PATH);
    // Ends the trial. From here on a launch that breaks off no longer costs the library its place.
    library->PassTrial();
    End();
    // Every request fails from now on, without limit, so the library can only come from what the
    // device has kept.
    server.GetMoods().Set("*", EMood::Broken, -1);
    StartWithLibrary();
    EXPECT_EQ(library->CurrentUrl(), PATH) << "it is kept";
    EXPECT_EQ(library->CurrentSource(), LibrarySource::Cache);
    TakeFaults();
}

/// Players enter a test, follow it to its next version, and leave it when it is over for them.
TEST_F(SessionTest, TestGroupsHaveLibrariesOfTheirOwn) {
    // A range of levels this player is not in, so with it as exit targeting he stays. An empty
    // list fits everyone and puts him out.
    constexpr const char* NOBODY = R"({"data":{"level":{"min":900,"max":999}}})";
    // One controller for all five launches, unlike in the library tests above. Its first data are
    // set once, in the first pass.
    GameLibraryController library;
    const std::string home = folder.Path() + "/server/";
    // All three have the same content, so it is the address that tells which one was taken.
    for (const char* name : {"main", "first", "second"})
        Platform::Files::Write(home + "static/library/" + name + "_en.json", Story());
    struct Case {
        const char *version, *whoLeaves, *libver;
        int id;
    };
    // The empty targeting keeps him out at first; then he enters with "first", stays at the next
    // start, follows the test to "second", and is put out again, back to main and id 0.
    for (const auto& [version, whoLeaves, libver, id] :
         {Case{"first", "", "main", 0}, Case{"first", NOBODY, "first", 3}, Case{"first", NOBODY, "first", 3},
          Case{"second", NOBODY, "second", 3}, Case{"second", "", "main", 0}}) {
        SCOPED_TRACE(std::string(version) + whoLeaves);
        Platform::Files::Write(home + "answers.json", R"({"abTesting":[{"id":3,"available":true,"exitTargeting":[)" +
                                                          std::string(whoLeaves) +
                                                          R"(],"library":[{"name":"grove","version":")" + version +
                                                          R"(","url":"library/)" + version + R"(_en.json"}]}]})");
        Start("a");
        if (!library.CurrentData())
            library.SetData(LibrariesData::TryParse(DocumentText()), false, "old", LibrarySource::Embed, false);
        Run([&](auto done) { session->TryCheckAbTest(done); });
        EXPECT_EQ(player->GetData().adTestData.id, id);
        EXPECT_EQ(library.CurrentUrl(), "library/" + std::string(libver) + "_en.json");
        // Without it the library would be on trial still and would be dropped after two starts,
        // which would spoil the later rows.
        library.PassTrial();
        // The group is part of the player's data, so it is saved and sent for the next launch to
        // know it.
        player->ForcedSave();
        Upload();
        End();
    }
}

class SomeBundles final : public ILibraryBundles {
public:
    // Read at the moment of each check, so the test can change it while the game is already
    // waiting.
    bool areThere = false;

private:
    void CheckAndUpdateLocalBundles(const Bundles&, Base::Action<bool> onDone) override { onDone(areThere); }
};

class Letters final : public Platform::Outside {
public:
    // The count belongs to the test, since the object itself is given away to Outside. Other
    // addresses add 0.
    explicit Letters(int& written) : _written(written) {}
    void OpenUrl(const std::string& address) override { _written += address.starts_with("mailto:"); }

private:
    int& _written;
};

/// Who writes to support meanwhile is asked again, and whoever tries again until all is there can play.
TEST_F(SessionTest, WithoutItsBundlesTheGameDoesNotBegin) {
    const Screens screens;
    int letters = 0;
    Platform::Outside::Set(std::make_unique<Letters>(letters));
    const auto bundles = std::make_shared<SomeBundles>();
    ILibraryBundles::Set(bundles);
    Platform::Files::Write(folder.Path() + "/server/answers.json", R"({"libraryList":[]})");
    GameLibraryController library;
    Start("a");
    library.SetData(LibrariesData::TryParse(DocumentText()), false, "old", LibrarySource::Embed, false);
    bool hasBegun = false;
    // Not through Run, which would wait for an end that cannot come before the bundles are there.
    session->TryCheckAbTest([&] { hasBegun = true; });
    // Lets 1.2 seconds pass for the window to open, and makes sure before each tap that the game
    // has not begun.
    const auto tap = [&](const char* button) {
        Frames(60, 0.02f);
        EXPECT_FALSE(hasBegun);
        screens.Find("ConfirmWindow").FindDescendant(button)->Get<Platform::Button>().Click();
    };
    // Cancel tries again and still finds nothing, Confirm writes the letter and the window
    // returns. Once the bundles are there, the same Cancel lets the game begin.
    tap("Cancel");
    tap("Confirm");
    EXPECT_EQ(letters, 1);
    bundles->areThere = true;
    tap("Cancel");
    EXPECT_TRUE(Wait([&] { return hasBegun; }));
    // Both are shared by the process, and Letters refers to a local of this test, so they are
    // taken out before it ends.
    ILibraryBundles::Set(nullptr);
    Platform::Outside::Set(nullptr);
    EXPECT_EQ(TakeFaults().size(), 2u);
}

/// Nothing that the server does keeps the game from beginning, or tells the log whose account it is.
TEST_F(SessionTest, TheStartEndsWhateverTheServerDoes) {
    constexpr int ALWAYS = -1;
    for (const EMood mood : {EMood::Loop, EMood::Error1, EMood::NoJson, EMood::Cut, EMood::Torn, EMood::Broken,
                             EMood::Silent, EMood::Empty, EMood::Short}) {
        SCOPED_TRACE(static_cast<int>(mood));
        // A silent server is noticed by the timeout alone, so that mood gets the short one. It is
        // not the last in the list, so the loop ends with the longer one in force.
        Core::RequestSettings::timeout = mood == EMood::Silent ? HURRY : PATIENCE;
        server.GetMoods().Set("*", mood, ALWAYS);
        // Set anew for each mood, because Begin overwrites it. It is also the word that must not
        // turn up in the faults.
        account = "somebody";
        Start("a");
        Run([&](auto done) { session->TryCheckAbTest(done); });
        End();
        for (const std::string& fault : TakeFaults()) EXPECT_EQ(fault.find("somebody"), fault.npos) << fault;
    }
}

/// Else a server that keeps silent would cost a minute: a report goes out at once, and the next request tries again.
TEST_F(SessionTest, TheStartAsksForASessionOnce) {
    constexpr int ALWAYS = -1;
    LoadPlayer();
    // A known player and a new one, as the two sign in by different requests. The name hides the
    // fixture's account inside the loop.
    for (const char* account : {"somebody", ""}) {
        server.GetMoods().Set("*", EMood::Broken, ALWAYS);
        session = std::make_shared<GameRequestController>(account, "en", server.Host());
        session->Init(nullptr);
        sync = std::make_unique<SyncManager>(choice, 0);
        Run([&](auto done) { session->InitProcess()->Execute(done); });
        bool isReported = false;
        // Sent after the first process has failed and before the second one starts. Had either of
        // them asked for a session again, a second initV3 would be among the requests below.
        Core::LogRequest::Send("maplegrove", "Error", "{}", nullptr)->Handle([&](const auto&) { isReported = true; });
        Run([&](auto done) { session->InitContinueProcess()->Execute(done); });
        ASSERT_TRUE(Wait([&] { return isReported; }));
        EXPECT_EQ(TakeHeard(), (std::vector<std::string>{"initV3", "log"}));
        End();
        LoadPlayer();
    }
    TakeFaults();
}

TEST_F(SessionTest, AfterAPauseTheServerIsAsked) {
    LoadPlayer();
    // Made before the clock, which learns the server's time from the answers this controller gets.
    const auto line = std::make_shared<Core::RequestController>("maplegrove", Key(), "", "and", server.Host());
    PingController clock;
    clock.Initialize();
    ASSERT_TRUE(Wait([&] { return clock.LastReceivedServerTime() != 0; }));
    // Forgets the request that brought the first time, so what is heard below was caused by the
    // pause.
    TakeHeard();
    Platform::Loop::SetPaused(true);
    Platform::Loop::SetPaused(false);
    ASSERT_TRUE(Wait([&] { return !TakeHeard().empty(); }));
    line->Dispose();
}

TEST_F(SessionTest, VersionsAreComparedByNumbers) {
    struct Case {
        const char *a, *b;
        int order;
        bool isError;
    };
    // By text 1.2.10 would come before 1.2.9, and 1.10.0 before 1.9.9. A version with fewer than
    // three parts, with a letter or with no text is an error and gives 0.
    for (const auto& [a, b, order, isError] :
         {Case{"1.2.10", "1.2.9", 1, false}, Case{"1.2.3", "1.2.3", 0, false}, Case{"1.9.9", "1.10.0", -1, false},
          Case{"1.2", "1.2.0", 0, true}, Case{"1.x", "1.2", 0, true}, Case{"", "", 0, true}}) {
        bool errorOccured = false;
        const int result = GameRequestController::CompareAppVersions(a, b, errorOccured);
        // Brings the result down to -1, 0 or 1, as its sign is all that counts.
        EXPECT_EQ((result > 0) - (result < 0), order) << a << " " << b;
        EXPECT_EQ(errorOccured, isError) << a << " " << b;
    }
}

/// Whatever the device's clock does, the estimate never runs back and never gains more than it may in a step.
TEST_F(SessionTest, NobodyGainsTimeByMovingTheClock) {
    // In whole seconds: of the 3.7 in the configuration the fraction must not count, so one step
    // may gain 3000 milliseconds at most.
    constexpr std::uint64_t LONGEST_STEP = 3;
    Load(R"({"control":{"client":{"maxTimeDelta":3.7}}})");
    // A fixed seed, so a failure comes back at the same step.
    std::mt19937 random(3);
    std::int64_t device = 1'800'000'000'000;
    Platform::Time::SetUtcMilliseconds(device);
    LoadPlayer();
    // No real answer is to come in, so the times raised by hand below are the only ones the clock
    // gets.
    const auto line = std::make_shared<Core::RequestController>("maplegrove", Key(), "", "and", "localhost:1");
    Platform::Reachability::SetForced(Platform::EReachability::None);
    PingController clock;
    clock.Initialize();
    EXPECT_EQ(clock.ApproximateServerTimeSec(), 0);
    Core::Response::SystemData system;
    line->OnSystemGet.Raise(system); // a failed request tells no time
    EXPECT_EQ(clock.ApproximateServerTimeSec(), 0);
    for (int base = 0; base < 20; ++base) {
        // An answer from the server is taken as it is, even if it lies before the estimate. The
        // rule against running back holds between answers.
        system.time = 1'900'000'000'000 + random() % 1'000'000;
        line->OnSystemGet.Raise(system);
        EXPECT_EQ(clock.ApproximateServerTimeMs(), system.time);
        std::uint64_t before = system.time;
        for (int step = 0; step < 200; ++step) {
            // About one step in five moves the device's clock by up to 4,000,000 milliseconds
            // either way, more than an hour; the others by 16, like a frame. The cast comes before
            // the subtraction, which would wrap around in unsigned numbers.
            const std::int64_t jump = random() % 5 == 0 ? std::int64_t(random() % 8'000'000) - 4'000'000 : 16;
            Platform::Time::SetUtcMilliseconds(device += jump);
            Frames(1, 0.016f);
            const std::uint64_t now = clock.ApproximateServerTimeMs();
            EXPECT_TRUE(now >= before && now <= before + LONGEST_STEP * 1000);
            before = now;
        }
    }
    line->Dispose();
}

} // namespace
} // namespace Quillmont::Game
