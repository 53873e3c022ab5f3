/*
 * Shows what a level paid, lets the sum of soft money grow and sends it to the counters. Load
 * picks the first step from what can be offered, Show starts the animations, and each tap reaches
 * OnHideTriggered, which moves from the roulette to the winning streak and then to leaving. Real
 * money is booked when it is earned, and the owed amount of each entry in _money is what its
 * counter still lacks; Land settles that once, whether a flight ends, is skipped or never starts.
 * _canHide blocks taps while an animation must finish.
 */
#include "game/ui/ending/LevelWinOverlay.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/LevelExtras.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;
using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(LevelWinOverlay, Overlay) {
    type.Field("title", &LevelWinOverlay::_title)
        .Field("tapDescription", &LevelWinOverlay::_tapDescription)
        .Field("softPanel", &LevelWinOverlay::_softPanel)
        .Field("hardPanel", &LevelWinOverlay::_hardPanel)
        .Field("hubPanel", &LevelWinOverlay::_hubPanel)
        .Field("dropTemplate", &LevelWinOverlay::_dropTemplate)
        .Field("drops", &LevelWinOverlay::_drops)
        .Field("everything", &LevelWinOverlay::_everything)
        .Field("lower", &LevelWinOverlay::_lower)
        .Field("light", &LevelWinOverlay::_light)
        .Field("gachaPlace", &LevelWinOverlay::_gachaPlace)
        .Field("fireworks", &LevelWinOverlay::_fireworks)
        .Field("advRoulette", &LevelWinOverlay::_advRoulette)
        .Field("winStreakPanel", &LevelWinOverlay::_winStreakPanel)
        .Field("flyAnimationHelper", &LevelWinOverlay::_flyAnimationHelper);
}

// --- What it shows

void LevelWinOverlay::OnAwake() {
    constexpr float DARK = 0.52f;
    Overlay::OnAwake();
    Hider().ChangeTargetColor(WindowsHider::Shade(DARK));
    static_cast<LevelWinTransition&>(*Transition()).OnStartHide.Add(Bind(this, &LevelWinOverlay::PrepareHide));
    // Both are moved during a showing, so the places they have in the scene are kept here and each
    // Load starts from them again.
    _roulettePlace = _advRoulette->Owner().GetRect().AnchoredPosition();
    _tapPlace = _tapDescription->Owner().GetRect().AnchoredPosition();
}

void LevelWinOverlay::Load(Win win, Action<> onDone) {
    CallWhenGone(std::move(onDone));
    _win = std::move(win);
    _win.canShowAds &= AdvRoulette::HasRates();
    _canShowWinStreak = _win.counts && Player::Get().WinStreak->IsAvailable();
    // With both offers the roulette comes first and OnHideTriggered goes on to the streak. With
    // neither the step is Rest, where the money flies without waiting for a tap.
    _step = _win.canShowAds ? EStep::Roulette : _canShowWinStreak ? EStep::WinStreak : EStep::Rest;
    _canHide = true;
    _title->SetText(LocaleLibrary::Text("overlays.levelWin.title"));
    _tapDescription->SetText(LocaleLibrary::Text("overlays.tap.tapContinue"));
    Arrange(_step != EStep::Rest);
    CreateDrops();
    UiRect& roulette = _advRoulette->Owner().GetRect();
    roulette.SetAnchoredPosition(_roulettePlace);
    roulette.Owner().SetActive(_win.canShowAds);
    if (_win.canShowAds)
        _advRoulette->Load(GetTransform(), _win.gains.soft,
                           Bind(this, [this](bool isAsking) { SetCanHide(!isAsking); }),
                           Bind(this, &LevelWinOverlay::OnMiniGameAdsShowedSuccess));
}

/// With nothing below them, the things that were won are larger and leave more room to whoever cheers.
void LevelWinOverlay::Arrange(bool hasOffers) {
    constexpr float LOWER = 200, LARGER = 1.4f, ROOM = 980; // as wide as all that was won may be
    // Without offers the lower part goes 200 down and the tap hint 200 up from its remembered
    // place. Both are set, not added to, so repeated loads do not drift.
    const Vec2 shift{0, hasOffers ? 0 : -LOWER};
    const float size = hasOffers ? 1 : LARGER;
    _drops->Parent()->SetLocalScale({size, size, 1});
    UiRect& room = _drops->Parent()->Owner().GetRect();
    // The width is divided by the scale to keep the visible width the same: at 1.4 it is 700,
    // which is drawn 980 wide.
    room.SetSizeDelta({ROOM / size, room.SizeDelta().y});
    _lower->SetAnchoredPosition(shift);
    _tapDescription->Owner().GetRect().SetAnchoredPosition(_tapPlace - shift);
}

void LevelWinOverlay::CreateDrops() {
    const LevelWinGains& gains = _win.gains;
    _money.clear();
    // Soft money has to be added first, because AddSoft, ShowDoubled and the roulette's reward
    // reach it through _money.front().
    AddMoney(CurrencyLibrary::SOFT_ID, gains.soft, _softPanel.TryGet());
    AddMoney(CurrencyLibrary::HARD_ID, gains.hard, _hardPanel.TryGet());
    for (const UIDrop::Data& data : LevelExtras::Won()) AddDrop(data);
    AddMoney(CurrencyLibrary::BP_TOKEN_ID, gains.tokens, nullptr);
    AddMoney(CurrencyLibrary::HUB_ID, gains.hub, _hubPanel.TryGet());
    // Gacha money is added to a copy for display only. It gets no entry in _money, so it neither
    // flies nor is owed to a counter.
    Drops others = gains.others;
    if (gains.gacha > 0) others.money.push_back(DropItem::Money(CurrencyLibrary::GACHA, gains.gacha));
    for (const UIDrop::Data& data : UIDrop::DatasOf(others)) AddDrop(data);
}

UIDrop& LevelWinOverlay::AddDrop(const UIDrop::Data& data) {
    auto& drop = _dropTemplate->Instantiate<UIDrop>(_drops.TryGet());
    drop.SetData(data);
    _dropItems.emplace_back(drop);
    return drop;
}

/// Soft money is what levels are played for: it is named even when there is none.
void LevelWinOverlay::AddMoney(int currencyId, int amount, CurrencyPanel* panel) {
    // As soft money is let through even at zero, _money is not empty after CreateDrops; front()
    // and the countdown in FlyAll rely on that.
    if (amount <= 0 && currencyId != CurrencyLibrary::SOFT_ID) return;
    UIDrop::Data data{{.dropItem = DropItem::Money(currencyId, amount), .label = std::to_string(amount)}, nullptr};
    // A win that does not count owes nothing, so its drops are seen but Land leaves the counters
    // as they are.
    _money.push_back({.currencyId = currencyId,
                      .owed = _win.counts ? amount : 0,
                      .drop = AddDrop(data),
                      .panel = panel,
                      .flight = {}});
}

// --- Coming

void LevelWinOverlay::Show() {
    constexpr float STREAK_DELAY = 0.25f;
    _everything->alpha = 1;
    _winStreakPanel->LoadFromLevelWin();
    Overlay::Show();
    AnimateStart();
    SetHint(true);
    for (std::size_t i = 0; i < _money.size(); ++i) {
        // The step is looked at when the panel has come, not when Show runs. If a tap has begun
        // the leaving by then, no flight starts and PerformHidden settles the amount; in the other
        // steps the money waits for FlyAll.
        const Action<> onShown = Bind(this, [this, i] {
            if (_step == EStep::Rest) Fly(i, nullptr);
        });
        if (!_money[i].panel) onShown();
        else _money[i].panel->Show(onShown);
    }
    // This comes after SetHint(true), because it locks taps and hides the hint; the other way
    // round the hint would invite a tap that does nothing.
    if (_step == EStep::WinStreak) ShowWinStreak(STREAK_DELAY);
}

void LevelWinOverlay::AnimateStart() {
    constexpr DebugInfo INFO = "LevelWinOverlay::AnimateStart";
    constexpr float LIGHT_TIME = 0.75f, FIRST = 1.45f, BETWEEN = 0.42f, BURNS = 0.8f, GACHA_DELAY = 1;
    _light->alpha = 0;
    _start.Kill();
    _start = Sequence::Create();
    _start.Insert(0, DOFadeDbg(*_light, INFO, 1, LIGHT_TIME));
    // The fireworks overlap: the first burns from 1.45 to 2.25, the second from 1.87 to 2.67, and
    // so on every 0.42.
    float time = FIRST;
    for (const auto& firework : _fireworks) {
        firework->SetActive(false);
        _start.InsertCallback(time, [firework] { firework->SetActive(true); });
        _start.InsertCallback(time + BURNS, [firework] { firework->SetActive(false); });
        time += BETWEEN;
    }
    if (_win.counts && _win.gains.gacha > 0)
        ILevelEvents::Get().ShowGachaProgress(*_gachaPlace, _win.gains.gacha, _start, GACHA_DELAY);
}

void LevelWinOverlay::SetCanHide(bool canHide) {
    _canHide = canHide;
    SetHint(canHide);
}

/// It breathes while a tap does something.
void LevelWinOverlay::SetHint(bool isShown) {
    constexpr DebugInfo INFO = "LevelWinOverlay::SetHint";
    constexpr float BREATH_TIME = 0.6f, LOW = 0.7f;
    _hint.Kill();
    // The alpha is set outright, since the killed breathing may have stopped anywhere between 0.7
    // and 1.
    _tapDescription->SetColor(_tapDescription->GetColor().WithAlpha(isShown ? 1.0f : 0.0f));
    if (!isShown) return;
    _hint = Sequence::Create();
    _hint.Append(DOFadeDbg(*_tapDescription, INFO, LOW, BREATH_TIME));
    // These loops do not end by themselves; the hint runs until SetHint, PrepareHide or
    // ClearAnimation kills it.
    _hint.SetLoops(-1, ELoopKind::BackAndForth);
}

// --- To the counters

void LevelWinOverlay::Fly(std::size_t index, Action<> onDone) {
    constexpr float FLY_TIME = 0.9f, FLY_DELAY = 0.1f;
    Money& money = _money[index];
    // With nothing to fly, or nowhere to fly from or to, the entry is settled on the spot and
    // onDone is still called, because FlyAll counts on one call for each entry.
    if (money.owed == 0 || !money.panel || !money.drop) {
        Land(index);
        return onDone();
    }
    auto& target = static_cast<UiRect&>(money.panel->HUDReceiver());
    const FlyAnimationHelper::Flight flight{.container = GetTransform(),
                                            .start = money.drop->ImageRect(),
                                            .end = target,
                                            .time = FLY_TIME,
                                            .delay = FLY_DELAY,
                                            .scaleTarget = target,
                                            .onDone = std::move(onDone)};
    // Hub currency can be the last case because CreateDrops gives a panel only to soft, hard and
    // hub money; another currency with a panel needs a branch of its own.
    money.flight = money.currencyId == CurrencyLibrary::SOFT_ID ? _flyAnimationHelper->AnimateFlyingMoney(flight)
                   : money.currencyId == CurrencyLibrary::HARD_ID
                       ? _flyAnimationHelper->AnimateFlyingCrystals(flight)
                       : _flyAnimationHelper->AnimateFlyingHubCurrency(flight);
    money.flight.InsertCallback(FLY_TIME, Bind(this, [this, index] { Land(index); }));
}

void LevelWinOverlay::Land(std::size_t index) {
    // The index may come from a callback that outlived its entry, as PerformHidden empties _money.
    if (index >= _money.size()) return;
    Money& money = _money[index];
    Player* player = Player::TryGet();
    // Taking the amount out and leaving zero makes repeated calls harmless: a flight,
    // PerformHidden and PerformDispose may all land the same entry, and the counter rises once.
    const int owed = std::exchange(money.owed, 0);
    if (owed != 0 && player && player->Money) player->Money->ChangeFakeMoneyData(money.currencyId, owed);
}

void LevelWinOverlay::FlyAll() {
    // The count is complete before the first Fly, since an entry without a flight reports at once.
    // With soft, hard and tokens it starts at 3, the tokens make it 2 during the loop, and the
    // last flight to end brings it to 0 and hides the overlay.
    const auto left = std::make_shared<std::size_t>(_money.size());
    const Action<> onFlown = Bind(this, [this, left] {
        if (--*left == 0) Hide();
    });
    for (std::size_t i = 0; i < _money.size(); ++i) Fly(i, onFlown);
}

void LevelWinOverlay::CompleteFlights() {
    // The handle is copied and the size read anew each round, so no reference into _money is held
    // while a completed flight's callbacks run.
    for (std::size_t i = 0; i < _money.size(); ++i)
        if (Sequence flight = _money[i].flight; flight.IsActive()) flight.Complete();
}

// --- More of it

void LevelWinOverlay::AddSoft(int more) {
    // The real money grows at once, while the same amount is added to what is owed, so the counter
    // catches up when the soft money lands.
    Player::Get().Money->ChangeRealMoneyData(CurrencyLibrary::SOFT_ID, more);
    _win.gains.soft += more;
    _money.front().owed += more;
}

void LevelWinOverlay::OnMiniGameAdsShowedSuccess() {
    constexpr DebugInfo INFO = "LevelWinOverlay::OnMiniGameAdsShowedSuccess";
    constexpr float LARGE = 1.1f, GROWS_AT = 0.2f, GROW_TIME = 0.28f, SHRINK_TIME = 0.36f, END = 1.28f;
    const int soft = _advRoulette->Reward();
    if (_win.counts) {
        // The reward is the new total, not an addition: with 50 won and a reward of 150, 100 more
        // is booked. The streak's bonus saved by Credit was based on the 50, so it is replaced
        // below by one based on the 150.
        AddSoft(soft - _win.gains.soft);
        WinStreakController& streak = *Player::Get().WinStreak;
        if (streak.IsAvailable() && streak.NeedAddFactorDrop())
            streak.SetLevelWinSoftDrop(soft * WinStreakController::FactorDropValue - soft);
    }
    _money.front().drop->Label()->SetText(std::to_string(soft));
    // Taps stay locked until the finish is complete. The slot is back to its size at 0.84, but the
    // glow lasts until 1.28.
    SetCanHide(false);
    _advRoulette->Glow().SetActive(true);
    _rouletteFinish = Sequence::Create();
    for (Transform* part : {_advRoulette->CurrentSlot(), &_advRoulette->ShineBorder()}) {
        _rouletteFinish.Insert(GROWS_AT, DOScaleDbg(*part, INFO, LARGE, GROW_TIME));
        _rouletteFinish.Insert(GROWS_AT + GROW_TIME, DOScaleDbg(*part, INFO, 1, SHRINK_TIME));
    }
    _rouletteFinish.InsertCallback(END, Bind(this, [this] { _advRoulette->Glow().SetActive(false); }));
    _rouletteFinish.OnComplete(Bind(this, [this] { SetCanHide(true); }));
}

void LevelWinOverlay::HideRouletteAndShowWinStreak() {
    constexpr DebugInfo INFO = "LevelWinOverlay::HideRouletteAndShowWinStreak";
    constexpr float SWING = 112.7f, SWING_TIME = 0.225f, LEAVE_TIME = 0.4f, BELOW = -1300, STREAK_DELAY = 0.5f;
    _advRoulette->LockOnHide();
    UiRect& roulette = _advRoulette->Owner().GetRect();
    _hideRoulette = Sequence::Create();
    // It swings up a little from its place first, then drops to a fixed height. That takes 0.625
    // in all, longer than the streak's delay of 0.5, so the two overlap.
    _hideRoulette.Append(DOAnchorPosYDbg(roulette, INFO, _roulettePlace.y + SWING, SWING_TIME));
    _hideRoulette.Append(DOAnchorPosYDbg(roulette, INFO, BELOW, LEAVE_TIME));
    ShowWinStreak(STREAK_DELAY);
}

/// Its bonus is paid only now, so that nobody gets it twice who leaves in between.
void LevelWinOverlay::ShowWinStreak(float delay) {
    constexpr float BAGS_Y = -62;
    WinStreakController& streak = *Player::Get().WinStreak;
    if (const int more = streak.LevelWinSoftDrop(); more > 0) {
        // The saved bonus is cleared before it is added, so a later call finds nothing to pay. The
        // label keeps the old sum until ShowDoubled changes it.
        streak.SetLevelWinSoftDrop(0);
        AddSoft(more);
    }
    SetCanHide(false);
    _winStreakPanel->AnimateShowBags(BAGS_Y, Bind(this, &LevelWinOverlay::OnBagsShown), delay);
}

void LevelWinOverlay::OnBagsShown() {
    // A streak that was already at the highest level has no new level to show, so that animation
    // is left out.
    if (Player::Get().WinStreak->PreviousWinStreakLevel() == WinStreakController::MAX_WIN_STREAK_LEVEL) ShowDoubled();
    else _winStreakPanel->AnimateNewLevel(Bind(this, &LevelWinOverlay::ShowDoubled));
}

void LevelWinOverlay::ShowDoubled() {
    constexpr DebugInfo INFO = "LevelWinOverlay::ShowDoubled";
    constexpr float LARGE = 1.1f, GROW_TIME = 0.275f, SHRINK_TIME = 0.225f;
    const Action<> onDone = Bind(this, [this] { SetCanHide(true); });
    // Every way through here has to end in onDone, because ShowWinStreak locked the taps; without
    // it the player could not leave.
    if (!Player::Get().WinStreak->NeedAddFactorDrop()) return onDone();
    Label& label = *_money.front().drop->Label();
    Transform& place = label.GetTransform();
    const Vec3 end = place.Position();
    _winStreakFactor = Sequence::Create();
    const float time = _winStreakPanel->AnimateX2Drop(_winStreakFactor, end, end - Vec3{0, 1, 0});
    _winStreakFactor.Insert(time, DOScaleDbg(place, INFO, LARGE, GROW_TIME));
    // The text changes when the label is largest. If the flying factor arrives at 1, the label
    // grows until 1.275, changes there and is back to its size at 1.5. The sum already includes
    // the bonus that ShowWinStreak added.
    _winStreakFactor.InsertCallback(time + GROW_TIME,
                                    Bind(&label, [this, &label] { label.SetText(std::to_string(_win.gains.soft)); }));
    _winStreakFactor.Insert(time + GROW_TIME, DOScaleDbg(place, INFO, 1, SHRINK_TIME));
    _winStreakFactor.OnComplete(onDone);
}

// --- Going

void LevelWinOverlay::OnHideTriggered() {
    if (!_canHide) return;
    switch (_step) {
    case EStep::Roulette:
        // The step moves on before the animation starts, so the next tap that is let through leads
        // to the flights and not to the roulette again.
        if (_canShowWinStreak) {
            _step = EStep::WinStreak;
            return HideRouletteAndShowWinStreak();
        }
        _advRoulette->LockOnHide();
        [[fallthrough]];
    case EStep::WinStreak:
        // This is set before FlyAll, which may call Hide at once when no entry can fly. It also
        // makes the next tap complete the flights instead of starting them again.
        _step = EStep::Leaving;
        SetHint(false);
        return FlyAll();
    case EStep::Leaving:
        return CompleteFlights();
    case EStep::Rest:
        _step = EStep::Leaving; // nothing sets out any more
        return Hide();
    }
}

void LevelWinOverlay::PrepareHide() {
    Core::Debug::Log("LevelWinOverlay. PrepareHide");
    _start.Complete();
    CompleteFlights();
    // Completing this can run its OnComplete, which unlocks taps and starts the hint anew; the
    // hint must therefore be killed after it.
    _rouletteFinish.Complete();
    _hideRoulette.Kill();
    _winStreakFactor.Kill();
    _hint.Kill();
    static_cast<LevelWinTransition&>(*Transition()).HidePanels();
    for (const Money& money : _money)
        if (money.panel) money.panel->Hide();
}

void LevelWinOverlay::PerformHide() {
    // Show sets the alpha back to 1, so the overlay can be used again after this fade.
    DOFadeDbg(*_everything, "LevelWinOverlay::PerformHide", 0, WindowsHider::HIDE_DURATION);
}

void LevelWinOverlay::PerformHidden() {
    Core::Debug::Log("LevelWinOverlay. OnHiderHide");
    // The animations stop first, because they work on the labels and drops that are destroyed
    // below.
    ClearAnimation();
    // What did not arrive, such as money whose panel never finished coming, is settled before
    // _money is emptied; otherwise the counter would stay behind the real amount.
    for (std::size_t i = 0; i < _money.size(); ++i) Land(i);
    _money.clear();
    for (const auto& drop : _dropItems)
        if (drop) drop->Owner().Destroy();
    _dropItems.clear();
    while (_gachaPlace->ChildCount() > 0) _gachaPlace->Child(0).Owner().Destroy();
    _winStreakPanel->Clear();
    static_cast<LevelWinTransition&>(*Transition()).Character().Clear();
}

void LevelWinOverlay::ClearAnimation() {
    for (Sequence* sequence : {&_start, &_hint, &_rouletteFinish, &_hideRoulette, &_winStreakFactor}) sequence->Kill();
    for (Money& money : _money) money.flight.Kill();
}

void LevelWinOverlay::PerformDispose() {
    static_cast<LevelWinTransition&>(*Transition()).Character().Clear(); // it goes home before this is destroyed
    // After an ordinary hide _money is empty and this does nothing; it matters when the overlay is
    // disposed of while still showing.
    for (std::size_t i = 0; i < _money.size(); ++i) Land(i);
    for (BasePanel* panel :
         std::initializer_list<BasePanel*>{_softPanel.TryGet(), _hardPanel.TryGet(), _hubPanel.TryGet()})
        if (panel) panel->Dispose();
}

} // namespace Quillmont::Game
