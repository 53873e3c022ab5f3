#pragma once
#include "game/match3/hud/ILevelHud.h"
#include "game/ui/board/LevelPanel.h"
#include "platform/animation/Animator.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game::M3 {

/// A picture and a number that bounces when something arrives.
class LevelConditionItem final : public ILevelConditionItem {
public:
    /// The number lies in a layer of its own, above what flies to the picture.
    LevelConditionItem(UiRect& parent, UiRect& numbers, M3Sprite picture, std::optional<Vec2> pivot);
    ~LevelConditionItem() override;

    void Place(Vec2 position, float scale);
    void Hide();
    /// Picture and number grow out of nothing, one after the other.
    void AddShow(Sequence& motion, float delay);
    Vec3 GetConditionIconPosition() const override;
    void PlayIconAnimation() override;
    void SetCount(int count, bool hideZero) override;
    void ShowComplete(EGoalMode mode) override;
    bool HasShownCompletion() const { return _hasShownCompletion; }

    Event<> CompletionShownEvent;

private:
    static constexpr float COMPLETION_TIME = 1.25f;
    SceneObject& Part(const char* path) const { return *_root->FindChild(path); }
    SceneObject& NumberPart(const char* path) const { return *_number->FindChild(path); }

    Ref<SceneObject> _root, _number;
    bool _isComplete = false, _hasShownCompletion = false;
    Tween _completion;
};

/// The number of the level, the turns that are left and up to four goals.
class LevelConditionPanel final : public LevelPanelOf<ILevelConditionPanel> {
    COMPONENT(LevelConditionPanel)
public:
    /// Goals and turns of the round, as they are now.
    void Reload();
    /// The round has gone. Its goals go once nobody sees them; until then things may be on their way to them.
    void ForgetRound();
    /// Tickets hang below the sheet, or on its foot on a wide screen.
    bool HasTickets() const { return static_cast<bool>(_passReminder); }

    void OnTurnCountChanged(const ITurnMech& turnMech) override;
    ILevelConditionItem& GetGoalItem(const Goal& goal) override;
    void PerformOnCompletionAnimsDone(Action<> handler) override;
    Transform& ElementsTransform() override { return *_elementsTransform; }
    Transform& ShadowsTransform() override { return *_shadowsTransform; }
    void ShowMagicTime() override;
    Vec3 MagicTimeCoinPosition() const override;
    void AddMagicTimeCoins(int count) override;
    UiRect& TurnsTransform() override { return *_turns; }
    void SetTurnCount(int count) override;

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformAfterHide() override { ForgetRound(); }
    void PerformDispose() override { Clear(); }
    void AddShow(Sequence& motion) override;
    void AddHide(Sequence& motion) override;

private:
    void Clear();
    void ShowPassReminder();
    void LoadGoals();
    void ShowLevel();
    void Arrange();
    void CheckCompletion();

    Ref<UiRect> _sheet, _turns, _goals, _numbers;
    Ref<Transform> _shadowsTransform, _elementsTransform;
    Ref<SceneObject> _passReminder;
    Ref<Label> _turnsLabel, _levelLabel;
    Ref<Animator> _turnsAnimator, _turnsNumberAnimator;

    std::vector<std::pair<const Goal*, std::unique_ptr<LevelConditionItem>>> _items;
    std::unique_ptr<LevelConditionItem> _magicTimeItem; ///< in the bonus phase, in place of the goals
    Sequence _magicTimeShow;
    int _magicTimeCoinsCount = 0;
    Action<> _onCompletionAnimsDone;
    int _shownTurns = 0;
    bool _isWarning = false; ///< few turns are left
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game::M3
