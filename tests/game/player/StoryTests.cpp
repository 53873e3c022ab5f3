/*
 * Plays a small story and checks quests, chapter prizes, clothes, decor and the daily bonus, also
 * when the library changes between two starts. The fixture loads the story, sets a Stage and
 * starts the player. The Stage and the quest listeners add their words to one shared text, so a
 * test can compare the whole order of events at once. Complete empties that text and returns what
 * a single quest has caused, while RestartWith puts another library under the same save.
 */
#include "base/Text.h"
#include "game/player/PlayerFixture.h"
#include "game/player/economy/DailyBonusController.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/NpcController.h"
#include "game/player/quests/IQuestGame.h"
#include "game/player/quests/QuestController.h"

using namespace Quillmont;
using namespace Quillmont::Game;
using QuestState = QuestController::QuestState;

namespace {

/// Two chapters: the first with a range of 1, then 2 and 3, and one of 4; the second with 5.
constexpr const char* STORY = R"({"control":{"client":{"lastChapter":2,"dailyBonusWindowBundle":1}},
    "bundle":[{"id":1,"title":"daily"}],
    "quest":[{"id":1,"decor":1},{"id":2,"decor":1,"makeup":[11,12]},{"id":3,"decor":1},{"id":4,"decor":1},{"id":5}],
    "questRange":[{"id":1,"type":"decorating","drop":1,"quests":[{"questId":1},{"questId":2,"requirements":[1]},
        {"questId":3,"requirements":[1,2]}]},{"id":2,"type":"makeup","quests":[{"questId":4}]},
        {"id":3,"type":"decorating","quests":[{"questId":5}]}],
    "questChapter":[{"id":20,"title":"B","quest":[3],"priority":2,"location":2},
        {"id":10,"title":"A","quest":[1,2],"priority":1,"location":1,"drop":1}],
    "questDrop":[{"id":1,"drop":[{"id":99},{"id":1,"data":{"currency":[{"currencyID":2,"count":5}]}}]}],
    "npc":[{"id":1,"scenePath":"Rooms/Hazel"}],
    "npcBodyPart":[{"id":1},{"id":2},{"id":3,"conflictsWith":[1,2]}],
    "npcSkins":[{"id":10,"npc":1,"npcBodyPart":1,"trashSkin":true},{"id":11,"npc":1,"npcBodyPart":1},
        {"id":12,"npc":1,"npcBodyPart":2},{"id":13,"npc":1,"npcBodyPart":3},
        {"id":14,"npc":1,"npcBodyPart":3,"defaultSkin":true},{"id":15,"npcBodyPart":2}],
    "decor":[{"id":1,"scenePath":"Rooms/Sofa"},{"id":2,"scenePath":"Rooms/Lamp"}],
    "decorSkins":[{"id":11,"decorId":1},{"id":12,"decorId":1},{"id":21,"decorId":2}],
    "daily":[{"id":3,"priority":1,"durationInDays":7,"days":[{},{}]},{"id":4,"priority":1,"durationInDays":7}]})";

} // namespace

// Holds the shared text and the helpers. The Stage is set before the start, so the player finds it
// from its first step, and the listeners are added after the start, because they need the player's
// quest controller.
class StoryTest : public PlayerTest {
protected:
    StoryTest() {
        Load(STORY);
        IQuestGame::Set(std::make_shared<Stage>(told));
        StartPlayer();
        Listen();
    }
    // The Stage refers to the text of this object, so it is taken away here, before the members
    // are destroyed.
    ~StoryTest() override { IQuestGame::Set(nullptr); }

    // Answers at once in both methods, so everything that follows a quest has happened before
    // AddCompletedQuest returns. A stage that answered later would leave Complete with a text that
    // breaks off.
    struct Stage final : IQuestGame {
        explicit Stage(std::string& told) : told(told) {}
        void ShowReward(const Drops&, const std::string& title, Base::Action<> onDone) const override {
            told += "prize" + title + " ";
            onDone();
        }
        void GoToCurrentLocation(Base::Action<> onDone) const override {
            // Reads the location at the moment of the call, so "go2" also proves that the player
            // has already been moved there.
            told += Base::Format("go{0} ", Player::Get().CurrentLocationId);
            onDone();
        }
        std::string& told;
    };

    // The listeners hang on the quest controller of the present player, and a new player needs
    // them again.
    void Listen() {
        QuestController& quests = *player->Quests;
        quests.OnQuestStateChanged.Add([this](int id, QuestState) { told += Base::Format("state{0} ", id); });
        quests.OnQuestComplete.Add([this](const auto& quest) { told += Base::Format("quest{0} ", quest.id); });
        quests.OnRangeComplete.Add(
            [this](const auto& range, const auto*) { told += Base::Format("range{0} ", range.id); });
        quests.OnChapterComplete.Add([this](const auto& chapter) { told += "chapter" + chapter.title + " "; });
        quests.OnChapterCompleteAfterSwithToScreen.Add([this](const auto&) { told += "there "; });
    }
    // Dispose writes what is waiting, and Kill leaves just that. The new player has no listeners,
    // so tests that come through here look at its state and not at the text.
    void RestartWith(const std::string& story) {
        player->Dispose();
        Kill();
        Load(story.c_str());
        StartPlayer();
    }
    std::string Complete(int questId) {
        // Emptied first, so that the result holds the events of this quest alone.
        told.clear();
        player->Quests->AddCompletedQuest(*QuestLibrary::Get().GetItem(questId));
        return told;
    }

    std::string told;
};

TEST_F(StoryTest, EverythingIsToldInItsOrder) {
    QuestController& quests = *player->Quests;
    EXPECT_EQ(quests.CurrentChapter()->title, "A");
    // Quest 2 requires quest 1, so it cannot be completed yet.
    EXPECT_THROW(Complete(2), Base::Error);
    EXPECT_EQ(Complete(1), "quest1 state2 ");
    EXPECT_EQ(quests.NewQuestsForReminder, std::vector{2});
    EXPECT_EQ(Complete(2), "quest2 state3 ");
    // Quest 3 ends the first range. Its prize is shown before quest 4 of the next range opens, and
    // the range is told last.
    EXPECT_EQ(Complete(3), "quest3 prize state4 range1 ");
    EXPECT_FALSE(quests.IsQuestGonnaCompleteChapter(*QuestLibrary::Get().GetItem(3)));
    EXPECT_EQ(quests.GetNextQuests(), std::vector{5});
    // With one quest left, the prize of the chapter can be had early. The call returns a step to
    // run, and the second try returns none, so no prize appears when quest 4 ends the chapter.
    quests.TryGiveChapterRewards()([] {});
    EXPECT_FALSE(quests.TryGiveChapterRewards());
    // The move to the new location lies between the end of chapter A and the opening of quest 5,
    // so that the quest opens where it is played. The finished range is told after all of it.
    EXPECT_EQ(Complete(4), "quest4 chapterA go2 there state5 range2 ");
    EXPECT_EQ(quests.CurrentChapter()->title, "B");
    Complete(5);
    EXPECT_TRUE(quests.CurrentQuests().empty());
    EXPECT_FALSE(quests.HasActiveQuestChapter());
    EXPECT_EQ(quests.CompletedChapters(), (std::vector{10, 20}));
    TakeFaults(); // an entry of an unknown type in the prize
}

TEST_F(StoryTest, AListenerThatFailsHoldsNothingUp) {
    // One of the listeners throws. It costs one fault, but the quest is counted and quest 2 opens,
    // as the next completion shows.
    player->Quests->OnQuestComplete.Add([](const auto&) { throw Base::Error("broken"); });
    Complete(1);
    EXPECT_EQ(TakeFaults().size(), 1u);
    EXPECT_EQ(player->Quests->LastCompletedQuestId(), 1);
    EXPECT_EQ(Complete(2), "quest2 state3 ");
    TakeFaults();
}

TEST_F(StoryTest, AJumpLeavesWhatAWalkLeaves) {
    // Completes the quests before the given one in turn. For 4 it plays 1, 2 and 3, and what it
    // returns is the measure for the jump.
    const auto walk = [this](int until) {
        for (int id = 1; id < until; ++id) Complete(id);
        return std::pair(player->Quests->CompletedChapters(), player->Quests->CurrentQuests());
    };
    for (int id = 5; id >= 1; --id) {
        // A jump to quest 1 empties the record, so each round walks from the very beginning.
        player->Quests->FillCompletedQuestList(*QuestLibrary::Get().GetItem(1));
        // Builds the controller anew from the record, in this order: forget the old state, read
        // the data, then work out the current chapter and quests.
        const auto reload = [this] {
            player->Quests->Clear();
            player->Quests->ReloadData(player->GetData());
            player->Quests->Init();
        };
        reload();
        const auto walked = walk(id);
        // Here the jump is seen through the record, after a reload. SetQuest below must give the
        // same quests without one.
        player->Quests->FillCompletedQuestList(*QuestLibrary::Get().GetItem(id));
        reload();
        EXPECT_EQ(std::pair(player->Quests->CompletedChapters(), player->Quests->CurrentQuests()), walked) << id;
        player->Quests->SetQuest(id);
        EXPECT_EQ(player->Quests->CurrentQuests(), walked.second) << id;
        // With the numbers in order, a jump to quest 4 has three quests behind it, and a jump to
        // quest 1 has none.
        EXPECT_EQ(player->Quests->CompletedQuestsCount(), id - 1);
    }
    TakeFaults();
}

TEST_F(StoryTest, ARecordOfAnEarlyVersionIsRepaired) {
    Save::QuestData& data = player->GetData().quests;
    // The record keeps nothing but the order of its chapter. Orders count from 0 by priority, so 1
    // means chapter 20, and chapter 10 before it must be added as completed.
    data = {};
    data.currentChapterOrder = 1;
    player->Quests->Clear();
    player->Quests->ReloadData(player->GetData());
    player->Quests->Init();
    EXPECT_EQ(data.completedChapters, std::vector{10}); // and not the one that is being played
    EXPECT_EQ(data.currentChapterId, 20);
    EXPECT_TRUE(player->Quests->FindQuest(5));
}

/// The save was played on by a newer game, which will get it back.
TEST_F(StoryTest, AChapterThatIsNotKnownYetWaits) {
    const std::string old = STORY;
    const auto add = [](std::string& story, const std::string& list, const std::string& item) {
        // Puts the item at the front of the list. The 4 covers the two quotes, the colon and the
        // bracket around the name. The first match counts, and the main quest list stands before
        // the chapters' lists of the same name.
        story.insert(story.find("\"" + list + "\":[") + list.size() + 4, item + ",");
    };
    std::string newer = old;
    newer.replace(newer.find(":2", newer.find("lastChapter")), 2, ":3");
    add(newer, "quest", R"({"id":6})");
    add(newer, "questRange", R"({"id":4,"type":"decorating","quests":[{"questId":6}]})");
    add(newer, "questChapter", R"({"id":30,"title":"C","quest":[4],"priority":3,"location":1})");
    // Once everything before chapter C is done, and once quest 5 of chapter B is still open.
    for (const bool isAllPlayed : {true, false}) {
        SCOPED_TRACE(isAllPlayed);
        RestartWith(newer);
        player->Quests->FillCompletedQuestList(*QuestLibrary::Get().GetItem(6));
        Save::QuestData& data = player->GetData().quests;
        if (!isAllPlayed) { // chapter B came out after C was begun
            data.completedChapters = {10};
            data.currentChapterOrder = 1;
            // Takes quest 5 out again, so the save has C under way with a gap before it.
            std::erase_if(data.completedQuests, [](const auto& quest) { return quest.id == 5; });
        }
        data.currentQuests = {{6, QuestState::During, {}}};
        player->ForcedSave();

        RestartWith(old);
        EXPECT_EQ(player->Quests->CurrentChapter()->title, "B");
        // The older library does not know quest 6, so it shows no quest when B is done and quest 5
        // when it is not.
        EXPECT_EQ(player->Quests->CurrentQuests().size(), isAllPlayed ? 0u : 1u);
        if (!isAllPlayed) Complete(5);
        // The older game writes the save as well. What it does not know must pass through this
        // write, or chapter C could not go on below.
        player->ForcedSave();

        RestartWith(newer);
        EXPECT_EQ(player->Quests->CurrentChapter()->title, "C");
        EXPECT_TRUE(player->Quests->FindQuest(6));
    }
    TakeFaults();
}

TEST_F(StoryTest, AQuestThatALaterLibraryAddsToAFinishedRangeIsPlayed) {
    for (const int id : {1, 2, 3}) Complete(id);
    player->ForcedSave();
    const std::string range = R"("quests":[{"questId":1},)";
    // Quest 6 joins the finished first range without requirements, and it is also added to the
    // quest list, where the range looks it up.
    RestartWith(Base::Replace(Base::Replace(STORY, range, range + R"({"questId":6},)"), R"({"id":5}])",
                              R"({"id":5},{"id":6}])"));
    QuestController& quests = *player->Quests;
    EXPECT_EQ(quests.CurrentChapterCompletedQuestCount(), 3);
    EXPECT_FALSE(quests.TryGiveChapterRewards()) << "two are left";
    // This ends the second range, but the chapter stays open because quest 6 is left in the first.
    Complete(4);
    EXPECT_EQ(quests.CurrentChapter()->title, "A");
    ASSERT_TRUE(quests.FindQuest(6));
    // One quest is left now, so the prize that was refused with two left can be given.
    EXPECT_TRUE(quests.TryGiveChapterRewards());
    Complete(6);
    EXPECT_EQ(quests.CurrentChapter()->title, "B");
    TakeFaults(); // an entry of an unknown type in the prize
}

/// Its place stays open, and its present comes.
TEST_F(StoryTest, AChapterIsOverWhenALaterLibraryTakesAwayWhatWasLeftOfIt) {
    for (const int id : {1, 2, 3}) Complete(id);
    player->ForcedSave();
    const int before = player->Money->GetHardCount();
    // The first start closes the chapter and pays its prize of 5. The second must find it closed
    // and pay nothing more, so both expect the same sum.
    for (int start = 0; start < 2; ++start) {
        // Takes the second range with quest 4 out of chapter A, whose first range is already
        // finished.
        RestartWith(Base::Replace(STORY, R"("quest":[1,2])", R"("quest":[1])"));
        EXPECT_EQ(player->Quests->CurrentChapter()->title, "B");
        EXPECT_EQ(player->Quests->CompletedChapters(), std::vector{10});
        EXPECT_EQ(player->Money->GetHardCount(), before + 5);
        player->ForcedSave();
    }
    TakeFaults(); // an entry of an unknown type in the prize
}

TEST_F(StoryTest, ClothesOfAQuestThatALaterLibrarySellsStayOn) {
    for (const int id : {1, 2}) Complete(id);
    player->Npc->AddSkin(1, 11);
    player->Npc->AddSkin(1, 12);
    player->Npc->SetSkin(1, 12);
    player->ForcedSave();
    // In the later library, skin 12 no longer belongs to quest 2 and costs money. The player who
    // had it must keep it, now as a paid one, and go on wearing it.
    RestartWith(Base::Replace(Base::Replace(STORY, "[11,12]", "[11]"), R"({"id":12,)",
                              R"({"id":12,"paidSettings":{"isPaid":true},)"));
    EXPECT_TRUE(player->Npc->HasSkin(1, 12, true));
    EXPECT_TRUE(player->Npc->SelectedSkin(1, 12));
}

TEST_F(StoryTest, ASideStoryThatWasClosedIsOver) {
    Save::QuestData& data = player->GetData().hubQuests;
    data.currentChapterOrder = 0;
    data.currentChapterId = 20;
    data.currentQuests = {{5, QuestState::Before, {}}};
    // The record names chapter 20 with quest 5 waiting, but the side story is closed, so Init must
    // take up neither.
    QuestController side(true);
    side.ReloadData(player->GetData());
    side.Init();
    EXPECT_FALSE(side.CurrentChapter());
    EXPECT_FALSE(side.HasCurrentCutscenes());
}

TEST_F(StoryTest, ClothesThatDoNotGoTogetherComeOff) {
    NpcController& npcs = *player->Npc;
    // The path is found although its case differs from the library's. At first the trash skin 10
    // is worn.
    EXPECT_EQ(npcs.GetNpc("rooms/hazel")->selectedSkins, std::vector{10});
    npcs.SetSkin(1, 11);
    npcs.SetSkin(1, 12);
    // Skin 11 takes the place of 10 on the same body part, and 12 joins it on another.
    EXPECT_EQ(npcs.GetNpc(1).selectedSkins, (std::vector{11, 12}));
    npcs.SetSkin(1, 13);
    // Body part 3 conflicts with parts 1 and 2, so both skins come off when 13 is put on.
    EXPECT_EQ(npcs.GetNpc(1).selectedSkins, std::vector{13});
    npcs.SetSkin(1, 14); // the default: nothing
    EXPECT_TRUE(npcs.GetNpc(1).selectedSkins.empty());
    npcs.AddSkin(1, 10);
    npcs.AddPaidSkin(1, 13);
    // Free and paid skins are kept apart: 10 was added free and does not count as paid, and 13 the
    // other way round.
    EXPECT_FALSE(npcs.HasSkin(1, 10, true) || npcs.HasSkin(1, 13, false));
    npcs.RemoveSkins(1);
    // Removing the skins brings back the first outfit, but what was paid for stays owned.
    EXPECT_EQ(npcs.GetNpc(1).selectedSkins, std::vector{10});
    EXPECT_TRUE(npcs.HasSkin(1, 13, true));
}

TEST_F(StoryTest, WhatFitsAnybodyIsGivenToTheMainCharacter) {
    // Skin 15 names no character, so it goes to the main one, who also puts it on at once.
    player->Drop->ApplyInstantDrop(Drops(Drops::Items{DropItem::WardrobeSkin(15)}));
    EXPECT_TRUE(player->Npc->HasSkin(NpcLibrary::MAIN_NPC_ID, 15, true));
    EXPECT_TRUE(player->Npc->SelectedSkin(NpcLibrary::MAIN_NPC_ID, 15));
    EXPECT_TRUE(NpcSkinLibrary::Get().GetItem(15)->IsOwned());
}

TEST_F(StoryTest, ADecorIsLockedUntilAVariantIsChosen) {
    DecorController& decor = *player->Decor;
    EXPECT_TRUE(decor.IsLocked("Rooms/Sofa"));
    decor.SetState("rooms/sofa", "Blue_var_2");
    EXPECT_FALSE(decor.IsLocked("Rooms/Sofa"));
    // The library has two decors in this room, but just the sofa has a state.
    EXPECT_EQ(decor.GetDecorsByRoom("Rooms/").size(), 1u);
    player->GetData().decorData.pendingDecors = {{11}, {12}, {21}};
    decor.RemovePendingDecor(21);
    // Removing 21 leaves 11 and 12, two variants of the same decor, and one entry stands for both.
    EXPECT_EQ(decor.PendingDecors(), std::vector<Save::PendingItem>{{11}});
}

TEST_F(StoryTest, ADailyRunWaitsForTheServerAndTakesOneDayAtATime) {
    // A time of 0 means that the server has not answered. The question is counted and its callback
    // kept without being called, so the test decides when the time becomes known.
    struct Clock final : IGameClock {
        std::int64_t ServerNow() const override { return now; }
        void AskServer(Base::Action<> onAnswer) const override { ++asked, waiting = onAnswer; }
        std::int64_t now = 0;
        mutable int asked = 0;
        mutable Base::Action<> waiting;
    };
    const auto clock = std::make_shared<Clock>();
    // The game is started again with this clock already in place, so no other time reaches the
    // daily bonus.
    player->Dispose();
    Kill();
    IGameClock::Set(clock);
    StartPlayer();
    DailyBonusController& daily = *player->DailyBonus;
    Frames(20);
    EXPECT_EQ(clock->asked, 1); // while no answer comes
    EXPECT_EQ(daily.CurrentLibItemId(), 0);

    clock->now = 1'767'225'600;
    Frames(1);
    // Both bonuses have priority 1, and 3 comes first.
    EXPECT_EQ(daily.CurrentLibItemId(), 3);
    EXPECT_TRUE(daily.IsAvailableTakeBonus());
    daily.PickupBonus(false);
    const int wait = daily.TimeToTakeDay();
    // The wait is a range and not one number: at least 7 hours and at most 31.
    EXPECT_GT(wait, 7 * 3600 - 1);
    EXPECT_LE(wait, 31 * 3600);
    EXPECT_FALSE(daily.IsAvailableTakeBonus());
    // Exactly the announced wait passes, so the next day must open neither later nor only after a
    // further second.
    clock->now += wait;
    Frames(1);
    EXPECT_TRUE(daily.IsAvailableTakeBonus());
    daily.PickupBonus(false); // the last day
    EXPECT_EQ(player->GetData().dailyBonus.completedItems, std::vector{3});
    Frames(1);
    EXPECT_EQ(daily.CurrentLibItemId(), 4);
    // Eight days are more than the seven that bonus 4 lasts. It ends without a pickup and is
    // listed as completed all the same, so it does not begin again.
    clock->now += 8 * 86400;
    Frames(2);
    EXPECT_EQ(daily.CurrentLibItemId(), 0);
    EXPECT_EQ(player->GetData().dailyBonus.completedItems, (std::vector{3, 4}));
    IGameClock::Set(nullptr);
}
