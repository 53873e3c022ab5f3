/*
 * Shows a sample level window, built whole from one text description and put on the page's canvas.
 * No game or player is started for it, and no listener is tied to its buttons, so it shows the
 * look of the parts and not what they do.
 */
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

// Holds just texts, sprite names and the nesting of the parts; sizes, places and colours come from
// WindowFrame and the named templates, so a change there shows up here. The counts 12, 2 and 30
// are fixed label texts. The title, headings and play button get their texts through nested
// children, so those names have to agree with the ones inside the templates.
constexpr std::string_view WINDOW = R"({
    "extends": "WindowFrame", "children": [{"name": "Content", "children": [{"name": "Box", "children": [
        {"name": "Ribbon", "children": [{"name": "Title", "components": {"Label": {"text": "Level 12"}}}]},
        {"name": "Body", "children": [
            {"name": "Goals", "template": "Section", "children": [{"name": "Heading", "components": {"Label": {"text": "Collect"}}}, {"name": "Row", "children": [
                {"name": "Cookies", "template": "Goal", "components": {"Image": {"sprite": "iceCream"}}, "children": [{"name": "Count", "components": {"Label": {"text": "12"}}}]},
                {"name": "Screens", "template": "Goal", "components": {"Image": {"sprite": "tv"}}, "children": [{"name": "Count", "components": {"Label": {"text": "2"}}}]},
                {"name": "Ducks", "template": "Goal", "components": {"Image": {"sprite": "duck"}}, "children": [{"name": "Count", "components": {"Label": {"text": "30"}}}]}]}]},
            {"name": "Boosts", "template": "Section", "children": [{"name": "Heading", "components": {"Label": {"text": "Start with a boost"}}}, {"name": "Row", "children": [
                {"name": "Hammer", "template": "Reward", "children": [{"name": "Icon", "components": {"Image": {"sprite": "icon-hammer"}}}]},
                {"name": "Maul", "template": "Reward", "children": [{"name": "Icon", "components": {"Image": {"sprite": "icon-maul"}}}]},
                {"name": "Glove", "template": "Reward", "children": [{"name": "Icon", "components": {"Image": {"sprite": "icon-glove"}}}]}]}]}]},
        {"name": "Play", "template": "ButtonGreenBig", "children": [{"name": "Open", "children": [{"name": "Face", "children": [{"name": "Text", "components": {"Label": {"text": "Play"}}}]}]}]}
    ]}]}]})";

} // namespace

/// What windows are put together from.
void FramesPage(const GalleryStage& stage) { MakeFromText(stage.canvas, WINDOW); }

} // namespace Quillmont::App
