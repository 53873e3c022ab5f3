/*
 * Adds blocking elements to the draft of a random level, one function for each kind. Each takes
 * cells or rectangles from the Content layer, draws details such as levels, colours or lengths,
 * and writes them as a block, often with a goal counted from what was really placed. A rectangle
 * that finds no room is left out, so there can be fewer objects than were drawn, or none. The
 * draft's random numbers are used up in order, so moving one draw changes what the later ones
 * give.
 */
#include "m3/parts/PartKit.h"

namespace Quillmont::M3Tool {

// Defined with the covers; AddGrassSacks calls it.
void AddGrass(LevelDraft& draft); // sacks come with it

void AddBoxes(LevelDraft& draft) {
    AddLeveledElements(draft, draft.TakeCells(ELayer::Content, 2, 15), MechId::BOX, "boxes", 3);
}

void AddCameras(LevelDraft& draft) {
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, 1, 5);
    if (cells.empty()) return;
    draft.AddBlock(MechId::CAMERA, Object({{"cameras", ToList(cells)}}));
    // The goal of 3 to 12 is drawn on its own and does not depend on how many cameras there are.
    draft.AddGoal(MechId::CAMERA, draft.random.Range(3, 13));
}

void AddDonutBoxes(LevelDraft& draft) {
    constexpr int DONUTS_IN_BOX = 9;
    const Json boxes = TakeSquareObjects(draft, [&](int cell) {
        return Object({{"p", cell}, {"l", draft.random.Range(1, 4)}});
    });
    const std::vector<int> donuts = draft.TakeCells(ELayer::Content, 1, 4);
    // Two boxes and three loose donuts make 2 * 9 + 3 + 2 = 23. The block's maxTotal and the goal
    // both use this number and have to stay equal.
    const int total = static_cast<int>(boxes.Items().size()) * DONUTS_IN_BOX + static_cast<int>(donuts.size()) + 2;
    draft.AddBlock(MechId::DONUT_BOX, Object({{"boxes", boxes},
                                              {"maxTotal", total},
                                              {"maxOnBoard", draft.random.Range(0, 6)},
                                              {"donuts", ToList(donuts)}}));
    draft.AddGeneratedTile(MechId::DONUT_BOX, 1, 0.2f);
    draft.AddGoal(MechId::DONUT_BOX, total);
}

void AddSafes(LevelDraft& draft) {
    // When no square finds room, AddElements adds neither block nor goal.
    const Json safes = TakeSquareObjects(draft, [&](int cell) {
        return Object({{"p", cell}, {"l", draft.random.Range(1, 6)}});
    });
    AddElements(draft, MechId::SAFE, "safes", safes);
}

void AddIceCream(LevelDraft& draft) {
    int socketCount = 0;
    const Json stands = TakeSquareObjects(draft, [&](int cell) {
        Json colors = Json::Array();
        // Range leaves out its upper end, so a stand gets 4 to 6 colours. The count runs on over
        // all stands, as the goal is for sockets and not for stands.
        for (int i = draft.random.Range(4, 7); i > 0; --i, ++socketCount) colors.Add(draft.random.Range(0, 4));
        return Object({{"p", cell}, {"clrs", colors}});
    });
    if (socketCount == 0) return;
    draft.AddBlock(MechId::ICE_CREAM, Object({{"stands", stands}}));
    draft.AddGoal(MechId::ICE_CREAM, socketCount);
}

namespace {

/// Straight objects, each with a length and the way it lies from its head on.
Json TakeRollingObjects(LevelDraft& draft, const char* lookKey) {
    constexpr int RIGHT = 1, DOWN = 2, LEFT = 3, UP = 4;
    Json objects = Json::Array();
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int length = draft.random.Range(2, 6);
        const bool liesAcross = draft.random.Range(0, 2) == 1, isTurned = draft.random.Range(0, 2) == 1;
        const std::optional<int> first =
            draft.TakeRect(ELayer::Content, liesAcross ? 1 : length, liesAcross ? length : 1);
        // Without room this object is dropped and not tried again elsewhere.
        if (!first) continue;
        // With 9 columns, an upright object of length 3 from cell 20 ends at 20 + 2 * 9 = 38. When
        // it is turned, its head is that last cell: p is 38 and d is UP.
        const int last = *first + (length - 1) * (liesAcross ? 1 : draft.colCount);
        const int dir = liesAcross ? (isTurned ? LEFT : RIGHT) : (isTurned ? UP : DOWN);
        objects.Add(
            Object({{"p", isTurned ? last : *first}, {"d", dir}, {"l", length}, {lookKey, draft.random.Range(0, 4)}}));
    }
    return objects;
}

void AddRollingObjects(LevelDraft& draft, int mechId, const char* key, const char* lookKey) {
    const Json objects = TakeRollingObjects(draft, lookKey);
    AddElements(draft, mechId, key, objects);
}

} // namespace

// Both kinds draw a look from 0 to 3; only the key differs under which their blocks keep it.
void AddRulers(LevelDraft& draft) { AddRollingObjects(draft, MechId::RULER, "rulers", "v"); }
void AddTowels(LevelDraft& draft) { AddRollingObjects(draft, MechId::TOWEL, "towels", "c"); }

namespace {

/// Chains that go around two rows of cells. `describe` gives each cell its keys, by its place in the chain.
template<class Describe>
Json TakeChains(LevelDraft& draft, const char* key, Describe describe) {
    Json chains = Json::Array();
    for (int i = draft.random.Range(1, 4); i > 0; --i) {
        const int colCount = draft.random.Range(1, 4);
        const std::optional<int> first = draft.TakeRect(ELayer::Content, 2, colCount);
        if (!first) continue;
        Json cells = Json::Array();
        // The upper row runs to the right and the lower one back, so that neighbours in the chain
        // are neighbours on the board. With 9 columns on the board, `first` 10 and `colCount` 3,
        // the cells are 10, 11, 12, then 10 + 9 + 6 - 1 - 3 = 21, 20 and 19.
        for (int place = 0; place < 2 * colCount; ++place)
            cells.Add(describe(place,
                               place < colCount ? *first + place : *first + draft.colCount + 2 * colCount - 1 - place));
        chains.Add(Object({{key, cells}, {"c", 1}}));
    }
    return chains;
}

} // namespace

void AddLianas(LevelDraft& draft) {
    const Json lianas = TakeChains(draft, "f", [&](int, int cell) {
        return Object({{"p", cell}, {"l", draft.random.Range(1, 4)}});
    });
    AddElements(draft, MechId::LIANA, "lianas", lianas);
}

void AddBulbs(LevelDraft& draft) {
    int darkCount = 0;
    const Json stands = TakeChains(draft, "s", [&](int place, int cell) {
        // The first place of a chain is always dark. Each chain therefore adds to the goal, and
        // darkCount is 0 only when no chain found room.
        const int lightIsOn = place == 0 ? 0 : draft.random.Range(0, 2);
        darkCount += 1 - lightIsOn;
        return Object({{"p", cell}, {"l", lightIsOn}});
    });
    if (darkCount == 0) return;
    draft.AddBlock(MechId::BULB, Object({{"stands", stands}}));
    draft.AddGoal(MechId::BULB, darkCount);
}

void AddSculpts(LevelDraft& draft) {
    constexpr int ALL = 1;
    // The other leveled elements here leave the goal mode at 0; these pass 1.
    AddLeveledElements(draft, draft.TakeCells(ELayer::Content, 1, 8), MechId::SCULPT, "sculpts", 3, ALL);
}

void AddPopcorn(LevelDraft& draft) {
    AddLeveledElements(draft, draft.TakeCells(ELayer::Content, 1, 8), MechId::POPCORN, "popcorns", 3);
}
void AddIceBlocks(LevelDraft& draft) {
    AddLeveledElements(draft, draft.TakeCells(ELayer::Content, 1, 8), MechId::ICE_BLOCK, "elems", 2);
}

/// Beside the grass that they bring.
void AddGrassSacks(LevelDraft& draft) {
    // The sacks take their cells before the grass is added, so that without sacks there is no
    // grass either. AddGrass brings its own block and goal, and the sacks get no goal themselves.
    const std::vector<int> cells = draft.TakeCells(ELayer::Content, 1, 5);
    if (cells.empty()) return;
    AddGrass(draft);
    draft.AddBlock(MechId::GRASS_SACK, Object({{"sacks", ToLeveledElements(draft, cells, 3)}}));
}

void AddHydrants(LevelDraft& draft) {
    Json hydrants = Json::Array();
    for (const int cell : draft.TakeCells(ELayer::Content, 1, 4)) {
        Json outlets = Json::Array();
        // The outlets run from `first` to 4, so there is at least one: 3 gives 3 and 4, and 4
        // gives only itself.
        const int first = draft.random.Range(1, 5);
        for (int dir = first; dir < 5; ++dir) outlets.Add(dir);
        hydrants.Add(Object({{"p", cell}, {"od", outlets}}));
    }
    draft.AddBlock(MechId::HYDRANT, Object({{"hydrants", hydrants}}));
}

void AddColorBoxes(LevelDraft& draft) {
    Json boxes = Json::Array();
    // The goal counts the boxes, whatever their levels of 1 to 3 are.
    for (const int cell : draft.TakeCells(ELayer::Content, 2, 12))
        boxes.Add(Object({{"p", cell}, {"l", draft.random.Range(1, 4)}, {"c", draft.random.Range(0, 4)}}));
    AddElements(draft, MechId::COLOR_BOX, "boxes", boxes);
}

void AddEnvelopes(LevelDraft& draft) {
    constexpr int MAX_ENVELOPES_PER_BOX = 5;
    Json boxes = Json::Array();
    int envelopeCount = 0;
    for (const int cell : draft.TakeCells(ELayer::Content, 1, 8)) {
        Json colors = Json::Array();
        // The draw gives 0 to 4 and the loop still runs at 0, so a box holds 1 to 5 envelopes.
        // That leaves envelopeCount at 0 only when there are no boxes.
        for (int i = draft.random.Range(0, MAX_ENVELOPES_PER_BOX); i >= 0; --i) colors.Add(draft.random.Range(0, 4));
        envelopeCount += static_cast<int>(colors.Items().size());
        boxes.Add(Object({{"p", cell}, {"clrs", colors}}));
    }
    if (envelopeCount == 0) return;
    draft.AddBlock(MechId::ENVELOPE, Object({{"altMode", draft.random.Range(0, 2)}, {"boxes", boxes}}));
    draft.AddGoal(MechId::ENVELOPE, envelopeCount);
}

} // namespace Quillmont::M3Tool
