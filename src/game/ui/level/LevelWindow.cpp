/*
 * Fills the window from which a level begins and collects what the player takes along. LoadLevel
 * sets the ribbon, multipliers, events, boosts, the offer of an advertisement and the goals;
 * derived windows supply Begin and can hand on what StartData gathers. A click on a boost that is
 * not held leads to buying it. A watched advertisement adds its boost to the chosen ones and
 * begins the level. While it runs the window is locked and has no listeners, and OnAdDone gives
 * both back.
 */
#include "game/ui/level/LevelWindow.h"
#include "core/util/InternetChecker.h"
#include "core/util/QMExtension.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/ui/rewards/DropPictures.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

void LevelWindow::Design::Fields(RecordFields& f) { f("band", band)("tail", tail)("letters", letters)("plate", plate); }

DECLARE_COMPONENT(LevelWindow, Ui::Window) {
    type.Field("startButton", &LevelWindow::_startButton)
        .Field("advWatchButton", &LevelWindow::_advWatchButton)
        .Field("boostPanel", &LevelWindow::_boostPanel)
        .Field("goals", &LevelWindow::_goals)
        .Field("bonusPanel", &LevelWindow::_bonusPanel)
        .Field("multipliers", &LevelWindow::_multipliers)
        .Field("megaBoostReminder", &LevelWindow::_megaBoostReminder)
        .Field("counters", &LevelWindow::_counters)
        .Field("events", &LevelWindow::_events)
        .Field("stickerPanel", &LevelWindow::_stickerPanel)
        .Field("sticker", &LevelWindow::_sticker)
        .Field("gachaPanel", &LevelWindow::_gachaPanel)
        .Field("gachaCounter", &LevelWindow::_gachaCounter)
        .Field("ribbonBand", &LevelWindow::_ribbonBand)
        .Field("ribbonLeft", &LevelWindow::_ribbonLeft)
        .Field("ribbonRight", &LevelWindow::_ribbonRight)
        .Field("regular", &LevelWindow::_regular)
        .Field("medium", &LevelWindow::_medium)
        .Field("hard", &LevelWindow::_hard)
        .Field("bonus", &LevelWindow::_bonus);
}

// --- What it shows

void LevelWindow::LoadLevel(const LevelLibItem& level, const ChooseBoostButton::Mode& mode) {
    // Level, mode and the cleared ad boost come before the rest: ShowEvents reads the level, and
    // SetAdOffer makes no offer in debug mode or while LastGotBoostAfterAdv is not 0.
    _level = &level;
    _mode = mode;
    _infiniteBoostIds.clear();
    LastGotBoostAfterAdv = 0;
    const Design& design = DesignFor(level.Difficulty());
    _ribbonBand->SetSprite(design.band);
    _ribbonLeft->SetSprite(design.tail);
    _ribbonRight->SetSprite(design.tail);
    Dummy().title->SetMaterial(design.letters);
    _multipliers->Load(level, design.plate, design.letters);
    ShowEvents();
    std::vector<const BoostLibItem*> boosts;
    for (const int id : {BoostLibrary::ID_ROCKET_AND_BOMB, BoostLibrary::ID_DOUBLE_BEE, BoostLibrary::ID_SPINNER})
        if (const BoostLibItem* boost = BoostLibrary::Get().GetItem(id)) boosts.push_back(boost);
    // Times that have ended are closed before the buttons look at them.
    Player::Get().Boosts->Init();
    // Has to come before SetAdOffer, since BoostForAd draws from the boosts on this panel's
    // buttons.
    _boostPanel->Load(boosts, *this, mode);
    SetAdOffer();
    const bool isBonus = level.Difficulty() == LevelDifficulty::Bonus;
    _goals->Owner().SetActive(!isBonus);
    _bonusPanel->SetActive(isBonus);
    _goals->Load(level);
    _counters->SetPlace(std::string(_place.tag), "bank_" + std::string(_place.tag));
}

/// What else the level brings while there are events. Without any their row takes no room.
void LevelWindow::ShowEvents() {
    const ILevelEvents& events = ILevelEvents::Get();
    // Set before the end of this method asks whether the reminder is active, because that decides
    // if the row is shown.
    _megaBoostReminder->SetTimer();
    const bool givesGacha = events.GivesGachaCurrency();
    _gachaPanel->SetActive(givesGacha);
    _gachaCounter->SetText(Base::Format("x{0}", _level->HardnessCurrencyMultiplier()));
    // A window without a sticker image does not ask the events for one, and its sticker panel is
    // left alone.
    const ILevelEvents::Picture sticker = _sticker ? events.StickerFor(*_level) : nullptr;
    if (_sticker) _stickerPanel->SetActive(sticker != nullptr);
    if (sticker) _sticker->SetSprite(sticker);
    _events->SetActive(_megaBoostReminder->Owner().IsActive() || givesGacha || sticker);
}

const LevelWindow::Design& LevelWindow::DesignFor(LevelDifficulty difficulty) const {
    switch (difficulty) {
    case LevelDifficulty::Medium:
        return _medium;
    case LevelDifficulty::Hard:
        return _hard;
    case LevelDifficulty::Bonus:
        return _bonus;
    default:
        return _regular;
    }
}

void LevelWindow::SetInfiniteBoosts(std::vector<int> ids) {
    // Call this after LoadLevel, which empties the list and loads the buttons anew; before it, the
    // ids would be lost. StartData passes them on separately from the chosen boosts.
    _infiniteBoostIds = std::move(ids);
    for (const int id : _infiniteBoostIds) _boostPanel->SetInfiniteBoostMode(id);
}

// --- Coming and going

void LevelWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_startButton, Bind(this, &LevelWindow::OnStartClick));
    ListenTo(*_advWatchButton, Bind(this, &LevelWindow::OnAdvWatchClick));
    ListenTo(_boostPanel->OnBoostClick, Bind(this, &LevelWindow::OnBoostClick));
    // OnAdDone attaches the listeners again, so the start button is unlocked then too, not just
    // when the window first comes up.
    _startButton->Unlock();
}

void LevelWindow::PrepareForAnimation() {
    Window::PrepareForAnimation();
    _boostPanel->PrepareForAnimation();
}

void LevelWindow::BeginShow() {
    Window::BeginShow();
    _boostPanel->Show();
}

void LevelWindow::ClearOnDestroy(bool restart) {
    _multipliers->Clear();
    _boostPanel->Clear();
    ChosenBoosts.clear();
    Window::ClearOnDestroy(restart);
}

StartLevelEventData LevelWindow::StartData() {
    // Boosts go along as ids, but the level and this window as pointers, so both have to outlive
    // the use of the data.
    StartLevelEventData data{.level = _level,
                             .debugMode = _mode.isDebug,
                             .replay = _mode.replay,
                             .startLevelWindow = this,
                             .lastGotBoostAfterAdv = LastGotBoostAfterAdv,
                             .infiniteStartBoostIds = _infiniteBoostIds};
    for (const StartLevelBoostInfo& info : ChosenBoosts) data.startBoosts.push_back(info.boost->id);
    return data;
}

// --- A boost that the player has not got

void LevelWindow::OnBoostClick(const BoostLibItem& boost) {
    const BoostsController& boosts = *Player::Get().Boosts;
    const Save::BoostItem* held = boosts.GetUnlimitedBoost(boost.id);
    // An entry whose time is up may still be there, so its end is compared with the clock: one
    // that ends at 1000 no longer counts at 1000, and the buy window opens.
    const bool isUnlimited = held && held->endTimestamp > IGameClock::Get().Now();
    if (_mode.isDebug || boosts.GetBoostCount(boost.id) > 0 || isUnlimited) return;
    OpenBoostBuyWindow(&boost, this, nullptr, std::string(_place.tag), false, false);
}

// --- A boost for an advertisement

/// The same one each time, until somebody has watched for it.
const BoostLibItem* LevelWindow::BoostForAd() {
    GameAdsController& ads = *Player::Get().Ads;
    // A boost drawn earlier is kept by the ads controller, not by this window, so opening another
    // window does not draw again.
    if (ads.IsStartBoostAssigned()) return BoostLibrary::Get().GetItem(ads.StartLevelBoostId());
    std::vector<const BoostLibItem*> candidates;
    for (const auto& button : _boostPanel->EnumerateButtons())
        if (button->Boost() && !IsChosen(button->Boost()->id)) candidates.push_back(button->Boost());
    const BoostLibItem* const* drawn = Core::QMExtension::GetRandomElement(candidates);
    if (!drawn) return nullptr;
    ads.SetStartLevelBoost((*drawn)->id);
    return *drawn;
}

void LevelWindow::SetAdOffer() {
    constexpr int REPORTED_MINUTES = 111;
    const Player& player = Player::Get();
    _randomBoostForAdv = _mode.isDebug ? nullptr : BoostForAd();
    // One missing condition is enough to hide the button. The life counts just where the place
    // demands it: with adNeedsLife and 0 lives there is no offer, without it the lives are not
    // looked at.
    const bool isOffered =
        _randomBoostForAdv && Core::InternetChecker::IsConnectionAvailable() && LastGotBoostAfterAdv == 0 &&
        ChooseBoostButton::IsUnlocked(BoostLibrary::ID_ROCKET_AND_BOMB) &&
        (!_place.adNeedsLife || player.Lives->Count() > 0) && player.Ads->CanShowAdsNow(_place.ads).IsAvailable();
    _advWatchButton->Owner().SetActive(isOffered);
    if (!isOffered) return;
    // Whatever is offered, reports name this.
    _advDrop = Drops(Drops::Items{DropItem::UnlimitedBoost(BoostLibrary::ID_ROCKET_AND_BOMB, REPORTED_MINUTES)});
    GameAnalyticsController::LogAdsEvent({&*_advDrop, Game::ToText(_place.ads)},
                                         {EAdType::Rewarded, EAdStatus::Available});
    _advWatchButton->SetSprite(MainPicture(_randomBoostForAdv->ImagePath()));
}

void LevelWindow::OnAdvWatchClick(Ui::BaseButton&) {
    if (!CanWatchAd(_place.ads)) return;
    // Undone in OnAdDone. Until then the start button must not begin the level behind the
    // advertisement.
    LockInteraction();
    DetachListeners();
    Player::Get().Ads->ShowAd(_place.ads, _advDrop, Bind(this, &LevelWindow::OnAdDone));
}

/// Whatever became of it, the window can be used again; one that has been closed meanwhile begins nothing.
void LevelWindow::OnAdDone(const ShowAdResult& result) {
    // After Started the window stays locked as it is, for the advertisement still runs. The check
    // of the state keeps a closed window from getting its listeners back.
    if (result.Status == EAdStatus::Started || State() != WindowState::Open) return;
    const bool isWatched = result.Status == EAdStatus::Watched && _randomBoostForAdv;
    // A failed advertisement leaves the chain of windows as it is; other results end it where the
    // place says so.
    if (_place.adEndsChain && result.Status != EAdStatus::Failed) Ui::WindowManager::Get().EndWindowChainProcess(false);
    if (isWatched) {
        LastGotBoostAfterAdv = _randomBoostForAdv->id;
        // The boost is chosen before Begin, so that StartData finds it among the chosen ones and
        // LastGotBoostAfterAdv names it.
        Choose(*_randomBoostForAdv, true);
        _boostPanel->ChangeState(_randomBoostForAdv->id);
        // Takes back the assigned boost, so that the next offer can be another one.
        Player::Get().Ads->SetStartLevelBoost(0);
        _advWatchButton->Owner().SetActive(false);
    }
    AllowInteraction();
    AttachListeners();
    // Stands last, because Begin may leave this window; by then it is unlocked and its listeners
    // are attached.
    if (isWatched) Begin();
}

} // namespace Quillmont::Game
