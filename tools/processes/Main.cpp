/*
 * Plays a graph of dependent steps from a text file, to show how ConditionalProcess runs it and
 * how its progress moves. The file's lines become items in a Graph, then frames of fixed length
 * are run until the process ends or the time limit passes. A report is printed when the set of
 * running steps changes, and the exit code is 0 only if the graph finished.
 */
#include "base/Error.h"
#include "base/Text.h"
#include "core/process/ConditionalProcess.h"
#include "core/scheduler/Juggler.h"
#include "platform/loop/Loop.h"
#include "platform/scene/SceneObject.h"
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>

using namespace Quillmont;
using namespace Quillmont::Core;

namespace {

constexpr float FRAME = 0.1f, LONGEST = 600;

struct Graph {
    std::shared_ptr<ConditionalProcess> process = std::make_shared<ConditionalProcess>();
    std::map<std::string, ConditionalProcess::Item> items;

    void Add(const std::string& line) {
        std::istringstream words(line);
        std::string name, required;
        float seconds = 0, weight = 1;
        if (!(words >> name >> seconds >> weight))
            throw Base::Error("a name, seconds and a weight are needed: " + line);
        // A step of 0 seconds or less has nothing to wait for; the others end when the Juggler
        // calls `done`.
        auto item = seconds > 0
                        ? process->AddAsyncAction([seconds](Base::Action<> done) { Juggler::Invoke(seconds, done); })
                        : process->AddSyncAction([] {});
        item.SetWeight(weight);
        while (words >> required) {
            // Only steps from lines above are known, so a cycle, or a step that needs itself, ends
            // here.
            const auto found = items.find(required);
            if (found == items.end()) throw Base::Error(name + " needs " + required + ", which must stand above it");
            item.AddRequirements({found->second});
        }
        if (!items.emplace(name, item).second) throw Base::Error(name + " stands there twice");
    }

    std::string Running() const {
        std::string names;
        // The map goes by name, so the same steps give the same text and Play can compare it.
        for (const auto& [name, item] : items)
            if (item.GetProcess()->CurrentState() == Process::State::InProgress) names += " " + name;
        return names;
    }
};

/// False when the graph still waits for something after LONGEST seconds.
bool Play(const char* file) {
    std::ifstream lines(file);
    if (!lines) throw Base::Error(std::string("can't read ") + file);
    // The Juggler times the steps, so it is set up before the graph starts.
    Platform::SceneObject::Create("Juggler").Add<Juggler>();
    Juggler::Execute();
    Graph graph;
    for (std::string line; std::getline(lines, line);)
        if (!Base::Trim(line).empty() && line[0] != '#') graph.Add(line);

    const auto isRunning = [&] { return graph.process->CurrentState() == Process::State::InProgress; };
    std::string last;
    float now = 0;
    // Time is advanced after the report, so a change is shown with the moment at which its frame
    // began.
    for (graph.process->Execute(); isRunning() && now < LONGEST; now += FRAME) {
        Platform::Loop::RunFrame(FRAME, false);
        if (const std::string running = graph.Running(); running != last) {
            std::cout << Base::Format("{0:0.0} s  {1:0}% {2}\n{3}\n", now, graph.process->GetProgress() * 100, running,
                                      graph.process->GetDebugInfo());
            last = running;
        }
    }
    std::cout << Base::Format("{0} after {1:0.0} s\n", isRunning() ? "still waiting" : "done", now);
    return !isRunning();
}

} // namespace

int main(int count, char** words) {
    if (count != 2 || words[1][0] == '-') {
        std::cerr << "processes FILE    plays a graph; each line is: name seconds weight [what it needs ...]\n";
        return 2;
    }
    try {
        return Play(words[1]) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << "processes: " << error.what() << "\n";
        return 1;
    }
}
