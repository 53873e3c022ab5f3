#pragma once
#include "base/Door.h"
#include "game/player/IHomeFeature.h"
#include <string_view>

namespace Quillmont::Game {

class BaseSpecialOfferController;
class IHomePass;
struct DecorLibItem;
enum class EAdsPlace : std::int32_t;

/// What the special offers ask of the rest of the game. The answers here are those of a game without places, windows
/// and films.
class IOfferGame : public Base::Door<IOfferGame> {
public:
    using Done = IHomeFeature::Done;
    virtual ~IOfferGame() = default;

    /// The player is in a place with furniture.
    virtual bool HasPlace() const { return false; }
    virtual bool IsInPlace(const DecorLibItem&) const { return false; }

    /// By which packs name their battle pass.
    virtual int PassId(const IHomePass& pass) const;

    /// Whether films are shown there to this player at all.
    virtual bool CanShowAdsEver(EAdsPlace) const { return false; }

    /// `onDone` is called once, when the window has closed.
    virtual void OpenWindow(BaseSpecialOfferController&, bool /*manual*/, Done onDone) { onDone(); }

    /// For whoever studies the game: `status` is what became of the offer.
    virtual void LogActivity(const BaseSpecialOfferController&, std::string_view /*place*/,
                             std::string_view /*status*/) {}
};

} // namespace Quillmont::Game
