/*
 * Plays a dialogue between two portraits in front of a small, blurred picture of the place behind
 * them. Showing the background takes that picture and creates the CharacterProjection, which stays
 * until the hide has finished or Clear runs. Each phrase then changes the text, enables the slot
 * of whoever speaks, disables the other and fades over from a still of the speaker before.
 * _lastPhraseNpcId carries the speaker from one phrase to the next, with 0 for none yet. The
 * phrase and character steps read _dialogueLibItem unchecked, so they belong between a load and
 * Clear.
 */
#include "game/meta/story/dialogues/GameDialogueController.h"
#include "core/process/ParallelProcess.h"
#include "core/util/ScreenWatcher.h"
#include "game/meta/story/IStoryGame.h"
#include "game/people/Figure.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Scene.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr int FIRST_DIALOGUE = 12;
constexpr float SHOW_TIME = 0.25f, HIDE_TIME = 0.2f, SPEAKER_TIME = 0.2f;
constexpr float ROOM_SCALE = 1 / 18.f; ///< so few pixels are seen as a blur
constexpr float ROOM_RAISED = 0.25f;   ///< of half the height: the speaker hides the middle

/// The camera through which the player sees a place now; null while none is shown.
Camera* CameraOfPlace() {
    // The cutscene camera comes first, but only while it is active and enabled; otherwise the
    // search goes on.
    IStoryGame& game = IStoryGame::Get();
    SceneObject *cutscene = game.CutsceneCamera(), *main = game.MainCamera();
    if (auto* camera = cutscene ? cutscene->Find<Camera>() : nullptr; camera && camera->IsActiveAndEnabled())
        return camera;
    // That of the screen at work: the wardrobe has one of its own, which is off until the last window has gone.
    const auto* screen = Core::ScreenWatcher::Instance();
    // Here only the owner has to be active; whether the camera component itself is enabled is not
    // asked.
    if (Camera* camera = screen ? screen->MainCamera() : nullptr; camera && camera->Owner().IsActiveInHierarchy())
        return camera;
    // The main camera is the last resort, and only where the game has a cutscene camera object at
    // all. Its state is not checked, so it may be switched off, yet it still tells from where to
    // look.
    return cutscene && main ? main->Find<Camera>() : nullptr;
}

/// As the camera would see the place if nobody stood there.
void DrawWithoutPeople(Camera& camera) {
    // The people are collected first and switched off afterwards, so that exactly those who were
    // enabled come back. Somebody who was already disabled is not in the list and stays disabled.
    std::vector<Figure*> people;
    for (const auto& scene : Scenes::All())
        for (const SceneObject* root : scene->Roots())
            for (Figure* person : root->FindAllInChildren<Figure>())
                if (person->IsActiveAndEnabled()) people.push_back(person);
    for (Figure* person : people) person->SetEnabled(false);
    camera.DrawNow();
    for (Figure* person : people) person->SetEnabled(true);
}

} // namespace

DECLARE_COMPONENT(GameDialogueController, TappedDialogueController) {
    type.Field("canvasGroup", &GameDialogueController::_canvasGroup)
        .Field("chapterBg", &GameDialogueController::_chapterBg)
        .Field("room", &GameDialogueController::_room)
        .Field("leftCharacter", &GameDialogueController::_leftCharacter)
        .Field("rightCharacter", &GameDialogueController::_rightCharacter)
        .Field("characterProjection", &GameDialogueController::_characterProjection)
        .Field("lastSpeaker", &GameDialogueController::_lastSpeaker)
        .Field("phrasePanel", &GameDialogueController::_phrasePanel);
}

void GameDialogueController::Load(const DialogLibItem* dialogue, bool needClose, bool canSkip) {
    // Both the image and the asset are optional: without either, the sprite that is already set
    // stays.
    if (_chapterBg)
        if (auto picture = Assets::Find<Sprite>("shared-bg")) _chapterBg->SetSprite(std::move(picture));
    TappedDialogueController::Load(dialogue, needClose, canSkip);
}

// Takes one still picture instead of a live view: a temporary camera copies the one in use, draws
// once into a texture and is destroyed, while the layers of the room share the texture. Without a
// camera the room is switched off.
void GameDialogueController::ShowRoom() {
    if (!_room) return;
    const Camera* seen = CameraOfPlace();
    _room->Owner().SetActive(seen != nullptr);
    if (!seen) return;
    // A rect of 1800 by 900 gives a picture of about 100 by 50 pixels.
    const Vec2 size = _room->Owner().GetRect().Size() * ROOM_SCALE;
    const auto picture = std::make_shared<RenderTexture>("DialogueRoom", size.x, size.y, 4);
    SceneObject& eye = SceneObject::Create("DialogueRoom");
    Camera& camera = eye.Add<Camera>();
    // Kept disabled because it draws only once, when DrawWithoutPeople asks for it.
    camera.SetEnabled(false);
    camera.CopyFrom(*seen);
    // The copied camera may fill just a part of the screen or leave the clearing to another one.
    // This picture stands alone, so it is filled whole and cleared first.
    camera.settings.viewport = {0, 0, 1, 1};
    camera.settings.clears = true;
    // With a camera size of 4 the eye rises by 4 * 0.25 = 1 unit.
    eye.GetTransform().SetPosition(eye.GetTransform().Position() + Vec3{0, camera.Size() * ROOM_RAISED, 0});
    camera.SetTarget(picture);
    IStoryGame& game = IStoryGame::Get();
    // Comes after the raise, so that the game gets the eye at its final height. It concerns just
    // the two cameras of the story; a screen's own camera is left where it is.
    if (&seen->Owner() == game.CutsceneCamera() || &seen->Owner() == game.MainCamera()) game.KeepInPlace(eye);
    DrawWithoutPeople(camera);
    eye.Destroy();
    for (RawImage* layer : _room->Owner().FindAllInChildren<RawImage>()) layer->SetTexture(picture);
}

void GameDialogueController::Dispose() {
    Deactivate();
    TappedDialogueController::Dispose();
}

// Returns everything to the state before a dialogue. With _lastPhraseNpcId at 0 the first phrase
// of the next one does not fade from a speaker of this one.
void GameDialogueController::Clear() {
    TappedDialogueController::Clear();
    _phrasePanel->Clear();
    _leftCharacter->Clear();
    _rightCharacter->Clear();
    _lastSpeaker->SetTexture(nullptr);
    _renderHandler.reset();
    _dialogueLibItem = nullptr;
    _lastPhraseNpcId = 0;
    _isActive = false;
}

// Calls onDone at once and does not wait for the 0.25 s fade, so the next step of the show
// overlaps with it. The room is drawn first, before the group starts to appear.
void GameDialogueController::AnimateShowBackground(Done onDone) {
    ShowRoom();
    _renderHandler = std::make_unique<CharacterProjection>(*_characterProjection);
    _isActive = true;
    _canvasGroup->alpha = 0;
    Ui::DOFadeDbg(*_canvasGroup, "GameDialogueController::AnimateShowBackground", 1, SHOW_TIME);
    onDone();
}

void GameDialogueController::AnimateShowRest(Done onDone) {
    const auto both = std::make_shared<Core::ParallelProcess>();
    both->AddAsyncAction(Bind(_phrasePanel.TryGet(), &DialoguePhrasePanel::Show));
    // The lambda names the base class to reach its version. A pointer to the member would be
    // dispatched virtually and come back to this override without end.
    both->AddAsyncAction(Bind(this, [this](Done done) { TappedDialogueController::AnimateShowRest(std::move(done)); }));
    both->Execute(std::move(onDone));
}

void GameDialogueController::AnimateHide(Done onDone) {
    _isActive = false;
    _phrasePanel->Hide(nullptr);
    // A hide may come while the show still fades in; both tweens would then set the same alpha.
    Tweens::KillTarget(*_canvasGroup);
    Ui::DOFadeDbg(*_canvasGroup, "GameDialogueController::AnimateHide", 0, HIDE_TIME);
    TappedDialogueController::AnimateHide(Bind(this, [this, onDone] {
        // The projection goes only after the base has finished hiding, since the portraits are
        // still fading out until then.
        _renderHandler.reset();
        onDone();
    }));
}

// Fills the two slots from the members of the dialogue. Names are set right away, while the
// portraits load side by side, and onDone waits for all of them.
void GameDialogueController::LoadCharacters(Done onDone) {
    for (DialogCharacter* slot : {_leftCharacter.TryGet(), _rightCharacter.TryGet()}) slot->Disable();
    const auto all = std::make_shared<Core::ParallelProcess>();
    for (const DialogLibItem::Members& member : _dialogueLibItem->members) {
        const NpcLibItem* npc = NpcLibrary::Get().GetItem(member.npc);
        const bool isLeft = member.side == "leftFirst";
        // Members with an unknown person or any other side are passed over, so their slot keeps no
        // portrait from this call.
        if (!npc || (!isLeft && member.side != "rightFirst")) continue;
        _phrasePanel->SetName(isLeft, npc->title);
        DialogCharacter& slot = isLeft ? *_leftCharacter : *_rightCharacter;
        all->AddAsyncAction(Bind(&slot, [&slot, npc](Done done) { slot.SetCharacter(*npc, std::move(done)); }));
    }
    all->Execute(std::move(onDone));
}

// The order matters. The fade needs a still of the old speaker, so it comes before ShowSpeaker
// changes the slots; _lastPhraseNpcId is updated after both, as both compare with it. For speakers
// 3, 3, 5 only the third phrase fades, while the first and the third count as new.
void GameDialogueController::LoadPhrase() {
    const DialogLibItem::Phrases& phrase = _dialogueLibItem->phrases[_phraseIndex];
    // A phrase without text leaves the previous words on the panel.
    if (!phrase.text.empty() && !phrase.text.front().empty()) _phrasePanel->SetPhraseText(phrase.text.front());
    if (_lastPhraseNpcId != 0 && _lastPhraseNpcId != phrase.npc) FadeToNextSpeaker();
    ShowSpeaker(*_leftCharacter, phrase);
    ShowSpeaker(*_rightCharacter, phrase);
    if (_phraseIndex + 1 == _dialogueLibItem->phrases.size()) _phrasePanel->ShowDescriptionPanel();
    else _phrasePanel->HideDescriptionPanel();
    _lastPhraseNpcId = phrase.npc;
    LogFirstDialogue();
}

void GameDialogueController::FadeToNextSpeaker() {
    constexpr Ui::DebugInfo INFO = "GameDialogueController::FadeToNextSpeaker";
    // There is no projection to take a still from before the background is shown or after the
    // hide.
    if (!_renderHandler) return;
    // Stops a fade that still runs from a quick change of speakers, then starts from a fixed
    // alpha, so the result does not depend on how far the old one had come.
    const auto fade = [INFO](RawImage& people, float from, float to) {
        Tweens::KillTarget(people);
        people.SetColor(people.GetColor().WithAlpha(from));
        return Ui::DOFadeDbg(people, INFO, to, SPEAKER_TIME);
    };
    _lastSpeaker->SetTexture(_renderHandler->Still());
    // The still gets the same part of the texture as the live image, or the old speaker would jump
    // when the two are exchanged.
    _lastSpeaker->SetUvRect(_characterProjection->UvRect());
    fade(*_characterProjection, 0, 1);
    fade(*_lastSpeaker, 1, 0).OnComplete(Bind(this, [this] { _lastSpeaker->SetTexture(nullptr); }));
}

void GameDialogueController::ShowSpeaker(DialogCharacter& slot, const DialogLibItem::Phrases& phrase) {
    if (!slot.Npc() || slot.Npc()->id != phrase.npc) return slot.Disable();
    // For a speaker without text the slot stays as it is, neither enabled nor disabled.
    if (phrase.text.empty()) return;
    _phrasePanel->ShowName(&slot == _leftCharacter.TryGet());
    // isNew is worked out now, because LoadPhrase overwrites _lastPhraseNpcId right after this
    // call and the slot may call back later. The phrase is held by reference, so the dialogue item
    // has to outlive the callback.
    slot.Enable(Bind(&slot, [&slot, &phrase, isNew = phrase.npc != _lastPhraseNpcId] {
        slot.SetEmotion(phrase.emotion, isNew);
        slot.Speak(phrase.text.front());
    }));
}

void GameDialogueController::LogFirstDialogue() const {
    static constexpr const char* STEPS[][2] = {
        {"sms2", "start"}, {"dialog", "zelda2"}, {"dialog", "chloe1"}, {"dialog", "zelda3"}};
    // Only the first four phrases of dialogue 12 are logged: index 1 gives "dialog" and "zelda2",
    // and from index 4 on nothing is sent.
    if (_dialogueLibItem->id == FIRST_DIALOGUE && _phraseIndex < std::size(STEPS))
        GameAnalyticsController::LogEvent(Records::StartStepMetaData(STEPS[_phraseIndex][0], STEPS[_phraseIndex][1]));
}

} // namespace Quillmont::Game
