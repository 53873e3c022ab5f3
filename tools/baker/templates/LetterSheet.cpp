/*
 * Draws one line of sample text for each font, plain and then in each look, and returns the sheet
 * as a picture. Each line is a scene object with a Sample, which the Studio's camera sees when the
 * picture is taken.
 */
#include "baker/templates/LetterSheet.h"
#include "baker/templates/Studio.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Component.h"
#include "platform/scene/SceneObject.h"
#include "platform/text/TextLayout.h"

namespace Quillmont::Bake {

using namespace Platform;

namespace {

constexpr int WIDTH = 1400, LINE = 84;

/// Shows a text in the world without a user interface around it.
class Sample final : public Renderer {
    COMPONENT(Sample)
public:
    // The box is 14 by 0.8 units around the object's middle: the full 1400 pixels wide and a
    // little less than a line of 84 high.
    void Set(const std::string& text, const TextStyle& style) { _layout.Set(text, style, {-7, -0.4f, 14, 0.8f}); }

private:
    void Draw(Painter& painter) override { _layout.Draw(painter, GetTransform().ToWorld()); }
    TextLayout _layout;
};
DECLARE_COMPONENT(Sample, Renderer) {}

} // namespace

Picture PhotographLetters(const std::vector<std::string>& fonts, const std::vector<std::string>& looks) {
    const int height = static_cast<int>(fonts.size() * (looks.size() + 1)) * LINE;
    // A unit is 100 pixels: two fonts and three looks make 2 * 4 * 84 = 672 pixels, seen as 6.72
    // units.
    Studio studio(WIDTH, height, static_cast<float>(height) / 100);
    int line = 0;
    const auto add = [&](const std::string& font, const std::string& look) {
        TextStyle style;
        style.font = Assets::Get<Font>(font);
        if (!look.empty()) style.material = Assets::Get<Material>(look);
        style.size = 0.5f;
        style.color = look.ends_with("Picture") ? Color{0.48f, 0.23f, 0.18f, 1} : Color{1, 1, 1, 1};
        SceneObject& object = SceneObject::Create("Sample");
        // Lines go down from the top edge, each at the middle of its strip: with 672 pixels the
        // first lies at 3.36 - 0.42 = 2.94.
        object.GetTransform().SetPosition(
            {0, (static_cast<float>(height) / 2 - (static_cast<float>(line++) + 0.5f) * LINE) / 100, 0});
        object.Add<Sample>().Set("Level 12 Уровень 1 234 567 890 ×2 ∞ €₽ ✓ " + look, style);
    };
    for (const std::string& font : fonts) {
        add(font, "");
        for (const std::string& look : looks) add(font, look);
    }
    return studio.Photograph();
}

} // namespace Quillmont::Bake
