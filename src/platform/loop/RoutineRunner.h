#pragma once
#include "platform/scene/Component.h"

namespace Quillmont::Platform {

/// Runs the routines of all components, in the order they were started.
class RoutineRunner {
public:
    static RoutineHandle Start(Component& owner, Routine routine);
    static void Stop(RoutineHandle routine);
    static void StopAll(const Component& owner);
    static void StopAll(const SceneObject& object);
    static bool IsRunning(RoutineHandle routine);
    static int Count();

    static void RunDue();      ///< once a frame
    static void RunFrameEnd(); ///< after drawing

private:
    friend struct RoutineBooks;
    static int& CountOf(SceneObject& object);
};

} // namespace Quillmont::Platform
