/*
 * Slides the win panel up past its place and back, with music, and lets the character cheer once
 * it has loaded and the panel has arrived. Prepare() must run before Show(), since it records the
 * place where the panel comes to rest. Hide() stops the slide and tells listeners, while the music
 * and the repeated flash go on until HidePanels().
 */
#include "game/ui/ending/LevelWinTransition.h"
#include "core/logging/Debug.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/shell/AppAudio.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(LevelWinTransition, Ui::OverlayTransition) {
    type.Field("bottomPanel", &LevelWinTransition::_bottomPanel)
        .Field("description", &LevelWinTransition::_description)
        .Field("character", &LevelWinTransition::_character);
}

void LevelWinTransition::Show() {
    constexpr Ui::DebugInfo INFO = "LevelWinTransition::Show";
    constexpr float RISE_TIME = 0.3f, SETTLE_TIME = 0.204f, TOO_HIGH = 44, MUSIC_VOLUME = 0.7f;
    constexpr float FIRST_FLASH = 3, BETWEEN_FLASHES = 5;
    _bottomPanel->SetAnchoredPosition({_contentPos.x, -_bottomPanel->Size().y});
    M3::PlayLevelClip("victory_character");
    if (AppAudio* audio = AppAudio::TryGet()) audio->PlayBgm("victory_background", MUSIC_VOLUME);
    // Both flags are cleared before the character is asked to show, so that an answer within that
    // call is not lost. Whichever of the two events comes second makes it cheer.
    _isLoaded = _hasArrived = false;
    _character->Show(Bind(this, [this] {
        _isLoaded = true;
        TryCheer();
    }));
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Append(Ui::DOAnchorPosYDbg(*_bottomPanel, INFO, _contentPos.y + TOO_HIGH, RISE_TIME));
    _sequence.InsertCallback(RISE_TIME, Bind(this, [this] {
                                 _hasArrived = true;
                                 TryCheer();
                             }));
    _sequence.Insert(RISE_TIME, Ui::DOAnchorPosYDbg(*_bottomPanel, INFO, _contentPos.y, SETTLE_TIME));
    _highlight.Kill();
    _highlight = Sequence::Create();
    // One loop is 3 s, a flash, then 5 - 3 = 2 s, so the flashes come at 3, 8 and 13 s and so on
    // until the sequence is killed.
    _highlight.AppendInterval(FIRST_FLASH)
        .AppendCallback(Bind(this, [this] { _description->Play("flash", 0); }))
        .AppendInterval(BETWEEN_FLASHES - FIRST_FLASH)
        .SetLoops(-1);
}

void LevelWinTransition::TryCheer() {
    if (_isLoaded && _hasArrived) _character->PlayEmotion("win");
}

void LevelWinTransition::Hide() {
    _sequence.Kill();
    Core::Debug::Log("LevelWinTransition. Hide");
    OnStartHide.Raise();
}

void LevelWinTransition::HidePanels() {
    Core::Debug::Log("LevelWinTransition. HidePanels");
    AppAudio::StopMusic(true);
    _highlight.Kill();
    OnCompleteHide();
}

void LevelWinTransition::RemoveListeners() {
    _sequence.Kill();
    _highlight.Kill();
}

} // namespace Quillmont::Game
