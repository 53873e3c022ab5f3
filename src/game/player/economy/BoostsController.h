#pragma once
#include "core/scheduler/Juggler.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/WalletData.h"

namespace Quillmont::Game {

struct BoostLibItem;

/// The player's boosts. Some may be used without limit for a while, by the device's clock.
class BoostsController final : public PlayerSubcontroller, public Core::IUpdateHandler {
public:
    static constexpr int UPDATE_SKIP_FRAME_COUNT = 59;

    Base::Event<int> OnCountChanged; ///< by the boost's id
    Base::Event<> OnTick, OnUnlimitedDisable;

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override;
    void Dispose() override { Clear(); }

    int GetBoostCount(int boostId) const;
    int GetTotalBoostsCount() const;
    void ChangeBoostData(int boostId, int delta, bool sendAction); ///< may fall below 0

    bool IsUnlimited() const; ///< any of them
    const Save::BoostItem* GetUnlimitedBoost(int boostId) const;
    int GetUnlimitedBoostDurationInMinutes(int boostId) const;
    void AddUnlimitedBoost(int boostId, int seconds);
    void GetUnlimitedBoostTimeStamp(); ///< finds out anew when the last one ends
    void CheckIsTimeEnd();             ///< ends those whose time is over

    bool IsBoostHasUsedOnce(int boostId) const;
    void AddBoostUsed(int boostId);
    /// One that the player may take into a level, rather one that there is; null when none is open yet.
    const BoostLibItem* GetHintBoost() const;

    void ActivateTimer();
    void DeactivateTimer();

private:
    void Update() override;
    Save::BoostItem* Find(int boostId) const;

    Save::BoostData* _boostData = nullptr;
    int _skipFrameCount = 0;
    bool _isTimerActive = false;
};

} // namespace Quillmont::Game
