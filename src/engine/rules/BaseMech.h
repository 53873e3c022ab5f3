#pragma once
#include "engine/rules/DispatchOrder.h"
#include "engine/rules/Fwd.h"
#include "engine/rules/LevelLoadingResult.h"
#include "engine/rules/MechRegistry.h"

namespace Quillmont::Match3 {

/// A rule of the game: the board, input, gravity, each kind of element. A round makes its mechs, then calls Load,
/// TryPostLoad until it answers OK, Start, and Dispose at the end; a mech serves one level. Every mech class has
/// a constant ID and a MechKind in its registry row.
class BaseMech {
public:
    BaseMech() = default;
    BaseMech(const BaseMech&) = delete;
    BaseMech& operator=(const BaseMech&) = delete;
    virtual ~BaseMech() = default;

    int Id() const { return _descriptor->id; }
    const MechDescriptor& Descriptor() const { return *_descriptor; }
    std::string_view Name() const { return _descriptor->name; }
    /// Names the mech in engine errors.
    std::string SenderTitle() const { return "m:" + std::string(Name()); }
    MechApi& Api() const { return *_api; }
    bool IsPostLoaded() const { return _isPostLoaded; }

    /// Reads the level data and puts the mech's things on the board, whose cells are there. Look up other mechs here.
    virtual void Load(Level&) {}
    /// NOT_READY to be asked again after the others; another code than OK refuses the level.
    virtual int TryPostLoad(Level&) { return LevelLoadingResultCode::OK; }
    virtual int StartOrder() const { return StartOrder::OTHERS; }
    virtual void Start() {}
    /// Lets go of what others hold: the mech is destroyed once all are disposed of.
    virtual void Dispose() {}

    /// For snapshots: names the fields that differ from one resting round to the next. See StateKeeper.h.
    virtual void KeepState(StateKeeper&) {}
    MechState SaveState();
    void LoadState(const MechState& state);

protected:
    /// For stabilizable mechs, after IsStable has changed.
    void HasBecomeStable();
    void HasBecomeUnstable();

private:
    friend class LevelRound;
    const MechDescriptor* _descriptor = nullptr;
    MechApi* _api = nullptr;
    bool _isPostLoaded = false;
};

} // namespace Quillmont::Match3
