#pragma once
#include "game/player/library/CharacterLibraries.h"
#include "platform/draw/Canvas.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game {

/// With a sound of its own.
class BodyPartButton final : public Ui::BaseButton {
    COMPONENT(BodyPartButton)
protected:
    void PerformOnClick() override;
};

/// Chooses a part of the body. It pops up and folds away by itself, also on a panel that stays.
class BodyPartPanelElement final : public Platform::Component {
    COMPONENT(BodyPartPanelElement)
public:
    using OnClick = Base::Action<BodyPartPanelElement&>;

    void Init(OnClick onClick);
    int NpcBodyPartId() const { return _npcBodyPartId; }
    bool HasButton() const { return bool(_btn); }
    Ui::BaseButton& Button() const { return *_btn; }
    Platform::Image* TutorialMask() const { return _background.TryGet(); }

    /// There is something to choose. A disabled one is never seen.
    void Enable() { _disabled = false; }
    void Disable();
    bool IsEnabled() const { return !_disabled; }
    bool IsHided() const { return _isHide; }

    void Select() { _btn->Lock(); }
    void Unselect() { _btn->Unlock(); }

    Platform::Sequence Show();
    Platform::Sequence Hide();

private:
    void OnDestroyed() override { KillSequences(); }
    void KillSequences();
    void Fold();

    int _npcBodyPartId = 0;
    Platform::Ref<Platform::CanvasGroup> _canvas;
    Platform::Ref<Ui::BaseButton> _btn;
    Platform::Ref<Platform::Image> _background;
    OnClick _onClick;
    bool _isHide = true, _disabled = true;
    Platform::Sequence _showSequence, _hideSequence;
};

/// What of somebody can be dressed: a button for each part of the body for which there is more than nothing.
class BodyPartsPanel final : public Ui::Panel, public Base::Instance<BodyPartsPanel> {
    COMPONENT(BodyPartsPanel)
public:
    using OnPartClick = Base::Action<int>; ///< with the part's id

    BodyPartsPanel();

    /// For somebody in one of the dressing rooms. `onSpaceTap` hears of touches beside all buttons.
    void Load(const NpcLibItem& npc, OnPartClick onPartClick, Base::Action<> onSpaceTap, DressingType dressingType);
    /// There may be more to choose now.
    void UpdateParts(const NpcLibItem& npc);
    void UnselectAllItems();
    bool HasEnabledParts() const;
    BodyPartPanelElement* FindPart(int bodyPartId) const; ///< null when it has no button

    bool IsReadyForInteraction() const { return _isReady; }
    Base::Event<> ReadyForInteractionEvent;

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformAfterShow() override;
    void PerformBeforeHide() override;

private:
    class BodyPartsPanelAnimator;

    void AddBodyPart(BodyPartPanelElement& element);
    bool IsOffered(const BodyPartPanelElement& element) const; ///< in this dressing room
    void OnElementClick(BodyPartPanelElement& element);

    std::vector<Platform::Ref<BodyPartPanelElement>> _bodyParts; ///< in the order in which they pop up
    OnPartClick _onPartClick;
    Base::Action<> _onSpaceTap;
    DressingType _dressingType = DressingType::Wardrobe;
    bool _isReady = false;
    Base::Subscription _taps;
};

} // namespace Quillmont::Game
