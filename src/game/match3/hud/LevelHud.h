#pragma once
#include "game/match3/hud/ILevelHud.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game::M3 {

/// The panels around the board: turns and goals, boosts, the pause button. They stand above and below the board on an
/// upright screen and beside it on a wide one.
class LevelHud final : public ILevelHud, public Base::Trackable {
public:
    /// Below a canvas that has the shape of the screen.
    explicit LevelHud(UiRect& canvas);
    ~LevelHud() override;

    void SwitchToLevel(LevelRound& round, bool withMegaBoost) override;
    void SwitchToEmpty() override;
    Event<> PauseEvent;

    ILevelConditionPanel& ConditionPanel() override;
    ILevelBoostPanel& BoostPanel() override;
    IMegaBoostPanel& MegaBoostPanel() override;
    ILevelPopupTextController& PopupTexts() override;
    Camera& UiCamera() override;
    UiRect& UiUpperLayer() override { return Part("Upper"); }
    UiRect& BoardArea() override { return Part("BoardArea"); }
    void ShowHiderPanel(EHidden hidden) override;
    void HideHiderPanel() override { ShowHiderPanel(EHidden::Nothing); }
    void ShowAllGoalCompleteOverlay(int coins, Action<> onShowDone) override;
    void ShowMagicTimeOverlay(Action<> onSkip) override;
    void HideMagicTimeOverlay() override;

private:
    class LevelConditionPanel;
    class LevelBoostPanel;
    class LevelMegaBoostPanel;
    class LevelPopupTextController;
    class Finale;

    UiRect& Part(const char* name) const;
    void Arrange();
    void SlideIn();
    void SlideOutBoosts();
    static Vec2 BoostsSide(); ///< from the places of the boosts to beyond their edge of the screen

    Ref<SceneObject> _root;
    std::unique_ptr<LevelConditionPanel> _conditions;
    std::unique_ptr<LevelBoostPanel> _boosts;
    std::unique_ptr<LevelMegaBoostPanel> _megaBoost;
    std::unique_ptr<LevelPopupTextController> _popups;
    std::unique_ptr<Finale> _finale;
    Sequence _slide; ///< of the panels that come or go
    bool _hasArrived = false;
    EHidden _hidden = EHidden::Nothing;
    bool _isWon = false; ///< the bonus phase needs fewer panels
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game::M3
