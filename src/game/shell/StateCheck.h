#pragma once
#include "base/Error.h"
#include "base/Text.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

/// Screens and their manager refuse what comes out of turn.
template<class State>
void CheckState(State current, State expected) {
    if (current != expected)
        throw Base::Error(Base::Format("invalid state! current is '{0}' while '{1}' expected!",
                                       Platform::NameOf(current), Platform::NameOf(expected)));
}

} // namespace Quillmont::Game
