#pragma once
#include "game/shell/windows/RatingWindows.h"
#include "game/ui/ending/LevelEndCharacter.h"
#include "game/ui/rating/RateUsWindows.h"
#include "platform/ui/TextInput.h"

/// More windows around ratings. No window type of the library leads to them; whoever wants one opens it by its entry.
namespace Quillmont::Game {

/// "starsAndDrops" with somebody who wears the present already.
class RateUsWindow3 final : public RateUsWindow6 {
    COMPONENT(RateUsWindow3)
public:
    void Load(Base::Action<> onDone) override;
    void OnCloseTriggered() override;

protected:
    void BeginShow() override;
    void OnRated() override;
    void ClearOnDestroy(bool restart) override;

private:
    void ShowCharacter();
    void MoveStars();
    void Play(std::size_t star, const char* state);
    void SetParticlesShown(bool areShown);

    Platform::Ref<Platform::SceneObject> _backRaysParticle, _starParticle;
    Platform::Ref<LevelEndCharacter> _character;
};

/// The present for a rating, which flies to the counters however the window is closed.
class RateUsRewardWindow final : public BaseRateUsWindow {
    COMPONENT(RateUsRewardWindow)
public:
    void Load(Base::Action<> onDone) override;
    void OnCloseTriggered() override;

protected:
    void AttachListeners() override;

private:
    void OnPickUpClick(Ui::BaseButton&) { PickUp(); }
    void PickUp();

    Platform::Ref<Platform::Label> _description, _currencyLabel;
    Platform::Ref<Platform::SceneObject> _hardGroup;
    Platform::Ref<Ui::SimpleTextButton> _pickUpBtn;
    Platform::Ref<Platform::Image> _giftBoxImage;
    bool _isPickedUp = false;
};

class RateUsWindowTHX final : public Ui::Window, public LoaderOf<OpenRateUsWindowTHX> {
    COMPONENT(RateUsWindowTHX)
public:
    void Load(Base::Action<> onDone) override;

protected:
    void AttachListeners() override;

private:
    Platform::Ref<Platform::Label> _description;
    Platform::Ref<Ui::SimpleTextButton> _closeBtn;
};

/// Room for a few words. Nobody reads them yet.
class RateUsWindowInGameReview final : public Ui::Window, public LoaderOf<OpenRateUsWindowInGameReview> {
    COMPONENT(RateUsWindowInGameReview)
public:
    void Load(Base::Action<> onDone) override;

protected:
    void AttachListeners() override;

private:
    void OnSendClick(Ui::BaseButton&) { Close(); }

    Platform::Ref<Platform::Label> _description, _inputPlaceHolderText;
    Platform::Ref<Platform::TextInput> _inputField;
    Platform::Ref<Ui::SimpleTextButton> _sendBtn;
};

} // namespace Quillmont::Game
