/*
 * Shows how far the collecting has come: it finds the picture of what is collected, fills the bar
 * of the present step and dresses one entry in the list of steps. CollectionProgressBar takes its
 * numbers from the player's event controller; Load starts the frame updates that run the
 * countdown, and Clear ends them together with a running fill. Set and animated values both pass
 * through UpdateProgressBar, so bar, label and _value agree. CollectionWindowItem is told its
 * state by the caller and asks the event nothing.
 */
#include "game/events/CollectionItems.h"
#include "base/Text.h"
#include "engine/rules/MechId.h"
#include "game/player/Player.h"
#include "game/player/events/EventsController.h"
#include "game/ui/TimeText.h"
#include "game/ui/level/LevelGoals.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"
#include <cmath>

namespace Quillmont::Game {

using namespace Platform;

namespace {

CollectionEventController& Event() { return Player::Get().Events->CollectionEvent(); }

} // namespace

std::shared_ptr<const Platform::Sprite> CollectiblePicture(CollectionEventController::CollectionTarget target) {
    using enum EventLibItem::EventData::CollectionTarget;
    namespace MechId = Match3::MechId;
    const auto goal = [](int mechId, int subId) {
        return MainPicture(LevelGoalFactory::GetGoalImagePath(mechId, subId));
    };
    // There is no default, so a compiler can warn of an enumerator left out; a number outside the
    // list ends in the throw below. The colours' second arguments do not follow the order of the
    // cases: Blue takes 5, Purple 2.
    switch (target) {
    case Red:
        return goal(MechId::SIMPLE_TILE, 1);
    case Blue:
        return goal(MechId::SIMPLE_TILE, 5);
    case Green:
        return goal(MechId::SIMPLE_TILE, 4);
    case Yellow:
        return goal(MechId::SIMPLE_TILE, 3);
    case Purple:
        return goal(MechId::SIMPLE_TILE, 2);
    case Bee:
        return goal(MechId::BOOST_TILE_GOAL, MechId::JET);
    case Rocket:
        return goal(MechId::BOOST_TILE_GOAL, MechId::LINE);
    case Bomb:
        return goal(MechId::BOOST_TILE_GOAL, MechId::BOMB);
    case Spinner:
        return goal(MechId::BOOST_TILE_GOAL, MechId::COLOR_BOMB);
    }
    throw Base::Error(Base::Format("nothing can be collected that has the number {0}", static_cast<int>(target)));
}

DECLARE_COMPONENT(CollectionProgressBar, Component) {
    using C = CollectionProgressBar;
    type.Field("progressbar", &C::_progressbar)
        .Field("progressLabel", &C::_progressLabel)
        .Field("endTimer", &C::_endTimer)
        .Field("collectible", &C::_collectible)
        .Field("reward", &C::_reward)
        .Field("rewardGroup", &C::_rewardGroup);
}

void CollectionProgressBar::Load(std::optional<int> collected) {
    // Lower than any time OnFrame can show, which is at least 0, so the first frame writes the
    // label even when no time is left.
    _shownTime = -1;
    _rewardGroup->alpha = 1;
    SetProgress(collected.value_or(Event().Collected()));
    WantFrames(true);
}

/// When all steps are done the last one stays, full.
void CollectionProgressBar::SetProgress(int collected) {
    const CollectionEventController& event = Event();
    const int last = static_cast<int>(event.Conditions().size()) - 1;
    const int step = std::min(event.GetCompletedSteps(collected), last);
    // Without conditions last is -1, and the bar keeps what it showed before.
    if (step < 0) return;
    const int size = event.Conditions()[static_cast<std::size_t>(step)];
    // Counts only what belongs to this step. With step sizes 10 and 20, and 10 counted for the
    // first, 15 collected gives 5/20; 35 stays on the last step and is cut from 25 to 20/20.
    UpdateProgressBar(static_cast<float>(std::min(collected - event.GetCollectedForCompletedSteps(step), size)), size);
    _collectible->SetSprite(CollectiblePicture(event.Target()));
    const auto rewards = event.StepRewards();
    // There may be fewer rewards than steps; then, or when a step brings nothing, the reward is
    // hidden. Of several drops the first is shown.
    const auto datas = std::cmp_less(step, rewards.size()) ? UIDrop::DatasOf(rewards[static_cast<std::size_t>(step)])
                                                           : std::vector<UIDrop::Data>();
    _reward->Owner().SetActive(!datas.empty());
    if (!datas.empty()) _reward->SetData(datas.front());
}

void CollectionProgressBar::UpdateProgressBar(float value, int maxValue) {
    _value = value;
    _progressbar->Load(0, static_cast<float>(maxValue));
    _progressbar->UpdateValue(value);
    _progressLabel->SetText(Base::Format("{0}/{1}", static_cast<int>(std::nearbyint(value)), maxValue));
}

void CollectionProgressBar::OnFrame() {
    if (!Player::TryGet() || !Event().LibItem()) return;
    const int left = std::max(Event().GetLeftTime(), 0);
    if (std::exchange(_shownTime, left) != left) _endTimer->SetText(SecondsToTimeString(left));
}

void CollectionProgressBar::AnimateProgressBar(int oldValue, int newValue, int maxValue, Base::Action<> onDone) {
    constexpr float TIME = 1;
    _currentTween.Kill();
    // The tween takes its start from _value, so the old value has to be set before the tween is
    // made.
    UpdateProgressBar(static_cast<float>(oldValue), maxValue);
    _currentTween =
        Tweens::To([this] { return _value; }, [this, maxValue](float value) { UpdateProgressBar(value, maxValue); },
                   static_cast<float>(newValue), TIME);
    _currentTween.SetTarget(Ref<Referable>(*this));
    _currentTween.OnComplete(std::move(onDone));
}

void CollectionProgressBar::Clear() {
    WantFrames(false);
    _currentTween.Kill();
}

DECLARE_COMPONENT(CollectionWindowItem, Component) {
    type.Field("order", &CollectionWindowItem::_order)
        .Field("looks", &CollectionWindowItem::_looks)
        .Field("reward", &CollectionWindowItem::_reward)
        .Field("rewardGroup", &CollectionWindowItem::_rewardGroup);
}

void CollectionWindowItem::Load(State state, int order, const Drops& drops) {
    _state = state;
    _order->SetText(std::to_string(order));
    // The number of the state is the index of its look: Current is 1, so the second look is shown
    // and the others are hidden.
    for (std::size_t i = 0; i < _looks.size(); ++i) _looks[i]->SetActive(std::cmp_equal(i, static_cast<int>(state)));
    const auto datas = UIDrop::DatasOf(drops);
    _reward->Owner().SetActive(!datas.empty());
    if (!datas.empty()) _reward->SetData(datas.front());
    constexpr float PAID = 0.45f;
    _rewardGroup->alpha = state == State::Completed ? PAID : 1;
}

} // namespace Quillmont::Game
