/*
 * Shows boxes of donuts and the loose donuts on tiles. A box view is built from a pooled root with
 * one part for lid and ribbon and another for the donuts; at each hit it compares the engine's box
 * with what it still shows to decide what comes off. For that the box must already hold its new
 * level and donut count when ShowDamage runs. Donuts from a box fly to the main goal from their
 * own places, or fade if there is none, while a loose donut jumps out of its tile first.
 */
#include "engine/mechs/blockers/DonutBoxMech.h"
#include "game/match3/views/elements/ObjectMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class DonutBoxMechGfx final : public MechGfx<DonutBoxMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool boxes{"DonutBox_BoxRoot"}, caps{"DonutBox_BoxCap"}, tapes{"DonutBox_BoxTape"},
        flyingDonuts{"DonutBox_Donut"}, donuts{"DonutBox_DonutSimple"};
    ByActivationM3GfxAnimationPool sprinklesFx{"DonutBox_SprinklesFx", 0.9f}, boxOffFx{"DonutBox_BoxOffFx", 1};
    M3Sprite donut = GetSprite("donut_01"), bareDonut = GetSprite("donut-empty");

    void Populate(LevelRound& round) override {
        donuts.Populate(static_cast<int>(round.FindMech<DonutBoxMech>()->Tiles().size()) + 5);
        flyingDonuts.Populate(8);
        sprinklesFx.Populate(3);
        boxOffFx.Populate(2);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(donut, parent);
    }
};

/// A loose donut. Its sprinkles burst off when it leaves.
class DonutTileView final : public OneAnimTileView<Tile>, public ITappedTileView {
public:
    void ShowAppear(float) override {}
    void ShowIdle() override { TileView::ShowIdle(); }
    void ShowTapEffect() override {
        if (_mainAnim) _mainAnim->PlayOnce("tap", {}, 1, 0.2f);
        PlayLevelClip("donut_tap");
    }
    void ShowBlow() override { ShowJump().PlayOnceAndRelease("out"); }
    void FlyToGoalAndRelease(Goal& goal) {
        // The flight is prepared before the jump, and the matching start call follows when the
        // jump has ended.
        Goals().PrepareToStartMoveSingleElement(goal);
        M3GfxAnimation& donut = ShowJump();
        // The view of the tile is released below while the donut is still in the air, so the
        // callback holds the donut and the goal but nothing of this view.
        donut.PlayOnce("out", [&donut, &goal] {
            // The position is read before Release, so the flight goes on from where the jump
            // ended. The sprinkles have burst off by then, hence the bare sprite.
            Goals().StartPreparedMoveSingleElement(donut.Display().Position(), goal, DonutBoxMechGfx::Get().bareDonut);
            donut.Release();
        });
        Release();
    }

private:
    void PerformLoad() override {
        _mainAnim = &DonutBoxMechGfx::Get().donuts.GetInstance(Content());
        _mainAnim->GotoAndStop("stay");
    }
    void PerformFreeze() override {}

    /// The donut that jumps out of the tile; it has not begun to.
    M3GfxAnimation& ShowJump() {
        const Vec3 place = BoardView::GetLocalPosition(GetTile().Pos(), 0.5f, 0.5f);
        // It lives in a layer of the board and not in the content of the tile, so it can outlast
        // the tile's view.
        M3GfxAnimation& donut = DonutBoxMechGfx::Get().flyingDonuts.GetInstance(Layers().fig1);
        donut.Display().SetLocalPosition(place);
        ShowBurst(DonutBoxMechGfx::Get().sprinklesFx.GetInstance(Layers().explosion.fx), place);
        PlayLevelClip("donut_destroy");
        return donut;
    }
};

/// A box with nine donuts. It may have a lid, and a ribbon around that.
class DonutBoxView {
public:
    explicit DonutBoxView(const DonutBox& box)
        : _box(box), _root(DonutBoxMechGfx::Get().boxes.GetInstance(Layers().fig2)) {
        _root.Display().SetLocalPosition(BoardView::GetLocalPosition(box.rect.CenterPoint()));
        _root.GotoAndStop("stay");
        // Roots are pooled and ShowDonutRemoval leaves pictures transparent, so a box used again
        // would show gaps without this.
        for (const Transform* donut : Donuts().Children()) PictureOf(*donut).SetColor({1, 1, 1, 1});
        // Level 1 is an open box, level 2 has a lid, and level 3 has the ribbon as well. Under a
        // lid the donuts are switched off.
        Donuts().Owner().SetActive(box.level < 2);
        if (box.level > 1) _cap = &AddLayer(DonutBoxMechGfx::Get().caps);
        if (box.level > 2) _tape = &AddLayer(DonutBoxMechGfx::Get().tapes);
    }

    void ShowTap() { _root.PlayOnce("tap", {}, 1, 0.2f); }
    void ShowDamage(Goal* goal) {
        constexpr float LID_RISE_TIME = 0.167f;
        _root.PlayOnce("hit");
        // The count has already gone down, so it is also the index of the picture to remove: with
        // nine pictures and 8 donuts left, that is child 8, the last one.
        if (_box.donutCount < Donuts().ChildCount()) return ShowDonutRemoval(_box.donutCount, goal);
        // The ribbon comes off on the step from level 3 to 2, and the lid below on the step from 2
        // to 1. The null checks keep either from coming off twice.
        if (_box.level == 2 && _tape) std::exchange(_tape, nullptr)->PlayOnceAndRelease("off");
        if (_box.level != 1 || !_cap) return;
        // The lid rises for 0.167 seconds before it changes its layer and the donuts appear. It is
        // captured by value, since the field is emptied right below.
        M3TimeLineScheduler::Get().AddAction(LID_RISE_TIME, [this, cap = _cap] {
            BoardView::TransferToExplosionLayer(cap->Display(), Layers().explosion.fig2);
            // The box may have been destroyed while the lid rose; its root then belongs to the
            // removal and must not be changed here.
            if (!_isRemoved) Donuts().Owner().SetActive(true);
        });
        std::exchange(_cap, nullptr)->PlayOnceAndRelease("off");
    }
    void ShowRemoval(Goal* goal) {
        constexpr float FX_DELAY = 0.25f;
        _isRemoved = true;
        // What is left in the box goes from the last to the first: a count of 3 gives the indices
        // 2, 1 and 0.
        for (int i = _box.donutCount - 1; i >= 0; --i) ShowDonutRemoval(i, goal);
        ShowBurst(DonutBoxMechGfx::Get().boxOffFx.GetInstance(Layers().explosion.fx), _root.Display().LocalPosition(),
                  FX_DELAY);
        // Lid and ribbon hang on a part of the root, so they go back to their own pools before the
        // root is released.
        for (M3GfxAnimation* layer : {_tape, _cap})
            if (layer) layer->Release();
        _root.PlayOnceAndRelease("off");
    }

private:
    Transform& Part(int index) const { return _root.Display().Child(0).Child(index); }
    Transform& Donuts() const { return Part(1); }
    M3GfxAnimation& AddLayer(ByAnimatorM3GfxAnimationPool& pool) {
        M3GfxAnimation& layer = pool.GetInstance(Part(0));
        layer.GotoAndStop("off"); // it begins in its place
        return layer;
    }
    void ShowDonutRemoval(int index, Goal* goal) {
        constexpr float FADE_TIME = 0.5f;
        const Transform& donut = Donuts().Child(index);
        SpriteRenderer& picture = PictureOf(donut);
        if (!goal) {
            M3TweenManager::Get().AddTween(
                Tweens::Fade(picture, 0, FADE_TIME).SetDebugText("DonutBoxView::ShowDonutRemoval"));
            return;
        }
        // A flying copy starts from this place at once, so the picture vanishes without a fade.
        // Its sprite is still there to be handed on.
        picture.SetColor({0, 0, 0, 0});
        Goals().StartMoveSingleElement(donut.Position(), *goal, picture.GetSprite());
    }

    const DonutBox& _box;
    M3GfxAnimation& _root;
    M3GfxAnimation *_cap = nullptr, *_tape = nullptr; ///< while they are there
    bool _isRemoved = false;
};

class DonutBoxMechView final : public ObjectMechView<DonutBoxMech, DonutBoxView, IElementListener<DonutBox>>,
                               public ISpriteGoalFlyView,
                               public ICustomGoalFlyView,
                               public ITappedMechView {
public:
    using ObjectMechView::ObjectMechView;

    void OnLevelChanged(DonutBox& box) override {
        ViewOf(box).ShowDamage(_mech.MainGoal());
        PlayLevelClip("donut_tap");
    }
    void OnDestroyed(DonutBox& box) override {
        ViewOf(box).ShowRemoval(_mech.MainGoal());
        PlayLevelClip("donut_destroy");
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("donutBox.png"); }
    // The flights started by the views above pass a sprite as their element: the bare donut, or
    // the picture from the box. An element of another type would make get throw.
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override { return std::get<M3Sprite>(element); }
    Goal* FindGoalForTileFly(Tile&) override { return _mech.MainGoal(); }
    void PerformCustomGoalFlyForTileAndReleaseTileView(TileView& tileView, Goal& targetGoal) override {
        // The cast holds because DONUT_BOX_VIEW names DonutTileView as the tile view of this mech.
        static_cast<DonutTileView&>(tileView).FlyToGoalAndRelease(targetGoal);
    }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const DonutBox* box = _mech.FindObject(tapCell);
        if (!box) return false;
        ViewOf(*box).ShowTap();
        PlayLevelClip("donut_tap");
        return true;
    }
};

} // namespace

extern const MechViewKind DONUT_BOX_VIEW = MechViewKindOf<DonutBoxMechView, DonutBoxMechGfx, DonutTileView>;

} // namespace Quillmont::Game::M3
