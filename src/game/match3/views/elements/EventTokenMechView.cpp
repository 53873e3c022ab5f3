/*
 * Shows the event tokens that lie on tiles, and how they pop off. A token view hangs on the view
 * of its tile and listens for its release; whichever of the two ends first, LetGo cuts the tie and
 * gives the animation back. The mech view finds token views by their tiles and sets finished ones
 * aside until the round is cleared. It also watches for new tile views, so that a token gets its
 * picture when the view of its tile comes later.
 */
#include "engine/mechs/flow/EventTokenMech.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game::M3 {
namespace {

class EventTokenMechGfx final : public MechGfx<EventTokenMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool tokens{"Token"}, destroyTokens{"DestroyToken"};
    void Populate(LevelRound&) override {
        tokens.Populate(10);
        destroyTokens.Populate(5);
    }
};

/// A token on a tile. It bobs now and then, and moves with the view of the tile until one of them is gone. It is kept
/// to the end of the round, since its events come late.
class EventTokenTileView final : public ITileViewElement, public IIdleEventHandler, public Base::Trackable {
public:
    explicit EventTokenTileView(TileView& host)
        : _host(&host), _token(&EventTokenMechGfx::Get().tokens.GetInstance(host.ContentDisplay())) {
        _token->GotoAndStop("Idle");
        _idleEvents.ActivateWithProgress();
        host.AddElement(*this);
        _hostRelease = host.BeforeReleaseEvent.Subscribe(Bind(this, &EventTokenTileView::LetGo));
    }
    ~EventTokenTileView() { LetGo(); }

    void ShowIdle() override { _idleEvents.Activate(); }
    void Freeze() override { _idleEvents.Deactivate(); }
    void Unfreeze() override { _idleEvents.Activate(); }
    void ShowConveyor() override {
        // The callback holds the animation and not this view, whose own pointer may be null by
        // then.
        _token->PlayOnce("Conveyor", [token = _token] { token->GotoAndStop("Idle"); });
    }
    void HandleIdleEvent() override { _token->PlayOnce("Idle"); }

    /// It pops off, and tells how much it was worth.
    void ShowDestroy() {
        constexpr float LABEL_DELAY = 0.25f;
        const int count = ILevelGame::Get().EventTokensOfTile();
        // This stands before the check below, so the tokens are counted even if there is no
        // picture left to pop.
        ILevelGame::Get().Book().AddEventToken(count);
        if (!_token) return;
        // With the field emptied, the LetGo that follows in Retire does not release the same
        // animation a second time.
        M3GfxAnimation& token = *std::exchange(_token, nullptr);
        BoardView::TransferToTileLayer(token.Display());
        token.PlayOnceAndRelease("Off");
        M3GfxAnimation& label = EventTokenMechGfx::Get().destroyTokens.GetInstance(Layers().explosion.fx);
        label.Display().SetLocalPosition(token.Display().LocalPosition());
        label.Display().Owner().FindInChildren<Label>(true)->SetText(Base::Format("+{0}", count));
        label.PlayOnceAndRelease(LABEL_DELAY);
    }
    /// The view of the tile may be shown for another one next.
    void LetGo() {
        // This can run more than once: when the host is released, on Retire and on destruction.
        // The exchanges leave null behind, so a repeated call finds nothing more to remove or
        // release.
        _idleEvents.Deactivate();
        if (TileView* host = std::exchange(_host, nullptr)) host->RemoveElement(*this);
        if (M3GfxAnimation* token = std::exchange(_token, nullptr)) token->Release();
    }

private:
    TileView* _host;
    M3GfxAnimation* _token; ///< none once it has left the tile
    IdleEventGenerator _idleEvents{*this, 16, 25};
    Base::Subscription _hostRelease;
};

class EventTokenMechView final : public MechViewOf<EventTokenMech>, public IEventTokenMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnTokenAddedToTile(Tile& tile) override {
        Retire(tile); // of a view that has gone
        // An old entry would make try_emplace do nothing, which is why it is retired first. If the
        // tile has no view yet, OnTileViewAdded can add the token later.
        if (TileView* host = TilesView::Get().GetTileViewByModel(&tile)) _tokens.try_emplace(&tile, *host);
    }
    void OnDestroyToken(Tile& tile) override {
        const auto found = _tokens.find(&tile);
        if (found == _tokens.end()) return;
        // The pop must come before Retire, which would otherwise give the token back to its pool
        // unseen.
        found->second.ShowDestroy();
        Retire(tile);
    }

private:
    void PerformLoad() override {
        for (Tile* tile : _mech.TokenedTiles()) OnTokenAddedToTile(*tile);
        if (_mech.IsEnabled())
            Keep(TilesView::Get().TileViewAddedEvent.Subscribe(Bind(this, &EventTokenMechView::OnTileViewAdded)));
        ListenTo(_mech.listener, *this);
    }
    void PerformClear() override {
        _tokens.clear();
        _retired.clear();
    }
    void Retire(const Tile& tile) {
        // Taking out the whole node leaves the object at its address. The idle events and the
        // subscription to the host refer to that address, so the object must not be moved.
        if (auto token = _tokens.extract(&tile)) {
            token.mapped().LetGo();
            _retired.push_back(std::move(token));
        }
    }
    void OnTileViewAdded(Tile& tile, TileView&) {
        if (tile.IsSimpleTile() && _mech.IsTileContainsToken(tile)) OnTokenAddedToTile(tile);
    }

    std::map<const Tile*, EventTokenTileView> _tokens;
    std::vector<decltype(_tokens)::node_type> _retired;
};

} // namespace

extern const MechViewKind EVENT_TOKEN_VIEW = MechViewKindOf<EventTokenMechView, EventTokenMechGfx>;

} // namespace Quillmont::Game::M3
