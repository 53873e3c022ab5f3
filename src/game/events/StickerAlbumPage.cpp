/*
 * Drives the moving parts of the sticker album: the slots, the turning of pages and the completion
 * marks. The animated steps share one pattern: the caller's action is stored, an animation is
 * started, and a registered operation reports its end and calls the action. Animators of slots and
 * marks are enabled only while they play, so that at rest the state set by code stands.
 */
#include "game/events/StickerAlbumPage.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

// --- A place

DECLARE_COMPONENT(StickerSlot, Component) {
    type.Field("slot", &StickerSlot::_slot)
        .Field("sticker", &StickerSlot::_sticker)
        .Field("splash", &StickerSlot::_splash)
        .Field("waits", &StickerSlot::_waits)
        .Field("animator", &StickerSlot::_animator)
        .Operation("OnStickerClaimed", &StickerSlot::OnStickerClaimed)
        .Operation("OnShownNew", &StickerSlot::OnShownNew);
}

void StickerSlot::Load(const StickerLibItem& sticker, const StickerAlbumEventController& album, bool isLoose) {
    _shown = &sticker;
    // A loose sticker is drawn in place of the slot itself, so the separate sticker image is
    // hidden even if it has been collected.
    _slot->SetSprite(isLoose ? album.GetStickerSprite(sticker) : album.GetSlotSprite(sticker));
    _sticker->SetSprite(album.GetStickerSprite(sticker));
    _sticker->Owner().SetActive(!isLoose && album.Collected(sticker));
    _splash->SetSprite(album.GetSplashSprite(sticker));
    _animator->SetEnabled(false);
}

void StickerSlot::Play(const char* state) {
    _animator->SetEnabled(true);
    _animator->Play(state, 0);
}

// The sticker flies from `from` to its own place in the slot, then the press sound and the tap
// animation follow. `onDone` is called only by OnStickerClaimed, not at the end of the flight.
void StickerSlot::ClaimSticker(Vec3 from, Action<> onDone) {
    constexpr float TIME = 0.2f;
    _onStickerClaimed = std::move(onDone);
    UiRect& sticker = _sticker->Owner().GetRect();
    sticker.Owner().SetActive(true);
    sticker.SetPosition(from);
    _flight = Ui::DOAnchorPosDbg(sticker, "StickerSlot::ClaimSticker", {0, 0}, TIME);
    _flight.OnComplete(Bind(this, [this] {
        Ui::IUiGame::Get().PlaySound(*this, "album_press", 1);
        Play("Sticker_tap");
    }));
}

void StickerSlot::OnStickerClaimed() {
    _animator->SetEnabled(false);
    // Emptied before it is called, so the action may itself start another claim without having its
    // new callback wiped.
    std::exchange(_onStickerClaimed, nullptr)();
}

void StickerSlot::ShowNew() { Play("Sticker_in"); }

// Stops the flight so that it does not go on moving a sticker that is gone.
void StickerSlot::OnDestroyed() { _flight.Kill(); }

// --- A page

DECLARE_COMPONENT(StickerPage, Component) {
    type.Field("slots", &StickerPage::_slots).Field("animator", &StickerPage::_animator);
}

DECLARE_COMPONENT(StickerPageFlipper, Component) {
    type.Field("animator", &StickerPageFlipper::_animator)
        .Operation("OnBetweenPages", &StickerPageFlipper::OnBetweenPages)
        .Operation("OnFlipped", &StickerPageFlipper::OnFlipped);
}

void StickerPageFlipper::FlipPage(bool isForward, Action<> onBetweenPages, Animator* from, Animator* to,
                                  Action<> onDone) {
    _onBetweenPages = std::move(onBetweenPages);
    _onDone = std::move(onDone);
    // Going forward the old page moves away, going back the new one comes in over it. There may be
    // no such page, and then only the flipper plays.
    Animator* moving = isForward ? from : to;
    if (moving) {
        moving->Play(isForward ? "Page_mask_right" : "Page_mask_left", 0);
        // Applies the first pose at once, so the page is not seen unmasked before the animation
        // advances.
        moving->Evaluate(0);
    }
    _animator->Play(isForward ? "Page_tap_right" : "Page_tap_left", 0);
    Ui::IUiGame::Get().PlaySound(*this, "album_page", 1);
}

DECLARE_COMPONENT(StickerAlbumProgressItem, Component) {
    type.Field("completionMark", &StickerAlbumProgressItem::_completionMark)
        .Field("animator", &StickerAlbumProgressItem::_animator)
        .Operation("OnAnimationFinished", &StickerAlbumProgressItem::OnAnimationFinished);
}

void StickerAlbumProgressItem::SetComplete(bool isComplete) {
    _animator->SetEnabled(false);
    _completionMark->SetActive(isComplete);
}

void StickerAlbumProgressItem::AnimateCompletion(Action<> onDone) {
    _onAnimated = std::move(onDone);
    SetComplete(true);
    // Has to follow SetComplete, which turns the animator off.
    _animator->SetEnabled(true);
    _animator->Play("complete", 0);
}

void StickerAlbumProgressItem::OnAnimationFinished() {
    _animator->SetEnabled(false);
    // Taken out before the call, so the action can start another animation with its own callback.
    std::exchange(_onAnimated, nullptr)();
}

} // namespace Quillmont::Game
