#pragma once
#include "game/services/ads/GameAdsController.h"
#include "platform/animation/Animator.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

/// A marker runs over five slots. The player stops it, watches an advertisement, and gets so many times as much.
class AdvRoulette final : public Platform::Component {
    COMPONENT(AdvRoulette)
public:
    /// No slot may take away what was won.
    static bool HasRates();
    /// The overlay makes way for windows that say why nothing can be shown. `onAsking` hears true when the
    /// advertisement is asked for, and false when it has ended, however that was; until then nothing may happen.
    void Load(Platform::Transform& overlay, int crystallsCount, Base::Action<bool> onAsking, Base::Action<> onWatched);
    void AttachListeners();
    void DetachListeners();
    void LockOnHide(); ///< it stops, and cannot be pressed any more

    // Told by the clip that moves the marker.
    void SetMiniGameRate(const std::string& rateName);
    void SetCurrentSlot(int index);

    float MiniGameRate() const { return _currentMiniGameRate; }
    /// What the marker is worth now: halves go to the even number.
    int Reward() const;
    Platform::Transform* CurrentSlot() const { return _currentSlot.TryGet(); }
    Platform::Transform& ShineBorder() const { return *_shineBorder; }
    Platform::SceneObject& Glow() const { return *_glow; }

private:
    void OnAdClick(Ui::BaseButton&);
    void OnAdDone(const ShowAdResult& result);
    void StepAside(bool isAside);
    void Stop();
    void MoveToSlot(Platform::Transform& mark) const;

    std::vector<Platform::Ref<Platform::Transform>> _slots;
    std::vector<Platform::Ref<Platform::Label>> _slotTexts;
    Platform::Ref<Ui::BaseButton> _adButton;
    Platform::Ref<Platform::Label> _rewardText, _adButtonText;
    Platform::Ref<Platform::Animator> _animator;
    Platform::Ref<Platform::Transform> _shineBorder;
    Platform::Ref<Platform::SceneObject> _glow;

    Platform::Ref<Platform::Transform> _overlay, _currentSlot;
    Base::Action<bool> _onAsking;
    Base::Action<> _onWatched;
    Base::Subscription _noAdsWindow;
    float _currentMiniGameRate = 0;
    int _crystallsCount = 0;
};

} // namespace Quillmont::Game
