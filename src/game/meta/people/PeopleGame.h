#pragma once
#include "game/meta/people/IPeopleGame.h"

namespace Quillmont::Game {

/// Answers people from the bundles that came with the game and from the player's record. Without a player everybody
/// wears the default look, and nothing is kept.
class PeopleGame final : public IPeopleGame, public Base::Trackable {
public:
    void LoadBundle(const Core::BundleLibItem& item, OnBundle done) override;
    int SelectedSkin(int npc, int bodyPart) const override;
    void SelectSkin(int npc, const NpcSkinLibItem& skin) override;
    bool IsQuestCompleted(int quest) const override;

private:
    std::map<std::string, std::weak_ptr<Platform::Bundle>> _open;
};

} // namespace Quillmont::Game
