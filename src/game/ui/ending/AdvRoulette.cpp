/*
 * Runs a marker over five slots and lets the player win a multiple of a crystal count by watching
 * an advertisement. Load puts everything back to its starting state and sets the animator going;
 * the clip then reports each position through SetCurrentSlot and SetMiniGameRate. A press freezes
 * the animator, so the rate last reported is the one that counts, and the advertisement is asked
 * for. OnAdDone ends the game through Stop when it was watched, and otherwise just takes the
 * button away.
 */
#include "game/ui/ending/AdvRoulette.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/GameUIController.h"
#include "game/ui/windows/CanWatchAd.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(AdvRoulette, Component) {
    type.Field("slots", &AdvRoulette::_slots)
        .Field("slotTexts", &AdvRoulette::_slotTexts)
        .Field("adButton", &AdvRoulette::_adButton)
        .Field("rewardText", &AdvRoulette::_rewardText)
        .Field("adButtonText", &AdvRoulette::_adButtonText)
        .Field("animator", &AdvRoulette::_animator)
        .Field("shineBorder", &AdvRoulette::_shineBorder)
        .Field("glow", &AdvRoulette::_glow);
    // The clip finds these two by name, so the strings have to agree with its events.
    type.Operation("SetMiniGameRate", &AdvRoulette::SetMiniGameRate)
        .Operation("SetCurrentSlot", &AdvRoulette::SetCurrentSlot);
}

bool AdvRoulette::HasRates() {
    const auto& rates = ControlLibrary::Client()->levelWinAdvReward;
    // One rate below 1 is enough to refuse: 3, 2 and 1 pass, 3, 2 and 0.5 do not.
    return std::min({rates.first, rates.second, rates.third}) >= 1;
}

void AdvRoulette::Load(Transform& overlay, int crystallsCount, Base::Action<bool> onAsking, Base::Action<> onWatched) {
    _overlay = overlay;
    _crystallsCount = crystallsCount;
    _onAsking = std::move(onAsking);
    _onWatched = std::move(onWatched);
    const auto& rates = ControlLibrary::Client()->levelWinAdvReward;
    // The rates mirror around the middle: first 5, second 3 and third 2 read x2, x3, x5, x3, x2.
    // There may be no more texts than these five entries.
    const float bySlot[] = {rates.third, rates.second, rates.first, rates.second, rates.third};
    for (std::size_t i = 0; i < _slotTexts.size(); ++i) _slotTexts[i]->SetText("x" + Base::ToText(bySlot[i]));
    for (const auto& slot : _slots) slot->SetLocalScale({1, 1, 1});
    _shineBorder->SetLocalScale({1, 1, 1});
    _glow->SetActive(false);
    _adButtonText->SetText(LocaleLibrary::Text("overlays.levelDoneAd.buttonAd"));
    _adButton->Owner().SetActive(true);
    _adButton->Unlock();
    // Slot 0 carries the third rate in the table above, so mark and rate agree before the clip
    // reports anything. The reward text is computed here too, which is why the crystal count is
    // stored earlier.
    SetCurrentSlot(0);
    SetMiniGameRate("third");
    _animator->SetEnabled(true);
    _animator->SetSpeed(1);
}

void AdvRoulette::AttachListeners() { _adButton->AddClickListener(Bind(this, &AdvRoulette::OnAdClick)); }
void AdvRoulette::DetachListeners() { _adButton->RemoveClickListener(Bind(this, &AdvRoulette::OnAdClick)); }

void AdvRoulette::LockOnHide() {
    _adButton->Lock();
    _animator->SetSpeed(0);
}

int AdvRoulette::Reward() const {
    // Five crystals at a rate of 2.5 make 12.5 and give 12; at 1.5 they make 7.5 and give 8.
    return static_cast<int>(std::nearbyint(_currentMiniGameRate * static_cast<float>(_crystallsCount)));
}

void AdvRoulette::SetMiniGameRate(const std::string& rateName) {
    const auto& rates = ControlLibrary::Client()->levelWinAdvReward;
    // A name that is none of the three leaves both the rate and the text as they were.
    if (rateName == "first") _currentMiniGameRate = rates.first;
    else if (rateName == "second") _currentMiniGameRate = rates.second;
    else if (rateName == "third") _currentMiniGameRate = rates.third;
    else return Core::Debug::LogError("Unkown rate value, check animation events");
    _rewardText->SetText(std::to_string(Reward()));
}

void AdvRoulette::SetCurrentSlot(int index) {
    // An index outside the slots throws here and leaves the current slot unchanged.
    _currentSlot = _slots.at(static_cast<std::size_t>(index));
    MoveToSlot(*_shineBorder);
}

void AdvRoulette::MoveToSlot(Transform& mark) const {
    mark.SetLocalPosition({_currentSlot->LocalPosition().x, mark.LocalPosition().y, 0});
}

/// What says why nothing can be shown lies below the overlay.
void AdvRoulette::StepAside(bool isAside) {
    GameUIController* ui = GameUIController::TryGet();
    if (_overlay && ui) _overlay->SetParent(isAside ? &ui->UILowerLayer() : &ui->UIUpperLayer(), false);
}

void AdvRoulette::OnAdClick(Ui::BaseButton&) {
    // Stopped before the check, and not started again after a refusal, so a second press is for
    // the same slot.
    _animator->SetSpeed(0);
    if (!CanWatchAd(EAdsPlace::WinMiniGame, Bind(this, [this] { StepAside(false); }))) return StepAside(true);
    _adButton->Lock();
    _onAsking(true);
    // The drop holds just what comes on top: 10 crystals at x3 are a reward of 30 and a drop of
    // 20.
    const Drops more(Drops::Items{DropItem::Money(CurrencyLibrary::HARD_ID, Reward() - _crystallsCount)});
    Player::Get().Ads->ShowAd(EAdsPlace::WinMiniGame, more, Bind(this, &AdvRoulette::OnAdDone));
}

void AdvRoulette::OnAdDone(const ShowAdResult& result) {
    if (result.Status == EAdStatus::Started) return;
    _onAsking(false);
    _adButton->Owner().SetActive(false); // however it ended, there is no other film for some minutes
    if (result.Status == EAdStatus::Watched) return Stop();
    if (result.Status != EAdStatus::Failed || result.AdType != EAdType::Rewarded) return;
    StepAside(true); // a window is about to say so
    // The subscription ends itself at the first call, so later alert windows do not move the
    // overlay.
    _noAdsWindow = Player::Get().Ads->OnClosedAlertWindow.Subscribe(Bind(this, [this] {
        _noAdsWindow.Reset();
        StepAside(false);
    }));
}

void AdvRoulette::Stop() {
    // The animator goes off first, so that it cannot move the marks away from the chosen slot
    // again.
    _animator->SetEnabled(false);
    MoveToSlot(*_shineBorder);
    MoveToSlot(_glow->GetTransform());
    // The member is emptied before the call, so an action that calls Load again keeps the new one.
    std::exchange(_onWatched, nullptr)();
}

} // namespace Quillmont::Game
