/*
 * Ties a sequence to the process life cycle; one that is already complete ends the process inside
 * PerformExecute without being played.
 */
#include "core/process/LeafProcesses.h"

namespace Quillmont::Core {

SequenceProcess::SequenceProcess(Platform::Sequence sequence) : _sequence(sequence) {
    if (!_sequence.IsComplete()) _sequence.Pause();
}

void SequenceProcess::PerformExecute() {
    if (_sequence.IsComplete()) return SetComplete();
    _sequence.OnComplete(Completion());
    _sequence.Play();
}

} // namespace Quillmont::Core
