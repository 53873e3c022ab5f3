/*
 * Builds one store on the first call of Local, with an AES crypter keyed from the configuration.
 * The store is never rebuilt, so keys changed later don't reach it.
 */
#include "game/player/save/GameStorage.h"
#include "core/config/ConfigurationData.h"
#include "core/storage/Aes.h"
#include "core/storage/PlayerPrefsStorage.h"

namespace Quillmont::Game {

Core::IStorage& GameStorage::Local() {
    static Core::PlayerPrefsStorage storage(MakeCrypter());
    return storage;
}

std::unique_ptr<Core::ICrypter> GameStorage::MakeCrypter() {
    const Core::StorageData& keys = Core::ConfigurationData::Instance().Storage();
    return std::make_unique<Core::Aes>(Core::Aes::AesConfig{keys.Password(), keys.Salt(), 4});
}

} // namespace Quillmont::Game
