/*
 * Draws the colour bomb as a box with petards, fires the box, and sends petards along curved paths
 * to the target tiles. ShowBlow takes the firework out of the tile view and hands it to
 * FiringBoxes, which the mech view owns. Meanwhile the mech's listener calls schedule the flights,
 * and FlyPetard reports each departure to FiringBoxes by its place. That place is the one link
 * between a box and its flights, so a box must be added before its first petard leaves.
 */
#include "game/match3/views/boosts/ColorBombMechView.h"
#include "base/Random.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/BoardMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/boosts/BoostTileView.h"
#include "platform/draw/SortingGroup.h"
#include <numbers>

namespace Quillmont::Game::M3 {

// --- Pictures

void ColorBombMechGfx::Populate(LevelRound&) {
    _colorBombTileViewPool.Populate(8);
    // Eight boxes with four petards each take 32, which leaves 8 for those in the air.
    _colorBombPetardPool.Populate(40);
}

SceneObject* ColorBombMechGfx::TryCreateTileVariantImage(TileVariant, Transform& parent) {
    return &SharedGfx::Get().CreateTileImage(_imageSprite, parent);
}

M3GfxAnimation& ColorBombMechGfx::GetPetard(int variationIndex, Transform& parent, bool flies) {
    M3GfxAnimation& petard = _colorBombPetardPool.GetInstance(parent);
    // Child 0 is the petard itself, child 1 what is shown with it in flight. Both are set each
    // time, because a petard can come back to the pool with its body hidden by OnPetardLeft or
    // LandPetard.
    SceneObject &body = petard.Display().Child(0).Owner(), &flight = petard.Display().Child(1).Owner();
    body.GetTransform().Child(0).Owner().Get<SpriteRenderer>().SetSprite(
        _petardHeadSprites[static_cast<std::size_t>(variationIndex)]);
    body.SetActive(true);
    flight.SetActive(flies);
    return petard;
}

// --- The tile

void ColorBombTileView::PerformLoad() {
    struct Place {
        Vec3 position;
        float angle;
    };
    static constexpr std::array<Place, ColorBombMechGfx::PETARD_VARIATIONS> PLACES{{{{0.067f, 0.127f}, -4.483f},
                                                                                    {{-0.335f, 0.064f}, 11.683f},
                                                                                    {{0.288f, 0}, -9.489f},
                                                                                    {{-0.105f, -0.036f}, 6.191f}}};
    std::vector<int> variations{0, 1, 2, 3};
    // Shuffling indices rather than drawing them gives each place a different variation, so no box
    // holds the same petard twice.
    Base::Random::Shared().Shuffle(variations);

    ColorBombMechGfx& gfx = ColorBombMechGfx::Get();
    Firework& firework = _firework.emplace();
    firework.box = &gfx.GetElement(Content());
    Transform& back = firework.box->Display().Child(0).Child(0);
    for (std::size_t i = 0; i < PLACES.size(); ++i) {
        M3GfxAnimation& petard = gfx.GetPetard(variations[i], back, false);
        petard.Display().SetLocalPosition(PLACES[i].position);
        petard.Display().SetLocalAngles({0, 0, PLACES[i].angle});
        // Orders 1 to 4 fix which petard covers which; one in flight is set back to 0 in
        // FlyPetard.
        petard.Display().Child(0).Owner().Get<SortingGroup>().SetOrder(static_cast<int>(i) + 1);
        firework.petards[i] = &petard;
    }
}

void ColorBombTileView::PerformClear() {
    if (const auto firework = DisconnectFirework()) firework->Release();
}

M3PoolableGo* ColorBombTileView::DisconnectAndGetView() {
    // Only the box is handed over, and the caller has to release it. The petards go back to the
    // pool first; null means that there was no firework.
    const auto firework = DisconnectFirework();
    if (!firework) return nullptr;
    for (M3GfxAnimation* petard : firework->petards) petard->Release();
    return firework->box;
}

void ColorBombTileView::PlayIdle() {
    constexpr float CROSS_FADE = 0.2f;
    // Drawn once and shared by the parts, so that petards and box stir together while two tiles
    // still differ.
    const float speed = M3AnimCommands::RandomizeSpeedCoef(BOOST_IDLE_SPEED_RATIO);
    if (_firework)
        _firework->ForEachPart([=](M3GfxAnimation& part) { part.PlayLoopFromPos("idle", 0, speed, CROSS_FADE); });
}

void ColorBombTileView::ShowIdle() {
    TileView::ShowIdle();
    PlayIdle();
}

void ColorBombTileView::PlayBeforeIdle(std::string_view stateName, float delay) {
    if (!_firework) return;
    _firework->ForEachPart([=](M3GfxAnimation& part) {
        // Puts the part at the state right away, so that it does not show its former pose while
        // the delay runs.
        part.GotoAndStop(stateName);
        part.PlayOnce(stateName, {}, 1, 0, delay);
    });
    // Only the box carries the callback, so ShowIdle runs once and starts the loop of all the
    // parts at the same moment.
    _firework->box->PlayOnce(
        stateName, [this] { ShowIdle(); }, 1, 0, delay);
}

void ColorBombTileView::ShowStartSpawn() { PlayBeforeIdle("appear", 0); }
void ColorBombTileView::ShowMatchSpawn() { PlayBeforeIdle("emergence", BOOST_EMERGENCE_DELAY); }

void ColorBombTileView::PerformFreeze() {
    if (_firework) _firework->ForEachPart([](M3GfxAnimation& part) { part.GotoAndStop("freeze"); });
}

void ColorBombTileView::ShowBlow() {
    // From here the firework no longer depends on this view, which RemoveTileView may release
    // straight after ShowBlow.
    const auto firework = DisconnectFirework();
    if (!firework) return;
    firework->FireAndRelease();
}

void ColorBombTileView::EnumerateCurrentContentSpriteRenderers(std::vector<SpriteRenderer*>& sprites) const {
    if (!_firework) return;
    // The petards hang inside the box, so this search finds their sprites as well.
    for (SpriteRenderer* sprite : _firework->box->Display().Owner().FindAllInChildren<SpriteRenderer>())
        sprites.push_back(sprite);
}

// --- Boxes that go off

namespace {

/// Each stays until its last petard has left.
class FiringBoxes final : public IM3Updatable {
public:
    void Add(const Firework& firework) {
        if (!IsInJuggler()) M3Juggler::Get().Add(*this);
        // The wait is a limit for a box that no petard leaves; the first departure replaces it.
        _boxes.push_back({firework, M3EngineUpdater::Get().passedTime + LONGEST_WAIT});
    }
    void OnPetardLeft(Vec3 place) {
        for (Box& box : _boxes) {
            // Every box within one cell of the place counts the departure. The places must share
            // one space, which is why FireAndRelease moves the box to the tile layer before adding
            // it.
            if ((box.firework.box->Display().LocalPosition() - place).XY().Length() > BoardView::CELL_SIZE) continue;
            // Each departure sets the end anew: one at 1000 ms gives 1160, another at 1100 moves
            // it to 1260. A pause longer than LAST_SMOKE therefore ends the box.
            box.endTime = M3EngineUpdater::Get().passedTime + LAST_SMOKE;
            // Those that stand in it go first; it holds many more.
            if (box.petardsLeft == 0) box.firework.box->PlayLoopFromPos("fire", 0);
            // The count runs on past the petards that can be seen. With four of them, the fifth
            // departure gets index 4, hides nothing, and only prolongs the fire.
            if (const std::size_t i = box.petardsLeft++; i < box.firework.petards.size())
                box.firework.petards[i]->Display().Child(0).Owner().SetActive(false);
        }
    }

private:
    static constexpr float LONGEST_WAIT = 2600, LAST_SMOKE = 160; ///< milliseconds

    struct Box {
        Firework firework;
        float endTime;
        std::size_t petardsLeft = 0;
    };

    void UpdateM3() override {
        const float now = M3EngineUpdater::Get().passedTime;
        // The test also releases what it removes. It runs once for each box, and true drops the
        // entry, so nothing is released twice.
        std::erase_if(_boxes, [now](const Box& box) {
            if (now < box.endTime) return false;
            for (M3GfxAnimation* petard : box.firework.petards) petard->Release();
            box.firework.box->PlayOnceAndRelease("blow");
            return true;
        });
        if (_boxes.empty()) M3Juggler::Get().Remove(*this);
    }

    std::vector<Box> _boxes;
};

// Declared ahead because the firework and the flights need the boxes before the class of the view
// that owns them is defined.
FiringBoxes* FindFiringBoxes();

} // namespace

void Firework::FireAndRelease() const {
    BoardView::TransferToTileLayer(box->Display());
    for (M3GfxAnimation* petard : petards) petard->PlayOnce("activ");
    box->PlayOnce("activ");
    // Without a colour bomb view nobody would watch the end time, so the parts go back at once.
    if (FiringBoxes* boxes = FindFiringBoxes()) boxes->Add(*this);
    else Release();
}

// --- Petards in the air

namespace {

/// f(t) = a t^2 + b t + c.
class Parabola {
public:
    struct Point {
        float progress, value;
    };
    /// Through both points, with a slope at the first.
    Parabola(Point from, float slope, Point to) {
        const float length = to.progress - from.progress;
        // At the end point the slope alone would give from.value + length * slope; the square term
        // makes up the rest. From (0.2, 1.12) with slope 5.6 to (1, 5), _a is -0.6 / 0.64 =
        // -0.9375, _b 5.975 and _c -0.0375, and f(1) is 5 again. The two progress values must
        // differ.
        _a = (to.value - from.value - length * slope) / (length * length);
        _b = slope - 2 * _a * from.progress;
        _c = from.value - (_a * from.progress + _b) * from.progress;
    }
    float GetValue(float t) const { return (_a * t + _b) * t + _c; }

private:
    float _a, _b, _c;
};

constexpr int PATH_ITEM_COUNT = 32;
using PetardPath = std::array<Vec3, PATH_ITEM_COUNT>;

/// Up out of the box for one cell, then round to the target, the one way or the other, sometimes with a loop.
PetardPath MakePetardPath(Vec3 start, Vec3 target) {
    constexpr float PI = std::numbers::pi_v<float>, PI_2 = 2 * PI, HALF_PI = PI / 2, START_ANGLE_DISPERSION = 0.35f;
    // The speed is per unit of progress, not per second: 1.12 / 0.2 = 5.6.
    constexpr float PHASE_1_PROGRESS = 0.2f, PHASE_1_RADIUS = 1.12f, PHASE_1_SPEED = PHASE_1_RADIUS / PHASE_1_PROGRESS;
    Base::Random& random = Base::Random::Shared();
    const Vec3 way = target - start;
    const float distance = way.XY().Length();

    const float startAngle = HALF_PI + random.Range(-START_ANGLE_DISPERSION, START_ANGLE_DISPERSION);
    float endAngle = std::atan2(way.y, way.x);
    // Brings the turn to at most half a circle either way. From a start of 1.57 to a target at
    // -2.36 the difference is -3.93, so the end becomes 3.92 and the turn 2.35.
    if (endAngle - startAngle < -PI) endAngle += PI_2;
    if (endAngle - startAngle > PI) endAngle -= PI_2;
    const float turn = endAngle >= startAngle ? PI_2 : -PI_2;
    // One flight in five makes a full extra loop the short way round. The second draw splits the
    // rest evenly: two in five go the long way round, two in five the short way.
    if (random.Value() < 0.2f) endAngle += turn;
    else if (random.Value() < 0.5f) endAngle -= turn;

    const Vec2 launch{std::cos(startAngle), std::sin(startAngle)};
    const auto fromLaunch = [](float value, float slope, float end) {
        return Parabola({PHASE_1_PROGRESS, value}, slope, {1, end});
    };
    // These curves begin with the place and the slope that the straight launch has at
    // PHASE_1_PROGRESS, so the path has no kink there, and they end at the target.
    const Parabola radius = fromLaunch(PHASE_1_RADIUS, PHASE_1_SPEED, distance);
    const Parabola angle = fromLaunch(startAngle, 0, endAngle);
    const Parabola x = fromLaunch(PHASE_1_RADIUS * launch.x, PHASE_1_SPEED * launch.x, way.x);
    const Parabola y = fromLaunch(PHASE_1_RADIUS * launch.y, PHASE_1_SPEED * launch.y, way.y);
    // The weight of the direct curve against the winding one, which has weight 1. At a distance of
    // 4 it lies between 0.3 and 1, so the direct curve makes up 23 to 50 percent; far targets get
    // straighter paths.
    const float straightness = 0.25f * distance * random.Range(0.3f, 1.0f);

    PetardPath path;
    for (int i = 0; i < PATH_ITEM_COUNT; ++i) {
        // Dividing by one less than the count makes the last point t = 1, the target itself.
        // Points 0 to 6 lie on the straight launch, as 6 / 31 is still below 0.2.
        const float t = static_cast<float>(i) / (PATH_ITEM_COUNT - 1);
        Vec2 offset = launch * (PHASE_1_SPEED * t);
        if (t > PHASE_1_PROGRESS) {
            const Vec2 polar = Vec2{std::cos(angle.GetValue(t)), std::sin(angle.GetValue(t))} * radius.GetValue(t);
            offset = (polar + Vec2{x.GetValue(t), y.GetValue(t)} * straightness) / (1 + straightness);
        }
        path[static_cast<std::size_t>(i)] = start + Vec3(offset);
    }
    return path;
}

void LandPetard(M3GfxAnimation& petard) {
    constexpr float SPARKS_TIME = 0.5f;
    // Hides the petard but leaves its flight part in place for SPARKS_TIME before the whole goes
    // back to the pool.
    petard.Display().Child(0).Owner().SetActive(false);
    M3TimeLineScheduler::Get().AddAction(SPARKS_TIME, [&petard] { petard.Release(); });
}

} // namespace

void FlyPetard(const Tile& targetTile, float duration, GridCell startCell) {
    // Told first, so that a petard vanishes from the box as this one appears.
    if (FiringBoxes* boxes = FindFiringBoxes()) boxes->OnPetardLeft(BoardView::GetCellCenter(startCell));
    constexpr float PICTURE_ANGLE = -90; // it stands upright
    const PetardPath path =
        MakePetardPath(BoardView::GetCellCenter(startCell), BoardView::GetLocalPosition(targetTile.Pos(), 0.5f, 0.5f));
    // Drawn anew, so it need not match the petard that has just been hidden in the box.
    const int variation = Base::Random::Shared().Range(0, ColorBombMechGfx::PETARD_VARIATIONS);
    M3GfxAnimation& petard = ColorBombMechGfx::Get().GetPetard(variation, Layers().explosion.fig1, true);
    petard.Display().SetLocalPosition(path.front());
    petard.Display().Child(0).Owner().Get<SortingGroup>().SetOrder(0);
    petard.GotoAndStop("freeze");
    // The petard already stands at the first point, so the tween gets the other 31. The path is
    // fixed at the start and does not follow a tile that moves during the flight.
    M3TweenManager::Get().AddTween(
        Tweens::Path(petard.Display(), std::span(path).subspan(1), duration,
                     {.kind = EPathKind::CatmullRom, .local = true, .lookAhead = 0.01f, .angleOffset = PICTURE_ANGLE})
            .SetEase(EEase::Linear)
            .SetDebugText("ColorBombMechView::Fly")
            .OnComplete([&petard] { LandPetard(petard); }));
}

void FlyPetardAfter(int startDelay, Tile& targetTile, int flyDuration, const BoardCell& startCell) {
    // Times come in milliseconds and the scheduler takes seconds: 250 becomes 0.25. The tile is
    // looked up again after the delay, and if it is gone nothing flies and no box hears of a
    // departure. The cell is copied, as the reference may not outlast the wait.
    M3TimeLineScheduler::Get().AddAction(static_cast<float>(startDelay) / 1000,
                                         [target = TileRef(targetTile), flyDuration, cell = startCell.Pos()] {
                                             if (const Tile* tile = target.Get())
                                                 FlyPetard(*tile, static_cast<float>(flyDuration) / 1000, cell);
                                         });
}

// --- Going off

namespace {

/// Shows how a colour bomb goes off: a petard for each tile of the colour.
class ColorBombMechView final : public MechViewOf<ColorBombMech>,
                                public IColorBombMechListener,
                                public ITileFxColorProvideMechView {
public:
    using MechViewOf::MechViewOf;

    void OnColorBombBlowProcessStart(ColorBombBlowProcess&) override {
        PlayLevelClip("spinner_1");
        ILevelGame::Get().Book().AddSpinner(1);
        LevelRoundView::Get().GetMechView<BoardMechView>()->TriggerShakeAfter(1, 0.23f, 0.4f);
    }
    // Nothing to do here, since each projectile is reported by its own call.
    void OnColorBombBlowProcessProjectilesStart(ColorBombBlowProcess&) override {}
    void OnColorBombBlowProcessProjectileStart(Tile& targetTile, int startDelay, int flyDuration,
                                               BoardCell& startCell) override {
        FlyPetardAfter(startDelay, targetTile, flyDuration, startCell);
    }
    void OnColorBombBlowProcessHitsStart(ColorBombBlowProcess&) override { PlayLevelClip("spinner_3"); }
    void OnColorBombBlowProcessTileHitStart(Tile&) override {}
    void OnColorBombBlowProcessTileHitDone(int) override {}
    Color GetFxColorByTile(const Tile&) const override { return {0.875f, 0.588f, 0.843f}; }

    // Kept in the view, so fired boxes outlast the tile views they came from; FindFiringBoxes
    // reaches them here.
    FiringBoxes boxes;

private:
    void PerformLoad() override { ListenTo(_mech.listener, *this); }
};

FiringBoxes* FindFiringBoxes() {
    // Null when the round has no such view; both callers check for it.
    auto* view = LevelRoundView::Get().GetMechView<ColorBombMechView>();
    return view ? &view->boxes : nullptr;
}

} // namespace

extern const MechViewKind COLOR_BOMB_VIEW = MechViewKindOf<ColorBombMechView, ColorBombMechGfx, ColorBombTileView, 8>;

} // namespace Quillmont::Game::M3
