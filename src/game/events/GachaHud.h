#pragma once
#include "game/events/EventInfoOverlay.h"
#include "game/events/EventSidePanelItem.h"
#include "game/shell/IWindowGame.h"
#include "ui/framework/widgets/Progressbars.h"

/// Where the lucky dip is seen besides its windows.
namespace Quillmont::Game {

/// Beside the home.
class GachaEventItem final : public EventSidePanelItem {
    COMPONENT(GachaEventItem)
public:
    GachaEventItem() : EventSidePanelItem(EventType::Gacha) {}

protected:
    bool HasNews() const override;
};

/// Has a fourth step, which begins the next level.
class GachaInfoOverlay final : public EventInfoOverlay {
    COMPONENT(GachaInfoOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::Gacha;
    void Load(Base::Action<> onDone);

protected:
    void OnAwake() override;
    std::span<const KeyTime> AfterPictures() const override;

private:
    Platform::Ref<Ui::BaseButton> _levelBtn;
    Platform::Ref<Platform::Label> _levelNumber;
};

/// How far the next draw is. A number beside the bar changes while it fills.
class GachaProgressBar final : public Platform::Component {
    COMPONENT(GachaProgressBar)
public:
    void Load(int maxValue, int value);
    /// From `time` on. The number is told when the bar has got there.
    void AnimateProgress(Platform::Sequence& sequence, float time, int value);

private:
    float Value() const { return _value; }
    void UpdateValue(float value);

    Platform::Ref<Ui::Progressbar> _bar;
    Platform::Ref<Platform::Label> _currentCount, _oldCountCount, _maxCount;
    Platform::Ref<Platform::Animator> _animator;
    float _value = 0;
};

/// After a level that brought tokens: the bar fills, and each time it is full the player can draw once more.
class GachaLevelWinPanel final : public Platform::Component {
    COMPONENT(GachaLevelWinPanel)
public:
    /// The player has the tokens already.
    void Load(int addCurrencyCount);
    void AnimateProgress(Platform::Sequence& sequence, float delay);

private:
    void AddAttempt(Platform::Sequence& sequence, float time, int count);

    Platform::Ref<Platform::Label> _title, _attemptsCount, _oldAttemptsCount;
    Platform::Ref<GachaProgressBar> _progressbar;
    Platform::Ref<Platform::Animator> _animator;
    Platform::Ref<Platform::SceneObject> _particles;
    int _countAllTake = 0, _countAllOldTake = 0, _rest = 0; ///< draws after the level and before it, tokens beyond them
};

} // namespace Quillmont::Game
