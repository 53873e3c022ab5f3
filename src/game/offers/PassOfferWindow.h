#pragma once
#include "game/shell/windows/OfferWindows.h"
#include "game/ui/offers/OfferWindow.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

/// Sells something for battle passes. It closes when one of them ends: so does the offer.
class PassOfferWindow : public OfferWindow {
    COMPONENT(PassOfferWindow)
protected:
    PassOfferWindow() = default;

    void ShowDiscount() const;

    // Out of the offer's bundle. Null for what it has not got.

    std::shared_ptr<const Platform::Sprite> Picture(std::string_view name) const;
    /// It stands there until the window has gone.
    Platform::SceneObject* PutUp(std::string_view templateName, Platform::Transform& place);

    void OnSold(const Drops& goods) override;
    void ClearOnDestroy(bool restart) override;

private:
    Platform::Ref<Platform::SceneObject> _sale; ///< how much less it costs
    Platform::Ref<Platform::Label> _saleLabel;
    std::vector<Platform::Ref<Platform::SceneObject>> _putUp;
};

} // namespace Quillmont::Game
