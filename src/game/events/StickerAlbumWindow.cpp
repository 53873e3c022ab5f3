/*
 * Runs the album window: one page of places, its row of marks, and a lower panel that shows a
 * waiting sticker, the offer of a film, the overall progress or the closing text. The album
 * controller knows what is owned; the window keeps the page index, the panel state and the running
 * animations, and asks the album afresh for the rest. A fitting drop goes through OnDrop to Claim,
 * which changes the album first and then plays a serial process of flight, panel change, rewards
 * and page turns. Interaction is locked during these steps, so a path that locks has to reach its
 * AllowInteraction.
 */
#include "game/events/StickerAlbumWindow.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "core/scheduler/Juggler.h"
#include "game/events/EventTime.h"
#include "game/events/StickerAlbumHud.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/services/ads/GameAdsController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/TimeText.h"
#include "game/ui/rewards/RewardTransition.h"
#include "game/ui/windows/CanWatchAd.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
#include <cmath>

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

// Looked up at each call, so the window keeps no reference to the album between calls.
StickerAlbumEventController& Album() { return Player::Get().Events->StickerAlbumEvent(); }

} // namespace

DECLARE_COMPONENT(StickerAlbumWindow, Ui::TimedWindow) {
    using Self = StickerAlbumWindow;
    // The strings are the keys of the fields, apart from the members' own names. What changes
    // while the window runs, from _page to _isWatching, is not registered.
    type.Field("infoButton", &Self::_infoButton)
        .Field("leftButton", &Self::_leftButton)
        .Field("rightButton", &Self::_rightButton)
        .Field("prizeButton", &Self::_prizeButton)
        .Field("albumPrizeButton", &Self::_albumPrizeButton)
        .Field("stickerAdButton", &Self::_stickerAdButton)
        .Field("pageParent", &Self::_pageParent)
        .Field("progressItemParent", &Self::_progressItemParent)
        .Field("pageFlipper", &Self::_pageFlipper)
        .Field("pageTemplates", &Self::_pageTemplates)
        .Field("progressItemTemplate", &Self::_progressItemTemplate)
        .Field("prizeGroup", &Self::_prizeGroup)
        .Field("clapperBoard", &Self::_clapperBoard)
        .Field("newStickerEffect", &Self::_newStickerEffect)
        .Field("pagePrizeBubble", &Self::_pagePrizeBubble)
        .Field("albumPrizeBubble", &Self::_albumPrizeBubble)
        .Field("pagePrizeLabel", &Self::_pagePrizeLabel)
        .Field("timer", &Self::_timer)
        .Field("progressbarLabel", &Self::_progressbarLabel)
        .Field("progressbarText", &Self::_progressbarText)
        .Field("stickerPanelTopText", &Self::_stickerPanelTopText)
        .Field("stickerPanelBottomText", &Self::_stickerPanelBottomText)
        .Field("allDoneText", &Self::_allDoneText)
        .Field("progressbarGroup", &Self::_progressbarGroup)
        .Field("stickerPanelGroup", &Self::_stickerPanelGroup)
        .Field("allDoneGroup", &Self::_allDoneGroup)
        .Field("progressbar", &Self::_progressbar)
        .Field("stickerPanelBackgrounds", &Self::_stickerPanelBackgrounds)
        .Field("stickerSlot", &Self::_stickerSlot)
        .Field("stickerDragAndDrop", &Self::_stickerDragAndDrop)
        .Field("regularColor", &Self::_regularColor)
        .Field("adsColor", &Self::_adsColor);
}

// Sets only what does not depend on the stickers owned; PrepareForAnimation reads those when the
// window is about to come up.
void StickerAlbumWindow::Load(Done onClose) {
    OnceClosed([onClose](BaseWindow&) { onClose(); });
    BecomeCurrent();
    EndWith(LeftOfThisTime(Album()));
    _pagePrizeLabel->SetText(Locale("stickerAlbum.pagePrize"));
    _allDoneText->SetText(Locale("stickerAlbum.collectedEverything"));
    _progressbarText->SetText(Locale("stickerAlbum.getMainPrize"));
}

/// It may have waited for its turn, and the album may have grown meanwhile.
void StickerAlbumWindow::PrepareForAnimation() {
    constexpr int IN_ROW = 3;
    // A film result that arrives after this is ignored by OnAdDone.
    _isWatching = false;
    if (!Album().LibItem()) return;
    Dummy().title->SetText(Album().LibItem()->title);
    // The range has to be there before SetProgress puts a value into it.
    _progressbar->Load(0, static_cast<float>(Album().StickersCount()));
    SetProgress(static_cast<float>(Album().ClaimedCount()));
    _albumPrizeBubble->Setup(Album().AlbumReward(), {.title = {}, .dropsPerRow = IN_ROW});
    // Without a state SwitchLowerPanel hides all three groups and puts the right one in place at
    // once, instead of moving an old one out.
    _lowerPanelState.reset();
    SwitchLowerPanel();
    SwitchPage(PageSwitchType::Initial);
}

void StickerAlbumWindow::AttachListeners() {
    TimedWindow::AttachListeners();
    ListenTo(*_infoButton,
             [](Ui::BaseButton&) { GameUIController::Get().ShowOverlay<StickerAlbumInfoOverlay>(Base::Action<>()); });
    ListenTo(*_leftButton, Bind(this, [this](Ui::BaseButton&) { SwitchPage(PageSwitchType::Previous); }));
    ListenTo(*_rightButton, Bind(this, [this](Ui::BaseButton&) { SwitchPage(PageSwitchType::Next); }));
    ListenTo(*_prizeButton, Bind(this, [this](Ui::BaseButton&) { _pagePrizeBubble->ToggleState(); }));
    ListenTo(*_albumPrizeButton, Bind(this, [this](Ui::BaseButton&) { _albumPrizeBubble->ToggleState(); }));
    ListenTo(*_stickerAdButton, Bind(this, &StickerAlbumWindow::OnAdClick));
}

void StickerAlbumWindow::OnCompleteShowing() {
    // Raised after each showing; whether a sticker really waits is not tested here.
    ILessons::Get().OnMoment(TutorialTrigger::StickerAlbumWindowOpenWithFirstClaimableSticker);
}

void StickerAlbumWindow::ShowSecondsLeft(std::int64_t seconds) { _timer->SetText(SecondsToTimeString(seconds)); }

void StickerAlbumWindow::ClearOnDestroy(bool restart) {
    // Completing, unlike killing, runs the callbacks: the panel records its state, and a sticker
    // on its way home is put back and the interaction unlocked.
    _lowerPanelSequence.Complete();
    _returningStickerSequence.Complete();
    _progressbarTween.Kill();
    // The member is emptied before the process is stopped, so nothing set off by the stop finds a
    // claim still stored.
    if (const auto process = std::exchange(_claimProcess, nullptr)) process->KillIfIncomplete();
    Destroy(_page);
    TimedWindow::ClearOnDestroy(restart);
}

SceneObject* StickerAlbumWindow::FirstStickerToClaim() const {
    const StickerLibItem* first = Album().FirstUnclaimedSticker();
    if (!first || !_page.PageObject) return nullptr;
    // Addresses are compared, not ids, so the slot and the album have to point to the same library
    // item.
    for (const auto& slot : _page.PageObject->Slots())
        if (slot->Sticker() == first) return &slot->Owner();
    return nullptr;
}

void StickerAlbumWindow::MarkPlace() {
    const SceneObject* first = FirstStickerToClaim();
    if (!_page.PageObject) return;
    // Sets every slot of the page, so the old mark goes out when the next one lights. With nothing
    // to claim here, first is null and all marks go out.
    for (const auto& slot : _page.PageObject->Slots()) slot->SetWaiting(&slot->Owner() == first);
}

// --- Pages

/// Null when no template has so many places: then the page stays blank.
StickerPage* StickerAlbumWindow::InstantiatePage(std::size_t places) {
    std::vector<std::string> counts;
    for (const auto& page : _pageTemplates) {
        // The places are counted on the prototype, so nothing is instantiated for templates that
        // do not fit.
        const std::size_t count = page->Prototype().Get<StickerPage>().Slots().size();
        // Only an exact match will do. With templates of 4, 6 and 9 places, a page of 5 stickers
        // gets none and the log lists 4, 6, 9.
        if (count == places) return &page->Instantiate<StickerPage>(_pageParent.TryGet());
        counts.push_back(std::to_string(count));
    }
    Core::Debug::LogError(Base::Format("Событие не поддерживает страницы с {0} стикерами! ", places) +
                          "Поддерживается следующее количество стикеров: " + Base::Join(counts, ", "));
    return nullptr;
}

StickerAlbumWindow::Page StickerAlbumWindow::CreatePage(std::size_t index) {
    const StickerAlbumEventController::Page& content = Album().Pages()[index];
    Page page;
    page.PageObject = InstantiatePage(content.stickers.size());
    // A blank page gets no marks either; ShowPagePrize and the flip cope with the empty row.
    if (!page.PageObject) return page;
    page.PageObject->GetTransform().SetSiblingIndex(0); // the pages behind lie beneath
    const int progress = Album().GetPageProgress(content);
    for (std::size_t i = 0; i < content.stickers.size(); ++i) {
        // The index is valid for both lists, because InstantiatePage accepts only a template with
        // exactly as many slots as there are stickers.
        page.PageObject->Slots()[i]->Load(*StickerLibrary::Get().GetItem(content.stickers[i]), Album(), false);
        auto& mark = _progressItemTemplate->Instantiate<StickerAlbumProgressItem>(_progressItemParent.TryGet());
        // The marks count stickers and do not stand for particular ones: with a progress of 2 out
        // of 5, marks 0 and 1 are complete, whichever two places are filled.
        mark.SetComplete(static_cast<int>(i) < progress);
        page.ProgressItems.emplace_back(mark);
    }
    return page;
}

void StickerAlbumWindow::Destroy(Page& page) {
    if (page.PageObject) page.PageObject->Owner().Destroy();
    for (const auto& item : page.ProgressItems)
        if (item) item->Owner().Destroy();
    // Emptied, so that destroying the same page again does nothing.
    page = {};
}

/// Those of pages that nobody sees.
void StickerAlbumWindow::ForgetPictures() {
    // The work is done in the condition: ReleaseUnused is called until it reports false. The
    // factory may be null, and then there is nothing to do.
    while (Album().ArtFactory() && Album().ArtFactory()->ReleaseUnused()) {
    }
}

int StickerAlbumWindow::PageOf(const StickerLibItem& sticker) const {
    const auto& pages = Album().Pages();
    for (std::size_t i = 0; i < pages.size(); ++i)
        if (std::ranges::find(pages[i].stickers, sticker.id) != pages[i].stickers.end()) return static_cast<int>(i);
    // A sticker found on no page counts as being on the first one.
    return 0;
}

std::size_t StickerAlbumWindow::InitialPage() const {
    const StickerLibItem* first = Album().FirstUnclaimedSticker();
    // Opens where the next sticker belongs, or on the first page when none waits.
    return first ? static_cast<std::size_t>(PageOf(*first)) : 0;
}

void StickerAlbumWindow::ShowPagePrize() {
    // Reads the marks, not the album, so they have to be made first. For an empty row all_of is
    // true, so a blank page offers no prize.
    const bool isFull = std::ranges::all_of(_page.ProgressItems, [](const auto& item) { return item->Complete(); });
    _prizeGroup->SetActive(!isFull);
}

void StickerAlbumWindow::SwitchPage(PageSwitchType type, Done onDone) {
    // The album needs at least one page here. With three pages last is 2.
    const std::size_t last = Album().Pages().size() - 1;
    const bool isInitial = type == PageSwitchType::Initial, isForward = type == PageSwitchType::Next;
    // At either end nothing turns, but onDone is still called, or a process that waits for this
    // step would stand still.
    if ((isForward && _pageIndex >= last) || (type == PageSwitchType::Previous && _pageIndex == 0)) return onDone();
    _pageIndex = isInitial ? InitialPage() : isForward ? _pageIndex + 1 : _pageIndex - 1;
    _leftButton->Owner().SetActive(_pageIndex > 0);
    _rightButton->Owner().SetActive(_pageIndex < last);
    _pagePrizeBubble->Setup(Album().GetPageReward(Album().Pages()[_pageIndex]), {});
    // Shared, because both callbacks of the flip need the old page: the first hides its marks, the
    // second destroys it. Meanwhile _page already holds the new one.
    const auto previous = std::make_shared<Page>(std::exchange(_page, {}));
    if (isInitial) Destroy(*previous);
    _page = CreatePage(_pageIndex);
    MarkPlace();
    // The first page appears without a flip, so there is no lock and no callback to wait for.
    if (isInitial) {
        ShowPagePrize();
        ForgetPictures();
        return onDone();
    }

    LockInteraction();
    // CreatePage put the new page at the bottom, which suits turning forward, where the old one
    // lies on top. Turning back, the new page has to cover the old: with two children it moves
    // from index 0 to 1.
    if (!isForward && _page.PageObject) _page.PageObject->GetTransform().SetSiblingIndex(_pageParent->ChildCount() - 1);
    const auto showProgress = [](const Page& page, bool isShown) {
        for (const auto& item : page.ProgressItems)
            if (item) item->Owner().SetActive(isShown);
    };
    // The marks of both pages share one parent, so the new row stays hidden until the flip is
    // between the pages.
    showProgress(_page, false);
    const auto animator = [](const Page& page) { return page.PageObject ? &page.PageObject->Animator() : nullptr; };
    _pageFlipper->FlipPage(isForward,
                           Bind(this,
                                [this, previous, showProgress] {
                                    showProgress(*previous, false);
                                    showProgress(_page, true);
                                    ShowPagePrize();
                                }),
                           animator(*previous), animator(_page), Bind(this, [this, previous, onDone] {
                               Destroy(*previous);
                               ForgetPictures();
                               // Unlocked before onDone, which may start the next flip of a claim;
                               // that one takes its own lock.
                               AllowInteraction();
                               onDone();
                           }));
}

// --- What stands below

StickerAlbumWindow::LowerPanelState StickerAlbumWindow::TargetState() const {
    using enum LowerPanelState;
    // The order is the priority: a sticker already won comes before the offer of a film, and the
    // closing text shows only when neither is left.
    if (Album().FirstUnclaimedSticker()) return Sticker;
    if (Album().CanGiveSticker(StickerType::Ads)) return AdsSticker;
    return Album().ClaimedEverything() ? AllDone : Progressbar;
}

UiRect& StickerAlbumWindow::GroupOf(LowerPanelState state) const {
    switch (state) {
    case LowerPanelState::AllDone:
        return *_allDoneGroup;
    case LowerPanelState::Sticker:
    // Both sticker states share one group, so a change between them lowers and raises the same
    // panel.
    case LowerPanelState::AdsSticker:
        return *_stickerPanelGroup;
    case LowerPanelState::Progressbar:
        return *_progressbarGroup;
    }
    throw Base::Error("unknown state");
}

/// One goes down, the next one comes up. The first is there at once.
void StickerAlbumWindow::SwitchLowerPanel(std::optional<LowerPanelState> wanted, bool isJustClaimed, Done onDone) {
    constexpr Ui::DebugInfo INFO = "StickerAlbumWindow::SwitchLowerPanel";
    constexpr float TIME = 0.3f;
    // Has to come before the state is read: completing a running switch calls its OnComplete,
    // which records the state that before takes below.
    _lowerPanelSequence.Complete();
    const LowerPanelState state = wanted.value_or(TargetState());
    const std::optional<LowerPanelState> before = _lowerPanelState;
    // Nothing moves when the state stays; only the contents are loaded again, for example when one
    // waiting sticker follows another.
    if (before == state) {
        PrepareState(state, isJustClaimed, true);
        return onDone();
    }
    // No dragging while the panel moves; OnComplete turns it on again only for the Sticker state.
    _stickerDragAndDrop->SetEnabled(false);
    _lowerPanelSequence = Sequence::Create();
    float time = 0;
    if (before) {
        UiRect& old = GroupOf(*before);
        // The old group sinks by its own height: one 200 high goes to -200 in 0.3 seconds, and the
        // next starts to rise at 0.3.
        _lowerPanelSequence.Insert(0, Ui::DOAnchorPosYDbg(old, INFO, -old.Size().y, TIME));
        time = TIME;
    } else {
        for (const auto& group : {_allDoneGroup, _progressbarGroup, _stickerPanelGroup})
            group->Owner().SetActive(false);
    }
    UiRect& next = GroupOf(state);
    _lowerPanelSequence.InsertCallback(time, Bind(this, [this, state, before, isJustClaimed, &next] {
                                           // Hidden before the next is shown. Sticker and
                                           // AdsSticker have the same group, and the other order
                                           // would hide what has just been shown.
                                           if (before) GroupOf(*before).Owner().SetActive(false);
                                           PrepareState(state, isJustClaimed, false);
                                           next.Owner().SetActive(true);
                                           // Starts just below its place, from where the tween
                                           // brings it up to 0.
                                           next.SetAnchoredPosition({next.AnchoredPosition().x, -next.Size().y});
                                       }));
    _lowerPanelSequence.Insert(time, Ui::DOAnchorPosYDbg(next, INFO, 0, TIME));
    _lowerPanelSequence.OnComplete(Bind(this, [this, state, onDone] {
        // Recorded only at the end, so until then _lowerPanelState still names the former state.
        _lowerPanelState = state;
        _stickerDragAndDrop->SetEnabled(state == LowerPanelState::Sticker);
        onDone();
    }));
    if (!before) _lowerPanelSequence.Complete();
}

void StickerAlbumWindow::PrepareState(LowerPanelState state, bool isJustClaimed, bool isReloaded) {
    const bool isAd = state == LowerPanelState::AdsSticker;
    MarkPlace();
    // The album already counts the sticker just claimed. With 12 claimed the bar is set to 11, so
    // that AnimateProgress has a step from 11 to 12 to show.
    if (state == LowerPanelState::Progressbar)
        SetProgress(static_cast<float>(Album().ClaimedCount() - (isJustClaimed ? 1 : 0)));
    if (state != LowerPanelState::Sticker && !isAd) return;
    for (const auto& background : _stickerPanelBackgrounds) background->SetColor(isAd ? _adsColor : _regularColor);
    _clapperBoard->SetActive(isAd);
    _stickerPanelTopText->SetText(Locale(isAd ? "stickerAlbum.getNewSticker" : "stickerAlbum.newSticker"));
    _stickerPanelBottomText->SetText(isAd ? std::string() : Locale("stickerAlbum.dragToStick")); // the button tells
    // For a film this is the sticker the player would get, not one that is already won.
    const StickerLibItem* sticker =
        isAd ? Album().GetNextStickerToCollect(StickerType::Ads) : Album().FirstUnclaimedSticker();
    // Also brings back the slot that OnDrop has hidden.
    _stickerSlot->Owner().SetActive(sticker != nullptr);
    if (sticker) _stickerSlot->Load(*sticker, Album(), true);
    if (sticker && isReloaded) _stickerSlot->ShowNew();
    _newStickerEffect->SetActive(false);
    _stickerDragAndDrop->Load(Bind(this, &StickerAlbumWindow::OnDrop), Bind(this, [this] { OnDrag.Raise(); }));
    isAd ? _stickerAdButton->Unlock() : _stickerAdButton->Lock();
}

void StickerAlbumWindow::SetProgress(float value) {
    // The exact value is kept for the tween, while the label rounds it: 11.4 of 30 reads 11/30.
    _progress = value;
    _progressbar->UpdateValue(value);
    _progressbarLabel->SetText(Base::Format("{0}/{1}", std::lrint(value), Album().StickersCount()));
}

void StickerAlbumWindow::AnimateProgress() {
    constexpr float TIME = 0.5f;
    _progressbarTween.Kill();
    // Runs from the value now shown to the claimed count through SetProgress, so bar and label
    // move together.
    _progressbarTween = Tweens::Property<&StickerAlbumWindow::Progress, &StickerAlbumWindow::SetProgress>(
        *this, static_cast<float>(Album().ClaimedCount()), TIME);
    _progressbarTween.SetEase(EEase::Linear);
    if (Album().ClaimedEverything())
        Ui::DOPunchScaleDbg(_albumPrizeButton->GetTransform(), "StickerAlbumWindow::AnimateProgress", {0.5f, 0.5f, 0},
                            TIME, 1);
}

// --- A film for a sticker

void StickerAlbumWindow::OnAdClick(Ui::BaseButton&) {
    if (_lowerPanelState != LowerPanelState::AdsSticker || !CanWatchAd(EAdsPlace::StickerAlbumWindow)) return;
    LockInteraction();
    // Set before ShowAd, so that a result that comes during the call is accepted too.
    _isWatching = true;
    Player::Get().Ads->ShowAd(EAdsPlace::StickerAlbumWindow, std::nullopt, Bind(this, &StickerAlbumWindow::OnAdDone));
}

/// Whatever became of the film, the album can be used again.
void StickerAlbumWindow::OnAdDone(const ShowAdResult& result) {
    // Started is not the end of the film and leaves the flag set. The first other result clears
    // it, so a second one can neither give a sticker nor unlock again.
    if (result.Status == EAdStatus::Started || !std::exchange(_isWatching, false)) return;
    if (result.Status == EAdStatus::Watched) Album().TryGiveSticker(StickerType::Ads, nullptr, true);
    AllowInteraction();
    // A sticker that was given now waits to be claimed, so the panel changes to Sticker; otherwise
    // the state is worked out anew.
    SwitchLowerPanel();
}

// --- A sticker finds its place

void StickerAlbumWindow::OnDrop(Vec2 start, Ui::ISlot* place) {
    auto* slot = dynamic_cast<Game::StickerSlot*>(place);
    // The loose slot is ruled out by itself, since it holds the very sticker that is compared and
    // would match.
    if (!slot || slot == _stickerSlot || slot->Sticker() != _stickerSlot->Sticker()) return FlyHome(start);
    // Read before the slot is moved back, for the flight begins where the sticker was dropped.
    const Vec3 from = _stickerSlot->GetTransform().Position();
    // Raised while the album still counts the sticker as unclaimed; Claim changes that.
    OnClaim.Raise();
    _stickerSlot->Owner().GetRect().SetAnchoredPosition(start);
    _stickerSlot->Owner().SetActive(false);
    Claim(*slot, from);
}

/// The player has what he gets for it before anything moves.
void StickerAlbumWindow::Claim(Game::StickerSlot& place, Vec3 from) {
    LockInteraction();
    const auto process = std::make_shared<Core::SerialProcess>();
    const auto together = std::make_shared<Core::ParallelProcess>();
    // Added while still empty; its actions follow below, before Execute starts anything.
    process->AddItem(together);
    // Claims the sticker in the album at once. It has to stay above the call of
    // FirstUnclaimedSticker, which would otherwise return the sticker just placed.
    AddRewards(*process);
    // Unlocks before the page turns added below, as each of them locks for itself.
    process->AddSyncAction(Bind(this, [this] { AllowInteraction(); }));

    together->AddAsyncAction(Bind(&place, [&place, from](Done done) { place.ClaimSticker(from, std::move(done)); }));
    // The marks still show the count before the claim, so the first incomplete one is the one to
    // fill: with 2 of 5 done, the one at index 2.
    const auto mark = std::ranges::find_if(_page.ProgressItems, [](const auto& item) { return !item->Complete(); });
    if (mark != _page.ProgressItems.end())
        together->AddAsyncAction(
            Bind(mark->TryGet(), [item = *mark](Done done) { item->AnimateCompletion(std::move(done)); }));
    const StickerLibItem* next = Album().FirstUnclaimedSticker();
    if (next) {
        together->AddAsyncAction(Bind(this, [this](Done done) {
            SwitchLowerPanel({}, false, std::move(done));
            // After the switch, because PrepareState turns the effect off; off and on again starts
            // it anew.
            _newStickerEffect->SetActive(false);
            _newStickerEffect->SetActive(true);
        }));
        // From page 0 to page 2 this is 2 and gives two turns forward; -1 gives one back, and 0
        // none.
        const int way = PageOf(*next) - static_cast<int>(_pageIndex);
        for (int i = 0; i < std::abs(way); ++i)
            process->AddAsyncAction(Bind(this, [this, way](Done done) {
                SwitchPage(way > 0 ? PageSwitchType::Next : PageSwitchType::Previous, std::move(done));
            }));
    } else {
        together->AddAsyncAction(Bind(this, [this](const Done& done) {
            // The progress is shown even if a film or the closing text is due, so that the player
            // sees it grow. The end of the process then switches to the state that is due.
            SwitchLowerPanel(LowerPanelState::Progressbar, true, Bind(this, [this, done] {
                                 AnimateProgress();
                                 _progressbarTween.OnComplete(done);
                             }));
        }));
    }
    // Stored before Execute, whose end clears it; otherwise a process that ended at once would
    // remain here.
    _claimProcess = process;
    process->Execute(Bind(this, [this, hasNext = next != nullptr] {
        _claimProcess = nullptr;
        if (!hasNext) SwitchLowerPanel();
    }));
}

void StickerAlbumWindow::AddRewards(Core::SerialProcess& process) {
    constexpr float PAUSE = 0.2f;
    const std::vector<Drops> rewards = Album().ClaimFirstUnclaimed();
    if (!rewards.empty()) _prizeGroup->SetActive(false);
    for (const Drops& drops : rewards) {
        // Given now, while the action below only shows it, with Fake so that it is not given
        // twice. Two rewards are shown one after the other, each after its own pause.
        drops.ApplyRealDrops(true);
        process.AddAsyncAction(Bind(this, [this, drops](const Done& done) {
            Tweens::Delay(PAUSE, Bind(this, [drops, done] {
                              GameUIController::Get().ShowReward(
                                  {.drops = drops, .onDone = done, .dropManagement = Reward::DropManagement::Fake});
                          }));
        }));
    }
}

/// It shakes its head and flies back.
void StickerAlbumWindow::FlyHome(Vec2 start) {
    constexpr Ui::DebugInfo INFO = "StickerAlbumWindow::FlyHome";
    constexpr float TURN = 7, TURN_TIME = 0.1f, FLY_TIME = 0.5f;
    // Ends an earlier flight first, which also gives back its lock before a new one is taken.
    _returningStickerSequence.Complete();
    LockInteraction();
    UiRect& sticker = _stickerSlot->Owner().GetRect();
    const Vec3 from = sticker.Position();
    const Vec2 dropped = sticker.AnchoredPosition();
    // Moved to the start only to read its world position, then put back where it was dropped.
    sticker.SetAnchoredPosition(start);
    const Vec3 home = sticker.Position();
    sticker.SetAnchoredPosition(dropped);
    _returningStickerSequence = Sequence::Create();
    float time = 0;
    // Turns to 7 degrees, to -7 and back to 0, each in 0.1 seconds. The flight starts with the
    // second turn and ends at 0.6.
    for (const float turn : {TURN, -TURN, 0.0f}) {
        _returningStickerSequence.Insert(time, Ui::DOLocalRotateDbg(sticker, INFO, {0, 0, turn}, TURN_TIME));
        time += TURN_TIME;
    }
    const auto path = GetFlyPath(from, home, false);
    _returningStickerSequence.Insert(TURN_TIME,
                                     Ui::DOPathDbg(sticker, INFO, path, FLY_TIME, {.kind = EPathKind::CatmullRom}));
    _returningStickerSequence.OnComplete(Bind(this, [this, start] {
        // The path is flown in world positions; this sets the exact anchored start for the next
        // drag.
        _stickerSlot->Owner().GetRect().SetAnchoredPosition(start);
        AllowInteraction();
    }));
}

} // namespace Quillmont::Game
