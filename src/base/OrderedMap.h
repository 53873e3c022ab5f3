#pragma once
#include <cstddef>
#include <deque>
#include <functional>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Quillmont::Base {

/// Walks in the order of insertion, but a new entry takes the place of the one removed last. The order is behaviour:
/// random draws depend on it. Clear starts afresh; removing entries one by one does not, not even the last one.
/// Adding and removing while walking by iterator is safe: places stay where they are, and a walk sees entries that
/// take a place still ahead of it.
template<class Key, class Value, class Hash = std::hash<Key>>
class OrderedMap {
public:
    using Entry = std::pair<const Key, Value>;

    template<class Map, class Item>
    class Walk {
    public:
        Walk(Map* map, std::size_t place) : _map(map), _place(place) { SkipHoles(); }
        Item& operator*() const { return *_map->_places[_place]; }
        Item* operator->() const { return &*_map->_places[_place]; }
        Walk& operator++() {
            ++_place;
            SkipHoles();
            return *this;
        }
        /// The end is where the places end now, so entries added during a walk are met.
        bool operator==(const Walk& other) const { return AtEnd() == other.AtEnd() && (AtEnd() || _place == other._place); }

    private:
        bool AtEnd() const { return _place >= _map->_places.size(); }
        void SkipHoles() {
            while (_place < _map->_places.size() && !_map->_places[_place]) ++_place;
        }
        Map* _map;
        std::size_t _place;
    };
    using iterator = Walk<OrderedMap, Entry>;
    using const_iterator = Walk<const OrderedMap, const Entry>;

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, static_cast<std::size_t>(-1)}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, static_cast<std::size_t>(-1)}; }

    std::size_t Count() const { return _index.size(); }
    bool IsEmpty() const { return _index.empty(); }
    bool Contains(const Key& key) const { return _index.contains(key); }

    Value* Find(const Key& key) {
        const auto found = _index.find(key);
        return found == _index.end() ? nullptr : &_places[found->second]->second;
    }
    const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }

    /// False, changing nothing, when the key is there already.
    bool Add(const Key& key, Value value) {
        if (_index.contains(key)) return false;
        std::size_t place = _places.size();
        if (_holes.empty()) _places.emplace_back();
        else {
            place = _holes.back();
            _holes.pop_back();
        }
        _places[place].emplace(key, std::move(value));
        _index.emplace(key, place);
        return true;
    }

    /// Adds the key or gives its entry another value in its old place.
    void Set(const Key& key, Value value) {
        if (Value* found = Find(key)) *found = std::move(value);
        else Add(key, std::move(value));
    }

    Value& operator[](const Key& key) {
        if (Value* found = Find(key)) return *found;
        Add(key, Value());
        return *Find(key);
    }

    bool Remove(const Key& key) {
        const auto found = _index.find(key);
        if (found == _index.end()) return false;
        _holes.push_back(found->second);
        _places[found->second].reset();
        _index.erase(found);
        return true;
    }

    void Clear() {
        _places.clear();
        _holes.clear();
        _index.clear();
    }

private:
    std::deque<std::optional<Entry>> _places; ///< a deque, so that values stay where they are
    std::vector<std::size_t> _holes;
    std::unordered_map<Key, std::size_t, Hash> _index;
};

} // namespace Quillmont::Base
