/*
 * Checks the saved record by itself, without a running game: its JSON form, the defaults for what
 * is missing, what a copy leaves alone, and the sums of the payments.
 */
#include "game/player/save/PlayerData.h"
#include "game/player/save/PlayerGameSettings.h"
#include <gtest/gtest.h>

using namespace Quillmont;
using namespace Quillmont::Game;

TEST(PlayerData, AFreshRecordReadsBackAsItWas) {
    const Save::PlayerData fresh;
    const std::string text = Base::ToJson(fresh);
    // Reading back alone would not notice a renamed key, so the order and the exact spelling,
    // capitals included, are checked too.
    EXPECT_TRUE(text.starts_with(R"({"gotInitialData":true,"timeHack":0,"fbRewardReceived":false,"stamp":-1,)"))
        << text;
    EXPECT_NE(text.find(R"("LevelRangeShowsData":{)"), std::string::npos);
    EXPECT_NE(text.find(R"("plannedLevel":{"LevelId":0,"LevelType":0})"), std::string::npos);
    EXPECT_EQ(Base::FromJson<Save::PlayerData>(text), fresh);
}

TEST(PlayerData, WhatAnOldRecordLacksIsAsInAFreshOne) {
    EXPECT_EQ(Base::FromJson<Save::PlayerData>("{}"), Save::PlayerData());
    const auto old = Base::FromJson<Save::PlayerData>(R"({"lives":{"maxCount":7},"unknown":[1],"moneyData":{}})");
    // Only maxCount was given, so count keeps its default of 5. The unknown key is passed over.
    EXPECT_EQ(old.lives, (Save::LivesData{.count = 5, .maxCount = 7}));
    EXPECT_EQ(old.moneyData.currencyCounts.size(), 6u);
}

TEST(PlayerData, ACopyKeepsWhatBelongsToTheDevice) {
    Save::PlayerData source, target;
    source.sessionId = 9;
    source.avatarData.nickname = "Ash";
    source.levels.currentLevelOrder = 12;
    source.levels.lastUsualEaseName = "hard";
    source.winStreakData = {3, 4, true};
    target.sessionId = 2;
    target.levels.lastUsualEaseName = "easy";
    // Session, nickname, ease name and the last field of the win streak stay as the target had
    // them; the rest checked here comes from the source.
    target.CopyFrom(source);
    EXPECT_EQ(target.sessionId, 2);
    EXPECT_EQ(target.avatarData.nickname, "");
    EXPECT_EQ(target.levels.currentLevelOrder, 12u);
    EXPECT_EQ(target.levels.lastUsualEaseName, "easy");
    EXPECT_EQ(target.winStreakData, (Save::WinStreakData{3, 4, false}));
}

static Save::BillingItem Payment(int bankId, double price, double priceTargeting) {
    return {5, "", bankId, price, priceTargeting, ""};
}

TEST(BillingData, APaymentCountsOnce) {
    Save::BillingData billing;
    EXPECT_TRUE(billing.AddItem(Payment(1, 0.994, 2)));
    // The same payment again is refused despite another price, and its 7 must not show in the sums
    // or the highest values.
    EXPECT_FALSE(billing.AddItem(Payment(1, 7, 7)));
    EXPECT_TRUE(billing.AddItem(Payment(2, 0.994, 3)));
    EXPECT_EQ(billing.count, 2);
    // The sum is rounded, 0.994 + 0.994 = 1.988 to 1.99; rounding each price first would give
    // 1.98. The highest price stays unrounded until RoundItems().
    EXPECT_DOUBLE_EQ(billing.paid, 1.99);
    EXPECT_DOUBLE_EQ(billing.max, 0.994);
    EXPECT_DOUBLE_EQ(billing.maxV2, 3);
    billing.RoundItems();
    EXPECT_DOUBLE_EQ(billing.max, 0.99);
    // Exactly half a cent, which a double holds precisely, goes down to 0.12 here.
    EXPECT_DOUBLE_EQ(Save::RoundToCents(0.125), 0.12);
}

TEST(ABTestData, TellsWhetherAnythingChanged) {
    Save::ABTestData test;
    // The first call changes the mode and says so; the second finds it set and reports no change.
    EXPECT_TRUE(test.SetMainMode());
    EXPECT_FALSE(test.SetMainMode());
}
