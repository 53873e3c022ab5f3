/*
 * Owns the two events that the setters raise, each built on first use, so listeners can subscribe
 * during static initialisation too.
 */
#include "game/player/save/CrashValues.h"

namespace Quillmont::Game {

Base::Event<const std::string&, const std::string&>& CrashValues::OnValue() {
    static Base::Event<const std::string&, const std::string&> event;
    return event;
}

Base::Event<const std::string&>& CrashValues::OnUserId() {
    static Base::Event<const std::string&> event;
    return event;
}

} // namespace Quillmont::Game
