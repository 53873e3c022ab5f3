#pragma once
#include "core/process/SerialProcess.h"
#include "platform/animation/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"
#include "ui/framework/panels/BasePanel.h"

/// Small banners that remind the player of something for a few seconds.
namespace Quillmont::Game {

class Reminder : public Ui::BasePanel {
    COMPONENT(Reminder)
public:
    /// Before each show: what it is about, and who wants to know when it has gone. The last one may still be going.
    void Load(int subjectId, Base::Action<> onAfterHide);
    void PauseAutoHide() { _autoHideTween.Pause(); }
    void ResumeAutoHide() { _autoHideTween.Play(); }

protected:
    Reminder();
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformBeforeHide() override;
    void PerformAfterHide() override;
    void PerformDispose() override;

    virtual void PerformBeforeShowReminder() = 0; ///< fills it
    virtual void OnPanelClick() {}
    int SubjectId() const { return _subjectId; } ///< 0 when it has gone
    void SetTexts(const std::string& title, const std::string& description);
    /// For pictures that may come late.
    Base::Action<std::shared_ptr<const Platform::Sprite>> PictureSetter();

private:
    class ReminderAnimator;
    static constexpr float AUTO_HIDE_DELAY = 4;

    Platform::Ref<Ui::BaseButton> _button;
    Platform::Ref<Platform::Animator> _mainAnim, _topLightingAnim, _bgLightingAnim;
    Platform::Ref<Platform::Label> _title, _description;
    Platform::Ref<Platform::Image> _image;
    Platform::Sequence _autoHideTween;
    Base::Action<> _onAfterHide, _onNextAfterHide;
    int _subjectId = 0, _nextSubjectId = 0;
};

/// A quest that can be played now.
class QuestReminder final : public Reminder {
    COMPONENT(QuestReminder)
protected:
    void PerformBeforeShowReminder() override;
    void OnPanelClick() override;
};

/// Something for the home that was won and stands nowhere yet.
class DecorReminder final : public Reminder {
    COMPONENT(DecorReminder)
protected:
    void PerformBeforeShowReminder() override;
    void OnPanelClick() override;
};

/// Somebody of the story.
class FactReminder final : public Reminder {
    COMPONENT(FactReminder)
protected:
    void PerformBeforeShowReminder() override;
};

/// Shows them one after another.
class ReminderPanelsController final : public Base::Trackable {
public:
    explicit ReminderPanelsController(Platform::Transform& layer) : _layer(layer) {}
    ~ReminderPanelsController();

    void TryShowQuestReminder();
    void TryShowDecorReminder();
    void ShowFact(int npcId);
    void Hide();

private:
    using Done = Base::Action<>;
    template<class Panel>
    Panel* Provide();
    /// `onShown` is called when it is seen.
    void Show(Reminder* panel, std::string_view info, int subjectId, Done onShown, Done onDone);

    Platform::Ref<Platform::Transform> _layer;
    std::vector<Platform::Ref<Reminder>> _panels;
    std::shared_ptr<Core::SerialProcess> _serialProcess;
    Platform::Sequence _currentTween; ///< before the next one
};

} // namespace Quillmont::Game
