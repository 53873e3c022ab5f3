#include "game/match3/screen/LevelBot.h"
#include "engine/mechs/moves/TurnMech.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/InputMechView.h"
#include "platform/draw/Canvas.h"
#include "platform/loop/Time.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game::M3 {

LevelBot::LevelBot(std::uint64_t seed) : _random(seed) { Core::Juggler::AddUpdateHandler(*this); }
LevelBot::~LevelBot() { Core::Juggler::RemoveUpdateHandler(*this); }

void LevelBot::Update() {
    _waited += Time::Step();
    if (!_planned.empty()) {
        if (_waited < _planned.back().after) return;
        Input::Report(_planned.back().event);
        _planned.pop_back();
        _waited = 0;
        return;
    }
    const Match3Screen* screen = Match3Screen::TryGet();
    const bool canPlay = screen && screen->IsLoaded() && RoundInteractions::Get().M3RoundInteractionsAllowed() &&
                         LevelRoundView::Get().Round().AreAllMechIsStable();
    if (std::exchange(_canPlay, canPlay) != canPlay) _waited = 0;
    if (_waited < (canPlay ? THINKING_TIME : READING_TIME)) return;
    _waited = 0;
    if (canPlay) PlanMove();
    else PlanAnswer();
    std::reverse(_planned.begin(), _planned.end());
}

void LevelBot::PlanAnswer() {
    for (const char* name : {"Ok", "Confirm"})
        if (SceneObject* button = Scenes::FindObject(name)) {
            const Camera* camera = Canvas::RootOf(*button)->GetCamera();
            return PlanTap(camera->WorldToScreen(button->GetTransform().Position()).XY());
        }
}

void LevelBot::PlanMove() {
    const auto turns = LevelRoundView::Get().GetMech<TurnMech>()->FindAvailableTurns();
    if (turns.empty()) return;
    const auto& turn = turns[static_cast<std::size_t>(_random.Range(0, static_cast<int>(turns.size())))];
    const Vec2 point = InputMechView::GetScreenPoint(turn.cell1->Pos());
    if (turn.cell2) return PlanSwipe(point, InputMechView::GetScreenPoint(turn.cell2->Pos()));
    PlanTap(point);
    PlanTap(point);
}

void LevelBot::PlanTap(Vec2 point) {
    Plan(0.12f, InputEvent::EKind::Down, point);
    Plan(0.08f, InputEvent::EKind::Up, point);
}

void LevelBot::PlanSwipe(Vec2 from, Vec2 to) {
    constexpr int STEPS = 5;
    Plan(0, InputEvent::EKind::Down, from);
    for (int i = 1; i <= STEPS; ++i)
        Plan(0.016f, InputEvent::EKind::Move, Lerp(from, to, static_cast<float>(i) / STEPS));
    Plan(0.016f, InputEvent::EKind::Up, to);
}

void LevelBot::Plan(float after, InputEvent::EKind kind, Vec2 point) {
    InputEvent event;
    event.kind = kind;
    event.position = point;
    _planned.push_back({after, event});
}

} // namespace Quillmont::Game::M3
