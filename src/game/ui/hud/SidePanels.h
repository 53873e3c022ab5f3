#pragma once
#include "game/player/library/BankLibraries.h"
#include "game/player/library/SkinPreviews.h"
#include "platform/animation/Animator.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/panels/Panel.h"

/// The columns of small buttons on both sides of the main screen: events, offers, presents.
namespace Quillmont::Game {

/// One of them. It decides by itself whether it is there, and knows what it opens. Its animator has the triggers
/// `playShow`, `playHide` and `playIdle`, whose clips call the ...Submit operations when they end: take the template
/// `SidePanelItem`.
class SidePanelItem : public Platform::Component {
    COMPONENT(SidePanelItem)
public:
    enum class SidePanelState : std::int32_t { Showing = 0, Shown = 1, Hiding = 2, Hided = 3 };

    Base::Event<SidePanelItem&> VisibilityAtPanelChangedEvent;
    Base::Event<> IdleAnimationFinishedEvent;

    SidePanelState State() const { return _state; }
    bool IsVisibleAtPanel() const { return _isVisibleAtPanel; }

    /// Before each show of the panel: calls `SetVisibleAtPanel`.
    virtual void ActivateAndUpdateVisibilityAtPanel() {}
    virtual void Deactivate() {}      ///< the panel has gone
    virtual void LookWhileHidden() {} ///< now and then while others are seen: its time may have come
    /// That it leads to, if any: its window opens by itself when the item appears.
    virtual std::optional<BankType> Offer() const { return {}; }

    void PlayShowAnimation();
    void PlayHideAnimation();
    void PlayIdleAnimation() { _animator->SetTrigger("playIdle"); }

    // Called by the clips.
    void ShowAnimationFinishedSubmit();
    void HideAnimationFinishedSubmit();
    void IdleAnimationFinishedSubmit() { IdleAnimationFinishedEvent.Raise(); }

protected:
    SidePanelItem() = default;
    void OnAwake() override;
    virtual void OnClick() {}
    void SetVisibleAtPanel(bool isVisible);

private:
    Platform::Ref<Platform::Animator> _animator;
    Platform::Ref<Ui::BaseButton> _button;
    SidePanelState _state = SidePanelState::Hided;
    bool _isVisibleAtPanel = false;
};

/// Something that ends: it is there until then, once it has its picture, and tells how long that is. Its template is
/// the part `timedSideItem`.
class WithIconSidePanelItem : public SidePanelItem {
    COMPONENT(WithIconSidePanelItem)
public:
    void ActivateAndUpdateVisibilityAtPanel() override;
    void LookWhileHidden() override;
    bool IsIconReady() const { return _isIconReady; }

protected:
    WithIconSidePanelItem() = default;

    /// In seconds; none while there is nothing to show.
    virtual std::optional<std::int64_t> LeftTime() const = 0;
    /// Something can be taken: a mark says so.
    virtual bool HasNews() const { return false; }
    /// What its plate says in place of the time.
    virtual std::string PlateText(std::int64_t leftTime) const;

    /// Where its picture lies.
    virtual const Core::BundleLibItem* Bundle() const = 0;
    virtual std::string IconName() const { return "icon"; }
    void ReloadIcon(); ///< it stands for something else now

    /// The player wants to see it. Without a connection he is told why that can't be.
    virtual void Open() = 0;

    void OnEnabled() override { WantFrames(true); }
    void OnFrame() override;
    void OnClick() final;

private:
    void TryLoadIcon();
    void OnIcon(int request, std::shared_ptr<const Platform::Sprite> icon);
    void Update();

    Platform::Ref<Platform::Image> _icon;
    Platform::Ref<Platform::Label> _timerText;
    Platform::Ref<Platform::SceneObject> _loadingImage; ///< in place of the time, without a connection
    Platform::Ref<Platform::SceneObject> _reminder;
    std::optional<std::int64_t> _shownTime;
    bool _isIconReady = false, _iconIsLoading = false, _isOnline = true;
    int _iconRequest = 0;
    std::pair<const Core::BundleLibItem*, std::string> _iconPlace; ///< of the last picture that was wanted
};

/// While the columns are shown, one item after another moves a little, by turns on the left and on the right.
class SidePanelIdleChain;

/// Which items there are says `ISideItems`.
class MainSidePanel : public Ui::Panel {
    COMPONENT(MainSidePanel)
public:
    /// Null when it is absent.
    template<class Item>
    Item* GetItem() const {
        for (const auto& item : _items)
            if (auto* found = dynamic_cast<Item*>(item.TryGet())) return found;
        return nullptr;
    }

    Base::Event<SidePanelItem&> OnItemAppeared; ///< while the panel is seen

    Platform::UiRect& Holder() const { return _holder->Owner().GetRect(); }
    /// Whether an item stands beside something that begins that low.
    bool ReachesDownTo(const Platform::UiRect& other) const;

protected:
    explicit MainSidePanel(bool isLeft) : _isLeft(isLeft) {}
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformBeforeHide() override;
    void PerformAfterHide() override;
    void OnFrame() override;

private:
    void OnVisibilityChanged(SidePanelItem& item);
    void TellChain();

    bool _isLeft;
    Platform::Ref<Platform::Transform> _holder; ///< a layout
    std::vector<Platform::Ref<SidePanelItem>> _items;
    std::shared_ptr<SidePanelIdleChain> _chain;
};

class MainLeftSidePanel final : public MainSidePanel {
    COMPONENT(MainLeftSidePanel)
public:
    MainLeftSidePanel() : MainSidePanel(true) {}
};
class MainRightSidePanel final : public MainSidePanel {
    COMPONENT(MainRightSidePanel)
public:
    MainRightSidePanel() : MainSidePanel(false) {}
};

} // namespace Quillmont::Game
