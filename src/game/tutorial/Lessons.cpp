/*
 * Passes moments of the game on to the TutorialController and answers what is being taught.
 * Without a controller nothing plays and moments are ignored.
 */
#include "game/tutorial/Lessons.h"
#include "base/Text.h"
#include "game/tutorial/TutorialController.h"

namespace Quillmont::Game {

bool Lessons::IsTutorialPlaying() const {
    return TutorialController::TryGet() && TutorialController::Get().IsPlaying();
}

int Lessons::PlayedStep() const { return IsTutorialPlaying() ? TutorialController::Get().PlayingStep()->id : 0; }

std::optional<TutorialTrigger> Lessons::PlayedLesson() const {
    if (!IsTutorialPlaying()) return {};
    return TutorialController::Get().PlayingStep()->trigger.typeId;
}

void Lessons::OnMoment(TutorialTrigger moment) {
    auto* lessons = TutorialController::TryGet();
    if (!lessons) return;
    lessons->ActivateTrigger(moment);
    if (moment != TutorialTrigger::Match3UsualLevelStarted) return;
    // The trigger may have started nothing, or another lesson may still be playing; then no boost
    // is lent. Params of "12" ask the library for the boost of level 12. Other moments returned
    // above, so the id lasts until the next usual level.
    const TutorialStepLibItem* step = PlayedLesson() == moment ? lessons->PlayingStep() : nullptr;
    const auto level = step ? Base::ParseInt(step->trigger.params) : std::nullopt;
    _lentBoostId =
        level ? TutorialStepLibrary::Get().HasBoostTutorialForUsualLevel(static_cast<int>(*level)).value_or(0) : 0;
}

} // namespace Quillmont::Game
