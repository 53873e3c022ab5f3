#pragma once
#include "game/player/library/LocalLibraryProvider.h"

namespace Quillmont::Game {

/// Holds the document that all libraries speak from. Items of older documents stay in memory, so whoever holds one
/// reads old values, but never freed ones.
class GameLibraryController final : public Base::Instance<GameLibraryController>, public Base::Trackable {
public:
    /// Whenever source or actuality are set, to the same values too.
    static Base::Event<>& StatusChangedEvent();

    LibrariesData* CurrentData() const { return _documents.empty() ? nullptr : _documents.back().get(); }
    const std::string& CurrentUrl() const { return _url; }
    LibrarySource CurrentSource() const { return _source; }
    bool CurrentIsActual() const { return _isActual; } ///< the server knows no newer one

    /// Answers once, with what went wrong or an empty text.
    void LoadDataFromLocal(Base::Action<const std::string&> onDone);
    /// Loads all libraries. When one of them fails, the error is passed on and the old document stays.
    void SetData(std::shared_ptr<LibrariesData> document, bool withLocalBackup, const std::string& url,
                 LibrarySource source, bool isActual);
    void ChangeStatus(LibrarySource source, bool isActual);

    /// A document from the server is on trial until a start has reached the home with it; else the next one begins with
    /// what came with the program. False for one that has failed twice: nobody may use it.
    bool TryBeginTrial(const std::string& digest);
    void PassTrial();

    struct VersionInfo {
        std::optional<std::string> name; ///< none without a document
        bool isOverridden = false;
    };
    static VersionInfo GetCurrentVersionInfo();
    static std::optional<std::string> GetCurrentVersionForLog() { return GetCurrentVersionInfo().name; }
    static std::string GetCurrentVersionForShow();

private:
    bool TryUse(const LocalLibraryProvider::Found& found);

    std::vector<std::shared_ptr<LibrariesData>> _documents; ///< the last one counts
    std::string _url;
    LibrarySource _source = LibrarySource::Undefined;
    bool _isActual = false;
    bool _isTrialOurs = false; ///< it was begun by this start
};

} // namespace Quillmont::Game
