#pragma once
#include "base/Event.h"

namespace Quillmont::Core {

/// Who may use the tools of those who build the game and look after it: everybody in a build for developers, and in one
/// for players an admin whom the server has confirmed since the program began. What a save or the preferences say of
/// somebody opens nothing.
class Testers {
public:
    static bool MayUseTools();
    /// The server says that the player is an admin.
    static void ConfirmAdmin();
    static Base::Event<>& OnConfirmed();

    /// Whether another server, another library and another attribution count, which the tools write down for later
    /// runs. In a build for players they do from an admin's restart of the game until the program ends.
    static bool OverridesCount();
    static void NoteRestart();

    static void Reset(); ///< as at the start of the program; for tests
};

} // namespace Quillmont::Core
