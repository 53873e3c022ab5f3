#pragma once
#include "game/player/events/StickerAlbumEventController.h"
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "ui/framework/widgets/DragAndDrop.h"

/// What the pages of the album are made of. All of it moves by clips, which tell when they are done.
namespace Quillmont::Game {

/// A place for a sticker; also the sticker that waits to be put there.
class StickerSlot final : public Platform::Component, public Ui::ISlot {
    COMPONENT(StickerSlot)
public:
    /// A loose one shows the sticker itself.
    void Load(const StickerLibItem& sticker, const StickerAlbumEventController& album, bool isLoose);
    const StickerLibItem* Sticker() const { return _shown; } ///< null before the first `Load`
    /// It comes from there and is pressed flat.
    void ClaimSticker(Platform::Vec3 from, Base::Action<> onDone);
    void ShowNew();
    void SetWaiting(bool isWaiting) { _waits->SetActive(isWaiting); } ///< for the sticker that comes next

protected:
    void OnDestroyed() override;

private:
    void Play(const char* state);
    void OnStickerClaimed();
    void OnShownNew() { _animator->SetEnabled(false); }

    Platform::Ref<Platform::Image> _slot, _sticker, _splash;
    Platform::Ref<Platform::SceneObject> _waits;
    Platform::Ref<Platform::Animator> _animator;
    const StickerLibItem* _shown = nullptr;
    Base::Action<> _onStickerClaimed;
    Platform::Tween _flight;
};

class StickerPage final : public Platform::Component {
    COMPONENT(StickerPage)
public:
    const std::vector<Platform::Ref<StickerSlot>>& Slots() const { return _slots; }
    Platform::Animator& Animator() const { return *_animator; }

private:
    std::vector<Platform::Ref<StickerSlot>> _slots;
    Platform::Ref<Platform::Animator> _animator;
};

/// Turns one page. Each callback comes once.
class StickerPageFlipper final : public Platform::Component {
    COMPONENT(StickerPageFlipper)
public:
    /// The animators may be null, for pages on which nothing is.
    void FlipPage(bool isForward, Base::Action<> onBetweenPages, Platform::Animator* from, Platform::Animator* to,
                  Base::Action<> onDone);

private:
    void OnBetweenPages() { std::exchange(_onBetweenPages, nullptr)(); }
    void OnFlipped() { std::exchange(_onDone, nullptr)(); }

    Platform::Ref<Platform::Animator> _animator;
    Base::Action<> _onBetweenPages, _onDone;
};

/// One mark of those that tell how full a page is.
class StickerAlbumProgressItem final : public Platform::Component {
    COMPONENT(StickerAlbumProgressItem)
public:
    bool Complete() const { return _completionMark->IsActive(); }
    void SetComplete(bool isComplete);
    void AnimateCompletion(Base::Action<> onDone);

private:
    void OnAnimationFinished();

    Platform::Ref<Platform::SceneObject> _completionMark;
    Platform::Ref<Platform::Animator> _animator;
    Base::Action<> _onAnimated;
};

} // namespace Quillmont::Game
