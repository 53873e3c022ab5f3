#pragma once
#include "base/Random.h"
#include "game/debug/play/SimulatedGame.h"
#include "game/player/save/OfferData.h"
#include <map>

namespace Quillmont::Game {

struct BankLibItem;
class BaseSpecialOfferController;
class SpecialOffersController;

/// A player among special offers, for months: buys, refuses, is offline, wins levels, and the game is ended at any
/// moment. After each step it looks whether the offers keep their rules.
class OffersPlay {
public:
    /// With the libraries that are loaded.
    explicit OffersPlay(std::uint64_t seed);
    ~OffersPlay();

    /// Fails when a rule is broken.
    void Play(int days);
    std::string Report() const;

private:
    class Bundles;
    /// What was seen of an offer at the last look.
    struct Sight {
        Save::SpecialOfferItem data;
        std::int64_t earliestNext = 0;
        int shows = 0;
    };
    struct Step {
        const char* name;
        void (OffersPlay::*play)();
        int chance;
    };

    void PassTime();
    void Buy();
    void SeeWindow();
    void WinLevel();
    void SwitchConnection();
    void ShiftClock();
    void Restart();
    void Kill();
    void LoseServer();

    static SpecialOffersController& Offers();
    Save::SpecialOfferData& Data() const;
    bool IsClockBehind() const;
    std::vector<BaseSpecialOfferController*> Shown() const;
    bool Pay(const BankLibItem& pack);
    void BuyPart(BaseSpecialOfferController& offer);
    void Look(); ///< lets the offers come and go once
    void Settle();
    bool HaveAllPlaces() const;
    void Check();
    void CheckShow(const BaseSpecialOfferController& offer, const Sight& before);
    void CheckTogether() const;
    Sight See(const BaseSpecialOfferController& offer) const;

    const bool _isServed; ///< not every third seed, as in the game that is shipped
    Base::Random _random;
    SimulatedGame _game;
    std::shared_ptr<Bundles> _bundles;
    std::map<BankType, Sight> _sights;
    int _shows = 0, _purchases = 0, _starts = 1;
};

} // namespace Quillmont::Game
