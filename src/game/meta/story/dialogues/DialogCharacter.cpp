/*
 * Shows one speaker of a dialogue, borrowed from `NpcsStorage` and placed according to the
 * screen's orientation. `SetCharacter` asks for the handler, but the figure itself is loaded by
 * `Bring` only once both the handler and the first `Enable` are there, in whichever order they
 * come. `_requests` numbers the loads so that late answers are ignored, and `Clear` gives the
 * handler back and resets the state for the next speaker.
 */
#include "game/meta/story/dialogues/DialogCharacter.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float DIALOG_SCALE = 1500;
constexpr float SECONDS_A_LETTER = 0.045f, LONGEST_SPEECH = 2.6f;

} // namespace

DECLARE_COMPONENT(DialogCharacter, Component) {
    type.Field("vertical", &DialogCharacter::_vertical).Field("horizontal", &DialogCharacter::_horizontal);
}

void DialogCharacter::Place::Fields(RecordFields& f) { f("anchor", anchor)("position", position)("scale", scale); }

void DialogCharacter::OnAwake() {
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &DialogCharacter::TakePlace));
    TakePlace();
}

void DialogCharacter::TakePlace() {
    const Place& place = Screen::IsPortrait() ? _vertical : _horizontal;
    Owner().GetRect().SetAnchors(place.anchor, place.anchor);
    Owner().GetRect().SetAnchoredPosition(place.position);
    // The sign of the x scale says which way the figure looks and must outlive a turn of the
    // screen: with x at -1 and a place scale of 1.2 the result is -1.2, 1.2, 1.
    const float mirrored = GetTransform().LocalScale().x < 0 ? -1.0f : 1.0f; // looks to the left
    GetTransform().SetLocalScale({mirrored * place.scale, place.scale, 1});
}

void DialogCharacter::SetCharacter(const NpcLibItem& npc, Done onDone) {
    _npc = &npc;
    // Without this a new speaker whose first emotion equals the last one of the previous speaker
    // would not play it.
    _currentEmotion.clear();
    LoadFromAssets(std::move(onDone));
}

void DialogCharacter::LoadFromAssets(Done onDone) {
    const int request = ++_requests;
    if (!NpcsStorage::TryGet()) return onDone();
    NpcsStorage::Get().GetSceneCharacter(_npc->id, NpcsStorage::NpcType::Scene, GetTransform(), *this,
                                         Bind(this,
                                              [this, request, onDone](NpcsStorage::HandlerRef handler) {
                                                  // `SetCharacter` or `Clear` came in between. The
                                                  // caller is still told, as it may be waiting for
                                                  // several loads.
                                                  if (request != _requests) return onDone();
                                                  _npcHandler = std::move(handler);
                                                  // Read before `onDone`, which may itself call
                                                  // `Enable` and so `Bring`; read afterwards, the
                                                  // figure would be brought twice. The request is
                                                  // compared again because `onDone` may also have
                                                  // cleared this place.
                                                  const bool isAwaited = _onceEnabled; // else `Enable` brings them
                                                  onDone();
                                                  if (isAwaited && request == _requests) Bring();
                                              }),
                                         true);
}

void DialogCharacter::Bring() {
    _npcHandler->Get();
    SceneCharacter* character = Character();
    if (!character) return OnBrought();
    character->GetTransform().SetLocalScale(Vec3{1, 1, 1} * (DIALOG_SCALE / character->WardrobeCameraScale()));
    character->Load(_npc->id, SceneCharacter::State::Dialog,
                    Bind(this,
                         [this, request = _requests] {
                             if (request == _requests) OnBrought();
                         }),
                    false);
}

void DialogCharacter::OnBrought() {
    _isBrought = true;
    // `Disable` does not stop a load that is under way, so a figure no longer wanted arrives
    // hidden.
    Owner().SetActive(_isWanted);
    std::exchange(_onCharLoaded, nullptr)();
}

void DialogCharacter::Enable(Done onDone) {
    _isWanted = true;
    if (_isBrought) {
        Owner().SetActive(true);
        return onDone();
    }
    // Not here yet: `OnBrought` will call this, and a second `Enable` before that replaces the
    // first one's callback. If the handler is also missing, `_onceEnabled` makes `LoadFromAssets`
    // bring the figure when it comes.
    _onCharLoaded = std::move(onDone);
    if (!std::exchange(_onceEnabled, true) && _npcHandler) Bring();
}

void DialogCharacter::Disable() {
    _isWanted = false;
    _onCharLoaded = nullptr;
    Owner().SetActive(false);
}

void DialogCharacter::SetEmotion(const std::string& emotion, bool force) {
    if (emotion == _currentEmotion && !force) return;
    _currentEmotion = emotion;
    if (SceneCharacter* character = Character()) character->PlayEmotion(emotion, "", force, nullptr);
}

void DialogCharacter::Speak(const std::string& text) {
    const auto setTalking = [this](bool talks) {
        if (SceneCharacter* character = Character()) character->Owner().Get<Figure>().SetTalking(talks);
    };
    setTalking(true);
    // Otherwise the end of the previous speech would shut the mouth in the middle of this one.
    _speech.Kill();
    // Counts code points, not bytes, so a Cyrillic letter is one. 20 letters take 0.9 seconds;
    // from 58 letters on the limit of 2.6 holds.
    const auto letters = static_cast<float>(Base::ToCodePoints(text).size());
    _speech = Tweens::Delay(std::min(letters * SECONDS_A_LETTER, LONGEST_SPEECH),
                            Bind(this, [setTalking] { setTalking(false); }), false);
}

void DialogCharacter::Clear() {
    // Makes pending answers of the storage and of `Load` stale. The speech is completed while the
    // handler is still held, since its callback reaches the figure through it.
    ++_requests;
    _speech.Complete(); // the mouth is shut when they go home
    _onceEnabled = _isBrought = _isWanted = false;
    _onCharLoaded = nullptr;
    _npc = nullptr;
    if (const auto handler = std::exchange(_npcHandler, nullptr)) handler->Release();
}

} // namespace Quillmont::Game
