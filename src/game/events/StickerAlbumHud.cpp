/*
 * Registers the album's side panel item and info overlay, and lets the item report news only while
 * the album can be shown and has something to claim.
 */
#include "game/events/StickerAlbumHud.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/StickerAlbumEventController.h"

namespace Quillmont::Game {

DECLARE_COMPONENT(StickerAlbumEventItem, EventSidePanelItem) {}
DECLARE_COMPONENT(StickerAlbumInfoOverlay, StepsOverlay) {}

bool StickerAlbumEventItem::HasNews() const {
    const StickerAlbumEventController& album = Player::Get().Events->StickerAlbumEvent();
    return album.IsReadyToShow() && album.HasAnythingToClaim();
}

} // namespace Quillmont::Game
