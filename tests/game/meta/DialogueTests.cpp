#include "game/meta/StoryStage.h"
#include "game/meta/story/dialogues/DialogueMessage.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// Nobody is on the screen who was lent to a dialogue.
int PeopleOnStage() {
    int count = 0;
    for (const char* slot : {"Left", "Right"})
        if (const SceneObject* place = AppContent::Get().Layers().dialog->Owner().FindDescendant(slot))
            count += place->GetTransform().ChildCount();
    return count;
}

/// Whatever players tap, skip and turn: every dialogue of the story ends once, and the next one can begin.
TEST(DialogueTests, EveryDialogueEndsOnce) {
    StoryStage stage(7);
    for (const DialogLibItem& dialogue : DialogLibrary::Get().EnumerateItems()) {
        if (stage.random.Range(0, 3) != 0) continue;
        SCOPED_TRACE(dialogue.name);
        int ends = 0;
        stage.dialogues->ShowDialogue(
            &dialogue, true, [&ends] { ++ends; }, true);
        ASSERT_TRUE(stage.TapUntil([&ends] { return ends > 0; }));
        stage.Wait(3); // a late skip
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(stage.dialogues->HasActiveDialogue());
        EXPECT_EQ(PeopleOnStage(), 0);
    }
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

TEST(DialogueTests, OneAfterAnotherInTheOrderOfAsking) {
    StoryStage stage(1);
    std::string heard;
    DialogLibItem unknown;
    unknown.id = 9999;
    unknown.type = "opera";
    const auto items = DialogLibrary::Get().EnumerateItems();
    const auto find = [&items](int id) { return &*std::ranges::find(items, id, &DialogLibItem::id); };
    const auto show = [&](const DialogLibItem* dialogue, const char* name) {
        stage.dialogues->ShowDialogue(
            dialogue, true, [&heard, name] { heard += name; }, false);
    };
    stage.dialogues->OnDialoguesComplete.Add([&heard] { heard += "all "; });
    show(find(101), "common ");
    show(find(102), "bubble ");
    show(&unknown, "unknown ");
    show(find(101), "again ");
    show(nullptr, "nothing ");
    EXPECT_EQ(heard, "again nothing ");
    ASSERT_TRUE(stage.TapUntil([&stage] { return !stage.dialogues->HasActiveDialogue(); }));
    EXPECT_EQ(heard, "again nothing common bubble unknown all ");
}

/// The second answer is chosen, and whoever replies has heard it.
TEST(DialogueTests, AnswersFollowTheChoice) {
    StoryStage stage(3);
    const auto items = DialogLibrary::Get().EnumerateItems();
    const DialogLibItem& chat = *std::ranges::find(items, "c2-beds-before", &DialogLibItem::name);
    ASSERT_GT(chat.phrases[0].text.size(), 1u);
    stage.dialogues->ShowDialogue(&chat, true, nullptr, true);
    const SceneObject& layer = AppContent::Get().Layers().dialog->Owner();
    const auto answers = [&layer] { return layer.FindAllInChildren<DialogueOption>(); };
    stage.Wait(3);
    ASSERT_EQ(answers().size(), chat.phrases[0].text.size());
    const UiRect& second = answers()[1]->Owner().GetRect();
    stage.driver.Tap(AppContent::Get().Cameras().ui->WorldToScreen(second.Position()).XY());
    ASSERT_TRUE(stage.driver.RunUntil([&] { return layer.FindAllInChildren<DialogueMessage>().size() >= 2; }));
    std::vector<std::string> said;
    for (const DialogueMessage* message : layer.FindAllInChildren<DialogueMessage>())
        said.push_back(message->Owner().FindDescendant("Text")->Get<Label>().Text());
    EXPECT_EQ(said[0], chat.phrases[0].text[1]);
    EXPECT_EQ(said[1], chat.phrases[1].text[1]);
}

} // namespace
} // namespace Quillmont::Game
