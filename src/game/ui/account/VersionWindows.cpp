/*
 * Lets the player settle which of two saves to keep, and offers a way to support.
 * VersionControlWindow shows both saves, and a click on either opens VersionAlertWindow with the
 * chosen one. There a word from a dictionary must be typed before the answer can be yes; a yes
 * comes back to Choose, which reports the choice, closes the window and tells the caller. A no
 * leaves both saves on view. Their texts come from the response control, whereas ToSupportWindow,
 * which stands apart from this exchange, takes its own from Locale.
 */
#include "game/ui/account/VersionWindows.h"
#include "base/Text.h"
#include "core/logging/DebugLogger.h"
#include "core/util/TimeUtil.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/save/PlayerData.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/services/server/GameResponses.h"
#include "game/services/support/GameFeedback.h"
#include "game/shell/windows/AccountWindows.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

namespace {

constexpr std::size_t SOFT = 0, HARD = 1; ///< places among the currencies of a save

// A save may hold fewer currencies than are asked for, and a missing one counts as 0. With one
// entry, HARD (1) is not below the size 1, so the result is 0 and nothing is read past the end.
int CountOf(const Save::PlayerData& data, std::size_t currency) {
    const auto& counts = data.moneyData.currencyCounts;
    return currency < counts.size() ? counts[currency].count : 0;
}

// Puts exactly one space between label and date when the label has at most one at its end:
// "Saved:" and "Saved: " give the same text.
std::string DateText(const std::string& label, std::int64_t seconds) {
    const std::string date = Core::TimeUtil::GetDateTimeFormat(seconds, false, "{2}.{1}.{0}");
    return label + (label.ends_with(' ') ? "" : " ") + date;
}

/// What is reported of a choice.
struct SyncProgressLogData {
    std::string select;
    std::vector<std::uint32_t> local, remote;
    // Gives each member its key for Base::ToJson, so a member added to the struct must be added
    // here to reach the log.
    void Fields(Base::JsonFields& f) { f("select", select)("local", local)("remote", remote); }
};

// The numbers carry no names, so their order is the format: time, level, hard, soft. A save at
// level 12 with 400 soft and 30 hard gives {timestamp, 12, 30, 400}. Hard comes before soft here,
// the reverse of their places in the save.
std::vector<std::uint32_t> ProgressOf(std::uint32_t timestamp, const Save::PlayerData& data) {
    return {timestamp, data.levels.currentLevelOrder, static_cast<std::uint32_t>(CountOf(data, HARD)),
            static_cast<std::uint32_t>(CountOf(data, SOFT))};
}

} // namespace

// --- Two saves

DECLARE_COMPONENT(VersionControlItem, Component) {
    type.Field("date", &VersionControlItem::_date)
        .Field("level", &VersionControlItem::_level)
        .Field("coinCurrency", &VersionControlItem::_coinCurrency)
        .Field("keyCurrency", &VersionControlItem::_keyCurrency);
}

void VersionControlItem::Load(const std::string& dateLocale, const Save::PlayerData& data) {
    _date->SetText(dateLocale);
    _level->SetText(std::to_string(data.levels.currentLevelOrder));
    _keyCurrency->SetText(std::to_string(CountOf(data, SOFT)));
    _coinCurrency->SetText(std::to_string(CountOf(data, HARD)));
}

DECLARE_COMPONENT(VersionControlWindow, Ui::Window) {
    type.Field("leftSelectBtn", &VersionControlWindow::_leftSelectBtn)
        .Field("rightSelectBtn", &VersionControlWindow::_rightSelectBtn)
        .Field("descriptionLabel", &VersionControlWindow::_descriptionLabel)
        .Field("leftItem", &VersionControlWindow::_leftItem)
        .Field("rightItem", &VersionControlWindow::_rightItem);
}

void VersionControlWindow::Load(ControlRef responseControl, PlayerDataRef local,
                                std::shared_ptr<const ResponseGame> remote, Action<bool> callback, Action<> onClosed) {
    constexpr int MILLISECONDS = 1000;
    // Clicks on the hider, the close trigger and the close button are all shut off, because the
    // caller needs a decision between the saves.
    SetClosedByHiderClick(false);
    SetClosedByTriggered(false);
    Dummy().closeButton->Owner().SetActive(false);
    _callback = std::move(callback);
    OnceClosed([onClosed](Ui::BaseWindow&) { onClosed(); });
    _responseControl = std::move(responseControl);
    _localData = std::move(local);
    // Points at the save inside the response while sharing ownership of the whole response, so the
    // save stays valid as long as _remoteData is held. The response must carry syncData, which is
    // not checked here.
    _remoteData = {remote, &*remote->syncData};
    // The local save is dated by the clock at the moment of opening, not by a time stored in it.
    _localTimestamp = static_cast<std::uint32_t>(IGameClock::Get().Now());
    // The stamp comes in milliseconds and is kept in whole seconds: 1700000000123 becomes
    // 1700000000.
    _remoteTimestamp = static_cast<std::uint32_t>(remote->lastSyncStamp / MILLISECONDS);

    // Reads the member because the parameter was moved from above. The texts are copied, and
    // versionControl must be present.
    const auto texts = *InitControlData::WindowData::For(_responseControl.get()).versionControl;
    Dummy().title->SetText(texts.title);
    _descriptionLabel->SetText(texts.description);
    _leftSelectBtn->SetText(texts.selectBtn);
    _rightSelectBtn->SetText(texts.selectBtn);
    _leftItem->Load(DateText(texts.date, _localTimestamp), *_localData);
    _rightItem->Load(DateText(texts.date, _remoteTimestamp), *_remoteData);
}

void VersionControlWindow::AttachListeners() {
    Window::AttachListeners();
    for (const auto& button : {_leftSelectBtn, _rightSelectBtn})
        ListenTo(*button, Bind(this, &VersionControlWindow::OnSelectClick));
}

void VersionControlWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _callback = nullptr;
    _responseControl = nullptr;
    _localData = _remoteData = nullptr;
}

// A click settles nothing yet; it only opens the alert for that side. If the answer is no, this
// window stays as it was and either side can be picked again.
void VersionControlWindow::OnSelectClick(Ui::BaseButton& button) {
    const bool isLocal = &button == _leftSelectBtn.TryGet();
    const auto onAnswer = Bind(this, [this, isLocal](bool isConfirmed) {
        if (isConfirmed) Choose(isLocal);
    });
    OpenVersionAlertWindow(_responseControl, isLocal ? _localData : _remoteData, onAnswer, false);
}

void VersionControlWindow::Choose(bool isLocal) {
    // Must come before Close, since the report reads both saves and ClearOnDestroy lets go of
    // them.
    Report(isLocal);
    // Taken out of the member first, so that the clearing of _callback on destruction cannot lose
    // it. The caller is told only after Close has been called.
    const Action<bool> callback = std::exchange(_callback, nullptr);
    Close();
    callback(isLocal);
}

void VersionControlWindow::Report(bool isLocal) const {
    auto event = Records::SyncProgressMetaData(isLocal);
    event.progress_local = ProgressOf(_localTimestamp, *_localData);
    event.progress_remote = ProgressOf(_remoteTimestamp, *_remoteData);
    // Copies from the event, so it has to be built before the event is moved into the analytics
    // call below. The debug logger may be absent; the analytics event is sent either way.
    SyncProgressLogData report{event.status, event.progress_local, event.progress_remote};
    if (Core::DebugLogger* logger = Core::DebugLogger::Instance())
        logger->CustomLog(Base::ToJson(report), "syncSelect");
    GameAnalyticsController::LogEvent(std::move(event));
}

// --- Surely?

DECLARE_COMPONENT(VersionAlertWindow, Ui::Window) {
    type.Field("confirmLabel", &VersionAlertWindow::_confirmLabel)
        .Field("lvlCount", &VersionAlertWindow::_lvlCount)
        .Field("hardCount", &VersionAlertWindow::_hardCount)
        .Field("softCount", &VersionAlertWindow::_softCount)
        .Field("okLabel", &VersionAlertWindow::_okLabel)
        .Field("inputField", &VersionAlertWindow::_inputField)
        .Field("cancelBtn", &VersionAlertWindow::_cancelBtn)
        .Field("confirmBtn", &VersionAlertWindow::_confirmBtn);
}

void VersionAlertWindow::Load(ControlRef responseControl, PlayerDataRef data, Action<bool> callback) {
    SetClosedByHiderClick(false);
    _callback = std::move(callback);
    // A copy that is not const, so that the dictionary can be moved out of it into the member. The
    // labels are needed only during Load, the dictionary on every change of the text.
    auto texts = *InitControlData::WindowData::For(responseControl.get()).versionAlert;
    _confirmationDictionary = std::move(texts.confirmationDictionary);
    Dummy().title->SetText(texts.title);
    _confirmLabel->SetText(texts.confirmLabel);
    _okLabel->SetText(texts.okLabel);
    _cancelBtn->SetText(texts.cancelBtn);
    _confirmBtn->SetText(texts.confirmBtn);
    _lvlCount->SetText(std::to_string(data->levels.currentLevelOrder));
    _softCount->SetText(std::to_string(CountOf(*data, SOFT)));
    _hardCount->SetText(std::to_string(CountOf(*data, HARD)));
    _inputField->SetText("");
    // Sets the confirm button to match the cleared field directly, without relying on SetText to
    // raise the changed event.
    OnTextChanged("");
}

void VersionAlertWindow::AttachListeners() {
    ListenTo(_inputField->changed, Bind(this, &VersionAlertWindow::OnTextChanged));
    ListenTo(*_confirmBtn, Bind(this, &VersionAlertWindow::OnConfirmClick));
    ListenTo(*_cancelBtn, Bind(this, &VersionAlertWindow::OnCloseClick));
}

void VersionAlertWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _callback = nullptr;
}

// The whole text must equal one of the words, though case does not matter: with "Delete" in the
// dictionary, "DELETE" passes and "Delet" does not. An empty dictionary accepts nothing, so the
// choice could then only be refused.
bool VersionAlertWindow::Validate(const std::string& text) const {
    return std::ranges::any_of(_confirmationDictionary,
                               [&](const std::string& word) { return Base::EqualsIgnoreCase(word, text); });
}

/// The button shows whether the word is right.
void VersionAlertWindow::OnTextChanged(const std::string& text) {
    if (Validate(text)) _confirmBtn->Unlock();
    else _confirmBtn->Lock();
}

void VersionAlertWindow::OnConfirmClick(Ui::BaseButton&) {
    // Checks the field again as it stands at the click, so a yes does not hang on the lock state
    // of the button alone.
    if (Validate(_inputField->Text())) Answer(true);
}

void VersionAlertWindow::Answer(bool isConfirmed) {
    // The callback runs before this window closes. After a yes to the selection window, Choose has
    // therefore already called Close on that window when this one follows.
    std::exchange(_callback, nullptr)(isConfirmed);
    Close();
}

// --- Support

DECLARE_COMPONENT(ToSupportWindow, Ui::Window) {
    type.Field("description", &ToSupportWindow::_description)
        .Field("notNowBtn", &ToSupportWindow::_notNowBtn)
        .Field("contactUsBtns", &ToSupportWindow::_contactUsBtns);
}

void ToSupportWindow::Load(Action<> onDone) {
    Dummy().title->SetText(Locale("rate.support.title"));
    _description->SetText(Locale("rate.support.description"));
    _notNowBtn->SetText(Locale("rate.support.notNowBtn"));
    for (std::size_t i = 0; i < _contactUsBtns.size(); ++i) {
        _contactUsBtns[i]->SetText(Locale("rate.support.contactUsBtn"));
        // The index in the list is the numeric value of the design, so the buttons must be listed
        // in that order: GreenBtn shows the first, OrangeBtn the second. The design is read only
        // here, so a change made while the window is open shows at the next Load.
        _contactUsBtns[i]->Owner().SetActive(i == static_cast<std::size_t>(_design));
    }
    // Runs on every close, whether the player wrote to support or not, and does not tell the
    // caller which.
    OnceClosed([onDone](Ui::BaseWindow&) { onDone(); });
}

void ToSupportWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_notNowBtn, Bind(this, &ToSupportWindow::OnCloseClick));
    // Hidden buttons are tied as well, so this need not know which design is in use.
    for (const auto& button : _contactUsBtns) ListenTo(*button, Bind(this, &ToSupportWindow::OnContactClick));
}

void ToSupportWindow::OnContactClick(Ui::BaseButton&) {
    GameFeedback::Open(Locale("rate.support.mailPrefix"));
    Close();
}

} // namespace Quillmont::Game
