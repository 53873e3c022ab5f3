/*
 * Declares the window in which the album is leafed through and won stickers are placed. Two states
 * run side by side, both drawn from the album: _pageIndex with _page above, and _lowerPanelState
 * below. SwitchPage and SwitchLowerPanel change them, and a claim uses both within one stored
 * process. PrepareForAnimation sets up the first page and panel, on which the other steps build.
 */
#pragma once
#include "core/process/SerialProcess.h"
#include "game/events/StickerAlbumPage.h"
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/EventWindows.h"
#include "game/ui/rewards/PrizeBubble.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/widgets/Progressbars.h"
#include "ui/framework/windows/TimedWindow.h"

namespace Quillmont::Game {

// Enough here, as OnAdDone takes it by reference only.
struct ShowAdResult;

/// An album whose pages want to be filled. A sticker that was won waits below; the player drags it to its place. Only
/// the page that is seen exists.
class StickerAlbumWindow final : public Ui::TimedWindow,
                                 public LoaderOf<OpenStickerAlbumWindow>,
                                 public CurrentWindow<StickerAlbumWindow> {
    COMPONENT(StickerAlbumWindow)
public:
    void Load(Base::Action<> onClose) override;

    // For lessons.

    Base::Event<> OnClaim, OnDrag;
    // Hides the class of the same name inside this one, which is why the type is written
    // Game::StickerSlot below.
    Platform::SceneObject& StickerSlot() const { return _stickerSlot->Owner(); }
    Platform::SceneObject* FirstStickerToClaim() const; ///< its place; null when that is on another page

protected:
    void PrepareForAnimation() override;
    void AttachListeners() override;
    void OnCompleteShowing() override;
    void ShowSecondsLeft(std::int64_t seconds) override;
    void ClearOnDestroy(bool restart) override;

private:
    enum class PageSwitchType : std::int32_t { Next = 0, Previous = 1, Initial = 2 };
    enum class LowerPanelState : std::int32_t { AllDone = 0, Sticker = 1, AdsSticker = 2, Progressbar = 3 };
    // Page and marks are made and destroyed together; the marks have one item for each sticker,
    // and none when the page is blank.
    struct Page {
        Platform::Ref<StickerPage> PageObject; ///< null when no template has so many places
        std::vector<Platform::Ref<StickerAlbumProgressItem>> ProgressItems;
    };
    using Done = Base::Action<>;

    // Pages.

    Page CreatePage(std::size_t index);
    static void Destroy(Page& page);
    static void ForgetPictures();
    StickerPage* InstantiatePage(std::size_t places);
    std::size_t InitialPage() const;
    int PageOf(const StickerLibItem& sticker) const;
    // Calls onDone also when there is no page to turn to.
    void SwitchPage(PageSwitchType type, Done onDone = nullptr);
    void ShowPagePrize();
    void MarkPlace();

    // What stands below.

    LowerPanelState TargetState() const;
    Platform::UiRect& GroupOf(LowerPanelState state) const;
    // Without a state, TargetState chooses. isJustClaimed matters only for the progress, which
    // then starts one lower.
    void SwitchLowerPanel(std::optional<LowerPanelState> state = {}, bool isJustClaimed = false, Done onDone = nullptr);
    void PrepareState(LowerPanelState state, bool isJustClaimed, bool isReloaded);
    void SetProgress(float value);
    float Progress() const { return _progress; }
    void AnimateProgress();

    // Stickers.

    void OnAdClick(Ui::BaseButton&);
    void OnAdDone(const ShowAdResult& result);
    void OnDrop(Platform::Vec2 start, Ui::ISlot* place);
    void Claim(Game::StickerSlot& place, Platform::Vec3 from);
    void AddRewards(Core::SerialProcess& process);
    void FlyHome(Platform::Vec2 start);

    Platform::Ref<Ui::BaseButton> _infoButton, _leftButton, _rightButton, _prizeButton, _albumPrizeButton,
        _stickerAdButton;
    Platform::Ref<Platform::Transform> _pageParent, _progressItemParent;
    Platform::Ref<StickerPageFlipper> _pageFlipper;
    std::vector<std::shared_ptr<Platform::Template>> _pageTemplates; ///< each for another number of places
    std::shared_ptr<Platform::Template> _progressItemTemplate;
    Platform::Ref<Platform::SceneObject> _prizeGroup, _clapperBoard, _newStickerEffect;
    Platform::Ref<PrizeBubble> _pagePrizeBubble, _albumPrizeBubble;
    Platform::Ref<Platform::Label> _pagePrizeLabel, _timer, _progressbarLabel, _progressbarText, _stickerPanelTopText,
        _stickerPanelBottomText, _allDoneText;
    Platform::Ref<Platform::UiRect> _progressbarGroup, _stickerPanelGroup, _allDoneGroup;
    Platform::Ref<Ui::Progressbar> _progressbar;
    std::vector<Platform::Ref<Platform::Image>> _stickerPanelBackgrounds;
    Platform::Ref<Game::StickerSlot> _stickerSlot; ///< the one that waits
    Platform::Ref<Ui::DragAndDrop> _stickerDragAndDrop;
    Platform::Color _regularColor, _adsColor;

    Page _page;
    // Index into the album's pages; SwitchPage changes it together with _page.
    std::size_t _pageIndex = 0;
    std::optional<LowerPanelState> _lowerPanelState; ///< none until something has come
    // These are completed rather than killed, since their callbacks record the panel state and
    // unlock the interaction.
    Platform::Sequence _lowerPanelSequence, _returningStickerSequence;
    Platform::Tween _progressbarTween;
    // Held from the start of a claim to its end, so that ClearOnDestroy can stop it.
    std::shared_ptr<Core::Process> _claimProcess;
    // What the bar shows now; during the tween it lies between two counts.
    float _progress = 0;
    // True from the click until the first final result of the film.
    bool _isWatching = false;
};

} // namespace Quillmont::Game
