#pragma once

namespace Quillmont::Game {

class Player;

/// Gives an old save the decor that today's library brings with the quests it has completed. Needs the controllers.
void MigrateHome(Player& player);

} // namespace Quillmont::Game
