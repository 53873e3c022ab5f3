/*
 * Keeps the wished-for moods by method and hands them out one request at a time. Set replaces the
 * wish for a method, and Take uses it up; both lock, as they are called from different request
 * threads.
 */
#include "server/Moods.h"
#include "base/Error.h"

namespace Quillmont::Server {
namespace {

constexpr std::pair<std::string_view, EMood> NAMES[] = {
    {"good", EMood::Good},     {"redirect", EMood::Redirect}, {"loop", EMood::Loop},     {"error1", EMood::Error1},
    {"error4", EMood::Error4}, {"error6", EMood::Error6},     {"nojson", EMood::NoJson}, {"torn", EMood::Torn},
    {"cut", EMood::Cut},       {"broken", EMood::Broken},     {"silent", EMood::Silent}, {"empty", EMood::Empty},
    {"short", EMood::Short},   {"tooold", EMood::TooOld},
};

} // namespace

EMood Moods::Find(std::string_view name) {
    for (const auto& [each, mood] : NAMES)
        if (each == name) return mood;
    throw Base::Error("there is no mood \"" + std::string(name) + "\", only " + List());
}

std::string Moods::List() {
    std::string list;
    for (const auto& [name, mood] : NAMES) list += (list.empty() ? "" : ", ") + std::string(name);
    return list;
}

void Moods::Set(const std::string& method, EMood mood, int times) {
    const std::lock_guard lock(_mutex);
    _wishes[method] = {mood, times};
}

EMood Moods::Take(const std::string& method) {
    const std::lock_guard lock(_mutex);
    // A method's own wish goes before the one for "*". After Set with 2 times, two calls get the
    // mood, and the third falls through to "*" or Good. A count that starts below 0 moves away
    // from 0, so it doesn't run out.
    for (const std::string& name : {method, std::string("*")}) {
        const auto found = _wishes.find(name);
        if (found == _wishes.end() || found->second.times == 0) continue;
        --found->second.times;
        return found->second.mood;
    }
    return EMood::Good;
}

} // namespace Quillmont::Server
