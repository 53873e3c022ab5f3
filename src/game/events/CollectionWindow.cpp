/*
 * Lists the steps of the collection event, with the progress bar above the player's own place in
 * them kept in view. Load sets only the closing and the end time; PrepareForAnimation fills the
 * title, the bar and the list, and then Turn lays the list out and jumps to the current step.
 * AnimateShow lets the bar fly in from the panel beside the home when that is shown. Turning the
 * screen runs Turn again on the items already there.
 */
#include "game/events/CollectionWindow.h"
#include "game/events/CollectionHud.h"
#include "game/events/EventTime.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/ScrollTrack.h"
#include "platform/device/Screen.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

CollectionEventController& Event() { return Player::Get().Events->CollectionEvent(); }

} // namespace

DECLARE_COMPONENT(CollectionWindow, Ui::TimedWindow) {
    type.Field("infoButton", &CollectionWindow::_infoButton)
        .Field("progressBar", &CollectionWindow::_progressBar)
        .Field("scroll", &CollectionWindow::_scroll)
        .Field("itemsContainer", &CollectionWindow::_itemsContainer)
        .Field("item", &CollectionWindow::_item);
}

void CollectionWindow::OnAwake() {
    TimedWindow::OnAwake();
    SetFullScreen(true);
}

void CollectionWindow::Load(Base::Action<> onClose) {
    OnceClosed([onClose](BaseWindow&) { onClose(); });
    EndWith(LeftOfThisTime(Event()));
}

/// Before it is seen nothing in it has its place.
void CollectionWindow::PrepareForAnimation() {
    if (!Event().LibItem()) return;
    Dummy().title->SetText(Event().LibItem()->title);
    _progressBar->Load();
    CreateItems();
    Turn();
}

void CollectionWindow::CreateItems() {
    using enum CollectionWindowItem::State;
    // The list is emptied as the old items are destroyed, so filling it again neither doubles the
    // steps nor keeps references to destroyed items.
    for (const auto& item : std::exchange(_items, {})) item->Owner().Destroy();
    const int completed = Event().GetCompletedSteps(Event().Collected());
    int step = 0;
    for (const Drops& drops : Event().StepRewards()) {
        auto& item = _item->Instantiate<CollectionWindowItem>(_itemsContainer.TryGet());
        // With 2 steps completed, indices 0 and 1 are Completed, 2 is Current and the rest
        // NotCompleted, while the labels count from 1. When all are completed none is Current, and
        // CurrentPosition then returns nothing.
        item.Load(step < completed ? Completed : step == completed ? Current : NotCompleted, step + 1, drops);
        _items.emplace_back(item);
        ++step;
    }
}

void CollectionWindow::Turn() {
    _itemsContainer->SetAnchoredPosition({}); // it was pushed along the other axis
    _scroll->SetAxes(!Screen::IsPortrait(), Screen::IsPortrait());
    // The target is worked out from the items' rectangles, so the layout has to run after the axes
    // change and before the scrolling.
    Loop::RunLayout();
    ScrollToCurrent();
}

void CollectionWindow::ScrollToCurrent() {
    if (const auto target = CurrentPosition()) ScrollTrack::SetPosition(*_scroll, *target);
}

/// With the one before it in sight; none when all are full.
std::optional<float> CollectionWindow::CurrentPosition() const {
    constexpr float FREE = 180;
    const auto current = std::ranges::find_if(_items, [](const auto& item) { return item->IsCurrent(); });
    if (current == _items.end()) return {};
    return ScrollTrack::TargetFor(*_scroll, (*current)->Owner().GetRect(), FREE);
}

void CollectionWindow::AttachListeners() {
    TimedWindow::AttachListeners();
    ListenTo(*_infoButton, Bind(this, &CollectionWindow::OnInfoClick));
}

/// The overlay speaks of the present step: it comes into sight, and then the list is as it was.
void CollectionWindow::OnInfoClick(Ui::BaseButton&) {
    constexpr Ui::DebugInfo INFO = "CollectionWindow::OnInfoClick";
    constexpr float TIME = 0.5f;
    // Read before the list moves, since the closing callback scrolls back to it.
    const float before = ScrollTrack::Position(*_scroll);
    if (const auto target = CurrentPosition()) _scrollTween = ScrollTrack::ScrollTo(*_scroll, INFO, *target, TIME);
    GameUIController::Get().ShowOverlay<CollectionInfoOverlay>(
        Bind(this, [this, before] { _scrollTween = ScrollTrack::ScrollTo(*_scroll, INFO, before, TIME); }));
}

void CollectionWindow::AnimateShow(Base::Action<> onDone) {
    // The caller's onDone goes to the base alone, so the end of showing does not depend on the
    // bar's flight.
    FlyInBar();
    TimedWindow::AnimateShow(std::move(onDone));
}

/// From where it stands beside the home.
void CollectionWindow::FlyInBar() {
    constexpr float TIME = 0.35f;
    constexpr Ui::DebugInfo INFO = "CollectionWindow::FlyInBar";
    if (!CollectionPanel::ShownInstance) return;
    UiRect& bar = _progressBar->Owner().GetRect();
    const Vec3 place = bar.LocalPosition();
    bar.SetPosition(CollectionPanel::ShownInstance->BarPosition());
    // Dividing by the parent's scale cancels it: under a parent of 0.5 a bar of scale 1 starts at
    // 2, which comes out as 1. The place to return to was read above, before the bar was moved.
    bar.SetLocalScale(bar.LocalScale() * (1 / bar.Parent()->LocalScale().x)); // as large as that one
    _progressBarTween = Sequence::Create();
    _progressBarTween.Append(Ui::DOLocalMoveDbg(bar, INFO, place, TIME));
    _progressBarTween.Join(Ui::DOScaleDbg(bar, INFO, 1, TIME));
}

void CollectionWindow::ClearOnDestroy(bool restart) {
    // Completed rather than killed, so the bar ends at its place and full size; FlyInBar takes its
    // target from where the bar stands and would otherwise keep a place halfway.
    _progressBarTween.Complete();
    _scrollTween.Kill();
    _progressBar->Clear();
    TimedWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
