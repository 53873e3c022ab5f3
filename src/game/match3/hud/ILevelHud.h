#pragma once
#include "engine/mechs/flow/Goal.h"
#include "game/match3/gfx/M3ColorItemSet.h"
#include "platform/draw/Camera.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/scene/Transform.h"

/// What a level needs of the panels around its board. The views know these faces only.
namespace Quillmont::Game::M3 {

/// A part of the panels that slides in before the level can be played.
struct ILevelPanel {
    virtual ~ILevelPanel() = default;
    virtual bool IsReadyForInteraction() const = 0;
    Event<> ReadyForInteractionEvent;
    /// The board was touched.
    virtual void OnMatch3Input() {}
};

/// A goal on its panel: a picture and a number.
struct ILevelConditionItem {
    virtual ~ILevelConditionItem() = default;
    virtual Vec3 GetConditionIconPosition() const = 0; ///< in the world
    /// Something has arrived.
    virtual void PlayIconAnimation() = 0;
    virtual void SetCount(int count, bool hideZero) = 0;
    virtual void ShowComplete(EGoalMode mode) = 0;
};

/// Turns and goals.
struct ILevelConditionPanel : ILevelPanel {
    virtual void OnTurnCountChanged(const ITurnMech& turnMech) = 0;
    /// Throws for a goal that has none.
    virtual ILevelConditionItem& GetGoalItem(const Goal& goal) = 0;
    /// Once every goal has shown that it is complete.
    virtual void PerformOnCompletionAnimsDone(Action<> handler) = 0;
    virtual Transform& ElementsTransform() = 0; ///< where flying pictures go, above the goals
    virtual Transform& ShadowsTransform() = 0;  ///< and their shadows, below the pictures

    // The bonus phase turns the turns that are left into coins.
    /// Coins are counted in place of goals, from none.
    virtual void ShowMagicTime() = 0;
    virtual Vec3 MagicTimeCoinPosition() const = 0; ///< where they fly to, in the world
    /// Nothing outside the bonus phase.
    virtual void AddMagicTimeCoins(int count) = 0;
    virtual UiRect& TurnsTransform() = 0;
    virtual void SetTurnCount(int count) = 0;
};

/// The boosts that players may use at any time.
struct ILevelBoostPanel : ILevelPanel {
    static constexpr int NO_BOOST = -1;
    Event<int> OnBoostChosen; ///< its id, with the panels around the board dimmed; or none, when it was taken back
    /// Nothing is chosen any more; counts are read anew.
    virtual void ClearState() = 0;
    /// As if the player had taken it back.
    void DropChoice() {
        ClearState();
        OnBoostChosen(NO_BOOST);
    }
};

/// The globe that fills while bees land, until it can be set off. Not all levels show it.
struct IMegaBoostPanel : ILevelPanel {
    virtual void ShowOnStartSwapsAnim() = 0;
    virtual void ShowOnEndSwapsAnim() = 0;
    virtual void ShowGlobeBeeReact(int beesCount, bool isFilled) = 0;
    virtual UiRect& GlobeTransform() = 0;
};

/// Short texts over the board.
struct ILevelPopupTextController {
    virtual ~ILevelPopupTextController() = default;
    virtual void ShowNoMoves() = 0;
    virtual void ShowReshuffle() = 0;
    virtual void ShowNoTurnsForMegaBoost() = 0;
};

class ILevelHud : public Base::Instance<ILevelHud> {
public:
    virtual ~ILevelHud() = default;
    /// The panels come for a level that is loaded.
    virtual void SwitchToLevel(bool withMegaBoost) = 0;
    virtual void SwitchToEmpty() = 0;

    virtual ILevelConditionPanel& ConditionPanel() = 0;
    virtual ILevelBoostPanel& BoostPanel() = 0;
    virtual IMegaBoostPanel* MegaBoostPanel() = 0; ///< null while the level shows none
    /// Nobody needs it any more.
    virtual void HideMegaBoostPanel() = 0;
    /// Those that this level shows.
    std::vector<ILevelPanel*> Panels();
    virtual ILevelPopupTextController& PopupTexts() = 0;

    virtual Camera& UiCamera() = 0;
    virtual UiRect& UiUpperLayer() = 0; ///< above all panels, for what flies over them
    /// The room between the panels, in which the board is shown.
    virtual UiRect& BoardArea() = 0;

    /// The player aims a boost: all lies in the dark but the cells that it can be used on and the button that it came
    /// from. Touches of the dark do not reach the board.
    virtual void ShowHiderPanel(int boostId, const UiRect& button) = 0;
    virtual void HideHiderPanel() = 0;
    /// All but the globe lies in the dark; `middle` is what darkens the board, below the tiles that shine.
    virtual void ShowComplexHider(SpriteRenderer& middle) = 0;
    virtual void HideComplexHider(Action<> onDone) = 0;
    /// The round is won. What players need no more leaves; the coins of the level fly to their panel.
    virtual void ShowAllGoalCompleteOverlay(int coins, Action<> onShowDone) = 0;
    /// A touch anywhere skips the bonus phase.
    virtual void ShowMagicTimeOverlay(Action<> onSkip) = 0;
    virtual void HideMagicTimeOverlay() = 0;

    /// The point of the user interface that covers a point of the board.
    Vec3 FromBoard(Vec3 boardPoint);
    /// How much larger things are on the board than in the user interface.
    float BoardScale();
};

} // namespace Quillmont::Game::M3
