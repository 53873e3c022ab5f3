#pragma once
#include "engine/rules/BaseMech.h"
#include "engine/rules/MainMechs.h"
#include "engine/rules/interfaces/BoostInterfaces.h"
#include "engine/rules/interfaces/CellInterfaces.h"
#include "engine/rules/interfaces/ElementInterfaces.h"
#include "engine/rules/interfaces/GoalInterfaces.h"
#include "engine/rules/interfaces/HitInterfaces.h"
#include "engine/rules/interfaces/MoveInterfaces.h"
#include "engine/rules/interfaces/StabilityInterfaces.h"
#include "engine/rules/interfaces/TileInterfaces.h"
#include <concepts>
#include <vector>

namespace Quillmont::Match3 {

/// The mechs with one capability, in the order in which they are added. Plain arrays: every file of the engine reads
/// this header, and each kind of vector would cost all of them time.
template<class C>
struct CapabilityList {
    static constexpr int CAPACITY = 96; ///< the registry has fewer rows

    C* mechs[CAPACITY];
    int ids[CAPACITY];
    int count = 0;
};

/// The mechs of a round by what they can do.
template<class... Capability>
class CapabilityLists : CapabilityList<Capability>... {
public:
    template<class Mech>
    void Add(Mech& mech) {
        (AddTo<Capability>(mech), ...);
    }
    template<class C>
    std::span<C* const> Get() const {
        const CapabilityList<C>& list = *this;
        return {list.mechs, static_cast<std::size_t>(list.count)};
    }
    template<class C>
    std::span<const int> GetIds() const {
        const CapabilityList<C>& list = *this;
        return {list.ids, static_cast<std::size_t>(list.count)};
    }
    template<class C>
    C* Find(int mechId) const {
        const CapabilityList<C>& list = *this;
        for (int i = 0; i < list.count; ++i)
            if (list.ids[i] == mechId) return list.mechs[i];
        return nullptr;
    }
    void Clear() { ((static_cast<CapabilityList<Capability>&>(*this).count = 0), ...); }

private:
    template<class C, class Mech>
    void AddTo(Mech& mech) {
        static_assert(std::is_base_of_v<C, Mech> == std::is_convertible_v<Mech*, C*>,
                      "the mech names an interface that another of its interfaces brings along");
        if constexpr (std::is_base_of_v<C, Mech>) {
            CapabilityList<C>& list = *this;
            list.mechs[list.count] = &mech;
            list.ids[list.count++] = Mech::ID;
        }
    }
};

/// Every interface that mechs are found by. A new one is added here, and nowhere else.
using AllCapabilities = CapabilityLists<
    // the course of the round
    IUpdatableMech, IStabilizableMech, IDestabilizationReactMech, IStabilizationReactMech, IProgressionReactMech,
    ITurnReactMech, IInputListenMech,
    // tiles
    ITileFixStateReactMech, ITileKillListenMech, ITileMovingListenMech, ITileExchangeListenMech,
    ITileSpawnOrReplaceAffectMech, ITileOwnMech, ITileGeneratingMech, ISimpleTileSpawnAtStartAffectMech,
    ITilePaintReactMech, IBubbleSupportMech, IShuffleAffectMech,
    // cells
    IFixTilesInCellAffectMech, IFixTilesInCellPossibilityReactMech, IMoveTilesAtCellPossibilityReactMech,
    IStateInCellUpdatableMech, ICellsHidingMech, IHidingMech, IHinderingMech, ICellTileSlotOccupyMech,
    IActivityAffectMech, IMultiCellObjectOwnMech, IColorGroupObjectOwnMech,
    // hits
    ICellHitReactMech, IDirectionHitReactMech, IWeakHitSenseMech, ITileHitAffectMech,
    // moves
    INearbyPosActionReactMech, INearbyPosActionStableAffectMech, INearbyPosActionTemporaryAffectMech,
    IBoostTileTriggerActionReactMech, IBoostTileTriggerActionBlockMech, ISwapResultAffectMech,
    IGravityMovingTemporaryAffectMech, IGravityRouteAffectMech, IMatchBonusTileCreateMech, IMatchWeakHitAffectMech,
    // boosts and goals
    IBoostTileMech, IParquetCarryMech, IParquetPassageAffectMech, IBoostActionAffectMech, IGloveAffectMech,
    IColorBombAndBoostTileProtectMech, IGoalProvideMech, IGoalDestinationMech, IGoalReactMech,
    // elements among themselves
    IRobotAffectMech, IRobotReactMech, ITvAffectMech, ILollipopBoxAffectMech, ILollipopAffectMech, IKiteLiftAffectMech,
    IConveyorMovingAffectMech, IConveyorMovingReactMech, ISpreadableElementSpawnAffectMech, IGrassSpawnAffectMech,
    // the main mechs
    IInputMech, INearbyPosActionMech, IBoostTileTriggerActionMech, IGravityMech, ISwapMech, IHitMech, IMatchMech,
    ISpawnMech, IShuffleMech, ITurnMech, IGoalMech, IFinishMech, IFailProlongMech, IMagicTimeMech, IStartBonusMech,
    IBoostActionMech, IMegaBoostMech, IProgressionMech, IGeneratorMech, IPainterMech, ISimpleTileMech, IPipeMech,
    IPortalMech, IWaterMech, IJetMech, IBubbleMech, IRobotMech, IEventTokenMech, ITutorialMech>;

/// The mechs of one round, in registry order. It owns them.
class RoundMechs {
public:
    template<std::derived_from<BaseMech> Mech>
    Mech& Create() {
        auto made = std::make_unique<Mech>();
        Mech& mech = *made;
        _mechs.push_back(std::move(made));
        _mechsById[static_cast<std::size_t>(Mech::ID)] = &mech;
        _capabilities.Add(mech);
        return mech;
    }

    std::span<const std::unique_ptr<BaseMech>> All() const { return _mechs; }
    BaseMech* FindById(int mechId) const { return _mechsById[static_cast<std::size_t>(mechId)]; }

    /// A mech class, or the first mech with a capability; none when the round has no such mech.
    template<class T>
    T* Find() const {
        if constexpr (std::derived_from<T, BaseMech>) return static_cast<T*>(FindById(T::ID));
        else return Of<T>().empty() ? nullptr : Of<T>().front();
    }
    /// The mech with this id, when it has the capability.
    template<class Capability>
    Capability* Find(int mechId) const {
        return _capabilities.Find<Capability>(mechId);
    }
    template<class Capability>
    std::span<Capability* const> Of() const {
        return _capabilities.Get<Capability>();
    }
    template<class Capability>
    std::span<const int> IdsOf() const {
        return _capabilities.GetIds<Capability>();
    }
    void Clear() {
        _capabilities.Clear();
        _mechsById.fill(nullptr);
        _mechs.clear();
    }

private:
    std::vector<std::unique_ptr<BaseMech>> _mechs;
    std::array<BaseMech*, MechId::LIMIT> _mechsById{};
    AllCapabilities _capabilities;
};

/// What a mech's .cpp file gives the registry: const MechKind ICE_MECH = MechKindOf<IceMech>;
template<class Mech>
inline constexpr MechKind MechKindOf{[](RoundMechs& mechs) -> BaseMech& { return mechs.Create<Mech>(); }};

} // namespace Quillmont::Match3
