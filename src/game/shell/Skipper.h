#pragma once
#include "base/Callback.h"
#include "platform/scene/Component.h"

namespace Quillmont::Game {

/// The testers' way past whatever the game waits for. Whoever waits registers a handler meanwhile, and takes it back
/// when the wait is over.
class Skipper {
public:
    enum class SkipHandlerTagType { NotDefined, SkipBtn, Continue, TryWin, SkipTutorial, WidgetSkip };

    static void AddSkipHandler(Base::Action<> handler, SkipHandlerTagType tag);
    static void RemoveSkipHandler(const Base::Action<>& handler, SkipHandlerTagType tag);
    /// Runs the last handler that is registered.
    static void Skip();
    /// What can be skipped, a letter for each that has one.
    static std::string Tags();
};

/// The key End skips, for who may use the tools.
class SkipperKey final : public Platform::Component {
    COMPONENT(SkipperKey)
protected:
    void OnAwake() override { WantFrames(true); }
    void OnFrame() override;
};

} // namespace Quillmont::Game
