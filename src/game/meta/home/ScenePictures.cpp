/*
 * Marks the stored textures behind a scene's sprites as free to leave memory, or claims them again
 * and calls back once they are all there. Both ways gather the textures afresh from the scene's
 * objects, and a texture shared by several sprites counts once.
 */
#include "game/meta/home/ScenePictures.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/draw/StoredTexture.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Scene.h"
#include <set>

namespace Quillmont::Game {

using namespace Platform;

namespace {

using Textures = std::set<std::shared_ptr<const Texture>>;

void SetMayGo(const Textures& textures, bool mayGo) {
    for (const auto& texture : textures) StoredTexture::From(texture.get())->SetMayGo(mayGo);
}

// Leaves out sprites whose texture isn't a StoredTexture, so the other functions may use From
// without a check. A scene that isn't found gives an empty set, for which Fetch calls back at
// once.
Textures TexturesOf(const std::string& name) {
    Textures textures;
    const Scene* scene = Scenes::Find(name);
    if (!scene) return textures;
    for (const SceneObject* root : scene->Roots())
        for (const SpriteRenderer* renderer : root->FindAllInChildren<SpriteRenderer>(true))
            if (const auto& sprite = renderer->GetSprite(); sprite && StoredTexture::From(sprite->GetTexture().get()))
                textures.insert(sprite->GetTexture());
    return textures;
}

void Await(const Textures& textures, const Base::Action<>& onDone) {
    const bool areThere = std::ranges::all_of(
        textures, [](const auto& texture) { return StoredTexture::From(texture.get())->IsThere(); });
    // The posted copy of the set holds the textures until the next look.
    if (areThere) onDone();
    else Loop::Post([textures, onDone] { Await(textures, onDone); });
}

} // namespace

void ScenePictures::LetGo(const std::string& scene) { SetMayGo(TexturesOf(scene), true); }

void ScenePictures::Fetch(const std::string& scene, Base::Action<> onDone) {
    const Textures textures = TexturesOf(scene);
    SetMayGo(textures, false);
    if (onDone) Await(textures, onDone);
}

} // namespace Quillmont::Game
