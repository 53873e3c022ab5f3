/*
 * Shows a room or garden of the game and lets buttons move the view and change the state of its
 * furnishings. Open starts a simulated game in a data folder of its own, adds the buttons and
 * calls Visit, which opens the place's bundle, loads its scene beside the present one and then
 * calls Look and Furnish. The loading ends in callbacks, so those two need a place that has
 * arrived. _locationId, _x and _place carry the present view from one button to the next.
 */
#include "app/ShippedLibrary.h"
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "core/scene/SceneExtensions.h"
#include "core/scheduler/Juggler.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/meta/home/LocationArtScene.h"
#include "game/player/economy/DecorController.h"
#include "platform/device/Screen.h"
#include "platform/draw/SortingGroup.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"
#include "platform/scene/Scene.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game;
using Base::Bind;

namespace {

// Seven cells of 140 with gaps of 8 take 1028 of the 1040 units, and two rows 114 of the 120. The
// eleven buttons fill one row and four cells of the second; beyond fourteen the box must grow.
constexpr std::string_view MENU =
    R"({"rect": {"anchors": "bottom", "pivot": [0.5, 0], "position": [0, 10], "size": [1040, 120]},
    "components": {"GridLayout": {"cellSize": [140, 54], "spacing": [8, 6], "align": [0.5, 0.5], "columns": 7}}})";

/// A place in every state, as large as the screen allows. It is pushed about with the buttons.
class HomeShow final : public Component {
    COMPONENT(HomeShow)
public:
    void Open() {
        Core::ComponentUtility::FindOrCreateDontDestroyable<Core::Juggler>("Juggler");
        Core::Juggler::Execute();
        LoadShippedLibrary();
        // Before the preferences and the game, which both read from this folder.
        Files::SetDataFolder(_ownFolder + "/gallery"); // nobody's game is touched
        Preferences::Reload();
        _game = std::make_unique<SimulatedGame>();
        _game->Start();

        SceneObject& menu = MakeFromText(Owner().GetRect(), MENU);
        AddButton(menu, "Room", [this] { Visit(1, 0); });
        AddButton(menu, "Garden", [this] { Visit(2, 0); });
        AddButton(menu, "Rowan's", [this] { Visit(2, 21); });
        AddButton(menu, "Left", [this] { Look(_x - 4); });
        AddButton(menu, "Right", [this] { Look(_x + 4); });
        AddButton(menu, "Worn", [this] { Furnish({"State_1"}); });
        AddButton(menu, "Half", [this] { Furnish({"Var_2", "State_1"}); });
        for (const char* variant : {"Var_1", "Var_2", "Var_3"})
            AddButton(menu, variant, [this, variant] { Furnish({variant}); });
        AddButton(menu, "Mixed", [this] { Furnish({"Var_3", "Var_1", "Var_2", "Var_1"}); });
        Visit(1, 0);
    }

private:
    void AddButton(SceneObject& menu, const std::string& name, Base::Action<> action) {
        SceneObject& object = MakeFromText(menu.GetRect(), R"({"extends": "ButtonPurpleMedium"})");
        object.SetName(name);
        auto& button = object.Get<Ui::SimpleTextButton>();
        button.SetText(name);
        button.AddClickListener(Bind(this, [action](Ui::BaseButton&) { action(); }));
    }

    void Visit(int locationId, float x) {
        _x = x;
        // The same place again needs no loading, just a new view. The exchange has already stored
        // the new number when the old scene is unloaded, so that scene is found through _place.
        if (std::exchange(_locationId, locationId) == locationId) return Look(x);
        if (_place) Scenes::Unload(_place->SceneName());
        const LocationLibItem* location = LocationLibrary::Get().GetItem(locationId);
        PlaceBundles::Get().Open(*location->AssetBundle(), Bind(this, [this](const PlaceBundles::BundleRef& bundle) {
            // Kept as a member, so the bundle stays held while its scene is loaded and shown,
            // until the next place takes over.
            _bundle = bundle;
            const std::string name = LocationArtScene::GetSceneName(_locationId);
            Scenes::LoadAdditive(name)->WhenDone(Bind(this, [this, name] {
                // The part that knows the place may lie in any root, so every root is searched,
                // also those that are switched off here. Rooms alone stays visible.
                for (SceneObject* root : Scenes::Find(name)->Roots()) {
                    if (auto* place = root->Find<LocationArtScene>()) _place = *place;
                    root->SetActive(root->Name() == "Rooms");
                }
                _place->SetLocationId(_locationId);
                Rooms().Add<SortingGroup>(); // before the gallery's own backdrop, whatever lies in it
                Look(_x);
                Furnish({"State_1"});
            }));
        }));
    }

    SceneObject& Rooms() const {
        for (SceneObject* root : Scenes::Find(_place->SceneName())->Roots())
            if (root->Name() == "Rooms") return *root;
        throw Base::Error("a place without rooms");
    }
    // Puts the point (x, middle of the place) at the origin, where the camera looks. An object's
    // own scale does not touch its position, so the offset is scaled by hand: upright in the room
    // with x = 4, the position is -4 * 0.9 = -3.6 and -1.9 * 0.9 = -1.71.
    void Look(float x) {
        constexpr float TALL = 0.9f, WIDE = 0.72f, MIDDLE_OF_ROOM = 1.9f, MIDDLE_OF_GARDEN = 1.1f;
        _x = x;
        const float scale = Screen::IsPortrait() ? TALL : WIDE;
        Transform& rooms = Rooms().GetTransform();
        rooms.SetLocalScale({scale, scale, 1});
        rooms.SetLocalPosition({-x * scale, -(_locationId == 1 ? MIDDLE_OF_ROOM : MIDDLE_OF_GARDEN) * scale, 0});
    }

    /// Things take these states in turn; what the story alone changes is cleared away once anything is new.
    void Furnish(const std::vector<std::string>& states) {
        std::size_t next = 0;
        const bool isNew = states.front() != "State_1";
        for (SceneDecor* decor : Rooms().FindAllInChildren<SceneDecor>(true)) {
            const bool isChosen = decor->GetDecorLibItem() != nullptr;
            const std::string state = isChosen ? states[next++ % states.size()] : isNew ? "State_2" : "State_1";
            // RestoreDecor is told no state, so the new one must be with the player first, under
            // the thing's path in the scene.
            Player::Get().Decor->SetState(decor->ScenePath(), state);
            decor->RestoreDecor([] {});
        }
    }

    // The scene was loaded beside the page and does not go with its objects, so it is unloaded
    // here. The game ends before the folder is put back, which keeps its last writes out of the
    // real one.
    void OnDestroyed() override {
        if (_place) Scenes::Unload(_place->SceneName());
        _game.reset();
        Files::SetDataFolder(_ownFolder);
        Preferences::Reload();
    }

    // Read when the component is made, before Open moves the data folder.
    const std::string _ownFolder = Files::DataFolder();
    std::unique_ptr<SimulatedGame> _game;
    PlaceBundles::BundleRef _bundle;
    Ref<LocationArtScene> _place;
    // No button asks for 0, so the first Visit is sure to load its place.
    int _locationId = 0;
    float _x = 0;
};
DECLARE_COMPONENT(HomeShow, Component) {}

} // namespace

void HomePage(const GalleryStage& stage) {
    SceneObject& page = SceneObject::Create("Home", &stage.canvas);
    // Fills the page's canvas, whose lower edge is above the gallery's bar; the menu at the bottom
    // thus stays clear of it.
    page.GetRect().SetAnchors({0, 0}, {1, 1});
    page.GetRect().SetSizeDelta({0, 0});
    page.Add<HomeShow>().Open();
}

} // namespace Quillmont::App
