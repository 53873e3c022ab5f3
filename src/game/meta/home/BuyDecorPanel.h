#pragma once
#include "game/player/library/HomeLibraries.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/PriceButtons.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game {

/// Asks whether a look of something is to be bought: its picture, its name and what it costs. Whoever asks pays, and
/// hides the panel.
class BuyDecorPanel final : public Ui::OverlayPanel {
    COMPONENT(BuyDecorPanel)
public:
    /// One of them, once after each `Load`.
    Base::Event<std::string> OnDecorAccept; ///< with the look's `systemId`
    Base::Event<> OnDecline;

    void Load(const DecorSkinLibItem& skin);

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void Close() override;

private:
    void Accept();

    const DecorSkinLibItem* _skin = nullptr; ///< none any more once it was answered
    Platform::Ref<Ui::SimpleTextButton> _acceptBtn;
    Platform::Ref<Ui::BaseButton> _declineBtn;
    Platform::Ref<Platform::Image> _decorImage;
    Platform::Ref<Platform::Label> _name;
    Platform::Ref<Ui::PriceGroup> _price;
};

} // namespace Quillmont::Game
