/*
 * Holds what the save keeps of two battle passes, a regular and a short one, each as an optional
 * record beside a list of finished ones. Both records share one struct, whose type field can tell
 * Base from Short. Drops are kept outside them, so clearing a pass leaves what was earned in
 * place.
 */
#pragma once
#include "game/player/economy/DropData.h"

namespace Quillmont::Game {

// Each number is written out, so a state added between two others doesn't shift them.
enum class BattlePassState : std::int32_t { Empty = 0, WaitingForActivation = 1, Active = 2, Complete = 3 };
enum class BattlePassType : std::int32_t { Invalid = 0, Base = 1, Short = 2 };

namespace Save {

struct BattlePassData {
    BattlePassState state = BattlePassState::Empty;
    int id = 0; ///< 0: none
    BattlePassType type = BattlePassType::Invalid;
    int startStamp = 0, endStamp = 0; ///< server time in seconds, as all times here
    bool isPurchased = false;
    bool showedMainWindow = false;
    std::vector<int> collectedFreeEventItemNumbers, collectedPaidEventItemNumbers; ///< steps
    int triesNumber = 0;
    int ticketsCount = 0;
    int lastTicketTime = 0;
    int beginBuyTime = 0;
    int takenBigPrizes = 0;
    bool isExtension = false;
    bool offerTargetingCheckSuccess = false;

    void Fields(Base::JsonFields& f);
    bool operator==(const BattlePassData&) const = default;
};

struct BattlePassSaveData {
    // No value and a record in state Empty are two different things, and the comparison below
    // calls them unequal.
    std::optional<BattlePassData> regularBattlePass;
    int currentBaseBattlePassOrder = 0;
    std::vector<int> finishedRegularBattlePasses;
    std::optional<BattlePassData> shortBattlePass;
    std::vector<int> finishedShortBattlePasses;
    std::vector<DropData> pendingBattlePassDrops; ///< earned and not yet handed out

    void Fields(Base::JsonFields& f);
    bool operator==(const BattlePassSaveData&) const = default;
};

} // namespace Save
} // namespace Quillmont::Game
