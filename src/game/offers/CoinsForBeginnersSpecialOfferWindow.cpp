/*
 * Shows a pack of coins with two photos, a host, a timer and a buy button that move in and out by
 * tables of key times. BeginShow puts the parts out of sight and plays the entrance; AnimateHide
 * plays the exit and starts the hiding of the base window partway through it. Both keep their
 * animation in one member, so that the next one, or the end of the window, can stop it.
 */
#include "game/offers/CoinsForBeginnersSpecialOfferWindow.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/ui/Timeline.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

namespace {

// The tables name the parts by these numbers, so their order has to match that of the parts list
// set in the scene.
enum EPart { BEFORE, AFTER, HOST, COINS, TIMER, BUY };
using enum KeyTime::EWhat;

constexpr float BEAT = 0.025f; ///< seconds; all times are counted in it
constexpr float BELOW = -900;  ///< where photos and people come from, and go again
// The starting pose, with no duration. It also resets what EXIT shifts and ENTRANCE leaves alone,
// such as X of the photos and Y of the coins and the button; without these rows a second showing
// would begin displaced.
constexpr KeyTime OUT_OF_SIGHT[] = {
    {0, BEFORE, Scale, 0, 0}, {0, BEFORE, Turn, 0, 0}, {0, BEFORE, X, 0, 0},    {0, BEFORE, Y, BELOW, 0},
    {0, AFTER, Scale, 0, 0},  {0, AFTER, Turn, 0, 0},  {0, AFTER, X, 0, 0},     {0, AFTER, Y, BELOW, 0},
    {0, HOST, Scale, 0, 0},   {0, HOST, Y, BELOW, 0},  {0, COINS, Scale, 0, 0}, {0, COINS, Y, 0, 0},
    {0, TIMER, Scale, 0, 0},  {0, BUY, Scale, 0, 0},   {0, BUY, Y, 0, 0},
};
// A row holds the starting beat, the part, what changes, the value to reach and the length in
// beats. The first photo grows to 1.2 over beats 3 to 20, shrinks to 0.95 by 30 and settles at 1
// by 35. Rows for the same part and property follow on without overlap. The last one ends at beat
// 50, which is 1.25 seconds.
constexpr KeyTime ENTRANCE[] = {
    {3, BEFORE, Turn, -1.358f, 9},  {3, BEFORE, Y, 26, 17},
    {3, BEFORE, Scale, 1.2f, 17},   {7, AFTER, Turn, -6.726f, 17},
    {7, AFTER, Y, 0, 17},           {7, AFTER, Scale, 1.2f, 17},
    {12, BEFORE, Turn, 20.132f, 8}, {20, BEFORE, Turn, 10.319f, 10},
    {20, BEFORE, Y, 0, 10},         {20, BEFORE, Scale, 0.95f, 10},
    {24, AFTER, Scale, 0.95f, 10},  {27, COINS, Scale, 1.2f, 9},
    {30, BEFORE, Scale, 1, 5},      {30, TIMER, Scale, 1.2f, 10},
    {32, BUY, Scale, 1.1f, 9},      {34, AFTER, Scale, 1, 5},
    {36, COINS, Scale, 1, 5},       {40, TIMER, Scale, 1, 7},
    {41, BUY, Scale, 1, 5},         {30, HOST, Scale, 1, 1},
    {32, HOST, Y, 60, 12},          {44, HOST, Y, 0, 6},
};
// Nothing moves for 7 beats, then the photos swell and lift a little until beat 17 before they
// drop. The last moves end at beat 37, or 0.925 seconds.
constexpr KeyTime EXIT[] = {
    {7, COINS, Y, 123, 17},         {7, COINS, Scale, 1.2f, 10}, {7, BEFORE, Turn, 21.637f, 10},
    {7, BEFORE, X, -14, 10},        {7, BEFORE, Y, 55, 10},      {7, BEFORE, Scale, 1.2f, 10},
    {7, AFTER, Turn, -11.751f, 10}, {7, AFTER, X, 65, 10},       {7, AFTER, Y, 106, 10},
    {7, AFTER, Scale, 1.2f, 10},    {7, BUY, Y, 34, 10},         {7, BUY, Scale, 1.2f, 10},
    {13, TIMER, Scale, 1.2f, 10},   {17, COINS, Scale, 0, 10},   {17, BEFORE, Turn, -77.561f, 20},
    {17, BEFORE, Y, BELOW, 20},     {17, BEFORE, Scale, 0, 20},  {17, AFTER, Turn, 78.411f, 20},
    {17, AFTER, Y, BELOW, 20},      {17, AFTER, Scale, 0, 20},   {17, BUY, Y, 271, 10},
    {17, BUY, Scale, 0, 10},        {23, TIMER, Scale, 0, 14},   {7, HOST, Y, BELOW, 16},
};
// At 23 beats, 0.575 seconds in, the photos have 14 beats left to fall.
constexpr float SHEET_GOES = 23; ///< while the photos are still on their way
constexpr std::string_view INFO = "CoinsForBeginnersSpecialOfferWindow";

} // namespace

DECLARE_COMPONENT(CoinsForBeginnersSpecialOfferWindow, OfferWindow) {
    type.Field("parts", &CoinsForBeginnersSpecialOfferWindow::_parts)
        .Field("beforeCardTitle", &CoinsForBeginnersSpecialOfferWindow::_beforeCardTitle)
        .Field("afterCardTitle", &CoinsForBeginnersSpecialOfferWindow::_afterCardTitle)
        .Field("coinsCount", &CoinsForBeginnersSpecialOfferWindow::_coinsCount)
        .Field("buyButton", &CoinsForBeginnersSpecialOfferWindow::_buyButton);
}

void CoinsForBeginnersSpecialOfferWindow::Load(BankType type, Action<> onClose) {
    // Without an offer there is no pack to read, so nothing below may run.
    if (!LoadOffer(type, std::move(onClose))) return;
    const Drops drops = Drops::Known(Pack().drop);
    Dummy().title->SetText(Locale("coinsForBeginners.title"));
    _beforeCardTitle->SetText(Locale("coinsForBeginners.beforeCardTitle"));
    _afterCardTitle->SetText(Locale("coinsForBeginners.afterCardTitle"));
    _coinsCount->SetText(std::to_string(drops.GetMoneyDropByCurrencyId(CurrencyLibrary::SOFT_ID).value));
    ShowPriceOn(*_buyButton);
}

void CoinsForBeginnersSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
}

void CoinsForBeginnersSpecialOfferWindow::BeginShow() {
    OfferWindow::BeginShow();
    // Completed on the spot, so the entrance starts from these values and not from the pose in the
    // scene.
    PlayTimeline(OUT_OF_SIGHT, _parts, 0, INFO).Complete();
    _moves = PlayTimeline(ENTRANCE, _parts, BEAT, INFO);
}

void CoinsForBeginnersSpecialOfferWindow::AnimateHide(Action<> onDone) {
    // The window may be closed before the entrance is over, and both would then pull at the same
    // parts.
    _moves.Kill();
    _moves = PlayTimeline(EXIT, _parts, BEAT, INFO);
    // The base class gets onDone and so decides when the hiding counts as finished, not the end of
    // this timeline.
    _moves.InsertCallback(SHEET_GOES * BEAT, Bind(this, [this, onDone] { OfferWindow::AnimateHide(onDone); }));
}

void CoinsForBeginnersSpecialOfferWindow::ClearOnDestroy(bool restart) {
    // Stopped before the base cleans up, so that neither a move nor the callback above comes
    // afterwards.
    _moves.Kill();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
