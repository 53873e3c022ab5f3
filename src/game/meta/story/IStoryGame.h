#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include "platform/math/Vector.h"
#include "platform/scene/SceneObject.h"
#include <optional>

namespace Quillmont::Game {

/// A place for furniture, as a component in a room.
class ISceneDecor {
public:
    virtual ~ISceneDecor() = default;
    virtual std::string AssetPath() const = 0;
    virtual std::optional<int> LibraryId() const = 0; ///< none when the library does not know it
    /// Which has what the story shows there. Empty: the one that is named like the room.
    virtual std::string StatesBundle() const { return {}; }
};

/// What cutscenes ask of the location, its cameras, the quests and the bundles. This one stands in for all of them: a
/// place with nothing but what lies in the scene. Whoever is asked to call back does so exactly once.
class IStoryGame : public Base::Door<IStoryGame> {
public:
    using Done = Base::Action<>;
    virtual ~IStoryGame() = default;

    /// Of the current location; null when none is shown.
    virtual Platform::SceneObject* CutsceneCamera() { return nullptr; }
    virtual Platform::SceneObject* MainCamera() { return nullptr; }
    /// The cutscene camera is on and the main one off, or the reverse.
    virtual void DisableSceneCamera() {}
    virtual void EnableSceneCamera() {}
    virtual bool HasCameraController() const { return false; }
    virtual void ScrollMainToCutsceneCamera(float speed, bool isForced, bool takesSize, Done onDone);
    virtual void ScrollCamera(Platform::SceneObject& camera, Platform::Vec3 position, float size, float seconds,
                              Done onDone);
    virtual void ZoomCutsceneCameraToAppropriateZoom(Done onDone) { onDone(); }
    virtual void StopTrackingCurrentSplitModeController() {}
    /// Moves another camera so that it shows nothing beyond the place.
    virtual void KeepInPlace(Platform::SceneObject&) {}

    /// The bundle that holds one variant of a piece of decor; empty when there is none.
    virtual std::string FindDecorBundle(int decorId, const std::string& variant);
    /// Whether such a bundle exists, whatever the case of its name. Then it makes the object, below `parent` or else
    /// below the application's root, and hands it over: null when the bundle fails or does not hold it.
    virtual bool InstantiateFromBundle(const std::string& bundle, const std::string& asset, Platform::Transform* parent,
                                       Base::Action<Platform::SceneObject*> onLoaded);

    virtual int FirstCurrentQuestId() const { return 0; }
    virtual float CutsceneRewindSpeed() const { return 0; }

    /// Testers' way past whatever plays; the tag tells its kind.
    enum class ESkip { NotDefined = 0, SkipBtn = 1 };
    virtual void AddSkipHandler(Done handler, ESkip tag);
    virtual void RemoveSkipHandler(Done handler, ESkip tag);
    /// A dialogue has said its phrase, and now the player is to do something.
    virtual void TellDialogueWaits() {}
    /// The runner shows the story itself: a skip needs no caption.
    virtual bool IsDialogueStageReady() const { return false; }
};

} // namespace Quillmont::Game
