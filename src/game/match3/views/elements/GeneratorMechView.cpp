/*
 * Shows the spouts of generators that have visual items, and plays a spit when one of them puts
 * something out. Loading makes a GeneratorView per such generator, keyed by its address, and only
 * then starts to listen. A view takes its spout parts from the pools of GeneratorMechGfx and hangs
 * its own images on the front part. It destroys those images itself, while the parts are only
 * borrowed.
 */
#include "engine/mechs/tiles/GeneratorMech.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "platform/draw/SortingGroup.h"

namespace Quillmont::Game::M3 {
namespace {

class GeneratorMechGfx final : public MechGfx<GeneratorMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool frontTop{"Generator_ElementFrontTop"}, backTop{"Generator_ElementBackTop"},
        frontBottom{"Generator_ElementFrontBottom"};
    ByActivationM3GfxAnimationPool sparkFx{"Generator_SparkFx", 0.8f}, bubbleFx{"Generator_BubbleFx", 0.9f};

    // A round without visible generators fills neither pool. Bubbles are filled only if a visible
    // one points up, since ShowSpit doesn't show them at upper spouts.
    void Populate(LevelRound& round) override {
        constexpr int COUNT = 5;
        const auto& generators = round.FindMech<GeneratorMech>()->Generators();
        const auto isSeen = [](const Generator& generator) { return !generator.VisualItems().empty(); };
        if (std::ranges::any_of(generators, isSeen)) sparkFx.Populate(COUNT);
        if (std::ranges::any_of(generators, [&](const Generator& generator) {
                return isSeen(generator) && generator.Layout().dir == GridDir::UP;
            }))
            bubbleFx.Populate(COUNT);
    }
};

/// A spout beside the cell, with small pictures of what comes out of it.
class GeneratorView {
public:
    // Whatever isn't DOWN is treated as a spout below the cell.
    explicit GeneratorView(const Generator& generator) : _isTop(generator.Layout().dir == GridDir::DOWN) {
        GeneratorMechGfx& gfx = GeneratorMechGfx::Get();
        // With 0.5 as the middle of a cell, -0.5 and 1.5 put the spout one cell before or after
        // it.
        const Vec3 place = BoardView::GetLocalPosition(generator.Layout().pos, _isTop ? -0.5f : 1.5f, 0.5f);
        const auto add = [&](ByAnimatorM3GfxAnimationPool& pool) {
            M3GfxAnimation& part = *_parts.emplace_back(&pool.GetInstance(Layers().fig1));
            part.Display().SetLocalPosition(place);
            part.GotoAndStop("spit");
        };
        // The front has to be added first: the images hang on _parts.front(), and ShowSpit reads
        // its place there.
        add(_isTop ? gfx.frontTop : gfx.frontBottom);
        if (_isTop) add(gfx.backTop);
        AddImages(generator.VisualItems(), _parts.front()->Display().Child(0));
    }
    // A copy would destroy the same images a second time.
    GeneratorView(const GeneratorView&) = delete;
    /// The spout goes back to its pool, and the next one has other pictures.
    ~GeneratorView() {
        for (const Ref<SceneObject>& image : _images)
            if (image) image->Destroy();
    }

    void ShowSpit() {
        GeneratorMechGfx& gfx = GeneratorMechGfx::Get();
        for (M3GfxAnimation* part : _parts) part->PlayOnce("spit");
        const Vec3 place = _parts.front()->Display().LocalPosition();
        ShowBurst(gfx.sparkFx.GetInstance(Layers().explosion.fx),
                  place + (_isTop ? Vec3{0.01f, 0.47f, 0} : Vec3{-0.03f, -0.48f, 0}));
        if (!_isTop) ShowBurst(gfx.bubbleFx.GetInstance(Layers().back), place);
    }

private:
    static SceneObject& CreateImage(const GeneratorVisualItem& item, Transform& parent) {
        if (!item.IsBubble()) return M3Gfx::Get().CreateTileVariantImage(item.ToTileVariant(), parent);
        SceneObject& bubble = SharedGfx::Get().CreateTileImage(GetSprite("bubble"), parent);
        bubble.GetTransform().SetLocalScale({0.85f, 0.85f, 1});
        return bubble;
    }
    void AddImages(const std::vector<GeneratorVisualItem>& items, Transform& parent) {
        constexpr int FIRST_ORDER = 210;
        const bool isSingle = items.size() == 1;
        const float scale = isSingle ? 0.54f : 0.46f;
        const float y = _isTop ? (isSingle ? 0.47f : 0.48f) : (isSingle ? -0.35f : -0.34f);
        // One picture stands in the middle; two stand at -0.18 and 0.20.
        float x = isSingle ? 0 : -0.18f;
        int order = FIRST_ORDER;
        for (const GeneratorVisualItem& item : items) {
            SceneObject& image = CreateImage(item, parent);
            image.GetTransform().SetLocalPosition({x, y, 0});
            // Multiplied, not set, so that a picture keeps its own scale: a single bubble ends at
            // 0.85 * 0.54 = 0.459.
            image.GetTransform().SetLocalScale(image.GetTransform().LocalScale() * scale);
            // The first picture gets 210 and the next 209, so earlier ones lie in front. A sorting
            // group that the image already has is used again.
            auto* group = image.Find<SortingGroup>();
            (group ? *group : image.Add<SortingGroup>()).SetOrder(order--);
            _images.emplace_back(image);
            x += 0.38f;
        }
    }

    bool _isTop;
    std::vector<M3GfxAnimation*> _parts; ///< the front first
    std::vector<Ref<SceneObject>> _images;
};

/// Only generators with something to show can be seen.
class GeneratorMechView final : public MechViewOf<GeneratorMech>, public IGeneratorMechListener {
public:
    using MechViewOf::MechViewOf;
    void OnGeneratorVisualItemGenerated(const Generator& generator) override {
        // A generator without visual items has no view, so its event is ignored.
        if (const auto found = _views.find(&generator); found != _views.end()) found->second.ShowSpit();
    }

private:
    void PerformLoad() override {
        // try_emplace builds the view inside the map, as it can't be copied. The addresses serve
        // as keys, so the generators must not move before the clear.
        for (const Generator& generator : _mech.Generators())
            if (!generator.VisualItems().empty()) _views.try_emplace(&generator, generator);
        ListenTo(_mech.listener, *this);
    }
    void PerformClear() override { _views.clear(); }

    std::map<const Generator*, GeneratorView> _views;
};

} // namespace

extern const MechViewKind GENERATOR_VIEW = MechViewKindOf<GeneratorMechView, GeneratorMechGfx>;

} // namespace Quillmont::Game::M3
