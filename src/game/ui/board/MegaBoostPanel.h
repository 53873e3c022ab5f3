#pragma once
#include "game/match3/hud/ILevelHud.h"
#include "game/ui/board/LevelPanel.h"
#include "platform/animation/Animator.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game::M3 {

class IMegaBoostTrade;
class MegaBoostMechView;

/// A globe that bees fill, and that sets off the mega boost when it is full. After the first time that has a price.
class MegaBoostPanel final : public LevelPanelOf<IMegaBoostPanel> {
    COMPONENT(MegaBoostPanel)
public:
    enum class MegaBoostState : std::uint8_t {
        NotReady = 0,
        GettingReadyToBuyOrWatchAds = 1, ///< full, and about to show its price
        NeedBuy = 2,
        NeedWatchAds = 3,
        Ready = 4,
        InProgress = 5,
    };
    MegaBoostState CurrentState() const { return _state; }
    Ui::BaseButton& StartMegaBoostButton() const { return *_startButton; }
    Image* TutorialMask() const { return _tutorialMask.TryGet(); }

    void ShowOnStartSwapsAnim() override;
    void ShowOnEndSwapsAnim() override;
    void ShowGlobeBeeReact(int beesCount, bool isFilled) override;
    void OnMatch3Input() override { ShowBubble(false); }
    UiRect& GlobeTransform() override { return *_globeTransform; }

    // Told by the globe's clips.
    void OnReactAnimDone();
    void OnMorphAnimDone();

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformAfterShow() override;
    void PerformBeforeHide() override;
    void OnRectChanged() override { HideBubbleFromTiles(); } ///< the screen was turned
    void AddShow(Sequence& motion) override;
    void AddHide(Sequence& motion) override;

private:
    static IMegaBoostTrade& Trade();
    static MegaBoostMechView* View();

    void SetState(MegaBoostState state);
    void ShowPrice();
    void ShowBubble(bool isShown);
    void OfferBubble();
    void HideBubbleFromTiles();
    void SetFill(float part, float time);
    void OnStartClick(Ui::BaseButton&);
    void Buy();
    void WatchAd();
    void OnAdDone(bool isWatched);
    bool TryLaunch();

    Ref<UiRect> _slide, _globeTransform;
    Ref<Ui::BaseButton> _startButton, _closeBubbleButton;
    Ref<Animator> _globeAnimator;
    Ref<Image> _honey, _tutorialMask;
    Ref<SceneObject> _price, _adSign, _crystalSign, _bubble;
    Ref<Label> _priceLabel, _bubbleDescription;

    MegaBoostState _state = MegaBoostState::NotReady;
    bool _isMegaBoostFilled = false;
    int _scoreToLaunch = 1;
    Tween _filling, _bubbleMotion;
};

/// The clips of the globe tell whoever stands beside their animator.
class MageBoostAnimController final : public Component {
    COMPONENT(MageBoostAnimController)
private:
    void OnReactAnimDone() { _parent->OnReactAnimDone(); }
    void OnMorphAnimDone() { _parent->OnMorphAnimDone(); }
    Ref<MegaBoostPanel> _parent;
};

} // namespace Quillmont::Game::M3
