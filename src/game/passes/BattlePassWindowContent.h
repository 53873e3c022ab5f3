#pragma once
#include "game/passes/BattlePassDropItemsGroup.h"
#include "game/passes/BattlePassProgress.h"
#include "game/passes/BattlePassPurse.h"
#include "game/passes/BattlePassWindowHelpPanel.h"
#include "platform/ui/Fitters.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// The track of a pass with everything around it. Stages that are reached stand before the border, those to come behind
/// it, and the big prize at the end. It runs down on upright screens and to the right on wide ones.
class BaseBattlePassWindowContent : public Platform::Component {
    COMPONENT(BaseBattlePassWindowContent)
public:
    /// When the window is there, before it is seen.
    void Load(const BattlePass::PassRef& pass, BattlePassDropItem::IOwner& owner);
    /// When it stands: shows what is new, or brings in view what can be taken.
    void OnCompleteShowing();
    /// The screen was, and all that turns by itself.
    void Turn();
    /// It has gone.
    void OnClose();
    /// After the pass was bought, a reward taken, or the like.
    void Refresh();

    void Lock() { SetLocked(true); }
    void Unlock() { SetLocked(false); }
    void UpdateTimer(int secondsLeft);
    bool IsFinished() const { return _isFinished; }

    void ShowGroupDropInfo(const BattlePassDropItem& item) { _helpPanel->ShowDrop(item); }
    void ShowTextBubble(const BattlePassDropItem& item);
    void HideHelp();
    void ScrollToBigPrize();
    void ShowProgress() { _progressBar->UpdateValue(*_pass, nullptr); }
    float GetCurrentScrollPos() const;
    /// All decors among its rewards.
    const BattlePassDropItem::Skins& DecorSkins() const { return _decorSkins; }

    BattlePassPurse& Purse() const { return *_purse; }
    /// Its chest, or the button that takes it while that is out of sight.
    Platform::UiRect& BigPrizePlace() const;
    Platform::ScrollView& Scroll() const { return *_scrollRect; }
    Ui::BaseButton& CloseButton() const { return *_closeButton; }
    Ui::BaseButton& InfoButton() const { return *_infoButton; }
    Ui::BaseButton& ProgressBarButton() const { return *_progressBarButton; }
    Ui::BaseButton& DecorsBtn() const { return *_decorsBtn; }
    Ui::BaseButton& CharacterBtn() const { return *_characterPreviewBtn; }
    Ui::BaseButton& ActivationBpButton() const { return *_activationBpButton; }
    Ui::BaseButton& TakeBigPrizeButton() const { return *_takeBigPrizeButton; }
    Ui::BaseButton& GoToBigPrizeButton() const { return *_goToBigPrizeBtn; }
    Platform::Image* GoldLineMask() const { return _goldLineMask.TryGet(); }
    Platform::Image* ActivateBpButtonMask() const { return _activateBPButtonMask.TryGet(); }

protected:
    BaseBattlePassWindowContent() = default;
    using Groups = std::vector<Platform::Ref<BattlePassDropItemsGroupBase>>;

    void OnEnabled() override { WantFrames(false, true); }
    void OnLateFrame() override;
    void OnDestroyed() override { StopMotion(); }

    // What lies between the stages that are reached and those to come.

    virtual void PlaceBorder(bool isSeen) = 0;
    virtual void OpenBorder(Platform::Sequence& sequence) = 0;
    virtual void CloseBorder(Platform::Sequence& sequence) = 0;
    /// The way from the last stop to the next one is part of the track.
    virtual bool IsPath() const { return false; }

    Platform::Ref<Platform::UiRect> _completedPlace, _futurePlace;
    Platform::Ref<Platform::UiRect> _itemsClickRect; ///< where stages can be seen

private:
    void BuildGroups(BattlePassDropItem::IOwner& owner);
    void PlaceGroups(int reached);
    void UpdateStates();
    void SetTexts();
    void SetArt();
    void SetHeader();
    void SetSkins();
    void SetBottomButton();
    void SetLocked(bool isLocked);
    void ShowNewStages();
    void OpenGroups(int before);
    void OpenMovedGroups(int before);
    int GetFirstUnTakenItemsGroupIndex() const;
    float TargetOf(int stage) const;
    void StopMotion();

    // The track.
    std::shared_ptr<Platform::Template> _groupTemplate;
    Platform::Ref<Platform::ScrollView> _scrollRect;
    Platform::Ref<BigPrizeBPItem> _bigPrizeItem;
    Platform::Ref<ProgressBar> _progressBar;
    Platform::Ref<BattlePassWindowHelpPanel> _helpPanel;
    Platform::Ref<BattlePassPurse> _purse;

    // What is around it.
    Platform::Ref<Platform::Label> _title, _generalTimerLabel, _withoutBtnsLabel, _freeTabLabel, _goldTabLabel;
    Platform::Ref<Platform::SceneObject> _generalTimer, _decorsPreview;
    Platform::Ref<Platform::Transform> _headerPlace;
    Platform::Ref<Platform::SceneObject> _header; ///< what the host says
    Platform::Ref<Platform::Image> _fullBg, _ticketImage, _decorsImage, _decor;
    Platform::Ref<Platform::AspectFitter> _fullBgShape;
    std::vector<Platform::Ref<Platform::Image>> _ribbons, _ribbonTails;
    std::vector<Platform::Ref<Platform::Image>> _firstColor, _secondColor, _thirdColor; ///< tinted by the pass
    Platform::Ref<Platform::SceneObject> _activateBPContent, _takeBigPrizeContent;
    Platform::Ref<Platform::Label> _activateLabel, _activateDescription, _takeBigPrizeLabel, _takeBigPrizeDescription;
    Platform::Ref<Platform::Label> _decorsPreviewLabel;
    Platform::Ref<Platform::SceneObject> _freeFilms, _goldFilms; ///< what films do
    Platform::Ref<Platform::Label> _freeLineDescription, _goldLineDescription;

    // Buttons.
    Platform::Ref<Ui::BaseButton> _closeButton, _infoButton, _progressBarButton, _decorsBtn, _characterPreviewBtn;
    Platform::Ref<Ui::BaseButton> _activationBpButton, _takeBigPrizeButton, _goToBigPrizeBtn;
    Platform::Ref<Platform::Image> _goldLineMask, _activateBPButtonMask;

    BattlePass::PassRef _pass;
    BattlePassDropItem::IOwner* _owner = nullptr;
    Groups _groups; ///< by stage
    BattlePassDropItem::Skins _decorSkins;
    int _lastShownTime = -1;
    bool _isFinished = false;
    float _scrollLastPos = -1;
    Platform::Sequence _sequence;
    Platform::Tween _scrolling;
};

/// A line for everybody and a golden one, side by side. A border with a padlock parts what is reached from what is not.
class BattlePassWindowContent final : public BaseBattlePassWindowContent {
    COMPONENT(BattlePassWindowContent)
protected:
    void PlaceBorder(bool isSeen) override;
    void OpenBorder(Platform::Sequence& sequence) override { MoveBorder(sequence, 0, 0); }
    void CloseBorder(Platform::Sequence& sequence) override;

private:
    void MoveBorder(Platform::Sequence& sequence, float delay, float share);
    void SetBorderShare(float share);

    Platform::Ref<Platform::UiRect> _borderLine;
    Platform::Ref<Platform::UiRect> _borderLeftLine, _borderRightLine;
    Platform::Ref<Platform::Animator> _borderLineIcoAnim;
    float _borderShare = 1; ///< 0: nothing is left of it
};

/// One line that leads from reward to reward.
class BattlePassOneStripeWindowContent final : public BaseBattlePassWindowContent {
    COMPONENT(BattlePassOneStripeWindowContent)
protected:
    void PlaceBorder(bool) override {}
    void OpenBorder(Platform::Sequence& sequence) override {
        constexpr float PAUSE = 0.1f; // there is nothing to be opened
        sequence.AppendInterval(PAUSE);
    }
    void CloseBorder(Platform::Sequence&) override {}
    bool IsPath() const override { return true; }
};

} // namespace Quillmont::Game
