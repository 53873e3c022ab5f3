/*
 * Defaults for a place without bundles: camera moves are finished within the call, so a chain that
 * waits for them goes straight on.
 */
#include "game/meta/story/IStoryGame.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Game {

using namespace Platform;

void IStoryGame::ScrollMainToCutsceneCamera(float, bool, bool, Done onDone) { onDone(); }

void IStoryGame::ScrollCamera(SceneObject& camera, Vec3 position, float size, float, Done onDone) {
    camera.GetTransform().SetPosition(position);
    if (auto* eye = camera.Find<Camera>()) eye->SetSize(size);
    onDone();
}

std::string IStoryGame::FindDecorBundle(int, const std::string&) { return {}; }

// False tells the caller that there is no such bundle; the callback is then not called, so the
// caller has to go on by itself.
bool IStoryGame::InstantiateFromBundle(const std::string&, const std::string&, Transform*, Base::Action<SceneObject*>) {
    return false;
}

void IStoryGame::AddSkipHandler(Done, ESkip) {}
void IStoryGame::RemoveSkipHandler(Done, ESkip) {}

} // namespace Quillmont::Game
