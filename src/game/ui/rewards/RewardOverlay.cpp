/*
 * Shows a reward, waits for a tap and lets its pieces fly to the counters. Load books the real
 * drops and prepares the pieces, and once the transition has shown the overlay they pop in, are
 * already there, or wait in a present that the first tap opens. Await is the one gate for taps,
 * and _step tells OnHideTriggered whether to unpack or to fly. Fly puts the whole way out on one
 * sequence, with the bars' moves in it, and Land counts each piece on the fake counters.
 * PerformHidden settles whatever has not landed and clears up for the next Load.
 */
#include "game/ui/rewards/RewardOverlay.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/DropKinds.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/ITestMachine.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Fitters.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

namespace {

constexpr float POP_TIME = 0.125f, POP_DELAY = 0.05f, RIBBON_TIME = 0.4f;
constexpr float APPEAR_TIME = 0.8f, APPEAR_DELAY = 0.25f, APPEAR_GROW_TIME = 0.48f;
constexpr float FLY_TIME = 0.6f, FLY_DELAY = 0.1f, FLY_END_SCALE = 0.1f;
constexpr PathOptions CURVE{.kind = EPathKind::CatmullRom};

/// Each kind flies and sounds in a way of its own.
struct Manner {
    const char* sound; ///< with a number that rises from one to the next
    float turn;        ///< degrees on the way
};

Manner MannerOf(const DropItem& item) {
    switch (DropKind::PlaceOf(item)) {
    case EDropPlace::Money:
        return item.id == CurrencyLibrary::HARD_ID ? Manner{"reward_gem_", 180} : Manner{"reward_coin_", -360};
    case EDropPlace::Lives:
        return {"reward_heart_", 0};
    case EDropPlace::House:
    case EDropPlace::Wardrobe:
        return {"reward_skin_", 25};
    case EDropPlace::Play:
        // Boosts leave the switch and share the return below with any place that has no case.
        break;
    }
    return {"reward_boost_", -90};
}

/// Straight along an axis; else bowed to the right, by half the shorter side of the way.
std::array<Vec3, 2> WayTo(Vec3 from, Vec3 to) {
    // From (0, 0) to (300, 400), aside is (400, -300), length 500 and bow 150, so the middle (150,
    // 200) shifts by (120, -90) to (270, 110). On a way along an axis the bow is 0 and the middle
    // stays on the line.
    const Vec2 way = (to - from).XY(), aside{way.y, -way.x};
    const float length = aside.Length(), bow = std::min(std::abs(way.x), std::abs(way.y)) / 2;
    // With no distance to go, length is 0, and the test keeps it from being a divisor.
    const Vec2 middle = from.XY() + way * 0.5f + (length > 0.00001f ? aside * (bow / length) : Vec2{});
    // Both points keep the z of the start, so a piece does not change depth on its way.
    return {Vec3{middle.x, middle.y, from.z}, Vec3{to.x, to.y, from.z}};
}

} // namespace

DECLARE_COMPONENT(RewardOverlay, Overlay) {
    type.Field("background", &RewardOverlay::_background)
        .Field("presentContainer", &RewardOverlay::_presentContainer)
        .Field("present", &RewardOverlay::_present)
        .Field("title", &RewardOverlay::_title)
        .Field("ribbon", &RewardOverlay::_ribbon)
        .Field("description", &RewardOverlay::_description)
        .Field("dropAppearPosition", &RewardOverlay::_dropAppearPosition)
        .Field("dropSupportPosition", &RewardOverlay::_dropSupportPosition)
        .Field("defaultHealthPosition", &RewardOverlay::_defaultHealthPosition)
        .Field("defaultHardPosition", &RewardOverlay::_defaultHardPosition)
        .Field("defaultSoftPosition", &RewardOverlay::_defaultSoftPosition)
        .Field("defaultPlayPosition", &RewardOverlay::_defaultPlayPosition)
        .Field("defaultWardrobePosition", &RewardOverlay::_defaultWardrobePosition)
        .Field("flyEffect", &RewardOverlay::_flyEffect)
        .Field("landEffect", &RewardOverlay::_landEffect)
        .Field("dropLayout", &RewardOverlay::_dropLayout)
        .Field("dropInstantiator", &RewardOverlay::_dropInstantiator)
        .Field("rewardOverlayPanel", &RewardOverlay::_rewardOverlayPanel);
}

// --- What it shows

void RewardOverlay::Load(Reward reward) {
    _reward = std::move(reward);
    CallWhenGone(_reward.onDone);
    // A drop that is already on the screen replaces the list of drops, so the bars, the record and
    // the booking below all work on its one item.
    if (_reward.existingDrop) _reward.drops = Drops(Drops::Items{_reward.existingDrop->DropData().dropItem});
    _rewardOverlayPanel->Load(_reward.drops.IsEmpty() ? nullptr : &_reward.drops);
    _title->SetText(_reward.title);
    _ribbon->Owner().SetActive(!_reward.title.empty());
    _ribbon->SetLocalScale({0, 0, 1});
    _description->SetColor(_description->GetColor().WithAlpha(0));
    _step = EStep::Coming;
    // Taps do nothing until Await sets this, so the overlay cannot be dismissed while it is still
    // coming in.
    _isWaiting = false;

    constexpr float DARK = 0.92f; // the sheet of quests, where the present comes from, is bright
    Hider().ChangeTargetColor(WindowsHider::Shade(_reward.presentReference ? DARK : WindowsHider::FULL_ALPHA));
    OwnTransition().SetPresentReference(_reward.presentReference);
    OwnTransition().SetPresentEnabled(_reward.showPresent);
    OwnTransition().SetExistingDrop(_reward.existingDrop, _reward.scale);
    OwnTransition().OnCompleteShowing = Bind(this, &RewardOverlay::OnTransitionShown);

    Report();
    // The real drops are booked here, before anything moves, so they do not depend on the
    // animation being played to its end. The fake counters follow later, piece by piece, in Land.
    if (_reward.dropManagement == Reward::DropManagement::All)
        _reward.drops.ApplyRealDrops(_reward.setDecorSkins, _reward.setNpcSkins);
    if (_reward.existingDrop) {
        _reward.existingDrop->GetTransform().SetParent(
            &GetTransform()); // or the band would cover it; its owner takes it back
        _pieces = {{_reward.existingDrop, _reward.scale}};
    } else {
        CreateDrops();
    }
}

void RewardOverlay::Report() const {
    if (_reward.logType.empty()) return;
    auto record = Records::DropChangedMetaData(_reward.placeTag, _reward.logType, _reward.drops);
    record.status = _reward.status;
    GameAnalyticsController::LogEvent(record);
}

void RewardOverlay::CreateDrops() {
    _pieces.clear();
    // uiOnly changes just what is drawn; the record, the bars and the real booking still go by the
    // drops.
    const std::vector<UIDrop::Data> datas = _reward.uiOnly.empty() ? UIDrop::DatasOf(_reward.drops) : _reward.uiOnly;
    if (datas.empty()) return;
    const bool isUpright = Screen::IsPortrait();
    // In portrait, 7 pieces go in twos, 8 or 9 in threes and 10 or more in fours. In landscape the
    // number is always 2 and limits the rows instead.
    const int perRow = datas.size() > 9 ? 4 : datas.size() > 7 ? 3 : 2; // many in pairs would be too small to see
    const auto drops = _dropInstantiator->InstantiateDrops(
        datas, *_dropLayout, {.dropsPerRowOrColumn = isUpright ? perRow : 2, .constrainRowsCount = !isUpright}, _rows);
    for (const auto& drop : drops) {
        // Flat at first; PopIn or TakeOut lets it grow to the scale kept in its piece.
        drop->GetTransform().SetLocalScale({0, 0, 1});
        _pieces.push_back({drop, _reward.scale});
    }
    std::ranges::reverse(_pieces); // the one laid out last flies first
}

// --- Coming

void RewardOverlay::AttachListeners() {
    _taps = Hider().OnHiderClick.Subscribe(Bind(this, &RewardOverlay::OnHideTriggered));
    DOScaleDbg(*_ribbon, "RewardOverlay::AttachListeners", 1, RIBBON_TIME).SetEase(EEase::OutBack);
}

void RewardOverlay::DetachListeners() {
    _taps = {};
    // The growing tween must end first, or it and the shrinking one would both set the ribbon's
    // scale.
    Tweens::KillTarget(*_ribbon);
    DOScaleDbg(*_ribbon, "RewardOverlay::DetachListeners", 0, RIBBON_TIME / 2).SetEase(EEase::InBack);
}

// A present waits closed for its own tap, and an existing drop is visible already, so both go
// straight to waiting. Only freshly created pieces without a present have to pop in first.
void RewardOverlay::OnTransitionShown() {
    if (_reward.showPresent) Await(EStep::Present);
    else if (_reward.existingDrop) Await(EStep::Drops);
    else PopIn();
}

void RewardOverlay::PopIn() {
    constexpr DebugInfo INFO = "RewardOverlay::PopIn";
    _motion = Sequence::Create();
    // Starts are 0.05 s apart and overlap: three pieces start at 0, 0.05 and 0.1 and are all there
    // after 0.225 s.
    float time = 0;
    for (const Piece& piece : _pieces) {
        _motion.Insert(time, DOScaleDbg(piece.drop->GetTransform(), INFO, piece.scale, POP_TIME));
        time += POP_DELAY;
    }
    _motion.OnComplete(Bind(this, [this] { Await(EStep::Drops); }));
    IUiGame::Get().PlaySound(*this, "reward", 1);
}

void RewardOverlay::Await(EStep step) {
    _step = step;
    _isWaiting = true;
    _description->SetText(step == EStep::Present ? LocaleLibrary::Text("overlays.reward.tapToOpen")
                                                 : LocaleLibrary::Text("overlays.tap.tapContinue"));
    SetHintShown(true);
    // The timer calls the same method as a tap. Whichever comes first ends the waiting, and the
    // other then has no effect.
    if (_reward.stays > 0) _wait = Tweens::Delay(_reward.stays, Bind(this, &RewardOverlay::OnHideTriggered));
}

/// It breathes while a tap does something.
void RewardOverlay::SetHintShown(bool isShown) {
    static constexpr DebugInfo INFO = "RewardOverlay::SetHintShown";
    constexpr float FADE_TIME = 0.3f, BREATH_TIME = 0.45f, LOW = 0.4f;
    _hint.Kill();
    _hint = Sequence::Create();
    if (!isShown) {
        _hint.Append(DOFadeDbg(*_description, INFO, 0, FADE_TIME));
        return;
    }
    // The first fade runs once and only then does the endless breathing start, in a sequence of
    // its own. Inside the loop that fade would be repeated each round.
    _hint.Append(DOFadeDbg(*_description, INFO, LOW, FADE_TIME)).OnComplete(Bind(this, [this] {
        _hint = Sequence::Create();
        _hint.Append(DOFadeDbg(*_description, INFO, 1, BREATH_TIME));
        _hint.Append(DOFadeDbg(*_description, INFO, LOW, BREATH_TIME)).SetLoops(-1);
        ITestMachine::Get().EndChapter();
    }));
}

void RewardOverlay::OnHideTriggered() {
    // Takes the permission away as it reads it, so a double tap cannot open the present twice or
    // start a second flight.
    if (!std::exchange(_isWaiting, false)) return;
    _wait.Kill();
    SetHintShown(false);
    if (_step == EStep::Present) Unpack();
    else Fly();
}

// --- Out of the present

void RewardOverlay::Unpack() {
    // Both listeners are in place before BeginOpening, so a signal sent from within that call is
    // not missed.
    _opening = _present->OnStartOpening.Subscribe(Bind(this, &RewardOverlay::TakeOut));
    _opened = _present->OnOpened.Subscribe(Bind(this, [this] {
        _opened = {};
        _present->Owner().SetActive(false);
    }));
    _present->BeginOpening();
    IUiGame::Get().PlaySound(*this, "present_open", 1);
}

void RewardOverlay::TakeOut() {
    constexpr DebugInfo INFO = "RewardOverlay::TakeOut";
    constexpr float LONGEST = 1.5f, BOX_GOES = 0.3f; // nobody wants to wait for the last of many
    // Up to six pieces keep the full 0.25 s between them; ten get 1.5 / 10 = 0.15 s.
    const float delay = std::min(APPEAR_DELAY, LONGEST / static_cast<float>(std::max<std::size_t>(1, _pieces.size())));
    _opening = {};
    const Vec3 start = _dropAppearPosition->Position();
    const float height = _dropSupportPosition->Position().y;
    // The pieces are about to be moved by hand, and an active layout could put them back in their
    // rows.
    SetLayoutsOn(false);
    _motion = Sequence::Create();
    float time = 0;
    for (const Piece& piece : _pieces) {
        Transform& drop = piece.drop->GetTransform();
        // Where the layout put the piece. It has to be read before SetPosition moves the piece to
        // the box, because the path ends there.
        const Vec3 place = drop.Position();
        const Vec3 way[] = {{(start.x + place.x) / 2, height, place.z}, place};
        drop.SetPosition({start.x, start.y, place.z});
        _motion.Insert(time, DOPathDbg(drop, INFO, way, APPEAR_TIME, CURVE));
        _motion.Insert(time, DOScaleDbg(drop, INFO, piece.scale, APPEAR_GROW_TIME).SetEase(EEase::InOutSine));
        time += delay;
    }
    // What was in it takes its place, and can be read there.
    _motion.Insert(time, DOScaleDbg(_present->Owner().GetTransform(), INFO, 0, BOX_GOES).SetEase(EEase::InBack));
    // Runs after the longest tween. With three pieces the box shrinks from 0.75 to 1.05 s, but the
    // last piece, started at 0.5, arrives at 1.3. Only then may the layouts take over again.
    _motion.OnComplete(Bind(this, [this] {
        SetLayoutsOn(true);
        Await(EStep::Drops);
        ITestMachine::Get().TryTakeReward();
    }));
}

void RewardOverlay::SetLayoutsOn(bool areOn) {
    const auto set = [areOn](const SceneObject& object) {
        object.Get<LinearLayout>().SetEnabled(areOn);
        object.Get<SizeFitter>().SetEnabled(areOn);
    };
    set(_dropLayout->Owner());
    for (const auto& row : _rows) set(*row);
}

// --- Away

Vec3 RewardOverlay::DestinationOf(const DropItem& item) const {
    const EDropPlace place = DropKind::PlaceOf(item);
    if (place == EDropPlace::Lives) return _defaultHealthPosition->Position();
    if (place == EDropPlace::Wardrobe) return _defaultWardrobePosition->Position();
    if (place == EDropPlace::Money && item.id == CurrencyLibrary::HARD_ID) return _defaultHardPosition->Position();
    if (place == EDropPlace::Money && item.id == CurrencyLibrary::SOFT_ID) return _defaultSoftPosition->Position();
    // Boosts, house items and any currency but the two above go to the play button.
    return _defaultPlayPosition->Position();
}

void RewardOverlay::Fly() {
    constexpr DebugInfo INFO = "RewardOverlay::Fly";
    constexpr float ARRIVES_BEFORE = 0.06f, BARS_STAY = 0.9f, BARS_GO = 0.1f, REST = 0.25f;
    _step = EStep::Leaving;
    SetLayoutsOn(false);
    _motion = Sequence::Create();
    // The bars need 0.5 s to come to rest, and the first piece lands at 0.6, so its counter is in
    // place by then.
    _rewardOverlayPanel->SetShowSequence(_motion);
    float time = 0;
    for (std::size_t i = 0; i < _pieces.size(); ++i, time += FLY_DELAY) {
        UIDrop& drop = *_pieces[i].drop;
        Transform& flying = drop.GetTransform();
        const DropItem& item = drop.DropData().dropItem;
        const auto way = WayTo(flying.Position(), DestinationOf(item));
        _motion.InsertCallback(time, Bind(this, [this, &flying] {
                                   SceneObject& trail = _flyEffect->Instantiate(&flying);
                                   trail.GetTransform().SetAsFirst();
                                   trail.SetActive(true);
                                   _effects.emplace_back(trail);
                               }));
        _motion.Insert(time, DOPathDbg(flying, INFO, way, FLY_TIME, CURVE).SetEase(EEase::InOutSine));
        _motion.Insert(time, DOScaleDbg(flying, INFO, FLY_END_SCALE, FLY_TIME).SetEase(EEase::InOutSine));
        _motion.Insert(time, DOLocalRotateDbg(drop.ImageRect(), INFO, {0, 0, MannerOf(item).turn}, FLY_TIME, true));
        _motion.InsertCallback(time + FLY_TIME, Bind(this, [this, i] { Land(i); }));
        // The bounce begins slightly before the landing: at 0.54 s for the first piece, 0.64 for
        // the second.
        _rewardOverlayPanel->SetDropFlySequence(item, time + FLY_TIME - ARRIVES_BEFORE, _motion);
    }
    // The loop adds one delay too many, which is taken off here. With three pieces time ends at
    // 0.3, the last one starts at 0.2 and lands at 0.8, the bars leave at 1.1 and the overlay
    // completes at 1.45.
    const float end = time - FLY_DELAY + BARS_STAY;
    _rewardOverlayPanel->SetHideSequence(end, _motion);
    // The last counter may still bounce, but beyond the edge: nobody wants to wait for that in the dark.
    _motion.InsertCallback(end + BARS_GO + REST, Bind(this, [this] { OwnTransition().CompleteOverlay(); }));
    // The flight has only been scheduled at this point; the callback at the end of the sequence
    // tells the transition to complete.
    Hide();
}

void RewardOverlay::Land(std::size_t index) {
    constexpr std::size_t HIGHEST_NOTE = 8;
    Piece& piece = _pieces[index];
    // Settle calls this again for all pieces, so the flag keeps one that has landed from being
    // counted twice.
    if (std::exchange(piece.hasLanded, true) || !piece.drop) return;
    const UIDrop::Data& data = piece.drop->DropData();
    if (_reward.dropManagement != Reward::DropManagement::None && data.HasItem())
        Drops(Drops::Items{data.dropItem}).ApplyFakeDrops();
    // The counting comes before this test on purpose of order: a piece settled under an inactive
    // overlay still counts, only without sparks and sound.
    if (!Owner().IsActiveInHierarchy()) return;
    SceneObject& sparks = _landEffect->Instantiate(&GetTransform());
    sparks.GetTransform().SetPosition(piece.drop->GetTransform().Position());
    sparks.SetActive(true);
    _effects.emplace_back(sparks);
    piece.drop->Owner().SetActive(false);
    // The first piece plays number 1, the second 2, and from the eighth on it stays at 8.
    IUiGame::Get().PlaySound(*this, MannerOf(data.dropItem).sound + std::to_string(std::min(index + 1, HIGHEST_NOTE)),
                             1);
}

/// Whatever did not fly counts too; then the counters show what there is.
void RewardOverlay::Settle() {
    for (std::size_t i = 0; i < _pieces.size(); ++i) Land(i);
    _pieces.clear();
    Player* player = Player::TryGet();
    // While a drop or price transaction is open, the fake values are left as they are.
    if (!player || !player->Drop || !player->Drop->OpenTransactions().empty() ||
        !player->Price->OpenTransactions().empty())
        return;
    // Syncing comes before the announcement, so that listeners who read the fake counts, as the
    // top bar does, get the synced ones.
    player->SyncControllersFakeDatas();
    player->Money->DispatchFakeChanged();
}

// Stops the motion without counting anything; pieces still in the air are counted by Settle in
// PerformHidden.
void RewardOverlay::ClearAnimation() {
    _motion.Kill();
    _hint.Kill();
    _wait.Kill();
    OwnTransition().Stop();
}

void RewardOverlay::PerformHidden() {
    // The sequence has to die before Settle empties _pieces, because its landing callbacks hold
    // indexes into that list.
    _motion.Kill();
    _hint.Kill();
    _wait.Kill();
    _opening = {};
    _opened = {};
    Settle();
    // Goes through _rows and dereferences each one, so it must come before the rows are destroyed.
    // The shared container needs its layout on again for the next reward.
    SetLayoutsOn(true);
    for (const auto& object : _effects)
        if (object) object->Destroy();
    for (const auto& row : _rows)
        if (row) row->Destroy();
    _effects.clear();
    _rows.clear();
    _rewardOverlayPanel->Clear();
    // Last, because Land, called through Settle, still reads dropManagement from it.
    _reward = {};
}

} // namespace Quillmont::Game
