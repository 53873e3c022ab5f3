#pragma once
#include <any>
#include <vector>

namespace Quillmont::Match3 {

/// What a mech has in a snapshot of the round: copies of its fields, in the order in which it names them.
struct MechState {
    std::vector<std::any> fields;
};

/// Saves the fields of a mech or loads them again, so that it names them only once:
///     void ShuffleMech::KeepState(StateKeeper& keeper) { keeper.Keep(_shuffleCount, _isFailed); }
/// Tiles, cells and the objects of mechs keep their addresses: what points to them is copied as it is.
class StateKeeper {
public:
    static StateKeeper ForSaving(MechState& target) { return {&target, nullptr}; }
    static StateKeeper ForLoading(const MechState& source) { return {nullptr, &source}; }
    bool IsLoading() const { return _source != nullptr; }

    template<class... Fields>
    void Keep(Fields&... fields) {
        (KeepOne(fields), ...);
    }
    /// Which objects there are, and what is in each of them.
    template<class T>
    void KeepObjects(std::vector<T*>& objects) {
        Keep(objects);
        for (T* object : objects) Keep(*object);
    }

private:
    StateKeeper(MechState* target, const MechState* source) : _target(target), _source(source) {}

    template<class Field>
    void KeepOne(Field& field) {
        if (_target) _target->fields.emplace_back(field);
        else field = std::any_cast<const Field&>(_source->fields[_next++]);
    }

    MechState* _target;
    const MechState* _source;
    std::size_t _next = 0;
};

} // namespace Quillmont::Match3
