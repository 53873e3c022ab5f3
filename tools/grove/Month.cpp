/*
 * Plays a script of economy steps and prints the wallet as the days go by. Month reads it line by
 * line and gives each step to EconomyPlay, except for `random DAYS`, which it plays itself; after
 * each step the diary looks at the day and prints the one before when it has changed. An error is
 * thrown on with the number of its line in front.
 */
#include "base/Text.h"
#include "game/debug/play/EconomyPlay.h"
#include "grove/Commands.h"
#include "grove/Playground.h"
#include "platform/files/Files.h"
#include <iostream>
#include <sstream>

using namespace Quillmont;
using Game::EconomyPlay;

namespace {

/// Tells the wallet of each day that is over.
class Diary {
public:
    explicit Diary(const EconomyPlay& play) : _play(play) {}
    // Prints what the last look saw, before the new state replaces it. A step from day 3 to day 6
    // thus tells day 3, and days 4 and 5 get no line.
    void Look() {
        if (_play.Day() != _day) Write();
        _day = _play.Day();
        _wallet = _play.Wallet();
    }
    void Write() const { std::cout << Base::Format("day {0}  {1}\n", static_cast<int>(_day), _wallet); }

private:
    const EconomyPlay& _play;
    std::int64_t _day = 1;
    std::string _wallet;
};

std::string MonthSteps() {
    std::string text = "    random DAYS: anything, for so many days";
    for (const EconomyPlay::Step& step : EconomyPlay::Steps())
        text += Base::Format("\n    {0}{1}{2}: {3}", step.name, step.arguments.empty() ? "" : " ", step.arguments,
                             step.help);
    return text;
}

} // namespace

int Grove::Month(Words words) {
    const PlayWords asked(words);
    if (asked.files.size() != 1) throw Base::Error("one script is needed; its steps, one a line:\n" + MonthSteps());
    std::istringstream script(Platform::Files::Read(asked.files[0]));
    const Playground ground(asked.library);
    EconomyPlay play(asked.seed);
    Diary diary(play);
    // Fills in the wallet before the first step, so that even an empty script has one to print.
    diary.Look();
    int lineNumber = 0;
    for (std::string line; std::getline(script, line);) {
        ++lineNumber;
        // Without a `#` find gives npos and the whole line stays. Blank lines are skipped below,
        // but they have been counted.
        line = line.substr(0, line.find('#'));
        std::istringstream text(line);
        std::string name;
        if (!(text >> name)) continue;
        try {
            int days = 0;
            if (name == "random" && text >> days) {
                // The end is fixed before the first step: `random 3` on day 5 plays until day 8 is
                // reached.
                for (const std::int64_t end = play.Day() + days; play.Day() < end; diary.Look()) play.PlayRandomStep();
            } else {
                play.Play(line);
                diary.Look();
            }
        } catch (const Base::Error& error) {
            throw Base::Error(Base::Format("line {0}: {1}", lineNumber, error.Message()));
        }
    }
    // No later day comes to push out the last one.
    diary.Write();
    return 0;
}
