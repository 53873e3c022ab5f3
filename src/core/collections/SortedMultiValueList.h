#pragma once
#include "base/Error.h"
#include <map>
#include <vector>

namespace Quillmont::Core {

/// Values by key: the keys in ascending order, the values of each in the order in which they were added.
template<class Key, class Value>
class SortedMultiValueList {
public:
    int Count() const { return static_cast<int>(_data.size()); } ///< of keys
    void Add(const Key& key, Value value) { _data[key].push_back(std::move(value)); }
    void Remove(const Key& key) { _data.erase(key); }
    /// The key at that place, with all its values.
    void RemoveAt(int index) {
        if (index < 0 || index >= Count()) throw Base::Error("index out of range: " + std::to_string(index));
        _data.erase(std::next(_data.begin(), index));
    }
    void Clear() { _data.clear(); }
    bool ContainsKey(const Key& key) const { return _data.contains(key); }
    /// Throws for a key that is not there.
    std::vector<Value>& Values(const Key& key) {
        const auto found = _data.find(key);
        if (found == _data.end()) throw Base::Error("key not found");
        return found->second;
    }
    int ValuesCount(const Key& key) { return static_cast<int>(Values(key).size()); }

    template<class F>
    void ForEach(F visit) const {
        for (const auto& [key, values] : _data)
            for (const Value& value : values) visit(value);
    }

private:
    std::map<Key, std::vector<Value>> _data;
};

} // namespace Quillmont::Core
