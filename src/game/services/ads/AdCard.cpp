#include "game/services/ads/AdCard.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/EventSystem.h"
#include <cmath>

namespace Quillmont::Game {

DECLARE_COMPONENT(AdCard, Component) {
    type.Field("card", &AdCard::_card)
        .Field("banner", &AdCard::_banner)
        .Field("reward", &AdCard::_reward)
        .Field("count", &AdCard::_count)
        .Field("closeButton", &AdCard::_closeButton);
}

void AdCard::OnAwake() {
    WantFrames(true);
    StandInNetwork::Plan().card = this;
    _closeButton->AddClickListener(Bind(this, &AdCard::OnClose));
}

void AdCard::OnDestroyed() {
    // Another card may have signed up since; its entry must stay.
    if (StandInNetwork::Plan().card == this) StandInNetwork::Plan().card = nullptr;
    Close(false);
}

void AdCard::Show(EAdType type, std::function<void(bool)> onClosed) {
    // A show still running is answered as not watched before its callback is overwritten.
    Close(false);
    _type = type;
    _onClosed = std::move(onClosed);
    _left = type == EAdType::Rewarded ? REWARDED_SECONDS : OTHER_SECONDS;
    _reward->SetActive(type == EAdType::Rewarded);
    _card->SetActive(true);
}

void AdCard::SetBannerVisible(bool isVisible) { _banner->SetActive(isVisible); }

void AdCard::OnFrame() {
    if (!_onClosed) return;
    _left = std::max(0.0f, _left - Platform::Time::UnscaledStep());
    // Rounded up, so 0.2 seconds left still read 1 and the text goes blank only at the very end.
    const int seconds = static_cast<int>(std::ceil(_left));
    _count->SetText(seconds > 0 ? Base::ToText(seconds) : "");
    // Only a reward can be given up; what merely stands between two screens lasts as long as it lasts.
    _closeButton->Owner().SetActive(_type == EAdType::Rewarded || seconds == 0);
    if (seconds == 0 && !Platform::EventSystem::IsOn()) Close(true); // between two screens nobody can touch the cross
}

void AdCard::OnClose(Ui::BaseButton&) { Close(_left <= 0); }

void AdCard::Close(bool isWatched) {
    if (_card) _card->SetActive(false);
    // Emptied before the call, so a callback may start the next show without having it wiped, and
    // a second Close reports nothing.
    if (const auto onClosed = std::exchange(_onClosed, nullptr)) onClosed(isWatched);
}

} // namespace Quillmont::Game
