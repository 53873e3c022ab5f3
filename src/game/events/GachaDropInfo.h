#pragma once
#include "game/player/events/GachaEventController.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// One prize in the list of all; those that the player has are pale and ticked.
class GachaInfoDropItem final : public Platform::Component {
    COMPONENT(GachaInfoDropItem)
public:
    void Load(const GachaRewardItem& reward, bool isTaken);

private:
    Platform::Ref<UIDrop> _uiDrop;
    Platform::Ref<Platform::SceneObject> _rareBg, _checkIco;
    Platform::Ref<Platform::CanvasGroup> _canvasGroup;
};

/// What is in the machine, and what was.
class GachaWindowDropInfoPanel final : public Platform::Component {
    COMPONENT(GachaWindowDropInfoPanel)
public:
    Base::Event<> OnCloseClick;

    void Load();
    /// The prizes are others now: the rows are built when somebody wants to see them.
    void SetDrop(const std::string& title);
    bool IsOpen() const { return Owner().IsActive(); }
    void Open(Platform::Sequence& sequence, float unit);
    void Close(Platform::Sequence& sequence, float unit);
    void CloseAtOnce() { Owner().SetActive(false); }

protected:
    void OnAwake() override;

private:
    void BuildRows();

    Platform::Ref<Platform::Label> _title;
    Platform::Ref<Platform::ScrollView> _scroll;
    std::shared_ptr<Platform::Template> _dropItem;
    Platform::Ref<Ui::SimpleTextButton> _probabilitiesButton;
    Platform::Ref<Ui::BaseButton> _closeButton;
    Platform::Ref<Platform::UiRect> _layout;
    Platform::Ref<Platform::Transform> _sheet;
    bool _isStale = true;
};

} // namespace Quillmont::Game
