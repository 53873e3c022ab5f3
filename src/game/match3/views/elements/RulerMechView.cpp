/*
 * Draws each ruler as a head, a stretched tape and a reel, and rolls it up when the mechanic
 * reduces it. RulerMechView inherits the event handling: the start and stop of reducing and the
 * removal go to the RulerView of that ruler, which gets a new length every frame between start and
 * stop. Pictures come from the pools of RulerMechGfx. ShowRemoval hands the ruler's image back to
 * its pool, so it has to be the last thing asked of a view.
 */
#include "engine/mechs/blockers/RulerMech.h"
#include "game/match3/views/elements/RollingMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class RulerMechGfx final : public MechGfx<RulerMechGfx> {
public:
    M3GfxImagePool rulers{"Ruler_Ruler"};
    ByAnimatorM3GfxAnimationPool transAnims{"Ruler_TransAnim"};
    ByActivationM3GfxAnimationPool snapFx{"Ruler_SnapFx", 1};
    M3Sprite goal = GetSprite("ruler.png");

    struct Skin {
        explicit Skin(const std::string& name)
            : head(GetSprite("ruler-head-" + name)),
              part(GetSprite("ruler-part-" + name)),
              reel(GetSprite("ruler-reel-" + name)) {}
        M3Sprite head, part, reel;
    };
    /// Files have rulers of other variations, too.
    const Skin& SkinOf(const Ruler& ruler) const { return ruler.variation < 2 ? _yellow : _orange; }

    void Populate(LevelRound& round) override {
        constexpr std::size_t MOST = 3;
        const auto count = static_cast<int>(std::min(round.FindMech<RulerMech>()->Objects().size(), MOST));
        transAnims.Populate(count);
        snapFx.Populate(count);
    }

private:
    Skin _yellow{"yellow"}, _orange{"orange"};
};

/// A tape that is fixed at its head, with a reel at its other end.
class RulerView final : public RollingView<Ruler> {
public:
    explicit RulerView(const Ruler& ruler)
        : RollingView(ruler),
          _skin(RulerMechGfx::Get().SkinOf(ruler)),
          _image(RulerMechGfx::Get().rulers.GetInstance(Layers().fig2)),
          _tape(PictureOf(Part(TAPE))),
          _reel(Part(REEL).Owner()) {
        Transform& display = _image.Display();
        display.SetLocalPosition(BoardView::GetLocalPosition(ruler.HeadEdge()));
        const bool isMirrored = IsMirrored();
        // headDir points from the head along the tape. At angle 0 the tape runs towards negative
        // y, as ShowLength lays it, so the last case is a tape that goes down.
        const float angle = ruler.headDir == GridDir::LEFT    ? -90.0f
                            : ruler.headDir == GridDir::UP    ? 180.0f
                            : ruler.headDir == GridDir::RIGHT ? 90.0f
                                                              : 0.0f;
        display.SetLocalAngles({0, 0, angle});
        display.SetLocalScale({isMirrored ? -1.0f : 1.0f, 1, 1});
        // A pooled image may have served a ruler of the other skin, so all three sprites are set
        // anew.
        PictureOf(Part(HEAD)).SetSprite(_skin.head);
        _tape.SetSprite(_skin.part);
        PictureOf(Part(REEL).Child(0).Child(0)).SetSprite(_skin.reel);
        Part(HEAD).SetLocalPosition({0, GetHeadPlace(), 0});
        ShowLength(static_cast<float>(ruler.Length()));
    }

    void ShowStart() override {
        RollingView::ShowStart();
        PlayLevelClip("ruler_roll");
    }
    void ShowStop() override {
        RollingView::ShowStop();
        _reel.PlayOnce("stop");
    }
    /// The reel jumps on over two cells and turns into what flies to the goal.
    void ShowRemoval(Goal* goal) {
        constexpr float RECOIL_DIST = 2, RECOIL_TIME = 0.5f, RECOIL_ANGLE = -163, FADE_TIME = 0.25f;
        // Without this the frame updates would go on setting the length of an image that is
        // released below.
        StandStill();
        ShowLength(RollUp::RULER.minLength);
        const Transform& display = _image.Display();
        RulerMechGfx& gfx = RulerMechGfx::Get();
        ShowBurst(gfx.snapFx.GetInstance(Layers().explosion.fx), display.LocalPosition(), 0, display.LocalAngles().z);
        M3GfxAnimation& trans = gfx.transAnims.GetInstance(Layers().explosion.fig2);
        Transform& place = trans.Display();
        place.SetLocalPosition(display.LocalPosition());
        place.SetLocalAngles(display.LocalAngles());
        place.SetLocalScale(display.LocalScale());
        PictureOf(place.Child(1).Child(1).Child(0)).SetSprite(_skin.reel);
        SpriteRenderer& whole = PictureOf(place.Child(1).Child(0).Child(0));
        // The fade below leaves this pooled sprite at alpha 0, so each use starts by making it
        // opaque.
        whole.SetColor({1, 1, 1, 1});
        trans.PlayOnce(IsMirrored() ? "transformMirror" : "transform");

        const Vec3 way = BoardView::GetVectorFromDir(_object.headDir) * (RECOIL_DIST * BoardView::CELL_SIZE);
        Sequence sequence = M3TweenManager::Get().GetNewSequence();
        sequence.Insert(0, Tweens::RotateLocal(place, {0, 0, RECOIL_ANGLE}, RECOIL_TIME))
            .Insert(0, Tweens::MoveLocal(place, place.LocalPosition() + way, RECOIL_TIME));
        // With a goal, the flight is announced now and started in the callback at the end. Without
        // one, the sprite fades from 0.5 - 0.25 = 0.25 s on and is gone just as the jump ends.
        if (goal) Goals().PrepareToStartMoveSingleElement(*goal);
        else sequence.Insert(RECOIL_TIME - FADE_TIME, Tweens::Fade(whole, 0, FADE_TIME));
        // Captures the pooled objects and not the view, whose own image is released before this
        // runs. The position has to be read before Release.
        sequence.AppendCallback([&trans, &whole, goal] {
            if (goal) Goals().StartPreparedMoveSingleElement(whole.GetTransform().Position(), *goal);
            trans.Release();
        });
        _reel.Stop();
        _image.Release();
        PlayLevelClip("ruler_snap");
    }

private:
    enum EPart { HEAD, TAPE, REEL };
    Transform& Part(EPart part) const { return _image.Display().Child(part); }
    bool IsMirrored() const { return _object.headDir == GridDir::UP || _object.headDir == GridDir::RIGHT; }

    /// The hook may stand out over the border of the board, but not into another cell.
    float GetHeadPlace() const {
        constexpr float OVER_BORDER = -0.09f, IN_CELL = -0.29f;
        const LevelRoundView& round = LevelRoundView::Get();
        // The cell on the far side of the head, into which the hook would reach. No cell, or a
        // disabled one, counts as the border.
        const BoardCell* behind = round.GetBoardCell(_object.headPos + _object.headDir.BackDir().Vector());
        return !behind || !behind->IsEnabled() ? OVER_BORDER : IN_CELL;
    }
    void ShowLength(float length) override {
        // The origin is the edge at the head. For a length of 3 cells the tape is 2 cells high and
        // the reel lies 2.5 cells from the edge, in the middle of the third cell. For a length of
        // 1 the tape has no height.
        const float height = (length - 1) * BoardView::CELL_SIZE;
        _tape.SetSize({_tape.Size().x, height});
        Part(REEL).SetLocalPosition({0, -BoardView::CELL_SIZE / 2 - height, 0});
    }

    const RulerMechGfx::Skin& _skin;
    // Has to stay declared before _tape and _reel: members are initialised in this order, and
    // Part() reads _image.
    M3GfxImage& _image;
    SpriteRenderer& _tape;
    M3GfxSubAnimator _reel;
};

class RulerMechView final : public RollingMechView<RulerMech, RulerView, Ruler>, public ISpriteGoalFlyView {
public:
    using RollingMechView::RollingMechView;
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return RulerMechGfx::Get().goal; }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return RulerMechGfx::Get().goal; }
};

} // namespace

extern const MechViewKind RULER_VIEW = MechViewKindOf<RulerMechView, RulerMechGfx>;

} // namespace Quillmont::Game::M3
