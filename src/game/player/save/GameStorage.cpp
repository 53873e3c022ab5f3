#include "game/player/save/GameStorage.h"
#include "core/config/ConfigurationData.h"
#include "core/storage/Aes.h"
#include "core/storage/PlayerPrefsStorage.h"

namespace Quillmont::Game {

Core::IStorage& GameStorage::Local() {
    static Core::PlayerPrefsStorage storage = [] {
        const Core::StorageData& keys = Core::ConfigurationData::Instance().Storage();
        return Core::PlayerPrefsStorage(
            std::make_unique<Core::Aes>(Core::Aes::AesConfig{keys.Password(), keys.Salt(), 4}));
    }();
    return storage;
}

} // namespace Quillmont::Game
