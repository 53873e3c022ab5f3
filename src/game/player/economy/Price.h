#pragma once
#include "base/Json.h"

namespace Quillmont::Game {

/// One entry of a cost as the library writes it.
struct PriceData {
    struct Money {
        int currencyID = 0, count = 0;
        void Fields(Base::JsonFields& f);
        bool operator==(const Money&) const = default;
    };
    struct Data {
        std::vector<Money> currency;
        int lives = 0;
        void Fields(Base::JsonFields& f); ///< writes only what is there
        bool operator==(const Data&) const = default;
    };

    int id = 0;
    int otherId = 0; ///< "_id": the type under a second key, for entries without the first
    Data data;

    int Id() const; ///< a type of `PriceItem`, or 0
    int GetCurrencyCount(int currencyId) const;

    void Fields(Base::JsonFields& f);
    bool operator==(const PriceData&) const = default;
};

/// One thing that is asked for.
struct PriceItem {
    static constexpr int CURRENCY = 1, LIVES = 3;

    int type = 0;
    int id = 0; ///< of the currency
    int value = 0;

    static PriceItem Money(int currencyId, int count) { return {CURRENCY, currencyId, count}; }
    static PriceItem Lives(int count) { return {LIVES, LIVES, count}; }
    /// The sprite of the main pictures that shows it; empty for an unknown currency.
    std::string_view Picture() const;
    bool operator==(const PriceItem&) const = default;
};

/// What something costs. Items of the library share theirs: whoever changes amounts works on a copy.
struct Price {
    std::vector<PriceItem> moneyPriceItems; ///< one for each currency
    PriceItem lives = PriceItem::Lives(0);

    Price() = default;
    explicit Price(const std::vector<PriceData>& entries); ///< entries of an unknown type are left out

    int GetCurrencyCount(int currencyId) const;
    int GetSoft() const;
    int GetHard() const;
    int GetBPToken() const;
    int GetHub() const;
    int GetGacha() const;
    bool IsEmpty() const;

    void SubstractPricePart(const PriceItem& part);
    void ChangeMoneyItem(int currencyId, int delta);
    void ChangeLivesItem(int delta);
    /// Where skins of people are not given for ads: their price in hard money.
    void ConverseNpcAd();

    bool operator==(const Price&) const = default;

private:
    void AddMoneyPrice(int currencyId, int count);
};

} // namespace Quillmont::Game
