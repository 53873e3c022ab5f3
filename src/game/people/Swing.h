#pragma once
#include "platform/draw/Mesh.h"
#include <array>
#include <optional>

namespace Quillmont::Platform {
class RecordFields;
}

namespace Quillmont::Game {

/// Something soft that hangs from a bone, such as a braid or the hem of a skirt. It lags behind when the bone moves,
/// each part of it more than the one above, and comes to rest again.
class Swing {
public:
    /// `reach` is how far it goes for a movement; `stiffness` and `damping` bring it back.
    struct Fabric {
        float reach = 1, stiffness = 55, damping = 5;
        void Fields(Platform::RecordFields& f);
    };
    /// As thick as its `radius`, seen from the bone.
    struct Limb {
        Platform::Vec2 from, to;
        float radius = 0;
    };
    Swing() = default;
    explicit Swing(const Fabric& fabric) : _fabric(fabric) {}

    inline static bool isOn = true; ///< for everybody; else all of it hangs still

    /// `place` is that of the bone, in metres; somebody who is put elsewhere begins at rest.
    void Advance(float seconds, Platform::Vec2 place);
    /// What hangs down so far does not go through there.
    void KeepOutOf(const Limb& limb, float length);
    bool IsAtRest() const;

    /// The picture in `place`, whose bone is the origin, bent below it.
    void Bend(Platform::Rect place, Platform::Rect uv, Platform::Mesh& mesh) const;

private:
    static constexpr int LINKS = 5;
    struct Link {
        float angle = 0, speed = 0; ///< in radians, against the link above
    };
    void Step(float acceleration);

    Fabric _fabric;
    std::array<Link, LINKS> _links{};
    std::optional<Platform::Vec2> _place;
    float _velocity = 0, _push = 0; ///< of the bone, sideways; by how much it has changed since the last step
    float _rest = 0;                ///< seconds that no step has covered yet
};

} // namespace Quillmont::Game
