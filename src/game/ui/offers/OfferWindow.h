#pragma once
#include "game/player/Player.h"
#include "game/player/economy/Purchase.h"
#include "game/player/offers/SpecialOffersController.h"
#include "game/ui/level/WindowCounters.h"
#include "platform/assets/Bundle.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/TimedWindow.h"

namespace Quillmont::Game {

/// The window of a special offer. Whoever opened it hears once of its end: when it has closed, or when everything that
/// was bought has flown to its place.
class OfferWindow : public Ui::TimedWindow {
    COMPONENT(OfferWindow)
protected:
    OfferWindow() = default;

    /// What each `Load` begins with. False when the offer is gone: then the window closes as soon as it is open.
    bool LoadOffer(BankType type, Base::Action<> onClose);
    /// The offer lives as long as the player's present set-up, so it is asked for each time. Null when it is gone.
    template<class Offer>
    Offer* TheOffer() const {
        const Player* player = Player::TryGet();
        return player && player->SpecialOffers ? player->SpecialOffers->GetOffer<Offer>(_type) : nullptr;
    }
    /// It has nothing to show, and closes as soon as it is open.
    void EndAtOnce() {
        EndWith([] { return std::int64_t{0}; });
    }
    bool HasArt() const { return _art != nullptr; } ///< else the offer is over, and the window about to close
    /// Out of the offer's bundle. Null for what it has not got.
    template<class T>
    std::shared_ptr<const T> Art(std::string_view name) const {
        return _art ? _art->Find<T>(name) : nullptr;
    }
    const BankLibItem& Pack() const { return *_pack; }
    std::string PackText(std::size_t place) const; ///< one of the texts that came with the pack

    void ShowPriceOn(Ui::SimpleTextButton& button, const std::string& words = {}) const;
    /// Sells the pack of an offer that has one at a time.
    void BuyPack() { Sell(PurchaseOf(Pack())); }
    void BuyUnplaced(const BankLibItem& pack); ///< what it holds for a room is put up there later
    Purchase PurchaseOf(const BankLibItem& pack) const;
    /// Who can't pay keeps the window.
    void Sell(Purchase purchase);
    /// Of what was begun in time, however long that took.
    void HandOver(Purchase purchase);
    /// What is no pack is written into the offer's record by `onBought`.
    static Purchase WithRecord(Purchase purchase, Base::Action<> onBought);
    /// The player has the goods. They are shown, and the window closes.
    virtual void OnSold(const Drops& goods);
    virtual std::string RewardTitle() const { return {}; } ///< above what was bought
    bool IsOver() const { return _isOver; }                ///< nothing is left to buy
    void EndOffer() { _isOver = true; }
    int PriceFlight() const { return _priceFlight; } ///< of what was sold last; below 0 when its price does not fly
    /// For windows that go on with their sale: the player sees what he has bought, and they wait for him.
    void ShowGoods(const Drops& goods, Base::Action<> onShown, bool inPresent = true);
    /// Whoever leads the player elsewhere calls it there.
    Base::Action<> TakeOnClose() { return std::exchange(_onClose, nullptr); }

    /// How many films the pack still costs; 0 where money pays. They count on when the window comes again.
    int FilmsLeft() const;
    /// Shows one. After the last the pack is the player's.
    void WatchFilm();
    virtual void OnFilmWatched() {} ///< there are more to come

    void Dispose(bool destroyObj) override;
    void ClearOnDestroy(bool restart) override;
    void ShowSecondsLeft(std::int64_t seconds) override;

    Platform::Ref<Platform::Label> _timer;
    Platform::Ref<WindowCounters> _counters; ///< none where nothing of the game's money is paid or won

private:
    AdsPriceController::Transaction Films() const;

    BankType _type{};
    IBundles::BundleRef _art; ///< stays while the window is open, also when the offer has gone on to another
    const BankLibItem* _pack = nullptr;
    bool _isOver = false;
    int _priceFlight = -1;
    Base::Action<> _onClose;
};

} // namespace Quillmont::Game
