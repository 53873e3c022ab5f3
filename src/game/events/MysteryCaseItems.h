#pragma once
#include "game/ui/Timeline.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/buttons/BaseButton.h"

/// What stands in the windows of the event with the closed cases.
namespace Quillmont::Game {

/// One of the cases. What it holds is decided when one of them has been chosen.
class MysteryCaseBoxItem final : public Platform::Component {
    COMPONENT(MysteryCaseBoxItem)
public:
    Base::Event<MysteryCaseBoxItem&> OnBoxClick;

    void SetReward(const DropItem& item);
    void SetBills(); ///< nothing is in it, or somebody who lives there
    bool HasBills() const { return _hasBills; }
    const DropItem& Drop() const { return _reward->DropData().dropItem; }
    UIDrop& Reward() const { return *_reward; }

    /// Closed, with nothing in it yet.
    void ResetSuitcase();
    /// Closed once more with what it held; the bad one is gone.
    void ResetAfterFailSuitcase();

    void Hide(); ///< until it grows in
    void GrowIn(Platform::Sequence& sequence, float time);
    /// The chosen one cannot wait: it rattles first. Answers how long that takes.
    float Rattle(Platform::Sequence& sequence);
    void OpenSuitcase(Platform::Sequence& sequence, float time, bool isChosen);
    /// Makes way for the case of the next level.
    void Change(Platform::Sequence& sequence, float time);

protected:
    void OnAwake() override;

private:
    void SetIdleState();

    Platform::Ref<Ui::BaseButton> _button;
    Platform::Ref<UIDrop> _reward;
    std::vector<Platform::Ref<Platform::CanvasGroup>> _parts;
    Platform::Ref<Platform::SceneObject> _litBack, _dimBack, _bills, _boxDustParticle;
    bool _hasBills = false;
};

/// A level of the run.
class MysteryCaseStepItem final : public Platform::Component {
    COMPONENT(MysteryCaseStepItem)
public:
    enum class EGlow : std::uint8_t { None, Yellow, Blue }; ///< blue: nothing can go wrong there
    void SetLevel(int level, int currentLevel, EGlow glow);
    int Level() const { return _levelNumber; }
    /// Takes the place of another page.
    void ShowChangeLevel(Platform::Sequence& sequence, float time, int level);

private:
    std::vector<Platform::Ref<Platform::CanvasGroup>> _parts;
    Platform::Ref<Platform::Label> _number, _currentNumber;
    Platform::Ref<Platform::SceneObject> _normalImage, _currentImage, _blueGlow, _yellowGlow;
    int _levelNumber = 0;
};

/// What the run has brought so far, in a row that can be pushed.
class MysteryCaseGains final : public Platform::Component {
    COMPONENT(MysteryCaseGains)
public:
    void SetDrops(const Drops& gains); ///< while it is active: else nobody lays them out
    void ClearDrops();
    /// The place of a thing that was found now: it is not seen there until it has flown.
    UIDrop& AddDropToPanel(const Drops& gains, const DropItem& found);
    /// For what flies there.
    UIDrop& Create(Platform::Transform& parent, const UIDrop::Data& data) const;

protected:
    void OnAwake() override;

private:
    void OnArrClick(int direction);
    void SetArrows();

    std::shared_ptr<Platform::Template> _drop;
    Platform::Ref<Platform::ScrollView> _scrollRect;
    Platform::Ref<Platform::Transform> _layout;
    Platform::Ref<Ui::BaseButton> _leftArrowBtn, _rightArrowBtn;
    std::vector<Platform::Ref<UIDrop>> _drops;
};

} // namespace Quillmont::Game
