/*
 * Sets up the stands, empties their cups on hits and removes a stand some time after its last cup.
 * Matches and boosts differ only in how the socket is picked; both, and Open, go through
 * EmptySocket, which counts the cup and schedules RemoveStand when none is left. Until then the
 * bare stand still holds its cells.
 */
#include "engine/mechs/blockers/IceCreamMech.h"
#include "engine/core/Level.h"
#include "engine/mechs/blockers/IceCreamLevelMech.h"

namespace Quillmont::Match3 {

extern const MechKind ICE_CREAM_MECH = MechKindOf<IceCreamMech>;

void IceCreamMech::Load(Level& level) {
    const std::span<const int> levelColorIds = Api().GeneratorMech().GeneratableColorIds();
    for (const IceCreamLevelMech::IceCreamStand& data : level.GetMech<IceCreamLevelMech>().stands) {
        IceCreamStand& stand = AddSquareObject(data.rect);
        // A socket without a colour gets a random one the level can generate, so that a match can
        // empty it.
        for (const std::optional<int> colorId : data.colorIds)
            stand.sockets.push_back({colorId ? *colorId : Api().Random().ChooseFromList(levelColorIds)});
        SpreadHits(stand, static_cast<int>(stand.sockets.size()));
    }
}

int IceCreamMech::TryPostLoad(Level&) {
    const std::span<const int> levelColorIds = Api().GeneratorMech().GeneratableColorIds();
    for (const IceCreamStand* stand : Objects())
        for (const IceCreamStand::Socket& socket : stand->sockets)
            if (std::ranges::find(levelColorIds, socket.colorId) == levelColorIds.end())
                return LevelLoadingResultCode::INVALID_ICE_CREAM_COLOR;
    _goal.PostLoad();
    return LevelLoadingResultCode::OK;
}

void IceCreamMech::ReactOnObjectHit(IceCreamStand& stand, BoardCell&, const Hit& hit) {
    if (!stand.HasFilledSlots()) return;
    // One source takes at most one cup from a stand, even if it hits several of its cells. Source
    // 0 is exempt: filled sockets hold 0 too, and would make such a hit look like a repeat.
    if (hit.SourceId() != 0 &&
        std::ranges::find(stand.sockets, hit.SourceId(), &IceCreamStand::Socket::hitSourceId) != stand.sockets.end())
        return;
    IceCreamStand::Socket* socket =
        hit.IsStrong() ? &ChooseFilledSocket(stand) : FindFilledSocketOfColor(stand, hit.ColorId());
    if (socket) EmptySocket(stand, *socket, hit.SourceId());
}

IceCreamStand::Socket* IceCreamMech::FindFilledSocketOfColor(IceCreamStand& stand, int colorId) const {
    const auto found = std::ranges::find_if(stand.sockets, [colorId](const IceCreamStand::Socket& socket) {
        return socket.isFilled && socket.colorId == colorId;
    });
    return found == stand.sockets.end() ? nullptr : &*found;
}

IceCreamStand::Socket& IceCreamMech::ChooseFilledSocket(IceCreamStand& stand) {
    // Counts down over filled sockets only. With filled, empty, filled and a draw of 1, the first
    // lowers it to 0, the empty one is skipped and the third is taken. At least one socket must be
    // filled, which both callers check.
    int chosen = Api().Random().GetInt(stand.FilledSocketCount());
    return *std::ranges::find_if(
        stand.sockets, [&chosen](const IceCreamStand::Socket& socket) { return socket.isFilled && chosen-- == 0; });
}

void IceCreamMech::EmptySocket(IceCreamStand& stand, IceCreamStand::Socket& socket, int hitSourceId) {
    constexpr int DELAY_BEFORE_STAND_REMOVAL = 1000;
    socket.isFilled = false;
    socket.hitSourceId = hitSourceId;
    if (listener) listener->OnIceCreamStandDamaged(stand, socket);
    _goal.AddOne();
    // Happens once per stand, as callers stop when no cup is left.
    if (!stand.HasFilledSlots())
        Api().ScheduleAction(DELAY_BEFORE_STAND_REMOVAL, [this, &stand] { RemoveStand(stand); });
}

void IceCreamMech::RemoveStand(IceCreamStand& stand) {
    TakeOutOfCells(stand);
    if (listener) listener->OnDestroyed(stand);
    // The lock holds all the cells until every slot has been reported free.
    Api().AddCellsLock(stand.cells);
    Api().OnCellTileSlotsUnoccupied(stand.cells);
    Api().RemoveCellsLock(stand.cells);
}

void IceCreamMech::Open(BoardCell& cell) {
    IceCreamStand& stand = *FindObject(cell);
    while (stand.HasFilledSlots()) EmptySocket(stand, ChooseFilledSocket(stand), 0);
}

void IceCreamMech::MarkOne(IJetHitCellMarker& marker, const IceCreamStand& stand) const {
    // A bare stand awaiting removal is no longer worth a jet.
    if (stand.HasFilledSlots()) SquareObjectMech::MarkOne(marker, stand);
}

} // namespace Quillmont::Match3
