/*
 * Runs the gacha window, where a draw moves through the stages Idle, Drawing, Presenting and
 * Refilling and back. TryBuy() locks the window and pays, and TakeRewards() gives the prizes
 * before anything moves; the animation only shows what is already owned. The animator reports back
 * through the listener, which leads to ShowPrizes() and OnRefilled(). _drawn, _ballsDrawn and
 * _left carry the result of the draw to these later steps. Interaction stays locked until
 * OnRefilled() or, with an empty machine, PlayFlash() frees it.
 */
#include "game/events/GachaEventWindow.h"
#include "game/events/EventTime.h"
#include "game/events/GachaHud.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/Purchase.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

constexpr int AT_ONCE = 10;    ///< so many at most, and so many balls are seen
constexpr float STEP = 0.015f; ///< all times of the window are counted in it

GachaEventController& Event() { return Player::Get().Events->GachaEvent(); }

std::string Times(int count) { return "x" + std::to_string(count); }

} // namespace

// --- Who stands there, and what the machine tells

DECLARE_COMPONENT(GachaCharItem, Component) {
    type.Field("notCompleteAnim", &GachaCharItem::_notCompleteAnim)
        .Field("completeAnim", &GachaCharItem::_completeAnim);
}

void GachaCharItem::Show(bool isGlad) {
    // One of the two figures is active at a time, and the chosen one is switched on before its
    // idle state is played.
    _notCompleteAnim->Owner().SetActive(!isGlad);
    _completeAnim->Owner().SetActive(isGlad);
    (isGlad ? _completeAnim : _notCompleteAnim)->Play("idle");
}

DECLARE_COMPONENT(GachaEventWindowAnimationListener, Component) {
    using Self = GachaEventWindowAnimationListener;
    // The strings are the names under which the handlers are registered, so renaming a method
    // leaves them as they are, while changing a string needs the same change wherever it is used.
    type.Operation("OnShowSkipButton", &Self::Tell<&Self::OnShowSkipButton>)
        .Operation("ChangeCount", &Self::Tell<&Self::ChangeCount>)
        .Operation("OnDropAnimComplete", &Self::Tell<&Self::OnDropAnimComplete>)
        .Operation("OnAppearanceComplete", &Self::Tell<&Self::OnAppearanceComplete>)
        .Operation("PlaySound", &Self::PlaySound);
}

void GachaEventWindowAnimationListener::PlaySound(const std::string& name) {
    Ui::IUiGame::Get().PlaySound(*this, name, 1);
}

DECLARE_COMPONENT(GachaRewardSlot, Component) {
    type.Field("group", &GachaRewardSlot::_group)
        .Field("drop", &GachaRewardSlot::_drop)
        .Field("rays", &GachaRewardSlot::_rays);
}

void GachaRewardSlot::SetPrize(const Prize& prize) {
    _drop->SetData(prize.data);
    _rays->SetActive(prize.isRare);
}

// --- The window

DECLARE_COMPONENT(GachaEventWindow, Ui::TimedWindow) {
    using Self = GachaEventWindow;
    type.Field("infoBtn", &Self::_infoBtn)
        .Field("dropInfoBtn", &Self::_dropInfoBtn)
        .Field("finishButton", &Self::_finishButton)
        .Field("buyX1Button", &Self::_buyX1Button)
        .Field("buyX10Button", &Self::_buyX10Button)
        .Field("skipButton", &Self::_skipButton)
        .Field("endTimer", &Self::_endTimer)
        .Field("timer", &Self::_timer)
        .Field("remainingLabel", &Self::_remainingLabel)
        .Field("sale", &Self::_sale)
        .Field("buyX1Price", &Self::_buyX1Price)
        .Field("buyX10Price", &Self::_buyX10Price)
        .Field("finishDescription", &Self::_finishDescription)
        .Field("finishClose", &Self::_finishClose)
        .Field("firstCount", &Self::_firstCount)
        .Field("secondCount", &Self::_secondCount)
        .Field("ways", &Self::_ways)
        .Field("tenWay", &Self::_tenWay)
        .Field("saleContent", &Self::_saleContent)
        .Field("balls", &Self::_balls)
        .Field("finishContent", &Self::_finishContent)
        .Field("dropParticle", &Self::_dropParticle)
        .Field("glowPoint", &Self::_glowPoint)
        .Field("starParticle", &Self::_starParticle)
        .Field("prizes", &Self::_prizes)
        .Field("skipCanvasGroup", &Self::_skipCanvasGroup)
        .Field("blowImage", &Self::_blowImage)
        .Field("dots", &Self::_dots)
        .Field("rewardDrop", &Self::_rewardDrop)
        .Field("rewardDrops", &Self::_rewardDrops)
        .Field("animator", &Self::_animator)
        .Field("animationListener", &Self::_animationListener)
        .Field("characterParent", &Self::_characterParent)
        .Field("infoPanel", &Self::_infoPanel)
        .Field("windowTutorialMask", &Self::_windowTutorialMask)
        .Field("loupButtonTutorialMask", &Self::_loupButtonTutorialMask)
        .Field("dropTutorialMask", &Self::_dropTutorialMask)
        .Field("openButtonTutorialMask", &Self::_openButtonTutorialMask);
}

void GachaEventWindow::OnAwake() {
    TimedWindow::OnAwake();
    SetFullScreen(true);
}

void GachaEventWindow::Load(Base::Action<> onClose) {
    OnceClosed([onClose](BaseWindow&) { onClose(); });
    BecomeCurrent();
    // The countdown belongs to the run of the event that is open now, so a following run doesn't
    // prolong this window.
    EndWith(LeftOfThisTime(Event()), {_buyX1Button, _buyX10Button});
    // The figure is made once and kept for further loads. Without art there is none, which is why
    // each use of _character is checked first.
    if (Bundle* art = Event().ArtFactory(); art && !_character)
        _character = art->Get<Template>("char")->Instantiate<GachaCharItem>(_characterParent.TryGet());
    Dummy().title->SetText(Locale("gacha.title"));
    _sale->SetText(Locale("gacha.sale"));
    _finishDescription->SetText(Locale("gacha.finishDescription"));
    _finishClose->SetText(Locale("gacha.finishClose"));
    _infoPanel->Load();
    ILessons::Get().OnMoment(TutorialTrigger::GachaEventWindowOpen);
    GameAnalyticsController::LogEvent(Records::GachaMeta("open_window", 0, 0));
}

void GachaEventWindow::PrepareForAnimation() {
    // Read before FillContent(), which takes the count, prices and empty state from _left.
    _left = Event().CountNotGetRewards();
    _stage = EStage::Idle;
    // A skip left over from an earlier show would otherwise bring the next prizes all at once.
    _needSkipAnim = false;
    _balls->SetActive(true);
    for (const auto& part : {_finishContent, _dropParticle, _starParticle}) part->SetActive(false);
    for (const auto& group : {_prizes, _skipCanvasGroup, _blowImage}) group->Owner().SetActive(false);
    FillContent();
}

// Sets texts, prices and visible parts from _left alone, so _left must be up to date before the
// call. It runs on opening, after a refill and in the middle of the final flash.
void GachaEventWindow::FillContent() {
    const int price = GachaEventController::OneChanceBuyPrice(), atOnce = std::min(_left, AT_ONCE);
    const std::string open = Locale("gacha.open"), remaining = Locale("gacha.remaining") + " " + std::to_string(_left);
    // The reduction applies only to a full ten: with 12 left atOnce is 10, with 7 left it is 7 and
    // the sale sign stays hidden.
    const bool isReduced = atOnce == AT_ONCE, isEmpty = _left == 0;
    _remainingLabel->SetText(remaining);
    _infoPanel->SetDrop(remaining);
    _buyX1Button->SetText(open + " 1");
    _buyX10Button->SetText(open);
    _buyX1Price->SetText(Times(price));
    // Ten are sold for the price of nine. At a price of 2, ten show x18 and seven show x14.
    // TryBuy() counts the same way, and the two must be changed together.
    _buyX10Price->SetText(Times((isReduced ? atOnce - 1 : atOnce) * price));
    _firstCount->SetText(std::to_string(atOnce));
    _secondCount->SetText(std::to_string(atOnce - 1));
    // Undoes SwapCounts(), which leaves the first number shrunk and the second one visible.
    _firstCount->GetTransform().SetLocalScale({1, 1, 1});
    _secondCount->GetTransform().SetLocalScale({0, 0, 1});
    _saleContent->SetActive(isReduced);
    _ways->SetActive(!isEmpty);
    // With a single ball left both buttons would buy the same thing, so the second way is hidden.
    _tenWay->SetActive(_left > 1);
    _balls->SetActive(!isEmpty);
    _finishContent->SetActive(isEmpty);
    if (_character) _character->Show(isEmpty);
    // An emptied machine ends the event early; once the time has run out the event isn't finished
    // from here.
    if (isEmpty && !IsTimeOver()) Event().FinishEvent();
}

void GachaEventWindow::PlayWithBalls(std::string_view state, int count) {
    // The state name is the prefix plus the count, held at ten: "Drop_idle_" with 37 left plays
    // "Drop_idle_10", with 4 left "Drop_idle_4".
    _animator->Play(std::string(state) + std::to_string(std::min(count, AT_ONCE)), 0);
}

void GachaEventWindow::ShowSecondsLeft(std::int64_t seconds) {
    _timer->SetActive(seconds > 0);
    _endTimer->SetText(SecondsToTimeString(seconds));
}

void GachaEventWindow::AttachListeners() {
    TimedWindow::AttachListeners();
    ListenTo(*_infoBtn, Bind(this, &GachaEventWindow::OnInfoClick));
    ListenTo(*_dropInfoBtn, Bind(this, &GachaEventWindow::OnDropInfoClick));
    ListenTo(*_finishButton, Bind(this, &GachaEventWindow::OnCloseClick));
    ListenTo(*_skipButton, Bind(this, &GachaEventWindow::OnSkipClick));
    ListenTo(*_buyX1Button, Bind(this, [this](Ui::BaseButton&) { TryBuy(1); }));
    // The count is worked out at the click and not when listening begins, because _left changes
    // with each draw.
    ListenTo(*_buyX10Button, Bind(this, [this](Ui::BaseButton&) { TryBuy(std::min(_left, AT_ONCE)); }));
    // The panel's own close button goes through the same toggle as the button that opens it, and
    // so gets the same lock and stage check.
    ListenTo(_infoPanel->OnCloseClick, Bind(this, [this] { OnDropInfoClick(*_dropInfoBtn); }));
    ListenTo(_animationListener->OnShowSkipButton, Bind(this, &GachaEventWindow::OfferSkip));
    ListenTo(_animationListener->ChangeCount, Bind(this, &GachaEventWindow::SwapCounts));
    ListenTo(_animationListener->OnDropAnimComplete, Bind(this, &GachaEventWindow::ShowPrizes));
    ListenTo(_animationListener->OnAppearanceComplete, Bind(this, &GachaEventWindow::OnRefilled));
}

void GachaEventWindow::BeginShow() {
    TimedWindow::BeginShow();
    PlayWithBalls("Drop_idle_", _left);
}

void GachaEventWindow::ClearOnDestroy(bool restart) {
    // Both sequences stop before the figure and the rest are taken down, so that no tween or
    // callback runs on parts that are going away.
    _sequence.Kill();
    _blowSequence.Kill();
    if (_character) _character->Owner().Destroy(); // another season has somebody else
    TimedWindow::ClearOnDestroy(restart);
}

void GachaEventWindow::Lock() {
    LockInteraction();
    DetachListeners();
}

// Expects the panel to be open, since the click toggles it and would open a closed one. Then it
// tops the tokens up to the price of one draw: at a price of 5 with 2 in hand, 3 are added; with
// enough in hand nothing changes.
void GachaEventWindow::TutorialCloseDropInfo() {
    OnDropInfoClick(*_dropInfoBtn);
    MoneyController& money = *Player::Get().Money;
    const int missing = GachaEventController::OneChanceBuyPrice() - money.GetGachaCount();
    if (missing > 0) money.ChangeMoneyDatas(CurrencyLibrary::GACHA, missing);
}

void GachaEventWindow::OnInfoClick(Ui::BaseButton&) {
    GameUIController::Get().ShowOverlay<GachaInfoOverlay>(Base::Action<>());
}

void GachaEventWindow::OnDropInfoClick(Ui::BaseButton&) {
    // The panel shares _sequence with the draw. Killing it during a draw would lose the completion
    // that leads on to OnPrizesShown().
    if (_stage != EStage::Idle) return;
    LockInteraction();
    _sequence.Kill();
    _sequence = Sequence::Create();
    if (_infoPanel->IsOpen()) {
        _infoPanel->Close(_sequence, STEP);
    } else {
        GameAnalyticsController::LogEvent(Records::GachaMeta("view_reward", 0, 0));
        _infoPanel->Open(_sequence, STEP);
    }
    // The lock lasts for the whole movement, so a second click can't turn it round halfway.
    _sequence.OnComplete(Bind(this, [this] { AllowInteraction(); }));
}

// --- A draw

void GachaEventWindow::TryBuy(int count) {
    // Checked again at the click: the time may be over, and no more can be drawn than is left.
    if (_stage != EStage::Idle || IsTimeOver() || count < 1 || count > _left) return;
    const int price = GachaEventController::OneChanceBuyPrice() * (count == AT_ONCE ? count - 1 : count);
    // With a price of 18 and 11 tokens in hand 7 are missing, and the shop is opened for just
    // those.
    const int missing = price - Player::Get().Money->GetGachaCount();
    LockInteraction();
    if (missing <= 0) {
        Draw(count, price);
        return TurnMachine();
    }
    // Has to run before the shop reports its closing. TurnMachine() looks at the stage then, and
    // would take a later draw for one that wasn't paid.
    const auto onEnd = [this, count, price](bool isBought) {
        if (isBought) Draw(count, price);
    };
    Ui::Window* shop = OpenGachaBuyCurrencyWindow(missing, Bind(this, onEnd), false);
    // Without a shop window no closing will ever come to release the lock.
    if (!shop) return AllowInteraction();
    // Runs whether or not tokens were bought; TurnMachine() tells the cases apart by the stage.
    shop->OnceClosed(Bind(this, [this](BaseWindow&) { TurnMachine(); }));
}

/// The prizes are the player's; they are seen once nothing lies over the machine.
void GachaEventWindow::Draw(int count, int price) {
    Purchase purchase;
    Price tokens;
    tokens.moneyPriceItems.push_back(PriceItem::Money(CurrencyLibrary::GACHA, price));
    purchase.cost = tokens;
    // The prizes are handed out as part of the purchase, so price and rewards go together.
    purchase.give = Bind(this, [this, count, price] { TakeRewards(count, price); });
    purchase.Buy(Bind(this, [this](const Purchase::Receipt& receipt) {
        // The stage moves on only with a receipt. Without one it stays Idle, and TurnMachine()
        // merely unlocks the window.
        if (receipt) _stage = EStage::Drawing;
    }));
}

void GachaEventWindow::TurnMachine() {
    if (_stage != EStage::Drawing) return AllowInteraction(); // nothing was paid
    if (_character) _character->Show(true);
    // _left is already lowered by TakeRewards(), so a single draw adds one to get the balls seen
    // before it: from 7 balls _left is 6 and "Drop_7" plays. A draw of several plays by the number
    // drawn.
    if (_ballsDrawn > 1) PlayWithBalls("Drop_all_", _ballsDrawn);
    else PlayWithBalls("Drop_", _left + 1);
}

void GachaEventWindow::TakeRewards(int count, int price) {
    Drops all;
    _drawn.clear();
    _ballsDrawn = count;
    for (const GachaRewardItem& reward : Event().GetAndSetRewards(count)) {
        // What the player owns is left out before the drops are applied below; afterwards the new
        // prizes would count as owned too. A ball may hold several things or none that are new, so
        // _drawn need not be as long as count.
        const Drops drops = Drops::Known(reward.DropData).WithoutOwned();
        for (const UIDrop::Data& data : UIDrop::DatasOf(drops)) _drawn.push_back({data, reward.IsRare});
        all.AddToDrops(drops.GetAllDropDatas());
    }
    // Asked again after the rewards are marked as taken, so it no longer includes this draw.
    _left = Event().CountNotGetRewards();
    all.ApplyDrops(true);
    // The price is logged as a negative change: 18 tokens spent are sent as -18.
    GameAnalyticsController::LogEvent(Records::GachaBoughtMetaData(all, count == 1, -price));
}

void GachaEventWindow::OfferSkip() {
    // Comes from the animator during the draw and from ShowPrizes() afterwards. A late report in
    // another stage must not bring the button back.
    if (_stage != EStage::Drawing && _stage != EStage::Presenting) return;
    _skipButton->SetText(Locale(_stage == EStage::Drawing ? "gacha.skip" : "gacha.get"));
    _skipCanvasGroup->Owner().SetActive(true);
    _skipCanvasGroup->alpha = 0; // what lies there still fades
    Ui::DOFadeDbg(*_skipCanvasGroup, "GachaEventWindow::OfferSkip", 1, 14 * STEP);
}

/// While the machine moves, all prizes come at once; while they are seen, they go.
void GachaEventWindow::OnSkipClick(Ui::BaseButton&) {
    _skipCanvasGroup->Owner().SetActive(false);
    if (_stage == EStage::Presenting) {
        // Completed and not killed, because OnPrizesShown() hangs on the completion and the window
        // would stay locked without it.
        _sequence.Complete();
    } else if (_stage == EStage::Drawing) {
        // Remembered for ShowPrizes(), which then lays the prizes out together; the trigger only
        // hurries the machine.
        _needSkipAnim = true;
        _animator->SetTrigger("skip");
    }
}

/// One less can be drawn at once.
void GachaEventWindow::SwapCounts() {
    constexpr Ui::DebugInfo INFO = "GachaEventWindow::SwapCounts";
    // _left is the count after the draw. From 7 balls to 6 the number changes from 7 to 6; with
    // ten or more still left it stays at 10, and with fewer than two the second way is about to
    // vanish.
    if (_left < 2 || _left >= AT_ONCE) return;
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Insert(0, Ui::DOScaleDbg(_firstCount->GetTransform(), INFO, 0, 10 * STEP));
    _sequence.Insert(0, Ui::DOScaleDbg(_secondCount->GetTransform(), INFO, 1, 10 * STEP));
}

// --- What came out

void GachaEventWindow::ShowPrizes() {
    constexpr float SEEN = 100, ALL_SEEN = 280;
    if (_stage != EStage::Drawing) return; // the last moment of the machine and a skip may come together
    _stage = EStage::Presenting;
    // A skip trigger that the animator hasn't used yet would otherwise cut the next draw short.
    _animator->ResetTriggers();
    // A single thing is shown in the large slot even after a skip.
    const bool isAll = _needSkipAnim && _drawn.size() > 1;
    _sequence.Kill();
    _sequence = Sequence::Create();
    _prizes->alpha = 0;
    _prizes->Owner().SetActive(true);
    _glowPoint->SetActive(_drawn.size() > 1 && !isAll);
    _rewardDrop->Owner().SetActive(!isAll);
    // Slots of an earlier draw are switched off, since AddLeaving() goes by which ones are active.
    for (const auto& slot : _rewardDrops) slot->Owner().SetActive(false);
    _sequence.Insert(0, Ui::DOFadeDbg(*_prizes, "GachaEventWindow::ShowPrizes", 1, 7 * STEP));
    // Counts units up to the last prize. Three prizes shown singly give 90, and leaving begins at
    // (90 + 100) * 0.015 = 2.85; when shown together it begins at 280 * 0.015 = 4.2.
    float time = 0;
    if (isAll) AddAllAtOnce();
    else AddOneByOne(time);
    AddLeaving((time + (isAll ? ALL_SEEN : SEEN)) * STEP);
    _sequence.OnComplete(Bind(this, &GachaEventWindow::OnPrizesShown));
    // Called after the stage has changed, so the button now offers to take the prizes instead of
    // skipping.
    OfferSkip();
}

// Places its tweens at the start of _sequence, so the sequence must be newly created. The slot
// overshoots to 1.2, dips to 0.95 and rests at 1 after 7 + 5 + 5 = 17 units.
void GachaEventWindow::Pop(GachaRewardSlot& slot) {
    constexpr Ui::DebugInfo INFO = "GachaEventWindow::Pop";
    Transform& place = slot.GetTransform();
    slot.Owner().SetActive(true);
    slot.Group().alpha = 0;
    place.SetLocalScale({0, 0, 1});
    _sequence.Insert(0, Ui::DOFadeDbg(slot.Group(), INFO, 1, 7 * STEP));
    _sequence.Insert(0, Ui::DOScaleDbg(place, INFO, 1.2f, 7 * STEP));
    _sequence.Insert(7 * STEP, Ui::DOScaleDbg(place, INFO, 0.95f, 5 * STEP));
    _sequence.Insert(12 * STEP, Ui::DOScaleDbg(place, INFO, 1, 5 * STEP));
}

/// They climb up a scale, and those that are still to come lie in the dark.
void GachaEventWindow::CountPrize(std::size_t index) {
    constexpr std::size_t HIGHEST = 8;
    constexpr Color DARK{0.42f, 0.25f, 0.45f, 1};
    // The first prize plays "reward_gem_1", the eighth and later ones "reward_gem_8".
    Ui::IUiGame::Get().PlaySound(*this, "reward_gem_" + std::to_string(std::min(index + 1, HIGHEST)), 1);
    for (std::size_t i = 0; i < _dots.size(); ++i) {
        // A lone prize has no dots; things beyond the number of dots are shown without one.
        _dots[i]->Owner().SetActive(_drawn.size() > 1 && i < _drawn.size());
        _dots[i]->SetColor(i <= index ? Color{1, 1, 1, 1} : DARK);
    }
}

/// Each is seen equally long.
void GachaEventWindow::AddOneByOne(float& time) {
    constexpr Ui::DebugInfo INFO = "GachaEventWindow::AddOneByOne";
    constexpr float EACH = 45, SHRINK = 10, GROW = 7, REST = 8, BURST = 17;
    Transform& place = _rewardDrop->GetTransform();
    if (_drawn.empty()) return;
    _rewardDrop->SetPrize(_drawn.front());
    Pop(*_rewardDrop);
    CountPrize(0);
    // The second prize is due at 45 units: the slot shrinks from 35 to 45, changes its content at
    // 45, grows until 52, settles until 60, and the particles go off at 62. The shrinking has to
    // start after the first Pop() ends at 17.
    for (std::size_t i = 1; i < _drawn.size(); ++i) {
        time += EACH;
        _sequence.Insert((time - SHRINK) * STEP, Ui::DOScaleDbg(place, INFO, 0.9f, SHRINK * STEP));
        // The prize is read from _drawn when the callback runs, so the list must stay unchanged
        // until the sequence ends; the lock on the window keeps a new draw away.
        _sequence.InsertCallback(time * STEP, Bind(this, [this, i] {
                                     _rewardDrop->SetPrize(_drawn[i]);
                                     CountPrize(i);
                                     _dropParticle->SetActive(true);
                                 }));
        _sequence.Insert(time * STEP, Ui::DOScaleDbg(place, INFO, 1.3f, GROW * STEP));
        _sequence.Insert((time + GROW) * STEP, Ui::DOScaleDbg(place, INFO, 1, REST * STEP));
        _sequence.InsertCallback((time + BURST) * STEP, Bind(this, [this] { _dropParticle->SetActive(false); }));
    }
}

void GachaEventWindow::AddAllAtOnce() {
    // Things beyond the number of slots are not shown here, though they have already been given.
    const std::size_t count = std::min(_drawn.size(), _rewardDrops.size());
    PlaceSlots(count);
    Ui::IUiGame::Get().PlaySound(*this, "reward", 1);
    for (const auto& dot : _dots) dot->Owner().SetActive(false);
    for (std::size_t i = 0; i < count; ++i) {
        _rewardDrops[i]->SetPrize(_drawn[i]);
        Pop(*_rewardDrops[i]);
    }
}

/// In rows of nearly the same length, the longer ones first.
void GachaEventWindow::PlaceSlots(std::size_t count) {
    const std::size_t inWideRow = std::cmp_greater(count, AT_ONCE) ? 6 : 5; // some balls hold several things
    const std::size_t inRow = Screen::IsPortrait() ? 3 : inWideRow, rows = (count + inRow - 1) / inRow;
    const Vec2 step = Screen::IsPortrait() ? Vec2{320, 330} : Vec2{330, 350};
    std::size_t next = 0;
    for (std::size_t row = 0; row < rows; ++row) {
        // Divides what remains by the rows that remain, rounded up. Seven things in wide rows of
        // five need 2 rows: (7 + 2 - 1) / 2 = 4, then 3. Ten in portrait need 4 rows of 3, 3, 2
        // and 2.
        const std::size_t columns = (count - next + rows - row - 1) / (rows - row);
        // Rows and columns are centred on the origin: four columns with a step of 330 start at
        // -1.5 * 330 = -495, and two rows with a step of 350 lie at 175 and -175.
        for (std::size_t column = 0; column < columns; ++column)
            _rewardDrops[next++]->Owner().GetRect().SetAnchoredPosition(
                {(static_cast<float>(column) - static_cast<float>(columns - 1) / 2) * step.x,
                 (static_cast<float>(rows - 1) / 2 - static_cast<float>(row)) * step.y});
    }
}

// Takes a time already multiplied by STEP, unlike the unit counts in AddOneByOne(). It must follow
// the calls of Pop(), which switch on the slots it looks for.
void GachaEventWindow::AddLeaving(float time) {
    constexpr Ui::DebugInfo INFO = "GachaEventWindow::AddLeaving";
    constexpr float SHRINK = 3 * STEP, FADE = 10 * STEP;
    std::vector<Ref<GachaRewardSlot>> slots = _rewardDrops;
    slots.push_back(_rewardDrop);
    for (const auto& slot : slots)
        if (slot->Owner().IsActive()) _sequence.Insert(time, Ui::DOScaleDbg(slot->GetTransform(), INFO, 0, SHRINK));
    _sequence.Insert(time, Ui::DOFadeDbg(*_prizes, INFO, 0, FADE));
}

void GachaEventWindow::OnPrizesShown() {
    // Set before the branches below, because OnRefilled() ignores a call in any other stage.
    _stage = EStage::Refilling;
    _needSkipAnim = false;
    _skipCanvasGroup->Owner().SetActive(false);
    _prizes->Owner().SetActive(false);
    _dropParticle->SetActive(false);
    // At most ten balls are seen. After several were drawn the remaining ones appear anew. After a
    // single draw from 11, ten are left and one more drops in; from 10, nine are left and nothing
    // has to be added, so the refill counts as done.
    if (_ballsDrawn > 1 && _left > 0) PlayWithBalls("Drop_appearance_", _left);
    else if (_left >= AT_ONCE) _animator->Play("Drop_ball_add", 0);
    else OnRefilled();
}

void GachaEventWindow::OnRefilled() {
    if (_stage != EStage::Refilling) return;
    PlayWithBalls("Drop_idle_", _left);
    // The window stays locked here, and the flash releases it.
    if (_left == 0) return PlayFlash();
    _stage = EStage::Idle;
    FillContent();
    AllowInteraction();
}

/// The machine is empty: a flash, and there is nothing more to open.
void GachaEventWindow::PlayFlash() {
    constexpr Ui::DebugInfo INFO = "GachaEventWindow::PlayFlash";
    constexpr float DIM = 0.16863f;
    const auto fade = [this](float start, float to, float time) {
        _blowSequence.Insert(start * STEP, Ui::DOFadeDbg(*_blowImage, INFO, to, time * STEP));
    };
    _blowImage->alpha = 0;
    _blowImage->Owner().SetActive(true);
    _blowSequence.Kill();
    _blowSequence = Sequence::Create();
    fade(0, 1, 5);
    _blowSequence.InsertCallback(5 * STEP, Bind(this, [this] { _starParticle->SetActive(true); }));
    fade(5, DIM, 7);
    fade(12, 1, 9);
    // The second brightening ends at 12 + 9 = 21 units, so the content changes while the flash
    // covers it, and the image then fades away.
    _blowSequence.InsertCallback(21 * STEP, Bind(this, &GachaEventWindow::FillContent));
    fade(21, 0, 12);
    _blowSequence.InsertCallback(51 * STEP, Bind(this, [this] {
                                     _stage = EStage::Idle;
                                     AllowInteraction();
                                 }));
    _blowSequence.InsertCallback(281 * STEP, Bind(this, [this] { _starParticle->SetActive(false); }));
}

} // namespace Quillmont::Game
