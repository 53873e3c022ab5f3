#pragma once
#include "game/people/Figure.h"
#include "game/people/SkinRig.h"
#include "game/player/library/CharacterLibraries.h"
#include "platform/animation/Timeline.h"
#include "platform/input/HitArea.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

/// A person whom the player can dress: knows what is worn on each part of the body, puts skins on and takes them off,
/// and plays emotions.
///
/// The parts are children named like the body parts of the library; a part without a child is one that this person
/// lacks. A skin is a template of that name in a bundle of its own. Whoever waits for a skin is told exactly once, also
/// when it could not be had or the person is gone.
class SceneCharacter final : public Platform::Component {
    COMPONENT(SceneCharacter)
public:
    enum class State : std::int32_t { Dialog = 0, Dressing = 1, During = 2, UI = 3 };
    using Skins = std::vector<const NpcSkinLibItem*>;
    using Done = Base::Action<>;
    using OnObject = Base::Action<Platform::SceneObject*>;

    static constexpr const char* TempPostfix = "_temp";
    static constexpr int DefaultLayer = 0, UICharacterLayer = 19;

    /// Finds the parts of the body; once.
    void Init();

    /// Shows this person with the player's saved look, or in default clothes.
    void Load(int npcId, State state, Done onDone, bool withShadow);
    void LoadDefault(int npcId, State state, Done onDone, bool withShadow);
    void Reload(Done onDone);
    void ReloadDefault(Done onDone);

    /// Puts all of them on side by side; `setter` puts on one.
    using Setter = Base::Action<const NpcSkinLibItem&, Done>;
    static void SetSkins(const Skins& skins, const Setter& setter, Done onDone);
    void TryOnSkin(const NpcSkinLibItem& skin, Done onDone);
    void SetSkin(const NpcSkinLibItem& skin, Done onDone); ///< and saves it
    /// Something is worn that is not the saved look. Parts whose saved look is the default never count.
    bool IsChanged() const;
    int WornSkin(int bodyPart) const; ///< 0 is the default look

    /// The object of a skin ahead of time, switched off; none for what has no object.
    void PreInstantiateSkin(const NpcSkinLibItem& skin, OnObject onDone);
    void DeleteTempSkins();

    void SetState(State state);
    /// Forced, the person is in the pose at once instead of moving there. `returnTo` follows when the emotion has had
    /// its time; empty: nothing follows. `onDone` comes half a second later, or as soon as another emotion begins.
    /// A timeline of that name in the person's bundle is played with it.
    void PlayEmotion(const std::string& emotion, const std::string& returnTo, bool force, Done onDone);
    void DeleteCutsceneControllers(); ///< ends such a timeline

    /// Throws for any other type.
    bool IsHitBy(const Platform::Ray& ray, float maxDistance, DressingType dressingType) const;
    float ShoesHeight() const; ///< of what is worn, in metres
    float MakeupCameraYPosition() const;
    float MakeupCameraScale() const { return _makeupCameraScale; }
    float WardrobeCameraScale() const { return _wardrobeCameraScale; }
    const NpcLibItem* LibItem() const { return _npcLibItem; }

    void Remap(BonePhysicsRemapper& remapper) { remapper.Remap(_bones, _boneColliders); }

private:
    struct Part {
        int id = 0;
        std::string name;
        Platform::Ref<Platform::SceneObject> standard, worn;
        int skin = 0;    ///< that is shown
        int wanted = 0;  ///< that is shown, or on its way
        int request = 0; ///< counts up, so that what comes too late is known
    };

    void OnDestroyed() override;
    Part* FindPart(int id);
    const Part* FindPart(int id) const { return const_cast<SceneCharacter*>(this)->FindPart(id); }
    int SavedSkin(int bodyPart) const;
    void Start(int npcId, State state, bool withShadow);
    void Fit(Platform::SceneObject& skin);
    void Finish(const Skins& skins, Done onDone);
    Skins SavedLook();
    Skins DefaultLook();
    const NpcSkinLibItem& DefaultSkin(int bodyPart);

    void TrySetSkin(const NpcSkinLibItem& skin, Done onDone);
    void PutOn(int bodyPart, int skin, Platform::SceneObject* object);
    void TakeOff(Part& part);
    void ShowParts();
    void SetHairColor(const NpcSkinLibItem& skin, Done onDone);
    void ColorHair();
    void Instantiate(const NpcSkinLibItem& skin, const Part& part, OnObject onDone);
    void EndEmotion();
    void PlayTimelineOf(const std::string& emotion);
    void PlayTimeline(const std::shared_ptr<Platform::Timeline>& timeline);

    Platform::Ref<Platform::Transform> _makeupHelper;
    Platform::Ref<Platform::HitArea> _makeupTap, _dressingTap;
    float _makeupCameraScale = 1, _wardrobeCameraScale = 1;

    BonePhysicsRemapper::Bones _bones;
    BonePhysicsRemapper::Colliders _boneColliders;
    std::vector<Part> _parts;
    std::map<int, NpcSkinLibItem> _defaultSkins;
    std::vector<std::pair<int, Platform::Ref<Platform::SceneObject>>> _tempSkins; ///< by their bundle
    std::shared_ptr<const Platform::Material> _hairColor;
    const NpcLibItem* _npcLibItem = nullptr;
    State _currentState = State::Dialog;
    Platform::Tween _emotionTime;
    Done _onEmotionDone;
    std::map<std::string, std::shared_ptr<Platform::Timeline>> _timelineCache; ///< null where there is none
};

} // namespace Quillmont::Game
