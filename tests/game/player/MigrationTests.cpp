/*
 * Checks what the start of the game does to saves of earlier versions. A test loads a small
 * library, writes an old record through PlayerStore, starts the player and compares the data it
 * then holds. The library comes first, because moving quests, filling chapters and giving money
 * all depend on it. Some tests start a second time, since a change that was made once must not be
 * made again.
 */
#include "game/player/PlayerFixture.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"

using namespace Quillmont;
using namespace Quillmont::Game;
using Item = Save::QuestData::QuestItem;
using State = Save::QuestData::QuestState;

namespace {

/// Chapters 1 and 3 are the hub's; the quests of chapter 2 set up a decor with three skins.
constexpr const char* LIBRARY = R"({
    "control": {"client": {"hubEnabled": HUB, "lives": {"max": 5, "autoIncrementTime": 1800},
        "initialDrops": [{"id": 1, "data": {"currency": [{"currencyID": 6, "count": 40}, {"currencyID": 1, "count": 9}]}}]}},
    "quest": [{"id": 11}, {"id": 12}, {"id": 21, "decor": 7}, {"id": 22, "decor": 7},
        {"id": 41}],
    "questRange": [{"id": 1, "quests": [{"questId": 11}]}, {"id": 2, "quests": [{"questId": 12}]},
        {"id": 3, "quests": [{"questId": 21}, {"questId": 22}]}, {"id": 4, "quests": [{"questId": 41}]}],
    "questChapter": [{"id": 1, "quest": [1], "hubChapter": true}, {"id": 2, "quest": [3], "priority": 1},
        {"id": 3, "quest": [2], "hubChapter": true, "priority": 2}, {"id": 4, "quest": [4], "priority": 3}],
    "decor": [{"id": 7, "scenePath": "House_1/Sofa"}],
    "decorSkins": [{"id": 1, "decorId": 7, "systemId": "Var_1", "defaultDecor": true},
        {"id": 2, "decorId": 7, "systemId": "Var_2", "defaultDecor": true}, {"id": 3, "decorId": 7, "systemId": "Var_3"}]
})";

Item Done(int quest) { return {quest, State::After, {}}; }

Save::BattlePassData Finished(int id) {
    Save::BattlePassData pass;
    pass.state = BattlePassState::Complete;
    pass.id = id;
    return pass;
}

/// Chapter 2 is over, and has got one more quest since.
Save::PlayerData WithANewQuestBehind(int currentOrder, int currentChapter) {
    // Chapter 2 has quests 21 and 22. It is listed as completed with only 21 done, which makes 22
    // the new one.
    Save::PlayerData old;
    old.quests.currentChapterOrder = currentOrder;
    old.quests.completedQuests = {Done(21)};
    old.quests.completedChapters = {2};
    old.quests.currentChapterId = currentChapter;
    return old;
}

} // namespace

class MigrationTest : public PlayerTest {
protected:
    void LoadLibrary(bool hub) {
        std::string text = LIBRARY;
        // Replaces the first HUB in capitals; "hubEnabled" before it does not match, as the search
        // minds the case.
        Load(text.replace(text.find("HUB"), 3, hub ? "true" : "false").c_str());
    }
    /// The save of an earlier version of the game, and how the next start leaves it.
    Save::PlayerData& Migrate(const Save::PlayerData& old) {
        // The record has to be in the store before the player starts, as the start is what reads
        // and changes it. The result refers to the running player's data, so whoever needs it
        // after another start must copy it.
        Save::PlayerStore().SaveData(old);
        StartPlayer();
        return player->GetData();
    }
};

TEST_F(MigrationTest, OldSavesAreBroughtUpToDateOnce) {
    LoadLibrary(false);
    Save::PlayerData old;
    old.cheater = 3;
    old.npcData.npcs = {{1, "Heroine", {}, {10, 152, 153}, {152}, true}};
    old.battlePass.regularBattlePass = Finished(4);
    old.battlePass.shortBattlePass = Finished(5);
    old.battlePass.finishedShortBattlePasses = {5};
    old.billing.paid = old.billing.max = 3;
    old.hubQuests.completedQuests = {Done(11)};
    // Copied, because the second start below would otherwise change what it is compared with.
    const Save::PlayerData first = Migrate(old);
    EXPECT_EQ(first.cheater, 0);
    EXPECT_EQ(first.npcData.npcs[0].availableSkins, std::vector{10});
    // Skins 152 and 153 move from the available to the paid ones. 152 was there already and is not
    // listed twice.
    EXPECT_EQ(first.npcData.npcs[0].paidSkins, (std::vector{152, 153}));
    EXPECT_EQ(first.battlePass.finishedRegularBattlePasses, std::vector{4});
    EXPECT_EQ(first.battlePass.currentBaseBattlePassOrder, 1);
    // Short pass 5 was already in the list of finished ones and is not added again.
    EXPECT_EQ(first.battlePass.finishedShortBattlePasses, std::vector{5});
    EXPECT_EQ(first.billing.paidV2, 3);
    // The hub is off in this library, so its quests go back to the common list.
    EXPECT_EQ(first.quests.completedQuests, std::vector{Done(11)});
    EXPECT_TRUE(first.hubQuests.completedQuests.empty());

    Save::PlayerData second = Migrate(first);
    EXPECT_EQ(second.sessionId, first.sessionId + 1);
    // A second start may change only the session's number and two marks. They are made equal
    // first, so that the rest can be compared as a whole.
    second.sessionId = first.sessionId;
    second.stamp = first.stamp;
    second.adsData.lastDayTimestamp = first.adsData.lastDayTimestamp;
    EXPECT_EQ(Base::ToJson(second), Base::ToJson(first));
}

TEST_F(MigrationTest, TheHubGetsItsOwnStory) {
    LoadLibrary(true);
    Save::PlayerData old;
    old.quests.currentChapterOrder = 0;
    old.quests.completedQuests = {Done(21), Done(11)};
    old.quests.currentQuests = {{22, State::Before, {}}, {12, State::During, {}}};
    old.moneyData.currencyCounts = {{6, 0}, {1, 50}};
    const Save::PlayerData& data = Migrate(old);
    EXPECT_EQ(data.quests.completedQuests, std::vector{Done(21)});
    // Quests 11 and 12 belong to the hub chapters 1 and 3 and move over with their states, while
    // 21 and 22 stay.
    EXPECT_EQ(data.hubQuests.completedQuests, std::vector{Done(11)});
    EXPECT_EQ(data.hubQuests.completedChapters, std::vector{1});
    // Quest 11 was all of chapter 1, so that chapter is done, and the order moves from 0 to 1, to
    // chapter 3.
    EXPECT_EQ(data.hubQuests.currentChapterOrder, 1);
    EXPECT_EQ(data.hubQuests.currentQuests, (std::vector{Item{12, State::During, {}}}));
    // Currency 6 was at 0 and gets the 40 of the first drop. Currency 1 keeps its 50 and does not
    // become 59.
    EXPECT_EQ(data.moneyData.currencyCounts, (std::vector<Save::CurrencyCounts>{{1, 50}, {6, 40}}));
}

TEST_F(MigrationTest, CompletedChaptersAreFilledUp) {
    for (const bool hub : {false, true}) {
        SCOPED_TRACE(hub);
        LoadLibrary(hub);
        const Save::PlayerData& data = Migrate(WithANewQuestBehind(1, 4));
        // The player is already in chapter 4, so the missing quest 22 is counted as done whether
        // there is a hub or not.
        EXPECT_EQ(data.quests.completedQuests, (std::vector{Done(21), Done(22)}));
        // With the quests comes their decor: both default skins are owned and the first is shown.
        // Var_3 is no default and is not given.
        EXPECT_EQ(data.decorData.decorItems,
                  (std::vector<Save::DecorItem>{{"House_1/Sofa", "Var_1", {"Var_1", "Var_2"}, {}}}));
    }
}

TEST_F(MigrationTest, WhatTheLastChapterGetsWhenItIsOverCanBePlayed) {
    LoadLibrary(true);
    const Save::PlayerData& data = Migrate(WithANewQuestBehind(0, 2));
    // Here chapter 2 is still the current one, so quest 22 is offered for play and not ticked off
    // as above.
    EXPECT_EQ(data.quests.currentQuests, (std::vector{Item{22, State::Before, {}}}));
    EXPECT_EQ(data.quests.completedQuests, std::vector{Done(21)});
}

/// A start without news has nothing to send.
TEST_F(MigrationTest, WhatASceneShowedIsNoLook) {
    LoadLibrary(false);
    Save::PlayerData old;
    old.quests.completedChapters = {99}; // the library has it no more
    old.decorData.decorItems = {{"a", "Left_boots", {}, {}}, {"b", "var_2", {}, {}}, {"c", "State_3", {}, {}}};
    const auto& decors = Migrate(old).decorData.decorItems;
    // Left_boots is cleared, which leaves an empty text in front; var_2 and State_3 stay as they
    // are.
    EXPECT_EQ(decors[0].state + decors[1].state + decors[2].state, "var_2State_3");
    player->TryProcessSave();
    // Cleared after the save, so a mark found later can only come from the second start.
    player->Settings->SetDirty(false);
    Kill();
    StartPlayer();
    EXPECT_FALSE(player->Settings->IsDirty());
}

TEST_F(MigrationTest, ANewPlayerIsGivenTheFirstMoneyOnce) {
    LoadLibrary(false);
    for (int start = 0; start < 3; ++start) {
        StartPlayer();
        // The first drop has 9 of this money. Given again on a kept save, it would come to 18 at
        // the second start.
        EXPECT_EQ(player->Money->GetSoftCount(), 9);
        player->Dispose();
        Kill();
    }
}

TEST_F(MigrationTest, ALevelThatNobodyEndedIsLost) {
    LoadLibrary(false);
    StartPlayer();
    player->Lives->ReserveLife();
    player->GetData().levels.isPlayingLevel = true;
    // The flag was set straight in the data, so it has to be saved before the game is killed, or
    // the next start would know nothing of the level.
    player->ForcedSave();
    const int lives = player->Lives->Count();
    Kill();
    StartPlayer();
    // Counted after the life was reserved: the start must neither give it back nor take another.
    // The level is entered as one failure.
    EXPECT_EQ(player->Lives->Count(), lives);
    EXPECT_FALSE(player->GetData().levels.isPlayingLevel);
    EXPECT_EQ(player->GetData().levels.failStreak, 1u);
}
