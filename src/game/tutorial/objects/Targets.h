#pragma once
#include "game/match3/hud/ILevelHud.h"
#include "game/tutorial/objects/TutorialObjectController.h"
#include "ui/framework/buttons/BaseButton.h"
#include "ui/framework/windows/BaseWindow.h"

/// What lessons can point at, by where it stands. Each answers null for what is not its own.
namespace Quillmont::Game {

using TutorialTarget = std::unique_ptr<TutorialObjectController>;
TutorialTarget MakeButtonTarget(TutorialObject object); ///< buttons and panels of the home and of windows
TutorialTarget MakeHomeTarget(TutorialObject object);   ///< what has ways of its own there
TutorialTarget MakeLevelTarget(TutorialObject object);
TutorialTarget MakeWindowTarget(TutorialObject object); ///< windows of passes, events and offers

/// Most windows can be touched as long as they are open.
inline TutorialObjectController::EPresence PresenceOf(const Ui::BaseWindow* window) {
    using enum TutorialObjectController::EPresence;
    using State = Ui::BaseWindow::WindowState;
    if (!window || window->State() == State::Closing || window->State() == State::Closed) return Missing;
    return window->State() == State::Open ? Ready : Coming;
}

/// And panels, or whatever else says so.
template<class Panel>
TutorialObjectController::EPresence PresenceOfPanel(const Panel* panel) {
    using enum TutorialObjectController::EPresence;
    if (!panel) return Missing;
    return panel->IsReadyForInteraction() ? Ready : Coming;
}

/// Of those around a board; a level may be played without the game's HUD.
template<class Panel>
Panel* FindLevelPanel() {
    auto* hud = M3::ILevelHud::TryGet();
    if (!hud) return nullptr;
    for (M3::ILevelPanel* panel : hud->Panels())
        if (auto* found = dynamic_cast<Panel*>(panel)) return found;
    return nullptr;
}

} // namespace Quillmont::Game
