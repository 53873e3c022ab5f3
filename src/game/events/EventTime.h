#pragma once
#include "ui/framework/windows/TimedWindow.h"

namespace Quillmont::Game {

class BaseEventController;

/// How long the present time of the event lasts, for a window that shows it and ends with it: the next time may follow
/// at once.
Ui::TimedWindow::SecondsLeft LeftOfThisTime(const BaseEventController& event);

} // namespace Quillmont::Game
