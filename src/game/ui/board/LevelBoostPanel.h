#pragma once
#include "game/match3/hud/ILevelHud.h"
#include "game/ui/board/LevelPanel.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game::M3 {

/// A boost for any time in the level. Of one that the player has not got, a tap sells some.
class ChooseLevelBoostButton final : public Ui::BaseButton {
    COMPONENT(ChooseLevelBoostButton)
public:
    enum class State : std::uint8_t {
        Normal = 0,
        Chosen = 1,
        Disabled = 2, ///< comes with a later level
        NeedBuy = 3,
    };
    /// All that decides about it.
    struct Situation {
        bool isDebug = false, isUnlocked = true, isHeld = false;
        bool isInfinite = false; ///< a lesson gives it away
    };
    static State StateFor(const Situation& situation);

    /// The picture comes when it is first shown: a start need not wait for it.
    void Load(int boostId, const char* picture, float tilt);
    /// Looks again at what the player has.
    void ChangeState();
    void Choose();
    /// It can't be used now.
    void Refuse();

    int BoostId() const { return _boostId; }
    const Image& BoostIcon() const { return *_boostIcon; }
    State CurrentState() const { return _state; }
    Image* TutorialMask() const { return _tutorialMask.TryGet(); }

    void AddShow(Sequence& motion, float delay);

protected:
    void PerformOnClick() override;
    void OnDestroyed() override;

private:
    Situation Look() const;
    void Apply(State state);

    Ref<Image> _background, _boostIcon, _countMark, _tutorialMask;
    std::shared_ptr<const Sprite> _normalBackground, _disabledBackground;
    Ref<CanvasGroup> _canvasGroup;
    Ref<UiRect> _slide;
    Ref<SceneObject> _badge, _lockGroup;
    Ref<Label> _countLabel, _lockLabel;

    int _boostId = 0;
    const char* _picture = "";
    State _state = State::Disabled;
    Tween _unlocking, _refusal;
};

/// Hammer, maul and glove, and the way to the settings of the level.
class LevelBoostPanel final : public LevelPanelOf<ILevelBoostPanel> {
    COMPONENT(LevelBoostPanel)
public:
    void ClearState() override;
    void UpdateButtons();
    ChooseLevelBoostButton* GetBoostButton(int boostId) const; ///< null for one that is none of these
    Ui::BaseButton& SettingsButton() const { return *_settingsButton; }

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformBeforeHide() override;
    void AddShow(Sequence& motion) override;
    void AddHide(Sequence& motion) override;

private:
    void Arrange();
    void OnBoostClick(Ui::BaseButton& clicked);
    static void OnSettingsClick(Ui::BaseButton& clicked);

    std::shared_ptr<Template> _buttonTemplate;
    Ref<UiRect> _buttonsContent, _settings;
    Ref<Ui::BaseButton> _settingsButton;
    std::vector<Ref<ChooseLevelBoostButton>> _boostButtons;
    Base::Subscription _screenChanged, _boostsChanged;
};

} // namespace Quillmont::Game::M3
