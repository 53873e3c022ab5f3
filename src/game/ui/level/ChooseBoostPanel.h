#pragma once
#include "game/ui/level/IStartLevelWindow.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/Template.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Match3 {
class Replay;
}

namespace Quillmont::Game {

/// A boost that can be taken into the level. A tap takes it or puts it back; of one that the player has not got, the
/// window hears and sells some.
class ChooseBoostButton final : public Ui::BaseButton {
    COMPONENT(ChooseBoostButton)
public:
    static constexpr float ANIM_DURATION = 0.1f;

    enum class State : std::uint8_t {
        Normal = 0,
        Chosen = 1,
        Disabled = 2, ///< comes with a later level, or only shows what a replay was played with
        NeedBuy = 3,
        Unlimited = 4, ///< taken, and for a while it costs nothing
    };
    enum class ELook : std::uint8_t {
        Normal,
        Chosen,
        NeedBuy,
        Unlimited,
        Locked,
        ReplaySelected,
        ReplayNotSelected,
        Disabled
    };

    /// All that decides how a button looks.
    struct Situation {
        bool hasBoost = true;
        bool isReplay = false, isInReplay = false;
        bool isUnlocked = true;
        bool isUnlimited = false;
        bool isDebug = false;
        bool isInfinite = false; ///< a lesson gives it away
        bool isHeld = false, isChosen = false, isGotForAd = false;
    };
    static ELook LookFor(const Situation& situation);

    struct Mode {
        bool isDebug = false;
        std::shared_ptr<const Match3::Replay> replay = nullptr;
    };
    void LoadBoost(IStartLevelWindow& window, int buttonIndex, const BoostLibItem& boost, const Mode& mode);
    /// Looks again at what the player has.
    void ChangeState();
    void SetInfiniteBoostMode();
    bool IsInfinite() const { return _isInfinite; }
    /// For who keeps the player from it, or only shows how it is used.
    void SetDisabledState() { Apply(ELook::Disabled); }
    void SetTutorBoostUsingState();
    void PrepareForAnimation(float delay);
    /// Lets go of the player and of the window.
    void Clear();

    State CurrentState() const { return _state; }
    bool IsBoostChosen() const { return _state == State::Chosen; }
    bool IsBoostTryBuy() const { return _state == State::NeedBuy; }
    const BoostLibItem* Boost() const { return _boost; }
    Platform::Image* TutorialMask() const { return _tutorialMask.TryGet(); }

    /// The order of the level from which players may take it.
    static int MinLevel(int boostId);
    static bool IsUnlocked(int boostId);

protected:
    void AnimateShow() override;
    void AnimateHide() override;
    void PerformOnClick() override;
    void OnDestroyed() override;

private:
    Situation Look() const;
    void Apply(ELook look);
    void SetMark(const std::shared_ptr<const Platform::Sprite>& mark);
    void UpdateTimer();
    bool IsUnlimited() const;
    void Animate(float scale, float alpha, Platform::EEase ease, bool withCount);

    Platform::Ref<Platform::Image> _background, _boostIcon, _countMark, _tutorialMask;
    std::shared_ptr<const Platform::Sprite> _normalBackground, _chosenBackground, _disabledBackground, _chosenMark,
        _buyMark;
    Platform::Ref<Platform::CanvasGroup> _countCanvasGroup;
    Platform::Ref<Platform::Label> _countLabel, _timer, _lockLabel;
    Platform::Ref<Platform::SceneObject> _unlimitedGroup, _lockGroup, _glow;

    State _state = State::Normal;
    IStartLevelWindow* _window = nullptr;
    const BoostLibItem* _boost = nullptr;
    Mode _mode;
    bool _isInfinite = false;
    float _animDelay = 0;
    Platform::Sequence _sequence;
    std::vector<Base::Subscription> _listening; ///< to the player's boosts
};

/// The row of them, in the order in which the window names the boosts.
class ChooseBoostPanel final : public Platform::Component {
    COMPONENT(ChooseBoostPanel)
public:
    static constexpr float BUTTONS_ANIM_DELAY = 0.05f;

    /// The button has changed already. Nothing is heard of boosts that a lesson gives away.
    Base::Event<const BoostLibItem&> OnBoostClick;

    void Load(const std::vector<const BoostLibItem*>& boosts, IStartLevelWindow& window,
              const ChooseBoostButton::Mode& mode);
    bool ChangeState(int boostId); ///< false when there is no such button
    void SetInfiniteBoostMode(int boostId);
    void UpdateButtonsState();
    const std::vector<Platform::Ref<ChooseBoostButton>>& EnumerateButtons() const { return _buttons; }

    void PrepareForAnimation();
    void Show();
    void Hide();
    Base::Event<> OnShow, OnHide; ///< they have begun to come, or to go
    /// Lets go of the player and of the window.
    void Clear();

private:
    ChooseBoostButton* Find(int boostId) const;

    std::shared_ptr<Platform::Template> _buttonTemplate;
    Platform::Ref<Platform::Transform> _content;
    std::vector<Platform::Ref<ChooseBoostButton>> _buttons;
};

} // namespace Quillmont::Game
