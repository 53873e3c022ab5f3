/*
 * Reads facts about the device, the screen, the program and the level rules, and hands them out as
 * plain texts and numbers. Nothing is kept here, so each call asks again.
 */
#include "game/services/device/OperatingSystem.h"
#include "base/Text.h"
#include "engine/rules/M3Diff.h"
#include "platform/device/Device.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game {

using Platform::Device;

std::string OperatingSystem::Name() { return Device::GetFacts().systemKind; }
std::string OperatingSystem::ExternalPlatformName() { return Device::GetProgram().platform; }
std::string OperatingSystem::Version() { return Device::GetFacts().operatingSystem; }
int OperatingSystem::SdkVersion() { return Device::GetProgram().sdkVersion; }
std::string OperatingSystem::SystemLanguage() { return std::string(Device::LanguageName()); }
float OperatingSystem::SystemVolume() { return Device::GetFacts().volume; }
std::string OperatingSystem::DeviceModel() { return Device::GetFacts().model; }

std::string OperatingSystem::Resolution() {
    return Base::Format("{0}x{1}", Platform::Screen::Size().x, Platform::Screen::Size().y);
}

// The shift divides by 1048576 and drops the rest: 5000000 gives "4".
std::string OperatingSystem::UsedRamMemory() { return Base::ToText(Device::UsedMemory() >> 20); }

std::string OperatingSystem::BundleVersion() { return Device::GetProgram().version; }
std::string OperatingSystem::VersionCode() { return Base::ToText(Device::GetProgram().versionCode); }
// The version code is part of the text, so a build with a new code counts as not yet rated in
// RateUsController.
std::string OperatingSystem::GameVersion() { return BundleVersion() + "." + VersionCode(); }

std::string OperatingSystem::EngineVersion() {
    return Base::Format("{0}.{1}", Match3::M3Diff::VERSION, Match3::M3Diff::MINOR_VERSION);
}

} // namespace Quillmont::Game
