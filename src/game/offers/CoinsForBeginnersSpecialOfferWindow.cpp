#include "game/offers/CoinsForBeginnersSpecialOfferWindow.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/shell/windows/WindowText.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

namespace {

enum EPart : std::uint8_t { Before, After, Host, Coins, Timer, Buy }; ///< the first three stand where they like
enum class EMove : std::uint8_t { Scale, Turn, Lift, Aside }; ///< the last two are measured from the part's own place

struct Beat {
    float at;
    EPart part;
    EMove move;
    float value, time;
};
constexpr float BEAT = 0.025f; ///< seconds; all times are counted in it
constexpr float BELOW = -900;  ///< where photos and people come from, and go again
constexpr Beat ENTRANCE[] = {
    {3, Before, EMove::Turn, -1.358f, 9},  {3, Before, EMove::Lift, 26, 17},       {3, Before, EMove::Scale, 1.2f, 17},
    {7, After, EMove::Turn, -6.726f, 17},  {7, After, EMove::Lift, 0, 17},         {7, After, EMove::Scale, 1.2f, 17},
    {12, Before, EMove::Turn, 20.132f, 8}, {20, Before, EMove::Turn, 10.319f, 10}, {20, Before, EMove::Lift, 0, 10},
    {20, Before, EMove::Scale, 0.95f, 10}, {24, After, EMove::Scale, 0.95f, 10},   {27, Coins, EMove::Scale, 1.2f, 9},
    {30, Before, EMove::Scale, 1, 5},      {30, Timer, EMove::Scale, 1.2f, 10},    {32, Buy, EMove::Scale, 1.1f, 9},
    {34, After, EMove::Scale, 1, 5},       {36, Coins, EMove::Scale, 1, 5},        {40, Timer, EMove::Scale, 1, 7},
    {41, Buy, EMove::Scale, 1, 5},         {30, Host, EMove::Scale, 1, 1},         {32, Host, EMove::Lift, 60, 12},
    {44, Host, EMove::Lift, 0, 6},
};
constexpr Beat EXIT[] = {
    {7, Coins, EMove::Lift, 123, 17},      {7, Coins, EMove::Scale, 1.2f, 10}, {7, Before, EMove::Turn, 21.637f, 10},
    {7, Before, EMove::Aside, -14, 10},    {7, Before, EMove::Lift, 55, 10},   {7, Before, EMove::Scale, 1.2f, 10},
    {7, After, EMove::Turn, -11.751f, 10}, {7, After, EMove::Aside, 65, 10},   {7, After, EMove::Lift, 106, 10},
    {7, After, EMove::Scale, 1.2f, 10},    {7, Buy, EMove::Lift, 34, 10},      {7, Buy, EMove::Scale, 1.2f, 10},
    {13, Timer, EMove::Scale, 1.2f, 10},   {17, Coins, EMove::Scale, 0, 10},   {17, Before, EMove::Turn, -77.561f, 20},
    {17, Before, EMove::Lift, BELOW, 20},  {17, Before, EMove::Scale, 0, 20},  {17, After, EMove::Turn, 78.411f, 20},
    {17, After, EMove::Lift, BELOW, 20},   {17, After, EMove::Scale, 0, 20},   {17, Buy, EMove::Lift, 271, 10},
    {17, Buy, EMove::Scale, 0, 10},        {23, Timer, EMove::Scale, 0, 14},   {7, Host, EMove::Lift, BELOW, 16},
};
constexpr float SHEET_GOES = 23; ///< while the photos are still on their way

Sequence Play(std::span<const Beat> beats, const std::vector<Ref<UiRect>>& parts, const std::vector<Vec2>& places,
              Ui::DebugInfo info) {
    Sequence sequence = Sequence::Create();
    for (const Beat& beat : beats) {
        UiRect& part = *parts[beat.part];
        const Vec2 place = places[beat.part];
        const float time = beat.time * BEAT;
        const auto move = [&]() -> Tween {
            if (beat.move == EMove::Scale) return Ui::DOScaleDbg(part, info, beat.value, time);
            if (beat.move == EMove::Turn) return Ui::DORotateDbg(part, info, {0, 0, beat.value}, time);
            if (beat.move == EMove::Aside) return Ui::DOAnchorPosXDbg(part, info, place.x + beat.value, time);
            return Ui::DOAnchorPosYDbg(part, info, place.y + beat.value, time);
        };
        sequence.Insert(beat.at * BEAT, move());
    }
    return sequence;
}

} // namespace

DECLARE_COMPONENT(CoinsForBeginnersSpecialOfferWindow, OfferWindow) {
    type.Field("parts", &CoinsForBeginnersSpecialOfferWindow::_parts)
        .Field("beforeCardTitle", &CoinsForBeginnersSpecialOfferWindow::_beforeCardTitle)
        .Field("afterCardTitle", &CoinsForBeginnersSpecialOfferWindow::_afterCardTitle)
        .Field("coinsCount", &CoinsForBeginnersSpecialOfferWindow::_coinsCount)
        .Field("buyButton", &CoinsForBeginnersSpecialOfferWindow::_buyButton);
}

void CoinsForBeginnersSpecialOfferWindow::Load(BankType type, Action<> onClose) {
    if (!LoadOffer(type, std::move(onClose))) return;
    const Drops drops = Drops::Known(Pack().drop);
    Dummy().title->SetText(WindowText("coinsForBeginners.title"));
    _beforeCardTitle->SetText(WindowText("coinsForBeginners.beforeCardTitle"));
    _afterCardTitle->SetText(WindowText("coinsForBeginners.afterCardTitle"));
    _coinsCount->SetText(std::to_string(drops.GetMoneyDropByCurrencyId(CurrencyLibrary::SOFT_ID).value));
    ShowPriceOn(*_buyButton);
}

void CoinsForBeginnersSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
}

void CoinsForBeginnersSpecialOfferWindow::BeginShow() {
    OfferWindow::BeginShow();
    if (_places.empty())
        for (const auto& part : _parts) _places.push_back(part->AnchoredPosition());
    for (const auto& part : _parts) part->SetLocalScale({0, 0, 1});
    for (const EPart part : {Before, After, Host}) {
        _parts[part]->SetLocalAngles({0, 0, 0});
        _parts[part]->SetAnchoredPosition(_places[part] + Vec2{0, BELOW});
    }
    _moves = Play(ENTRANCE, _parts, _places, "CoinsForBeginnersSpecialOfferWindow::BeginShow");
}

/// The others stand where their layout wants them, and are put back there when all has gone.
void CoinsForBeginnersSpecialOfferWindow::AnimateHide(Action<> onDone) {
    _moves.Kill();
    for (std::size_t i = Coins; i < _parts.size(); ++i) _places[i] = _parts[i]->AnchoredPosition();
    _isLeaving = true;
    _moves = Play(EXIT, _parts, _places, "CoinsForBeginnersSpecialOfferWindow::AnimateHide");
    _moves.InsertCallback(SHEET_GOES * BEAT, Bind(this, [this, onDone] { OfferWindow::AnimateHide(onDone); }));
}

void CoinsForBeginnersSpecialOfferWindow::ClearOnDestroy(bool restart) {
    _moves.Kill();
    if (std::exchange(_isLeaving, false))
        for (std::size_t i = Coins; i < _parts.size(); ++i) _parts[i]->SetAnchoredPosition(_places[i]);
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
