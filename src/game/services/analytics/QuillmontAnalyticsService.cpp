/*
 * Collects analytics records as JSON strings and sends them in batches to the game's own server.
 * HandleCustom notes a record in _inProcessLogs and passes it to Send, at once or through the
 * delayed queue; OnSent then strikes it out or moves it to _pendingLogs. A later success or a
 * change to a working network brings pending records back into the queue. SaveToFile writes both
 * lists on pause and quit, and Initialize reads them at the next start.
 */
#include "game/services/analytics/QuillmontAnalyticsService.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/util/InternetChecker.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/analytics/GameEventData.h"
#include "platform/files/Files.h"
#include "platform/net/Reachability.h"
#include <algorithm>
#include <unordered_set>

namespace Quillmont::Game {
namespace {

namespace Event = GameEventName;

/// These are for others.
constexpr std::string_view NOT_SENT[] = {Event::QuestWindowInApp,
                                         Event::PaidAd,
                                         Event::Purchase,
                                         Event::AdWatching,
                                         Event::AdImpression,
                                         Event::MonetizationReward,
                                         Event::BattlePassShortGrandPrizeData,
                                         Event::BattlePassShortBoughtItem,
                                         Event::BattlePassShortHint,
                                         Event::BattlePassShortDecorsPreview};

/// They must arrive even when the game is closed right after.
bool IsUrgent(std::string_view name) { return name == Event::Sessions || name.ends_with("_IN_APP"); }

std::string FilePath() { return Platform::Files::DataFolder() + "/" + QuillmontAnalyticsService::FILE_NAME; }

/// Counts: of two equal records one may stay.
void Remove(std::vector<std::string>& from, const std::vector<std::string>& logs) {
    // Each record strikes out one match at most: A, A, B without A leaves A, B. One that is not
    // found is passed over.
    for (const std::string& log : logs)
        if (const auto found = std::ranges::find(from, log); found != from.end()) from.erase(found);
}

} // namespace

QuillmontAnalyticsService::~QuillmontAnalyticsService() {
    Core::Juggler::RemovePauseHandler(*this);
    Core::Juggler::RemoveQuitHandler(*this);
    Core::Juggler::StopRoutine(_afterDelayLoop);
}

void QuillmontAnalyticsService::Initialize() {
    Base::Log::Info("Initialize QuillmontAnalyticsService");
    Core::Juggler::AddPauseHandler(*this);
    Core::Juggler::AddQuitHandler(*this);
    SendPreviousPendingLogs();
    _online = Platform::Reachability::OnChanged().Subscribe(Bind(this, [this](Platform::EReachability kind) {
        if (kind != Platform::EReachability::None) SendPending();
    }));
}

// Never 0, on which the loops that step by this size rely: without a client, or with 0 or less in
// it, the default counts.
std::size_t QuillmontAnalyticsService::MaxLogSize() {
    const ControlClient* client = ControlLibrary::Client();
    const int size = client ? client->maxJsonItemCountForSend : 0;
    return size > 0 ? static_cast<std::size_t>(size) : DEFAULT_BATCH_SIZE;
}

void QuillmontAnalyticsService::HandleCustom(Records::GameEventData& record) {
    if (std::ranges::find(NOT_SENT, record.Name) != std::end(NOT_SENT)) return;
    const std::string& log = record.GetJson();
    if (log.empty()) return;
    // Noted before any sending, because OnSent strikes it out here and a pause saves what it finds
    // in this list.
    _inProcessLogs.push_back(log);
    if (IsUrgent(record.Name)) Send({log});
    else SendAfterDelay(log);
}

void QuillmontAnalyticsService::SendAfterDelay(std::string log) {
    // Queued before the routine starts, since that ends on an empty queue. A running one takes the
    // record along later.
    _afterDelayLogs.push_back(std::move(log));
    if (!_afterDelayLoop) _afterDelayLoop = Core::Juggler::StartRoutine(SendBatches());
}

Platform::Routine QuillmontAnalyticsService::SendBatches() {
    while (!_afterDelayLogs.empty()) {
        // The wait comes first, so that records of these seconds share a request. With a size of
        // 5, 12 records leave as 5, 5 and 2, after about 3, 6 and 9 seconds.
        co_await Platform::Wait{BATCH_SECONDS};
        const auto end =
            _afterDelayLogs.begin() + static_cast<std::ptrdiff_t>(std::min(MaxLogSize(), _afterDelayLogs.size()));
        Logs batch(_afterDelayLogs.begin(), end);
        _afterDelayLogs.erase(_afterDelayLogs.begin(), end);
        Send(std::move(batch));
    }
    // The empty handle lets SendAfterDelay start a new routine; otherwise later records would stay
    // in the queue.
    _afterDelayLoop = {};
}

void QuillmontAnalyticsService::Send(Logs logs) {
    if (!Core::InternetChecker::IsConnectionAvailable()) return OnSent(logs, false);
    // The logs are JSON already: {"a":1} and {"b":2} become [{"a":1},{"b":2}]. Joined before the
    // callback takes them over.
    const std::string message = "[" + Base::Join(logs, ",") + "]";
    IStatisticsServer::Get().Send(message,
                                  Bind(this, [this, logs = std::move(logs)](bool done) { OnSent(logs, done); }));
}

void QuillmontAnalyticsService::OnSent(const Logs& logs, bool isSuccessful) {
    Remove(_inProcessLogs, logs);
    // A failure starts no new try by itself: the records wait for the next success or change of
    // network, so a dead server is not asked in a circle.
    if (!isSuccessful) return AddPending(logs);
    // SaveToFile may have copied them here during the request; left in, they would be sent again.
    Remove(_pendingLogs, logs);
    SendPending(); // somebody hears us, which may be news
}

void QuillmontAnalyticsService::AddPending(const Logs& logs) {
    for (const std::string& log : logs)
        if (std::ranges::find(_pendingLogs, log) == _pendingLogs.end()) _pendingLogs.push_back(log);
    // The oldest are at the front: with 3005 waiting, the first 5 go.
    if (_pendingLogs.size() > MOST_PENDING)
        _pendingLogs.erase(_pendingLogs.begin(), _pendingLogs.end() - static_cast<std::ptrdiff_t>(MOST_PENDING));
}

/// Since the last pause some may be on their way again, or wait for it: those stay.
void QuillmontAnalyticsService::SendPending() {
    if (_pendingLogs.empty()) return;
    // These are views into _inProcessLogs, so the pushes to it must come after the partition.
    const std::unordered_set<std::string_view> onTheirWay(_inProcessLogs.begin(), _inProcessLogs.end());
    // Those on their way move to the front and stay. With A, B, C pending and B on its way, A and
    // C go to the queue.
    const auto rest =
        std::ranges::stable_partition(_pendingLogs, [&](const std::string& log) { return onTheirWay.contains(log); });
    Logs logs(std::make_move_iterator(rest.begin()), std::make_move_iterator(rest.end()));
    _pendingLogs.erase(rest.begin(), rest.end());
    for (std::string& log : logs) {
        _inProcessLogs.push_back(log);
        SendAfterDelay(std::move(log));
    }
}

void QuillmontAnalyticsService::HandlePause(bool pauseStatus) {
    if (pauseStatus) SaveToFile();
}

void QuillmontAnalyticsService::SaveToFile() {
    Base::Log::Info("Save PendingLogs by path:" + FilePath());
    // Records without an answer are saved too, as the game may end before it comes. They also stay
    // in _inProcessLogs, so a resumed game goes on with them.
    AddPending(_inProcessLogs);
    try {
        // Written even when nothing waits: the empty text replaces old records, which the next
        // start would send again.
        Platform::Files::Write(FilePath(), Base::Join(_pendingLogs, SEPARATOR));
    } catch (const std::exception& failure) {
        Base::Log::Error(Base::Format("QuillmontAnalyticsService SaveToFile exception : {0}", failure.what()));
    }
}

void QuillmontAnalyticsService::SendPreviousPendingLogs() {
    const std::string text = Platform::Files::TryRead(FilePath()).value_or("");
    if (text.empty()) return;
    Logs logs;
    // Text after the last separator counts too: "A{,}B" gives A and B, while "A{,}" gives A and an
    // empty one, which is removed below.
    for (std::size_t at = 0; at <= text.size();) {
        const std::size_t end = std::min(text.find(SEPARATOR, at), text.size());
        logs.push_back(text.substr(at, end - at));
        at = end + SEPARATOR.size();
    }
    if (const auto empty = std::erase(logs, "")) {
        Base::Log::Warning(Base::Format("SendPreviousPendingLogs separatedLogs count: {0}", logs.size()));
        Base::Log::Error(Base::Format("SendPreviousPendingLogs empty logs exist. Count: {0}", empty));
    }
    // Noted before the first Send, so that a batch which fails or succeeds at once finds its
    // records here.
    _inProcessLogs.insert(_inProcessLogs.end(), logs.begin(), logs.end());
    for (std::size_t at = 0; at < logs.size(); at += MaxLogSize())
        Send(Logs(logs.begin() + static_cast<std::ptrdiff_t>(at),
                  logs.begin() + static_cast<std::ptrdiff_t>(std::min(at + MaxLogSize(), logs.size()))));
}

} // namespace Quillmont::Game
