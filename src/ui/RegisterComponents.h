#pragma once

namespace Quillmont::Ui {

/// Names every component class of this floor to the templates.
void RegisterComponents();

} // namespace Quillmont::Ui
