/*
 * Keeps keys in order by wrapping an OrderedMap whose values are empty, so order, lookup and
 * removal are the map's own work and the set holds no other state. Its iterator wraps the map's
 * constant one and shows just the key of an entry, so a loop over the set can't change a key in
 * place.
 */
#pragma once
#include "base/OrderedMap.h"

namespace Quillmont::Base {

/// The keys of an OrderedMap: same order, same places.
template<class Key, class Hash = std::hash<Key>>
class OrderedSet {
    struct Nothing {};
    using Map = OrderedMap<Key, Nothing, Hash>;

public:
    class const_iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Key;
        using difference_type = std::ptrdiff_t;
        using pointer = const Key*;
        using reference = const Key&;

        const_iterator() = default;
        explicit const_iterator(typename Map::const_iterator at) : _at(at) {}
        const Key& operator*() const { return _at->first; }
        const Key* operator->() const { return &_at->first; }
        const_iterator& operator++() {
            ++_at;
            return *this;
        }
        // The map's iterator steps on and hands back its old place, which is wrapped as the
        // result.
        const_iterator operator++(int) { return const_iterator(_at++); }
        bool operator==(const const_iterator& other) const { return _at == other._at; }

    private:
        typename Map::const_iterator _at;
    };
    using iterator = const_iterator;
    using value_type = Key;

    const_iterator begin() const { return const_iterator(std::as_const(_map).begin()); }
    const_iterator end() const { return const_iterator(std::as_const(_map).end()); }
    std::size_t Count() const { return _map.Count(); }
    bool IsEmpty() const { return _map.IsEmpty(); }
    bool Contains(const Key& key) const { return _map.Contains(key); }
    bool Add(const Key& key) { return _map.Add(key, {}); }
    bool Remove(const Key& key) { return _map.Remove(key); }
    void Clear() { _map.Clear(); }

private:
    Map _map;
};

} // namespace Quillmont::Base
