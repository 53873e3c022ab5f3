#pragma once

namespace Quillmont::Game::Save {

struct PlayerData;

/// Brings the save of an older version of the game up to date. One that is stays as it is.
void MigrateData(PlayerData& data);

} // namespace Quillmont::Game::Save
