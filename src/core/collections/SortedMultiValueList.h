#pragma once
#include "base/Error.h"
#include <iterator>
#include <map>
#include <vector>

namespace Quillmont::Core {

/// Keys in ascending order, each with its values in the order in which they were added.
template<class Key, class Value>
class SortedMultiValueList {
public:
    int Count() const { return static_cast<int>(_data.size()); } ///< of keys
    void Add(const Key& key, Value value) { _data[key].push_back(std::move(value)); }
    void Remove(const Key& key) { _data.erase(key); }
    void RemoveAt(int index) {
        if (index < 0 || index >= Count()) throw Base::Error("index out of range");
        _data.erase(std::next(_data.begin(), index));
    }
    void Clear() { _data.clear(); }
    bool ContainsKey(const Key& key) const { return _data.contains(key); }
    /// The list itself, not a copy; fails for an absent key.
    std::vector<Value>& GetValues(const Key& key) {
        const auto found = _data.find(key);
        if (found == _data.end()) throw Base::Error("key not found");
        return found->second;
    }
    int ValuesCount(const Key& key) { return static_cast<int>(GetValues(key).size()); }

    template<class Visit>
    void ForEach(Visit visit) const {
        for (const auto& [key, values] : _data)
            for (const Value& value : values) visit(value);
    }

private:
    std::map<Key, std::vector<Value>> _data;
};

} // namespace Quillmont::Core
