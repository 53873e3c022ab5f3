/*
 * Runs the shop: the window finds the packs and handles purchases, while its content lays out and
 * animates the cards. Load collects the packs that suit the player and hands them to
 * InitializeContent, which puts every card in use into _buyable; animation, locking and visibility
 * all work through that list. A buy click travels from the card to the window, which locks
 * everything, starts the purchase and undoes the locks in OnPurchaseEnd. ReloadItems fills the
 * cards again from the same packs, without the entry animation. A non-empty _lastLoadTrace marks
 * the window as open, and ClearOnDestroy empties it.
 */
#include "game/offers/BankWindow.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/offers/BattlePassBankItem.h"
#include "game/player/Player.h"
#include "game/player/save/PlayerData.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/LevelRecords.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/GameUIController.h"
#include "game/ui/PassArt.h"
#include "game/ui/ScrollTrack.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/LayoutGroup.h"
#include "ui/framework/layout/SafeArea.h"
#include "ui/framework/windows/WindowManager.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

// --- The sheet

DECLARE_COMPONENT(BankItemsContent, Component) {
    using C = BankItemsContent;
    type.Field("scroll", &C::_scroll)
        .Field("strip", &C::_strip)
        .Field("front", &C::_front)
        .Field("side", &C::_side)
        .Field("title", &C::_title)
        .Field("packTitle", &C::_packTitle)
        .Field("simpleTitle", &C::_simpleTitle)
        .Field("wideTitle", &C::_wideTitle)
        .Field("passPlace", &C::_passPlace)
        .Field("firstPayActionItem", &C::_firstPayActionItem)
        .Field("firstPackItems", &C::_firstPackItems)
        .Field("firstSimpleItems", &C::_firstSimpleItems)
        .Field("secondPackItems", &C::_secondPackItems)
        .Field("secondSimpleItems", &C::_secondSimpleItems);
}

void BankItemsContent::OnAwake() {
    // Called directly as well, so that the layout does not wait for the first change of the
    // screen.
    Turn();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &BankItemsContent::Turn));
}

void BankItemsContent::Turn() {
    constexpr float WIDE_SCALE = 0.8f, BELOW_AWNING = -72;
    const bool isUpright = Screen::IsPortrait();
    // An upright screen uses full size at height 0; a wide one uses 0.8 and sits 72 lower. The two
    // lists of headings below swap along with it.
    const float scale = isUpright ? 1 : WIDE_SCALE;
    ScrollTrack::Turn(*_scroll, *_strip, isUpright);
    _strip->SetLocalScale({scale, scale, 1});
    _strip->SetAnchoredPosition({0, isUpright ? 0 : BELOW_AWNING});
    // Who sells stands beneath the awning, which a notch moves down.
    _strip->Owner().Get<LinearLayout>().SetPadding({.top = -Ui::SafeArea::GetNotchOffset(Ui::SafeArea::ESide::Top)});
    for (SceneObject* object : {_front.TryGet(), _packTitle.TryGet(), _simpleTitle.TryGet()})
        object->SetActive(isUpright);
    for (SceneObject* object : {_side.TryGet(), _wideTitle.TryGet()}) object->SetActive(!isUpright);
}

void BankItemsContent::InitializeContent(const BankChoice::Packs& simple, const BankChoice::Packs& sets, bool onStart) {
    // Has to come before any card is added, or cards and their listeners would pile up with each
    // reload.
    DetachRootControllerListener();
    const std::size_t taken = std::size_t{ShowPass()} + std::size_t{ShowFirstPayPack()};
    // The pass and the first-pay pack each take up one place among the first sets. With 3 slots
    // and both shown, one set remains; the min keeps the unsigned difference from wrapping when
    // there are fewer slots than that.
    const std::size_t room = _firstPackItems.size() - std::min(taken, _firstPackItems.size());
    const double mostPaid = Player::Get().GetData().billing.maxV2;
    ShowSets(_firstPackItems, BankChoice::ChooseSets(sets, room, mostPaid));
    ShowSimple(_firstSimpleItems, BankChoice::ChooseSingle(simple, _firstSimpleItems.size(), mostPaid), true);
    ShowSets(_secondPackItems, BankChoice::InPriceOrder(sets));
    // Taken before the last group is added, so those cards stand in place from the start and get
    // no tween.
    _animated = _buyable.size();
    ShowSimple(_secondSimpleItems, BankChoice::InPriceOrder(simple), false);
    SetText();
    for (std::size_t i = 0; i < _buyable.size(); ++i) {
        if (onStart && i < _animated) _buyable[i]->SetStartPosition();
        else _buyable[i]->StandStill();
    }
    // A reload during the entry has killed the sequence that would have called this at its end, so
    // it is called here. It is taken out of the member first, so that it cannot run twice. On a
    // fresh start a leftover one is dropped.
    const Action<> onShown = std::exchange(_onShown, nullptr);
    if (onStart) Turn(); // to where it begins
    else onShown();      // the cards were still coming in
}

bool BankItemsContent::ShowPass() {
    // The old card goes away here, which is why _buyable and _listening must have been emptied
    // before.
    _passPlace->DestroyChildren();
    const BattlePass::PassRef pass = BattlePassBankItem::FindPass();
    const auto made = pass ? PassArt::FindTemplate(*pass, "BattlePassBankItem") : nullptr;
    _passPlace->SetActive(made != nullptr);
    // Without a pass or a template for it the place stays hidden and takes no room from the sets.
    if (!made) return false;
    auto& card = made->Instantiate<BattlePassBankItem>(&_passPlace->GetTransform());
    card.SetInfo(pass, *_rootController);
    _buyable.push_back(&card);
    // This card does not go through Add: its click opens the pass instead of buying a pack.
    _listening.push_back(card.OnBuyClick.Subscribe(Bind(&card, [&card](const BankLibItem&) { card.OpenPass(); })));
    return true;
}

/// For who has never bought anything.
bool BankItemsContent::ShowFirstPayPack() {
    const auto packs = BankLibrary::Get().GetItemsByType(BankType::Newbie);
    // One entry in billing.items is enough to hide the pack from the next filling on.
    const bool isShown = Player::Get().GetData().billing.items.empty() && !packs.empty();
    _firstPayActionItem->Owner().SetActive(isShown);
    if (!isShown) return false;
    _firstPayActionItem->SetInfo(*packs.front());
    Add(*_firstPayActionItem);
    return true;
}

void BankItemsContent::ShowSets(const std::vector<Ref<PackBankItem>>& slots, const BankChoice::Packs& packs) {
    for (std::size_t i = 0; i < slots.size(); ++i) {
        // Slots without a pack are hidden. With 6 slots and 4 packs the last two go dark, stay out
        // of _buyable and so are neither animated nor locked.
        slots[i]->Owner().SetActive(i < packs.size());
        if (i >= packs.size()) continue;
        slots[i]->SetInfo(*packs[i]);
        Add(*slots[i]);
    }
}

/// The last one may be had for a film.
void BankItemsContent::ShowSimple(const std::vector<Ref<BankSimpleItem>>& slots, const BankChoice::Packs& packs,
                                  bool withFilm) {
    using EType = BankSimpleItem::EType;
    // Ads is tested before it is used, and only the first group passes withFilm, so at most one
    // film card is shown.
    const bool hasFilm = withFilm && Core::InternetChecker::IsConnectionAvailable() && Player::Get().Ads &&
                         Player::Get().Ads->CanShowAdsNow(EAdsPlace::Bank).IsAvailable();
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Owner().SetActive(i < packs.size());
        if (i >= packs.size()) continue;
        slots[i]->SetRootController(*_rootController);
        // The film belongs to the last slot, not the last pack: with fewer packs than slots there
        // is none.
        slots[i]->SetInfo(*packs[i], hasFilm && i + 1 == slots.size() ? EType::Advertisement : EType::Simple);
        Add(*slots[i]);
    }
}

void BankItemsContent::Add(BaseBankItem& item) {
    // From here on the card takes part in the entry, the visibility check and the locking during a
    // purchase.
    _buyable.push_back(&item);
    _listening.push_back(item.OnBuyClick.Subscribe(Bind(_rootController.TryGet(), &BankWindow::OnClick_BuyBtn)));
}

void BankItemsContent::SetText() {
    const std::string sets = WindowText("bank.sets"), title = WindowText("bank.title");
    _title->SetText(title);
    _packTitle->FindInChildren<Label>(true)->SetText(sets);
    _simpleTitle->FindInChildren<Label>(true)->SetText(title);
    _showsSets = false;
}

void BankItemsContent::AnimateShowContent(Action<> onDone) {
    struct Group {
        float first, second, third, end;
    };
    constexpr Group GROUPS[] = {{0, 0.05f, 0.1f, 0.2f}, {0.15f, 0.21f, 0.26f, 0.36f}};
    constexpr std::size_t IN_GROUP = 3, MOST = 12;
    constexpr float LATER = 0.26f, LATER_END = 0.36f;
    // Kept in a member so that a reload can still call it when it cuts the entry short.
    _onShown = std::move(onDone);
    _sequence = Sequence::Create();
    for (std::size_t i = 0; i < _animated; ++i) {
        BaseBankItem& item = *_buyable[i];
        if (i >= MOST) {
            item.StandStill();
        } else if (i / IN_GROUP < std::size(GROUPS)) {
            // Card 4 is in group 1 at place 1: it starts at 0.21, is there at 0.31 and moves back
            // at 0.36. Each group's end is the moment its third card arrives, so the three settle
            // together.
            const Group& group = GROUPS[i / IN_GROUP];
            const float starts[] = {group.first, group.second, group.third};
            item.Show(_sequence, starts[i % IN_GROUP]);
            item.MoveToEndPos(_sequence, group.end);
        } else {
            // Cards 6 to 11 all slide in together from 0 to 0.26 and settle at 0.36 with the
            // second group. From card 12 on they are simply put in place.
            item.ShowSecond(_sequence, 0, LATER);
            item.MoveToEndPos(_sequence, LATER_END);
        }
    }
    // Emptied before the call, so a later reload does not find it and call it again.
    _sequence.AppendCallback(Bind(this, [this] { std::exchange(_onShown, nullptr)(); }));
}

void BankItemsContent::OnLateFrame() {
    // Cards outside the viewport are switched off and come back once they overlap it. This starts
    // when Load allows updates and ends in ClearOnDestroy.
    for (BaseBankItem* item : _buyable)
        item->SetAnimActive(ScrollTrack::Overlap(item->Owner().GetRect(), _scroll->Viewport()));
    if (_wideTitle->IsActive()) NameWhatIsSeen();
}

/// What lies in the left half of a wide screen.
void BankItemsContent::NameWhatIsSeen() {
    const auto view = _scroll->Viewport().WorldCorners(); // lower left first, upper right third
    const float left = view[0].x, middle = (view[0].x + view[2].x) / 2;
    // A set counts when any part of it lies in the left half. With a view from 0 to 1000, one from
    // 400 to 700 counts and one from 500 to 800 does not. Hidden slots are left out.
    const bool showsSets = std::ranges::any_of(_secondPackItems, [&](const auto& item) {
        const auto own = item->Owner().GetRect().WorldCorners();
        return item->Owner().IsActive() && own[0].x < middle && own[2].x > left;
    });
    // The heading is written only when the answer changes, not on each frame.
    if (std::exchange(_showsSets, showsSets) == showsSets) return;
    _wideTitle->FindInChildren<Label>(true)->SetText(WindowText(showsSets ? "bank.sets" : "bank.title"));
}

void BankItemsContent::DetachRootControllerListener() {
    // The tweens go first, as they move the cards that are let go below. _onShown is left alone,
    // because InitializeContent still has to deal with it.
    _sequence.Kill();
    _listening.clear();
    _buyable.clear();
    _animated = 0;
}

// --- The window

DECLARE_COMPONENT(BankWindow, Ui::Window) { type.Field("content", &BankWindow::_content); }

void BankWindow::OnAwake() {
    Window::OnAwake();
    SetFullScreen(true);
    SetClosedByHiderClick(false);
}

void BankWindow::Load(std::string bankPlaceTag, std::string metaPlaceTag, bool fromRestartWindow) {
    // A second Load while the window is open is refused and leaves tags and cards of the first as
    // they are.
    if (!_lastLoadTrace.empty()) {
        Core::Debug::LogError("MG-05783 Registered multi-opening of bankWindow. Previous trace:\n" + _lastLoadTrace);
        return;
    }
    _bankPlaceTag = std::move(bankPlaceTag);
    _metaPlaceTag = std::move(metaPlaceTag);
    _fromRestartWindow = fromRestartWindow;
    // The quotes keep this from being empty even when both tags are, which matters because it also
    // serves as the sign of being open.
    _lastLoadTrace = Base::Format("'{0}' '{1}'", _bankPlaceTag, _metaPlaceTag);
    Dummy().title->SetText(Locale("bank.title"));
    LogEntry();
    FindPacks();
    // Needed before the cards are filled, since they are given this window and their clicks are
    // bound to it.
    _content->SetRootController(*this);
    _content->InitializeContent(_simpleLibItems, _packLibItems, true);
    _content->SetCanUpdate(true);
}

void BankWindow::LogEntry() const {
    struct Row {
        std::string_view tag, place;
    };
    static constexpr Row BY_BANK_TAG[] = {
        {"doggy_bank", "main_window"}, {"bank_advice_level", "fail_advice"}, {"lives_window", "lives_window"}};
    static constexpr Row BY_META_TAG[] = {{"bank_main_location", "main_window"},
                                          {"bank_start_level", "start_level"},
                                          {"bank_inside_level", "inside_level"},
                                          {"inside_level", "fail_level"}};
    const auto find = [](const auto& rows, std::string_view tag) {
        const auto row = std::ranges::find(rows, tag, &Row::tag);
        return row == std::end(rows) ? std::string_view() : row->place;
    };
    // The bank tag wins over the meta tag: "lives_window" with "bank_inside_level" gives
    // "lives_window". When neither is known, the event goes out with an empty place.
    std::string_view place = find(BY_BANK_TAG, _bankPlaceTag);
    if (place.empty()) place = find(BY_META_TAG, _metaPlaceTag);
    if (place.empty() && _metaPlaceTag == "bank_fail_level")
        place = _fromRestartWindow ? "restart_level" : "fail_action";
    GameAnalyticsController::LogEvent(Records::EnterBankMeta(place));
}

void BankWindow::FindPacks() {
    _simpleLibItems.clear();
    _packLibItems.clear();
    for (const BankLibItem& pack : BankLibrary::Get().EnumerateItems()) {
        // Both tests rely on the types of each group being numbered without gaps or strangers in
        // between.
        const bool isSimple = pack.type >= BankType::SimpleBank1 && pack.type <= BankType::SimpleBank6;
        const bool isSet = pack.type >= BankType::Bundle1 && pack.type <= BankType::Bundle6;
        // Targeting is checked on Load only; a reload reuses these lists. The order of the library
        // is kept, which BankChoice depends on.
        if ((!isSimple && !isSet) || !Player::Get().CheckTargeting(pack.targeting)) continue;
        (isSimple ? _simpleLibItems : _packLibItems).push_back(&pack);
    }
}

void BankWindow::ReloadItems() {
    // Does nothing once the window has been cleared, when the lists are empty too.
    if (!_lastLoadTrace.empty()) _content->InitializeContent(_simpleLibItems, _packLibItems, false);
}

void BankWindow::ChangeCanvases(bool hide) {
    constexpr float DARK = 0.5f;
    for (BaseBankItem* item : _content->BuyableItems()) item->SetParticleActive(!hide);
    Ui::WindowManager::Get().Hider().ChangeTargetColor(
        Ui::WindowsHider::Shade(hide ? DARK : Ui::WindowsHider::FULL_ALPHA));
}

// --- Buying

void BankWindow::OnClick_BuyBtn(const BankLibItem& pack) {
    if (!Core::InternetChecker::IsConnectionAvailable()) {
        OpenInternetAlertWindow(nullptr, true);
        return Close();
    }
    // All that is locked and darkened here is undone in OnPurchaseEnd.
    LockInteraction();
    for (BaseBankItem* item : _content->BuyableItems()) item->Lock();
    ChangeCanvases(true);
    Purchase purchase = Purchase::OfPack(pack, _metaPlaceTag);
    purchase.cost = Purchase::RealMoney{&pack, _bankPlaceTag};
    purchase.goodsFly = true;
    // The pack is captured by reference and must live until the answer comes. It belongs to the
    // library, so clearing the window's lists does not end it.
    purchase.Buy(Bind(this, [this, &pack](const Purchase::Receipt& receipt) { OnPurchaseEnd(pack, receipt); }));
}

void BankWindow::OnPurchaseEnd(const BankLibItem& pack, const Purchase::Receipt& receipt) {
    // The locks are lifted before the receipt is looked at, so that a failed purchase leaves a
    // usable shop as well.
    ChangeCanvases(false);
    for (BaseBankItem* item : _content->BuyableItems()) item->Unlock();
    AllowInteraction();
    if (!receipt) return void(OpenPurchaseFailedWindow(nullptr, false));
    constexpr std::string_view LEVEL_TAGS[] = {"bank_start_level", "bank_inside_level", "bank_fail_level"};
    if (std::ranges::find(LEVEL_TAGS, _metaPlaceTag) != std::end(LEVEL_TAGS))
        GameAnalyticsController::LogEvent(Records::BankBuyLevelData(_bankPlaceTag, pack.id));
    ShowReward(Drops::Known(pack.drop), Reward::DropManagement::Fake);
    // Takes away the pack for first buyers and gives its place back to the sets. Without that pack
    // the cards stay as they are.
    if (_content->HasFirstPayPack()) ReloadItems();
}

void BankWindow::ShowReward(const Drops& drops, Reward::DropManagement dropManagement) {
    auto* hud = GameUIController::TryGet();
    // Leaves before anything is darkened, since without the HUD no onDone would come to brighten
    // it again.
    if (!hud) return;
    ChangeCanvases(true);
    hud->ShowReward({.drops = drops,
                     .onDone = Bind(this, [this] { ChangeCanvases(false); }),
                     .dropManagement = dropManagement,
                     .showPresent = true});
}

// --- Coming and going

void BankWindow::AnimateShow(Action<> onDone) {
    // The cards come in only after the window's own animation, and onDone is passed along so that
    // it is called when they have settled.
    Window::AnimateShow(Bind(this, [this, onDone] { _content->AnimateShowContent(onDone); }));
}

void BankWindow::ClearOnDestroy(bool restart) {
    // Emptied so that ReloadItems does nothing from now on and the next Load is accepted.
    _lastLoadTrace.clear();
    _content->SetCanUpdate(false);
    // Stops tweens and drops the listeners and card pointers before the base class clears the
    // window.
    _content->DetachRootControllerListener();
    _simpleLibItems.clear();
    _packLibItems.clear();
    Window::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
