#pragma once
#include "base/Random.h"

namespace Quillmont {

/// What tests draw at random is the same in every run, so that a failure can be repeated. `--gtest_shuffle` brings
/// other luck each time, and with `--gtest_random_seed=N` the same again.
std::uint64_t Luck();

} // namespace Quillmont
