#pragma once
#include "base/Error.h"
#include "base/Json.h"
#include "base/OrderedMap.h"
#include <vector>

namespace Quillmont::Core {

template<class Key, class Value>
struct SerializeKeyAndValue {
    Key key{};
    Value value{};
    void Fields(Base::JsonFields& fields) { fields("key", key)("value", value); }
};

/// A map that is stored as a list of pairs.
template<class Key, class Value>
class SerializeDictionary {
public:
    using Pair = SerializeKeyAndValue<Key, Value>;

    void Set(const Key& key, Value value) { Dict().Set(key, std::move(value)); }
    /// Null when it is not there.
    const Value* GetValue(const Key& key) { return Dict().Find(key); }
    void Remove(const Key& key) { Dict().Remove(key); }
    const Base::OrderedMap<Key, Value>& GetDict() { return Dict(); }

    void Fields(Base::JsonFields& fields) {
        if (_dict) {
            _list.clear();
            for (const auto& [key, value] : *_dict) _list.push_back({key, value});
        }
        fields("list", _list);
        _dict.reset();
    }

private:
    /// Made when somebody asks for the first time. A list that names a key twice is a damaged one.
    Base::OrderedMap<Key, Value>& Dict() {
        if (_dict) return *_dict;
        Base::OrderedMap<Key, Value> dict;
        for (const Pair& pair : _list)
            if (dict.Contains(pair.key)) throw Base::Error("duplicate key");
            else dict.Set(pair.key, pair.value);
        return _dict.emplace(std::move(dict));
    }

    std::vector<Pair> _list;
    std::optional<Base::OrderedMap<Key, Value>> _dict;
};

} // namespace Quillmont::Core
