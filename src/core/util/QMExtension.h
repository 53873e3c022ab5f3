#pragma once
#include "base/Json.h"
#include "base/OrderedMap.h"
#include "base/Random.h"
#include "platform/audio/AudioSource.h"
#include "platform/scene/Transform.h"
#include "platform/tween/Tween.h"
#include <algorithm>
#include <cmath>
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Core {

/// An element that can be chosen by weight.
class IElementWithWeight {
public:
    virtual ~IElementWithWeight() = default;
    virtual float Weight() const = 0;
};

/// Small operations that much of the game needs, on numbers, lists, rectangles and tweens. Random ones draw from the
/// shared general generator.
namespace QMExtension {

using Platform::Rect;
using Platform::UiRect;
using Platform::Vec2;
using Platform::Vec3;

/// By a style such as "0.00"; `truncateZeroesAtEnd` makes "1.50" "1.5" and "2.00" "2".
std::string ToString(float value, std::string_view format, bool truncateZeroesAtEnd = false);
/// Clamped; `from` wins when it is above `to`.
constexpr float ToLimited(float value, float from, float to) { return std::max(std::min(value, to), from); }
inline float Pow(float value, float exponent) { return std::pow(value, exponent); }
/// Each part to the nearest whole number, halves to the even one.
Vec3 Round(Vec3 value);
/// What `input` must be scaled by to cover `bounds`.
float ScaleDiff(Vec2 input, Vec2 bounds);
/// The line through two points; not a number when it stands upright.
float LinearInterp(float x1, float y1, float x2, float y2, float x);
/// The same with x raised to a power.
float NonlinearInterp(float x1, float y1, float x2, float y2, float power, float x);

/// Where an element stands in its canvas, as an anchored position for this pivot and anchor.
Vec2 UIToCanvasPosition(const UiRect& canvas, const UiRect& element, Vec2 pivot = {0.5f, 0.5f},
                        Vec2 anchor = {0.5f, 0.5f});
/// Spanned by the element's world corners.
Rect WorldRect(const UiRect& element);

/// Completes a running tween, callbacks included, and ends it.
void KillWithCallbacks(Platform::Tween tween);

/// Plays a clip once over whatever the source plays; nothing when there is none.
void PlaySFX(Platform::AudioSource& source, const std::shared_ptr<Platform::AudioClip>& clip, float volume = 1);
void PlaySFX(Platform::AudioSource& source); ///< its own clip
void PlayMusic(Platform::AudioSource& source, std::shared_ptr<Platform::AudioClip> clip);

/// A copy that shares nothing, also of records that can't be copied.
template<Base::JsonRecord T>
T DeepClone(const T& value) {
    Base::Json json;
    Base::JsonFields::WriteJson(json, value);
    T copy{};
    Base::JsonFields::ReadJson(json, copy);
    return copy;
}

/// A field by the name that stored records give it; nothing when there is none.
template<Base::JsonRecord T>
std::optional<Base::Json> GetField(const T& record, std::string_view name) {
    Base::Json json;
    Base::JsonFields::WriteJson(json, record);
    const Base::Json* field = json.Find(name);
    return field ? std::optional(*field) : std::nullopt;
}

template<class T>
std::vector<int> AllIndexesOf(const std::vector<T>& list, const std::type_identity_t<T>& element) {
    std::vector<int> indexes;
    for (std::size_t i = 0; i < list.size(); ++i)
        if (list[i] == element) indexes.push_back(static_cast<int>(i));
    return indexes;
}

/// The place of the first equal element, or of the first that a predicate accepts; -1 when there is none.
template<class List, class Wanted>
int FirstIndex(const List& list, const Wanted& wanted) {
    int index = 0;
    for (const auto& element : list) {
        if constexpr (std::predicate<const Wanted&, decltype(element)>) {
            if (wanted(element)) return index;
        } else {
            if (element == wanted) return index;
        }
        ++index;
    }
    return -1;
}

/// Null for an empty map.
template<class Map>
auto FirstValue(Map& map) -> decltype(&map.begin()->second) {
    return map.begin() == map.end() ? nullptr : &map.begin()->second;
}

/// Null for an empty list.
template<class List>
auto GetRandomElement(List& list) -> decltype(&list[0]) {
    if (list.empty()) return nullptr;
    return &list[static_cast<std::size_t>(Base::Random::Shared().Range(0, static_cast<int>(list.size())))];
}

/// The index that a random number from 0 to the total weight falls on, or -1.
int GetRandomIndexByWeight(const std::vector<float>& weights);

/// With a probability that follows the weight of the elements, or of what they point at; null when none can be chosen.
template<class List>
auto GetRandomElementByWeight(List& list) -> decltype(&list[0]) {
    std::vector<float> weights;
    for (const auto& element : list) {
        if constexpr (requires { element->Weight(); }) weights.push_back(element->Weight());
        else weights.push_back(element.Weight());
    }
    const int index = GetRandomIndexByWeight(weights);
    return index < 0 ? nullptr : &list[static_cast<std::size_t>(index)];
}

/// Removes and returns the last element; there must be one.
template<class T>
T Pop(std::vector<T>& list) {
    T last = std::move(list.back());
    list.pop_back();
    return last;
}

/// At most `count` elements from `offset` on.
template<class T>
std::vector<T> Splice(const std::vector<T>& list, int offset, int count) {
    const auto size = static_cast<std::ptrdiff_t>(list.size());
    const std::ptrdiff_t from = std::clamp<std::ptrdiff_t>(offset, 0, size);
    return {list.begin() + from, list.begin() + std::clamp<std::ptrdiff_t>(from + count, from, size)};
}

/// Moves those that are among `elements` to the front; both groups keep their order.
template<class T>
void SetToFirst(std::vector<T>& list, const std::vector<T>& elements) {
    std::stable_partition(list.begin(), list.end(), [&](const T& element) {
        return std::find(elements.begin(), elements.end(), element) != elements.end();
    });
}

/// The same for the entries whose keys `first` has.
template<class Key, class Value, class Other>
void SetToFirst(Base::OrderedMap<Key, Value>& map, const Base::OrderedMap<Key, Other>& first) {
    std::vector<std::pair<Key, Value>> entries(map.begin(), map.end());
    std::stable_partition(entries.begin(), entries.end(),
                          [&](const auto& entry) { return first.Contains(entry.first); });
    map.Clear();
    for (auto& [key, value] : entries) map.Set(key, std::move(value));
}

template<class T>
void Shuffle(std::vector<T>& list) {
    Base::Random::Shared().Shuffle(list);
}

/// A new map with the same entries in another order.
template<class Key, class Value>
Base::OrderedMap<Key, Value> Shuffle(const Base::OrderedMap<Key, Value>& map) {
    std::vector<std::pair<Key, Value>> entries(map.begin(), map.end());
    Shuffle(entries);
    Base::OrderedMap<Key, Value> shuffled;
    for (auto& [key, value] : entries) shuffled.Set(key, std::move(value));
    return shuffled;
}

} // namespace QMExtension
} // namespace Quillmont::Core
