/*
 * Lets scissors fly to a line of a ticket tape, cuts the tape there and sends the cut tickets to
 * the goal. TicketMechView expects the events in the order transfer started, transfer finished,
 * cut started, and finds the scissors again by their cutting line. It keeps one TicketTapeView per
 * tape, which holds the ticket animations by place, runs the idle shimmer and plays the cut. A
 * goal flight is announced when the cut starts and begins when the ticket's clip has ended.
 */
#include "engine/mechs/transfer/TicketMech.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class TicketMechGfx final : public ColoredTileGfx<TicketMechGfx> {
public:
    TicketMechGfx() : ColoredTileGfx("Ticket_Scissors", "scissors-") {}
    ByAnimatorM3GfxAnimationPool tickets{"Ticket_Ticket"}, shimmers{"Ticket_TicketIdleFx"};
    M3GfxImagePool goalElements{"Ticket_GoalElement"};

    void Populate(LevelRound& round) override {
        const TicketMech& mech = *round.FindMech<TicketMech>();
        const auto tapeCount = static_cast<int>(mech.Tapes().size());
        elements.Populate(static_cast<int>(mech.Tiles().size()) + 5);
        shimmers.Populate(std::min((3 * tapeCount + 1) / 2, 12));
        goalElements.Populate(std::min(tapeCount, 8));
    }
};

class ScissorsTileView final : public ColoredElementTileView<TicketMechGfx> {
public:
    ScissorsTileView() : ColoredElementTileView({"scissors_tap", "scissors_fly"}) {}

private:
    void PerformLoad() override {
        ColoredElementTileView::PerformLoad();
        BodyOf(*_mainAnim).SetOrder(0); // they may have cut a tape before
    }
};

/// The tickets of a tape. Now and then a shimmer runs along them.
class TicketTapeView final : public IIdleEventHandler {
public:
    TicketTapeView(const TicketTape& tape, GoalMechView& goals, Goal& goal) : _tape(tape), _goals(goals), _goal(goal) {
        // ShowLeaving and FindAnim use a ticket's index as its place in _anims, so the tape has to
        // list its tickets by rising index from 0.
        for (const Ticket& ticket : tape.tickets) {
            M3GfxAnimation& anim = TicketMechGfx::Get().tickets.GetInstance(Layers().fig1);
            anim.Display().SetLocalPosition(PlaceOf(ticket));
            anim.GotoAndStop("tap");
            _anims.push_back(&anim);
        }
        _shimmers.ActivateWithProgress();
    }

    void ShowCut(const Ticket* left, const Ticket* right) {
        _shimmers.Deactivate();
        // Shimmers already scheduled carry the old number and do nothing when their time comes.
        ++_waveId;
        if (M3GfxAnimation* shimmer = std::exchange(_shimmer, nullptr)) shimmer->PlayOnceAndRelease("off");
        // Either ticket may be null. Both flights are announced before the first clip starts.
        for (const Ticket* ticket : {left, right})
            if (ticket) _goals.PrepareToStartMoveSingleElement(_goal);
        _shimmers.Activate();
        if (left) ShowLeaving(*left, "action-left", GridDir::LEFT);
        if (right) ShowLeaving(*right, "action-right", GridDir::RIGHT);
    }
    /// Its neighbours feel it, unless they are cut off.
    void ShowTap(const Ticket& ticket) {
        const auto play = [this](int index, const char* state) {
            if (M3GfxAnimation* anim = FindAnim(index)) anim->PlayOnce(state);
        };
        const auto isWhole = [this](int line) { return _tape.FindLine(line) && !_tape.FindLine(line)->IsCut(); };
        play(ticket.index, "tap");
        if (isWhole(ticket.index - 1)) play(ticket.index - 1, "tap-left");
        if (isWhole(ticket.index)) play(ticket.index + 1, "tap-right");
    }

private:
    static Vec3 PlaceOf(const Ticket& ticket) { return BoardView::GetCellCenter(ticket.cell->Pos()); }
    M3GfxAnimation* FindAnim(int index) const {
        const auto i = static_cast<std::size_t>(index); // below 0 it is far too large
        return i < _anims.size() ? _anims[i] : nullptr;
    }

    void ShowLeaving(const Ticket& ticket, const char* state, GridDir dir) {
        M3GfxAnimation* anim = std::exchange(_anims[static_cast<std::size_t>(ticket.index)], nullptr);
        if (!anim) return;
        // Reads the position before Release and passes on the side, by which
        // GetGfxObjectForGoalElement tilts the flying ticket.
        anim->PlayOnce(state, [this, anim, dir] {
            _goals.StartPreparedMoveSingleElement(anim->Display().Child(0).Position(), _goal, dir.Id());
            anim->Release();
        });
    }

    void HandleIdleEvent() override {
        constexpr float STEP = 0.267f;
        ++_waveId;
        // The shimmers start 0.267 s apart: ticket 0 at once, ticket 3 after about 0.8 s. The
        // steps keep references to the tickets, so the tape must not move them in memory.
        for (const Ticket& ticket : _tape.tickets)
            M3TimeLineScheduler::Get().AddAction(static_cast<float>(ticket.index) * STEP,
                                                 [this, &ticket, id = _waveId] {
                                                     if (id == _waveId && !ticket.isCutting) ShowShimmer(ticket);
                                                 });
    }
    void ShowShimmer(const Ticket& ticket) {
        M3GfxAnimation& shimmer = TicketMechGfx::Get().shimmers.GetInstance(Layers().fig1);
        shimmer.Display().SetLocalPosition(PlaceOf(ticket));
        _shimmer = &shimmer;
        shimmer.PlayOnce("idle", [this, &shimmer] {
            // The next ticket's shimmer may have taken this place by now, and ShowCut still has to
            // find that one.
            if (_shimmer == &shimmer) _shimmer = nullptr;
            shimmer.Release();
        });
    }

    const TicketTape& _tape;
    GoalMechView& _goals;
    Goal& _goal;
    std::vector<M3GfxAnimation*> _anims; ///< by the tickets' places; none for those that are cut off
    M3GfxAnimation* _shimmer = nullptr;
    int _waveId = 0; ///< a shimmer of another wave is stale
    IdleEventGenerator _shimmers{*this, 6, 10};
};

/// Scissors fly to the tapes and cut off tickets, which fly to the goal.
class TicketMechView final : public MechViewOf<TicketMech>,
                             public ITicketMechListener,
                             public IGfxObjectGoalFlyView,
                             public ITappedMechView {
public:
    using MechViewOf::MechViewOf;

    void OnScissorsTransferringStarted(Tile& scissors, CuttingLine& targetLine, int duration) override {
        constexpr float LANDING_TIME = 0.3f, CLIP_TIME = 0.333333f;
        M3GfxAnimation* anim = TakePictureOf(scissors);
        // Without a picture no entry is made, and the later handlers, which look the line up, just
        // skip the scissors.
        if (!anim) return;
        _scissors.emplace(&targetLine, anim);
        // duration is in milliseconds and has to be above 300, as flyTime is also a divisor below.
        // For 1000 the flight takes 0.7 s and leaves 0.3 s at the tape.
        const float flyTime = static_cast<float>(duration) / 1000 - LANDING_TIME;
        Transform& display = anim->Display();
        BoardView::TransferToExplosionLayer(display, Layers().explosion.fig1);
        const Vec3 target = BoardView::GetLocalPosition(targetLine.tape->EdgeOf(targetLine), 0.425f, -0.1f);
        // Only a way down uses EaseFall, and only for y; other movement eases in and out.
        const bool falls = target.y < display.LocalPosition().y;
        Ease falling;
        falling.own = EaseFall;
        M3TweenManager::Get()
            .GetNewSequence()
            .Insert(0, Tweens::MoveLocalX(display, target.x, flyTime)
                           .SetEase(EEase::InOutQuad)
                           .SetDebugText("ScissorsFlyView::LoadAndStart1"))
            .Insert(0, Tweens::MoveLocalY(display, target.y, flyTime)
                           .SetEase(falls ? falling : EEase::InOutQuad)
                           .SetDebugText("ScissorsFlyView::LoadAndStart2"))
            .InsertCallback(flyTime, [anim] {
                // At the tape the scissors go back to the tile layer and are raised above the
                // tickets. The order stays with the pooled picture, which is why ScissorsTileView
                // resets it on loading.
                BoardView::TransferToTileLayer(anim->Display());
                BodyOf(*anim).SetOrder(ORDER_AT_TAPE);
                anim->PlayOnce("cut-prepare");
            });
        // The speed fits the clip to the flight: for 0.7 s it is 0.333 / 0.7, about 0.48 of the
        // normal speed.
        anim->PlayOnce("cut-fly", {}, CLIP_TIME / flyTime);
        PlayLevelClip("scissors_fly");
    }
    void OnScissorsTransferringFinished(CuttingLine& line) override {
        if (const auto scissors = _scissors.find(&line); scissors != _scissors.end())
            scissors->second->PlayLoop("cut-wait");
    }
    void OnTicketTapeCutStart(CuttingLine& line, Ticket* left, Ticket* right) override {
        if (const auto scissors = _scissors.find(&line); scissors != _scissors.end()) {
            scissors->second->PlayOnceAndRelease("cut-action");
            // The animation releases itself after its clip, so the pointer must not stay in the
            // map.
            _scissors.erase(scissors);
        }
        _tapes.at(line.tape).ShowCut(left, right);
        PlayLevelClip("scissors_cut");
    }
    void OnTicketTapeCutFinish(CuttingLine&, Ticket*, Ticket*) override {}

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("ticket.png"); }
    /// It hangs to the side on which it was cut off.
    M3PoolableGo& GetGfxObjectForGoalElement(const GoalElement& element, Transform& parent) override {
        constexpr float TILT = 19.766f;
        M3GfxImage& ticket = TicketMechGfx::Get().goalElements.GetInstance(parent);
        // The int is the direction id given in ShowLeaving. Left tilts by 19.766 degrees, right by
        // the same angle the other way.
        const bool isLeft = std::get<int>(element) == GridDir::LEFT;
        ticket.Display().Child(0).SetLocalAngles({0, 0, isLeft ? TILT : -TILT});
        return ticket;
    }
    /// What lies below may answer as well.
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        if (const auto* ticket = tapCell.Find<Ticket>()) _tapes.at(ticket->tape).ShowTap(*ticket);
        return false;
    }

private:
    static constexpr int ORDER_AT_TAPE = 515; ///< above the tickets

    /// Shoots past the line a little, and comes back to it.
    static float EaseFall(float time, float duration) {
        const float share = time / duration;
        return (1 - share * share) * Ease(EEase::InOutQuad).At(time, duration) +
               share * Ease(EEase::OutBack).At(time, duration);
    }

    void PerformLoad() override { ListenTo(_mech.listener, *this); }
    // The goal view has to exist by now, and a level with tapes needs a main goal, since both are
    // dereferenced here.
    void PerformPostLoad() override {
        GoalMechView& goals = *LevelRoundView::Get().GetMechView<GoalMechView>();
        for (const TicketTape* tape : _mech.Tapes()) _tapes.try_emplace(tape, *tape, goals, *_mech.MainGoal());
    }

    // The views are built in place, and map nodes keep their address, which the callbacks and the
    // _shimmers of a view rely on.
    std::map<const TicketTape*, TicketTapeView> _tapes;
    std::map<const CuttingLine*, M3GfxAnimation*> _scissors; ///< on their way, or waiting, by their lines
};

} // namespace

extern const MechViewKind TICKET_VIEW = MechViewKindOf<TicketMechView, TicketMechGfx, ScissorsTileView>;

} // namespace Quillmont::Game::M3
