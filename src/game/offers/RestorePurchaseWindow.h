#pragma once
#include "game/shell/windows/ShopWindows.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/Window.h"

namespace Quillmont::Game {

/// Hands over what did not come by playing: a purchase that was found again, or a present from the makers. Whoever
/// opened it gives the reward when it has closed.
class RestorePurchaseWindow final : public Ui::Window, public LoaderOf<RestorePurchaseWindowEntry> {
    COMPONENT(RestorePurchaseWindow)
public:
    void Load(std::string title, std::string text, Base::Action<> callback) override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Ui::SimpleTextButton> _pickupBtn;
    Platform::Ref<Platform::Label> _description;
};

} // namespace Quillmont::Game
