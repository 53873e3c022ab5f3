/*
 * Shows the bank ids of active and waiting offers, and copies both lists to the clipboard on one
 * line. The lists are fetched anew for each text.
 */
#include "base/Text.h"
#include "game/debug/widgets/Panels.h"
#include "game/player/Player.h"
#include "game/player/offers/SpecialOffersController.h"
#include "platform/device/Outside.h"

namespace Quillmont::Game {
namespace {

using Ids = std::vector<SpecialOffersController::DataBankIds>;

/// "(5, 6),9."
std::string TextOf(const Ids& offers) {
    // Each offer leaves a separator behind it, and the closing point then swallows the last one:
    // "(5, 6),9, ." becomes "(5, 6),9." An offer without associated ids is written as its main
    // item alone. An empty list gives just ".".
    std::string text;
    for (const auto& offer : offers) {
        std::vector<std::string> packs;
        for (const int id : offer.AssociatedBankIds) packs.push_back(Base::ToText(id));
        text += packs.empty() ? Base::ToText(offer.CurrentMainBankItem) + ", " : "(" + Base::Join(packs, ", ") + "),";
    }
    return Base::Replace(Base::Replace(text + ".", "),.", ")."), ", .", ".");
}

const SpecialOffersController* Offers() { return Player::TryGet() ? Player::Get().SpecialOffers : nullptr; }
// Without a player or controller the list is empty, so the line still appears.
std::string Active() { return "Active bank id's: " + TextOf(Offers() ? Offers()->ActiveOfferIds() : Ids()); }
std::string Waiting() { return "Bank id's in queue: " + TextOf(Offers() ? Offers()->InactiveOffersIds() : Ids()); }

} // namespace

std::vector<PlainPanel> Panels::OfOffers() {
    return {{.name = "BankWidget",
             .title = "Offers",
             .text = [] { return Active() + "\n" + Waiting(); },
             .buttons = {{"Copy", [] { Platform::Outside::Get().PushToClipboard(Active() + " | " + Waiting()); },
                          PanelButton::EThen::Close}}}};
}

} // namespace Quillmont::Game
