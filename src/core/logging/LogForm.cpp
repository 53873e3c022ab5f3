/*
 * Gives an error form its two shapes. Fields is the flat one, used to store forms between runs;
 * ToJson is the nested report, with a "mobile" part for the error, build, logs and server request
 * and a "user" part for the player. ToJson reads only part of its content from the form: the rest
 * comes from the game, the device and the system logs at the moment of the call.
 */
#include "core/logging/LogForm.h"
#include "core/library/BundleLibrary.h"
#include "core/logging/DebugLogger.h"
#include "core/logging/LogText.h"
#include "core/logging/Syslog.h"
#include "platform/device/Device.h"
#include "platform/draw/GraphicsDevice.h"

namespace Quillmont::Core {
namespace {

constexpr std::int64_t BUILD_STAMP = 1720596898;

/// An object from its members, in their order.
Base::Json Object(std::initializer_list<Base::Json::Member> members) {
    Base::Json json = Base::Json::Object();
    // Elements of an initializer list are const, so nested values are copied here even when the
    // caller moved them in.
    json.Members().assign(members);
    return json;
}

Base::Json SystemData() {
    const Platform::Device::Facts& device = Platform::Device::GetFacts();
    const Platform::GraphicsDevice::Card card = Platform::GraphicsDevice::GetCard();
    return Object({{"model", device.model},
                   {"os", device.operatingSystem},
                   {"memory", device.memoryMegabytes},
                   {"lang", Platform::Device::LanguageName()},
                   {"gpu_name", card.name},
                   {"gpu_api", card.api},
                   {"cpu_type", device.processor},
                   {"cpu_count", device.processorCount},
                   {"max_texture_size", card.maxTextureSize},
                   {"shader_level", card.shaderLevel}});
}

} // namespace

void LogForm::Fields(Base::JsonFields& f) {
    // These names are the keys of stored forms: after a renaming, forms saved under the old key no
    // longer fill that field.
    f("errorMessage", errorMessage)("stackTrace", stackTrace)("elapsedTime", elapsedTime)("debugLog", debugLog);
    f("type", type)("platform", platform)("social_id", social_id)("uid", uid)("session_id", session_id)("level", level);
    // The member can't share this key's name, because `register` is a reserved word in C++.
    f("event_level_id", event_level_id)("current_scene", current_scene)("quest", quest)("register", registerStamp);
    f("isOnline", isOnline)("scene", scene)("used_memory", used_memory)("clientStamp", clientStamp)("web", web);
    f("pid", pid)("method", method)("duration", duration)("generation", generation);
}

// The form's type is not written here; DebugLogger passes it to SendLog beside the document. The
// platform is asked of the game again rather than taken from the form.
std::string LogForm::ToJson(const IErrorReportGame& game) const {
    Base::Json error = Object({{"build_version", game.GameVersion()},
                               {"session_id", session_id},
                               {"level", level},
                               {"event_level_id", event_level_id},
                               {"current_scene", current_scene},
                               {"quest", quest},
                               {"register", registerStamp},
                               {"isOnline", isOnline},
                               {"message", errorMessage},
                               {"elapsed_time", elapsedTime},
                               {"log", debugLog},
                               {"stack_trace", stackTrace},
                               {"capabilities", SystemData()},
                               {"scene", scene},
                               {"used_memory", used_memory},
                               {"clientStamp", clientStamp}});
    Base::Json server =
        Object({{"web", web}, {"pid", pid}, {"method", method}, {"duration", duration}, {"generation", generation}});
    Base::Json mobile = Object({{"iid", game.InternalId()},
                                {"build_type", Platform::Device::IsDevelopmentBuild() ? "debug" : "release"},
                                {"build_lib", game.LibraryVersion()},
                                {"buildStamp", BUILD_STAMP},
                                {"build_asset_variant", BundleLibItem::PREFERRED_ASSET_VARIANT},
                                {"error", std::move(error)},
                                {"syslog", LastLines(Syslog::AppLog())},
                                {"requestLog", LastLines(Syslog::RequestsLog())},
                                {"server", std::move(server)}});
    Base::Json user = Object({{"platform", game.ExternalPlatformName()}, {"social_id", social_id}, {"uid", uid}});
    // The parts were built from the inside out and moved into their parents, so none of them may
    // be read after its move.
    return Object({{"mobile", std::move(mobile)}, {"user", std::move(user)}}).Write();
}

} // namespace Quillmont::Core
