/*
 * Plays the short scene in which newly earned tickets pop up over the pass buttons beside the home
 * and dive into them. The overlay hides both items when loaded, gathers a part for each pass that
 * has tickets and a button, then checks frame by frame until the buttons stand in place. Either
 * that check or a two-second delay starts the flight. The parts share one sequence, and its end
 * hides the overlay.
 */
#include "game/passes/AddTicketsOverlay.h"
#include "game/player/Player.h"
#include "game/player/passes/BattlePassController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/PassArt.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

// A null pass counts as having none, so callers may hand over an empty slot. IsDue and
// AnimateShowChildren both ask here and therefore agree on which passes qualify.
bool HasTickets(const BattlePass::PassRef& pass) {
    return pass && pass->EarnedTicketsCount > 0 && pass->IsReadyToShow();
}

} // namespace

// --- One pass

DECLARE_COMPONENT(AddTicketsBPOverlayItem, Component) {
    type.Field("crystal", &AddTicketsBPOverlayItem::_crystal)
        .Field("countAdded", &AddTicketsBPOverlayItem::_countAdded)
        .Field("count", &AddTicketsBPOverlayItem::_count)
        .Field("sparks", &AddTicketsBPOverlayItem::_sparks)
        .Field("landing", &AddTicketsBPOverlayItem::_landing);
}

// Puts everything back to the start of the animation: the crystal has no size and the added number
// is transparent. The crystal has to be made opaque again because AnimateShow ends by fading it
// out.
void AddTicketsBPOverlayItem::Load(const BattlePass& pass) {
    constexpr Vec3 TILT{0, 0, 10};
    PassArt::Show(_crystal.TryGet(), PassArt::Ticket(pass));
    _crystal->SetColor(Color{1, 1, 1, 1});
    Transform& crystal = _crystal->GetTransform();
    crystal.SetLocalPosition({});
    crystal.SetLocalAngles(TILT);
    crystal.SetLocalScale({0, 0, 1});
    _countAdded->SetText(Base::Format("+{0}", pass.EarnedTicketsCount));
    _countAdded->SetColor(_countAdded->GetColor().WithAlpha(0));
    _count->SetLocalPosition({1, 1, 1});
    _sparks->SetActive(false);
    _landing->SetActive(false);
}

/// The ticket pops up, takes a run and dives into the button, which bounces.
void AddTicketsBPOverlayItem::AnimateShow(Sequence& sequence, Transform& button) {
    static constexpr Ui::DebugInfo INFO = "AddTicketsBPOverlayItem::AnimateShow";
    struct Step {
        float at, value, time;
    };
    Transform& crystal = _crystal->GetTransform();
    // Each step starts where the one before ends: 0 + 0.12 = 0.12, then 0.225, 0.315 and 0.375,
    // when the run to x = 50 begins. Changing one time means shifting the later ones.
    for (const auto& [at, scale, time] :
         {Step{0, 1.21f, 0.12f}, {0.12f, 0.9f, 0.105f}, {0.225f, 1.1f, 0.09f}, {0.315f, 1, 0.06f}})
        sequence.Insert(at, Ui::DOScaleDbg(crystal, INFO, scale, time));
    for (const auto& [at, x, time] : {Step{0.375f, 50, 0.225f}, {0.6f, -106, 0.225f}})
        sequence.Insert(at, Ui::DOLocalMoveXDbg(crystal, INFO, x, time));
    for (const auto& [at, angle, time] : {Step{0.375f, 2, 0.225f}, {0.6f, 32, 0.21f}})
        sequence.Insert(at, Ui::DORotateDbg(crystal, INFO, {0, 0, angle}, time));
    for (const auto& [at, x, time] :
         {Step{0, 97, 0.225f}, {0.225f, 70, 0.075f}, {0.375f, 138, 0.225f}, {0.6f, -31, 0.225f}})
        sequence.Insert(at, Ui::DOLocalMoveXDbg(*_count, INFO, x, time));
    sequence.Insert(0, Ui::DOFadeDbg(*_countAdded, INFO, 1, 0.12f));
    sequence.Insert(0.675f, Ui::DOFadeDbg(*_countAdded, INFO, 0, 0.135f));
    sequence.Insert(0.675f, Ui::DOFadeDbg(*_crystal, INFO, 0, 0.135f));
    // The bounce begins at 0.81, the moment the fades begun at 0.675 are over (0.675 + 0.135), and
    // ends at 1.2 together with the landing effect.
    for (const auto& [at, scale, time] :
         {Step{0.81f, 1.2f, 0.09f}, {0.9f, 0.9f, 0.105f}, {1.005f, 1.1f, 0.09f}, {1.095f, 1, 0.105f}})
        sequence.Insert(at, Ui::DOScaleDbg(button, INFO, scale, time));
    const auto shine = [&](const Ref<SceneObject>& sparks, float from, float to) {
        // The object is captured by value, since the callback runs after this function has
        // returned.
        sequence.InsertCallback(from, Bind(this, [sparks] { sparks->SetActive(true); }));
        sequence.InsertCallback(to, Bind(this, [sparks] { sparks->SetActive(false); }));
    };
    shine(_sparks, 0.06f, 0.375f);
    shine(_landing, 0.81f, 1.2f);
}

// --- All of them

DECLARE_COMPONENT(AddTicketsBPOverlay, Ui::Overlay) {
    type.Field("bpItem", &AddTicketsBPOverlay::_bpItem).Field("shortBpItem", &AddTicketsBPOverlay::_shortBpItem);
}

bool AddTicketsBPOverlay::IsDue() {
    const BattlePassController& passes = *Player::Get().BattlePasses;
    return HasTickets(passes.Short) || HasTickets(passes.Regular);
}

void AddTicketsBPOverlay::Load(Base::Action<> onDone) {
    Hider().ChangeTargetColor(Color{0, 0, 0, 0});
    CallWhenGone(std::move(onDone));
    _parts.clear();
    // Both stay hidden until Fly, as the buttons may still be moving to their places.
    for (const auto& item : {_bpItem, _shortBpItem}) item->Owner().SetActive(false);
}

/// The home is as ever meanwhile, with all its buttons.
void AddTicketsBPOverlay::AnimateShowChildren() {
    GameUIController::Get().ShowMainUI(GameUIController::ScreenEnterType::NotEnter, true);
    const auto* panel = GameUIController::Find<MainLeftSidePanel>();
    const auto add = [&](const BattlePass::PassRef& pass, AddTicketsBPOverlayItem& item,
                         BattlePassSidePanelItem* button) {
        if (!HasTickets(pass) || !button) return;
        item.Load(*pass);
        _parts.push_back({item, button});
    };
    const BattlePassController& passes = *Player::Get().BattlePasses;
    add(passes.Short, *_shortBpItem, panel ? panel->GetItem<BattlePassShortSidePanelItem>() : nullptr);
    add(passes.Regular, *_bpItem, panel ? panel->GetItem<BattlePassRegularSidePanelItem>() : nullptr);
    constexpr float PATIENCE = 2;
    WantFrames(true);
    _patience = Tweens::Delay(PATIENCE, Bind(this, &AddTicketsBPOverlay::Fly), false);
}

/// Buttons that still come are waited for, but not for ever.
void AddTicketsBPOverlay::OnFrame() {
    // A button that has vanished counts as come, so it can't hold up the others; Fly skips it.
    // With no parts at all the check holds on the first frame.
    const auto hasCome = [](const Part& part) {
        return !part.button || part.button->State() == SidePanelItem::SidePanelState::Shown;
    };
    if (!std::ranges::all_of(_parts, hasCome)) return;
    Fly();
}

// Reached from OnFrame or from the delay, whichever is first; stopping both here keeps the flight
// from starting twice.
void AddTicketsBPOverlay::Fly() {
    WantFrames(false);
    _patience.Kill();
    _sequence.Kill();
    _sequence = Sequence::Create();
    for (const auto& [item, button] : _parts) {
        if (!button) continue;
        item->Owner().SetActive(true);
        // Read only now: a position taken earlier could be that of a button still on its way in.
        item->GetTransform().SetPosition(button->GetTransform().Position());
        item->AnimateShow(_sequence, button->GetTransform());
    }
    _sequence.OnComplete(Bind(this, [this] {
        OnAnimateShowDone();
        Hide();
    }));
}

} // namespace Quillmont::Game
