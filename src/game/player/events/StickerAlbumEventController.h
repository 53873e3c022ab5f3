#pragma once
#include "game/player/economy/Drops.h"
#include "game/player/events/IEventsLog.h"
#include "game/player/events/WithBundlesEventController.h"

namespace Quillmont::Game {

struct LevelLibItem;

/// An album whose pages want to be filled. A sticker comes with a level of medium difficulty that is won at the first
/// try, with an advertisement, and for nothing after a while. It waits until the player pastes it. Full pages pay, and
/// so does the full album.
class StickerAlbumEventController final : public WithBundlesAndSaveEventController<Save::StickerAlbumEventItem> {
public:
    enum class HackChangeStatus : std::uint8_t { Give = 0, Paste = 1, Remove = 2 };
    using Page = EventLibItem::EventData::StickerAlbumPage;

    StickerAlbumEventController() : WithBundlesAndSaveEventController(EventType::StickerAlbum) {}

    void Clear() override;
    bool ShowWindow() const override;
    void OnShowEventWindow() override;

    const std::vector<Page>& Pages() const { return LibItem()->event.pages; }
    int StickersCount() const;
    int ClaimedCount() const { return static_cast<int>(DerivedSaveItem()->collectedStickers.size()); } ///< pasted
    int UnclaimedAndClaimedCount() const;
    bool ClaimedEverything() const { return ClaimedCount() == StickersCount(); }
    /// That the player has not won, in the order of the pages.
    std::vector<const StickerLibItem*> AvailableStickers() const;
    bool CollectedEverything() const;
    const StickerLibItem* FirstUnclaimedSticker() const; ///< null for none
    bool HasAnythingToClaim() const;
    bool Collected(const StickerLibItem& sticker) const; ///< pasted
    int GetPageProgress(const Page& page) const;
    Drops AlbumReward() const { return RewardOf(LibItem()->arrayDrop); }
    Drops GetPageReward(const Page& page) const { return RewardOf(page.pageDrop); }

    /// `level` counts for `Regular` alone.
    bool CanGiveSticker(StickerType type, const LevelLibItem* level = nullptr, bool beforeLevelStart = false) const;
    /// Whether there was one to give.
    bool TryGiveSticker(StickerType type, const LevelLibItem* level = nullptr, bool force = false);
    const StickerLibItem* GetNextStickerToCollect(StickerType type) const; ///< null when none is left
    /// Pastes it and answers with the rewards that this has earned, the page's first. Whoever calls gives them.
    std::vector<Drops> ClaimFirstUnclaimed();

    void OnLevelStarted(const LevelLibItem& level);
    void OnLevelWon(const LevelLibItem& level);

    // Their pictures; null while the bundles are not there.

    using Picture = std::shared_ptr<const Platform::Sprite>;
    Picture DropSticker() const { return UISprite("dropSticker"); }
    Picture GetStickerSprite(const StickerLibItem& sticker) const { return ArtSprite(sticker.name); }
    Picture GetSlotSprite(const StickerLibItem& sticker) const { return ArtSprite(sticker.name + "_slot"); }
    Picture GetSplashSprite(const StickerLibItem& sticker) const { return ArtSprite(sticker.name + "_splash"); }

    const std::vector<int>& HackCollectedIds() const { return DerivedSaveItem()->collectedStickers; }
    const std::vector<int>& HackNotCollectedIds() const { return DerivedSaveItem()->unclaimedStickers; }
    void HackChangeSticker(int stickerId, HackChangeStatus status);

protected:
    Save::StickerAlbumEventItem& Record(Save::PlayerData& data) const override;
    void ResetSaveData() override;
    void OnBundlesReady() override;

private:
    static Drops RewardOf(const std::vector<EventLibItem::Drop>& entries);
    bool CountsAttempt(const LevelLibItem& level) const;

    std::vector<std::shared_ptr<Platform::Asset>> _templates; ///< so its window opens at once
};

} // namespace Quillmont::Game
