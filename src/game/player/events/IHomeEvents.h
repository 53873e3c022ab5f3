#pragma once
#include "base/Door.h"
#include "game/player/IHomeFeature.h"
#include <cstdint>

namespace Quillmont::Game {

class IHomeEvent : public IHomeFeature {
public:
    virtual bool WasEverShown() const = 0;
    virtual bool WasShownInSession() const = 0;
};

enum class EHomeEvent : std::uint8_t { MysteryCase, Collection, StickerAlbum, BattlePassDecor, MegaBoost, Gacha };

/// What single features have to say when the player comes home.
enum class EHomeNews : std::uint8_t {
    CollectionGrew,
    MysteryCaseRewards,
    FreeSticker,
    BattlePassDecorDialogue,
    DailyBonus,
    GachaHasEnded,
};

/// The events, as those see them who show them when the player comes home. The answers here are those of a game without
/// any.
class IHomeEvents : public Base::Door<IHomeEvents> {
public:
    using Done = Base::Action<>;
    virtual ~IHomeEvents() = default;
    virtual IHomeEvent* Event(EHomeEvent) const { return nullptr; }
    /// Answers once, at once when there is nothing to tell.
    virtual void ShowNews(EHomeNews, Done onDone) const { onDone(); }
};

} // namespace Quillmont::Game
