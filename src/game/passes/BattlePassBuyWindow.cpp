/*
 * Fills and runs two windows of a battle pass: the one that sells its paid tier, and a card
 * showing its character. In the buying window Load must come before AttachListeners, because the
 * listeners use the pass it stores. A purchase goes from the button through a connection check to
 * the pass; success closes the window and then calls the callback given at loading. The window
 * also closes by itself if the pass completes while it is shown.
 */
#include "game/passes/BattlePassBuyWindow.h"
#include "core/util/InternetChecker.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/HomeLibraries.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/input/Input.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(BattlePassBuyWindow, Ui::Window) {
    using W = BattlePassBuyWindow;
    type.Field("title", &W::_title)
        .Field("description", &W::_description)
        .Field("moneyDescription", &W::_moneyDescription)
        .Field("livesCounter", &W::_livesCounter)
        .Field("livesDescription", &W::_livesDescription)
        .Field("boostsDescription", &W::_boostsDescription)
        .Field("bonusDescription", &W::_bonusDescription)
        .Field("lives", &W::_lives)
        .Field("infinityLives", &W::_infinityLives)
        .Field("boosts", &W::_boosts)
        .Field("noAds", &W::_noAds)
        .Field("decors", &W::_decors)
        .Field("decorImages", &W::_decorImages)
        .Field("characterPreview", &W::_characterPreview)
        .Field("buyBtn", &W::_buyBtn);
}

void BattlePassBuyWindow::Load(PassRef pass, std::string openedFromTag, Base::Action<> onBuy) {
    _pass = std::move(pass);
    _openedFromTag = std::move(openedFromTag);
    _onBuy = std::move(onBuy);
    Input::AddMultiTouchLock();
    // Pairs with the lock taken above: dropping the subscription, as ClearOnDestroy does, gives
    // multi-touch back. Loading again keeps the count even, since the old subscription is released
    // when the new one replaces it.
    _oneFinger = Base::Subscription([] { Input::RemoveMultiTouchLock(); });
    SetTexts();
    SetDecorImages();
    PassArt::Show(_characterPreview.TryGet(), PassArt::Find(*_pass, PassArt::GLAD_CHARACTER));
}

void BattlePassBuyWindow::SetTexts() {
    const BankLibItem& pack = *_pass->BankLibItem();
    // Pack texts are found by place, and a place beyond the list gives an empty string: with two
    // texts, place 1 is the second and place 3 is blank.
    const auto packText = [&pack](std::size_t place) {
        return place < pack.textLocales.size() ? pack.textLocales[place] : std::string();
    };
    const ControlClient& control = *ControlLibrary::Client();
    const int hearts = control.battlePassPurchasedLifesCount;
    // Each flag chooses between two blocks, so one of each pair is active: counted or infinite
    // lives, and no-ads or boosts.
    const bool hasHearts = _pass->IsPurchasedEffectsEnabled(), hasFilms = _pass->HasAdItems();
    _title->SetText(Locale("battlePassBuy.title"));
    _description->SetText(Locale("battlePassBuy.description"));
    _moneyDescription->SetText(std::to_string(_pass->GemsOnTheWay()));
    _bonusDescription->SetText(packText(1));
    _lives->SetActive(hasHearts);
    _infinityLives->SetActive(!hasHearts);
    _livesCounter->SetText(hasHearts ? std::to_string(hearts) : "");
    _livesDescription->SetText(
        hasHearts ? Base::Format("{0} {1}", Locale("battlePassBuy.livesDecription"), control.lives.max) : packText(2));
    _boosts->SetActive(!hasFilms);
    _noAds->SetActive(hasFilms);
    _boostsDescription->SetText(packText(hasFilms ? 3 : 0));
    _buyBtn->SetText(AppPurchasingUtil::GetStoreLocalizedPrice(pack));
}

/// Without what the player has already.
void BattlePassBuyWindow::SetDecorImages() {
    // A copy, so that erasing owned skins leaves the library entry whole. Ids the library does not
    // know stay in the list.
    std::vector<int> skins = _pass->LibItem().priorityDecor;
    std::erase_if(skins, [](int id) {
        const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(id);
        return skin && skin->IsOwned();
    });
    _decors->SetActive(!skins.empty());
    for (const auto& image : _decorImages) image->Owner().SetActive(false);
    const std::size_t first = skins.size() == 2 ? 1 : 0; // two stand on either side of the middle
    // Two skins take images 1 and 2, three take 0, 1 and 2; skins beyond the last image are left
    // out.
    for (std::size_t i = 0; i < skins.size() && first + i < _decorImages.size(); ++i)
        LoadDropPicture(DropItem::DecorSkin(skins[i]),
                        Bind(this, [image = _decorImages[first + i], this, pass = _pass](UIDrop::Picture picture) {
                            // The picture may come after another pass was loaded and would then
                            // show the wrong decor. The image stays hidden until its picture is
                            // there, so a failed load leaves a gap and not a stale sprite.
                            if (pass != _pass || !picture) return;
                            image->SetSprite(std::move(picture));
                            image->Owner().SetActive(true);
                        }));
}

void BattlePassBuyWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_buyBtn, Bind(this, [this](Ui::BaseButton&) { BuyBattlePass(); }));
    ListenTo(_pass->OnChangeState, Bind(this, [this](BattlePass&, BattlePassState state) {
                 // A window that is already closing must not be closed a second time by the state
                 // change.
                 const bool isSeen = State() == WindowState::Opening || State() == WindowState::Open;
                 if (state == BattlePassState::Complete && isSeen) Close();
             }));
}

void BattlePassBuyWindow::BuyBattlePass() {
    // The pass may have ended or been bought while the window stood open; then there is nothing
    // left to sell.
    if (!_pass->IsActive() || _pass->IsPurchased()) return Close();
    if (!Core::InternetChecker::IsConnectionAvailable()) {
        OpenInternetAlertWindow(nullptr, false);
        return;
    }
    // Held until the purchase answers. The callback releases it before looking at the result, so
    // an unpaid attempt leaves the window usable for another try.
    LockInteraction();
    _pass->BuyBattlePass(_openedFromTag, Bind(this, [this](bool isPaid) {
                             AllowInteraction();
                             if (!isPaid) return;
                             const Base::Action<> onBuy = _onBuy; // closing forgets it
                             Close();
                             onBuy();
                         }));
}

void BattlePassBuyWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _oneFinger = {};
    _onBuy = nullptr;
}

// --- The host

DECLARE_COMPONENT(BattlePassCharacterCardWindow, Ui::Window) {
    using W = BattlePassCharacterCardWindow;
    type.Field("title", &W::_title)
        .Field("character", &W::_character)
        .Field("background", &W::_background)
        .Field("ribbons", &W::_ribbons)
        .Field("ribbonTails", &W::_ribbonTails)
        .Field("tapToClose", &W::_tapToClose);
}

// The pass is only read here and not kept. Ribbons and tails are lists because one picture is
// repeated on several images.
void BattlePassCharacterCardWindow::Load(std::shared_ptr<BattlePass> pass) {
    const auto show = [&](const Ref<Image>& image, std::string_view name) {
        PassArt::Show(image.TryGet(), PassArt::Find(*pass, name));
    };
    _title->SetText(pass->LibItemTitle());
    show(_character, PassArt::CHARACTER);
    show(_background, PassArt::CARD_BG);
    for (const auto& image : _ribbons) show(image, PassArt::RIBBON);
    for (const auto& image : _ribbonTails) show(image, PassArt::RIBBON_TAIL);
}

void BattlePassCharacterCardWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_tapToClose, Bind(this, &BattlePassCharacterCardWindow::OnCloseClick));
}

} // namespace Quillmont::Game
