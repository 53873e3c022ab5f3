/*
 * Shows snow globes that lose snow when their level falls and gain it when the level rises. The
 * tile view remembers in _shownLevel what it last showed, compares it with the tile to tell a hit
 * from a mend, plays the matching effects and swaps the snow shortly after. The whirling snow is a
 * pooled particle system hung under the globe, so it is released whenever the globe is taken away,
 * cleared or given new snow.
 */
#include "base/Random.h"
#include "engine/mechs/tiles/SnowGlobeMech.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

constexpr int LEVEL_COUNT = SnowGlobeRules::LEVEL_COUNT, VARIATION_COUNT = SnowGlobeRules::VARIATION_COUNT;

class SnowGlobeMechGfx final : public MechGfx<SnowGlobeMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool globes{"SnowGlobe_Globe"};
    ByActivationM3GfxAnimationPool hitFx{"SnowGlobe_HitFx", 1}, mendFx{"SnowGlobe_MendFx", 1};
    ByActivationM3GfxAnimationPool risingSnow{"SnowGlobe_SnowUpFx", 2}, sinkingSnow{"SnowGlobe_SnowDownFx", 3};
    M3Sprite goal = GetSprite("snowGlobe.png");

    const M3Sprite& SpriteOf(int variation) const {
        return _sprites[static_cast<std::size_t>(std::clamp(variation, 1, VARIATION_COUNT) - 1)];
    }
    /// None in a clear one.
    M3Sprite SnowOf(int level) const {
        // The list begins with level 2, which takes index 0. Levels above LEVEL_COUNT use the
        // picture of the highest one.
        return level < 2 ? nullptr : _snows[static_cast<std::size_t>(std::min(level, LEVEL_COUNT) - 2)];
    }
    M3GfxParticleSystem& GetIdleSnow(int level, Transform& parent) {
        // Unlike SnowOf, this has an entry for level 1, too, so a clear globe still gets particles
        // of its own.
        return _idleSnow[static_cast<std::size_t>(std::clamp(level, 1, LEVEL_COUNT) - 1)].GetInstance(parent);
    }
    void Populate(LevelRound& round) override {
        const auto count = static_cast<int>(round.FindMech<SnowGlobeMech>()->Tiles().size());
        globes.Populate(count + 5);
        for (auto& pool : _idleSnow) pool.Populate(std::min(count, 5));
        // With 3 globes each of these pools gets 3, with 8 it gets 5.
        for (auto* pool : {&hitFx, &mendFx, &risingSnow, &sinkingSnow}) pool->Populate(std::min(count, 5));
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(SpriteOf(SnowGlobeRules::GetVariant(tileVariant.subId).variation),
                                                 parent);
    }

private:
    std::vector<M3Sprite> _sprites = GetSprites("snowGlobe-", 1, VARIATION_COUNT);
    std::vector<M3Sprite> _snows = GetSprites("snowGlobe-snow-", 2, LEVEL_COUNT);
    std::array<M3GfxParticleSystemPool, LEVEL_COUNT> _idleSnow{{
        {"SnowGlobe_SnowIdlePs_1", 1},
        {"SnowGlobe_SnowIdlePs_2", 1},
        {"SnowGlobe_SnowIdlePs_3", 1},
    }};
};

/// A shaken globe clears, and snows in again when it is left alone.
class SnowGlobeTileView final : public OneAnimTileView<SnowGlobeTile>, public ITappedTileView {
public:
    void ShowAppear(float) override {
        if (_idleSnow) _idleSnow->Play();
    }
    void ShowTapEffect() override {
        if (_mainAnim) _mainAnim->PlayOnce("tap", {}, 1, 0.2f);
        PlayLevelClip("snowGlobe_tap");
    }
    void ShowLevelChange() {
        const int level = GetTile().level;
        if (!_mainAnim || level == _shownLevel) return;
        SnowGlobeMechGfx& gfx = SnowGlobeMechGfx::Get();
        if (level < _shownLevel) {
            Play(gfx.hitFx, 0);
            Play(gfx.risingSnow, SNOW_DELAY);
            _mainAnim->PlayOnce("change", {}, 1, 0.1f);
            PlayLevelClip("snowGlobe_hit");
        } else {
            // The random delay keeps globes that mend together from doing so in step.
            Play(gfx.mendFx, Base::Random::Shared().Range(0.0f, 0.2f));
            Play(gfx.sinkingSnow, SNOW_DELAY);
            PlayLevelClip("snowGlobe_mend");
        }
        // Set at once and not in the delayed step, which reads it. If the level goes from 3 to 2
        // and, 0.1 s later, to 1, the step of the first change already shows level 1.
        _shownLevel = level;
        if (_idleSnow) _idleSnow->Stop();
        // By then the tile may be gone, or the view may show another one. The test for null is
        // needed, too, because a lost tile and a view without a tile would otherwise compare
        // equal.
        M3TimeLineScheduler::Get().AddAction(SNOW_DELAY, [this, tile = TileRef(GetTile())] {
            if (tile.Get() && tile.Get() == TryGetTile()) ShowSnow();
        });
    }
    void ShowBlow() override {
        // Cuts the globe loose from the view, so that it can play its end and release itself
        // without the tile.
        if (M3GfxAnimation* globe = static_cast<M3GfxAnimation*>(DisconnectAndGetView())) {
            BoardView::TransferToTileLayer(globe->Display());
            globe->PlayOnceAndRelease("off");
        }
        PlayLevelClip("snowGlobe_hit");
    }
    M3PoolableGo* DisconnectAndGetView() override {
        // The snow hangs under the globe and has to go back to its pool before the globe leaves.
        ReleaseSnow();
        return OneAnimTileView::DisconnectAndGetView();
    }

private:
    static constexpr float SNOW_DELAY = 0.3f;

    void PerformLoad() override {
        _mainAnim = &SnowGlobeMechGfx::Get().globes.GetInstance(Content());
        PartOf(*_mainAnim, 0).SetSprite(SnowGlobeMechGfx::Get().SpriteOf(GetTile().variation));
        _mainAnim->GotoAndStop("idle");
        // Has to come before ShowSnow, which picks the sprite and the particles by it.
        _shownLevel = GetTile().level;
        ShowSnow();
    }
    void PerformClear() override {
        ReleaseSnow();
        OneAnimTileView::PerformClear();
    }
    // Needs a loaded _mainAnim; ShowLevelChange and ShowSnow test for it first.
    Transform& Body() const { return _mainAnim->Display().Child(0); }
    void Play(ByActivationM3GfxAnimationPool& effect, float delay) {
        effect.GetInstance(Body()).PlayOnceAndRelease(delay);
    }
    /// What lies in the globe, and what whirls above it.
    void ShowSnow() {
        ReleaseSnow();
        if (!_mainAnim) return;
        PartOf(*_mainAnim, 1).SetSprite(SnowGlobeMechGfx::Get().SnowOf(_shownLevel));
        _idleSnow = &SnowGlobeMechGfx::Get().GetIdleSnow(_shownLevel, Body());
        _idleSnow->Play();
    }
    void ReleaseSnow() {
        if (M3GfxParticleSystem* snow = std::exchange(_idleSnow, nullptr)) snow->Release();
    }

    M3GfxParticleSystem* _idleSnow = nullptr;
    int _shownLevel = 0;
};

class SnowGlobeMechView final
    : public TileElementMechView<SnowGlobeMech, SnowGlobeMechGfx, SnowGlobeTileView, SnowGlobeTile>,
      public ITileFxColorProvideMechView {
public:
    using TileElementMechView::TileElementMechView;

    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        return SnowGlobeMechGfx::Get().SpriteOf(
            static_cast<const SnowGlobeTile*>(std::get<const Tile*>(element))->variation);
    }
    Color GetFxColorByTile(const Tile&) const override { return {0.19f, 0.49f, 0.62f}; }
};

} // namespace

extern const MechViewKind SNOW_GLOBE_VIEW = MechViewKindOf<SnowGlobeMechView, SnowGlobeMechGfx, SnowGlobeTileView>;

} // namespace Quillmont::Game::M3
