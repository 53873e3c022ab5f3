#pragma once
#include <memory>

namespace Quillmont::Base {

/// What one part of the game asks of another: `class IServerSteps : public Door<IServerSteps>`. Until somebody answers,
/// and when nobody does any more, the interface answers by itself, as if the other part did not exist.
template<class T>
class Door {
public:
    static T& Get() { return *Current(); }
    static void Set(std::shared_ptr<T> other) { Current() = other ? std::move(other) : std::make_shared<T>(); }

protected:
    Door() = default;
    ~Door() = default;

private:
    static std::shared_ptr<T>& Current() {
        static auto* current = new std::shared_ptr<T>(std::make_shared<T>()); // also for who ends last
        return *current;
    }
};

} // namespace Quillmont::Base
