#pragma once
#include "game/people/Cloth.h"
#include "game/people/FigurePart.h"
// What the objects of people and of their skins carry besides pictures.

namespace Quillmont::Game {

/// Fits a skin to whoever puts it on: pieces that name a joint hang on theirs, and its cloth keeps out of their limbs.
class BonePhysicsRemapper final : public Platform::Component {
    COMPONENT(BonePhysicsRemapper)
public:
    using Bones = std::vector<Platform::Transform*>;
    using Colliders = std::vector<ClothCollider*>;
    static Bones BonesBelow(Platform::Transform& root); ///< the root first, then what is nearest to it

    /// Once. Throws for a joint that nobody of these has.
    void Remap(const Bones& bones, const Colliders& colliders);

private:
    void OnStart() override;
    void Remap(FigurePart& part, const Bones& bones) const;
    void Remap(Cloth& cloth, const Bones& bones, const Colliders& colliders) const;

    bool _remapBones = true, _remapPhysics = true;
    std::string _influenceTargetName; ///< the bone that drives the cloth below
    Platform::Ref<Cloth> _influenceTargetDestination;
    bool _remapInGameOnStart = false; ///< by itself
    bool _remapped = false;
};

/// On hair: what of it takes a dye. Ribbons keep their colour.
class HairColorRenderer final : public Platform::Component {
    COMPONENT(HairColorRenderer)
public:
    FigurePart* Renderer() const; ///< null when the template names none

private:
    Platform::Ref<FigurePart> _renderer;
};

/// On a skin: looks simpler where it is seen from afar.
class MaterialSimplifier final : public Platform::Component {
    COMPONENT(MaterialSimplifier)
public:
    void ToggleMaterials(bool toSimplified);

private:
    struct SimplificationInfo {
        Platform::Ref<FigurePart> renderer;
        std::shared_ptr<const Platform::Material> defaultMaterial, simplifiedMaterial;
        void Fields(Platform::RecordFields& f);
    };
    std::vector<SimplificationInfo> _infos;
};

/// On shoes: how far whoever wears them stands above the ground.
class ShoesHeightLocator final : public Platform::Component {
    COMPONENT(ShoesHeightLocator)
public:
    float ShoeHeight() const; ///< in its own units

private:
    Platform::Ref<Platform::Transform> _shoesBottom;
};

} // namespace Quillmont::Game
