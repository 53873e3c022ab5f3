/*
 * Declares the panels that LevelHud owns and the item that stands for a goal or for the coins of
 * the bonus phase. The panels hold a reference to the hud and look their pieces up in it by path,
 * so they must not outlive it, nor be used before its root exists. Being nested, they read its
 * private state: _hasArrived makes the three sliding panels ready at the same moment, and _isWon
 * affects both the colour of the turns and whether the globe counts as shown.
 */
#pragma once
#include "game/match3/hud/LevelHud.h"
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"

/// The panels of LevelHud; nobody else includes this.
namespace Quillmont::Game::M3 {

/// A picture and a number that bounces when something arrives.
class LevelConditionItem final : public ILevelConditionItem {
public:
    /// The number lies in a layer of its own, above what flies to the picture.
    LevelConditionItem(UiRect& parent, UiRect& numbers, M3Sprite picture, std::optional<Vec2> pivot);
    ~LevelConditionItem() override;

    void Place(Vec2 position, float scale);
    void Hide();
    /// Grows out of nothing, to the size it has.
    void Appear();
    Vec3 GetConditionIconPosition() const override;
    void PlayIconAnimation() override;
    void SetCount(int count, bool hideZero) override;
    void ShowComplete(EGoalMode mode) override;
    bool HasShownCompletion() const { return _hasShownCompletion; }

    Event<> CompletionShownEvent;

private:
    // Seconds from ShowComplete to CompletionShownEvent, and so the least time that a handler
    // waits after the last goal is met.
    static constexpr float COMPLETION_TIME = 1.25f;
    // The path must exist in the template, as the result is used without a test; the same holds
    // for NumberPart.
    SceneObject& Part(const char* path) const { return *_root->FindChild(path); }
    SceneObject& NumberPart(const char* path) const { return *_number->FindChild(path); }

    // Both are made by the constructor and destroyed by the destructor, since the number is no
    // child of the picture.
    Ref<SceneObject> _root, _number;
    // The first is set at once by ShowComplete, the second when the delay is over.
    bool _isComplete = false, _hasShownCompletion = false;
    Tween _completion;
};

class LevelHud::LevelConditionPanel final : public ILevelConditionPanel, public Base::Trackable {
public:
    explicit LevelConditionPanel(LevelHud& hud) : _hud(hud) {}

    void Load(LevelRound& round);
    void Clear();
    void Arrange(bool isPortrait);

    bool IsReadyForInteraction() const override { return _hud._hasArrived; }
    void OnTurnCountChanged(const ITurnMech& turnMech) override;
    ILevelConditionItem& GetGoalItem(const Goal& goal) override;
    void PerformOnCompletionAnimsDone(Action<> handler) override;
    Transform& ElementsTransform() override { return _hud.Part("Conditions/Elements"); }
    Transform& ShadowsTransform() override { return _hud.Part("Conditions/Shadows"); }
    void ShowMagicTime() override;
    Vec3 MagicTimeCoinPosition() const override;
    void AddMagicTimeCoins(int count) override;
    UiRect& TurnsTransform() override { return _hud.Part("Conditions/Moves"); }
    void SetTurnCount(int count) override;
    int ShownTurns() const { return _shownTurns; }

private:
    void CheckCompletion();

    LevelHud& _hud;
    // In the order of the round's goals, which gives their places on the panel. The goals are not
    // owned here.
    std::vector<std::pair<const Goal*, std::unique_ptr<LevelConditionItem>>> _items;
    std::unique_ptr<LevelConditionItem> _magicTimeItem; ///< in the bonus phase, in place of the goals
    int _magicTimeCoinsCount = 0;
    // Empty while nobody waits.
    Action<> _onCompletionAnimsDone;
    // -1 until a first number is set. LevelHud passes it back to SetTurnCount to recolour the
    // number when the round is won.
    int _shownTurns = -1;
};

class LevelHud::LevelBoostPanel final : public ILevelBoostPanel, public Base::Trackable {
public:
    explicit LevelBoostPanel(LevelHud& hud);
    void Arrange(bool isPortrait, bool withMegaBoost);
    bool IsReadyForInteraction() const override { return _hud._hasArrived; }
    void ClearState() override;

private:
    struct Slot {
        int boostId;
        Ref<SceneObject> button;
    };
    void OnClick(int boostId);
    LevelHud& _hud;
    std::vector<Slot> _slots;
    int _chosenId = NO_BOOST;
};

class LevelHud::LevelMegaBoostPanel final : public IMegaBoostPanel, public Base::Trackable {
public:
    explicit LevelMegaBoostPanel(LevelHud& hud);
    // Whether the piece is active is the only record of this; IsInLevel reads it back.
    void SetShown(bool isShown) { _hud.Part("MegaBoost").Owner().SetActive(isShown); }

    bool IsReadyForInteraction() const override { return _hud._hasArrived; }
    void SetupProgressBar(int scoreToLaunch) override;
    void ShowOnStartSwapsAnim() override;
    void ShowOnEndSwapsAnim() override;
    void ShowGlobeBeeReact(int beesCount, bool isFilled) override;
    UiRect& GlobeTransform() override { return _hud.Part("MegaBoost/Face"); }
    bool IsInLevel() const { return _hud.Part("MegaBoost").Owner().IsActive(); }
    // After a win the globe is still active but has slid off the screen. Layouts therefore ask
    // IsInLevel, which stays true, while this turns false.
    bool IsShown() const override { return IsInLevel() && !_hud._isWon; }
    void Hide() override { SetShown(false); }

private:
    void OnClick();
    void SetFill(float part, float time);
    void SetFull(bool isFull);
    Animator& GetAnimator() const { return _hud.Part("MegaBoost").Owner().Get<Animator>(); }

    LevelHud& _hud;
    int _scoreToLaunch = 1;
    // Follows what the game reports, not how far the picture has filled, which lags behind by the
    // time of the tween.
    bool _isFull = false;
    Tween _filling;
};

class LevelHud::LevelPopupTextController final : public ILevelPopupTextController {
public:
    explicit LevelPopupTextController(LevelHud& hud) : _hud(hud) {}
    void ShowNoMoves() override { Show("No moves left!", 1.1f); }
    void ShowReshuffle() override { Show("Shuffle!", 0.9f); }
    void ShowNoTurnsForMegaBoost() override { Show("No swap for it now", 1.2f); }
    void Hide();

private:
    /// Pops up, stays and goes.
    void Show(std::string_view text, float time);

    LevelHud& _hud;
    // One sequence for all texts: a new one replaces the one that is up instead of waiting for it.
    Sequence _show;
};

} // namespace Quillmont::Game::M3
