/*
 * Builds eight panels around a canvas and two buttons that hide or show them all at once. Each
 * panel is made from text together with a start point, switched off, moved into place and put in a
 * list. Only when the list is complete are the objects switched on, and only after that are the
 * panels shown. The buttons go through the same list, and so does the clean-up when the component
 * is destroyed.
 */
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "platform/device/Screen.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::App {

using namespace Platform;
using Ui::Panel;

namespace {

class ShownPanel final : public Panel {
    COMPONENT(ShownPanel)
};
DECLARE_COMPONENT(ShownPanel, Panel) {}

/// Each flies in from beyond the edge or the corner that it keeps to.
constexpr std::string_view PLACES[][2] = {{"TopLeft", "top-left"},   {"Top", "top"},
                                          {"TopRight", "top-right"}, {"Left", "left"},
                                          {"Right", "right"},        {"BottomLeft", "bottom-left"},
                                          {"Bottom", "bottom"},      {"BottomRight", "bottom-right"}};

// Both words are put into the JSON as they stand, so neither may hold a quote or anything else
// that needs escaping. The place sets the anchors of both From and Panel, while the anchor goes to
// the component and is the text on the label.
std::string TextOf(std::string_view anchor, std::string_view place) {
    return R"({"rect": {"anchors": "stretch", "size": [0, 0]}, "children": [
        {"name": "From", "rect": {"anchors": ")" +
           std::string(place) + R"(", "size": [0, 0]}},
        {"name": "Panel", "template": "PanelFrame", "rect": {"anchors": ")" +
           std::string(place) + R"(", "size": [280, 150]},
         "components": {"ShownPanel": {"anchor": ")" +
           std::string(anchor) + R"(", "showFrom": "../From", "showDelay": 0.1}, "SafeArea": {"side": "Top"}},
         "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [24, 20, 24, 20]}, "components": {"Label": {"text": ")" +
           std::string(anchor) + R"(", "size": 40, "minSize": 20, "color": "#7b3b2e"}}}]}]})";
}

// The returned panel is a child of the object that is switched off here, so Open has to go up to
// the parent to wake it.
Panel& AddPanel(UiRect& canvas, std::string_view anchor, std::string_view place) {
    SceneObject& object = MakeFromText(canvas, TextOf(anchor, place));
    object.SetActive(false); // moved before it wakes
    UiRect& panel = object.FindChild("Panel")->GetRect();
    // Turns anchors of 0 to 1 into a direction of -1 to 1 from the centre. For "top" the anchor
    // (0.5, 1) gives (0, 1): the panel moves 105 inwards and From moves 200 outwards, beyond the
    // edge.
    const Vec2 outwards = panel.AnchorMin() * 2 - Vec2{1, 1};
    panel.SetAnchoredPosition({outwards.x * -170, outwards.y * -105});
    object.FindChild("From")->GetRect().SetAnchoredPosition({outwards.x * 300, outwards.y * 200});
    return panel.Owner().Get<ShownPanel>();
}

/// A panel that is tapped goes, and comes back.
class Panels final : public Component {
    COMPONENT(Panels)
public:
    void Open() {
        // The texts name ShownPanel, so its type is added before the first of them is made.
        ComponentTypes::Add(ShownPanel::StaticType());
        for (const auto& [anchor, place] : PLACES) _panels.emplace_back(AddPanel(Owner().GetRect(), anchor, place));
        for (const Ref<Panel>& panel : _panels) panel->GetTransform().Parent()->Owner().SetActive(true);
        for (const Ref<Panel>& panel : _panels) panel->Show();
        AddButton("Hide", {0, 70}, [](Panel& panel) { panel.Hide(); });
        AddButton("Show", {0, -70}, [](Panel& panel) { panel.Show(); });
    }

private:
    void AddButton(const char* text, Vec2 place, void (*act)(Panel&)) {
        SceneObject& object = MakeFromText(Owner().GetRect(), R"({"extends": "ButtonGreenMedium"})");
        object.SetName(text);
        object.GetRect().SetAnchoredPosition(place);
        auto& button = object.Get<Ui::SimpleTextButton>();
        button.SetText(text);
        // Goes through the list at the time of the click and calls the same plain function on each
        // panel, which is why the lambdas passed as act capture nothing.
        button.AddClickListener(Base::Bind(this, [this, act](Ui::BaseButton&) {
            for (const Ref<Panel>& panel : _panels) act(*panel);
        }));
    }
    void OnDestroyed() override {
        for (const Ref<Panel>& panel : _panels) panel->Dispose();
    }
    std::vector<Ref<Panel>> _panels;
};
DECLARE_COMPONENT(Panels, Component) {}

} // namespace

/// Panels on all sides, clear of the notch.
void PanelsPage(const GalleryStage& stage) { stage.canvas.Owner().Add<Panels>().Open(); }

} // namespace Quillmont::App
