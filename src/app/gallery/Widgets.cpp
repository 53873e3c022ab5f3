/*
 * Keeps the gallery's widgets as template texts in one table and turns such texts into objects.
 * MakeFromText parses a text with GalleryAssets as its source, which looks for templates in the
 * table first and in the general assets after that. Components in the table refer to children by
 * name or path, such as "Way/Handle" in Slide, so a renamed child needs its references renamed as
 * well. Offsets run left, bottom, right, top: the name of a Card ends 16 + 40 = 56 below the top
 * edge, and its Room leaves 58 there.
 */
#include "app/gallery/Widgets.h"
#include "app/gallery/Exhibits.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

/// From these the pages are put together.
constexpr std::pair<std::string_view, std::string_view> WIDGETS[] = {
    {"Card", R"({"rect": {}, "children": [
        {"name": "Sheet", "rect": {"anchors": "stretch", "offsets": [-18, -34, -18, -12]}, "components": {"Image": {"sprite": "frame-alert", "mode": "Sliced"}}},
        {"name": "Name", "rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "position": [0, -16], "size": [-60, 40]},
         "components": {"Label": {"size": 28, "minSize": 14, "color": "#9a5532"}}},
        {"name": "Room", "rect": {"anchors": "stretch", "offsets": [20, 20, 20, 58]}}]})"},
    {"DarkCard",
     R"({"rect": {}, "components": {"Image": {"sprite": "frame-dark", "mode": "Sliced", "color": "#ffffffd8"}},
        "children": [{"name": "Name", "rect": {"anchors": "bottom-stretch", "pivot": [0.5, 0], "position": [0, 10], "size": [-40, 40]},
                      "components": {"Label": {"size": 26, "minSize": 14, "color": "#fbe3bf"}}},
                     {"name": "Room", "rect": {"anchors": "stretch", "offsets": [16, 50, 16, 12]}}]})"},
    {"Tray", R"({"rect": {"size": [440, 200]}, "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced"}}})"},
    {"Tile",
     R"({"rect": {"size": [110, 110]}, "components": {"Image": {"sprite": "frame-card", "mode": "Sliced", "color": "#ffd77a"}, "LayoutElement": {"width": 110}}})"},
    {"PushButton", R"({"rect": {"size": [300, 134]},
        "components": {"Button": {"face": "Face", "travel": 9}, "LayoutElement": {"width": 300, "height": 134}},
        "children": [
            {"name": "Base", "rect": {"anchors": "stretch", "offsets": [-12, 0, -12, 0]},
             "components": {"Image": {"sprite": "button-green-medium-base", "mode": "Sliced"}}},
            {"name": "Face", "rect": {"anchors": "stretch", "offsets": [0, 28, 0, 2]},
             "components": {"Image": {"sprite": "button-green-medium", "mode": "Sliced"}},
             "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [24, 16, 24, 12]},
                           "components": {"Label": {"size": 48, "minSize": 20, "material": "Text_OnGreen", "color": "#ffffff"}}}]}]})"},
    {"Switch", R"({"rect": {"size": [140, 80]}, "components": {"Toggle": {"onLook": "On", "offLook": "Off"}},
        "children": [
            {"name": "Off", "rect": {"anchors": "stretch", "size": [0, 0]}, "components": {"Image": {"sprite": "switch-off"}},
             "children": [{"name": "Knob", "rect": {"position": [-31, 0], "size": [76, 80]}, "components": {"Image": {"sprite": "switch-knob"}}}]},
            {"name": "On", "rect": {"anchors": "stretch", "size": [0, 0]}, "components": {"Image": {"sprite": "switch-on"}},
             "children": [{"name": "Knob", "rect": {"position": [31, 0], "size": [76, 80]}, "components": {"Image": {"sprite": "switch-knob"}}}]}]})"},
    {"Slide", R"({"rect": {"size": [400, 80]},
        "components": {"Image": {"color": "#00000000"}, "Slider": {"handle": "Way/Handle", "fill": "Way/Fill", "value": 0.4}},
        "children": [
            {"name": "Track", "rect": {"anchors": "center-stretch", "size": [0, 56]}, "components": {"Image": {"sprite": "bar-track", "mode": "Sliced"}}},
            {"name": "Way", "rect": {"anchors": "stretch", "offsets": [30, 0, 30, 0]}, "children": [
                {"name": "Fill", "rect": {"anchors": [0, 0.5, 1, 0.5], "size": [44, 40]}, "components": {"Image": {"sprite": "bar-fill-green", "mode": "Sliced"}}},
                {"name": "Handle", "rect": {"anchors": "left", "size": [76, 80]}, "components": {"Image": {"sprite": "switch-knob"}}}]}]})"},
    {"Entry", R"({"rect": {"size": [400, 84]},
        "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced"}, "TextInput": {"label": "Room/Text", "placeholder": "Hint", "caret": "Room/Text/Caret", "limit": 24}},
        "children": [
            {"name": "Hint", "rect": {"anchors": "stretch", "offsets": [28, 8, 28, 8]}, "components": {"Label": {"text": "Your name", "size": 36, "align": "Left", "color": "#c9a58a"}}},
            {"name": "Room", "rect": {"anchors": "stretch", "offsets": [24, 8, 24, 8]}, "components": {"Mask": {}},
             "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [4, 0, 8, 0]}, "components": {"Label": {"size": 36, "color": "#7b3b2e"}},
                           "children": [{"name": "Caret", "rect": {"pivot": [0, 0.2], "size": [4, 42]}, "components": {"Image": {"color": "#ee5a52"}}}]}]}]})"},
    {"Choice", R"({"rect": {"size": [400, 84]},
        "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced"}, "DropDown": {"label": "Text", "list": "List", "item": "List/Item", "options": ["Maple", "Birch", "Oak", "Linden"]}},
        "children": [
            {"name": "Text", "rect": {"anchors": "stretch", "offsets": [28, 8, 28, 8]}, "components": {"Label": {"size": 36, "align": "Left", "color": "#7b3b2e"}}},
            {"name": "List", "active": false, "rect": {"anchors": "bottom-stretch", "pivot": [0.5, 1], "position": [0, -6], "size": [0, 100]},
             "components": {"Image": {"sprite": "frame-card", "mode": "Sliced"}, "SizeFitter": {"height": "Preferred"},
                            "ColumnLayout": {"padding": {"left": 12, "right": 12, "top": 22, "bottom": 28}, "sizesWidths": true, "sizesHeights": true, "spreadsWidths": true}},
             "children": [{"name": "Item", "active": false, "components": {"Image": {"color": "#ffffff00"}, "Button": {"face": "Text", "travel": 3}, "LayoutElement": {"height": 70}},
                           "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [28, 4, 28, 4]}, "components": {"Label": {"size": 36, "align": "Left", "color": "#7b3b2e"}}}]}]}]})"},
    {"List", R"({"rect": {"size": [400, 300]},
        "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced"}, "ScrollView": {"viewport": "View", "horizontal": false, "verticalBar": "Bar"}},
        "children": [
            {"name": "View", "rect": {"anchors": "stretch", "offsets": [14, 12, 40, 12]}, "components": {"Mask": {"softness": [0, 16]}},
             "children": [{"name": "Rows", "rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "size": [0, 0]},
                           "components": {"SizeFitter": {"height": "Preferred"}, "ColumnLayout": {"padding": {"top": 12, "bottom": 12}, "spacing": 8, "sizesWidths": true, "sizesHeights": true, "spreadsWidths": true}}}]},
            {"name": "Bar", "rect": {"anchors": "right-stretch", "pivot": [1, 0.5], "position": [-12, 0], "size": [20, -48]}, "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced", "color": "#e7b87f"}, "Scrollbar": {"handle": "Handle"}},
             "children": [{"name": "Handle", "rect": {"anchors": "stretch", "size": [0, 0]}, "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced", "color": "#b9783f"}}}]}]})"},
    {"Row",
     R"({"rect": {}, "components": {"Image": {"sprite": "frame-row", "mode": "Sliced"}, "Button": {"face": "Text", "travel": 4}, "LayoutElement": {"height": 92}},
        "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [30, 12, 20, 8]}, "components": {"Label": {"size": 34, "align": "Left", "color": "#7b3b2e"}}}]})"},
};

// Goes through the table from the top and returns the first entry whose title is exactly the same,
// upper and lower case included; of two entries with one title, the second would not be found. The
// view points into a string literal, so it stays valid for the whole run and callers need not copy
// it.
std::string_view WidgetText(std::string_view name) {
    for (const auto& [title, text] : WIDGETS)
        if (title == name) return text;
    // An empty view means that there is no such widget. GalleryAssets::Find relies on this to go
    // on to the general assets, so an entry must not have an empty text.
    return {};
}

// The source a template is parsed with. It puts the pictures of the game and the widgets of the
// table before the general assets, so a text can use both by their short names.
class GalleryAssets final : public IAssetSource {
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
        // Sprites are answered by GamePicture alone and do not reach the general assets from here.
        if (kind == EAssetKind::Sprite) return GamePicture(name);
        // Only templates are looked up in the table. Other kinds get an empty text, which sends
        // them on to the general assets even if their name is also the title of a widget.
        const std::string_view text = kind == EAssetKind::Template ? WidgetText(name) : std::string_view();
        // A title in the table hides a general template of the same name: "Row" comes from the
        // table, while "ButtonGreenBig" is not there and is asked of Assets::All().
        if (text.empty()) return Assets::All().Find(kind, name);
        // Parses anew at each request, so two requests for one widget give two separate templates.
        // Passing this same source on lets the text of a widget name other widgets and pictures of
        // the game.
        return Template::Parse(std::string(name), Base::Json::Parse(text), *this);
    }
};

} // namespace

// Parses the text into a template and at once makes one object from it under parent. The text must
// be complete JSON for a template. It may be a whole layout or just a line that extends a known
// template, as the buttons on the page of widgets do.
SceneObject& MakeFromText(UiRect& parent, std::string_view text) {
    GalleryAssets assets;
    // Both the source and the template are needed only within this statement: the template lives
    // until Instantiate has returned, and assets until the end of the function. The caller gets a
    // reference to the new object under parent.
    return Template::Parse("Exhibit", Base::Json::Parse(text), assets)->Instantiate(&parent);
}

// The name has two uses, as the key that finds the button and as the words on it: "Play" looks for
// a descendant called "Play" and writes "Play" there. The menu must have a descendant of that name
// with a SimpleTextButton, since the result is used without a test.
void AddAction(SceneObject& menu, std::string_view name, Base::Action<> action) {
    auto& button = menu.FindDescendant(name)->Get<Ui::SimpleTextButton>();
    button.SetText(name);
    // The action is moved into the listener, which then owns it, so the caller need not keep it.
    // The button that was clicked is passed in but left out, because the action takes no
    // arguments.
    button.AddClickListener([action = std::move(action)](Ui::BaseButton&) { action(); });
}

} // namespace Quillmont::App
