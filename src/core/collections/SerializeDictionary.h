#pragma once
#include "base/Json.h"
#include <algorithm>
#include <optional>
#include <unordered_map>
#include <vector>

namespace Quillmont::Core {

template<class Key, class Value>
struct SerializeKeyAndValue {
    Key key{};
    Value value{};
    void Fields(Base::JsonFields& f) { f("key", key)("value", value); }
};

/// A dictionary that is stored as a list of pairs and looked up through a map, which is built when first needed.
template<class Key, class Value>
class SerializeDictionary {
public:
    using Pair = SerializeKeyAndValue<Key, Value>;
    using Dict = std::unordered_map<Key, Value>;

    void Fields(Base::JsonFields& f) {
        f("_list", _list);
        if (f.IsReading()) _dict.reset();
    }

    /// Fails when the stored list has a key twice.
    const Dict& GetDict() {
        if (!_dict) _dict = ConvertListToDictionary(_list);
        return *_dict;
    }
    void Set(Pair pair) {
        GetDict();
        _dict->insert_or_assign(pair.key, pair.value);
        if (Pair* stored = Find(pair.key)) stored->value = std::move(pair.value);
        else _list.push_back(std::move(pair));
    }
    /// Null when the key is absent.
    const Value* GetValue(const Key& key) {
        const auto found = GetDict().find(key);
        return found == _dict->end() ? nullptr : &found->second;
    }
    void Remove(const Key& key) {
        GetDict();
        _dict->erase(key);
        if (Pair* stored = Find(key)) _list.erase(_list.begin() + (stored - _list.data()));
    }
    /// The stored pair itself.
    const Pair* ContainsKey(const Key& key) { return Find(key); }
    const std::vector<Pair>& Pairs() const { return _list; }

    static Dict ConvertListToDictionary(const std::vector<Pair>& list) {
        Dict dict;
        for (const Pair& pair : list)
            if (!dict.emplace(pair.key, pair.value).second) throw Base::Error("a key stands twice in the stored list");
        return dict;
    }

private:
    Pair* Find(const Key& key) {
        const auto found = std::ranges::find(_list, key, &Pair::key);
        return found == _list.end() ? nullptr : &*found;
    }

    std::vector<Pair> _list;
    std::optional<Dict> _dict;
};

} // namespace Quillmont::Core
