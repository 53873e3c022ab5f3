#pragma once
#include "game/player/events/CollectionEventController.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "ui/framework/widgets/Progressbars.h"

/// What the window, the overlay and the panel of the event share that has something to collect.
namespace Quillmont::Game {

/// What is counted, as it lies on the board.
std::shared_ptr<const Platform::Sprite> CollectiblePicture(CollectionEventController::CollectionTarget target);

/// How far the present step is, what it pays, and how long the event lasts.
class CollectionProgressBar final : public Platform::Component {
    COMPONENT(CollectionProgressBar)
public:
    void Load(std::optional<int> collected = {}); ///< what the player has now, if nothing is said
    void SetProgress(int collected);
    void AnimateProgressBar(int oldValue, int newValue, int maxValue, Base::Action<> onDone);
    void Clear();

    UIDrop& Reward() const { return *_reward; }
    Platform::CanvasGroup& RewardGroup() const { return *_rewardGroup; }
    Platform::UiRect& Collectible() const { return _collectible->Owner().GetRect(); }

protected:
    void OnFrame() override;

private:
    void UpdateProgressBar(float value, int maxValue);

    Platform::Ref<Ui::Progressbar> _progressbar;
    Platform::Ref<Platform::Label> _progressLabel, _endTimer;
    Platform::Ref<Platform::Image> _collectible;
    Platform::Ref<UIDrop> _reward;
    Platform::Ref<Platform::CanvasGroup> _rewardGroup;
    int _shownTime = -1;
    float _value = 0;
    Platform::Tween _currentTween;
};

/// One step: a jar, and what it pays when it is full.
class CollectionWindowItem final : public Platform::Component {
    COMPONENT(CollectionWindowItem)
public:
    enum class State : std::int32_t { Completed = 0, Current = 1, NotCompleted = 2 };
    void Load(State state, int order, const Drops& drops);
    bool IsCurrent() const { return _state == State::Current; }

private:
    State _state = State::NotCompleted;
    Platform::Ref<Platform::Label> _order;
    std::vector<Platform::Ref<Platform::SceneObject>> _looks; ///< by state
    Platform::Ref<UIDrop> _reward;
    Platform::Ref<Platform::CanvasGroup> _rewardGroup;
};

} // namespace Quillmont::Game
