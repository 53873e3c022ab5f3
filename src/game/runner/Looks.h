/*
 * Declares how the runner looks and what follows from running into things. PlayerTriggerController
 * stands in the middle: it hears of the run's status and of what is met, and calls the visual and
 * appearance controllers. Clothes are made from templates by a factory, hung on the runner's
 * joints and put in place of the piece worn before. Parts handed over through Construct are kept
 * as plain pointers that own nothing and are null until then. Visibility components work apart
 * from this, by status alone.
 */
#pragma once
#include "game/people/Figure.h"
#include "game/runner/Movement.h"
#include "game/runner/Score.h"
#include "game/runner/Track.h"
#include "platform/animation/Animator.h"

namespace Quillmont::Runner {

/// On a garment: hangs its pieces on the joints of whoever wears it, by their names.
class SkinnedMeshRemapper final : public Platform::Component {
    COMPONENT(SkinnedMeshRemapper)
public:
    using Bones = std::vector<Platform::Transform*>;
    // One piece of a garment with the joints that move it. At first these are the garment's own;
    // Remap writes the wearer's over them.
    struct SkinnedMesh {
        Platform::Ref<Platform::Transform> rootBone;
        std::vector<Platform::Ref<Platform::Transform>> bones;
        void Fields(Platform::RecordFields& fields);
    };

    // Changes the references in place. A second call with the same joints leads to the same
    // result, as the names still match.
    void Remap(const Bones& bones);
    /// From each joint of a piece to the first one of that name; one without is left as it is.
    static std::map<Platform::Transform*, Platform::Transform*> FindBones(const SkinnedMesh& mesh, const Bones& bones);

private:
    std::vector<SkinnedMesh> _meshes;
};

// Makes new pieces below the container for their kind. A garment comes back not yet hung on the
// runner's joints; whoever asked for it calls Remap.
class CharacterAppearanceFactory final : public Platform::Component {
    COMPONENT(CharacterAppearanceFactory)
public:
    SkinnedMeshRemapper& CreateClothing(const Platform::Template& look) const;
    Platform::SceneObject& CreateHair(const Platform::Template& look) const;

private:
    Platform::Ref<Platform::Transform> _clothingContainer, _hairContainer;
};

/// Raised by the clips of whoever runs.
class PlayerAnimationListener final : public Platform::Component {
    COMPONENT(PlayerAnimationListener)
public:
    // The clip calls OnAvatarLanded by its registered name, and this passes it on to
    // PlayerVisualController, which subscribes in Initialize.
    Base::Event<> AvatarLanded;
    void OnAvatarLanded() { AvatarLanded(); }
};

/// How whoever runs moves and blinks.
class PlayerVisualController final : public Platform::Component,
                                     public IStateListener,
                                     public IGameStarted,
                                     public IGamePaused,
                                     public IGameFinished {
    COMPONENT(PlayerVisualController)
public:
    void Construct(IProgressService& progress, FxFactory& effects, PlayerAnimationListener& listener);
    // Call it once, after Construct: it subscribes to the listener and makes the material, and a
    // second call would leave pieces put on since with the old one.
    void Initialize();
    void OnGameStarted() override;
    void OnGamePaused() override;
    void OnGameFinished() override;

    /// Blinks for a second, then calls back. A blink that was still going on ends at once, with its callback.
    void PlayBlinkEffect(Base::Action<> onDone);
    // Covers the figure parts found below the object at this moment; what is hung there later
    // needs another call.
    void AddBlinkingMaterials(const Platform::SceneObject& dressed);
    // Called by PlayerTriggerController while the run is playing, not by the frame loop.
    void Step(float seconds);
    void OnAvatarLanded();

private:
    void ShowBlink(float amount);
    void EndBlink();

    Platform::Ref<Game::Figure> _figure;
    Platform::Ref<Platform::Animator> _animator;
    // What is worn from the start; later pieces get the material through ChangePart.
    std::vector<Platform::Ref<Platform::SceneObject>> _initialBlinkingRenderers;
    FxFactory::Effect _positiveEmoji, _negativeEmoji;
    std::shared_ptr<Platform::Material> _material; ///< of all that blinks
    // Belongs to the blink that is going on; EndBlink empties it.
    Base::Action<> _onBlinked;
    float _blinkTime = -1; ///< below 0: it does not blink

    IProgressService* _progressService = nullptr;
    FxFactory* _fxFactory = nullptr;
    PlayerAnimationListener* _animationListener = nullptr;
};

/// What whoever runs wears, by the part of the body.
class PlayerAppearanceController final : public Platform::Component {
    COMPONENT(PlayerAppearanceController)
public:
    // Both the key of the hair among the parts and what tells Edit to treat an item as hair
    // instead of a garment.
    static constexpr std::string_view HairIdentifier = "hair";

    void Edit(const ClothingItem& item);
    // Expects the new piece to be ready to wear, with its joints already remapped if it is a
    // garment.
    void ChangePart(const std::string& part, Platform::SceneObject& before, Platform::SceneObject& now);

private:
    void OnAwake() override;

    Platform::Ref<Platform::Transform> _rootBone;
    Platform::Ref<Platform::SceneObject> _hair;
    Platform::Ref<SkinnedMeshRemapper> _tshirt, _trousers, _shoes;
    Platform::Ref<CharacterAppearanceFactory> _appearanceFactory;
    Platform::Ref<PlayerVisualController> _playerVisualController;
    // What is worn now, by part. Filled in OnAwake; Edit replaces entries but adds no new parts.
    std::map<std::string, Platform::Ref<Platform::SceneObject>> _parts;
    // The runner's joints, to which every garment is remapped.
    SkinnedMeshRemapper::Bones _cachedBones;
};

/// Decides what it means to run into something.
class PlayerTriggerController final : public Platform::Component,
                                      public IStateListener,
                                      public IGameStarted,
                                      public IGamePaused,
                                      public IGameFinished {
    COMPONENT(PlayerTriggerController)
public:
    void Construct(GameState& gameState, IScoreService& score, PlayerMoveController& move,
                   PlayerVisualController& visual, PlayerAppearanceController& appearance, IProgressService& progress);
    // The negated constant: 5 would give -5, ready to be submitted as a score.
    int CoinsPenalty() const { return -StaticDataService::CoinsPenalty; }

    void OnGameStarted() override;
    void OnGamePaused() override { StopListening(); }
    void OnGameFinished() override { StopListening(); }
    void OnPlayerTriggerEnter(Volume& met);

private:
    // Undoes what OnGameStarted subscribed; the two must name the same handlers.
    void StopListening();
    void Step(float seconds);
    void OnCollected(ICollectable& found);
    void OnHit(IObstacle& obstacle);

    Platform::Ref<TriggerComponent> _triggerComponent;
    GameState* _gameState = nullptr;
    IScoreService* _scoreService = nullptr;
    PlayerMoveController* _playerMoveController = nullptr;
    PlayerVisualController* _playerVisualController = nullptr;
    PlayerAppearanceController* _playerAppearanceController = nullptr;
    IProgressService* _progressService = nullptr;
};

/// Something that is not seen before its scene is ready.
class VisibilityComponent final : public Platform::Component {
    COMPONENT(VisibilityComponent)
public:
    // Switches the renderer alone; the object and its other components stay active.
    void SetVisible(bool isVisible) { _meshRenderer->SetEnabled(isVisible); }

private:
    Platform::Ref<Platform::Renderer> _meshRenderer;
};
// Hides its components when the run is Initialized and shows them at Preparing. The other statuses
// leave them as they are.
class VisibilityController final : public Platform::Component,
                                   public IStateListener,
                                   public IGameInitialized,
                                   public IGamePrepared {
    COMPONENT(VisibilityController)
public:
    void Hide() { SetVisible(false); }
    void Show() { SetVisible(true); }
    void OnGameInitialized() override { Hide(); }
    void OnGamePrepared() override { Show(); }

private:
    void SetVisible(bool isVisible) {
        for (const auto& component : _visibilityComponents) component->SetVisible(isVisible);
    }
    std::vector<Platform::Ref<VisibilityComponent>> _visibilityComponents;
};

} // namespace Quillmont::Runner
