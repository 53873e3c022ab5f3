/*
 * Presses its way through the settings, language, sign-in, nickname, version and tracking windows,
 * and checks the player's data and the answers that the callbacks get. The fixture sets a local
 * connection, adds a sign-in reward and languages to the library, and starts in English. Time must
 * run between opening, pressing and looking, because windows need frames to come and go. Two tests
 * press more often than needed, to show that an answer or a reward still comes once.
 */
#include "core/util/InternetChecker.h"
#include "game/app/assets/GameAssetsController.h"
#include "game/app/assets/LanguageWindow.h"
#include "game/player/SettingsController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/player/sync/SyncGame.h"
#include "game/services/consent/ATTracking.h"
#include "game/services/server/GameResponses.h"
#include "game/services/social/SocialLoginHelper.h"
#include "game/shell/windows/AccountWindows.h"
#include "game/ui/HudFixture.h"
#include "game/ui/account/SettingsWindows.h"
#include "game/ui/account/VersionWindows.h"
#include "platform/net/Reachability.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using Base::Bind;

class AccountTest : public HudTest {
protected:
    AccountTest() {
        Core::InternetChecker::SetDebugInternetIsOn(true);
        Reachability::SetForced(EReachability::Local);
        std::string text = SMALL_STORY;
        // The story must hold this key in exactly this spelling; the new entries go right behind
        // its brace.
        const std::string client = R"("client":{)";
        // "en" is listed twice here, and the language window must still make just two buttons.
        text.insert(text.find(client) + client.size(),
                    R"("fbReward":[{"id":1,"data":{"currency":[{"currencyID":2,"count":20}]}}],
                       "languages":[{"key":"en","value":"English"},{"key":"ru","value":"Русский"},
                                    {"key":"en","value":"Once more"}],)");
        libraries.Load(text);
        player->Settings->SetLocale("en");
    }
    // Both settings are shared by the whole process, and a test may have left the internet off.
    ~AccountTest() override {
        Core::InternetChecker::SetDebugInternetIsOn(true);
        Reachability::SetForced(std::nullopt);
    }
    /// Of the window on top.
    void TapIn(Ui::Window* window, std::string_view name) {
        // A missing name ends only this helper; the test that called it goes on with the failure
        // noted.
        SceneObject* object = window->Owner().FindDescendant(name);
        ASSERT_TRUE(object) << name;
        Tap(*object);
    }
    static bool IsOpen(const Ui::Window* window) { return window->State() == Ui::BaseWindow::WindowState::Open; }
};

TEST_F(AccountTest, SettingsChangeAtOnceAndStandBackForTheWindowsTheyOpen) {
    Ui::Window* settings = OpenMainSettingsWindow(true);
    Run(1);
    for (const bool isOn : {false, true}) {
        TapIn(settings, "Sound");
        EXPECT_EQ(player->Settings->IsSoundsEnabled(), isOn);
    }
    TapIn(settings, "Music");
    EXPECT_FALSE(player->Settings->IsMusicEnabled());

    // Settings stay open under the advanced window with their content at alpha 0, and come back to
    // 1 when it closes.
    const CanvasGroup& content = settings->Owner().FindChild("Content")->Get<CanvasGroup>();
    TapIn(settings, "Advanced");
    Run(1);
    EXPECT_EQ(content.alpha, 0);
    Ui::Window* more = windows->WindowsLayer().Owner().FindInChildren<AdvancedSettingsWindow>(true);
    ASSERT_TRUE(more);
    TapIn(more, "Toggle");
    EXPECT_FALSE(player->Settings->IsNotificationsEnabled());
    PressBack();
    Run(1);
    EXPECT_EQ(content.alpha, 1);
    EXPECT_TRUE(IsOpen(settings));

    TapIn(settings, "Advanced"); // both go at the same time
    Run(1);
    windows->CloseAllWindows(false);
    Run(1);
    EXPECT_FALSE(windows->HasOpenedWindows());
}

// Three taps, and only the last counts: the first is on the current language, the second is made
// offline and brings up a window of its own, and the third is made online. The locale changes
// within that tap, while the window needs time to close.
TEST_F(AccountTest, AnotherLanguageIsChosenOnceAndOnlyOnline) {
    auto* window = OpenLanguageSettingsWindow(true);
    Run(1);
    const auto buttons = window->Owner().FindAllInChildren<LanguageButton>(true);
    ASSERT_EQ(buttons.size(), 2u);
    Tap(buttons[0]->Owner()); // it is spoken already
    Core::InternetChecker::SetDebugInternetIsOn(false);
    Tap(buttons[1]->Owner());
    Run(1);
    EXPECT_EQ(player->Settings->Locale(), "en");
    PressBack(); // what tells that there is no connection
    Run(1);
    Core::InternetChecker::SetDebugInternetIsOn(true);
    Tap(buttons[1]->Owner());
    EXPECT_EQ(player->Settings->Locale(), "ru");
    Run(1);
    EXPECT_FALSE(windows->HasOpenedWindows());
}

TEST_F(AccountTest, LettersOfAnotherScriptGoWithTheirLanguage) {
    const auto load = [](const char* name) {
        const std::string file = Files::Read("/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf");
        return std::make_shared<Font>(name, std::vector<std::uint8_t>(file.begin(), file.end()));
    };
    GameAssetsController assets;
    const auto sign = load("CurrencySign"), letters = load("jp");
    assets.MyriadProFont = load("myriad");
    assets.PoetsenOneFont = load("poetsen");
    for (const auto& font : {assets.MyriadProFont, assets.PoetsenOneFont}) font->SetFallbacks({sign, letters});
    auto* window = OpenLanguageSettingsWindow(true);
    Run(1);
    Tap(window->Owner().FindAllInChildren<LanguageButton>(true)[1]->Owner());
    // Shared pointers compare by address, so what must be left is the very same sign font.
    for (const auto& font : {assets.MyriadProFont, assets.PoetsenOneFont})
        EXPECT_EQ(font->Fallbacks(), std::vector{sign});
}

// The second opening still answers its caller but pays nothing, so the money stays at 20. Three
// calls to Close in a row give one answer.
TEST_F(AccountTest, TheFirstSignInIsRewardedOnce) {
    for (int opening = 0; opening < 2; ++opening) {
        int answers = 0;
        Ui::Window* window =
            OpenSocialLoginRewardWindow(ESocialService::Facebook, true, Bind(this, [&] { ++answers; }), true);
        Run(1);
        for (int tap = 0; tap < 3; ++tap) window->Close();
        Run(1);
        EXPECT_EQ(answers, 1);
        EXPECT_EQ(player->Money->GetHardCount(), 20);
        EXPECT_TRUE(player->GetData().fbRewardReceived);
    }
}

// Backing out still answers, once, with None, so the caller need not wait for ever.
TEST_F(AccountTest, WhoClosesTheSignInHasChosenNobody) {
    std::vector<ESocialService> answers;
    const auto note = Bind(this, [&](ESocialService service) { answers.push_back(service); });
    OpenSocialLoginWindow(note, true);
    Run(1);
    PressBack();
    Run(1);
    EXPECT_EQ(answers, std::vector{ESocialService::None});
}

// The untouched field is refused and the window stays; a single letter is enough.
TEST_F(AccountTest, ANameIsNeverEmpty) {
    Ui::Window* window = OpenAvatarNicknameWindow(nullptr, false);
    Run(1);
    auto& input = *window->Owner().FindInChildren<TextInput>(true);
    TapIn(window, "Ok");
    EXPECT_TRUE(IsOpen(window));
    input.SetText("M");
    TapIn(window, "Ok");
    Run(1);
    EXPECT_FALSE(windows->HasOpenedWindows());
    EXPECT_EQ(player->GetData().avatarData.nickname, "M");
}

/// One of two games goes for ever, so a tap is not enough.
TEST_F(AccountTest, AGameIsGivenUpWithAWord) {
    struct Case {
        std::vector<std::string> words; ///< of the server; none without a server
        const char *typed, *button;
        bool isLocal;
    };
    // Without words from the server "ok" is accepted. With them the case of letters does not
    // matter, also in Cyrillic: "да" matches "ДА". Left keeps the local game and gives true, Right
    // gives false.
    for (const auto& [words, typed, button, isLocal] :
         {Case{{}, "ok", "Left", true}, Case{{"ДА", "Yes"}, "да", "Right", false}}) {
        auto control = std::make_shared<InitControlData>();
        control->window.versionAlert.emplace().confirmationDictionary = words;
        auto server = std::make_shared<ResponseGame>();
        // In milliseconds, at midnight UTC; one less would be the day before.
        server->lastSyncStamp = 1'709'596'800'000; // 5 March 2024
        server->syncData.emplace();
        std::vector<bool> choices;
        int ends = 0;
        Ui::Window* games = OpenVersionControlWindow(
            words.empty() ? nullptr : control, std::make_shared<Save::PlayerData>(player->GetData()), server,
            Bind(this, [&](bool choice) { choices.push_back(choice); }), Bind(this, [&] { ++ends; }), true);
        Run(1);
        PressBack();
        Run(1);
        EXPECT_TRUE(IsOpen(games));
        EXPECT_TRUE(
            games->Owner().FindDescendant("Right")->FindChild("Date")->Get<Label>().Text().ends_with("05.03.2024"));
        const auto ask = [&] {
            Tap(*games->Owner().FindDescendant(button)->FindChild("Select"));
            Run(1);
            return windows->WindowsLayer().Owner().FindInChildren<VersionAlertWindow>(true);
        };
        // An empty field and a wrong word both leave the alert open, and Cancel leads back to the
        // two games with nothing chosen.
        VersionAlertWindow* alert = ask();
        TapIn(alert, "Confirm");
        alert->Owner().FindInChildren<TextInput>(true)->SetText("maybe");
        TapIn(alert, "Confirm");
        EXPECT_TRUE(IsOpen(alert));
        TapIn(alert, "Cancel");
        Run(1);
        EXPECT_TRUE(choices.empty() && IsOpen(games));

        alert = ask();
        alert->Owner().FindInChildren<TextInput>(true)->SetText(typed);
        TapIn(alert, "Confirm");
        Run(1);
        EXPECT_EQ(choices, std::vector{isLocal});
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(windows->HasOpenedWindows());
    }
}

/// The system takes its time, and the player presses whatever there is.
TEST_F(AccountTest, ThereIsOnePresentForTheAnswerWhetherTheGameMayFollow) {
    // Keeps each callback instead of answering, so the test decides when the answer comes.
    struct SlowSystem final : ITrackingAuthorization {
        void RequestTrackingAuthorization(Base::Action<EAuthorizationStatus> onDone) override {
            asked.push_back(std::move(onDone));
        }
        std::vector<Base::Action<EAuthorizationStatus>> asked;
    };
    auto system = std::make_unique<SlowSystem>();
    // Taken before the move: the object stays where it is and only its owner changes, so the
    // reference holds until another system is set.
    const auto& asked = system->asked;
    ATTracking::Set(std::move(system));
    RewardLibItem present;
    present.drop = {DropItem::Money(CurrencyLibrary::HARD_ID, 30).ConvertToDropData()};
    const int before = player->Money->GetHardCount();
    int ends = 0;
    // The same present is passed for both arguments, so the gain of 30 does not depend on which
    // one is used.
    Ui::Window* window = OpenAskIDFAWindow(&present, &present, Bind(this, [&ends] { ++ends; }), true);
    Run(1);
    for (int press = 0; press < 3; ++press) window->OnCloseTriggered();
    // A copy is walked, since an answer could lead to another request and grow the vector during
    // the loop.
    for (const auto& answer : std::vector(asked)) answer(EAuthorizationStatus::Denied);
    for (int i = 0; i < 200 && ends == 0; ++i) {
        Run(0.2f);
        PressBack();
    }
    ATTracking::Set(nullptr);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(player->Money->GetHardCount() - before, 30);
}

} // namespace
} // namespace Quillmont::Game
