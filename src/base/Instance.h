#pragma once
#include "base/Error.h"

namespace Quillmont::Base {

/// The one way to a class-wide instance: `class Player : Instance<Player>`. The object becomes the instance when it
/// is made and stops being it with Dispose or its end. Tests may make a new one at any time.
template<class T>
class Instance {
public:
    static T* TryGet() { return _instance; }
    static T& Get() {
        if (!_instance) throw Error("instance does not exist!");
        return *_instance;
    }

    Instance(const Instance&) = delete;
    Instance& operator=(const Instance&) = delete;

protected:
    Instance() { _instance = static_cast<T*>(this); }
    ~Instance() { ReleaseInstance(); }
    void ReleaseInstance() {
        if (_instance == static_cast<T*>(this)) _instance = nullptr;
    }

private:
    inline static T* _instance = nullptr;
};

} // namespace Quillmont::Base
