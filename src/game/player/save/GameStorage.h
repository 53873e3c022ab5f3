#pragma once
#include "core/storage/Storage.h"
#include <memory>

namespace Quillmont::Game {

/// The game's own store of records by key, on this device.
class GameStorage {
public:
    static Core::IStorage& Local();
    static std::unique_ptr<Core::ICrypter> MakeCrypter(); ///< for its secure texts
};

} // namespace Quillmont::Game
