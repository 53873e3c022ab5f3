/*
 * Walks through the game by sending touches of its own. Update lets time add up, and once the
 * pause is over it makes at most one gesture: it answers a lesson first, stands back while a board
 * takes moves, and otherwise presses what WhatToTouch finds or taps a fixed spot. Each gesture
 * goes through Drag, which reports input events as a finger would cause them. The choice rests on
 * what is on the screen at that moment, not on earlier touches.
 */
#include "game/debug/GameBot.h"
#include "core/logging/Debug.h"
#include "game/events/StickerAlbumWindow.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/player/Player.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/BankLibraries.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/ending/LevelEndWindow.h"
#include "game/ui/hud/MainPanels.h"
#include "platform/device/Screen.h"
#include "platform/driver/Driver.h"
#include "platform/driver/ScreenView.h"
#include "platform/loop/Time.h"
#include "platform/scene/Scene.h"
#include "platform/ui/Control.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float READING_TIME = 0.8f;

bool HasHearts() {
    // No player, or one without lives, counts as having hearts. False therefore means that a
    // player exists, and CanPayHearts, asked only then, can call Player::Get().
    const Player* player = Player::TryGet();
    return !player || !player->Lives || player->Lives->IsInfinite() || player->Lives->HasEnough(1);
}

bool CanPayHearts() {
    const auto* hearts = MarketLibrary::Get().GetItem(MarketLibrary::ID_LIVES);
    return hearts && Player::Get().Price->CheckCanPayPrice(hearts->Price());
}

/// What a lesson points at comes first. On the board the bot that plays levels does what is shown.
const SceneObject* FindShownObject() {
    const auto* lessons = TutorialController::TryGet();
    // Without a controller the list is empty as well. Of several awaited objects only the first is
    // answered.
    const std::vector<SceneObject*> awaited = lessons ? lessons->AwaitedObjects() : std::vector<SceneObject*>();
    if (awaited.empty()) return nullptr;
    Core::Debug::Log("Bot is shown " + awaited.front()->Name());
    return awaited.front();
}

/// Where a finger goes with what it touches: pictures are taken to their place in the album, all else stays.
const SceneObject& PlaceFor(const SceneObject& touched) {
    const auto* album = StickerAlbumWindow::CurrentInstance();
    const auto* held = touched.Find<StickerSlot>();
    // The held slot is passed over, as it would match its own sticker. If no other slot wants that
    // sticker, the touched object is its own goal and the drag becomes a tap.
    if (album && held)
        for (const StickerSlot* place : album->Owner().FindAllInChildren<StickerSlot>())
            if (place != held && place->Sticker() == held->Sticker()) return place->Owner();
    return touched;
}

} // namespace

// The juggler is given this very object, so the destructor has to take it back.
GameBot::GameBot(std::uint64_t seed) : _levels(seed) { Core::Juggler::AddUpdateHandler(*this); }
GameBot::~GameBot() { Core::Juggler::RemoveUpdateHandler(*this); }

/// The first of these that lies open. Without any, somebody talks or something is shown, and a tap goes on. Without
/// hearts the bot buys some if it can; otherwise it looks after the house until there is a new one.
const SceneObject* GameBot::WhatToTouch() {
    const bool hasHearts = HasHearts(), canPlay = hasHearts || CanPayHearts(),
               canPayQuest = QuestPanel::FindPayableQuest() != nullptr;
    const bool isOutOfTurns =
        LevelEndWindow::CurrentInstance.TryGet() != nullptr; // it sells turns, which may cost more
    // The order is the rank. Without hearts but able to pay, the bot wants Buy (unless the end
    // window is there), StartLevel and PlayButton, but not playBtn; if it cannot pay either, it
    // passes over all four.
    const std::pair<const char*, bool> answers[] = {{"playBtn", hasHearts},
                                                    {"DialogueOption", true},
                                                    {"Keep", true},
                                                    {"Take", true},
                                                    {"Accept", true},
                                                    {"Confirm", true},
                                                    {"Ok", true},
                                                    {"Leave", true},
                                                    {"Buy", !hasHearts && canPlay && !isOutOfTurns},
                                                    {"StartLevel", canPlay},
                                                    {"Pay", canPayQuest},
                                                    {"QuestTile", canPayQuest},
                                                    {"PlayButton", canPlay},
                                                    {"SkinPanelItem", true},
                                                    {"Close", true}};
    for (const auto& [name, isWanted] : answers) {
        const SceneObject* button = isWanted ? Driver::FindTouchable(name) : nullptr;
        const auto* control = button ? button->Find<Control>() : nullptr;
        // A button that is found but cannot be used does not end the search; the next name gets
        // its turn. An object without a Control counts as usable.
        if (button && (!control || control->IsInteractable())) return button;
    }
    return nullptr;
}

void GameBot::Update() {
    _waited += Time::Step();
    if (_waited < READING_TIME) return;
    // What exceeds the pause is dropped: with steps of 0.25 the fourth reaches 1.0, the bot acts,
    // and counting starts at 0, not at 0.2.
    _waited = 0;
    if (const SceneObject* shown = FindShownObject())
        return Drag(ScreenView::RectOf(*shown).Center(), ScreenView::RectOf(PlaceFor(*shown)).Center());
    const auto* level = M3::Match3Screen::TryGet();
    if (level && level->IsLoaded() && M3::RoundInteractions::Get().M3RoundInteractionsAllowed()) return;
    const SceneObject* button = WhatToTouch();
    // On a screen of 1000 by 2000 this is the point (500, 420).
    if (!button) return Touch({Screen::Size().x * 0.5f, Screen::Size().y * 0.21f});
    Core::Debug::Log("Bot touches " + button->Name());
    Touch(ScreenView::RectOf(*button).Center());
}

void GameBot::Drag(Vec2 from, Vec2 to) {
    Input::Report({.kind = InputEvent::EKind::Down, .position = from});
    // Touch passes the same point twice, so a tap is just Down and Up.
    if (to != from) Input::Report({.kind = InputEvent::EKind::Move, .position = to});
    Input::Report({.kind = InputEvent::EKind::Up, .position = to});
}

} // namespace Quillmont::Game
