#pragma once
#include "base/Random.h"
#include "platform/draw/Renderer.h"
#include "platform/math/Matrix.h"
#include "platform/particles/ParticleSettings.h"
#include "platform/scene/Ref.h"

namespace Quillmont::Platform {

/// Sprays sprites. Switching its object on starts it anew; it follows the object's place and scale and ends with it.
/// What it shows depends on the time alone, not on the length of frames.
class ParticleSystem final : public Renderer {
    COMPONENT(ParticleSystem)
public:
    ParticleSettings settings;

    /// These three act on the systems below this object as well.
    void Play();  ///< from the start, unless it is emitting already
    void Stop();  ///< no new particles; those alive finish
    void Clear(); ///< at once, with all particles

    /// Emits, or still has particles alive; of this system and those below.
    bool IsPlaying() const;
    /// Switched off, it plays on without new particles.
    bool IsEmitting() const { return _emitting; }
    void SetEmitting(bool emitting) { _emitting = emitting; }
    void Emit(int count);
    int Count() const { return static_cast<int>(_particles.size()); }

    /// The same seed gives the same spray; without one each run differs.
    void SetSeed(std::optional<std::uint32_t> seed) { _seed = seed; }
    /// Particles end where they rise above the height of this object.
    void SetCeiling(Transform* line) { _ceiling = line; }

    /// Called by the loop for all that are switched on, trails included.
    static void AdvanceAll();

private:
    /// Everything is known when it is born; the rest follows from its age.
    struct Particle {
        Vec2 place, speed;
        float depth = 0, age = 0, life = 1, size = 1, angle = 0, spin = 0;
        Color color;
        int slot = 0;
    };
    void OnEnabled() override;
    void OnDisabled() override;
    void Draw(Painter& painter) override;

    template<class Visit>
    void ForAll(Visit visit) const;
    void Restart();
    void Advance(float seconds);
    void EmitDuring(double from, double to);
    void Spawn(float age, float frameShare);
    Vec2 StartPlace(float& outwards);
    float Pick(Span span) { return _random.Range(span.min, span.max); }

    Vec2 PlaceOf(const Particle& particle) const;
    Vec2 SpeedOf(const Particle& particle) const;
    void EndAbove(float worldY);
    void AddQuad(const Particle& particle, const Sprite& sprite);
    const Sprite& SpriteOf(const Particle& particle) const;

    std::vector<Particle> _particles;
    std::optional<std::uint32_t> _seed;
    Base::Random _random{1};
    Ref<Transform> _ceiling;
    Matrix _lastPlace;           ///< of the object in the frame before
    double _time = 0, _owed = 0; ///< loops may run for days
    float _fading = 0;
    bool _running = false, _emitting = true, _playsWhenEnabled = true;
    Mesh _mesh;
};

} // namespace Quillmont::Platform
