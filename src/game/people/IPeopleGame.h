#pragma once
#include "base/Callback.h"
#include "base/Instance.h"
#include "game/player/library/CharacterLibraries.h"
#include "platform/assets/Bundle.h"

namespace Quillmont::Game {

/// What people need of the rest of the game. Without an instance nobody can be loaded, and everybody wears the default
/// look.
class IPeopleGame : public Base::Instance<IPeopleGame> {
public:
    using OnBundle = Base::Action<std::shared_ptr<Platform::Bundle>>;
    virtual ~IPeopleGame() = default;

    /// Exactly one answer, now or later: the bundle with all that it holds, or none when it cannot be had.
    virtual void LoadBundle(const Core::BundleLibItem& item, OnBundle done) = 0;

    /// What the player has chosen for a part of somebody's body; 0 is the default look.
    virtual int SelectedSkin(int npc, int bodyPart) const = 0;
    virtual void SelectSkin(int npc, const NpcSkinLibItem& skin) = 0; ///< a default one takes off
    /// Guests of a chapter leave after a certain quest.
    virtual bool IsQuestCompleted(int quest) const = 0;
};

} // namespace Quillmont::Game
