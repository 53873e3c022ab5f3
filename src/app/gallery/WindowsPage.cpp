/*
 * Builds a gallery page with one button for each entry of the window catalogue, a toggle and a
 * close button. WindowsPage attaches the menu component and calls Open, which creates the game
 * first and then places the MENU scene in that game's lower layer. Each click runs the entry's own
 * open function with the toggle's current state, so the toggle affects later clicks and not
 * windows already opened.
 */
#include "app/gallery/Gallery.h"
#include "app/gallery/GalleryGame.h"
#include "app/gallery/Widgets.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/debug/windows/WindowCatalogue.h"
#include "game/shell/GameWindowManager.h"
#include "game/ui/GameUIController.h"
#include "game/ui/flights/HudFlights.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include "platform/ui/LayoutGroup.h"
#include "ui/framework/buttons/SwitchButtons.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::App {

using namespace Platform;
using Base::Bind;

namespace {

// Open looks up Queue, CloseAll and Rows by name, so a rename here has to be made there too. Rows
// starts with no height and grows with its grid, which gives the scroll view its length.
constexpr std::string_view MENU = R"({
    "rect": {"anchors": "stretch", "size": [0, 0]},
    "children": [
        {"name": "Top", "rect": {"anchors": "top-stretch", "offsets": [40, -190, 40, 90]}, "children": [
            {"name": "Hint", "rect": {"anchors": "stretch", "offsets": [0, 0, 420, 0]}, "components": {"Label": {"text": "One after another", "size": 44, "align": "Right", "color": "#7b3b2e"}}},
            {"name": "Queue", "template": "ToggleSlide", "rect": {"anchors": "right", "position": [-340, 0]}},
            {"name": "CloseAll", "template": "ButtonRedSmall", "rect": {"anchors": "right", "pivot": [1, 0.5], "size": [230, 84]}, "children": [{"name": "Open", "children": [{"name": "Face", "children": [{"name": "Text", "components": {"Label": {"text": "Close all"}}}]}]}]}]},
        {"name": "View", "rect": {"anchors": "stretch", "offsets": [20, 90, 20, 210]},
         "components": {"Image": {"color": "#00000000"}, "Mask": {"softness": [0, 30]}, "ScrollView": {"horizontal": false}},
         "children": [{"name": "Rows", "rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "size": [0, 0]},
                       "components": {"SizeFitter": {"height": "Preferred"}, "GridLayout": {"cellSize": [500, 96], "spacing": [20, 14], "align": [0.5, 1], "padding": {"top": 20, "bottom": 40}}}}]}
    ]})";

class WindowsMenu final : public GalleryMenu {
    COMPONENT(WindowsMenu)
public:
    void Open() {
        // Has to come first: the menu is created inside this game's layer, and the close button
        // reaches the windows through it.
        _game = std::make_unique<GalleryGame>(Owner().GetRect());
        SceneObject& menu = MakeFromText(_game->lowerLayer, MENU);
        _queue = menu.FindDescendant("Queue")->Get<Ui::ToggleSlideButton>();
        auto& rows = *menu.FindDescendant("Rows");
        for (const auto& row : Game::WindowCatalogue()) AddRow(rows, row);
        menu.FindDescendant("CloseAll")->Get<Ui::BaseButton>().AddClickListener(Bind(this, [this](Ui::BaseButton&) {
            _game->windows->CloseAllWindows(false);
        }));
    }

private:
    void AddRow(SceneObject& rows, const Game::WindowRow& row) {
        auto& button =
            Assets::Get<Template>("ButtonBlueSmall")->Instantiate<Ui::SimpleTextButton>(&rows.GetTransform());
        std::string_view name = row.operation;
        // Needs an operation of at least four characters: "OpenShop" is shown as "Shop", while the
        // object keeps the full name.
        name.remove_prefix(std::string_view("Open").size());
        button.Owner().SetName(row.operation);
        button.SetText(name);
        // The open function is copied into the handler, so the click does not depend on the row.
        // The toggle is read at the click, not here.
        button.AddClickListener(Bind(this, [this, open = row.open](Ui::BaseButton&) { open(_queue->IsToggled()); }));
    }

    Ref<Ui::ToggleSlideButton> _queue;
};
DECLARE_COMPONENT(WindowsMenu, GalleryMenu) {}

} // namespace

/// Opens every window of the game; the back key closes the topmost one.
void WindowsPage(const GalleryStage& stage) {
    stage.canvas.SetOffsetMin({}); // windows cover the whole screen
    stage.canvas.Owner().Add<WindowsMenu>().Open();
}

} // namespace Quillmont::App
