#pragma once

/// What only the loop may do with the clocks.
namespace Quillmont::Platform::Time {

void Advance(float seconds);
void Reset();

} // namespace Quillmont::Platform::Time
