#pragma once

namespace Quillmont::Core {

/// Names every component class of this floor to the templates.
void RegisterComponents();

} // namespace Quillmont::Core
