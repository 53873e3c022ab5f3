#pragma once
#include "game/player/library/BankLibraries.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

/// How much less a pack costs than it did: a star with the discount, and the former price.
class PackPrice final : public Platform::Component {
    COMPONENT(PackPrice)
public:
    void Load(const BankLibItem& pack);
    /// None when it never cost more.
    static std::string FormerPrice(const BankLibItem& pack, bool isExact = false);

private:
    Platform::Ref<Platform::SceneObject> _sale;
    Platform::Ref<Platform::Label> _saleLabel;
    Platform::Ref<Platform::Label> _oldPrice; ///< some windows have no room for it
    bool _isExact = false;                    ///< to the cent; most often it is a whole amount
};

} // namespace Quillmont::Game
