/*
 * Puts pieces of clothing on a skeleton and checks joints, materials and the height of soles.
 * Skins are built from small JSON templates, so each test names just the components it needs.
 * Components report some troubles as errors thrown to the caller and others as faults, which the
 * tests collect with TakeFaults.
 */
#include "core/scene/SceneExtensions.h"
#include "game/RegisterComponents.h"
#include "game/people/SceneCharacter.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include "ui/UiFixture.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

class SkinRigTest : public Ui::FrameworkTest {
protected:
    SkinRigTest() {
        if (!ComponentTypes::Find("SceneCharacter")) RegisterComponents();
        // Each object becomes the child of the one before it, so the skeleton is a single chain:
        // Bones, hips, ribbon.
        for (const char* name : {"Bones", "hips", "ribbon"})
            bones.push_back(&SceneObject::Create(name, bones.empty() ? nullptr : bones.back()).GetTransform());
    }
    // Both arguments are pieces of JSON text set between the braces and brackets of the template,
    // so they must be comma-separated entries without outer brackets.
    static SceneObject& Make(const std::string& components, const std::string& children = "") {
        const std::string text =
            "{\"name\": \"skin\", \"components\": {" + components + "}, \"children\": [" + children + "]}";
        return Template::Parse("skin", Base::Json::Parse(text), Assets::All())->Instantiate();
    }

    BonePhysicsRemapper::Bones bones;
};

TEST_F(SkinRigTest, PiecesHangOnJointsOfWhoeverPutsThemOn) {
    SceneObject& skin = Make(
        R"("FigurePart": {"pieces": [{"joint": "ribbon", "layer": 1}]}, "BonePhysicsRemapper": {"remapInGameOnStart": true})");
    auto& remapper = skin.Get<BonePhysicsRemapper>();
    EXPECT_EQ(skin.Get<FigurePart>().FindJoint("ribbon"), nullptr);
    remapper.Remap(bones, {});
    EXPECT_EQ(skin.Get<FigurePart>().FindJoint("ribbon"), bones.back());
    const auto faultOf = [&](BonePhysicsRemapper& who) {
        try {
            who.Remap(bones, {});
        } catch (const Base::Error& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    // A remapper works once. Its second call throws, and the message adds a warning because this
    // one would also remap by itself on Start.
    EXPECT_EQ(faultOf(remapper),
              "Double remapping for object skin\nAttention! This remapper is set to remap on Start()");
    SceneObject& strange =
        Make(R"("FigurePart": {"pieces": [{"joint": "wing", "layer": 1}]}, "BonePhysicsRemapper": {})");
    EXPECT_EQ(faultOf(strange.Get<BonePhysicsRemapper>()),
              "В объекте skin в компоненте skin обнаружена ссылка на кость, которой нет в скелете персонажа: wing. "
              "Править на 3D.");
    Frames(1); // the first one also tries by itself, and belongs to nobody
    EXPECT_EQ(TakeFaults().size(), 1u);
}

TEST_F(SkinRigTest, LooksSimplerFromAfar) {
    SceneObject& skin = Make(
        R"("FigurePart": {}, "MaterialSimplifier": {"infos": [{"renderer": "", "defaultMaterial": "Text_OnDark"}]})");
    auto& simplifier = skin.Get<MaterialSimplifier>();
    // Going back to false at the end shows that the first material is kept and returns.
    for (const bool isSimple : {false, true, false}) {
        simplifier.ToggleMaterials(isSimple);
        EXPECT_EQ(skin.Get<FigurePart>().GetMaterial() == nullptr, isSimple);
    }
}

TEST_F(SkinRigTest, SolesTellHowHighOneStands) {
    SceneObject& shoes =
        Make(R"("ShoesHeightLocator": {"shoesBottom": "Sole"})", R"({"name": "Sole", "position": [0, -0.05]})");
    SceneObject& tall = SceneObject::Create("Tall");
    tall.GetTransform().SetLocalScale({1, 2, 1});
    shoes.GetTransform().SetParent(&tall.GetTransform(), false);
    // The sole lies 0.05 below the shoes, which is 0.1 in the doubled world. The answer is still
    // 0.05, so the parent's scale does not count.
    EXPECT_NEAR(shoes.Get<ShoesHeightLocator>().ShoeHeight(), 0.05f, 1e-5f);
    EXPECT_EQ(Make(R"("ShoesHeightLocator": {})").Get<ShoesHeightLocator>().ShoeHeight(), 0);
    // Shoes without a sole have height 0 and leave one fault.
    EXPECT_EQ(TakeFaults().size(), 1u);
}

} // namespace
} // namespace Quillmont::Game
