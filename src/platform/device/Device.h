#pragma once
#include <string>
#include <string_view>

namespace Quillmont::Platform {

/// What the game may ask about the machine it runs on. The driver and tests may set it.
class Device {
public:
    /// Two letters, as in "en".
    static const std::string& LanguageCode();
    /// In English, as in "English"; "Unknown" for one that is not known here.
    static std::string_view LanguageName();
    static void SetLanguage(std::string code);
};

} // namespace Quillmont::Platform
