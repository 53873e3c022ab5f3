/*
 * Shows cables of bulbs that light up and, if the level has a goal for them, sends a light from
 * each to the goal panel. Each stand has one bulb view per slot, in the order of the slots, so a
 * slot leads to its bulb by its index. Switching on defers the change of the goal's number, and
 * the light applies it on arrival. The bulbs of a stand end together and once, after a delay set
 * by whichever destroy call comes first.
 */
#include "base/Random.h"
#include "engine/mechs/blockers/BulbMech.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/views/elements/ObjectMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class BulbMechGfx final : public MechGfx<BulbMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Bulb_StandElement"}, shineFx{"Bulb_Shine"};
    M3GfxImagePool flyingLights{"Bulb_FlyLight"};

    void Populate(LevelRound& round) override {
        // Caps each pool: with 12 slots, 5 of them dark, 10 shines and 5 lights are made ready.
        // The type is that of both counts, as std::min wants two arguments of one type.
        constexpr std::ptrdiff_t MOST = 10;
        const BulbMech& mech = *round.FindMech<BulbMech>();
        std::ptrdiff_t count = 0, darkCount = 0;
        for (const BulbStand* stand : mech.Objects()) {
            count += std::ssize(stand->slots);
            darkCount += std::ranges::count(stand->slots, false, &BulbStandSlot::lightIsOn);
        }
        shineFx.Populate(static_cast<int>(std::min(count, MOST)));
        if (mech.MainGoal()) flyingLights.Populate(static_cast<int>(std::min(darkCount, MOST)));
    }
    /// The piece of the cable that leads to both neighbours; none for an end.
    const M3Sprite& GetBack(GridDir toPrevious, GridDir toNext) const {
        // Indexed by a mask with one bit for each side the cable leaves by, so the order of the
        // two directions does not matter. Ids 1 and 3 give bits 1 and 4, index 5 and piece 0; a
        // single neighbour with id 2 gives index 2 and piece 7; no neighbour gives piece 10. Two
        // directions cannot set three or four bits, so the zeros at 7, 11, 13, 14 and 15 are
        // filler.
        constexpr std::array<std::size_t, 16> PIECES = {10, 9, 7, 3, 8, 0, 2, 0, 6, 5, 1, 0, 4, 0, 0, 0};
        const auto side = [](GridDir dir) { return dir.IsMain() ? 1u << (dir.Id() - 1) : 0u; };
        return _backs[PIECES[side(toPrevious) | side(toNext)]];
    }

private:
    std::vector<M3Sprite> _backs = GetSprites("bulb-stand-back-", 0, 10);
};

/// One bulb with its piece of the cable. As long as it is dark it stirs now and then.
class BulbView final : public IIdleEventHandler {
public:
    BulbView(const BulbStandSlot& slot, const M3Sprite& back)
        : _anim(BulbMechGfx::Get().elements.GetInstance(Layers().fig2)) {
        PictureOf(_anim.Display().Child(0)).SetSprite(back);
        _anim.Display().SetLocalPosition(BoardView::GetCellCenter(slot.cell->Pos()));
        _anim.GotoAndStop(slot.lightIsOn ? "off" : "idle"); // it goes out from full light
        if (!slot.lightIsOn) _stirs.ActivateWithProgress();
    }
    Vec3 Place() const { return _anim.Display().LocalPosition(); }

    void ShowTap() {
        _stirs.Deactivate();
        // Idle events wait until the tap has played out, as they would start the same state again.
        _anim.PlayOnce("idle", [this] { _stirs.Activate(); });
    }
    void ShowLight() {
        _stirs.Deactivate();
        _anim.PlayOnce("switch");
        ShowShine("switch");
    }
    void ShowEnd() {
        _stirs.Deactivate();
        // This gives _anim back to the pool while the reference stays, so the bulb must not be
        // used afterwards. The flag in BulbStandView::ShowEndAfter() keeps a second end away.
        _anim.PlayOnceAndRelease("off");
        ShowShine("off");
    }

private:
    void HandleIdleEvent() override { _anim.PlayOnce("idle"); }
    void ShowShine(const char* state) const {
        M3GfxAnimation& shine = BulbMechGfx::Get().shineFx.GetInstance(Layers().fig2);
        shine.Display().SetLocalPosition(Place());
        shine.PlayOnceAndRelease(state);
    }

    M3GfxAnimation& _anim;
    IdleEventGenerator _stirs{*this, 6, 10};
};

/// A cable with bulbs, open or in a ring.
class BulbStandView {
public:
    explicit BulbStandView(const BulbStand& stand) : _stand(stand) {
        const std::size_t count = stand.slots.size();
        const auto dirTo = [&](std::size_t i, std::size_t other, bool isNeighbour) {
            return isNeighbour ? GridDir::FromTo(stand.slots[i].cell->Pos(), stand.slots[other % count].cell->Pos())
                               : GridDir(GridDir::ZERO);
        };
        // The modulo in dirTo() closes a ring: with 4 slots, slot 0 looks back to (0 + 3) % 4 = 3.
        // An open cable passes false at its two ends and gets ZERO there.
        for (std::size_t i = 0; i < count; ++i)
            _bulbs.emplace_back(stand.slots[i],
                                BulbMechGfx::Get().GetBack(dirTo(i, i + count - 1, stand.isClosed || i > 0),
                                                           dirTo(i, i + 1, stand.isClosed || i + 1 < count)));
    }
    BulbView& ViewOf(const BulbStandSlot& slot) {
        // The distance from the first slot is the index, so the slot must be an element of this
        // stand's own vector, not a copy, and slots must not be added, removed or reordered while
        // the view lives.
        return _bulbs[static_cast<std::size_t>(&slot - _stand.slots.data())];
    }
    /// Once: one that a page leaves behind goes without a beginning.
    void ShowEndAfter(float delay) {
        if (std::exchange(_isRemoved, true)) return;
        // The action holds this, so the view must live until the delay is over.
        M3TimeLineScheduler::Get().AddAction(delay, [this] {
            for (BulbView& bulb : _bulbs) bulb.ShowEnd();
            PlayLevelClip("bulb_off");
        });
    }

private:
    const BulbStand& _stand;
    // Each BulbView hands its own address to its idle generator and must not move; emplace_back()
    // on a deque leaves earlier elements in place.
    std::deque<BulbView> _bulbs;
    bool _isRemoved = false;
};

/// Bulbs go on, and a light flies from each to the goal, whose number changes when it arrives.
class BulbMechView final : public ObjectMechView<BulbMech, BulbStandView, IBulbMechListener>,
                           public IGoalAffectMechView,
                           public ITappedMechView {
public:
    using ObjectMechView::ObjectMechView;

    void OnStandBulbSwitchedOn(BulbStandSlot& slot) override {
        constexpr float LIGHT_DELAY = 0.6f;
        BulbView& bulb = ViewOf(*slot.object).ViewOf(slot);
        bulb.ShowLight();
        PlayLevelClip("bulb_on");
        Goal* goal = _mech.MainGoal();
        // Without a goal no update may be deferred, as it is the light that applies it.
        if (!goal) return;
        Goals().AddDeferredGoalUpdate(*goal);
        // The place is copied now, so the light can start 0.6 later without asking the bulb.
        M3TimeLineScheduler::Get().AddAction(LIGHT_DELAY, [goal, place = bulb.Place()] { SendLight(place, *goal); });
    }
    void OnStandDestroy(BulbStand& stand) override {
        constexpr float SHINE_TIME = 1.333f;
        ViewOf(stand).ShowEndAfter(SHINE_TIME);
    }
    // After OnStandDestroy() this does nothing and the delay of 1.333 stands; on its own it ends
    // the stand without a wait.
    void OnStandDestroyed(BulbStand& stand) override { ViewOf(stand).ShowEndAfter(0); }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("bulb.png"); }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const auto* slot = tapCell.Find<BulbStandSlot>();
        if (!slot || slot->lightIsOn) return false;
        ViewOf(*slot->object).ViewOf(*slot).ShowTap();
        PlayLevelClip("bulb_tap");
        return true;
    }

private:
    static void SendLight(Vec3 from, Goal& goal) {
        constexpr float GROW_TIME = 0.5f, MAX_PAUSE = 0.2f, TIME_PER_UNIT = 0.05f, FADE_TIME = 1;
        Base::Random& random = Base::Random::Shared();
        ILevelConditionPanel& panel = ILevelHud::Get().ConditionPanel();
        M3GfxImage& light = BulbMechGfx::Get().flyingLights.GetInstance(panel.ElementsTransform());
        Transform& display = light.Display();
        display.SetPosition(ILevelHud::Get().FromBoard(from));
        display.SetLocalScale({});
        display.SetAsFirst();
        const Vec3 icon = panel.GetGoalItem(goal).GetConditionIconPosition();
        // Keeping the light's own z leaves x and y to set the length of the flight. A distance of
        // 10 takes 10 * 0.05 = 0.5, which the random factor spreads between 0.475 and 0.55.
        const Vec3 target{icon.x, icon.y, display.Position().z};
        const float flyTime = (target - display.Position()).Length() * random.Range(0.95f, 1.1f) * TIME_PER_UNIT;
        // The steps run one after another. The number changes on arrival, before the fade, and the
        // light goes back to its pool after the last tween, so none of them pulls at an instance
        // in use elsewhere. The goal must outlive the sequence.
        M3TweenManager::Get()
            .GetNewSequence()
            .Append(Tweens::Scale(display, 1, GROW_TIME)
                        .SetDebugText("BulbGoalLightFlyingManager::StartGoalLightFlyingProcess"))
            .AppendInterval(random.Range(0.0f, MAX_PAUSE))
            .Append(Tweens::Move(display, target, flyTime)
                        .SetEase(EEase::InCubic)
                        .SetDebugText("BulbGoalLightFlyingManager::StartGoalLightFlyingProcess1"))
            .AppendCallback([&goal] { Goals().ApplyDeferredGoalUpdate(goal); })
            .Append(Tweens::Scale(display, 0, FADE_TIME)
                        .SetDebugText("BulbGoalLightFlyingManager::StartGoalLightFlyingProcess2"))
            .AppendCallback([&light] { light.Release(); });
    }
};

} // namespace

extern const MechViewKind BULB_VIEW = MechViewKindOf<BulbMechView, BulbMechGfx>;

} // namespace Quillmont::Game::M3
