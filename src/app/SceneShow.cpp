/*
 * Plays one cutscene in a cycle, in the place it names and furnished as the story would have it at
 * that moment. FindTimeline opens the bundles and picks the timeline; the routine PlayOverAndOver
 * then loads the place, calls Begin, waits until _isPlaying is cleared, and unloads the place
 * again. Begin puts in the furniture, the people and the dressed person before it starts the
 * controller, so that the timeline finds them. How a thing looks is worked out from the timelines
 * of the quests up to this one.
 */
#include "app/SceneShow.h"
#include "app/ShippedLibrary.h"
#include "base/Text.h"
#include "game/meta/dressing/DressingScreen.h"
#include "game/meta/home/SceneDecor.h"
#include "game/meta/story/IStoryGame.h"
#include "game/meta/story/SplitModeController.h"
#include "game/meta/story/StoryTracks.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/QuestLibraries.h"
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

/// The state of a place for one thing after the scenes of a quest, up to one of them; as before if they leave it alone.
std::string LeftBehind(Bundle& quest, const Timeline& end, const std::string& path, std::string state) {
    // Scenes run in the order Before_1, Before_2 and so on, then After_1 and on; the first number
    // without a scene ends each row. Since later scenes overwrite the state, the last change
    // counts.
    for (const char* part : {"Before_", "After_"})
        for (int number = 1; const auto scene = quest.Find<Timeline>(part + std::to_string(number)); ++number) {
            // The scene to be played is compared by address and stops the walk before its own
            // tracks are read, so its own changes are not there when it begins.
            if (scene.get() == &end) return state;
            for (TimelineTrack* track : scene->Outputs()) {
                if (!track->As<ActivationTrack>()) continue;
                const auto* cast = Game::CutscenesController::FindInfoTrack(scene.get())->Find(*track);
                // Only what is still active at the end is left behind. In a scene of 12 s a last
                // clip that ends at 11.995 counts, one that ends at 11.5 does not.
                const bool lasts = !track->clips.empty() && track->clips.back().End() > scene->duration - 0.01;
                // For the path "Rooms/Sofa" the object "Rooms/Sofa/State_2" gives "State_2"; the
                // added 1 skips the slash.
                if (cast && lasts && cast->bingingObject.starts_with(path + "/State_"))
                    state = cast->bingingObject.substr(path.size() + 1);
            }
        }
    return state;
}

} // namespace

/// A place of its own: its main camera shows what a split view leaves free.
class SceneShow::Location final : public Game::IStoryGame {
    SceneObject* CutsceneCamera() override { return Scenes::FindObject("CutSceneCamera"); }
    SceneObject* MainCamera() override { return Scenes::FindObject("MainCamera"); }
    bool InstantiateFromBundle(const std::string&, const std::string& asset, Transform* parent,
                               Base::Action<SceneObject*> onLoaded) override {
        // The name of the bundle is not needed, as the show holds all bundles open. The answer
        // comes within the call, and it is null when there is no such asset.
        const auto made = Assets::Find<Template>(asset);
        onLoaded(made ? &made->Instantiate(parent) : nullptr);
        return true;
    }
};

SceneShow::SceneShow(const std::string& name) : _hiders(_stage.GetCanvas()) {
    // Comes first: it throws for an unknown name before any hook is set, and the steps below rely
    // on the open bundles.
    FindTimeline(name);
    ShowShippedTexts();
    Game::IStoryGame::Set(std::make_shared<Location>());
    auto& ground = SceneObject::Create("Ground").Add<Camera>(); // seen while the place is loaded
    ground.settings = {.depth = -1, .layers = 0, .clears = true, .clearColor = GROUND};
    _curtain = std::make_unique<Game::CurtainController>(_stage.GetCanvas());
    _curtain->Activate();
    // Between two rounds there is no controller, while the curtain and its buttons stay, hence the
    // check here and in the next handler.
    _curtain->OnSkip.Add(Bind(this, [this] {
        if (_controller) _controller->AbortCurrentCutscene();
    }));
    _curtain->OnNext.Add(Bind(this, [this] {
        if (_controller) _controller->BreakLoop();
    }));
    Core::Juggler::StartRoutine(PlayOverAndOver());
}

SceneShow::~SceneShow() {
    // The controller goes before the curtain, because the callback it was given for the end of the
    // scene uses the curtain. The hooks are shared by the program and are cleared last.
    _controller.reset();
    _curtain.reset();
    Game::IStoryGame::Set(nullptr);
    Ui::IUiGame::Set(nullptr);
}

void SceneShow::FindTimeline(const std::string& name) {
    const std::string folder = Files::ShippedFolder() + "/bundles/";
    const std::size_t slash = name.rfind('/');
    // "quest/After_2" splits into the bundle "quest" and the title "After_2". Without a slash,
    // rfind gives npos, and adding 1 wraps it to 0, so the whole name is the title and the bundle
    // stays empty.
    const std::string title = name.substr(slash + 1);
    _bundle = name.substr(0, slash == std::string::npos ? 0 : slash);
    for (const std::string& file : Files::List(folder)) {
        _bundles.push_back(Bundle::Open(folder + file)); // of those that are open already the first is asked
        if (_bundle == TitleOf(file)) _timeline = _bundles.back()->Find<Timeline>(title);
    }
    // Without a bundle in the name the open bundles are searched together, which can be done only
    // after the loop has opened them.
    if (_bundle.empty()) _timeline = Assets::Find<Timeline>(title);
    if (!_timeline) throw Base::Error("there is no cutscene named " + name);
    // The routine loads and unloads this place, so it cannot do without one.
    if (_timeline->place.empty()) throw Base::Error("the cutscene " + name + " names no place in which it plays");
}

Routine SceneShow::PlayOverAndOver() {
    for (;;) {
        // Begin looks up objects of the place by name, so loading has to be finished first.
        co_await Scenes::LoadAdditive(_timeline->place);
        Begin();
        while (_isPlaying) co_await NextFrame{};
        co_await Wait{2};
        // The controller ends before the objects it moves are unloaded. The next round makes a new
        // one.
        _controller.reset();
        co_await Scenes::Unload(_timeline->place);
    }
}

/// Does anything of it take part?
bool SceneShow::TakesPart(const std::string& path) const {
    const auto* cast = Game::CutscenesController::FindInfoTrack(_timeline.get());
    // The slash at the end keeps "Rooms/Sofa" from matching "Rooms/Sofa2/State_1"; only what lies
    // below the path counts.
    return cast && std::ranges::any_of(
                       cast->info, [&path](const auto& entry) { return entry.bingingObject.starts_with(path + "/"); });
}

/// What is to be seen of it when the scene begins: what earlier quests brought and left behind. The choice of a thing
/// shows that one.
std::string SceneShow::LookOf(const Game::SceneDecor& decor) const {
    const std::string& scene = _timeline->Name();
    // The last character names the choice: "Setup_3" shows "Var_3".
    if (scene.starts_with("Setup_")) return std::string("Var_") + scene.back();
    const auto tellsIt = [this](const Game::QuestLibItem& quest) {
        const Core::BundleLibItem* item = quest.BundleLibItem();
        return item && item->title == _bundle;
    };
    // The first film comes before all quests.
    if (std::ranges::none_of(Game::QuestLibrary::Get().EnumerateItems(), tellsIt))
        return Game::SceneDecor::DEFAULT_STATE;
    const bool isBefore = scene.starts_with("Before_");
    std::string look = Game::SceneDecor::DEFAULT_STATE;
    // Walks the quests in the order of the library up to the one that is played, and carries the
    // look along from one to the next.
    for (const Game::QuestLibItem& quest : Game::QuestLibrary::Get().EnumerateItems()) {
        const Core::BundleLibItem* item = quest.BundleLibItem();
        const bool isNow = tellsIt(quest);
        // The quest that brings this thing settles the look. Before its own change, in a Before_
        // scene of the quest played now, the thing still has the look gathered from earlier
        // quests; in all other cases it has the new one.
        if (const auto* own = quest.DecorItem(); own && own->scenePath == decor.ScenePath())
            return isNow && isBefore ? look : Game::SceneDecor::DEFAULT_VAR_STATE;
        // An earlier quest is walked to its end, as the scene to be played is not in it. In the
        // bundle of the present quest the walk stops at that scene.
        for (const auto& bundle : _bundles)
            if (item && bundle->Name() == item->title) look = LeftBehind(*bundle, *_timeline, decor.ScenePath(), look);
        // Later quests have not happened yet and must not change the look.
        if (isNow) break;
    }
    return look;
}

void SceneShow::Furnish() {
    const SceneObject* rooms = Scenes::FindObject("Rooms");
    // A place without rooms has nothing to furnish.
    if (!rooms) return;
    for (const Game::SceneDecor* decor : rooms->FindAllInChildren<Game::SceneDecor>(true)) {
        const std::string look = LookOf(*decor);
        // A look without a template leaves the spot empty. The copy is named after its look,
        // because the paths in the timeline end in that name, as in "Rooms/Sofa/State_2".
        if (const auto made = Assets::Find<Template>(decor->AssetPath() + "/" + look))
            made->Instantiate(&decor->GetTransform()).SetName(look);
    }
}

/// Whoever has a point of their own comes from their own bundle.
void SceneShow::BringPeople() {
    const SceneObject* points = Scenes::FindObject("Characters");
    if (!points) return;
    // The point "Hazel" is filled from the bundle "npc-hazel", if the timeline uses something
    // below "Characters/Hazel". A point that already has a child is left alone, so nobody stands
    // there twice.
    for (Transform* point : points->GetTransform().Children())
        for (const auto& bundle : _bundles)
            if (TakesPart("Characters/" + point->Owner().Name()) && point->ChildCount() == 0 &&
                bundle->Name() == "npc-" + Base::ToLower(point->Owner().Name()))
                bundle->Get<Template>("main")->Instantiate(point);
}

/// Seen as in the game while something was just put on: from head to foot, or the face before the mirror.
void SceneShow::BringWhoeverIsDressed() {
    const SceneObject* root = Scenes::FindObject(_timeline->place);
    auto* room = root ? root->Find<Game::DressingScreenScene>() : nullptr;
    const auto hazel = std::ranges::find(_bundles, "npc-hazel", [](const auto& bundle) { return bundle->Name(); });
    // Most steps below need both the dressing room and the bundle of the person; in an ordinary
    // place there is no such room and nothing happens.
    if (!room || hazel == _bundles.end()) return;
    // The room is laid out before the person is put at its point and framed.
    room->LayOut();
    auto& person = (*hazel)->Get<Template>("main")->Instantiate<Game::SceneCharacter>(room->charPoint.TryGet());
    person.SetState(Game::SceneCharacter::State::Dressing);
    const bool isMakeup = root->Name() == Game::ScreenNames::GetDressing(Game::DressingType::Makeup);
    room->Frame(person, isMakeup ? Game::DressingType::Makeup : Game::DressingType::Wardrobe);
    // Completed at once, so that the scene begins with the final view and not with the movement
    // towards it.
    room->StepBack(false).Complete();
}

void SceneShow::Begin() {
    // Set before the controller starts: if the scene ended within the call, setting it afterwards
    // would undo the callback and the routine would wait for ever.
    _isPlaying = true;
    Furnish();
    BringPeople();
    BringWhoeverIsDressed();
    SceneObject* eye = Scenes::FindObject("CutSceneCamera");
    // Only a place whose cutscene camera has a split view needs this; others go on without it.
    if (auto* split = eye ? eye->Find<Game::SplitModeController>() : nullptr)
        split->Initialize(eye->Get<Camera>(), *_curtain->GetSeparator());
    _curtain->ShowCurtain();
    _controller = std::make_unique<Game::CutscenesController>(&SceneObject::Create("SceneShow").Add<TimelinePlayer>());
    _controller->Activate();
    // The callback clears the overlays and then _isPlaying, which lets the routine go on to its
    // pause and unload the place.
    _controller->PlayDialogCutscene(_timeline, false, nullptr, false, Bind(this, [this] {
                                        _hiders.Hide();
                                        _curtain->HideCurtain();
                                        _isPlaying = false;
                                    }));
}

} // namespace Quillmont::App
