/*
 * Shows film reels, whose picture depends on the level of the tile. The tile view takes a reel for
 * the current level when it loads, and at a change of level brings in a fresh one with a burst of
 * film at the middle of the tile. Reels and sprites come from the shared graphics object.
 */
#include "engine/mechs/tiles/FilmReelMech.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class FilmReelMechGfx final : public MechGfx<FilmReelMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"FilmReel_Element"};
    ByActivationM3GfxAnimationPool filmFx{"FilmReel_FilmFx", 0.9f};
    std::vector<M3Sprite> sprites = GetSprites("filmReel-", 1, FilmReelRules::LEVEL_COUNT);
    M3Sprite goal = GetSprite("filmReel.png");

    const M3Sprite& SpriteOf(int level) const {
        // Level 2 gives index 1. Level 0 is treated as 1, and a level above LEVEL_COUNT gets the
        // last sprite, so the index stays in range.
        return sprites[static_cast<std::size_t>(std::clamp(level, 1, FilmReelRules::LEVEL_COUNT) - 1)];
    }
    M3GfxAnimation& GetReel(int level, Transform& parent) {
        M3GfxAnimation& reel = elements.GetInstance(parent);
        // One pool serves all levels, so a reel used again may still carry the sprite of another
        // level.
        BodyOf(reel).SetSprite(SpriteOf(level));
        return reel;
    }
    void Populate(LevelRound& round) override {
        elements.Populate(static_cast<int>(round.FindMech<FilmReelMech>()->Tiles().size()) + 5);
        filmFx.Populate(4);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant tileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(SpriteOf(tileVariant.subId), parent);
    }
};

class FilmReelTileView final : public StirringTileView<LevelTile> {
public:
    FilmReelTileView() : StirringTileView({"reel_tap", "reel_hit"}) {}
    void ShowLevelChange() {
        // The tile must already hold its new level here, since the new reel is chosen by it.
        ShowExchange(FilmReelMechGfx::Get().GetReel(GetTile().level, Content()));
        ShowBurst(FilmReelMechGfx::Get().filmFx.GetInstance(Layers().explosion.fx),
                  BoardView::GetLocalPosition(GetTile().Pos(), 0.5f, 0.5f));
    }

private:
    void PerformLoad() override {
        _mainAnim = &FilmReelMechGfx::Get().GetReel(GetTile().level, Content());
        _mainAnim->GotoAndStop("idle");
    }
};

/// Film reels lose their film turn by turn.
class FilmReelMechView final : public TileElementMechView<FilmReelMech, FilmReelMechGfx, FilmReelTileView>,
                               public ITileFxColorProvideMechView {
public:
    using TileElementMechView::TileElementMechView;

    // Whatever its level was, a reel flies to the goal with the look of level 1.
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return FilmReelMechGfx::Get().SpriteOf(1); }
    bool NeedsPivotCorrectionForSpriteInGoalPanel(const Goal&) override { return true; }
    Color GetFxColorByTile(const Tile& tile) const override {
        // Level 2 and above burst in green, level 1 and below in grey.
        return static_cast<const LevelTile&>(tile).level > 1 ? Color{0.063f, 0.761f, 0.608f}
                                                             : Color{0.557f, 0.58f, 0.682f};
    }
};

} // namespace

extern const MechViewKind FILM_REEL_VIEW = MechViewKindOf<FilmReelMechView, FilmReelMechGfx, FilmReelTileView>;

} // namespace Quillmont::Game::M3
