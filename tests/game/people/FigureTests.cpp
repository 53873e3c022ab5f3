/*
 * Checks how people move and dress, from the arithmetic of single bones up to a person who walks
 * through a scene. The first tests drive FigureMotion and Swing by hand with chosen frame lengths
 * and compare numbers, with no scene behind them. The FigureTest ones instantiate people from
 * shipped bundles, ask them for something and read back mood, pieces or positions. Emotions, walks
 * and turns get some frames before their result is read, while a garment that is hidden or shown
 * counts at once. Component types are registered before the first template is instantiated.
 */
#include "game/RegisterComponents.h"
#include "game/meta/story/NpcsManager.h"
#include "game/people/Habits.h"
#include "game/player/library/CharacterLibraries.h"
#include "ui/UiFixture.h"
#include <set>

namespace Quillmont::Game {
namespace {

using namespace Platform;

std::vector<FigurePose> Pose(float head, float arm) {
    FigurePose pose;
    pose.bones[EBone::Head] = {head, 1};
    pose.bones[EBone::ArmR] = {arm, 0.6f};
    return {pose};
}

TEST(FigureMotionTests, OneLongFrameDoesWhatManyShortOnesDo) {
    const std::vector<FigurePose> rest = Pose(4, 10), cheer = Pose(-4, -118);
    const std::vector<FigurePose> walk = {Pose(0, 20)[0], Pose(0, -5)[0], Pose(0, -20)[0]};
    // Each of the three goals gets 0.18 seconds however finely they are cut: one frame of 0.18 or
    // thirty of 0.006. The ends can agree only if Advance gives the same result for a long step as
    // for the sum of short ones.
    const auto play = [&](int frames) {
        FigureMotion motion;
        motion.Begin(rest, 1);
        for (const auto* steps : {&cheer, &rest, &walk}) {
            motion.GoTo(*steps);
            for (int i = 0; i < frames; ++i) motion.Advance(0.18f / static_cast<float>(frames));
        }
        return motion.Bones();
    };
    const PerBone<BoneTurn> once = play(1), often = play(30);
    for (std::size_t i = 0; i < BONE_COUNT; ++i) {
        EXPECT_NEAR(once[i].angle, often[i].angle, 0.01f) << i;
        EXPECT_NEAR(once[i].length, often[i].length, 0.001f) << i;
    }
}

TEST(SwingTests, LagsBehindItsBoneAndComesToRest) {
    // Takes the last two vertices as the lower edge of the bent cloth and returns the middle
    // between them. This holds as long as Bend adds the lowest row last.
    const auto lowestX = [](const Swing& swing) {
        Mesh mesh;
        swing.Bend({-0.1f, -1, 0.2f, 1}, {0, 0, 1, 1}, mesh);
        const std::vector<Vertex>& vertices = mesh.Vertices();
        return (vertices.back().position.x + vertices[vertices.size() - 2].position.x) / 2;
    };
    std::vector<float> reached;
    for (const int frames : {15, 30, 60, 120}) { // a second
        Swing swing({0.5f, 55, 5});
        const float seconds = 1 / static_cast<float>(frames);
        // The first call only tells the swing where it hangs, so nothing may move yet.
        swing.Advance(seconds, {});
        EXPECT_TRUE(swing.IsAtRest());
        float farthest = 0, x = 0;
        // The bone moves one unit a second for a fifth of a second, which is 0.2 units at each
        // rate: 3 steps of 1/15 or 24 steps of 1/120. The hem trails behind towards negative x,
        // hence the minimum.
        for (int i = 0; i < frames / 5; ++i) {
            swing.Advance(seconds, {x += seconds, 0});
            farthest = std::min(farthest, lowestX(swing));
        }
        reached.push_back(farthest);
        EXPECT_LT(farthest, -0.02f);
        EXPECT_GT(farthest, -0.6f);
        for (int i = 0; i < 4 * frames; ++i) swing.Advance(seconds, {x, 0});
        EXPECT_TRUE(swing.IsAtRest());
        // A leap of 5 units within one frame counts as a new place and not as movement, otherwise
        // the cloth would be flung about.
        swing.Advance(seconds, {x + 5, 0}); // put elsewhere
        EXPECT_TRUE(swing.IsAtRest());
    }
    // Both ends are negative, so -least is the greatest lag. With -0.30 and -0.20 the spread is
    // 0.10, just under the allowed 0.35 * 0.30 = 0.105.
    const auto [least, most] = std::ranges::minmax(reached);
    EXPECT_LT(most - least, 0.35f * -least) << "the same on every device";
}

TEST(SwingTests, ALegPushesASkirtAside) {
    for (const float side : {-1.0f, 1.0f}) {
        Swing swing;
        swing.Advance(0.02f, {});
        const Swing::Limb leg{{-0.1f * side, 0}, {0.02f * side, -1}, 0.1f};
        // The limb pushes after each Advance, so what is measured below is the cloth as the last
        // push left it.
        for (int i = 0; i < 30; ++i) {
            swing.Advance(0.02f, {});
            swing.KeepOutOf(leg, 1);
        }
        Mesh mesh;
        swing.Bend({-0.1f, -1, 0.2f, 1}, {0, 0, 1, 1}, mesh);
        const Vec3 left = mesh.Vertices()[mesh.Vertices().size() - 2].position, right = mesh.Vertices().back().position;
        EXPECT_GT(std::abs((left.x + right.x) / 2 - 0.02f * side), 0.08f) << "its hem is beside the foot";
    }
}

TEST(FigureMotionTests, APoseBeginsWhereTheLastOneWas) {
    const std::vector<FigurePose> rest = Pose(4, 10), cheer = Pose(-4, -118);
    FigureMotion motion;
    motion.Begin(rest, 0);
    motion.GoTo(cheer);
    motion.Advance(0.2f);
    // The arm is on its way from 10 to -118, and the bounds keep it more than 8 degrees from
    // either end. A motion that started again from one of the two poses would therefore miss the
    // tolerance of 1 degree below.
    const float onTheWay = motion.Bones()[EBone::ArmR].angle;
    EXPECT_LT(onTheWay, 0);
    EXPECT_GT(onTheWay, -110);
    motion.GoTo(rest);
    motion.Advance(0.001f);
    EXPECT_NEAR(motion.Bones()[EBone::ArmR].angle, onTheWay, 1);
}

class FigureTest : public Ui::FrameworkTest {
protected:
    static void SetUpTestSuite() {
        // The registry is shared by the whole process, so another suite may have filled it
        // already.
        if (!ComponentTypes::Find("Figure")) RegisterComponents();
    }
    static std::shared_ptr<Bundle> Open(const std::string& name) {
        return Bundle::Open(Files::ShippedFolder() + "/bundles/" + name + ".bundle");
    }
    static Figure& Make(const std::string& person) {
        return Open("npc-" + person)->Get<Template>("main")->Instantiate<Figure>();
    }
    static SceneObject& Bone(const Figure& figure, EBone bone) {
        return *figure.Owner().FindDescendant(ObjectOf(bone));
    }
};

/// Nobody waits like a doll, and nobody fidgets who listens.
TEST_F(FigureTest, WhoeverIsLeftAloneFindsSomethingToDo) {
    Figure& figure = Make("hazel");
    // Gathers the different moods seen during 300 frames of 0.1, half a minute. A size of 1 means
    // that the face never changed.
    const auto countMoods = [&](const char* emotion, bool hasHabits) {
        figure.Owner().Get<Habits>().SetEnabled(hasHabits);
        figure.ShowEmotion(emotion);
        std::set<std::string> moods;
        for (int i = 0; i < 300; ++i) {
            Frames(1, 0.1f);
            moods.insert(figure.Mood());
        }
        return moods.size();
    };
    EXPECT_GT(countMoods("idle", true), 1u);
    EXPECT_EQ(countMoods("idle", false), 1u);
    EXPECT_GT(countMoods("win", true), 1u);
    EXPECT_GT(countMoods("location_1", true), 1u) << "at home people are at rest";
    // Habits are switched on here too, yet they leave this emotion alone.
    EXPECT_EQ(countMoods("sad", true), 1u);
    figure.Owner().Destroy();
}

/// Whatever they do, people stand on the ground, show a face and lose neither hands nor feet.
TEST_F(FigureTest, EverybodyCanDoEverything) {
    for (const char* person : {"hazel", "rowan", "ash", "olive", "ivy"}) {
        Figure& figure = Make(person);
        Frames(40, 0.05f);
        // One foot may be lifted, as in a step, so the lower of the two is the one that has to
        // stay at the height measured at rest.
        const auto lowerFoot = [&figure] {
            return std::min(Bone(figure, EBone::FootL).GetTransform().Position().y,
                            Bone(figure, EBone::FootR).GetTransform().Position().y);
        };
        const float ankle = lowerFoot();
        for (const char* emotion :
             {"idle", "happy", "sad", "surprised", "angry", "shy", "thinking", "laughing", "point", "cheer", "shrug",
              "walk", "carry", "sit", "win", "shoes", "nothing known"}) {
            figure.ShowEmotion(emotion);
            for (int i = 0; i < 8; ++i) {
                // Eight frames of 45 degrees go once round, from 0 to 315, so each emotion is seen
                // from the front, the sides and behind.
                figure.GetTransform().SetLocalAngles({0, static_cast<float>(i * 45), 0});
                Frames(1, 0.1f);
                EXPECT_GT(figure.PieceCount(), 35) << person << " " << emotion;
                EXPECT_NEAR(lowerFoot(), ankle, 0.001f) << person << " " << emotion;
            }
        }
        figure.Owner().Destroy();
    }
}

TEST_F(FigureTest, WhatIsWornHidesWhatLiesBeneath) {
    Figure& figure = Make("hazel");
    SceneObject &coat = *figure.Owner().FindChild("coat"), &shoes = *figure.Owner().FindChild("shoes");
    Frames(1, 0.1f);
    const int dressed = figure.PieceCount();
    const auto countOf = [](const SceneObject& part) {
        return static_cast<int>(part.Get<FigurePart>().Pieces().size());
    };
    const int ofShoes = countOf(shoes), ofCoat = countOf(coat);
    shoes.SetActive(false);
    // With 60 pieces in all and 4 of them in the shoes, 58 must remain: 60 - 4, and the 2 feet
    // that the shoes had covered.
    EXPECT_EQ(figure.PieceCount(), dressed - ofShoes + 2) << "both feet are bare";
    shoes.SetActive(true);
    coat.SetActive(false);
    EXPECT_GT(figure.PieceCount(), dressed - ofCoat) << "the sleeves of the shirt are seen again";
    coat.SetActive(true);
    EXPECT_EQ(figure.PieceCount(), dressed);
}

TEST_F(FigureTest, ReturnsToWhatFollowsWhenTheEmotionHadItsTime) {
    Figure& figure = Make("ash");
    figure.ShowEmotion("cheer");
    figure.ShowNext("sad");
    Frames(10, 0.1f);
    // The mood is not the name of the emotion: a cheer shows a laughing face. After one second it
    // still lasts, after two the next emotion has taken over.
    EXPECT_EQ(figure.Mood(), "laughing");
    Frames(10, 0.1f);
    EXPECT_EQ(figure.Mood(), "sad");
}

TEST_F(FigureTest, WhoeverIsSentSomewhereWalksThereAndStopsWhenAsked) {
    Figure& figure = Make("hazel");
    NpcLibItem hazel;
    SceneNpcController npc(figure.Owner(), hazel);
    int arrivals = 0;
    const auto count = [&arrivals] { ++arrivals; };
    npc.SetAgentStoppingDistance(0.5f);
    npc.MoveTo({-2, 0, 0}, count);
    Frames(5, 0.1f);
    EXPECT_EQ(figure.Emotion(), "walk");
    EXPECT_TRUE(figure.IsFlipped()) << "she looks where she goes";
    npc.Stop();
    const float x = figure.GetTransform().Position().x;
    Frames(5, 0.1f);
    EXPECT_EQ(figure.GetTransform().Position().x, x);
    // The same counter serves both walks, so a single arrival at the end also proves that the walk
    // cut short by Stop reported none.
    npc.MoveTo({-2, 0, 0}, count);
    Frames(20, 0.1f);
    EXPECT_EQ(arrivals, 1) << "she came there once";
    // The goal is -2 and the stopping distance 0.5, so she halts at -1.5.
    EXPECT_NEAR(figure.GetTransform().Position().x, -1.5f, 0.01f);
    EXPECT_EQ(figure.Emotion(), "idle");
    npc.SetAgentFlag(false);
    // With the agent switched off the request brings no arrival, even after four seconds.
    npc.MoveTo({2, 0, 0}, count);
    Frames(40, 0.1f);
    EXPECT_EQ(arrivals, 1);
    figure.Owner().Destroy();
}

/// Timelines turn people by this angle.
TEST_F(FigureTest, LooksTheOtherWayWhenTurnedRound) {
    Figure& figure = Make("ivy");
    Frames(1, 0.1f);
    EXPECT_FALSE(figure.IsFlipped());
    figure.GetTransform().SetLocalAngles({0, 180, 0});
    Frames(1, 0.1f);
    EXPECT_TRUE(figure.IsFlipped());
}

} // namespace
} // namespace Quillmont::Game
