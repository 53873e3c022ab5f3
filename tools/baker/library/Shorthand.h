#pragma once
#include "base/Json.h"
#include <functional>
#include <set>

namespace Quillmont::Bake {

/// Names that people may write where the document wants lists of records.
struct ShorthandNames {
    std::set<std::string, std::less<>> currencies, boosts;
};

/// Writes out what a record says in short:
///     "drop": {"soft": 40, "hammer": 2, "lives": 5}       a list of drops
///     "price": {"hard": 90}                               a list of prices
///     "targeting": {"level": {"min": 5, "max": -1}}       a list with one rule
///     "quests": {"c1-lamp": ["c1-dust"]}                  quests of a range, each with those that come first
///     "before": ["go", "scene", "talk c1-dust"]           steps of a quest
void WriteOut(Base::Json& record, const ShorthandNames& names);

} // namespace Quillmont::Bake
