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

/// Calls back for each number and text of a record. The path begins with the library's name and leaves out places in
/// lists: "quest.before.stepDialog.dialog".
using VisitField = std::function<void(const std::string& path, Base::Json& value)>;
void ForEachField(std::string_view library, Base::Json& record, const VisitField& visit);

/// Whether the path ends with these keys.
bool IsField(std::string_view path, std::string_view field);
/// Null when no other record is meant there.
const Reference* FindReference(std::string_view path);

} // namespace Quillmont::Bake
