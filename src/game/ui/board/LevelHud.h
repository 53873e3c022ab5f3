#pragma once
#include "game/match3/hud/ILevelHud.h"
#include "game/ui/board/LevelPopupText.h"
#include "game/ui/hud/HudPanels.h"
#include "platform/ui/Button.h"

namespace Quillmont::Game::M3 {

class LevelConditionPanel;

/// What stands around the board: above and below it on an upright screen, beside it on a wide one. The panels are those
/// of the game's HUD; a level without the game around it has some of its own.
class LevelHud final : public ILevelHud, public Base::Trackable {
public:
    /// `layer` fills a canvas that has the shape of the screen.
    explicit LevelHud(UiRect& layer);
    ~LevelHud() override;

    void SwitchToLevel(bool withMegaBoost) override;
    void SwitchToEmpty() override;

    ILevelConditionPanel& ConditionPanel() override;
    ILevelBoostPanel& BoostPanel() override;
    IMegaBoostPanel* MegaBoostPanel() override;
    void HideMegaBoostPanel() override { AllPanels().Hide(EHudPanel::MegaBoost); }
    ILevelPopupTextController& PopupTexts() override { return *_popups; }
    Camera& UiCamera() override;
    UiRect& UiUpperLayer() override { return Part("Upper"); }
    UiRect& BoardArea() override { return Part("Safe/BoardArea"); }
    void ShowHiderPanel(int boostId, const UiRect& button) override;
    void HideHiderPanel() override { AllPanels().Hide(EHudPanel::LevelHider); }
    void ShowComplexHider(SpriteRenderer& middle) override;
    void HideComplexHider(Action<> onDone) override;
    void ShowAllGoalCompleteOverlay(int coins, Action<> onShowDone) override;
    void ShowMagicTimeOverlay(Action<> onSkip) override;
    void HideMagicTimeOverlay() override;

private:
    class Finale;

    HudPanels& AllPanels();
    template<class Panel>
    Panel& Get();
    UiRect& Part(const char* name) const;
    void Arrange();

    Ref<UiRect> _layer;
    std::unique_ptr<HudPanels> _ownPanels;
    Ref<SceneObject> _root;
    Ref<LevelPopupText> _popups;
    std::unique_ptr<Finale> _finale;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game::M3
