/*
 * Declares the window that hosts the track of one pass and hands the visible work to `_content`.
 * Reward items talk back through the private `IOwner` base: requests for help, rewards taken and
 * finished claims go straight on to the content, its purse or its `Refresh()`. Turning the screen
 * takes the same road. The window itself keeps the pass, the tag it was opened from and the golden
 * ticket window.
 */
#pragma once
#include "game/passes/BattlePassWindowContent.h"
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/PassWindows.h"
#include "ui/framework/windows/Window.h"

namespace Quillmont::Game {

/// A battle pass. Both kinds have a window of their own, made from the same template.
class BattlePassWindow final : public Ui::Window,
                               public LoaderOf<BattlePassWindowEntry>,
                               public CurrentWindow<BattlePassWindow>,
                               private BattlePassDropItem::IOwner {
    COMPONENT(BattlePassWindow)
public:
    using PassRef = BattlePass::PassRef;
    void Load(std::string placeTag, PassRef pass, Base::Action<> onClose, std::string openedFromTag) override;
    void OnCloseTriggered() override;

    // For lessons.

    const PassRef& Pass() const { return _pass; }
    // The content calls this pair through `IOwner`: `LockWin()` before it shows newly reached
    // stages, `UnlockWin()` when their opening sequence ends. A change to one has to keep the
    // other in balance.
    void LockWin() override;
    void UnlockWin() override;
    void SetGoToBigPrizeButtonLockState(bool isLocked);
    Ui::BaseButton& ActivationBpButton() const { return _content->ActivationBpButton(); }
    /// From where the big prize comes.
    Platform::UiRect& BigPrizePlace() const { return _content->BigPrizePlace(); }
    // Both masks are plain pointers from `TryGet()` and can be null when the template has no such
    // image, so check them before use.
    Platform::Image* GoldLineMask() const { return _content->GoldLineMask(); }
    Platform::Image* ActivateBPButtonMask() const { return _content->ActivateBpButtonMask(); }

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void PrepareForAnimation() override;
    void OnCompleteShowing() override;
    void OnTurned() override { _content->Turn(); }
    void ClearOnDestroy(bool restart) override;

private:
    // From here to `OnTaken()` the overrides are private, as is the base, so they are reached
    // through the `IOwner` reference the window passes on.
    void ShowGroupDropInfo(const BattlePassDropItem& item) override { _content->ShowGroupDropInfo(item); }
    void ShowTextBubble(const BattlePassDropItem& item) override { _content->ShowTextBubble(item); }
    void OnDecorItemClick(const BattlePassDropItem::Skins& skins, BattlePassDropItem::BPDropState state) override;
    void OnDecorSkinGet(const DecorSkinLibItem& skin) override;
    void OnNpcSkinGet(const NpcSkinLibItem& skin) override;
    void OnSingleDropGet(const DropItem& reward, Platform::Vec3 from) override { _content->Purse().Take(reward, from); }
    void OnTaken() override { _content->Refresh(); }

    void OnUpdate(int secondsLeft);
    void OnWindowClosed(const PassRef& pass, const Base::Action<>& onClose);
    void ShowGoldTicketWindow();
    void OnPurchased();
    void TakeBigPrize();
    void OpenInfo();
    void PreviewDecors(const BattlePassDropItem::Skins& skins, int centerDecorId);
    /// Fetches what another screen needs, then leaves for it.
    void LeaveFor(const std::vector<const Core::BundleLibItem*>& bundles, Base::Action<> go);

    Platform::Ref<BaseBattlePassWindowContent> _content;
    PassRef _pass;
    std::string _openedFromTag;
    Platform::Ref<Ui::Window> _goldenTicketWindow;
    bool _isLeftByPlayer = false;  ///< and not for another screen
    Base::Subscription _oneFinger; ///< while it is open
};

} // namespace Quillmont::Game
