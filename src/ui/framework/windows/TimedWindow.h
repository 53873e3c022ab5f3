#pragma once
#include "ui/framework/windows/Window.h"

namespace Quillmont::Ui {

/// A window for something that ends, maybe while the player looks at it.
class TimedWindow : public Window {
    COMPONENT(TimedWindow)
public:
    using SecondsLeft = Base::Callback<std::int64_t()>;

protected:
    TimedWindow() = default;

    /// Holds for this opening: `Load` says it. At the end the window closes, or these buttons are locked for good and
    /// the player may go on reading. It waits while the window is locked: what was begun in time is brought to its end.
    void EndWith(SecondsLeft left, std::vector<Ref<BaseButton>> buttons = {});
    bool IsTimeOver() const { return _left && _left() <= 0; }
    virtual void ShowSecondsLeft(std::int64_t) {} ///< each time they change, and at the beginning

    void OnFrame() override;
    void ClearOnDestroy(bool restart) override;

private:
    SecondsLeft _left;
    std::optional<std::int64_t> _shown;
    std::vector<Ref<BaseButton>> _endingButtons;
};

} // namespace Quillmont::Ui
