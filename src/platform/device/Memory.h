#pragma once

namespace Quillmont::Platform::Memory {

/// To be called once, before anything else runs. Pictures take hundreds of megabytes, and the system is slow to hand
/// them out in small pages: here it gives large ones, and what is freed is used again.
void UseLargePages();
/// Gives the system back what is free. It takes some 50 ms, and the next one to need it waits for the system again.
void GiveBack();

} // namespace Quillmont::Platform::Memory
