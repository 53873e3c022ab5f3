#pragma once
#include "base/Log.h"
#include "platform/driver/FaultLog.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Scene.h"
#include <gtest/gtest.h>

namespace Quillmont::Platform {

/// One empty scene for each test; a fault in the log fails it unless the test expects one.
class SceneTest : public testing::Test {
protected:
    SceneTest() { Base::Log::SetConsole(false); }
    ~SceneTest() override {
        Scenes::Reset();
        Loop::Reset();
        Base::Log::SetConsole(true);
        EXPECT_EQ(TakeFaults(), std::vector<std::string>());
    }

    static void Frames(int count, float seconds = 0.1f) {
        for (int i = 0; i < count; ++i) Loop::RunFrame(seconds, false);
    }
    int FaultCount() const { return _faults.Count(); }
    std::vector<std::string> TakeFaults() { return _faults.Take(); }

private:
    FaultLog _faults;
};

} // namespace Quillmont::Platform
