// Part of every test program.
#include "Luck.h"
#include <gtest/gtest.h>

namespace Quillmont {

std::uint64_t Luck() {
    return GTEST_FLAG_GET(shuffle) ? static_cast<std::uint64_t>(testing::UnitTest::GetInstance()->random_seed()) : 1;
}

namespace {

class LuckOfTests final : public testing::EmptyTestEventListener {
    void OnTestSuiteStart(const testing::TestSuite&) override { Base::Random::Shared() = Base::Random(Luck()); }
    void OnTestStart(const testing::TestInfo&) override { Base::Random::Shared() = Base::Random(Luck()); }
};

const bool isListening =
    (testing::UnitTest::GetInstance()->listeners().Append(new LuckOfTests), true); // the listeners' list owns it

} // namespace
} // namespace Quillmont
