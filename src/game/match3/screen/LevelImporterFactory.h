#pragma once
#include "base/Json.h"
#include "engine/core/JsonLevelImporter.h"
#include "game/match3/Names.h"
#include <map>

namespace Quillmont::Game::M3 {

/// Which levels came with the game, by their order.
struct LevelsCacheInfo {
    struct LevelInfo {
        int level = 0;
        std::string fileName;
        void Fields(Base::JsonFields& fields);
    };
    std::vector<LevelInfo> levels, eventLevels;
    void Fields(Base::JsonFields& fields);

    const std::vector<LevelInfo>& Of(bool isEventLevel) const { return isEventLevel ? eventLevels : levels; }
};

/// Finds level files: those that came with the game, those that were downloaded, and those of the server, in that
/// order; when all fail, a shipped level of the same order takes the place, for some minutes. What cannot be read as a
/// level is passed over. A file name is a path such as "level/main/017.json", or begins with "eventLevel".
class LevelImporterFactory final : public Base::Trackable, public Base::Instance<LevelImporterFactory> {
public:
    using Importer = std::shared_ptr<const JsonLevelImporter>;
    /// The address of a file on the server for static files.
    using GetUrl = std::function<std::string(const std::string& fileName)>;
    explicit LevelImporterFactory(GetUrl getFullStaticUrl) : _getFullStaticUrl(std::move(getFullStaticUrl)) {}

    /// Answers once, perhaps inside the call: with an importer, or with what went wrong.
    void CreateImporterFromFileAsync(const std::string& fileName, int levelOrder, Action<Importer, std::string> onDone);

    const LevelsCacheInfo& ShippedLevels();
    bool CheckInStreamingAssets(const std::string& fileName, bool isEventLevel);
    /// It neither came with the game nor was it downloaded.
    bool CheckForUpdate(const std::string& fileName, bool isEventLevel);

    /// Remembers which of these files are missing.
    void FindLevelsForDownload(std::span<const std::string> levels, std::span<const std::string> eventLevels = {});
    /// Fetches those that are missing, side by side. Each is tried once; a level that is played looks for its file
    /// again.
    void UpdateLevels(Action<> onDone);
    int GetDownloadedLevelCount() const;
    std::size_t LevelsForDownloadCount() const { return _levelsForDownload.size(); }

    struct Download {
        std::string fileName;
        int state = 0; ///< 0 waits, 1 was handled, -1 failed
    };
    /// In their order. A new look for missing levels makes another list.
    const std::vector<std::shared_ptr<Download>>& LevelsForDownload() const { return _levelsForDownload; }
    void DownloadLevel(const std::string& fileName, Action<bool> onDone);

private:
    struct Lookup {
        std::string fileName;
        int levelOrder;
        Action<Importer, std::string> onDone;
        std::string error = "error";
        bool wasAwaited = false; ///< and did not come
    };

    static bool IsEventLevel(const std::string& fileName) { return fileName.starts_with("eventLevel"); }
    static std::optional<std::string> ShippedPath(const std::string& fileName);
    static std::optional<std::string> StoredPath(const std::string& fileName); ///< none when it would leave its folder

    static Importer TryCreateImporter(const std::string& text, const std::string& fileName, int levelPreprod,
                                      const std::string& provider, std::string& error);
    /// Null when there is none, or none that can be played.
    static Importer TryReadLevel(const std::optional<std::string>& path, const std::string& fileName, int levelPreprod,
                                 const std::string& provider, std::string& error);
    Importer TryFindOnDevice(Lookup& lookup);
    /// Without a time-out it may take as long as anything comes.
    void DownloadFromServer(const std::string& fileName, Action<Importer, std::string> onDone, float timeout = 0);
    void FinishWithSubstitute(Lookup& lookup);
    bool DidNotComeLately(const std::string& fileName) const;

    GetUrl _getFullStaticUrl;
    std::optional<LevelsCacheInfo> _levelsCache;
    std::map<std::string, double> _missedAt; ///< files that another level took the place of, and when
    std::vector<std::shared_ptr<Download>> _levelsForDownload;
};

} // namespace Quillmont::Game::M3
