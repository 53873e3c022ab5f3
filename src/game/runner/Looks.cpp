/*
 * Dresses the runner, animates it and settles what happens when it meets something. While the run
 * is playing, the move controller's Stepped event drives PlayerTriggerController, which advances
 * the blink and sweeps the trigger; what is met arrives through TriggerEnter and goes on to score,
 * statistics, clothes and visuals. Pausing or finishing takes both subscriptions away. What blinks
 * shares one material, made in PlayerVisualController::Initialize, so that has to run before
 * clothes are changed.
 */
#include "game/runner/Looks.h"
#include "core/audio/AudioController.h"
#include "game/people/SkinRig.h"
#include "platform/animation/Animator.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Ease.h"

namespace Quillmont::Runner {

using namespace Platform;
using Base::Bind;

// --- What is worn

void SkinnedMeshRemapper::SkinnedMesh::Fields(RecordFields& fields) { fields("rootBone", rootBone)("bones", bones); }

DECLARE_COMPONENT(SkinnedMeshRemapper, Component) { type.Field("meshes", &SkinnedMeshRemapper::_meshes); }

// Compares the names of the scene objects that the joints sit on. If the wearer has two joints
// called "hand", the one earlier in the list is taken. The references in the piece must be set, as
// their owners are read without a check.
std::map<Transform*, Transform*> SkinnedMeshRemapper::FindBones(const SkinnedMesh& mesh, const Bones& bones) {
    std::map<Transform*, Transform*> found;
    for (const Ref<Transform>& own : mesh.bones) {
        const auto same = [&own](const Transform* bone) { return bone->Owner().Name() == own->Owner().Name(); };
        if (const auto bone = std::ranges::find_if(bones, same); bone != bones.end()) found[own.TryGet()] = *bone;
    }
    return found;
}

void SkinnedMeshRemapper::Remap(const Bones& bones) {
    for (SkinnedMesh& mesh : _meshes) {
        // Worked out in full before a reference changes, since the map's keys are the piece's own
        // joints.
        const auto found = FindBones(mesh, bones);
        const auto follow = [&found](Ref<Transform>& bone) {
            if (const auto other = found.find(bone.TryGet()); other != found.end()) bone = other->second;
        };
        // The root is looked up in the same map, so it moves only if it is also among the piece's
        // bones and the wearer has a joint of that name.
        follow(mesh.rootBone);
        for (Ref<Transform>& bone : mesh.bones) follow(bone);
    }
}

DECLARE_COMPONENT(CharacterAppearanceFactory, Component) {
    type.Field("clothingContainer", &CharacterAppearanceFactory::_clothingContainer)
        .Field("hairContainer", &CharacterAppearanceFactory::_hairContainer);
}

SkinnedMeshRemapper& CharacterAppearanceFactory::CreateClothing(const Template& look) const {
    // A template without a remapper gets an empty one, for which Remap does nothing.
    return look.Instantiate(_clothingContainer.TryGet()).GetOrAdd<SkinnedMeshRemapper>();
}

SceneObject& CharacterAppearanceFactory::CreateHair(const Template& look) const {
    return look.Instantiate(_hairContainer.TryGet());
}

DECLARE_COMPONENT(PlayerAppearanceController, Component) {
    type.Field("rootBone", &PlayerAppearanceController::_rootBone)
        .Field("hair", &PlayerAppearanceController::_hair)
        .Field("tshirt", &PlayerAppearanceController::_tshirt)
        .Field("trousers", &PlayerAppearanceController::_trousers)
        .Field("shoes", &PlayerAppearanceController::_shoes)
        .Field("appearanceFactory", &PlayerAppearanceController::_appearanceFactory)
        .Field("playerVisualController", &PlayerAppearanceController::_playerVisualController);
}

void PlayerAppearanceController::OnAwake() {
    // Collected once and used again for garments that are put on later, so joints added below the
    // root afterwards are not found.
    _cachedBones = Game::BonePhysicsRemapper::BonesBelow(*_rootBone);
    // These keys are what the part of a ClothingItem is compared with; an item for another part is
    // ignored by Edit.
    _parts = {{std::string(HairIdentifier), _hair},
              {"tshirt", &_tshirt->Owner()},
              {"trousers", &_trousers->Owner()},
              {"shoes", &_shoes->Owner()}};
    for (const auto& garment : {_tshirt, _trousers, _shoes}) garment->Remap(_cachedBones);
}

void PlayerAppearanceController::Edit(const ClothingItem& item) {
    const auto worn = _parts.find(item.part);
    // An item may come without a look, or for a part that is not worn here; what is worn then
    // stays.
    if (worn == _parts.end() || !item.look) return;
    // Hair is just placed in its container; unlike garments it is not hung on the joints.
    if (item.part == HairIdentifier)
        return ChangePart(item.part, *worn->second, _appearanceFactory->CreateHair(*item.look));
    SkinnedMeshRemapper& garment = _appearanceFactory->CreateClothing(*item.look);
    // Done before the old garment is switched off, so the new one already follows the runner when
    // it takes over.
    garment.Remap(_cachedBones);
    ChangePart(item.part, *worn->second, garment.Owner());
}

void PlayerAppearanceController::ChangePart(const std::string& part, SceneObject& before, SceneObject& now) {
    // The old piece is switched off, not destroyed.
    before.SetActive(false);
    _parts[part] = &now;
    // Gives the new piece the shared material, so that it blinks along with the rest.
    _playerVisualController->AddBlinkingMaterials(now);
}

// --- How it moves

DECLARE_COMPONENT(PlayerAnimationListener, Component) {
    type.Operation("OnAvatarLanded", &PlayerAnimationListener::OnAvatarLanded);
}

DECLARE_COMPONENT(PlayerVisualController, Component) {
    type.Field("figure", &PlayerVisualController::_figure)
        .Field("animator", &PlayerVisualController::_animator)
        .Field("initialBlinkingRenderers", &PlayerVisualController::_initialBlinkingRenderers)
        .Field("positiveEmoji", &PlayerVisualController::_positiveEmoji)
        .Field("negativeEmoji", &PlayerVisualController::_negativeEmoji);
}

void PlayerVisualController::Construct(IProgressService& progress, FxFactory& effects,
                                       PlayerAnimationListener& listener) {
    _progressService = &progress;
    _fxFactory = &effects;
    _animationListener = &listener;
}

void PlayerVisualController::Initialize() {
    _animationListener->AvatarLanded.Add(Bind(this, &PlayerVisualController::OnAvatarLanded));
    // Must exist before the loop below, which hands it out.
    _material = std::make_shared<Material>("Runner", "Figure");
    for (const Ref<SceneObject>& dressed : _initialBlinkingRenderers) AddBlinkingMaterials(*dressed);
}

void PlayerVisualController::AddBlinkingMaterials(const SceneObject& dressed) {
    for (Game::FigurePart* part : dressed.FindAllInChildren<Game::FigurePart>(true)) part->SetMaterial(_material);
}

void PlayerVisualController::OnGameStarted() {
    // A pause switches the animator off, and going on from a pause comes through here too, so it
    // is switched on before the trigger is set.
    _animator->SetEnabled(true);
    _animator->SetTrigger("run");
    _figure->SetPose("run");
}

void PlayerVisualController::OnGamePaused() {
    _animator->SetEnabled(false);
    _figure->SetPose(""); // stands and waits
}

void PlayerVisualController::OnGameFinished() {
    EndBlink(); // no time passes any more
    Core::AudioController::PlayClip(*this, "victory");
    _animator->SetTrigger("victory");
    _figure->SetPose("victory");
}

void PlayerVisualController::OnAvatarLanded() {
    const ArchesStats& arches = _progressService->Player().ArchesStats;
    // A tie counts as negative: 2 good and 1 bad arches show the positive emoji, 1 and 1 the
    // negative one.
    _fxFactory->CreateCameraFx(arches.NegativeCounter < arches.PositiveCounter ? _positiveEmoji : _negativeEmoji);
}

void PlayerVisualController::PlayBlinkEffect(Base::Action<> onDone) {
    // Comes before the new callback is stored; the other way round, ending the old blink would
    // call the new callback at once.
    EndBlink();
    _blinkTime = 0;
    _onBlinked = std::move(onDone);
}

void PlayerVisualController::EndBlink() {
    // Marks the blink as over before anything else, so a second call returns here and the callback
    // runs once.
    if (std::exchange(_blinkTime, -1.f) < 0) return;
    ShowBlink(0);
    // The callback is taken out of the field before it is called, so it may itself start another
    // blink without losing that one's callback.
    std::exchange(_onBlinked, nullptr)();
}

void PlayerVisualController::Step(float seconds) {
    constexpr float BLINKING = 1, BRIGHTEST = 0.7f, FLASHES = 8;
    if (_blinkTime < 0) return;
    _blinkTime += seconds;
    // The time may overshoot: steps of 0.6 and 0.5 seconds make 1.1, which ends the blink instead
    // of showing an amount beyond its length.
    if (_blinkTime >= BLINKING) return EndBlink();
    ShowBlink(BRIGHTEST * Ease(EEase::Flash, FLASHES).At(_blinkTime, BLINKING));
}

// The property is found by this exact string, so its spelling must stay the same as the shader's.
void PlayerVisualController::ShowBlink(float amount) { _material->SetFloat("_LerpAmmount", amount); }

// --- What it runs into

DECLARE_COMPONENT(PlayerTriggerController, Component) {
    type.Field("triggerComponent", &PlayerTriggerController::_triggerComponent);
}

void PlayerTriggerController::Construct(GameState& gameState, IScoreService& score, PlayerMoveController& move,
                                        PlayerVisualController& visual, PlayerAppearanceController& appearance,
                                        IProgressService& progress) {
    _gameState = &gameState;
    _scoreService = &score;
    _playerMoveController = &move;
    _playerVisualController = &visual;
    _playerAppearanceController = &appearance;
    _progressService = &progress;
}

// Comes again after each pause. SetValue ignores a status that is already set, so Playing is not
// told twice in a row and the handlers are not doubled that way.
void PlayerTriggerController::OnGameStarted() {
    _triggerComponent->TriggerEnter.Add(Bind(this, &PlayerTriggerController::OnPlayerTriggerEnter));
    _playerMoveController->Stepped.Add(Bind(this, &PlayerTriggerController::Step));
}

void PlayerTriggerController::StopListening() {
    // Removal is by a newly made Bind, so it relies on binds of the same object and method being
    // equal.
    _triggerComponent->TriggerEnter.Remove(Bind(this, &PlayerTriggerController::OnPlayerTriggerEnter));
    _playerMoveController->Stepped.Remove(Bind(this, &PlayerTriggerController::Step));
}

// Time comes from the move controller, so a blink stands still during a pause and goes on from the
// same point afterwards.
void PlayerTriggerController::Step(float seconds) {
    _playerVisualController->Step(seconds);
    _triggerComponent->Sweep();
}

void PlayerTriggerController::OnPlayerTriggerEnter(Volume& met) {
    // The order decides: an object that is both collectable and obstacle counts as collected.
    // Whatever is neither ends the run.
    if (auto* found = met.Owner().Find<ICollectable>()) OnCollected(*found);
    else if (auto* obstacle = met.Owner().Find<IObstacle>()) OnHit(*obstacle);
    else _gameState->SetValue(EStatus::Finished);
}

void PlayerTriggerController::OnCollected(ICollectable& found) {
    const int value = found.Collect();
    _scoreService->Submit(value);
    const auto* arch = dynamic_cast<const Arch*>(&found);
    // Coins have one sound whatever their value. For an arch, 0 or -5 plays the bad one, 1 or more
    // the good one.
    Core::AudioController::PlayClip(*this, !arch ? "run_coin" : value < 1 ? "run_arch_bad" : "run_arch");
    if (!arch) return;
    _playerAppearanceController->Edit(arch->Clothing());
    _progressService->Player().ArchesStats.Submit(value);
}

void PlayerTriggerController::OnHit(IObstacle& obstacle) {
    constexpr float HURT = 0.5f;
    obstacle.Impact();
    Core::AudioController::PlayClip(*this, "run_hit");
    _playerMoveController->SetSpeedMultiplier(HURT);
    _playerVisualController->PlayBlinkEffect(Bind(_playerMoveController, &PlayerMoveController::ResetSpeedMultiplier));
    // The penalty goes through the same Submit as gains, with its sign already turned.
    _scoreService->Submit(CoinsPenalty());
    ++_progressService->Player().ObstaclesStats.CollectCounter;
}

DECLARE_COMPONENT(VisibilityComponent, Component) { type.Field("meshRenderer", &VisibilityComponent::_meshRenderer); }
DECLARE_COMPONENT(VisibilityController, Component) {
    type.Field("visibilityComponents", &VisibilityController::_visibilityComponents);
}

} // namespace Quillmont::Runner
