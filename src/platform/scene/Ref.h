#pragma once
#include "base/Error.h"
#include <cstdint>
#include <type_traits>

namespace Quillmont::Platform {

/// Whatever a scene owns and others point at: scene objects and their components. Main thread only.
class Referable {
public:
    Referable();
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable();

    /// Stays the same for the object's life and is never given twice in one run.
    std::int64_t Id() const { return static_cast<std::int64_t>(_generation) << 32 | _slot; }

protected:
    /// Makes every Ref false while the memory still stands, as destruction does at once.
    void ForgetRefs();

private:
    template<class T>
    friend class Ref;
    friend class RefTable;
    friend class CloneMap;
    std::uint32_t _slot;
    std::uint32_t _generation;
};

/// The slots behind all references: an index and a generation name one object for good.
class RefTable {
public:
    struct Slot {
        Referable* object = nullptr;
        std::uint32_t generation = 1;
        Referable* copy = nullptr; ///< while a tree is being cloned
    };
    static const Slot& At(std::uint32_t slot) { return _slots[slot]; }

private:
    friend class Referable;
    friend class CloneMap;
    inline static Slot* _slots = nullptr;
};

/// Points at something of the scene without owning it: false once that is destroyed, throws when used then, never
/// dangles.
template<class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (!object) return;
        const Referable* target = object;
        if (RefTable::At(target->_slot).object != target) return;
        _slot = target->_slot;
        _generation = target->_generation;
    }
    Ref(T& object) : Ref(&object) {}
    template<class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.TryGet())) {}

    explicit operator bool() const { return TryGet() != nullptr; }
    T* TryGet() const {
        if (_generation == 0) return nullptr;
        const RefTable::Slot& slot = RefTable::At(_slot);
        return slot.generation == _generation ? static_cast<T*>(slot.object) : nullptr;
    }
    T& operator*() const {
        if (T* object = TryGet()) return *object;
        throw Base::Error(_generation == 0 ? "reference is not set!" : "object was destroyed!");
    }
    T* operator->() const { return &**this; }
    /// False for a reference that was never set; a dead one was.
    bool WasSet() const { return _generation != 0; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.TryGet() == b.TryGet(); }

private:
    std::uint32_t _slot = 0;
    std::uint32_t _generation = 0;
};

} // namespace Quillmont::Platform
