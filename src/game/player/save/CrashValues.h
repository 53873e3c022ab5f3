#pragma once
#include "base/Event.h"
#include <string>

namespace Quillmont::Game {

/// What a crash report is to tell about the player. Services that send such reports listen.
class CrashValues {
public:
    static void Set(const std::string& key, const std::string& value) { OnValue().Raise(key, value); }
    static void SetUserId(const std::string& id) { OnUserId().Raise(id); }

    static Base::Event<const std::string&, const std::string&>& OnValue();
    static Base::Event<const std::string&>& OnUserId();
};

} // namespace Quillmont::Game
