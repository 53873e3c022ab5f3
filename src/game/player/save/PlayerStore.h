#pragma once
#include <optional>

namespace Quillmont::Game::Save {

struct PlayerAppsFlyerHack;
struct PlayerData;
struct PlayerGameSettings;

/// The player's records on this device.
class PlayerStore {
public:
    static constexpr const char* PLAYER_DATA_FIELD = "PlayerData";
    static constexpr const char* PLAYER_SETTINGS_FIELD = "PlayerSettings";
    static constexpr const char* PLAYER_APPSFLYER_HACK_FIELD = "PlayerAppsFlyerHack";
    /// A save that could not be read, for whoever may still get something out of it.
    static constexpr const char* DAMAGED_DATA_FIELD = "PlayerDataDamaged";

    /// The save, or where it is damaged the one before it. None at the first start, and when neither can be decrypted;
    /// throws when the save can be, but is none: nobody may begin anew over it.
    std::optional<PlayerData> LoadData() const;
    std::optional<PlayerGameSettings> LoadSettings() const;
    PlayerAppsFlyerHack LoadHack() const;

    void SaveData(const PlayerData& data) const;
    void SaveSettings(const PlayerGameSettings& settings) const;
    void SaveHack(const PlayerAppsFlyerHack& hack) const;

    /// What was removed is not written again.
    void RemoveData();
    void RemoveAll();

private:
    bool _isDataRemoved = false, _isAllRemoved = false;
};

} // namespace Quillmont::Game::Save
