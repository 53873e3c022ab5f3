#pragma once
#include <utility>
#include <vector>

namespace Quillmont::Match3 {

/// The objects of a mech and what was in them, for snapshots. They must stay where they are in memory to the end of the
/// round.
template<class E>
class SavedObjects {
public:
    void Save(const std::vector<E*>& objects) {
        for (E* object : objects) _objects.push_back({object, *object});
    }
    void Load(std::vector<E*>& objects) const {
        objects.clear();
        for (const auto& [object, content] : _objects) {
            *object = content;
            objects.push_back(object);
        }
    }

private:
    std::vector<std::pair<E*, E>> _objects;
};

} // namespace Quillmont::Match3
