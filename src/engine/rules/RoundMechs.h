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
#include <tuple>
#include <vector>

namespace Quillmont::Match3 {

/// For each capability the mechs that have it, in the order in which they are added.
template<class... Capability>
class CapabilityLists {
public:
    template<class Mech>
    void Add(Mech& mech) {
        (AddTo<Capability>(mech), ...);
    }
    template<class C>
    std::span<C* const> Get() const {
        return std::get<List<C>>(_lists).mechs;
    }
    template<class C>
    std::span<const int> GetIds() const {
        return std::get<List<C>>(_lists).ids;
    }
    template<class C>
    C* Find(int mechId) const {
        const List<C>& list = std::get<List<C>>(_lists);
        for (std::size_t i = 0; i < list.mechs.size(); ++i)
            if (list.ids[i] == mechId) return list.mechs[i];
        return nullptr;
    }
    void Clear() { (std::get<List<Capability>>(_lists).Clear(), ...); }

private:
    template<class C>
    struct List {
        std::vector<C*> mechs;
        std::vector<int> ids;
        void Clear() {
            mechs.clear();
            ids.clear();
        }
    };

    template<class C, class Mech>
    void AddTo(Mech& mech) {
        static_assert(std::is_base_of_v<C, Mech> == std::derived_from<Mech, C>,
                      "the mech names an interface that another of its interfaces brings along");
        if constexpr (std::derived_from<Mech, C>) {
            std::get<List<C>>(_lists).mechs.push_back(&mech);
            std::get<List<C>>(_lists).ids.push_back(Mech::ID);
        }
    }

    std::tuple<List<Capability>...> _lists;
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
    IPortalMech, IWaterMech, IJetMech, IBubbleMech, IEventTokenMech, ITutorialMech>;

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
