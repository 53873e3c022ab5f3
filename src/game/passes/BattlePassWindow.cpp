/*
 * Runs the main window of a pass: it connects the buttons of its content to buying, prizes, help
 * and previews, and sees to what happens when it closes. Load stores the pass and registers the
 * closing callback, PrepareForAnimation fills the content, and OnUpdate then keeps the timer
 * current. Ways to other screens go through LeaveFor, which fetches bundles while the window is
 * locked, then closes it and moves on. OnWindowClosed takes back the ban on opening passes and
 * either calls the caller's callback or hands it to the HUD chain.
 */
#include "game/passes/BattlePassWindow.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "core/util/InternetChecker.h"
#include "game/meta/home/IShowroom.h"
#include "game/meta/home/SkinBundles.h"
#include "game/passes/BattlePassInfoOverlay.h"
#include "game/passes/PassLog.h"
#include "game/player/ILessons.h"
#include "game/shell/windows/PassWindows.h"
#include "game/ui/GameUIController.h"
#include "platform/input/Gestures.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Ui::BaseButton;

DECLARE_COMPONENT(BattlePassWindow, Ui::Window) { type.Field("content", &BattlePassWindow::_content); }

void BattlePassWindow::OnAwake() {
    Window::OnAwake();
    SetFullScreen(true);
    OnOpening.Add([](BaseWindow&) { ILessons::Get().OnMoment(TutorialTrigger::ShortBattlePassWindowOpen); });
}

/// Whoever waits for its end hears of it, whatever happens now.
void BattlePassWindow::Load(std::string placeTag, PassRef pass, Base::Action<> onClose, std::string openedFromTag) {
    // The callback keeps its own copies of the pass and onClose, because the parameter is moved
    // into _pass further down and the end must be reported for the pass given here.
    OnceClosed(Bind(this, [this, pass, onClose](BaseWindow&) { OnWindowClosed(pass, onClose); }));
    Input::AddMultiTouchLock();
    // Pairs the lock above with its release, which runs when ClearOnDestroy empties _oneFinger.
    _oneFinger = Base::Subscription([] { Input::RemoveMultiTouchLock(); });
    _pass = std::move(pass);
    _openedFromTag = std::move(openedFromTag);
    BecomeCurrent();
    PassLog::Offer(*_pass, placeTag, "bank_available");
}

/// The remembered place counts once.
void BattlePassWindow::PrepareForAnimation() {
    _content->Load(_pass, *this);
    _pass->SetBeforePreviewScrollPosition(-1);
    PassLog::Offer(*_pass, _openedFromTag, "bp_window", "first");
}

void BattlePassWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(_content->CloseButton(), Bind(this, &BattlePassWindow::OnCloseClick));
    // Wraps actions that take no arguments, so the handlers below needn't accept the button.
    const auto listen = [this](BaseButton& button, Base::Action<> action) {
        ListenTo(button, [action](BaseButton&) { action(); });
    };
    listen(_content->ActivationBpButton(), Bind(this, &BattlePassWindow::ShowGoldTicketWindow));
    listen(_content->TakeBigPrizeButton(), Bind(this, &BattlePassWindow::TakeBigPrize));
    listen(_content->GoToBigPrizeButton(), Bind(this, [this] { _content->ScrollToBigPrize(); }));
    listen(_content->InfoButton(), Bind(this, &BattlePassWindow::OpenInfo));
    listen(_content->ProgressBarButton(), Bind(this, &BattlePassWindow::OpenInfo));
    listen(_content->CharacterBtn(), Bind(this, [this] { OpenBattlePassCharacterCardWindow(_pass); }));
    listen(_content->DecorsBtn(),
           Bind(this, [this] { PreviewDecors(_content->DecorSkins(), _pass->LibItem().centralDecor); }));
    // A finger put down anywhere hides the help, not only a tap on a button.
    ListenTo(Gestures::WentDown(), Bind(this, [this](const Finger&) { _content->HideHelp(); }));
    ListenTo(_pass->OnUpdate, Bind(this, &BattlePassWindow::OnUpdate));
}

void BattlePassWindow::OnCompleteShowing() {
    _content->OnCompleteShowing();
    Window::OnCompleteShowing();
}

void BattlePassWindow::ClearOnDestroy(bool restart) {
    Window::ClearOnDestroy(restart);
    _oneFinger = {};
    _goldenTicketWindow = nullptr;
}

// --- Its end

/// While it goes, nothing opens it again by itself.
void BattlePassWindow::OnCloseTriggered() {
    // The ban set here is lifted in OnWindowClosed. The HUD may be absent, so both places ask for
    // it with TryGet.
    if (auto* hud = GameUIController::TryGet()) hud->Chain().forbidsPasses = true;
    // Tells OnWindowClosed that the player closed the window, which is needed for pending rewards
    // to be shown.
    _isLeftByPlayer = true;
    Window::OnCloseTriggered();
}

void BattlePassWindow::OnWindowClosed(const PassRef& pass, const Base::Action<>& onClose) {
    PassLog::Offer(*pass, _openedFromTag, "bp_window", "first_closed");
    pass->SetShowedMainWindow();
    _content->OnClose();
    if (auto* hud = GameUIController::TryGet()) hud->Chain().forbidsPasses = false;
    // Only when it is no longer in use can it go for good.
    if (pass->NeedsToDisposeWindow()) Core::Juggler::InvokeAfterWaitFrame([pass] { pass->TryDisposeWindows(); }, 1);
    // The exchange stands on the left so that the flag is cleared even when the pass is not
    // complete; otherwise it would carry over to the next closing.
    const bool isPromised = std::exchange(_isLeftByPlayer, false) && pass->State() == BattlePassState::Complete;
    // Pending rewards are shown only after the player has left a completed pass and while a HUD
    // exists. onClose then goes along with them; in the other cases it is called right here.
    if (auto* hud = isPromised ? GameUIController::TryGet() : nullptr) hud->Chain().ShowPendingPassDrops(onClose);
    else onClose();
}

// --- Locks

void BattlePassWindow::LockWin() {
    LockInteraction();
    // The list has its own switch beside the interaction lock, so UnlockWin has to turn both back
    // on.
    _content->Scroll().SetEnabled(false);
}

void BattlePassWindow::UnlockWin() {
    AllowInteraction();
    _content->Scroll().SetEnabled(true);
}

void BattlePassWindow::SetGoToBigPrizeButtonLockState(bool isLocked) {
    if (isLocked) _content->GoToBigPrizeButton().Lock();
    else _content->GoToBigPrizeButton().Unlock();
}

void BattlePassWindow::OnUpdate(int secondsLeft) {
    _content->UpdateTimer(secondsLeft);
    if (!_content->IsFinished() || !_goldenTicketWindow) return;
    // Once the content is finished, the purchase window is closed as well. The state is checked
    // because updates keep coming and a window that is already closing must not be closed again.
    const WindowState state = _goldenTicketWindow->State();
    if (state == WindowState::Opening || state == WindowState::Open) _goldenTicketWindow->Close();
}

// --- The golden pass, the big prize, how it works

void BattlePassWindow::ShowGoldTicketWindow() {
    // The purchase window needs a connection and a pass that is for sale; without either, the tap
    // does nothing.
    if (!Core::InternetChecker::IsConnectionAvailable() || !_pass->IsForSale()) return;
    _goldenTicketWindow =
        OpenBattlePassBuyWindow(_pass, Bind(this, &BattlePassWindow::OnPurchased), _openedFromTag, false);
}

void BattlePassWindow::OnPurchased() {
    _content->Unlock();
    _content->Refresh();
    _content->UpdateTimer(_pass->TimeLeft());
}

void BattlePassWindow::TakeBigPrize() {
    // The prize is given first, so that the refresh and the progress bar read the pass as it is
    // afterwards.
    _pass->GiveBigPrize();
    _content->Refresh();
    _content->ShowProgress();
}

void BattlePassWindow::OpenInfo() {
    _pass->LogOpenedInfoOverlay();
    if (auto* hud = GameUIController::TryGet()) hud->ShowOverlay<BattlePassInfoOverlay>(_pass);
}

// --- Ways to other screens

void BattlePassWindow::LeaveFor(const std::vector<const Core::BundleLibItem*>& bundles, Base::Action<> go) {
    // The window stays locked until the bundles arrive. If fetching fails it is unlocked and
    // remains open, and go is not called.
    LockWin();
    FetchBundles(bundles, Bind(this, [this, pass = _pass, go](bool isSuccess) {
                     // The answer can come late. If the window has another pass by then, or is
                     // closing or closed, the answer is dropped and that state is left untouched.
                     if (pass != _pass || State() == WindowState::Closing || State() == WindowState::Closed) return;
                     UnlockWin();
                     if (!isSuccess) return;
                     if (auto* hud = GameUIController::TryGet()) hud->SwitchToEmpty();
                     // Kept in the pass, which outlives this opening, and stored before Close
                     // while the content still has its place.
                     _pass->SetBeforePreviewScrollPosition(_content->GetCurrentScrollPos());
                     Close();
                     go();
                 }));
}

void BattlePassWindow::OnDecorItemClick(const BattlePassDropItem::Skins& skins, BattlePassDropItem::BPDropState state) {
    // An empty list is only logged here; PreviewDecors then returns before anything is locked or
    // closed.
    if (skins.empty())
        Core::Debug::LogWarningFormat("decorSkins.Decors length 0 in ShowDecorPreview, drop state = {0}",
                                      static_cast<int>(state));
    PreviewDecors(skins, 0);
}

void BattlePassWindow::PreviewDecors(const BattlePassDropItem::Skins& skins, int centerDecorId) {
    if (skins.empty()) return;
    // Inside this method its own name hides the type, so the type is written with struct and with
    // Game::. Shared ownership keeps the data until the fetch has ended.
    const auto decors = std::make_shared<const struct PreviewDecors>(
        Game::PreviewDecors{.decors = skins, .centerDecorId = centerDecorId, .title = {}});
    // The action holds the pass and the decors but not the window, which has been told to close
    // before the action runs.
    LeaveFor(BundlesOf(skins), [pass = _pass, decors] {
        pass->LogOpenedDecorsPreview();
        IShowroom::Get().PreviewDecors(decors, nullptr);
    });
}

void BattlePassWindow::OnDecorSkinGet(const DecorSkinLibItem& skin) {
    // The skin is captured by reference, so it has to outlive the fetch.
    LeaveFor(BundlesOf({&skin}), [&skin] { IShowroom::Get().ShowNewDecor(skin, nullptr); });
}

void BattlePassWindow::OnNpcSkinGet(const NpcSkinLibItem& skin) {
    std::vector<const Core::BundleLibItem*> bundles;
    if (const auto* bundle = skin.AssetBundle()) bundles.push_back(bundle);
    else Core::Debug::LogWarningFormat("npcSkin id {0} bundle empty!", skin.id);
    // Without a bundle the list is empty, but the way to the showroom is still taken.
    LeaveFor(bundles, [&skin] { IShowroom::Get().ShowNewClothes(skin); });
}

} // namespace Quillmont::Game
