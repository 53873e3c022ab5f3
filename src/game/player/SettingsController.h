#pragma once
#include "core/audio/BaseSettingsController.h"
#include "game/player/save/PlayerGameSettings.h"

namespace Quillmont::Game {

/// The device's settings. Setting another value raises OnChanged, and the events of their own that some have after it.
class SettingsController final : public Core::BaseSettingsController {
public:
    /// Gives a record without an internal id one.
    explicit SettingsController(Save::PlayerGameSettings& data);

    /// The game's name for the device's language, "en" for one that it does not speak.
    static std::string GetSystemLanguage();

    const std::string& Locale() const { return _data.locale; }
    void SetLocale(const std::string& locale);
    bool IsSoundsEnabled() const override { return _data.isSoundsEnabled; }
    void SetSoundsEnabled(bool enabled) override { Set(_data.isSoundsEnabled, enabled); }
    bool IsMusicEnabled() const override { return _data.isMusicEnabled; }
    void SetMusicEnabled(bool enabled) override { Set(_data.isMusicEnabled, enabled); }
    bool IsNotificationsEnabled() const { return _data.isNotificationsEnabled; }
    void SetNotificationsEnabled(bool enabled) { Set(_data.isNotificationsEnabled, enabled); }

    /// Whether the save holds changes that the server has not confirmed.
    bool IsDirty() const { return _data.isDirty; }
    void SetDirty(bool dirty) { Set(_data.isDirty, dirty); }
    /// Tells this installation from others.
    const std::string& Hash() const { return _data.hash; }
    void SetHash(const std::string& hash) { Set(_data.hash, hash); }
    /// Of the program that last unpacked its library.
    int LibVersionCode() const { return _data.libVersionCode; }
    void SetLibVersionCode(int code) { Set(_data.libVersionCode, code); }

    const std::string& SocialId() const { return _data.sid; } ///< empty when not signed in
    void SetSocialId(const std::string& id) { Set(_data.sid, id); }
    const std::string& MobileId() const { return _data.pid; } ///< of the device's account
    void SetMobileId(const std::string& id);                  ///< an empty one changes nothing
    const std::string& InternalId() const { return _data.iid; }
    std::uint32_t Id() const { return _data.id; } ///< given by the server
    void SetId(std::uint32_t id);
    const std::string& PlayerId() const { return _data.sid.empty() ? _data.pid : _data.sid; }

    Base::Event<> OnLanguageChanged;
    Base::Event<const std::string&> OnMobileIdChanged;
    Base::Event<std::uint32_t> OnIdChanged;

    /// What the server said at sign-in; not stored.
    std::string Country;
    std::int64_t RegisterStamp = 0; ///< milliseconds; 0 until known

    struct Resolution {
        int width = 0, height = 0; ///< pixels
        float refreshRate = 0;     ///< below 1 when it is not known
    };
    Resolution StartScreenResolution; ///< of the screen when the game began; not stored

private:
    template<class T>
    bool Set(T& field, const T& value) {
        if (field == value) return false;
        field = value;
        CallOnChanged();
        return true;
    }

    Save::PlayerGameSettings& _data;
};

} // namespace Quillmont::Game
