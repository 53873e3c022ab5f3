#pragma once
#include "core/scheduler/Juggler.h"
#include "game/player/events/BaseEventController.h"
#include <array>

namespace Quillmont::Game {

class BattlePassDecorEventController;
class CollectionEventController;
class GachaEventController;
class MegaBoostEventController;
class MysteryCaseEventController;
class StickerAlbumEventController;
struct LevelLibItem;

/// The live events: `Player::Get().Events`. All that begins, ends or is loaded does so once in 60 frames, one event
/// after another in the order of their kinds.
class EventsController final : public PlayerSubcontroller, public Core::IUpdateHandler {
public:
    static constexpr int UPDATE_SKIP_FRAME_COUNT = 59;

    EventsController();
    ~EventsController() override;

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override;
    void Dispose() override;

    /// What all events mean by now: the server's time as of the last look at it; the device's before the first one, or
    /// without a player.
    static int CurrentTime();
    /// It is the server's, and no running event would only begin later.
    static bool IsTimeKnown();

    BaseEventController* GetEventController(EventType type) const; ///< null for a kind that does not exist
    MysteryCaseEventController& MysteryCaseEvent() const;
    CollectionEventController& CollectionEvent() const;
    StickerAlbumEventController& StickerAlbumEvent() const;
    BattlePassDecorEventController& BattlePassDecorEvent() const;
    MegaBoostEventController& MegaBoostEvent() const;
    GachaEventController& GachaEvent() const;

    // Levels of the story.

    void OnLevelStarted(const LevelLibItem& level);
    bool OnLevelWon(const LevelLibItem& level); ///< whether it brought a sticker
    void OnLevelEnded();                        ///< however it was

private:
    using Events = std::vector<BaseEventController*>;

    void Update() override;
    void TryChangeEventsState();
    bool IsAnyAheadOf(int time) const;
    bool MayJudgeBy(int time) const;
    bool TestEventActivityAllowed(const BaseEventController& event) const;
    void CheckActiveStates();
    void CheckInactiveStates();
    void ActiveAndInactiveEventsOnInit();
    void LoadBundles();
    void StopTimer();

    std::vector<std::unique_ptr<BaseEventController>> _events; ///< in the order of their kinds
    Events _activeEvents, _inactiveEvents;                     ///< in the order in which they became so
    int _skipFrameCount = 0;
    bool _isTimerActive = false;
    bool _tryTakenCasheBundles = false; ///< looked on the device for what may be seen without a connection
    int _cachedServerTime = -1;         ///< -1 before the first look
};

} // namespace Quillmont::Game
