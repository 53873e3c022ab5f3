/*
 * Fills a window with a row of story places, shows art and text of the chosen one, and takes the
 * player there. Load builds the row from the ordered chapters and selects the current place. Taps
 * and the go button both end in OnCharacterClick, which selects at the first tap and travels or
 * closes at the second. Pictures arrive through callbacks, and _selections tells whether an answer
 * still belongs to the present choice.
 */
#include "game/ui/navigation/NavigationWindow.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/hud/MenuPanel.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

namespace {

constexpr int NAVIGATION_ART_BUNDLE = 2158;

const Core::BundleLibItem* ArtBundle() { return Core::BundleLibrary::Get().GetItem(NAVIGATION_ART_BUNDLE); }

/// The first one that plays there.
const QuestChapterLibItem* ChapterOf(const LocationLibItem& location) {
    for (const QuestChapterLibItem* chapter : Player::Get().Quests->GetOrderedChapters())
        if (chapter->location == location.id) return chapter;
    // A place without a chapter gives null, and LoadArt then asks for no background.
    return nullptr;
}

void LogClick(const LocationLibItem& location, std::string_view status) {
    GameAnalyticsController::LogEvent(Records::TownClickMeta("npc", status, location.npc));
}

} // namespace

DECLARE_COMPONENT(NavigationWindow, Ui::Window) {
    type.Field("characterTemplate", &NavigationWindow::_characterTemplate)
        .Field("bottomPanel", &NavigationWindow::_bottomPanel)
        .Field("mask", &NavigationWindow::_mask)
        .Field("background", &NavigationWindow::_background)
        .Field("character", &NavigationWindow::_character)
        .Field("description", &NavigationWindow::_description)
        .Field("charactersPanel", &NavigationWindow::_charactersPanel)
        .Field("charactersLayout", &NavigationWindow::_charactersLayout)
        .Field("scrollRect", &NavigationWindow::_scrollRect)
        .Field("charactersPanelTutorialMask", &NavigationWindow::_charactersPanelTutorialMask)
        .Field("goButton", &NavigationWindow::_goButton)
        .Field("verticalBottomPanelHeight", &NavigationWindow::_verticalBottomPanelHeight)
        .Field("verticalCharactersPanelYPosition", &NavigationWindow::_verticalCharactersPanelYPosition)
        .Field("horizontalBottomPanelHeight", &NavigationWindow::_horizontalBottomPanelHeight)
        .Field("horizontalCharactersPanelYPosition", &NavigationWindow::_horizontalCharactersPanelYPosition);
}

void NavigationWindow::OnAwake() {
    Window::OnAwake();
    SetFullScreen(true);
    _goButton->AddClickListener(Bind(this, &NavigationWindow::OnGoClick));
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &NavigationWindow::Arrange));
}

// The row has to stand before the selection, because SelectLocation marks the entries and the
// fallback takes the first of them. If the current place is not in the library and the row is
// empty, nothing is selected.
void NavigationWindow::Load() {
    BecomeCurrent();
    Arrange();
    _selectedLocation = nullptr;
    _character->SetEnabled(false); // until there is a picture
    FillCharacters();
    const LocationLibItem* location = LocationLibrary::Get().GetItem(Player::Get().CurrentLocationId);
    if (!location && !_characters.empty()) location = &_characters.front()->LocationLibItem();
    if (location) SelectLocation(*location);
}

void NavigationWindow::Arrange() {
    constexpr float OVERLAP = 70;
    const bool isUpright = Screen::IsPortrait();
    const float height = isUpright ? _verticalBottomPanelHeight : _horizontalBottomPanelHeight;
    const Vec2 position = _charactersPanel->AnchoredPosition();
    _bottomPanel->SetSizeDelta({_bottomPanel->SizeDelta().x, height});
    // With a panel height of 500 the lower offset of the mask becomes 430, which lets the two
    // overlap by 70 units.
    _mask->SetOffsetMin({_mask->OffsetMin().x, height - OVERLAP});
    _charactersPanel->SetAnchoredPosition(
        {position.x, isUpright ? _verticalCharactersPanelYPosition : _horizontalCharactersPanelYPosition});
}

/// Each place once, in the order in which the story comes there.
void NavigationWindow::FillCharacters() {
    const auto loadIcon = [](const std::string& name, const OnSprite& onDone) {
        LoadBundlePicture(ArtBundle(), name, onDone);
    };
    for (const QuestChapterLibItem* chapter : Player::Get().Quests->GetOrderedChapters()) {
        const LocationLibItem* location = LocationLibrary::Get().GetItem(chapter->location);
        // Entries are compared by the address of their library item, so chapters at the places A,
        // B, A give two entries. A chapter whose place the library does not know gets none.
        const auto isShown = [&](const auto& entry) { return &entry->LocationLibItem() == location; };
        if (!location || std::ranges::any_of(_characters, isShown)) continue;
        auto& entry = _characterTemplate->Instantiate<NavigationCharacter>(&_charactersLayout->GetTransform());
        entry.Load(*location, loadIcon, Bind(this, &NavigationWindow::OnCharacterClick));
        _characters.emplace_back(entry);
    }
}

void NavigationWindow::SelectLocation(const LocationLibItem& target) {
    // The whole row is told, so the former choice loses its mark in the same pass.
    for (const auto& entry : _characters) entry->SetState(entry->LocationLibItem().id == target.id);
    Dummy().title->SetText(target.gameName);
    _description->SetText(target.locationDescription);
    // Only a pointer is kept, and taps compare against it by address, so target has to be the
    // library's own item and not a copy.
    _selectedLocation = &target;
    _goButton->SetText(LocaleLibrary::Text("windows.quest.jumpInBtn"));
    _goButton->Owner().SetActive(target.id != Player::Get().CurrentLocationId);
    LoadArt(target);
}

void NavigationWindow::LoadArt(const LocationLibItem& target) {
    // Raised before either request goes out, so both pictures carry the new number and answers to
    // an earlier choice no longer match.
    ++_selections;
    const QuestChapterLibItem* chapter = ChapterOf(target);
    const NpcLibItem* npc = target.Npc();
    if (chapter)
        LoadImage(chapter->AssetBundle(), "chapter_quest_bg", *_background,
                  Base::Format("В артдесе нет бека для главы {0}", chapter->id));
    if (npc)
        LoadImage(npc->BaseAssetBundle(),
                  target.IsComplete() ? "navigation_character_complete" : "navigation_character", *_character,
                  Base::Format("В артдесе нет рендера персонажа {0}", npc->id));
}

void NavigationWindow::LoadImage(const Core::BundleLibItem* bundle, const std::string& name, Image& image,
                                 const std::string& error) {
    // The number is copied at the time of asking. If a picture is asked for at 3 and another
    // choice has made it 4 by the time it arrives, it is dropped, so a slow load cannot cover a
    // newer one.
    const auto show = [this, &image, error, selection = _selections](std::shared_ptr<const Sprite> picture) {
        if (selection != _selections) return;
        if (!picture) Core::Debug::LogError(error);
        // A missing picture switches the image off instead of leaving the former art under the new
        // name. The test stands before the move, which empties the pointer.
        image.SetEnabled(picture != nullptr);
        image.SetSprite(std::move(picture));
    };
    LoadBundlePicture(bundle, name, Bind(this, show));
}

void NavigationWindow::OnCharacterClick(NavigationCharacter& entry) {
    const LocationLibItem& location = entry.LocationLibItem();
    const bool isSelected = &location == _selectedLocation;
    // The go button comes this way without passing the entry's own check, so the place is tested
    // here.
    if (!location.IsActiveInNavigation()) return LogClick(location, "locked");
    LogClick(location, isSelected ? "active" : "available");
    if (!isSelected) return SelectLocation(location);
    if (location.id == Player::Get().CurrentLocationId) return Close();
    GoTo(location);
}

void NavigationWindow::OnGoClick(BaseButton&) {
    // The button acts as a tap on the entry that is already chosen, so it does not select again.
    // With no such entry nothing happens.
    const auto isSelected = [this](const auto& entry) { return &entry->LocationLibItem() == _selectedLocation; };
    const auto entry = std::ranges::find_if(_characters, isSelected);
    if (entry != _characters.end()) OnCharacterClick(**entry);
}

void NavigationWindow::GoTo(const LocationLibItem& location) {
    GameUIController& ui = GameUIController::Get();
    ui.SetLockShowSelectionPanel(true);
    IHudGame::Get().GoToPlace(location);
    if (auto* menu = ui.Find<MenuPanel>()) menu->SetSelectedSceneType(MainScreenType::Location);
}

/// Into the middle, as far as the row reaches.
void NavigationWindow::ScrollToCharacter(const LocationLibItem& location) {
    const auto entry =
        std::ranges::find_if(_characters, [&](const auto& e) { return e && &e->LocationLibItem() == &location; });
    // The part of the row that does not fit. A row of 1000 in a viewport of 600 gives 400, so the
    // shift stays between -200 and 200: an entry at x 350 would need -350 and gets -200, one at
    // -100 gets 100. A negative value means that the whole row fits, and it stays put.
    const float hidden = _charactersLayout->Size().x - _scrollRect->Viewport().Size().x;
    if (entry == _characters.end() || hidden < 0) return;
    const float x = (*entry)->GetTransform().LocalPosition().x;
    _charactersLayout->SetAnchoredPosition(
        {std::clamp(-x, -hidden / 2, hidden / 2), _charactersLayout->AnchoredPosition().y});
}

// --- Coming and going

void NavigationWindow::AnimateShow(Action<> onDone) {
    // Has to come before the scrolling, which reads the width of the row and the positions of
    // entries that were made only in Load.
    Loop::RunLayout(); // they stand in their row
    if (_selectedLocation) ScrollToCharacter(*_selectedLocation);
    Window::AnimateShow(std::move(onDone));
}

void NavigationWindow::ClearOnDestroy(bool restart) {
    // Pictures still on their way now carry an old number and are dropped when they arrive.
    ++_selections;
    for (const auto& entry : _characters)
        if (entry) entry->Owner().Destroy();
    _characters.clear();
    Window::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
