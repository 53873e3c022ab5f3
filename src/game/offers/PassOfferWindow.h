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

    /// Out of the offer's bundle; it stands there until the window has gone. Null when there is none.
    Platform::SceneObject* PutUp(std::string_view templateName, Platform::Transform& place);

    void OnSold(const Drops& goods) override;
    void ClearOnDestroy(bool restart) override;

private:
    std::vector<Platform::Ref<Platform::SceneObject>> _putUp;
};

} // namespace Quillmont::Game
