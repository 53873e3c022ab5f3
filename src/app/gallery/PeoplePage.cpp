#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "base/Text.h"
#include "game/meta/people/Figure.h"
#include "game/meta/people/NpcRotator.h"
#include "platform/assets/Bundle.h"
#include "platform/files/Files.h"
#include "platform/scene/Template.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr float METRE = 565; ///< in canvas units, for a person in full size

constexpr std::string_view SHELF =
    R"({"rect": {"anchors": "bottom-stretch", "pivot": [0.5, 0], "size": [-40, 150]}, "components": {"Image": {"sprite": "frame-slot", "mode": "Sliced"}, "ScrollView": {"viewport": "View", "vertical": false}},
    "children": [{"name": "View", "rect": {"anchors": "stretch", "offsets": [10, 10, 10, 10]}, "components": {"Mask": {"softness": [24, 0]}}, "children": [
        {"name": "Things", "rect": {"anchors": "left-stretch", "pivot": [0, 0.5], "size": [0, 0]}, "components": {"SizeFitter": {"width": "Preferred"},
            "RowLayout": {"padding": {"left": 20, "right": 20}, "spacing": 10, "align": [0, 0.5]}}}]}]})";
constexpr std::string_view WORD =
    R"({"rect": {"size": [200, 92]}, "components": {"Image": {"sprite": "frame-card", "mode": "Sliced"}, "Button": {"face": "", "travel": 4}},
    "children": [{"name": "Text", "rect": {"anchors": "stretch", "offsets": [16, 8, 16, 8]}, "components": {"Label": {"size": 34, "minSize": 20, "color": "#7b3b2e"}}}]})";
constexpr std::string_view TILE =
    R"({"rect": {"size": [118, 118]}, "components": {"Image": {"sprite": "frame-card", "mode": "Sliced"}, "Button": {"face": "", "travel": 4}},
    "children": [{"name": "Picture", "rect": {"size": [104, 104]}, "components": {"Image": {}}}]})";
constexpr std::string_view HAND =
    R"({"rect": {}, "components": {"Image": {"color": "#ffffff00"}, "ClickDragHandler": {}}})";

std::shared_ptr<Bundle> OpenPeople(const std::string& name) {
    return Bundle::Open(Files::ShippedFolder() + "/bundles/" + name + ".bundle");
}

/// Somebody who can be turned by dragging.
class Visitor final : public Component {
    COMPONENT(Visitor)
public:
    void Let(UiRect& hand) {
        _hand = &hand;
        _rotator =
            std::make_unique<Game::NpcRotator>(GetTransform(), Vec3{}, hand.Owner().Get<Ui::ClickDragHandler>(), 0.6f);
    }
    void Stand(Vec2 place, float scale) {
        const float size = METRE * scale;
        GetTransform().SetLocalPosition(place);
        GetTransform().SetLocalScale({size, size, size});
        _hand->SetSize(Vec2{0.6f, 1.8f} * size);
        _hand->SetPosition(GetTransform().Position());
    }
    /// Puts a skin on, in place of whatever is worn on that part; once more takes it off.
    void Wear(const std::string& part, const std::string& skin) {
        auto& [worn, object] = _worn[part];
        if (object) object->Destroy();
        const bool isNew = std::exchange(worn, skin) != skin;
        object = isNew ? &OpenPeople(skin)->Get<Template>(part)->Instantiate(&GetTransform()) : nullptr;
        if (!isNew) worn.clear();
        Owner().FindChild(part)->SetActive(!isNew);
        if (part == "dress")
            for (const char* hidden : {"tshirt", "trousers", "coat"}) Owner().FindChild(hidden)->SetActive(!isNew);
    }

private:
    Ref<UiRect> _hand;
    std::unique_ptr<Game::NpcRotator> _rotator;
    std::map<std::string, std::pair<std::string, Ref<SceneObject>>> _worn;
};
DECLARE_COMPONENT(Visitor, Component) {}

/// Hazel in the middle; on an upright screen the others stand behind her.
class Party final : public Component {
    COMPONENT(Party)
public:
    std::vector<Ref<Visitor>> guests; ///< Hazel last

    void Invite(Transform& world, const std::string& name) {
        SceneObject& person = OpenPeople("npc-" + name)->Get<Template>("main")->Instantiate(&world);
        person.FindChild("char_shadow")->SetActive(true);
        guests.push_back(&person.Add<Visitor>());
        guests.back()->Let(MakeFromText(Owner().GetRect(), HAND).GetRect());
    }

private:
    void OnAwake() override { WantRectChanges(); }
    void OnRectChanged() override {
        const Vec2 size = Owner().GetRect().Size();
        const bool isUpright = size.y > size.x;
        constexpr float ROW[] = {-2, -1, 1, 2}, UPRIGHT_ROW[] = {-1.5f, -0.5f, 0.5f, 1.5f};
        for (std::size_t i = 0; i < 4; ++i)
            if (isUpright) guests[i]->Stand({UPRIGHT_ROW[i] * 260, 270}, 0.56f);
            else guests[i]->Stand({ROW[i] * 340, -110}, 0.56f);
        if (isUpright) guests[4]->Stand({0, -540}, 0.82f);
        else guests[4]->Stand({0, -130}, 0.64f);
    }
};
DECLARE_COMPONENT(Party, Component) {}

UiRect& AddShelf(const GalleryStage& stage, float height) {
    UiRect& shelf = MakeFromText(stage.canvas, SHELF).GetRect();
    shelf.SetAnchoredPosition({0, height});
    return shelf.Owner().FindDescendant("Things")->GetRect();
}

struct Choice {
    const char* quest;
    const char* part;
};
constexpr Choice WARDROBE[] = {
    {"c1-shoes", "shoes"},       {"c1-coat", "coat"},         {"c1-scarf", "extra1"},   {"c2-dress", "dress"},
    {"c2-hat", "extra1"},        {"c2-bracelet", "bracelet"}, {"c3-gown", "dress"},     {"c3-shoes", "shoes"},
    {"c3-shawl", "extra1"},      {"c3-hair", "hair"},         {"c3-eyes", "eyeshadow"}, {"c3-lips", "lips"},
    {"c3-earrings", "earrings"},
};

} // namespace

/// The people of the story: drag to turn them, tap a mood or a pose for all, tap clothes for Hazel.
void PeoplePage(const GalleryStage& stage) {
    Party& party = stage.canvas.Owner().Add<Party>();
    for (const char* name : {"rowan", "ash", "olive", "ivy", "hazel"}) party.Invite(stage.world, name);
    Visitor& hazel = *party.guests.back();
    hazel.Owner().Get<Game::Figure>().SetFacing(true);

    UiRect& emotions = AddShelf(stage, 10);
    for (const char* emotion : {"idle", "happy", "sad", "surprised", "angry", "shy", "thinking", "laughing", "talk",
                                "wave", "point", "cheer", "shrug", "walk", "carry", "sit"}) {
        SceneObject& word = MakeFromText(emotions, WORD);
        word.SetName(emotion);
        word.FindInChildren<Label>()->SetText(emotion);
        word.Get<Button>().clicked.Add([all = party.guests, emotion] {
            for (const Ref<Visitor>& visitor : all)
                if (visitor) visitor->Owner().Get<Game::Figure>().ShowEmotion(emotion);
        });
    }
    UiRect& clothes = AddShelf(stage, 170);
    for (const Choice& choice : WARDROBE)
        for (int i = 1; i <= 3; ++i) {
            const std::string skin = Base::Format("{0}-{1}", choice.quest, i);
            SceneObject& tile = MakeFromText(clothes, TILE);
            tile.SetName(skin);
            tile.FindChild("Picture")->Get<Image>().SetSprite(
                OpenPeople("skin-" + skin)->Get<Sprite>("preview_small_" + skin));
            tile.Get<Button>().clicked.Add([wearer = Ref<Visitor>(&hazel), part = choice.part, skin] {
                if (wearer) wearer->Wear(part, "skin-" + skin);
            });
        }
}

} // namespace Quillmont::App
