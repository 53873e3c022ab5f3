#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "base/Random.h"
#include "base/Text.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/widgets/Progressbars.h"
#include "ui/framework/widgets/SettingGroup.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr std::string_view PAGE = R"({
    "rect": {"anchors": "stretch", "offsets": [20, 90, 20, 30]},
    "components": {"TurningLayout": {"spacing": 20, "align": [0.5, 0.5]}},
    "children": [
        {"name": "Buttons", "rect": {"size": [940, 800]}, "components": {"GridLayout": {"cellSize": [300, 156], "spacing": [12, 4], "align": [0.5, 0.5]}}},
        {"name": "Others", "rect": {"size": [940, 980]}, "components": {"ColumnLayout": {"spacing": 26, "align": [0.5, 0.5]}}, "children": [
            {"name": "Counters", "rect": {"size": [940, 120]}, "components": {"RowLayout": {"spacing": 16, "align": [0.5, 0.5]}}, "children": [
                {"name": "Coins", "template": "Counter"}, {"name": "Lives", "template": "Counter", "children": [{"name": "Picture", "children": [{"name": "Icon", "components": {"Image": {"sprite": "icon-life"}}}]}, {"name": "Count", "components": {"Label": {"text": "5"}}}]},
                {"name": "Gems", "template": "Counter", "children": [{"name": "Picture", "children": [{"name": "Icon", "components": {"Image": {"sprite": "icon-gem"}}}]}, {"name": "Count", "components": {"Label": {"text": "320"}}}]}]},
            {"name": "Tabs", "rect": {"size": [760, 100]}, "components": {"RowLayout": {"spacing": 8, "align": [0.5, 0]}}, "children": [{"name": "A", "template": "Tab"}, {"name": "B", "template": "Tab"}, {"name": "C", "template": "Tab"}]},
            {"name": "Row", "template": "ListRow"}, {"name": "Setting", "template": "Setting"}, {"name": "Bar", "template": "ProgressBar"},
            {"name": "Rewards", "rect": {"size": [940, 190]}, "components": {"RowLayout": {"spacing": 30, "align": [0.5, 0.5]}}, "children": [
                {"name": "R1", "template": "Reward"}, {"name": "R2", "template": "Reward", "children": [{"name": "New", "template": "Badge"}]}, {"name": "Buy", "template": "ButtonPrice"}]}]}
    ]})";

void AddButtons(SceneObject& page) {
    Transform& place = page.FindDescendant("Buttons")->GetTransform();
    for (const char* size : {"Big", "Medium", "Small"})
        for (const char* color : {"Green", "Orange", "Red", "Blue", "Purple"}) {
            SceneObject& cell = MakeFromText(place.Owner().GetRect(), R"({"rect": {}})");
            const std::string name = Base::Format("Button{0}{1}", color, size);
            SceneObject& button = MakeFromText(cell.GetRect(), R"({"extends": ")" + name + R"("})");
            button.GetRect().SetSize({std::min(300.0f, button.GetRect().Size().x), button.GetRect().Size().y});
            button.Get<Ui::SimpleTextButton>().SetText(color);
            if (color == std::string_view("Purple")) button.Get<Ui::SimpleTextButton>().Lock();
        }
}

/// One of them is chosen.
void AddTabs(SceneObject& page) {
    const auto tabs = page.FindDescendant("Tabs")->FindAllInChildren<Ui::SimpleTextButton>();
    for (Ui::SimpleTextButton* tab : tabs) {
        tab->SetText("Tab " + tab->Owner().Name());
        tab->AddClickListener([tabs](Ui::BaseButton& chosen) {
            for (Ui::SimpleTextButton* each : tabs) each->Unlock();
            chosen.Lock();
        });
    }
    tabs.front()->Lock();
}

} // namespace

/// What stands in windows; a tap on the row of settings fills the bar.
void WidgetsPage(const GalleryStage& stage) {
    SceneObject& page = MakeFromText(stage.canvas, PAGE);
    AddButtons(page);
    AddTabs(page);
    auto& bar = page.FindDescendant("Bar")->Get<Ui::Progressbar>();
    auto& setting = page.FindDescendant("Setting")->Get<Ui::SettingGroup>();
    bar.Load(0, 1);
    bar.UpdateValue(0.4f);
    setting.SetSetting("Music", true);
    setting.AddListener([&bar] { bar.UpdateValue(Base::Random::Shared().Value()); });
}

} // namespace Quillmont::App
