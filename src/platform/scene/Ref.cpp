/*
 * Gives each Referable a slot in one shared table and a copy of that slot's generation, which a
 * Ref compares to learn whether its target still stands.
 */
#include "platform/scene/Ref.h"
#include <vector>

namespace Quillmont::Platform {
namespace {

/// Never freed: references may be asked until the very end of the program.
struct Storage {
    std::vector<RefTable::Slot> slots;
    std::vector<std::uint32_t> free;
};

Storage& Slots() {
    static auto* storage = new Storage;
    return *storage;
}

} // namespace

Referable::Referable() {
    Storage& storage = Slots();
    if (storage.free.empty()) {
        _slot = static_cast<std::uint32_t>(storage.slots.size());
        storage.slots.emplace_back();
        // Growing the vector may move the slots, so the pointer that RefTable::At reads through is
        // renewed.
        RefTable::_slots = storage.slots.data();
    } else {
        _slot = storage.free.back();
        storage.free.pop_back();
    }
    RefTable::Slot& slot = storage.slots[_slot];
    slot.object = this;
    _generation = slot.generation;
}

Referable::~Referable() {
    ForgetRefs();
    Slots().free.push_back(_slot);
}

void Referable::ForgetRefs() {
    RefTable::Slot& slot = RefTable::_slots[_slot];
    // ForgetRefs may have run before the destructor calls it again; the generation must rise once
    // per object.
    if (slot.object != this) return;
    slot.object = nullptr;
    // A Ref holding generation 1 fails against a slot now at 2, even after another object takes
    // that slot.
    ++slot.generation;
}

} // namespace Quillmont::Platform
