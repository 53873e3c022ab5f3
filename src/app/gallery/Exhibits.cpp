#include "app/gallery/Exhibits.h"
#include "base/Log.h"
#include "platform/assets/Assets.h"
#include "platform/files/Files.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

SceneObject& Place(Transform& parent, const char* name, Vec2 place, float scale) {
    SceneObject& object = SceneObject::Create(name, &parent, SceneObject::EKind::Plain);
    object.GetTransform().SetLocalPosition(place);
    object.GetTransform().SetLocalScale({scale, scale, 1});
    return object;
}

// AddText fills the layout once; Draw then only places it, so the text follows its object when
// that moves or grows.
class Text final : public Renderer {
    COMPONENT(Text)
public:
    TextLayout layout;

private:
    void Draw(Painter& painter) override { layout.Draw(painter, GetTransform().ToWorld()); }
};
DECLARE_COMPONENT(Text, Renderer) {}

} // namespace

void OpenBundles() {
    // Static, so the bundles stay open until the program ends. If none was found the list stays
    // empty and the next call looks again.
    static std::vector<std::shared_ptr<Bundle>> open;
    if (!open.empty()) return;
    for (const char* name : {"FontsEu", "MainUi", "MainM3", "AudioShared"}) {
        const std::string file = Files::ShippedFolder() + "/bundles/" + name + ".bundle";
        if (Files::Exists(file)) open.push_back(Bundle::Open(file));
        else Base::Log::Warning("the gallery lacks its pictures: run tools/bake");
    }
}

std::shared_ptr<Sprite> GamePicture(std::string_view name) {
    if (auto sprite = Assets::Find<Sprite>(name)) return sprite;
    return std::make_shared<Sprite>(Texture::White());
}

SpriteRenderer& AddPicture(Transform& parent, std::string_view name, Vec2 place, float scale) {
    // Sizes of sprites count in units of PIXELS_PER_UNIT pixels; scaling by it makes one pixel of
    // the picture one canvas unit.
    auto& picture = Place(parent, "Picture", place, scale * Sprite::PIXELS_PER_UNIT).Add<SpriteRenderer>();
    picture.SetSprite(GamePicture(name));
    return picture;
}

Transform& AddActor(Transform& parent, std::string_view name, Vec2 place, float scale) {
    Transform& actor = Place(parent, "Actor", place, scale).GetTransform();
    // The picture's own scale stays on this child, so whoever animates the actor can work with
    // plain factors around 1.
    AddPicture(actor, name, {});
    return actor;
}

SpriteRenderer& AddFrame(Transform& parent, std::string_view name, Vec2 place, Vec2 size) {
    SpriteRenderer& frame = AddPicture(parent, name, place);
    frame.SetMode(ESpriteMode::Sliced);
    // Undoes the scale that AddPicture gave the object: a width of 300 is divided here and
    // multiplied there, and ends as 300 canvas units.
    frame.SetSize(size / Sprite::PIXELS_PER_UNIT);
    return frame;
}

TextStyle GameText(float size, std::string_view color) {
    TextStyle style;
    style.font = Assets::Find<Font>("Poetsen_One_MG");
    style.size = size;
    style.color = ParseHtmlColor(color);
    return style;
}

void AddText(Transform& parent, std::string_view text, const TextStyle& style, Vec2 place, Vec2 box) {
    // The box starts half its size before `place`: 200 by 60 gives {-100, -30, 200, 60}.
    Place(parent, "Text", place, 1).Add<Text>().layout.Set(text, style, {-box.x / 2, -box.y / 2, box.x, box.y});
}

} // namespace Quillmont::App
