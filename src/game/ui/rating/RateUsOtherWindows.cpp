/*
 * Runs four windows around a rating: stars that move beside a dressed character, a present that is
 * paid out, a thank-you, and a text field. Each gets its onDone in Load; the first two pass it to
 * their base class, the last two run it through OnceClosed. The first two also read the present
 * from Item(), which may be null, so each use has an empty fallback. The star window drives its
 * stars with timed callbacks on two inherited sequences, _idle before a rating and _motion after
 * it. In the present window both the button and the close request end in PickUp, which pays and
 * then closes.
 */
#include "game/ui/rating/RateUsOtherWindows.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/PlatformLibraries.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/ui/flights/HudFlights.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

// --- Somebody wears the present

DECLARE_COMPONENT(RateUsWindow3, RateUsWindow6) {
    // All three are used without a null check: the particles from Load on, the character from
    // BeginShow until ClearOnDestroy.
    type.Field("backRaysParticle", &RateUsWindow3::_backRaysParticle)
        .Field("starParticle", &RateUsWindow3::_starParticle)
        .Field("character", &RateUsWindow3::_character);
}

void RateUsWindow3::Load(Base::Action<> onDone) {
    RateUsWindow6::Load(std::move(onDone));
    SetParticlesShown(true);
}

void RateUsWindow3::SetParticlesShown(bool areShown) {
    for (const auto& particle : {_backRaysParticle, _starParticle}) particle->SetActive(areShown);
}

// Puts every star into "set" at once, so that they share a starting state before the first wave of
// MoveStars begins half a second later.
void RateUsWindow3::BeginShow() {
    RateUsWindow6::BeginShow();
    ShowCharacter();
    for (std::size_t i = 0; i < Stars().size(); ++i) Play(i, "set");
    MoveStars();
}

// Only the first wardrobe skin of the present is worn. Without an item, a skin among its drops or
// a library entry for that id, skin stays null and the character appears in its usual look.
// Dressing and the emotion wait in the callback of Show.
void RateUsWindow3::ShowCharacter() {
    const Drops::Items skins = Item() ? Drops::Known(Item()->drops).wardrobeSkins : Drops::Items();
    const NpcSkinLibItem* skin = skins.empty() ? nullptr : NpcSkinLibrary::Get().GetItem(skins.front().id);
    _character->Show(Bind(this, [this, skin] {
        if (skin) _character->TryOnSkin(*skin);
        _character->PlayEmotion("ball_offer");
    }));
}

// The index is not checked, so star must be below Stars().size().
void RateUsWindow3::Play(std::size_t star, const char* state) { Stars()[star]->Owner().Get<Animator>().Play(state, 0); }

/// They fill, jump and empty once; from then on light runs over them.
void RateUsWindow3::MoveStars() {
    constexpr float PAUSE = 0.5f, BEFORE_LIGHT = 1.5f, LIGHT_APART = 0.1f, REST = 3;
    const std::size_t count = Stars().size();
    float time = 0;
    // Schedules one state change per star and moves the shared time on, so each wave starts PAUSE
    // after the previous one has run out. With five stars, "on" plays at 0.5 to 0.82 and leaves
    // time at 0.9; "up" then starts at 1.4. The inner callbacks run later, so they copy star and
    // state instead of referring to these locals.
    const auto wave = [&](const char* state, float apart, bool isBackwards) {
        time += PAUSE;
        for (std::size_t i = 0; i < count; ++i, time += apart) {
            const std::size_t star = isBackwards ? count - 1 - i : i;
            _idle.InsertCallback(time, Bind(this, [this, star, state] { Play(star, state); }));
        }
    };
    // Stops a sequence left from an earlier show, which would otherwise play its states in between
    // the new ones.
    _idle.Kill();
    _idle = Sequence::Create();
    wave("on", 0.08f, false);
    wave("up", 0.09f, false);
    // Runs from the last star to the first, so the row empties in the reverse of the order in
    // which it filled.
    wave("off", 0.15f, true);
    _idle.AppendInterval(BEFORE_LIGHT);
    // The waves play once and the light repeats, so the light needs a sequence of its own: looping
    // the first one would repeat the waves too.
    _idle.OnComplete(Bind(this, [this, count] {
        _idle = Sequence::Create();
        for (std::size_t i = 0; i < count; ++i)
            _idle.InsertCallback(LIGHT_APART * static_cast<float>(i), Bind(this, [this, i] {
                                     PartOf(Stars()[i], "playBtnLighting").Get<Animator>().Play("btnHighlight", 0);
                                 }));
        // The rest belongs to the loop and separates one run of light from the next. With five
        // stars the last one lights at 0.4, and the row starts again 3 seconds after that.
        _idle.AppendInterval(REST).SetLoops(-1);
    }));
}

// Empties all stars, fills as many as were given, and only then lets the base class react, so the
// player sees the rating first. For a rate of 3 the stars fill at 0, 0.08 and 0.16, and the base
// class follows 0.34 later, at 0.5.
void RateUsWindow3::OnRated() {
    constexpr float APART = 0.08f, FILL_TIME = 0.34f;
    for (std::size_t i = 0; i < Stars().size(); ++i) Play(i, "emptyStar");
    _motion = Sequence::Create();
    for (int i = 0; i < CurrentRate(); ++i)
        _motion.InsertCallback(APART * static_cast<float>(i),
                               Bind(this, [this, i] { Play(static_cast<std::size_t>(i), "on"); }));
    _motion.AppendInterval(FILL_TIME);
    _motion.OnComplete(Bind(this, [this] {
        // With five stars, a rate of 4 keeps the particles on and a rate of 5 turns them off.
        SetParticlesShown(CurrentRate() < static_cast<int>(Stars().size()));
        RateUsWindow6::OnRated();
    }));
}

void RateUsWindow3::OnCloseTriggered() {
    if (ClosedByTriggered()) SetParticlesShown(false);
    RateUsWindow6::OnCloseTriggered();
}

void RateUsWindow3::ClearOnDestroy(bool restart) {
    _character->Clear();
    RateUsWindow6::ClearOnDestroy(restart);
}

// --- The present

DECLARE_COMPONENT(RateUsRewardWindow, BaseRateUsWindow) {
    type.Field("description", &RateUsRewardWindow::_description)
        .Field("currencyLabel", &RateUsRewardWindow::_currencyLabel)
        .Field("hardGroup", &RateUsRewardWindow::_hardGroup)
        .Field("pickUpBtn", &RateUsRewardWindow::_pickUpBtn)
        .Field("giftBoxImage", &RateUsRewardWindow::_giftBoxImage);
}

void RateUsRewardWindow::Load(Base::Action<> onDone) {
    BaseRateUsWindow::Load(std::move(onDone));
    // Rearms PickUp for this opening; while the flag is set, PickUp returns at once.
    _isPickedUp = false;
    Dummy().title->SetText(Locale("rate.reward.title"));
    _description->SetText(Locale("rate.reward.description"));
    _pickUpBtn->SetText(Locale("rate.reward.pickUpButton"));
    // Adds up the money drops whatever their currency: 20 and 30 show as 50. A sum of zero, as
    // without an item, hides the whole group.
    int money = 0;
    if (Item())
        for (const DropItem& item : Drops::Known(Item()->drops).money) money += item.value;
    _hardGroup->SetActive(money > 0);
    _currencyLabel->SetText(std::to_string(money));
}

void RateUsRewardWindow::AttachListeners() {
    BaseRateUsWindow::AttachListeners();
    ListenTo(*_pickUpBtn, Bind(this, &RateUsRewardWindow::OnPickUpClick));
}

/// Once for each opening, however often the player taps while it flies.
void RateUsRewardWindow::PickUp() {
    constexpr float TIME = 0.68f;
    constexpr int PARTS = 10;
    // The flag is set before anything is paid, so a second tap or a close request during the
    // flight neither pays again nor closes early; the end of the flight closes the window.
    if (std::exchange(_isPickedUp, true)) return;
    const Drops drops = Item() ? Drops::Known(Item()->drops) : Drops();
    auto* flights = GameHudDropController::TryGet();
    // With nothing to fly or no HUD to fly to, no flight would ever call back, so the drops are
    // applied directly and the window closes here.
    if (drops.IsEmpty() || !flights) {
        Player::Get().Drop->ApplyInstantDrop(drops);
        return Close();
    }
    // The drop is applied before the flight starts, because ShowHudDrop needs the transaction
    // number this returns.
    const int transaction = Player::Get().Drop->ApplyAnimatedDrop(drops);
    const int hard = drops.GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value;
    // One starting point for each drop, all at the gift box.
    const HudFlights::Points from(static_cast<std::size_t>(drops.GetAllDropsCount()),
                                  _giftBoxImage->GetTransform().Position());
    flights->ShowHudDrop(
        drops, from, transaction,
        {.countPerPart = std::max(hard / PARTS, 1), .previewType = PreviewType::size100x100, .duration = TIME},
        Bind(this, [this] { Close(); }));
}

// Doesn't close by itself: PickUp closes, either at once or after the flight. If the present is
// already flying, PickUp does nothing and only the event is logged.
void RateUsRewardWindow::OnCloseTriggered() {
    if (!ClosedByTriggered()) return;
    PickUp();
    GameAnalyticsController::LogEvent(Records::CloseWindowMetaData("rate_window", "", 0));
}

// --- Thanks

DECLARE_COMPONENT(RateUsWindowTHX, Ui::Window) {
    type.Field("description", &RateUsWindowTHX::_description).Field("closeBtn", &RateUsWindowTHX::_closeBtn);
}

// onDone hangs on the closing of the window and not on the button, so the button only has to
// close.
void RateUsWindowTHX::Load(Base::Action<> onDone) {
    OnceClosed([onDone](BaseWindow&) { onDone(); });
    Dummy().title->SetText(Locale("rateUsThx.title"));
    _description->SetText(Locale("rateUsThx.description"));
    _closeBtn->SetText(Locale("rateUsThx.closeBtn"));
}

void RateUsWindowTHX::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_closeBtn, Bind(this, &RateUsWindowTHX::OnCloseClick));
}

// --- A few words

DECLARE_COMPONENT(RateUsWindowInGameReview, Ui::Window) {
    type.Field("description", &RateUsWindowInGameReview::_description)
        .Field("inputPlaceHolderText", &RateUsWindowInGameReview::_inputPlaceHolderText)
        .Field("inputField", &RateUsWindowInGameReview::_inputField)
        .Field("sendBtn", &RateUsWindowInGameReview::_sendBtn);
}

void RateUsWindowInGameReview::Load(Base::Action<> onDone) {
    OnceClosed([onDone](BaseWindow&) { onDone(); });
    Dummy().title->SetText(Locale("rateUsInGameReview.title"));
    _description->SetText(Locale("rateUsInGameReview.description"));
    _inputPlaceHolderText->SetText(Locale("rateUsInGameReview.placeHolder"));
    _sendBtn->SetText(Locale("rateUsInGameReview.sendBtn"));
    // Empties the field so that text from an earlier opening doesn't come back.
    _inputField->SetText("");
}

// OnSendClick closes the window, and that closing runs the onDone given to Load.
void RateUsWindowInGameReview::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_sendBtn, Bind(this, &RateUsWindowInGameReview::OnSendClick));
}

} // namespace Quillmont::Game
