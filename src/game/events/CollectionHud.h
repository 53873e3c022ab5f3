#pragma once
#include "game/events/CollectionItems.h"
#include "game/shell/IWindowGame.h"
#include "game/ui/StepsOverlay.h"
#include "ui/framework/panels/Panel.h"

/// Where the event that has something to collect is seen besides its window.
namespace Quillmont::Game {

/// Its bar beside the home; a tap opens the window.
class CollectionPanel final : public Ui::Panel {
    COMPONENT(CollectionPanel)
public:
    inline static Platform::Ref<CollectionPanel> ShownInstance;
    Platform::Vec3 BarPosition() const { return _progressBar->GetTransform().Position(); }

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformAfterShow() override;
    void PerformAfterHide() override;
    void PerformDispose() override { _progressBar->Clear(); }

private:
    Platform::Ref<CollectionProgressBar> _progressBar;
    Platform::Ref<Ui::BaseButton> _button;
};

class CollectionInfoOverlay final : public StepsOverlay {
    COMPONENT(CollectionInfoOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::Collection;
    void Load(Base::Action<> onDone);

protected:
    void PerformHidden() override { _progressBar->Clear(); }

private:
    Platform::Ref<CollectionProgressBar> _progressBar;
    Platform::Ref<Platform::Label> _title, _collect;
    Platform::Ref<UIDrop> _reward;
};

/// After levels that brought something: it flies into the bar, which fills step by step, and each full step gives what
/// it holds.
class CollectionOverlay final : public Ui::Overlay {
    COMPONENT(CollectionOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::Collection;
    void Load(Base::Action<> onClose);

protected:
    void AnimateShowChildren() override;
    void AnimateHideChildren() override;
    void ClearAnimation() override { _newCollectiblesTween.Kill(); }
    void PerformHidden() override;

private:
    struct Newcomer {
        UIDrop& thing;
        Platform::SceneObject& effect;
    };
    void FlyIn(Newcomer newcomer, Platform::Transform& end, Base::Action<> onDone);
    float BarScale() const { return _progressBar->GetTransform().Parent()->LocalScale().x; }
    void ShowStep(std::size_t index);
    void GiveReward(std::size_t index);
    void BringNext(std::size_t index);
    void HideBar();

    Platform::Ref<CollectionProgressBar> _progressBar;
    Platform::Ref<Platform::CanvasGroup> _content;
    Platform::Ref<Platform::Transform> _newStuffPosition;
    Platform::Ref<UIDrop> _newCollectibles, _newReward;
    Platform::Ref<Platform::SceneObject> _newCollectiblesEffect, _newRewardEffect;
    CollectionEventController::Steps _steps;
    Platform::Sequence _newCollectiblesTween;
    Base::Subscription _timerExpired;
    bool _isOver = false; ///< the event has ended meanwhile
};

} // namespace Quillmont::Game
