#pragma once
#include "base/Event.h"
#include "base/Json.h"
#include <optional>

namespace Quillmont::Core {

/// The library versions of the build. The production library is named by an empty text, and by "production" where
/// people read and type.
class LibraryData {
public:
    static constexpr std::string_view PRODUCTION_LIBVER = "";
    static constexpr std::string_view PREPROD_LIBVER = "preprod";
    static constexpr std::string_view TRY_LIBVER = "try";
    static constexpr std::string_view PRODUCTION_LIBVER_FOR_SHOW = "production";
    using Libver = std::optional<std::string>; ///< none where there may be no version at all

    const std::string& EmbeddedLibver() const { return _embeddedLibver; } ///< of the copy inside the build
    const std::string& MainLibver() const { return _mainLibver; }         ///< asked of the server
    const std::string& AssetVariant() const { return _assetVariant; }     ///< preferred among the files of a bundle

    static bool AreLibversEqual(const Libver& libver1, const Libver& libver2);
    static bool IsProductionLibver(const Libver& libver) {
        return AreLibversEqual(libver, std::string(PRODUCTION_LIBVER));
    }
    static bool IsTryLibver(const Libver& libver) { return AreLibversEqual(libver, std::string(TRY_LIBVER)); }
    bool IsEmbeddedLibver(const Libver& libver) const { return AreLibversEqual(libver, _embeddedLibver); }
    bool IsMainLibver(const Libver& libver) const { return AreLibversEqual(libver, _mainLibver); }
    static std::string GetLibverForShow(const Libver& libver);
    static std::string GetLibverForData(const Libver& libver); ///< to store and to send

    void Fields(Base::JsonFields& f);

private:
    std::string _embeddedLibver, _mainLibver, _assetVariant;
};

/// The hosts of the game server.
class ServerData {
public:
    static constexpr const char* DEBUG_HOST_KEY = "DEBUG_HOST"; ///< in the preferences

    const std::string& CurrentHostUrl() const { return _currentHostUrl; }
    const std::string& DevHostUrl() const { return _devHostUrl; }
    const std::string& ProductionHostUrl() const { return _productionHostUrl; }
    const std::string& ApiDomain() const { return _apiDomain; }   ///< where a game without a host looks for one
    const std::string& StaticHost() const { return _staticHost; } ///< of files, until the server names another
    const std::string& SigningKey() const { return _signingKey; } ///< the server has the same; never sent, never logged

    /// The host to talk to: that of the preferences when it is one of ours, else the build's own. Empty for a build
    /// that has no server.
    std::string GetHostUrl();
    void UseHost(std::string host) { _currentHostUrl = std::move(host); } ///< in this run of the program
    bool IsDevServer(std::string_view host) const { return host == _devHostUrl; }
    bool IsValid(std::string_view host) const;

    std::string DebugHostUrl; ///< the override in force, empty when there is none

    void Fields(Base::JsonFields& f);

private:
    std::string _currentHostUrl, _devHostUrl, _productionHostUrl, _apiDomain, _staticHost, _signingKey;
};

/// Where players find help.
class SupportData {
public:
    const std::string& MailAddress() const { return _mailAddress; }
    const std::string& SiteHost() const { return _siteHost; }
    const std::string& LogUrl() const { return _logUrl; } ///< takes the logs of testers; empty: nobody does
    void Fields(Base::JsonFields& f);

private:
    std::string _mailAddress, _siteHost, _logUrl;
};

/// What the game's own records are encrypted with. Other values make every stored save unreadable.
class StorageData {
public:
    const std::string& Password() const { return _password; }
    const std::string& Salt() const { return _salt; }
    void Fields(Base::JsonFields& f);

private:
    std::string _password, _salt;
};

class AdsData {
public:
    class Platform {
    public:
        const std::string& Guid() const { return _guid; }
        const std::string& Name() const { return _name; }
        Base::Event<>& OnApply() { return *_onApply; }
        Base::Event<>& OnRemove() { return *_onRemove; }
        void DispatchApply() { _onApply->Raise(); }
        void DispatchRemove() { _onRemove->Raise(); }
        void Fields(Base::JsonFields& f);

    private:
        std::string _guid, _name;
        int _networkFlags = 0;
        std::shared_ptr<Base::Event<>> _onApply = std::make_shared<Base::Event<>>();
        std::shared_ptr<Base::Event<>> _onRemove = std::make_shared<Base::Event<>>();
    };
    const std::vector<Platform>& Platforms() const { return _platforms; }
    const std::string& SdkKey() const { return _sdkKey; } ///< with the makers of the ad networks' kit
    void Fields(Base::JsonFields& f);

private:
    std::vector<Platform> _platforms;
    std::string _sdkKey;
};

/// What was set when the application was packaged: one file beside the game's content.
class ConfigurationData {
public:
    static constexpr const char* FILE_NAME = "GameConfiguration";

    /// Read when first asked for; the game can't start without it.
    static ConfigurationData& Instance();
    static void Reset(); ///< reads it again when next asked for; for tests

    AdsData& Ads() { return _ads; }
    LibraryData& Library() { return _library; }
    ServerData& Server() { return _server; }
    const StorageData& Storage() const { return _storage; }
    const SupportData& Support() const { return _support; }
    const std::string& ProjectName() const { return _projectName; }

    void Fields(Base::JsonFields& f);

private:
    AdsData _ads;
    LibraryData _library;
    ServerData _server;
    StorageData _storage;
    SupportData _support;
    std::string _projectName;
};

} // namespace Quillmont::Core
