#pragma once
#include "platform/draw/Canvas.h"
#include "platform/ui/Image.h"
#include <memory>
#include <set>
#include <vector>

namespace Quillmont::Game {

/// Lets touches reach only what a lesson asks for. Objects of the user interface let them through, and an invisible
/// sheet behind all of them takes those that were meant for the board or the home. What lies above the lessons stays
/// free: it is there for when nothing else works any more.
class TutorialInteractionLocker final {
public:
    TutorialInteractionLocker();
    ~TutorialInteractionLocker();

    // Before it locks: what stays free, with all that lies in it.
    void AddExcludedGuiObject(const Platform::SceneObject& object) {
        _excludedGuiObjects.insert(&object.GetTransform());
    }
    void SetNonGuiAreaExcluded() { _nonGuiAreaExcluded = true; }

    void Activate();
    /// All is as before, whatever has been opened, closed or locked by others meanwhile.
    void Deactivate();

    bool IsLockingAllGui() const { return _isActive && _excludedGuiObjects.empty(); }
    bool IsLockingAll() const { return IsLockingAllGui() && !_nonGuiAreaExcluded; }

private:
    void LockNonGuiArea();
    void LockRecursively(Platform::Transform& object);

    bool _isActive = false;
    bool _nonGuiAreaExcluded = false;
    std::set<const Platform::Transform*> _excludedGuiObjects, _excludedGuiObjectParents;
    std::vector<Platform::Ref<Platform::CanvasGroup>> _guiObjectLockers; ///< besides those that the objects have
    Platform::Ref<Platform::SceneObject> _nonGuiInteractionLocker;
    Base::Subscription _boardLock;
};

} // namespace Quillmont::Game
