/*
 * Runs offer windows whose look is put together from templates of the offer's factory. The base
 * class instantiates those parts at marked places and takes their animators through "set", "show"
 * and "hide"; once the window is shown, endless routines play further animations and particles at
 * random intervals. Their handles are gathered in one list, so that hiding or destroying the
 * window can stop them before the parts go. The windows built on it fill in one pack, one pack on
 * a scrolling strip, or a pair with the cheaper one first. They load the offer before the parts,
 * because the factory is taken from the offer.
 */
#include "game/offers/BundleOfferWindows.h"
#include "base/Random.h"
#include "core/logging/Debug.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/HomeLibraries.h"
#include "game/ui/ScrollTrack.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

namespace {

float Between(float least, float most) { return Base::Random::Shared().Range(least, most); }

} // namespace

// --- What they share

DECLARE_COMPONENT(BundleOfferWindow, GroupOfferWindow) {
    type.Field("parts", &BundleOfferWindow::_parts).Field("itemAnimators", &BundleOfferWindow::_itemAnimators);
}

void BundleOfferWindow::Part::Fields(RecordFields& f) { f("asset", asset)("place", place); }

void BundleOfferWindow::SetFromFactory() {
    RemoveParts(); // it may be loaded again while it waits
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    // Without a factory the window goes on with no parts; looking for one or playing a state then
    // does nothing.
    if (!offer || !offer->Factory()) return;
    for (const Part& part : _parts) {
        const auto look = offer->Factory()->Find<Template>(part.asset);
        if (!look) {
            // Only a missing "Back" is worth a warning; other parts may be absent from a factory
            // and are skipped.
            if (part.asset == "Back")
                Core::Debug::LogWarning("Animator is not found on 'Back' object from " + offer->Factory()->Name());
            continue;
        }
        SceneObject& made = look->Instantiate(part.place->Parent());
        // The new part takes the place of its marker among the siblings, so it keeps the marker's
        // order in front of and behind its neighbours.
        made.GetTransform().SetSiblingIndex(part.place->SiblingIndex());
        _made.push_back(&made);
    }
    // Brings the animators into the pose from which "show" starts.
    PlayParts("set");
}

void BundleOfferWindow::RemoveParts() {
    // The list is emptied before anything is destroyed, so a second call finds nothing left to do.
    for (const auto& part : std::exchange(_made, {}))
        if (part) part->Destroy();
}

const SceneObject* BundleOfferWindow::FindPart(std::string_view name) const {
    const auto found = std::ranges::find(_made, name, [](const auto& part) { return std::string_view(part->Name()); });
    return found == _made.end() ? nullptr : found->TryGet();
}

// A part or label that is not there is passed over, so a window may name parts which its factory
// does not offer.
void BundleOfferWindow::SetPartText(std::string_view name, const std::string& text) const {
    const SceneObject* part = FindPart(name);
    if (auto* label = part ? part->FindInChildren<Label>(true) : nullptr) label->SetText(text);
}

// An animator without the state is left alone; a part need not know all the states that are played
// here.
void BundleOfferWindow::PlayParts(std::string_view state) const {
    for (const auto& part : _made)
        for (Animator* animator : part ? part->FindAllInChildren<Animator>() : std::vector<Animator*>())
            if (animator->HasState(state)) animator->Play(state, 0);
}

bool BundleOfferWindow::LoadPair(BankType type, Action<> onClose) {
    const auto* offer = Player::Get().SpecialOffers->GetOffer<GroupSpecialOfferController>(type);
    const auto* packs = offer ? &offer->CurrentBankItems() : nullptr;
    // Prices of 10 and 5 give the places {1, 0}, so the cheaper pack leads. Equal prices, a single
    // pack or no offer keep the order as it is.
    const bool isSecondCheaper = packs && packs->size() > 1 && (*packs)[1]->price < (*packs)[0]->price;
    const std::vector<std::size_t> places =
        isSecondCheaper ? std::vector<std::size_t>{1, 0} : std::vector<std::size_t>{0, 1};
    if (!LoadGroup(type, places, std::move(onClose))) return false;
    SetFromFactory();
    return true;
}

void BundleOfferWindow::BeginShow() {
    GroupOfferWindow::BeginShow();
    PlayParts("show");
    // The handle is kept so that a window closed during the entrance can stop it.
    _cycles.push_back(StartRoutine(MoveItems(*this, true)));
}

/// They go the other way round.
Routine BundleOfferWindow::MoveItems(BundleOfferWindow& window, bool areComing) {
    // Four items come in at 0, 0.2, 0.4 and 0.6 seconds, and leave 0.1 seconds apart.
    constexpr float COMING = 0.2f, GOING = 0.1f;
    // A copy, since the way out reverses it: the window's own order must stay as it is for the
    // next entrance.
    std::vector<Ref<Animator>> items = window._itemAnimators;
    // Items wait at no size, or those later in the row would be seen before their turn.
    if (areComing)
        for (const auto& item : items) item->GetTransform().SetLocalScale({0, 0, 1});
    else std::ranges::reverse(items);
    for (const auto& item : items) {
        item->Play(areComing ? "on" : "off", 0);
        co_await Wait{areComing ? COMING : GOING};
    }
}

void BundleOfferWindow::OnCompleteShowing() {
    GroupOfferWindow::OnCompleteShowing();
    std::vector<Ref<ParticleSystem>> systems;
    for (const auto& part : _made) {
        if (!part) continue;
        // Animators have a routine each, with its own random waits, so they do not move in step.
        // The particle systems of all parts share a single one.
        for (Animator* animator : part->FindAllInChildren<Animator>())
            _cycles.push_back(StartRoutine(ShowIntervalAnim(animator)));
        for (ParticleSystem* system : part->FindAllInChildren<ParticleSystem>()) systems.push_back(system);
    }
    if (!systems.empty()) _cycles.push_back(StartRoutine(ShowIntervalParticles(std::move(systems))));
}

Routine BundleOfferWindow::ShowIntervalAnim(Ref<Animator> animator) {
    constexpr float LEAST = 1.5f, MOST = 5;
    while (true) {
        // The wait comes first, so nothing plays right on top of the entrance.
        co_await Wait{Between(LEAST, MOST)};
        // Asked again after each wait, as the part may be gone by then. "Show" with a capital is
        // another state than the "show" of the entrance.
        if (!animator || !animator->HasState("Show")) co_return;
        animator->Play("Show", 0);
    }
}

/// The last of several has its own time.
Routine BundleOfferWindow::ShowIntervalParticles(std::vector<Ref<ParticleSystem>> systems) {
    constexpr float PLAYING = 1, MOST = 4;
    // The upper bound is left out of the draw. Four systems give 3 and the draw picks from 0 to 2;
    // a single one gives 1 instead of 0, so that it can still be drawn.
    const int choice = std::max(1, static_cast<int>(systems.size()) - 1);
    while (true) {
        const auto& system = systems[static_cast<std::size_t>(Base::Random::Shared().Range(0, choice))];
        if (!system) co_return;
        const bool isPlaying = system->IsPlaying();
        if (!isPlaying) system->Play();
        // A system that still plays is not started anew, and the next draw follows after one
        // second. After a fresh start the pause is 1 to 4 seconds.
        co_await WaitReal{isPlaying ? PLAYING : Between(PLAYING, MOST)};
    }
}

void BundleOfferWindow::StopCycles() {
    for (const RoutineHandle cycle : std::exchange(_cycles, {})) StopRoutine(cycle);
}

void BundleOfferWindow::AnimateHide(Action<> onDone) {
    // Must come before "hide": an entrance or an interval still running would play its own states
    // over it.
    StopCycles();
    PlayParts("hide");
    // Joins the emptied list, so ClearOnDestroy can stop the way out as well.
    _cycles.push_back(StartRoutine(MoveItems(*this, false)));
    GroupOfferWindow::AnimateHide(std::move(onDone));
}

void BundleOfferWindow::ClearOnDestroy(bool restart) {
    // The routines stop before the parts they animate are destroyed.
    StopCycles();
    RemoveParts();
    GroupOfferWindow::ClearOnDestroy(restart);
}

// --- One pack

DECLARE_COMPONENT(SpecialOfferWindow, BundleOfferWindow) {
    type.Field("buyButton", &SpecialOfferWindow::_buyButton)
        .Field("closeGroupButton", &SpecialOfferWindow::_closeGroupButton)
        .Field("description", &SpecialOfferWindow::_description)
        .Field("uniqItemDescription", &SpecialOfferWindow::_uniqItemDescription)
        .Field("coinsCount", &SpecialOfferWindow::_coinsCount)
        .Field("moneyPanel", &SpecialOfferWindow::_moneyPanel)
        .Field("uniqItem", &SpecialOfferWindow::_uniqItem)
        .Field("boostPanel", &SpecialOfferWindow::_boostPanel);
}

void SpecialOfferWindow::Load(BankType type, Action<> onClose) {
    if (!LoadOffer(type, std::move(onClose))) return;
    SetFromFactory();
    // A copy of the goods, because the decor skins are taken out of it below.
    Drops goods = Drops::Known(Pack().drop);
    const int gems = goods.GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value;
    Dummy().title->SetText(Locale("specialOffer.title"));
    _description->SetText(Locale("specialOffer.description"));
    _uniqItemDescription->SetText(Pack().title);
    _coinsCount->SetText(std::to_string(gems));
    _moneyPanel->SetActive(gems != 0);
    // The place for the special item is seen only if the pack has a decor skin; the first one
    // fills it.
    _uniqItem->Owner().SetActive(!goods.decorSkins.empty());
    if (!goods.decorSkins.empty())
        _uniqItem->SetData(UIDrop::DatasOf(Drops(Drops::Items{goods.decorSkins.front()})).front());
    // Shown above already, so the panel of the other goods must not list it again.
    goods.decorSkins.clear();
    const bool hasOthers = _boostPanel->Load(goods);
    _boostPanel->Owner().SetActive(hasOthers);
    constexpr float ALONE = 1.4f;
    // With neither gems nor other goods beside it the item grows to 1.4 and fills the free room.
    const float size = hasOthers || gems != 0 ? 1 : ALONE;
    _uniqItem->GetTransform().SetLocalScale({size, size, 1});
    ShowPriceOn(*_buyButton);
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    // Display variant 1 swaps the usual close button for one with a text. One of the two is always
    // on, so the window can be left either way.
    const bool asksAgain = offer->TypeItem && offer->TypeItem->displayVariant == 1;
    _closeGroupButton->Owner().SetActive(asksAgain);
    _closeGroupButton->SetText(Locale("specialOffer.cancel"));
    Dummy().closeButton->Owner().SetActive(!asksAgain);
}

void SpecialOfferWindow::AttachListeners() {
    BundleOfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyUnplaced(Pack()); }));
    ListenTo(*_closeGroupButton, Bind(this, [this](Ui::BaseButton&) { Close(); }));
}

// --- One pack on a strip

DECLARE_COMPONENT(DecorPlusNpcSkinItem, Component) {
    type.Field("button", &DecorPlusNpcSkinItem::_button)
        .Field("image", &DecorPlusNpcSkinItem::_image)
        .Field("loaderIcon", &DecorPlusNpcSkinItem::_loaderIcon)
        .Field("textBubble", &DecorPlusNpcSkinItem::_textBubble)
        .Field("descriptionBubbleText", &DecorPlusNpcSkinItem::_descriptionBubbleText);
}

void DecorPlusNpcSkinItem::Load(const DropItem& skin) {
    // A drop of another type finds neither, and the bubble stays without text.
    const auto* decor = skin.type == DropItem::DECOR_SKIN ? DecorSkinLibrary::Get().GetItem(skin.id) : nullptr;
    const auto* clothes = skin.type == DropItem::WARDROBE_SKIN ? NpcSkinLibrary::Get().GetItem(skin.id) : nullptr;
    HideTextBubble();
    _descriptionBubbleText->SetText(decor ? decor->title : clothes ? clothes->title : std::string());
    // The loader stands in for the picture until it arrives, and stays if none does. This is set
    // before the picture is asked for, so that an early answer is not undone.
    _image->SetEnabled(false);
    _loaderIcon->SetActive(true);
    LoadDropPicture(skin, Bind(this, [this](std::shared_ptr<const Sprite> picture) {
                        if (!picture) return;
                        _image->SetSprite(std::move(picture));
                        _image->SetEnabled(true);
                        _loaderIcon->SetActive(false);
                    }));
}

DECLARE_COMPONENT(DecorPlusNpcSkinSpecialOfferWindow, BundleOfferWindow) {
    type.Field("buyButton", &DecorPlusNpcSkinSpecialOfferWindow::_buyButton)
        .Field("tapAnywhereElse", &DecorPlusNpcSkinSpecialOfferWindow::_tapAnywhereElse)
        .Field("description", &DecorPlusNpcSkinSpecialOfferWindow::_description)
        .Field("decorItem", &DecorPlusNpcSkinSpecialOfferWindow::_decorItem)
        .Field("scroll", &DecorPlusNpcSkinSpecialOfferWindow::_scroll)
        .Field("items", &DecorPlusNpcSkinSpecialOfferWindow::_items);
}

void DecorPlusNpcSkinSpecialOfferWindow::Load(BankType type, Action<> onClose) {
    if (!LoadOffer(type, std::move(onClose))) return;
    SetFromFactory();
    Dummy().title->SetText(Locale("specialOffer.title"));
    _description->SetText(Locale("specialOffer.description"));
    const auto picture = Art<Sprite>("Decor");
    // Without art the image is switched off rather than drawn empty.
    _decorItem->SetEnabled(picture != nullptr);
    _decorItem->SetSprite(picture);
    const Drops goods = Drops::Known(Pack().drop);
    std::vector<DropItem> skins = goods.decorSkins;
    // Decor comes first on the strip, clothes after it.
    skins.insert(skins.end(), goods.wardrobeSkins.begin(), goods.wardrobeSkins.end());
    // Three skins on five places fill places 0 to 2 and switch off 3 and 4. Skins beyond the last
    // place are not shown.
    for (std::size_t i = 0; i < _items.size(); ++i) {
        _items[i]->Owner().SetActive(i < skins.size());
        if (i < skins.size()) _items[i]->Load(skins[i]);
    }
    ShowPriceOn(*_buyButton);
}

void DecorPlusNpcSkinSpecialOfferWindow::AttachListeners() {
    BundleOfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyUnplaced(Pack()); }));
    ListenTo(*_tapAnywhereElse, Bind(this, [this](Ui::BaseButton&) { HideAllTextBubbles(); }));
    // A bubble would no longer fit its item once the strip moves, so any movement hides it.
    ListenTo(_scroll->changed, Bind(this, [this](Vec2) { HideAllTextBubbles(); }));
    for (const auto& item : _items)
        ListenTo(item->Button(), Bind(this, [this, item](Ui::BaseButton&) { OnItemClick(item); }));
}

void DecorPlusNpcSkinSpecialOfferWindow::BeginShow() {
    BundleOfferWindow::BeginShow();
    // Starts at the far end, from where OnCompleteShowing runs back to 0.
    _scroll->SetHorizontalPosition(1);
}

/// From one end to the other, so that everything was seen.
void DecorPlusNpcSkinSpecialOfferWindow::OnCompleteShowing() {
    constexpr float TIME = 2;
    BundleOfferWindow::OnCompleteShowing();
    _scrolling = ScrollTrack::ScrollTo(*_scroll, "DecorPlusNpcSkinSpecialOfferWindow::ScrollRectOnStart", 0, TIME);
}

/// What the edge cuts off comes into sight first, and tells what it is when it is tapped again.
void DecorPlusNpcSkinSpecialOfferWindow::OnItemClick(const Ref<DecorPlusNpcSkinItem>& item) {
    constexpr float TIME = 0.5f, MARGIN = 100;
    // Taps wait until the strip has come to rest, during the opening run too.
    if (_scrolling.IsActive()) return;
    HideAllTextBubbles();
    // A strip that still glides would report a change and hide the bubble that is about to open.
    _scroll->Stop();
    const auto own = item->Owner().GetRect().WorldCorners(), view = _scroll->Viewport().WorldCorners();
    // Corner 0 gives the left edge and corner 2 the right one. In a view from 0 to 1000 an item
    // from 900 to 1100 is cut off, so it is scrolled in and opens no bubble yet.
    if (own[0].x >= view[0].x && own[2].x <= view[2].x) return item->ShowTextBubble();
    const float place = ScrollTrack::TargetFor(*_scroll, item->Owner().GetRect(), MARGIN);
    _scrolling = ScrollTrack::ScrollTo(*_scroll, "DecorPlusNpcSkinSpecialOfferWindow::ScrollInSight", place, TIME);
}

void DecorPlusNpcSkinSpecialOfferWindow::HideAllTextBubbles() {
    for (const auto& item : _items) item->HideTextBubble();
}

void DecorPlusNpcSkinSpecialOfferWindow::ClearOnDestroy(bool restart) {
    // The scroll tween must not outlive the strip it moves.
    _scrolling.Kill();
    BundleOfferWindow::ClearOnDestroy(restart);
}

// --- Two packs

DECLARE_COMPONENT(SimpleSpecialOfferWindow, BundleOfferWindow) {}

void SimpleSpecialOfferWindow::Load(Action<> onClose) {
    if (!LoadPair(BankType::SimpleOffer, std::move(onClose))) return;
    const std::string title = Locale("simpleSpecialOffer.title");
    Dummy().title->SetText(title);
    // The factory decides which of these parts exist and carry a label; the title goes to those
    // that do.
    for (const char* part : {"Head", "Background"}) SetPartText(part, title);
    constexpr float MIN_RESOLUTION_FOR_BACKGROUND = 1.65f; // what lies at its sides has no room on others
    const SceneObject* background = FindPart("Background");
    // The sides are the second child of the background, so with fewer children there is nothing to
    // hide.
    if (!background || background->GetTransform().ChildCount() < 2) return;
    // A screen of 1920 by 1080 has 1.78 and keeps the sides; one of 1024 by 768 has 1.33 and loses
    // them.
    if (Screen::Size().x / Screen::Size().y >= MIN_RESOLUTION_FOR_BACKGROUND) return;
    SceneObject& sides = background->GetTransform().Child(1).Owner();
    sides.SetActive(false);
    Core::Debug::Log(std::string(sides.Name()) + " in SimpleSpecialOffer is disabled");
}

DECLARE_COMPONENT(DoubleSpecialOfferWithSkinWindow, BundleOfferWindow) {
    type.Field("labelText", &DoubleSpecialOfferWithSkinWindow::_labelText);
}

void DoubleSpecialOfferWithSkinWindow::Load(Action<> onClose) {
    if (!LoadPair(BankType::DoubleSpecialOfferWithSkin, std::move(onClose))) return;
    const std::string title = Locale("doubleSpecialOfferWithSkin.title");
    Dummy().title->SetText(title);
    for (const char* part : {"Head", "Background"}) SetPartText(part, title);
    _labelText->SetText(Locale("doubleSpecialOfferWithSkin.labelText"));
}

void DoubleSpecialOfferWithSkinWindow::OnSold(const Drops& goods) {
    // Either pack ends the whole offer, and it does so before the base class deals with the goods.
    EndOffer();
    BundleOfferWindow::OnSold(goods);
}

} // namespace Quillmont::Game
