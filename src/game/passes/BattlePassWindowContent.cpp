/*
 * Fills, scrolls and animates the track of a pass for both kinds of window. `Load()` puts
 * everything in its resting state while the window is unseen; `OnCompleteShowing()` then either
 * plays the opening of new stages or scrolls to where the player should look. The opening is a
 * chain of callbacks: scroll, progress bar, border, stages, and at its end the window is unlocked.
 * `_owner`, `_sequence` and `_isFinished` are shared by nearly all of this: a null owner marks
 * motion that must end silently, a running sequence holds back state updates, and a finished pass
 * stays locked until the next `Load()`. The two classes at the end differ in their border.
 */
#include "game/passes/BattlePassWindowContent.h"
#include "game/shell/windows/WindowText.h"
#include "game/ui/PassArt.h"
#include "game/ui/ScrollTrack.h"
#include "game/ui/TimeText.h"
#include "platform/device/Screen.h"
#include "platform/draw/Sprite.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

namespace {

// Puts the common prefix before the key, so `Text("freeTabLabel")` looks up
// `battlepass.freeTabLabel`.
std::string Text(const char* place) { return WindowText(std::string("battlepass.") + place); }
void SetOpen(BaseButton& button, bool isOpen) { isOpen ? button.Unlock() : button.Lock(); }

} // namespace

DECLARE_COMPONENT(BaseBattlePassWindowContent, Component) {
    using C = BaseBattlePassWindowContent;
    // The strings are the keys by which references are bound, so a member can be renamed freely
    // but its string cannot. References that may be absent are tested for null where they are
    // used, such as the tab labels, the films and the line descriptions.
    type.Field("groupTemplate", &C::_groupTemplate)
        .Field("scrollRect", &C::_scrollRect)
        .Field("itemsClickRect", &C::_itemsClickRect)
        .Field("completedPlace", &C::_completedPlace)
        .Field("futurePlace", &C::_futurePlace)
        .Field("bigPrizeItem", &C::_bigPrizeItem)
        .Field("progressBar", &C::_progressBar)
        .Field("helpPanel", &C::_helpPanel)
        .Field("purse", &C::_purse);
    type.Field("title", &C::_title)
        .Field("headerPlace", &C::_headerPlace)
        .Field("generalTimer", &C::_generalTimer)
        .Field("generalTimerLabel", &C::_generalTimerLabel)
        .Field("withoutBtnsLabel", &C::_withoutBtnsLabel)
        .Field("freeTabLabel", &C::_freeTabLabel)
        .Field("goldTabLabel", &C::_goldTabLabel)
        .Field("decorsPreview", &C::_decorsPreview)
        .Field("decorsPreviewLabel", &C::_decorsPreviewLabel)
        .Field("decorsImage", &C::_decorsImage)
        .Field("fullBg", &C::_fullBg)
        .Field("fullBgShape", &C::_fullBgShape)
        .Field("ticketImage", &C::_ticketImage)
        .Field("decor", &C::_decor)
        .Field("ribbons", &C::_ribbons)
        .Field("ribbonTails", &C::_ribbonTails)
        .Field("firstColor", &C::_firstColor)
        .Field("secondColor", &C::_secondColor)
        .Field("thirdColor", &C::_thirdColor);
    type.Field("activateBPContent", &C::_activateBPContent)
        .Field("activateLabel", &C::_activateLabel)
        .Field("activateDescription", &C::_activateDescription)
        .Field("takeBigPrizeContent", &C::_takeBigPrizeContent)
        .Field("takeBigPrizeLabel", &C::_takeBigPrizeLabel)
        .Field("takeBigPrizeDescription", &C::_takeBigPrizeDescription)
        .Field("freeFilms", &C::_freeFilms)
        .Field("goldFilms", &C::_goldFilms)
        .Field("freeLineDescription", &C::_freeLineDescription)
        .Field("goldLineDescription", &C::_goldLineDescription);
    type.Field("closeButton", &C::_closeButton)
        .Field("infoButton", &C::_infoButton)
        .Field("progressBarButton", &C::_progressBarButton)
        .Field("decorsBtn", &C::_decorsBtn)
        .Field("characterPreviewBtn", &C::_characterPreviewBtn)
        .Field("activationBpButton", &C::_activationBpButton)
        .Field("takeBigPrizeButton", &C::_takeBigPrizeButton)
        .Field("goToBigPrizeBtn", &C::_goToBigPrizeBtn)
        .Field("goldLineMask", &C::_goldLineMask)
        .Field("activateBPButtonMask", &C::_activateBPButtonMask);
}

// --- Before it is seen

void BaseBattlePassWindowContent::Load(const BattlePass::PassRef& pass, BattlePassDropItem::IOwner& owner) {
    // Has to come before `_owner` is set: it clears the old owner, so a sequence cut short here
    // does not place groups or unlock the window on behalf of the last pass.
    StopMotion();
    _pass = pass;
    _owner = &owner;
    // Must be reset before `SetLocked(false)` below, which would otherwise keep everything locked.
    _isFinished = false;
    // No running pass has -1 seconds left, so the first `UpdateTimer()` writes the label. For the
    // scroll position a negative value means that none was remembered.
    _lastShownTime = -1;
    _scrollLastPos = pass->BeforePreviewScrollPosition();
    BuildGroups(owner);
    // With a new level the track is first laid out as the player last saw it, so that
    // `ShowNewStages()` has something left to open.
    PlaceGroups(pass->HasNewLevel() ? pass->PreviousStage() : pass->CurrentStage());
    SetTexts();
    SetArt();
    SetHeader();
    SetSkins();
    SetLocked(false);
    _scrollRect->SetEnabled(true); // it may have closed while it was locked
    Refresh();
    _progressBar->SetStartValues(*pass);
    _generalTimer->SetActive(true);
    // Comes after the unlocking, since a pass with less than one second left is finished and
    // locked right here.
    UpdateTimer(pass->TimeLeft());
    HideHelp();
    // Last, because it scrolls to a stage and needs the groups built and placed.
    Turn();
}

/// The window is used again by the next pass of its kind, whose stages are others.
void BaseBattlePassWindowContent::BuildGroups(BattlePassDropItem::IOwner& owner) {
    const std::size_t count = _pass->RewardsByStep().size();
    _futurePlace->Owner().SetActive(true); // where new ones wake up
    // Groups are reused and only the difference is made or destroyed: going from 30 stages to 25
    // drops the last five. All that remain are loaded anew below, which keeps the index in
    // `_groups` equal to the stage.
    while (_groups.size() > count) {
        _groups.back()->Owner().Destroy();
        _groups.pop_back();
    }
    while (_groups.size() < count)
        _groups.emplace_back(_groupTemplate->Instantiate<BattlePassDropItemsGroupBase>(_futurePlace.TryGet()));
    for (std::size_t stage = 0; stage < count; ++stage) _groups[stage]->Load(_pass, static_cast<int>(stage), owner);
}

// `reached` is the last stage before the border. With stages 0 to 9 and `reached` 3, stages 0 to 3
// go to the completed place and 4 to 9 to the future one; with 9 the future place and the border
// are hidden.
void BaseBattlePassWindowContent::PlaceGroups(int reached) {
    for (std::size_t stage = 0; stage < _groups.size(); ++stage) {
        const bool isReached = static_cast<int>(stage) <= reached;
        _groups[stage]->SetParent(isReached ? *_completedPlace : *_futurePlace, isReached);
        // Done in ascending order, so that siblings end up sorted by stage whatever parent they
        // had before.
        _groups[stage]->GetTransform().SetAsLast();
    }
    _futurePlace->Owner().SetActive(reached < _pass->LastStage());
    PlaceBorder(reached < _pass->LastStage());
}

void BaseBattlePassWindowContent::UpdateStates() {
    for (const auto& group : _groups) group->UpdateStates();
}

void BaseBattlePassWindowContent::SetTexts() {
    _title->SetText(_pass->LibItemTitle());
    _activateLabel->SetText(Text("activationButton"));
    _activateDescription->SetText(Text("activationButtonDescription"));
    _takeBigPrizeLabel->SetText(Text("takeBigPrizeBtn"));
    _takeBigPrizeDescription->SetText(Text("takeBigPrizeBtnDescription"));
    if (_decorsPreviewLabel) _decorsPreviewLabel->SetText(Text("allDecorsPreview"));
    if (_freeTabLabel) _freeTabLabel->SetText(Text("freeTabLabel"));
    if (_goldTabLabel) _goldTabLabel->SetText(Text("goldTabLabel"));
    const bool hasFilms = _pass->IsAllAdvType();
    if (_freeFilms) _freeFilms->SetActive(hasFilms);
    if (_goldFilms) _goldFilms->SetActive(hasFilms);
    if (_freeLineDescription) _freeLineDescription->SetText(Text("freeLineAdvDescription"));
    // The text is a pattern that takes the number of ads for a gold item.
    if (_goldLineDescription)
        _goldLineDescription->SetText(Base::Format(Text("goldLineAdvDescription"), _pass->CountAdsForGoldItem()));
}

void BaseBattlePassWindowContent::SetArt() {
    const auto show = [this](Image* image, std::string_view name) {
        PassArt::Show(image, PassArt::Find(*_pass, name));
    };
    show(_decor.TryGet(), PassArt::SIGNS);
    show(_decorsImage.TryGet(), PassArt::DECORS);
    for (const auto& image : _ribbons) show(image.TryGet(), PassArt::RIBBON);
    for (const auto& image : _ribbonTails) show(image.TryGet(), PassArt::RIBBON_TAIL);
    PassArt::Show(_ticketImage.TryGet(), PassArt::Ticket(*_pass));
    const auto tint = [](const auto& images, Color color) {
        // Only the hue comes from the pass. Each image keeps its own alpha, so a half transparent
        // one stays half transparent.
        for (const auto& image : images) image->SetColor(color.WithAlpha(image->GetColor().a));
    };
    tint(_firstColor, ParseHtmlColor(_pass->LibItem().firstColor));
    tint(_secondColor, ParseHtmlColor(_pass->LibItem().secondColor));
    tint(_thirdColor, ParseHtmlColor(_pass->LibItem().thirdColor));
}

void BaseBattlePassWindowContent::SetHeader() {
    // The window may have shown another pass, whose header must go even if this one has none.
    // Without a text or a template the place stays empty.
    if (_header) _header->Destroy();
    const std::string& text = _pass->LibItem().headerText;
    const auto header = text.empty() ? nullptr : PassArt::FindOwnTemplate(*_pass, PassArt::HEADER);
    if (!header) return;
    _header = header->Instantiate(_headerPlace.TryGet());
    if (auto* words = _header->FindInChildren<Label>()) words->SetText(text);
}

void BaseBattlePassWindowContent::SetSkins() {
    _decorSkins.clear();
    // Gathers skins stage by stage, the free line before the gold one. Ids the library does not
    // know are skipped, and with nothing found the preview is hidden.
    for (int stage = 0; stage <= _pass->LastStage(); ++stage)
        for (const bool isFree : {true, false})
            for (const DropItem& skin : _pass->GetDrop(stage, isFree).decorSkins)
                if (const auto* item = DecorSkinLibrary::Get().GetItem(skin.id)) _decorSkins.push_back(item);
    _decorsPreview->SetActive(!_decorSkins.empty());
}

void BaseBattlePassWindowContent::Refresh() {
    // While stages are opening, the states are left to the sequence, whose `OnKill` handler
    // updates them at the end.
    if (!_sequence.IsActive()) UpdateStates();
    SetBottomButton();
    _bigPrizeItem->Enable(*_pass);
}

void BaseBattlePassWindowContent::SetBottomButton() {
    const bool hasPrize = _pass->HasBigPrize(), isOpen = !_isFinished && !_pass->IsAllAdvType();
    // The prize can be taken here only in a bought pass that still runs and does not work by ads.
    // In a finished pass or one for ads both buttons are hidden and the label takes their place.
    const bool canTake = isOpen && hasPrize && _pass->IsPurchased() && _pass->CanTakeBigPrize();
    const bool canBuy = isOpen && _pass->IsForSale();
    _takeBigPrizeContent->SetActive(canTake);
    _activateBPContent->SetActive(canBuy);
    _withoutBtnsLabel->Owner().SetActive(!canTake && !canBuy);
    // The first match wins: a finished pass says so even if levels are left, and the prize is
    // mentioned only while there are levels ahead.
    _withoutBtnsLabel->SetText(Text(_isFinished                ? "eventFinishedButtonText"
                                    : !_pass->HasLevelsAhead() ? "noLevelsAhead"
                                    : hasPrize                 ? "keepPlayingForBigPrize"
                                                               : "moreRewards"));
    _goToBigPrizeBtn->Owner().SetActive(hasPrize && !canTake);
}

void BaseBattlePassWindowContent::SetLocked(bool isLocked) {
    // Once the time is up, a later `Unlock()` changes nothing. The close button and the one that
    // scrolls to the big prize are not in the list and keep their state.
    isLocked |= _isFinished;
    for (BaseButton* button : {_activationBpButton.TryGet(), _takeBigPrizeButton.TryGet(), _infoButton.TryGet(),
                               _progressBarButton.TryGet(), _decorsBtn.TryGet(), _characterPreviewBtn.TryGet()})
        if (button) SetOpen(*button, !isLocked);
    for (const auto& group : _groups) group->SetLocked(isLocked);
}

// --- The shape of the screen

void BaseBattlePassWindowContent::Turn() {
    const bool isVertical = Screen::IsPortrait();
    // The direction is set first, since the target computed at the end depends on whether the
    // track is vertical.
    ScrollTrack::Turn(*_scrollRect, *_scrollRect->Content(), isVertical);
    HideHelp();
    const auto art = PassArt::Find(*_pass, isVertical ? PassArt::FULL_BG : PassArt::FULL_BG_WIDE);
    PassArt::Show(_fullBg.TryGet(), art);
    // Width by height: art of 1080 by 1920 gives 0.5625.
    if (art) _fullBgShape->SetAspect(art->Size().x / art->Size().y);
    if (!_sequence.IsActive()) UpdateStates();
    ScrollTrack::SetPosition(*_scrollRect, TargetOf(GetFirstUnTakenItemsGroupIndex()));
}

void BaseBattlePassWindowContent::OnLateFrame() {
    // Checked every late frame, so it holds however the track was moved: by the player, by a tween
    // or by a turn.
    for (const auto& group : _groups) group->SetSeen(ScrollTrack::Overlap(group->Owner().GetRect(), *_itemsClickRect));
}

// --- Where the track stands

float BaseBattlePassWindowContent::TargetOf(int stage) const {
    constexpr float FREE_ABOVE = 88, FREE_BESIDE = 68;
    // Groups may just have changed parent or size; without a layout pass their rectangles would
    // still be the old ones. The stage must be a valid index into `_groups`.
    Loop::RunLayout();
    return ScrollTrack::TargetFor(*_scrollRect, _groups[static_cast<std::size_t>(stage)]->Owner().GetRect(),
                                  _scrollRect->IsVertical() ? FREE_ABOVE : FREE_BESIDE);
}

int BaseBattlePassWindowContent::GetFirstUnTakenItemsGroupIndex() const {
    // Gold rewards count only if the player can get them. With free rewards 0 to 2 taken and gold
    // 1 left, a bought pass gives 1, one neither bought nor for ads gives 3. Whether the stage is
    // reached is not asked. When everything is taken the result is 0, the start of the track.
    const bool hasGold = _pass->IsPurchased() || _pass->IsAllAdvType();
    for (int stage = 0; stage <= _pass->LastStage(); ++stage)
        if (!_pass->CheckItemIsTaken(stage, true) || (hasGold && !_pass->CheckItemIsTaken(stage, false))) return stage;
    return 0;
}

float BaseBattlePassWindowContent::GetCurrentScrollPos() const { return ScrollTrack::Position(*_scrollRect); }

void BaseBattlePassWindowContent::ScrollToBigPrize() {
    // All scrolling shares this one handle. The old tween is stopped first, or two would pull at
    // the same position.
    _scrolling.Kill();
    _scrolling =
        ScrollTrack::ScrollTo(*_scrollRect, "BattlePassWindow:OnGoToBigPrizeBtnClick", ScrollTrack::End(*_scrollRect));
}

UiRect& BaseBattlePassWindowContent::BigPrizePlace() const {
    UiRect& chest = _bigPrizeItem->Chest();
    return ScrollTrack::Overlap(chest, *_itemsClickRect) ? chest : _takeBigPrizeButton->Owner().GetRect();
}

// --- When it stands

void BaseBattlePassWindowContent::OnCompleteShowing() {
    constexpr DebugInfo INFO = "BattlePassWindow:MoveToFirstUnTakenItem";
    if (_pass->HasNewLevel() && !_isFinished) return ShowNewStages();
    _progressBar->UpdateValue(*_pass, nullptr);
    // A remembered position wins, and 0 is a valid one; only a negative value leads to the first
    // reward not taken.
    const float target = _scrollLastPos >= 0 ? _scrollLastPos : TargetOf(GetFirstUnTakenItemsGroupIndex());
    _scrolling.Kill();
    _scrolling = ScrollTrack::ScrollTo(*_scrollRect, INFO, target);
}

/// First to where the player was, then on with the tickets, and the stages open one after another.
void BaseBattlePassWindowContent::ShowNewStages() {
    constexpr DebugInfo INFO = "BattlePassWindow:MoveToFirstUnTakenItem";
    const int before = _pass->PreviousStage();
    // The lock lasts through the whole chain of callbacks and is released in the `OnKill` handler
    // of `OpenMovedGroups()`.
    _owner->LockWin();
    _scrolling.Kill();
    _scrolling = ScrollTrack::ScrollTo(*_scrollRect, INFO, TargetOf(before));
    _scrolling.OnComplete(Bind(this, [this, before] {
        _progressBar->UpdateValue(*_pass, Bind(this, [this, before] { OpenGroups(before); }));
    }));
}

void BaseBattlePassWindowContent::OpenGroups(int before) {
    _sequence.Kill();
    _sequence = Sequence::Create();
    OpenBorder(_sequence);
    // The stages move only when the border is open. On a path the border adds just a short pause,
    // so the same chain serves both kinds.
    _sequence.OnComplete(Bind(this, [this, before] { OpenMovedGroups(before); }));
}

void BaseBattlePassWindowContent::OpenMovedGroups(int before) {
    constexpr DebugInfo INFO = "BattlePassWindow:MoveToFirstUnTakenItem";
    const int now = _pass->CurrentStage();
    const bool isLastState = now == _pass->LastStage();
    const auto group = [this](int stage) -> BattlePassDropItemsGroupBase& {
        return *_groups[static_cast<std::size_t>(stage)];
    };
    // Takes the new stages across the border: with `before` 3 and `now` 5, stages 4 and 5 move, in
    // this order, to the end of the completed place.
    for (int stage = before + 1; stage <= now; ++stage) {
        group(stage).GetTransform().SetParent(_completedPlace.TryGet(), false);
        group(stage).GetTransform().SetAsLast();
    }
    _futurePlace->Owner().SetActive(!isLastState);
    _sequence = Sequence::Create();
    float delay = 0;
    // A path starts one stage earlier, because the way leading on from the last stop is animated
    // too. Each group returns the delay at which the next one begins.
    for (int stage = IsPath() ? before : before + 1; stage <= now; ++stage)
        delay = group(stage).SetOpenAnim(_sequence, delay, isLastState);
    if (!isLastState) CloseBorder(_sequence);
    // On a path one stage follows the other, and the player looks on.
    constexpr float SCROLL_TIME = 0.4f, PATH_SCROLL_TIME = 0.6f;
    const float scrollTime = IsPath() ? PATH_SCROLL_TIME : SCROLL_TIME;
    // On a path the scroll waits for the delay left by the last group; otherwise it runs from the
    // start beside the opening. The target is computed now, after the groups have moved.
    _sequence.Insert(IsPath() ? delay : 0, ScrollTrack::ScrollTo(*_scrollRect, INFO, TargetOf(now), scrollTime));
    // However it ends: a window that stays locked could not be left.
    _sequence.OnKill(Bind(this, [this, now] {
        // The owner is gone when `StopMotion()` killed the sequence, that is on closing, loading
        // or destruction, and then nothing may be touched. Otherwise the groups and border are put
        // in their final places, even if the animation was cut short.
        if (!_owner) return;
        PlaceGroups(now);
        UpdateStates();
        _owner->UnlockWin();
    }));
}

void BaseBattlePassWindowContent::StopMotion() {
    // Cleared before the kills, since killing the sequence runs its `OnKill` handler, which looks
    // at the owner.
    _owner = nullptr;
    _scrolling.Kill();
    _sequence.Kill();
}

void BaseBattlePassWindowContent::OnClose() {
    StopMotion();
    _progressBar->Stop();
    _purse->Close();
    HideHelp();
    // The groups themselves stay for the next `Load()`; only their items are cleared.
    for (const auto& group : _groups) group->ClearItems();
}

// --- Time

void BaseBattlePassWindowContent::UpdateTimer(int secondsLeft) {
    // The flag lets the end of the pass be handled once, however often the timer ticks on. It is
    // set first because `SetLocked()` and `SetBottomButton()` read it.
    if (secondsLeft < 1 && !_isFinished) {
        _isFinished = true;
        SetLocked(true);
        for (const auto& group : _groups) group->SetDisabledIfTimeEnd();
        SetBottomButton();
    }
    // Stores the new value and compares the old one, so the label is rebuilt only when the second
    // changes. Below zero it shows zero.
    if (std::exchange(_lastShownTime, secondsLeft) == secondsLeft) return;
    _generalTimerLabel->SetText(SecondsToTimeString(std::max(secondsLeft, 0)));
}

// --- Help

void BaseBattlePassWindowContent::ShowTextBubble(const BattlePassDropItem& item) {
    // Only a gold item in a pass that is not bought, and that is not had by ads, gets the text
    // about buying. The others are merely locked.
    const bool isPaidFor = !item.IsGoldItem() || _pass->IsPurchased() || item.IsAllAds();
    _helpPanel->ShowText(item, Text(isPaidFor ? "lockItemHelpLabel" : "lockAndNotBuyedItemHelpLabel"));
}

void BaseBattlePassWindowContent::HideHelp() { _helpPanel->Hide(); }

// --- Two lines

DECLARE_COMPONENT(BattlePassWindowContent, BaseBattlePassWindowContent) {
    type.Field("borderLine", &BattlePassWindowContent::_borderLine)
        .Field("borderLeftLine", &BattlePassWindowContent::_borderLeftLine)
        .Field("borderRightLine", &BattlePassWindowContent::_borderRightLine)
        .Field("borderLineIcoAnim", &BattlePassWindowContent::_borderLineIcoAnim);
}

void BattlePassWindowContent::PlaceBorder(bool isSeen) {
    _borderLine->Owner().SetActive(isSeen);
    // Sets the share at once, without a tween, so a border left half open by a stopped animation
    // is whole or gone again.
    SetBorderShare(isSeen ? 1 : 0);
    if (isSeen) _borderLineIcoAnim->Play("idle");
}

/// Its halves draw back, the padlock springs open, and the stages close up.
void BattlePassWindowContent::MoveBorder(Sequence& sequence, float delay, float share) {
    constexpr float TIME = 0.4f;
    // The tween starts from the current share, whatever it is, and takes 0.4 seconds to the
    // target. The padlock starts at the same delay: `unlock` when the share goes to 0, `idle` when
    // it comes back.
    const auto get = [this] { return _borderShare; };
    const auto set = [this](float value) { SetBorderShare(value); };
    sequence.Insert(delay, Tweens::To(get, set, share, TIME).SetTarget(Ref<Referable>(*this)));
    sequence.InsertCallback(delay,
                            Bind(this, [this, share] { _borderLineIcoAnim->Play(share > 0 ? "idle" : "unlock"); }));
}

void BattlePassWindowContent::CloseBorder(Sequence& sequence) {
    constexpr float DELAY = 0.4f;
    // Switched on at once, though it grows only after the delay: a border just opened has share 0
    // and takes no room until then.
    _borderLine->Owner().SetActive(true);
    MoveBorder(sequence, DELAY, 1);
}

void BattlePassWindowContent::SetBorderShare(float share) {
    constexpr float ROOM = 64;
    _borderShare = share;
    const bool isVertical = Screen::IsPortrait();
    const Vec2 full = _itemsClickRect->Size(); // it goes right across
    // Share 0.5 on an upright screen makes the border 32 high at full width, with both halves
    // scaled to 0.5 across; on a wide screen the axes are swapped.
    _borderLine->SetSize(isVertical ? Vec2{full.x, ROOM * share} : Vec2{ROOM * share, full.y});
    const Vec3 scale = isVertical ? Vec3{share, 1, 1} : Vec3{1, share, 1};
    for (const auto& half : {_borderLeftLine, _borderRightLine}) half->SetLocalScale(scale);
    // The changed size has to reach the layout, or the stages on both sides would not close up as
    // the border shrinks.
    Layouts::Mark(_borderLine->Owner());
}

// Adds no fields of its own, as a path has no border to bind.
DECLARE_COMPONENT(BattlePassOneStripeWindowContent, BaseBattlePassWindowContent) {}

} // namespace Quillmont::Game
