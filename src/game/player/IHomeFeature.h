#pragma once
#include "base/Callback.h"

namespace Quillmont::Game {

/// What offers, events and passes have in common for whoever shows their windows when the player comes home.
class IHomeFeature {
public:
    using Done = Base::Action<>;
    virtual ~IHomeFeature() = default;

    virtual bool IsReadyToShow() const = 0;
    /// `onDone` is called once, when the window has closed.
    virtual void OpenWindow(bool manual, Done onDone) = 0;
    /// Its window opens: to be counted and saved.
    virtual void OnWindowShown() = 0;
};

} // namespace Quillmont::Game
