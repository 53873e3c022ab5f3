#pragma once
#include "base/Event.h"

namespace Quillmont::Core {

/// Sounds may be heard from now on, or not. For those who carry a source of their own: the audio controller does not
/// stop that.
Base::Event<bool>& SoundsSwitched();

} // namespace Quillmont::Core
