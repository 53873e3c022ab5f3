#pragma once
#include "core/storage/Storage.h"
#include <memory>

namespace Quillmont::Game {

/// The game's own store of records by key, on this device.
class GameStorageController {
public:
    static Core::IStorage& LocalStorage();
    static std::unique_ptr<Core::ICrypter> CreateCrypter(); ///< for its secure texts
};

} // namespace Quillmont::Game
