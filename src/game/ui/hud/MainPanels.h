#pragma once
#include "game/ui/hud/ReadyPanel.h"

/// The buttons of the main screen: play, quests, places, settings.
namespace Quillmont::Game {

class QuestLibItem;

/// A panel of one button.
class ButtonPanel : public ReadyPanel {
    COMPONENT(ButtonPanel)
public:
    Ui::BaseButton& Button() const { return *_button; }
    Platform::Image* ButtonTutorialMask() const { return _tutorialMask.TryGet(); }
    void AddClickListener(Ui::BaseButton::Listener listener) { _button->AddClickListener(std::move(listener)); }
    void RemoveClickListener(const Ui::BaseButton::Listener& listener) { _button->RemoveClickListener(listener); }

protected:
    ButtonPanel() = default;

private:
    Platform::Ref<Ui::BaseButton> _button;
    Platform::Ref<Platform::Image> _tutorialMask;
};

class SettingsPanel final : public ButtonPanel {
    COMPONENT(SettingsPanel)
};

/// Begins the next level, and says which one that is.
class LevelStartPanel final : public ButtonPanel {
    COMPONENT(LevelStartPanel)
protected:
    void PerformBeforeShow() override;
    void PerformBeforeHide() override;
    void PerformDispose() override;

private:
    void UpdateContent();

    Platform::Ref<Platform::Label> _level;
    Base::Subscription _changes;
};

/// Where the list of quests opens. A badge tells that there is something to do; a card slides out with what has just
/// come up.
class QuestPanel final : public ButtonPanel {
    COMPONENT(QuestPanel)
public:
    /// As a tap would.
    void ClickTM();
    /// The first open quest for which the player has the money; null when there is none.
    static const QuestLibItem* FindPayableQuest();

protected:
    void PerformBeforeShow() override;
    void PerformAfterShow() override;
    void PerformAfterHide() override;
    void PerformDispose() override;

private:
    void SetQuestPicture(std::shared_ptr<const Platform::Sprite> picture);
    void ShowBadge();
    void Beckon();
    void ShowCard();
    void StopReminding();

    Platform::Ref<Platform::CanvasGroup> _reminder;
    Platform::Ref<Platform::Label> _reminderCount, _questReminderText;
    Platform::Ref<Platform::UiRect> _questItem;
    Platform::Ref<Platform::Image> _questSprite;
    Platform::Sequence _reminderTween, _cardTween;
    Platform::Tween _beckoning; ///< as long as something can be paid
};

/// The way to other places, once the story has opened it.
class BaseMapPanel : public ButtonPanel {
    COMPONENT(BaseMapPanel)
public:
    virtual void SetNavigationEnabled(bool isEnabled) = 0;

protected:
    BaseMapPanel() = default;
    void OnStart() override;
    void PerformInit() override;
    void PerformBeforeShow() override;

private:
    void UpdateState();

    bool _canCheckPanelState = false;
};

/// Locked and grey until then.
class MapPanel final : public BaseMapPanel {
    COMPONENT(MapPanel)
public:
    void SetNavigationEnabled(bool isEnabled) override;
};

/// Not there until then; with a second button that leads back to where the story began.
class MapPanelWithHome final : public BaseMapPanel {
    COMPONENT(MapPanelWithHome)
public:
    void SetNavigationEnabled(bool isEnabled) override;
    void UpdateHomeBtn();
    Ui::BaseButton& HomeButton() const { return *_homeButton; }

private:
    Platform::Ref<Ui::BaseButton> _homeButton;
};

} // namespace Quillmont::Game
