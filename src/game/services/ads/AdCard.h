#pragma once
#include "game/services/ads/networks/StandInNetwork.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

/// What players see where an advertisement would be: a countdown, and a cross to leave with. Who leaves a rewarded one
/// before its end gets nothing.
class AdCard final : public Platform::Component, public IAdCard {
    COMPONENT(AdCard)
public:
    static constexpr float REWARDED_SECONDS = 5, OTHER_SECONDS = 2;

    void Show(EAdType type, std::function<void(bool isWatched)> onClosed) override;
    void SetBannerVisible(bool isVisible) override;

protected:
    void OnAwake() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void OnClose(Ui::BaseButton&);
    void Close(bool isWatched);

    Platform::Ref<Platform::SceneObject> _card, _banner, _reward;
    Platform::Ref<Platform::Label> _count;
    Platform::Ref<Ui::BaseButton> _closeButton;
    std::function<void(bool)> _onClosed;
    float _left = 0; ///< seconds
    EAdType _type = EAdType::None;
};

} // namespace Quillmont::Game
