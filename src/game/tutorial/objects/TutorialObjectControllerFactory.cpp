/*
 * Asks the makers in a fixed order and returns the first target that is not null; an object that
 * none of them knows throws.
 */
#include "game/tutorial/objects/Targets.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

std::unique_ptr<TutorialObjectController> TutorialObjectControllerFactory::CreateController(TutorialObject object) {
    for (const auto make : {&MakeButtonTarget, &MakeHomeTarget, &MakeLevelTarget, &MakeWindowTarget})
        if (TutorialTarget target = make(object)) return target;
    throw Base::Error("unknown tutorial object: " + std::string(Platform::NameOf(object)));
}

} // namespace Quillmont::Game
