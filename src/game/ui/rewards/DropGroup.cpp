/*
 * Animates an icon and its count, first popping them up and later taking them away.
 * PrepareForAnimation has to run before Show, which scales from whatever size it finds. Show and
 * Hide share one sequence, so starting either ends the other, and each raises its event on
 * completion.
 */
#include "game/ui/rewards/DropGroup.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(DropGroup, Component) { type.Field("icon", &DropGroup::_icon).Field("count", &DropGroup::_count); }

void DropGroup::PrepareForAnimation() {
    _icon->GetTransform().SetLocalScale({});
    _count->GetTransform().SetLocalScale({});
}

void DropGroup::Show() {
    constexpr DebugInfo INFO = "DropGroup::Show";
    _sequence.Kill();
    _sequence = Sequence::Create();
    // Appended, not joined: the icon takes 0.24 and the count the next 0.24, so OnShow comes after
    // 0.48.
    _sequence.Append(DOScaleDbg(_icon->GetTransform(), INFO, 1, ANIM_DURATION).SetEase(EEase::OutBack));
    _sequence.Append(DOScaleDbg(_count->GetTransform(), INFO, 1, ANIM_DURATION).SetEase(EEase::OutBack));
    _sequence.OnComplete(Bind(this, [this] { OnShow.Raise(); }));
}

void DropGroup::Hide() {
    constexpr DebugInfo INFO = "DropGroup::Hide";
    constexpr float LIFT = 200;
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Append(DOScaleDbg(GetTransform(), INFO, 1.1f, ANIM_DURATION).SetEase(EEase::InBack));
    _sequence.Append(DOFadeDbg(*_icon, INFO, 0, ANIM_DURATION)).Append(DOFadeDbg(*_count, INFO, 0, ANIM_DURATION));
    // The target is fixed when Hide is called: a local y of 50 leads to 250. With 0.24 for each of
    // the three steps before and 0.48 here, OnHide comes after 1.2.
    _sequence.Append(DOLocalMoveYDbg(GetTransform(), INFO, GetTransform().LocalPosition().y + LIFT, 2 * ANIM_DURATION));
    _sequence.OnComplete(Bind(this, [this] { OnHide.Raise(); }));
}

} // namespace Quillmont::Game
