#include "game/debug/GameBot.h"
#include "core/logging/Debug.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/player/Player.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/quests/QuestController.h"
#include "game/ui/ending/LevelEndWindow.h"
#include "platform/device/Screen.h"
#include "platform/driver/Driver.h"
#include "platform/driver/ScreenView.h"
#include "platform/loop/Time.h"
#include "platform/scene/Scene.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float READING_TIME = 0.8f;
constexpr const char* QUESTS = "QuestTile";

bool CanPayQuest() {
    const Player* player = Player::TryGet();
    if (!player || !player->Quests || !player->Price) return false;
    return std::ranges::any_of(player->Quests->CurrentQuests(), [player](const auto& open) {
        const QuestLibItem* quest = QuestLibrary::Get().GetItem(open.id);
        return quest && player->Quests->NeedPayForQuest(*quest) && player->Price->CheckCanPayPrice(quest->Price());
    });
}

bool HasHearts() {
    const Player* player = Player::TryGet();
    return !player || !player->Lives || player->Lives->IsInfinite() || player->Lives->HasEnough(1);
}

bool CanPayHearts() {
    const auto* hearts = MarketLibrary::Get().GetItem(MarketLibrary::ID_LIVES);
    return hearts && Player::Get().Price->CheckCanPayPrice(hearts->Price());
}

} // namespace

GameBot::GameBot(std::uint64_t seed) : _levels(seed) { Core::Juggler::AddUpdateHandler(*this); }
GameBot::~GameBot() { Core::Juggler::RemoveUpdateHandler(*this); }

/// The first of these that lies open. Without any, somebody talks or something is shown, and a tap goes on.
const char* GameBot::WhatToTouch() {
    const bool canPay = CanPayQuest();
    if (!HasHearts()) return WhatToTouchWithoutHearts(canPay);
    constexpr const char* ANSWERS[] = {"playBtn", "Keep", "Take", "StartLevel", "Accept", "Confirm", "Ok", "Leave"};
    for (const char* name : ANSWERS)
        if (Driver::CanBeTouched(name)) return name;
    if (canPay && Driver::CanBeTouched("Pay")) return "Pay";
    if (Driver::CanBeTouched("PlayButton")) return canPay && Driver::CanBeTouched(QUESTS) ? QUESTS : "PlayButton";
    for (const char* name : {"SkinPanelItem", "Close"})
        if (Driver::CanBeTouched(name)) return name;
    return nullptr;
}

/// Buys hearts if that is possible. Otherwise goes home, and looks after the house until there is a new one.
const char* GameBot::WhatToTouchWithoutHearts(bool canPayQuest) {
    const bool canPayHearts = CanPayHearts();
    for (const char* name : {"Keep", "Take", "Accept", "Confirm", "Ok", "Leave"})
        if (Driver::CanBeTouched(name)) return name;
    // The window at the end of a level sells turns, which may cost more.
    if (canPayHearts && !LevelEndWindow::CurrentInstance)
        for (const char* name : {"Buy", "StartLevel"})
            if (Driver::CanBeTouched(name)) return name;
    if (canPayQuest && Driver::CanBeTouched("Pay")) return "Pay";
    if (Driver::CanBeTouched("PlayButton")) {
        if (canPayQuest && Driver::CanBeTouched(QUESTS)) return QUESTS;
        return canPayHearts ? "PlayButton" : nullptr;
    }
    for (const char* name : {"SkinPanelItem", "Close"})
        if (Driver::CanBeTouched(name)) return name;
    return nullptr;
}

void GameBot::Update() {
    _waited += Time::Step();
    if (_waited < READING_TIME) return;
    _waited = 0;
    const auto* level = M3::Match3Screen::TryGet();
    if (level && level->IsLoaded() && M3::RoundInteractions::Get().M3RoundInteractionsAllowed()) return;
    const char* name = WhatToTouch();
    if (!name) return Touch({Screen::Size().x * 0.5f, Screen::Size().y * 0.21f});
    Core::Debug::Log(std::string("Bot touches ") + name);
    Touch(ScreenView::RectOf(*Scenes::FindObject(name)).Center());
}

void GameBot::Touch(Vec2 point) {
    Input::Report({.kind = InputEvent::EKind::Down, .position = point});
    Input::Report({.kind = InputEvent::EKind::Up, .position = point});
}

} // namespace Quillmont::Game
