/*
 * Goes through the packs of the bank that have a duration and tests two things for each: whether
 * its type can begin, and whether its baked bundle holds the sprite for its button. A pack that
 * fails both is listed twice.
 */
#include "baker/library/OfferRules.h"
#include "base/Text.h"
#include "game/player/offers/SpecialOffersController.h"
#include "platform/assets/Bundle.h"
#include <algorithm>

namespace Quillmont::Bake {

namespace {

using enum Game::BankType;

/// Nobody lets these begin yet; the gallery shows them.
constexpr Game::BankType RESTING[] = {
    Conversion,
    WithImage,
    SimpleOffer,
    ConversionEvent,
    WithImageEvent,
    DecorPlusNpcSkin,
    SubscriptionDisposable,
    DoubleSpecialOfferWithSkin,
};

bool Begins(Game::BankType type) {
    const auto kinds = Game::SpecialOffersController::SupportedTypes();
    // Resting types pass too, so that they are not reported as lost.
    return std::ranges::find(kinds, type) != kinds.end() || std::ranges::find(RESTING, type) != std::end(RESTING);
}

bool HasIcon(const Base::Json& document, std::int64_t id, const std::filesystem::path& bundles) {
    for (const Base::Json& bundle : document["bundle"].Items()) {
        if (bundle["id"].AsInt() != id) continue;
        const std::filesystem::path file = bundles / (bundle["title"].AsText() + ".bundle");
        // The file is looked for first, so that only an existing bundle is opened.
        return std::filesystem::exists(file) && Platform::Bundle::Open(file)->Has(Platform::EAssetKind::Sprite, "icon");
    }
    // No bundle has this id, which counts as having no picture.
    return false;
}

} // namespace

std::vector<std::string> FindLostOffers(const Base::Json& document, const std::filesystem::path& bundles) {
    std::vector<std::string> lost;
    for (const Base::Json& pack : document["bank"].Items()) {
        // A duration of 0 means that the pack is not limited in time, so neither rule concerns it.
        if (pack["duration"].AsInt() == 0) continue;
        const std::string name = pack["identificator"].AsText();
        if (!Begins(static_cast<Game::BankType>(pack["type"].AsInt())))
            lost.push_back(name + ": SUPPORTED_OFFER_TYPES lacks its kind, so it never begins");
        if (!HasIcon(document, pack["bundle"].AsInt(), bundles))
            lost.push_back(name + ": its bundle has no picture named icon, so it has no button");
    }
    return lost;
}

} // namespace Quillmont::Bake
