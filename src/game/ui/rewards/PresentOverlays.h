#pragma once
#include "game/player/library/RewardLibraries.h"
#include "game/ui/hud/CounterPanels.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/tween/Tween.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// One boost as a present. A tap takes it.
class BoostDropOverlay final : public Ui::Overlay {
    COMPONENT(BoostDropOverlay)
public:
    void Load(const DropItem& boost, Base::Action<> onDone);

protected:
    void AttachListeners() override;
    void DetachListeners() override;
    void PerformDispose() override;

private:
    Platform::Ref<Platform::Label> _title;
    Platform::Ref<UIDrop> _drop;
    Platform::Ref<SoftCurrencyPanel> _softPanel;
    Platform::Ref<HardCurrencyPanel> _hardPanel;
};

/// Friends stand on both sides of what a player finds who comes back after a long time. A tap lets it fly to the HUD.
class ReturnRewardOverlay final : public Ui::Overlay {
    COMPONENT(ReturnRewardOverlay)
public:
    void Load(const RewardLibItem& reward, Base::Action<> onDone);
    void OnHideTriggered() override;

protected:
    void AttachListeners() override;
    void PerformHidden() override;
    void ClearAnimation() override;

private:
    void CreateDrops();
    Platform::Sequence Bob(UIDrop& drop, float delay);

    Platform::Ref<Platform::Label> _title, _subtitle;
    std::vector<Platform::Ref<Platform::UiRect>> _leftPeople, _rightPeople; ///< those who come first come first here
    Platform::Ref<Platform::Transform> _topRow, _bottomRow;
    std::shared_ptr<Platform::Template> _dropTemplate;

    Drops _drops;
    std::vector<Platform::Ref<UIDrop>> _items;
    Platform::Sequence _coming;
    std::vector<Platform::Sequence> _bobbing;
    bool _isTaken = false;
};

} // namespace Quillmont::Game
