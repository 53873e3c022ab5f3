#pragma once
#include "game/ui/rewards/UIDrop.h"
#include "platform/animation/Animator.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "ui/framework/animations/OverlayTransition.h"
#include <array>

namespace Quillmont::Game {

/// A box with something in it. The clip that opens it says when things come out, and when it is done.
class RewardOverlayPresent final : public Platform::Component {
    COMPONENT(RewardOverlayPresent)
public:
    Base::Event<> OnStartOpening, OnOpened;

    void Wait() { _animator->SetTrigger("idle"); }
    void BeginOpening() { _animator->SetTrigger("open"); }

    // Called by the clip.
    void StartOpening();
    void Open();

protected:
    void OnDisabled() override;

private:
    Platform::Ref<Platform::Animator> _animator;
    Platform::Ref<Platform::SceneObject> _glow;
    bool _startedOpening = false;
};

/// Unrolls a band over the screen and brings in a present, or something that is on the screen already. It is only gone
/// when what was won has flown away, too.
class RewardTransition : public Ui::OverlayTransition {
    COMPONENT(RewardTransition)
public:
    static constexpr float ShowDuration = 0.5f, HideDuration = 0.4f;

    /// Where the present comes from; none: it grows in its place.
    void SetPresentReference(Platform::Ref<Platform::UiRect> reference) { _reference = reference; }
    void SetPresentEnabled(bool enabled) { _presentEnabled = enabled; }
    void SetExistingDrop(Platform::Ref<UIDrop> existingDrop, float endScale);
    void CompleteOverlay(); ///< all has flown away

    void Show() override;
    void Hide() override;
    bool NeedClickForHide() const override { return false; }
    void Stop(); ///< and tells nobody

protected:
    /// Fills the sequence, which ends when the present is there.
    virtual void ShowPresent(Platform::Sequence& sequence);
    virtual void AdditionalHide(Platform::Sequence&) {} ///< what goes together with the band
    Platform::UiRect& BackGround() const { return *_backGround; }
    Platform::UiRect& Present() const { return _present->Owner().GetRect(); }

private:
    void BringExistingDrop(Platform::Sequence& sequence);
    void OnShownPart();
    void OnHiddenPart();

    Platform::Ref<Platform::UiRect> _backGround, _reference;
    Platform::Ref<RewardOverlayPresent> _present;
    Platform::Ref<Platform::CanvasGroup> _shining;
    bool _presentEnabled = true;
    Platform::Ref<UIDrop> _existingDropToGive;
    float _existingDropEndScale = 1;
    int _shownParts = 0, _hiddenParts = 0;
    Platform::Sequence _sequence, _presentSequence;
};

/// The present goes to a place of its own, and a title comes out from behind the band.
class QuestRewardTransition final : public RewardTransition {
    COMPONENT(QuestRewardTransition)
public:
    void Prepare() override;

protected:
    void ShowPresent(Platform::Sequence& sequence) override;
    void AdditionalHide(Platform::Sequence& sequence) override;

private:
    Platform::Ref<Platform::UiRect> _title, _presentPosition, _titlePosition;
};

/// For overlays that animate by themselves: only the curtain of a scene makes way. A tap closes them.
class CurtainTransition : public Ui::OverlayTransition {
    COMPONENT(CurtainTransition)
public:
    void Show() override;
    void Hide() override { OnCompleteHide(); }

protected:
    CurtainTransition() = default;
};
class ChapterCompleteTransition final : public CurtainTransition {
    COMPONENT(ChapterCompleteTransition)
};
class DecorRewardTransition final : public CurtainTransition {
    COMPONENT(DecorRewardTransition)
};
class ReturnRewardTransition final : public CurtainTransition {
    COMPONENT(ReturnRewardTransition)
};

/// Through six points: level from `start`, and upright into `end`; or straight.
std::array<Platform::Vec3, 6> GetFlyPath(Platform::Vec3 start, Platform::Vec3 end, bool linear);

} // namespace Quillmont::Game
