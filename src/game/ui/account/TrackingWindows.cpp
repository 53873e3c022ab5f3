/*
 * Explains the tracking request to the player, has the system ask, and passes the answer on. Both
 * windows share one path: Open sets the texts and stores the callback, a press on the button or a
 * close leads to Ask, and the system's reply comes back through OnAnswer. One window then just
 * reports its end and closes, while the other picks a reward by the answer and hands it out. The
 * stored callback leaves through TakeOnClose, which empties it.
 */
#include "game/ui/account/TrackingWindows.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/library/RewardLibraries.h"
#include "game/player/save/PlayerData.h"
#include "game/services/analytics/EventNames.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/GameUIController.h"
#include "game/ui/rewards/RewardOverlay.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(BaseAskIDFAWindow, Ui::Window) {
    type.Field("description", &BaseAskIDFAWindow::_description).Field("okBtn", &BaseAskIDFAWindow::_okBtn);
}

void BaseAskIDFAWindow::Open(bool closedByHiderClick, Action<> onClose) {
    SetClosedByHiderClick(closedByHiderClick);
    _onClose = std::move(onClose);
    // Reset here so that a window loaded again can ask again.
    _hasAsked = false;
    Dummy().title->SetText(Locale("askIDFA.title1"));
    _description->SetText(Locale("askIDFA.description1"));
    _okBtn->SetText(Locale("askIDFA.okBtn1"));
    GameAnalyticsController::LogEvent(Records::IDFAWindowOurMetaData("open", _windowId));
}

void BaseAskIDFAWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_okBtn, Bind(this, &BaseAskIDFAWindow::OnOkClick));
}

void BaseAskIDFAWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _onClose = nullptr;
}

/// Once, whatever the player presses until the answer has come: there may be a present for it.
void BaseAskIDFAWindow::Ask(std::string_view status) {
    // The exchange returns the old value: the first call sees false and goes on, later ones see
    // true and stop. Closing the window therefore also leads to the system's question, and only
    // the reported status differs.
    if (std::exchange(_hasAsked, true)) return;
    DetachListeners();
    GameAnalyticsController::LogEvent(Records::IDFAWindowOurMetaData(status, _windowId));
    GameAnalyticsController::LogEvent(Records::IDFAWindowMetaData("open"));
    // The window is not closed here. It waits for the reply, and OnAnswer of the derived class
    // closes it.
    ATTracking::RequestTrackingAuthorization(Bind(this, [this](EAuthorizationStatus answer) {
        // Noted for every answer, refusals included, and before OnAnswer runs.
        Player::Get().SetIDFARequested();
        OnAnswer(answer);
    }));
}

Action<> BaseAskIDFAWindow::TakeOnClose() { return std::exchange(_onClose, nullptr); }

DECLARE_COMPONENT(AskIDFANoRewardWindow, BaseAskIDFAWindow) {}

// The answer makes no difference here, since no reward hangs on it.
void AskIDFANoRewardWindow::OnAnswer(EAuthorizationStatus) {
    TakeOnClose()();
    Close();
}

DECLARE_COMPONENT(AskIDFAWindow, BaseAskIDFAWindow) {
    type.Field("acceptDescription", &AskIDFAWindow::_acceptDescription)
        .Field("refuseDescription", &AskIDFAWindow::_refuseDescription)
        .Field("acceptCount", &AskIDFAWindow::_acceptCount)
        .Field("refuseCount", &AskIDFAWindow::_refuseCount);
}

// Both rewards are kept as plain pointers and read only after the system has replied, so they must
// outlive the window. Either may be null.
void AskIDFAWindow::Load(const RewardLibItem* acceptReward, const RewardLibItem* refuseReward, Action<> onClose) {
    constexpr int HARD = 2;
    Open(false, std::move(onClose));
    _acceptRewardLibItem = acceptReward;
    _refuseRewardLibItem = refuseReward;
    _acceptDescription->SetText(Locale("askIDFA.rewardAccept"));
    _refuseDescription->SetText(Locale("askIDFA.rewardRefuse"));
    const auto count = [](const RewardLibItem* reward) {
        // A missing reward is shown as "0" instead of being followed through a null pointer.
        return std::to_string(reward ? reward->Drop().GetMoneyDropByCurrencyId(HARD).value : 0);
    };
    _acceptCount->SetText(count(acceptReward));
    _refuseCount->SetText(count(refuseReward));
}

void AskIDFAWindow::OnAnswer(EAuthorizationStatus answer) {
    // Indexed by the numeric value of the answer, so the order must match EAuthorizationStatus: a
    // value of 2 logs "Denied". A new status needs a name here too.
    constexpr const char* NAMES[] = {"NotDetermined", "Restricted", "Denied", "Authorized"};
    Core::Debug::Log(std::string("OnDone_TrackingAuthorization: ") + NAMES[static_cast<std::size_t>(answer)]);
    // Only Authorized counts as consent. NotDetermined and Restricted get the reward for refusing,
    // just as Denied does.
    const bool isAllowed = answer == EAuthorizationStatus::Authorized;
    const std::string_view status = isAllowed ? "accept" : "refused";
    GameAnalyticsController::LogEvent(Records::IDFAWindowMetaData(status));
    GiveReward(isAllowed ? _acceptRewardLibItem : _refuseRewardLibItem, status);
    Close();
}

void AskIDFAWindow::GiveReward(const RewardLibItem* reward, std::string_view status) {
    // The caller still has to hear of the end when there is nothing to give, or it would wait for
    // good.
    if (!reward || reward->Drop().IsEmpty()) {
        Core::Debug::LogError("AskIDFAWindow: no reward was given to user");
        return TakeOnClose()();
    }
    Player& player = Player::Get();
    player.GetData().rewards.push_back(reward->id);
    player.SaveData();
    GameUIController* ui = GameUIController::TryGet();
    // Without the game's UI there is nothing to present the reward, so the drops are applied
    // directly and the caller is told at once.
    if (!ui) {
        reward->Drop().ApplyDrops(true);
        return TakeOnClose()();
    }
    // The caller's callback travels with the reward as onDone, so it is left to the reward display
    // to report the end, not to this window.
    Reward shown{.drops = reward->Drop()};
    shown.onDone = TakeOnClose(); // the window goes before its present does
    shown.placeTag = GamePlaceTag::IDFA_WINDOW;
    shown.logType = "idfa_reward";
    shown.status = status;
    ui->ShowReward(std::move(shown));
}

} // namespace Quillmont::Game
