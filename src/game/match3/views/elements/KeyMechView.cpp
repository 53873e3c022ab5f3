#include "base/Random.h"
#include "engine/mechs/tiles/KeyMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/HollowMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class KeyMechGfx final : public MechGfx<KeyMechGfx> {
public:
    static constexpr int VARIATION_COUNT = 4;
    ByAnimatorM3GfxAnimationPool elements{"Key_Element"}, receiverMarks{"Key_ReceiverMark"};
    std::vector<M3Sprite> sprites = GetSprites("key-", 1, VARIATION_COUNT);

    void Populate(LevelRound& round) override {
        elements.Populate(static_cast<int>(round.FindMech<KeyMech>()->Tiles().size()) + 5);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(sprites.back(), parent);
    }
};

SpriteRenderer& PictureOf(const M3GfxAnimation& key) {
    return *key.Display().Child(0).Child(0).Owner().Find<SpriteRenderer>();
}

/// No two keys need look alike.
class KeyTileView final : public OneAnimTileView<Tile>, public ITappedTileView {
public:
    M3Sprite GetSprite() const { return _mainAnim ? PictureOf(*_mainAnim).GetSprite() : nullptr; }

    void ShowAppear(float) override { ShowIdle(); }
    void ShowIdle() override {
        TileView::ShowIdle();
        if (_mainAnim) _mainAnim->PlayLoop("idle");
    }
    void ShowBlow() override {} // it leaves for its goal
    void ShowTapEffect() override {
        if (_mainAnim) _mainAnim->PlayOnce("tap", [this] { ShowIdle(); });
        PlayLevelClip("key_tap");
    }

private:
    void PerformLoad() override {
        KeyMechGfx& gfx = KeyMechGfx::Get();
        const int variation = Base::Random::Shared().Range(0, KeyMechGfx::VARIATION_COUNT);
        _mainAnim = &gfx.elements.GetInstance(Content());
        PictureOf(*_mainAnim).SetSprite(gfx.sprites[static_cast<std::size_t>(variation)]);
    }
    void PerformClear() override {
        PlayLevelClip("key_destroy");
        OneAnimTileView::PerformClear();
    }
    void PerformUnfreeze() override {
        if (_mainAnim) _mainAnim->PlayLoopFromPos("idle", 0);
    }
};

/// Keys, and marks on the cells that they are to be brought to.
class KeyMechView final : public MechViewOf<KeyMech>, public ISpriteGoalFlyView, public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    Goal* FindGoalForTileFly(Tile&) override { return _mech.MainGoal(); }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("key.png"); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        const auto* view = TilesView::Get().GetTileViewAs<KeyTileView>(std::get<const Tile*>(element));
        return view ? view->GetSprite() : nullptr;
    }
    Color GetFxColorByTile(const Tile&) const override { return {0.569f, 0.757f, 0.835f}; }

private:
    void PerformLoad() override {
        for (const BoardCell* cell : _mech.ReceiverCells()) {
            M3GfxAnimation& mark = KeyMechGfx::Get().receiverMarks.GetInstance(Layers().front);
            mark.Display().SetLocalPosition(BoardView::GetCellCenter(cell->Pos()));
            mark.PlayLoop("idle");
            _marks.emplace(cell, &mark);
        }
    }
    /// A mark in a hidden cell shows when that cell does.
    void PerformPostLoad() override {
        auto* hollow = LevelRoundView::Get().GetMechView<HollowMechView>();
        if (!hollow) return;
        for (const auto& [cell, mark] : _marks) mark->Display().Owner().SetActive(!hollow->HasElementAtCell(*cell));
        Keep(hollow->ElementRemoveEvent.Subscribe(Bind(this, &KeyMechView::OnHollowRemoved)));
    }
    void OnHollowRemoved(BoardCell& cell) {
        if (const auto mark = _marks.find(&cell); mark != _marks.end()) mark->second->Display().Owner().SetActive(true);
    }

    std::map<const BoardCell*, M3GfxAnimation*> _marks; ///< by their receivers
};

} // namespace

extern const MechViewKind KEY_VIEW = MechViewKindOf<KeyMechView, KeyMechGfx, KeyTileView>;

} // namespace Quillmont::Game::M3
