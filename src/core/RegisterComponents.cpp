/*
 * Hands the static type of each listed component class to the platform's ComponentTypes; a class
 * joins by being added to the list.
 */
#include "core/RegisterComponents.h"
#include "core/logging/DebugLogger.h"
#include "core/scene/AnimatorStateEvent.h"
#include "core/scheduler/Juggler.h"
#include "core/util/ScreenWatcher.h"

namespace Quillmont::Core {

void RegisterComponents() {
    for (const Platform::ComponentType* type : {
             &AnimatorStateEvent::StaticType(),
             &DebugLogger::StaticType(),
             &Juggler::StaticType(),
             &ScreenWatcher::StaticType(),
         })
        Platform::ComponentTypes::Add(*type);
}

} // namespace Quillmont::Core
