/*
 * Looks up the text for `place` each time the component is enabled and writes it into the label on
 * the same object.
 */
#include "ui/framework/widgets/LocaleLabel.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Label.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(LocaleLabel, Component) { type.Field("place", &LocaleLabel::_place); }

/// Without texts the template's own stays.
void LocaleLabel::OnEnabled() {
    if (std::string text = IUiGame::Get().Text(_place); !text.empty()) Owner().Get<Label>().SetText(std::move(text));
}

} // namespace Quillmont::Ui
