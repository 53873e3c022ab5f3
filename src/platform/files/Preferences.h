#pragma once
#include "platform/loop/AsyncOperation.h"
#include <atomic>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Quillmont::Platform {

/// One save of the preferences.
class PreferencesSave final : public AsyncOperation {
public:
    bool IsDiskFull() const { return _isDiskFull; }

private:
    friend class Preferences;
    std::atomic<bool> _isDiskFull = false;
};

/// The store of small values by name, in one file of the data folder. Reading and setting work in memory; Save writes
/// everything as one, on a worker, so that it may be called every few frames. A crash leaves the last whole store. What
/// is damaged is set aside under another name; what can't be read is left alone, and then nothing is saved.
class Preferences {
public:
    static bool Has(std::string_view key);
    /// An empty text is a value; a missing key, or a number under it, gives the fallback.
    static std::string GetText(std::string_view key, std::string_view fallback = {});
    /// What the store before the last one had; reads its file.
    static std::string GetTextBefore(std::string_view key);
    static int GetInt(std::string_view key, int fallback = 0);
    static void SetText(std::string_view key, std::string value);
    static void SetInt(std::string_view key, int value);
    static void Delete(std::string_view key);

    /// Ends when what is set now is on the disk; its fault, which is logged as well, tells what went wrong.
    static std::shared_ptr<PreferencesSave> Save();
    /// Writes at once, in this call, if anything was saved since the last write. Runs by itself when the program ends.
    static void Flush();
    /// Forgets what is in memory and reads the file of the present data folder when next asked.
    static void Reload();
};

} // namespace Quillmont::Platform
