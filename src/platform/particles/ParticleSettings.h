#pragma once
#include "platform/draw/Gradient.h"
#include "platform/draw/Sprite.h"
#include <optional>

namespace Quillmont::Platform {

/// A number that is drawn anew for each particle; in templates one number, or `[least, most]`.
struct Span {
    float min = 0, max = 0;
    Span() = default;
    Span(float value) : min(value), max(value) {}
    Span(float min, float max) : min(min), max(max) {}
};

/// A factor over a particle's life, from 0 to 1, straight between its keys; in templates `[[time, factor], ...]`.
struct Curve {
    std::vector<Vec2> keys; ///< none is 1 throughout
    float At(float place) const;
};

/// What a particle system does. Lengths are local units of its object: world units, or canvas units below a canvas.
struct ParticleSettings {
    enum class EShape { Point, Circle, Ring, Box, Line };

    struct Burst {
        float time = 0;
        Span count{10};
        void Fields(RecordFields& fields);
    };

    float duration = 1; ///< of one run, or of one round of a loop
    bool loops = false;
    float delay = 0;
    float rate = 0; ///< particles a second
    std::vector<Burst> bursts;
    int most = 200; ///< alive at once

    Span life{1}, speed{1}, size{0.3f}, angle, spin; ///< seconds, units a second, units, degrees, degrees a second
    Color color;                                     ///< at the start: this one,
    std::optional<Color> otherColor;                 ///< or anything between the two

    EShape shape = EShape::Point;
    Vec2 shapeSize{1, 1};   ///< radius (x), or width and height
    Span direction{0, 360}; ///< degrees from +x; of circles and rings from the way outwards
    Vec2 gravity;           ///< units a second, squared
    float drag = 0;         ///< share of the speed that is lost in a second
    float stretch = 0;      ///< length added along the way for each unit of speed
    bool facesWay = false;  ///< angle 0 is the direction of flight

    Curve sizeOverLife;
    Gradient colorOverLife;

    std::vector<std::shared_ptr<const Sprite>> sprites; ///< slots; none is a soft dot
    float spriteRate = 0;                               ///< slots a second; 0 keeps one, chosen by chance
    bool adds = false;                                  ///< adds its light to what lies below
    bool worldSpace = false;                            ///< particles stay behind when the object moves
    bool warm = false;                                  ///< a loop starts as if it had always run

    void Fields(RecordFields& fields);
};

} // namespace Quillmont::Platform
