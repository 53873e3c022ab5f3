/*
 * Keeps isSettingToggled in step with the switch. A click copies the button's state before the
 * event is raised, so listeners read the new value; SetSetting sets button, label and field
 * without raising it.
 */
#include "ui/framework/widgets/SettingGroup.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(SettingGroup, Component) {
    type.Field("toggleButton", &SettingGroup::_toggleButton).Field("label", &SettingGroup::_label);
}

void SettingGroup::OnAwake() {
    _toggleButton->AddClickListener(Bind(this, [this](BaseButton&) {
        isSettingToggled = _toggleButton->IsToggled();
        _listener.Raise();
    }));
}

void SettingGroup::SetSetting(std::string_view name, bool isToggled) {
    _label->SetText(name);
    _toggleButton->SetIsToggled(isToggled);
    isSettingToggled = isToggled;
}

} // namespace Quillmont::Ui
