/*
 * Answers questions about a Linux machine from its environment, /proc, /sys and system calls, and
 * can start the program anew. The language and the facts are read at first use and then kept in
 * statics inside functions, which the setters overwrite. A restart goes in steps: Restart sets a
 * flag and quits the loop, WantsRestart passes the flag on, and RestartProgram replaces the
 * running process.
 */
#include "platform/device/Device.h"
#include "base/Text.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <sys/stat.h>
#include <sys/utsname.h>
#include <thread>
#include <unistd.h>

namespace Quillmont::Platform {
namespace {

constexpr std::pair<std::string_view, std::string_view> LANGUAGES[] = {
    {"ar", "Arabic"},  {"cs", "Czech"},      {"da", "Danish"},    {"de", "German"},     {"en", "English"},
    {"es", "Spanish"}, {"fi", "Finnish"},    {"fr", "French"},    {"hu", "Hungarian"},  {"id", "Indonesian"},
    {"it", "Italian"}, {"ja", "Japanese"},   {"ko", "Korean"},    {"nl", "Dutch"},      {"no", "Norwegian"},
    {"pl", "Polish"},  {"pt", "Portuguese"}, {"ro", "Romanian"},  {"ru", "Russian"},    {"sv", "Swedish"},
    {"th", "Thai"},    {"tr", "Turkish"},    {"uk", "Ukrainian"}, {"vi", "Vietnamese"}, {"zh", "Chinese"},
};

bool wantsRestart = false;

/// From the machine's settings: "de_AT.UTF-8" is German; none and "C" are English.
std::string MachineLanguage() {
    // In order of precedence: LC_ALL overrules LC_MESSAGES, which overrules LANG. The length skips
    // empty values and "C", and the test for a dot skips "C.UTF-8", so the next variable is asked.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && std::string_view(value).size() >= 2 && value[1] != '.')
            return Base::ToLower(std::string_view(value).substr(0, 2));
    return "en";
}

std::string& Code() {
    static std::string code = MachineLanguage();
    return code;
}

/// What stands behind `name` and the sign in the first such line of a file.
std::string Entry(const std::string& path, std::string_view name, char sign) {
    // A file that can't be read counts as empty and gives an empty text. /proc/cpuinfo repeats its
    // names for each processor; the first one is taken.
    for (const std::string& line : Base::Split(Files::TryRead(path).value_or(""), '\n')) {
        const std::size_t at = line.find(sign);
        if (at == std::string::npos || Base::Trim(std::string_view(line).substr(0, at)) != name) continue;
        return Base::Replace(Base::Trim(std::string_view(line).substr(at + 1)), "\"", "");
    }
    return {};
}

Device::Facts ReadFacts() {
    // Zeroed, so that the names are empty texts should uname fail.
    utsname system{};
    ::uname(&system);
    constexpr std::int64_t MEGABYTE = 1 << 20;
    Device::Facts facts;
    facts.model = Base::Trim(Files::TryRead("/sys/devices/virtual/dmi/id/product_name").value_or(""));
    facts.operatingSystem =
        Base::Format("{0} ({1} {2})", Entry("/etc/os-release", "PRETTY_NAME", '='), system.sysname, system.release);
    facts.processor = Entry("/proc/cpuinfo", "model name", ':');
    facts.processorCount = static_cast<int>(std::thread::hardware_concurrency());
    // Multiplied in 64 bits, as the bytes don't fit an int: 2097152 pages of 4096 bytes are 8192
    // megabytes.
    facts.memoryMegabytes =
        static_cast<int>(std::int64_t(::sysconf(_SC_PHYS_PAGES)) * ::sysconf(_SC_PAGESIZE) / MEGABYTE);
    facts.kind = "Desktop";
    facts.systemKind = system.sysname;
    return facts;
}

Device::Facts& SharedFacts() {
    static Device::Facts facts = ReadFacts();
    return facts;
}

#ifdef MAPLE_DEVELOPMENT
bool isDevelopmentBuild = true;
#else
bool isDevelopmentBuild = false;
#endif

} // namespace

const std::string& Device::LanguageCode() { return Code(); }

std::string_view Device::LanguageName() {
    for (const auto& [code, name] : LANGUAGES)
        if (code == Code()) return name;
    return "Unknown";
}

void Device::SetLanguage(std::string code) { Code() = std::move(code); }

const Device::Facts& Device::GetFacts() { return SharedFacts(); }
void Device::SetFacts(Facts facts) { SharedFacts() = std::move(facts); }

Device::Program& Device::GetProgram() {
    static Program program;
    return program;
}

void Device::Restart() {
    wantsRestart = true;
    Loop::Quit();
}

bool Device::WantsRestart() { return wantsRestart; }

// Takes the rights of the group and of others from files made from now on; those that exist keep
// theirs.
void Device::KeepFilesPrivate() { ::umask(S_IRWXG | S_IRWXO); }

void Device::RestartProgram(char** words) {
    Loop::Guard("preferences", Preferences::Flush); // what runs when a program ends does not run now
    // Buffered output lies in this process's memory and would be lost when execv replaces it; null
    // means all output streams.
    std::fflush(nullptr);
    ::execv("/proc/self/exe", words);
}

std::uint64_t Device::UsedMemory() {
    // A number that was set with SetFacts goes before the measured one.
    if (GetFacts().usedMemory > 0) return GetFacts().usedMemory;
    const std::string pages = Files::TryRead("/proc/self/statm").value_or("");
    const std::vector<std::string> parts = Base::Split(pages, ' ');
    // The second number in statm counts the pages held in memory: with "5000 1200" and pages of
    // 4096 bytes, 4915200 bytes are in use. A file that can't be read gives 0.
    const std::int64_t resident = parts.size() > 1 ? Base::ParseLong(parts[1]).value_or(0) : 0;
    return static_cast<std::uint64_t>(resident * ::sysconf(_SC_PAGESIZE));
}

bool Device::IsDevelopmentBuild() { return isDevelopmentBuild; }
void Device::SetDevelopmentBuild(bool development) { isDevelopmentBuild = development; }

void Device::BreakForDebugger() {
    // Linux names the watching process behind "TracerPid:", and 0 stands for none. Unwatched,
    // SIGTRAP would by default end the program, so a missing line raises nothing either.
    const std::string status = Files::TryRead("/proc/self/status").value_or("");
    if (status.find("TracerPid:") != std::string::npos && status.find("TracerPid:\t0\n") == std::string::npos)
        std::raise(SIGTRAP);
}

} // namespace Quillmont::Platform
