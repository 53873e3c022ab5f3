#include "core/config/Testers.h"
#include "game/debug/TestMachine.h"
#include "game/home/HomeFixture.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/quests/QuestController.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

class ToolsStory : public HomeTest {
protected:
    ToolsStory() { driver.SetStep(0.05f); }
    static QuestController& Story() { return *Player::Get().Quests; }
    std::string Where() const {
        std::string text = "the machine rests in state " + std::to_string(static_cast<int>(machine->State())) + ":";
        for (const auto& quest : Story().CurrentQuests())
            text += Base::Format(" quest {0} in state {1}", quest.id, static_cast<int>(quest.state));
        return text;
    }
    std::shared_ptr<TestMachine> machine = std::make_shared<TestMachine>();
};

/// From the first quest to the last one that is out, by nothing but the game's own calls; half of it on a wide screen.
TEST_F(ToolsStory, TheMachineWalksTheWholeStory) {
    ASSERT_TRUE(IsHome());
    for (const int currency : {1, 2}) Player::Get().Money->ChangeMoneyDatas(currency, 90'000);
    ITestMachine::Set(machine);
    machine->Activate();
    machine->OpenWindowQuest();
    constexpr int LONGEST = 600; // seconds of a quest
    double last = driver.Now();
    for (int completed = 0; machine->State() != StateContext::StopTransition;) {
        Workers::Finish();
        driver.RunFor(0.5f);
        const int now = Story().CompletedQuestsCount();
        if (now == completed) {
            ASSERT_LT(driver.Now() - last, LONGEST) << Where();
            continue;
        }
        completed = now;
        last = driver.Now();
        if (completed == 6) driver.SetScreen({1920, 1080});
    }
    ITestMachine::Set(nullptr);
    EXPECT_TRUE(Story().CurrentQuests().empty()) << Where();
    expectedFaults = 1; // it says that no quest is left
}

/// All that earlier quests give is there, and the story goes on from the wanted one.
TEST_F(ToolsStory, AJumpLeadsToAnyQuest) {
    ASSERT_TRUE(IsHome());
    const auto chapters = Story().Chapters();
    const QuestLibItem& quest = *chapters[1]->GetQuests()[2];
    Story().FillCompletedQuestList(quest);
    QuestsCutscenesController::SetQuest(quest.id);
    driver.RunFor(1);
    ASSERT_TRUE(Comes([] { return Scenes::FindObject("HackHider"); }));
    ASSERT_TRUE(Comes([] { return !Scenes::FindObject("HackHider"); }));
    ASSERT_TRUE(IsHome());
    EXPECT_TRUE(Story().FindQuest(quest.id));
    EXPECT_EQ(LocationScreen::Get().CurrentLocationId(), chapters[1]->location);
    for (const QuestLibItem* earlier : chapters[0]->GetQuests()) {
        EXPECT_TRUE(Story().IsQuestComplete(earlier->id)) << earlier->id;
        const DecorLibItem* decor = earlier->DecorItem();
        EXPECT_TRUE(!decor || Player::Get().Decor->HasAnySkin(decor->scenePath)) << earlier->id;
    }
}

} // namespace
} // namespace Quillmont::Game
