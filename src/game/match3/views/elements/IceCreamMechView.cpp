/*
 * Shows ice cream stands, whose cups lose their scoops one by one until the stand itself goes. A
 * stand's view fills its cups when it is made and then keeps cups and scoops by socket index. A
 * hit takes the scoop out of that record and hands it to an animation, which either ends in a
 * flight to the goal or melts the scoop, and then gives it back to the pool. Taps and a repeating
 * timer make single scoops jump in between.
 */
#include "base/Random.h"
#include "engine/mechs/blockers/IceCreamMech.h"
#include "game/match3/views/elements/ObjectMechView.h"
#include "platform/draw/SortingGroup.h"
#include <numeric>

namespace Quillmont::Game::M3 {
namespace {

class IceCreamMechGfx final : public MechGfx<IceCreamMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool stands{"IceCream_Stand"}, cups{"IceCream_Cup"}, scoops{"IceCream_Ice"},
        meltingScoops{"IceCream_MeltingIce"};
    ByActivationM3GfxAnimationPool meltingFx{"IceCream_MeltingFx", 1};
    M3ColorSprites cupSprites = GetColorSprites("ice-cream-cup-"),
                   cupFrontSprites = GetColorSprites("ice-cream-cup-front-"),
                   scoopSprites = GetColorSprites("ice-cream-ice-");

    M3GfxAnimation& GetCup(int colorId, Transform& parent) {
        M3GfxAnimation& cup = cups.GetInstance(parent);
        const Transform& body = cup.Display().Child(0);
        PictureOf(body.Child(0)).SetSprite(cupSprites[colorId]);
        PictureOf(body.Child(1)).SetSprite(cupFrontSprites[colorId]);
        return cup;
    }
    M3GfxAnimation& GetScoop(ByAnimatorM3GfxAnimationPool& pool, int colorId, Transform& parent) {
        M3GfxAnimation& scoop = pool.GetInstance(parent);
        SpriteRenderer& picture = PictureOf(scoop.Display().Child(0));
        picture.SetSprite(scoopSprites[colorId]);
        // A scoop from the pool may have been melted before, and Melt switches its picture off.
        picture.SetEnabled(true);
        return scoop;
    }
    void Populate(LevelRound&) override {
        meltingScoops.Populate(10);
        meltingFx.Populate(10);
    }
};

/// Where the cups of a stand are, by how many there are.
const std::vector<Vec3>& CupPlaces(std::size_t count) {
    // The index is the number of cups, so the first entry is empty and the last one is for six.
    // Within an entry the places go from top to bottom, which FillCup needs for the drawing order.
    static const std::array<std::vector<Vec3>, 7> PLACES = {
        {{},
         {{-0.42f, 0.44f}},
         {{-0.42f, 0.44f}, {0.42f, 0.44f}},
         {{-0.42f, 0.44f}, {0.42f, 0.44f}, {-0.42f, -0.34f}},
         {{-0.42f, 0.44f}, {0.42f, 0.44f}, {-0.42f, -0.34f}, {0.42f, -0.34f}},
         {{-0.37f, 0.5f}, {0.37f, 0.5f}, {-0.59f, -0.14f}, {0.59f, -0.14f}, {0, -0.54f}},
         {{-0.4f, 0.55f}, {0.4f, 0.55f}, {0, 0.06f}, {-0.65f, -0.12f}, {0.65f, -0.12f}, {0, -0.54f}}}};
    if (count >= PLACES.size()) throw Base::Error(Base::Format("too many cups on an ice cream stand: {0}", count));
    return PLACES[count];
}

/// A cup for each socket. Its scoop is thrown out when it is hit: to the goal, or it melts.
class IceCreamStandView {
public:
    explicit IceCreamStandView(const IceCreamStand& stand)
        : _stand(stand), _anim(IceCreamMechGfx::Get().stands.GetInstance(Layers().fig2)) {
        _anim.Display().SetLocalPosition(BoardView::GetLocalPosition(stand.rect.CenterPoint()));
        _anim.GotoAndStop("stay");
        const std::size_t count = stand.sockets.size();
        _cups.resize(count);
        // Place indices by socket. With three cups a shuffle to 2, 0, 1 puts socket 0 at the lower
        // left, socket 1 at the upper left and socket 2 at the upper right.
        std::vector<std::size_t> places(count); // other ones each time
        std::iota(places.begin(), places.end(), 0);
        Base::Random::Shared().Shuffle(places);
        for (std::size_t i = 0; i < count; ++i) FillCup(i, places[i]);
    }

    void ShowRandomJump() {
        int chosen = _stand.FilledSocketCount();
        // The number of filled sockets to pass over before the one that jumps.
        if (chosen > 0) chosen = Base::Random::Shared().Range(0, chosen);
        for (std::size_t i = 0; i < _cups.size(); ++i) {
            // Empty sockets are skipped without counting. With filled, empty, filled and a chosen
            // of 1, the first socket lowers it to 0, the second is passed over, and the third
            // jumps. A socket that counts as filled must still have its scoop, since that is used
            // unchecked.
            if (!_stand.sockets[i].isFilled || chosen-- > 0) continue;
            _cups[i].anim->PlayOnce("jump");
            _cups[i].scoop->PlayOnce("jump");
            return;
        }
    }
    void ThrowOut(const IceCreamStand::Socket& socket, Goal* goal) {
        // The index comes from the address, so the socket has to be the element in the stand's own
        // list and not a copy of it.
        Cup& cup = _cups[static_cast<std::size_t>(&socket - _stand.sockets.data())];
        // From here on the cup no longer knows the scoop, and the end of its clip releases it. A
        // socket can be thrown out only once.
        M3GfxAnimation& scoop = *std::exchange(cup.scoop, nullptr);
        if (goal) SendToGoal(cup, scoop, *goal, socket.colorId);
        else Melt(cup, scoop, socket.colorId);
    }
    void ShowEnd() {
        constexpr float DELAY = 0.5f;
        // The view is captured, so it has to live until the delay is over. The cups and the stand
        // go back to their pools at the end of their clips and must not be used after that.
        M3TimeLineScheduler::Get().AddAction(DELAY, [this] {
            for (const Cup& cup : _cups) cup.anim->PlayOnceAndRelease("stand-off");
            _anim.PlayOnceAndRelease("off");
        });
    }

private:
    struct Cup {
        M3GfxAnimation* anim;
        M3GfxAnimation* scoop; ///< while it is there
    };

    void FillCup(std::size_t socket, std::size_t place) {
        IceCreamMechGfx& gfx = IceCreamMechGfx::Get();
        const int colorId = _stand.sockets[socket].colorId;
        M3GfxAnimation& cup = gfx.GetCup(colorId, _anim.Display().Child(0));
        cup.Display().SetLocalPosition(CupPlaces(_cups.size())[place]);
        // Lower places come later in the list and get a higher order, so a lower cup is drawn in
        // front of the ones above it.
        cup.Display().Owner().Get<SortingGroup>().SetOrder(static_cast<int>(place) + 1);
        M3GfxAnimation& scoop = gfx.GetScoop(gfx.scoops, colorId, cup.Display().Child(0));
        for (M3GfxAnimation* anim : {&cup, &scoop}) anim->GotoAndStop("stay");
        _cups[socket] = {&cup, &scoop};
    }
    /// Above everything, as soon as it is out of its cup.
    static void LetLeave(M3GfxAnimation& scoop, float delay) {
        M3TimeLineScheduler::Get().AddAction(
            delay, [&scoop] { BoardView::TransferToExplosionLayer(scoop.Display(), Layers().explosion.fig2); });
    }
    static void SendToGoal(Cup& cup, M3GfxAnimation& scoop, Goal& goal, int colorId) {
        constexpr float LEAVE_TIME = 0.184f;
        // The goal hears of the element at once, although the flight starts only when "out-fly"
        // has ended.
        Goals().PrepareToStartMoveSingleElement(goal);
        cup.anim->PlayOnce("throw-fly");
        LetLeave(scoop, LEAVE_TIME);
        scoop.PlayOnce("out-fly", [&scoop, &goal, colorId] {
            // The flight starts from where the clip has carried the scoop, so the position is read
            // before the release.
            Goals().StartPreparedMoveSingleElement(scoop.Display().Child(0).Position(), goal, colorId);
            scoop.Release();
        });
    }
    static void Melt(Cup& cup, M3GfxAnimation& scoop, int colorId) {
        constexpr float LEAVE_TIME = 0.134f, DROPS_DELAY = 0.55f;
        IceCreamMechGfx& gfx = IceCreamMechGfx::Get();
        cup.anim->PlayOnce("throw-kill");
        LetLeave(scoop, LEAVE_TIME);
        Transform& body = scoop.Display().Child(0);
        // The melting picture hangs on the body of the thrown scoop and so follows its movement.
        // It has the same colour and takes the place of the scoop's own picture, which is switched
        // off below.
        M3GfxAnimation& melting = gfx.GetScoop(gfx.meltingScoops, colorId, body);
        melting.PlayOnce("off");
        PictureOf(body).SetEnabled(false);
        // The position is read when the drops appear, 0.55 s after the hit, so they come from
        // where the scoop is by then.
        M3TimeLineScheduler::Get().AddAction(DROPS_DELAY, [&body] {
            ShowBurst(IceCreamMechGfx::Get().meltingFx.GetInstance(Layers().explosion.fx), body.Position());
        });
        scoop.PlayOnce("out-kill", [&scoop, &melting] {
            // The melting picture is a child of the scoop, so it leaves first; otherwise it would
            // still hang on the scoop when that goes back to the pool.
            melting.Release();
            scoop.Release();
        });
    }

    const IceCreamStand& _stand;
    M3GfxAnimation& _anim;
    std::vector<Cup> _cups; ///< by their sockets
};

// Passes hits and taps on to the view of the stand concerned, and keeps the idle timer running.
class IceCreamMechView final : public ObjectMechView<IceCreamMech, IceCreamStandView, IIceCreamMechListener>,
                               public ITransformedSpriteGoalFlyView,
                               public ITappedMechView {
public:
    using ObjectMechView::ObjectMechView;

    void OnIceCreamStandDamaged(IceCreamStand& stand, IceCreamStand::Socket& socket) override {
        // Without a main goal this passes null, and the scoop melts.
        ViewOf(stand).ThrowOut(socket, _mech.MainGoal());
        PlayLevelClip("iceCream_hit");
        // Asked after the throw, so the stand goes with its last scoop. The engine has to empty
        // the socket before it reports the damage.
        if (!stand.HasFilledSlots()) ViewOf(stand).ShowEnd();
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("iceCream.png"); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        // The element holds the colour id that SendToGoal passed on.
        return IceCreamMechGfx::Get().scoopSprites[std::get<int>(element)];
    }
    int GetSpriteRotationForGoalElement(const GoalElement&) override { return -145; }
    Vec2 GetSpritePivotForGoalElement(const GoalElement&) override { return {0.5f, 0.5f}; }

    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const IceCreamStand* stand = _mech.FindObject(tapCell);
        if (!stand || !stand->HasFilledSlots()) return false;
        ViewOf(*stand).ShowRandomJump();
        PlayLevelClip("iceCream_tap");
        return true;
    }

private:
    void PerformLoad() override {
        ObjectMechView::PerformLoad();
        ScheduleIdleEvent();
    }
    /// A cup somewhere jumps, as long as any are left.
    void ScheduleIdleEvent() {
        constexpr float IDLE_EVENT_PERIOD = 2.5f;
        M3TimeLineScheduler::Get().AddAction(IDLE_EVENT_PERIOD, [this] {
            // The stand is drawn first and the scoop afterwards, so chances are equal among stands
            // and not among scoops. With one scoop on one stand and four on another, the single
            // one jumps in half of the cases.
            std::vector<const IceCreamStand*> filled;
            std::ranges::copy_if(_mech.Objects(), std::back_inserter(filled),
                                 [](const IceCreamStand* stand) { return stand->HasFilledSlots(); });
            // Returning without a new action ends the chain for good once no scoop is left.
            if (filled.empty()) return;
            const int chosen = Base::Random::Shared().Range(0, static_cast<int>(filled.size()));
            ViewOf(*filled[static_cast<std::size_t>(chosen)]).ShowRandomJump();
            ScheduleIdleEvent();
        });
    }
};

} // namespace

extern const MechViewKind ICE_CREAM_VIEW = MechViewKindOf<IceCreamMechView, IceCreamMechGfx>;

} // namespace Quillmont::Game::M3
