/*
 * Offers its owner a named on/off switch: SetSetting fills it, the public field holds the state,
 * and listeners, who get no arguments, read that field when they are told of a click.
 */
#pragma once
#include "platform/ui/Label.h"
#include "ui/framework/buttons/SwitchButtons.h"

namespace Quillmont::Ui {

/// A setting that is on or off.
class SettingGroup final : public Component {
    COMPONENT(SettingGroup)
public:
    bool isSettingToggled = false;

    void SetSetting(std::string_view name = {}, bool isToggled = false);
    void AddListener(Action<> listener) { _listener.Add(std::move(listener)); }
    void RemoveListener(const Action<>& listener) { _listener.Remove(listener); }

protected:
    void OnAwake() override;

private:
    Event<> _listener;
    Ref<ToggleSlideButton> _toggleButton;
    Ref<Label> _label;
};

} // namespace Quillmont::Ui
