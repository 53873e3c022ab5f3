#pragma once
#include "game/people/Cloth.h"
#include "platform/draw/Material.h"
#include "platform/draw/Sprite.h"
#include "platform/scene/Component.h"

namespace Quillmont::Game {

class Figure;

/// A picture of a part on one bone, or a choice of pictures by mood or gesture.
struct FigurePiece {
    struct Look {
        std::string name; ///< of the mood or gesture; empty when there is but one
        std::shared_ptr<const Platform::Sprite> sprite;
    };
    enum class EBy { Nothing, Mood, Gesture };

    EBone bone = EBone::Ground;
    std::string joint; ///< an object below the bones on which it hangs instead
    float layer = 0;
    EBy by = EBy::Nothing;
    std::vector<Look> front, side;
    std::vector<float> under; ///< layers that hide it
    std::vector<float> with;  ///< layers of which it needs one
    bool held = false;        ///< in a hand, while that hand does nothing else
    bool seated = false;      ///< seen only when somebody sits

    /// Null where there is nothing to see.
    const std::shared_ptr<const Platform::Sprite>& Find(bool fromSide, const std::string& name) const;
};
using FigurePieces = std::vector<FigurePiece>;

/// Something that belongs to a person: skin, hair, a face, a garment. It is seen while its object is switched on below
/// a `Figure`, which draws all parts as one.
class FigurePart final : public Platform::Component {
    COMPONENT(FigurePart)
public:
    const FigurePieces& Pieces() const { return *_pieces; }
    Platform::Rect PlaceOf(const Platform::Sprite& picture) const; ///< by its bone, in pixels of the figure
    /// Layers of other parts with which none of it is worn.
    const std::vector<float>& Without() const { return _without; }

    /// None is the plain one. Hair takes its colour from it.
    const std::shared_ptr<const Platform::Material>& GetMaterial() const { return _material; }
    void SetMaterial(std::shared_ptr<const Platform::Material> material);

    void SetJoint(const std::string& name, Platform::Transform& joint) { _joints[name] = &joint; }
    /// Null before the part was fitted to somebody.
    Platform::Transform* FindJoint(const std::string& name) const;
    Cloth* GetCloth() const { return _cloth.TryGet(); } ///< null when nothing of it swings

private:
    void OnEnabled() override;
    void OnDisabled() override;

    std::shared_ptr<const FigurePieces> _pieces = std::make_shared<FigurePieces>();
    std::shared_ptr<const Platform::Material> _material;
    std::vector<float> _without;
    float _scale = 1;
    std::map<std::string, Platform::Ref<Platform::Transform>> _joints;
    Platform::Ref<Cloth> _cloth;
    Platform::Ref<Figure> _figure; ///< while it is seen
};

} // namespace Quillmont::Game
