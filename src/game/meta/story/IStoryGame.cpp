#include "game/meta/story/IStoryGame.h"
#include "platform/draw/Camera.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

std::shared_ptr<IStoryGame>& Current() {
    static std::shared_ptr<IStoryGame> game = std::make_shared<IStoryGame>();
    return game;
}

} // namespace

IStoryGame& IStoryGame::Get() { return *Current(); }
void IStoryGame::Set(std::shared_ptr<IStoryGame> game) {
    Current() = game ? std::move(game) : std::make_shared<IStoryGame>();
}

void IStoryGame::ScrollMainToCutsceneCamera(float, bool, bool, Done onDone) { onDone(); }

void IStoryGame::ScrollCamera(SceneObject& camera, Vec3 position, float size, float, Done onDone) {
    camera.GetTransform().SetPosition(position);
    if (auto* eye = camera.Find<Camera>()) eye->SetSize(size);
    onDone();
}

std::string IStoryGame::FindDecorBundle(int, const std::string&) { return {}; }

bool IStoryGame::InstantiateFromBundle(const std::string&, const std::string&, Transform*, Base::Action<SceneObject*>) {
    return false;
}

void IStoryGame::AddSkipHandler(Done, ESkip) {}
void IStoryGame::RemoveSkipHandler(Done, ESkip) {}

} // namespace Quillmont::Game
