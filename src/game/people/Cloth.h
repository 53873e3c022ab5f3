#pragma once
#include "game/people/FigureRig.h"
#include "game/people/Swing.h"
#include "platform/scene/Component.h"

namespace Quillmont::Game {

struct FigurePiece;

/// On a bone: a limb that cloth does not enter, measured in pixels of the figure from the bone on.
class ClothCollider final : public Platform::Component {
    COMPONENT(ClothCollider)
public:
    Swing::Limb SeenFrom(const Platform::Transform& bone) const;

private:
    float _radius = 0, _length = 0;
};

/// Beside a part of a figure: what of it hangs from a bone swings, such as a braid or a skirt.
class Cloth final : public Platform::Component {
    COMPONENT(Cloth)
public:
    EBone Bone() const { return _bone; }
    bool Holds(const FigurePiece& piece) const;
    const Swing& GetSwing() const { return _swing; }

    void AddCollider(ClothCollider& collider) { _colliders.emplace_back(&collider); }
    /// Whose movement drives it; without one that is its own bone.
    void SetInfluenceTarget(Platform::Transform* target) { _influenceTarget = target; }
    Platform::Transform* InfluenceTarget() const { return _influenceTarget.TryGet(); }

    /// `place` is that of whatever drives it, in metres.
    void Advance(float seconds, Platform::Vec2 place, const Platform::Transform& bone);

private:
    void OnAwake() override;

    EBone _bone = EBone::Tail;
    float _layer = 0; ///< the only one that swings; 0: all do
    Swing::Fabric _fabric;
    Swing _swing;
    float _length = 0; ///< in pixels of the figure
    Platform::Ref<Platform::Transform> _influenceTarget;
    std::vector<Platform::Ref<ClothCollider>> _colliders;
};

} // namespace Quillmont::Game
