/*
 * Draws the bubbles around tiles and keeps them in step with the BubbleMech and the views of its
 * tiles. Loading gives a bubble to each bubbled tile that has a view by then, and
 * TileViewAddedEvent brings the later ones. A bubble joins the tile's view as an element and drops
 * out when that view is released, though its map entry may stay on. When the mech reports a bubble
 * destroyed, the animation is cut loose to burst alone and the entry is erased.
 */
#include "engine/mechs/covers/BubbleMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {
namespace {

class BubbleMechGfx final : public MechGfx<BubbleMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Bubble_Element"};
    ByActivationM3GfxAnimationPool drops{"Bubble_Fx", 1};

    void Populate(LevelRound& round) override {
        // Five spare elements beyond the bubbles at the start: 12 bubbled tiles give 17.
        elements.Populate(static_cast<int>(round.FindMech<BubbleMech>()->BubbledTiles().size()) + 5);
        drops.Populate(16);
    }
};

/// A bubble around a tile. It moves with the view of the tile, and goes back to its pool with it: the view may be shown
/// for another tile next.
class BubbleView final : public ITileViewElement, public Base::Trackable {
public:
    explicit BubbleView(TileView& host)
        : _host(&host), _anim(&BubbleMechGfx::Get().elements.GetInstance(host.ContentDisplay())) {
        ShowIdle();
        host.AddElement(*this);
        _hostRelease = host.BeforeReleaseEvent.Subscribe(Bind(this, &BubbleView::LetGo));
    }
    ~BubbleView() { LetGo(); }

    void ShowIdle() override { _anim->PlayLoop("idle"); }
    void Freeze() override { _anim->GotoAndStop("idle"); }
    void Unfreeze() override { _anim->PlayLoopFromPos("idle", 0); }
    void ShowConveyor() override { PlayThenIdle("conveyor"); }

    bool IsShown() const { return _anim; }
    void ShowTap() { PlayThenIdle("tap"); }
    /// It bursts in its place while the tile goes its own way.
    void ShowBurst() {
        // The move to the tile layer comes first, so that LocalPosition() is read in that layer
        // for the burst. The exchange below empties _anim, so LetGo() will not release an
        // animation that releases itself after "destroy".
        BoardView::TransferToTileLayer(_anim->Display());
        M3::ShowBurst(BubbleMechGfx::Get().drops.GetInstance(Layers().explosion.fx), _anim->Display().LocalPosition());
        std::exchange(_anim, nullptr)->PlayOnceAndRelease("destroy");
    }

private:
    void PlayThenIdle(const char* state) {
        _anim->PlayOnce(state, [this] { ShowIdle(); });
    }
    void LetGo() {
        // Both pointers are emptied as they are used, so a release event followed by the
        // destructor does the work once.
        if (TileView* host = std::exchange(_host, nullptr)) host->RemoveElement(*this);
        if (M3GfxAnimation* anim = std::exchange(_anim, nullptr)) anim->Release();
    }

    TileView* _host;
    M3GfxAnimation* _anim; ///< none once the view of the tile has gone
    Base::Subscription _hostRelease;
};

class BubbleMechView final : public MechViewOf<BubbleMech>,
                             public IBubbleMechListener,
                             public IGoalAffectMechView,
                             public ITappedMechView {
public:
    using MechViewOf::MechViewOf;

    void OnBubbleDestroy(Tile& tile) override {
        BubbleView* bubble = FindBubble(&tile);
        if (bubble) bubble->ShowBurst();
        // Erased after the burst: the destructor takes the bubble off its host, and would release
        // the animation at once if ShowBurst() had not taken it over.
        _bubbles.erase(&tile);
        if (bubble) PlayLevelClip("bubble_destroy");
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("bubble.png"); }
    int TapEffectOrder() const override { return BUBBLE; }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        BubbleView* bubble = FindBubble(tapCell.fixedTile);
        if (!bubble) return false;
        bubble->ShowTap();
        PlayLevelClip("bubble_tap");
        return true;
    }

private:
    void PerformLoad() override {
        for (Tile* tile : _mech.BubbledTiles())
            if (TileView* view = TilesView::Get().GetTileViewByModel(tile)) OnTileViewAdded(*tile, *view);
        Keep(TilesView::Get().TileViewAddedEvent.Subscribe(Bind(this, &BubbleMechView::OnTileViewAdded)));
        ListenTo(_mech.listener, *this);
    }
    void PerformClear() override { _bubbles.clear(); }

    // A bubble whose tile view has gone counts as not found. So does a null tile, since the keys
    // are addresses of real tiles; a cell without a fixed tile needs no check.
    BubbleView* FindBubble(const Tile* tile) {
        const auto found = _bubbles.find(tile);
        return found != _bubbles.end() && found->second.IsShown() ? &found->second : nullptr;
    }
    void OnTileViewAdded(Tile& tile, TileView& view) {
        if (!_mech.HasBubble(tile)) return;
        // try_emplace() leaves an existing entry as it is, so without the erase the new view would
        // get no bubble.
        _bubbles.erase(&tile); // of a view that has gone
        _bubbles.try_emplace(&tile, view);
    }

    std::map<const Tile*, BubbleView> _bubbles;
};

} // namespace

extern const MechViewKind BUBBLE_VIEW = MechViewKindOf<BubbleMechView, BubbleMechGfx>;

} // namespace Quillmont::Game::M3
