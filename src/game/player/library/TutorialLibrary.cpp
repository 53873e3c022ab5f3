/*
 * Binds tutorial steps to JSON and follows lessons from step to step. A step does not name its
 * successor: the successor's trigger names the step before it, so a chain is found by searching
 * the library again for each link. The boost lookups start from a level's first step and walk that
 * chain.
 */
#include "game/player/library/TutorialLibrary.h"
#include "base/Text.h"

namespace Quillmont::Game {

void TutorialStepLibItem::Trigger::Fields(Base::JsonFields& f) { f("typeId", typeId)("params", params); }
void TutorialStepLibItem::Padding::Fields(Base::JsonFields& f) { f("x", x)("y", y); }
void TutorialStepLibItem::Layout::Fields(Base::JsonFields& f) {
    f("hAlign", hAlign)("vAlign", vAlign)("padding", padding);
}
void TutorialStepLibItem::Bubble::Fields(Base::JsonFields& f) {
    f("text", text)("hLayout", hLayout)("vLayout", vLayout);
}
void TutorialStepLibItem::Obj::Fields(Base::JsonFields& f) { f("typeId", typeId)("params", params); }

TutorialStepLibrary::TutorialStepLibrary() : BaseItemListLibrary("tutorialStep", false) {}

void TutorialStepLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("trigger", trigger)("m3Mode", m3Mode)("bubble", bubble)("object", object)("actionMode", actionMode);
    f("hiderEnabled", hiderEnabled);
}

// Both parts must match, and params is compared as text: "07" does not find 7. If two steps have
// the same trigger, only the first is found, so a chain never branches.
TutorialStepLibItem* TutorialStepLibrary::FindItemByTrigger(TutorialTrigger trigger, std::string_view params) {
    for (TutorialStepLibItem& step : EnumerateItems())
        if (step.trigger.typeId == trigger && step.trigger.params == params) return &step;
    return nullptr;
}

std::vector<TutorialStepLibItem*> TutorialStepLibrary::EnumerateChainedItems(TutorialStepLibItem& first) {
    constexpr std::size_t MAX_LINKS = 1000;
    std::vector<TutorialStepLibItem*> chain;
    for (auto* step = &first; step;
         step = FindItemByTrigger(TutorialTrigger::TutorialStepFinished, std::to_string(step->id))) {
        // A circle such as 5, 6, 5 has no end and would fill the vector forever. The test comes
        // before the push, so 1001 steps still pass and the next one throws.
        if (chain.size() > MAX_LINKS) throw Base::Error("cyclic step triggering detected!");
        chain.push_back(step);
    }
    return chain;
}

std::optional<int> TutorialStepLibrary::TestStepChainUsesBoost(TutorialStepLibItem& first) {
    for (const TutorialStepLibItem* step : EnumerateChainedItems(first)) {
        if (step->object.typeId != TutorialObject::BoostButtonOfInGameBoostPanel) continue;
        // The first step that points at a boost button decides, and later ones are not read.
        // Params "12" gives 12; text that is no number throws instead of being passed over.
        if (const auto boostId = Base::ParseInt(step->object.params)) return boostId;
        throw Base::Error(
            Base::Format("step {0} of the tutorial names the boost '{1}'", step->id, step->object.params));
    }
    return {};
}

std::optional<int> TutorialStepLibrary::HasBoostTutorialForUsualLevel(int levelNumber) {
    auto* first = FindItemByTrigger(TutorialTrigger::Match3UsualLevelStarted, std::to_string(levelNumber));
    return first ? TestStepChainUsesBoost(*first) : std::nullopt;
}

} // namespace Quillmont::Game
