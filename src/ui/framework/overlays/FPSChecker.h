#pragma once
#include "ui/framework/Names.h"
#include <map>

namespace Quillmont::Ui {

struct FrameResults {
    std::uint32_t average_fps = 0, minimum_fps = 0;
    std::uint32_t fps_drawdown_count = 0; ///< how often it fell below 30 frames a second
};

/// Measures how smoothly the game runs; the figures go with every analytics event.
class FPSChecker final : public Component {
    COMPONENT(FPSChecker)
public:
    /// Of the last seconds.
    FrameResults GetFrameChecks() const;
    /// How many seconds count; 0 and below change nothing.
    void SetLogTime(int seconds);

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    static Routine Sample(FPSChecker& checker);
    void TakeSample();

    float _accum = 0;
    int _frames = 0;
    std::map<std::int64_t, double> _fps; ///< by second
    int _maxTime = 10, _logTime = 5;
};

} // namespace Quillmont::Ui
