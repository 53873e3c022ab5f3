#include "game/player/save/GameStorageController.h"
#include "game/player/save/PlayerData.h"
#include "game/player/save/PlayerStore.h"
#include "grove/Commands.h"
#include "platform/files/Files.h"
#include <iostream>

using namespace Quillmont;

namespace {

/// The text of the save in a stored preferences file, or the file itself when it is one.
std::string SaveText(const std::string& file) {
    const std::string text = Platform::Files::Read(file);
    const Base::Json json = Base::Json::Parse(text);
    if (const Base::Json* stored = json.Find(Game::Save::PlayerStore::PLAYER_DATA_FIELD))
        return Game::GameStorageController::CreateCrypter()->Decrypt(stored->AsText());
    return text;
}

} // namespace

int Grove::Save(Words words) {
    if (words.size() != 1) throw Base::Error("one file is needed");
    const std::string text = SaveText(words[0]);
    const auto data = Base::FromJson<Game::Save::PlayerData>(text);
    std::cout << Base::Json::Parse(Base::ToJson(data)).WritePretty() << '\n';
    return 0;
}
