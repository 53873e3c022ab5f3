/*
 * Draws pipes on the edges between cells and joints on the corners where they meet. Loading makes
 * an image for each edge with a pipe and for each joint that has a sprite, and keeps them in two
 * maps by place. Later events only take away or change what is in those maps: a destroyed pipe
 * bursts and is released, and a joint gets a new sprite or goes.
 */
#include "engine/mechs/covers/PipeMech.h"
#include "engine/mechs/flow/GoalMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

class PipeMechGfx final : public MechGfx<PipeMechGfx> {
public:
    M3GfxImagePool elements{"Pipe_Element"}, joints{"Pipe_Joint"};
    ByActivationM3GfxAnimationPool blowFx{"Pipe_BlowFx", 1};
    /// By the sides to which pipes leave; none where fewer than two meet.
    std::array<M3Sprite, 16> jointSprites = [] {
        // The number is a sum of side bits, so 5 is 1 + 4, two sides. The values left out, 0, 1,
        // 2, 4 and 8, have at most one bit and keep an empty sprite, which the view reads as no
        // joint.
        std::array<M3Sprite, 16> sprites;
        for (const int pipes : {3, 5, 6, 7, 9, 10, 11, 12, 13, 14, 15})
            sprites[static_cast<std::size_t>(pipes)] = GetSprite(Base::Format("pipe-joint-{0}", pipes));
        return sprites;
    }();

    void Populate(LevelRound&) override {
        blowFx.Populate(16);
        joints.Populate(10);
    }
};

class PipeMechView final : public MechViewOf<PipeMech>, public IPipeMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnPipeDestroy(GridEdge edge) override {
        // The edge must still have its pipe in the map, since the result is used without a test. A
        // second call for one edge would break this.
        const auto pipe = _pipes.find(edge);
        ShowBurst(PipeMechGfx::Get().blowFx.GetInstance(Layers().explosion.fx), BoardView::GetLocalPosition(edge), 0,
                  AngleOf(edge));
        pipe->second->Release();
        _pipes.erase(pipe);
        PlayLevelClip("pipe_destroy");
    }
    void OnJointChanged(const PipeJoint& joint) override {
        const auto shown = _joints.find(joint.node);
        // Joints without a sprite at load were not stored, and those that lost theirs were erased,
        // so further changes to them end here.
        if (shown == _joints.end()) return;
        // A joint that goes from 7 to 5 still joins two pipes and just changes its sprite. From 5
        // to 4 there is one pipe left, the sprite is empty, and the image goes back to its pool.
        if (const M3Sprite& sprite = SpriteOf(joint)) return PictureOf(*shown->second).SetSprite(sprite);
        shown->second->Release();
        _joints.erase(shown);
    }

private:
    static const M3Sprite& SpriteOf(const PipeJoint& joint) {
        return PipeMechGfx::Get().jointSprites[static_cast<std::size_t>(joint.pipes)];
    }
    static SpriteRenderer& PictureOf(const M3GfxImage& image) { return image.Display().Owner().Get<SpriteRenderer>(); }
    /// The picture of a pipe lies.
    static float AngleOf(GridEdge edge) { return edge.isVertical ? 90.0f : 0; }

    void PerformLoad() override {
        PipeMechGfx& gfx = PipeMechGfx::Get();
        for (const GridEdge edge : LevelRoundView::Get().Board().BoardArea().Edges()) {
            if (!_mech.HasPipe(edge)) continue;
            M3GfxImage& pipe = gfx.elements.GetInstance(Layers().fig2);
            pipe.Display().SetLocalPosition(BoardView::GetLocalPosition(edge));
            // The angle is set for flat pipes too, so that an instance does not depend on how it
            // was turned before.
            pipe.Display().SetLocalAngles({0, 0, AngleOf(edge)});
            _pipes.emplace(edge, &pipe);
        }
        for (const PipeJoint& joint : _mech.Joints()) {
            const M3Sprite& sprite = SpriteOf(joint);
            if (!sprite) continue;
            M3GfxImage& image = gfx.joints.GetInstance(Layers().fig2);
            image.Display().SetLocalPosition(BoardView::GetLocalPosition(joint.node));
            PictureOf(image).SetSprite(sprite);
            _joints.emplace(joint.node, &image);
        }
        ListenTo(_mech.listener, *this);
    }

    std::unordered_map<GridEdge, M3GfxImage*> _pipes;
    std::unordered_map<GridNode, M3GfxImage*> _joints;
};

} // namespace

extern const MechViewKind PIPE_VIEW = MechViewKindOf<PipeMechView, PipeMechGfx>;

} // namespace Quillmont::Game::M3
