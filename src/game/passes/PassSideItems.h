/*
 * Declares one side panel item with the whole behaviour, and two final classes that differ in the
 * flag they give its constructor.
 */
#pragma once
#include "game/player/passes/BattlePass.h"
#include "game/ui/hud/SidePanels.h"

namespace Quillmont::Game {

/// A battle pass beside the home.
class BattlePassSidePanelItem : public WithIconSidePanelItem {
    COMPONENT(BattlePassSidePanelItem)
public:
    // Can be empty, so check it before use.
    const BattlePass::PassRef& Pass() const;

protected:
    explicit BattlePassSidePanelItem(bool isShort) : _isShort(isShort) {}
    void OnAwake() override;
    std::optional<std::int64_t> LeftTime() const override;
    const Core::BundleLibItem* Bundle() const override;
    bool HasNews() const override;
    void Open() override;

private:
    // Picks both the pass and the activation event to follow; the constructor sets it, so OnAwake
    // can rely on it.
    bool _isShort;
    Base::Subscription _activation;
};

class BattlePassRegularSidePanelItem final : public BattlePassSidePanelItem {
    COMPONENT(BattlePassRegularSidePanelItem)
public:
    BattlePassRegularSidePanelItem() : BattlePassSidePanelItem(false) {}
};

class BattlePassShortSidePanelItem final : public BattlePassSidePanelItem {
    COMPONENT(BattlePassShortSidePanelItem)
public:
    BattlePassShortSidePanelItem() : BattlePassSidePanelItem(true) {}
};

} // namespace Quillmont::Game
