/*
 * Fills a strip with items from one of three sources, keeps one of them selected, and passes taps
 * and confirmations on to whoever subscribed. Each Load starts with Begin, which clears the old
 * items; then the looks on offer are sorted, each gets an item, and the initial one is tapped from
 * code. A tap locks the strip until the listener of OnSkinClick calls back, and a film locks it
 * until its result comes. Accept ends the choice and raises OnSkinAccept. Items live until the
 * next Load or the end of hiding.
 */
#include "game/meta/home/SkinsPanel.h"
#include "core/scheduler/Juggler.h"
#include "core/util/InternetChecker.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/NpcController.h"
#include "game/services/ads/GameAdsController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/IGameScreens.h"
#include "game/shell/ITestMachine.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"
#include "platform/ui/LayoutElement.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Base::EqualsIgnoreCase;

namespace {

using Action = Records::EDressingAction;

/// What fits anybody is worn by whoever is dressed now.
const NpcLibItem* WearerOf(const NpcSkinLibItem& skin) {
    // A skin tied to a person names its wearer. Otherwise the place id of the current main screen
    // is looked up as a person's id; on another screen the result is null and the record goes out
    // without a wearer.
    if (const NpcLibItem* npc = skin.NpcLibItem()) return npc;
    const IGameScreens* screens = IGameScreens::TryGet();
    const auto* room = screens ? dynamic_cast<const IMainScreen*>(screens->CurrentScreen()) : nullptr;
    return room ? NpcLibrary::Get().GetItem(room->PlaceId()) : nullptr;
}

/// What players look at, and what they keep.
void LogSkinAction(const SkinPanelItem& item, MainScreenType place, Action action) {
    if (place == MainScreenType::Location) {
        const DecorLibItem* decor = item.Decor() ? item.Decor()->GetDecorLibItem() : nullptr;
        if (!decor) return;
        // The action's number is the index here, so the order has to follow
        // Records::EDressingAction, and a new action needs an entry of its own.
        const char* types[] = {"decor_place", "decor_tap", "", "decor_buy_coin", "decor_buy_ads"};
        Records::DecorPanelAction record;
        record.type = types[static_cast<std::size_t>(action)];
        if (const LocationLibItem* location = decor->Location()) record.buildingName = location->name;
        record.decorId = decor->id;
        record.decorName = decor->name;
        if (const DecorSkinLibItem* skin = item.DecorSkinLibItem()) {
            record.decorSkinId = skin->id;
            record.skinType = skin->systemId;
            record.skinName = skin->systemName;
        }
        return GameAnalyticsController::LogEvent(Records::DecorPanelMeta(record));
    }
    Records::DressingEvent record;
    record.dressing = place == MainScreenType::Wardrobe ? Records::EDressing::Wardrobe : Records::EDressing::Makeup;
    record.action = action;
    if (const NpcSkinLibItem* skin = item.SkinLibItem()) {
        if (const NpcLibItem* npc = WearerOf(*skin)) {
            record.npcId = npc->id;
            record.npcName = npc->name;
        }
        if (const NpcBodyPartLibItem* part = skin->NpcBodyPartLibItem()) {
            record.bodyPartId = part->id;
            record.bodyPartName = part->name;
        }
        record.skinId = skin->id;
        record.skinType = skin->systemId;
        record.skinName = skin->name;
    }
    GameAnalyticsController::LogEvent(Records::DressingMetaData(record));
}

} // namespace

/// The items come up on their shelf one after another. All go down at once, and make way for what follows.
class SkinsPanel::SkinsPanelAnimator final : public PanelAnimator {
    static constexpr float FIRST = 0.2f, BETWEEN = 0.07f, LAST = 0.3f, LOW = -500, GONE = -640;

    float Add(void (SkinPanelItem::*move)()) {
        // The time grows before each insertion: three items move at 0.27, 0.34 and 0.41 seconds,
        // and 0.41 is returned. With no items the result is 0.2.
        float at = FIRST;
        for (const Ref<SkinPanelItem>& item : static_cast<SkinsPanel&>(Owner()).Items())
            _currentAnimation.InsertCallback(at += BETWEEN, Bind(item.TryGet(), move));
        return at;
    }
    static void SetHeight(UiRect& part, float y) { part.SetAnchoredPosition({part.AnchoredPosition().x, y}); }
    static Tween Move(UiRect& part, float from, float to, float seconds) {
        // Set at once, so that the part is not seen at its old height before the tween first runs.
        SetHeight(part, from);
        return Ui::DOAnchorPosYDbg(part, "SkinsPanel::Move", to, seconds);
    }
    void ProceedAnimateShow() override {
        auto& panel = static_cast<SkinsPanel&>(Owner());
        _currentAnimation = Sequence::Create();
        OwnTransform().SetLocalPosition(ShownPosition());
        // Hiding leaves the place at GONE, so it has to be brought back before the shelf rises.
        SetHeight(*panel._place, 0);
        _currentAnimation.Insert(0, Move(*panel._shelf, LOW, 0, 0.4f));
        Add(&SkinPanelItem::Show);
    }
    void ProceedAnimateHide() override {
        _currentAnimation = Sequence::Create();
        _currentAnimation.Insert(0, Move(*static_cast<SkinsPanel&>(Owner())._place, 0, GONE, LAST));
        // The empty callback only stretches the sequence. With three items it ends at 0.41 + 0.3 =
        // 0.71 seconds instead of 0.41, which leaves the last item LAST seconds after its Hide
        // call.
        _currentAnimation.InsertCallback(Add(&SkinPanelItem::Hide) + LAST, [] {});
    }
};

DECLARE_COMPONENT(SkinsPanel, Ui::OverlayPanel) {
    type.Field("item", &SkinsPanel::_itemTemplate)
        .Field("scrollRect", &SkinsPanel::_scrollRect)
        .Field("place", &SkinsPanel::_place)
        .Field("shelf", &SkinsPanel::_shelf)
        .Field("verticalScale", &SkinsPanel::_verticalScale)
        .Field("horizontalScale", &SkinsPanel::_horizontalScale);
}

SkinsPanel::SkinsPanel() : OverlayPanel(std::make_unique<SkinsPanelAnimator>()) {}

void SkinsPanel::PerformInit() {
    OverlayPanel::PerformInit();
    // Asking before the canvas draws notices a turned or resized screen without an event for it.
    // TakePlace therefore has to be cheap when nothing changed.
    _screenChanged = Canvas::WillDraw().Subscribe(Bind(this, &SkinsPanel::TakePlace));
}

/// From edge to edge in any scale; few items stand in its middle.
void SkinsPanel::TakePlace() {
    if (State() == PanelState::Hided) return;
    const float scale = Screen::IsPortrait() ? _verticalScale : _horizontalScale;
    // Divided by the scale so that the place fills its owner again once scaled: an owner of 1200
    // at scale 0.8 gives 1500, and 1500 * 0.8 is 1200. The size delta is then 1500 - 1200 = 300.
    // Neither scale may be 0.
    const float width = Owner().GetRect().Size().x / scale;
    auto& content = _scrollRect->Content()->Owner().Get<LayoutElement>();
    // Place and content are sized separately, so both are compared. Without this way out every
    // draw would set the sizes again and schedule another scroll to the selected item.
    if (_place->Size().x == width && content.MinSize().x == width) return;
    _place->SetLocalScale({scale, scale, 1});
    _place->SetSizeDelta({width - Owner().GetRect().Size().x, _place->SizeDelta().y});
    content.SetMinSize({width, -1});
    if (_selectedItem) ShowSoon(*_selectedItem);
}

void SkinsPanel::PerformBeforeShow() {
    _isReady = false;
    for (const Ref<SkinPanelItem>& item : _items) item->PrepareForAnimation();
}

void SkinsPanel::PerformAfterShow() {
    _dontClear = false;
    _isReady = true;
    ReadyForInteractionEvent.Raise();
    ITestMachine::Get().SelectSkin();
}

void SkinsPanel::PerformAfterHide() {
    // A Load during hiding has already replaced the items, and clearing here would destroy the new
    // ones. The flag stays up until the panel has next been shown.
    if (!_dontClear) ClearItems();
}

void SkinsPanel::PreventDoubleClearing() {
    if (State() == PanelState::Hiding) _dontClear = true;
}

// What is offered.

bool SkinsPanel::CanShowAds(bool now) {
    const GameAdsController* ads = Player::Get().Ads;
    if (!ads) return false;
    // With now false the question is whether films can ever play, which decides what is offered.
    // With now true it is whether one can start at this moment, connection included.
    if (!now) return ads->CanShowAdsEver(EAdsPlace::Skins_panel);
    return Core::InternetChecker::IsConnectionAvailable() && ads->CanShowAdsNow(EAdsPlace::Skins_panel).IsAvailable();
}

bool SkinsPanel::NpcSkinFilter(const NpcSkinLibItem& skin, bool canShowAds) {
    // A skin that depends on films and is neither owned nor default needs canShowAds, so nobody is
    // offered a look that could not be earned.
    return skin.IsOwned() || (canShowAds && skin.IsAvailableAds()) || skin.IsDefault() || skin.IsAvailablePaidNotAds();
}

int SkinsPanel::SkinScore(const Game::SkinLibItem& skin) {
    // Lower comes first. An owned default skin without a price scores -1000, another owned one 0,
    // a paid one that is owned 10 or 11, and a paid one that is not owned 110, or 111 for ads. The
    // kind of price (at most 11) must stay smaller than the step for ownership (100), or the
    // groups would mix.
    int score = skin.IsDefault() ? -1000 : 0;
    if (!skin.IsOwned()) score += 100;
    if (skin.IsPaid()) score += skin.paidSettings.PaidType() == PaidSettings::EPaidType::Ads ? 11 : 10;
    return score;
}

void SkinsPanel::ClearItems() {
    _selectedItem = nullptr;
    // The list is emptied before the first item is destroyed, so code that runs during the
    // destruction finds no half-cleared strip. Items that are already gone are skipped.
    for (const Ref<SkinPanelItem>& item : std::exchange(_items, {}))
        if (item) item->Owner().Destroy();
}

void SkinsPanel::Begin(MainScreenType type) {
    ClearItems();
    PreventDoubleClearing();
    _currentMainSceneType = type;
    // Drops a lock left by an earlier tap or film, whose callback may still be outstanding when
    // new items arrive.
    _isTappable = true;
}

SkinPanelItem& SkinsPanel::AddItem() {
    SkinPanelItem& item = _itemTemplate->Instantiate<SkinPanelItem>(_scrollRect->Content());
    item.AddClickListener(Bind(this, [this](Ui::BaseButton& tapped) {
        // Taps on a locked strip are dropped, not kept for later.
        if (_isTappable) OnItemTapped(static_cast<SkinPanelItem&>(tapped));
    }));
    _items.emplace_back(item);
    return item;
}

void SkinsPanel::LoadNpcSkins(const std::vector<const NpcSkinLibItem*>& skins, const NpcSkinLibItem* initialSkin) {
    SkinPanelItem* initial = nullptr;
    for (const NpcSkinLibItem* skin : SortSkins(skins)) {
        SkinPanelItem& item = AddItem();
        item.Load(*skin, Bind(this, &SkinsPanel::Accept), Bind(this, &SkinsPanel::WatchAds));
        if (skin == initialSkin) initial = &item;
    }
    ReportFilms(skins);
    // Comes last because it raises OnSkinClick, and a listener may look through Items().
    Choose(initial);
}

void SkinsPanel::Load(const NpcLibItem& npc, int bodyPartId, MainScreenType mainSceneType,
                      const NpcSkinLibItem* initialSkin) {
    Begin(mainSceneType);
    const bool canShowAds = CanShowAds(false);
    const int worn = Player::Get().Npc->GetSkinByPart(npc.id, bodyPartId);
    std::vector<const NpcSkinLibItem*> skins;
    const NpcSkinLibItem* first = nullptr;
    for (const NpcSkinLibItem* skin : NpcSkinLibrary::Get().EnumerateItemsForNpcAndBodyPart(npc.id, bodyPartId)) {
        if (!NpcSkinFilter(*skin, canShowAds)) continue;
        skins.push_back(skin);
        // A worn id of 0 means that nothing was chosen for this part, so the default skin is
        // taken. If worn is 7, only skin 7 can match, and first stays null when the filter dropped
        // it.
        if (!first && (worn ? skin->id == worn : skin->IsDefault())) first = skin;
    }
    // A requested skin counts only if it passed the filter. Null is not in the list either, so it
    // falls back to first as well.
    const bool isOffered = std::find(skins.begin(), skins.end(), initialSkin) != skins.end();
    LoadNpcSkins(skins, isOffered ? initialSkin : first);
}

void SkinsPanel::Load(const std::vector<const NpcSkinLibItem*>& skins, MainScreenType mainSceneType) {
    Begin(mainSceneType);
    const bool canShowAds = CanShowAds(false);
    std::vector<const NpcSkinLibItem*> offered;
    for (const NpcSkinLibItem* skin : skins)
        if (NpcSkinFilter(*skin, canShowAds)) offered.push_back(skin);
    // Sorted here so that the unpaid skin found next is also the first of its kind on the strip.
    // LoadNpcSkins sorts again, which changes nothing because the sort is stable.
    offered = SortSkins(std::move(offered));
    const auto free = std::find_if(offered.begin(), offered.end(), [](const auto* skin) { return !skin->IsPaid(); });
    LoadNpcSkins(offered, free == offered.end() ? nullptr : *free);
}

void SkinsPanel::Load(SceneDecor& currentDecor, const QuestLibItem* hubQuest) {
    Begin(MainScreenType::Location);
    DecorController& record = *Player::Get().Decor;
    const std::string state = record.GetState(currentDecor.ScenePath());
    SkinPanelItem *current = nullptr, *free = nullptr;
    for (const Game::DecorSkinLibItem* skin : SortSkins(currentDecor.OfferedSkins())) {
        record.AddSeenSkin(currentDecor.ScenePath(), skin->systemId);
        SkinPanelItem& item = AddItem();
        item.Load(*skin, currentDecor, Bind(this, &SkinsPanel::Accept), Bind(this, &SkinsPanel::WatchAds));
        if (!state.empty() && EqualsIgnoreCase(skin->systemId, state)) current = &item;
        if (!free && !skin->IsPaid()) free = &item;
    }
    ReportFilms(currentDecor.OfferedSkins());
    // The look that matches the saved state wins, whatever its case. Without one, the first unpaid
    // look in strip order is taken.
    if (!current) current = free;
    // The quest gets an item only when the decor offers no looks at all and the quest names no
    // decor (0). That item is then alone on the strip and selected at once.
    if (!current && _items.empty() && hubQuest && hubQuest->decor == 0) {
        current = &AddItem();
        current->Load(*hubQuest, currentDecor, Bind(this, &SkinsPanel::Accept), Bind(this, &SkinsPanel::WatchAds));
    }
    Choose(current);
}

void SkinsPanel::ReportFilms() const {
    if (CanShowAds(false) && CanShowAds(true))
        GameAnalyticsController::LogAdsEvent({nullptr, GetAdsPlace()}, {EAdType::Rewarded, EAdStatus::Available});
}

void SkinsPanel::Choose(SkinPanelItem* initial) {
    if (!initial) return;
    // The initial item goes the way of a real tap: it is logged as one and OnSkinClick is raised
    // for it.
    OnItemTapped(*initial);
    ShowSoon(*initial);
}

/// Once all items stand in their row.
void SkinsPanel::ShowSoon(SkinPanelItem& item) {
    Core::Juggler::InvokeAfterWaitFrame(Bind(&item, [this, &item] { ScrollTo(item, 0, [] {}); }), 1);
}

// What players do.

void SkinsPanel::OnItemTapped(SkinPanelItem& item) {
    // Locked before the event is raised, because a listener may call back at once. A tap on the
    // item already selected toggles it off as the old one and on again as the new one, so it stays
    // selected.
    SetItemsTappable(false);
    if (_selectedItem) _selectedItem->ToggleSelection();
    _selectedItem = item;
    item.ToggleSelection();
    LogSkinAction(item, _currentMainSceneType, Action::Tap);
    // Without a listener nobody would call back, so the lock is lifted here.
    if (OnSkinClick.IsEmpty()) SetItemsTappable(true);
    else OnSkinClick.Raise(item, Bind(this, [this] { SetItemsTappable(true); }));
}

void SkinsPanel::Accept(SkinPanelItem& item) {
    // Every item loses its handler, the accepted one included, so no second confirmation can
    // follow.
    for (const Ref<SkinPanelItem>& other : _items) other->Withdraw();
    // Who hears of it may clear the strip.
    if (item.IsEarnedByAds()) LogSkinAction(item, _currentMainSceneType, Action::SkinBuyAds);
    // A look earned by films yields two records, SkinBuyAds and then Place; any other yields Place
    // alone.
    LogSkinAction(item, _currentMainSceneType, Action::Place);
    OnSkinAccept.Raise(item);
}

std::string SkinsPanel::GetAdsPlace() const {
    return _currentMainSceneType == MainScreenType::Location   ? "decor_panel"
           : _currentMainSceneType == MainScreenType::Wardrobe ? "wardrobe"
                                                               : "makeup";
}

/// However the film ends, the strip can be used again.
void SkinsPanel::WatchAds(Done onWatched) {
    // Both refusals return before the strip is locked, so they have nothing to unlock.
    if (!Core::InternetChecker::IsConnectionAvailable()) {
        OpenInternetAlertWindow(nullptr, false);
        return;
    }
    if (!CanShowAds(true)) {
        OpenNoAdsWindow(EAdsPlace::Skins_panel, GetAdsPlace(), nullptr, false);
        return;
    }
    SetItemsTappable(false);
    Player::Get().Ads->ShowAd(EAdsPlace::Skins_panel, std::nullopt,
                              Bind(this,
                                   [this, onWatched](const ShowAdResult& result) {
                                       // The callback can come more than once for one film.
                                       // Started leaves the lock alone, any other status lifts it,
                                       // and only Watched counts for the item.
                                       if (result.Status == EAdStatus::Started) return;
                                       SetItemsTappable(true);
                                       if (result.Status == EAdStatus::Watched) onWatched();
                                   }),
                              GetAdsPlace());
}

SkinPanelItem* SkinsPanel::GetItemById(int id) const {
    // Items without an NpcSkinLibItem, such as those of decor, are passed over.
    for (const Ref<SkinPanelItem>& item : _items)
        if (item && item->SkinLibItem() && item->SkinLibItem()->id == id) return item.TryGet();
    return nullptr;
}

/// So that it stands in the middle, as far as the strip reaches.
void SkinsPanel::ScrollTo(const SkinPanelItem& item, float seconds, const Done& onDone) {
    const UiRect& content = *_scrollRect->Content();
    const float hidden = content.Size().x - _scrollRect->Viewport().Size().x;
    // When everything fits there is nothing to scroll, and the division by hidden below must not
    // happen.
    if (hidden <= 0) return onDone();
    const float middle = item.Owner().GetRect().LocalPosition().x - content.LocalRect().x;
    // With a content of 1000 and a viewport of 400, hidden is 600. An item at 500 gives (500 -
    // 200) / 600 = 0.5; one at 100 gives less than 0 and is clamped to 0.
    const float share = std::clamp((middle - _scrollRect->Viewport().Size().x / 2) / hidden, 0.f, 1.f);
    if (seconds <= 0) {
        _scrollRect->SetHorizontalPosition(share);
        return onDone();
    }
    Tweens::Property<&ScrollView::HorizontalPosition, &ScrollView::SetHorizontalPosition>(*_scrollRect, share, seconds)
        .OnComplete(onDone);
}

} // namespace Quillmont::Game
