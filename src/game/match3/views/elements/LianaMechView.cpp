/*
 * Shows lianas: stems of flowers joined by vines, whose blossoms open hit by hit until the whole
 * stem goes. Events of the model reach LianaMechView, which finds the LianaView of the flower's
 * liana; that picks a LianaFlowerView by index and lets the effect travel along the stem in timed
 * steps. Pictures come from the shared pools of LianaMechGfx. The timed steps keep pointers to the
 * views, so these must neither move nor die while steps are pending.
 */
#include "engine/mechs/blockers/LianaMech.h"
#include "game/match3/views/elements/ObjectMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class LianaMechGfx final : public MechGfx<LianaMechGfx> {
public:
    static constexpr int MAX_LEVEL = 3;
    ByAnimatorM3GfxAnimationPool vines{"Liana_Vine"};

    /// All that differs between the two colours.
    struct Kind {
        // Members are initialised in the order of their declaration, so name must stay first: the
        // pools and MakeBlossoms build their own names from it, such as "Liana_Pink_Big_3". A
        // little blossom looks the same at levels 0 and 1, but has a pool for either.
        explicit Kind(std::string_view colour)
            : name("Liana_" + std::string(colour) + "_"),
              big(MakeBlossoms("Big_", {0, 1, 2, 3})),
              little(MakeBlossoms("Little_", {0, 0, 2, 3})) {}

        std::string name;
        ByAnimatorM3GfxAnimationPool roots{name + "RootObject"}, leaves{name + "Leaf"};
        ByActivationM3GfxAnimationPool leavesFx{name + "LeavesFx", 1}, flowersFx{name + "FlowersFx", 1},
            endFx{name + "EndFx", 1};
        using Blossoms = std::vector<std::unique_ptr<ByAnimatorM3GfxAnimationPool>>; ///< by their levels
        Blossoms big, little;

    private:
        Blossoms MakeBlossoms(const char* size, std::array<int, MAX_LEVEL + 1> looks) const {
            Blossoms blossoms;
            for (const int look : looks)
                blossoms.push_back(std::make_unique<ByAnimatorM3GfxAnimationPool>(name + size + std::to_string(look)));
            return blossoms;
        }
    };
    Kind& KindOf(const Liana& liana) { return liana.variation == 1 ? _blue : _pink; }

    // Both colours are filled by the number of closed flowers in all lianas, since the count does
    // not tell colours apart. With 7 closed flowers, either size of blossom gets 5 at level 1 and
    // 7 at levels 2 and 3. Level 0 is not filled in advance.
    void Populate(LevelRound& round) override {
        constexpr std::array<int, MAX_LEVEL + 1> MOST = {0, 5, 10, 15};
        constexpr int LEAVES_COUNT = 10, FLOWERS_COUNT = 5;
        int closedCount = 0;
        for (const Liana* liana : round.FindMech<LianaMech>()->Objects())
            closedCount += static_cast<int>(std::ranges::count(liana->flowers, MAX_LEVEL, &LianaFlower::level));
        for (Kind* kind : {&_pink, &_blue}) {
            for (std::size_t level = 1; level < MOST.size(); ++level)
                for (const auto* blossoms : {&kind->big, &kind->little})
                    (*blossoms)[level]->Populate(std::min(closedCount, MOST[level]));
            kind->leavesFx.Populate(std::min(closedCount, LEAVES_COUNT));
            kind->endFx.Populate(std::min(closedCount, LEAVES_COUNT));
            kind->flowersFx.Populate(std::min(closedCount, FLOWERS_COUNT));
        }
    }

private:
    Kind _pink{"Pink"}, _blue{"Blue"};
};

/// A big and a little blossom before their leaf. They open further with each hit.
class LianaFlowerView {
public:
    explicit LianaFlowerView(const LianaFlower& flower)
        : _kind(LianaMechGfx::Get().KindOf(*flower.object)),
          _root(_kind.roots.GetInstance(Layers().fig2)),
          _leaf(_kind.leaves.GetInstance(_root.Display().Child(2))) {
        _root.Display().SetLocalPosition(BoardView::GetCellCenter(flower.cell->Pos()));
        _root.PlayLoopWithRandomSpeed("idle", 1.15f);
        _leaf.GotoAndStop("main");
        TakeBlossoms(flower.level, "end"); // it begins in full view
    }

    // The old blossoms must be sent off before TakeBlossoms, which overwrites their pointers;
    // after that nothing here could release them.
    void ShowLevel(int level) {
        constexpr float BLOSSOMS_DELAY = 0.42f, LEAVES_DELAY = 0.4f;
        for (M3GfxAnimation* blossom : _blossoms) blossom->PlayOnceAndRelease("off", 1, CROSSFADE);
        _leaf.PlayOnce("main", {}, 1, CROSSFADE);
        TakeBlossoms(level, "on");
        for (M3GfxAnimation* blossom : _blossoms) blossom->PlayOnce("on", {}, 1, 0, BLOSSOMS_DELAY);
        // Runs after this method has returned, so the level is copied. A hit that leaves level 2
        // scatters leaves alone; from level 1 down flowers join them.
        M3TimeLineScheduler::Get().AddAction(LEAVES_DELAY, [this, level] {
            ShowFx(_kind.leavesFx);
            if (level < 2) ShowFx(_kind.flowersFx);
        });
    }
    void ShowWave() {
        for (M3GfxAnimation* blossom : _blossoms) blossom->PlayOnce("wave", {}, 1, CROSSFADE);
        _leaf.PlayOnce("main", {}, 1, CROSSFADE);
    }
    // Must be the last call for this flower: the blossoms and the leaf release themselves after
    // their clip. They hang from the root meanwhile, so it is released with a delay of its own.
    void ShowEnd() {
        constexpr float ROOT_TIME = 0.6f;
        ShowFx(_kind.endFx);
        for (M3GfxAnimation* part : {_blossoms[0], _blossoms[1], &_leaf}) part->PlayOnceAndRelease("end", 1, CROSSFADE);
        M3TimeLineScheduler::Get().AddAction(ROOT_TIME, [this] { _root.Release(); });
    }

private:
    static constexpr float CROSSFADE = 0.2f;

    // Forgets the previous pair without releasing it. A level out of range takes the nearest look:
    // 5 gives that of 3.
    void TakeBlossoms(int level, const char* state) {
        const auto look = static_cast<std::size_t>(std::clamp(level, 0, LianaMechGfx::MAX_LEVEL));
        _blossoms = {&_kind.big[look]->GetInstance(_root.Display().Child(0)),
                     &_kind.little[look]->GetInstance(_root.Display().Child(1))};
        for (M3GfxAnimation* blossom : _blossoms) blossom->GotoAndStop(state);
    }
    void ShowFx(ByActivationM3GfxAnimationPool& fx) const {
        ShowBurst(fx.GetInstance(Layers().explosion.fx), _root.Display().LocalPosition());
    }

    LianaMechGfx::Kind& _kind;
    M3GfxAnimation &_root, &_leaf;
    std::array<M3GfxAnimation*, 2> _blossoms{};
};

/// Flowers along a stem. What happens to one runs along it in both directions.
class LianaView {
public:
    explicit LianaView(const Liana& liana) {
        _flowers.reserve(liana.flowers.size());
        for (const LianaFlower& flower : liana.flowers) _flowers.emplace_back(flower);
        // Starts at 1 because a vine needs two flowers: 5 flowers give 4 vines, a single one gives
        // none.
        for (std::size_t i = 1; i < liana.flowers.size(); ++i)
            AddVine(liana.flowers[i - 1].cell->Pos(), liana.flowers[i].cell->Pos());
    }

    bool IsRemoved() const { return _isRemoved; }
    void ShowTap(const LianaFlower& flower) { ViewOf(flower).ShowWave(); }
    void ShowLevel(const LianaFlower& flower) {
        constexpr float WAVE_DELAY = 0.5f;
        ViewOf(flower).ShowLevel(flower.level);
        if (flower.object->IsComplete()) return;
        M3TimeLineScheduler::Get().AddAction(WAVE_DELAY, [this, first = flower.index] {
            RunAlong(
                first,
                [this, first](int i) {
                    // Asked again at each step, since a removal may start while the wave is on its
                    // way, and ShowEnd gives up the blossoms. The hit flower is left out because
                    // it plays its own opening.
                    if (!_isRemoved && i != first) _flowers[static_cast<std::size_t>(i)].ShowWave();
                },
                [this](M3GfxAnimation& vine) {
                    if (!_isRemoved) vine.PlayOnce("main");
                });
        });
    }
    /// The engine frees the cells in the same order.
    void ShowRemoval(int first, float delay) {
        // Set at once, not after the delay: from here on taps are refused, waves stop and UpdateM3
        // starts no second removal.
        _isRemoved = true;
        M3TimeLineScheduler::Get().AddAction(delay, [this, first] {
            RunAlong(
                first, [this](int i) { _flowers[static_cast<std::size_t>(i)].ShowEnd(); },
                [](M3GfxAnimation& vine) { vine.PlayOnceAndRelease("off"); });
        });
    }

private:
    // Relies on flower.index being the place in liana.flowers, the order in which the constructor
    // made the views.
    LianaFlowerView& ViewOf(const LianaFlower& flower) { return _flowers[static_cast<std::size_t>(flower.index)]; }

    void AddVine(GridCell from, GridCell to) {
        const GridEdge edge = from.GetEdge(GridDir::FromTo(from, to));
        M3GfxAnimation& vine = *_vines.emplace_back(&LianaMechGfx::Get().vines.GetInstance(Layers().fig2));
        vine.Display().SetLocalPosition(BoardView::GetLocalPosition(edge));
        vine.Display().SetLocalAngles({0, 0, edge.isVertical ? 0 : 90.0f});
        vine.GotoAndStop("main");
    }
    // Calls back for each flower and vine, 0.07 s later for each step away from first. With 5
    // flowers and first = 2, the flowers follow after 0.14, 0.07, 0, 0.07 and 0.14 s. The actions
    // hold copies of the callbacks, as they run after this call has ended.
    template<class OnFlower, class OnVine>
    void RunAlong(int first, OnFlower onFlower, OnVine onVine) {
        constexpr float STEP = 0.07f;
        const auto schedule = [](int distance, auto action) {
            M3TimeLineScheduler::Get().AddAction(static_cast<float>(distance) * STEP, action);
        };
        for (int i = 0; i < static_cast<int>(_flowers.size()); ++i)
            schedule(std::abs(i - first), [onFlower, i] { onFlower(i); });
        // Vine i joins flowers i and i + 1 and starts with the nearer one: for first = 2, vines 1
        // and 2 start at once, vines 0 and 3 a step later.
        for (int i = 0; i < static_cast<int>(_vines.size()); ++i)
            schedule(i < first ? first - 1 - i : i - first,
                     [onVine, vine = _vines[static_cast<std::size_t>(i)]] { onVine(*vine); });
    }

    std::vector<LianaFlowerView> _flowers;
    std::vector<M3GfxAnimation*> _vines; ///< from each flower to the next
    bool _isRemoved = false;
};

class LianaMechView final : public ObjectMechView<LianaMech, LianaView, ILianaMechListener>,
                            public IGoalAffectMechView,
                            public ITappedMechView,
                            private IM3Updatable {
public:
    using ObjectMechView::ObjectMechView;

    void OnLianaFlowerLevelChanged(LianaFlower& flower) override {
        ViewOf(*flower.object).ShowLevel(flower);
        PlayLevelClip("liana_hit");
    }
    void OnLianaDestroy(LianaFlower& flower) override {
        constexpr float BLOOM_TIME = 0.9f;
        ViewOf(*flower.object).ShowRemoval(flower.index, BLOOM_TIME);
        PlayLevelClip("liana_destroy");
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("liana.png"); }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const auto* flower = tapCell.Find<LianaFlower>();
        if (!flower || ViewOf(*flower->object).IsRemoved()) return false;
        ViewOf(*flower->object).ShowTap(*flower);
        PlayLevelClip("liana_tap");
        return true;
    }

private:
    void PerformLoad() override {
        ObjectMechView::PerformLoad();
        M3Juggler::Get().Add(*this);
    }
    /// One that a page leaves behind goes without a word.
    void UpdateM3() override {
        // Looks at the first cell alone, so cells must not be empty. If that cell has no flower of
        // a liana, the stem goes without delay, beginning at flower 0. ShowRemoval marks the view,
        // so this happens once.
        for (auto& [object, view] : Views())
            if (!view.IsRemoved() && !object->cells.front()->template Find<LianaFlower>()) view.ShowRemoval(0, 0);
    }
};

} // namespace

extern const MechViewKind LIANA_VIEW = MechViewKindOf<LianaMechView, LianaMechGfx>;

} // namespace Quillmont::Game::M3
