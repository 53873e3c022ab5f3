#pragma once
#include "base/Callback.h"
#include "base/Error.h"
#include "platform/scene/SceneObject.h"
#include <typeindex>
#include <unordered_map>

namespace Quillmont::Runner {

/// Begins to work once all parts are there, and ends with them.
class IEntryPoint {
public:
    virtual ~IEntryPoint() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
};

/// What a run is made of. There is one of each, and it is asked for by its type.
class Container {
public:
    explicit Container(const Platform::SceneObject& scene) : _scene(&scene) {}
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;
    ~Container() { Dispose(); }

    /// The one that the scene has.
    template<class T>
    T& AddFromScene() {
        T* part = _scene->FindInChildren<T>(true);
        if (!part) throw Base::Error("The scene of a run lacks a " + T::StaticType().Name());
        _parts[typeid(T)] = part;
        return *part;
    }
    /// Made here, and known as `Face`.
    template<class Face, class T = Face, class... Args>
    T& Add(Args&&... args) {
        auto made = std::make_shared<T>(std::forward<Args>(args)...);
        T& part = *made;
        _parts[typeid(Face)] = static_cast<Face*>(&part);
        _owned.push_back(std::move(made));
        return part;
    }
    /// Made of other parts when all of them are there.
    template<class T, class... Needs>
    void AddEntryPoint() {
        _entries.emplace_back([this] { return std::make_unique<T>(Get<Needs>()...); });
    }
    /// For parts of the scene, which can't be given others when they are made.
    void OnceComplete(Base::Action<> construct) { _constructions.push_back(std::move(construct)); }

    template<class T>
    T& Get() const {
        const auto found = _parts.find(typeid(T));
        if (found == _parts.end()) throw Base::Error(std::string("No part of the run is a ") + typeid(T).name());
        return *static_cast<T*>(found->second);
    }

    /// Everything was added.
    void Build() {
        for (const Base::Action<>& construct : _constructions) construct();
        for (const auto& make : _entries) _running.push_back(make());
        for (const auto& entry : _running) entry->Initialize();
    }
    void Dispose() {
        for (const auto& entry : std::exchange(_running, {})) entry->Dispose();
    }

private:
    const Platform::SceneObject* _scene;
    std::unordered_map<std::type_index, void*> _parts;
    std::vector<std::shared_ptr<void>> _owned;
    std::vector<Base::Action<>> _constructions;
    std::vector<Base::Callback<std::unique_ptr<IEntryPoint>()>> _entries;
    std::vector<std::unique_ptr<IEntryPoint>> _running;
};

} // namespace Quillmont::Runner
