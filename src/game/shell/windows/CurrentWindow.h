#pragma once
#include "ui/framework/windows/BaseWindow.h"

namespace Quillmont::Game {

/// For windows of which one is open at a time: others find it by its class, and lessons point at what is in it. `Load`
/// begins with `BecomeCurrent`.
template<class W>
class CurrentWindow {
public:
    /// From its loading until it begins to close, or is dropped from the queue.
    static W* CurrentInstance() {
        W* window = _currentInstance.TryGet();
        return window && window->State() != Ui::BaseWindow::WindowState::Closing ? window : nullptr;
    }
    /// It stands still and can be touched; `OnOpened` tells when.
    bool IsReadyForInteraction() const {
        return static_cast<const W&>(*this).State() == Ui::BaseWindow::WindowState::Open;
    }

protected:
    void BecomeCurrent() {
        W& self = static_cast<W&>(*this);
        _currentInstance = self;
        // Who never came out of the queue is forgotten without a word, and this goes with the rest.
        Base::Subscription current([&self] {
            if (_currentInstance.TryGet() == &self) _currentInstance = nullptr;
        });
        self.OnceClosed([current = std::move(current)](Ui::BaseWindow&) mutable { current.Reset(); });
    }

private:
    inline static Platform::Ref<W> _currentInstance;
};

} // namespace Quillmont::Game
