#pragma once
#include "engine/TestRound.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/rules/RoundDigest.h"

/// What tests of board elements have in common.
namespace Quillmont::Match3::Testing {

constexpr auto STRONG = EHitStrength::Strong;
constexpr auto WEAK = EHitStrength::Weak;

/// The goal block of a level that asks for so many elements of one mech.
inline std::string Goals(int mechId, int count, int mode = 0, int subId = 0) {
    return TestLevel::Block(
        "goal", 81,
        Base::Format(R"({{"goals":[{{"dmi":20,"smi":{0},"c":{1},"si":{2},"a":{3}}}]}})", mechId, count, subId, mode));
}

inline void HitCell(TestRound& test, int row, int col, EHitStrength strength = EHitStrength::Strong, int colorId = 0,
                    int sourceId = 0) {
    test.api.HitMech().HitOneCellOnly(test.Cell(row, col), strength, colorId, sourceId);
}

inline int GoalCount(TestRound& test) { return test.api.GoalMech().RoundGoalProgress().front().CurrentCount(); }

/// What loading the level answers.
inline int LoadCode(const TestLevel& level) {
    const auto made = level.Make();
    const auto registry = RegistryWith<>();
    LevelRound round(registry);
    return round.Load(*made);
}

/// Goes on until all is still, and nothing may be left behind.
inline void ExpectRest(TestRound& test) {
    test.Settle();
    EXPECT_EQ(FindFaultsAtRest(test.api), "");
}

/// Lets the board come to rest after a turn.
inline void SpendTurn(TestRound& test) {
    test.api.TurnMech().SpendTurn({});
    test.api.ScheduleAction(1, [] {});
    test.Settle();
}

/// Writes down what is shown to jets: each cell with its hits, and with the priority it has.
class MarkTrace final : public IJetHitCellMarker {
public:
    std::string text;
    void MarkHitCell(BoardCell* cell, int hitCount) override {
        text += Base::Format("{0}x{1}", cell->Text(), hitCount) + std::string(static_cast<std::size_t>(_priority), '+');
    }
    void AddTimeout(int) override {}
    IJetHitCellMarker& MarkerForSearch() override { return *this; }
    void IncrementPriority(int value) override { _priority += value; }
    void DecrementPriority(int value) override { _priority -= value; }
    const IParquetCarryProcess* ParquetCarryProcess() const override { return nullptr; }

private:
    int _priority = 0;
};

} // namespace Quillmont::Match3::Testing
