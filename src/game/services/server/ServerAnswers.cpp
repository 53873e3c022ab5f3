/*
 * Connects the game's interfaces for time, statistics, error reports, presents and saves to
 * requests of the server session. Give installs the first four and TakeBack removes them, while
 * the one for saves is made on request by MakeSyncGame. The classes keep no state of their own:
 * they look up the session, clock, player and screens at each call, because these may not exist
 * yet or may be gone.
 */
#include "game/services/server/ServerAnswers.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/DebugLogger.h"
#include "core/scheduler/Juggler.h"
#include "core/server/CoreRequests.h"
#include "core/util/InternetChecker.h"
#include "game/player/IServerPresents.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/LevelController.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/quests/QuestController.h"
#include "game/services/analytics/QuillmontAnalyticsService.h"
#include "game/services/device/OperatingSystem.h"
#include "game/services/server/GameRequestController.h"
#include "game/services/server/GameRequests.h"
#include "game/services/server/PingController.h"
#include "game/services/support/GameFeedback.h"
#include "game/shell/IGameScreens.h"
#include "game/shell/windows/AccountWindows.h"

namespace Quillmont::Game {
namespace {

/// Whoever asks without a session hears at once that it has failed.
template<class T, class OnResult>
void Answer(const RequestRef<T>& request, OnResult onResult) {
    // Without a request the callback runs before Answer returns, so callers must be ready for
    // that. The default result has no data and no success: GetData then passes null, and the
    // senders pass false.
    if (request) request->Handle(onResult);
    else onResult(Core::RequestResult<T>());
}

class ServerSync final : public ISyncGame {
    void GetData(int sessionId, Base::Action<const SyncGetDataResponse*> onDone) override {
        // The response belongs to the result and is only lent to onDone, which should copy what it
        // wants to keep.
        Answer(SyncGetDataRequest::Send(sessionId),
               [onDone](const Core::RequestResult<SyncGetDataResponse>& result) { onDone(result.data.get()); });
    }
    void SetData(const Upload& upload, Base::Action<bool> onDone) override {
        Answer(SyncSetDataRequest::Send(upload),
               [onDone](const Core::RequestResult<Core::StatResponse>& result) { onDone(result.isSuccess); });
    }
    void ChooseSave(const Save::PlayerData& local, const ResponseGame& server, Base::Action<bool> onChoice,
                    Base::Action<> onClosed) override {
        const GameRequestController* session = GameRequestController::TryGet();
        // Both saves are copied into shared objects, since the window stays open after the
        // caller's references may have ended.
        OpenVersionControlWindow(
            session ? session->SharedControl() : nullptr, std::make_shared<const Save::PlayerData>(local),
            std::make_shared<const ResponseGame>(server), std::move(onChoice), std::move(onClosed), true);
    }
    void ShowNewSave() override {
        // The restart is queued rather than run inside the caller, and the screens are looked up
        // only when its turn comes.
        Core::Juggler::EnqueueInMainThread([] {
            if (IGameScreens* screens = IGameScreens::TryGet()) screens->DoSoftRestart(false, true);
        });
    }
};

class ServerClock final : public IGameClock {
    std::int64_t ServerNow() const override {
        // Without a host the device's clock stands in for the server's. With one, 0 means that the
        // time is not known: there is no PingController, or no answer has reached it yet. Now is
        // inherited, and PingController builds its estimate on it.
        if (Core::ConfigurationData::Instance().Server().GetHostUrl().empty()) return Now();
        const PingController* clock = PingController::TryGet();
        return clock ? clock->ApproximateServerTimeSec() : 0;
    }
    void AskServer(Base::Action<> onAnswer) const override {
        if (!Core::InternetChecker::IsConnectionAvailable()) return onAnswer();
        // The result is dropped, so onAnswer tells only that the attempt is over, not that it
        // worked. The time itself arrives through PingController, which listens to the session.
        Answer(PingRequest::Send(), [onAnswer](const Core::RequestResult<Core::StatResponse>&) { onAnswer(); });
    }
};

class StatisticsServer final : public IStatisticsServer {
    void Send(const std::string& records, Base::Action<bool> onDone) override {
        Answer(StatRequest::Send(records, false),
               [onDone](const Core::RequestResult<Core::StatResponse>& result) { onDone(result.isSuccess); });
    }
};

class ErrorReports final : public Core::IErrorReportGame {
    void FillForm(Core::LogForm& form) const override {
        // Kept in a static member, so the last request can be reported even when there is no
        // session any more.
        const Core::SendRequestInfo& last = Core::RequestController::LastSendRequestInfo;
        form.web = last.web;
        form.pid = last.pid;
        form.method = last.method;
        form.duration = last.duration;
        form.generation = last.generation;
        form.clientStamp = IGameClock::Get().Now();
        FillScreen(form);
        FillPlayer(form);
    }
    static void FillScreen(Core::LogForm& form) {
        const IGameScreens* screens = IGameScreens::TryGet();
        if (!screens || !screens->CurrentScreen()) return;
        form.scene = screens->CurrentScreen()->Name();
        if (const std::string name = screens->ScreenForLog(); !name.empty()) form.current_scene = name;
    }
    static void FillPlayer(Core::LogForm& form) {
        Player* player = Player::TryGet();
        // An error may be logged while the player is still being set up, so each part is checked
        // by itself, and what is not there leaves its field in the form as it was.
        if (!player || !player->Settings) return;
        const Save::PlayerData& data = player->GetData();
        form.uid = GameFeedback::PlayerNumber();
        form.session_id = static_cast<std::uint32_t>(data.sessionId);
        form.registerStamp = data.registerStamp;
        if (player->Levels) form.level = player->Levels->CurrentLevelOrder();
        if (player->Quests) form.quest = static_cast<std::uint32_t>(player->Quests->CompletedQuestsCount());
    }
    std::string InternalId() const override {
        const Player* player = Player::TryGet();
        return player && player->Settings ? player->Settings->InternalId() : std::string();
    }
    std::string LibraryVersion() const override {
        return GameLibraryController::GetCurrentVersionForLog().value_or("");
    }
    std::string GameVersion() const override { return OperatingSystem::GameVersion(); }
    std::string ExternalPlatformName() const override { return OperatingSystem::ExternalPlatformName(); }

    void SendLog(const std::string& index, const std::string& type, const std::string& document,
                 Base::Action<bool> onDone) override {
        Answer(Core::LogRequest::Send(index, type, document, GameRequestController::GetOnServerErrorAction()),
               [onDone](const Core::RequestResult<Core::StatResponse>& result) { onDone(result.isSuccess); });
    }
};

/// Presents from the makers of the game. One that this version can't hand out whole waits for a newer one.
class ServerPresents final : public IServerPresents {
    std::vector<AdminReward> AdminRewards() const override {
        std::vector<AdminReward> presents;
        if (const GameRequestController* session = GameRequestController::TryGet())
            for (const AuthorizeResponse::ResponseReward& reward : session->rewards)
                Platform::Loop::Guard("present", [&] {
                    // The drops are converted before anything is added, so a present that throws
                    // leaves no half entry in the list, and the others still come through. It
                    // stays among the session's rewards, for it was not reported as taken.
                    presents.push_back({reward.id, reward.title, reward.text, Drops(reward.drop)});
                });
        return presents;
    }
    void TellAdminRewardTaken(int id) const override {
        GameRequestController* session = GameRequestController::TryGet();
        if (!session) return;
        // Removed here first, without waiting for the server, so that AdminRewards does not offer
        // it again in this session even if the request fails. Without a session nothing is removed
        // or sent.
        std::erase_if(session->rewards, [id](const auto& reward) { return reward.id == id; });
        TakeRewardsRequest::Send({&id, 1});
    }
};

} // namespace

std::shared_ptr<ISyncGame> ServerAnswers::MakeSyncGame() { return std::make_shared<ServerSync>(); }

void ServerAnswers::Give() {
    // Whatever is installed here needs its counterpart in TakeBack, or it would stay in place
    // after the others are gone.
    IGameClock::Set(std::make_shared<ServerClock>());
    IStatisticsServer::Set(std::make_shared<StatisticsServer>());
    Core::DebugLogger::SetGame(std::make_shared<ErrorReports>());
    IServerPresents::Set(std::make_shared<ServerPresents>());
}

void ServerAnswers::TakeBack() {
    IGameClock::Set(nullptr);
    IStatisticsServer::Set(nullptr);
    Core::DebugLogger::SetGame(nullptr);
    IServerPresents::Set(nullptr);
}

} // namespace Quillmont::Game
