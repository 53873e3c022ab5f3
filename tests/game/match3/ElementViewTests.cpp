/*
 * Plays levels on a simulated stage and compares what the scene shows with what the engine holds:
 * tiles, goal panels, flying pictures, generators and hidden marks. A test starts a level through
 * Play, where an empty string means success, lets time pass with the stage's driver and then looks
 * at scene objects or pool counts. PlayChanged alters the level's JSON first. FindMovingElements
 * collects names from the pools and board layers, and the last test uses them with AddPose to
 * compare animation states.
 */
#include "base/Text.h"
#include "engine/mechs/flow/MagicTimeMech.h"
#include "engine/mechs/moves/Hit.h"
#include "game/match3/ShownLevel.h"
#include "game/match3/screen/LevelBot.h"
#include "game/match3/views/GoalMechView.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include <set>

namespace Quillmont::Game::M3 {
namespace {

TEST(ElementViews, ABoardAtRestShowsWhatTheEngineHas) {
    LevelStage stage({.seed = 17});
    LevelBot bot(6);
    int restCount = 0;
    for (const std::string& file : LevelStage::AllLevels())
        for (int seed = 1; seed <= (file.starts_with("demo/") ? 2 : 1); ++seed) {
            SCOPED_TRACE(Base::Format("{0}, seed {1}", file, seed));
            const std::string fault = stage.Play(file, seed);
            if (fault.starts_with("Unknown mechId")) continue; // not all of it can be seen yet
            ASSERT_EQ(fault, "");
            const GoalMechView& goals = *LevelRoundView::Get().GetMechView<GoalMechView>();
            for (int i = 0; i < 60; ++i) {
                stage.driver.RunFor(0.37f);
                if (!stage.screen.IsLoaded()) break;
                LevelRound& round = stage.screen.Round();
                // Views trail the engine while something falls or a finger holds a tile, so
                // moments of that kind are passed over and not counted.
                if (!round.Api().AreAllMechIsStable() || Input::IsButtonHeld()) continue;
                if (TilesView::Get().floatingAnimCount > 0) continue; // tiles still come in
                ExpectTilesStandInTheirCells();
                // The bonus phase has other panels.
                if (goals.FlyingCount() > 0 || round.FindMech<MagicTimeMech>()->Phase1IsStarted()) continue;
                ExpectPanelsShowWhatIsLeft();
                ++restCount;
            }
            stage.screen.Unload();
        }
    // Guards against a test that passes because the conditions above skipped nearly everything.
    EXPECT_GT(restCount, 200);
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

// The angle of 13 and the uneven pivot are unlike usual defaults, so finding them on the image
// proves that the flight asked this view for them.
struct TurnedGoalFlyView final : ITransformedSpriteGoalFlyView {
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return {}; }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override { return std::get<M3Sprite>(element); }
    int GetSpriteRotationForGoalElement(const GoalElement&) override { return 13; }
    Vec2 GetSpritePivotForGoalElement(const GoalElement&) override { return {0.25f, 0.75f}; }
};
struct OwnObjectGoalFlyView final : IGfxObjectGoalFlyView {
    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return {}; }
    M3PoolableGo& GetGfxObjectForGoalElement(const GoalElement&, Transform& parent) override {
        // Keeps the address of the lent object, since the test needs to see where the flight hung
        // it.
        return *(lent = &GoalMechGfx::Get().shadows.GetInstance(parent));
    }
    M3PoolableGo* lent = nullptr;
};

TEST(ElementViews, PicturesFlyTurnedAndObjectsOfTheViewsOwnFlyToo) {
    LevelStage stage;
    ASSERT_EQ(stage.Play("demo/cookie.json"), "");
    const Goal& goal = *stage.screen.Round().FindMech<GoalMech>()->RoundGoals().front();
    int arrivedCount = 0;
    GoalFlightAnimManager flights([&](const Goal&) { ++arrivedCount; });
    TurnedGoalFlyView turned;
    OwnObjectGoalFlyView own;
    const M3Sprite sprite = GetSprite("cookie-1");
    const Transform& layer = stage.hud.ConditionPanel().ElementsTransform();
    flights.ShowFlight(goal, {}, turned, sprite, GoalFlightAnimManager::OWN_WAY);
    const Image& image = *layer.Owner().FindInChildren<Image>(true);
    EXPECT_EQ(image.GetSprite(), sprite);
    EXPECT_EQ(image.Owner().GetRect().Pivot(), (Vec2{0.25f, 0.75f}));
    EXPECT_NEAR(image.Owner().GetTransform().Angles().z, 13, 0.01f);
    flights.ShowFlight(goal, {}, own, {}, GoalFlightAnimManager::OWN_WAY);
    EXPECT_EQ(own.lent->Display().Parent(), &layer);
    EXPECT_TRUE(stage.driver.RunUntil([&] { return arrivedCount == 2; }, 5));
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

TEST(ElementViews, WhatMovedATileDoesNotMoveTheNextOneThatIsShownInItsPlace) {
    LevelStage stage;
    ASSERT_EQ(stage.Play("main/002.json"), "");
    TileView& view =
        TilesView::Get().CreateUnlinkedTileView(*stage.screen.Round().Api().BoardTiles().front(), Layers().fig1);
    view.ShowPortal(1);
    // Without a running tween at this point the check after Release would also hold for a view
    // that was never moved.
    EXPECT_TRUE(Tweens::IsTweening(view.Display()));
    view.Release();
    EXPECT_FALSE(Tweens::IsTweening(view.Display()));
}

TEST(ElementViews, ATileThatABlastTakesAlongGivesItsViewBack) {
    LevelStage stage;
    ASSERT_EQ(stage.Play("main/002.json"), "");
    // Taken while the level already holds its own views, so the count must come back to this
    // number and not to zero.
    const int before = M3Pools::Get().UsedCount();
    const auto makeView = [&]() -> TileView& {
        return TilesView::Get().CreateUnlinkedTileView(*stage.screen.Round().Api().BoardTiles().front(), Layers().fig1);
    };
    makeView().ShowBlowFromSpinnerHitAndRelease();
    TileView& thrown = makeView();
    const Vec2 place = thrown.Display().Position().XY();
    thrown.ShowBlowFromDoubleColorBombHitAndRelease(thrown.TryGetTile()->NearestGridCell() + GridVector{0, 1});
    // The blast lies one column to the right, at GridVector{0, 1}, so the tile is thrown left. The
    // wait ends as soon as it has gone more than 0.9, and the position is checked before more
    // frames can give the view back.
    stage.driver.RunUntil([&] { return thrown.Display().Position().x < place.x - 0.9f; }, 0.2f);
    EXPECT_LT(thrown.Display().Position().x, place.x - 0.9f);
    EXPECT_TRUE(stage.driver.RunUntil([&] { return M3Pools::Get().UsedCount() == before; }, 3));
    EXPECT_EQ(stage.driver.FaultCount(), 0);
}

/// A level of the game with other words in its file.
std::string PlayChanged(LevelStage& stage, const std::string& file, std::string_view from, std::string_view to) {
    // The importer holds the altered text, so the level comes from it while the file name still
    // goes to Play.
    Match3ScreenParamsForLoad params;
    params.importer =
        std::make_shared<JsonLevelImporter>(Base::Replace(Files::Read("content/levels/level/" + file), from, to));
    return stage.Play(file, params);
}

TEST(ElementViews, GeneratorsShowWhatTheyDrop) {
    LevelStage stage;
    // The props are JSON inside a JSON string, so their quotes carry backslashes in the file; the
    // raw literals match them as written.
    ASSERT_EQ(PlayChanged(stage, "demo/cookie.json", R"(\"props\":{)",
                          R"(\"props\":{\"vi\":[{\"m\":64,\"t\":2},{\"m\":41,\"t\":1}],)"),
              "");
    const SceneObject* spout = Scenes::FindObject("Generator_ElementFrontTop");
    ASSERT_TRUE(spout);
    std::vector<M3Sprite> shown;
    for (const SpriteRenderer* sprite : spout->FindAllInChildren<SpriteRenderer>())
        shown.push_back(sprite->GetSprite());
    for (const char* name : {"cookie-2", "rocket"}) EXPECT_EQ(std::ranges::count(shown, GetSprite(name)), 1) << name;
}

TEST(ElementViews, ElementsOfLevelsThatDoNotExistLookLikeTheNearest) {
    LevelStage stage;
    LevelBot bot(1);
    for (const char* file : {"demo/cookie.json", "demo/box.json"})
        for (const char* level : {R"(\"l\":0)", R"(\"l\":9)"}) {
            ASSERT_EQ(PlayChanged(stage, file, R"(\"l\":2)", level), "");
            stage.driver.RunFor(20);
            ExpectNothingLeft(stage);
        }
}

TEST(ElementViews, WhatAHollowHidesShowsWhenItIsGone) {
    constexpr GridCell RECEIVER{6, 3};
    LevelStage stage;
    ASSERT_EQ(PlayChanged(stage, "demo/key.json", R"("blocks": [)",
                          R"("blocks": [{"id": "hollow", "reqVer": 28, "data": "{\"hollowCells\":[45]}"},)"),
              "");
    ASSERT_TRUE(stage.AwaitPlay());
    // Looks for the mark among the direct children of the front layer by name and exact place. A
    // mark that is not there is reported as a failure, as the false returned would otherwise pass
    // for a hidden one.
    const auto markIsShown = [&] {
        for (const Transform* child : Layers().front.Children())
            if (child->Owner().Name() == "Key_ReceiverMark" &&
                child->LocalPosition() == BoardView::GetCellCenter(RECEIVER))
                return child->Owner().IsActive();
        ADD_FAILURE() << "no mark";
        return false;
    };
    EXPECT_FALSE(markIsShown());
    MechApi& api = stage.screen.Round().Api();
    // One strong hit on the cell is enough, and no frame runs before the next check, so the mark
    // must appear within the call.
    api.HitMech().HitOneCellOnly(*api.GetBoardCell(RECEIVER), EHitStrength::Strong, 0, 0);
    EXPECT_TRUE(markIsShown());
}

/// All that clips can change and people see.
void AddPose(const SceneObject& object, std::vector<float>& pose) {
    const Transform& place = object.GetTransform();
    const Vec3 position = place.LocalPosition(), scale = place.LocalScale();
    const auto* picture = object.Find<SpriteRenderer>();
    const float alpha = picture ? picture->GetColor().a : 1;
    const bool isSeen = object.IsActive() && scale.x != 0 && scale.y != 0;
    // An unseen object adds a single 0 and its children are left out, so what hidden parts do
    // makes no difference. A seen one adds 1 and six numbers: a seen parent with one hidden child
    // gives eight in all.
    pose.push_back(isSeen);
    if (!isSeen) return;
    pose.insert(pose.end(), {position.x, position.y, place.LocalAngles().z, scale.x, scale.y, alpha});
    for (const Transform* child : place.Children()) AddPose(child->Owner(), pose);
}

/// The names of all that elements lend from their pools and move by states.
std::set<std::string> FindMovingElements(LevelStage& stage) {
    std::set<std::string> names;
    const auto add = [&names](const Transform& place) {
        for (const Transform* object : place.Children())
            if (object->Owner().Find<Animator>()) names.insert(object->Owner().Name());
    };
    for (const std::string& file : LevelStage::AllLevels()) {
        if (!file.starts_with("demo/")) continue;
        EXPECT_EQ(stage.Play(file), "");
        add(M3Pools::Get().Container());
        for (const Transform* layer : Layers().board.Children()) add(*layer);
        stage.screen.Unload();
    }
    names.erase("ColorBomb_Tile"); // it burns down before it goes back
    return names;
}

// A picture used again keeps whatever its last state changed. Each state is therefore played to
// its end and followed by a rest state at time 0. The pose must equal the one that the rest state
// gives by itself, so a rest clip has to set back what the element's other clips change.
TEST(ElementViews, WhoeverIsLentAPictureDoesNotSeeWhatItDidBefore) {
    LevelStage stage;
    for (const std::string& name : FindMovingElements(stage)) {
        SCOPED_TRACE(name);
        const auto prefab = Assets::Get<Template>(name);
        const auto& states = prefab->Prototype().Get<Animator>().Controller()->states;
        const auto isRest = [](const AnimatorState& state) {
            const std::string name = Base::ToLower(state.name);
            return name.find("idle") != std::string::npos || name == "stay";
        };
        for (const AnimatorState& rest : states) {
            if (!isRest(rest)) continue;
            const auto poseAfter = [&](const AnimatorState& before) {
                // A fresh copy for each pair, so nothing carries over from the pair before.
                SceneObject& object = prefab->Instantiate();
                auto& animator = object.Get<Animator>();
                for (const AnimatorState* state : {&before, &rest}) {
                    animator.Play(state->name, 0);
                    // The earlier state runs for its clip's length, or 0 without a clip. The rest
                    // state is taken at its start, also when it stands in both places, as for the
                    // reference pose.
                    animator.Evaluate(state == &rest || !state->clip ? 0 : state->clip->length);
                }
                std::vector<float> pose;
                AddPose(object, pose);
                object.Destroy();
                return pose;
            };
            const std::vector<float> pose = poseAfter(rest);
            for (const AnimatorState& before : states)
                EXPECT_EQ(poseAfter(before), pose) << rest.name << " after " << before.name;
        }
    }
}

} // namespace
} // namespace Quillmont::Game::M3
