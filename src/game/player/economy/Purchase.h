#pragma once
#include "base/Callback.h"
#include "game/player/economy/AdsPriceController.h"
#include "game/player/economy/Drops.h"
#include "game/player/economy/Price.h"
#include <variant>

namespace Quillmont::Game {

struct BankLibItem;

/// Something that is bought, whatever it is paid with. It is the only road to the wallet: the player pays, gets the
/// goods, the save is written and it is reported, each once, before anything flies across the screen. What follows when
/// somebody can't pay is up to the window that sells. Nothing else needs that window: a store may answer when it is
/// long gone, or after another start.
struct Purchase {
    struct Films {
        AdsPriceController::Transaction watched; ///< all of them pay
        const BankLibItem* pack = nullptr;       ///< which others pay in real money
    };
    struct RealMoney {
        const BankLibItem* pack;
        std::string place{};  ///< where the player paid, for reports of payments
        std::string reason{}; ///< what led him there
    };
    using Cost = std::variant<Price, Films, RealMoney>;

    struct Place {
        std::string tag;
        std::string type;     ///< what reports call the deed; without both whoever sells reports it
        std::string status{}; ///< of a sale in steps, and which one it is
        int step = 0;
    };

    struct Receipt {
        bool isPaid = false;
        int flight = -1;        ///< the number under which the money of a price that flies arrives
        bool endsOffer = false; ///< what was sold was the last thing of a special offer
        explicit operator bool() const { return isPaid; }
    };

    Cost cost;
    Drops goods{};
    Place place{};
    bool moneyFlies = false;  ///< the window lets it fly from the counters, which follow
    bool goodsFly = false;    ///< the window shows them; the player has them already
    bool putsSkinsOn = false; ///< at once
    Base::Action<> give = {}; ///< in place of giving the goods, where they are used up or are no reward

    /// A pack of the shop, or of a special offer, with all that it holds now.
    static Purchase OfPack(const BankLibItem& pack, std::string placeTag);

    /// Greys the button.
    bool CanPay() const;
    /// All of it or nothing. Answers once: at once today, later where a store asks the player first. So whoever waits
    /// locks the button meanwhile.
    void Buy(Base::Action<const Receipt&> onDone = {}) const;

private:
    void GiveGoods() const;
    void ShowGoods() const;
    void Report() const;
};

} // namespace Quillmont::Game
