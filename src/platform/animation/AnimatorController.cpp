/*
 * Turns the JSON text of an animator controller into states, parameters and transitions, and looks
 * up states and parameters by name. Parse creates the controller and has ControllerReader fill it,
 * fetching clips from the asset source on the way. Names in transitions are checked against what
 * was read before, so a wrong one throws during loading and not while the animation plays. The
 * lookups return an index into the controller's vectors, or -1.
 */
#include "platform/animation/AnimatorController.h"
#include "base/Json.h"

namespace Quillmont::Platform {

namespace {

std::string_view ShortName(std::string_view name) { return name.substr(name.rfind('.') + 1); }

class ControllerReader {
public:
    ControllerReader(AnimatorController& controller, IAssetSource& assets) : _controller(controller), _assets(assets) {}

    // The order matters: transitions come last because ReadTransition resolves their states and
    // ReadCondition their parameters, and both must already be in the controller. States keep the
    // order in which Members() gives them, and playback starts with index 0.
    void Read(const Base::Json& text) {
        CheckKeys(text, {"states", "parameters", "transitions"});
        for (const auto& [name, state] : text["states"].Members()) ReadState(name, state);
        if (_controller.states.empty()) Fail("no states");
        // Flags and numbers share one float: the bool serves as fallback for the number, so true
        // is stored as 1.
        for (const auto& [name, value] : text["parameters"].Members())
            _controller.parameters.push_back(
                {name, value.AsText() == "trigger", static_cast<float>(value.AsDouble(value.AsBool()))});
        for (const Base::Json& transition : text["transitions"].Items()) ReadTransition(transition);
    }

private:
    [[noreturn]] void Fail(const std::string& text) const {
        throw Base::Error("animator controller " + _controller.Name() + ": " + text);
    }

    void CheckKeys(const Base::Json& json, std::initializer_list<std::string_view> known) const {
        for (const auto& [key, value] : json.Members())
            if (std::ranges::find(known, key) == known.end()) Fail("unknown key \"" + key + "\"");
    }

    // A state may be plain text, which is then the name of its clip, or an object with clip and
    // speed. A speed of 0 is accepted and holds the state's time still.
    void ReadState(const std::string& name, const Base::Json& json) {
        if (!json.IsText()) CheckKeys(json, {"clip", "speed"});
        AnimatorState& state = _controller.states.emplace_back();
        state.name = name;
        const std::string& clip = json.IsText() ? json.AsText() : json["clip"].AsText();
        if (!clip.empty()) state.clip = _assets.Get<Clip>(clip);
        state.speed = static_cast<float>(json["speed"].AsDouble(1));
        if (state.speed < 0) Fail("a speed below 0 in state \"" + name + "\"");
    }

    // An empty "from" stands for any state, and the transition then goes into the controller's own
    // list instead of a state's.
    void ReadTransition(const Base::Json& json) {
        CheckKeys(json, {"from", "to", "crossFade", "exitTime", "when"});
        const std::string& from = json["from"].AsText();
        const int state = _controller.FindState(from);
        if (!from.empty() && state < 0) Fail("no state \"" + from + "\"");
        AnimatorTransition transition;
        transition.to = json["to"].AsText();
        if (_controller.FindState(transition.to) < 0) Fail("no state \"" + transition.to + "\"");
        transition.crossFade = static_cast<float>(json["crossFade"].AsDouble());
        transition.exitTime = static_cast<float>(json["exitTime"].AsDouble(-1));
        for (const Base::Json& condition : json["when"].Items())
            transition.conditions.push_back(ReadCondition(condition.AsText()));
        // An exit time alone is not enough here, since without a condition the transition would
        // pull each other state towards its target.
        if (from.empty() && transition.conditions.empty()) Fail("a transition from any state needs a condition");
        (from.empty() ? _controller.transitions : _controller.states[static_cast<std::size_t>(state)].transitions)
            .push_back(std::move(transition));
    }

    /// "hit", "!open", "speed > 0.5" or "speed < 0.5".
    AnimatorTransition::Condition ReadCondition(std::string_view text) const {
        using enum AnimatorTransition::Condition::ETest;
        AnimatorTransition::Condition condition;
        // The sign is looked for first. In "speed > 0.5" it is at 6: the rest after it is parsed
        // as the number, and "speed " before it loses its trailing space to match the parameter.
        const std::size_t sign = text.find_first_of("<>");
        if (sign != std::string_view::npos) {
            condition.test = text[sign] == '>' ? Above : Below;
            const std::optional<Base::Json> value = Base::Json::TryParse(text.substr(sign + 1));
            if (!value || !value->IsNumber()) Fail("a number is expected: " + std::string(text));
            condition.value = static_cast<float>(value->AsDouble());
            text = text.substr(0, sign);
            while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
        } else if (text.starts_with('!')) {
            condition.test = NotSet;
            text.remove_prefix(1);
        }
        condition.parameter = text;
        if (_controller.FindParameter(text) < 0) Fail("no parameter \"" + condition.parameter + "\"");
        return condition;
    }

    AnimatorController& _controller;
    IAssetSource& _assets;
};

} // namespace

// A whole name wins wherever it stands in the list. For short names, found goes from -1 to the
// index of the first match and to -2 at a second one. With "A.Run" and "B.Run", "Run" goes 0, then
// -2, and ends as -1, while "B.Run" gives 1.
int AnimatorController::FindState(std::string_view name) const {
    int found = -1;
    for (std::size_t i = 0; i < states.size(); ++i) {
        if (states[i].name == name) return static_cast<int>(i);
        if (ShortName(states[i].name) == name) found = found == -1 ? static_cast<int>(i) : -2;
    }
    return std::max(found, -1);
}

int AnimatorController::FindParameter(std::string_view name) const {
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].name == name) return static_cast<int>(i);
    return -1;
}

std::shared_ptr<AnimatorController> AnimatorController::Parse(const std::string& name, const Base::Json& text,
                                                              IAssetSource& assets) {
    auto controller = std::make_shared<AnimatorController>(name);
    ControllerReader(*controller, assets).Read(text);
    return controller;
}

} // namespace Quillmont::Platform
