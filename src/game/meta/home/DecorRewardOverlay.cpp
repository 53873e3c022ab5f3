/*
 * Shows won decor skins in two rows, hands them over on a tap, and then may take the player to the
 * first one in the house. Load stores the request and builds the items, AttachListeners fades them
 * in, and the first OnHideTriggered settles the drop and starts the flight whose end hides the
 * overlay. PerformHidden then clears up and either calls onDone or passes it to ShowInHouse. The
 * list _unlocked, filled while the items are built, decides between the two.
 */
#include "game/meta/home/DecorRewardOverlay.h"
#include "core/process/SerialProcess.h"
#include "core/scheduler/Juggler.h"
#include "game/meta/home/LocationScreen.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/DropController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/flights/HudFlights.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
#include "ui/framework/windows/WindowManager.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;
using Base::Bind;

// --- One of them

DECLARE_COMPONENT(DecorRewardItem, Component) {
    type.Field("ico", &DecorRewardItem::_ico)
        .Field("npcSkinIco", &DecorRewardItem::_npcSkinIco)
        .Field("loading", &DecorRewardItem::_loading)
        .Field("icoGroup", &DecorRewardItem::_icoGroup)
        .Field("lockGroup", &DecorRewardItem::_lockGroup)
        .Field("particles", &DecorRewardItem::_particles)
        .Field("npcSkinGroup", &DecorRewardItem::_npcSkinGroup)
        .Field("lockDescription", &DecorRewardItem::_lockDescription);
}

// Only the loader is visible until SetIco or SetNpcSkinIco replaces it. Neither of them touches
// the lock group, so a lock set in the meantime stays when the picture comes.
void DecorRewardItem::SetDefault() {
    _ico->SetSprite(nullptr);
    _npcSkinIco->SetSprite(nullptr);
    for (const auto& part : {_icoGroup, _lockGroup, _particles, _npcSkinGroup}) part->SetActive(false);
    _loading->SetActive(true);
}

void DecorRewardItem::SetLock(const std::string& description) {
    _lockGroup->SetActive(true);
    _lockDescription->SetText(description);
}

void DecorRewardItem::SetIco(Picture picture) {
    _ico->SetSprite(std::move(picture));
    _loading->SetActive(false);
    _icoGroup->SetActive(true);
    _particles->SetActive(true);
}

void DecorRewardItem::SetNpcSkinIco(Picture picture) {
    _npcSkinIco->SetSprite(std::move(picture));
    _loading->SetActive(false);
    _npcSkinGroup->SetActive(true);
    _particles->SetActive(true);
}

// --- All of them

DECLARE_COMPONENT(DecorRewardOverlay, Overlay) {
    type.Field("title", &DecorRewardOverlay::_title)
        .Field("description", &DecorRewardOverlay::_description)
        .Field("tap", &DecorRewardOverlay::_tap)
        .Field("upperRow", &DecorRewardOverlay::_upperRow)
        .Field("lowerRow", &DecorRewardOverlay::_lowerRow)
        .Field("outDecorTransform", &DecorRewardOverlay::_outDecorTransform)
        .Field("scroll", &DecorRewardOverlay::_scroll)
        .Field("everything", &DecorRewardOverlay::_everything)
        .Field("previous", &DecorRewardOverlay::_previous)
        .Field("next", &DecorRewardOverlay::_next)
        .Field("itemTemplate", &DecorRewardOverlay::_itemTemplate);
}

namespace {

/// Of a place that the story has not opened yet there is nothing to be seen.
SceneDecor* PlaceOf(const DecorSkinLibItem& skin) {
    // Null comes back both without a controller and when it finds no such decor. CreateItems
    // treats either case as locked.
    auto* decors = SceneDecorController::TryGet();
    return decors ? decors->FindDecor(skin.Decor()) : nullptr;
}

// The first chapter with a quest that sets this decor wins. Null means that no chapter does, and
// the item then gets the general text about the future.
const QuestChapterLibItem* ChapterOf(const DecorSkinLibItem& skin) {
    const auto sets = [&skin](const QuestLibItem* quest) { return quest->decor == skin.decorId; };
    for (const QuestChapterLibItem& chapter : QuestChapterLibrary::Get().EnumerateItems())
        if (std::ranges::any_of(chapter.GetQuests(), sets)) return &chapter;
    return nullptr;
}

} // namespace

void DecorRewardOverlay::Load(const Drops& drops, Reason reason, std::optional<int> transactionId, Action<> onDone) {
    _drops = drops;
    _reason = std::move(reason);
    _transactionId = transactionId;
    _onDone = std::move(onDone);
    _isQuestStart = _isTaken = false;
    _title->SetText(drops.decorSkins.empty() ? LocaleLibrary::Text("overlays.decorReward.titleSkin")
                                             : LocaleLibrary::Text("overlays.decorReward.titleDecor"));
    _tap->SetText(LocaleLibrary::Text("overlays.tap.tapContinue"));
    // The overlay starts invisible; the fade in AttachListeners brings the alpha to 1.
    _everything->alpha = 0;
    GameHudDropController::Get().RegisterReceiver(DropItem::DECOR_SKIN, *_outDecorTransform);
    CreateItems();
}

void DecorRewardOverlay::Load(const QuestLibItem&, Action<> onDone) {
    Load(Drops(), {}, std::nullopt, std::move(onDone));
    // This must follow the other Load, which resets the flag. With it set, PerformHidden goes
    // straight to onDone.
    _isQuestStart = true;
}

void DecorRewardOverlay::CreateItems() {
    _skins.clear();
    _unlocked.clear();
    for (const DropItem& item : _drops.decorSkins)
        if (const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(item.id)) _skins.push_back(skin);
    std::size_t upper = 0, lower = 0;
    for (const DecorSkinLibItem* skin : _skins) {
        // The first six go up and the next six down. From then on the shorter row is filled, the
        // lower one on a tie: the 13th goes down (6 and 7), the 14th up (7 and 7).
        const bool goesUp = upper < MAX_COUNT_ITEMS_ON_LINE || (lower >= MAX_COUNT_ITEMS_ON_LINE && upper < lower);
        ++(goesUp ? upper : lower);
        auto& item = _itemTemplate->Instantiate<DecorRewardItem>((goesUp ? _upperRow : _lowerRow).TryGet());
        item.SetDefault();
        _items.emplace_back(item);
        const SceneDecor* place = PlaceOf(*skin);
        // Only skins whose place exists and is open are collected for the visit to the house; the
        // others get a lock with a reason.
        if (place && !place->IsLocked()) {
            _unlocked.push_back(skin);
            continue;
        }
        const QuestChapterLibItem* chapter = ChapterOf(*skin);
        item.SetLock(chapter ? LocaleLibrary::Text("overlays.decorReward.unlockOn") + " " + chapter->title
                             : LocaleLibrary::Text("overlays.decorReward.unlockInFuture"));
    }
    _lowerRow->Owner().SetActive(lower > 0);
    // Two full rows of six still fit, so scrolling and its buttons begin with the 13th skin.
    const bool scrolls = _skins.size() > 2 * MAX_COUNT_ITEMS_ON_LINE;
    _scroll->SetAxes(scrolls, false);
    for (const auto& button : {_previous, _next}) button->Owner().SetActive(scrolls);
    _description->Owner().SetActive(_skins.size() == 1);
    if (_skins.size() == 1) Describe(*_skins.front());
    LoadPictures(0);
}

// Relies on _unlocked being complete. It is called for a single skin only, so an empty list means
// that this very skin is locked. If the room is unknown, its placeholder is replaced by nothing.
void DecorRewardOverlay::Describe(const DecorSkinLibItem& skin) {
    const DecorLibItem* decor = skin.Decor();
    const RoomLibItem* room = decor ? RoomLibrary::Get().GetItem(decor->room) : nullptr;
    const std::string text = _unlocked.empty() ? LocaleLibrary::Text("panels.decorReminder.futureDescription")
                                               : LocaleLibrary::Text("panels.decorReminder.description");
    _description->SetText(
        Base::Replace(text, "{roomName}", room ? "<color=#38FF00>" + room->title + "</color>" : std::string()));
}

/// One in each frame.
void DecorRewardOverlay::LoadPictures(std::size_t first) {
    // The chain ends after the last item, or as soon as an item is gone. One index serves _items
    // and _skins, which works because CreateItems adds to both in the same order and PerformHidden
    // leaves _items empty.
    if (first >= _items.size() || !_items[first]) return;
    LoadDropPicture(DropItem::DecorSkin(_skins[first]->id),
                    Bind(_items[first].TryGet(), [item = _items[first]](DecorRewardItem::Picture picture) {
                        item->SetIco(std::move(picture));
                    }));
    Core::Juggler::InvokeAfterWaitFrame(Bind(this, [this, first] { LoadPictures(first + 1); }), 1);
}

void DecorRewardOverlay::Scroll(float direction) {
    // One step is one column of two: with 14 skins it is a seventh of the way. Fewer than two
    // skins would divide by zero, but the buttons that lead here are shown only when there are
    // more than twelve.
    const float step = 1 / static_cast<float>(_skins.size() / 2);
    _scroll->SetHorizontalPosition(std::clamp(_scroll->HorizontalPosition() + direction * step, 0.0f, 1.0f));
}

// --- Coming and going

void DecorRewardOverlay::AttachListeners() {
    constexpr float FADE_TIME = 1;
    _previous->AddClickListener(Bind(this, &DecorRewardOverlay::OnPreviousClick));
    _next->AddClickListener(Bind(this, &DecorRewardOverlay::OnNextClick));
    // An older fade is stopped first, or two tweens would pull at the same alpha.
    _fade.Kill();
    _fade = Sequence::Create();
    _fade.Append(DOFadeDbg(*_everything, "DecorRewardOverlay::AttachListeners", 1, FADE_TIME));
}

void DecorRewardOverlay::DetachListeners() {
    _previous->RemoveClickListener(Bind(this, &DecorRewardOverlay::OnPreviousClick));
    _next->RemoveClickListener(Bind(this, &DecorRewardOverlay::OnNextClick));
}

void DecorRewardOverlay::Report() const {
    // A given logType comes first; without it the two film tags yield "ads" and all other tags
    // "reward". So "bank_ads" with an empty logType is reported as "ads".
    if (_reason.placeTag.empty()) return;
    const bool isForFilm = _reason.placeTag == "lives_restore_ads" || _reason.placeTag == "bank_ads";
    const std::string type = !_reason.logType.empty() ? _reason.logType : isForFilm ? "ads" : "reward";
    auto record = Records::DropChangedMetaData(_reason.placeTag, type, _drops);
    record.status = _reason.status;
    GameAnalyticsController::LogEvent(record);
}

/// The first tap hands everything over; the next one does not wait for it.
void DecorRewardOverlay::OnHideTriggered() {
    constexpr float FADE_TIME = 0.3f;
    // The exchange returns the old value, so only the first tap gets past this line and the drop
    // can't be applied or reported twice.
    if (std::exchange(_isTaken, true)) return GameHudDropController::Get().CheckDropProcess();
    // A given transaction means that the reward was applied elsewhere, so its id is only passed on
    // to the flight. Otherwise the drop is applied here and yields the id.
    const int id = _transactionId ? *_transactionId : Player::Get().Drop->ApplyAnimatedDrop(_drops);
    Report();
    HudFlights::Points points;
    for (const auto& item : _items) points.push_back(item->GetTransform().Position());
    // Without items, as before a quest, the flight still gets one starting point: the overlay's
    // own position.
    if (points.empty()) points.push_back(GetTransform().Position());
    _fade.Kill();
    _fade = Sequence::Create();
    _fade.Append(DOFadeDbg(*_everything, "DecorRewardOverlay::OnHideTriggered", 0, FADE_TIME));
    // Hiding waits for this callback, so the overlay stays, though faded, until the flight reports
    // its end.
    GameHudDropController::Get().ShowHudDrop(_drops, std::move(points), id,
                                             {.previewType = PreviewType::size256x256, .fadeImmediate = true},
                                             Bind(this, [this] { Hide(); }));
}

void DecorRewardOverlay::ClearAnimation() { _fade.Kill(); }

void DecorRewardOverlay::PerformHidden() {
    for (const auto& item : _items)
        if (item) item->Owner().Destroy();
    _items.clear();
    // The field is emptied before the callback runs, so onDone is called once and a new Load from
    // inside it isn't overwritten.
    const Action<> onDone = std::exchange(_onDone, nullptr);
    if (_isQuestStart || _unlocked.empty()) return onDone();
    auto* windows = WindowManager::TryGet();
    // If a chain of windows is already there, or no manager exists, the visit starts directly.
    // Otherwise it becomes a chain of its own, which calls onDone at its end and holds a copy of
    // the skins.
    if (!windows || windows->HasWindowsChain()) return ShowInHouse(_unlocked, onDone);
    auto chain = std::make_shared<Core::SerialProcess>();
    chain->AddAsyncAction([skins = _unlocked](const Action<>& done) { ShowInHouse(skins, done); });
    windows->BeginWindowChainProcess(std::move(chain), onDone);
}

// --- In the house

/// The first one is shown to the player, who may choose another; the others just stand there.
void DecorRewardOverlay::ShowInHouse(const Skins& skins, const Action<>& onDone) {
    // The list must not be empty; PerformHidden checks that before it comes here.
    const DecorSkinLibItem& first = *skins.front();
    const Ref<SceneDecor> decor = PlaceOf(first);
    // The visit needs the place, the location screen and an idle HUD. If one is missing, onDone is
    // called at once, so that the caller isn't left waiting.
    if (!decor || !LocationScreen::TryGet() || IHudGame::Get().SceneState() != "Idle") return onDone();
    // isNew is worked out here, before the state and the scene are changed below, and so compares
    // with the look the player had until now. If the skin was already in place, the editor isn't
    // opened.
    const auto show = [decor, onDone, isNew = decor->CurrentVariantName() != first.systemId] {
        // Place and screen are checked again because they may have gone by the time the scene
        // calls back.
        if (decor && isNew && LocationScreen::TryGet()) LocationScreen::Get().GoAndEditDecor(*decor, onDone);
        else onDone();
    };
    Player::Get().Decor->SetState(decor->ScenePath(), first.systemId);
    SceneDecorController::Get().SetSceneDecors(skins, show);
}

} // namespace Quillmont::Game
