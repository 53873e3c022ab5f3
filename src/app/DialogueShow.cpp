/*
 * Plays one dialogue in an endless cycle. The constructor puts up a backdrop and the curtain and
 * calls Begin; when the dialogue ends, its callback clears the overlays and has Begin called again
 * after PAUSE seconds. The dialogue is held by reference, so the library that Find searched must
 * outlive the show.
 */
#include "app/DialogueShow.h"
#include "app/ShippedLibrary.h"
#include "core/scheduler/Juggler.h"
#include "platform/assets/Assets.h"
#include "platform/draw/Camera.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr float PAUSE = 1.5f;

/// What lies behind bubbles.
void AddGround() {
    auto& eye = SceneObject::Create("Ground").Add<Camera>();
    // Depth -1 draws this camera before those of greater depth, so its cleared colour and the
    // picture lie behind them.
    eye.settings = {.depth = -1, .layers = 1, .clears = true, .clearColor = {0.17f, 0.06f, 0.19f, 1}};
    SceneObject& picture = SceneObject::Create("Backdrop");
    picture.GetTransform().SetLocalPosition({0, 0, 10});
    picture.Add<SpriteRenderer>().SetSprite(Assets::Get<Sprite>("shared-bg"));
}

} // namespace

const Game::DialogLibItem* DialogueShow::Find(const std::string& name) {
    // The library has to be loaded before it is searched. The first item with the name wins, and
    // the pointer leads into the library itself.
    LoadShippedLibrary();
    for (const Game::DialogLibItem& dialogue : Game::DialogLibrary::Get().EnumerateItems())
        if (dialogue.name == name) return &dialogue;
    return nullptr;
}

DialogueShow::DialogueShow(const Game::DialogLibItem& dialogue)
    : _dialogue(dialogue),
      _hiders(*Game::AppContent::Get().Layers().uiUpper),
      _curtain(_stage.GetCanvas()),
      _dialogues(*Game::AppContent::Get().Layers().dialog) {
    AddGround();
    _curtain.Activate();
    Begin();
}

void DialogueShow::Begin() {
    _curtain.ShowCurtain();
    _dialogues.ShowDialogue(&_dialogue, true,
                            Bind(this,
                                 [this] {
                                     _hiders.Hide();
                                     _curtain.HideCurtain();
                                     // A delayed call rather than a direct one: the callback
                                     // returns first, so repeats do not nest.
                                     Core::Juggler::Invoke(PAUSE, Bind(this, &DialogueShow::Begin));
                                 }),
                            true);
}

} // namespace Quillmont::App
