/*
 * Sorts a vector in place with three methods: quicksort splits long ranges, insertion sort
 * finishes those of up to 16 elements, and heap sort takes over where splitting has gone too deep.
 * ListSort lends the vector and its copy of the comparison to a short-lived ListSorter, whose Sort
 * starts the recursion over inclusive index bounds. Equal elements may change their order.
 */
#pragma once
#include <bit>
#include <cstddef>
#include <utility>
#include <vector>

namespace Quillmont::Base {

/// The list sort that replays depend on: which of two equal elements comes first is fixed by these very steps, so
/// neither std::sort nor std::stable_sort may take its place. `compare` gives a number below, at or above 0; one that
/// contradicts itself gives some order, never a crash.
template<class T, class Compare>
class ListSorter {
public:
    ListSorter(std::vector<T>& items, Compare& compare) : _items(items), _compare(compare) {}

    void Sort() {
        const auto count = static_cast<int>(_items.size());
        if (count < 2) return;
        // The allowance is twice the bit width of the count: 100 elements need 7 bits and get 14
        // splits along one path.
        IntroSort(0, count - 1, 2 * static_cast<int>(std::bit_width(static_cast<unsigned>(count))));
    }

private:
    static constexpr int INSERTION_SIZE = 16;

    T& At(int i) { return _items[static_cast<std::size_t>(i)]; }

    void SwapIfGreater(int a, int b) {
        if (_compare(At(a), At(b)) > 0) std::swap(At(a), At(b));
    }

    void IntroSort(int low, int high, int depth) {
        while (high > low) {
            const int size = high - low + 1;
            if (size <= INSERTION_SIZE) return SortSmall(low, high, size);
            if (depth-- == 0) return HeapSort(low, size);
            const int pivot = Partition(low, high);
            // Recurses into the right part and loops on over the left; the pivot is in its final
            // place and belongs to neither.
            IntroSort(pivot + 1, high, depth);
            high = pivot - 1;
        }
    }

    void SortSmall(int low, int high, int size) {
        if (size == 2) return SwapIfGreater(low, high);
        if (size == 3) {
            SwapIfGreater(low, high - 1);
            SwapIfGreater(low, high);
            return SwapIfGreater(high - 1, high);
        }
        // An equal element stops the shift, so this loop keeps equal elements in their order.
        for (int i = low; i < high; ++i) {
            T moved = std::move(At(i + 1));
            int place = i;
            for (; place >= low && _compare(moved, At(place)) < 0; --place) At(place + 1) = std::move(At(place));
            At(place + 1) = std::move(moved);
        }
    }

    int Partition(int low, int high) {
        const int middle = low + (high - low) / 2;
        SwapIfGreater(low, middle);
        SwapIfGreater(low, high);
        SwapIfGreater(middle, high);
        std::swap(At(middle), At(high - 1));
        const T& pivot = At(high - 1); // stays there until the cursors have met
        // Both ends are already on their proper sides of the pivot, so the cursors step before
        // they compare.
        int left = low, right = high - 1;
        while (left < right) {
            // The index bounds keep the cursors inside the range even when the comparison
            // contradicts itself. An element equal to the pivot stops either cursor.
            while (++left < high - 1 && _compare(At(left), pivot) < 0) {
            }
            while (--right > low && _compare(pivot, At(right)) < 0) {
            }
            if (left >= right) break;
            std::swap(At(left), At(right));
        }
        if (left != high - 1) std::swap(At(left), At(high - 1));
        return left;
    }

    // Heap positions count from 1: position i lies at low + i - 1, its children at 2i and 2i + 1.
    void HeapSort(int low, int size) {
        for (int i = size / 2; i >= 1; --i) DownHeap(i, size, low);
        for (int i = size; i > 1; --i) {
            std::swap(At(low), At(low + i - 1));
            DownHeap(1, i - 1, low);
        }
    }

    void DownHeap(int i, int size, int low) {
        T moved = std::move(At(low + i - 1));
        while (i <= size / 2) {
            int child = 2 * i;
            // The greater child rises; on a tie, the left one.
            if (child < size && _compare(At(low + child - 1), At(low + child)) < 0) ++child;
            if (!(_compare(moved, At(low + child - 1)) < 0)) break;
            At(low + i - 1) = std::move(At(low + child - 1));
            i = child;
        }
        At(low + i - 1) = std::move(moved);
    }

    std::vector<T>& _items;
    Compare& _compare;
};

template<class T, class Compare>
void ListSort(std::vector<T>& items, Compare compare) {
    ListSorter<T, Compare>(items, compare).Sort();
}

} // namespace Quillmont::Base
