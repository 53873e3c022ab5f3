/*
 * Feeds touch events into Input as if a player made them. Each Update either sends one planned
 * touch or, with none left, waits and then plans new ones: a move when the board can be played,
 * otherwise a tap on a button. The move comes from the lesson step that is playing, or from a
 * search in a replayed copy of the round.
 */
#include "game/match3/screen/LevelBot.h"
#include "engine/core/Replay.h"
#include "engine/core/ReplayText.h"
#include "engine/mechs/StandardListeners.h"
#include "engine/mechs/flow/TutorialMech.h"
#include "engine/mechs/moves/TurnSearcher.h"
#include "engine/players/Planner.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/InputMechView.h"
#include "platform/draw/Canvas.h"
#include "platform/loop/Time.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game::M3 {

namespace {

/// What the level teaches, if it teaches anything now.
std::optional<Match3::InputAction> FindShownMove() {
    const auto* lesson = LevelRoundView::Get().GetMech<Match3::TutorialMech>();
    const auto* step = lesson ? lesson->PlayingStep() : nullptr;
    if (!step) return {};
    if (step->swapMarkPoses.size() >= 2)
        return Match3::InputAction{
            .id = InputActionId::NEARBY_POS, .pos = step->swapMarkPoses[0], .toPos = step->swapMarkPoses[1]};
    // A swap with two marks has gone before. Double-tap marks win over boost marks, and the last
    // mark is the one tapped.
    const auto& marks = step->dblTapMarkPoses.empty() ? step->boostMarkPoses : step->dblTapMarkPoses;
    if (marks.empty()) return {};
    return Match3::InputAction{.id = InputActionId::BOOST_TILE_TRIGGER, .pos = marks.back()};
}

} // namespace

LevelBot::LevelBot(std::uint64_t seed) : _random(seed) { Core::Juggler::AddUpdateHandler(*this); }
LevelBot::~LevelBot() { Core::Juggler::RemoveUpdateHandler(*this); }

void LevelBot::Update() {
    _waited += Time::Step();
    if (!_planned.empty()) {
        if (_waited < _planned.back().after) return;
        Input::Report(_planned.back().event);
        _planned.pop_back();
        // Delays count from the touch before, so even a long frame sends one touch at most and the
        // order holds.
        _waited = 0;
        return;
    }
    // The order of the checks matters: the round is only asked for once a loaded screen exists.
    const Match3Screen* screen = Match3Screen::TryGet();
    const bool canPlay = screen && screen->IsLoaded() && RoundInteractions::Get().M3RoundInteractionsAllowed() &&
                         LevelRoundView::Get().Round().AreAllMechIsStable();
    // Any change starts the wait anew, so the thinking time counts from when the board came to
    // rest.
    if (std::exchange(_canPlay, canPlay) != canPlay) _waited = 0;
    if (_waited < (canPlay ? THINKING_TIME : READING_TIME)) return;
    _waited = 0;
    if (canPlay) PlanMove();
    else PlanAnswer();
    // Plan appends in the order of time, while Update takes from the back. An empty plan just
    // means another wait.
    std::reverse(_planned.begin(), _planned.end());
}

void LevelBot::PlanAnswer() {
    for (const char* name : {"Ok", "Confirm"})
        if (SceneObject* button = Scenes::FindObject(name)) {
            const Camera* camera = Canvas::RootOf(*button)->GetCamera();
            return PlanTap(camera->WorldToScreen(button->GetTransform().Position()).XY());
        }
}

/// Moves are tried in another round that goes the same way, where nobody sees them.
void LevelBot::PlanMove() {
    // A lesson's move goes before any search.
    if (const auto shown = FindShownMove()) return PlanTurn(*shown);
    const Match3Screen& screen = Match3Screen::Get();
    const auto replay = std::make_shared<Match3::Replay>();
    const std::string past = LevelRoundView::Get().Round().GetEncodedReplay();
    // Whenever the copy cannot be built, nothing is planned and Update tries again after the next
    // wait.
    if (Match3::TryLoadReplayFromString(past, *replay) != Match3::EDecodeErrorType::None) return;
    Match3Core::Level level;
    level.Import(*screen.Importer());
    level.LoadRandomSeed(replay->randomSeed);
    level.replay.LoadForPlayback(replay);
    Match3::LevelRound round;
    if (round.Load(level) != 0) return;
    Match3::StandardListeners listeners;
    listeners.Join(round);
    constexpr int STEP = 10, LONGEST = 60 * 1000;
    while (round.IsReplayPlaybackMode()) listeners.Update(STEP);
    // After the last recorded move the copy may still be in motion, and turns are searched only
    // once it rests. The limit allows 6000 steps of 10, so a round that never settles cannot hang
    // the game.
    for (int time = 0; !listeners.IsBoardOpen() || !round.AreAllMechIsStable(); time += STEP) {
        if (time >= LONGEST) return;
        listeners.Update(STEP);
    }
    std::vector<Match3::TurnSearcher::TurnInfo> turns = Match3::TurnSearcher().Search(round.Api());
    if (turns.empty()) return;
    // A shuffle from the end, drawn from the bot's own generator, so the searcher's order does not
    // reach the planner.
    for (std::size_t i = turns.size(); i > 1; --i) std::swap(turns[i - 1], turns[_random.Next() % i]);
    // Choose answers with an index into the shuffled list, which therefore must not change in
    // between.
    PlanTurn(turns[Match3::Planner(round, _random).Choose(turns)].ToInputAction());
}

void LevelBot::PlanTurn(const Match3::InputAction& action) {
    const Vec2 point = InputMechView::GetScreenPoint(action.pos);
    if (action.id == InputActionId::NEARBY_POS) return PlanSwipe(point, InputMechView::GetScreenPoint(action.toPos));
    // Everything but a swap is a double tap, which takes 0.4 seconds in all.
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
    // Starts at 1 and ends exactly on the target, a fifth of the way each time. Without the cast
    // the division would be one of integers and give 0 until the last step.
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
