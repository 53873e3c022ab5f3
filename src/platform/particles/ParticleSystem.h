#pragma once
#include "base/Random.h"
#include "platform/draw/Gradient.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/Sprite.h"
#include <optional>

namespace Quillmont::Platform {

/// A number that is drawn anew for each particle.
struct Span {
    float min = 0, max = 0;
    Span() = default;
    Span(float value) : min(value), max(value) {}
    Span(float min, float max) : min(min), max(max) {}
};

/// A factor over a particle's life, from 0 to 1, straight between its keys.
struct Curve {
    std::vector<Vec2> keys; ///< none is 1 throughout
    float At(float place) const;
};

/// What a particle system does. Lengths are local units of its object: world units, or canvas units below a canvas.
struct ParticleSettings {
    enum class EShape { Point, Circle, Ring, Box, Line };

    float duration = 1; ///< of one run; also of the shortest loop
    bool loops = false;
    Span delay;
    float rate = 10; ///< particles a second
    struct Burst {
        float time = 0;
        Span count{10};
        void Fields(RecordFields& fields);
    };
    std::vector<Burst> bursts;
    int most = 200; ///< alive at once

    Span life{1}, speed{1}, size{0.3f}, angle, spin; ///< seconds, units a second, units, degrees, degrees a second
    Color color;                                     ///< start colour: this one,
    std::optional<Color> otherColor;                 ///< or anything between the two

    EShape shape = EShape::Point;
    Vec2 shapeSize{1, 1};   ///< radius (x) or width and height
    Span direction{0, 360}; ///< degrees from +x; of circles and rings measured from the way outwards
    Vec2 gravity;           ///< units a second, squared
    float drag = 0;         ///< part of the speed lost in a second
    float stretch = 0;      ///< length added along the way for each unit of speed
    bool facesWay = false;  ///< angle 0 is the direction of flight

    Curve sizeOverLife, speedOverLife;
    Gradient colorOverLife;

    std::vector<std::shared_ptr<const Sprite>> sprites; ///< slots; none is a soft dot
    float spriteRate = 0;                               ///< slots a second; 0 keeps one, chosen by chance
    bool adds = false;                                  ///< adds its light to what lies below
    bool worldSpace = false;                            ///< particles stay behind when the object moves
    bool warm = false;                                  ///< a loop starts as if it had run for ever

    void Fields(RecordFields& fields);
};

/// Sprays sprites. Switching its object on starts it anew; it follows the object's place and scale and ends with it.
class ParticleSystem final : public Renderer {
    COMPONENT(ParticleSystem)
public:
    ParticleSettings settings;

    /// All three act on the systems below this object as well.
    void Play();  ///< from the start when it is not playing
    void Stop();  ///< no new particles; those alive finish
    void Clear(); ///< at once, with all particles

    /// Emits, or still has particles alive; of this system and those below.
    bool IsPlaying() const;
    bool IsEmitting() const { return _emitting; }
    void SetEmitting(bool emitting) { _emitting = emitting; }
    void Emit(int count);
    int Count() const { return static_cast<int>(_particles.size()); }

    /// The same seed gives the same spray; without one each run differs.
    void SetSeed(std::optional<std::uint32_t> seed) { _seed = seed; }
    /// Particles that rise above this world height end there.
    void SetCeiling(std::optional<float> worldY) { _ceiling = worldY; }

private:
    struct Particle {
        Vec2 place, speed;
        float depth, age, life, size, angle, spin;
        Color color;
        std::uint16_t slot;
    };
    void OnEnabled() override;
    void OnDisabled() override;
    void Draw(Painter& painter) override;

    std::vector<Particle> _particles;
    std::optional<std::uint32_t> _seed;
    std::optional<float> _ceiling;
    float _time = 0, _owed = 0;
    bool _playing = false, _emitting = true, _playsWhenEnabled = true;
    Mesh _mesh;
};

} // namespace Quillmont::Platform
