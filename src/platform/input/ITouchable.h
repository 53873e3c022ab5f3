#pragma once

namespace Quillmont::Platform {

/// A component that does something when its object is touched, for whoever lists what a player can do.
class ITouchable {
public:
    virtual ~ITouchable() = default;
    virtual bool IsTouchable() const = 0; ///< now: neither locked nor covered by a locked group
};

} // namespace Quillmont::Platform
