/*
 * Keeps the album's progress as two lists of ids in the save: stickers that are won and wait, and
 * stickers that are pasted. TryGiveSticker appends to the first list, and ClaimFirstUnclaimed
 * moves the front of it to the second and works out the rewards. What can still be won is not
 * stored but computed from the pages minus both lists. The attempt counter and the time of the
 * last free sticker, in the same record, decide when a new one is due. Apart from ResetSaveData,
 * the methods that use the record expect it to exist.
 */
#include "game/player/events/StickerAlbumEventController.h"
#include "core/logging/Debug.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {
namespace {

bool Contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

} // namespace

Save::StickerAlbumEventItem& StickerAlbumEventController::Record(Save::PlayerData& data) const {
    return data.stickerAlbumEventItem;
}

void StickerAlbumEventController::Clear() {
    // The templates are let go before the base class drops the bundles they were taken from.
    _templates.clear();
    WithBundlesEventController::Clear();
}

/// The pictures of a page come with the page.
void StickerAlbumEventController::OnBundlesReady() {
    // A bundle that is not configured does not hold up readiness, so either factory may be null
    // even here.
    if (!UIFactory() || !ArtFactory()) return;
    _templates = UIFactory()->Loaded(Platform::EAssetKind::Template);
    // The call in the condition does the work; it is repeated until it answers false.
    while (ArtFactory()->ReleaseUnused()) {
    }
}

void StickerAlbumEventController::ResetSaveData() {
    // After Clear there is no record; the base reset still has to run then.
    if (Save::StickerAlbumEventItem* saved = DerivedSaveItem()) {
        saved->hardLevelAttempts = saved->lastFreeStickerTime = 0;
        saved->collectedStickers.clear();
        saved->unclaimedStickers.clear();
    }
    WithBundlesEventController::ResetSaveData();
}

bool StickerAlbumEventController::ShowWindow() const {
    // Stickers that wait to be pasted keep the window available even when the base class would no
    // longer show it.
    return WithBundlesEventController::ShowWindow() || !DerivedSaveItem()->unclaimedStickers.empty();
}

void StickerAlbumEventController::OnShowEventWindow() {
    if (!EventSaveItem()->showedWindow) IEventsLog::Get().StickerAlbumStarted();
    WithBundlesEventController::OnShowEventWindow();
}

// --- What there is

int StickerAlbumEventController::StickersCount() const {
    std::size_t count = 0;
    for (const Page& page : Pages()) count += page.stickers.size();
    return static_cast<int>(count);
}

int StickerAlbumEventController::UnclaimedAndClaimedCount() const {
    return ClaimedCount() + static_cast<int>(DerivedSaveItem()->unclaimedStickers.size());
}

std::vector<const StickerLibItem*> StickerAlbumEventController::AvailableStickers() const {
    const Save::StickerAlbumEventItem& saved = *DerivedSaveItem();
    std::vector<const StickerLibItem*> available;
    for (const Page& page : Pages())
        for (const int id : page.stickers)
            if (const StickerLibItem* sticker = StickerLibrary::Get().GetItem(id);
                sticker && !Contains(saved.collectedStickers, id) && !Contains(saved.unclaimedStickers, id))
                available.push_back(sticker);
    return available;
}

// True once each available sticker is won, pasted or not, while ClaimedEverything counts pasted
// ones alone. With 9 known stickers, 7 pasted and 2 waiting, this is true and ClaimedEverything is
// false.
bool StickerAlbumEventController::CollectedEverything() const { return AvailableStickers().empty(); }

const StickerLibItem* StickerAlbumEventController::FirstUnclaimedSticker() const {
    const std::vector<int>& unclaimed = DerivedSaveItem()->unclaimedStickers;
    return unclaimed.empty() ? nullptr : StickerLibrary::Get().GetItem(unclaimed.front());
}

bool StickerAlbumEventController::HasAnythingToClaim() const {
    return !DerivedSaveItem()->unclaimedStickers.empty() || CanGiveSticker(StickerType::Ads);
}

bool StickerAlbumEventController::Collected(const StickerLibItem& sticker) const {
    return Contains(DerivedSaveItem()->collectedStickers, sticker.id);
}

int StickerAlbumEventController::GetPageProgress(const Page& page) const {
    const std::vector<int>& pasted = DerivedSaveItem()->collectedStickers;
    return static_cast<int>(std::ranges::count_if(page.stickers, [&](int id) { return Contains(pasted, id); }));
}

Drops StickerAlbumEventController::RewardOf(const std::vector<EventLibItem::Drop>& entries) {
    std::vector<DropData> all;
    // The drops of all entries are merged first, so the caller gets a single reward.
    for (const EventLibItem::Drop& entry : entries) all.insert(all.end(), entry.drop.begin(), entry.drop.end());
    return Drops::Known(all);
}

// --- Winning one

bool StickerAlbumEventController::CanGiveSticker(StickerType type, const LevelLibItem* level,
                                                 bool beforeLevelStart) const {
    constexpr int SECONDS_PER_MINUTE = 60;
    if (CollectedEverything()) return false;
    const Save::StickerAlbumEventItem& saved = *DerivedSaveItem();
    switch (type) {
    case StickerType::Regular:
        // OnLevelStarted has raised the counter to 1 by the time a first try is won, so 0 is
        // expected before the start and 1 after it. A loss leaves it at 1, the next start makes it
        // 2, and that win brings no sticker.
        return level && level->Difficulty() == LevelDifficulty::Medium &&
               saved.hardLevelAttempts == (beforeLevelStart ? 0 : 1);
    case StickerType::Ads:
        return IEventsGame::Get().CanWatchAdForSticker();
    case StickerType::Free: {
        const std::int64_t passed = IGameClock::Get().Now() - saved.lastFreeStickerTime;
        // If the device clock was set back, the saved time lies in the future; without this case
        // the player would wait until the clock caught up.
        const bool wasClockAhead = passed < 0;
        // Zero means that no free sticker was given yet, so the first is due at once. The setting
        // is in minutes: 90 asks for 5400 seconds, multiplied in 64 bits to avoid overflow.
        return wasClockAhead || saved.lastFreeStickerTime == 0 ||
               passed >= std::int64_t{LibItem()->event.timeToNewSticker} * SECONDS_PER_MINUTE;
    }
    }
    throw Base::Error("stickers come from nowhere else: type");
}

bool StickerAlbumEventController::TryGiveSticker(StickerType type, const LevelLibItem* level, bool force) {
    // For a regular sticker this must run before OnLevelWon, which sets the counter to 0 and so
    // makes the check fail. Force skips the conditions, but still gives nothing when no sticker is
    // left.
    if (!force && !CanGiveSticker(type, level)) return false;
    const StickerLibItem* next = GetNextStickerToCollect(type);
    if (!next) return false;
    Save::StickerAlbumEventItem& saved = *DerivedSaveItem();
    // OnLevelWon cannot be relied on for this: if this was the last sticker, CountsAttempt turns
    // false and the reset there is skipped.
    if (type == StickerType::Regular) saved.hardLevelAttempts = 0;
    if (type == StickerType::Free) saved.lastFreeStickerTime = static_cast<int>(IGameClock::Get().Now());
    // Added at the back and claimed from the front, so stickers are pasted in the order they were
    // won. The log comes after, so its count includes this one.
    saved.unclaimedStickers.push_back(next->id);
    IEventsLog::Get().StickerWon(type, UnclaimedAndClaimedCount());
    DispatchInternalDataChanged();
    return true;
}

/// Free ones begin with the least worth.
const StickerLibItem* StickerAlbumEventController::GetNextStickerToCollect(StickerType type) const {
    const std::vector<const StickerLibItem*> available = AvailableStickers();
    if (available.empty()) return nullptr;
    // There is no chance in the choice. Among equal weights the first in page order wins: with 1,
    // 5, 5 a free sticker is the 1, any other kind the first 5.
    return type == StickerType::Free ? *std::ranges::min_element(available, {}, &StickerLibItem::weight)
                                     : *std::ranges::max_element(available, [](const auto* a, const auto* b) {
                                           return a->weight < b->weight;
                                       });
}

bool StickerAlbumEventController::CountsAttempt(const LevelLibItem& level) const {
    return level.Difficulty() == LevelDifficulty::Medium && !CollectedEverything();
}

void StickerAlbumEventController::OnLevelStarted(const LevelLibItem& level) {
    if (!CountsAttempt(level)) return;
    ++DerivedSaveItem()->hardLevelAttempts;
    DispatchInternalDataChanged();
}

void StickerAlbumEventController::OnLevelWon(const LevelLibItem& level) {
    if (!CountsAttempt(level)) return;
    DerivedSaveItem()->hardLevelAttempts = 0;
    DispatchInternalDataChanged();
}

// --- Pasting it

std::vector<Drops> StickerAlbumEventController::ClaimFirstUnclaimed() {
    Save::StickerAlbumEventItem& saved = *DerivedSaveItem();
    if (saved.unclaimedStickers.empty()) return {};
    // The id is copied because the erase below moves the remaining elements.
    const int id = saved.unclaimedStickers.front();
    saved.unclaimedStickers.erase(saved.unclaimedStickers.begin());
    // Must precede the reward checks, since page progress and ClaimedEverything both read this
    // list.
    saved.collectedStickers.push_back(id);
    IEventsLog::Get().StickerPasted(ClaimedCount());
    DispatchInternalDataChanged();

    std::vector<Drops> rewards;
    const auto add = [&](Drops reward, std::ptrdiff_t step) {
        // Logged before the reward is moved into the list.
        IEventsLog::Get().RewardClaimed({"", "sticker_collection_reward", static_cast<int>(step)}, reward);
        rewards.push_back(std::move(reward));
    };
    const auto page = std::ranges::find_if(Pages(), [=](const Page& one) { return Contains(one.stickers, id); });
    if (page != Pages().end() && std::cmp_equal(GetPageProgress(*page), page->stickers.size()))
        add(GetPageReward(*page), page - Pages().begin() + 1);
    // The album takes the step after the last page. If the last sticker completes page 3 of 3, the
    // page is logged as step 3 and the album as step 4.
    if (ClaimedEverything()) add(AlbumReward(), std::ssize(Pages()) + 1);
    return rewards;
}

void StickerAlbumEventController::HackChangeSticker(int stickerId, HackChangeStatus status) {
    if (!StickerLibrary::Get().GetItem(stickerId))
        return Core::Debug::LogError(Base::Format("No sticker with id {0}", stickerId));
    Save::StickerAlbumEventItem& saved = *DerivedSaveItem();
    // Taken out of the waiting list whatever the status, so the id cannot end up there twice or in
    // both lists. Paste leaves an id that is already pasted in its place. No rewards are worked
    // out here.
    std::erase(saved.unclaimedStickers, stickerId);
    if (status != HackChangeStatus::Paste) std::erase(saved.collectedStickers, stickerId);
    if (status == HackChangeStatus::Give) saved.unclaimedStickers.push_back(stickerId);
    if (status == HackChangeStatus::Paste && !Contains(saved.collectedStickers, stickerId))
        saved.collectedStickers.push_back(stickerId);
    DispatchInternalDataChanged();
}

} // namespace Quillmont::Game
