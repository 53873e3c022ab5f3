/*
 * Shows bobbins, tiles whose thread is unwound level by level. Bobbin and thread are two pooled
 * animations, the thread hung inside the bobbin. When the level changes, BobbinTileView lets the
 * old thread play out, winds on the one for the new level and adds a burst of paper or a twist of
 * thread. The thread has a pool of its own, so blowing up, handing over or clearing the bobbin
 * gives the thread back first.
 */
#include "engine/mechs/tiles/BobbinMech.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class BobbinMechGfx final : public MechGfx<BobbinMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool bobbins{"Bobbin_Root"}, threads{"Bobbin_Thread"};
    ByActivationM3GfxAnimationPool paperFx{"Bobbin_PaperFx", 1};
    M3Sprite sprite = GetSprite("bobbin"), goal = GetSprite("bobbin.png");

    /// None on a bare one. Levels that do not exist look like the nearest.
    const M3Sprite* FindThreadSprite(int level, int colorId) const {
        if (level < 2) return nullptr;
        // The first set is for level 2, so level 3 is at index 1, and a level above LEVEL_COUNT
        // takes the last set.
        return &_threadSprites[static_cast<std::size_t>(std::min(level, BobbinRules::LEVEL_COUNT) - 2)][colorId];
    }
    static Transform& ThreadPlace(const Transform& bobbin) { return bobbin.Child(0).Child(0); }
    M3GfxAnimation& GetTwistFx(int colorId, Transform& parent) { return _twistFx.GetInstance(colorId, parent); }
    void Populate(LevelRound& round) override {
        const auto count = static_cast<int>(round.FindMech<BobbinMech>()->Tiles().size());
        bobbins.Populate(count + 5);
        // More threads than bobbins: while its level changes, a bobbin has two for a time, one
        // going off and one coming on.
        threads.Populate(count + 10);
        paperFx.Populate(3);
        _twistFx.Populate(3);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        SceneObject& image = SharedGfx::Get().CreateTileImage(sprite, parent);
        const ElementTileLevelMech::Element variant = BobbinRules::GetVariant(tileVariant.subId);
        // A variant without a colour takes the entry at 0. The thread becomes a child of the body,
        // so the returned body carries both.
        if (const M3Sprite* thread = FindThreadSprite(variant.level, variant.colorId.value_or(0))) {
            SceneObject& onIt = SharedGfx::Get().CreateTileImage(*thread, image.GetTransform());
            onIt.Find<SpriteRenderer>()->SetOrder(1);
        }
        return &image;
    }

private:
    using Pool = ByActivationM3GfxAnimationPool;
    std::array<M3ColorSprites, BobbinRules::LEVEL_COUNT - 1> _threadSprites = {
        GetColorSprites("bobbin-thread-2-"), GetColorSprites("bobbin-thread-3-"), GetColorSprites("bobbin-thread-4-")};
    M3ColorPools<Pool> _twistFx{
        [](int colorId) { return std::make_unique<Pool>(WithColorName("Bobbin_TwistFx-", colorId), 1.0f); }};
};

/// The bobbin, and the thread on it.
class BobbinTileView final : public ColoredTileView<StirringTileView<LevelTile>> {
public:
    BobbinTileView() : ColoredTileView({"bobbin_tap", "bobbin_hit"}) {}

    void ShowLevelChange() {
        if (!_mainAnim) return;
        // The tile already has its new level. One below LEVEL_COUNT means that the topmost level
        // has just gone: that hit tears paper, the later ones twist thread off.
        const int level = GetTile().level;
        const bool losesPaper = level == BobbinRules::LEVEL_COUNT - 1;
        // The old thread releases itself after its clip, which frees the field for AddThread. On a
        // bare bobbin AddThread leaves it null.
        if (M3GfxAnimation* thread = std::exchange(_thread, nullptr)) thread->PlayOnceAndRelease("off");
        AddThread(losesPaper ? 0.5f : 0.3f);
        Transform& display = _mainAnim->Display();
        if (losesPaper) {
            BobbinMechGfx::Get().paperFx.GetInstance(display).PlayOnceAndRelease(0.1f);
            PlayBetweenStirs("tap");
        } else {
            BobbinMechGfx::Get().GetTwistFx(_shownColorId, display).PlayOnceAndRelease();
            PlayBetweenStirs("twist");
        }
        PlayHitSound();
    }
    void ShowTapEffect() override {
        StirringTileView::ShowTapEffect();
        if (_thread) _thread->PlayOnce("tap");
    }
    M3PoolableGo* DisconnectAndGetView() override {
        ReleaseThread();
        return StirringTileView::DisconnectAndGetView();
    }
    void ShowBlow() override {
        ReleaseThread();
        StirringTileView::ShowBlow();
    }

private:
    void PerformLoad() override {
        _mainAnim = &BobbinMechGfx::Get().bobbins.GetInstance(Content());
        _mainAnim->GotoAndStop("idle");
        // Set before AddThread, which picks the sprite by it.
        _shownColorId = GetTile().ColorId();
        AddThread();
    }
    void PerformClear() override {
        ReleaseThread();
        StirringTileView::PerformClear();
    }
    /// With a delay it is wound up after that time.
    void AddThread(float delay = 0) {
        const M3Sprite* sprite = BobbinMechGfx::Get().FindThreadSprite(GetTile().level, _shownColorId);
        if (!sprite) return;
        _thread = &BobbinMechGfx::Get().threads.GetInstance(BobbinMechGfx::ThreadPlace(_mainAnim->Display()));
        BodyOf(*_thread).SetSprite(*sprite);
        // Until the delay is over it stands in the clip "on", not in the state in which its last
        // user left it.
        _thread->GotoAndStop(delay > 0 ? "on" : "tap");
        if (delay > 0) _thread->PlayOnce("on", {}, 1, 0, delay);
    }
    void ReleaseThread() {
        // The swap for null lets this run again without effect, as when a blow is followed by a
        // clear.
        if (M3GfxAnimation* thread = std::exchange(_thread, nullptr)) thread->Release();
    }

    M3GfxAnimation* _thread = nullptr; ///< none on a bare one
    int _shownColorId = 0;             ///< the last turn of thread has it when the tile has lost it
};

/// Bobbins are unwound.
class BobbinMechView final : public TileElementMechView<BobbinMech, BobbinMechGfx, BobbinTileView> {
public:
    using TileElementMechView::TileElementMechView;
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return BobbinMechGfx::Get().sprite; }
};

} // namespace

extern const MechViewKind BOBBIN_VIEW = MechViewKindOf<BobbinMechView, BobbinMechGfx, BobbinTileView>;

} // namespace Quillmont::Game::M3
