#pragma once
#include "platform/loop/Routine.h"
#include "ui/framework/animations/UiTransition.h"

/// How the parts of an offer come and go whose picture is seen once all of them are bought.
namespace Quillmont::Game {

/// A part. It turns over when it was bought, and makes way for the picture in the end.
class WithImageItemTransition final : public Ui::UiTransition {
    COMPONENT(WithImageItemTransition)
public:
    Base::Event<> OnEnterRotateState, OnEnterFinalState;
    Base::Event<> OnCompleteRotating, OnCompleteFinalize; ///< told by the clips

    void Rotate(std::string_view stateName);
    void Final(std::string_view stateName);
    void OnCompleteRotate() { OnCompleteRotating.Raise(); }
    void OnCompleteFinal() { OnCompleteFinalize.Raise(); }

private:
    void Play(std::string_view stateName);
};

class WithImageItemTransitionController final : public Platform::Component {
    COMPONENT(WithImageItemTransitionController)
public:
    void Show();
    void Hide();
    void HideOfferPic();
    void Rotate(std::size_t index, Base::Action<> onDone);
    /// All parts make way for the picture.
    void Final(Base::Action<> onDone);

private:
    static Platform::Routine ShowAll(WithImageItemTransitionController& parts);
    static Platform::Routine HideAll(WithImageItemTransitionController& parts);
    void OnPartFinal();
    void OnPictureShown();

    Platform::Ref<Ui::UiTransition> _headTransition, _offerPicTransition;
    std::vector<Platform::Ref<WithImageItemTransition>> _itemTransitions;
    Base::Action<> _onFinalDone;
    std::size_t _itemsFinalCompleteCount = 0;
    std::vector<Base::Subscription> _finals;    ///< of the parts and the picture, until all have answered
    std::vector<Base::Subscription> _rotations; ///< of each part, while it turns over
};

} // namespace Quillmont::Game
