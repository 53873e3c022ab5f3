/*
 * Declares the decor event window together with what it keeps between showings. The groups reach
 * it through the privately inherited IOwner, since BuildGroups hands them the window itself; their
 * clicks arrive in OnDecorItemClick and TakeItem. Lessons use the public part to lock the window,
 * move its list and find the masks.
 */
#pragma once
#include "game/events/DecorEventItems.h"
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/EventWindows.h"
#include "platform/ui/Fitters.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/windows/Window.h"

namespace Quillmont::Game {

/// Furniture for tokens. The list runs down on upright screens and to the right on wide ones.
class BattlePassDecorEventWindow final : public Ui::Window,
                                         public LoaderOf<OpenBattlePassDecorWindow>,
                                         public CurrentWindow<BattlePassDecorEventWindow>,
                                         private BattlePassDecorEventDropItem::IOwner {
    COMPONENT(BattlePassDecorEventWindow)
public:
    // Registers onClose, which is called at the very end of OnWindowClosed.
    void Load(Base::Action<> onClose) override;
    void OnCloseTriggered() override;

    // For lessons.

    void LockWin();
    void UnlockWin();
    void MoveScroll(Base::Action<> onDone); ///< to the end of the list and back
    Platform::Image* CurrencyMask() const { return _currencyMask.TryGet(); }
    Platform::Image* DecorsMask() const { return _decorsMask.TryGet(); }
    Platform::Image* ChestsMask() const { return _chestsMask.TryGet(); }

protected:
    void OnAwake() override;
    void OnEnabled() override { WantFrames(false, true); }
    void OnLateFrame() override;
    void AttachListeners() override;
    void PrepareForAnimation() override;
    void OnCompleteShowing() override;
    void OnTurned() override { Turn(); }
    void ClearOnDestroy(bool restart) override;

private:
    void OnDecorItemClick(const DecorSkinLibItem& skin) override;
    void TakeItem(const DecorSkinLibItem& skin, const Price& price) override;
    void OnDecorsBtnClick();
    void PreviewDecors(std::vector<const DecorSkinLibItem*> skins, int centerDecorId, const std::string& title);
    // Calls go only if the bundles came, the window is not closing and the event still runs.
    void LeaveFor(const std::vector<const DecorSkinLibItem*>& skins, Base::Action<> go);

    /// Something that the event's bundle hangs up in the window.
    struct ArtPiece {
        // Key under which the event is asked for the piece.
        int number = 0;
        bool turns = true; ///< there is another one for wide screens
        bool onlyWide = false;
        Platform::Ref<Platform::Transform> place;
        void Fields(Platform::RecordFields& f);
    };

    void BuildGroups();
    void ShowArt(bool isVertical);
    void CenterTrack(bool isVertical);
    // Has no unlocking effect once _isFinished is set.
    void SetLocked(bool isLocked);
    void UpdateTimer(int secondsLeft);
    void UpdateTokens();
    void Turn();
    // Scroll position, not an index; it runs the layout, so it is no cheap getter.
    float FirstToBuy() const;
    void OnWindowClosed(const Base::Action<>& onClose);

    Platform::Ref<Platform::Label> _title, _tokensCount, _multiplier, _generalTimerLabel;
    Platform::Ref<Platform::SceneObject> _generalTimer, _multiplierBadge;
    Platform::Ref<Ui::BaseButton> _infoButton, _closeButton, _currencyButton, _previewButton;
    Platform::Ref<BattlePassDecorEventPrizeItem> _prizeItem;
    Platform::Ref<Platform::Image> _fullBg;
    Platform::Ref<Platform::AspectFitter> _fullBgShape;
    std::vector<Platform::Ref<Platform::Image>> _colored; ///< in the main colour of the event
    std::shared_ptr<Platform::Template> _groupTemplate;
    Platform::Ref<Platform::ScrollView> _scrollRect;
    Platform::Ref<Platform::UiRect> _itemsPlace;
    Platform::Ref<Platform::Image> _currencyMask, _decorsMask, _chestsMask;

    std::vector<ArtPiece> _artPieces;

    // One for each two decors, kept from one showing to the next and resized by BuildGroups.
    std::vector<Platform::Ref<BattlePassDecorEventDropItemsGroup>> _groups;
    std::vector<Platform::Ref<Platform::SceneObject>> _decors; ///< those pieces
    // Negative when no position was saved before a preview.
    float _scrollLastPos = -1;
    // Seconds last written to the timer label, kept to spare equal texts.
    int _lastShownTime = -1;
    // Set once by UpdateTimer at the end of the event and cleared by PrepareForAnimation.
    bool _isFinished = false;
    // Killed before a new scroll starts and again when the window has closed.
    Platform::Tween _scrolling;
    Platform::Sequence _lesson;
    // Holds the multi-touch lock taken in Load.
    Base::Subscription _oneFinger;
};

} // namespace Quillmont::Game
