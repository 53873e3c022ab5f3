/*
 * Plays dialogues on a StoryStage and checks how they end, in which order they are called back and
 * what is seen meanwhile. Dialogues go in through ShowDialogue, taps come from the stage's driver
 * or straight from the curtain's OnNext, and results are read from the callbacks and from the
 * objects under the dialog layer. The StoryStage has to be built first, since it loads the library
 * and creates the layers that the tests look into.
 */
#include "game/meta/StoryStage.h"
#include "game/meta/story/dialogues/DialogueMessage.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

/// Nobody is on the screen who was lent to a dialogue.
int PeopleOnStage() {
    // A slot that is not found adds nothing, so the sum is also 0 when no dialogue has built its
    // places.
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
        // The upper bound is exclusive, so this draws 0, 1 or 2 and plays about one dialogue in
        // three. The taps draw from the same generator, so a change in how many draws they make
        // also changes which dialogues are played.
        if (stage.random.Range(0, 3) != 0) continue;
        SCOPED_TRACE(dialogue.name);
        int ends = 0;
        stage.dialogues->ShowDialogue(
            &dialogue, true, [&ends] { ++ends; }, true);
        // TapUntil gives up after 400 actions, so a dialogue that hangs fails here instead of
        // blocking the run.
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
    // No library item is meant here: the made-up type checks that a dialogue nobody can show still
    // calls back and lets the queue go on.
    unknown.id = 9999;
    unknown.type = "opera";
    const auto items = DialogLibrary::Get().EnumerateItems();
    // The result is dereferenced without a comparison with the end, so 101 and 102 must exist in
    // the library.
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
    // Before any time passes, only two have called back: the second request for 101, which is
    // already waiting or showing, and the null dialogue. The other three wait for their turn.
    EXPECT_EQ(heard, "again nothing ");
    ASSERT_TRUE(stage.TapUntil([&stage] { return !stage.dialogues->HasActiveDialogue(); }));
    // The queued ones follow in the order they were asked for, and "all " comes once, after the
    // last of them.
    EXPECT_EQ(heard, "again nothing common bubble unknown all ");
}

/// Also when the people were not there yet as the dialogue began.
TEST(DialogueTests, WhoeverSpeaksFirstShowsWhatTheyFeel) {
    for (const std::size_t speaker : {0, 1}) {
        StoryStage stage(5);
        const auto items = DialogLibrary::Get().EnumerateItems();
        DialogLibItem talk = *std::ranges::find(items, DialogLibItem::DIALOGUE_TYPE_COMMON, &DialogLibItem::type);
        // A copy, because the next line replaces the list it is taken from.
        const DialogLibItem::Members member = talk.members.at(speaker);
        talk.members = {member};
        // The only member also speaks the only phrase, so the emotion has to reach a figure that
        // is still being brought in when the phrase begins.
        talk.phrases = {{.text = {"Hello"}, .npc = member.npc, .emotion = "happy"}};
        stage.dialogues->ShowDialogue(&talk, true, nullptr, true);
        stage.Wait(3);
        const SceneObject& layer = AppContent::Get().Layers().dialog->Owner();
        const SceneObject* place = layer.FindDescendant(member.side == "leftFirst" ? "Left" : "Right");
        const auto* figure = place ? place->FindInChildren<Figure>(true) : nullptr;
        ASSERT_TRUE(figure);
        EXPECT_EQ(figure->Emotion(), "happy") << member.side;
    }
}

/// One bubble gives way to the other in its own time, and nobody has to wait for that.
TEST(DialogueTests, WhoeverTapsQuicklySeesTheRightBubbleAndTheEnd) {
    constexpr int HAZEL = 1, ROWAN = 2;
    StoryStage stage(2);
    DialogLibItem talk;
    talk.id = 9998;
    talk.type = DialogLibItem::DIALOGUE_TYPE_BUBBLE;
    talk.members = {{HAZEL, "leftFirst"}, {ROWAN, "rightFirst"}};
    // Four phrases with the speakers alternating, so each step from one phrase to the next has to
    // change the bubble.
    for (const int speaker : {HAZEL, ROWAN, HAZEL, ROWAN}) talk.phrases.push_back({{"Hello"}, speaker, "idle"});
    int ends = 0;
    stage.dialogues->ShowDialogue(
        &talk, true, [&ends] { ++ends; }, false);
    stage.Wait(2);
    const auto goOn = [&stage] {
        for (int tap = 0; tap < 2; ++tap) stage.curtain.OnNext.Raise(); // the first ends the change of the text
    };
    const auto isSeen = [](const char* bubble) {
        return AppContent::Get().Layers().dialog->Owner().FindDescendant(bubble)->IsActive();
    };
    // After two seconds the first phrase stands, so this goes on to phrase two. The two taps of
    // goOn then finish its text and go on to phrase three, which is HAZEL's again: "Own" must be
    // seen and "Other" gone.
    stage.curtain.OnNext.Raise();
    goOn();
    stage.Wait(1);
    EXPECT_TRUE(isSeen("Own"));
    EXPECT_FALSE(isSeen("Other"));
    // The same three steps once more: on to phrase four, its text finished, and then the end.
    stage.curtain.OnNext.Raise();
    goOn();
    stage.Wait(2);
    EXPECT_EQ(ends, 1);
}

/// The second answer is chosen, and whoever replies has heard it.
TEST(DialogueTests, AnswersFollowTheChoice) {
    StoryStage stage(3);
    const auto items = DialogLibrary::Get().EnumerateItems();
    const DialogLibItem& chat = *std::ranges::find(items, "c2-beds-before", &DialogLibItem::name);
    // Both the tap on the second option and the comparisons below use index 1.
    ASSERT_GT(chat.phrases[0].text.size(), 1u);
    stage.dialogues->ShowDialogue(&chat, true, nullptr, true);
    const SceneObject& layer = AppContent::Get().Layers().dialog->Owner();
    // Searched anew at each call, because the options appear only after the dialogue has begun.
    const auto answers = [&layer] { return layer.FindAllInChildren<DialogueOption>(); };
    stage.Wait(3);
    ASSERT_EQ(answers().size(), chat.phrases[0].text.size());
    const UiRect& second = answers()[1]->Owner().GetRect();
    stage.driver.Tap(AppContent::Get().Cameras().ui->WorldToScreen(second.Position()).XY());
    // Two messages are the chosen answer and the reply to it.
    ASSERT_TRUE(stage.driver.RunUntil([&] { return layer.FindAllInChildren<DialogueMessage>().size() >= 2; }));
    std::vector<std::string> said;
    for (const DialogueMessage* message : layer.FindAllInChildren<DialogueMessage>())
        said.push_back(message->Owner().FindDescendant("Text")->Get<Label>().Text());
    EXPECT_EQ(said[0], chat.phrases[0].text[1]);
    // The reply holds its variants in the order of the answers, so the second answer calls for
    // text 1 here too.
    EXPECT_EQ(said[1], chat.phrases[1].text[1]);
}

} // namespace
} // namespace Quillmont::Game
