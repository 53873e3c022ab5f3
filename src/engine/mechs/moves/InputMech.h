#pragma once
#include "engine/rules/MechApi.h"

namespace Quillmont::Match3 {

/// Every influence on a running round comes in here: it is logged with its time, which makes the replay, and handed to
/// the mech that performs it.
class InputMech final : public BaseMech, public IInputMech {
public:
    static constexpr int ID = MechId::INPUT;

    void Load(Level& level) override;
    void Start() override { _inputLockCount = 0; }
    void KeepState(StateKeeper& keeper) override;

    bool TryTriggerAction(const InputAction& action) override;
    const std::vector<InputActionLogItem>& GetActionLogItems() const override { return _actionLogItems; }
    void AddLockCount() override { ++_inputLockCount; }
    void RemoveLockCount() override { _inputLockCount = M3Math::Max(_inputLockCount - 1, 0); }
    bool IsInputEnabled() const override { return _inputLockCount == 0; }
    void SetInteractionLocks(bool nearbyPosAction, bool boostAction, bool dblTapAction) override;

    /// Whether the player may begin anything with this cell.
    bool TestPosIsGoodForSomeAction(GridCell pos) const;

private:
    bool TryPerformExecuteAction(const InputAction& action);
    bool TryPerformBoostAction(const InputAction& action);
    bool TryPerformDebugAction(const InputAction& action);

    std::vector<InputActionLogItem> _actionLogItems;
    std::span<IInputListenMech* const> _listenMechs;
    int _inputLockCount = 0;
    bool _nearbyPosActionLocked = false;
    bool _boostActionLocked = false;
    bool _dblTapActionLocked = false;
};

} // namespace Quillmont::Match3
