/*
 * Taps buttons as a player would and reads the order of what follows from one string. Listeners
 * append words to heard, and the sounds played are kept by the fixture's game, so a test can
 * compare both after a tap. Buttons come from the game's templates or are put together bare by
 * Build.
 */
#include "platform/ui/Label.h"
#include "ui/UiFixture.h"
#include "ui/framework/buttons/IconButton.h"
#include "ui/framework/buttons/SwitchButtons.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Ui {
namespace {

class ButtonTest : public FrameworkTest, public Base::Trackable {
protected:
    /// A button of this class on a picture, without a template.
    template<class B>
    B& Build() {
        // The picture and the plain button are there before B is added, so B finds them on its
        // object.
        SceneObject& object = SceneObject::Create("Button", canvas);
        object.Add<Image>();
        object.Add<Button>();
        return object.Add<B>();
    }
    Image& AddPicture(Component& button) { return SceneObject::Create("Picture", &button.GetTransform()).Add<Image>(); }
    BaseButton::Listener Note(std::string word) {
        return Bind(this, [this, word](BaseButton&) { heard += word; });
    }
    std::string heard;
};

TEST_F(ButtonTest, TellsItsListenersInOrderAndSoundsFirst) {
    auto& button = Make<SimpleTextButton>("ButtonGreenBig");
    // Added first and still told last. The "1" in the result is the number of sounds when the
    // first click listener ran, and a listener added twice is told twice.
    button.AddClickListenerEnd(Note("end "));
    button.AddClickListener(Bind(this, [this](BaseButton&) { heard += std::to_string(game->sounds.size()) + " "; }));
    const auto twice = Note("twice ");
    button.AddClickListener(twice);
    button.AddClickListener(twice);
    button.AddDownListener(Bind(this, [this] { heard += "down "; }));
    button.AddUpListener(Bind(this, [this] { heard += "up "; }));
    Frames(1);
    Tap(button.Owner());
    EXPECT_EQ(heard, "down up 1 twice twice end ");
    EXPECT_EQ(game->sounds, std::vector<std::string>{"default_click_v2"});
}

TEST_F(ButtonTest, ALockIsAPlainSwitchThatShows) {
    auto& button = Make<SimpleTextButton>("ButtonBlueSmall");
    button.SetText("Play");
    button.AddClickListener(Note("click "));
    button.AddDownListener(Bind(this, [this] { heard += "down "; }));
    button.AddUpListener(Bind(this, [this] { heard += "up "; }));
    Frames(1);
    button.Lock();
    // Locked twice and unlocked once below: locks are not counted. While locked, a tap gives "up "
    // alone.
    button.Lock();
    EXPECT_EQ(button.Owner().FindChild("Locked/Face/Text")->Get<Label>().Text(), "Play");
    EXPECT_TRUE(button.Owner().FindChild("Locked")->IsActive());
    Tap(button.Owner());
    EXPECT_EQ(heard, "up ");
    button.Unlock();
    EXPECT_FALSE(button.Owner().FindChild("Locked")->IsActive());
    Tap(button.Owner());
    EXPECT_EQ(heard, "up down up click ");
}

TEST_F(ButtonTest, AListenerMayDestroyTheButton) {
    auto& button = Build<DummyButton>();
    button.AddClickListener(Bind(this, [](BaseButton& clicked) { clicked.Owner().Destroy(); }));
    // The button is gone before its turn comes, so the word must not appear.
    button.AddClickListenerEnd(Note("never"));
    Frames(1);
    Tap(button.Owner());
    EXPECT_EQ(heard, "");
}

TEST_F(ButtonTest, ASlidingToggleChangesAtOnceAndMovesAfterwards) {
    auto& toggle = Make<ToggleSlideButton>("ToggleSlide");
    const Transform& knob = toggle.Owner().FindChild("Knob")->GetTransform();
    toggle.SetIsToggled(true);
    // Lets the knob come to rest, so right is its end position. The other end is the same distance
    // left of zero.
    Frames(3);
    const float right = knob.LocalPosition().x;
    Tap(toggle.Owner());
    EXPECT_FALSE(toggle.IsToggled());
    EXPECT_LT(knob.LocalPosition().x, right);
    Frames(3);
    EXPECT_FLOAT_EQ(knob.LocalPosition().x, -right);
    EXPECT_TRUE(game->sounds.empty());
}

} // namespace
} // namespace Quillmont::Ui
