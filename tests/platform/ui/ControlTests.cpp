/*
 * Builds each control from a template written as JSON, drives it with reported touches, text and
 * keys, and checks its state, its looks and the calls it makes. Events are queued first and take
 * effect when a frame runs, so the helpers for typing and keys run one themselves. Touch positions
 * are canvas units from the centre, where the controls stand.
 */
#include "platform/ui/Button.h"
#include "platform/ui/DropDown.h"
#include "platform/ui/Slider.h"
#include "platform/ui/TextInput.h"
#include "platform/ui/Toggle.h"
#include "platform/ui/UiFixture.h"

namespace Quillmont::Platform {
namespace {

/// Nothing is loaded: the controls are made as templates of text.
class NoAssets final : public IAssetSource {
    std::shared_ptr<Asset> Find(EAssetKind, std::string_view) override { return nullptr; }
};

class ControlTests : public UiTest {
protected:
    // Parses the text, puts the result under the canvas and returns the component of the wanted
    // type. The asset source lives only until the return, so the template must be done with it by
    // then.
    template<class C>
    C& Make(std::string_view text) {
        NoAssets none;
        return Template::Parse("Control", Base::Json::Parse(text), none)->Instantiate<C>(canvas);
    }
    // The whole text goes in as one event and is handled in one frame, so the control tells of it
    // at most once.
    static void Type(std::string text) {
        Input::Report({.kind = InputEvent::EKind::Text, .text = std::move(text)});
        Frames(1);
    }
    static void Press(EKey key) {
        Input::Report({.kind = InputEvent::EKind::KeyDown, .key = key});
        // Reported before the frame runs, so the key goes down and up within a single frame.
        Input::Report({.kind = InputEvent::EKind::KeyUp, .key = key});
        Frames(1);
    }
};

TEST_F(ControlTests, AButtonCallsWhatItsTemplateNamesAndShowsWhenItIsLocked) {
    auto& button = Make<Button>(R"({"rect": {"size": [200, 100]},
        "components": {"Image": {}, "Button": {"calls": [{"node": "Other", "call": "Click"}], "openLook": "Open", "lockedLook": "Locked", "face": "Face", "travel": 8}},
        "children": [{"name": "Other", "components": {"Button": {}}}, {"name": "Open"}, {"name": "Locked"}, {"name": "Face"}]})");
    const auto child = [&button](const char* name) -> SceneObject& { return *button.Owner().FindChild(name); };
    int calls = 0;
    // Listens to the other button and not to the touched one, so a count proves that the call
    // named in the template was made.
    child("Other").Get<Button>().clicked.Add([&calls] { ++calls; });
    Down({0, 0});
    EXPECT_LT(child("Face").GetRect().AnchoredPosition().y, -2) << "it answers in the same frame";
    Up({0, 0});
    EXPECT_EQ(calls, 1);
    // 30 frames of 0.02 seconds give the face 0.6 seconds to come back to rest.
    Frames(30, 0.02f);
    EXPECT_EQ(child("Face").GetRect().AnchoredPosition().y, 0);
    EXPECT_TRUE(child("Open").IsActive() && !child("Locked").IsActive());
    button.SetInteractable(false);
    Tap({0, 0});
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(!child("Open").IsActive() && child("Locked").IsActive());
    // The lock holds off touches only; a click made from code still goes through.
    button.Click();
    EXPECT_EQ(calls, 2);
}

TEST_F(ControlTests, ASliderFollowsTheFingerWithinItsLimits) {
    auto& slider = Make<Slider>(R"({"rect": {"size": [200, 40]},
        "components": {"Image": {}, "Slider": {"handle": "Handle", "fill": "Fill", "min": 10, "max": 20, "whole": true, "value": 12}},
        "children": [{"name": "Fill", "rect": {"anchors": [0, 0, 1, 1], "size": [0, 0]}},
                     {"name": "Handle", "rect": {"anchors": [0, 0.5, 0, 0.5], "size": [40, 40]}, "components": {"Image": {}}}]})");
    std::vector<float> told;
    slider.changed.Add([&told](float value) { told.push_back(value); });
    const UiRect& fill = slider.Owner().FindChild("Fill")->GetRect();
    // The value 12 is 2 of the 10 steps between the limits, so the fill takes a fifth of 200.
    EXPECT_FLOAT_EQ(fill.Size().x, 40);
    // A touch just right of the middle comes to about 15.1 and is rounded to 15, since only whole
    // values are allowed. The next point rounds to 17, and 400 lies beyond the end and is held to
    // 20.
    Down({2, 0});
    Move({34, 0});
    Move({400, 0});
    // Locked in the middle of a drag: the move back to the centre would give 15 but is ignored.
    slider.SetInteractable(false);
    Move({0, 0});
    Up({0, 0});
    EXPECT_EQ(told, (std::vector<float>{15, 17, 20}));
    EXPECT_FLOAT_EQ(fill.Size().x, 200);
}

TEST_F(ControlTests, AToggleShowsWhatItIs) {
    auto& toggle = Make<Toggle>(R"({"rect": {"size": [100, 40]},
        "components": {"Image": {}, "Toggle": {"on": true, "onLook": "On", "offLook": "Off"}},
        "children": [{"name": "On"}, {"name": "Off"}]})");
    const auto shows = [&](const char* name) { return toggle.Owner().FindChild(name)->IsActive(); };
    EXPECT_TRUE(shows("On") && !shows("Off"));
    Tap({0, 0});
    EXPECT_TRUE(!toggle.IsOn() && !shows("On") && shows("Off"));
    toggle.SetInteractable(false);
    // The toggle is off by now, so a tap that got through would turn it on again.
    Tap({0, 0});
    EXPECT_FALSE(toggle.IsOn());
}

TEST_F(ControlTests, ADropDownOpensOverEverythingAndCloses) {
    auto& menu = Make<DropDown>(R"({"rect": {"size": [200, 40]},
        "components": {"Image": {}, "Mask": {}, "DropDown": {"options": ["a", "b", "c"], "label": "Label", "list": "List", "item": "List/Item"}},
        "children": [{"name": "Label", "components": {"Label": {}}},
            {"name": "List", "active": false, "rect": {"anchors": "bottom", "pivot": [0.5, 1], "position": [0, 0], "size": [200, 300]},
             "components": {"ColumnLayout": {}},
             "children": [{"name": "Item", "active": false, "rect": {"size": [200, 100]}, "components": {"Image": {}, "Button": {}},
                           "children": [{"name": "Text", "components": {"Label": {}}}]}]}]})");
    // Comes after the menu in the canvas and covers the place where the list opens. The tap on an
    // item arrives only if the open list lies above this image and outside the menu's own mask.
    AddImage(*canvas, "Later", {0, -200}, {1000, 300});
    // Counts inactive objects too, so anything the list leaves behind after closing would be
    // noticed at the end.
    const int objects = static_cast<int>(canvas->Owner().FindAllInChildren<Transform>(true).size());
    std::vector<int> told;
    menu.changed.Add([&told](int value) { told.push_back(value); });
    Tap({0, 0});
    // The list hangs from the control's lower edge at -20 with items 100 high, so the second one
    // reaches from -120 to -220.
    Tap({0, -170}); // the second one
    EXPECT_EQ(told, std::vector<int>{1});
    EXPECT_EQ(menu.Owner().FindChild("Label")->Get<Label>().Text(), "b");
    Tap({0, 0});
    // Closes the list without a choice, so the next tap at the item's place finds no item and
    // nothing more is told.
    Tap({0, 500}); // beside it
    Tap({0, -170});
    EXPECT_EQ(told.size(), 1u);
    EXPECT_EQ(static_cast<int>(canvas->Owner().FindAllInChildren<Transform>(true).size()), objects);
}

TEST_F(ControlTests, WhatIsTypedIsCheckedAndMayBeAnyLetter) {
    auto& input = Make<TextInput>(R"({"rect": {"size": [400, 60]},
        "components": {"Image": {}, "TextInput": {"label": "Label", "placeholder": "Hint", "limit": 6}},
        "children": [{"name": "Label", "components": {"Label": {}}}, {"name": "Hint", "components": {"Label": {"text": "Name"}}}]})");
    int changes = 0;
    std::string ended;
    input.changed.Add([&changes](const std::string&) { ++changes; });
    input.ended.Add([&ended](const std::string& text) { ended = text; });
    Type("lost");
    EXPECT_EQ(input.Text(), "") << "nobody writes in it yet";
    Tap({0, 0});
    // The line break is dropped and the input stays active. The cursor then steps before the last
    // letter, and Backspace takes away the middle one.
    Type("Жук\n");
    Press(EKey::Left);
    Press(EKey::Backspace);
    Type("<b>");
    EXPECT_EQ(input.Text(), "Ж<b>к");
    // Five letters are there and the limit is 6, so only the first digit gets in. Letters are
    // counted and not bytes, as Ж and к take two bytes each in UTF-8.
    Type("12");
    EXPECT_EQ(input.Text(), "Ж<b>1к") << "no more than six letters";
    EXPECT_FALSE(input.Owner().FindChild("Hint")->IsActive());
    // Two typed texts, the deletion and the one accepted digit. Moving the cursor is no change.
    EXPECT_EQ(changes, 4);
    // A touch elsewhere ends the input and hands over the final text.
    Tap({0, 500});
    EXPECT_EQ(ended, "Ж<b>1к");
    Type("x");
    EXPECT_EQ(input.Text(), "Ж<b>1к");
}

} // namespace
} // namespace Quillmont::Platform
