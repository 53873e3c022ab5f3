/*
 * Puts small fakes behind the game's fronts to the device, consent, mail, account and
 * notifications, and checks what the game makes of their answers. A test hands a fake to a static
 * setter, calls the front, and reads what the fake wrote through a reference to a variable of the
 * test. The setters are static, so what is put in stays there for the next test unless it is taken
 * out or overwritten.
 */
#include "game/player/PlayerFixture.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/passes/IHomePasses.h"
#include "game/services/consent/ConsentInformation.h"
#include "game/services/device/OperatingSystem.h"
#include "game/services/notifications/NotificationService.h"
#include "game/services/social/HuaweiSdk.h"
#include "game/services/support/GameFeedback.h"
#include "platform/device/Device.h"
#include "platform/device/Notifications.h"
#include "platform/device/Outside.h"
#include "platform/device/Screen.h"
#include <thread>

namespace Quillmont::Game {
namespace {

using namespace Platform;

class ServiceFrontsTest : public PlayerTest {};

// --- The device

TEST_F(ServiceFrontsTest, ServersKnowTheDeviceAsATestSetsIt) {
    // Saved first and put back at the end, because these facts are static and later tests would
    // see the phone.
    const Device::Facts facts = Device::GetFacts();
    const Device::Program program = Device::GetProgram();
    const std::string language = Device::LanguageCode();
    Device::Facts phone;
    phone.model = "Maple 3";
    phone.operatingSystem = "MapleOS 14";
    phone.systemKind = "MapleOS";
    phone.volume = 0.5f;
    // 700 << 20 is 734003200 bytes; the front gives whole mebibytes, hence "700".
    phone.usedMemory = 700 << 20;
    Device::SetFacts(phone);
    Device::GetProgram() = {"1.2.3", 45, "and", 33};
    Device::SetLanguage("ru");
    Screen::SetSize({1080, 2400});
    EXPECT_EQ(OperatingSystem::DeviceModel(), "Maple 3");
    EXPECT_EQ(OperatingSystem::Name(), "MapleOS");
    EXPECT_EQ(OperatingSystem::Version(), "MapleOS 14");
    EXPECT_EQ(OperatingSystem::SdkVersion(), 33);
    EXPECT_EQ(OperatingSystem::SystemVolume(), 0.5f);
    EXPECT_EQ(OperatingSystem::UsedRamMemory(), "700");
    EXPECT_EQ(OperatingSystem::SystemLanguage(), "Russian");
    EXPECT_EQ(OperatingSystem::ExternalPlatformName(), "and");
    EXPECT_EQ(OperatingSystem::GameVersion(), "1.2.3.45");
    EXPECT_EQ(OperatingSystem::Resolution(), "1080x2400");
    Screen::SetSize({1080, 1920});
    Device::SetLanguage(language);
    Device::GetProgram() = program;
    Device::SetFacts(facts);
}

// --- Consent

class ScriptedConsent final : public ConsentSdk {
public:
    ScriptedConsent(EStatus status, std::string fault, int& forms)
        : _status(status), _fault(std::move(fault)), _forms(forms) {}
    // Answers within the call, so the test needs no frames before it looks at the result. An empty
    // fault means that the update went well. The EEA setting and the one test device are expected
    // in development builds and must be absent from others.
    void Update(const Parameters& parameters, OnDone onDone) override {
        EXPECT_EQ(parameters.isInEea, Device::IsDevelopmentBuild());
        EXPECT_EQ(parameters.testDevices.size(), Device::IsDevelopmentBuild() ? 1u : 0u);
        onDone(_fault);
    }
    EStatus Status() const override { return _status; }
    bool IsFormAvailable() const override { return true; }
    void ShowForm() override { ++_forms; }

private:
    EStatus _status;
    std::string _fault;
    int& _forms;
};

/// Only who has agreed, or need not be asked, counts as having agreed.
TEST_F(ServiceFrontsTest, AnAnswerOfTheKitIsNoConsent) {
    using enum ConsentSdk::EStatus;
    struct Case {
        ConsentSdk::EStatus status;
        const char* fault;
        bool consent;
        int forms;
    };
    // Consent needs both a good status and an update without fault: Obtained with "no network"
    // still gives false and reports one fault. Required opens the form once and stays without
    // consent, because this kit's status does not change when its form is shown.
    for (const auto& [status, fault, consent, forms] :
         {Case{Unknown, "", false, 0}, Case{NotRequired, "", true, 0}, Case{Required, "", false, 1},
          Case{Obtained, "", true, 0}, Case{Obtained, "no network", false, 0}}) {
        int shown = 0;
        std::vector<bool> heard;
        ConsentInformation::SetSdk(std::make_unique<ScriptedConsent>(status, fault, shown));
        ConsentInformation::RequestConsent({"phone"}, [&](bool isGiven) { heard.push_back(isGiven); });
        // Comparing whole lists also proves that the callback came exactly once.
        EXPECT_EQ(heard, std::vector{consent}) << static_cast<int>(status) << fault;
        EXPECT_EQ(shown, forms) << static_cast<int>(status);
        EXPECT_EQ(TakeFaults().size(), *fault ? 1u : 0u);
    }
    ConsentInformation::SetSdk(nullptr);
}

// --- Support

class Browser final : public Outside {
public:
    explicit Browser(std::string& opened) : _opened(opened) {}
    void OpenUrl(const std::string& address) override { _opened = address; }

private:
    std::string& _opened;
};

TEST_F(ServiceFrontsTest, SupportLearnsWhoWrites) {
    std::string opened;
    Outside::Set(std::make_unique<Browser>(opened));
    LoadPlayer();
    player->Settings->SetLocale("EN");
    GameFeedback::Open("About the game + more");
    EXPECT_TRUE(opened.starts_with("mailto:"));
    // The address has to be percent-encoded: spaces are %20, and the plus of the message is %2B.
    // In a mail address a bare plus stands for itself and not for a space, so none may be left.
    EXPECT_NE(opened.find("?subject=Maple%20Grove&body="), opened.npos) << opened;
    EXPECT_NE(opened.find("About%20the%20game%20%2B%20more"), opened.npos) << opened;
    EXPECT_EQ(opened.find('+'), opened.npos);
    // %3D is the equals sign and %0A the end of a line, so the body holds the line Locale=en; the
    // locale set as EN arrives in lower case.
    EXPECT_NE(opened.find("Locale%3Den%0A"), opened.npos);
    EXPECT_NE(opened.find("PlatformId%3D_iid_"), opened.npos) << "without an account the installation is named";
    player->Settings->SetMobileId("somebody"); // it is a secret
    player->Settings->SetId(1234);
    GameFeedback::Open("");
    EXPECT_NE(opened.find("PlatformId%3D1234%0A"), opened.npos);
    Outside::Set(nullptr);
}

// --- The phone's own account

class SlowAccount final : public HuaweiAccountManager {
public:
    explicit SlowAccount(bool isKnown) : _isKnown(isKnown) {}
    void SignIn(Listeners listeners) override {
        // The listeners are called on another thread, and join waits for it, so the kit has
        // answered by the time SignIn returns. That fixes the order of events without any
        // sleeping.
        std::thread([this, listeners] {
            if (_isKnown) listeners.onSuccess("somebody");
            else listeners.onFailure({7, "refused", "nobody there"});
        }).join();
    }

private:
    bool _isKnown;
};

TEST_F(ServiceFrontsTest, TheAccountKitAnswersOnTheMainThread) {
    for (const bool isKnown : {true, false}) {
        std::vector<bool> answers;
        const auto note = [&answers](bool isSignedIn) {
            EXPECT_TRUE(Loop::IsMainThread());
            answers.push_back(isSignedIn);
        };
        HuaweiSdk::Initialize(std::make_unique<SlowAccount>(isKnown));
        HuaweiSdk::SignIn([&] { note(true); }, [&] { note(false); });
        // The kit has answered already, but from another thread: the front must hold the answer
        // back until the main loop runs, which Frames does.
        EXPECT_TRUE(answers.empty());
        Frames(2);
        EXPECT_EQ(answers, std::vector{isKnown});
        EXPECT_EQ(HuaweiSdk::IsSignedIn(), isKnown);
        EXPECT_EQ(TakeFaults().size(), isKnown ? 0u : 3u);
    }
}

// --- Messages of the device

constexpr int DAY = 86400;

class Noticeboard final : public Notifications {
public:
    // The list belongs to the test, so it can still be read after the board has been given away.
    explicit Noticeboard(std::vector<Base::Json>& pending) : _pending(pending) {}
    void ScheduleNotification(const Base::Json& extras) override {
        // Throws before anything is added, so a refused message is not among the pending.
        if (extras["id"].AsInt() == failingId) throw Base::Error("the device refuses");
        _pending.push_back(extras);
    }
    void CancelPendingNotification(int id) override {
        std::erase_if(_pending, [id](const Base::Json& each) { return each["id"].AsInt() == id; });
    }
    int failingId = 0;

private:
    std::vector<Base::Json>& _pending;
};

/// A pass that began three days ago and ends in half a day; a ticket was won yesterday.
class Passes final : public IHomePasses {
    struct Pass_ final : IHomePass {
        // Reckoned from the game's clock at each call, so the distances stay the same however far
        // the clock moves.
        std::int64_t StartStamp() const override { return IGameClock::Get().Now() - 3 * DAY; }
        std::int64_t EndStamp() const override { return IGameClock::Get().Now() + DAY / 2; }
        std::int64_t LastTicketTime() const override { return IGameClock::Get().Now() - DAY; }
        bool IsReadyToShow() const override { return false; }
        void OpenWindow(bool, Done) override {}
        void OnWindowShown() override {}
        bool WasShownInSession() const override { return false; }
        bool WasEverShown() const override { return false; }
        bool HasNewLevel() const override { return false; }
        bool ReturnsFromPreview() const override { return false; }
        void SetReason(EReason) override {}
        bool IsPurchased() const override { return false; }
    };
    // There is no short pass, so the caller has to cope with null.
    IHomePass* Pass(bool isShort) const override { return isShort ? nullptr : &_pass; }
    mutable Pass_ _pass;
};

TEST_F(ServiceFrontsTest, WhoeverLeavesIsCalledBackUntilHeReturns) {
    Load(R"({"control":{"client":{"lives":{"max":5,"autoIncrementTime":1800}}},"notificationMobile":[
        {"id":1,"name":"lives.respawn","text":[{"uniqId":1001,"title":"Hearts","message":"All here"}]},
        {"id":2,"name":"offline.2d","text":[{"uniqId":1002}]},{"id":3,"name":"offline.7d","text":[{"uniqId":1003}]},
        {"id":4,"name":"offline.14d","text":[]},{"id":5,"name":"battlepass.start","text":[{"uniqId":1005}]},
        {"id":6,"name":"battlepass.end","text":[{"uniqId":1006}]},
        {"id":7,"name":"battlepass.tickets.8d","text":[{"uniqId":1007}]}]})");
    Time::SetUtcMilliseconds(1'800'000'000'000);
    StartPlayer();
    std::vector<Base::Json> pending;
    auto board = std::make_unique<Noticeboard>(pending);
    // Taken before the move; the board lives on inside Notifications, and the reference is used no
    // later than the Set(nullptr) further down.
    Noticeboard& device = *board;
    Notifications::Set(std::move(board));
    {
        NotificationService service;
        // Returns the whole board as pairs of id and seconds to wait, in the order of scheduling.
        // Nothing is cleared here, so each round is cancelled before the next.
        const auto leave = [&] {
            service.RunNotificationsLines();
            std::vector<std::pair<int, int>> times;
            for (const auto& each : pending) times.emplace_back(each["id"].AsInt(), each["timeToWait"].AsInt());
            return times;
        };
        // 2 days are 172800 seconds and 7 days 604800. The line of 14 days has no text to send,
        // and no pass has been set yet.
        EXPECT_EQ(leave(), (std::vector<std::pair<int, int>>{{1002, 2 * DAY}, {1003, 7 * DAY}}));
        service.CancelNotificationsLines();
        EXPECT_TRUE(pending.empty());

        device.failingId = 1003; // what was scheduled before can be taken back all the same
        // The refusal of 1003 must neither escape as an exception nor lose 1002: it becomes one
        // fault.
        EXPECT_EQ(leave(), (std::vector<std::pair<int, int>>{{1002, 2 * DAY}}));
        service.CancelNotificationsLines();
        EXPECT_TRUE(pending.empty());
        EXPECT_EQ(TakeFaults().size(), 1u);
        device.failingId = 0;

        IHomePasses::Set(std::make_shared<Passes>());
        // The line tickets.8d counts from the last ticket, won a day ago, so 8 - 1 leaves 7 days.
        // The pass began three days ago, too late for 1005, and 1006 is not expected with half a
        // day to go.
        EXPECT_EQ(leave(), (std::vector<std::pair<int, int>>{{1002, 2 * DAY}, {1003, 7 * DAY}, {1007, 7 * DAY}}));
        EXPECT_EQ(pending.back()["color"], 0x013AA9C3);
        EXPECT_EQ(pending.back()["smallIcon"], "coin_w");
        EXPECT_TRUE(pending.back()["smallView"].IsNull());
        service.CancelNotificationsLines();
        IHomePasses::Set(nullptr);

        Notifications::Set(nullptr); // keeps a file
        const auto stored = [&] {
            return Base::Json::Parse(Files::Read(folder.Path() + "/Notifications.json")).Items().size();
        };
        service.RunNotificationsLines();
        EXPECT_EQ(stored(), 2u);
        service.CancelNotificationsLines();
        EXPECT_EQ(stored(), 0u);

        player->Settings->SetNotificationsEnabled(false);
        // The file was emptied just before, so 0 means that this call added nothing.
        service.RunNotificationsLines();
        EXPECT_EQ(stored(), 0u);
    }
}

} // namespace
} // namespace Quillmont::Game
