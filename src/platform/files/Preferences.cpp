/*
 * Keeps named numbers and texts in memory and stores them as one JSON object. The first access
 * loads the file, or the store before it when the file is missing or damaged. Save hands a
 * numbered copy of the values to a worker, while Flush writes in the calling thread; both end in
 * the same Write, where a lock and the numbers keep an older save from replacing a newer one. The
 * values themselves have no lock, so getters, setters, Save, Flush and Reload must not run at the
 * same time as one another.
 */
#include "platform/files/Preferences.h"
#include "base/Json.h"
#include "base/Log.h"
#include "platform/files/Files.h"
#include "platform/loop/Loop.h"
#include <cstdlib>
#include <filesystem>
#include <map>
#include <mutex>
#include <variant>

namespace Quillmont::Platform {
namespace {

constexpr const char* BEFORE = ".before"; ///< added to the name of the file

using Text = std::shared_ptr<const std::string>; ///< shared with the writer, so that saving copies no text
using Values = std::map<std::string, std::variant<int, Text>, std::less<>>;

// The mutex guards `lastWritten` and the work on the files. The other fields are used without it,
// which is why a worker gets copies of them.
struct State {
    Values values;
    std::string path;                            ///< empty until the file was read
    std::shared_ptr<const FileError> unreadable; ///< why it could not be
    std::uint64_t lastSave = 0;

    std::mutex writing;
    std::uint64_t lastWritten = 0;
};

State& Shared() {
    // Not freed, so that the Flush at the end of the program still finds it.
    static auto* state = new State;
    return *state;
}

Values Parse(const std::string& text) {
    Values values;
    const Base::Json json = Base::Json::Parse(text);
    if (!json.IsObject()) throw Base::Error("no object");
    for (const auto& [key, value] : json.Members()) {
        // Whatever is not a text is read as a whole number.
        if (value.IsText()) values.insert_or_assign(key, std::make_shared<std::string>(value.AsText()));
        else values.insert_or_assign(key, static_cast<int>(value.AsInt()));
    }
    return values;
}

std::string ToFileText(const Values& values) {
    Base::Json json = Base::Json::Object();
    for (const auto& [key, value] : values) {
        const Text* text = std::get_if<Text>(&value);
        json.Members().emplace_back(key, text ? Base::Json(**text) : Base::Json(std::get<int>(value)));
    }
    return json.Write();
}

// Keeps earlier damaged files: when "x.damaged" exists, the next one becomes "x.damaged2", then
// "x.damaged3".
std::string FreeName(const std::string& path) {
    std::string name = path;
    for (int i = 2; Files::Exists(name); ++i) name = path + std::to_string(i);
    return name;
}

/// None when there is no such file, or when it is damaged.
std::optional<Values> ReadFile(const std::string& path) {
    if (!Files::Exists(path)) return std::nullopt;
    // Read stands outside the try on purpose: its FileError goes on to Loaded, which then blocks
    // saving. A fault in the text itself sets the file aside and lets the caller go on.
    const std::string text = Files::Read(path);
    try {
        return Parse(text);
    } catch (const Base::Error& error) {
        Base::Log::Error("the preferences are damaged and set aside: " + error.Message());
        Loop::Guard("preferences", [&path] { Files::Rename(path, FreeName(path + ".damaged")); });
        return std::nullopt;
    }
}

State& Loaded() {
    State& state = Shared();
    if (!state.path.empty()) return state;
    // Set before reading, as it also marks the store as loaded: after a failure the file is not
    // tried again until Reload.
    state.path = Files::DataFolder() + "/preferences.json";
    // Somebody may still get the player's progress out of what cannot be used now: no save must replace it.
    try {
        auto values = ReadFile(state.path);
        if (!values) values = ReadFile(state.path + BEFORE);
        if (values) state.values = std::move(*values);
    } catch (const FileError& error) {
        state.unreadable = std::make_shared<const FileError>(error);
        Base::Log::Error("nothing will be saved: " + error.Message());
    }
    return state;
}

/// Any thread may write; what is older than the file is not written any more.
void Write(const Values& values, const std::string& path, std::uint64_t save,
           const std::shared_ptr<const FileError>& unreadable) {
    if (unreadable) throw FileError(*unreadable);
    State& state = Shared();
    const std::lock_guard lock(state.writing);
    // If save 5 is written before save 4 gets the lock, save 4 returns here and leaves the newer
    // file alone.
    if (save <= state.lastWritten) return;
    FileWriter writer(path);
    // The new text is written to the temporary file before the old store is moved, so a failure
    // here leaves both stores as they were.
    writer.Write(ToFileText(values));
    std::error_code unknown;
    // From here until Commit there is no file under `path`; after a crash in between, Loaded finds
    // the old store under the BEFORE name. If the main file is already missing, that older store
    // is not touched.
    if (std::filesystem::is_regular_file(path, unknown)) Files::Rename(path, path + BEFORE);
    writer.Commit();
    state.lastWritten = save;
}

} // namespace

bool Preferences::Has(std::string_view key) { return Loaded().values.contains(key); }

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
    const Values& values = Loaded().values;
    const auto found = values.find(key);
    const Text* text = found == values.end() ? nullptr : std::get_if<Text>(&found->second);
    return text ? **text : std::string(fallback);
}

std::string Preferences::GetTextBefore(std::string_view key) {
    std::optional<Values> values;
    // Reads the disk on each call and leaves the values in memory as they are. `values` stays
    // empty when reading fails, and the result is then an empty text.
    Loop::Guard("preferences", [&values] { values = ReadFile(Loaded().path + BEFORE); });
    const auto found = values ? values->find(key) : Values::const_iterator();
    const Text* text = values && found != values->end() ? std::get_if<Text>(&found->second) : nullptr;
    return text ? **text : std::string();
}

int Preferences::GetInt(std::string_view key, int fallback) {
    const Values& values = Loaded().values;
    const auto found = values.find(key);
    const int* number = found == values.end() ? nullptr : std::get_if<int>(&found->second);
    return number ? *number : fallback;
}

void Preferences::SetText(std::string_view key, std::string value) {
    // Puts a new text in place of the old one rather than changing it, since a worker may still be
    // writing the old one.
    Loaded().values.insert_or_assign(std::string(key), std::make_shared<std::string>(std::move(value)));
}

void Preferences::SetInt(std::string_view key, int value) { Loaded().values.insert_or_assign(std::string(key), value); }

void Preferences::Delete(std::string_view key) {
    Values& values = Loaded().values;
    if (const auto found = values.find(key); found != values.end()) values.erase(found);
}

std::shared_ptr<PreferencesSave> Preferences::Save() {
    static const int atExit = std::atexit([] { Loop::Guard("preferences", Flush); });
    (void)atExit;
    State& state = Loaded();
    auto operation = std::make_shared<PreferencesSave>();
    auto fault = std::make_shared<std::string>();
    Loop::RunWorker(
        [values = state.values, path = state.path, save = ++state.lastSave, unreadable = state.unreadable, operation,
         fault] {
            try {
                Write(values, path, save, unreadable);
            } catch (const FileError& error) {
                *fault = error.Message();
                operation->_isDiskFull = error.IsDiskFull();
            } catch (const std::exception& error) {
                *fault = error.what();
            }
        },
        [operation, fault] {
            if (!fault->empty()) Base::Log::Error(*fault); // what the player has won is lost with the program
            operation->Finish(*fault);
        });
    return operation;
}

void Preferences::Flush() {
    State& state = Shared();
    // Writes the present values under the number of the last Save. If that save is already on the
    // disk, Write returns at once, and values set since then are not written. If its worker is
    // still waiting, the worker later finds its number used and does nothing. An empty path means
    // that nothing was loaded, so there is nothing to write.
    if (!state.path.empty() && !state.unreadable) Write(state.values, state.path, state.lastSave, nullptr);
}

// Values that were set but not saved are dropped. The save numbers go on counting: started again
// at 0, new saves would seem older than `lastWritten` and be skipped.
void Preferences::Reload() {
    State& state = Shared();
    state.values.clear();
    state.path.clear();
    state.unreadable = nullptr;
}

} // namespace Quillmont::Platform
