#pragma once
#include "base/Event.h"
#include "platform/draw/Sprite.h"

namespace Quillmont::Platform {

/// Atlases that somebody has asked for and no open bundle has.
class AtlasRequests {
public:
    using Bind = Base::Action<std::shared_ptr<Atlas>>;
    /// Hears of each by its name. Whoever has it, at once or much later, hands it over: from then on it is found.
    static Base::Event<const std::string&, const Bind&>& OnWanted();

    /// One that was handed over, or asks for it.
    static std::shared_ptr<Atlas> Find(std::string_view name);
};

} // namespace Quillmont::Platform
