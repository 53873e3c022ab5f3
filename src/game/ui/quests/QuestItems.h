#pragma once
#include "game/player/library/QuestLibraries.h"
#include "game/player/library/SkinPreviews.h"
#include "game/ui/rewards/UIDrop.h"
#include "platform/animation/Animator.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// A quest that can be started now: what it is about, and what it costs.
class QuestItem final : public Platform::Component {
    COMPONENT(QuestItem)
public:
    Base::Event<QuestItem&> OnButtonClick;

    void Load(const QuestLibItem& quest);
    const QuestLibItem& CurrentQuest() const { return *_currentQuest; }
    Platform::UiRect& PriceIcon() const { return *_priceIcon; }
    Ui::BaseButton& GetButton() const { return *_button; }
    /// For the log: which card, and of which quest.
    std::string DbgString() const;
    /// It has been paid: it jumps and gets its tick.
    void AnimateStart(Base::Action<> onDone);

protected:
    void OnAwake() override;
    void OnDestroyed() override { _sequence.Kill(); }

private:
    struct Background {
        EQuestType questType = EQuestType::Unknown;
        std::shared_ptr<const Platform::Sprite> sprite;
        void Fields(Platform::RecordFields& f) { f("questType", questType)("sprite", sprite); }
    };

    Platform::Ref<Platform::Image> _icon, _bg;
    std::vector<Background> _backgrounds; ///< clothes look different from a distance
    Platform::Ref<Platform::Label> _description, _price;
    Platform::Ref<Ui::BaseButton> _button, _bgButton;
    std::shared_ptr<Platform::Template> _checkEffect;
    Platform::Ref<Platform::UiRect> _priceIcon, _content, _check;
    Platform::Ref<Platform::CanvasGroup> _buttonGroup;
    const QuestLibItem* _currentQuest = nullptr;
    Platform::Sequence _sequence;
};

/// How many of the quests that belong together are done: a box for each, and how many.
class QuestSteps final : public Platform::Component {
    COMPONENT(QuestSteps)
public:
    void Load(int done, int all);
    /// The next one gets its tick. The last tick may be looked at.
    void CompleteNext(Base::Action<> onDone);

protected:
    void OnDestroyed() override { _sequence.Kill(); }

private:
    void SetCounter(int done) { _counter->SetText(std::to_string(done) + "/" + std::to_string(_boxes.size())); }

    std::shared_ptr<Platform::Template> _boxTemplate;
    Platform::Ref<Platform::Transform> _container;
    Platform::Ref<Platform::Label> _counter;
    std::vector<Platform::Ref<Platform::Animator>> _boxes;
    int _done = 0;
    Platform::Sequence _sequence;
};

/// Watch a film, and get something for the next quest.
class QuestAdsWindowItem final : public Platform::Component {
    COMPONENT(QuestAdsWindowItem)
public:
    void Load(const Drops& drops);
    Ui::SimpleTextButton& WatchBtn() const { return *_watchBtn; }

private:
    Platform::Ref<UIDrop> _drop;
    Platform::Ref<Ui::SimpleTextButton> _watchBtn;
    Platform::Ref<Platform::Label> _description;
};

/// A part of the chapter on the way to its present.
class RangeItem final : public Platform::Component {
    COMPONENT(RangeItem)
public:
    enum class EType : std::int32_t { Completed = 0, Current = 1, Inactive = 2 };
    /// `way` is how far it is to the next one; the last has none.
    void Load(const QuestRangeLibItem& range, EType type, float way);
    EType Stage() const { return _type; }
    void TransitionTo(EType type);

private:
    void Show(EType type);

    Platform::Ref<Platform::Image> _disc, _icon, _way;
    Platform::Ref<Platform::SceneObject> _glow, _check, _hardIcon, _softIcon;
    std::shared_ptr<const Platform::Sprite> _doneDisc, _currentDisc, _inactiveDisc;
    Platform::Color _doneWay, _inactiveWay;
    EType _type = EType::Inactive;
};

} // namespace Quillmont::Game
