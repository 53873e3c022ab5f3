#pragma once
#include "game/debug/hud/HUDWidget.h"
#include "platform/loop/LogListener.h"
#include "ui/framework/lists/InfiniteScroll.h"
#include <deque>

namespace Quillmont::Game {

enum class EConsoleType { Log = 0, Assert = 1, Warning = 2, Error = 3, Exception = 4 };

/// What the console keeps of a message.
struct ConsoleItem {
    static constexpr std::size_t MESSAGE_LENGTH_LIMIT = 200; ///< letters that a line shows

    explicit ConsoleItem(const Base::LogEntry& entry);
    std::string StripMessage() const;

    std::string Message, StackTrace;
    EConsoleType Type = EConsoleType::Log; ///< of three kinds: whatever is no log and no warning is an error
};

/// A line of the console. Held for a second it offers to copy its message.
class ConsoleItemView final : public Platform::Component, public Platform::IPressHandler {
    COMPONENT(ConsoleItemView)
public:
    void Show(const ConsoleItem& item, bool isChosen, Base::Action<> onTap, Base::Action<> onCopy);
    void OnPointerDown(const Platform::PointerEvent& event) override;
    void OnPointerUp(const Platform::PointerEvent& event) override;

private:
    Platform::Routine WaitForLongPress();

    Platform::Ref<Platform::Label> _label;
    Platform::Ref<Platform::Button> _button, _copyBtn;
    Platform::RoutineHandle _press;
};

/// The log on the screen: as a bar with counts, as a few lines, or in full with filters and stacks. What is logged only
/// waits here until the frame's own step, and only lines that can be seen are made.
class ConsoleWidget final : public HUDWidget {
public:
    static constexpr std::size_t AUTO_CLEAR_LIMIT = 1000, KEPT = 100;
    static constexpr int ERROR_LIMIT = 500; ///< after so many nothing is kept any more until the counts begin anew

    enum class EDisplayMode { All = 0, Logs = 1, Warnings = 2, Errors = 3 };
    enum class EView { Minimized, Preview, Full };

    std::size_t ItemCount() const { return _items.size(); }

private:
    void Initialize() override;
    void Draw() override;
    void OnDismiss() override;
    bool WantsFrames() const override { return true; }

    void Hear(const Base::LogEntry& entry);
    bool IsShown(const ConsoleItem& item) const;
    void SetView(EView view);
    void SetMode(EDisplayMode mode);
    void Refresh();
    void FillLine(int index, Platform::SceneObject& line);
    using Number = std::uint64_t;                 ///< of a message, counted from the first one
    const ConsoleItem* Find(Number number) const; ///< null when it has gone
    void Forget(std::size_t count);
    void Choose(Number number);
    void CopyCurrentMsgToClipboard(Number number) const;
    void ResetScreenLogs();
    void UpdateLogsCount();
    void ClearLog();
    void CopyAllToClipboard();
    void UpdateLibrary();

    std::deque<ConsoleItem> _items; ///< the oldest first
    Number _oldest = 0;
    std::vector<Number> _lines; ///< that the list shows
    std::optional<Number> _currentItem;
    std::uint32_t _logCount = 0, _warningCount = 0, _errorCount = 0;
    EDisplayMode _displayMode = EDisplayMode::All;
    EView _view = EView::Minimized;
    bool _hasNews = false, _isLibraryOld = true;

    Platform::Ref<Platform::Label> _counts, _library, _stackTrace;
    Platform::Ref<Ui::InfiniteScroll> _list;
    Platform::Ref<Platform::SceneObject> _stackTraceField, _filters;
    std::array<Platform::Ref<Platform::Button>, 3> _toggles;
    std::vector<std::pair<Platform::Ref<Platform::Button>, std::vector<EView>>> _buttons; ///< and where each is seen
    std::optional<Platform::LogListener> _listener;
    std::array<Base::Subscription, 2> _changes;
};

} // namespace Quillmont::Game
