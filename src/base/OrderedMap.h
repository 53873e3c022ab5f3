#pragma once
#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <iterator>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace Quillmont::Base {

/// Walks in the order of insertion, but a new entry takes the place of the one removed last. The order is behaviour:
/// random draws depend on it. Clear starts afresh; removing entries one by one does not, not even the last one.
/// Adding and removing while walking by iterator is safe: places stay where they are, and a walk sees entries that
/// take a place still ahead of it. Entries do not move in memory while they are in the map.
template<class Key, class Value, class Hash = std::hash<Key>>
class OrderedMap {
    static constexpr std::uint32_t NONE = static_cast<std::uint32_t>(-1);
    static constexpr std::uint32_t FIRST_BLOCK = 8;

public:
    using Entry = std::pair<const Key, Value>;

private:
    struct Place {
        std::optional<Entry> entry;
        std::uint32_t hash = 0;
        std::uint32_t next = NONE; ///< in its bucket; of an empty place, the one emptied before it
    };

    template<class Map, class Item>
    class Walk {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Entry;
        using difference_type = std::ptrdiff_t;
        using pointer = Item*;
        using reference = Item&;

        Walk() = default;
        Walk(Map* map, std::uint32_t index) : _map(map), _index(index) { SkipHoles(); }
        Item& operator*() const { return *_place->entry; }
        Item* operator->() const { return &*_place->entry; }
        Walk& operator++() {
            ++_index;
            SkipHoles();
            return *this;
        }
        Walk operator++(int) {
            Walk before = *this;
            ++*this;
            return before;
        }
        /// The end is where the places end now, so entries added during a walk are met.
        bool operator==(const Walk& other) const {
            return AtEnd() == other.AtEnd() && (AtEnd() || _index == other._index);
        }

    private:
        bool AtEnd() const { return !_map || _index >= _map->_end; }
        void SkipHoles() {
            for (; _index < _map->_end; ++_index) {
                _place = &_map->At(_index);
                if (_place->entry) return;
            }
        }
        Map* _map = nullptr;
        std::conditional_t<std::is_const_v<Map>, const Place, Place>* _place = nullptr;
        std::uint32_t _index = NONE;
    };

public:
    using iterator = Walk<OrderedMap, Entry>;
    using const_iterator = Walk<const OrderedMap, const Entry>;
    using value_type = Entry;

    OrderedMap() = default;
    OrderedMap(const OrderedMap& other)
        : _buckets(other._buckets), _end(other._end), _count(other._count), _hole(other._hole) {
        for (std::size_t size = FIRST_BLOCK; size <= _buckets.size(); size *= 2)
            _blocks.push_back(std::make_unique<Place[]>(std::max<std::size_t>(FIRST_BLOCK, size / 2)));
        for (std::uint32_t i = 0; i < _end; ++i) {
            const Place& from = other.At(i);
            Place& to = At(i);
            if (from.entry) to.entry.emplace(*from.entry);
            to.hash = from.hash;
            to.next = from.next;
        }
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        Swap(other);
        return *this;
    }

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, NONE}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, NONE}; }

    std::size_t Count() const { return _count; }
    bool IsEmpty() const { return _count == 0; }
    bool Contains(const Key& key) const { return IndexOf(key, HashOf(key)) != NONE; }

    Value* Find(const Key& key) {
        const std::uint32_t index = IndexOf(key, HashOf(key));
        return index == NONE ? nullptr : &At(index).entry->second;
    }
    const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }

    /// False, changing nothing, when the key is there already.
    bool Add(const Key& key, Value value) {
        const std::uint32_t hash = HashOf(key);
        if (IndexOf(key, hash) != NONE) return false;
        Insert(key, hash, std::move(value));
        return true;
    }

    /// Adds the key or gives its entry another value in its old place.
    void Set(const Key& key, Value value) {
        const std::uint32_t hash = HashOf(key);
        const std::uint32_t index = IndexOf(key, hash);
        if (index == NONE) Insert(key, hash, std::move(value));
        else At(index).entry->second = std::move(value);
    }

    Value& operator[](const Key& key) {
        const std::uint32_t hash = HashOf(key);
        const std::uint32_t index = IndexOf(key, hash);
        return index == NONE ? Insert(key, hash, Value()) : At(index).entry->second;
    }

    bool Remove(const Key& key) {
        const std::uint32_t index = IndexOf(key, HashOf(key));
        if (index == NONE) return false;
        Place& place = At(index);
        std::uint32_t* link = &Bucket(place.hash);
        while (*link != index) link = &At(*link).next;
        *link = place.next;
        place.next = std::exchange(_hole, index);
        --_count;
        place.entry.reset();
        return true;
    }

    /// Keeps the memory for what comes next.
    void Clear() {
        for (std::uint32_t i = 0; i < _end; ++i) At(i).entry.reset();
        _buckets.assign(_buckets.size(), NONE);
        _end = _count = 0;
        _hole = NONE;
    }

private:
    /// Each block holds as many places as all before it, so entries stay where they are while the map grows.
    Place& At(std::uint32_t index) const {
        if (index < FIRST_BLOCK) return _blocks[0][index];
        return _blocks[static_cast<std::size_t>(std::bit_width(index / FIRST_BLOCK))][index - std::bit_floor(index)];
    }

    static std::uint32_t HashOf(const Key& key) {
        return static_cast<std::uint32_t>((std::uint64_t{Hash()(key)} * 0x9E3779B97F4A7C15u) >> 32);
    }
    std::uint32_t& Bucket(std::uint32_t hash) { return _buckets[hash & (_buckets.size() - 1)]; }

    std::uint32_t IndexOf(const Key& key, std::uint32_t hash) const {
        if (_count == 0) return NONE;
        std::uint32_t index = _buckets[hash & (_buckets.size() - 1)];
        while (index != NONE) {
            const Place& place = At(index);
            if (place.hash == hash && place.entry->first == key) return index;
            index = place.next;
        }
        return NONE;
    }

    Value& Insert(const Key& key, std::uint32_t hash, Value value) {
        if (_hole == NONE && _end == _buckets.size()) Grow();
        const std::uint32_t index = _hole != NONE ? _hole : _end;
        Place& place = At(index);
        place.entry.emplace(key, std::move(value));
        if (_hole != NONE) _hole = place.next;
        else ++_end;
        place.hash = hash;
        place.next = std::exchange(Bucket(hash), index);
        ++_count;
        return place.entry->second;
    }

    /// Twice the places and buckets. No place is empty then, so each goes into its new bucket.
    void Grow() {
        const std::size_t size = _buckets.size();
        _blocks.push_back(std::make_unique<Place[]>(std::max<std::size_t>(FIRST_BLOCK, size)));
        _buckets.assign(std::max<std::size_t>(FIRST_BLOCK, size * 2), NONE);
        for (std::uint32_t i = 0; i < _end; ++i) {
            Place& place = At(i);
            place.next = std::exchange(Bucket(place.hash), i);
        }
    }

    void Swap(OrderedMap& other) noexcept {
        std::swap(_blocks, other._blocks);
        std::swap(_buckets, other._buckets);
        std::swap(_end, other._end);
        std::swap(_count, other._count);
        std::swap(_hole, other._hole);
    }

    std::vector<std::unique_ptr<Place[]>> _blocks;
    std::vector<std::uint32_t> _buckets; ///< a power of two of them
    std::uint32_t _end = 0;              ///< places used so far, empty ones included
    std::uint32_t _count = 0;
    std::uint32_t _hole = NONE; ///< the place emptied last
};

} // namespace Quillmont::Base
