/*
 * Decides which counters come over a reward and adds their moves to a sequence that the caller
 * owns. Load comes first: it looks through the drops, and a bar with nothing to receive stays
 * switched off and adds nothing later. Then the show sequence slides the needed bars in, each
 * flying item bumps the icon it is bound for, and the hide sequence takes the bars out. While
 * loaded, the top bar also follows the player's fake lives and money, so its numbers change with
 * them. Clear ends that and hides both.
 */
#include "game/ui/rewards/RewardBars.h"
#include "game/player/Player.h"
#include "game/player/economy/DropKinds.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LevelName.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/TimeText.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/hud/MenuPanel.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

// --- How they come and go

DECLARE_COMPONENT(RewardBar, Component) { type.Field("outside", &RewardBar::_outside); }

// Puts the bar back to its start for the next run: icons at full size, the bump list empty, and
// the bar waiting at _outside, from where SetShowSequence moves it.
void RewardBar::SetShown(bool canShow) {
    _canShow = canShow;
    for (const auto& icon : std::exchange(_bumped, {})) // whoever leaves in time is still bouncing
        if (icon) icon->SetLocalScale({1, 1, 1});
    Owner().SetActive(canShow);
    Owner().GetRect().SetAnchoredPosition({0, _outside});
}

void RewardBar::SetShowSequence(Sequence& sequence) {
    if (!_canShow) return;
    constexpr DebugInfo INFO = "RewardBar::SetShowSequence";
    constexpr float BEYOND = 34.5f, BACK = 15.8f;
    // The bar overshoots its place, springs back a little and rests at 0. With _outside at 250,
    // side is -1, so y goes 250, -34.5, 15.8, 0 within half a second. A bar with a negative
    // _outside does the same mirrored.
    const float side = _outside > 0 ? -1.0f : 1.0f;
    UiRect& bar = Owner().GetRect();
    sequence.Insert(0, DOAnchorPosYDbg(bar, INFO, side * BEYOND, 0.2f));
    sequence.Insert(0.2f, DOAnchorPosYDbg(bar, INFO, -side * BACK, 0.15f));
    sequence.Insert(0.35f, DOAnchorPosYDbg(bar, INFO, 0, 0.15f));
}

void RewardBar::SetHideSequence(float delay, Sequence& sequence) {
    if (_canShow)
        sequence.Insert(delay, DOAnchorPosYDbg(Owner().GetRect(), "RewardBar::SetHideSequence", _outside, 0.1f));
}

void RewardBar::Bump(Ref<UiRect> icon, float startDelay, Sequence& sequence) {
    // An icon already in the list is left out, so two items bound for the same counter give one
    // bounce, at the time of the first call. Otherwise two runs of scale tweens would fight over
    // one icon.
    if (!_canShow || !icon || std::ranges::find(_bumped, icon) != _bumped.end()) return;
    _bumped.push_back(icon);
    constexpr float STEP = 0.15f;
    float time = startDelay;
    // Five steps of 0.15 s make 0.75 s, and the last one brings the icon back to exactly 1.
    for (const float scale : {1.1f, 0.9f, 1.05f, 0.95f, 1.0f}) {
        sequence.Insert(time, DOScaleDbg(*icon, "RewardBar::Bump", scale, STEP));
        time += STEP;
    }
}

// --- Lives and money

DECLARE_COMPONENT(TopRewarOverlayPanel, RewardBar) {
    type.Field("livesCounter", &TopRewarOverlayPanel::_livesCounter)
        .Field("livesTimer", &TopRewarOverlayPanel::_livesTimer)
        .Field("inifinity", &TopRewarOverlayPanel::_inifinity)
        .Field("hardCounter", &TopRewarOverlayPanel::_hardCounter)
        .Field("softCounter", &TopRewarOverlayPanel::_softCounter)
        .Field("livesIcon", &TopRewarOverlayPanel::_livesIcon)
        .Field("hardIcon", &TopRewarOverlayPanel::_hardIcon)
        .Field("softIcon", &TopRewarOverlayPanel::_softIcon);
}

void TopRewarOverlayPanel::Load(const Drops* drops) {
    _listening.clear();
    // Other currencies have no counter here, so on their own they do not bring the bar in.
    const auto isShownHere = [](const DropItem& money) {
        return money.value > 0 && (money.id == CurrencyLibrary::SOFT_ID || money.id == CurrencyLibrary::HARD_ID);
    };
    const bool canShow = drops && (drops->infiniteLives.value > 0 || drops->lives.value > 0 ||
                                   std::ranges::any_of(drops->money, isShownHere));
    SetShown(canShow);
    if (!canShow) return;
    Player& player = Player::Get();
    // The list was emptied at the top, also for a load that shows nothing, so a hidden bar does
    // not go on following the player and a second load does not listen twice.
    _listening.push_back(player.Lives->OnFakeChanged.Subscribe(Bind(this, &TopRewarOverlayPanel::ShowLives)));
    _listening.push_back(player.Lives->OnTick.Subscribe(Bind(this, &TopRewarOverlayPanel::ShowTimer)));
    _listening.push_back(player.Money->OnFakeChanged.Subscribe(Bind(this, &TopRewarOverlayPanel::ShowMoney)));
    ShowLives();
    ShowTimer();
    // The first values are set at once; later changes roll there in ShowMoney.
    _softCounter->Set(player.Money->GetFakeSoftCount());
    _hardCounter->Set(player.Money->GetFakeHardCount());
}

void TopRewarOverlayPanel::ShowLives() {
    const LiveController& lives = *Player::Get().Lives;
    _inifinity->SetActive(lives.IsInfinite());
    _livesCounter->Owner().SetActive(!lives.IsInfinite());
    _livesCounter->SetText(std::to_string(lives.Count()));
}

void TopRewarOverlayPanel::ShowTimer() {
    const LiveController& lives = *Player::Get().Lives;
    // Time left of infinite lives, or else until the next life; zero or less shows the text for
    // full lives.
    const int left = lives.IsInfinite() ? lives.InfiniteLivesTimeLeft() : lives.GetTimeToAutoIncrement(false);
    _livesTimer->SetText(left > 0 ? SecondsToTimeString(left) : LocaleLibrary::Text("panels.lives.full"));
}

void TopRewarOverlayPanel::ShowMoney() {
    _softCounter->RollTo(Player::Get().Money->GetFakeSoftCount());
    _hardCounter->RollTo(Player::Get().Money->GetFakeHardCount());
}

void TopRewarOverlayPanel::SetDropFlySequence(const DropItem& item, float startDelay, Sequence& sequence) {
    const EDropPlace place = DropKind::PlaceOf(item);
    if (place == EDropPlace::Lives) Bump(_livesIcon, startDelay, sequence);
    if (place != EDropPlace::Money) return;
    if (item.id == CurrencyLibrary::HARD_ID) Bump(_hardIcon, startDelay, sequence);
    if (item.id == CurrencyLibrary::SOFT_ID) Bump(_softIcon, startDelay, sequence);
}

void TopRewarOverlayPanel::Clear() {
    _listening.clear();
    SetShown(false);
}

// --- Play

DECLARE_COMPONENT(BottomRewarOverlayPanel, RewardBar) {
    type.Field("levelNumber", &BottomRewarOverlayPanel::_levelNumber).Field("level", &BottomRewarOverlayPanel::_level);
}

void BottomRewarOverlayPanel::Load(const Drops* drops) {
    bool canShow = false;
    if (drops)
        ForEachDrop(*drops, [&](const DropKind& kind, const DropItem&) {
            // One matching drop is enough, and later ones cannot switch it off again. House drops
            // alone leave this bar hidden.
            canShow |= kind.place == EDropPlace::Play || kind.place == EDropPlace::Wardrobe;
        });
    SetShown(canShow);
    if (!canShow) return;
    _levelNumber->SetText(LevelName(Player::Get().Levels->CurrentLevelOrder()));
    const auto screen = IHudGame::Get().CurrentMainScreen();
    for (auto* element : Owner().FindAllInChildren<MenuPanelElement>())
        element->SetStatus(element->SceneType() == screen);
}

void BottomRewarOverlayPanel::SetDropFlySequence(const DropItem& item, float startDelay, Sequence& sequence) {
    const EDropPlace place = DropKind::PlaceOf(item);
    if (place == EDropPlace::Play) Bump(_level, startDelay, sequence);
    // The wardrobe button has no field of its own; it is found among the menu elements by its
    // screen type.
    if (place == EDropPlace::Wardrobe)
        for (auto* element : Owner().FindAllInChildren<MenuPanelElement>())
            if (element->SceneType() == MainScreenType::Wardrobe)
                Bump(element->Owner().GetRect(), startDelay, sequence);
}

// --- Both

DECLARE_COMPONENT(RewardOverlayPanel, Component) {
    type.Field("topPanel", &RewardOverlayPanel::_topPanel).Field("bottomPanel", &RewardOverlayPanel::_bottomPanel);
}

void RewardOverlayPanel::Load(const Drops* drops) {
    _bottomPanel->Load(drops);
    _topPanel->Load(drops);
}

void RewardOverlayPanel::SetShowSequence(Sequence& sequence) {
    _bottomPanel->SetShowSequence(sequence);
    _topPanel->SetShowSequence(sequence);
}

// Both bars get the item, and each bumps only for places it has an icon for, so the caller need
// not choose.
void RewardOverlayPanel::SetDropFlySequence(const DropItem& item, float startDelay, Sequence& sequence) {
    _bottomPanel->SetDropFlySequence(item, startDelay, sequence);
    _topPanel->SetDropFlySequence(item, startDelay, sequence);
}

void RewardOverlayPanel::SetHideSequence(float delay, Sequence& sequence) {
    _bottomPanel->SetHideSequence(delay, sequence);
    _topPanel->SetHideSequence(delay, sequence);
}

void RewardOverlayPanel::Clear() {
    _bottomPanel->Clear();
    _topPanel->Clear();
}

} // namespace Quillmont::Game
