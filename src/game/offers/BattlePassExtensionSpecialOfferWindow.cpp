/*
 * Shows an offer that extends a battle pass, in one of two layouts, and plays its entrance from
 * tables of key times. Load decides whether the golden pass is part of the deal; that one flag
 * then picks the bank item, the layout and the tables. Load also puts the parts into their
 * starting pose, and OnCompleteShowing moves them from there to rest while taps are locked. The
 * pass is stored only after a bank item was found, so the later steps take a null pass as the sign
 * that there is nothing to sell or to animate.
 */
#include "game/offers/BattlePassExtensionSpecialOfferWindow.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/offers/PassOffers.h"
#include "game/ui/PassArt.h"
#include "game/ui/Timeline.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

// These are places in a layout's `parts`, so the order here and in the scene must agree. The last
// three, from SALE_LINE on, occur only in the tables for the golden pass; the other layout can do
// without them.
enum EPart { CLOCK, TITLE, DESCRIPTION, BUY, TIME, TICKETS, SALE, SALE_LINE, GOLDEN_TICKET, PLUS };
using enum KeyTime::EWhat;

// The golden entrance ends at frame 113 + 17 = 130, which is 1.95 seconds; the plain one at 59 +
// 10 = 69, about 1.04 seconds.
constexpr float FRAME = 0.015f; ///< seconds; all times are counted in it

// The pose before the entrance, with no start time and no length. What fades in later begins
// unseen at half size; SALE has no fade and is hidden by a scale of zero.
constexpr KeyTime BEFORE[] = {
    {0, CLOCK, Fade, 0, 0},       {0, CLOCK, Scale, 0.5f, 0}, {0, TITLE, Fade, 0, 0},
    {0, TITLE, Scale, 0.5f, 0},   {0, BUY, Fade, 0, 0},       {0, BUY, Scale, 0.5f, 0},
    {0, DESCRIPTION, Fade, 0, 0}, {0, TIME, Fade, 0, 0},      {0, DESCRIPTION, Scale, 0.5f, 0},
    {0, TIME, Scale, 0.5f, 0},    {0, TIME, X, -2.07f, 0},    {0, TIME, Turn, -34.806f, 0},
    {0, TICKETS, Fade, 0, 0},     {0, TICKETS, X, 4.53f, 0},  {0, TICKETS, Scale, 0.5f, 0},
    {0, TICKETS, Y, -7.22f, 0},   {0, SALE, Scale, 0, 0},     {0, TICKETS, Turn, 34.818f, 0},
};
// Laid over BEFORE, so it must be played after it. SALE gets its full scale back here, because
// GOLD only moves and turns it and would otherwise leave it at zero.
constexpr KeyTime BEFORE_GOLD[] = {
    {0, SALE, Scale, 1, 0},      {0, SALE, Turn, -32.166f, 0},       {0, SALE, X, -36.8f, 0},
    {0, SALE, Y, 12, 0},         {0, SALE_LINE, Turn, -55.53f, 0},   {0, SALE_LINE, X, -37.1f, 0},
    {0, SALE_LINE, Y, 26.2f, 0}, {0, GOLDEN_TICKET, Fade, 0, 0},     {0, PLUS, Fade, 0, 0},
    {0, PLUS, Scale, 0.5f, 0},   {0, GOLDEN_TICKET, Scale, 0.5f, 0},
};

// A row holds the first frame, the part, what changes, the value to reach and the length in
// frames. The clock grows to 1.2 from frame 10 to 20, shrinks to 1 by 30 and to 0.95 by 35, and
// rests at 1 by 45.
constexpr KeyTime BOTH[] = {
    {0, CLOCK, Fade, 1, 20},      {10, CLOCK, Scale, 1.2f, 10}, {20, CLOCK, Scale, 1, 10}, {30, CLOCK, Scale, 0.95f, 5},
    {35, CLOCK, Scale, 1, 10},    {10, TITLE, Fade, 1, 20},     {20, TITLE, Scale, 1, 10}, {10, TITLE, Scale, 1.2f, 10},
    {30, TITLE, Scale, 0.95f, 5}, {35, TITLE, Scale, 1, 10},
};
/// The tag swings on its string.
constexpr KeyTime GOLD[] = {
    {15, GOLDEN_TICKET, Scale, 1.1f, 10},
    {15, GOLDEN_TICKET, Fade, 1, 20},
    {25, GOLDEN_TICKET, Scale, 0.96f, 11},
    {36, GOLDEN_TICKET, Scale, 1, 14},
    {20, PLUS, Fade, 1, 20},
    {20, PLUS, Scale, 1.2f, 10},
    {30, PLUS, Scale, 1, 10},
    {40, PLUS, Scale, 0.96f, 10},
    {46, PLUS, Scale, 1, 9},
    {15, SALE_LINE, Turn, 9.303f, 15},
    {15, SALE_LINE, X, -25.2f, 6},
    {15, SALE_LINE, Y, 11.4f, 6},
    {21, SALE_LINE, X, 8.2f, 9},
    {21, SALE_LINE, Y, -0.2f, 9},
    {30, SALE_LINE, Turn, -12.586f, 20},
    {30, SALE_LINE, X, -20, 20},
    {30, SALE_LINE, Y, 2.4f, 20},
    {50, SALE_LINE, Turn, 5.799f, 20},
    {50, SALE_LINE, X, 5.1f, 20},
    {50, SALE_LINE, Y, 0, 20},
    {70, SALE_LINE, Turn, -3.319f, 20},
    {70, SALE_LINE, X, -3, 20},
    {90, SALE_LINE, Turn, 1.657f, 20},
    {90, SALE_LINE, X, 1, 20},
    {113, SALE_LINE, Turn, 0, 17},
    {113, SALE_LINE, X, 0, 17},
    {15, SALE, X, -23.4f, 5},
    {15, SALE, Y, 6.1f, 5},
    {20, SALE, Turn, 26.5f, 15},
    {20, SALE, X, 40.4f, 15},
    {20, SALE, Y, 6.9f, 15},
    {35, SALE, Turn, -11.154f, 20},
    {35, SALE, X, -15.7f, 20},
    {35, SALE, Y, 2.8f, 20},
    {55, SALE, Turn, 5.316f, 23},
    {55, SALE, X, 8.3f, 23},
    {55, SALE, Y, -0.5f, 23},
    {78, SALE, Turn, -1.903f, 23},
    {78, SALE, X, -1.8f, 23},
    {78, SALE, Y, -0.6f, 23},
    {98, SALE, Turn, 0, 23},
    {98, SALE, X, 0, 23},
    {98, SALE, Y, 0, 23},
    {25, TIME, Turn, 0, 20},
    {25, TIME, Fade, 1, 20},
    {25, TIME, Scale, 1.2f, 10},
    {25, TIME, X, 0, 9},
    {35, TIME, ScaleX, 0.924f, 10},
    {35, TIME, ScaleY, 1, 10},
    {45, TIME, ScaleX, 0.88f, 10},
    {45, TIME, ScaleY, 0.96f, 10},
    {50, TIME, Scale, 1, 10},
    {35, TICKETS, Turn, 0, 20},
    {35, TICKETS, Scale, 1.2f, 10},
    {35, TICKETS, Fade, 1, 20},
    {35, TICKETS, X, 0, 20},
    {35, TICKETS, Y, 0, 20},
    {45, TICKETS, ScaleX, 0.924f, 10},
    {45, TICKETS, ScaleY, 1, 10},
    {55, TICKETS, ScaleX, 0.88f, 5},
    {55, TICKETS, ScaleY, 0.96f, 5},
    {60, TICKETS, Scale, 1, 10},
    {36, DESCRIPTION, Scale, 1.2f, 10},
    {36, DESCRIPTION, Fade, 1, 20},
    {46, DESCRIPTION, Scale, 1, 10},
    {41, BUY, Scale, 1.2f, 10},
    {41, BUY, Fade, 1, 20},
    {51, BUY, Scale, 1, 10},
};
// Without the golden pass SALE does not swing but pops up from zero: towards 1.2 from frame 35,
// down to 0.9 by 59 and to 1 by 69.
constexpr KeyTime PLAIN[] = {
    {18, TIME, Turn, 0, 20},
    {18, TIME, Fade, 1, 20},
    {18, TIME, Scale, 1.2f, 10},
    {18, TIME, X, 0, 20},
    {28, TIME, ScaleX, 0.924f, 10},
    {28, TIME, ScaleY, 1, 10},
    {38, TIME, ScaleX, 0.8842f, 5},
    {38, TIME, ScaleY, 0.96f, 5},
    {42, TIME, Scale, 1, 10},
    {28, TICKETS, Turn, 0, 20},
    {28, TICKETS, Fade, 1, 20},
    {28, TICKETS, Scale, 1.2f, 10},
    {28, TICKETS, X, 0, 20},
    {28, TICKETS, Y, 0, 20},
    {38, TICKETS, ScaleX, 0.924f, 10},
    {38, TICKETS, ScaleY, 1, 10},
    {47, TICKETS, ScaleX, 0.8842f, 5},
    {47, TICKETS, ScaleY, 0.96f, 5},
    {52, TICKETS, Scale, 1, 10},
    {35, SALE, Scale, 1.2f, 10},
    {44, SALE, Scale, 0.9f, 15},
    {59, SALE, Scale, 1, 10},
    {36, DESCRIPTION, Scale, 1.2f, 10},
    {36, DESCRIPTION, Fade, 1, 20},
    {45, DESCRIPTION, Scale, 1, 10},
    {40, BUY, Scale, 1.1f, 10},
    {40, BUY, Fade, 1, 20},
    {50, BUY, Scale, 1, 10},
};
constexpr std::string_view INFO = "BattlePassExtensionSpecialOfferWindow";

} // namespace

void BattlePassExtensionSpecialOfferWindow::Variant::Fields(RecordFields& f) {
    f("content", content)("title", title)("description", description)("price", price)("buyButton", buyButton);
    f("timeItemTitle", timeItemTitle)("timeItemBonus", timeItemBonus)("ticketsItemTitle", ticketsItemTitle);
    f("ticketsItemBonus", ticketsItemBonus)("ticketsItemDescription", ticketsItemDescription);
    f("background", background)("character", character)("ornament", ornament)("ground", ground);
    f("ticketsItemImage", ticketsItemImage)("itemGrounds", itemGrounds)("particlePlace", particlePlace)("parts", parts);
}

DECLARE_COMPONENT(BattlePassExtensionSpecialOfferWindow, PassOfferWindow) {
    using W = BattlePassExtensionSpecialOfferWindow;
    type.Field("withGP", &W::_withGP).Field("withoutGP", &W::_withoutGP).Field("goldenPassLabel", &W::_goldenPassLabel);
}

// A failed offer or a missing pass leaves the window unfilled, and _battlePass as it was.
void BattlePassExtensionSpecialOfferWindow::Load(std::shared_ptr<BattlePass> pass, BankType type,
                                                 Base::Action<> onClose) {
    if (!LoadOffer(type, std::move(onClose)) || !pass) return;
    // The golden pass comes along only if the player has not bought it and the pass is not of the
    // all-adv type.
    _hasGoldenPass = !pass->IsPurchased() && !pass->IsAllAdvType();
    _bankLibItem = TheOffer<BattlePassExtensionSpecialOfferController>()->GetBankItem(_hasGoldenPass);
    if (!_bankLibItem) return EndAtOnce();
    // Kept only now, so that a pass set here always has its bank item beside it.
    _battlePass = std::move(pass);
    // Just one layout is switched on; Current() returns the same one, so texts and art go where
    // they are seen.
    _withGP.content->SetActive(_hasGoldenPass);
    _withoutGP.content->SetActive(!_hasGoldenPass);
    ShowArt();
    ShowTexts();
    // Completed on the spot, so the parts are in their starting pose before the entrance begins.
    // The golden table comes second because it overrules the scale of SALE.
    PlayTimeline(BEFORE, Current().parts, 0, INFO).Complete();
    if (_hasGoldenPass) PlayTimeline(BEFORE_GOLD, Current().parts, 0, INFO).Complete();
}

void BattlePassExtensionSpecialOfferWindow::ShowArt() {
    const Variant& now = Current();
    const auto show = [this](const Ref<Image>& image, std::string_view name) {
        PassArt::Show(image.TryGet(), PassArt::Find(*_battlePass, name));
    };
    show(now.background, PassArt::CARD_BG);
    show(now.character, PassArt::CHARACTER);
    show(now.ornament, PassArt::SIGNS);
    PassArt::Show(now.ticketsItemImage.TryGet(), PassArt::Ticket(*_battlePass));
    // The large ground takes the first colour of the pass, the grounds of the items its second.
    now.ground->SetColor(ParseHtmlColor(_battlePass->LibItem().firstColor));
    for (const auto& image : now.itemGrounds) image->SetColor(ParseHtmlColor(_battlePass->LibItem().secondColor));
    PutUp("leaves", *now.particlePlace);
}

void BattlePassExtensionSpecialOfferWindow::ShowTexts() {
    constexpr int DAY = 86400;
    const ControlClient& control = *ControlLibrary::Client();
    const auto text = [](const char* name) { return Locale(std::string("battlePassExtension.") + name); };
    const Variant& now = Current();
    now.title->SetText(text("title"));
    now.buyButton->SetText(text("buyBtn"));
    // The description is the pack's first text; a pack without texts leaves it empty.
    now.description->SetText(_bankLibItem->textLocales.empty() ? "" : _bankLibItem->textLocales.front());
    // The two are joined without a space, so a gap has to come from the sale text itself.
    now.price->SetText(AppPurchasingUtil::GetStoreLocalizedPrice(*_bankLibItem) + text("sale"));
    if (_hasGoldenPass) _goldenPassLabel->SetText(text("goldenPass"));
    now.timeItemTitle->SetText(text("timeItemTitle"));
    // The time is kept in seconds: 604800 / 86400 is shown as "+ 7" and the word for days.
    now.timeItemBonus->SetText(Base::Format("+ {0} {1}", control.battlePassExtensionTime / DAY, text("days")));
    now.ticketsItemTitle->SetText(text("ticketsItemTitle"));
    now.ticketsItemBonus->SetText(Base::Format("x{0}", control.battlePassExtensionTicketsBonus));
    now.ticketsItemDescription->SetText(text("ticketsItemDescription1") + " " + text("ticketsItemDescription2"));
}

void BattlePassExtensionSpecialOfferWindow::AttachListeners() {
    PassOfferWindow::AttachListeners();
    // Without a pass there may be no bank item, and the button would have nothing to sell.
    if (!_battlePass) return;
    ListenTo(*Current().buyButton, Bind(this, [this](Ui::BaseButton&) { Sell(PurchaseOf(*_bankLibItem)); }));
}

void BattlePassExtensionSpecialOfferWindow::OnCompleteShowing() {
    PassOfferWindow::OnCompleteShowing();
    // The state is asked after the base class has done its part, so the entrance starts only in a
    // window that is still open.
    if (!_battlePass || State() != WindowState::Open) return;
    LockInteraction();
    const auto play = [this](std::span<const KeyTime> keys) {
        return PlayTimeline(keys, Current().parts, FRAME, INFO);
    };
    // A run left from before must not pull at the same parts.
    _sequence.Kill();
    _sequence = Sequence::Create();
    // Both tables start at zero and run side by side, as their rows carry their own start frames.
    _sequence.Insert(0, play(BOTH)).Insert(0, _hasGoldenPass ? play(GOLD) : play(PLAIN));
    // Taps come back with the end of the longer table, unless the window has left the open state
    // by then.
    _sequence.OnComplete(Bind(this, [this] {
        if (State() == WindowState::Open) AllowInteraction();
    }));
}

void BattlePassExtensionSpecialOfferWindow::ClearOnDestroy(bool restart) {
    // The tweens stop first, while the parts they move have not yet been cleared by the base
    // class.
    _sequence.Kill();
    _battlePass = nullptr;
    PassOfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
