#pragma once
#include "game/ui/rewards/RewardBars.h"
#include "game/ui/rewards/RewardTransition.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// A reward to be shown, and what is to be done with it.
struct Reward {
    enum class DropManagement : std::int32_t {
        All = 0,  ///< the player gets it when it is shown
        Fake = 1, ///< the player has it; only the counters follow
        None = 2, ///< it is only looked at
    };

    Drops drops{};
    Base::Action<> onDone{}; ///< called once, when all has gone
    DropManagement dropManagement = DropManagement::All;
    std::string title{};
    bool setNpcSkins = true, setDecorSkins = true;
    float stays = 0;                                    ///< seconds after which it goes without a tap; 0 is for ever
    bool showPresent = false;                           ///< it lies in a box that is to be opened
    Platform::Ref<Platform::UiRect> presentReference{}; ///< where that box comes from
    std::string placeTag{}, logType{}, status{};        ///< for the report; none without a type

    // In place of the drops.
    Platform::Ref<UIDrop> existingDrop{}; ///< is on the screen already; it flies there
    std::vector<UIDrop::Data> uiOnly{};   ///< no reward at all
    float scale = 1;
};

/// Shows what was won on a band across the dimmed screen. A tap opens the present, if there is one; the next lets
/// everything fly to the counters.
class RewardOverlay final : public Ui::Overlay {
    COMPONENT(RewardOverlay)
public:
    /// Before each show, while it is not shown.
    void Load(Reward reward);
    void OnHideTriggered() override;

protected:
    void AttachListeners() override;
    void DetachListeners() override;
    void PerformHidden() override;
    void ClearAnimation() override;
    void PerformDispose() override { Settle(); }

private:
    struct Piece {
        Platform::Ref<UIDrop> drop;
        float scale = 1;
        bool hasLanded = false;
    };
    enum class EStep { Coming, Present, Drops, Leaving };

    void Report() const;
    void CreateDrops();
    void OnTransitionShown();
    void PopIn();
    void Await(EStep step);
    void SetHintShown(bool isShown);
    void Unpack();
    void TakeOut();
    void Fly();
    void SetLayoutsOn(bool areOn);
    Platform::Vec3 DestinationOf(const DropItem& item) const;
    void Land(std::size_t index);
    void Settle();
    RewardTransition& OwnTransition() const { return static_cast<RewardTransition&>(*Transition()); }

    Platform::Ref<Platform::UiRect> _background, _presentContainer;
    Platform::Ref<RewardOverlayPresent> _present;
    Platform::Ref<Platform::Label> _title, _description;
    Platform::Ref<Platform::UiRect> _ribbon;
    Platform::Ref<Platform::Transform> _dropAppearPosition, _dropSupportPosition;
    Platform::Ref<Platform::Transform> _defaultHealthPosition, _defaultHardPosition, _defaultSoftPosition,
        _defaultPlayPosition, _defaultWardrobePosition;
    std::shared_ptr<Platform::Template> _flyEffect, _landEffect;
    Platform::Ref<Platform::LinearLayout> _dropLayout;
    Platform::Ref<DropInstantiator> _dropInstantiator;
    Platform::Ref<RewardOverlayPanel> _rewardOverlayPanel;

    Reward _reward;
    EStep _step = EStep::Coming;
    bool _isWaiting = false;    ///< for a tap
    std::vector<Piece> _pieces; ///< in the order in which they fly
    std::vector<Platform::Ref<Platform::SceneObject>> _rows, _effects;
    Platform::Sequence _hint, _motion, _wait;
    Base::Subscription _taps, _opening, _opened;
};

} // namespace Quillmont::Game
