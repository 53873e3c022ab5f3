#pragma once
#include "base/Error.h"

namespace Quillmont::Base {

/// The one way to a class-wide instance: `class Player : public Instance<Player>`. The object becomes the instance when
/// it is made and stops being it with Dispose or its end. Tests may make a new one at any time.
template<class T>
class Instance {
public:
    static T* TryGet() { return static_cast<T*>(_instance); }
    static T& Get() {
        if (!_instance) throw Error("instance does not exist!");
        return *TryGet();
    }
    static void SetInstance(T* object) { _instance = object; }

    Instance(const Instance&) = delete;
    Instance& operator=(const Instance&) = delete;

protected:
    Instance() { _instance = this; }
    ~Instance() { ReleaseInstance(); }
    void ReleaseInstance() {
        if (_instance == this) _instance = nullptr;
    }

private:
    inline static Instance* _instance = nullptr;
};

} // namespace Quillmont::Base
