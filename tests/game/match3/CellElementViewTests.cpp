/*
 * Compares what is drawn on the board with what the engine holds, while random hits break the
 * elements up. Each check plays a level, hits cells, waits until all is at rest, asks the mech for
 * the places of its elements and looks for objects of the right name exactly there. Tables name
 * the level, the object and the function that finds the places, so one loop serves many kinds.
 * Surfaces are checked by the picture at each corner, and bubbles and tokens by the parts of each
 * tile while a bot plays. Seeds are fixed throughout, so the draws repeat in each run.
 */
#include "base/Random.h"
#include "base/Text.h"
#include "engine/core/ViewsDotCoder.h"
#include "engine/mechs/blockers/BoxMech.h"
#include "engine/mechs/blockers/BulbMech.h"
#include "engine/mechs/blockers/ColorBoxMech.h"
#include "engine/mechs/blockers/DonutBoxMech.h"
#include "engine/mechs/blockers/EnvelopeMech.h"
#include "engine/mechs/blockers/GrassSackMech.h"
#include "engine/mechs/blockers/IceBlockMech.h"
#include "engine/mechs/blockers/IceCreamMech.h"
#include "engine/mechs/blockers/LianaMech.h"
#include "engine/mechs/blockers/PopcornMech.h"
#include "engine/mechs/blockers/RulerMech.h"
#include "engine/mechs/blockers/SafeMech.h"
#include "engine/mechs/blockers/SculptMech.h"
#include "engine/mechs/blockers/TowelMech.h"
#include "engine/mechs/covers/BlanketMech.h"
#include "engine/mechs/covers/BubbleMech.h"
#include "engine/mechs/covers/ChainMech.h"
#include "engine/mechs/covers/GiftMech.h"
#include "engine/mechs/covers/IceMech.h"
#include "engine/mechs/covers/JamMech.h"
#include "engine/mechs/covers/ParquetMech.h"
#include "engine/mechs/covers/PlantMechs.h"
#include "engine/mechs/flow/EventTokenMech.h"
#include "engine/mechs/moves/Hit.h"
#include "game/match3/ShownLevel.h"
#include "game/match3/screen/LevelBot.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

using Poses = std::vector<GridCell>;

// Serves mechs whose elements each sit in one cell. The mech must be in the level, for the result
// of FindMech is not tested here.
template<class Mech>
Poses ElementPoses(const LevelRound& round) {
    Poses poses;
    for (const auto* element : round.FindMech<Mech>()->Elements()) poses.push_back(element->cell->Pos());
    return poses;
}
Poses CellPoses(const std::vector<BoardCell*>& cells) {
    Poses poses;
    for (const BoardCell* cell : cells) poses.push_back(cell->Pos());
    return poses;
}

/// A level, what its element looks like on the board, and where the engine has some.
struct Kind {
    const char* level;
    const char* object; ///< the beginning of its name
    Poses (*find)(const LevelRound& round);
};
// Box and color box share the name of their object, which works because each is tested in a level
// of its own. Jam is looked for by its bubbles, one to a cell, because its surface pieces stand at
// corners and are checked further down.
constexpr Kind KINDS[] = {
    {"box", "Box_Element", ElementPoses<BoxMech>},
    {"color-box", "Box_Element", ElementPoses<ColorBoxMech>},
    {"chain", "Chain_Element", ElementPoses<ChainMech>},
    {"ice", "Ice_Element", ElementPoses<IceMech>},
    {"gift", "Gift_Element", ElementPoses<GiftMech>},
    {"grass-sack", "GrassSack_Element", ElementPoses<GrassSackMech>},
    {"ice-block", "IceBlock_Element", ElementPoses<IceBlockMech>},
    {"popcorn", "Popcorn_Pack_Hp", ElementPoses<PopcornMech>},
    {"sculpt", "Sculpt_Element", ElementPoses<SculptMech>},
    {"envelope", "Envelope_Box", ElementPoses<EnvelopeMech>},
    {"foliage", "Foliage_Element", ElementPoses<FoliageMech>},
    {"bush", "Bush_Element", ElementPoses<BushMech>},
    {"jam", "Jam_BubblesFx", [](const LevelRound& round) { return CellPoses(round.FindMech<JamMech>()->JamCells()); }},
};

// Looks at the direct children of each board layer and no deeper, so parts inside an object are
// not counted. The name only has to begin like this.
std::vector<const Transform*> FindShown(const char* name) {
    std::vector<const Transform*> found;
    for (const Transform* layer : Layers().board.Children())
        for (const Transform* object : layer->Children())
            if (object->Owner().Name().starts_with(name)) found.push_back(object);
    return found;
}

/// Any cell, any strength, several at once.
void HitAnything(LevelRound& round, Base::Random& random) {
    const auto cells = round.Api().BoardCells();
    // The upper bound is exclusive: 1 to 3 hits, and an index from 0 to size - 1. The same cell
    // may be drawn twice.
    for (int i = random.Range(1, 4); i > 0; --i) {
        BoardCell& cell = cells[static_cast<std::size_t>(random.Range(0, static_cast<int>(cells.size())))];
        round.Api().HitMech().HitOneCellOnly(cell, EHitStrength::Strong, 0, 0);
    }
}

/// Until all that has gone has played its end, too.
void AwaitRest(LevelStage& stage) {
    constexpr float LONGEST_END = 1.5f;
    const auto isStable = [&] { return stage.screen.Round().Api().AreAllMechIsStable(); };
    const auto isMoving = [&] { return !isStable(); };
    // Being stable once is not enough, because one end can set off the next. It returns when
    // nothing has stirred for 1.5; if something does, it waits again, for up to ten rounds.
    for (int i = 0; i < 10; ++i) {
        ASSERT_TRUE(stage.driver.RunUntil(isStable));
        if (!stage.driver.RunUntil(isMoving, LONGEST_END)) return;
    }
}

TEST(CellElementViews, EachElementIsSeenInItsCellWhateverHitsIt) {
    LevelStage stage({.seed = 5});
    Base::Random random(5);
    for (const Kind& kind : KINDS) {
        SCOPED_TRACE(kind.level);
        ASSERT_EQ(stage.Play(Base::Format("demo/{0}.json", kind.level)), "");
        ASSERT_TRUE(stage.AwaitPlay());
        LevelRound& round = stage.screen.Round();
        // Ends early when the goals are met, since the level is then no longer open to hits.
        for (int i = 0; i < 25 && !round.Api().GoalMech().TestAllRoundGoalsCompleted(); ++i) {
            HitAnything(round, random);
            AwaitRest(stage);
            const Poses poses = kind.find(round);
            const auto shown = FindShown(kind.object);
            // Equal counts and one object for each place together leave no room for strays.
            // Without this line an object forgotten in an empty cell would go unseen.
            ASSERT_EQ(shown.size(), poses.size());
            for (const GridCell pos : poses)
                EXPECT_EQ(std::ranges::count(shown, BoardView::GetCellCenter(pos),
                                             [](const Transform* object) { return object->LocalPosition(); }),
                          1)
                    << pos.Text();
        }
        // Leaves the level before the next kind is played, so what one leaves behind is reported
        // under its own name.
        ExpectNothingLeft(stage);
    }
}

using Places = std::vector<Vec3>;

// One place for each object, the centre of its rectangle, however many cells it covers.
template<class Mech>
Places MiddlesOfSquares(const LevelRound& round) {
    Places places;
    for (const auto* object : round.FindMech<Mech>()->Objects())
        places.push_back(BoardView::GetLocalPosition(object->rect.CenterPoint()));
    return places;
}
// One place for each cell, so an object of three cells is expected to show three parts.
template<class Mech>
Places MiddlesOfCells(const LevelRound& round) {
    Places places;
    for (const auto* object : round.FindMech<Mech>()->Objects())
        for (const BoardCell* cell : object->cells) places.push_back(BoardView::GetCellCenter(cell->Pos()));
    return places;
}
/// The cell up to which it reaches.
template<class Mech>
Places Ends(const LevelRound& round) {
    Places places;
    // Positions count from 0, so with a length of 4 the last cell is GetPos(3).
    for (const auto* object : round.FindMech<Mech>()->Objects())
        places.push_back(BoardView::GetCellCenter(object->GetPos(object->Length() - 1)));
    return places;
}
/// As when its page is left.
template<class Mech>
void Open(LevelRound& round) {
    auto& mech = *round.FindMech<Mech>();
    // Opens through the first cell of the first object, so the level needs at least one.
    mech.Open(*mech.Objects().front()->cells.front());
}
Places Buttons(const LevelRound& round) {
    Places places;
    for (const Blanket* blanket : round.FindMech<BlanketMech>()->Blankets())
        for (const BlanketButton* button : blanket->buttons)
            places.push_back(BoardView::GetCellCenter(button->cell->Pos()));
    return places;
}

struct ObjectKind {
    const char* level;
    const char* object;
    Places (*find)(const LevelRound& round);
    void (*open)(LevelRound& round) = nullptr;
    // A path down from the found object: {0, 2} means child 0 and then its child 2. Empty means
    // the object itself.
    std::vector<int> part = {}; ///< the one that stands there, by the numbers of children
};
// Not constexpr like KINDS, because part is a vector. The blanket has nothing to open, so its
// function stays null and its first round is a hit like the others.
const ObjectKind OBJECT_KINDS[] = {
    {"safe", "Safe_SafeRoot", MiddlesOfSquares<SafeMech>, Open<SafeMech>},
    {"ice-cream", "IceCream_Stand", MiddlesOfSquares<IceCreamMech>, Open<IceCreamMech>},
    {"donut-box", "DonutBox_BoxRoot", MiddlesOfSquares<DonutBoxMech>, Open<DonutBoxMech>},
    {"bulb", "Bulb_StandElement", MiddlesOfCells<BulbMech>, Open<BulbMech>},
    {"liana", "Liana_", MiddlesOfCells<LianaMech>, Open<LianaMech>},
    {"blanket", "Blanket_Button", Buttons},
    {"ruler", "Ruler_Ruler", Ends<RulerMech>, Open<RulerMech>, {2}},
    {"towel", "Towel_", Ends<TowelMech>, Open<TowelMech>, {0, 2}},
};

TEST(CellElementViews, ObjectsOfSeveralCellsReachAsFarAsTheEngineSays) {
    LevelStage stage({.seed = 9});
    Base::Random random(9);
    for (const ObjectKind& kind : OBJECT_KINDS) {
        SCOPED_TRACE(kind.level);
        ASSERT_EQ(stage.Play(Base::Format("demo/{0}.json", kind.level)), "");
        ASSERT_TRUE(stage.AwaitPlay());
        LevelRound& round = stage.screen.Round();
        for (int i = 0; i < 25 && !round.Api().GoalMech().TestAllRoundGoalsCompleted(); ++i) {
            // Opening takes the place of the first round of hits, so objects that have to be
            // opened are seen open in the rounds that follow.
            if (i == 0 && kind.open) kind.open(round);
            else HitAnything(round, random);
            AwaitRest(stage);
            auto shown = FindShown(kind.object);
            // The prefix Liana_ takes in the vine as well, which does not stand for a cell and
            // would upset the count.
            std::erase_if(shown, [](const Transform* object) { return object->Owner().Name() == "Liana_Vine"; });
            const Places places = kind.find(round);
            ASSERT_EQ(shown.size(), places.size());
            for (const Vec3 place : places)
                EXPECT_EQ(std::ranges::count_if(shown,
                                                [&](const Transform* object) {
                                                    // Walks down to the part that has to stand at the
                                                    // place. For the ruler that is child 2, whose
                                                    // position shows how far it reaches.
                                                    for (const int child : kind.part) object = &object->Child(child);
                                                    // Places in the world go through the parents'
                                                    // transforms, so a small tolerance stands here
                                                    // instead of the exact comparison used for single
                                                    // cells.
                                                    return (object->Position() - place).Length() < 0.001f;
                                                }),
                          1);
        }
        ExpectNothingLeft(stage);
    }
}

/// A piece for each corner of the covered cells, with the picture that joins its neighbours.
void ExpectSurface(const char* object, const std::string& sprite, const Poses& poses) {
    const auto has = [&](GridCell pos) { return std::ranges::find(poses, pos) != poses.end(); };
    // Neighbouring cells share corners, and the map keeps each once: one cell needs 4 pieces, two
    // side by side 6 and not 8. Writing a corner twice does no harm, because its picture depends
    // only on the corner and the covered cells.
    std::unordered_map<GridNode, M3Sprite> expected;
    for (const GridCell pos : poses)
        for (const GridNode node : pos.EnumerateNodes())
            expected[node] = GetSprite(sprite + std::to_string(GetDotCodeInArea(has, node)));
    const auto shown = FindShown(object);
    EXPECT_EQ(shown.size(), expected.size());
    for (const auto& [node, picture] : expected)
        EXPECT_EQ(std::ranges::count_if(shown,
                                        [&](const Transform* piece) {
                                            // The piece itself stands at the corner, and its first
                                            // child carries the picture. A right place with the
                                            // wrong picture counts as missing.
                                            return piece->LocalPosition() == BoardView::GetLocalPosition(node) &&
                                                   piece->Child(0).Owner().Get<SpriteRenderer>().GetSprite() == picture;
                                        }),
                  1)
            << node.Text();
}

TEST(CellElementViews, SurfacesCloseOverWhatIsLeftOfThem) {
    LevelStage stage({.seed = 8});
    Base::Random random(8);
    for (const char* level : {"demo/jam.json", "demo/parquet.json", "demo/bush.json", "demo/blanket.json"}) {
        SCOPED_TRACE(level);
        ASSERT_EQ(stage.Play(level), "");
        ASSERT_TRUE(stage.AwaitPlay());
        LevelRound& round = stage.screen.Round();
        for (int i = 0; i < 12 && !round.Api().GoalMech().TestAllRoundGoalsCompleted(); ++i) {
            HitAnything(round, random);
            AwaitRest(stage);
            // FindMech gives null for a mech that the level lacks, so the same four checks can run
            // in each level.
            if (const auto* jam = round.FindMech<JamMech>())
                ExpectSurface("Jam_Element", "jam-", CellPoses(jam->JamCells()));
            if (const auto* parquet = round.FindMech<ParquetMech>())
                ExpectSurface("Parquet_Element", "parquet_", CellPoses(parquet->ParquetCells()));
            // Asked by id first, because ElementPoses dereferences the mech without a test.
            if (round.HasMech(MechId::BUSH))
                ExpectSurface("Bush_BgElement", "bush-back-", ElementPoses<BushMech>(round));
            if (const auto* mech = round.FindMech<BlanketMech>()) {
                // All blankets go into one set of cells. Two that touched would share corners here
                // and be expected to join.
                Poses covered; // no two of them touch in this level
                for (const Blanket* blanket : mech->Blankets())
                    for (const BoardCell* cell : blanket->cells) covered.push_back(cell->Pos());
                ExpectSurface("Blanket_Element", "blanket-", covered);
            }
        }
        ExpectNothingLeft(stage);
    }
}

// Turns event tokens on for the level; the rest keeps the answers of ILevelGame.
struct EventGame final : ILevelGame {
    bool HasEventTokens() const override { return true; }
};

TEST(CellElementViews, BubblesAndTokensAreSeenOnTheirTilesAlone) {
    LevelStage stage({.seed = 3});
    const EventGame game;
    LevelBot bot(3);
    int restCount = 0;
    for (int seed = 1; seed <= 4; ++seed) {
        ASSERT_EQ(stage.Play("demo/bubble.json", seed), "");
        for (int i = 0; i < 60 && stage.screen.IsLoaded(); ++i) {
            stage.driver.RunFor(0.37f);
            // The bot may end the level during the run, so the screen is asked again before its
            // round is touched. Moments when something moves are passed over, as parts may then be
            // coming or going.
            if (!stage.screen.IsLoaded() || !stage.screen.Round().Api().AreAllMechIsStable()) continue;
            LevelRound& round = stage.screen.Round();
            for (const Tile* tile : round.Api().BoardTiles()) {
                const auto& parts = TilesView::Get().GetTileViewByModel(tile)->ContentDisplay().Children();
                const auto count = [&](const char* name) {
                    return std::ranges::count_if(parts, [&](const auto* part) { return part->Owner().Name() == name; });
                };
                // The engine's yes or no is compared as 1 or 0, so a tile with a bubble must show
                // exactly one and a tile without must show none. Two pictures on one tile fail as
                // well.
                EXPECT_EQ(count("Bubble_Element"), round.FindMech<BubbleMech>()->HasBubble(*tile)) << tile->Text();
                EXPECT_EQ(count("Token"), round.FindMech<EventTokenMech>()->IsTileContainsToken(*tile)) << tile->Text();
            }
            ++restCount;
        }
        ExpectNothingLeft(stage);
    }
    // Of up to 240 looks, more than 20 must have found the board at rest, or the checks above
    // would have proved little.
    EXPECT_GT(restCount, 20);
}

} // namespace
} // namespace Quillmont::Game::M3
