/*
 * Loads, saves and removes three records in the local store: the player data, which is encrypted,
 * and the settings and tester options, which are plain JSON. Data or settings that can't be read
 * are looked for in the text that Preferences held before, and a find is saved again at once.
 * Removing sets flags that turn later saves through this object into nothing.
 */
#include "game/player/save/PlayerStore.h"
#include "core/logging/Debug.h"
#include "game/player/save/GameStorageController.h"
#include "game/player/save/PlayerData.h"
#include "game/player/save/PlayerGameSettings.h"
#include "platform/files/Preferences.h"

namespace Quillmont::Game::Save {
namespace {

// The callback fills a local, so this relies on Load calling it before returning. A missing value
// gives an empty text.
std::string Stored(const char* key) {
    std::string text;
    GameStorageController::LocalStorage().Load(
        key, [&text](const Core::ReadResult& result) { text = result.Data.value_or(""); });
    return text;
}

// Decrypting here and not in the store leaves the caller the raw text, which it can put aside on
// failure.
std::optional<std::string> Decrypt(const std::string& stored) {
    try {
        return GameStorageController::CreateCrypter()->Decrypt(stored);
    } catch (const Base::Error&) {
        return std::nullopt;
    }
}

template<class T>
std::optional<T> Read(const std::string& text) {
    const auto json = Base::Json::TryParse(text);
    // Valid JSON that is no object, such as a bare 5 or a list, counts as unreadable too.
    if (!json || !json->IsObject()) return std::nullopt;
    std::optional<T> record(std::in_place);
    Base::JsonFields::ReadJson(*json, *record);
    return record;
}

// Keeps one text, still encrypted: with 900 characters stored, a new one of 700 is dropped, and so
// is one of equal length.
void PutAside(const std::string& damaged) {
    Core::Debug::LogError("the save can't be read and is put aside");
    // Of several the longest has most in it.
    if (damaged.size() > Stored(PlayerStore::DAMAGED_DATA_FIELD).size())
        GameStorageController::LocalStorage().Save(PlayerStore::DAMAGED_DATA_FIELD, damaged);
}

} // namespace

std::optional<PlayerData> PlayerStore::LoadData() const {
    const std::string stored = Stored(PLAYER_DATA_FIELD);
    // Stopping here keeps the fallback below from bringing removed data back.
    if (stored.empty() && Platform::Preferences::Has(PLAYER_DATA_FIELD)) return std::nullopt; // removed
    const auto text = Decrypt(stored);
    if (auto data = text ? Read<PlayerData>(*text) : std::nullopt) return data;
    const auto before = Decrypt(Platform::Preferences::GetTextBefore(PLAYER_DATA_FIELD));
    auto data = before ? Read<PlayerData>(*before) : std::nullopt;
    if (data) SaveData(*data); // first, for the next write takes the place of the store that it came from
    if (!stored.empty()) PutAside(stored);
    if (data) return data;
    // Text that was decrypted but not parsed throws if nothing earlier helps. A failed decryption
    // ends below instead, with the same answer as no save.
    if (text) throw Base::Error("player data parsing failed!");
    return std::nullopt;
}

std::optional<PlayerGameSettings> PlayerStore::LoadSettings() const {
    const std::string text = Stored(PLAYER_SETTINGS_FIELD);
    auto settings = Read<PlayerGameSettings>(text);
    // An empty text means no settings, without a log entry or a fallback.
    if (settings || text.empty()) return settings;
    Core::Debug::LogError("player settings parsing failed!");
    // Without them the device would get a new account.
    settings = Read<PlayerGameSettings>(Platform::Preferences::GetTextBefore(PLAYER_SETTINGS_FIELD));
    if (settings) SaveSettings(*settings);
    return settings;
}

PlayerAppsFlyerHack PlayerStore::LoadHack() const {
    // Missing and unreadable options both give the defaults.
    return Read<PlayerAppsFlyerHack>(Stored(PLAYER_APPSFLYER_HACK_FIELD)).value_or(PlayerAppsFlyerHack());
}

void PlayerStore::SaveData(const PlayerData& data) const {
    if (!_isDataRemoved) GameStorageController::LocalStorage().SaveSecure(PLAYER_DATA_FIELD, Base::ToJson(data));
}

void PlayerStore::SaveSettings(const PlayerGameSettings& settings) const {
    if (!_isAllRemoved) GameStorageController::LocalStorage().Save(PLAYER_SETTINGS_FIELD, Base::ToJson(settings));
}

void PlayerStore::SaveHack(const PlayerAppsFlyerHack& hack) const {
    if (!_isAllRemoved) GameStorageController::LocalStorage().Save(PLAYER_APPSFLYER_HACK_FIELD, Base::ToJson(hack));
}

void PlayerStore::RemoveData() {
    // Set before the removal, and nothing here clears it, so a late SaveData can't restore the
    // record.
    _isDataRemoved = true;
    GameStorageController::LocalStorage().Remove(PLAYER_DATA_FIELD);
}

void PlayerStore::RemoveAll() {
    // This also blocks saving the data; the other flag covers settings and options. A damaged text
    // put aside stays.
    RemoveData();
    _isAllRemoved = true;
    GameStorageController::LocalStorage().Remove(PLAYER_SETTINGS_FIELD);
    GameStorageController::LocalStorage().Remove(PLAYER_APPSFLYER_HACK_FIELD);
}

} // namespace Quillmont::Game::Save
