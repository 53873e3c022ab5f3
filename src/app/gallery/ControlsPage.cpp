#include "app/gallery/UiStage.h"
#include "base/Text.h"
#include "platform/ui/Button.h"
#include "platform/ui/DropDown.h"
#include "platform/ui/Label.h"
#include "platform/ui/Slider.h"
#include "platform/ui/TextInput.h"
#include "platform/ui/Toggle.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr std::string_view PAGE = R"({
    "rect": {"anchors": "stretch", "offsets": [20, 90, 20, 150]},
    "components": {"GridLayout": {"cellSize": [500, 400], "spacing": [20, 20], "align": [0.5, 0.6]}},
    "children": [
        {"name": "Buttons", "template": "Exhibit", "children": [
            {"name": "Green", "template": "PushButton", "rect": {"position": [0, 50]}, "children": [{"name": "Face", "children": [{"name": "Text", "components": {"Label": {"text": "Press me"}}}]}]},
            {"name": "Locked", "template": "PushButton", "rect": {"position": [0, -110]}, "components": {"Button": {"interactable": false}}, "children": [
                {"name": "Base", "components": {"Image": {"sprite": "button-grey-medium-base"}}},
                {"name": "Face", "components": {"Image": {"sprite": "button-grey-medium"}}, "children": [{"name": "Text", "components": {"Label": {"text": "Locked", "material": "Text_OnGrey"}}}]}]}]},
        {"name": "Switches", "template": "Exhibit", "children": [
            {"name": "First", "template": "Switch", "rect": {"position": [-100, -10]}, "components": {"Toggle": {"on": true}}},
            {"name": "Second", "template": "Switch", "rect": {"position": [100, -10]}}]},
        {"name": "Slider", "template": "Exhibit", "children": [
            {"name": "Slide", "template": "Slide", "rect": {"position": [0, 40]}},
            {"name": "Whole", "template": "Slide", "rect": {"position": [0, -80]}, "components": {"Slider": {"max": 5, "whole": true, "value": 2}}}]},
        {"name": "Text input", "template": "Exhibit", "children": [{"name": "Entry", "template": "Entry"}]},
        {"name": "Drop-down", "template": "Exhibit", "children": [{"name": "Choice", "template": "Choice", "rect": {"position": [0, 60]}}]},
        {"name": "Scroll view", "template": "Exhibit", "children": [{"name": "List", "template": "List", "rect": {"position": [0, -26]}}]}
    ]})";

void AddRows(SceneObject& page, const Base::Action<const std::string&>& tell) {
    UiRect& rows = page.FindDescendant("Rows")->GetRect();
    for (int i = 1; i <= 20; ++i) {
        SceneObject& row = MakeFromText(rows, WidgetText("Row"));
        const std::string text = Base::Format("Row {0}", i);
        row.FindInChildren<Label>()->SetText(text);
        row.Get<Button>().clicked.Add([tell, text] { tell(text); });
    }
}

} // namespace

/// Everything that a finger or a keyboard operates; what they tell stands at the top.
void ControlsPage(const GalleryStage& stage) {
    UiRect& canvas = OpenUiStage(stage);
    SceneObject& heard = MakeFromText(
        canvas, R"({"rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "position": [0, -50], "size": [-60, 70]},
        "components": {"Label": {"text": "Try them", "size": 52, "color": "#fbe3bf"}}})");
    SceneObject& page = MakeFromText(canvas, PAGE);
    NameExhibits(page);

    const Ref<Label> label = heard.Get<Label>();
    const Base::Action<const std::string&> tell = [label](const std::string& text) { label->SetText(text); };
    int count = 0;
    page.FindDescendant("Green")->Get<Button>().clicked.Add(
        [tell, count]() mutable { tell(Base::Format("Pressed {0} times", ++count)); });
    for (Toggle* toggle : page.FindAllInChildren<Toggle>())
        toggle->changed.Add([tell](bool on) { tell(on ? "On" : "Off"); });
    for (Slider* slider : page.FindAllInChildren<Slider>())
        slider->changed.Add([tell](float value) { tell(Base::Format("{0:0.00}", value)); });
    page.FindInChildren<TextInput>()->changed.Add(tell);
    auto* menu = page.FindInChildren<DropDown>();
    menu->changed.Add([tell, menu](int value) { tell(menu->Options()[static_cast<std::size_t>(value)]); });
    AddRows(page, tell);
}

} // namespace Quillmont::App
