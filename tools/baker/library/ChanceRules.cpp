/*
 * Checks the chances that players read against the weights of gacha events. FindChanceFaults adds
 * up an event's weights and lets Tells compare the share of rare rewards, and the rest, with the
 * two texts; a text that disagrees becomes a fault under the event's id.
 */
#include "baker/library/ChanceRules.h"
#include "base/Text.h"
#include <cmath>

namespace Quillmont::Bake {

using Base::Json;

namespace {

/// Whether a text such as "2.6%" or "2,6 %" tells the share, as exactly as it is written.
bool Tells(std::string text, double share) {
    text = Base::Replace(text, ",", ".");
    const std::size_t begin = text.find_first_of("0123456789"), sign = text.find('%');
    if (begin == std::string::npos || sign == std::string::npos || sign < begin) return false;
    // Only the first number in the text counts.
    const std::string number = text.substr(begin, text.find_first_not_of("0123456789.", begin) - begin);
    const std::size_t dot = number.find('.');
    const double digits = dot == std::string::npos ? 0 : static_cast<double>(number.size() - dot - 1);
    // Allows half a unit of the last digit written: "2.6%" fits 2.55 to 2.65, "3%" fits 2.5 to
    // 3.5. The little extra lets exact halves pass despite floating-point error.
    return std::abs(std::strtod(number.c_str(), nullptr) - 100 * share) <= 0.5001 * std::pow(10, -digits);
}

} // namespace

std::vector<LibraryFault> FindChanceFaults(const Json& document) {
    std::vector<LibraryFault> faults;
    const Json& texts = document["locale"]["windows"]["gachaProbabilities"];
    for (const Json& event : document["event"].Items()) {
        if (event["event"]["type"].AsText() != "gacha") continue;
        double rare = 0, all = 0;
        for (const Json& reward : event["event"]["rewards"].Items()) {
            all += reward["weight"].AsDouble();
            if (reward["rare"].AsBool()) rare += reward["weight"].AsDouble();
        }
        // Without any weight there is no share, and the division below would be by zero.
        if (all <= 0) continue;
        for (const auto& [name, share] : {std::pair{"avatarChance", rare / all}, {"nonAvatarChance", 1 - rare / all}})
            if (const std::string text = texts[name].AsText(); !Tells(text, share))
                faults.push_back({"event", static_cast<int>(event["id"].AsInt()),
                                  Base::Format("its weights make {0} %, but {1} says \"{2}\"",
                                               std::round(share * 1000) / 10, name, text)});
    }
    return faults;
}

} // namespace Quillmont::Bake
