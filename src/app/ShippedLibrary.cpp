/*
 * Reads a packed library document, hands it to the library list, and lets interface code look up
 * texts and play sounds through a small adapter. Showing texts loads the library first, so that
 * the data is there before the adapter is installed.
 */
#include "app/ShippedLibrary.h"
#include "core/audio/AudioController.h"
#include "game/player/SettingsController.h"
#include "game/player/library/LibrariesData.h"
#include "game/player/library/LibraryList.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/crypto/Crypto.h"
#include "platform/files/Files.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game;

namespace {

class Texts final : public Ui::IUiGame {
    std::string Text(std::string_view place) const override { return LocaleLibrary::Text(place); }
    void PlaySound(Component& owner, const std::string& clip, float volume) const override {
        Core::AudioController::PlayClip(owner, clip, volume);
    }
};

} // namespace

void LoadShippedLibrary() {
    // Filled on the first call alone; later calls load the same parsed document into the list
    // again.
    static const auto document = [] {
        // A language of "de" gives a path ending in /Library_de.bin; where there is no such file,
        // English is read.
        std::string file = Files::ShippedFolder() + "/Library_" + SettingsController::GetSystemLanguage() + ".bin";
        if (!Files::Exists(file)) file = Files::ShippedFolder() + "/Library_en.bin";
        return LibrariesData::TryParse(Crypto::Gunzip(Files::Read(file)));
    }();
    LibraryList::Instance().LoadData(*document);
}

void ShowShippedTexts() {
    LoadShippedLibrary();
    Ui::IUiGame::Set(std::make_shared<Texts>());
}

} // namespace Quillmont::App
