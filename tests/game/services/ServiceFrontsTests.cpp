#include "game/player/PlayerFixture.h"
#include "game/services/consent/ConsentInformation.h"
#include "game/services/notifications/NotificationService.h"
#include "game/services/social/HuaweiSdk.h"
#include "game/services/support/GameFeedback.h"
#include "platform/device/Device.h"
#include "platform/device/Outside.h"
#include <thread>

namespace Quillmont::Game {
namespace {

using namespace Platform;

class ServiceFrontsTest : public PlayerTest {};

// --- Consent

class ScriptedConsent final : public ConsentSdk {
public:
    ScriptedConsent(EStatus status, std::string fault, int& forms)
        : _status(status), _fault(std::move(fault)), _forms(forms) {}
    void Update(const std::vector<std::string>&, OnDone onDone) override { onDone(_fault); }
    EStatus Status() const override { return _status; }
    bool IsFormAvailable() const override { return true; }
    void ShowForm(OnDone onDone) override {
        ++_forms;
        onDone({});
    }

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
    for (const auto& [status, fault, consent, forms] :
         {Case{Unknown, "", false, 0}, Case{NotRequired, "", true, 0}, Case{Required, "", false, 1},
          Case{Obtained, "", true, 0}, Case{Obtained, "no network", false, 0}}) {
        int shown = 0;
        std::vector<bool> heard;
        ConsentInformation::SetSdk(std::make_unique<ScriptedConsent>(status, fault, shown));
        ConsentInformation::RequestConsent({}, [&](bool isGiven) { heard.push_back(isGiven); });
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
    EXPECT_NE(opened.find("?subject=Maple%20Grove&body="), opened.npos) << opened;
    EXPECT_NE(opened.find("About%20the%20game%20%2B%20more"), opened.npos) << opened;
    EXPECT_EQ(opened.find('+'), opened.npos);
    EXPECT_NE(opened.find("Locale%3Den%0A"), opened.npos);
    EXPECT_NE(opened.find("PlatformId%3D_iid_"), opened.npos) << "without an account the installation is named";
    player->Settings->SetMobileId("somebody");
    GameFeedback::Open("");
    EXPECT_NE(opened.find("PlatformId%3Dsomebody%0A"), opened.npos);
    Outside::Set(nullptr);
}

// --- The phone's own account

class SlowAccount final : public HuaweiAccountManager {
public:
    explicit SlowAccount(bool isKnown) : _isKnown(isKnown) {}
    void SignIn(Listeners listeners) override {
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
        EXPECT_TRUE(answers.empty());
        Frames(2);
        EXPECT_EQ(answers, std::vector{isKnown});
        EXPECT_EQ(HuaweiSdk::IsSignedIn(), isKnown);
        EXPECT_EQ(TakeFaults().size(), isKnown ? 0u : 3u);
    }
}

// --- Messages of the device

class Noticeboard final : public Notifications {
public:
    explicit Noticeboard(std::vector<Notification>& pending) : _pending(pending) {}
    void RegisterChannel(const std::string&, const std::string&, EImportance) override {}
    void Schedule(const Notification& notification) override {
        if (notification.id == failingId) throw Base::Error("the device refuses");
        _pending.push_back(notification);
    }
    void CancelPending(int id) override {
        std::erase_if(_pending, [id](const Notification& each) { return each.id == id; });
    }
    void CancelDisplayed() override {}
    std::vector<std::string> TakeLog() override { return {}; }
    int failingId = 0;

private:
    std::vector<Notification>& _pending;
};

TEST_F(ServiceFrontsTest, WhoeverLeavesIsCalledBackUntilHeReturns) {
    Load(R"({"control":{"client":{"lives":{"max":5,"autoIncrementTime":1800}}},"notificationMobile":[
        {"id":1,"name":"lives.respawn","text":[{"uniqId":1001,"title":"Hearts","message":"All here"}]},
        {"id":2,"name":"offline.2d","text":[{"uniqId":1002}]},{"id":3,"name":"offline.7d","text":[{"uniqId":1003}]},
        {"id":4,"name":"offline.14d","text":[]}]})");
    StartPlayer();
    std::vector<Notifications::Notification> pending;
    auto board = std::make_unique<Noticeboard>(pending);
    Noticeboard& device = *board;
    Notifications::Set(std::move(board));
    {
        NotificationService service;
        const auto leave = [&] {
            service.RunNotificationsLines();
            std::vector<std::pair<int, int>> times;
            for (const auto& each : pending) times.emplace_back(each.id, each.timeToWait);
            return times;
        };
        constexpr int DAY = 86400;
        EXPECT_EQ(leave(), (std::vector<std::pair<int, int>>{{1002, 2 * DAY}, {1003, 7 * DAY}}));
        service.CancelNotificationsLines();
        EXPECT_TRUE(pending.empty());

        device.failingId = 1003; // what was scheduled before can be taken back all the same
        EXPECT_EQ(leave(), (std::vector<std::pair<int, int>>{{1002, 2 * DAY}}));
        service.CancelNotificationsLines();
        EXPECT_TRUE(pending.empty());
        EXPECT_EQ(TakeFaults().size(), 1u);

        player->Settings->SetNotificationsEnabled(false);
        EXPECT_TRUE(leave().empty());
    }
    Notifications::Set(nullptr);
}

} // namespace
} // namespace Quillmont::Game
