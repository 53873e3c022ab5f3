/*
 * Registers ReadyPanel as a component; its behaviour stands in the class.
 */
#include "game/ui/hud/ReadyPanel.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(ReadyPanel, Ui::BottomSidePanel) {}

} // namespace Quillmont::Game
