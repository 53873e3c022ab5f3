#pragma once
#include "game/events/CollectionItems.h"
#include "game/shell/windows/EventWindows.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/TimedWindow.h"

namespace Quillmont::Game {

/// All steps of the event that has something to collect, and how far the player is. The list runs down on upright
/// screens and to the right on wide ones.
class CollectionWindow final : public Ui::TimedWindow, public LoaderOf<OpenCollectionWindow> {
    COMPONENT(CollectionWindow)
public:
    void Load(Base::Action<> onClose) override;

protected:
    void OnAwake() override;
    void AttachListeners() override;
    void PrepareForAnimation() override;
    void AnimateShow(Base::Action<> onDone) override;
    void OnTurned() override { Turn(); }
    void ClearOnDestroy(bool restart) override;

private:
    void CreateItems();
    void FlyInBar();
    void Turn();
    void ScrollToCurrent();
    std::optional<float> CurrentPosition() const;
    void OnInfoClick(Ui::BaseButton&);

    Platform::Ref<Ui::BaseButton> _infoButton;
    Platform::Ref<CollectionProgressBar> _progressBar;
    Platform::Ref<Platform::ScrollView> _scroll;
    Platform::Ref<Platform::UiRect> _itemsContainer;
    std::shared_ptr<Platform::Template> _item;

    std::vector<Platform::Ref<CollectionWindowItem>> _items;
    Platform::Sequence _progressBarTween;
    Platform::Tween _scrollTween;
};

} // namespace Quillmont::Game
