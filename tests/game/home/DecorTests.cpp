#include "game/meta/home/SceneDecor.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/home/SceneDecorShowAnimationController.h"
#include "game/player/PlayerFixture.h"
#include "game/player/economy/DecorController.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

// The sofa has two skins, and quest 7 belongs to it. Names outside this list, such as Var_9, are
// what the tests use for a skin that is gone.
constexpr const char* LIBRARIES = R"({
    "decor": [{"id": 1, "scenePath": "Rooms/House/Decor/Sofa", "animation": "bouncing"}],
    "decorSkins": [{"id": 11, "decorId": 1, "systemId": "Var_1", "bundleId": 1, "defaultDecor": true},
                   {"id": 12, "decorId": 1, "systemId": "Var_2", "bundleId": 2, "defaultDecor": true}],
    "bundle": [{"id": 1, "title": "sofa-1"}, {"id": 2, "title": "sofa-2"}, {"id": 3, "title": "room-base"}],
    "quest": [{"id": 7, "decor": 1}]})";

/// Nothing can be fetched.
class NoBundles final : public PlaceBundles {
public:
    int asked = 0;
    void Open(const Core::BundleLibItem&, OnBundle onDone) override {
        ++asked;
        // The answer comes at once, inside the call, so the tests need not run frames to see what
        // a failed bundle leads to.
        onDone(nullptr);
    }
};

class DecorTest : public PlayerTest {
protected:
    // The bundle source is set and the component type is registered before the template is parsed
    // and instantiated, because the sofa needs both.
    DecorTest() {
        Load(LIBRARIES);
        StartPlayer();
        PlaceBundles::Set(bundles);
        const auto json = Base::Json::Parse(R"({"components": {"SceneDecor": {
            "scenePath": "Rooms/House/Decor/Sofa", "assetPath": "Sofa", "bundlePathPrefix": "room-"}}})");
        ComponentTypes::Add(SceneDecor::StaticType());
        decor = Template::Parse("Sofa", json, Assets::All())->Instantiate<SceneDecor>();
    }
    // The bundle source is shared by the whole program, so it is taken back before the next test.
    ~DecorTest() override { PlaceBundles::Set(nullptr); }

    void Complete(const std::string& variant) {
        player->GetData().quests.completedQuests.push_back({7, Save::QuestData::QuestState::After, variant});
    }

    std::shared_ptr<NoBundles> bundles = std::make_shared<NoBundles>();
    Ref<SceneDecor> decor;
};

// The steps build on each other. An unknown skin falls back to State_1, but once the finished
// quest names Var_2, that is returned and also written to the record in place of Var_9. Later
// records win over the quest: State_2 is accepted though it is no skin, and var_1 matches Var_1
// whatever its case.
TEST_F(DecorTest, WhatIsShownIsWhatTheRecordSays) {
    constexpr const char* SOFA = "Rooms/House/Decor/Sofa";
    EXPECT_EQ(decor->GetStateToLoad(), "State_1") << "nobody chose anything";
    player->Decor->SetState(SOFA, "Var_9");
    EXPECT_EQ(decor->GetStateToLoad(), "State_1") << "there is no such skin any more";
    Complete("Var_2");
    EXPECT_EQ(decor->GetStateToLoad(), "Var_2") << "the quest knows it";
    EXPECT_EQ(player->Decor->GetState(SOFA), "Var_2");
    player->Decor->SetState(SOFA, "State_2");
    EXPECT_EQ(decor->GetStateToLoad(), "State_2");
    player->Decor->SetState(SOFA, "var_1");
    EXPECT_EQ(decor->GetStateToLoad(), "var_1");
}

TEST_F(DecorTest, OnlyALookThatASceneLeavesStays) {
    constexpr const char* SOFA = "Rooms/House/Decor/Sofa";
    // A child whose name is no look of the sofa must not be recorded, so the state stays empty
    // until Var_2 appears.
    SceneObject::Create("Left_boots", &decor->GetTransform());
    decor->UpdateCurrentVariant();
    EXPECT_EQ(player->Decor->GetState(SOFA), "");
    SceneObject::Create("Var_2", &decor->GetTransform());
    decor->UpdateCurrentVariant();
    EXPECT_EQ(player->Decor->GetState(SOFA), "Var_2");
}

TEST_F(DecorTest, WithoutItsBundleAThingStillAnswersOnce) {
    int answers = 0;
    SceneDecorController::HasErrorOnRestoreDecor = false;
    decor->RestoreDecor([&answers] { ++answers; });
    EXPECT_EQ(answers, 1);
    // The flag is static and would be seen by later tests, so it is cleared before the call and
    // cleared again while being read.
    EXPECT_TRUE(std::exchange(SceneDecorController::HasErrorOnRestoreDecor, false));
    decor->InstantiateVariants([&answers] { ++answers; });
    EXPECT_EQ(answers, 2);
}

TEST_F(DecorTest, WhatCameLateIsSeenAllTheSame) {
    SceneObject& sofa = SceneObject::Create("Var_2", &decor->GetTransform());
    decor->UpdateCurrentVariant();
    sofa.SetActive(false); // as it comes out of its bundle, when that was not there at the first try
    // The bundle fails here too, but the variant is already a child of the sofa, so restoring has
    // to switch it on all the same.
    decor->RestoreDecor([] {});
    EXPECT_TRUE(sofa.IsActive());
}

TEST_F(DecorTest, ABounceAndAGlowLeaveEverythingAsItWas) {
    SceneObject& variant = SceneObject::Create("Var_1", &decor->GetTransform());
    auto& picture = SceneObject::Create("Picture", &variant.GetTransform()).Add<SpriteRenderer>();
    // An uneven starting scale shows whether the bounce returns to the picture's own size. With a
    // scale of 1, a bounce that always ended at 1 would pass unnoticed.
    picture.GetTransform().SetLocalScale({0.7f, 0.7f, 1});
    auto& animations = SceneDecorShowAnimationController::Get();
    animations.TryAnimateShow(*decor->GetDecorLibItem(), variant);
    animations.AnimateHighlighting(variant);
    // Six frames are 0.1 seconds, in the middle of the bounce. The 40 further ones bring it to
    // about 0.77 seconds, when it is over, while the glow lasts until it is stopped.
    Frames(6, 1.0f / 60);
    EXPECT_GT(picture.GetTransform().LocalScale().x, 0.7f);
    EXPECT_GT(picture.Overrides().GetFloat("_Emission", 1), 1);
    Frames(40, 1.0f / 60);
    EXPECT_FLOAT_EQ(picture.GetTransform().LocalScale().x, 0.7f);
    animations.StopHighlighting();
    EXPECT_TRUE(picture.Overrides().IsEmpty());
    EXPECT_EQ(picture.GetMaterial(), nullptr);
}

} // namespace
} // namespace Quillmont::Game
