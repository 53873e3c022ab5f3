/*
 * Reads a script of timed commands and plays it on a Driver. Parse splits the lines into words,
 * gives each line a part and a time, checks the command's name and sorts. Play lets the driver run
 * up to each line's time and has Run look the command up in the table. An "until" begins a new
 * part, whose times count from the moment it was fulfilled. Errors in parsing and running carry
 * the number of their line.
 */
#include "platform/driver/Script.h"
#include "base/Text.h"
#include "platform/device/Device.h"
#include "platform/device/Screen.h"
#include "platform/draw/GraphicsDevice.h"
#include "platform/draw/TextureStore.h"
#include "platform/driver/ScreenView.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/net/Reachability.h"
#include "platform/scene/EnumNames.h"
#include "platform/scene/Scene.h"
#include "platform/ui/Button.h"
#include "platform/video/FilmWriter.h"
#include <algorithm>
#include <cstdio>

namespace Quillmont::Platform {

const char* const Script::HELP = R"(Lines of a script; points and sizes in pixels from the upper left:
  size 1080 1920          the screen's size; again after "at" to turn or resize it
  step 0.0167             seconds between frames; 0: as many as really pass
  seed 7                  frames of random length, the same for each seed
  at 0.5 COMMAND          does it after so many seconds:
    shot start.png        saves a picture
    tap 540 960           touches a point
    tap "PlayButton"      touches an object by its name
    press "PlayButton"    presses a button that may be out of sight
    swipe 300 900 412 900 0.2   from, to, seconds
    key back              presses a key
    type "Maple"          writes a text
    hide "Curtain"        switches an object off
    film start.mp4 8      records so many seconds, without sound
    objects               prints what is visible, what it says, and what of it can be touched
    textures              prints which pictures the graphics card holds, and how often the last frame drew
    size, step, seed      as above
    notch 90              takes so much off the top of the screen
    date 2026 7 14        the device's clock says noon of that day
    language ru           as the device's settings say
    offline on            no network until "offline off"
    speed 0.5             the time scale; 0 freezes
    hurry on              draws only the pictures that it saves, until "hurry off" or a film
    pause 60              away to the background for so many seconds
    until "PlayButton"      goes on when that object can be touched, and prints the real
                            seconds since the start; times count from there again. Fails after 60
                            seconds of the game, or as many as stand behind the name
    welcome on              the game asks what it asks a new player; otherwise it lets in
    quit
A line without "at" happens together with the one before it. "#" begins a remark.
Without "quit" it ends after the last line.
)";

namespace {

float Number(const std::vector<std::string>& words, std::size_t index) {
    const auto value = index < words.size() ? Base::ParseDouble(words[index]) : std::nullopt;
    // The index counts from the command, which is word 0, since Parse has removed "at" and its
    // time by then.
    if (!value) throw Base::Error("a number is expected as word " + std::to_string(index));
    return static_cast<float>(*value);
}

const std::string& Word(const std::vector<std::string>& words, std::size_t index) {
    if (index >= words.size()) throw Base::Error("more words are expected");
    return words[index];
}

/// From the upper left to the lower left.
Vec2 Point(const std::vector<std::string>& words, std::size_t index) {
    // Uses the screen's height at the moment the command runs, so a "size" before it counts. On a
    // screen 1920 high, 900 from the top becomes 1020 from the bottom.
    return {Number(words, index), Screen::Size().y - Number(words, index + 1)};
}

/// What the notch takes of the screen as it is held.
float Notch() {
    const Rect safe = Screen::SafeArea();
    // Adds what is missing at the left and in height. A safe area that begins at x = 0 and is 1830
    // high on a screen of 1920 gives 90.
    return safe.x + Screen::Size().y - safe.height;
}

using Words = std::vector<std::string>;

SceneObject& ObjectOf(const Words& words) {
    // The true or false of starts_with serves as the 1 or 0 characters to drop. Word runs first
    // and throws when there is no name, so words[1] exists.
    SceneObject* object = Scenes::FindObject(std::string_view(Word(words, 1)).substr(words[1].starts_with('"')));
    if (!object) throw Base::Error("there is no active object " + words[1]);
    return *object;
}

struct Command {
    std::string_view name;
    void (*run)(Driver& driver, const Words& words);
};

// Parse accepts just the names in this table and Run calls through it, so a new command needs an
// entry here, and a line in HELP to be known to users. The functions capture nothing, which lets
// them be plain pointers.
constexpr Command COMMANDS[] = {
    {"shot", [](Driver& driver, const Words& words) { driver.Shot(Word(words, 1)); }},
    {"tap",
     [](Driver& driver, const Words& words) {
         // The opening quote that Split leaves tells a name from a coordinate.
         if (Word(words, 1).starts_with('"')) driver.Tap(std::string_view(words[1]).substr(1));
         else driver.Tap(Point(words, 1));
     }},
    {"press", [](Driver&, const Words& words) { ObjectOf(words).Get<Button>().Click(); }},
    {"swipe", [](Driver& d, const Words& words) { d.Swipe(Point(words, 1), Point(words, 3), Number(words, 5)); }},
    {"key",
     [](Driver& driver, const Words& words) {
         const auto key = FindEnum<EKey>(Word(words, 1));
         if (!key) throw Base::Error("there is no key " + words[1]);
         driver.PressKey(*key);
     }},
    {"type",
     [](Driver&, const Words& words) {
         const std::string_view text = Word(words, 1);
         // Reported at once, not planned like taps and keys, so the next frame finds it.
         Input::Report({.kind = InputEvent::EKind::Text, .text = std::string(text.substr(text.starts_with('"')))});
     }},
    {"hide", [](Driver&, const Words& words) { ObjectOf(words).SetActive(false); }},
    {"film",
     [](Driver& driver, const Words& words) {
         constexpr int FRAMES_PER_SECOND = 30;
         const Vec2 size = Screen::Size();
         // Frames in a hurry are not drawn, and the film reads the screen. The hurry stays off
         // afterwards.
         driver.SetHurry(false);
         FilmWriter film(Word(words, 1), static_cast<int>(size.x), static_cast<int>(size.y), FRAMES_PER_SECOND);
         // Eight seconds make 240 pictures. Between two of them the driver runs as many frames as
         // fill a thirtieth of a second.
         for (int left = static_cast<int>(Number(words, 2) * FRAMES_PER_SECOND); left > 0; --left) {
             driver.RunFor(1.0f / FRAMES_PER_SECOND);
             film.Add(GraphicsDevice::ReadScreen());
         }
         film.Finish();
     }},
    {"objects", [](Driver&, const Words&) { std::fputs(ScreenView::List().c_str(), stdout); }},
    {"textures",
     [](Driver&, const Words&) {
         constexpr double MEGABYTE = 1 << 20;
         double all = 0;
         for (const auto& [name, bytes] : TextureStore::List()) {
             std::fputs(Base::Format("{0:0.0} MB {1}\n", bytes / MEGABYTE, name).c_str(), stdout);
             all += bytes / MEGABYTE;
         }
         std::fputs(Base::Format("{0:0.0} MB of pictures; {1} draw calls\n", all, GraphicsDevice::LastFrame().drawCalls)
                        .c_str(),
                    stdout);
     }},
    {"size",
     [](Driver& driver, const Words& words) {
         // Notch is read before the screen changes, so the new size keeps the old notch.
         driver.SetScreen({Number(words, 1), Number(words, 2)}, Notch());
     }},
    {"notch", [](Driver& driver, const Words& words) { driver.SetScreen(Screen::Size(), Number(words, 1)); }},
    {"step", [](Driver& driver, const Words& words) { driver.SetStep(Number(words, 1)); }},
    {"seed", [](Driver& d, const Words& words) { d.SetSeed(static_cast<std::uint64_t>(Number(words, 1))); }},
    {"date",
     [](Driver& driver, const Words& words) {
         const auto number = [&words](std::size_t index) { return static_cast<int>(Number(words, index)); };
         driver.SetDate(number(1), number(2), number(3));
     }},
    {"language", [](Driver&, const Words& words) { Device::SetLanguage(Word(words, 1)); }},
    {"hurry", [](Driver& driver, const Words& words) { driver.SetHurry(Word(words, 1) == "on"); }},
    {"speed", [](Driver&, const Words& words) { Time::SetScale(Number(words, 1)); }},
    {"offline",
     [](Driver&, const Words& words) {
         // Any word but "on" removes the forced state.
         Reachability::SetForced(Word(words, 1) == "on" ? std::optional(EReachability::None) : std::nullopt);
     }},
    {"pause", [](Driver& driver, const Words& words) { driver.Pause(Number(words, 1)); }},
    {"until",
     [](Driver& driver, const Words& words) {
         const float patience = words.size() > 2 ? Number(words, 2) : 60;
         const std::string name = Word(words, 1).substr(words[1].starts_with('"'));
         // Quitting counts as fulfilled, because RunUntil itself does not look for it and would go
         // on until its patience ends.
         const auto isThere = [&name] { return Loop::IsQuitting() || Driver::CanBeTouched(name); };
         if (!driver.RunUntil(isThere, patience)) throw Base::Error("\"" + name + "\" never came");
         std::fputs(Base::Format("{0} after {1:0.00} s\n", name, Time::RealNow()).c_str(), stdout);
     }},
    {"welcome", [](Driver&, const Words&) {}}, // asked for before the start
    {"quit", [](Driver&, const Words&) { Loop::Quit(); }},
};

} // namespace

/// Words between blanks; one in quotes keeps its opening quote, so that names and numbers stay apart.
Script::Words Script::Split(std::string_view line) {
    Words words;
    while (true) {
        line = Base::Trim(line);
        // A "#" begins a remark only where a word could begin; inside a word or quotes it is kept.
        if (line.empty() || line.front() == '#') return words;
        const bool isQuoted = line.front() == '"';
        // Without a closing quote find returns npos, and min turns that into the end of the line,
        // so the rest becomes one word.
        const std::size_t end = std::min(line.size(), isQuoted ? line.find('"', 1) : line.find_first_of(" \t"));
        words.emplace_back(line.substr(0, end));
        // Skips the closing quote too: tap "Play Button" gives the words tap and "Play Button, the
        // second with its opening quote. The min covers a quote that was never closed.
        line.remove_prefix(std::min(line.size(), end + isQuoted));
    }
}

Script Script::Parse(std::string_view text) {
    Script script;
    int number = 0;
    for (const std::string& raw : Base::Split(text, '\n')) {
        // Counts empty lines and remarks as well, so that numbers in errors match the script.
        Line line{++number, 0, 0, Split(raw)};
        if (!script._lines.empty()) {
            const Line& last = script._lines.back();
            const bool isNewPart = last.words[0] == "until";
            // A line without "at" takes over the part and time of the one before it. After an
            // "until" the part goes up by one and the time starts at 0.
            line.part = last.part + isNewPart;
            line.time = isNewPart ? 0 : last.time;
        }
        if (line.words.empty()) continue;
        try {
            if (line.words[0] == "at") {
                line.time = Number(line.words, 1);
                // Number has thrown if the second word is missing, so there are two to erase.
                line.words.erase(line.words.begin(), line.words.begin() + 2);
            }
            // Throws when nothing follows the time, as in a line of only "at 2".
            const std::string& name = Word(line.words, 0);
            if (std::ranges::none_of(COMMANDS, [&](const Command& c) { return c.name == name; }))
                throw Base::Error("unknown command " + name);
        } catch (const Base::Error& error) {
            throw Base::Error("line " + std::to_string(number) + ": " + error.Message());
        }
        script._lines.push_back(std::move(line));
    }
    // Sorted by part first, then by time. Being stable, it keeps lines of the same moment in the
    // order they were written.
    std::ranges::stable_sort(script._lines, {}, [](const Line& line) { return std::pair(line.part, line.time); });
    return script;
}

void Script::Run(const Line& line, Driver& driver) {
    try {
        // The search finds an entry, since Parse refused unknown names; the result is used without
        // a test.
        std::ranges::find(COMMANDS, line.words[0], &Command::name)->run(driver, line.words);
    } catch (const std::exception& error) {
        throw Base::Error("line " + std::to_string(line.number) + ": " + error.what());
    }
}

void Script::Play(Driver& driver) const {
    double start = 0; // of the part
    for (const Line& line : _lines) {
        // Times are absolute within a part: if it started at 12.5, a line at 2 runs at 14.5. If
        // that moment has passed, the difference is negative and no frame runs.
        driver.RunFor(static_cast<float>(start + line.time - driver.Now()));
        // Tested after the frames, as the game may have quit during them or through the previous
        // command.
        if (Loop::IsQuitting()) return;
        Run(line, driver);
        if (line.words[0] == "until") start = driver.Now();
    }
}

bool Script::WantsWelcome() const {
    // Looks through the whole script whatever the times, because the answer is needed before
    // playing; the command itself does nothing when its turn comes.
    return std::ranges::any_of(_lines, [](const Line& line) { return line.words == Words{"welcome", "on"}; });
}

} // namespace Quillmont::Platform
