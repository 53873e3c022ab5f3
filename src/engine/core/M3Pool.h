#pragma once
#include <algorithm>
#include <cstddef>
#include <deque>
#include <utility>
#include <vector>

namespace Quillmont::Match3Core {

/// Recycles short-lived objects of a round: the last one released is the first one handed out. The pool owns all of
/// them, handed out or not, and they never move. It neither resets an item nor notices a double release.
template<class T>
class M3Pool {
public:
    M3Pool() = default;
    M3Pool(const M3Pool&) = delete;
    M3Pool& operator=(const M3Pool&) = delete;

    /// `args` make a new item when none is stored.
    template<class... Args>
    T& GetItem(Args&&... args) {
        if (_stored.empty()) return _items.emplace_back(std::forward<Args>(args)...);
        T* item = _stored.back();
        _stored.pop_back();
        return *item;
    }
    void ReleaseItem(T& item) { _stored.push_back(&item); }
    /// Hands out this very item, which must be stored.
    void TakeItem(T& item) { _stored.erase(std::ranges::find(_stored, &item)); }

    /// Makes items until so many are stored.
    template<class... Args>
    void Populate(std::size_t requiredItemCount, const Args&... args) {
        _stored.reserve(requiredItemCount);
        while (_stored.size() < requiredItemCount) _stored.push_back(&_items.emplace_back(args...));
    }

private:
    std::deque<T> _items;
    std::vector<T*> _stored;
};

} // namespace Quillmont::Match3Core
