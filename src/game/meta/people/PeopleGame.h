#pragma once
#include "game/people/IPeopleGame.h"

namespace Quillmont::Game {

/// Answers people from the game's bundles and from the player's record. Without a player everybody
/// wears the default look, and nothing is kept.
class PeopleGame final : public IPeopleGame {
public:
    void LoadBundle(const Core::BundleLibItem& item, OnBundle done) override;
    int SelectedSkin(int npc, int bodyPart) const override;
    void SelectSkin(int npc, const NpcSkinLibItem& skin) override;
    bool IsQuestCompleted(int quest) const override;
};

} // namespace Quillmont::Game
