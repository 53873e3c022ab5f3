#pragma once
#include "game/player/Player.h"
#include "game/services/server/GameRequestController.h"
#include "game/services/server/ILibraryBundles.h"

namespace Quillmont::Game {

/// Finds out which version of the library the player gets, and brings it: the one of all players, that of a test, or
/// that of a developer. A document comes into force when it is whole and its bundles are there; until then, and if
/// nothing works, the game keeps the one it has. Runs once at each start, and lives until it has called back.
class LibrarySwitch final : public std::enable_shared_from_this<LibrarySwitch> {
public:
    using Done = Base::Action<>;
    using Libraries = GameRequestController::Libraries;

    LibrarySwitch(Libraries offered, std::shared_ptr<const InitControlData> control)
        : _offered(std::move(offered)), _control(std::move(control)) {}

    /// Calls back when the start has what it needs.
    void Run(Done onDone);

private:
    using LibraryData = GameRequestController::LibraryData;
    using AbTest = InitConnectionResponse::AbTestingItemData;

    struct Candidate {
        std::string libver, url;
        Player::LibraryMode mode;
        int abId = 0;
        std::string abTrack, abName;
    };
    struct Outcome {
        bool success = false, canRetry = false, currentLibraryUsed = false;
    };
    using OnOutcome = Base::Action<Outcome>;

    // What comes into question, the most wanted last.

    void FindCandidates(Done onDone);
    void AddMain();
    void AddCurrentTest();
    void TryEnterTest(Done onDone);
    void AddHack();
    bool NeedsToLeaveHack() const;
    const AbTest* FindTest(int id) const;
    /// Of the player's test; null when he must leave it.
    const LibraryData* FindVariant() const;

    // Trying them.

    void TryCandidate(std::size_t count, OnOutcome onDone); ///< the last of so many
    void Bring(const Candidate& candidate, OnOutcome onDone);
    void Confirm(const Candidate& candidate, const OnOutcome& onDone);
    void Read(const Candidate& candidate, const std::string& text, OnOutcome onDone);
    struct Document {
        std::shared_ptr<LibrariesData> data; ///< null when it can't be read
        std::string digest;
    };
    void Accept(const Candidate& candidate, const Document& document, OnOutcome onDone);
    void CheckBundles(LibrariesData& document, Base::Action<bool> onDone) const;
    static void Note(const Candidate& candidate);

    void CheckCurrentLibrary(Done onDone);
    void AskForHelp(const ILibraryBundles::Bundles& bundles, Done onDone);
    void CheckCurrentBundles(ILibraryBundles::Bundles bundles, Done onDone);

    const Libraries _offered;
    const std::shared_ptr<const InitControlData> _control;
    std::vector<Candidate> _candidates;
};

} // namespace Quillmont::Game
