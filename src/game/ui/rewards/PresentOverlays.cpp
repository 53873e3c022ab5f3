/*
 * Runs two overlays that present what the player receives: a single boost, and a set of drops for
 * a returning player. Both register the opener's callback with CallWhenGone while loading, so it
 * waits until the overlay has left. The second one builds its drops in Load, moves people in when
 * listeners are attached, and gives the reward only when asked to hide. It then stays until the
 * drops have flown to the HUD, and PerformHidden empties it for the next Load.
 */
#include "game/ui/rewards/PresentOverlays.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/flights/HudFlights.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;
using Base::Bind;

// --- A boost

DECLARE_COMPONENT(BoostDropOverlay, Overlay) {
    type.Field("title", &BoostDropOverlay::_title)
        .Field("drop", &BoostDropOverlay::_drop)
        .Field("softPanel", &BoostDropOverlay::_softPanel)
        .Field("hardPanel", &BoostDropOverlay::_hardPanel);
}

void BoostDropOverlay::Load(const DropItem& boost, Action<> onDone) {
    CallWhenGone(std::move(onDone));
    _title->SetText(LocaleLibrary::Text("overlays.boostDrop.title"));
    // Takes the first entry unchecked, so `boost` has to be something UIDrop can show.
    _drop->SetData(UIDrop::DatasOf(Drops(Drops::Items{boost})).front());
}

// The money panels come and go with the listeners, so they are on the screen only while the
// overlay can be used.
void BoostDropOverlay::AttachListeners() {
    _softPanel->Show();
    _hardPanel->Show();
}

void BoostDropOverlay::DetachListeners() {
    _softPanel->Hide();
    _hardPanel->Hide();
}

void BoostDropOverlay::PerformDispose() {
    _softPanel->Dispose();
    _hardPanel->Dispose();
}

// --- Welcome back

DECLARE_COMPONENT(ReturnRewardOverlay, Overlay) {
    type.Field("title", &ReturnRewardOverlay::_title)
        .Field("subtitle", &ReturnRewardOverlay::_subtitle)
        .Field("leftPeople", &ReturnRewardOverlay::_leftPeople)
        .Field("rightPeople", &ReturnRewardOverlay::_rightPeople)
        .Field("topRow", &ReturnRewardOverlay::_topRow)
        .Field("bottomRow", &ReturnRewardOverlay::_bottomRow)
        .Field("dropTemplate", &ReturnRewardOverlay::_dropTemplate);
}

void ReturnRewardOverlay::Load(const RewardLibItem& reward, Action<> onDone) {
    CallWhenGone(std::move(onDone));
    _title->SetText(Base::ToUpper(reward.title));
    _subtitle->SetText(reward.text1);
    _drops = reward.Drop();
    // Reset on each Load; otherwise a reused overlay would ignore every request to hide.
    _isTaken = false;
    CreateDrops();
}

void ReturnRewardOverlay::CreateDrops() {
    constexpr std::size_t TOP = 3;
    constexpr float BETWEEN = 0.2f;
    for (const UIDrop::Data& data : UIDrop::DatasOf(_drops)) {
        // `_items.size()` is the index of the new drop until it is added at the end of the loop.
        // Indexes 0 to 2 go to the top row, the rest below, and the bobbing starts at 0, 0.2, 0.4
        // and so on.
        auto& drop = _dropTemplate->Instantiate<UIDrop>((_items.size() < TOP ? _topRow : _bottomRow).TryGet());
        drop.SetData(data);
        _bobbing.push_back(Bob(drop, BETWEEN * static_cast<float>(_items.size())));
        _items.emplace_back(drop);
    }
}

Sequence ReturnRewardOverlay::Bob(UIDrop& drop, float delay) {
    constexpr DebugInfo INFO = "ReturnRewardOverlay::Bob";
    constexpr float HEIGHT = 16, TIME = 0.9f;
    Sequence bobbing = Sequence::Create();
    bobbing.Append(DOAnchorPosYDbg(drop.ImageRect(), INFO, drop.ImageRect().AnchoredPosition().y + HEIGHT, TIME)
                       .SetEase(EEase::InOutSine));
    // Swings between the starting height and 16 above it without end, so it has to be killed; it
    // never completes by itself.
    bobbing.SetDelay(delay).SetLoops(-1, ELoopKind::BackAndForth);
    return bobbing;
}

void ReturnRewardOverlay::AttachListeners() {
    constexpr DebugInfo INFO = "ReturnRewardOverlay::AttachListeners";
    constexpr float TIME = 1, BETWEEN = 0.12f, OUTSIDE = 700;
    _coming.Kill();
    _coming = Sequence::Create();
    const auto come = [&](const std::vector<Ref<UiRect>>& people, float from) {
        float time = 0;
        for (const auto& person : people) {
            // The place is read before the person is moved out and becomes the target of the
            // tween. This works only if everybody stands in their final place when it starts.
            const float place = person->AnchoredPosition().x;
            person->SetAnchoredPosition({place + from, person->AnchoredPosition().y});
            _coming.Insert(time, DOAnchorPosXDbg(*person, INFO, place, TIME).SetEase(EEase::OutBack));
            time += BETWEEN;
        }
    };
    // Each call counts its time from 0, so both sides come in together, with 0.12 between
    // neighbours.
    come(_leftPeople, -OUTSIDE);
    come(_rightPeople, OUTSIDE);
}

void ReturnRewardOverlay::OnHideTriggered() {
    constexpr int PARTS = 5;
    // The overlay stays up while the drops fly, so more taps can arrive; without this flag each
    // would apply the reward again.
    if (std::exchange(_isTaken, true)) return;
    HudFlights::Points points;
    for (const auto& item : _items) {
        // The flights start where the pictures are now, so positions are collected as the items
        // are switched off.
        points.push_back(item->ImageRect().Position());
        item->Owner().SetActive(false);
    }
    // The largest money amount sets how much one flying part stands for: 100 gives 20. An amount
    // of 3 would divide to 0 and is raised to 1, as is a reward without money.
    int most = 0;
    for (const DropItem& money : _drops.money) most = std::max(most, money.value);
    // The reward is applied before the flight, which needs the returned id. Hide follows only when
    // the flight reports back.
    const int id = Player::Get().Drop->ApplyAnimatedDrop(_drops);
    GameHudDropController::Get().ShowHudDrop(_drops, std::move(points), id,
                                             {.countPerPart = std::max(1, most / PARTS), .fadeImmediate = true},
                                             Bind(this, [this] { Hide(); }));
}

void ReturnRewardOverlay::ClearAnimation() {
    _coming.Complete(); // everybody is in place the next time
    for (Sequence& bobbing : _bobbing) bobbing.Kill();
    _bobbing.clear();
}

void ReturnRewardOverlay::PerformHidden() {
    // The bobbing sequences move the images of these items, so they are stopped before the items
    // are destroyed.
    ClearAnimation();
    for (const auto& item : _items)
        if (item) item->Owner().Destroy();
    // CreateDrops works out rows and delays from this size, so it has to start from 0 next time.
    _items.clear();
}

} // namespace Quillmont::Game
