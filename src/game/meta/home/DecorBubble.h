#pragma once
#include "core/process/Process.h"
#include "game/meta/home/SceneDecor.h"
#include "platform/ui/Image.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

class QuestLibItem;

/// A button that floats over a piece of furniture: a tap changes it, or clears it away. A cluster stands for several of
/// them while the camera is far away; a tap brings it nearer.
class DecorBubble final : public Platform::Component {
    COMPONENT(DecorBubble)
public:
    using Done = Base::Action<>;

    Base::Event<> ReadyForInteractionEvent; ///< each time it is shown

    void Init();
    void Load(SceneDecor& decor, const QuestLibItem* quest);
    void Load(std::vector<Platform::Ref<DecorBubble>> bubbles, Platform::Transform& place,
              std::shared_ptr<const Platform::Sprite> icon);

    void Show(const Done& onDone = nullptr);
    void Hide(const Done& onDone = nullptr);
    bool IsReadyForInteraction() const { return _isReady; }
    Platform::Transform* BubblePlace() const { return _bubblePlace.TryGet(); } ///< in the scene
    void UpdateNotification();
    bool NotificationActive() const { return _notification->IsActive(); }
    /// For a cluster: whether any of its own is among them.
    bool CheckAnyRelatedBubblesActive(const std::vector<DecorBubble*>& bubbles) const;
    std::shared_ptr<Core::Process> GetScrollToBubbleProcess();

    Ui::BaseButton& Button() const { return *_button; }
    Platform::Image* TutorialMask() const { return _background.TryGet(); }
    bool IsTrash() const;

private:
    void OnAwake() override { WantFrames(false, true); }
    void OnLateFrame() override { Place(); }
    void Place();
    void OnBubbleTap(Ui::BaseButton&);

    Platform::Ref<Ui::BaseButton> _button;
    Platform::Ref<Platform::SceneObject> _notification;
    Platform::Ref<Platform::Image> _icon, _background;
    std::shared_ptr<const Platform::Sprite> _trashIcon, _questBackground, _trashBackground;

    bool _group = false, _isReady = false;
    Platform::Ref<SceneDecor> _decor;
    const QuestLibItem* _quest = nullptr;
    Platform::Ref<Platform::Transform> _bubblePlace;
    std::vector<Platform::Ref<DecorBubble>> _bubbles;
};

} // namespace Quillmont::Game
