/*
 * Checks NpcsManager with plain scene objects: who can be added and found, how all are hidden and
 * shown together, and which transform a path leads to.
 */
#include "core/CoreFixture.h"
#include "game/meta/story/NpcsManager.h"
#include "game/player/library/CharacterLibraries.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using NpcsManagerTests = Core::CoreTest;

TEST_F(NpcsManagerTests, PeopleAreHiddenAndShownTogether) {
    NpcsManager npcs;
    NpcLibItem hazel, ash;
    hazel.id = 1;
    ash.id = 3;
    ash.scenePath = "Characters/Ash";
    SceneObject &first = SceneObject::Create("First"), &second = SceneObject::Create("Second");
    ASSERT_NE(npcs.AddNpcController(first, hazel), nullptr);
    EXPECT_EQ(npcs.AddNpcController(second, hazel), nullptr); // she is there already
    ASSERT_NE(npcs.AddNpcController(second, ash), nullptr);
    // Each newcomer ranks one below the one before, so no two of them share a priority.
    EXPECT_EQ(npcs.FindNpc(3)->AgentPriority(), npcs.FindNpc(1)->AgentPriority() - 1);
    // The search by scene path ignores case.
    EXPECT_EQ(npcs.FindNpc("characters/ash"), npcs.FindNpc(3));
    int done = 0;
    npcs.HideAll([&done] { ++done; });
    // Hiding those already hidden must still call back, or whoever waits for it would stay stuck.
    npcs.HideAll([&done] { ++done; });
    EXPECT_FALSE(first.IsActive() || second.IsActive());
    // The manager still has an entry for 1 whose object is now gone, and ShowAll has to pass over
    // it and call back.
    first.Destroy();
    npcs.ShowAll([&done] { ++done; });
    EXPECT_TRUE(second.IsActive());
    EXPECT_EQ(done, 3);
    npcs.RemoveNpcController(3);
    EXPECT_EQ(npcs.FindNpc(3), nullptr);
}

TEST_F(NpcsManagerTests, APointIsFoundAsFarAsItsPathGoes) {
    SceneObject& root = SceneObject::Create("Characters");
    SceneObject& hall = SceneObject::Create("Hall", &root.GetTransform());
    SceneObject& ash = SceneObject::Create("Ash", &hall.GetTransform());
    SceneObject& ivy = SceneObject::Create("Ivy", &root.GetTransform());
    // Parts that are not found are skipped: without an Attic, Ivy is still found under the root.
    // The root's own name may be left out, as in "Hall/Nobody", which stops at Hall, and a path
    // with no match gives the root.
    for (const auto& [path, point] : {std::pair("Characters/Hall/Ash", &ash), std::pair("Characters/Attic/Ivy", &ivy),
                                      std::pair("Hall/Nobody", &hall), std::pair("Nowhere", &root)})
        EXPECT_EQ(&NpcsManager::GetParent(path, root.GetTransform()).Owner(), point) << path;
}

} // namespace
} // namespace Quillmont::Game
