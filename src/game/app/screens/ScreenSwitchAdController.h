#pragma once
#include "base/Instance.h"
#include "game/services/ads/AdsPlaces.h"

namespace Quillmont::Game {

/// Shows an ad while the curtains between two screens are closed, where the rules allow one. Whoever switches says why;
/// that counts for the next curtains alone.
class ScreenSwitchAdController final : public Base::Instance<ScreenSwitchAdController>, public Base::Trackable {
public:
    enum class SwitchType : std::int32_t { Transition, Start, Restart, Win, Lose, Banner, NoAd };

    ~ScreenSwitchAdController() { Dispose(); }

    void SetSwitchType(SwitchType switchType) { _currentSwitchType = switchType; }
    /// Calls back when the curtains may open.
    void TryShowAd(Base::Action<> onDone);
    /// An ad that is still shown ends without a word to anybody.
    void Dispose();

private:
    static EAdsPlace GetAdsPlaceBySwitchType(SwitchType type);
    static const char* GetAdsLogPlaceBySwitchType(SwitchType type);
    static bool CanShowAd(EAdsPlace place);
    void OnCompletedShowAd(const ShowAdResult& adResult);
    void FinalizeShow();

    SwitchType _currentSwitchType = SwitchType::Transition;
    bool _showInProgress = false, _isDisposed = false;
    Base::Action<> _currentOnShowDoneHandler;
};

} // namespace Quillmont::Game
