#include "game/offers/GroupOfferWindows.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(GroupOfferWindow, OfferWindow) { type.Field("buyItems", &GroupOfferWindow::_buyItems); }

bool GroupOfferWindow::LoadGroup(BankType type, const std::vector<std::size_t>& places, Action<> onClose) {
    _isOver = false;
    if (!LoadOffer(type, std::move(onClose))) return false;
    const auto& offer = *TheOffer<GroupSpecialOfferController>();
    const auto& packs = offer.CurrentBankItems();
    if (packs.size() <= std::ranges::max(places)) {
        EndWith([] { return std::int64_t{0}; });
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

Drops GroupOfferWindow::GoodsOf(const BankLibItem& pack) const {
    std::vector<DropData> drop;
    for (const BankLibItem* part : PartsOf(pack)) drop.insert(drop.end(), part->drop.begin(), part->drop.end());
    return Drops::Known(drop);
}

std::size_t GroupOfferWindow::CardOf(int packId) const {
    const auto card = std::ranges::find(_buyItems, packId, [](const auto& item) { return item->Pack().id; });
    return static_cast<std::size_t>(card - _buyItems.begin());
}

void GroupOfferWindow::BuyOne(const BankLibItem& pack) {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    if (!offer) return Close();
    _lastBankLibItems = PartsOf(pack);
    Purchase purchase = Purchase::OfPack(pack, offer->placeForLogging);
    purchase.goods = GoodsOf(pack);
    purchase.give = [goods = purchase.goods] { goods.ApplyRealDrops(false, true); }; // rooms stay as they are
    Sell(std::move(purchase), Bind(this, [this, id = pack.id] { _isOver = OnPackBought(id); }));
}

/// The others may still be had.
void GroupOfferWindow::OnSold(const Drops& goods) {
    for (const auto& item : _buyItems)
        if (std::ranges::find(_lastBankLibItems, &item->Pack()) != _lastBankLibItems.end()) item->SetBought(true);
    ShowGoods(goods, Bind(this, [this] {
                  if (_isOver) Close();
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

bool DoubleSpecialOfferWindow::OnPackBought(int packId) {
    auto* offer = TheOffer<DoubleSpecialOfferController>();
    return !offer || offer->OnSubItemBought(packId);
}

// --- Three, and one for all

DECLARE_COMPONENT(TripleSpecialOfferWindow, GroupOfferWindow) {
    type.Field("description", &TripleSpecialOfferWindow::_description)
        .Field("allBuyBtn", &TripleSpecialOfferWindow::_allBuyBtn);
}

/// The first pack stands for all. The others follow from the dearest on, and are shown the other way round.
void TripleSpecialOfferWindow::Load(Action<> onClose) {
    if (!LoadGroup(BankType::TripleSpecialOffer, {3, 2, 1}, std::move(onClose))) return;
    _description->SetText(LocaleLibrary::Text("windows.tripleSpecialOffer.description"));
    ShowPriceOn(*_allBuyBtn, LocaleLibrary::Text("windows.tripleSpecialOffer.buyButton"));
}

void TripleSpecialOfferWindow::AttachListeners() {
    GroupOfferWindow::AttachListeners();
    ListenTo(*_allBuyBtn, Bind(this, [this](Ui::BaseButton&) { BuyOne(Pack()); }));
}

std::vector<const BankLibItem*> TripleSpecialOfferWindow::PartsOf(const BankLibItem& pack) const {
    const auto& packs = TheOffer<GroupSpecialOfferController>()->CurrentBankItems();
    if (&pack != &Pack() || packs.empty()) return {&pack};
    return {packs.begin() + 1, packs.end()};
}

bool TripleSpecialOfferWindow::OnPackBought(int packId) {
    if (auto* offer = TheOffer<TripleSpecialOfferController>()) offer->OnSubItemBought(packId);
    return true;
}

} // namespace Quillmont::Game
