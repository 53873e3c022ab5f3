/*
 * Changes the device's settings through Set, which compares, stores and raises OnChanged; an event
 * of the setting's own follows only when the value was new.
 */
#include "game/player/SettingsController.h"
#include "platform/crypto/Crypto.h"
#include "platform/device/Device.h"

namespace Quillmont::Game {

namespace Crypto = Platform::Crypto;

SettingsController::SettingsController(Save::PlayerGameSettings& data) : _data(data) {
    // Written directly, as nobody can listen yet; the next setting that changes stores it along.
    // The new GUID keeps two devices of one name apart.
    if (_data.iid.empty())
        _data.iid = "_iid_" + Crypto::Md5Hex(Platform::Device::GetFacts().name) + "_" + Crypto::NewGuid();
}

std::string SettingsController::GetSystemLanguage() {
    // A device set to "uk" gets "ru"; "pl" is not listed and falls through to "en".
    static constexpr std::pair<std::string_view, const char*> LOCALES[] = {
        {"be", "ru"}, {"ru", "ru"}, {"uk", "ru"}, {"zh", "ch"}, {"fr", "fr"}, {"de", "de"},
        {"it", "it"}, {"ja", "jp"}, {"ko", "kr"}, {"pt", "pt"}, {"es", "es"},
    };
    for (const auto& [language, locale] : LOCALES)
        if (Platform::Device::LanguageCode() == language) return locale;
    return "en";
}

void SettingsController::SetLocale(const std::string& locale) {
    if (Set(_data.locale, locale)) OnLanguageChanged.Raise();
}

void SettingsController::SetMobileId(const std::string& id) {
    if (!id.empty() && Set(_data.pid, id)) OnMobileIdChanged.Raise(_data.pid);
}

void SettingsController::SetId(std::uint32_t id) {
    if (id != 0 && Set(_data.id, id)) OnIdChanged.Raise(_data.id);
}

} // namespace Quillmont::Game
