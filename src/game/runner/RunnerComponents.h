#pragma once

namespace Quillmont::Runner {

/// What the scenes of runs are made of.
void RegisterComponents();

} // namespace Quillmont::Runner
