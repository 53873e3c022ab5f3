#pragma once
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/IconButton.h"

namespace Quillmont::Game {

class WinStreakController;

/// One of five levels won in a row.
class WinStreakBag final : public Platform::Component {
    COMPONENT(WinStreakBag)
public:
    enum class EMark : std::uint8_t { Check, Cross };

    int Level() const { return _level; }
    /// Out of sight, with a mark on all that were reached, and light behind the last of them.
    void Prepare(int reachedLevel, EMark mark);
    void HideBags() { PlayAnim("prepare"); }
    void PlayShow() { PlayAnim("on"); }
    /// It has just been won.
    void PlayAction(Base::Action<> onDone);
    void OnAnimateActionDone(); ///< told by the clip
    void HideShine() { _currentBagShine->SetActive(false); }
    void SetInfoIdle();

private:
    void PlayAnim(std::string_view name) { _bagAnim->Play(name); }

    Platform::Ref<Platform::Animator> _bagAnim;
    Platform::Ref<Platform::SceneObject> _checkIcon, _crossIcon, _currentBagShine, _factor;
    int _level = 0;
    Base::Action<> _onActionDone;
};

class WinStreakProgressbar final : public Platform::Component {
    COMPONENT(WinStreakProgressbar)
public:
    void SetLevel(int level);
    void AnimateNewLevel(int level, Base::Action<> onDone);
    void OnAnimateNewLevelDone(); ///< told by the clip
    void SetStateAnimator(bool isEnabled) { _animator->SetEnabled(isEnabled); }

private:
    Platform::Ref<Platform::Animator> _animator;
    Base::Action<> _onDone;
};

/// How many levels were won in a row, and what that brings: a drawer that slides out below a window when it rests.
/// Without winning streaks in the game it stays where it is.
class WinStreakPanel final : public Platform::Component {
    COMPONENT(WinStreakPanel)
public:
    inline static Platform::Ref<WinStreakPanel> CurrentInstance; ///< the one that was filled last

    // One of these first.
    void LoadFromStartLevel();
    void LoadFromLoseLevel(); ///< what the player is about to lose
    void LoadFromLevelWin();  ///< as it was before the level
    void LoadInfoState();     ///< all bags at rest, to tell what they are

    /// Comes up to this height while its bags appear one after the other.
    void AnimateShowBags(float endPanelY, Base::Action<> onDone = nullptr, float delay = 0);
    /// On to the level that the streak has now.
    void AnimateNewLevel(Base::Action<> onDone);
    /// Adds the flight of the last bag's "x2" to the money that it doubles. The answer is when the money may change, in
    /// seconds from now.
    float AnimateX2Drop(Platform::Sequence& sequence, Platform::Vec3 endPos, Platform::Vec3 preEndPos);
    void HideBags();
    /// Lets go of whoever waits for it.
    void Clear();

    bool IsReadyForInteraction() const { return _isReady; }
    Base::Event<> ReadyForInteractionEvent;
    Ui::BaseButton& GetButton() const { return *_button; }

    // A lesson points at the bar.
    void ShowAnimationForTutor();
    void StopAnimationForTutor();

protected:
    void OnAwake() override;
    void OnEnabled() override { WantFrames(true); }
    void OnFrame() override;
    void OnDestroyed() override;

private:
    /// What bar and bags are to show, as soon as their animators can play.
    struct Content {
        int barLevel = 0, reachedLevel = 0;
        WinStreakBag::EMark mark = WinStreakBag::EMark::Check;
    };
    static WinStreakController& Controller();
    void Init();

    Platform::Ref<Platform::UiRect> _transform, _rectProgress, _x2Transform;
    std::vector<Platform::Ref<WinStreakBag>> _bags;
    Platform::Ref<Ui::BaseButton> _button;
    Platform::Ref<Platform::SceneObject> _activeContent, _lockContent, _loseContent, _x2FlyObject, _x2FlyTrail, _shine;
    Platform::Ref<Platform::Label> _lockDescription, _loseDescription;
    Platform::Ref<WinStreakProgressbar> _progressbar;
    Platform::Ref<Platform::Image> _x2Image;
    float _tutorWidth = 0;
    float _dur = 0.025f; ///< the unit of its movements, in seconds

    Platform::Sequence _sequence, _tutorSequence;
    std::optional<Content> _content; ///< until it is shown
    bool _isReady = false;
};

} // namespace Quillmont::Game
