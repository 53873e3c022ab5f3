/*
 * Sells both battle passes in one pack. Load takes the regular and the short pass from the player,
 * fills in pictures, texts and prices, and puts the parts where the entrance begins. AnimateShow
 * moves them from there into place, and its end switches on the particles and starts the floating
 * of the decor. All movement is kept in tables of KeyTime rows, which PlayTimeline turns into
 * sequences. The two pass pointers are shared by these steps and are dropped in ClearOnDestroy.
 */
#include "game/offers/DoubleBattlePassSpecialOfferWindow.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/save/BillingData.h"
#include "game/ui/PassArt.h"
#include "game/ui/Timeline.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

namespace {

// The values are positions in _parts, so they have to keep the order of the "parts" list in the
// scene. A part put in between shifts all that follow.
enum EPart { FIRST_HOST, SECOND_HOST, DECORS, GOLDEN_PASS, REWARDS, BUY, LIGHT_1, LIGHT_2, LIGHT_3 };
using enum KeyTime::EWhat;

// A row holds start, part, property, target and length. {16, BUY, Y, 18, 13} thus starts at 16 *
// 0.015 = 0.24 s and runs for 0.195 s.
constexpr float FRAME = 0.015f; ///< seconds; all times are counted in it

// Rows of length 0 that only set values. REWARDS gets both Y 0 and Scale 1 here, because the table
// played next changes just one of the two, depending on the screen's orientation.
constexpr KeyTime BEFORE[] = {
    {0, FIRST_HOST, X, -700, 0}, {0, SECOND_HOST, X, 700, 0}, {0, DECORS, Y, -700, 0},  {0, GOLDEN_PASS, Scale, 0, 0},
    {0, BUY, Y, -600, 0},        {0, LIGHT_1, Fade, 0, 0},    {0, LIGHT_2, Fade, 0, 0}, {0, LIGHT_3, Fade, 0, 0},
    {0, REWARDS, Y, 0, 0},       {0, REWARDS, Scale, 1, 0},
};
constexpr KeyTime REWARDS_BEFORE_UPRIGHT[] = {{0, REWARDS, Y, -700, 0}};
constexpr KeyTime REWARDS_BEFORE_WIDE[] = {{0, REWARDS, Scale, 0, 0}};

// Parts overshoot and then settle: DECORS reaches 24 at frame 7 + 16 = 23, where its next row
// takes it back to 0. BUY ends last, at frame 29 + 7 = 36, so the entrance takes 0.54 s.
constexpr KeyTime ENTRANCE[] = {
    {0, LIGHT_1, Fade, 0.47451f, 35},
    {0, LIGHT_2, Fade, 0.39608f, 35},
    {0, LIGHT_3, Fade, 0.70196f, 35},
    {5, SECOND_HOST, X, 0, 30},
    {7, DECORS, Y, 24, 16},
    {8, GOLDEN_PASS, Scale, 1.1f, 10},
    {9, FIRST_HOST, X, 0, 20},
    {16, BUY, Y, 18, 13},
    {18, GOLDEN_PASS, Scale, 0.96f, 7},
    {23, DECORS, Y, 0, 6},
    {25, GOLDEN_PASS, Scale, 1, 5},
    {29, BUY, Y, 0, 7},
};
// Both variants keep the same times, 11 to 26 and 26 to 32, and so end before the buttons do.
constexpr KeyTime REWARDS_UPRIGHT[] = {{11, REWARDS, Y, 16, 15}, {26, REWARDS, Y, 0, 6}};
constexpr KeyTime REWARDS_WIDE[] = {{11, REWARDS, Scale, 1.1f, 15}, {26, REWARDS, Scale, 1, 6}};

enum EDecor { FIRST, SECOND };
// Parts are positions in _decorParts here. Rows of one property follow without a gap (0 + 179 =
// 179, 179 + 148 = 327), and each track ends at 0, so that a new round goes on without a jump. A
// round lasts 685 frames, about 10.3 s.
constexpr KeyTime FLOATING[] = {
    {0, FIRST, Y, -15.42f, 179},  {179, FIRST, Y, -3.69f, 148},  {327, FIRST, Y, -15.42f, 169},
    {496, FIRST, Y, 0, 188},      {0, FIRST, X, 19.3f, 321},     {321, FIRST, X, 0, 364},
    {0, SECOND, Y, -17.67f, 219}, {219, SECOND, Y, -9.31f, 250}, {469, SECOND, Y, 0, 215},
    {0, SECOND, X, 0.91f, 229},   {229, SECOND, X, -5.05f, 234}, {463, SECOND, X, 0, 221},
};
constexpr std::string_view INFO = "DoubleBattlePassSpecialOfferWindow";

} // namespace

void DoubleBattlePassSpecialOfferWindow::Side::Fields(RecordFields& f) { f("character", character)("decor", decor); }

DECLARE_COMPONENT(DoubleBattlePassSpecialOfferWindow, PassOfferWindow) {
    using W = DoubleBattlePassSpecialOfferWindow;
    type.Field("buyButton", &W::_buyButton)
        .Field("price", &W::_price)
        .Field("descriptionDecor", &W::_descriptionDecor)
        .Field("descriptionRewards", &W::_descriptionRewards)
        .Field("oldPrice", &W::_oldPrice)
        .Field("livesCounter", &W::_livesCounter)
        .Field("moneyDescription", &W::_moneyDescription)
        .Field("firstBoostsDescription", &W::_firstBoostsDescription)
        .Field("secondBoostsDescription", &W::_secondBoostsDescription)
        .Field("firstBP", &W::_firstBP)
        .Field("secondBP", &W::_secondBP)
        .Field("parts", &W::_parts)
        .Field("decorParts", &W::_decorParts)
        .Field("particles", &W::_particles);
}

void DoubleBattlePassSpecialOfferWindow::Load(BankType type, Action<> onClose) {
    const BattlePassController* passes = Player::Get().BattlePasses;
    _regular = passes->Regular;
    _short = passes->Short;
    // LoadOffer is asked first, so it gets onClose whether or not both passes exist.
    if (!LoadOffer(type, std::move(onClose)) || !_regular || !_short) return;
    ShowArt();
    ShowTexts();
    ShowOldPrice();
    for (const auto& particles : _particles) particles->SetActive(false);
    const bool isUpright = Screen::IsPortrait();
    PlayTimeline(BEFORE, _parts, 0, INFO).Complete();
    // Has to come after BEFORE, which sets the rewards to Y 0 and Scale 1 and would undo this.
    PlayTimeline(isUpright ? REWARDS_BEFORE_UPRIGHT : REWARDS_BEFORE_WIDE, _parts, 0, INFO).Complete();
}

/// The pack says whose pass comes first.
void DoubleBattlePassSpecialOfferWindow::ShowArt() {
    // The link is compared with the first edition of the short pass. Whatever else it holds puts
    // the regular pass first.
    const bool isShortFirst = Pack().linkBattlePass == FirstEditionOf(_short->LibItem());
    const BattlePass& first = isShortFirst ? *_short : *_regular;
    const BattlePass& second = isShortFirst ? *_regular : *_short;
    PassArt::Show(_firstBP.character.TryGet(), PassArt::Find(first, PassArt::GLAD_CHARACTER));
    PassArt::Show(_secondBP.character.TryGet(), PassArt::Find(second, PassArt::GLAD_CHARACTER));
    ShowDecor(first, _firstBP.decor);
    ShowDecor(second, _secondBP.decor);
}

/// The best of what the pass gives.
void DoubleBattlePassSpecialOfferWindow::ShowDecor(const BattlePass& pass, const Ref<Image>& image) {
    // Hidden until its picture has arrived. A pass without priority decor leaves it hidden.
    image->Owner().SetActive(false);
    const std::vector<int>& skins = pass.LibItem().priorityDecor;
    if (skins.empty()) return;
    const Drops reward = Drops(Drops::Items{DropItem::DecorSkin(skins.front())}).WithoutOwned();
    // The callback keeps its own copy of the Ref and does not rely on the parameter, which is a
    // reference.
    LoadDropPicture(reward.GetAllDropItems().front(), Bind(this, [image](std::shared_ptr<const Sprite> picture) {
                        image->SetSprite(std::move(picture));
                        image->Owner().SetActive(true);
                    }));
}

void DoubleBattlePassSpecialOfferWindow::ShowTexts() {
    Dummy().title->SetText(Locale("doubleBattlePass.title"));
    _descriptionDecor->SetText(Locale("doubleBattlePass.descriptionDecor"));
    _descriptionRewards->SetText(Locale("doubleBattlePass.descriptionRewards"));
    _livesCounter->SetText(std::to_string(ControlLibrary::Client()->battlePassPurchasedLifesCount));
    _moneyDescription->SetText(std::to_string(_short->GemsOnTheWay() + _regular->GemsOnTheWay()));
    _firstBoostsDescription->SetText(PackText(0));
    _secondBoostsDescription->SetText(PackText(1));
    ShowPriceOn(*_buyButton);
    _price->Load(Pack());
}

/// Of each pass for itself.
void DoubleBattlePassSpecialOfferWindow::ShowOldPrice() {
    // A pass without a bank item adds nothing. Prices of 9.99 and 4.99 give 14.98, brought to
    // whole cents before it becomes text; the currency is that of the offered pack.
    double sum = 0;
    for (const auto& pass : {_regular, _short})
        if (const BankLibItem* pack = pass->BankLibItem())
            sum += AppPurchasingUtil::GetStoreLocalizedPriceNumber(*pack);
    _oldPrice->SetText(Base::ToText(Save::RoundToCents(sum)) + AppPurchasingUtil::GetStoreCurrency(Pack()));
}

void DoubleBattlePassSpecialOfferWindow::AttachListeners() {
    PassOfferWindow::AttachListeners();
    if (_regular && _short) ListenTo(*_buyButton, Bind(this, [this](Ui::BaseButton&) { BuyPack(); }));
}

// --- Coming and going

/// Whoever waits for its end goes on while it still hides.
void DoubleBattlePassSpecialOfferWindow::Close() {
    // Taken out before the base class closes and called right after, from a local that no longer
    // depends on the window's members.
    const Action<> onClose = TakeOnClose();
    PassOfferWindow::Close();
    onClose();
}

/// It has come when all parts have.
void DoubleBattlePassSpecialOfferWindow::AnimateShow(Action<> onDone) {
    // The base class gets an empty action, because onDone is called when the sequence below
    // completes and must not be reported from two places.
    PassOfferWindow::AnimateShow([] {});
    const auto play = [this](std::span<const KeyTime> keys) { return PlayTimeline(keys, _parts, FRAME, INFO); };
    _sequence.Kill();
    _sequence = Sequence::Create();
    // Both tables start at 0 and run side by side; their own start frames do the staggering.
    _sequence.Insert(0, play(ENTRANCE)).Insert(0, Screen::IsPortrait() ? play(REWARDS_UPRIGHT) : play(REWARDS_WIDE));
    _sequence.OnComplete(Bind(this, [this, onDone] {
        for (const auto& particles : _particles) particles->SetActive(true);
        onDone();
        StartIdleAnim();
    }));
}

void DoubleBattlePassSpecialOfferWindow::StartIdleAnim() {
    _idleSequence.Kill();
    _idleSequence = PlayTimeline(FLOATING, _decorParts, FRAME, INFO);
    _idleSequence.SetLoops(-1);
}

void DoubleBattlePassSpecialOfferWindow::ClearOnDestroy(bool restart) {
    // The entrance is stopped first, since its completion would start the idle sequence again.
    _sequence.Kill();
    _idleSequence.Complete();
    _idleSequence.Kill();
    _regular = _short = nullptr;
    PassOfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
