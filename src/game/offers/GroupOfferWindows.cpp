/*
 * Sells several packs side by side, each on a card of its own. LoadGroup deals the packs to the
 * cards, and a click goes to BuyOne, which notes in _lastBankLibItems what the purchase covers
 * before it starts. OnSold then marks those cards. Cards are recognised by the address of their
 * pack, so they and the offer have to refer to the same BankLibItem objects.
 */
#include "game/offers/GroupOfferWindows.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(GroupOfferWindow, OfferWindow) { type.Field("buyItems", &GroupOfferWindow::_buyItems); }

bool GroupOfferWindow::LoadGroup(BankType type, const std::vector<std::size_t>& places, Action<> onClose) {
    if (!LoadOffer(type, std::move(onClose))) return false;
    const auto& offer = *TheOffer<GroupSpecialOfferController>();
    const auto& packs = offer.CurrentBankItems();
    // The largest place has to exist: {3, 2, 1} needs four packs, and with three the window ends
    // at once and callers stop. Places must not be empty, and there must be a card for each.
    if (packs.size() <= std::ranges::max(places)) {
        EndAtOnce();
        return false;
    }
    for (std::size_t i = 0; i < places.size(); ++i) {
        const BankLibItem& pack = *packs[places[i]];
        _buyItems[i]->Load(pack, offer.TestSubItemBought(pack.id));
    }
    Dummy().title->SetText(PackText(0));
    return true;
}

void GroupOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    for (const auto& item : _buyItems) ListenTo(item->OnBuyClick, Bind(this, &GroupOfferWindow::BuyOne));
}

// Needs a noted purchase, as it reads the first entry. If no card shows that pack, the result is
// the number of cards.
std::size_t GroupOfferWindow::LastCard() const {
    const auto card =
        std::ranges::find(_buyItems, _lastBankLibItems.front(), [](const auto& item) { return &item->Pack(); });
    return static_cast<std::size_t>(card - _buyItems.begin());
}

void GroupOfferWindow::BuyOne(const BankLibItem& pack) {
    const auto* offer = TheOffer<GroupSpecialOfferController>();
    if (!offer) return Close();
    // Noted before the purchase starts, because MarkBought reads it once the goods are sold.
    _lastBankLibItems = offer->PartsOf(pack);
    BuyUnplaced(pack);
}

void GroupOfferWindow::MarkBought() {
    for (const auto& item : _buyItems)
        if (std::ranges::find(_lastBankLibItems, &item->Pack()) != _lastBankLibItems.end()) item->SetBought(true);
}

/// The others may still be had.
void GroupOfferWindow::OnSold(const Drops& goods) {
    MarkBought();
    ShowGoods(goods, Bind(this, [this] {
                  if (IsOver()) Close();
              }));
}

void GroupOfferWindow::BeginShow() {
    OfferWindow::BeginShow();
    for (const auto& item : _buyItems) item->Show();
}

void GroupOfferWindow::AnimateHide(Action<> onDone) {
    for (const auto& item : _buyItems) item->Hide();
    OfferWindow::AnimateHide(std::move(onDone));
}

// --- Two

DECLARE_COMPONENT(DoubleSpecialOfferWindow, GroupOfferWindow) {}

void DoubleSpecialOfferWindow::Load(Action<> onClose) {
    LoadGroup(BankType::DoubleSpecialOffer, {0, 1}, std::move(onClose));
}

// --- Three, and one for all

DECLARE_COMPONENT(TripleSpecialOfferWindow, GroupOfferWindow) {
    type.Field("description", &TripleSpecialOfferWindow::_description)
        .Field("allBuyBtn", &TripleSpecialOfferWindow::_allBuyBtn);
}

/// The first pack stands for all. The others follow from the dearest on, and are shown the other way round.
void TripleSpecialOfferWindow::Load(Action<> onClose) {
    // Card 0 gets pack 3 and card 2 gets pack 1. Pack 0 has no card.
    if (!LoadGroup(BankType::TripleSpecialOffer, {3, 2, 1}, std::move(onClose))) return;
    _description->SetText(Locale("tripleSpecialOffer.description"));
    ShowPriceOn(*_allBuyBtn, Locale("tripleSpecialOffer.buyButton"));
}

void TripleSpecialOfferWindow::AttachListeners() {
    GroupOfferWindow::AttachListeners();
    // Goes the way of the cards, so PartsOf decides which of them get marked.
    ListenTo(*_allBuyBtn, Bind(this, [this](Ui::BaseButton&) { BuyOne(Pack()); }));
}

} // namespace Quillmont::Game
