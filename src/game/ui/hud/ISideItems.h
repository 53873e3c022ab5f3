#pragma once
#include "base/Door.h"
#include <vector>

namespace Quillmont::Platform {
class ComponentType;
}

namespace Quillmont::Game {

/// What may stand beside the home, in its order from above. The columns make each by the template of its class's name.
class ISideItems : public Base::Door<ISideItems> {
public:
    using Kinds = std::vector<const Platform::ComponentType*>;

    virtual ~ISideItems() = default;
    virtual Kinds Left() const { return {}; }
    virtual Kinds Right() const { return {}; }
};

} // namespace Quillmont::Game
