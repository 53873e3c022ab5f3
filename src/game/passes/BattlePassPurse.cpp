/*
 * Flies single rewards to a plate that shows how much the player has. Take starts a flight and
 * shows the plate; on landing the shown counters are updated, a note is played and the plate's
 * stay begins anew. _flying holds what is still on its way, so Close can land it early.
 */
#include "game/passes/BattlePassPurse.h"
#include "game/player/Player.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/DropKinds.h"
#include "game/player/economy/MoneyController.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

DECLARE_COMPONENT(BattlePassPurse, Component) {
    type.Field("plate", &BattlePassPurse::_plate).Field("content", &BattlePassPurse::_content);
}

namespace {

/// How much the player has of it now. Of what lasts a while it tells what has come.
std::string AmountOf(const DropItem& reward) {
    const Player& player = Player::Get();
    if (reward.type == DropItem::BOOST_DROP) return std::to_string(player.Boosts->GetBoostCount(reward.id));
    const DropKind* kind = DropKind::Find(reward.type);
    if (kind->place == EDropPlace::Money) return std::to_string(player.Money->GetFakeCurrencyCount(reward.id));
    return kind->label ? kind->label(reward) : std::string();
}

} // namespace

void BattlePassPurse::Take(const DropItem& reward, Vec3 from) {
    constexpr float FLIGHT_TIME = 0.35f;
    // A plate already in motion keeps its present reward until the new one lands.
    if (!_motion.IsActive()) ShowAmount(reward);
    Show();
    HudDrop& flying = HudDrop::CreateHudDrop(reward, GetTransform(), PreviewType::size150x150);
    flying.GetTransform().SetPosition(from);
    flying.SetOnLanded(Bind(this, [this, reward, part = Ref(flying)] {
        // The part leaves the list before the landing is handled, and is destroyed last, if
        // something else has not done so already.
        std::erase(_flying, part);
        OnLanded(reward);
        if (part && !part->Owner().IsDestroyed()) part->Owner().Destroy();
    }));
    _flying.emplace_back(flying);
    // The flying part is a child of this transform, so its target is converted to the same local
    // space.
    const Vec3 place = GetTransform().ToLocalPoint(_content->ImageRect().Position());
    flying.AnimateFlightTo(place.XY(), true, FLIGHT_TIME, 0);
}

void BattlePassPurse::OnLanded(const DropItem& reward) {
    constexpr int HIGHEST_NOTE = 8;
    // Applied before the visibility check, so the counters follow even when the purse is hidden
    // and shows nothing.
    Drops(Drops::Items{reward}).ApplyFakeDrops();
    if (!Owner().IsActiveInHierarchy()) return;
    ShowAmount(reward);
    // Notes climb from 1 to 8 and then stay there: the ninth landing plays 8 again.
    _landed = std::min(_landed + 1, HIGHEST_NOTE);
    IUiGame::Get().PlaySound(*this, "reward_coin_" + std::to_string(_landed), 1);
    Show();
}

void BattlePassPurse::ShowAmount(const DropItem& reward) {
    UIDrop::Data data = UIDrop::DatasOf(Drops(Drops::Items{reward})).front();
    data.label = AmountOf(reward);
    _content->SetData(data);
}

void BattlePassPurse::Show() {
    constexpr DebugInfo INFO = "BattlePassPurse::Show";
    constexpr float FADE_TIME = 0.15f, STAYS = 1.4f;
    _motion.Kill();
    _motion = Sequence::Create();
    _motion.Append(DOFadeDbg(*_plate, INFO, 1, FADE_TIME));
    _motion.AppendInterval(STAYS);
    _motion.Append(DOFadeDbg(*_plate, INFO, 0, FADE_TIME));
    _motion.OnComplete(Bind(this, [this] { _landed = 0; }));
}

void BattlePassPurse::Close() {
    // Landing removes parts from _flying, so the loop runs over a copy. The motion is killed
    // afterwards because a landing can start it again through Show.
    for (const auto& part : std::vector(_flying))
        if (part) part->Land();
    _motion.Kill();
    if (_plate) _plate->alpha = 0;
    _landed = 0;
}

} // namespace Quillmont::Game
