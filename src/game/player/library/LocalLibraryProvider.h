#pragma once
#include "base/Event.h"
#include "game/player/library/LibrariesData.h"

namespace Quillmont::Game {

enum class LibrarySource : std::int32_t { Undefined = 0, Server = 1, Cache = 2, Embed = 3 };

/// Finds a document without the network: the copy that the device keeps, or the one that came with the program, after
/// an update or when the copy is of no use. A copy is replaced only by a whole document.
class LocalLibraryProvider {
public:
    // In the preferences:
    static constexpr const char* URL_KEY = "localLibraryUrl";       ///< where the copy came from
    static constexpr const char* LOCALE_KEY = "localLibraryLocale"; ///< its language; none in older ones

    struct Found {
        std::shared_ptr<LibrariesData> document; ///< none when nothing can be read
        std::string url;
        LibrarySource source = LibrarySource::Undefined;
    };
    using Callback = Base::Action<const Found&>;

    /// Reads on a worker and answers once. A copy that can't be trusted is only taken when nothing else can be read.
    static void TryGetLibrariesData(bool isCopyTrusted, Callback callback);
    /// For a copy that can be read but not used.
    static void ReplaceLibrariesData(Callback callback);
    /// Throws when it can't be written; the copy is then as it was.
    static void SaveLibrariesData(const LibrariesData& document, const std::string& url);
};

} // namespace Quillmont::Game
