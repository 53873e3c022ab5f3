/*
 * Adds the crystals of a won level to the money box and shows them falling in. Load() books and
 * saves the amount before anything moves, so cutting the animation short loses nothing. The clip
 * calls OnHideChestDone() at its end, which closes the overlay. In MoneyBoxLevelOverlay a hide
 * that comes earlier only speeds the clip up, and the clip's end then completes it.
 */
#include "game/ui/ending/MoneyBoxOverlays.h"
#include "game/player/Player.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/offers/IHomeOffers.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(DoggyBankLevelOverlay, Ui::Overlay) {
    type.Field("chest", &DoggyBankLevelOverlay::_chest).Field("animator", &DoggyBankLevelOverlay::_animator);
    type.Operation("OnHideChestDone", &DoggyBankLevelOverlay::OnHideChestDone)
        .Operation("PlaySound", &DoggyBankLevelOverlay::PlaySound);
}

void DoggyBankLevelOverlay::Load(Base::Action<> onDone) {
    CallWhenGone(std::move(onDone));
    _chest->SetActive(false);
    IMoneyBox* box = IHomeOffers::Get().MoneyBox();
    const int before = box ? box->CollectedCoinCount() : 0, most = box ? box->MaxCurrency() : 0;
    if (box) box->SetPrevCollectedCoinCount(before);
    // Only what still fits is added: with 95 in the box, a limit of 100 and 10 for the level, 5 go
    // in. The inner max keeps the upper bound from falling below the lower one, which std::clamp
    // needs.
    _added = std::clamp(ControlLibrary::Client()->moneyBoxCrystallsForLevel, 0, std::max(0, most - before));
    _collected = before + _added;
    if (!box) return;
    box->AddCollectedCoinCount(_added);
    Player::Get().ForcedSave();
}

void DoggyBankLevelOverlay::PlaySound(const std::string& name) { Ui::IUiGame::Get().PlaySound(*this, name, 1); }

void DoggyBankLevelOverlay::AnimateShowChildren() {
    _chest->SetActive(true);
    _animator->Play(StateToPlay(), 0);
    OnAnimateShowDone();
}

DECLARE_COMPONENT(MoneyBoxLevelOverlay, DoggyBankLevelOverlay) {
    type.Field("currentCoinsCountLabel", &MoneyBoxLevelOverlay::_currentCoinsCountLabel)
        .Field("addCount", &MoneyBoxLevelOverlay::_addCount)
        .Field("takeLabel", &MoneyBoxLevelOverlay::_takeLabel);
}

void MoneyBoxLevelOverlay::Load(Base::Action<> onDone) {
    DoggyBankLevelOverlay::Load(std::move(onDone));
    const IMoneyBox* box = IHomeOffers::Get().MoneyBox();
    const bool isFull = box && Collected() >= box->MaxCurrency(), canOpen = box && Collected() >= box->MinCurrency();
    // Full without having gained anything means that it was full before, which picks another clip.
    _wasFull = isFull && Added() == 0;
    _hasEnded = false;
    // The speed is also the mark of being hurried, so one left over from last time would end the
    // next hide at once.
    ChestAnimator().SetSpeed(1);
    _currentCoinsCountLabel->SetText(isFull ? LocaleLibrary::Text("panels.moneyBox.fullLabel")
                                            : std::to_string(Collected()));
    _addCount->SetText(Base::Format("+ {0}", Added()));
    _takeLabel->SetText(canOpen ? LocaleLibrary::Text("overlays.moneyBoxLevel.take") : std::string());
}

void MoneyBoxLevelOverlay::AnimateHideChildren() {
    if (_hasEnded || IsHurried()) OnAnimateHideDone();
    else ChestAnimator().SetSpeed(HURRY);
}

void MoneyBoxLevelOverlay::OnHideChestDone() {
    // Set before Hide(), so that AnimateHideChildren() finds the clip over and finishes instead of
    // speeding it up.
    _hasEnded = true;
    if (IsHurried()) OnAnimateHideDone();
    else Hide();
}

} // namespace Quillmont::Game
