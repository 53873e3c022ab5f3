#pragma once
#include "core/library/Library.h"

namespace Quillmont::Game {

/// The texts of the interface in one language.
class LocaleLibData final : public Core::BaseLibData {
public:
    /// All places, as "windows.lives.title", in the order of the document.
    static const std::vector<std::string>& Places();
    /// Empty when nobody wrote it, and for a place that does not exist.
    const std::string& At(std::string_view place) const;
    /// A place that does not exist is refused.
    void Set(std::string_view place, std::string text);

    void Fields(Base::JsonFields& f);

private:
    std::vector<std::string> _texts = std::vector<std::string>(Places().size()); ///< in the order of the places
};

/// `LocaleLibrary::Text("windows.lives.title")`
class LocaleLibrary final : public Core::BaseSingleDataLibrary<LocaleLibrary, LocaleLibData> {
public:
    LocaleLibrary();
    /// Null until a library is loaded.
    static const LocaleLibData* Locale();
    /// Empty when it is missing, and until a library is loaded. `tools/check-house` knows whether a place that stands
    /// in the code exists.
    static const std::string& Text(std::string_view place);
};

} // namespace Quillmont::Game
