/*
 * Remembers by name the atlases that were handed over, without keeping them alive, so that one
 * whose last user has gone is asked for again.
 */
#include "platform/assets/AtlasRequests.h"
#include <map>

namespace Quillmont::Platform {

Base::Event<const std::string&, const AtlasRequests::Bind&>& AtlasRequests::OnWanted() {
    static auto* wanted = new Base::Event<const std::string&, const Bind&>;
    return *wanted;
}

std::shared_ptr<Atlas> AtlasRequests::Find(std::string_view name) {
    static auto* given = new std::map<std::string, std::weak_ptr<Atlas>, std::less<>>;
    const std::string key(name);
    const auto known = [&] { return given->contains(key) ? (*given)[key].lock() : nullptr; };
    if (auto atlas = known()) return atlas;
    OnWanted().Raise(key, [key](std::shared_ptr<Atlas> atlas) { (*given)[key] = std::move(atlas); });
    // A listener may have handed it over during the call; a later answer is met by the next
    // search.
    return known();
}

} // namespace Quillmont::Platform
