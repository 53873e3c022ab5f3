/*
 * Describes story and event levels and ties each to its difficulty and to the reward for its
 * hardness. DifficultyOf decides which hardness is known: IsValid logs an unknown one and returns
 * false, while Type and Difficulty throw. Both level libraries call Type for each item in
 * OnLoaded, so an unknown hardness already surfaces there. Rewards come from LevelHardnessLibrary,
 * which must hold its items before HardnessDrops or HardnessCurrencyMultiplier is called.
 */
#include "game/player/library/LevelLibraries.h"
#include "core/logging/Debug.h"

namespace Quillmont::Game {
namespace {

// Bounds the vector that LevelsByOrder sizes by the largest order: one stray huge number in the
// data would otherwise allocate that many pointers.
constexpr int MAX_ORDER = 99'999;

// The two enums number their values differently, so a cast will not do: Easy is 3 as a hardness
// but 0 as a difficulty. A number outside the enum, such as the default 0, falls through the
// switch and gives nothing.
std::optional<LevelDifficulty> DifficultyOf(ELevelHardness hardness) {
    switch (hardness) {
    case ELevelHardness::Medium:
        return LevelDifficulty::Medium;
    case ELevelHardness::Hard:
        return LevelDifficulty::Hard;
    case ELevelHardness::Easy:
        return LevelDifficulty::Easy;
    case ELevelHardness::BonusLevel:
        return LevelDifficulty::Bonus;
    }
    return {};
}

// Both checks run before the result is formed, so a level with two faults logs both. The message
// must take the level's id as {0}.
bool IsValid(const LevelLibItem& level, std::string_view messageWithoutFile) {
    const bool hasFile = !level.file.empty(), hasHardness = DifficultyOf(level.hardness).has_value();
    if (!hasFile) Core::Debug::LogErrorFormat(messageWithoutFile, level.id);
    if (!hasHardness)
        Core::Debug::LogErrorFormat("Уровень id{0} - неизвестная сложность {1}!", level.id,
                                    static_cast<int>(level.hardness));
    return hasFile && hasHardness;
}

// The key is the raw hardness, not the difficulty: a bonus level looks up item 10, not 3.
const LevelHardnessLibItem& HardnessItem(const LevelLibItem& level) {
    const auto id = static_cast<int>(level.hardness);
    if (const auto* item = LevelHardnessLibrary::Get().GetItem(id)) return *item;
    throw Base::Error(Base::Format("levels of hardness {0} have no reward", id));
}

} // namespace

void ComplexityData::ColorData::Fields(Base::JsonFields& f) { f("color", color)("value", value); }

LevelLibrary::LevelLibrary() : BaseItemListLibrary("level", false) {}
EventLevelLibrary::EventLevelLibrary() : BaseItemListLibrary("eventLevel", false) {}
LevelHardnessLibrary::LevelHardnessLibrary() : BaseItemListLibrary("levelHardness", false) {}
HideBoxPathLibrary::HideBoxPathLibrary() : BaseItemListLibrary("hideBoxPath", false) {}

void ComplexityData::Fields(Base::JsonFields& f) {
    f("logName", logName)("targeting", targeting)("count", count)("colors", colors)("steps", steps);
}

// libraryType and the cached drops stay out: the first is set on loading, the second is computed
// from drop on first use.
void LevelLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("order", order)("file", file)("size", size)("hardness", hardness)("drop", drop)("background", background);
    f("recommendedSeeds", recommendedSeeds)("complexity", complexity);
}

Core::BundleLibItem* LevelLibItem::BackgroundLibItem() const { return Core::BundleLibrary::Get().GetItem(background); }

LevelType LevelLibItem::Type() const {
    // Called for its exception alone; the result is dropped.
    Difficulty();
    return LevelType::Usual;
}

LevelDifficulty LevelLibItem::Difficulty() const {
    if (const auto difficulty = DifficultyOf(hardness)) return *difficulty;
    throw Base::Error(Base::Format("level {0} has the unknown hardness {1}", id, static_cast<int>(hardness)));
}

const Drops& LevelLibItem::HardnessDrops() const { return HardnessItem(*this).Drops(); }
int LevelLibItem::HardnessCurrencyMultiplier() const { return HardnessItem(*this).currencyMultiplier; }

std::string LevelLibItem::GetComplexityName(const ComplexityData& variant) const {
    // The index comes from pointer arithmetic, so variant must be an element of this level's own
    // complexity vector; a copy would make the subtraction undefined. The third element without a
    // logName gives "index2".
    return variant.logName.empty() ? Base::Format("index{0}", &variant - complexity.data()) : variant.logName;
}

void LevelHardnessLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("drop", drop)("currencyMultiplier", currencyMultiplier);
}

void HideBoxPathLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("name", name);
}

void LevelLibrary::OnLoaded() {
    for (const LevelLibItem& level : EnumerateItems()) level.Type(); // a document with others is refused
}

bool LevelLibrary::TestItemIsValid(LevelLibItem& level) { return IsValid(level, "Уровень id{0} - нет файла!"); }

// Built on the first call and kept until OnClear empties it, as it holds pointers to the library's
// items. Orders 1 and 3 give four entries, with null at 0 and 2. Of two levels with the same order
// the later one stays.
const std::vector<LevelLibItem*>& LevelLibrary::LevelsByOrder() {
    if (!_levelsByOrder.empty()) return _levelsByOrder;
    for (LevelLibItem& level : EnumerateItems()) {
        if (level.order < 0 || level.order > MAX_ORDER) {
            Core::Debug::LogErrorFormat("invalid level order: {0}", level.order);
            continue;
        }
        const auto order = static_cast<std::size_t>(level.order);
        if (_levelsByOrder.size() <= order) _levelsByOrder.resize(order + 1);
        _levelsByOrder[order] = &level;
    }
    return _levelsByOrder;
}

std::vector<LevelLibItem*> EventLevelLibrary::GetItems(LevelType type, LevelDifficulty difficulty) {
    std::vector<LevelLibItem*> levels;
    for (LevelLibItem& level : EnumerateItems())
        if (level.Type() == type && level.Difficulty() == difficulty) levels.push_back(&level);
    return levels;
}

void EventLevelLibrary::OnLoaded() {
    for (LevelLibItem& level : EnumerateItems()) {
        // The document does not carry this field and its default is Usual, so without this line an
        // event level would pass for a story level.
        level.libraryType = LevelLibraryType::Event;
        if (level.Type() == LevelType::Usual)
            Core::Debug::LogErrorFormat("invalid level type! mode=level, id={0}", level.id);
    }
}

bool EventLevelLibrary::TestItemIsValid(LevelLibItem& level) {
    return IsValid(level, "Ивентовый уровень id{0} - нет файла!");
}

// Ids are unique within one library at most, so an id alone does not name a level; the type picks
// the library to search.
LevelLibItem* GlobalLevelLibrary::GetItem(int id, LevelLibraryType type) {
    switch (type) {
    case LevelLibraryType::Usual:
        return LevelLibrary::Get().GetItem(id);
    case LevelLibraryType::Event:
        return EventLevelLibrary::Get().GetItem(id);
    }
    throw Base::Error(Base::Format("unknown library type: {0}", static_cast<int>(type)));
}

} // namespace Quillmont::Game
