#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include "game/meta/home/LocationPreviews.h"

namespace Quillmont::Game {

/// Takes the player to where something can be looked at, and back afterwards. The answers here are those of a game
/// without places.
class IShowroom : public Base::Door<IShowroom> {
public:
    using Done = Base::Action<>;
    virtual ~IShowroom() = default;
    /// Decors to try, in the place of the first. `onReturn` hears when the player is back.
    virtual void PreviewDecors(std::shared_ptr<const PreviewDecors>, Done onReturn) { onReturn(); }
    /// Something that tokens buy, to be tried in its place first.
    virtual void OfferDecor(std::shared_ptr<const BPEventDecor>) {}
    // What the player has just got.
    virtual void ShowNewDecor(const DecorSkinLibItem&, Done onShown) { onShown(); }
    virtual void ShowNewClothes(const NpcSkinLibItem&) {}
};

} // namespace Quillmont::Game
