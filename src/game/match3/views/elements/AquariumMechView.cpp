/*
 * Shows fish food flying to aquariums, being shaken out above them and eaten by two fish in each
 * tank. The mech view turns engine events into flights, kept by tile id, and hands landings to the
 * `AquariumView` of the target. That view passes them on to its `Fish`, which run a small cycle of
 * moods driven by the ends of their animations. Much of the show runs on delayed callbacks, so
 * tank views stay in the map for as long as the mech view lives, even after removal.
 */
#include "base/Random.h"
#include "engine/mechs/transfer/AquariumMech.h"
#include "game/match3/views/elements/CollectorFlight.h"
#include "game/match3/views/elements/TileElementView.h"
#include "platform/ui/Label.h"
#include <numbers>

namespace Quillmont::Game::M3 {
namespace {

class AquariumMechGfx final : public MechGfx<AquariumMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool fishFoods{"Aquarium_FishFood"}, tanks{"Aquarium_Aquarium"}, fish{"Aquarium_Fish"},
        seaweeds{"Aquarium_Seaweeds"};
    ByActivationM3GfxAnimationPool crumbFx{"Aquarium_FishFoodCrumbFx", 1.5f}, splashFx{"Aquarium_WaterSplashFx", 0.9f},
        circleFx{"Aquarium_WaterCircleFx", 1.3f};
    M3GfxImagePool carriers{"Transfer_Carrier"};
    M3Sprite foodSprite = GetSprite("aquarium-fish-food"), goal = GetSprite("aquarium.png");

    void Populate(LevelRound& round) override {
        // One for each tile of the mech at the start, and five to spare.
        fishFoods.Populate(static_cast<int>(round.FindMech<AquariumMech>()->Tiles().size()) + 5);
        crumbFx.Populate(4);
        splashFx.Populate(4);
        circleFx.Populate(6);
        carriers.Populate(3);
    }
    SceneObject* TryCreateTileVariantImage(TileVariant, Transform& parent) override {
        return &SharedGfx::Get().CreateTileImage(foodSprite, parent);
    }
};

// Appearing and blowing show nothing here: food that is sent off leaves as a picture taken by
// `OnFishFoodTransferringStarted`.
class FishFoodTileView final : public OneAnimTileView<Tile>, public ITappedTileView {
public:
    void ShowAppear(float) override {}
    void ShowBlow() override {}
    void ShowTapEffect() override {
        if (_mainAnim) _mainAnim->PlayOnce("tap");
        PlayLevelClip("fishFood_tap");
    }

private:
    void PerformLoad() override {
        _mainAnim = &AquariumMechGfx::Get().fishFoods.GetInstance(Content());
        _mainAnim->GotoAndStop("idle");
    }
};

/// Swims, and comes to eat when something is there.
class Fish {
public:
    /// The left one lies before the right one, and both look to the middle.
    Fish(bool isLeft, Transform& tank) : _anim(AquariumMechGfx::Get().fish.GetInstance(tank)) {
        Base::Random& random = Base::Random::Shared();
        const float side = isLeft ? -1.0f : 1.0f, size = random.Range(0.8f, 1.0f);
        _anim.Display().SetLocalPosition({side * random.Range(0.26f, 0.41f), random.Range(-0.17f, 0.0f), 0});
        // The sprite looks right when unmirrored, so the right fish gets a negative x scale. A
        // size of 0.9 gives 0.9 for the left fish and -0.9 for the right one.
        _anim.Display().SetLocalScale({-side * size, size, 1});
        BodyOf(_anim).SetOrder(isLeft ? 16 : 11);
        Swim();
    }
    // Callbacks hold `this`, so a fish must stay where it was built.
    Fish(const Fish&) = delete;

    void ShowTap() {
        // A tap does not disturb a meal. The mood stays calm while it plays, so food can still
        // call the fish away from it.
        if (_mood == EMood::Calm) Play("tap", 0.06f, [this] { Swim(); });
    }
    void GoToEat() {
        constexpr int MORE_BITES = 3;
        // Food that lands during a meal prolongs it. If it comes during the only bite, the count
        // goes from 1 to 4, and three more follow the current one. A fish still on its way gets
        // nothing extra, while a calm or leaving one starts anew with one bite.
        if (_mood == EMood::Eating) _bitesLeft += MORE_BITES;
        if (_mood == EMood::Eating || _mood == EMood::Coming) return;
        _mood = EMood::Coming;
        _bitesLeft = 1;
        // The random delay keeps the two fish of a tank from starting in step.
        Play("pre-eat", Base::Random::Shared().Range(0.0f, 0.4f), [this] { Bite(); });
    }
    void ShowRemoval() { _anim.PlayOnce("off", {}, 1, 0.2f); }
    void Release() { _anim.Release(); }

private:
    // The moods follow one another in this order and return to calm; new food can turn a leaving
    // fish back to coming.
    enum class EMood { Calm, Coming, Eating, Leaving };

    void Play(const char* state, float delay, M3Action onDone, float speed = 1) {
        constexpr float CROSS_FADE = 0.2f;
        _anim.PlayOnce(state, onDone, speed, CROSS_FADE, delay);
    }
    void Swim() {
        _mood = EMood::Calm;
        _anim.PlayLoopWithRandomSpeed("idle", 1.2f, true, 0.2f);
    }
    void Bite() {
        _mood = EMood::Eating;
        Play(
            "eat", 0,
            [this] {
                // Each bite starts the next from its own end, with a new random speed, until the
                // count is used up.
                if (--_bitesLeft > 0) return Bite();
                _mood = EMood::Leaving;
                Play("post-eat", 0, [this] { Swim(); });
            },
            Base::Random::Shared().Range(0.65f, 1.0f));
    }

    M3GfxAnimation& _anim;
    EMood _mood = EMood::Calm;
    int _bitesLeft = 0;
};

/// A tank with two fish, and how much they still want.
class AquariumView {
public:
    // The weeds and the fish are placed under the first child of the tank, so `_anim` must be set
    // up before them. Members are built in the order of their declaration, which has to stay as it
    // is.
    explicit AquariumView(const Aquarium& aquarium)
        : _aquarium(aquarium),
          _anim(AquariumMechGfx::Get().tanks.GetInstance(Layers().fig2)),
          _seaweeds(AquariumMechGfx::Get().seaweeds.GetInstance(_anim.Display().Child(0))),
          _left(true, _anim.Display().Child(0)),
          _right(false, _anim.Display().Child(0)) {
        _anim.Display().SetLocalPosition(Place());
        _anim.GotoAndStop("idle");
        const bool isMirrored = Base::Random::Shared().Value() >= 0.5f;
        _seaweeds.Display().SetLocalPosition({0, GROUND, 0});
        _seaweeds.Display().SetLocalScale({isMirrored ? -1.0f : 1.0f, 1, 1});
        _seaweeds.PlayLoop("idle");
        ShowCounter();
    }
    Vec3 Place() const { return BoardView::GetLocalPosition(_aquarium.rect.CenterPoint()); }

    void ShowCounter() {
        // The lookups depend on the order of children in the tank object: under the panel, the
        // number comes first and the sign for a complete tank second.
        const Transform& panel = _anim.Display().Child(0).Child(0);
        const bool isComplete = _aquarium.counter < 1;
        panel.Child(0).Owner().Get<Label>().SetText(isComplete ? "" : std::to_string(_aquarium.counter));
        Transform& sign = panel.Child(1);
        // The sign pops up only when it was hidden, so further calls at zero do not start it
        // again.
        if (isComplete && !sign.Owner().IsActive()) {
            constexpr float SIGN_TIME = 0.3f, START_SCALE = 0.2f;
            sign.SetLocalScale({START_SCALE, START_SCALE, 1});
            M3TweenManager::Get().AddTween(Tweens::Scale(sign, 1, SIGN_TIME).SetEase(EEase::OutBack));
        }
        sign.Owner().SetActive(isComplete);
    }
    bool IsRemoved() const { return _isRemoved; }
    void ShowTap() {
        _anim.PlayOnce("tap");
        _left.ShowTap();
        _right.ShowTap();
    }
    void SendFishToEat() {
        // The call comes with a delay after a landing, and the tank may have been removed in
        // between.
        if (_isRemoved) return;
        _left.GoToEat();
        _right.GoToEat();
    }
    /// Of several landings that follow each other only the last one makes circles.
    void ScheduleCircles(float delay) {
        // Each call raises the id and so outdates those before it. For landings at 0 and 0.5 s,
        // the callback at 1.133 s holds id 1 while the current one is 2, and only the one at 1.633
        // s shows circles.
        M3TimeLineScheduler::Get().AddAction(delay, [this, id = ++_circlesId] {
            if (id == _circlesId && !_isRemoved) ShowCircles();
        });
    }
    /// Once: one that a page leaves behind goes without a beginning.
    void ShowRemoval() {
        // Both the start and the end of a removal lead here; the second call must not restart the
        // animation or release things twice.
        if (std::exchange(_isRemoved, true)) return;
        _left.ShowRemoval();
        _right.ShowRemoval();
        _seaweeds.PlayOnce("off", {}, 1, 0.2f);
        _anim.PlayOnce("off", [this] {
            // Weeds and fish hang under the tank, so they go back to their pools before it does.
            _seaweeds.Release();
            _left.Release();
            _right.Release();
            _anim.Release();
        });
    }

private:
    static constexpr float GROUND = -0.66f; ///< of the tank, from its middle

    void ShowCircles() {
        constexpr float PI_2 = 2 * std::numbers::pi_v<float>;
        // Distances from the middle as shares of the ellipse, with a delay in seconds. The bands
        // do not overlap, so the circles spread outwards one after another.
        constexpr struct {
            float least, most, delay;
        } CIRCLES[] = {{0, 0.25f, 0}, {0.33f, 0.66f, 0.1f}, {0.75f, 1, 0.3f}};
        Base::Random& random = Base::Random::Shared();
        float angle = random.Range(0.0f, PI_2);
        for (const auto& circle : CIRCLES) {
            const float radius = random.Range(circle.least, circle.most);
            ShowBurst(AquariumMechGfx::Get().circleFx.GetInstance(Layers().explosion.fx),
                      Place() + Vec3{std::cos(angle) * radius * 0.52f, std::sin(angle) * radius * 0.06f + 0.72f, 0},
                      circle.delay);
            angle += PI_2 / 3;
        }
    }

    // Only referred to, so the model must live as long as this view.
    const Aquarium& _aquarium;
    M3GfxAnimation &_anim, &_seaweeds;
    Fish _left, _right;
    int _circlesId = 0;
    bool _isRemoved = false;
};

/// Fish food flies to the tanks, and is shaken out above them.
class AquariumMechView final : public MechViewOf<AquariumMech>,
                               public IAquariumMechListener,
                               public IGoalAffectMechView,
                               public ITappedMechView,
                               public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    void OnFishFoodTransferringStarted(Tile& fishFood, Aquarium& targetAquarium, int duration) override {
        constexpr float SHOW_TIME = 1, HOP_TIME = 0.6f, HEIGHT = 1.4f; // the engine waits for the show, too
        // Without a picture there is no entry in `_flights`, and the finishing call for this tile
        // then does nothing.
        M3GfxAnimation* food = TakePictureOf(fishFood);
        if (!food) return;
        AquariumView& aquarium = _aquariums.at(&targetAquarium);
        // `duration` is in milliseconds and includes the show above the tank: 1600 leaves 0.6 s
        // for the flight.
        const float flyTime = static_cast<float>(duration) / 1000 - SHOW_TIME;
        CollectorFlight flight(*food, AquariumMechGfx::Get().carriers.GetInstance(Layers().explosion.fig1),
                               aquarium.Place(), flyTime);
        // The hop ends 1.4 above the place of the tank, the height at which `ShowCrumble` lets the
        // crumbs fall.
        flight.AddHop(HOP_TIME, {.height = flight.HopCoef() + HEIGHT, .end = HEIGHT, .fall = EEase::OutQuad});
        _flights.emplace(fishFood.Id(), flight);
        // The flight is looked up again by id, since it may have been finished and erased by then.
        // The tank can be held by reference, because map entries do not move and none is erased.
        M3TimeLineScheduler::Get().AddAction(flyTime, [this, id = fishFood.Id(), &aquarium] {
            if (const auto landed = _flights.find(id); landed != _flights.end()) ShowCrumble(landed->second, aquarium);
        });
        PlayLevelClip("fishFood_fly");
    }
    void OnFishFoodTransferringFinished(int fishFoodId, Aquarium&) override {
        const auto flight = _flights.find(fishFoodId);
        if (flight == _flights.end()) return;
        // The flight is ended before its entry goes, as the erase destroys the object.
        flight->second.End();
        _flights.erase(flight);
    }
    void OnAquariumCounterChanged(Aquarium& aquarium) override { _aquariums.at(&aquarium).ShowCounter(); }
    void OnAquariumRemovalStarted(Aquarium& aquarium) override { _aquariums.at(&aquarium).ShowRemoval(); }
    void OnAquariumRemoved(Aquarium& aquarium, bool) override { _aquariums.at(&aquarium).ShowRemoval(); }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return AquariumMechGfx::Get().goal; }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint) override {
        const auto* aquarium = tapCell.Find<Aquarium>();
        // A removed tank does not react, and the tap is reported as not handled.
        if (!aquarium || _aquariums.at(aquarium).IsRemoved()) return false;
        _aquariums.at(aquarium).ShowTap();
        PlayLevelClip("aquarium_tap");
        return true;
    }
    Color GetFxColorByTile(const Tile&) const override { return {0.945f, 0.698f, 0.475f}; }

private:
    void PerformLoad() override {
        // Views are built in place, as fish cannot be copied. All tanks are entered before
        // listening starts, because the handlers use `at`, which throws for an unknown one.
        for (const Aquarium* aquarium : _mech.Receivers()) _aquariums.try_emplace(aquarium, *aquarium);
        ListenTo(_mech.listener, *this);
    }
    void ShowCrumble(const CollectorFlight& flight, AquariumView& aquarium) {
        AquariumMechGfx& gfx = AquariumMechGfx::Get();
        Transform& layer = Layers().explosion.fx;
        flight.Cargo().PlayOnce("action");
        ShowBurst(gfx.crumbFx.GetInstance(layer), flight.Place() + Vec3{0, 1.4f, 0}, 0.183f);
        ShowBurst(gfx.splashFx.GetInstance(layer), flight.Place() + Vec3{0.027f, 0.6f, 0}, 0.733f);
        // Counted from the landing, the fish set off at 0.083 s, crumbs fall at 0.183, the splash
        // comes at 0.733 and circles at 1.133. The later steps hold the tank and not the flight,
        // which may be gone by then.
        M3TimeLineScheduler::Get().AddAction(0.083f, [&aquarium] { aquarium.SendFishToEat(); });
        aquarium.ScheduleCircles(1.133f);
        PlayLevelClip("fishFood_land");
    }

    std::map<const Aquarium*, AquariumView> _aquariums; ///< removed ones too: they play on
    std::map<int, CollectorFlight> _flights;            ///< by their tiles
};

} // namespace

// A const at namespace level is local to its source by default; `extern` makes this one visible to
// others, unlike the classes above.
extern const MechViewKind AQUARIUM_VIEW = MechViewKindOf<AquariumMechView, AquariumMechGfx, FishFoodTileView>;

} // namespace Quillmont::Game::M3
