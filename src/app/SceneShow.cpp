#include "app/SceneShow.h"
#include "app/ShippedLibrary.h"
#include "base/Text.h"
#include "game/meta/home/SceneDecor.h"
#include "game/meta/story/IStoryGame.h"
#include "game/meta/story/SplitModeController.h"
#include "game/meta/story/StoryTracks.h"
#include "platform/assets/Assets.h"
#include "platform/files/Files.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Template.h"
#include "ui/framework/IUiGame.h"
#include <algorithm>

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr Color GROUND{0.17f, 0.06f, 0.19f, 1};

} // namespace

/// A place of its own: its main camera shows what a split view leaves free.
class SceneShow::Location final : public Game::IStoryGame {
    SceneObject* CutsceneCamera() override { return Scenes::FindObject("CutSceneCamera"); }
    SceneObject* MainCamera() override { return Scenes::FindObject("MainCamera"); }
    bool InstantiateFromBundle(const std::string&, const std::string& asset, Transform* parent,
                               Base::Action<SceneObject*> onLoaded) override {
        const auto made = Assets::Find<Template>(asset);
        onLoaded(made ? &made->Instantiate(parent) : nullptr);
        return true;
    }
};

SceneShow::SceneShow(const std::string& name) : _hiders(_stage.GetCanvas()) {
    FindTimeline(name);
    ShowShippedTexts();
    Game::IStoryGame::Set(std::make_shared<Location>());
    auto& ground = SceneObject::Create("Ground").Add<Camera>(); // seen while the place is loaded
    ground.settings = {.depth = -1, .layers = 0, .clears = true, .clearColor = GROUND};
    _curtain = std::make_unique<Game::CurtainController>(_stage.GetCanvas());
    _curtain->Activate();
    _curtain->OnSkip.Add(Bind(this, [this] {
        if (_controller) _controller->AbortCurrentCutscene();
    }));
    _curtain->OnNext.Add(Bind(this, [this] {
        if (_controller) _controller->BreakLoop();
    }));
    Core::Juggler::StartRoutine(PlayOverAndOver());
}

SceneShow::~SceneShow() {
    _controller.reset();
    _curtain.reset();
    Game::IStoryGame::Set(nullptr);
    Ui::IUiGame::Set(nullptr);
}

void SceneShow::FindTimeline(const std::string& name) {
    const std::string folder = Files::ShippedFolder() + "/bundles/";
    const std::size_t slash = name.rfind('/');
    const std::string bundle = name.substr(0, slash == std::string::npos ? 0 : slash), title = name.substr(slash + 1);
    for (const std::string& file : Files::List(folder)) {
        _bundles.push_back(Bundle::Open(folder + file)); // of those that are open already the first is asked
        if (bundle == TitleOf(file)) _timeline = _bundles.back()->Find<Timeline>(title);
    }
    if (bundle.empty()) _timeline = Assets::Find<Timeline>(title);
    if (!_timeline) throw Base::Error("there is no cutscene named " + name);
    if (_timeline->place.empty()) throw Base::Error("the cutscene " + name + " names no place in which it plays");
}

Routine SceneShow::PlayOverAndOver() {
    for (;;) {
        co_await Scenes::LoadAdditive(_timeline->place);
        Begin();
        while (_isPlaying) co_await NextFrame{};
        co_await Wait{2};
        _controller.reset();
        co_await Scenes::Unload(_timeline->place);
    }
}

/// Does anything of it take part?
bool SceneShow::TakesPart(const std::string& path) const {
    const auto* cast = Game::CutscenesController::FindInfoTrack(_timeline.get());
    return cast && std::ranges::any_of(
                       cast->info, [&path](const auto& entry) { return entry.bingingObject.starts_with(path + "/"); });
}

/// As the place looks in the middle of the story; the scene itself brings what it changes.
void SceneShow::Furnish() {
    const SceneObject* rooms = Scenes::FindObject("Rooms");
    if (!rooms) return;
    const bool isSetup = _timeline->Name().starts_with("Setup_");
    const std::string chosen = std::string("Var_") + (isSetup ? _timeline->Name().back() : '1');
    for (const Game::SceneDecor* decor : rooms->FindAllInChildren<Game::SceneDecor>(true)) {
        if (TakesPart(decor->ScenePath())) continue;
        for (const std::string& look : {chosen, std::string("State_2")}) {
            const auto made = Assets::Find<Template>(decor->AssetPath() + "/" + look);
            if (!made) continue;
            made->Instantiate(&decor->GetTransform());
            break;
        }
    }
}

/// Whoever has a point of their own comes from their own bundle.
void SceneShow::BringPeople() {
    const SceneObject* points = Scenes::FindObject("Characters");
    if (!points) return;
    for (Transform* point : points->GetTransform().Children())
        for (const auto& bundle : _bundles)
            if (TakesPart("Characters/" + point->Owner().Name()) && point->ChildCount() == 0 &&
                bundle->Name() == "npc-" + Base::ToLower(point->Owner().Name()))
                bundle->Get<Template>("main")->Instantiate(point);
}

void SceneShow::Begin() {
    _isPlaying = true;
    Furnish();
    BringPeople();
    SceneObject* eye = Scenes::FindObject("CutSceneCamera");
    if (auto* split = eye ? eye->Find<Game::SplitModeController>() : nullptr)
        split->Initialize(eye->Get<Camera>(), *_curtain->GetSeparator(), _stage.GetCanvas().Size().x);
    _curtain->ShowCurtain();
    _controller = std::make_unique<Game::CutscenesController>(&SceneObject::Create("SceneShow").Add<TimelinePlayer>());
    _controller->Activate();
    _controller->PlayDialogCutscene(_timeline, false, nullptr, false, Bind(this, [this] {
                                        _hiders.Hide();
                                        _curtain->HideCurtain();
                                        _isPlaying = false;
                                    }));
}

} // namespace Quillmont::App
