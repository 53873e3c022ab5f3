/*
 * Builds one store on the first call of LocalStorage and gives it a crypter of its own.
 * CreateCrypter makes a new one from the current keys at each call, and PlayerStore decrypts with
 * such a one.
 */
#include "game/player/save/GameStorageController.h"
#include "core/config/ConfigurationData.h"
#include "core/storage/Aes.h"
#include "core/storage/PlayerPrefsStorage.h"

namespace Quillmont::Game {

Core::IStorage& GameStorageController::LocalStorage() {
    static Core::PlayerPrefsStorage storage(CreateCrypter());
    return storage;
}

std::unique_ptr<Core::ICrypter> GameStorageController::CreateCrypter() {
    const Core::StorageData& keys = Core::ConfigurationData::Instance().Storage();
    return std::make_unique<Core::Aes>(Core::Aes::AesConfig{keys.Password(), keys.Salt(), 4});
}

} // namespace Quillmont::Game
