/*
 * Shows plain boxes and boxes in colours, which wear fewer wrappings as their level drops.
 * BaseBoxMechView turns a level change into a twitch, a new dress and a burst of pieces, and
 * destruction into an end clip and a last burst. The derived views name the BoxPictures to use and
 * supply the body and the answer to a tap. Pictures come from pools, so each is dressed anew for
 * its box.
 */
#include "engine/mechs/blockers/BoxMech.h"
#include "engine/mechs/blockers/ColorBoxMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

/// A body, a wrapping for each level from the second on, and what breaks off with them.
class BoxPictures {
public:
    BoxPictures() {
        constexpr std::array PARTICLES_DURATIONS = {1.5f, 1.417f, 1.25f, 0.917f, 0.6f};
        // Level 1 takes the first duration, 1.5, and level 5 the last, 0.6, so the array needs
        // LEVEL_COUNT entries.
        for (int level = 1; level <= LEVEL_COUNT; ++level)
            _particles.push_back(std::make_unique<ByActivationM3GfxAnimationPool>(
                Base::Format("Box_PartAnimHp{0}", level), PARTICLES_DURATIONS[static_cast<std::size_t>(level - 1)]));
    }
    ByAnimatorM3GfxAnimationPool elements{"Box_Element"};

    void Populate(std::size_t boxCount) {
        constexpr std::size_t MOST = 16;
        // Each level has a pool of its own, filled with one burst for each box but no more than
        // 16.
        for (const auto& pool : _particles) pool->Populate(static_cast<int>(std::min(boxCount, MOST)));
    }
    /// Damaged files have boxes of more levels.
    ByActivationM3GfxAnimationPool& Particles(int level) {
        // Level 7 takes the pool of level 5, at index 4. The level must be at least 1.
        return *_particles[static_cast<std::size_t>(std::min(level, LEVEL_COUNT) - 1)];
    }
    void Dress(M3GfxAnimation& anim, int level, const M3Sprite& body) const {
        const Transform& content = anim.Display().Child(0);
        // Child 0 is the body, and child i is the wrapping that comes with level i + 1: at level 3
        // children 1 and 2 are shown. The others are set to null each time, since a pooled picture
        // may still wear them from another box.
        for (int i = 0; i < LEVEL_COUNT; ++i) {
            auto* part = content.Child(i).Owner().Find<SpriteRenderer>();
            if (i == 0) part->SetSprite(body);
            else part->SetSprite(level > i ? _wrappings[static_cast<std::size_t>(i - 1)] : nullptr);
        }
    }

private:
    static constexpr int LEVEL_COUNT = 5;
    std::vector<std::unique_ptr<ByActivationM3GfxAnimationPool>> _particles;
    std::array<M3Sprite, LEVEL_COUNT - 1> _wrappings = {GetSprite("tape_h"), GetSprite("tape_v"), GetSprite("rope"),
                                                        GetSprite("seal")};
};

/// What plain boxes and those in colours have in common.
template<class Mech>
class BaseBoxMechView : public ElementMechView<Mech>,
                        public TileCover<typename Mech::Element>,
                        public IGoalAffectMechView {
public:
    using Box = typename Mech::Element;
    using ElementMechView<Mech>::ElementMechView;

    void OnLevelChanged(Box& box) override {
        Twitch(box);
        Pictures().Dress(this->AnimOf(box), box.level, GetBody(box));
        // The level has already dropped, so the pieces are those of the level above: a hit from 3
        // to 2 shows Particles(3).
        ShowBreak(box, Pictures().Particles(box.level + 1));
    }
    void OnDestroyed(Box& box) override {
        // The mark goes here in case the end clip cuts the twitch off before its callback; left
        // behind, the address could later match another box.
        std::erase(_twitching, &box);
        this->ShowEnd(box, Layers().fig1, "destroy");
        ShowBreak(box, GetLastParticles(box));
    }

protected:
    virtual BoxPictures& Pictures() const = 0;
    /// One that will break with the next hit looks so.
    virtual const M3Sprite& GetBody(const Box& box) const = 0;
    virtual ByActivationM3GfxAnimationPool& GetLastParticles(const Box&) const { return Pictures().Particles(1); }

    void Twitch(const Box& box) {
        // A second hit during a twitch does not start the clip again; the new dress and the burst
        // are still shown.
        if (std::ranges::find(_twitching, &box) != _twitching.end()) return;
        _twitching.push_back(&box);
        M3GfxAnimation& anim = this->AnimOf(box);
        anim.PlayOnce("twitch", [this, &box, &anim] {
            std::erase(_twitching, &box);
            anim.GotoAndStop("idle");
        });
    }

private:
    M3GfxAnimation& MakePicture(const Box& box) override {
        M3GfxAnimation& anim = Pictures().elements.GetInstance(Layers().fig1);
        anim.GotoAndStop("idle");
        Pictures().Dress(anim, box.level, GetBody(box));
        return anim;
    }
    void ShowRide(const Box& box, M3GfxAnimation& anim) override {
        // The ride takes over the animation, so the mark must go, or later hits might show no
        // twitch.
        std::erase(_twitching, &box);
        ElementMechView<Mech>::ShowRide(box, anim);
    }
    static void ShowBreak(const Box& box, ByActivationM3GfxAnimationPool& particles) {
        // This reads box.cell, so the box must still have its cell, also when it has just been
        // destroyed.
        ShowBurst(particles.GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(box.cell->Pos()));
        PlayLevelClip("box_destroy");
    }

    std::vector<const Box*> _twitching;
};

// --- Plain boxes

class BoxMechGfx final : public MechGfx<BoxMechGfx> {
public:
    BoxPictures pictures;
    std::vector<M3Sprite> bodies = GetSprites("box-", 1, 2);
    void Populate(LevelRound& round) override { pictures.Populate(round.FindMech<BoxMech>()->Elements().size()); }
};

class BoxMechView final : public BaseBoxMechView<BoxMech> {
public:
    using BaseBoxMechView::BaseBoxMechView;
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("box.png"); }

private:
    BoxPictures& Pictures() const override { return BoxMechGfx::Get().pictures; }
    const M3Sprite& GetBody(const BaseBox& box) const override {
        // Index 0 is the body for the last level and index 1 that for the others: a box at level 2
        // still wears bodies[1].
        return BoxMechGfx::Get().bodies[box.level < 2 ? 0 : 1];
    }
    bool ShowTap(const BaseBox& box, GridPoint) override {
        Twitch(box);
        PlayLevelClip("box_tap");
        return true;
    }
};

// --- Boxes in colours

class ColorBoxMechGfx final : public MechGfx<ColorBoxMechGfx> {
public:
    // These pools are separate from those of the plain boxes, as each gfx class has its own
    // BoxPictures.
    BoxPictures pictures;
    M3ColorSprites lastBodies = GetColorSprites("box-1-"), bodies = GetColorSprites("box-2-");
    M3ColorPools<ByActivationM3GfxAnimationPool> blowFx{[](int colorId) {
        return std::make_unique<ByActivationM3GfxAnimationPool>(WithColorName("ColorBox_BlowFx-", colorId), 1.5f);
    }};
    void Populate(LevelRound& round) override { pictures.Populate(round.FindMech<ColorBoxMech>()->Elements().size()); }
};

class ColorBoxMechView final : public BaseBoxMechView<ColorBoxMech> {
public:
    using BaseBoxMechView::BaseBoxMechView;
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("colorBox.png"); }

private:
    BoxPictures& Pictures() const override { return ColorBoxMechGfx::Get().pictures; }
    const M3Sprite& GetBody(const ColorBox& box) const override {
        const ColorBoxMechGfx& gfx = ColorBoxMechGfx::Get();
        return (box.level < 2 ? gfx.lastBodies : gfx.bodies)[box.colorId];
    }
    ByActivationM3GfxAnimationPool& GetLastParticles(const ColorBox& box) const override {
        // The last burst is in the colour of the box, so colorId must still be set when the box is
        // destroyed.
        return ColorBoxMechGfx::Get().blowFx[box.colorId];
    }
    // Unlike a plain box, this one answers with a sound alone and does not twitch.
    bool ShowTap(const ColorBox&, GridPoint) override {
        PlayLevelClip("box_tap");
        return true;
    }
};

} // namespace

extern const MechViewKind BOX_VIEW = MechViewKindOf<BoxMechView, BoxMechGfx>;
extern const MechViewKind COLOR_BOX_VIEW = MechViewKindOf<ColorBoxMechView, ColorBoxMechGfx>;

} // namespace Quillmont::Game::M3
