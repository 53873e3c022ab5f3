/*
 * Checks baked templates against what clips and recipes expect of them, and gathers each mismatch
 * as one line of text. FindBreaches first walks every template for clips that move missing nodes.
 * It then applies the recipes under "contracts" to templates by name, and those under "kinds" to
 * templates whose root has a given component. A Contract compares one object with one recipe and
 * makes further Contracts for the parts below it, which all write into the same list. A mismatch
 * never stops the run; an unknown key in a recipe does.
 */
#include "baker/templates/Contracts.h"
#include "baker/Recipes.h"
#include "base/Error.h"
#include "base/Text.h"
#include "platform/animation/Animator.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Template.h"
#include "platform/scene/Transform.h"
#include <algorithm>

namespace Quillmont::Bake {

using Base::Json;
using namespace Platform;

namespace {

/// "0/1" by places, "Body/Left" by names; null when there is none.
const SceneObject* Follow(const SceneObject& root, const std::string& path) {
    // An empty path means the root itself, so a clip that moves its own object passes.
    const SceneObject* at = &root;
    if (path.empty()) return at;
    for (const std::string& step : Base::Split(path, '/')) {
        // A step that reads as a number is taken as a place, so "0/1" is the second child of the
        // first one. A child whose name is itself a number can't be reached by that name.
        const std::optional<int> place = Base::ParseInt(step);
        if (!place) at = at->FindChild(step);
        else at = *place < at->GetTransform().ChildCount() ? &at->GetTransform().Child(*place).Owner() : nullptr;
        // Stops at the first missing step, since the next one would go through a null pointer.
        if (!at) return nullptr;
    }
    return at;
}

// A component name that no type is registered under gives false, so a misspelt one shows up as a
// breach and not as an error.
bool Has(const SceneObject& object, const std::string& component) {
    return std::any_of(object.Components().begin(), object.Components().end(), [&](const auto& each) {
        const ComponentType* wanted = ComponentTypes::Find(component);
        return wanted && each->Type().Is(*wanted);
    });
}

/// The object itself or the first one below it; null when there is none.
const SceneObject* FindInside(const SceneObject& object, const std::string& component) {
    const SceneObject* found = nullptr;
    // The assignment yields a non-null pointer, so the callback turns true exactly at a match and
    // leaves `found` on it.
    object.Walk(true, [&](const SceneObject& each) { return Has(each, component) && (found = &each); });
    return found;
}

// Keeps references to the object and the list, so both must outlive it. It is meant to be made,
// checked and dropped within one statement.
class Contract {
public:
    Contract(std::string name, const SceneObject& object, std::vector<std::string>& breaches)
        : _name(std::move(name)), _object(object), _breaches(breaches) {}

    void Check(const Json& contract) {
        // Keys are handled in the order in which the recipe gives them. An unknown one throws,
        // because a misspelt key that was passed over would look like a contract that is kept.
        for (const auto& [key, value] : contract.Members()) {
            if (key == "states") CheckStates(value);
            else if (key == "nodes") CheckNodes(value);
            else if (key == "events") CheckEvents(value);
            else if (key == "inside") {
                for (const Json& component : value.Items())
                    if (!FindInside(_object, component.AsText())) Report("nothing below it is a " + component.AsText());
            } else if (key == "of") {
                // The part's own name joins the path: for a template "Board" with a part "Lid",
                // breaches of the inner contract begin with "Board/Lid: ".
                for (const auto& [component, inner] : value.Members()) {
                    const SceneObject* part = FindInside(_object, component);
                    if (part) Contract(_name + "/" + part->Name(), *part, _breaches).Check(inner);
                    else Report("nothing below it is a " + component);
                }
            } else if (key == "off") {
                // Only the presence of the key counts; its value isn't read, so "off": false asks
                // for the same thing.
                if (_object.IsActive()) Report("must be stored switched off");
            } else throw Base::Error("unknown key of a contract: " + key);
        }
    }

private:
    void Report(const std::string& what) { _breaches.push_back(_name + ": " + what); }

    // Null both without an animator and with one that has no controller; the callers report the
    // two alike.
    const AnimatorController* Controller() const {
        const auto* animator = _object.Find<Animator>();
        return animator ? animator->Controller().get() : nullptr;
    }

    void CheckStates(const Json& states) {
        const AnimatorController* controller = Controller();
        if (!controller) return Report("has no animator");
        for (const Json& state : states.Items()) {
            // A negative index means that there is no such state, so it has to be ruled out before
            // the cast to an unsigned index.
            const int found = controller->FindState(state.AsText());
            if (found < 0) Report("has no state \"" + state.AsText() + "\"");
            else if (!controller->states[static_cast<std::size_t>(found)].clip)
                Report("has no clip for the state \"" + state.AsText() + "\"");
        }
    }

    void CheckNodes(const Json& nodes) {
        for (const auto& [path, component] : nodes.Members()) {
            const SceneObject* node = Follow(_object, path);
            // An empty component asks only that the node exists. A missing node is reported once,
            // without a second breach for its component.
            if (!node) Report("has no node " + path);
            else if (!component.AsText().empty() && !Has(*node, component.AsText()))
                Report("the node \"" + path + "\" is no " + component.AsText());
        }
    }

    void CheckEvents(const Json& events) {
        const AnimatorController* controller = Controller();
        if (!controller) return Report("has no animator");
        for (const auto& [state, operations] : events.Members()) {
            const int found = controller->FindState(state);
            // A missing state or one without a clip leaves `clip` null, and then each operation
            // listed for it is reported as never called.
            const Clip* clip = found < 0 ? nullptr : controller->states[static_cast<std::size_t>(found)].clip.get();
            for (const Json& operation : operations.Items())
                if (!clip || std::none_of(clip->events.begin(), clip->events.end(), [&](const ClipEvent& event) {
                        return event.operation == operation.AsText();
                    }))
                    Report("the state \"" + state + "\" never calls " + operation.AsText());
        }
    }

    std::string _name;
    const SceneObject& _object;
    std::vector<std::string>& _breaches;
};

/// A clip may move only what is there.
void CheckTracks(const std::string& name, const SceneObject& root, std::vector<std::string>& breaches) {
    // Paths in a clip start at the object that holds the animator, not at the template's root, so
    // each animator is checked from its own place.
    root.Walk(true, [&](const SceneObject& object) {
        const auto* animator = object.Find<Animator>();
        if (!animator || !animator->Controller()) return false;
        for (const AnimatorState& state : animator->Controller()->states)
            for (const std::string& node : state.clip ? state.clip->nodes : std::vector<std::string>())
                if (!Follow(object, node))
                    breaches.push_back(name + ": the clip " + state.clip->Name() + " moves " + node +
                                       ", which is not there");
        // False keeps the walk going, so that animators further down are checked too.
        return false;
    });
}

} // namespace

std::vector<std::string> FindBreaches(const std::filesystem::path& recipes, const std::vector<std::string>& templates,
                                      IAssetSource& assets) {
    std::vector<std::string> breaches;
    for (const std::string& name : templates) CheckTracks(name, assets.Get<Template>(name)->Prototype(), breaches);
    const Recipes all({recipes});
    // Find is used here, since a contract may name a template that doesn't exist, and that is a
    // breach to report rather than an error.
    all.ForEach("contracts", [&](const std::string&, const Json&, const std::string& name, const Json& contract) {
        if (const auto found = assets.Find<Template>(name))
            Contract(name, found->Prototype(), breaches).Check(contract);
        else breaches.push_back(name + ": is missing");
    });
    // Here the key is a component, and its contract holds for each listed template that has it on
    // the root; one further down doesn't count.
    all.ForEach("kinds", [&](const std::string&, const Json&, const std::string& component, const Json& contract) {
        for (const std::string& name : templates) {
            const SceneObject& object = assets.Get<Template>(name)->Prototype();
            if (Has(object, component)) Contract(name, object, breaches).Check(contract);
        }
    });
    return breaches;
}

} // namespace Quillmont::Bake
