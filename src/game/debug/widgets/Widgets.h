#pragma once
#include "game/debug/hud/HUDWidget.h"

/// The panels with rules of their own. All others are rows of Panels.h.
namespace Quillmont::Game::Widgets {

using Made = std::unique_ptr<HUDWidget>;

Made Console();
Made RemoteDebug();
Made Fps();
Made Warning(std::string text);
Made ClearData();
Made Level();
Made Replay();
Made Library();
Made AppsFlyer();
Made Dressing();
Made CharactersSkins();
Made CharDialogAnimation();
Made TestMachineQuest();

} // namespace Quillmont::Game::Widgets
