/*
 * Shows boxes that change their picture with each hit, open at level 1 and throw their lollipops
 * on to the board. LollipopBoxMechView keeps an InnerLollipops for each box, which holds the
 * lollipops seen inside. When the box is destroyed they move to a layer of their own and wait
 * there; each flight then swaps one for a real tile view in TakeTile. That is why an
 * InnerLollipops has to outlast its box, and why lollipops must leave the box before its picture
 * ends.
 */
#include "base/Random.h"
#include "engine/mechs/transfer/LollipopBoxMech.h"
#include "game/match3/screen/IdleEventGenerator.h"
#include "game/match3/views/elements/AimedFlightView.h"
#include "game/match3/views/elements/ElementMechView.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {
namespace {

class LollipopBoxMechGfx final : public MechGfx<LollipopBoxMechGfx> {
public:
    static constexpr int LEVEL_COUNT = 3;
    ByAnimatorM3GfxAnimationPool lollipops{"LollipopBox_InnerLollipop"};
    ByActivationM3GfxAnimationPool ribbonFx{"LollipopBox_RibbonFx", 1}, boxFx{"LollipopBox_BoxFx", 1};
    M3GfxImagePool trails{"Tv_TileTrail"};
    M3Sprite goal = GetSprite("lollipopBox.png");

    M3GfxAnimation& GetBox(int level, Transform& parent) {
        M3GfxAnimation& box = _boxes.GetInstance(parent);
        // Levels count from 1 and sprites from 0: level 3 takes sprite 2, and level 0 is shown
        // like level 1.
        BodyOf(box).SetSprite(_sprites[static_cast<std::size_t>(std::clamp(level, 1, LEVEL_COUNT) - 1)]);
        // Set for every level, not just the open one, since a box from the pool may have served at
        // another level before.
        box.Display().Child(0).Child(0).Owner().SetActive(level < 2); // lies before what is inside
        return box;
    }
    M3GfxAnimation& GetLollipop(int colorId, Transform& parent) {
        M3GfxAnimation& lollipop = lollipops.GetInstance(parent);
        BodyOf(lollipop).SetSprite(colorId > 0 ? _lollipopSprites[colorId] : _plainLollipopSprite);
        return lollipop;
    }
    void Populate(LevelRound& round) override {
        // Room for 5 boxes at most, with 3 lollipops for each: 2 boxes ask for 6 lollipops, 8
        // boxes for 15.
        const int count = std::min(static_cast<int>(round.FindMech<LollipopBoxMech>()->Elements().size()), 5);
        lollipops.Populate(3 * count);
        ribbonFx.Populate(count);
        boxFx.Populate(count);
        trails.Populate(count);
    }

private:
    ByAnimatorM3GfxAnimationPool _boxes{"LollipopBox_Box"};
    std::vector<M3Sprite> _sprites = GetSprites("lollipopBox-", 1, LEVEL_COUNT);
    M3ColorSprites _lollipopSprites = GetColorSprites("lollipop-");
    M3Sprite _plainLollipopSprite = GetSprite("lollipop-gray");
};

/// What is seen in an open box. Each lollipop stays until its flight begins, also when the box has gone.
class InnerLollipops final : public IAimedFlightOrigin, public IIdleEventHandler {
public:
    InnerLollipops(const LollipopBox& box, M3GfxAnimation& picture) : _box(box), _picture(&picture) {
        _stirs.ActivateWithProgress();
    }
    // The idle generator holds a reference to this very object, so a copy would stir the wrong
    // one.
    InnerLollipops(const InnerLollipops&) = delete;

    /// Once the box is open.
    void Add(const char* state) {
        static constexpr struct {
            Vec3 place;
            int order;
        } SLOTS[] = {{{0.02f, 0.12f}, 3}, {{0.2f, 0.22f}, 1}, {{-0.18f, 0.2f}, 2}};
        for (std::size_t i = 0; i < _box.itemColorIds.size(); ++i) {
            // A fourth lollipop would share the first slot.
            const auto& slot = SLOTS[i % std::size(SLOTS)];
            M3GfxAnimation& lollipop =
                LollipopBoxMechGfx::Get().GetLollipop(_box.itemColorIds[i], _picture->Display().Child(0));
            lollipop.Display().SetLocalPosition(slot.place);
            lollipop.Display().SetLocalScale({SIZE, SIZE, 1});
            BodyOf(lollipop).SetOrder(slot.order);
            lollipop.PlayOnce(state);
            // Colours below 0 are kept as 0, in line with GetLollipop, which gives both the gray
            // sprite.
            _lollipops.push_back({std::max(_box.itemColorIds[i], 0), &lollipop});
        }
    }
    // Has to come before Add, which hangs lollipops on the current picture; those already added
    // are not moved over.
    void SetPicture(M3GfxAnimation& picture) { _picture = &picture; }
    void Play(const char* state) {
        // Idle stirring pauses until the picture's clip has ended, or it could cut into that clip.
        _stirs.Deactivate();
        _picture->PlayOnce(state, [this] { _stirs.Activate(); });
        for (const Lollipop& lollipop : _lollipops) lollipop.anim->PlayOnce(state);
    }
    /// They wait in the air for their flights.
    void LeaveBox() {
        // The picture is about to go with the box, and an idle event would still play on it.
        _stirs.Deactivate();
        for (const Lollipop& lollipop : _lollipops) {
            BoardView::TransferToExplosionLayer(lollipop.anim->Display(), Layers().explosion.fig2);
            lollipop.anim->PlayOnce("dip");
        }
    }
    /// Those that fly nowhere go with the box.
    void DropRest(std::size_t flightCount) {
        // Drops from the back: with 3 lollipops and 1 flight the last two go. With as many flights
        // as lollipops, or more, all stay.
        while (_lollipops.size() > flightCount) {
            _lollipops.back().anim->PlayOnceAndRelease("off");
            _lollipops.pop_back();
        }
    }

    // Swaps a waiting lollipop for the tile that flies. One of the tile's colour is preferred,
    // else the first is taken; with none left the tile starts from the flight's start point at its
    // normal size. The lollipop is erased, so that the next flight gets another.
    TileView& TakeTile(const AimedFlight& flight) override {
        TileView& view = TilesView::Get().CreateUnlinkedTileView(*flight.transferringTile, Layers().explosion.fig2);
        view.AddPositionUpdatingLock();
        view.ShowIdle();
        view.Display().SetLocalPosition(BoardView::GetLocalPosition(flight.startPoint));
        const int colorId = flight.transferringTile->ColorId();
        auto lollipop = std::ranges::find(_lollipops, colorId, &Lollipop::colorId);
        if (lollipop == _lollipops.end()) lollipop = _lollipops.begin();
        if (lollipop == _lollipops.end()) return view;
        // Both local positions belong to the same layer, provided that LeaveBox has run before.
        view.Display().SetLocalPosition(lollipop->anim->Display().LocalPosition());
        view.Display().SetLocalScale({SIZE, SIZE, 1});
        lollipop->anim->Release();
        _lollipops.erase(lollipop);
        return view;
    }

private:
    static constexpr float SIZE = 0.6f;
    struct Lollipop {
        int colorId;
        M3GfxAnimation* anim;
    };
    void HandleIdleEvent() override {
        _picture->PlayOnce("idle");
        for (const Lollipop& lollipop : _lollipops)
            lollipop.anim->PlayOnce("idle", {}, 1, 0, Base::Random::Shared().Range(0.0f, 0.1f));
    }

    const LollipopBox& _box;
    M3GfxAnimation* _picture;
    std::vector<Lollipop> _lollipops;
    IdleEventGenerator _stirs{*this, 6, 10};
};

/// Boxes that break open and throw lollipops on to the board.
class LollipopBoxMechView final : public ElementMechView<LollipopBoxMech, ILollipopBoxMechListener>,
                                  public IGoalAffectMechView {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(LollipopBox& box) override {
        constexpr float RIBBON_DELAY = 0.2f;
        M3GfxAnimation& picture = ShowChange(box, Layers().explosion.fig2, "off");
        InnerLollipops& inner = _inner.at(&box);
        inner.SetPicture(picture);
        if (box.level == 1) inner.Add("on");
        inner.Play("on");
        ShowBurst(LollipopBoxMechGfx::Get().ribbonFx.GetInstance(Layers().explosion.fx), PlaceOf(box), RIBBON_DELAY);
        PlayLevelClip("lollipopBox_hit");
    }
    /// Its flights have begun.
    void OnDestroyed(LollipopBox& box) override {
        InnerLollipops& inner = _inner.at(&box);
        // A box above level 1 was never opened, so its lollipops do not exist yet. They must be
        // added before LeaveBox and DropRest can deal with them.
        if (box.level > 1) inner.Add("idle"); // somebody took it as a whole
        inner.LeaveBox();
        inner.DropRest(static_cast<std::size_t>(std::ranges::count(_mech.Flights(), &box, &AimedFlight::origin)));
        ShowEnd(box, Layers().explosion.fig1, "off");
        ShowBurst(LollipopBoxMechGfx::Get().boxFx.GetInstance(Layers().explosion.fx), PlaceOf(box));
        PlayLevelClip("lollipopBox_open");
    }
    void OnFlightStarted(AimedFlight& flight) override {
        static constexpr AimedFlightManner MANNER{
            .leaveTime = 333, .ease = EEase::InOutQuad, .height = 1.2f, .riseTime = 333, .peakScale = 1.75f};
        // The cast holds because flights of this mech start from lollipop boxes. The entry in
        // _inner is still there when the box has gone.
        _flights.try_emplace(&flight, flight, _inner.at(static_cast<const LollipopBox*>(flight.origin)), MANNER,
                             LollipopBoxMechGfx::Get().trails);
    }
    void OnFlightDone(AimedFlight& flight) override {
        _flights.at(&flight).Finish();
        _flights.erase(&flight);
    }
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return LollipopBoxMechGfx::Get().goal; }

private:
    M3GfxAnimation& MakePicture(const LollipopBox& box) override {
        M3GfxAnimation& picture = LollipopBoxMechGfx::Get().GetBox(box.level, Layers().fig2);
        picture.GotoAndStop("idle");
        return picture;
    }
    void PerformLoad() override {
        ElementMechView::PerformLoad();
        // A box that is open from the start gets its lollipops at rest, without the opening clip.
        for (const LollipopBox* box : _mech.Elements())
            if (InnerLollipops& inner = _inner.try_emplace(box, *box, AnimOf(*box)).first->second; box->level == 1)
                inner.Add("idle");
    }
    bool ShowTap(const LollipopBox& box, GridPoint) override {
        _inner.at(&box).Play("tap");
        PlayLevelClip("lollipopBox_tap");
        return true;
    }
    void ShowRide(const LollipopBox& box, M3GfxAnimation&) override { _inner.at(&box).Play("conveyor"); }

    // Flight views are given references to these entries, and map entries keep their address when
    // others come or go.
    std::map<const LollipopBox*, InnerLollipops> _inner; ///< of those that have gone, too
    // Declared after _inner and so destroyed before it, as its views refer to entries there.
    std::map<const AimedFlight*, AimedFlightView> _flights;
};

} // namespace

extern const MechViewKind LOLLIPOP_BOX_VIEW = MechViewKindOf<LollipopBoxMechView, LollipopBoxMechGfx>;

} // namespace Quillmont::Game::M3
