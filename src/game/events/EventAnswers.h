#pragma once

namespace Quillmont::Game {

/// What the events answer to the home, to levels and to their own rules, with windows and reports.
class EventAnswers {
public:
    static void Give();
    static void TakeBack();
};

} // namespace Quillmont::Game
