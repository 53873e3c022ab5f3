#pragma once
#include "game/player/economy/Drops.h"
#include "game/ui/hud/HudCounter.h"
#include "platform/tween/Tween.h"

/// Copies of the HUD's counters that come over a reward, so that players see where it goes.
namespace Quillmont::Game {

/// Slides in beyond an edge of the screen and out again, if it is needed for what was won.
class RewardBar : public Platform::Component {
    COMPONENT(RewardBar)
public:
    void SetShowSequence(Platform::Sequence& sequence);
    void SetHideSequence(float delay, Platform::Sequence& sequence);

protected:
    RewardBar() = default;
    void SetShown(bool canShow);
    bool CanShow() const { return _canShow; }
    /// Once after each load.
    void Bump(Platform::Ref<Platform::UiRect> icon, float startDelay, Platform::Sequence& sequence);

private:
    float _outside = 250; ///< where it waits, from its place
    bool _canShow = false;
    std::vector<Platform::Ref<Platform::UiRect>> _bumped;
};

/// Lives and money.
class TopRewarOverlayPanel final : public RewardBar {
    COMPONENT(TopRewarOverlayPanel)
public:
    void Load(const Drops* drops);
    void SetDropFlySequence(const DropItem& item, float startDelay, Platform::Sequence& sequence);
    void Clear();

private:
    void ShowLives();
    void ShowTimer();
    void ShowMoney();

    Platform::Ref<Platform::Label> _livesCounter, _livesTimer;
    Platform::Ref<Platform::SceneObject> _inifinity;
    Platform::Ref<HudCounter> _hardCounter, _softCounter;
    Platform::Ref<Platform::UiRect> _livesIcon, _hardIcon, _softIcon;
    std::vector<Base::Subscription> _listening;
};

/// The buttons behind which boosts wait.
class BottomRewarOverlayPanel final : public RewardBar {
    COMPONENT(BottomRewarOverlayPanel)
public:
    void Load(const Drops* drops);
    void SetDropFlySequence(const DropItem& item, float startDelay, Platform::Sequence& sequence);
    void Clear() { SetShown(false); }

private:
    Platform::Ref<Platform::Label> _levelNumber;
    Platform::Ref<Platform::UiRect> _level;
};

/// Both of them.
class RewardOverlayPanel final : public Platform::Component {
    COMPONENT(RewardOverlayPanel)
public:
    void Load(const Drops* drops); ///< null: none of them is needed
    void SetShowSequence(Platform::Sequence& sequence);
    /// `startDelay` is when the item arrives.
    void SetDropFlySequence(const DropItem& item, float startDelay, Platform::Sequence& sequence);
    void SetHideSequence(float delay, Platform::Sequence& sequence);
    void Clear();

private:
    Platform::Ref<TopRewarOverlayPanel> _topPanel;
    Platform::Ref<BottomRewarOverlayPanel> _bottomPanel;
};

} // namespace Quillmont::Game
