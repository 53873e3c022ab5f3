/*
 * Three debug widgets about characters: one tries clothes on them, one lists those the player
 * knows with their skins, and one stages a short dialogue. All read characters and skins from the
 * libraries and keep pointers to library items or ids. ButtonField lays out the buttons of the
 * first two and can clear them when another character is chosen.
 */
#include "base/Text.h"
#include "game/debug/widgets/Widgets.h"
#include "game/meta/home/LocationSceneStateMachine.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "game/people/NpcsStorage.h"
#include "game/player/Player.h"
#include "game/player/economy/NpcController.h"
#include "game/player/library/DialogLibrary.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;

namespace {

using Skins = SceneCharacter::Skins;

// Collects pointers, not copies, in library order; the items must therefore outlive the result. It
// is empty if nothing matches.
template<class Wanted>
Skins SkinsOf(int npc, Wanted isWanted) {
    Skins skins;
    for (const NpcSkinLibItem& skin : NpcSkinLibrary::Get().EnumerateItems())
        if (skin.npc == npc && isWanted(skin)) skins.push_back(&skin);
    return skins;
}

/// Buttons for things that come and go, three in a row.
class ButtonField {
public:
    void Clear() {
        // The list is emptied before any row is destroyed, and rows that are already gone are
        // skipped. With the count back at 0 the next button opens a new row.
        for (const auto& row : std::exchange(_rows, {}))
            if (row) row->Destroy();
        _count = 0;
    }
    template<class AddRow>
    Transform* Next(AddRow addRow) {
        // A row is added at counts 0, 3, 6 and so on, so seven buttons make rows of 3, 3 and 1.
        if (_count++ % 3 == 0) _rows.emplace_back(addRow().Owner());
        return &_rows.back()->GetTransform();
    }

private:
    std::vector<Ref<SceneObject>> _rows;
    int _count = 0;
};

/// Tries clothes on whoever is seen; what is saved stays as it is.
class DressingWidget final : public HUDWidget {
    void Initialize() override {
        SetTitle("Clothes");
        _characterIdField = AddField("Character", "");
        _characterIdField->changed.Add(Bind(this, [this](const std::string&) { OnCharacterIdChanged(); }));
        _invalidIdText = AddText("There is nobody of this id.");
        Transform& row = AddRow();
        AddButton("Default", Bind(this, [this] { EquipDefault(nullptr); }), &row);
        AddButton("Untidy", Bind(this, &DressingWidget::EquipTrash), &row);
        AddButton("As saved", Bind(this, &DressingWidget::ReloadCharacter), &row);
        _customSkinsField = AddField("Skins", "");
        _invalidSkinsText = AddText("These are no skins.");
        _invalidSkinsText->Owner().SetActive(false);
        AddButton("Put on", Bind(this, &DressingWidget::ApplyCustomSkins), &AddRow());
        // Called once by hand, as no change has been reported yet: it brings the hint and the
        // current id in line with the empty field.
        OnCharacterIdChanged();
    }

    void OnCharacterIdChanged() {
        const auto id = Base::ParseInt(_characterIdField->Text());
        // The text must be a number and the number must be in the library; otherwise the hint
        // appears and the id becomes -1.
        const bool isValid = id && NpcLibrary::Get().GetItem(*id);
        _invalidIdText->Owner().SetActive(!isValid);
        _currentId = isValid ? *id : -1;
        if (!isValid) return;
        std::vector<std::string> sets;
        // Several skins share one systemId, and each set is to get one button: ids a, b, a give
        // the sets a and b, in order of first appearance. Skins without a systemId belong to no
        // set.
        for (const NpcSkinLibItem* skin : SkinsOf(_currentId, [](const auto& skin) { return !skin.systemId.empty(); }))
            if (std::ranges::find(sets, skin->systemId) == sets.end()) sets.push_back(skin->systemId);
        _setsContent.Clear();
        for (const std::string& set : sets) CreateSetButton(set);
    }
    void CreateSetButton(const std::string& set) {
        // The name is copied into the handler, because the list it comes from is gone when the
        // button is pressed.
        AddButton(set, Bind(this, [this, set] { EquipSet(set); }),
                  _setsContent.Next([this]() -> Transform& { return AddRow(); }));
    }
    void EquipDefault(Base::Action<> onDone) const {
        NpcsStorage::Get().TryOnDefaultHack(_currentId, std::move(onDone));
    }
    // Goes back to the default clothes first and adds the skins in the callback, so nothing from
    // an earlier try remains among them. Id and skins are captured by value, since the callback
    // may run after this method has returned, when another character may be chosen.
    void Equip(const Skins& skins) const {
        EquipDefault([id = _currentId, skins] { NpcsStorage::Get().TryOnSkinsHack(id, skins, nullptr); });
    }
    void EquipSet(const std::string& set) {
        Equip(SkinsOf(_currentId, [&](const NpcSkinLibItem& skin) { return skin.systemId == set; }));
    }
    void EquipTrash() {
        Equip(SkinsOf(_currentId, [](const NpcSkinLibItem& skin) { return skin.trashSkin; }));
    }
    void ApplyCustomSkins() {
        Skins skins;
        // Spaces are dropped before splitting, so "12, 15" gives 12 and 15. A part that is no
        // number or no known skin becomes null, and a single null rejects the whole list.
        for (const std::string& part : Base::Split(Base::Replace(_customSkinsField->Text(), " ", ""), ',')) {
            const auto id = Base::ParseInt(part);
            skins.push_back(id ? NpcSkinLibrary::Get().GetItem(*id) : nullptr);
        }
        const bool areValid = !skins.empty() && std::ranges::find(skins, nullptr) == skins.end();
        _invalidSkinsText->Owner().SetActive(!areValid);
        // Does not go through Equip(), so the default clothes are not put on first.
        if (areValid) NpcsStorage::Get().TryOnSkinsHack(_currentId, skins, nullptr);
    }
    void ReloadCharacter() { NpcsStorage::Get().UpdateSkins(_currentId); }

    Ref<TextInput> _characterIdField, _customSkinsField;
    Ref<Label> _invalidIdText, _invalidSkinsText;
    ButtonField _setsContent;
    int _currentId = -1; ///< nobody
};

/// Whom the player knows, and what each of them owns: green is worn.
class CharactersSkinsWidget final : public HUDWidget {
    static constexpr Color WHITE{1, 1, 1, 1}, GREY{0.5f, 0.5f, 0.5f, 1}, BLACK{0, 0, 0, 1}, GREEN{0, 1, 0, 1},
        RED{1, 0, 0, 1};

    void Initialize() override {
        SetTitle("Characters");
        for (const Save::NpcStateItem& npc : Player::Get().Npc->GetNpcs()) {
            const NpcLibItem* item = NpcLibrary::Get().GetItem(npc.id);
            if (!item) continue;
            // Taken before the button is added, so it is the place the button will get. The
            // handler keeps this index because the button does not exist yet when the handler is
            // made.
            const std::size_t index = _charsButtons.size();
            _charsButtons.emplace_back(CreateButton(_charsLayout, item->title, WHITE, GREY, Bind(this, [=, this] {
                                                        // All buttons are painted as unselected first, then
                                                        // the pressed one; the other way round its mark
                                                        // would be lost.
                                                        UnselectAllCharButtons();
                                                        Paint(*_charsButtons[index], GREY, BLACK);
                                                        _currentChar = item;
                                                        ShowSkinsForCurrentNpc();
                                                    })));
        }
    }
    Button& CreateButton(ButtonField& layout, const std::string& title, Color background, Color text,
                         Base::Action<> onClick) const {
        Button& button = AddButton(title, std::move(onClick), layout.Next([this]() -> Transform& { return AddRow(); }));
        Paint(button, background, text);
        return button;
    }
    static void Paint(const Button& button, Color background, Color text) {
        Tint(button, background);
        // Relies on the button having a child called "Text" that carries the label.
        button.Owner().FindChild("Text")->Get<Label>().SetColor(text);
    }
    void UnselectAllCharButtons() {
        for (const auto& button : _charsButtons) Paint(*button, WHITE, GREY);
    }
    void ShowSkinsForCurrentNpc() {
        // Removes the skins of the character shown before; otherwise the new ones would be
        // appended to them.
        _skinsLayout.Clear();
        NpcController& people = *Player::Get().Npc;
        for (const int id : NpcController::GetAllSkins(people.GetNpc(_currentChar->id), true)) {
            const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(id);
            const bool isWorn = people.SelectedSkin(_currentChar->id, id);
            // A skin that the library does not know is shown by its id. The buttons get no action,
            // as they only display.
            CreateButton(_skinsLayout, skin ? skin->title : Base::ToText(id), isWorn ? GREEN : RED, BLACK, nullptr);
        }
    }

    ButtonField _charsLayout, _skinsLayout;
    std::vector<Ref<Button>> _charsButtons;
    // Null until a character is pressed; the handler sets it before ShowSkinsForCurrentNpc() reads
    // it.
    const NpcLibItem* _currentChar = nullptr;
};

/// Two people say a phrase each, with any emotion that they have.
class CharDialogAnimationWidget final : public HUDWidget {
    struct Speaker {
        Ref<DropDown> who, emotion; ///< the left or the right one, and how
        const NpcLibItem* npc = nullptr;
    };

    void Initialize() override {
        SetTitle("Talk");
        std::vector<std::string> names;
        for (const NpcLibItem& npc : NpcLibrary::Get().EnumerateItems()) names.push_back(npc.title);
        // The choices below always need a selected entry to look up, which an empty list could not
        // give.
        if (names.empty()) throw Base::Error("the library has nobody who could talk");
        for (std::size_t side = 0; side < 2; ++side) {
            _stage[side] = AddChoice(side == 0 ? "Left" : "Right");
            _stage[side]->SetOptions(names);
            // Puts the first two characters opposite each other; with only one in the library,
            // index 1 is cut to 0 and both sides show the same.
            _stage[side]->SetValue(std::min(static_cast<int>(side), static_cast<int>(names.size()) - 1));
        }
        for (std::size_t i = 0; i < 2; ++i) {
            Speaker& speaker = _speakers[i];
            speaker.who = AddChoice(i == 0 ? "First speaks" : "Then speaks");
            speaker.who->SetOptions({"the left one", "the right one"});
            speaker.who->SetValue(static_cast<int>(i));
            speaker.emotion = AddChoice("with emotion");
            // Reads the choices of the stage, so those have to be filled by the loop above.
            UpdateSpeaker(speaker);
        }
        const Base::Action<int> onChanged = Bind(this, [this](int) {
            // Both speakers are checked on any change, since one person on the stage may be the
            // one who speaks in both.
            for (Speaker& speaker : _speakers) UpdateSpeaker(speaker);
        });
        for (const auto& side : _stage) side->changed.Add(onChanged);
        for (const Speaker& speaker : _speakers) speaker.who->changed.Add(onChanged);
        AddButton("Start", Bind(this, &CharDialogAnimationWidget::OnApply), &AddRow());
    }

    /// Of the first who is called so.
    const NpcLibItem* OnStage(std::size_t side) const {
        // The names in the list come from this same library, so the search finds an entry and its
        // result is used unchecked.
        const std::string& name = _stage[side]->Options()[static_cast<std::size_t>(_stage[side]->Value())];
        const auto all = NpcLibrary::Get().EnumerateItems();
        return &*std::ranges::find(all, name, &NpcLibItem::title);
    }
    void UpdateSpeaker(Speaker& speaker) const {
        const NpcLibItem* npc = OnStage(speaker.who->Value() == 0 ? 0 : 1);
        // Stores the new speaker and compares with the old one in one step. If the person is the
        // same, the method ends here and the chosen emotion is kept.
        if (std::exchange(speaker.npc, npc) == npc) return;
        // Someone without emotions gets one empty entry, so that OnApply() still has an option to
        // read.
        speaker.emotion->SetOptions(npc->emotion.empty() ? std::vector<std::string>{""} : npc->emotion);
        speaker.emotion->SetValue(0);
    }
    void OnApply() {
        const auto dialogue = std::make_shared<DialogLibItem>();
        dialogue->type = DialogLibItem::DIALOGUE_TYPE_COMMON;
        dialogue->members = {{OnStage(0)->id, "leftFirst"}, {OnStage(1)->id, "rightFirst"}};
        // The phrases follow the order of the speakers, not the sides, so the right one may begin,
        // or one person may say both.
        for (const Speaker& speaker : _speakers) {
            const std::string emotion = speaker.emotion->Options()[static_cast<std::size_t>(speaker.emotion->Value())];
            dialogue->phrases.push_back({{speaker.npc->title + " с эмоцией " + emotion}, speaker.npc->id, emotion});
        }
        LocationSceneStateMachine::Get().SwitchToCutsceneState();
        // ShowDialogue gets only a raw pointer; the copy of the shared pointer in this callback is
        // what keeps the dialogue alive after the method returns. The capture must stay, though
        // the body does not use it.
        const auto onDone = [dialogue] { // which lives as long as it is shown
            LocationSceneStateMachine::Get().SwitchToIdleState(ScreenEnterType::NotEnter, false);
        };
        GameDialogueManager::Get().ShowDialogue(dialogue.get(), true, onDone, true);
        CloseAll();
    }

    // Index 0 is the left side and 1 the right, as OnStage() expects.
    std::array<Ref<DropDown>, 2> _stage;
    std::array<Speaker, 2> _speakers;
};

} // namespace

Widgets::Made Widgets::Dressing() { return std::make_unique<DressingWidget>(); }
Widgets::Made Widgets::CharactersSkins() { return std::make_unique<CharactersSkinsWidget>(); }
Widgets::Made Widgets::CharDialogAnimation() { return std::make_unique<CharDialogAnimationWidget>(); }

} // namespace Quillmont::Game
