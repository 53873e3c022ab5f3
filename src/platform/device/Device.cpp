#include "platform/device/Device.h"
#include "base/Text.h"
#include <cstdlib>

namespace Quillmont::Platform {
namespace {

constexpr std::pair<std::string_view, std::string_view> LANGUAGES[] = {
    {"ar", "Arabic"},  {"cs", "Czech"},      {"da", "Danish"},    {"de", "German"},     {"en", "English"},
    {"es", "Spanish"}, {"fi", "Finnish"},    {"fr", "French"},    {"hu", "Hungarian"},  {"id", "Indonesian"},
    {"it", "Italian"}, {"ja", "Japanese"},   {"ko", "Korean"},    {"nl", "Dutch"},      {"no", "Norwegian"},
    {"pl", "Polish"},  {"pt", "Portuguese"}, {"ro", "Romanian"},  {"ru", "Russian"},    {"sv", "Swedish"},
    {"th", "Thai"},    {"tr", "Turkish"},    {"uk", "Ukrainian"}, {"vi", "Vietnamese"}, {"zh", "Chinese"},
};

/// From the machine's settings: "de_AT.UTF-8" is German; none and "C" are English.
std::string MachineLanguage() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && std::string_view(value).size() >= 2 && value[1] != '.')
            return Base::ToLower(std::string_view(value).substr(0, 2));
    return "en";
}

std::string& Code() {
    static std::string code = MachineLanguage();
    return code;
}

} // namespace

const std::string& Device::LanguageCode() { return Code(); }

std::string_view Device::LanguageName() {
    for (const auto& [code, name] : LANGUAGES)
        if (code == Code()) return name;
    return "Unknown";
}

void Device::SetLanguage(std::string code) { Code() = std::move(code); }

} // namespace Quillmont::Platform
