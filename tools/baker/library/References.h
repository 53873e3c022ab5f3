#pragma once
#include "base/Json.h"
#include <functional>

namespace Quillmont::Bake {

/// A field whose number is the id of a record of some library.
struct Reference {
    std::string_view field; ///< the end of its path: "decor" alone, or "quest.decor" where the key alone would not do
    std::string_view library;
    bool mayBeNone = false; ///< 0 stands for nothing
};

/// Calls back for each value of a record that refers to another one. The path begins with the library's name and
/// leaves out places in lists: "quest.before.stepDialog.dialog".
using VisitReference = std::function<void(const std::string& path, const Reference& reference, Base::Json& value)>;
void ForEachReference(std::string_view library, Base::Json& record, const VisitReference& visit);

} // namespace Quillmont::Bake
