#include "engine/mechs/blockers/BoxMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/CellElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class BoxMechGfx final : public MechGfx<BoxMechGfx> {
public:
    static constexpr int LEVEL_COUNT = 5;
    ByAnimatorM3GfxAnimationPool elements{"Box_Element"};

    BoxMechGfx() {
        constexpr std::array PARTICLES_DURATIONS = {1.5f, 1.417f, 1.25f, 0.917f, 0.6f};
        for (int level = 1; level <= LEVEL_COUNT; ++level)
            _particles.push_back(std::make_unique<ByActivationM3GfxAnimationPool>(
                Base::Format("Box_PartAnimHp{0}", level), PARTICLES_DURATIONS[static_cast<std::size_t>(level - 1)]));
    }
    void Populate(LevelRound& round) override {
        constexpr int MOST = 16;
        const auto boxCount = static_cast<int>(round.FindMech<BoxMech>()->Elements().size());
        for (const auto& pool : _particles) pool->Populate(std::min(boxCount, MOST));
    }

    /// What breaks off when the box loses that level. Damaged files have boxes of more.
    void ShowParticles(int level, GridCell pos) {
        const auto place = static_cast<std::size_t>(std::min(level, LEVEL_COUNT) - 1);
        ShowBurst(_particles[place]->GetInstance(Layers().explosion.fx), BoardView::GetCellCenter(pos));
    }
    /// A plain box or a strong one, and a wrapping for each level from the second on.
    void SwitchSpriteContent(M3GfxAnimation& anim, int level) const {
        const Transform& content = anim.Display().Child(0);
        for (int i = 0; i < LEVEL_COUNT; ++i) {
            auto* part = content.Child(i).Owner().Find<SpriteRenderer>();
            if (i == 0) part->SetSprite(_bodies[level < 2 ? 0 : 1]);
            else part->SetSprite(level > i ? _wrappings[static_cast<std::size_t>(i - 1)] : nullptr);
        }
    }

private:
    std::vector<std::unique_ptr<ByActivationM3GfxAnimationPool>> _particles;
    std::vector<M3Sprite> _bodies = GetSprites("box-", 1, 2);
    std::array<M3Sprite, LEVEL_COUNT - 1> _wrappings = {GetSprite("tape_h"), GetSprite("tape_v"), GetSprite("rope"),
                                                        GetSprite("seal")};
};

class BoxMechView final : public MechViewOf<BoxMech>,
                          public IElementListener<BaseBox>,
                          public CellElementViews<BaseBox>,
                          public IGoalAffectMechView,
                          public ITappedMechView,
                          public ITileMobilityAffectMechView {
public:
    using MechViewOf::MechViewOf;

    void OnLevelChanged(BaseBox& box) override {
        Twitch(box);
        BoxMechGfx::Get().SwitchSpriteContent(*FindView(box)->Anim(), box.level);
        BoxMechGfx::Get().ShowParticles(box.level + 1, box.cell->Pos());
        PlayLevelClip("box_destroy");
    }
    void OnDestroyed(BaseBox& box) override {
        M3GfxAnimation& anim = *FindView(box)->TakeAnim();
        BoardView::TransferToTileLayer(anim.Display());
        anim.PlayOnceAndRelease("destroy");
        RemoveView(box);
        std::erase(_twitching, &box);
        BoxMechGfx::Get().ShowParticles(1, box.cell->Pos());
        PlayLevelClip("box_destroy");
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("box.png"); }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const auto* box = tapCell.Find<BaseBox>();
        if (!box) return false;
        Twitch(*box);
        PlayLevelClip("box_tap");
        return true;
    }
    bool AllowsTileMobilityAtCell(const BoardCell& targetCell) const override { return !targetCell.Find<BaseBox>(); }

private:
    void PerformLoad() override {
        for (const BaseBox* box : _mech.Elements()) {
            M3GfxAnimation& anim = BoxMechGfx::Get().elements.GetInstance(Layers().fig1);
            anim.GotoAndStop("idle");
            BoxMechGfx::Get().SwitchSpriteContent(anim, box->level);
            AddView(*box, anim);
        }
        ListenTo(_mech.listener, *this);
    }
    void Twitch(const BaseBox& box) {
        if (std::ranges::find(_twitching, &box) != _twitching.end()) return;
        _twitching.push_back(&box);
        M3GfxAnimation& anim = *FindView(box)->Anim();
        anim.PlayOnce("twitch", [this, &box, &anim] {
            std::erase(_twitching, &box);
            anim.GotoAndStop("idle");
        });
    }
    void ShowRide(const BaseBox& box, M3GfxAnimation& anim) override {
        std::erase(_twitching, &box);
        CellElementViews::ShowRide(box, anim);
    }

    std::vector<const BaseBox*> _twitching;
};

} // namespace

extern const MechViewKind BOX_VIEW = MechViewKindOf<BoxMechView, BoxMechGfx>;

} // namespace Quillmont::Game::M3
