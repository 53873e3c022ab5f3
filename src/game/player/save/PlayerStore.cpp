#include "game/player/save/PlayerStore.h"
#include "core/logging/Debug.h"
#include "game/player/save/GameStorage.h"
#include "game/player/save/PlayerData.h"
#include "game/player/save/PlayerGameSettings.h"

namespace Quillmont::Game::Save {
namespace {

std::string Stored(const char* key, bool secure = false) {
    std::string text;
    const auto take = [&text](const Core::ReadResult& result) { text = result.Data.value_or(""); };
    if (secure) GameStorage::Local().LoadSecure(key, take);
    else GameStorage::Local().Load(key, take);
    return text;
}

template<class T>
std::optional<T> Read(const std::string& text) {
    const auto json = Base::Json::TryParse(text);
    if (!json || !json->IsObject()) return std::nullopt;
    std::optional<T> record(std::in_place);
    Base::JsonFields::ReadJson(*json, *record);
    return record;
}

void PutAsideDamagedData() {
    const std::string damaged = Stored(PlayerStore::PLAYER_DATA_FIELD);
    // Of several the longest has most in it.
    if (damaged.size() <= Stored(PlayerStore::DAMAGED_DATA_FIELD).size()) return;
    Core::Debug::LogError("the save can't be decrypted and is put aside");
    GameStorage::Local().Save(PlayerStore::DAMAGED_DATA_FIELD, damaged);
}

} // namespace

std::optional<PlayerData> PlayerStore::LoadData() const {
    const std::string text = Stored(PLAYER_DATA_FIELD, true);
    if (text.empty()) {
        PutAsideDamagedData();
        return std::nullopt;
    }
    auto data = Read<PlayerData>(text);
    if (!data) throw Base::Error("player data parsing failed!");
    return data;
}

std::optional<PlayerGameSettings> PlayerStore::LoadSettings() const {
    const std::string text = Stored(PLAYER_SETTINGS_FIELD);
    auto settings = Read<PlayerGameSettings>(text);
    if (!settings && !text.empty()) Core::Debug::LogError("player settings parsing failed!");
    return settings;
}

PlayerAppsFlyerHack PlayerStore::LoadHack() const {
    return Read<PlayerAppsFlyerHack>(Stored(PLAYER_APPSFLYER_HACK_FIELD)).value_or(PlayerAppsFlyerHack());
}

void PlayerStore::SaveData(const PlayerData& data) const {
    if (!_isDataRemoved) GameStorage::Local().SaveSecure(PLAYER_DATA_FIELD, Base::ToJson(data));
}

void PlayerStore::SaveSettings(const PlayerGameSettings& settings) const {
    if (!_isAllRemoved) GameStorage::Local().Save(PLAYER_SETTINGS_FIELD, Base::ToJson(settings));
}

void PlayerStore::SaveHack(const PlayerAppsFlyerHack& hack) const {
    if (!_isAllRemoved) GameStorage::Local().Save(PLAYER_APPSFLYER_HACK_FIELD, Base::ToJson(hack));
}

void PlayerStore::RemoveData() {
    _isDataRemoved = true;
    GameStorage::Local().Remove(PLAYER_DATA_FIELD);
}

void PlayerStore::RemoveAll() {
    RemoveData();
    _isAllRemoved = true;
    GameStorage::Local().Remove(PLAYER_SETTINGS_FIELD);
    GameStorage::Local().Remove(PLAYER_APPSFLYER_HACK_FIELD);
}

} // namespace Quillmont::Game::Save
