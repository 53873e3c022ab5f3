#pragma once
#include "core/library/BundleLibrary.h"
#include "game/player/economy/Drops.h"
#include "game/player/library/ResponseTargeting.h"

/// The levels of the story and those of events.
namespace Quillmont::Game {

enum class ELevelHardness : std::int32_t { Medium = 1, Hard = 2, Easy = 3, BonusLevel = 10 };
enum class LevelDifficulty : std::int32_t { Easy = 0, Medium = 1, Hard = 2, Bonus = 3 };
enum class LevelType : std::int32_t { Usual = 0 };
enum class LevelLibraryType : std::int32_t { Usual = 0, Event = 1 };

/// What helps players who failed a level several times.
struct ComplexityData {
    struct ColorData {
        int color = 0;
        float value = 0; ///< share of the new tiles
        void Fields(Base::JsonFields& f);
    };

    std::string logName;
    TargetingRules targeting;
    int count = 0; ///< fails in a row from which it helps
    std::vector<ColorData> colors;
    int steps = 0; ///< turns in place of the level's own; 0: those

    void Fields(Base::JsonFields& f);
};

struct LevelLibItem final : Core::BaseLibItem {
    int order = 0;
    std::string file;
    std::uint32_t size = 0;
    ELevelHardness hardness{};
    std::vector<DropData> drop;
    int background = 0; ///< bundle
    std::vector<int> recommendedSeeds;
    std::vector<ComplexityData> complexity;
    LevelLibraryType libraryType = LevelLibraryType::Usual; ///< where it was found; not part of the document

    Core::BundleLibItem* BackgroundLibItem() const;
    // These fail for a hardness that does not exist.
    LevelType Type() const;
    LevelDifficulty Difficulty() const;

    const Game::Drops& Drops() const { return _drops ? *_drops : _drops.emplace(Game::Drops::Known(drop)); }
    // The same for all levels of one hardness.
    const Game::Drops& HardnessDrops() const;
    int HardnessCurrencyMultiplier() const;

    /// For logs; of one out of `complexity`.
    std::string GetComplexityName(const ComplexityData& variant) const;

    void Fields(Base::JsonFields& f);

private:
    mutable std::optional<Game::Drops> _drops;
};

/// Its id is a hardness.
struct LevelHardnessLibItem final : Core::BaseLibItem {
    std::vector<DropData> drop;
    int currencyMultiplier = 0;

    const Game::Drops& Drops() const { return _drops ? *_drops : _drops.emplace(Game::Drops::Known(drop)); }
    void Fields(Base::JsonFields& f);

private:
    mutable std::optional<Game::Drops> _drops;
};

struct HideBoxPathLibItem final : Core::BaseLibItem {
    std::string name;
    void Fields(Base::JsonFields& f);
};

class LevelLibrary final : public Core::BaseItemListLibrary<LevelLibrary, LevelLibItem> {
public:
    LevelLibrary();
    /// By their order; null where there is none.
    const std::vector<LevelLibItem*>& LevelsByOrder();

protected:
    void OnLoaded() override;
    void OnClear() override { _levelsByOrder.clear(); }
    bool SupportsValidation() const override { return true; }
    bool TestItemIsValid(LevelLibItem& level) override;

private:
    std::vector<LevelLibItem*> _levelsByOrder;
};

class EventLevelLibrary final : public Core::BaseItemListLibrary<EventLevelLibrary, LevelLibItem> {
public:
    EventLevelLibrary();
    std::vector<LevelLibItem*> GetItems(LevelType type, LevelDifficulty difficulty);

protected:
    void OnLoaded() override;
    bool SupportsValidation() const override { return true; }
    bool TestItemIsValid(LevelLibItem& level) override;
};

class LevelHardnessLibrary final : public Core::BaseItemListLibrary<LevelHardnessLibrary, LevelHardnessLibItem> {
public:
    LevelHardnessLibrary();
};

class HideBoxPathLibrary final : public Core::BaseItemListLibrary<HideBoxPathLibrary, HideBoxPathLibItem> {
public:
    HideBoxPathLibrary();
};

namespace GlobalLevelLibrary {
LevelLibItem* GetItem(int id, LevelLibraryType type);
} // namespace GlobalLevelLibrary

} // namespace Quillmont::Game
