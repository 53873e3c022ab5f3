#pragma once

namespace Quillmont::Platform {

/// Names every component class of this floor to the templates; called when the first one is looked for.
void RegisterComponents();

} // namespace Quillmont::Platform
