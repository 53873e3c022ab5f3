#pragma once
#include "game/events/EventSidePanelItem.h"
#include "game/shell/IWindowGame.h"
#include "game/ui/StepsOverlay.h"

/// Where the album is seen besides its window.
namespace Quillmont::Game {

/// Beside the home.
class StickerAlbumEventItem final : public EventSidePanelItem {
    COMPONENT(StickerAlbumEventItem)
public:
    StickerAlbumEventItem() : EventSidePanelItem(EventType::StickerAlbum) {}

protected:
    bool HasNews() const override;
};

/// How one gets stickers and what they are for.
class StickerAlbumInfoOverlay final : public StepsOverlay {
    COMPONENT(StickerAlbumInfoOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::StickerAlbum;
    void Load(Base::Action<> onDone) { PrepareSteps(std::move(onDone)); }
};

} // namespace Quillmont::Game
