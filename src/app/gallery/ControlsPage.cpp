/*
 * Builds cards of working controls from JSON templates and sends what they report to one label on
 * the last card. All cards are added first, because the reporting function needs that label and
 * the searches for toggles, sliders and inputs cover the whole canvas. Rows, Things, Group, Lock
 * and Green are looked up by name, so the templates must keep these names.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "base/Text.h"
#include "platform/draw/Canvas.h"
#include "platform/ui/Button.h"
#include "platform/ui/DropDown.h"
#include "platform/ui/Label.h"
#include "platform/ui/Slider.h"
#include "platform/ui/TextInput.h"
#include "platform/ui/Toggle.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

// Locked has the same build as Green but is not interactable, and wears grey pictures with a text
// material to match.
constexpr std::string_view BUTTONS = R"({"rect": {"size": [0, 0]}, "children": [
    {"name": "Green", "template": "PushButton", "rect": {"position": [0, 72]}, "children": [{"name": "Face", "children": [{"name": "Text", "components": {"Label": {"text": "Press me"}}}]}]},
    {"name": "Locked", "template": "PushButton", "rect": {"position": [0, -72]}, "components": {"Button": {"interactable": false}}, "children": [
        {"name": "Base", "components": {"Image": {"sprite": "button-grey-medium-base"}}},
        {"name": "Face", "components": {"Image": {"sprite": "button-grey-medium"}}, "children": [{"name": "Text", "components": {"Label": {"text": "Locked", "material": "Text_OnGrey"}}}]}]}]})";
// The switch lies beside the group and not in it; inside, turning it off would lock the switch
// itself too. It starts on, which agrees with a group that starts out usable.
constexpr std::string_view GROUP = R"({"rect": {"size": [0, 0]}, "children": [
    {"name": "Lock", "template": "Switch", "rect": {"position": [0, 92]}, "components": {"Toggle": {"on": true}}},
    {"name": "Group", "rect": {"position": [0, -40], "size": [400, 200]}, "components": {"CanvasGroup": {}}, "children": [
        {"name": "Button", "template": "PushButton", "scale": 0.8, "rect": {"position": [0, 30]}, "children": [{"name": "Face", "children": [{"name": "Text", "components": {"Label": {"text": "In a group"}}}]}]},
        {"name": "Slide", "template": "Slide", "rect": {"position": [0, -70]}}]}]})";
constexpr std::string_view SWITCHES = R"({"rect": {"size": [0, 0]}, "children": [
    {"name": "First", "template": "Switch", "rect": {"position": [-100, 0]}, "components": {"Toggle": {"on": true}}},
    {"name": "Second", "template": "Switch", "rect": {"position": [100, 0]}}]})";
// The second slider takes whole numbers up to 5 and starts at 3.
constexpr std::string_view SLIDERS = R"({"rect": {"size": [0, 0]}, "children": [
    {"name": "Slide", "template": "Slide", "rect": {"position": [0, 60]}},
    {"name": "Whole", "template": "Slide", "rect": {"position": [0, -60]}, "components": {"Slider": {"max": 5, "whole": true, "value": 3}}}]})";
constexpr std::string_view ENTRIES = R"({"rect": {"size": [0, 0]}, "children": [
    {"name": "Entry", "template": "Entry", "rect": {"position": [0, 94]}},
    {"name": "Number", "template": "Entry", "rect": {"position": [0, 0]}, "components": {"TextInput": {"kind": "Whole", "limit": 6}}, "children": [{"name": "Hint", "components": {"Label": {"text": "A number"}}}]},
    {"name": "Letter", "template": "Entry", "rect": {"position": [0, -108], "size": [400, 110]}, "components": {"TextInput": {"lines": true, "limit": 60}}, "children": [{"name": "Hint", "components": {"Label": {"text": "Several lines", "place": "Top"}}}]}]})";
constexpr std::string_view CHOICE = R"({"extends": "Choice", "rect": {"position": [0, 90]}})";
constexpr std::string_view LIST = R"({"extends": "List"})";
// Scrolls sideways only. Things has no width of its own and takes it from its contents: eight
// pictures of 130, seven gaps of 10 and a padding of 20 at both ends make 1150, seen through a
// view 400 wide.
constexpr std::string_view SHELF =
    R"({"rect": {"size": [420, 210]}, "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced"}, "ScrollView": {"viewport": "View", "vertical": false}},
    "children": [{"name": "View", "rect": {"anchors": "stretch", "offsets": [10, 10, 10, 10]}, "components": {"Mask": {"softness": [24, 0]}}, "children": [
        {"name": "Things", "rect": {"anchors": "left-stretch", "pivot": [0, 0.5], "size": [0, 0]}, "components": {"SizeFitter": {"width": "Preferred"},
            "RowLayout": {"padding": {"left": 20, "right": 20}, "spacing": 10, "align": [0, 0.5]}}}]}]})";
// A picture of 1000 by 1000 behind a window of 420 by 280 leaves 580 to scroll across and 720 up
// and down.
constexpr std::string_view MAP =
    R"({"rect": {"size": [420, 280]}, "components": {"Image": {}, "Mask": {}, "ScrollView": {}},
    "children": [{"name": "Picture", "rect": {"size": [1000, 1000]}, "components": {"Image": {"sprite": "shared-bg-evening"}}}]})";

using Tell = Base::Action<const std::string&>;

// Fills the list with twenty numbered buttons. Each handler keeps its own copies of the text and
// of the reporting function, because it runs long after this call has ended.
void AddRows(SceneObject& list, const Tell& tell) {
    UiRect& rows = list.FindDescendant("Rows")->GetRect();
    for (int i = 1; i <= 20; ++i) {
        SceneObject& row = MakeFromText(rows, R"({"extends": "Row"})");
        const std::string text = Base::Format("Row {0}", i);
        row.FindInChildren<Label>()->SetText(text);
        row.Get<Button>().clicked.Add([tell, text] { tell(text); });
    }
}

void AddThings(SceneObject& shelf, const Tell& tell) {
    UiRect& things = shelf.FindDescendant("Things")->GetRect();
    // These names are literals, which live as long as the program, so the handlers may keep the
    // bare pointers.
    for (const char* name : {"icon-hammer", "icon-maul", "icon-glove", "icon-gift", "icon-trophy", "icon-crown",
                             "icon-clock", "icon-wand"}) {
        // The name is put between quotes as it is, so it must not hold characters that JSON would
        // need escaped.
        const std::string text = R"({"rect": {"size": [130, 130]}, "components": {"Image": {"sprite": ")" +
                                 std::string(name) + R"("}, "Button": {"face": "", "travel": 4}}})";
        MakeFromText(things, text).Get<Button>().clicked.Add([tell, name] { tell(name); });
    }
}

/// While its switch is off, the group is faint and nothing in it can be operated.
void AddGroup(SceneObject& card) {
    // The handler outlives this function, so it holds the group by a Ref that it copies. It runs
    // on changes alone and does not set the state at the start.
    const Ref<CanvasGroup> group = card.FindChild("Group")->Get<CanvasGroup>();
    card.FindChild("Lock")->Get<Toggle>().changed.Add([group](bool on) {
        group->interactable = on;
        group->alpha = on ? 1 : 0.5f;
    });
}

} // namespace

/// Everything that a finger or a keyboard operates; what they tell stands on the last card.
void ControlsPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {520, 420}, Cards::ELook::Light);
    cards.Add("Buttons", BUTTONS);
    cards.Add("Switches", SWITCHES);
    cards.Add("Sliders", SLIDERS);
    AddGroup(cards.Add("A group and its lock", GROUP));
    cards.Add("Text input", ENTRIES);
    auto& menu = cards.Add("Drop-down", CHOICE).Get<DropDown>();
    SceneObject& list = cards.Add("A list", LIST);
    SceneObject& shelf = cards.Add("A shelf", SHELF);
    cards.Add("Both ways", MAP);
    // Must come after the other cards to stand last. The label shows its own text until a control
    // reports something.
    const Ref<Label> heard =
        cards
            .Add(
                "What they tell",
                R"({"rect": {"size": [420, 240]}, "components": {"Label": {"text": "Try them", "size": 64, "minSize": 24, "color": "#7b3b2e"}}})")
            .Get<Label>();

    const Tell tell = [heard](const std::string& text) { heard->SetText(text); };
    AddRows(list, tell);
    AddThings(shelf, tell);
    // The handler gets a copy of this and counts in that copy, which is why it is mutable; the
    // local variable stays 0.
    int count = 0;
    stage.canvas.Owner().FindDescendant("Green")->Get<Button>().clicked.Add(
        [tell, count]() mutable { tell(Base::Format("Pressed {0} times", ++count)); });
    // This finds the group's lock as well, which then has two handlers: one locks or frees the
    // group, the other tells "On" or "Off".
    for (Toggle* toggle : stage.canvas.Owner().FindAllInChildren<Toggle>())
        toggle->changed.Add([tell](bool on) { tell(on ? "On" : "Off"); });
    // All sliders share one format, so the one with whole numbers tells 3 as "3.00".
    for (Slider* slider : stage.canvas.Owner().FindAllInChildren<Slider>())
        slider->changed.Add([tell](float value) { tell(Base::Format("{0:0.00}", value)); });
    // An input reports its text as a string, the very thing that the reporting function takes, so
    // it needs no wrapper.
    for (TextInput* input : stage.canvas.Owner().FindAllInChildren<TextInput>()) input->changed.Add(tell);
    // The value is the index of the chosen option. The handler belongs to the menu itself, so its
    // reference to the menu lasts as long as it is needed.
    menu.changed.Add([tell, &menu](int value) { tell(menu.Options()[static_cast<std::size_t>(value)]); });
}

} // namespace Quillmont::App
