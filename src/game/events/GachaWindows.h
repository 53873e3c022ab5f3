#pragma once
#include "game/shell/windows/EventWindows.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/TimedWindow.h"

/// The small windows around the lucky dip.
namespace Quillmont::Game {

/// Sells the tokens that a draw lacks, for crystals. Whoever asked hears at once whether they were
/// bought: the event may end before the window has closed, and takes what is left of them.
class GachaBuyCurrencyWindow final : public Ui::TimedWindow, public LoaderOf<OpenGachaBuyCurrencyWindow> {
    COMPONENT(GachaBuyCurrencyWindow)
public:
    void Load(int countBuy, Base::Action<bool> onEnd) override;

protected:
    void AttachListeners() override;

private:
    void OnBuyClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _description, _buyLabel, _buyPriceLabel, _buyCount;
    Platform::Ref<Ui::BaseButton> _buyButton;

    int _countBuy = 0, _buyPrice = 0;
    Base::Action<bool> _onEnd; ///< none once it was called
};

/// How likely rare prizes are: texts, which the bake compares with the library.
class GachaProbabilitiesWindow final : public Ui::Window, public LoaderOf<OpenGachaProbabilitiestWindow> {
    COMPONENT(GachaProbabilitiesWindow)
public:
    void Load() override;

private:
    Platform::Ref<Platform::Label> _avatarLabel, _nonAvatarLabel, _avatarChance, _nonAvatarChance, _description;
};

/// Reminds of it when little time is left.
class GachaTimeEndWindow final : public Ui::TimedWindow, public LoaderOf<OpenGachaTimeEndWindow> {
    COMPONENT(GachaTimeEndWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void AttachListeners() override;
    void ShowSecondsLeft(std::int64_t seconds) override;

private:
    void OnPlayClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _timer, _description;
    Platform::Ref<Ui::SimpleTextButton> _playBtn;
    Platform::Ref<Ui::BaseButton> _infoBtn;
    Platform::Ref<Platform::Image> _charImage;
    Base::Action<> _callback; ///< none once the window that the player went to has it
};

} // namespace Quillmont::Game
