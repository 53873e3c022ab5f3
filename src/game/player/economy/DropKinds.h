#pragma once
#include "game/player/economy/Drops.h"
#include <span>

namespace Quillmont::Game {

/// The part of the screen that a reward goes to.
enum class EDropPlace : std::uint8_t { Money, Lives, Play, House, Wardrobe };

/// All that the game knows of one kind of reward.
struct DropKind {
    enum class EMore : std::uint8_t { Apart, Together, Once }; ///< of what is there already

    int type;                             ///< its number
    std::string_view part;                ///< of the record that holds it
    Drops::Items Drops::*items = nullptr; ///< where a reward keeps them
    DropItem Drops::*sum = nullptr;       ///< or its only one
    EMore more = EMore::Together;
    EDropPlace place = EDropPlace::Play;
    bool fliesInParts = false;
    int weight = 0;                                    ///< light ones are shown first and fly first
    std::string (*picture)(const DropItem&) = nullptr; ///< none: it lies with the thing
    std::string (*label)(const DropItem&) = nullptr;   ///< none: the picture says it all

    static std::span<const DropKind> All();
    static const DropKind* Find(int type);
    static EDropPlace PlaceOf(const DropItem& item);
};

/// Calls `visit(kind, item)` for each thing of a reward, in the order of the kinds. Amounts of 0 come too where a
/// reward lists them.
template<class Visit>
void ForEachDrop(const Drops& drops, const Visit& visit) {
    for (const DropKind& kind : DropKind::All()) {
        if (kind.sum && (drops.*kind.sum).value != 0) visit(kind, drops.*kind.sum);
        if (!kind.items) continue;
        for (const DropItem& item : drops.*kind.items) visit(kind, item);
    }
}

} // namespace Quillmont::Game
