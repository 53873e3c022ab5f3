/*
 * Runs a visit to a dressing room: it loads the person, lays out the scene for the shape of the
 * display and frames the cameras. PerformLoad stores what was given and fetches the character,
 * PerformBeginWork attaches the handlers and picks the first UI state, and PerformEndWork and
 * PerformUnload undo this in turn. The character and the camera can become ready in either order,
 * and _gotCharacter and _cameraIsSet let the later one do the framing. The character may be gone
 * or lent to somebody else, so callbacks ask Character() anew and _npcTaken holds back emotions
 * and reloads.
 */
#include "game/meta/dressing/DressingScreen.h"
#include "core/logging/Debug.h"
#include "core/util/ScreenWatcher.h"
#include "game/meta/dressing/BodyPartsPanel.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/meta/home/LocationSceneStateMachine.h"
#include "game/meta/home/ScenePictures.h"
#include "game/meta/story/CurtainController.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/IGameScreens.h"
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/CanvasScaler.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Core::Debug;

namespace {

constexpr Vec3 DEFAULT_ROTATION; ///< looks at us
constexpr float DRAG_SPEED = 0.22f;
constexpr float CANVAS_UNIT = 0.01f; ///< of the world

} // namespace

DECLARE_COMPONENT(DressingScreenScene, BaseScreenScene) {
    type.Field("uiCanvas", &DressingScreenScene::uiCanvas)
        .Field("uiCamera", &DressingScreenScene::uiCamera)
        .Field("mainCamera", &DressingScreenScene::mainCamera)
        .Field("background", &DressingScreenScene::background)
        .Field("room", &DressingScreenScene::room)
        .Field("charPoint", &DressingScreenScene::charPoint)
        .Field("characterClickDragHandler", &DressingScreenScene::characterClickDragHandler)
        .Field("vertical", &DressingScreenScene::_vertical)
        .Field("horizontal", &DressingScreenScene::_horizontal);
}

void DressingScreenScene::Place::Fields(RecordFields& f) {
    f("characterScale", characterScale)("characterPosition", characterPosition);
    f("roomScale", roomScale)("roomPosition", roomPosition);
    f("stepBack", stepBack)("lookDown", lookDown);
}

// Read at each use, so a turned display takes effect when DressingScreen::LayOut runs again.
const DressingScreenScene::Place& DressingScreenScene::CurrentPlace() const {
    return Screen::IsPortrait() ? _vertical : _horizontal;
}

void DressingScreenScene::LayOut() {
    uiCanvas->Owner().Get<CanvasScaler>().FitScreen();
    const Place& place = CurrentPlace();
    charPoint->SetLocalScale(Vec3{1, 1, 1} * place.characterScale);
    charPoint->SetAnchoredPosition(place.characterPosition);
    room->SetLocalScale({place.roomScale, place.roomScale, 1});
    // Positions are given in canvas units: 250 becomes 2.5 in the world.
    room->SetLocalPosition(place.roomPosition * CANVAS_UNIT);
}

// Frame scales from this first size, so framing again does not multiply one zoom by another.
void DressingScreenScene::OnAwake() { _backgroundInitScale = background->GetTransform().LocalScale(); }

void DressingScreenScene::Frame(const SceneCharacter& person, DressingType dressingType) {
    const bool isMakeup = dressingType == DressingType::Makeup;
    _zoom = isMakeup ? person.MakeupCameraScale() : person.WardrobeCameraScale();
    // The background grows with the camera's view: at a zoom of 1.2 both are 1.2 times as large,
    // and it covers the same share of the picture.
    background->GetTransform().SetLocalScale(
        {_backgroundInitScale.x * _zoom, _backgroundInitScale.y * _zoom, _backgroundInitScale.z});
    if (isMakeup) charPoint->SetPosition(charPoint->Position() - Vec3{0, person.MakeupCameraYPosition(), 0});
}

// Works out size and height from the UI camera, not from where the main camera is, so repeated
// calls end at the same place. With a size of 5, a zoom of 1.2 and a stepBack of 1.5 the view
// grows to 9, and a lookDown of 100 lowers it by 1.2; without choosing it is 6 and not lowered.
Sequence& DressingScreenScene::StepBack(bool isChoosing) {
    constexpr const char* TAG = "DressingScreenScene::StepBack";
    constexpr float SECONDS = 0.4f;
    const Place& place = CurrentPlace();
    const Vec3 middle = uiCamera->GetTransform().Position();
    const float size = uiCamera->Size() * _zoom * (isChoosing ? place.stepBack : 1);
    const float y = middle.y - (isChoosing ? place.lookDown * CANVAS_UNIT * _zoom : 0);
    Transform& eye = mainCamera->GetTransform();
    // Sideways and in depth the camera jumps; its height is kept, for the tween to change.
    eye.SetPosition({middle.x, eye.Position().y, middle.z});
    _stepBack.Kill();
    _stepBack = Sequence::Create();
    _stepBack.Join(Ui::DOOrthoSizeDbg(*mainCamera, TAG, size, SECONDS));
    _stepBack.Join(Ui::DOMoveYDbg(eye, TAG, y, SECONDS));
    return _stepBack;
}

// ---- the room

DressingScreen::DressingScreen(Game::DressingType dressingType)
    : BaseScreenWithScene(ScreenNames::GetDressing(dressingType), ScreenNames::GetDressing(dressingType)),
      _dressingType(dressingType) {}

// Null while there are no screens or another kind of screen is current.
DressingScreen* DressingScreen::Current() {
    return IGameScreens::TryGet() ? dynamic_cast<DressingScreen*>(IGameScreens::Get().CurrentScreen()) : nullptr;
}

void DressingScreen::OpenBundle(Done onDone) {
    const Core::BundleLibItem& item = *Core::BundleLibrary::Get().GetBundleByName("dressing");
    PlaceBundles::Get().OpenSurely(item, Bind(this, [this, onDone](const PlaceBundles::BundleRef& bundle) {
                                       _bundle = bundle;
                                       // Players start at home: its pictures are shown when somebody comes here.
                                       bundle->LoadAll(EAssetKind::Template)->WhenDone(onDone);
                                   }));
}

void DressingScreen::OnSceneInitialized(BaseScreenScene& scene) {
    _scene = &dynamic_cast<DressingScreenScene&>(scene);
    // A value of 1 or less leaves the camera's own setting as it is.
    if (const ControlClient* control = ControlLibrary::Client(); control && control->antiAliasing > 1)
        _scene->mainCamera->settings.samples = control->antiAliasing;
    SetSceneActive(false);
}

void DressingScreen::SetSceneActive(bool isActive) {
    if (!_scene) return;
    _scene->Owner().SetActive(isActive);
    // An inactive scene no longer answers when the display changes; the next activation subscribes
    // afresh.
    _screenChanged = {};
    if (isActive) _screenChanged = Screen::Changed().Subscribe(Bind(this, &DressingScreen::LayOut));
}

void DressingScreen::LayOut() {
    _scene->LayOut();
    SetUpCamera();
}

void DressingScreen::SetUpCamera() {
    _cameraIsSet = true;
    if (_gotCharacter) OnCharacterAndCameraReady();
    const GameUIController* ui = GameUIController::TryGet();
    // Follows the framing, whose zoom it uses. Completing the sequence skips the animation, so a
    // display turned while skins are shown goes straight to the stepped back view.
    _scene->StepBack(IsWorking() && ui && ui->State() == GameUIController::UIState::SelectSkin).Complete();
}

void DressingScreen::OnCharacterAndCameraReady() {
    if (const SceneCharacter* character = Character()) _scene->Frame(*character, _dressingType);
    OnSkinTried();
}

/// What nobody sees need not be drawn, nor take room on the graphics card.
void DressingScreen::SetSeen(bool isSeen) {
    _scene->uiCamera->SetEnabled(isSeen);
    _scene->mainCamera->SetEnabled(isSeen);
}

// ---- a visit

void DressingScreen::PerformLoad(const ScreenParams& params, Done onDone) {
    if (Loop::IsQuitting()) return Debug::Log("DressingScreen return on perform load");
    const auto given = As<DressingScreenParamsForLoad>(params);
    _mainScreenHelper.OnLoad(*given);
    _skinDropGet = given->dropSkin;
    _npcLibItem = NpcLibrary::Get().GetItem(given->npcId);
    _isCalledFromQuest = given->quest != nullptr;
    _isEnteredManually = given->enteredManually;
    _returningToScreen = given->returningToScreen;
    // Marks of an earlier visit would let the framing run before this character is there.
    _cameraIsSet = _gotCharacter = _npcTaken = false;

    if (auto* ui = GameUIController::TryGet()) ui->LockScreensButtons();
    SetSceneActive(true);
    ScenePictures::Fetch(Name());
    SetSeen(false);
    if (auto* panel = GameUIController::Find<RotatePanel>()) panel->Load(_dressingType);
    // No action is given for taps beside the buttons, so these just unselect.
    if (auto* panel = GameUIController::Find<BodyPartsPanel>(); panel && _npcLibItem)
        panel->Load(*_npcLibItem, Bind(this, &DressingScreen::OnBodyPartClick), nullptr, _dressingType);
    if (auto* curtain = CurtainController::TryGet()) curtain->Activate();

    // The common end of loading, with or without a person. It lays out the scene, now that a
    // character would be there, and makes the rotator on its transform; onDone is handed on to the
    // pictures, whose fetching began above.
    const Done ready = Bind(this, [this, onDone] {
        LayOut();
        if (SceneCharacter* character = Character())
            _npcRotator = std::make_unique<NpcRotator>(character->GetTransform(), DEFAULT_ROTATION,
                                                       *_scene->characterClickDragHandler, DRAG_SPEED);
        if (auto* ui = GameUIController::TryGet()) ui->UnlockScreensButtons();
        ScenePictures::Fetch(Name(), onDone);
    });
    if (!_npcLibItem || !NpcsStorage::TryGet()) return ready();
    NpcsStorage::Get().GetSceneCharacter(_npcLibItem->id, NpcsStorage::NpcType::Scene, *_scene->charPoint, *this,
                                         Bind(this, [this, ready](NpcsStorage::HandlerRef handler) {
                                             // Held for the whole visit and released in
                                             // PerformUnload or PerformDispose.
                                             _characterHandler = std::move(handler);
                                             PrepareCharacter(ready);
                                         }));
}

// Serves the arrival and also the return from somebody else, who may have moved or scaled the
// character; hence the reset before Load.
void DressingScreen::PrepareCharacter(Done onDone) {
    SceneCharacter* character = Character();
    if (!character) return onDone();
    character->GetTransform().SetLocalPosition({});
    character->GetTransform().SetLocalScale({1, 1, 1});
    character->GetTransform().SetLocalAngles(DEFAULT_ROTATION);
    // Null on arrival, as the rotator is made after loading; on a return it was switched off by
    // OnNpcTaken.
    if (_npcRotator) _npcRotator->SetEnabled(true);
    character->Load(_npcLibItem->id, SceneCharacter::State::Dressing,
                    Bind(this,
                         [this, onDone] {
                             _gotCharacter = true;
                             if (_cameraIsSet) OnCharacterAndCameraReady();
                             // Asked again, since the character may have been released while it
                             // loaded.
                             if (SceneCharacter* loaded = Character())
                                 loaded->PlayEmotion(GetIdleEmotion(), "", true, nullptr);
                             onDone();
                         }),
                    false);
}

// The helper listens to cutscenes first, then the handlers are attached, and a quest is paid for
// at the end, when the room can already answer.
void DressingScreen::PerformBeginWork() {
    _mainScreenHelper.OnBeforeBeginWork();
    if (auto* watcher = Core::ScreenWatcher::Instance()) watcher->SetMainCamera(_scene->mainCamera.TryGet());
    Attach();
    _still = std::make_unique<StillBehindWindows>(*_scene->mainCamera);
    // For a quest no state is chosen here. Otherwise a won skin goes first, and idle follows just
    // when no cutscene is pending, since the cutscenes move the location themselves.
    if (!_isCalledFromQuest) {
        const QuestController* quests = Player::Get().Quests;
        if (_skinDropGet) SetSkinDrop();
        else if (!quests || quests->CurrentQuests().empty() || !quests->HasCurrentCutscenes())
            LocationSceneStateMachine::Get().SwitchToIdleState(
                _returningToScreen ? ScreenEnterType::Return : ScreenEnterType::Enter, false);
    }
    LogOpening();
    _mainScreenHelper.OnAfterBeginWork();
}

void DressingScreen::LogOpening() const {
    if (!_npcLibItem) return;
    const auto dressing =
        _dressingType == Game::DressingType::Wardrobe ? Records::EDressing::Wardrobe : Records::EDressing::Makeup;
    GameAnalyticsController::LogEvent(
        Records::DressingOpenMetaData(dressing, _isEnteredManually, _npcLibItem->id, _npcLibItem->name));
}

void DressingScreen::PerformEndWork() {
    _mainScreenHelper.OnBeforeEndWork();
    if (auto* windows = GameWindowManager::TryGet()) windows->CloseAllWindows(false);
    _still = nullptr;
    auto* ui = GameUIController::TryGet();
    // Between main screens the UI keeps its state; it is emptied on the way elsewhere.
    if (ui && !ScreenNames::IsMain(IGameScreens::Get().NextScreenName())) ui->SwitchToEmpty();
    HidePanels();
}

void DressingScreen::PerformUnload() {
    Detach();
    // Goes before the character, whose transform it turns.
    _npcRotator = nullptr;
    // The exchange leaves null behind, so PerformDispose cannot release the character a second
    // time.
    if (const auto handler = std::exchange(_characterHandler, nullptr)) handler->Release();
    if (_scene) _scene->characterClickDragHandler->Clear();
    SetSceneActive(false);
    ScenePictures::LetGo(Name());
    if (auto* curtain = CurtainController::TryGet()) curtain->Deactivate();
    if (auto* machine = LocationSceneStateMachine::TryGet())
        if (machine->CurrentState()->Type() != Core::EmptyState::TYPE) machine->SwitchToEmptyState();
    // Tells a callback of SetSkinDrop that comes late that the visit is over.
    _skinDropGet = nullptr;
    _onCompleteQuest = nullptr;
    _heldTurnButtons = {};
}

std::shared_ptr<Core::Process> DressingScreen::PerformDispose() {
    // Still set if the screen is disposed of without an unload.
    if (const auto handler = std::exchange(_characterHandler, nullptr)) handler->Release();
    _screenChanged = {};
    return BaseScreenWithScene::PerformDispose();
}

// ---- whoever stands here

/// Somebody else shows them, until they come back.
void DressingScreen::OnNpcTaken(int) {
    _npcTaken = true;
    if (_npcRotator) _npcRotator->SetEnabled(false);
}

void DressingScreen::OnNpcReturned(int) {
    _npcTaken = false;
    PrepareCharacter([] {});
}

void DressingScreen::CharacterPlayDefaultEmotion() {
    if (SceneCharacter* character = Character(); character && !_npcTaken)
        character->PlayEmotion("idle", "", false, nullptr);
}

void DressingScreen::CharacterPlayIdleEmotion() {
    if (SceneCharacter* character = Character(); character && !_npcTaken)
        character->PlayEmotion(GetIdleEmotion(), "", false, nullptr);
}

// With nobody to animate onDone is called at once, so a caller need not know whether the character
// is there.
void DressingScreen::ShowBodyPartAnimation(const NpcBodyPartLibItem& part, Done onDone) {
    SceneCharacter* character = Character();
    if (character && !_npcTaken) character->PlayEmotion(part.name, "idle", false, std::move(onDone));
    else onDone();
}

void DressingScreen::PreInstantiateSkin(const NpcSkinLibItem& skin, Done onDone) {
    if (SceneCharacter* character = Character())
        character->PreInstantiateSkin(skin, [onDone](SceneObject*) { onDone(); });
    else onDone();
}

// Just tried on and not stored, so the next reload in HideSkinsPanel takes it off again.
void DressingScreen::SetSkinFromRestore(const NpcSkinLibItem& skin) {
    if (SceneCharacter* character = Character()) character->TryOnSkin(skin, Bind(this, &DressingScreen::OnSkinTried));
}

// ---- the two rooms

/// Nobody is well dressed while their first troubles last.
std::string WardrobeScreen::GetIdleEmotion() const {
    const QuestController* quests = Player::TryGet() ? Player::Get().Quests : nullptr;
    // A trashIdleQuest of 0 stands for none. Without a person, a player or quests the usual idle
    // is chosen.
    const int trash = NpcLibItem() ? NpcLibItem()->trashIdleQuest : 0;
    return trash != 0 && quests && !quests->IsQuestComplete(trash) ? "trash" : "idle_dressing";
}

/// Whoever wears heels stands on them.
void WardrobeScreen::OnSkinTried() {
    // The height is set, not added, so changing shoes several times does not lift the character
    // further.
    if (SceneCharacter* character = Character())
        character->GetTransform().SetLocalPosition({0, character->ShoesHeight(), 0});
}

} // namespace Quillmont::Game
