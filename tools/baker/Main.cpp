/*
 * Reads the command line, bakes the content and then writes the library of bundles that ships with
 * the game. The kitchen has to finish first, because the library is built from the bundles in its
 * output folder. Errors from both steps end in one message and exit code 1, while a misunderstood
 * command line gives 2.
 */
#include "baker/Kitchen.h"
#include "baker/library/OfferRules.h"
#include "baker/library/Shipping.h"
#include "baker/library/SideItemRules.h"
#include "base/Text.h"
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "game/app/root/SideItemList.h"
#include "platform/files/Files.h"
#include "ui/RegisterComponents.h"
#include <iostream>

using namespace Quillmont;

namespace {

/// Last, since it tells the game which bundles there are.
void BakeLibrary(const Bake::BakeOptions& options) {
    constexpr std::uintmax_t MEGABYTE = 1 << 20, MOST_MEGABYTES = 150; // people install games over the air
    std::vector<Bake::LibraryDocument> documents = Bake::ReadLibrary(options.content, options.output / "bundles");
    // Offers are checked while the documents still hold all chapters, before LeaveLaterChapters
    // changes them.
    const std::vector<std::string> lost = Bake::FindLostOffers(documents.front().json, options.output / "bundles");
    if (!lost.empty()) throw Base::Error("offers that nobody would see:\n" + Base::Join(lost, "\n"));
    const auto shipping = Base::Json::Parse(Platform::Files::Read((options.content / "shipping.json").string()));
    std::set<std::string> also;
    for (const Base::Json& bundle : shipping["also"].Items()) also.insert(bundle.AsText());
    Bake::LeaveLaterChapters(documents, static_cast<int>(shipping["chapters"].AsInt()), also);
    Bake::WriteLibrary(documents, options.output);
    // Whole megabytes only: the division drops the rest, so 150.9 counts as 150 and passes the
    // limit below.
    const std::uintmax_t size = Bake::ShipBundles(documents.front(), options.output) / MEGABYTE;
    std::cout << Base::Format("{0} MB to install\n", size);
    if (size > MOST_MEGABYTES) throw Base::Error(Base::Format("at most {0} MB may come with the game", MOST_MEGABYTES));
}

} // namespace

int main(int count, char** words) {
    Bake::BakeOptions options;
    // The program's own name is counted too, so options in pairs make an odd number: three of them
    // give 7. An even number means that a word lacks its partner.
    bool isUnderstood = count % 2 == 1;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string word = words[i];
        if (word == "--content") options.content = words[i + 1];
        else if (word == "--packages") options.packages = words[i + 1];
        else if (word == "--drawn") options.drawn = words[i + 1];
        else if (word == "--output") options.output = words[i + 1];
        else if (word == "--sheets") options.sheets = words[i + 1];
        else if (word == "--only") options.only = words[i + 1];
        else isUnderstood = false;
    }
    if (!isUnderstood || options.content.empty() || options.packages.empty() || options.output.empty()) {
        std::cerr << "bake --content FOLDER --packages FOLDER --output FOLDER [--drawn FOLDER] [--sheets FOLDER "
                     "[--only WORD]]\n";
        return 2;
    }
    Core::RegisterComponents();
    Ui::RegisterComponents();
    Game::RegisterComponents();
    // Handed in as a function, so that the kitchen can ask about side items without including
    // anything of the game.
    options.review = [](const std::vector<std::string>& templates, Platform::IAssetSource& assets) {
        return Bake::FindLostSideItems(templates, assets, Game::SideItemList());
    };
    try {
        Bake::Kitchen(options).Bake();
        BakeLibrary(options);
    } catch (const std::exception& error) {
        std::cerr << "bake: " << error.what() << "\n";
        return 1;
    }
}
