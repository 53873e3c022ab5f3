/*
 * Joins the rows of all subjects into one list for the debug gallery.
 */
#include "game/debug/windows/WindowCatalogue.h"
#include "game/debug/windows/WindowRows.h"

namespace Quillmont::Game {

std::vector<WindowRow> WindowCatalogue() {
    // Rows come out in the order of this array; a subject whose function is not entered here does
    // not appear.
    constexpr std::vector<WindowRow> (*SUBJECTS[])() = {
        &LevelWindowRows,  &HomeWindowRows,  &ShopWindowRows,  &AccountWindowRows, &MessageWindowRows,
        &RatingWindowRows, &EventWindowRows, &OfferWindowRows, &PassWindowRows,    &RunnerWindowRows,
    };
    std::vector<WindowRow> all;
    for (const auto rowsOf : SUBJECTS)
        for (const WindowRow& row : rowsOf()) all.push_back(row);
    return all;
}

} // namespace Quillmont::Game
