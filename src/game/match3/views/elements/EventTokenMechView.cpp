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

/// A token on a tile. It bobs now and then, and moves with the tile until that is gone.
class EventTokenTileView final : public ITileViewElement, public IIdleEventHandler, public Base::Trackable {
public:
    explicit EventTokenTileView(TileView& host)
        : _host(&host), _token(EventTokenMechGfx::Get().tokens.GetInstance(host.ContentDisplay())) {
        _token.GotoAndStop("Idle");
        _idleEvents.ActivateWithProgress();
        host.AddElement(*this);
        _hostRelease = host.BeforeReleaseEvent.Subscribe(Bind(this, &EventTokenTileView::OnBeforeTileViewRelease));
    }
    ~EventTokenTileView() {
        if (_host) _host->RemoveElement(*this);
    }

    void ShowIdle() override { _idleEvents.Activate(); }
    void Freeze() override { _idleEvents.Deactivate(); }
    void Unfreeze() override { _idleEvents.Activate(); }
    void ShowConveyor() override {
        _token.PlayOnce("Conveyor", [this] { _token.GotoAndStop("Idle"); });
    }
    void HandleIdleEvent() override { _token.PlayOnce("Idle"); }

    /// It pops off, and tells how much it was worth.
    void ShowDestroy() {
        constexpr float LABEL_DELAY = 0.25f;
        _idleEvents.Deactivate();
        BoardView::TransferToTileLayer(_token.Display());
        _token.PlayOnceAndRelease("Off");
        const int count = ILevelGame::Get().EventTokensOfTile();
        M3GfxAnimation& label = EventTokenMechGfx::Get().destroyTokens.GetInstance(Layers().explosion.fx);
        label.Display().SetLocalPosition(_token.Display().LocalPosition());
        label.Display().Owner().FindInChildren<Label>(true)->SetText(Base::Format("+{0}", count));
        ILevelGame::Get().AddEventTokens(count);
        label.PlayOnceAndRelease(LABEL_DELAY);
    }

private:
    void OnBeforeTileViewRelease() {
        _host->RemoveElement(*this);
        _host = nullptr;
    }

    TileView* _host;
    M3GfxAnimation& _token;
    IdleEventGenerator _idleEvents{*this, 16, 25};
    Base::Subscription _hostRelease;
};

class EventTokenMechView final : public MechViewOf<EventTokenMech>, public IEventTokenMechListener {
public:
    using MechViewOf::MechViewOf;

    void OnTokenAddedToTile(Tile& tile) override {
        if (TileView* host = TilesView::Get().GetTileViewByModel(&tile)) _tokens.try_emplace(&tile, *host);
    }
    void OnDestroyToken(Tile& tile) override {
        const auto found = _tokens.find(&tile);
        if (found == _tokens.end()) return;
        found->second.ShowDestroy();
        _tokens.erase(found);
    }

private:
    void PerformLoad() override {
        for (Tile* tile : _mech.TokenedTiles()) OnTokenAddedToTile(*tile);
        if (_mech.IsEnabled())
            Keep(TilesView::Get().TileViewAddedEvent.Subscribe(Bind(this, &EventTokenMechView::OnTileViewAdded)));
        ListenTo(_mech.listener, *this);
    }
    void PerformClear() override { _tokens.clear(); }
    void OnTileViewAdded(Tile& tile, TileView&) {
        if (tile.IsSimpleTile() && _mech.IsTileContainsToken(tile)) OnTokenAddedToTile(tile);
    }

    std::map<const Tile*, EventTokenTileView> _tokens;
};

} // namespace

extern const MechViewKind EVENT_TOKEN_VIEW = MechViewKindOf<EventTokenMechView, EventTokenMechGfx>;

} // namespace Quillmont::Game::M3
