/*
 * Shows five characters who can be turned by dragging, with a shelf of moods for all of them and a
 * shelf of clothes for one. A room component makes a place and an unseen drag area for each,
 * arranges them by the shape of the screen, and asks a storage for the characters, which arrive
 * through callbacks. Until one has arrived, actions on it do nothing. A dialogue asks the same
 * storage for the main character under a second owner and later releases her.
 */
#include "app/ShippedLibrary.h"
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "game/meta/people/PeopleGame.h"
#include "game/people/Figure.h"
#include "game/people/NpcRotator.h"
#include "game/people/NpcsStorage.h"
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

// The row of things is as wide as its contents prefer, not as wide as the view, and this is what
// leaves something to scroll sideways. The mask cuts it off with soft edges left and right.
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
// The image has an alpha of zero: it can't be seen, but it gives the drag handler an area to be
// touched. The pivot at the bottom lets it grow upwards from the feet.
constexpr std::string_view HAND =
    R"({"rect": {"pivot": [0.5, 0]}, "components": {"Image": {"color": "#ffffff00"}, "ClickDragHandler": {}}})";

/// Somebody who can be turned by dragging.
struct Guest {
    // Picks the character and also marks the main one, who alone is told to face in Invite.
    int npc;
    Ref<Transform> place;
    Ref<UiRect> hand;
    Game::NpcsStorage::HandlerRef handler;
    std::unique_ptr<Game::NpcRotator> rotator;

    // Moves the figure and its drag area together. A scale of 0.64 gives a size of 565 * 0.64,
    // about 362, and so an area of about 217 by 651. The area takes its position from the place,
    // which therefore has to be moved first.
    void Stand(Vec2 at, float scale) {
        const float size = METRE * scale;
        place->SetLocalPosition(at);
        place->SetLocalScale({size, size, size});
        hand->SetSize(Vec2{0.6f, 1.8f} * size);
        hand->SetPosition(place->Position());
    }
    // Null until the handler has come, and also when the handler has no character, so callers must
    // check.
    Game::Figure* Figure() const {
        Game::SceneCharacter* character = handler ? handler->Character() : nullptr;
        return character ? &character->Owner().Get<Game::Figure>() : nullptr;
    }
};

/// Everybody stands here; a dialogue borrows Hazel and gives her back.
class DressingRoom final : public Component, public Game::INpcOwner {
    COMPONENT(DressingRoom)
public:
    void Open(Transform& world) {
        // The order matters: OnRectChanged gives the first four the outer places and the fifth the
        // middle, and Wear and TalkOrReturn find Hazel as the last one.
        constexpr int HAZEL_LAST[] = {2, 3, 4, 5, Game::NpcLibrary::MAIN_NPC_ID};
        for (const int npc : HAZEL_LAST)
            _guests.push_back(
                {npc, &NewPlace(world), &MakeFromText(Owner().GetRect(), HAND).GetRect(), nullptr, nullptr});
        _dialoguePlace = &NewPlace(world);
        _dialoguePlace->SetLocalPosition({0, -1150, 0});
        _dialoguePlace->SetLocalScale(Vec3{1, 1, 1} * (METRE * 1.9f));
        // Called by hand because it needs all five guests in the list, and they have only just
        // been added.
        OnRectChanged();
        // A second loop, because Invite keeps a reference to its guest for the callback. Adding to
        // the vector after that could move the guests and leave the reference pointing nowhere.
        for (Guest& guest : _guests) Invite(guest);
    }

    void Show(const std::string& emotion) {
        for (const Guest& guest : _guests)
            if (Game::Figure* figure = guest.Figure()) figure->ShowEmotion(emotion);
    }
    /// Once more takes it off.
    void Wear(const Game::NpcSkinLibItem& skin) {
        Game::SceneCharacter* hazel = _guests.back().handler ? _guests.back().handler->Character() : nullptr;
        if (!hazel) return;
        // Stands for wearing nothing special on this part of the body. If the worn skin has the
        // same id as the tapped one, this is tried on in its place; otherwise the tapped one is.
        Game::NpcSkinLibItem none;
        none.defaultSkin = true;
        none.npcBodyPart = skin.npcBodyPart;
        hazel->TryOnSkin(hazel->WornSkin(skin.npcBodyPart) == skin.id ? none : skin, nullptr);
        hazel->PlayEmotion(skin.NpcBodyPartLibItem()->name, "idle", false, nullptr);
    }
    void TalkOrReturn() {
        // The field is emptied before the release runs, so the next tap asks for her again. While
        // a request is still under way the field is empty too.
        if (_dialogue) return std::exchange(_dialogue, nullptr)->Release();
        _storage.GetSceneCharacter(Game::NpcLibrary::MAIN_NPC_ID, Game::NpcsStorage::NpcType::Scene, *_dialoguePlace,
                                   _speaker, Base::Bind(this, [this](Game::NpcsStorage::HandlerRef handler) {
                                       _dialogue = std::move(handler);
                                       if (Game::Figure* figure = _guests.back().Figure()) figure->ShowEmotion("talk");
                                   }));
    }

private:
    // Adds nothing of its own; it gives the storage an owner that is different from the room, so
    // the two requests for Hazel can be told apart.
    class Speaker final : public Game::INpcOwner {};

    static Transform& NewPlace(Transform& world) {
        return SceneObject::Create("Place", &world, SceneObject::EKind::Plain).GetTransform();
    }
    void Invite(Guest& guest) {
        _storage.GetSceneCharacter(guest.npc, Game::NpcsStorage::NpcType::Scene, *guest.place, *this,
                                   Base::Bind(this, [this, &guest](Game::NpcsStorage::HandlerRef handler) {
                                       // Stored before anything else, because Figure() reads it
                                       // further down and the character is reached through it.
                                       guest.handler = std::move(handler);
                                       Game::SceneCharacter* character = guest.handler->Character();
                                       if (!character) return;
                                       character->Load(guest.npc, Game::SceneCharacter::State::During, nullptr, true);
                                       // Ties the drag area to this character's transform, so it
                                       // can be made only now, when the character is there.
                                       guest.rotator = std::make_unique<Game::NpcRotator>(
                                           character->GetTransform(), Vec3{},
                                           guest.hand->Owner().Get<Ui::ClickDragHandler>(), 0.6f);
                                       if (guest.npc == Game::NpcLibrary::MAIN_NPC_ID) guest.Figure()->SetFacing(true);
                                   }));
    }

    void OnAwake() override { WantRectChanges(); }
    /// Hazel in the middle; on an upright screen the others stand behind her.
    void OnRectChanged() override {
        const Vec2 size = Owner().GetRect().Size();
        // A square screen doesn't count as upright and gets the single row.
        const bool isUpright = size.y > size.x;
        // The wide row leaves out 0, the place for Hazel: times 340 it gives -680, -340, 340 and
        // 680. Upright, she stands lower down, so the four can close up to -390, -130, 130 and
        // 390.
        constexpr float ROW[] = {-2, -1, 1, 2}, UPRIGHT_ROW[] = {-1.5f, -0.5f, 0.5f, 1.5f};
        for (std::size_t i = 0; i < 4; ++i)
            if (isUpright) _guests[i].Stand({UPRIGHT_ROW[i] * 260, 270}, 0.56f);
            else _guests[i].Stand({ROW[i] * 340, -110}, 0.56f);
        if (isUpright) _guests[4].Stand({0, -540}, 0.82f);
        else _guests[4].Stand({0, -130}, 0.64f);
    }

    // The order of these members counts. They are destroyed from the last to the first, so the
    // dialogue and the guests with their handlers go while the speaker, the storage and the game
    // still exist.
    Game::PeopleGame _game;
    Game::NpcsStorage _storage;
    Speaker _speaker;
    std::vector<Guest> _guests;
    Ref<Transform> _dialoguePlace;
    Game::NpcsStorage::HandlerRef _dialogue;
};
DECLARE_COMPONENT(DressingRoom, Component) {}

// Returns the inner row and not the shelf itself, because that is where tiles have to be added to
// be laid out and scrolled.
UiRect& AddShelf(const GalleryStage& stage, float height) {
    UiRect& shelf = MakeFromText(stage.canvas, SHELF).GetRect();
    shelf.SetAnchoredPosition({0, height});
    return shelf.Owner().FindDescendant("Things")->GetRect();
}

SceneObject& AddTile(UiRect& shelf, const std::string& name, std::string_view text) {
    SceneObject& tile = MakeFromText(shelf, text);
    tile.SetName(name);
    return tile;
}

} // namespace

/// The people of the story: drag to turn them, tap a mood or a pose for all, tap clothes for Hazel, and let a dialogue
/// borrow her.
void PeoplePage(const GalleryStage& stage) {
    LoadShippedLibrary();
    DressingRoom& room = stage.canvas.Owner().Add<DressingRoom>();
    room.Open(stage.world);
    UiRect& emotions = AddShelf(stage, 10);
    // Takes the shelf by reference, which is fine only because it is called here and never kept.
    const auto addWord = [&emotions](const char* word, Base::Action<> action) {
        SceneObject& tile = AddTile(emotions, word, WORD);
        tile.FindInChildren<Label>()->SetText(word);
        tile.Get<Button>().clicked.Add(std::move(action));
    };
    addWord("a dialogue", Base::Bind(&room, &DressingRoom::TalkOrReturn));
    // The actions keep just the pointer to each word, which is enough for string literals, as they
    // last as long as the program.
    for (const char* emotion : {"idle", "happy", "sad", "surprised", "angry", "shy", "thinking", "laughing", "talk",
                                "wave", "point", "cheer", "shrug", "walk", "carry", "sit"})
        addWord(emotion, Base::Bind(&room, [&room, emotion] { room.Show(emotion); }));

    // The first shelf reaches from 10 to 160, so this one starts 10 above it.
    UiRect& clothes = AddShelf(stage, 170);
    for (const Game::NpcSkinLibItem& skin : Game::NpcSkinLibrary::Get().EnumerateItems()) {
        // Default skins get no tile; tapping a worn skin again is the way back to them.
        if (skin.defaultSkin) continue;
        SceneObject& tile = AddTile(clothes, skin.systemId, TILE);
        const auto bundle = Bundle::Open(Files::ShippedFolder() + "/bundles/" + skin.AssetBundle()->title + ".bundle");
        tile.FindChild("Picture")->Get<Image>().SetSprite(
            bundle->Get<Sprite>(skin.NpcBodyPartLibItem()->name + "_preview"));
        // Keeps a reference to the library's item and not a copy, so the items must stay in place
        // for as long as the tiles can be tapped.
        tile.Get<Button>().clicked.Add(Base::Bind(&room, [&room, &skin] { room.Wear(skin); }));
    }
}

} // namespace Quillmont::App
