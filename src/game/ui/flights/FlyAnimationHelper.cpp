/*
 * Sends five copies of a template, one after another, from one rectangle to another and makes a
 * target pulse at each landing. AnimateFlyingObjects() nests a sequence for each piece in a common
 * one and adds the pulses to it, so the caller holds a single sequence for the whole flight.
 * Pieces and sparks are destroyed when their sequence is killed, while onDone hangs on completion.
 */
#include "game/ui/flights/FlyAnimationHelper.h"
#include "game/ui/rewards/RewardTransition.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(FlyAnimationHelper, Component) {
    type.Field("soft", &FlyAnimationHelper::_soft)
        .Field("hard", &FlyAnimationHelper::_hard)
        .Field("bpToken", &FlyAnimationHelper::_bpToken)
        .Field("hub", &FlyAnimationHelper::_hub);
}

void FlyAnimationHelper::Look::Fields(RecordFields& f) { f("fly", fly)("trail", trail)("end", end); }

Sequence FlyAnimationHelper::ShowObjectFly(const Flight& flight, const Look& look, int index) {
    constexpr DebugInfo INFO = "FlyAnimationHelper::ShowObjectFly";
    constexpr float SPARKS_TIME = 0.6f, REST = 0.1f, VOLUME = 0.4f;
    const bool isFirst = index == 0;
    const Ref<SceneObject> object = look.fly->Instantiate(&flight.container);
    UiRect& rect = object->GetRect();
    if (isFirst && look.trail) look.trail->Instantiate(&rect).SetActive(true);
    const auto path = GetFlyPath(flight.start.Position(), flight.end.Position(), flight.linear);
    rect.SetPosition(path.front());
    Sequence fly = Sequence::Create();
    fly.Append(
        DOPathDbg(rect, INFO, path, flight.time, {.kind = flight.linear ? EPathKind::Linear : EPathKind::CatmullRom}));
    if (flight.useScale) {
        const Vec2 size = rect.Size(), from = flight.start.Size(), to = flight.end.Size();
        const Vec3 own = rect.LocalScale();
        // This scale makes the piece look as large as its start: a template 50 wide that leaves
        // something 100 wide begins at twice its own scale. Its size is a divisor, so it must not
        // be zero.
        rect.SetLocalScale({from.x / size.x * own.x, from.y / size.y * own.y, 1});
        fly.Insert(0, DOScaleDbg(rect, INFO, Vec3{to.x / size.x, to.y / size.y, 1}, flight.time));
    }
    const Ref<Transform> container = flight.container;
    // The sparks are made on landing, after both callbacks were built, so the two share a holder
    // through which the second finds them.
    const auto sparks = std::make_shared<Ref<SceneObject>>();
    fly.InsertCallback(0, [object] {
        if (object) object->GetTransform().SetAsLast();
    });
    fly.InsertCallback(flight.time, [=, end = isFirst ? look.end : nullptr, place = path.back()] {
        if (object) object->SetActive(false);
        if (container) IUiGame::Get().PlaySound(*container, "reward_coin_" + std::to_string(index + 1), VOLUME);
        if (!end || !container) return;
        *sparks = end->Instantiate(container.TryGet());
        (*sparks)->GetTransform().SetPosition(place);
        (*sparks)->SetActive(true);
    });
    // Keeps the sequence alive past the landing, since its kill destroys the sparks: without this
    // rest they would go as soon as they appear.
    fly.AppendInterval(isFirst ? SPARKS_TIME : REST);
    fly.OnKill([=] {
        if (object) object->Destroy();
        if (*sparks) (*sparks)->Destroy();
    });
    return fly;
}

void FlyAnimationHelper::Pulse(Sequence& sequence, const Flight& flight) {
    constexpr DebugInfo INFO = "FlyAnimationHelper::Pulse";
    constexpr float SMALL = 0.82f, LARGE = 0.9f;
    if (!flight.scaleTarget) return;
    Transform& target = *flight.scaleTarget;
    const Vec3 scale = target.LocalScale();
    const float step = flight.delay / 2;
    // Each landing but the last dips to 0.82 and recovers to 0.9 within one delay, so it is done
    // as the next piece lands. With the default times the landings are at 0.6 to 1.0 s, and the
    // last pulse is back at full scale at 1.0 + 0.05 + 0.15 = 1.2 s.
    for (int i = 0; i < COUNT; ++i) {
        const float time = static_cast<float>(i) * flight.delay + flight.time;
        sequence.Insert(time, DOScaleDbg(target, INFO, scale * SMALL, step).SetEase(EEase::InOutSine));
        if (i + 1 < COUNT)
            sequence.Insert(time + step, DOScaleDbg(target, INFO, scale * LARGE, step).SetEase(EEase::InSine));
        else sequence.Insert(time + step, DOScaleDbg(target, INFO, scale, 3 * step).SetEase(EEase::OutBack));
    }
}

Sequence FlyAnimationHelper::AnimateFlyingObjects(const Flight& flight, const Look& look) {
    Sequence all = Sequence::Create();
    for (int i = 0; i < COUNT; ++i) all.Insert(static_cast<float>(i) * flight.delay, ShowObjectFly(flight, look, i));
    Pulse(all, flight);
    all.OnComplete(flight.onDone);
    return all;
}

} // namespace Quillmont::Game
