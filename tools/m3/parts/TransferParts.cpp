/*
 * Adds receivers to a level draft, such as shelves, bookcases or robot roads, and the tiles that
 * fly to them. Such a part first places its receivers and sums up what they can take, leaves if
 * there are none, and then hands over to AddTransfer, which places some tiles and adds the block,
 * the generated tile and the goal. TVs and lollipop boxes do without that helper. Capacity limits
 * only the tiles placed at the start, while the goal is passed separately and may count shelves,
 * tickets or roads instead.
 */
#include "m3/parts/PartKit.h"

namespace Quillmont::M3Tool {

namespace {

/// Tiles that fly to receivers: there may be as many as these take. Makes the goal ask for `goalCount`.
void AddTransfer(LevelDraft& draft, int mechId, int subId, int capacity, int goalCount, const char* tileKey,
                 Json data) {
    Json tiles = Json::Array();
    // At most five tiles are asked for at the start, and fewer when the receivers take fewer: a
    // capacity of 2 makes the upper bound 2, one of 100 makes it 5. Aquariums list bare cell
    // numbers, the others objects with a "p".
    for (const int cell : draft.TakeCells(ELayer::Content, 0, std::min(capacity, 5)))
        tiles.Add(mechId == MechId::AQUARIUM ? Json(cell) : Object({{"p", cell}}));
    data.Set(tileKey, tiles);
    draft.AddBlock(mechId, data);
    draft.AddGeneratedTile(mechId, subId, 0.4f);
    draft.AddGoal(mechId, goalCount);
}

} // namespace

void AddFlowerPots(LevelDraft& draft) {
    Json shelves = Json::Array();
    int slotCount = 0;
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int length = draft.random.Range(1, 4);
        const std::optional<int> cell = draft.TakeRect(ELayer::Content, 1, length);
        // A shelf without room is dropped and not tried again, so fewer may stand than were drawn.
        if (!cell) continue;
        // A shelf lies in one row, so its last cell is length - 1 further on: 20 with length 3
        // ends at 22.
        shelves.Add(Object({{"p1", *cell}, {"p2", *cell + length - 1}, {"g", draft.random.Range(0, 3)}}));
        slotCount += length;
    }
    if (slotCount == 0) return;
    const int shelfCount = static_cast<int>(shelves.Items().size());
    AddTransfer(draft, MechId::FLOWER_POT, ChooseColor(draft), slotCount, shelfCount, "pots",
                Object({{"maxPotOnBoard", draft.random.Range(0, 6)}, {"shelves", shelves}}));
}

void AddBooks(LevelDraft& draft) {
    constexpr int SLOT_COUNT = 6, FULL = 4;
    int capacity = 0;
    const Json bookcases = TakeSquareObjects(draft, [&](int cell) {
        const int bookCount = draft.random.Range(0, FULL);
        // A bookcase with 2 books can take 4 more. The draw's bounds leave at least two slots
        // free, so capacity is 0 below only when no bookcase was placed.
        capacity += SLOT_COUNT - bookCount;
        // One row down and one column on is the opposite corner of the square: cell 20 with 9
        // columns gives 30.
        return Object({{"p1", cell}, {"p2", cell + draft.colCount + 1}, {"c", bookCount}});
    });
    if (capacity == 0) return;
    AddTransfer(draft, MechId::BOOK, ChooseColor(draft), capacity, capacity, "books",
                Object({{"maxBookOnBoard", draft.random.Range(0, 6)}, {"bookcases", bookcases}}));
}

void AddAquariums(LevelDraft& draft) {
    int capacity = 0;
    const Json aquariums = TakeSquareObjects(draft, [&](int cell) {
        const int counter = draft.random.Range(1, 6);
        capacity += counter;
        return Object({{"p", cell}, {"c", counter}, {"g", draft.random.Range(0, 3)}});
    });
    if (capacity == 0) return;
    AddTransfer(draft, MechId::AQUARIUM, 1, capacity, capacity, "fishFoods",
                Object({{"maxFishFoodOnBoard", draft.random.Range(0, 6)}, {"aquariums", aquariums}}));
}

void AddTvs(LevelDraft& draft) {
    const Json tvs = TakeSquareObjects(draft, [&](int cell) {
        return Object(
            {{"p", cell}, {"m", MechId::SIMPLE_TILE}, {"t", ChooseColor(draft)}, {"c", draft.random.Range(1, 8)}});
    });
    AddElements(draft, MechId::TV, "tvs", tvs);
}

/// Over the tiles, and scissors to cut them with.
void AddTickets(LevelDraft& draft) {
    Json tapes = Json::Array();
    int ticketCount = 0;
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int length = draft.random.Range(2, 5);
        const std::optional<int> cell = draft.TakeRect(ELayer::Cover, 1, length);
        if (!cell) continue;
        tapes.Add(Object({{"p1", *cell}, {"p2", *cell + length - 1}, {"g", draft.random.Range(0, 3)}}));
        ticketCount += length;
    }
    if (ticketCount == 0) return;
    // A tape has one line fewer than it has tickets. Tapes of 4 and 2 give 6 tickets and 4 lines,
    // so the capacity is 4 and the goal 6.
    const int lineCount = ticketCount - static_cast<int>(tapes.Items().size());
    AddTransfer(draft, MechId::TICKET, ChooseColor(draft), lineCount, ticketCount, "scissorsList",
                Object({{"maxScissorsOnBoard", draft.random.Range(0, 6)}, {"ticketTapes", tapes}}));
}

namespace {

/// A way from the cell to its neighbours and theirs, through whatever stands there.
std::vector<int> ChooseRoad(LevelDraft& draft, int start) {
    const GridRect board(0, 0, draft.rowCount, draft.colCount);
    std::vector<int> road = {start};
    for (int i = draft.random.Range(1, 6); i > 0; --i) {
        std::vector<int> ways;
        // A neighbour is a way on if it is on the board, in play and not yet on the road, so a
        // road never crosses itself.
        for (const GridDir dir : {GridDir::RIGHT, GridDir::DOWN, GridDir::LEFT, GridDir::UP})
            if (const GridCell next = board.GetCellByIndex(road.back()) + dir.Vector(); board.HasCell(next))
                if (const int cell = board.IndexOfCell(next);
                    draft.IsInPlay(cell) && std::ranges::find(road, cell) == road.end())
                    ways.push_back(cell);
        // A dead end makes the road shorter. Leaving here also keeps the remainder below from
        // dividing by zero.
        if (ways.empty()) break;
        road.push_back(ways[static_cast<std::size_t>(draft.random.Next() % ways.size())]);
    }
    return road;
}

} // namespace

void AddRobots(LevelDraft& draft) {
    // Robots set no limit of their own, so this only has to exceed the cap of 5 in AddTransfer.
    constexpr int NO_END = 100;
    Json roads = Json::Array();
    // A start with no way out gives a road of one cell and is left out, so the goal counts just
    // the roads kept.
    for (const int start : draft.TakeCells(ELayer::Content, 1, 4))
        if (const std::vector<int> road = ChooseRoad(draft, start); road.size() > 1)
            roads.Add(Object({{"c", ToList(road)}}));
    if (roads.Items().empty()) return;
    const int robotCount = static_cast<int>(roads.Items().size());
    AddTransfer(draft, MechId::ROBOT, ChooseColor(draft), NO_END, robotCount, "batteries",
                Object({{"maxBatteryOnBoard", draft.random.Range(0, 6)}, {"roads", roads}}));
}

/// Beside the lollipops that they are full of.
void AddLollipopBoxes(LevelDraft& draft) {
    constexpr int BOX_CAPACITY = 3, PLAIN = -1;
    Json boxes = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, 1, 8)) {
        Json colors = Json::Array();
        for (int i = draft.random.Range(1, BOX_CAPACITY + 1); i > 0; --i) colors.Add(draft.random.Range(PLAIN, 4));
        boxes.Add(Object({{"p", cell}, {"l", draft.random.Range(1, 4)}, {"ic", colors}}));
    }
    if (boxes.Items().empty()) return;
    // Empty data, because the lollipops here are not placed on cells but listed by colour inside
    // the boxes.
    draft.AddBlock(MechId::LOLLIPOP, Json::Object());
    draft.AddBlock(MechId::LOLLIPOP_BOX, Object({{"boxes", boxes}}));
    draft.AddGoal(MechId::LOLLIPOP_BOX, static_cast<int>(boxes.Items().size()));
}

} // namespace Quillmont::M3Tool
