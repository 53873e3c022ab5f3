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

enum EPart : std::uint8_t { Before, After, Coins, Timer, Buy };
enum class EMove : std::uint8_t { Scale, Turn, Lift }; ///< `Lift` is measured from the part's own place

struct Beat {
    float at;
    EPart part;
    EMove move;
    float value, time;
};
constexpr float BEAT = 0.025f; ///< seconds; all times are counted in it
constexpr float BELOW = -900;  ///< where the photos come from
constexpr Beat ENTRANCE[] = {
    {3, Before, EMove::Turn, -1.358f, 9},  {3, Before, EMove::Lift, 26, 17},       {3, Before, EMove::Scale, 1.2f, 17},
    {7, After, EMove::Turn, -6.726f, 17},  {7, After, EMove::Lift, 0, 17},         {7, After, EMove::Scale, 1.2f, 17},
    {12, Before, EMove::Turn, 20.132f, 8}, {20, Before, EMove::Turn, 10.319f, 10}, {20, Before, EMove::Lift, 0, 10},
    {20, Before, EMove::Scale, 0.95f, 10}, {24, After, EMove::Scale, 0.95f, 10},   {27, Coins, EMove::Scale, 1.2f, 9},
    {30, Before, EMove::Scale, 1, 5},      {30, Timer, EMove::Scale, 1.2f, 10},    {32, Buy, EMove::Scale, 1.1f, 9},
    {34, After, EMove::Scale, 1, 5},       {36, Coins, EMove::Scale, 1, 5},        {40, Timer, EMove::Scale, 1, 7},
    {41, Buy, EMove::Scale, 1, 5},
};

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
    constexpr Ui::DebugInfo INFO = "CoinsForBeginnersSpecialOfferWindowContent:AnimateShow";
    OfferWindow::BeginShow();
    if (_places.empty())
        for (const auto& part : _parts) _places.push_back(part->AnchoredPosition());
    for (const auto& part : _parts) part->SetLocalScale({0, 0, 1});
    for (const EPart photo : {Before, After}) {
        _parts[photo]->SetLocalAngles({0, 0, 0});
        _parts[photo]->SetAnchoredPosition(_places[photo] + Vec2{0, BELOW});
    }
    _entrance.Kill();
    _entrance = Sequence::Create();
    for (const Beat& beat : ENTRANCE) {
        UiRect& part = *_parts[beat.part];
        const float time = beat.time * BEAT;
        const auto move = [&]() -> Tween {
            if (beat.move == EMove::Scale) return Ui::DOScaleDbg(part, INFO, beat.value, time);
            if (beat.move == EMove::Turn) return Ui::DORotateDbg(part, INFO, {0, 0, beat.value}, time);
            return Ui::DOAnchorPosYDbg(part, INFO, _places[beat.part].y + beat.value, time);
        };
        _entrance.Insert(beat.at * BEAT, move());
    }
}

void CoinsForBeginnersSpecialOfferWindow::ClearOnDestroy(bool restart) {
    _entrance.Kill();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
