/*
 * Drives the admin's debug tools through a running home scene: the round menu, the panels it
 * opens, and what their buttons do to player, log, files and levels. The fixture first checks that
 * a plain player has no tools, then confirms an admin and runs a frame. From there a test opens
 * the menu, walks down by node names, fills in fields by their captions and presses buttons by
 * theirs, so a renamed caption breaks tests as surely as changed behaviour. Admin state is shared
 * by the whole process and is reset when the fixture goes. The colour test at the end needs no
 * game at all.
 */
#include "core/config/Testers.h"
#include "game/debug/DebugTools.h"
#include "game/debug/hud/ColorQM.h"
#include "game/debug/hud/HUDDelegate.h"
#include "game/debug/hud/HUDWidget.h"
#include "game/debug/widgets/ConsoleWidget.h"
#include "game/home/HomeFixture.h"
#include "game/match3/screen/LevelBot.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/player/economy/LiveController.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/shell/Skipper.h"
#include "platform/driver/ScreenView.h"
#include "platform/files/Files.h"
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// A player at home whom the server has confirmed to be an admin.
class ToolsTest : public HomeTest {
protected:
    // The absence of tools has to be checked before the confirmation, and the frame after it gives
    // the tools time to appear. The check is an EXPECT because googletest's ASSERT macros return
    // from the function, which a constructor cannot do with them.
    ToolsTest() {
        EXPECT_FALSE(HUDDelegate::TryGet()) << "players have no tools";
        Core::Testers::ConfirmAdmin();
        driver.Frame();
    }
    // Without this the next test in the same process would begin as an admin and fail at the first
    // check of the constructor.
    ~ToolsTest() override { Core::Testers::Reset(); }

    // A panel's object is named after its widget with "_hud" behind it. The result is null while
    // the panel is closed, and tests use that to see whether it has gone; the helpers below that
    // look inside a panel need it open.
    static SceneObject* Panel(const std::string& name) {
        return HUDDelegate::Get().WidgetsRoot().Owner().FindChild(name + "_hud");
    }
    /// As taps on the entries would, from the first level down.
    static void Open(std::initializer_list<const char*> way) {
        // No frame runs between two clicks, so a click has to show the next level at once for the
        // following name to be found. The click goes straight to the button and does not ask
        // whether a finger could reach it.
        for (const char* node : way) Node(node).Get<Button>().Click();
    }
    // Throws instead of returning null, so a wrong step on the way ends the test with the name of
    // the node that was not shown.
    static SceneObject& Node(const char* name) {
        SceneObject* node = HUDDelegate::Get().Root().Owner().FindDescendant(name);
        return node ? *node : throw Base::Error(std::string("the menu does not show ") + name);
    }
    // A real tap at the button's place on the screen. The same button closes an open menu, so the
    // result depends on the state before.
    void OpenMenu() {
        driver.Tap("OpenButton");
        driver.RunFor(0.2f);
    }
    // Replaces the text of the field but presses nothing; the cheat reads it when its button is
    // pressed.
    static void Write(const std::string& panel, const char* caption, const char* text) {
        Entry(panel, caption).SetText(text);
    }
    // A caption and its input are siblings: from the label the search goes up to the parent and
    // down to a child called "Entry". Labels without such a neighbour are passed over, and the
    // caption must match exactly.
    static TextInput& Entry(const std::string& panel, std::string_view caption) {
        for (Label* label : Panel(panel)->FindAllInChildren<Label>()) {
            SceneObject* entry = label->GetTransform().Parent()->Owner().FindChild("Entry");
            if (entry && label->Text() == caption) return entry->Get<TextInput>();
        }
        throw Base::Error("no such field");
    }
    // Climbs from the label with this caption to the button around it. A matching label outside of
    // a button is skipped, and the first that has one wins. The method returns right after the
    // click, since that may take away the panel whose labels the loop walks over.
    static void Press(const std::string& panel, std::string_view caption) {
        for (Label* label : Panel(panel)->FindAllInChildren<Label>())
            if (Button* button = label->Text() == caption ? label->Owner().FindInParents<Button>() : nullptr)
                return button->Click();
        throw Base::Error("no button " + std::string(caption));
    }
    // Joins the texts of all labels in the panel, one to a line, so that a test can search for a
    // part without knowing which label holds it.
    static std::string Words(const std::string& panel) {
        std::string words;
        for (const Label* label : Panel(panel)->FindAllInChildren<Label>()) words += label->Text() + "\n";
        return words;
    }
};

// Walks two levels down and climbs back by the root node, whose title tells the level. Afterwards
// it counts the taps that a stricter open condition asks for.
TEST_F(ToolsTest, TheMenuLeadsDownAndBack) {
    ASSERT_TRUE(IsHome());
    OpenMenu();
    HUDDelegate& hud = HUDDelegate::Get();
    EXPECT_TRUE(hud.IsPresented());
    const auto title = [] { return Node("RootNode").FindChild("Text")->Get<Label>().Text(); };
    EXPECT_EQ(title(), "Root");
    Open({"HacksNode", "BattlePassNode"});
    EXPECT_EQ(title(), "Passes");
    // From "Passes" one click leads to "HacksNode". Of the two that follow, the title must end at
    // "Root", and the menu must still be open, or the tap further down would open it rather than
    // close it.
    hud.RootNodeClick();
    EXPECT_EQ(title(), "HacksNode");
    hud.RootNodeClick();
    hud.RootNodeClick();
    EXPECT_EQ(title(), "Root");
    // With these arguments the entry lies at (3, 0), a full radius to the right of the centre. The
    // tolerance is for float rounding.
    const Vec2 place = HUDDelegate::CalculateRadiusPos(1, 4, {}, 3, 2).XY();
    EXPECT_NEAR(place.x, 3, 1e-5f);
    EXPECT_NEAR(place.y, 0, 1e-5f);

    OpenMenu(); // any click closes it
    EXPECT_FALSE(hud.IsPresented());
    hud.SetOpenCondition(3);
    // With a condition of 3 the first two taps do nothing and the third opens. The fourth closes
    // and does not count towards the next opening, so it again takes three: the fifth and sixth do
    // nothing, the seventh opens.
    for (const bool isOpen : {false, false, true, false, false, false, true}) {
        OpenMenu();
        EXPECT_EQ(hud.IsPresented(), isOpen);
    }
}

/// All that the tree names exists, comes and goes, at home and in a level, and leaves nothing behind.
TEST_F(ToolsTest, EveryPanelOpensAndCloses) {
    ASSERT_TRUE(IsHome());
    // A std::function, because a lambda held by auto could not call itself by name. Inner rows
    // come before their parent, and a row without a widget is just a branch. A failed ASSERT in
    // here leaves this one call, not the whole test.
    const std::function<void(const std::vector<NodeRow>&)> openAll = [&](const std::vector<NodeRow>& rows) {
        for (const NodeRow& row : rows) {
            openAll(row.includeNodes);
            if (row.widget.empty()) continue;
            HUDNode node(row);
            node.OnToggle(true);
            driver.RunFor(0.2f);
            SceneObject* panel = Panel(std::string(row.widget));
            ASSERT_TRUE(panel) << row.widget;
            panel->FindChild("Head/Close")->Get<Button>().Click();
            // The panel may still be found right after the click; it has to be gone one frame
            // later.
            driver.Frame();
            EXPECT_FALSE(Panel(std::string(row.widget))) << row.widget;
        }
    };
    // The first walk is not measured: what is made once at a first opening and then kept would
    // look like a leak. Only the second walk is compared.
    openAll(NodeTree());
    const Leftovers before = Leftovers::Count();
    openAll(NodeTree());
    // What the game itself still waited for may have come meanwhile, so fewer are fine.
    EXPECT_LE(Leftovers::Count().objects, before.objects);
    EXPECT_LE(Leftovers::Count().listeners, before.listeners);
}

TEST_F(ToolsTest, APanelCanBeClosedWhenTheScreenHasTurned) {
    ASSERT_TRUE(IsHome());
    driver.SetScreen({1080, 2340});
    driver.RunFor(0.2f);
    OpenMenu();
    Open({"PlayerDataNode", "LivesNode"});
    // The panel was laid out for a tall screen and must follow to a wide one. It is closed by a
    // tap at the place where its button is now, since a direct click would succeed even with the
    // button off the screen.
    driver.SetScreen({2340, 1080});
    driver.RunFor(0.2f);
    driver.Tap(ScreenView::RectOf(*Panel("LivesWidget")->FindChild("Head/Close")).Center());
    driver.RunFor(0.2f);
    EXPECT_FALSE(Panel("LivesWidget"));
}

TEST_F(ToolsTest, CheatsDoWhatIsWritten) {
    ASSERT_TRUE(IsHome());
    OpenMenu();
    const int lives = Player::Get().Lives->Count();
    // The amount is typed as a player would and taken from the count read before. A cheat that
    // worked closes its panel and the menu too, which is why the menu is opened anew below.
    Open({"PlayerDataNode", "LivesNode"});
    Write("LivesWidget", "Lives", "2");
    Press("LivesWidget", "Subtract");
    driver.Frame();
    EXPECT_EQ(Player::Get().Lives->Count(), lives - 2);
    EXPECT_FALSE(Panel("LivesWidget"));
    EXPECT_FALSE(HUDDelegate::Get().IsPresented());

    OpenMenu();
    Open({"TimeHackNode"});
    Write("TimeHackWidget", "Hours", "1");
    Write("TimeHackWidget", "Minutes", "much");
    // The hour is added before the minutes are read, so 3600 seconds stay although the press
    // throws. Hours are then set to 0, or that hour would be added twice; 30 minutes bring 1800
    // more, 5400 in all, which the panel shows as 90m.
    EXPECT_THROW(Press("TimeHackWidget", "Add"), Base::Error); // what came before it stays
    Write("TimeHackWidget", "Hours", "0");
    Write("TimeHackWidget", "Minutes", "30");
    Press("TimeHackWidget", "Add");
    driver.Frame();
    EXPECT_EQ(Player::Get().GetData().timeHack, 5400);
    Open({"TimeHackNode"});
    EXPECT_NE(Words("TimeHackWidget").find("TimeHack = 90m"), std::string::npos);
}

TEST_F(ToolsTest, TheConsoleKeepsTheNewest) {
    ASSERT_TRUE(IsHome());
    OpenMenu();
    Open({"ConsoleNode"});
    const auto& console = dynamic_cast<ConsoleWidget&>(Panel("ConsoleWidget")->Get<HUDPanel>().Widget());
    const std::size_t before = console.ItemCount();
    const int objects = Leftovers::Count().objects;
    // Opening the console may already have brought lines, so the loop starts at their number and
    // fills it exactly to the limit. Nothing is cleared yet.
    for (std::size_t i = before; i < ConsoleWidget::AUTO_CLEAR_LIMIT; ++i) Base::Log::Info("line " + std::to_string(i));
    EXPECT_EQ(console.ItemCount(), ConsoleWidget::AUTO_CLEAR_LIMIT);
    EXPECT_EQ(Leftovers::Count().objects, objects) << "whoever logs must not wait for lines";
    // One line above the limit makes the console drop all but the newest KEPT items before it adds
    // this one, hence KEPT + 1.
    Base::Log::Warning("the last one");
    EXPECT_EQ(console.ItemCount(), ConsoleWidget::KEPT + 1);
    driver.RunFor(0.3f);
    // Lines become scene objects when frames run, and far fewer of them than there are items:
    // under 100 new objects for the whole list, with the newest line among them.
    EXPECT_LT(Leftovers::Count().objects, objects + 100);
    EXPECT_NE(Words("ConsoleWidget").find("the last one"), std::string::npos);
}

TEST_F(ToolsTest, AListenerHearsTheLog) {
    ASSERT_TRUE(IsHome());
    // A UDP socket on the loopback address stands in for the remote listener. Its port is left at
    // 0, so the system picks a free one and getsockname tells which; parallel runs do not get in
    // each other's way.
    const int listener = ::socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    ASSERT_EQ(::bind(listener, reinterpret_cast<sockaddr*>(&address), length), 0);
    ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
    // Takes one waiting datagram without blocking, so an empty string means that nothing has
    // arrived.
    const auto hear = [listener] {
        char text[2048];
        const auto size = ::recv(listener, text, sizeof text, MSG_DONTWAIT);
        return size > 0 ? std::string(text, static_cast<std::size_t>(size)) : std::string();
    };

    OpenMenu();
    Open({"RemoteDebugNode"}); // it was there when the tools came, and has gone: this switches its entry off
    Open({"RemoteDebugNode"});
    Write("RemoteDebugWidget", "Listener", "127.0.0.1");
    // The port is held in network byte order and must be turned round before it is written as a
    // decimal number.
    Write("RemoteDebugWidget", "Port", std::to_string(ntohs(address.sin_port)).c_str());
    Press("RemoteDebugWidget", "Connect");
    Base::Log::Warning("x");
    EXPECT_EQ(hear(), R"(<font color="#FFA500">x</font><br>)");
    // Plain lines are green and warnings orange. The token's value is replaced up to the next "&",
    // and the parameter after it stays readable.
    Base::Log::Info("POST token=secret&a=1");
    EXPECT_EQ(hear(), R"(<font color="green">POST token=***&a=1</font><br>)");
    // A UDP datagram over IPv4 carries at most 65,507 bytes, so this line cannot be sent. If the
    // failure were logged, that message would go to the listener in turn and be heard here.
    Base::Log::Info(std::string(70'000, 'x')); // no datagram is so large, and nobody may hear of that by the log
    EXPECT_EQ(hear(), "");
    ::close(listener);
}

TEST_F(ToolsTest, TheKeyEndSkipsForWhoMayUseThem) {
    ASSERT_TRUE(IsHome());
    int skipped = 0;
    const Base::Action<> skip = [&skipped] { ++skipped; };
    // The handler stays registered while the admin state changes, so the state alone decides
    // between 0 and 1. It holds a reference to the local counter and must be removed before the
    // test returns.
    Skipper::AddSkipHandler(skip, Skipper::SkipHandlerTagType::SkipBtn);
    Core::Testers::Reset();
    driver.PressKey(EKey::End);
    driver.RunFor(0.2f);
    EXPECT_EQ(skipped, 0) << "players wait, also in driven games";
    Core::Testers::ConfirmAdmin();
    driver.PressKey(EKey::End);
    driver.RunFor(0.2f);
    EXPECT_EQ(skipped, 1);
    Skipper::RemoveSkipHandler(skip, Skipper::SkipHandlerTagType::SkipBtn);
}

TEST_F(ToolsTest, APanelThatGoesAtOnceDoesNothingMore) {
    ASSERT_TRUE(IsHome());
    // No frame runs between the calls, so the panel that comes with the tools goes before it has
    // lived through one. The wait at the end gives anything it had still planned a chance to run
    // and fail.
    for (int i = 0; i < 2; ++i) { // the first panel of all comes with the tools
        DebugTools::End();
        DebugTools::Begin();
    }
    DebugTools::End();
    driver.RunFor(0.2f);
    EXPECT_FALSE(HUDDelegate::TryGet());
}

/// What is broken in the data folder goes, whatever it is; the folder stays.
TEST_F(ToolsTest, AnEmergencyResetDeletesWhatTheGameKeeps) {
    ASSERT_TRUE(IsHome());
    // The planted file lies two folders deep, so the reset has to delete whole trees. The empty
    // list at the end also covers the game's own files.
    const std::string broken = Files::DataFolder() + "/Library/broken/bundle";
    Files::Write(broken, "x");
    OpenMenu();
    Open({"HacksNode", "LibraryNode"});
    Press("LibraryWidget", "Emergency reset");
    EXPECT_EQ(Files::List(Files::DataFolder()), std::vector<std::string>());
}

TEST_F(ToolsTest, AReplayEndsLikeTheLevelThatItWasCopiedFrom) {
    const auto isPlayed = [] {
        return M3::RoundInteractions::TryGet() && M3::RoundInteractions::Get().M3RoundInteractionsAllowed();
    };
    // The texts of all tiles in board order, joined into one string that serves to compare two
    // positions.
    const auto board = [] {
        std::string text;
        for (const auto* tile : M3::Match3Screen::Get().Round().Api().BoardTiles()) text += tile->Text();
        return text;
    };
    ASSERT_TRUE(IsHome());
    driver.Tap("PlayButton");
    ASSERT_TRUE(Comes([] { return Driver::CanBeTouched("StartLevel"); }));
    driver.Tap("StartLevel");
    ASSERT_TRUE(Comes(isPlayed));
    {
        // The bot plays with a fixed seed and lives for this block only. The five seconds after it
        // let the board come to rest before its final position is noted.
        M3::LevelBot bot(5);
        driver.RunFor(4); // not long enough to win
    }
    driver.RunFor(5);
    const std::string end = board();
    OpenMenu();
    Open({"Match3Node", "LogReplayNode"});
    Press("ReplayWidget", "Get");
    Press("ReplayWidget", "Copy");
    EXPECT_NE(Words("ReplayWidget").find("Скопировано"), std::string::npos);
    // Inside a level the replay is refused with a message. The panel stays open through the switch
    // of screens below, where the same button works.
    Press("ReplayWidget", "Play");
    EXPECT_NE(Words("ReplayWidget").find("главных"), std::string::npos) << "a replay begins at home";

    Player::Get().AbortLevel();
    ScreenManager::Get().SwitchOutFromMatch3Screen();
    ASSERT_TRUE(IsHome());
    Press("ReplayWidget", "Check");
    EXPECT_NE(Words("ReplayWidget").find("lvl:1, lib:1"), std::string::npos) << Words("ReplayWidget");
    Press("ReplayWidget", "Play");
    ASSERT_TRUE(Comes([] { return Driver::CanBeTouched("StartLevel"); }));
    driver.Tap("StartLevel");
    // The screen may not exist yet and its round may not be loaded, so both are asked before the
    // round is touched.
    ASSERT_TRUE(Comes([] {
        const auto* level = M3::Match3Screen::TryGet();
        return level && level->IsLoaded() && M3::Match3Screen::Get().Round().IsReplayPlaybackMode();
    }));
    // The replay need not stop where the copied level did, so the board is compared again and
    // again until it matches, for at most 40 seconds.
    EXPECT_TRUE(driver.RunUntil([&] { return board() == end; }, 40));
}

TEST(ColorQM, ReadsWhatItWrites) {
    // Half of 255 is 127.5 and rounds up to 128, which is 80 in hex. Full opacity is not written.
    EXPECT_EQ(ColorQM::ToHex({1, 0.5f, 0, 1}), "#FF8000");
    ColorQM::Color32 color{};
    // The "#" and the case of letters do not matter. Three or four digits are doubled, so F
    // becomes FF and the fourth, 8, an alpha of 0x88; without alpha it is 255. Of seven digits the
    // first three are read as the short form and the rest is ignored.
    const std::pair<const char*, ColorQM::Color32> texts[] = {{"#FFF", {255, 255, 255, 255}},
                                                              {"12345678", {0x12, 0x34, 0x56, 0x78}},
                                                              {"#f008", {255, 0, 0, 0x88}},
                                                              {"1234567", {0x11, 0x22, 0x33, 255}}};
    for (const auto& [text, expected] : texts) {
        EXPECT_TRUE(ColorQM::HexToColor(text, color)) << text;
        EXPECT_EQ(color, expected) << text;
    }
    // Refused are 0, 2, 5 and 9 digits and a letter that is not hex. The colour is cleared as
    // well: the last good text left 0x11, 0x22, 0x33 in it, and the first bad one must wipe that.
    for (const char* text : {"", "#12", "12345", "12G", "123456789"}) {
        EXPECT_FALSE(ColorQM::HexToColor(text, color)) << text;
        EXPECT_EQ(color, ColorQM::Color32{}) << text;
    }
}

} // namespace
} // namespace Quillmont::Game
