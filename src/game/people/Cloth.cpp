/*
 * Moves the hanging cloth of a figure: Cloth advances its Swing by the place of whatever drives
 * it, then keeps it out of the colliders that still exist. A ClothCollider gives its limb as seen
 * from the bone that the cloth hangs on.
 */
#include "game/people/Cloth.h"
#include "game/people/FigurePart.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(ClothCollider, Component) {
    type.Field("radius", &ClothCollider::_radius).Field("length", &ClothCollider::_length);
}

Swing::Limb ClothCollider::SeenFrom(const Transform& bone) const {
    const auto at = [&](float way) { return bone.FromOther(GetTransform(), {0, -way, 0}).XY(); };
    return {at(0), at(_length), _radius};
}

DECLARE_COMPONENT(Cloth, Component) {
    type.Field("bone", &Cloth::_bone).Field("layer", &Cloth::_layer).Field("fabric", &Cloth::_fabric);
}

void Cloth::OnAwake() {
    _swing = Swing(_fabric);
    const auto& part = Owner().Get<FigurePart>();
    // Takes the lowest bottom edge among the held pieces, so one that reaches down to -40 gives
    // 40. The first front look of a piece stands for all its looks.
    for (const FigurePiece& piece : part.Pieces())
        if (Holds(piece) && !piece.front.empty())
            _length = std::max(_length, -part.PlaceOf(*piece.front.front().sprite).y);
}

bool Cloth::Holds(const FigurePiece& piece) const {
    return piece.bone == _bone && (_layer == 0 || piece.layer == _layer);
}

void Cloth::Advance(float seconds, Vec2 place, const Transform& bone) {
    _swing.Advance(seconds, place);
    for (const Ref<ClothCollider>& collider : _colliders)
        if (collider) _swing.KeepOutOf(collider->SeenFrom(bone), _length);
}

} // namespace Quillmont::Game
