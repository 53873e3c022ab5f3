#include "ui/framework/widgets/LocaleLabel.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Label.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(LocaleLabel, Component) { type.Field("place", &LocaleLabel::_place); }

void LocaleLabel::OnEnabled() { Owner().Get<Label>().SetText(IUiGame::Get().Text(_place)); }

} // namespace Quillmont::Ui
