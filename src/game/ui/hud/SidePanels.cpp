/*
 * Runs the two columns of small buttons at the sides of the main screen. A column creates its
 * items once at init and asks them before a show whether they are visible; later changes reach it
 * as events, which it answers with a show or hide clip. Timed items poll their remaining time,
 * load a picture and count as visible once they have both. After a change a column hands its
 * visible items to an idle chain that both columns share, and the chain plays their idle clips one
 * after another.
 */
#include "game/ui/hud/SidePanels.h"
#include "core/logging/Debug.h"
#include "core/util/InternetChecker.h"
#include "game/shell/IWindowGame.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/ui/TimeText.h"
#include "game/ui/hud/ISideItems.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

// --- One item

DECLARE_COMPONENT(SidePanelItem, Component) {
    type.Field("animator", &SidePanelItem::_animator).Field("button", &SidePanelItem::_button);
    type.Operation("ShowAnimationFinishedSubmit", &SidePanelItem::ShowAnimationFinishedSubmit)
        .Operation("HideAnimationFinishedSubmit", &SidePanelItem::HideAnimationFinishedSubmit)
        .Operation("IdleAnimationFinishedSubmit", &SidePanelItem::IdleAnimationFinishedSubmit);
}

void SidePanelItem::OnAwake() {
    _button->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnClick(); }));
}

void SidePanelItem::SetVisibleAtPanel(bool isVisible) {
    // The new value is stored before the event goes out, so a listener that asks IsVisibleAtPanel
    // already gets it. Setting the same value again raises nothing, which lets Update call this as
    // often as it likes.
    if (std::exchange(_isVisibleAtPanel, isVisible) != isVisible) VisibilityAtPanelChangedEvent.Raise(*this);
}

void SidePanelItem::PlayShowAnimation() {
    _state = SidePanelState::Showing;
    Owner().SetActive(true);
    _animator->SetTrigger("playShow");
}

void SidePanelItem::PlayHideAnimation() {
    if (!Owner().IsActiveInHierarchy()) return HideAnimationFinishedSubmit();
    _state = SidePanelState::Hiding;
    _animator->SetTrigger("playHide");
}

void SidePanelItem::ShowAnimationFinishedSubmit() {
    // A show clip may still end after hiding has begun; the check keeps that late call from
    // turning Hiding back into Shown.
    if (_state == SidePanelState::Showing) _state = SidePanelState::Shown;
}

void SidePanelItem::HideAnimationFinishedSubmit() {
    if (_state == SidePanelState::Showing || _state == SidePanelState::Shown) return; // it has come back
    _state = SidePanelState::Hided;
    Owner().SetActive(false);
}

DECLARE_COMPONENT(WithIconSidePanelItem, SidePanelItem) {
    type.Field("icon", &WithIconSidePanelItem::_icon)
        .Field("timerText", &WithIconSidePanelItem::_timerText)
        .Field("loadingImage", &WithIconSidePanelItem::_loadingImage)
        .Field("reminder", &WithIconSidePanelItem::_reminder);
}

/// It may stand for something else than before, with another picture.
void WithIconSidePanelItem::ActivateAndUpdateVisibilityAtPanel() {
    // Forgetting the shown time makes Update see a difference, so the plate and the reminder are
    // written again even if the number of seconds is the same as before.
    _shownTime.reset();
    std::pair iconPlace(Bundle(), IconName());
    // Bundle and name together identify the picture. If either differs, both flags fall and
    // TryLoadIcon asks anew; if neither does, a picture already loaded or on its way is kept.
    if (iconPlace != _iconPlace) _isIconReady = _iconIsLoading = false;
    _iconPlace = std::move(iconPlace);
    TryLoadIcon();
    Update();
}

void WithIconSidePanelItem::LookWhileHidden() {
    const bool hasTime = LeftTime().value_or(0) > 0;
    // The full activation runs only when time appears where there was none. With 0 left the shown
    // time is reset; when 600 come up it activates and Update stores 600, so the next look at 590
    // does nothing.
    if (!hasTime) _shownTime.reset();
    else if (_shownTime.value_or(0) <= 0) ActivateAndUpdateVisibilityAtPanel();
}

void WithIconSidePanelItem::ReloadIcon() {
    _shownTime.reset();
    // The loading flag is cleared too, or a request still under way would block the new one. The
    // older answer is then dropped in OnIcon by its number.
    _isIconReady = _iconIsLoading = false;
    TryLoadIcon();
}

/// A picture that could not be had is asked for again at the next show.
void WithIconSidePanelItem::TryLoadIcon() {
    if (_isIconReady || _iconIsLoading || !LeftTime()) return;
    // Set before the call, so that an answer arriving within it can clear the flag; set
    // afterwards, it would stay true and block later requests.
    _iconIsLoading = true;
    LoadBundlePicture(Bundle(), IconName(),
                      Bind(this, [this, request = ++_iconRequest](auto icon) { OnIcon(request, std::move(icon)); }));
}

void WithIconSidePanelItem::OnIcon(int request, std::shared_ptr<const Sprite> icon) {
    // Only the latest request counts. If 4 and 5 are both under way, the answer to 4 leaves here
    // without touching the picture or the flags that belong to 5.
    if (request != _iconRequest) return;
    _iconIsLoading = false;
    if (!icon) return;
    _icon->SetSprite(std::move(icon));
    _isIconReady = true;
    Update();
}

/// Only as often as its plate can change.
void WithIconSidePanelItem::OnFrame() {
    constexpr int SOON = 7, LATER = 61;
    constexpr std::int64_t HOUR = 3600;
    // Below an hour, or without a time, it updates on each 7th frame, otherwise on each 61st.
    // Being offline also takes the short period, so the time returns soon after the connection
    // does.
    const bool isSoon = !_isOnline || _shownTime.value_or(0) < HOUR;
    if (Time::Frame() % (isSoon ? SOON : LATER) == 0) Update();
}

std::string WithIconSidePanelItem::PlateText(std::int64_t leftTime) const { return SecondsToTimeString(leftTime); }

void WithIconSidePanelItem::Update() {
    const std::optional<std::int64_t> left = LeftTime();
    _isOnline = Core::InternetChecker::IsConnectionAvailable();
    _loadingImage->SetActive(!_isOnline);
    _timerText->Owner().SetActive(_isOnline);
    // The text and the reminder are renewed only when the number of seconds has changed; several
    // updates within one second cost no new text. An empty time is stored but leaves the plate as
    // it was, since the item is about to be hidden.
    if (std::exchange(_shownTime, left) != left && left) {
        _timerText->SetText(PlateText(*left));
        _reminder->SetActive(HasNews());
    }
    SetVisibleAtPanel(_isIconReady && _shownTime.value_or(0) > 0);
}

void WithIconSidePanelItem::OnClick() {
    // Asked afresh at the click, because _isOnline may be many frames old.
    if (Core::InternetChecker::IsConnectionAvailable()) Open();
    else OpenInternetAlertWindow(nullptr, true);
}

// --- Who moves next

class SidePanelIdleChain final : public Base::Trackable {
public:
    using Items = std::vector<Ref<SidePanelItem>>;

    /// Both columns share it for as long as there is one of them.
    static std::shared_ptr<SidePanelIdleChain> Share() {
        static std::weak_ptr<SidePanelIdleChain> shared;
        std::shared_ptr<SidePanelIdleChain> chain = shared.lock();
        // The local pointer takes ownership first and the static one only watches; assigning
        // straight to the weak pointer would lose the new chain at once.
        if (!chain) shared = chain = std::make_shared<SidePanelIdleChain>();
        return chain;
    }
    ~SidePanelIdleChain() { _wait.Kill(); }

    void SetItems(bool isLeft, Items items) {
        (isLeft ? _left : _right) = std::move(items);
        // Each change of either side starts the round again from the first place, after a pause.
        _next = 0;
        GoOn();
    }

private:
    static constexpr float PAUSE = 0.5f;

    /// First left, then right; the longer side goes on alone.
    SidePanelItem* At(std::size_t place) const {
        // With A, B, C on the left and X on the right there is one pair: places 0 and 1 give A and
        // X, then 2 and 3 give left[1] and left[2], B and C. The place must be below the sum of
        // both sizes.
        const std::size_t pairs = std::min(_left.size(), _right.size());
        if (place < 2 * pairs) return (place % 2 == 0 ? _left : _right)[place / 2].TryGet();
        return (_left.size() > pairs ? _left : _right)[place - pairs].TryGet();
    }
    void GoOn() {
        _wait.Kill();
        // Dropping the subscription keeps an item whose turn is over from moving the chain on a
        // second time.
        _finished = {};
        if (_left.empty() && _right.empty()) return;
        _wait = Tweens::Delay(PAUSE, Bind(this, &SidePanelIdleChain::PlayNext));
    }
    void PlayNext() {
        // Not zero: GoOn sets the wait only when a side has items, and SetItems replaces that wait
        // whenever the lists change.
        const std::size_t count = _left.size() + _right.size();
        SidePanelItem* item = At(_next % count);
        // Moved on before anything can fail, so an item that is gone or throws is passed over and
        // not tried again at once.
        _next = (_next + 1) % count;
        if (!item || item->State() != SidePanelItem::SidePanelState::Shown) return GoOn();
        // Subscribed before the clip starts, so its end can't be missed.
        _finished = item->IdleAnimationFinishedEvent.Subscribe(Bind(this, &SidePanelIdleChain::GoOn));
        try {
            item->PlayIdleAnimation();
        } catch (const std::exception& error) { // the others move all the same
            Core::Debug::LogWarning(std::string("Failed to play next icon idle animation! msg=") + error.what());
            GoOn();
        }
    }

    Items _left, _right;
    std::size_t _next = 0;
    Sequence _wait;
    Base::Subscription _finished;
};

// --- The columns

DECLARE_COMPONENT(MainSidePanel, Ui::Panel) { type.Field("holder", &MainSidePanel::_holder); }
DECLARE_COMPONENT(MainLeftSidePanel, MainSidePanel) {}
DECLARE_COMPONENT(MainRightSidePanel, MainSidePanel) {}

void MainSidePanel::PerformInit() {
    Panel::PerformInit();
    _chain = SidePanelIdleChain::Share();
    WantFrames(true);
    IObjectFactory* factory = IWindowGame::Get().Factory(EWindowSource::MainUi, {}, nullptr);
    // Without a factory the column stays empty. The chain is already set by then, so the later
    // steps still work with an empty list.
    if (!factory) return;
    const ISideItems& list = ISideItems::Get();
    for (const ComponentType* kind : _isLeft ? list.Left() : list.Right()) {
        SceneObject* object = nullptr;
        Loop::Guard("beside the home",
                    [&] { object = factory->InstantiateObject(kind->Name(), _holder.TryGet(), false); });
        // An item that could not be made is left out and the rest of the column is still built.
        if (!object) continue;
        auto& item = object->Get<SidePanelItem>();
        item.VisibilityAtPanelChangedEvent.Add(Bind(this, &MainSidePanel::OnVisibilityChanged));
        _items.emplace_back(item);
        object->SetActive(false);
    }
}

bool MainSidePanel::ReachesDownTo(const UiRect& other) const {
    constexpr float MARGIN = 35;
    return std::ranges::any_of(_items, [&other](const auto& item) {
        if (!item || !item->Owner().IsActive()) return false;
        const UiRect& rect = item->Owner().GetRect();
        // The item's y is brought into the coordinates of the other rect. With its top at 100, an
        // item at 120 reaches it, as 120 - 35 = 85 lies below 100; one at 140 gives 105 and does
        // not.
        return other.FromOther(rect, {0, rect.LocalRect().y, 0}).y - MARGIN < other.LocalRect().YMax();
    });
}

void MainSidePanel::PerformBeforeShow() {
    for (const auto& item : _items) {
        item->ActivateAndUpdateVisibilityAtPanel();
        // Done here by the flag and not left to the event: an item that was visible at the last
        // show raises none, yet has to play its clip again.
        if (item->IsVisibleAtPanel()) item->PlayShowAnimation();
        else item->Owner().SetActive(false);
    }
    TellChain();
}

/// Those that come or go while the panel is seen do so by themselves.
void MainSidePanel::OnVisibilityChanged(SidePanelItem& item) {
    // In other states the change just stays in the item's flag, which PerformBeforeShow reads.
    if (State() != PanelState::Showing && State() != PanelState::Shown) return;
    if (item.IsVisibleAtPanel()) item.PlayShowAnimation();
    else item.PlayHideAnimation();
    TellChain();
    if (item.IsVisibleAtPanel()) OnItemAppeared.Raise(item);
}

/// Hidden items get no frames of their own.
void MainSidePanel::OnFrame() {
    constexpr int PERIOD = 11;
    if (Time::Frame() % PERIOD != 0 || State() != PanelState::Shown) return;
    for (const auto& item : _items)
        if (!item->Owner().IsActive()) item->LookWhileHidden();
}

void MainSidePanel::TellChain() {
    std::vector<Ref<SidePanelItem>> visible;
    // Chosen by the flag, so items whose show clip is still running are in the list too; the chain
    // passes them over until they are Shown.
    std::ranges::copy_if(_items, std::back_inserter(visible),
                         [](const auto& item) { return item->IsVisibleAtPanel(); });
    _chain->SetItems(_isLeft, std::move(visible));
}

void MainSidePanel::PerformBeforeHide() {
    // An empty list takes this side out of the round; the other side, if it still has items, goes
    // on alone.
    _chain->SetItems(_isLeft, {});
    Panel::PerformBeforeHide();
}

void MainSidePanel::PerformAfterHide() {
    for (const auto& item : _items) item->Deactivate();
    Panel::PerformAfterHide();
}

} // namespace Quillmont::Game
