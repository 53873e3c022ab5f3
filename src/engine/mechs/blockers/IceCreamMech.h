#pragma once
#include "engine/mechs/shared/SquareObjectMech.h"

namespace Quillmont::Match3 {

/// A stand with a row of cups.
class IceCreamStand : public SquareObject {
public:
    struct Socket {
        int colorId;
        bool isFilled = true;
        int hitSourceId = 0; ///< of the hit that emptied it
    };
    std::vector<Socket> sockets;

    bool HasFilledSlots() const { return FilledSocketCount() > 0; }
    int FilledSocketCount() const { return static_cast<int>(std::ranges::count_if(sockets, &Socket::isFilled)); }
};

/// Stands have no levels.
struct IIceCreamMechListener : IElementListener<IceCreamStand> {
    virtual void OnIceCreamStandDamaged(IceCreamStand& stand, IceCreamStand::Socket& socket) = 0;
};

/// A match beside a stand takes a cup of its colour, a boost takes any; each of them one. Each cup counts.
class IceCreamMech final : public SquareObjectMech<IceCreamMech, IceCreamStand>, public IWeakHitSenseMech {
public:
    static constexpr int ID = MechId::ICE_CREAM;
    IIceCreamMechListener* listener = nullptr;

    void Load(Level& level) override;
    int TryPostLoad(Level& level) override;

    void ReactOnObjectHit(IceCreamStand& stand, BoardCell& cell, const Hit& hit);
    /// A page that is left takes its ice cream along.
    void Open(BoardCell& cell);
    void MarkOne(IJetHitCellMarker& marker, const IceCreamStand& stand) const;

private:
    IceCreamStand::Socket* FindFilledSocketOfColor(IceCreamStand& stand, int colorId) const;
    IceCreamStand::Socket& ChooseFilledSocket(IceCreamStand& stand);
    void EmptySocket(IceCreamStand& stand, IceCreamStand::Socket& socket, int hitSourceId);
    void RemoveStand(IceCreamStand& stand);
};

} // namespace Quillmont::Match3
