#pragma once
#include "base/Log.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Scene.h"
#include <gtest/gtest.h>

namespace Quillmont::Platform {

/// One empty scene for each test; a fault in the log fails it unless the test expects one.
class SceneTest : public testing::Test {
protected:
    SceneTest() {
        Base::Log::SetConsole(false);
        _sink = Base::Log::AddSink([this](const Base::LogEntry& entry) {
            if (entry.level != Base::ELogLevel::Info && entry.level != Base::ELogLevel::Warning)
                faults.push_back(entry.text);
        });
    }
    ~SceneTest() override {
        Scenes::Reset();
        Loop::Reset();
        Base::Log::RemoveSink(_sink);
        Base::Log::SetConsole(true);
        EXPECT_EQ(faults, std::vector<std::string>());
    }

    static void Frames(int count, float seconds = 0.1f) {
        for (int i = 0; i < count; ++i) Loop::RunFrame(seconds, false);
    }
    std::vector<std::string> TakeFaults() { return std::exchange(faults, {}); }

    std::vector<std::string> faults;

private:
    int _sink;
};

} // namespace Quillmont::Platform
