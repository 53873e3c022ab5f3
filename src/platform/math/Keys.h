#pragma once
#include "platform/math/Vector.h"
#include <vector>

namespace Quillmont::Platform {

/// Straight between keys in ascending order, and level beyond the first and the last one.
template<class Key, class Value>
Value ValueAt(const std::vector<Key>& keys, float place, float Key::*at, Value Key::*value, Value none) {
    if (keys.empty()) return none;
    std::size_t next = 0;
    while (next < keys.size() && keys[next].*at <= place) ++next;
    if (next == 0) return keys.front().*value;
    if (next == keys.size()) return keys.back().*value;
    const Key &from = keys[next - 1], &to = keys[next];
    return Lerp(from.*value, to.*value, (place - from.*at) / (to.*at - from.*at));
}

} // namespace Quillmont::Platform
