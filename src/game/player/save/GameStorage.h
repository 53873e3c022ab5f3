#pragma once
#include "core/storage/Storage.h"

namespace Quillmont::Game {

/// The game's own store of records by key, on this device.
class GameStorage {
public:
    static Core::IStorage& Local();
};

} // namespace Quillmont::Game
