/*
 * Puts up what the game's code expects around it, takes it down again, and reads the options of
 * the commands that play. The constructor loads the library, points files and preferences to a new
 * temporary folder and creates the scheduler; the destructor resets all of this and deletes the
 * folder. The state is global, so a Playground must exist before anything is played, and a second
 * one at the same time would replace what the first has set.
 */
#include "grove/Playground.h"
#include "baker/library/LibraryBook.h"
#include "base/Log.h"
#include "core/collections/JsonUtility.h"
#include "core/scheduler/Juggler.h"
#include "game/player/library/LibraryList.h"
#include "platform/crypto/Crypto.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Scene.h"
#include <charconv>
#include <cstdlib>
#include <filesystem>

using namespace Quillmont;

namespace Grove {
namespace {

/// The sources will do as well: who changes the library need not bake it to play with it.
std::string ReadLibrary(const std::string& file) {
    // A plain file is taken for a gzipped library, a folder for sources; of what the sources yield
    // the first library is used. Both ways end in JSON text.
    if (!std::filesystem::is_directory(file)) return Platform::Crypto::Gunzip(Platform::Files::Read(file));
    return Bake::ReadLibrary(file, "build/content/bundles").front().json.Write();
}

} // namespace

Playground::Playground(const std::string& libraryFile) : _library(std::make_unique<Game::LibrariesData>()) {
    Base::Log::SetConsole(false);
    Core::JsonUtility::FromJsonInto(ReadLibrary(libraryFile), *_library);
    Game::LibraryList::Instance().LoadData(*_library);
    // A month of saves is written here: memory is faster than a disk.
    const std::filesystem::path memory = "/dev/shm";
    const auto root = std::filesystem::is_directory(memory) ? memory : std::filesystem::temp_directory_path();
    std::string pattern = (root / "grove-XXXXXX").string();
    // mkdtemp writes the real name over the six X, so `pattern` names the folder only after this
    // call.
    if (!::mkdtemp(pattern.data())) throw Base::Error("no folder can be made in " + root.string());
    _folder = pattern;
    Platform::Files::SetDataFolder(_folder);
    // Comes after SetDataFolder, so that the preferences are loaded with the new folder in place.
    Platform::Preferences::Reload();
    Platform::SceneObject::Create("Juggler").Add<Core::Juggler>();
    Core::Juggler::Execute();
}

Playground::~Playground() {
    Platform::Scenes::Reset();
    Platform::Loop::Reset();
    Core::Juggler::Reset();
    Platform::Preferences::Reload();
    // With an error code remove_all reports a failed deletion instead of throwing, and an
    // exception that leaves a destructor would end the program.
    std::error_code ignored;
    std::filesystem::remove_all(_folder, ignored);
    // The members are destroyed after this body, so _library still exists while the list is reset.
    Game::LibraryList::Reset();
}

// Files and options may be mixed: `--seed 7 a.txt` gives seed 7 and one file. Of a repeated option
// the last value stays.
PlayWords::PlayWords(std::span<const std::string> words) {
    for (std::size_t i = 0; i < words.size(); ++i) {
        const bool isOption = words[i].starts_with("--");
        if (!isOption) {
            files.push_back(words[i]);
            continue;
        }
        // These two take no value, so they are handled before the check for a following word and
        // may stand last.
        if (words[i] == "--levels" || words[i] == "--pass") {
            (words[i] == "--pass" ? buysPasses : playsLevels) = true;
            continue;
        }
        if (i + 1 == words.size()) throw Base::Error("nothing follows " + words[i]);
        const std::string& value = words[i + 1];
        const auto read = [&](auto& number) {
            const char* const end = value.data() + value.size();
            const auto [next, fault] = std::from_chars(value.data(), end, number);
            // Refuses `12x`, as reading stops before the end, and numbers too large for the field.
            // `--days -5` passes, but a minus before the seed, which is unsigned, does not.
            if (fault != std::errc() || next != end)
                throw Base::Error(words[i] + " takes a whole number, and not " + value);
        };
        if (words[i] == "--library") library = value;
        else if (words[i] == "--seed") read(seed);
        else if (words[i] == "--days") read(days);
        else if (words[i] == "--from") read(dayOfYear);
        else if (words[i] == "--level") read(level);
        else throw Base::Error("there is no option " + words[i]);
        ++i;
    }
}

} // namespace Grove
