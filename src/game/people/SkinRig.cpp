/*
 * Ties a skin's parts and cloth to the wearer's own bones, and reads what else a template carries:
 * the hair part that takes dye, pairs of materials, the height of a shoe. SceneCharacter::Remap
 * hands its bones and colliders to the remapper, and the remapper's OnStart can ask for that
 * itself through the nearest character above it. Bones are matched by name alone, so the names in
 * a template have to agree with those in the skeleton.
 */
#include "game/people/SkinRig.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/scene/SceneExtensions.h"
#include "game/people/SceneCharacter.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

namespace {

/// The first that bears the name; null when none does.
Transform* FindBone(const BonePhysicsRemapper::Bones& bones, const std::string& name) {
    // With a list from BonesBelow, the bone nearest to the root wins when two share a name.
    const auto found = std::ranges::find(bones, name, [](const Transform* bone) { return bone->Owner().Name(); });
    return found == bones.end() ? nullptr : *found;
}

} // namespace

DECLARE_COMPONENT(BonePhysicsRemapper, Component) {
    type.Field("remapBones", &BonePhysicsRemapper::_remapBones)
        .Field("remapPhysics", &BonePhysicsRemapper::_remapPhysics)
        .Field("influenceTargetName", &BonePhysicsRemapper::_influenceTargetName)
        .Field("influenceTargetDestination", &BonePhysicsRemapper::_influenceTargetDestination)
        .Field("remapInGameOnStart", &BonePhysicsRemapper::_remapInGameOnStart);
}

// The list is its own queue: the loop reaches children appended by earlier rounds. A root with
// children A and B, where A has a child C, gives root, A, B, C. It goes by index because the
// insert may move the elements.
BonePhysicsRemapper::Bones BonePhysicsRemapper::BonesBelow(Transform& root) {
    Bones bones{&root};
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const std::vector<Transform*>& children = bones[i]->Children();
        bones.insert(bones.end(), children.begin(), children.end());
    }
    return bones;
}

void BonePhysicsRemapper::Remap(const Bones& bones, const Colliders& colliders) {
    if (_remapped)
        throw Base::Error("Double remapping for object " + Core::Extensions::GetScenePath(Owner()) +
                          (_remapInGameOnStart ? "\nAttention! This remapper is set to remap on Start()" : ""));
    // Parts come before cloth, so a joint that is missing throws before any cloth has been
    // touched.
    if (_remapBones)
        for (FigurePart* part : Owner().FindAllInChildren<FigurePart>(true)) Remap(*part, bones);
    for (Cloth* cloth : Owner().FindAllInChildren<Cloth>(true)) Remap(*cloth, bones, colliders);
    // Runs after the cloth loop, so for this one cloth the named bone replaces the target that the
    // loop may have set. A name that is not found still passes null on, and is logged rather than
    // thrown.
    if (!_influenceTargetName.empty() && _influenceTargetDestination) {
        Transform* target = FindBone(bones, _influenceTargetName);
        _influenceTargetDestination->SetInfluenceTarget(target);
        if (!target)
            Debug::LogErrorFormat("Could not find bone with name \"{0}\" to serve as physics influence target",
                                  _influenceTargetName);
    }
    // Set last: after a throw it is still false, and another call is not taken for a double one.
    _remapped = true;
}

// Pieces without a joint name stay as they are. Joints are set one by one, so those before a
// missing one are already changed when this throws.
void BonePhysicsRemapper::Remap(FigurePart& part, const Bones& bones) const {
    for (const FigurePiece& piece : part.Pieces()) {
        if (piece.joint.empty()) continue;
        Transform* bone = FindBone(bones, piece.joint);
        if (!bone)
            throw Base::Error(
                Base::Format("В объекте {0} в компоненте {1} обнаружена ссылка на кость, которой нет в скелете "
                             "персонажа: {2}. Править на 3D.",
                             Owner().Name(), part.Owner().Name(), piece.joint));
        part.SetJoint(piece.joint, *bone);
    }
}

// Unlike a missing joint, a missing bone is only logged here: the cloth gets null as its target
// and still receives the colliders. The two flags work apart, so a skin may take the limbs to keep
// out of without changing its bone.
void BonePhysicsRemapper::Remap(Cloth& cloth, const Bones& bones, const Colliders& colliders) const {
    Transform* bone = FindBone(bones, ObjectOf(cloth.Bone()));
    if (_remapBones && !bone)
        Debug::LogErrorFormat("В объекте {0} сломан меш, сломана физика или его скелет несовпадает со скелетом "
                              "персонажа. Проверить на 3D.\n{1}",
                              Owner().Name(), ObjectOf(cloth.Bone()));
    if (_remapBones) cloth.SetInfluenceTarget(bone);
    if (_remapPhysics)
        for (ClothCollider* collider : colliders) cloth.AddCollider(*collider);
}

// The search begins at the parent and stops at the nearest character. That one calls back into
// Remap with its own bones and colliders, so a remapper that starts by itself must not be remapped
// by hand as well.
void BonePhysicsRemapper::OnStart() {
    if (!_remapInGameOnStart) return;
    SceneCharacter* character = nullptr;
    for (const Transform* above = GetTransform().Parent(); above && !character; above = above->Parent())
        character = above->Owner().Find<SceneCharacter>();
    if (!character)
        throw Base::Error(Base::Format("Could not find {0} component among parents of {1}",
                                       Base::TypeName(typeid(SceneCharacter)),
                                       Core::Extensions::GetScenePath(Owner())));
    character->Remap(*this);
}

DECLARE_COMPONENT(HairColorRenderer, Component) { type.Field("renderer", &HairColorRenderer::_renderer); }

FigurePart* HairColorRenderer::Renderer() const {
    if (!_renderer)
        Debug::LogError("Компонент HairColorRenderer: поле renderer не установлено -> нужно пофиксить префаб волос в "
                        "артдесе (3D)");
    return _renderer.TryGet();
}

void MaterialSimplifier::SimplificationInfo::Fields(RecordFields& f) {
    f("renderer", renderer)("defaultMaterial", defaultMaterial)("simplifiedMaterial", simplifiedMaterial);
}

DECLARE_COMPONENT(MaterialSimplifier, Component) { type.Field("infos", &MaterialSimplifier::_infos); }

// Entries without a renderer are passed over; the others get whichever material their entry holds.
void MaterialSimplifier::ToggleMaterials(bool toSimplified) {
    for (const SimplificationInfo& info : _infos)
        if (info.renderer) info.renderer->SetMaterial(toSimplified ? info.simplifiedMaterial : info.defaultMaterial);
}

DECLARE_COMPONENT(ShoesHeightLocator, Component) { type.Field("shoesBottom", &ShoesHeightLocator::_shoesBottom); }

// The difference in world height is divided by the world scale, which makes the result independent
// of how large the wearer is drawn: 0.1 above the bottom at a scale of 0.5 gives 0.2. Without a
// bottom it is 0.
float ShoesHeightLocator::ShoeHeight() const {
    if (_shoesBottom) return (GetTransform().Position().y - _shoesBottom->Position().y) / GetTransform().WorldScale().y;
    Debug::LogError("Компонент ShoesHeightLocator: поле shoes bottom не установлено -> нужно пофиксить префаб обуви в "
                    "артдесе (3D)");
    return 0;
}

} // namespace Quillmont::Game
