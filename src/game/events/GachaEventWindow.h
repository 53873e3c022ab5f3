#pragma once
#include "game/events/GachaDropInfo.h"
#include "game/shell/windows/CurrentWindow.h"
#include "game/shell/windows/EventWindows.h"
#include "platform/animation/Animator.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/TimedWindow.h"

namespace Quillmont::Game {

/// Whose machine it is. She is glad when something comes out of it.
class GachaCharItem final : public Platform::Component {
    COMPONENT(GachaCharItem)
public:
    void Show(bool isGlad);

private:
    Platform::Ref<Platform::Animator> _notCompleteAnim, _completeAnim;
};

/// Tells the window how far the motions of the machine are: their clips call it.
class GachaEventWindowAnimationListener final : public Platform::Component {
    COMPONENT(GachaEventWindowAnimationListener)
public:
    Base::Event<> OnShowSkipButton, ChangeCount, OnDropAnimComplete, OnAppearanceComplete;

private:
    template<auto What>
    void Tell() {
        (this->*What).Raise();
    }
    void PlaySound(const std::string& name);
};

/// One thing that came out of the machine. What is rare lies on rays.
class GachaRewardSlot final : public Platform::Component {
    COMPONENT(GachaRewardSlot)
public:
    struct Prize {
        UIDrop::Data data;
        bool isRare = false;
    };
    void SetPrize(const Prize& prize);
    Platform::CanvasGroup& Group() const { return *_group; }

private:
    Platform::Ref<Platform::CanvasGroup> _group;
    Platform::Ref<UIDrop> _drop;
    Platform::Ref<Platform::SceneObject> _rays;
};

/// The lucky dip: a machine full of balls, each with a prize. One is drawn, or up to ten at once; ten cost as much as
/// nine. The player has his prizes before the machine moves.
class GachaEventWindow final : public Ui::TimedWindow,
                               public LoaderOf<OpenGachaEventWindow>,
                               public CurrentWindow<GachaEventWindow> {
    COMPONENT(GachaEventWindow)
public:
    void Load(Base::Action<> onClose) override;

    // For lessons.

    void Lock();                  ///< nothing answers any more
    void TutorialCloseDropInfo(); ///< or opens it; what the first draw lacks is a present
    Platform::Image* WindowTutorialMask() const { return _windowTutorialMask.TryGet(); }
    Platform::Image* LoupButtonTutorialMask() const { return _loupButtonTutorialMask.TryGet(); }
    Platform::Image* DropTutorialMask() const { return _dropTutorialMask.TryGet(); }
    Platform::Image* OpenButtonTutorialMask() const { return _openButtonTutorialMask.TryGet(); }
    Ui::BaseButton& BuyX1Button() const { return *_buyX1Button; }
    Ui::BaseButton& DropInfoBtn() const { return *_dropInfoBtn; }

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void PrepareForAnimation() override;
    void BeginShow() override;
    void ShowSecondsLeft(std::int64_t seconds) override;
    void ClearOnDestroy(bool restart) override;

private:
    enum class EStage : std::uint8_t { Idle, Drawing, Presenting, Refilling };

    void FillContent();
    void PlayWithBalls(std::string_view state, int count);

    void OnInfoClick(Ui::BaseButton&);
    void OnDropInfoClick(Ui::BaseButton&);
    void TryBuy(int count);
    void Draw(int count, int price);
    void TurnMachine();
    void TakeRewards(int count, int price);

    void OfferSkip();
    void OnSkipClick(Ui::BaseButton&);
    void SwapCounts();
    void ShowPrizes();
    void CountPrize(std::size_t index);
    void AddOneByOne(float& time);
    void AddAllAtOnce();
    void AddLeaving(float time);
    void PlaceSlots(std::size_t count);
    void Pop(GachaRewardSlot& slot);
    void OnPrizesShown();
    void OnRefilled();
    void PlayFlash();

    Platform::Ref<Ui::BaseButton> _infoBtn, _dropInfoBtn, _finishButton;
    Platform::Ref<Ui::SimpleTextButton> _buyX1Button, _buyX10Button, _skipButton;
    Platform::Ref<Platform::Label> _endTimer, _remainingLabel, _sale, _buyX1Price, _buyX10Price, _finishDescription,
        _finishClose, _firstCount, _secondCount;
    Platform::Ref<Platform::SceneObject> _timer, _ways, _tenWay, _saleContent, _balls, _finishContent, _dropParticle,
        _glowPoint, _starParticle;
    Platform::Ref<Platform::CanvasGroup> _prizes, _skipCanvasGroup, _blowImage;
    Platform::Ref<GachaRewardSlot> _rewardDrop;               ///< for those that come one by one
    std::vector<Platform::Ref<GachaRewardSlot>> _rewardDrops; ///< for all at once
    std::vector<Platform::Ref<Platform::Image>> _dots;        ///< how many come one by one
    Platform::Ref<Platform::Animator> _animator;
    Platform::Ref<GachaEventWindowAnimationListener> _animationListener;
    Platform::Ref<Platform::Transform> _characterParent;
    Platform::Ref<GachaWindowDropInfoPanel> _infoPanel;
    Platform::Ref<Platform::Image> _windowTutorialMask, _loupButtonTutorialMask, _dropTutorialMask,
        _openButtonTutorialMask;

    Platform::Ref<GachaCharItem> _character;
    Platform::Sequence _sequence, _blowSequence;
    std::vector<GachaRewardSlot::Prize> _drawn;
    int _ballsDrawn = 0; ///< some of them may hold several things
    EStage _stage = EStage::Idle;
    int _left = 0; ///< in the machine. The event may end, and forget what was drawn, while the window is open
    bool _needSkipAnim = false;
};

} // namespace Quillmont::Game
