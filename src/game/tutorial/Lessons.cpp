#include "game/tutorial/Lessons.h"
#include "game/tutorial/TutorialController.h"

namespace Quillmont::Game {

bool Lessons::IsTutorialPlaying() const {
    return TutorialController::TryGet() && TutorialController::Get().IsPlaying();
}

std::optional<TutorialTrigger> Lessons::PlayedLesson() const {
    if (!IsTutorialPlaying()) return {};
    return TutorialController::Get().PlayingStep()->trigger.typeId;
}

void Lessons::OnMoment(TutorialTrigger moment) {
    if (auto* lessons = TutorialController::TryGet()) lessons->ActivateTrigger(moment);
}

} // namespace Quillmont::Game
