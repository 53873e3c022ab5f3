#pragma once
#include "core/scheduler/Juggler.h"
#include "game/player/PlayerSubcontroller.h"
#include "game/player/passes/BattlePass.h"
#include "game/player/quests/PriorityOrderingAlgorithm.h"
#include "game/player/rules/Targeting.h"

namespace Quillmont::Game {

/// All battle passes. One regular and one short pass run at a time; when one has ended, the next of its kind begins,
/// and what the player had earned and not taken waits for the way home.
class BattlePassController final : public PlayerSubcontroller,
                                   public Core::IUpdateHandler,
                                   public IRunningPasses,
                                   public IHomePasses {
public:
    using PassRef = std::shared_ptr<BattlePass>;
    static constexpr int UPDATE_SKIP_FRAME_COUNT = 59;

    BattlePassController();
    ~BattlePassController() override;

    /// The current ones: waiting for their bundles, or active.
    PassRef Regular, Short;
    const PassRef& Current(bool isShort) const { return isShort ? Short : Regular; }
    /// Those that are active, the short one first.
    std::vector<PassRef> ActivePasses() const;
    Base::Event<BattlePass&> OnRegularBattlePassActivated, OnShortBattlePassActivated;

    void ReloadData(Save::PlayerData& newData) override;
    void Clear() override;
    void Init() override;
    void Dispose() override;

    // Levels.

    void OnLevelStarted();
    void OnLevelWin(int currencyMultiplier);

    /// The golden pass was paid for, maybe before the game was started the last time.
    void OnPackBought(int packId);

    // What passes that have ended still owe.

    const std::vector<DropData>& GetPendingBattlePassDrops() const { return _battlePassData->pendingBattlePassDrops; }
    void Owe(const std::vector<DropData>& drops); ///< as well: the player gets them with the rest
    void ClearPendingBattlePassDrops(std::optional<int> clearCount = {});

    // The rules by which passes begin.

    int BaseBattlePassOrder() const { return _battlePassData->currentBaseBattlePassOrder; }
    void SetBaseBattlePassOrder(int order);
    bool IsNextRegular(const BattlePass& pass) const;
    /// None of those that could begin on that day comes before it.
    bool IsFirstShort(const BattlePass& pass, int month, int day) const;

    // For others.

    std::vector<IRunningPasses::Pass> RunningPasses() const override;
    IHomePass* Pass(bool isShort) const override { return Current(isShort).get(); }
    std::vector<Drops> TakePendingPassDrops(int atMost) override;
    bool HasPendingPassDrops() const override;

private:
    PassRef& Slot(const BattlePass& pass) { return pass.Type == BattlePassType::Short ? Short : Regular; }
    std::vector<int>& Finished(const BattlePass& pass) const;
    void InitKind(BattlePassType type);
    void PrepareForActivation(const PassRef& pass);
    void OnBundlesLoaded(BattlePass& pass, bool isSuccess);
    void Update() override;
    bool MayJudgeBy(std::int64_t serverTime) const;
    bool IsKept(BattlePassType type, std::int64_t serverTime) const;
    void TryBegin(BattlePassType type, std::int64_t serverTime);
    void OnBattlePassStateChanged(BattlePass& pass, BattlePassState state);
    void StopUpdates();

    std::vector<PassRef> _battlePasses; ///< in the order of the library
    PriorityOrderingAlgorithm _priorityOrderingAlgorithm;
    Save::BattlePassSaveData* _battlePassData = nullptr;
    int _skipFrameCount = 0;
    bool _isTimerActive = false;
};

} // namespace Quillmont::Game
