/*
 * Draws towels that roll up along a row or column, and sends them to their goal when they are
 * removed. The gfx class hands out pooled pictures dressed for a towel's colour and direction; a
 * view takes one when it is built and gives it back when its removal has played. Rolling is framed
 * by ShowStart and ShowStop, which borrow and return a particle effect, while ShowLength draws the
 * cloth in. Pooled objects may still carry the colour and turn of the towel before, so each getter
 * sets these anew.
 */
#include "engine/mechs/blockers/TowelMech.h"
#include "game/match3/views/elements/RollingMechView.h"
#include "platform/particles/ParticleSystem.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game::M3 {
namespace {

using ColorKeys = std::vector<Gradient::ColorKey>;

/// What flies off a towel while it rolls up, over its life.
const M3ColorItemSet<ColorKeys>& FluffColors(bool isFlipped) {
    // One list of keys for each colour, in the order of the colour ids. A key is a point in the
    // particle's life from 0 to 1 and the colour it has there; lists may differ in length, as the
    // last one does with five keys.
    static const std::array<ColorKeys, M3Diff::COLOR_COUNT> TO_THE_RIGHT = {{{{0, {0.906f, 0.122f, 0.106f}},
                                                                              {0.315f, {1, 0.514f, 0.553f}},
                                                                              {0.6f, {0.906f, 0.145f, 0.141f}},
                                                                              {0.868f, {0.737f, 0.086f, 0.122f}}},
                                                                             {{0.088f, {1, 0.541f, 0.239f}},
                                                                              {0.359f, {1, 0.82f, 0.333f}},
                                                                              {0.75f, {1, 0.475f, 0.071f}},
                                                                              {0.85f, {0.925f, 0.302f, 0.075f}}},
                                                                             {{0.076f, {0.925f, 0.702f, 0}},
                                                                              {0.309f, {1, 0.984f, 0.427f}},
                                                                              {0.65f, {1, 0.733f, 0}},
                                                                              {0.85f, {0.831f, 0.392f, 0}}},
                                                                             {{0.076f, {0.055f, 0.973f, 0}},
                                                                              {0.262f, {0.714f, 0.933f, 0.314f}},
                                                                              {0.471f, {0.267f, 0.82f, 0}},
                                                                              {0.932f, {0.012f, 0.463f, 0}}},
                                                                             {{0.032f, {0.145f, 0.569f, 0.98f}},
                                                                              {0.309f, {0.525f, 0.78f, 1}},
                                                                              {0.529f, {0.227f, 0.612f, 0.992f}},
                                                                              {0.653f, {0.078f, 0.545f, 1}},
                                                                              {0.953f, {0.004f, 0.302f, 0.624f}}}}};
    // The same colours in reverse order, at roughly mirrored times: the first list's dark red,
    // last at 0.868 above, comes first here at 0.115. A colour that is changed in one table has to
    // be changed in the other, or towels will look different by direction.
    static const std::array<ColorKeys, M3Diff::COLOR_COUNT> TO_THE_LEFT = {{{{0.115f, {0.737f, 0.086f, 0.122f}},
                                                                             {0.379f, {0.906f, 0.145f, 0.141f}},
                                                                             {0.726f, {1, 0.514f, 0.553f}},
                                                                             {1, {0.906f, 0.122f, 0.106f}}},
                                                                            {{0.156f, {0.925f, 0.302f, 0.075f}},
                                                                             {0.262f, {1, 0.475f, 0.071f}},
                                                                             {0.697f, {1, 0.82f, 0.333f}},
                                                                             {0.897f, {1, 0.541f, 0.239f}}},
                                                                            {{0.156f, {0.831f, 0.392f, 0}},
                                                                             {0.344f, {1, 0.733f, 0}},
                                                                             {0.653f, {1, 0.984f, 0.427f}},
                                                                             {0.909f, {0.925f, 0.702f, 0}}},
                                                                            {{0.118f, {0.012f, 0.463f, 0}},
                                                                             {0.515f, {0.267f, 0.82f, 0}},
                                                                             {0.712f, {0.714f, 0.933f, 0.314f}},
                                                                             {0.882f, {0.055f, 0.973f, 0}}},
                                                                            {{0.015f, {0.004f, 0.302f, 0.624f}},
                                                                             {0.353f, {0.078f, 0.545f, 1}},
                                                                             {0.518f, {0.227f, 0.612f, 0.992f}},
                                                                             {0.697f, {0.525f, 0.78f, 1}},
                                                                             {0.976f, {0.145f, 0.569f, 0.98f}}}}};
    // Colour ids begin at 1 and the tables at 0, so id 3 reads entry 2.
    const auto load = [](const auto& keys) {
        return M3ColorItemSet<ColorKeys>([&keys](int id) { return keys[static_cast<std::size_t>(id - 1)]; });
    };
    // Built once, on the first call. The references handed out stay valid because the sets are
    // static.
    static const M3ColorItemSet<ColorKeys> RIGHT = load(TO_THE_RIGHT), LEFT = load(TO_THE_LEFT);
    return isFlipped ? LEFT : RIGHT;
}

/// How a towel lies. Its pictures show one that goes to the right, or its mirror image; both are turned for columns.
struct Lie {
    // The four directions give four pairs: RIGHT is neither flipped nor vertical, LEFT is flipped,
    // DOWN is vertical, UP is both.
    explicit Lie(GridDir dir)
        : isFlipped(dir == GridDir::LEFT || dir == GridDir::UP), isVertical(dir.Orient() == GridOrient::VER) {}
    bool isFlipped, isVertical;

    // For a column, the mirroring followed by the turn takes a point (x, y) to (-y, -x). A picture
    // that goes to the right, (1, 0), comes to point down, (0, -1), and the flipped one, (-1, 0),
    // points up. Doing it twice gives (x, y) again, which is what keeps the emblem upright. Both
    // angle and scale are set for rows as well, so that nothing is left from an earlier use of a
    // pooled body.
    void Apply(Transform& body) const {
        body.SetLocalAngles({0, 0, isVertical ? -90.0f : 0});
        body.SetLocalScale({1, isVertical ? -1.0f : 1, 1});
    }
};

class TowelMechGfx final : public MechGfx<TowelMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool wrappers{"Towel_Wrapper"};

    /// The colour can be told by the emblem, too, which stands upright whatever way the towel lies.
    M3GfxAnimation& GetTowel(const Towel& towel, Transform& parent) {
        const Lie lie(towel.headDir);
        M3GfxAnimation& anim = (lie.isFlipped ? _flippedTowels : _towels).GetInstance(parent);
        lie.Apply(anim.Display());
        const Transform& body = anim.Display().Child(0);
        // Only the roll has a sprite of its own for flipped towels; the other parts depend on the
        // colour alone. A new part needs its line here, or a reused towel would show it in the
        // last colour.
        PictureOf(body.Child(ROLL)).SetSprite(RollOf(towel, lie));
        PictureOf(body.Child(SHADOW)).SetSprite(_shadows[towel.colorId]);
        PictureOf(body.Child(END)).SetSprite(_tails[towel.colorId]);
        PictureOf(body.Child(END).Child(0)).SetSprite(_middles[towel.colorId]);
        PictureOf(body.Child(EMBLEM)).SetSprite(_emblems[towel.colorId]);
        // The emblem inherits the towel's turn and mirroring. Applying the same lie to it once
        // more cancels both, since the operation is its own inverse.
        lie.Apply(body.Child(EMBLEM));
        return anim;
    }
    M3GfxAnimation& GetRollFx(const Towel& towel, Transform& parent) {
        const Lie lie(towel.headDir);
        // The effect is turned by +90 degrees without mirroring, unlike the towel, so the choice
        // of template differs from GetTowel. UP is the right-hand effect turned upwards, and DOWN
        // is the flipped one, whose left then points down. Hence the normal pool serves RIGHT and
        // UP, the flipped pool LEFT and DOWN.
        M3GfxAnimation& fx = (lie.isFlipped == lie.isVertical ? _rollFx : _flippedRollFx).GetInstance(parent);
        fx.Display().SetLocalAngles({0, 0, lie.isVertical ? 90.0f : 0});
        // The colours go by isFlipped alone, not by the pool chosen above. They are set before the
        // caller plays the effect.
        fx.Display().Child(0).Owner().Get<ParticleSystem>().settings.colorOverLife.colors =
            FluffColors(lie.isFlipped)[towel.colorId];
        return fx;
    }
    M3GfxImage& GetGoalElement(const Towel& towel, Transform& parent) {
        const Lie lie(towel.headDir);
        M3GfxImage& image = (lie.isFlipped ? _flippedGoalElements : _goalElements).GetInstance(parent);
        // The lie goes on the body, which leaves the angle and scale of the image's own display
        // untouched.
        Transform& body = image.Display().Child(0);
        lie.Apply(body);
        // Parts are numbered differently here than in EPart: tail, shadow, roll, emblem. There is
        // no middle, as a towel flies rolled up.
        const auto set = [&](int part, const M3Sprite& sprite) {
            body.Child(part).Owner().Get<Image>().SetSprite(sprite);
        };
        set(0, _tails[towel.colorId]);
        set(1, _shadows[towel.colorId]);
        set(2, RollOf(towel, lie));
        set(3, _emblems[towel.colorId]);
        lie.Apply(body.Child(3));
        return image;
    }
    static Transform& EndOf(const M3GfxAnimation& towel) { return towel.Display().Child(0).Child(END); }

    void Populate(LevelRound& round) override {
        constexpr std::size_t MOST = 5;
        // Directions are not looked at, so each pool in the list gets the full number: 2 towels
        // make 2 of each, 8 towels make 5. The towels themselves are not in the list, since every
        // view takes one as soon as it is built. The round must have a TowelMech.
        const auto count = static_cast<int>(std::min(round.FindMech<TowelMech>()->Objects().size(), MOST));
        for (M3Pool* pool : std::initializer_list<M3Pool*>{&_rollFx, &_flippedRollFx, &_goalElements,
                                                           &_flippedGoalElements, &wrappers})
            pool->Populate(count);
    }

private:
    // The values are child indexes in the towel templates, so their order has to follow that of
    // the children there.
    enum EPart { ROLL, SHADOW, END, EMBLEM };
    const M3Sprite& RollOf(const Towel& towel, const Lie& lie) const {
        return (lie.isFlipped ? _flippedRolls : _rolls)[towel.colorId];
    }

    ByAnimatorM3GfxAnimationPool _towels{"Towel_Towel"}, _flippedTowels{"Towel_FlippedTowel"};
    ByActivationM3GfxAnimationPool _rollFx{"Towel_RollFx", 10}, _flippedRollFx{"Towel_FlippedRollFx", 10};
    M3GfxImagePool _goalElements{"Towel_GoalElement"}, _flippedGoalElements{"Towel_FlippedGoalElement"};
    M3ColorSprites _rolls = GetColorSprites("towel-roll-"), _flippedRolls = GetColorSprites("towel-flipped-roll-"),
                   _middles = GetColorSprites("towel-mid-"), _tails = GetColorSprites("towel-tail-"),
                   _shadows = GetColorSprites("towel-shadow-"), _emblems = GetColorSprites("towel-emblem-");
};

/// A roll that stays where it is, and cloth that is drawn in.
class TowelView final : public RollingView<Towel> {
public:
    // Members are initialised in the order of their declaration, and each of _anim, _end and
    // _middle is reached through the one before. ShowLength uses them and _side, so it can be
    // called only in the body.
    explicit TowelView(const Towel& towel)
        : RollingView(towel),
          _anim(TowelMechGfx::Get().GetTowel(towel, Layers().fig2)),
          _end(TowelMechGfx::EndOf(_anim)),
          _middle(PictureOf(_end.Child(0))),
          _side(Lie(towel.headDir).isFlipped ? -1.0f : 1.0f) {
        _anim.Display().SetLocalPosition(BoardView::GetCellCenter(towel.headPos));
        _anim.GotoAndStop("off"); // it begins at rest
        ShowLength(static_cast<float>(towel.Length()));
    }

    void ShowStart() override {
        RollingView::ShowStart();
        _anim.PlayOnce("start");
        // The effect lies in the same layer as the towel, so the local position can be copied as
        // it is. Each start needs a stop or a removal before the next one, or the effect held here
        // would be overwritten and never go back to its pool.
        _fx = &TowelMechGfx::Get().GetRollFx(_object, Layers().fig2);
        _fx->Display().SetLocalPosition(_anim.Display().LocalPosition());
        _fx->PlayOnce();
        PlayLevelClip("towel_roll");
    }
    void ShowStop() override {
        constexpr float FX_TIME = 0.1f;
        RollingView::ShowStop();
        _anim.PlayOnce("stop");
        // The pointer moves into the action and _fx is null at once, so a removal or a new start
        // within the delay can't release this effect a second time or lose it. ShowStart must have
        // come before, as the action expects an effect.
        M3TimeLineScheduler::Get().AddAction(FX_TIME, [fx = std::exchange(_fx, nullptr)] { fx->Release(); });
    }
    // Also works for a towel that is still rolling: it is stopped first and its effect goes back
    // without the delay that ShowStop gives it. Both ways out end in End, called from the
    // wrapper's animation, so the view has to live until that has played.
    void ShowRemoval(Goal* goal) {
        StandStill();
        if (M3GfxAnimation* fx = std::exchange(_fx, nullptr)) fx->Release();
        M3GfxAnimation& wrapper = TowelMechGfx::Get().wrappers.GetInstance(Layers().explosion.fig2);
        Transform& display = _anim.Display();
        wrapper.Display().SetLocalPosition(display.LocalPosition());
        // The wrapper takes the towel's place before the towel's own position is zeroed. Passing
        // false keeps the local angle and scale, so the lie set in GetTowel survives the change of
        // parent.
        display.SetParent(&wrapper.Display().Child(0), false);
        display.SetLocalPosition({});
        PlayLevelClip("towel_destroy");
        if (!goal || goal->IsComplete()) {
            _anim.PlayOnce("off");
            return wrapper.PlayOnce("off", [this, &wrapper] { End(wrapper); });
        }
        // The flight is announced to the goal now but starts when the wrapper's animation is over.
        // The position is read there before End gives the towel back, and the towel passed along
        // lets the flying picture be made in its colour.
        Goals().PrepareToStartMoveSingleElement(*goal);
        wrapper.PlayOnce("goal-off", [this, &wrapper, goal] {
            Goals().StartPreparedMoveSingleElement(_anim.Display().Position(), *goal, &_object);
            End(wrapper);
        });
    }

private:
    /// The end lies so far from the roll, and the middle fills the gap.
    void ShowLength(float length) override {
        // Length counts cells and includes the one with the roll: 1 gives no distance, 3 gives two
        // cells, to the left of the roll if _side is -1. Columns need no case of their own, as the
        // whole picture is turned.
        const float distance = (length - 1) * BoardView::CELL_SIZE;
        _end.SetLocalPosition({_side * distance, 0, 0});
        // Keeps the width above zero when the towel is fully rolled up.
        _middle.SetSize({std::max(distance, 0.001f), _middle.Size().y});
    }
    // The towel still hangs in the wrapper, so it is released first. Afterwards _anim, _end and
    // _middle refer to pooled objects that another towel may get, and the view must not touch them
    // again.
    void End(M3GfxAnimation& wrapper) {
        _anim.Release();
        wrapper.Release();
    }

    M3GfxAnimation& _anim;
    Transform& _end;
    SpriteRenderer& _middle;
    float _side;                   ///< where the cloth goes from the roll
    M3GfxAnimation* _fx = nullptr; ///< while it rolls
};

/// Towels fly to their goal in their own colour.
class TowelMechView final : public RollingMechView<TowelMech, TowelView, Towel>, public IGfxObjectGoalFlyView {
public:
    using RollingMechView::RollingMechView;
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("towel.png"); }
    // The element has to hold a towel, as the one ShowRemoval passes does; std::get throws for any
    // other kind.
    M3PoolableGo& GetGfxObjectForGoalElement(const GoalElement& element, Transform& parent) override {
        return TowelMechGfx::Get().GetGoalElement(*std::get<const Towel*>(element), parent);
    }
};

} // namespace

// A const at namespace scope would be visible only here; extern makes it known to other sources.
extern const MechViewKind TOWEL_VIEW = MechViewKindOf<TowelMechView, TowelMechGfx>;

} // namespace Quillmont::Game::M3
