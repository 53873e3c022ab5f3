/*
 * Puts the game's widgets on cards and brings them to life. Each card's content is a template
 * text, which Cards::Add turns into objects; a helper then finds the parts by the names used in
 * that text and adds listeners, values or looping sequences. Names in the texts and in the helpers
 * must therefore change together. Two cards are linked: the setting on the card of tabs fills the
 * bars on another. Slot is registered before any text that names it is read.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "base/Random.h"
#include "base/Text.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Label.h"
#include "ui/framework/animations/UIElementAnimations.h"
#include "ui/framework/buttons/IconButton.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/lists/InfiniteScroll.h"
#include "ui/framework/widgets/DragAndDrop.h"
#include "ui/framework/widgets/Progressbars.h"
#include "ui/framework/widgets/SettingGroup.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

// Room for 15 buttons in three columns and five rows: 3 * 300 + 2 * 10 = 920 of 930 across, and 5
// * 146 + 4 * 6 = 754 of 760 down. The scale of 0.5 brings that to 465 by 380, within a card of
// 520 by 430.
constexpr std::string_view BUTTONS =
    R"({"scale": 0.5, "rect": {"size": [930, 760]}, "components": {"GridLayout": {"cellSize": [300, 146], "spacing": [10, 6], "align": [0.5, 0.5]}}})";
// Coins shows the template as it is; Lives and Gems name the same children again to replace the
// icon and the count.
constexpr std::string_view COUNTERS =
    R"({"rect": {"size": [400, 350]}, "components": {"ColumnLayout": {"spacing": 16, "align": [0.5, 0.5]}}, "children": [
    {"name": "Coins", "template": "Counter"},
    {"name": "Lives", "template": "Counter", "children": [{"name": "Picture", "children": [{"name": "Icon", "components": {"Image": {"sprite": "icon-life"}}}]}, {"name": "Count", "components": {"Label": {"text": "5"}}}]},
    {"name": "Gems", "template": "Counter", "children": [{"name": "Picture", "children": [{"name": "Icon", "components": {"Image": {"sprite": "icon-gem"}}}]}, {"name": "Count", "components": {"Label": {"text": "320"}}}]}]})";
constexpr std::string_view ROWS =
    R"({"scale": 0.62, "rect": {"size": [760, 480]}, "components": {"ColumnLayout": {"spacing": 26, "align": [0.5, 0.5]}}, "children": [
    {"name": "Tabs", "rect": {"size": [760, 100]}, "components": {"RowLayout": {"spacing": 8, "align": [0.5, 0]}}, "children": [{"name": "A", "template": "Tab"}, {"name": "B", "template": "Tab"}, {"name": "C", "template": "Tab"}]},
    {"name": "Row", "template": "ListRow"}, {"name": "Setting", "template": "Setting"}]})";
constexpr std::string_view BARS = R"({"scale": 0.85, "rect": {"size": [480, 300]}, "children": [
    {"name": "Bar", "template": "ProgressBar", "rect": {"position": [0, 110]}},
    {"name": "Filled", "rect": {"position": [0, 10], "size": [400, 70]}, "components": {"ImageFilledProgressbar": {"filler": "Fill", "progressLabel": "Text"}}, "children": [
        {"name": "Track", "rect": {"anchors": "stretch", "size": [0, 0]}, "components": {"Image": {"sprite": "bar-track", "mode": "Sliced"}}},
        {"name": "Fill", "rect": {"anchors": "stretch", "size": [-10, -12]}, "components": {"Image": {"sprite": "bar-fill-orange", "mode": "Sliced"}}},
        {"name": "Text", "rect": {"anchors": "stretch", "size": [0, 0]}, "components": {"Label": {"size": 38, "material": "Text_OnOrange", "color": "#ffffff"}}}]},
    {"name": "Sliced", "rect": {"position": [0, -95], "size": [400, 56]}, "components": {"SlicedFilledProgressbar": {"backgroundTransform": "Track", "fillerImg": "Fill", "fillOrigin": "Right"}}, "children": [
        {"name": "Track", "rect": {"size": [400, 56]}, "components": {"Image": {"sprite": "bar-track", "mode": "Sliced"}}},
        {"name": "Fill", "rect": {"size": [10, 46]}, "components": {"Image": {"sprite": "bar-fill-blue", "mode": "Sliced"}}}]}]})";
constexpr std::string_view REWARDS = R"({"scale": 0.9, "rect": {"size": [480, 340]}, "children": [
    {"name": "One", "template": "Reward", "rect": {"position": [-100, 80]}}, {"name": "Two", "template": "Reward", "rect": {"position": [100, 80]}, "children": [{"name": "New", "template": "Badge"}]},
    {"name": "Buy", "template": "ButtonPrice", "rect": {"position": [0, -100]}}]})";
constexpr std::string_view ROUNDS =
    R"({"rect": {"size": [440, 260]}, "components": {"GridLayout": {"cellSize": [130, 124], "spacing": [10, 10], "align": [0.5, 0.5], "columns": 3}}, "children": [
    {"name": "1", "template": "ButtonRoundGreen"}, {"name": "2", "template": "ButtonRoundOrange"}, {"name": "3", "template": "ButtonRoundRed"}, {"name": "4", "template": "ButtonRoundBlue"}, {"name": "5", "template": "ButtonRoundPurple"}]})";
// Changes List by naming its children: Rows, with its column layout, is removed from View, and a
// plain Views takes its place, where no layout component competes with InfiniteScroll.
constexpr std::string_view ENDLESS =
    R"({"extends": "List", "rect": {"size": [430, 310]}, "components": {"InfiniteScroll": {"itemTemplate": "Row", "itemSpacing": 8}}, "children": [
    {"name": "View", "children": [{"name": "Rows", "remove": true}, {"name": "Views", "rect": {"anchors": "top-stretch", "pivot": [0.5, 1], "size": [0, 0]}}]}]})";
// Thing is a sibling of the slots, not a child, and starts at the position of Left. UseSlots
// depends on this, because it moves Thing to a slot's own anchored position.
constexpr std::string_view SLOTS = R"({"rect": {"size": [440, 300]}, "children": [
    {"name": "Left", "rect": {"position": [-115, 0], "size": [170, 170]}, "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced"}, "Slot": {}}},
    {"name": "Right", "rect": {"position": [115, 0], "size": [170, 170]}, "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced"}, "Slot": {}}},
    {"name": "Thing", "rect": {"position": [-115, 0], "size": [130, 130]}, "components": {"Image": {"sprite": "icon-gift"}, "DragAndDrop": {}}}]})";
// The delays of 0.3 and 0.6 let the three parts enter one after another although they are all told
// at once.
constexpr std::string_view ENTRANCES = R"({"rect": {"size": [440, 300]}, "children": [
    {"name": "Drop", "rect": {"position": [-140, 0], "size": [130, 130]}, "components": {"Image": {"sprite": "icon-trophy"}, "CanvasGroup": {}, "UIDropdownAnimation": {"canvasGroup": ""}}},
    {"name": "Fade", "rect": {"position": [0, 0], "size": [130, 130]}, "components": {"Image": {"sprite": "icon-crown"}, "UIImageAnimation": {"delay": 0.3}}},
    {"name": "Text", "rect": {"position": [140, 0], "size": [150, 130]}, "components": {"Label": {"text": "Words", "size": 44, "color": "#7b3b2e"}, "UITextAnimation": {"delay": 0.6}}}]})";
// Has no behaviour of its own. As an ISlot it can be handed to the drop callback, and as a
// Component it leads from there to its object and position.
class Slot final : public Component, public Ui::ISlot {
    COMPONENT(Slot)
};
DECLARE_COMPONENT(Slot, Component) {}

void AddButtons(SceneObject& grid) {
    for (const char* size : {"Big", "Medium", "Small"})
        for (const char* color : {"Green", "Orange", "Red", "Blue", "Purple"}) {
            // The grid arranges these empty cells, so the button inside keeps a size of its own.
            SceneObject& cell = MakeFromText(grid.GetRect(), R"({"rect": {}})");
            const std::string name = Base::Format("Button{0}{1}", color, size);
            SceneObject& button = MakeFromText(cell.GetRect(), R"({"extends": ")" + name + R"("})");
            // Limits the width to that of a cell and keeps the height: a button 420 wide becomes
            // 300, one of 220 stays as it is.
            button.GetRect().SetSize({std::min(300.0f, button.GetRect().Size().x), button.GetRect().Size().y});
            button.Get<Ui::SimpleTextButton>().SetText(color);
            // Compares the characters; two plain char pointers would be compared by address.
            if (color == std::string_view("Purple")) button.Get<Ui::SimpleTextButton>().Lock();
        }
}

/// One of them is chosen.
void UseTabs(const SceneObject& rows) {
    const auto tabs = rows.FindChild("Tabs")->FindAllInChildren<Ui::SimpleTextButton>();
    for (Ui::SimpleTextButton* tab : tabs) {
        tab->SetText("Tab " + tab->Owner().Name());
        // Each listener has its own copy of the list, since the local one ends with this function.
        // All tabs are unlocked before the chosen one is locked, so exactly one stays locked, and
        // that is how the choice is shown.
        tab->AddClickListener([tabs](Ui::BaseButton& chosen) {
            for (Ui::SimpleTextButton* each : tabs) each->Unlock();
            chosen.Lock();
        });
    }
    // Needs at least one tab; ROWS has three. This makes "Tab A" the first choice.
    tabs.front()->Lock();
}

// Gives one value to three kinds of bar, so that they can be compared side by side.
void SetBars(const SceneObject& bars, float value) {
    bars.FindChild("Bar")->Get<Ui::Progressbar>().UpdateProgress(value);
    bars.FindChild("Filled")->Get<Ui::ImageFilledProgressbar>().SetValue(value);
    bars.FindChild("Sliced")->Get<Ui::SlicedFilledProgressbar>().SetValue(value);
}

/// They pop up one after another, again and again.
void UseRounds(SceneObject& rounds) {
    Sequence sequence = Sequence::Create();
    // The work is done in a callback inside the sequence, so each loop prepares and shows the
    // buttons afresh. The index goes to PrepareForAnimation as the place in the order, and a round
    // begins every 4 seconds.
    sequence.AppendCallback([buttons = rounds.FindAllInChildren<Ui::IconButton>()] {
        for (std::size_t i = 0; i < buttons.size(); ++i) {
            buttons[i]->PrepareForAnimation(static_cast<float>(i));
            buttons[i]->Show();
        }
    });
    sequence.AppendInterval(4).SetLoops(-1).SetTarget(rounds.GetTransform());
}

void UseList(SceneObject& list) {
    auto& views = list.Get<Ui::InfiniteScroll>();
    // Added before InitData, so that the first views to be filled also get their text. Indices
    // count from 0: index 0 reads "1 of a million".
    views.OnFill.Add([](int index, SceneObject& view) {
        view.FindInChildren<Label>()->SetText(Base::Format("{0} of a million", index + 1));
    });
    views.InitData(1000000);
}

/// What is dropped beside a slot flies back.
void UseSlots(SceneObject& slots) {
    auto& thing = slots.FindChild("Thing")->Get<Ui::DragAndDrop>();
    thing.Load([&thing](Vec2 start, Ui::ISlot* slot) {
        // Dropped beside a slot, slot is null, the cast gives null as well, and the thing returns
        // to start. Over Right the cast finds the component, and end becomes {115, 0}.
        const auto* taker = dynamic_cast<const Component*>(slot);
        const Vec2 end = taker ? taker->Owner().GetRect().AnchoredPosition() : start;
        Tweens::MoveAnchored(thing.RectTransform(), end, 0.3f).SetEase(EEase::OutBack);
    });
}

void UseEntrances(SceneObject& entrances) {
    const auto parts = entrances.FindAllInChildren<Ui::BaseUIElementAnimation>();
    for (Ui::BaseUIElementAnimation* part : parts) part->Prepare(0.6f);
    // Makes a callback that calls one method on all parts. The inner lambda copies the list and
    // the method pointer, because the sequence runs it long after this function has returned.
    const auto each = [parts](void (Ui::BaseUIElementAnimation::*act)()) {
        return [parts, act] {
            for (Ui::BaseUIElementAnimation* part : parts) (part->*act)();
        };
    };
    Sequence sequence = Sequence::Create();
    sequence.AppendCallback(each(&Ui::BaseUIElementAnimation::Show)).AppendInterval(2.5f);
    // A round takes 3.5 seconds: 2.5 from Show to Hide, and 1 more before the next Show.
    sequence.AppendCallback(each(&Ui::BaseUIElementAnimation::Hide)).AppendInterval(1);
    sequence.SetLoops(-1).SetTarget(entrances.GetTransform());
}

} // namespace

/// What stands in windows.
void WidgetsPage(const GalleryStage& stage) {
    // Must come before the card with SLOTS, whose text asks for a component called "Slot".
    ComponentTypes::Add(Slot::StaticType());
    Cards cards(stage.canvas, {520, 430}, Cards::ELook::Light);
    AddButtons(cards.Add("Buttons, open and locked", BUTTONS));
    UseRounds(cards.Add("Round ones, one after another", ROUNDS));
    cards.Add("Counters", COUNTERS);
    const SceneObject& rows = cards.Add("Tabs, a row, a setting", ROWS);
    UseTabs(rows);
    SceneObject& bars = cards.Add("Bars: the switch fills them", BARS);
    SetBars(bars, 0.4f);
    auto& setting = rows.FindChild("Setting")->Get<Ui::SettingGroup>();
    // Set before the listener is added, so this first value leaves the bars at 0.4. Later changes
    // give them a random value, whichever way the switch goes.
    setting.SetSetting("Music", true);
    setting.AddListener([&bars] { SetBars(bars, Base::Random::Shared().Value()); });
    cards.Add("Rewards and prices", REWARDS);
    UseList(cards.Add("A list of a million", ENDLESS));
    UseSlots(cards.Add("From slot to slot", SLOTS));
    UseEntrances(cards.Add("Entrances", ENTRANCES));
}

} // namespace Quillmont::App
