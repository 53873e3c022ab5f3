/*
 * Fills the furniture pieces, shown in pairs, and the chests with the progress towards them, from
 * what the event's controller holds. A piece finds its skin by its place in the buying order and
 * passes taps on to its IOwner, while a group loads two neighbouring places. The prize part sets
 * the number bought against all, and a chest compares its own index with the number of chests
 * already taken. Load has to come first, since it sets the skin, owner or index that the later
 * calls read. Event() goes straight through Player::Get(), so the player must be set up by then.
 */
#include "game/events/DecorEventItems.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/rewards/ChestRewardOverlay.h"
#include "platform/scene/FieldCodecs.h"
#include <cmath>

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

BattlePassDecorEventController& Event() { return Player::Get().Events->BattlePassDecorEvent(); }

void Paint(const std::vector<Ref<Image>>& images, const std::string& color) {
    for (const auto& image : images) image->SetColor(ParseHtmlColor(color));
}

void SetOpen(Ui::BaseButton& button, bool isOpen) { isOpen ? button.Unlock() : button.Lock(); }

} // namespace

// --- Pieces of furniture

DECLARE_COMPONENT(BattlePassDecorEventDropItem, Component) {
    type.Field("skinImage", &BattlePassDecorEventDropItem::_skinImage)
        .Field("price", &BattlePassDecorEventDropItem::_price)
        .Field("buyButton", &BattlePassDecorEventDropItem::_buyButton)
        .Field("previewBtn", &BattlePassDecorEventDropItem::_previewBtn)
        .Field("buyContent", &BattlePassDecorEventDropItem::_buyContent)
        .Field("checkGO", &BattlePassDecorEventDropItem::_checkGO)
        .Field("loader", &BattlePassDecorEventDropItem::_loader)
        .Field("card", &BattlePassDecorEventDropItem::_card)
        .Field("decorPlace", &BattlePassDecorEventDropItem::_decorPlace)
        .Field("colored", &BattlePassDecorEventDropItem::_colored);
}

void BattlePassDecorEventDropItem::OnAwake() {
    _buyButton->AddClickListener(Bind(this, [this](Ui::BaseButton&) {
        // HasUnclaimeDecor is true when there is no skin or the player owns it, so past this test
        // _skin can be dereferenced. _owner is null before Load and after Clear, and a tap then
        // does nothing.
        if (_owner && !HasUnclaimeDecor()) _owner->TakeItem(*_skin, _cost);
    }));
    _previewBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) {
        if (_owner && _skin) _owner->OnDecorItemClick(*_skin);
    }));
}

void BattlePassDecorEventDropItem::Load(int index, IOwner& owner) {
    _owner = &owner;
    const auto* decor = Event().GetDecorBuyIndex(index);
    _skin = decor ? DecorSkinLibrary::Get().GetItem(decor->decorSkins) : nullptr;
    // With an odd number of pieces the second place of the last group gets none, and its card is
    // hidden. _skin stays null, which HasUnclaimeDecor counts as nothing left to buy.
    _card->SetActive(_skin != nullptr);
    if (!_skin) return;
    Paint(_colored, Event().LibItem()->event.borderColor);
    _cost = Price(decor->price);
    _price->SetText(std::to_string(_cost.GetBPToken()));
    _buyContent->SetActive(!_skin->IsOwned());
    _checkGO->SetActive(_skin->IsOwned());
    _previewBtn->Owner().SetActive(!_skin->IsOwned());
    LoadPicture();
}

void BattlePassDecorEventDropItem::LoadPicture() {
    const DecorLibItem* decor = _skin->Decor();
    _loader->SetActive(decor != nullptr);
    // The card may have shown another piece before, so its old picture is hidden until the new one
    // arrives.
    _skinImage->Owner().SetActive(false);
    if (!decor) return;
    // Each load takes the next number and keeps it. If a second load starts while the first still
    // waits, _request goes from 1 to 2, and the answer that carries 1 is dropped instead of
    // covering the newer picture.
    const auto show = [this, request = ++_request](std::shared_ptr<const Sprite> picture) {
        if (request != _request) return;
        _loader->SetActive(false);
        // Without a picture the loader still goes away, and the image stays hidden.
        if (!picture) return;
        _skinImage->Owner().SetActive(true);
        _skinImage->SetSprite(std::move(picture));
    };
    decor->GetSpriteForPreview(_skin->systemId, ESpriteType::Preview, Bind(this, show));
}

// Unlocking opens the buttons only where something is left to buy; an owned or empty place stays
// locked. It reads _skin, so it has to be called again after a Load or a purchase.
void BattlePassDecorEventDropItem::SetLocked(bool isLocked) {
    const bool isOpen = !isLocked && !HasUnclaimeDecor();
    SetOpen(*_buyButton, isOpen);
    SetOpen(*_previewBtn, isOpen);
}

// Load shows the price again for a piece that isn't owned, so this must follow it. The check mark
// of an owned piece is left as it is.
void BattlePassDecorEventDropItem::SetDisabledIfTimeEnd() {
    SetLocked(true);
    _buyContent->SetActive(false);
}

// The former art is destroyed first, so repeated calls don't pile up copies. Null only removes.
void BattlePassDecorEventDropItem::ShowArt(const std::shared_ptr<Template>& piece) {
    if (_decor) _decor->Destroy();
    if (piece) _decor = piece->Instantiate(_decorPlace.TryGet());
}

void BattlePassDecorEventDropItem::Clear() {
    ShowArt(nullptr);
    // Raising the number makes any picture still on its way fail the test in LoadPicture.
    ++_request;
    _owner = nullptr;
}

DECLARE_COMPONENT(BattlePassDecorEventDropItemsGroup, Component) {
    type.Field("firstItem", &BattlePassDecorEventDropItemsGroup::_firstItem)
        .Field("secondItem", &BattlePassDecorEventDropItemsGroup::_secondItem)
        .Field("content", &BattlePassDecorEventDropItemsGroup::_content);
}

// Takes two places in the buying order, index and index + 1, so groups that follow each other must
// be loaded in steps of two: 0, 2, 4.
void BattlePassDecorEventDropItemsGroup::Load(int index, BattlePassDecorEventDropItem::IOwner& owner) {
    _content->SetActive(true);
    _firstItem->Load(index, owner);
    _secondItem->Load(index + 1, owner);
}

void BattlePassDecorEventDropItemsGroup::SetLocked(bool isLocked) {
    _firstItem->SetLocked(isLocked);
    _secondItem->SetLocked(isLocked);
}

void BattlePassDecorEventDropItemsGroup::SetDisabledIfTimeEnd() {
    _firstItem->SetDisabledIfTimeEnd();
    _secondItem->SetDisabledIfTimeEnd();
}

void BattlePassDecorEventDropItemsGroup::ShowArt(bool isVertical) {
    constexpr int FIRST = 6, SECOND = 7;
    _firstItem->ShowArt(Event().GetDecor(FIRST, isVertical));
    // Only the upright layout has art on both pieces; on the wide one null clears what the second
    // had from before.
    _secondItem->ShowArt(isVertical ? Event().GetDecor(SECOND) : nullptr);
}

void BattlePassDecorEventDropItemsGroup::ClearItems() {
    _firstItem->Clear();
    _secondItem->Clear();
}

// Load turns the content on, so hiding a group has to come after it.
void BattlePassDecorEventDropItemsGroup::SetSeen(bool isSeen) {
    if (_content->IsActive() != isSeen) _content->SetActive(isSeen);
}

// --- Chests

DECLARE_COMPONENT(BPPrizeItemChest, Component) {
    type.Field("btn", &BPPrizeItemChest::_btn)
        .Field("shine", &BPPrizeItemChest::_shine)
        .Field("check", &BPPrizeItemChest::_check)
        .Field("count", &BPPrizeItemChest::_count)
        .Field("bubble", &BPPrizeItemChest::_bubble);
}

void BPPrizeItemChest::OnAwake() {
    _btn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { _bubble->ToggleState(); }));
}

void BPPrizeItemChest::Load(int index) {
    constexpr int DROPS_PER_ROW = 3;
    _index = index;
    const auto& chests = Event().ChestsDrop();
    const bool exists = std::cmp_less(index, chests.size());
    Owner().SetActive(exists);
    if (!exists) return;
    _bubble->Setup(Drops::Known(chests[static_cast<std::size_t>(index)].drop),
                   {.title = {}, .dropsPerRow = DROPS_PER_ROW, .disableOnAnyPress = true});
    // As many as open it.
    const float third = static_cast<float>(Event().DecorsCount()) / static_cast<float>(chests.size());
    // Chests share the furniture evenly, and each needs its part rounded up. With 8 pieces and 3
    // chests a part is 2.67, which gives 3, 6 and 8. The 0.01 keeps a float result just above a
    // whole number, such as 8.000001, from being rounded up to 9.
    _count->SetText(std::to_string(static_cast<int>(std::ceil(third * static_cast<float>(index + 1) - 0.01f))));
    UpdateState();
}

// Chests are taken in order, so with 2 taken those with index 0 and 1 have the check mark, and
// index 2 still shines. A taken chest also has its button locked, and with it the tap that opens
// the bubble.
void BPPrizeItemChest::UpdateState() {
    const bool isTaken = Event().GettedChests() > _index;
    _shine->SetActive(!isTaken);
    _check->SetActive(isTaken);
    SetOpen(*_btn, !isTaken);
}

DECLARE_COMPONENT(BattlePassDecorEventPrizeItem, Component) {
    type.Field("label", &BattlePassDecorEventPrizeItem::_label)
        .Field("count", &BattlePassDecorEventPrizeItem::_count)
        .Field("progressBar", &BattlePassDecorEventPrizeItem::_progressBar)
        .Field("chests", &BattlePassDecorEventPrizeItem::_chests)
        .Field("colored", &BattlePassDecorEventPrizeItem::_colored);
}

void BattlePassDecorEventPrizeItem::Load() {
    const BattlePassDecorEventController& event = Event();
    const int all = event.DecorsCount(), bought = event.DecorsCollectCount();
    // At least one, because it divides below.
    const int chests = std::max(static_cast<int>(event.ChestsDrop().size()), 1);
    // Whole-number division rounded up: 8 pieces for 3 chests give (8 + 3 - 1) / 3 = 3, the same
    // as the count on the first chest.
    _label->SetText(Base::Format(WindowText("battlepassEvent.description"), (all + chests - 1) / chests));
    _progressBar->Load(0, static_cast<float>(std::max(all, 1)));
    _progressBar->UpdateValue(static_cast<float>(bought));
    _count->SetText(Base::Format("{0}/{1}", bought, all));
    Paint(_colored, event.LibItem()->event.bannerColor);
    for (std::size_t i = 0; i < _chests.size(); ++i) _chests[i]->Load(static_cast<int>(i));
}

void BattlePassDecorEventPrizeItem::UpdateChestsState() {
    for (const auto& chest : _chests) chest->UpdateState();
}

void BattlePassDecorEventPrizeItem::HideHelpPanel() {
    for (const auto& chest : _chests) chest->HideHelpPanel();
}

void BattlePassDecorEventPrizeItem::TryGetChest(Base::Action<bool> onDone) {
    Event().TryTakeChests(Bind(this, [this, onDone](std::optional<Drops> drops, bool eventFinished) {
        // Nothing was opened, so the answer comes at once, without an overlay.
        if (!drops) return onDone(eventFinished);
        // The controller has already counted the new chest, so its card is at number - 1: with 2
        // taken it is _chests[1]. The count is held to the number of cards there are.
        const auto number = std::min(static_cast<std::size_t>(Event().GettedChests()), _chests.size());
        const auto onShown = [this, onDone, eventFinished] {
            // Cards change only after the overlay is done, so the check mark doesn't appear before
            // the prize was seen. The caller is answered last.
            UpdateChestsState();
            onDone(eventFinished);
        };
        BattlePassChestRewardOverlay::Show(*drops, Bind(this, onShown), Reward::DropManagement::Fake,
                                           Ref<UiRect>(_chests[number - 1]->Owner().GetRect()),
                                           eventFinished ? BattlePassChestRewardOverlay::EChest::Gold
                                                         : BattlePassChestRewardOverlay::EChest::Free);
    }));
}

} // namespace Quillmont::Game
