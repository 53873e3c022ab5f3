/*
 * Narrows touches down to the excluded objects by putting a group that lets touches through on
 * everything else below the root. Exclusions are gathered first, `Activate` then walks the tree
 * and notes each group it adds, and `Deactivate` removes just those and forgets the exclusions.
 * The board is locked separately, together with the sheet.
 */
#include "game/tutorial/TutorialInteractionLocker.h"
#include "game/match3/views/InputMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/tutorial/TutorialLayer.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// Ends with the view of the round that it was put on.
Base::Subscription LockBoard() {
    // Without a loaded round there is nothing to lock, and the empty subscription has nothing to
    // undo.
    const auto* round = M3::LevelRoundView::TryGet();
    auto* input = round && round->IsLoaded() ? round->GetMechView<M3::InputMechView>() : nullptr;
    if (!input) return {};
    input->AddLock();
    return Base::Subscription(Base::Bind(input, &M3::InputMechView::RemoveLock));
}

} // namespace

TutorialInteractionLocker::TutorialInteractionLocker() {
    UiRect& root = TutorialLayer::Get().CanvasRoot();
    SceneObject& sheet = SceneObject::Create("TutorialTouchLock", &root, SceneObject::EKind::Ui);
    sheet.SetActive(false);
    sheet.GetRect().SetAnchors({0, 0}, {1, 1});
    sheet.GetRect().SetSizeDelta({0, 0});
    sheet.GetTransform().SetAsFirst();
    sheet.Add<Image>().SetColor(Color{}.WithAlpha(0));
    _nonGuiInteractionLocker = sheet;
}

TutorialInteractionLocker::~TutorialInteractionLocker() {
    Deactivate();
    if (_nonGuiInteractionLocker) _nonGuiInteractionLocker->Destroy();
}

void TutorialInteractionLocker::Activate() {
    // A second call changes nothing, so exclusions added after the first have no effect on what is
    // locked.
    if (std::exchange(_isActive, true)) return;
    if (!_nonGuiAreaExcluded) LockNonGuiArea();
    UiRect& root = TutorialLayer::Get().CanvasRoot();
    // A group works on all that lies in it, so the parents of a free object must not get one. For
    // a button in a panel of a window, panel and window are noted here and only their other
    // children are locked.
    for (const Transform* object : _excludedGuiObjects)
        for (const Transform* at = object->Parent(); at && at != &root; at = at->Parent())
            _excludedGuiObjectParents.insert(at);
    const std::vector<Transform*> layers = root.Children();
    for (Transform* layer : layers) {
        LockRecursively(*layer);
        // The lessons' own layer is the last one to be locked; those after it, which lie above,
        // stay as they are.
        if (layer == &TutorialLayer::Get().Area()) break;
    }
}

void TutorialInteractionLocker::LockNonGuiArea() {
    if (_nonGuiInteractionLocker) _nonGuiInteractionLocker->SetActive(true);
    _boardLock = LockBoard();
}

void TutorialInteractionLocker::LockRecursively(Transform& object) {
    if (_nonGuiInteractionLocker.TryGet() == &object.Owner() || _excludedGuiObjects.contains(&object)) return;
    if (_excludedGuiObjectParents.contains(&object)) {
        for (Transform* child : std::vector<Transform*>(object.Children())) LockRecursively(*child);
        return;
    }
    // A group of its own, rather than a change to one that the object has, can be taken away
    // without knowing the former setting.
    CanvasGroup& lock = object.Owner().Add<CanvasGroup>();
    lock.blocksTouches = false;
    _guiObjectLockers.emplace_back(lock);
}

void TutorialInteractionLocker::Deactivate() {
    if (!std::exchange(_isActive, false)) return;
    // Objects may have been destroyed meanwhile, and their groups with them.
    for (const Ref<CanvasGroup>& lock : _guiObjectLockers)
        if (lock) lock->Destroy();
    _guiObjectLockers.clear();
    if (_nonGuiInteractionLocker) _nonGuiInteractionLocker->SetActive(false);
    _boardLock.Reset();
    // The next `Activate` starts from nothing: what should stay free must be named again.
    _excludedGuiObjects.clear();
    _excludedGuiObjectParents.clear();
    _nonGuiAreaExcluded = false;
}

} // namespace Quillmont::Game
