/*
 * Flies pictures of goal elements to their goal's icon on the panel, each with a shadow, and tells
 * the owner when one lands. ShowFlight takes the objects from pools and adds a record to _flights;
 * Update moves the records on and settles those whose time is up. The update handler is registered
 * just while _flights has entries, a rule that ShowFlight, Update and the destructor keep
 * together.
 */
#include "game/match3/views/GoalFlightAnimManager.h"
#include "base/Random.h"
#include "game/match3/gfx/SharedGfx.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/TweenM3Animations.h"
#include "platform/loop/Time.h"
#include "platform/ui/Image.h"
#include <numbers>

namespace Quillmont::Game::M3 {

namespace {

/// On its panel, which moves when the screen turns.
Vec3 PlaceOf(const Goal& goal, float depth) {
    const Vec3 place = ILevelHud::Get().ConditionPanel().GetGoalItem(goal).GetConditionIconPosition();
    return {place.x, place.y, depth};
}

} // namespace

GoalFlightAnimManager::~GoalFlightAnimManager() {
    if (!_flights.empty()) Core::Juggler::RemoveUpdateHandler(*this);
}

// A view that supplies its own object comes first; otherwise it must give a sprite, with rotation
// and pivot as an extra. A view that can do neither is an error.
M3PoolableGo& GoalFlightAnimManager::MakeFlying(IGoalFlyView& view, const GoalElement& element) {
    Transform& layer = ILevelHud::Get().ConditionPanel().ElementsTransform();
    if (auto* own = dynamic_cast<IGfxObjectGoalFlyView*>(&view)) return own->GetGfxObjectForGoalElement(element, layer);
    auto* pictured = dynamic_cast<ISpriteGoalFlyView*>(&view);
    if (!pictured) throw Base::Error("required interface not found!");
    auto* transformed = dynamic_cast<ITransformedSpriteGoalFlyView*>(&view);
    const int rotation = transformed ? transformed->GetSpriteRotationForGoalElement(element) : 0;
    M3GfxImage& flying = GoalMechGfx::Get().elements.GetInstance(layer);
    Image& image = *flying.Display().Owner().FindInChildren<Image>(true);
    image.SetSprite(pictured->GetSpriteForGoalElement(element));
    image.SetColor({1, 1, 1, 1});
    image.SetNativeSize();
    image.Owner().GetRect().SetPivot(transformed ? transformed->GetSpritePivotForGoalElement(element)
                                                 : Vec2{0.5f, 0.5f});
    flying.Display().SetLocalAngles({0, 0, static_cast<float>(rotation)});
    return flying;
}

void GoalFlightAnimManager::ShowFlight(const Goal& goal, Vec3 from, IGoalFlyView& view, const GoalElement& element,
                                       float shiftRandomFactor) {
    Base::Random& random = Base::Random::Shared();
    M3PoolableGo& flying = MakeFlying(view, element);
    flying.Display().SetPosition(from);

    const Vec3 start = flying.Display().Position(), way = PlaceOf(goal, start.z) - start;
    // From way = acc * time² / 2: with an acceleration of 30, a way of 15 units takes sqrt(30 /
    // 30) = 1 second.
    const float duration = std::sqrt(2 * way.Length() / FLIGHT_ACC);
    const bool isOwnWay = shiftRandomFactor < 0;
    const float factor = isOwnWay ? random.Range(0.0f, 1.0f) : shiftRandomFactor;
    const float spread = isOwnWay ? 0 : FLIGHT_CUSTOM_SHIFT_ANGLE_DELTA;
    // Factors from 0 to 1 turn the shift by 90 to 270 degrees from the way: 0 points to its left,
    // 0.5 straight back, 1 to its right. With a shared factor, the small spread keeps the pictures
    // off one single path.
    const float angle =
        std::atan2(way.y, way.x) + (factor + 0.5f) * std::numbers::pi_v<float> + random.Range(-spread, spread);
    const Vec3 shift = Vec3{std::cos(angle), std::sin(angle)} * FLIGHT_SHIFT_VECTOR_MAGNITUDE;

    M3GfxImage& shadow = GoalMechGfx::Get().shadows.GetInstance(ILevelHud::Get().ConditionPanel().ShadowsTransform());
    Image& shadowImage = *shadow.Display().Owner().FindInChildren<Image>(true);
    shadowImage.SetColor({1, 1, 1, 0});

    if (_flights.empty()) Core::Juggler::AddUpdateHandler(*this);
    _flights.push_back({&goal, &flying, &shadow, TweenM3Animations::DoShadow(shadowImage, flying.Display(), duration),
                        start, shift, duration, ILevelHud::Get().BoardScale()});
    // Place divides by the duration. A flight of zero length skips it and lands at the next
    // Update.
    if (duration > 0) _flights.back().Place();
}

/// It leaves as large as it was on the board.
void GoalFlightAnimManager::Flight::Place() const {
    const float t = std::min(passedTime / duration, 1.0f), u = t - FLIGHT_SHIFT_BALANCE;
    // The share of the shift is 0 at both ends and 1 at half time: t = 0.25 gives 1 - 0.125 =
    // 0.875, t = 0.75 gives 1 - 0.25 = 0.75. The bend therefore changes neither the start nor the
    // landing place.
    const float rise = u / FLIGHT_SHIFT_BALANCE, fall = u / (1 - FLIGHT_SHIFT_BALANCE);
    const float scale = startScale + (1 - startScale) * t * t;
    flying->Display().SetLocalScale({scale, scale, 1});
    flying->Display().SetPosition(Lerp(start, PlaceOf(*goal, start.z), t * t) +
                                  shift * (u <= 0 ? 1 + rise * rise * rise : 1 - fall * fall));
}

void GoalFlightAnimManager::Update() {
    std::vector<Flight> arrived;
    for (Flight& flight : _flights) {
        flight.passedTime += Time::Step();
        if (flight.passedTime >= flight.duration) arrived.push_back(flight);
        else flight.Place();
    }
    std::erase_if(_flights, [](const Flight& flight) { return flight.passedTime >= flight.duration; });
    // This comes before the callbacks: if one starts a new flight, ShowFlight finds the list empty
    // and registers the handler again.
    if (_flights.empty() && !arrived.empty()) Core::Juggler::RemoveUpdateHandler(*this);
    for (Flight& flight : arrived) {
        _onArrived(*flight.goal);
        M3GfxAnimation& sparks = GoalMechGfx::Get().arrivalFx.GetInstance(*flight.flying->Display().Parent());
        sparks.Display().SetPosition(PlaceOf(*flight.goal, flight.start.z));
        sparks.PlayOnceAndRelease();
        // The tween has to stop before the shadow returns to its pool, or it would go on changing
        // an image that another flight may have taken.
        flight.shadowSeq.Kill();
        flight.flying->Release();
        flight.shadow->Release();
    }
}

} // namespace Quillmont::Game::M3
