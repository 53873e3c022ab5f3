#pragma once
#include "base/Event.h"
#include "platform/ui/Control.h"
#include "platform/ui/Label.h"
#include "platform/ui/PointerEvents.h"

namespace Quillmont::Platform {

/// One of several texts. A tap opens a list of them over everything else; a touch beside it closes it again.
class DropDown final : public Control, public IClickHandler {
    COMPONENT(DropDown)
public:
    Base::Event<int> changed;

    int Value() const { return _value; }
    void SetValue(int value); ///< told when it is another one
    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);
    void Open();
    void Close();
    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnAwake() override;
    void OnDisabled() override { Close(); }

private:
    void AddItem(int index);
    void AddBackdrop();
    void Show();

    std::vector<std::string> _options;
    int _value = 0;
    Ref<Label> _label;
    Ref<SceneObject> _list; ///< stored switched off
    Ref<SceneObject> _item; ///< in the list, stored switched off: a button with a label, copied for each option
    Ref<SceneObject> _backdrop;
    std::vector<Ref<SceneObject>> _items;
};

} // namespace Quillmont::Platform
