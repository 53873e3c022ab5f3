/*
 * Carries goal pictures described by the caller to the icon of their goal and reports each landing
 * through _onArrived. Start sets up the picture, its shadow and a record of the path; Place
 * derives position and size from the share of time that has passed. Update drives the records and
 * is registered just while there are some.
 */
#include "game/match3/views/GoalFlights.h"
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

GoalFlights::~GoalFlights() {
    if (!_flights.empty()) Core::Juggler::RemoveUpdateHandler(*this);
}

M3PoolableGo& GoalFlights::MakeFlying(const GoalPicture& picture) {
    // A ready object is used as it is, so the picture's sprite, pivot and rotation don't matter
    // then. It is released on landing like a pooled one, so the caller must not release it as
    // well.
    if (picture.object) return *picture.object;
    M3GfxImage& element =
        GoalMechGfx::Get().elements.GetInstance(ILevelHud::Get().ConditionPanel().ElementsTransform());
    Image& image = *element.Display().Owner().FindInChildren<Image>(true);
    image.SetSprite(picture.sprite);
    image.SetColor({1, 1, 1, 1});
    image.SetNativeSize();
    image.Owner().GetRect().SetPivot(picture.pivot);
    element.Display().SetLocalAngles({0, 0, static_cast<float>(picture.rotation)});
    return element;
}

void GoalFlights::Start(const Goal& goal, Vec3 from, const GoalPicture& picture, float shiftRandomFactor) {
    Base::Random& random = Base::Random::Shared();
    M3PoolableGo& flying = MakeFlying(picture);
    flying.Display().SetPosition(from);

    const Vec3 start = flying.Display().Position(), way = PlaceOf(goal, start.z) - start;
    // The time to cover the way from rest at constant acceleration. Place follows the same law
    // with t * t: after half the time, a quarter of the way is done.
    const float duration = std::sqrt(2 * way.Length() / FLIGHT_ACC);
    const bool isOwnWay = shiftRandomFactor < 0;
    // A negative factor asks for a random bend. A given one is kept apart from the small spread,
    // so flights that share it stay close together.
    const float factor = isOwnWay ? random.Range(0.0f, 1.0f) : shiftRandomFactor;
    const float spread = isOwnWay ? 0 : FLIGHT_CUSTOM_SHIFT_ANGLE_DELTA;
    const float angle =
        std::atan2(way.y, way.x) + (factor + 0.5f) * std::numbers::pi_v<float> + random.Range(-spread, spread);
    const Vec3 shift = Vec3{std::cos(angle), std::sin(angle)} * FLIGHT_SHIFT_VECTOR_MAGNITUDE;

    M3GfxImage& shadow = GoalMechGfx::Get().shadows.GetInstance(ILevelHud::Get().ConditionPanel().ShadowsTransform());
    Image& shadowImage = *shadow.Display().Owner().FindInChildren<Image>(true);
    shadowImage.SetColor({1, 1, 1, 0});

    if (_flights.empty()) Core::Juggler::AddUpdateHandler(*this);
    _flights.push_back({&goal, &flying, &shadow, TweenM3Animations::DoShadow(shadowImage, flying.Display(), duration),
                        start, shift, duration, ILevelHud::Get().BoardScale()});
    // With a zero duration Place would compute 0 / 0, so such a flight waits for Update, which
    // lands it without calling Place.
    if (duration > 0) _flights.back().Place();
}

/// It leaves as large as it was on the board.
void GoalFlights::Flight::Place() const {
    const float t = std::min(passedTime / duration, 1.0f), u = t - FLIGHT_SHIFT_BALANCE;
    // rise runs from -1 to 0 before the balance point and fall from 0 to 1 after it. Both formulas
    // give the full shift where they meet, so the path has no jump.
    const float rise = u / FLIGHT_SHIFT_BALANCE, fall = u / (1 - FLIGHT_SHIFT_BALANCE);
    const float scale = startScale + (1 - startScale) * t * t;
    flying->Display().SetLocalScale({scale, scale, 1});
    flying->Display().SetPosition(Lerp(start, PlaceOf(*goal, start.z), t * t) +
                                  shift * (u <= 0 ? 1 + rise * rise * rise : 1 - fall * fall));
}

void GoalFlights::Update() {
    std::vector<Flight> arrived;
    for (Flight& flight : _flights) {
        flight.passedTime += Time::Step();
        if (flight.passedTime >= flight.duration) arrived.push_back(flight);
        else flight.Place();
    }
    // The same test as in the loop, so a flight is either moved on or landed. arrived holds
    // copies, which lets the callbacks below add to _flights without disturbing the loop.
    std::erase_if(_flights, [](const Flight& flight) { return flight.passedTime >= flight.duration; });
    if (_flights.empty() && !arrived.empty()) Core::Juggler::RemoveUpdateHandler(*this);
    for (Flight& flight : arrived) {
        _onArrived(*flight.goal);
        M3GfxAnimation& sparks = GoalMechGfx::Get().arrivalFx.GetInstance(*flight.flying->Display().Parent());
        sparks.Display().SetPosition(PlaceOf(*flight.goal, flight.start.z));
        sparks.PlayOnceAndRelease();
        flight.shadowSeq.Kill();
        flight.flying->Release();
        flight.shadow->Release();
    }
}

} // namespace Quillmont::Game::M3
