#pragma once
#include "core/process/LeafProcesses.h"
#include <type_traits>

namespace Quillmont::Core {

/// Makes processes of single units of work. Arguments that follow an action are copied and handed to it when it runs.
class ProcessFactory {
public:
    using ProcessRef = std::shared_ptr<Process>;

    static ProcessRef CreateEmpty() { return std::make_shared<EmptyProcess>(); }
    /// The method is called when the process is executed, not before.
    static ProcessRef CreateLazy(LazyProcess::CreationMethod innerProcessCreationMethod) {
        return std::make_shared<LazyProcess>(std::move(innerProcessCreationMethod));
    }

    static ProcessRef FromSyncAction(Base::Action<> action) {
        return std::make_shared<ActionProcess>(std::move(action));
    }
    template<class Arg, class... Args>
    static ProcessRef FromSyncAction(std::type_identity_t<Base::Action<Arg, Args...>> action, Arg arg, Args... args) {
        return FromSyncAction([=] { action(arg, args...); });
    }

    /// The action gets its arguments and, last, a completion callback that it calls once when it is done.
    static ProcessRef FromAsyncAction(AsyncAction asyncAction) {
        return std::make_shared<AsyncActionProcess>(std::move(asyncAction));
    }
    template<class Arg, class... Args>
    static ProcessRef FromAsyncAction(std::type_identity_t<Base::Action<Arg, Args..., Base::Action<>>> asyncAction,
                                      Arg arg, Args... args) {
        return FromAsyncAction([=](Base::Action<> done) { asyncAction(arg, args..., std::move(done)); });
    }

    static ProcessRef FromRoutine(RoutineProcess::RoutineMethod routineMethod) {
        return std::make_shared<RoutineProcess>(std::move(routineMethod));
    }
    static ProcessRef
    FromAsyncOperation(std::function<AsyncOperationProcess::Operation()> asyncOperationCreationMethod) {
        return std::make_shared<AsyncOperationProcess>(std::move(asyncOperationCreationMethod));
    }
    /// Pauses the sequence until the process is executed.
    static ProcessRef FromSequence(Platform::Sequence sequence) { return std::make_shared<SequenceProcess>(sequence); }
};

} // namespace Quillmont::Core
