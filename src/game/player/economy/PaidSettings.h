#pragma once
#include "game/player/economy/Price.h"
#include "game/player/library/ResponseTargeting.h"

namespace Quillmont::Game {

/// Whether and how a skin or an avatar is paid for.
struct PaidSettings {
    static constexpr std::string_view Ads = "ads", Crystals = "coins", HubMoney = "hub_money"; ///< ways to pay
    enum class EPaidType : std::int32_t { Ads = 0, Crystals = 1, HubMoney = 2 };

    struct PaidMethod {
        struct MethodTypeData {
            int count = 0; ///< of ads or money
            void Fields(Base::JsonFields& f);
        };
        std::string type; ///< one of the ways to pay
        MethodTypeData data;
        void Fields(Base::JsonFields& f);
    };
    struct PaidData {
        TargetingRules targeting; ///< who may buy it
        PaidMethod paidMethod;
        void Fields(Base::JsonFields& f);
    };

    bool isPaid = false;
    PaidData paidData;

    static PaidSettings CreateFromPrice(const PriceData& price);
    EPaidType PaidType() const; ///< fails for an unknown way to pay
    const TargetingRules& Targeting() const { return paidData.targeting; }
    int Count() const { return paidData.paidMethod.data.count; }
    /// Fails for what is free or paid with ads.
    Game::Price Price() const;

    void Fields(Base::JsonFields& f);
};

} // namespace Quillmont::Game
