#pragma once
#include "platform/draw/Mesh.h"
#include <array>
#include <optional>

namespace Quillmont::Game {

/// Something soft that hangs from a bone, such as a braid or the hem of a skirt. It lags behind when the bone moves,
/// each part of it more than the one above, and comes to rest again.
class Swing {
public:
    /// `reach` is how far it goes for a movement; `stiffness` and `damping` bring it back.
    struct Cloth {
        float reach, stiffness, damping;
    };
    explicit Swing(const Cloth& cloth) : _cloth(cloth) {}

    inline static bool isOn = true; ///< for everybody; else all of it hangs still

    /// `place` is that of the bone, in metres; somebody who is put elsewhere begins at rest.
    void Advance(float seconds, Platform::Vec2 place);
    bool IsAtRest() const;

    /// The picture in `place`, whose bone is the origin, bent below it.
    void Bend(Platform::Rect place, Platform::Rect uv, Platform::Mesh& mesh) const;

private:
    static constexpr int LINKS = 5;
    struct Link {
        float angle = 0, speed = 0; ///< in radians, against the link above
    };
    void Step(float acceleration);

    Cloth _cloth;
    std::array<Link, LINKS> _links{};
    std::optional<Platform::Vec2> _place;
    float _velocity = 0, _rest = 0; ///< of the bone, sideways; seconds that are still to come
};

} // namespace Quillmont::Game
