/*
 * Reads the packaged configuration on first request and keeps it in one static slot, which later
 * calls share and Reset empties. The Fields methods tie members to JSON keys, from the whole
 * record down to its parts. Library versions are brought to their stored form before they are
 * compared, and the server host is worked out again on each request.
 */
#include "core/config/ConfigurationData.h"
#include "core/config/Testers.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"

namespace Quillmont::Core {
namespace {

std::unique_ptr<ConfigurationData>& Loaded() {
    static std::unique_ptr<ConfigurationData> instance;
    return instance;
}

} // namespace

void SupportData::Fields(Base::JsonFields& f) {
    f("mailAddress", _mailAddress)("siteHost", _siteHost)("logUrl", _logUrl);
}
void StorageData::Fields(Base::JsonFields& f) { f("password", _password)("salt", _salt); }
void AdsData::Fields(Base::JsonFields& f) { f("platforms", _platforms)("sdkKey", _sdkKey); }

std::string LibraryData::GetLibverForData(const Libver& libver) {
    if (!libver) throw Base::Error("invalid libver");
    // "production" and the empty text both come out empty, while "try" stays "try"; this is how
    // AreLibversEqual finds the two names of production equal.
    return *libver == PRODUCTION_LIBVER_FOR_SHOW ? std::string(PRODUCTION_LIBVER) : *libver;
}

bool LibraryData::AreLibversEqual(const Libver& libver1, const Libver& libver2) {
    // Throws when either version is none, even when both are.
    return GetLibverForData(libver1) == GetLibverForData(libver2);
}

std::string LibraryData::GetLibverForShow(const Libver& libver) {
    if (!libver) return "null";
    return *libver == PRODUCTION_LIBVER ? std::string(PRODUCTION_LIBVER_FOR_SHOW) : *libver;
}

void LibraryData::Fields(Base::JsonFields& f) {
    f("embeddedLibver", _embeddedLibver)("mainLibver", _mainLibver)("assetVariant", _assetVariant);
}

std::string ServerData::GetHostUrl() {
    // Read again on each call, so a changed preference takes effect without a reload.
    DebugHostUrl = Testers::OverridesCount() ? Platform::Preferences::GetText(DEBUG_HOST_KEY) : std::string();
    // Whoever can write the preferences must not be able to send the game's requests anywhere.
    if (!IsValid(DebugHostUrl)) DebugHostUrl.clear();
    return DebugHostUrl.empty() ? _currentHostUrl : DebugHostUrl;
}

bool ServerData::IsValid(std::string_view host) const {
    // The texts must match exactly, so another case or a trailing slash is refused. Without the
    // first test an empty host would match a host field left empty.
    return !host.empty() && (host == _productionHostUrl || host == _devHostUrl);
}

void ServerData::Fields(Base::JsonFields& f) {
    f("currentHostUrl", _currentHostUrl)("devHostUrl", _devHostUrl)("productionHostUrl", _productionHostUrl);
    f("apiDomain", _apiDomain)("staticHost", _staticHost)("signingKey", _signingKey);
}

void AdsData::Platform::Fields(Base::JsonFields& f) { f("guid", _guid)("name", _name)("networkFlags", _networkFlags); }

ConfigurationData& ConfigurationData::Instance() {
    if (Loaded()) return *Loaded();
    const auto text = Platform::Files::TryRead(Platform::Files::ShippedFolder() + "/" + FILE_NAME + ".json");
    if (!text) throw Base::Error("Can't load game configuration asset");
    // A parse error leaves the slot empty, and the next call reads the file again.
    Loaded() = std::make_unique<ConfigurationData>(Base::FromJson<ConfigurationData>(*text));
    return *Loaded();
}

// References from Instance dangle afterwards, and a host set by UseHost is lost.
void ConfigurationData::Reset() { Loaded().reset(); }

void ConfigurationData::Fields(Base::JsonFields& f) {
    f("projectName", _projectName)("library", _library)("server", _server)("storage", _storage)("support", _support);
    f("ads", _ads);
}

} // namespace Quillmont::Core
