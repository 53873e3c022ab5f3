#pragma once
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/Window.h"
#include <tuple>

namespace Quillmont::Ui {

/// What a window takes before each opening. Whoever opens it need not know its class.
template<class... Args>
class IWindowLoader {
public:
    virtual ~IWindowLoader() = default;
    virtual void Load(Args... args) = 0;

    using Arguments = std::tuple<const Args&...>;
    /// A window that serves many askers says no while it is in use and these arguments would drive out its own: then
    /// they get another one of its kind.
    virtual bool IsFreeFor(const Arguments&) const { return true; }
};

/// Stands in for a window that nobody has built yet: a frame that asks for patience.
class PlainWindow final : public Window {
    COMPONENT(PlainWindow)
public:
    /// `onClose` answers whoever waits for the real one.
    void Load(Action<> onClose);

protected:
    void AttachListeners() override;

private:
    Ref<SimpleTextButton> _okButton;
};

} // namespace Quillmont::Ui
