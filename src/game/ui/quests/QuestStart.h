#pragma once
#include "game/player/library/QuestLibraries.h"

namespace Quillmont::Game {

/// How a quest begins, wherever the player chooses it: it is paid once, and played where it belongs.
class QuestStart {
public:
    /// Whether it can be paid now, once everything that it shows is there. What stands against it, the player is told;
    /// `from` names the caller for the log.
    static void Prepare(const QuestLibItem& quest, const std::string& from, Base::Action<bool> onDone);

    enum class EResult { Refused, Elsewhere, Paid };
    /// Elsewhere: the player is taken to its place and pays there. What was paid here begins with
    /// `Player::ExecuteLastQuestProcess`.
    static EResult Pay(const QuestLibItem& quest);

    /// One that nobody plays is done as soon as it is paid. False for all others.
    static bool TryComplete(const QuestLibItem& quest);
};

} // namespace Quillmont::Game
