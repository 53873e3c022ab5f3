/*
 * Emits, ages and draws particles whose motion is computed instead of accumulated. A particle
 * keeps its values from birth plus an age, and SpeedOf and PlaceOf derive the present state from
 * these, so a long frame costs no precision. Once a frame AdvanceAll goes through the enabled
 * systems: each ages its particles, removes ended ones, emits those born within the frame and
 * remembers its place for the next. Draw then turns the living ones into quads, grouped by
 * texture.
 */
#include "platform/particles/ParticleSystem.h"
#include "platform/draw/TrailRenderer.h"
#include "platform/loop/Phases.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {
namespace {

constexpr float TO_RADIANS = 3.14159265f / 180;
constexpr int DOT_SIDE = 64;
// Below this the formulas with drag would divide by almost nothing, so those without drag are
// used.
constexpr float LEAST_FADING = 1e-3f;

// The pointers are borrowed: OnEnabled adds a system and OnDisabled must take it out.
std::vector<ParticleSystem*>& Live() {
    static std::vector<ParticleSystem*> live;
    return live;
}

const Sprite& SoftDot() {
    static const Sprite dot(std::make_shared<Texture>("SoftDot", [] {
        Pixels pixels(DOT_SIDE, DOT_SIDE);
        for (int y = 0; y < DOT_SIDE; ++y)
            for (int x = 0; x < DOT_SIDE; ++x) {
                // Measures from the centre of the pixel, scaled so that the edge of the picture
                // lies at 1.
                const Vec2 away =
                    Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} / (DOT_SIDE / 2.f) - Vec2{1, 1};
                const float light = std::max(0.f, 1 - away.Length());
                // Eases the light at both ends: 0.5 gives 0.25 * 2 * 255, stored as 127. The four
                // channels get the same value, so colour fades along with opacity.
                std::fill_n(pixels.At(x, y), 4, static_cast<std::uint8_t>(light * light * (3 - 2 * light) * 255));
            }
        return pixels;
    }()));
    return dot;
}

Vec2 Way(float degrees) { return {std::cos(degrees * TO_RADIANS), std::sin(degrees * TO_RADIANS)}; }

/// How fast speed fades: after a second this share is lost.
float FadingOf(float drag) { return -std::log(1 - std::clamp(drag, 0.f, 0.999f)); }

} // namespace

DECLARE_COMPONENT(ParticleSystem, Renderer) {
    type.Field("settings", &ParticleSystem::settings)
        .Field("seed", &ParticleSystem::_seed)
        .Field("emitting", &ParticleSystem::_emitting)
        .Field("playsWhenEnabled", &ParticleSystem::_playsWhenEnabled);
    type.Operation("Play", &ParticleSystem::Play)
        .Operation("Stop", &ParticleSystem::Stop)
        .Operation("Clear", &ParticleSystem::Clear);
}

void Phases::AdvanceParticles() { ParticleSystem::AdvanceAll(); }

void ParticleSystem::AdvanceAll() {
    for (ParticleSystem* system : Live()) system->Advance(Time::Step());
    TrailRenderer::AdvanceAll();
}

void ParticleSystem::OnEnabled() {
    Live().push_back(this);
    _particles.clear();
    _running = false;
    if (_playsWhenEnabled) Restart();
}

void ParticleSystem::OnDisabled() {
    std::erase(Live(), this);
    _particles.clear();
    _running = false;
}

template<class Visit>
void ParticleSystem::ForAll(Visit visit) const {
    // IsPlaying relies on true ending the walk, as a later idle system would overwrite its answer.
    // The other visitors return false to reach the rest.
    Owner().Walk(true, [&visit](const SceneObject& object) {
        if (auto* system = object.Find<ParticleSystem>()) return visit(*system);
        return false;
    });
}

void ParticleSystem::Play() {
    ForAll([](ParticleSystem& system) {
        // A running system is left alone. One that stopped emitting starts again and keeps the
        // particles still alive.
        if (system.IsActiveAndEnabled() && !system._running) system.Restart();
        return false;
    });
}

void ParticleSystem::Stop() {
    ForAll([](ParticleSystem& system) {
        // Living particles stay and age to their end; Clear removes them too.
        system._running = false;
        return false;
    });
}

void ParticleSystem::Clear() {
    ForAll([](ParticleSystem& system) {
        system._running = false;
        system._particles.clear();
        return false;
    });
}

bool ParticleSystem::IsPlaying() const {
    bool playing = false;
    ForAll(
        [&playing](const ParticleSystem& system) { return playing = system._running || !system._particles.empty(); });
    return playing;
}

void ParticleSystem::Restart() {
    // With a seed of its own the system draws the same numbers on each run.
    _random = Base::Random(_seed ? *_seed : Base::Random::Shared().Next());
    _running = true;
    // Negative time is the delay, and emission begins once it passes 0.
    _time = -settings.delay;
    _owed = 0;
    // Without this, the first particles in world space would be spread from a place left over from
    // an earlier run.
    _lastPlace = GetTransform().ToWorld();
    // One long step brings the time to the longest life: with a delay of 2 and a life of 5 it goes
    // from -2 to 5. Older particles would be gone already.
    if (settings.warm && settings.loops) Advance(settings.life.max + settings.delay);
}

void ParticleSystem::Advance(float seconds) {
    // Turns the yearly-looking share into a rate for exp: a drag of 0.5 gives 0.693, and
    // exp(-0.693) is 0.5 after one second. The cap at 0.999 keeps the logarithm finite.
    _fading = FadingOf(settings.drag);
    // Ageing comes before emission because new particles arrive with their age already set.
    for (Particle& particle : _particles) particle.age += seconds;
    std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.life; }); // makes room
    if (_running) {
        const double from = _time;
        _time += seconds;
        EmitDuring(from, _time);
        if (!settings.loops && _time >= settings.duration) _running = false;
    }
    if (const Transform* line = _ceiling.TryGet()) EndAbove(line->Position().y);
    // Kept until after emission, which needs the place of the previous frame.
    _lastPlace = GetTransform().ToWorld();
}

/// Each particle is as old as if it had been born at its own moment within the frame.
void ParticleSystem::EmitDuring(double from, double to) {
    if (!_emitting || to <= 0) return;
    const double frame = to - from;
    const double last = settings.loops ? to : std::min<double>(to, settings.duration);
    // What would be gone by now is not worth the work, however long the frame was.
    const double first = std::max({from, 0.0, to - settings.life.max});
    const auto spawn = [&](double time) {
        // For a frame from 1.0 to 1.1, a birth at 1.025 gives an age of 0.075 and a share of 0.25.
        // A frame without length takes the present place.
        Spawn(static_cast<float>(to - time), frame > 0 ? static_cast<float>((time - from) / frame) : 1);
    };

    if (settings.rate > 0 && last > first) {
        const double interval = 1.0 / settings.rate;
        // `_owed` is the part of an interval that has passed since the last birth. At a rate of
        // 10, a first frame from 0 to 0.25 spawns at 0.1 and 0.2 and leaves 0.5, so the next birth
        // comes at 0.3 whatever the frame rate.
        double time = first + (1 - _owed) * interval;
        for (; time <= last; time += interval) spawn(time);
        _owed = std::clamp(1 - (time - last) / interval, 0.0, 1.0);
    }
    // The lower bound keeps the loop below moving when the duration is 0.
    const double round = std::max(settings.duration, 0.01f);
    for (const ParticleSettings::Burst& burst : settings.bursts) {
        double time = burst.time;
        // Skips to the first round that is not before `first`: a burst at 0.5 with rounds of 2 and
        // `first` at 5 moves on by three rounds to 6.5.
        if (settings.loops) time += std::max(0.0, std::ceil((first - time) / round)) * round;
        for (; time <= last; time += round) {
            // A frame leaves out its start and includes its end, so a burst on the border is not
            // fired twice. Time 0 is the exception, having no earlier frame to belong to.
            const bool isNew = time > from || (time == 0 && from <= 0);
            if (time >= first && isNew)
                for (int left = static_cast<int>(std::lround(Pick(burst.count))); left > 0; --left) spawn(time);
            if (!settings.loops) break;
        }
    }
}

void ParticleSystem::Emit(int count) {
    // Works whether or not the system is running or emitting, but Spawn still applies the limit.
    for (int i = 0; i < count; ++i) Spawn(0, 1);
}

Vec2 ParticleSystem::StartPlace(float& outwards) {
    using enum ParticleSettings::EShape;
    const Vec2 size = settings.shapeSize;
    switch (settings.shape) {
    case Point:
        return {};
    case Circle:
    case Ring: {
        // Set just for circles and rings; for other shapes it keeps the caller's 0, and directions
        // count from +x.
        outwards = _random.Range(0.f, 360.f);
        // The root spreads particles evenly over the area: a draw of 0.25 gives half the radius,
        // and that inner circle holds a quarter of the area.
        return Way(outwards) * (size.x * (settings.shape == Ring ? 1 : std::sqrt(_random.Value())));
    }
    case Box:
        return {_random.Range(-size.x / 2, size.x / 2), _random.Range(-size.y / 2, size.y / 2)};
    case Line:
        return {_random.Range(-size.x / 2, size.x / 2), 0};
    }
    return {};
}

void ParticleSystem::Spawn(float age, float frameShare) {
    // At the limit the new particle is dropped and the old ones stay.
    if (static_cast<int>(_particles.size()) >= settings.most) return;
    Particle particle;
    float outwards = 0;
    particle.place = StartPlace(outwards);
    // The order of the draws is part of what a seed produces; moving one changes seeded runs.
    particle.speed = Way(outwards + Pick(settings.direction)) * Pick(settings.speed);
    // The lower bound keeps AddQuad from dividing by 0.
    particle.life = std::max(Pick(settings.life), 0.001f);
    particle.size = Pick(settings.size);
    particle.angle = Pick(settings.angle);
    particle.spin = Pick(settings.spin);
    particle.color = settings.color;
    if (settings.otherColor) particle.color = Lerp(settings.color, *settings.otherColor, _random.Value());
    if (settings.sprites.size() > 1) particle.slot = _random.Range(0, static_cast<int>(settings.sprites.size()));
    particle.age = age;
    if (settings.worldSpace) {
        // Between where the object was and where it is, so that fast ones leave an even track.
        const Matrix& now = GetTransform().ToWorld();
        const Vec3 before = _lastPlace.Point(particle.place),
                   place = Lerp(before, now.Point(particle.place), frameShare);
        particle.place = place.XY();
        particle.depth = place.z;
        particle.speed = now.Direction(particle.speed).XY();
        // Draw applies no matrix in world space, so the object's scale has to go into the size
        // here.
        particle.size *= now.x.Length();
    }
    // After a long frame a short-lived particle may have ended before it was ever shown.
    if (particle.age < particle.life) _particles.push_back(particle);
}

Vec2 ParticleSystem::SpeedOf(const Particle& particle) const {
    if (_fading < LEAST_FADING) return particle.speed + settings.gravity * particle.age;
    // The speed at which gravity and drag balance. The difference from it fades: from rest, with
    // gravity -10 and drag 0.5, it is about -14.4, and after one second the speed is -7.2.
    const Vec2 falling = settings.gravity / _fading;
    return falling + (particle.speed - falling) * std::exp(-_fading * particle.age);
}

Vec2 ParticleSystem::PlaceOf(const Particle& particle) const {
    const float age = particle.age;
    // This and the formula below are SpeedOf summed over the age, so the two methods must change
    // together. Speed 2 and gravity -10 give 2 - 5 = -3 after one second.
    if (_fading < LEAST_FADING) return particle.place + particle.speed * age + settings.gravity * (age * age / 2);
    const Vec2 falling = settings.gravity / _fading;
    return particle.place + falling * age + (particle.speed - falling) * ((1 - std::exp(-_fading * age)) / _fading);
}

void ParticleSystem::EndAbove(float worldY) {
    const Matrix& place = GetTransform().ToWorld();
    std::erase_if(_particles, [&](const Particle& particle) {
        const Vec2 at = PlaceOf(particle);
        // The limit is a world height, so places in local units go through the matrix first.
        return (settings.worldSpace ? at.y : place.Point(at).y) > worldY;
    });
}

const Sprite& ParticleSystem::SpriteOf(const Particle& particle) const {
    if (settings.sprites.empty()) return SoftDot();
    const int moved = particle.slot + static_cast<int>(particle.age * settings.spriteRate);
    // The remainder makes the slots go round: slot 2 at age 0.5 and 8 slots a second gives 6,
    // which is slot 2 of 4.
    const auto& sprite = settings.sprites[static_cast<std::size_t>(moved) % settings.sprites.size()];
    return sprite ? *sprite : SoftDot();
}

void ParticleSystem::AddQuad(const Particle& particle, const Sprite& sprite) {
    // Advance removes particles that have reached their life, so this stays below 1.
    const float share = particle.age / particle.life;
    const float size = particle.size * settings.sizeOverLife.At(share);
    if (size <= 0) return;
    const Color color = particle.color * settings.colorOverLife.At(share);
    const PackedColor packed = settings.adds ? PackedColor::Adding(color) : PackedColor(color);

    float angle = particle.angle + particle.spin * particle.age, length = size;
    // Stretching lengthens the quad along its own axis, so it has to face the way of flight as
    // well.
    if (settings.facesWay || settings.stretch > 0) {
        const Vec2 speed = SpeedOf(particle);
        angle += std::atan2(speed.y, speed.x) / TO_RADIANS;
        length += speed.Length() * settings.stretch;
    }
    const Vec2 pixels = sprite.Size();
    const float larger = std::max(pixels.x, pixels.y);
    // The larger side of the sprite gets the full size: 64 by 32 pixels at size 2 becomes 2 by 1.
    // Both vectors are halves, measured from the centre.
    const Vec2 along = Way(angle) * (length * pixels.x / larger / 2);
    const Vec2 across = Vec2{-Way(angle).y, Way(angle).x} * (size * pixels.y / larger / 2);
    const Vec2 at = PlaceOf(particle);
    const Rect& uv = sprite.Uv();
    const auto corner = [&](Vec2 place, float u, float v) { return Vertex{{place, particle.depth}, {u, v}, packed}; };
    _mesh.AddQuad(corner(at - along - across, uv.x, uv.y), corner(at - along + across, uv.x, uv.YMax()),
                  corner(at + along + across, uv.XMax(), uv.YMax()), corner(at + along - across, uv.XMax(), uv.y));
}

void ParticleSystem::Draw(Painter& painter) {
    const Matrix place = settings.worldSpace ? Matrix() : GetTransform().ToWorld();
    const Texture* texture = nullptr;
    _mesh.Clear();
    for (const Particle& particle : _particles) {
        const Sprite& sprite = SpriteOf(particle);
        if (sprite.IsUnloaded()) continue;
        // A change of texture closes the group so far. Particles keep their order, so sprites that
        // alternate between textures cost more draws.
        if (sprite.GetTexture().get() != texture) {
            painter.Draw(_mesh, place, texture);
            _mesh.Clear();
            texture = sprite.GetTexture().get();
        }
        AddQuad(particle, sprite);
    }
    // The last group has no change of texture after it and is drawn here.
    painter.Draw(_mesh, place, texture);
}

} // namespace Quillmont::Platform
