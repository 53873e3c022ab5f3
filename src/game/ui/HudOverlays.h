#pragma once
#include "game/ui/rewards/RewardOverlay.h"
#include "game/shell/IWindowGame.h"

namespace Quillmont::Game {

/// The overlays, each made from the template of its name when it is first shown. Those of events name the bundle they
/// lie in: `static constexpr auto SOURCE = EWindowSource::Gacha`.
class HudOverlays final : public Base::Trackable {
public:
    /// `onEnded` hears after each overlay that has gone, and after whoever waited for it.
    HudOverlays(Platform::Transform& layer, Base::Action<> onEnded) : _layer(layer), _onEnded(std::move(onEnded)) {}
    ~HudOverlays();

    template<class O>
    O& Provide() {
        for (const auto& made : _made)
            if (auto* overlay = dynamic_cast<O*>(made.TryGet())) return *overlay;
        EWindowSource source = EWindowSource::MainUi;
        if constexpr (requires { O::SOURCE; }) source = O::SOURCE;
        return dynamic_cast<O&>(Make(O::StaticType().Name(), source));
    }
    Ui::Overlay* Topmost() const; ///< null when none is shown
    bool IsAnyShown() const { return Topmost(); }

private:
    Ui::Overlay& Make(const std::string& name, EWindowSource source);

    Platform::Ref<Platform::Transform> _layer;
    Base::Action<> _onEnded;
    std::vector<Platform::Ref<Ui::Overlay>> _made;
};

} // namespace Quillmont::Game
