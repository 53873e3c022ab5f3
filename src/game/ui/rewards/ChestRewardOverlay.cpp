/*
 * Dresses the shared gift box of the reward overlay as a battle pass chest, and undresses it when
 * the reward is done. Show finds both components on the upper UI layer, puts on the look for the
 * chest kind and hands the drops to the HUD. The pieces are shared, so a reward already on the
 * screen has to finish before the box is changed.
 */
#include "game/ui/rewards/ChestRewardOverlay.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/GameUIController.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(BattlePassChestRewardOverlay, Component) {
    type.Field("gift", &BattlePassChestRewardOverlay::_gift)
        .Field("free", &BattlePassChestRewardOverlay::_free)
        .Field("gold", &BattlePassChestRewardOverlay::_gold)
        .Field("big", &BattlePassChestRewardOverlay::_big)
        .Field("body", &BattlePassChestRewardOverlay::_body)
        .Field("inside", &BattlePassChestRewardOverlay::_inside)
        .Field("box", &BattlePassChestRewardOverlay::_box)
        .Field("lid", &BattlePassChestRewardOverlay::_lid);
}

// Together with Look::Fields this describes how a look is stored: three pieces, each with sprite,
// position and size, and one height for the body.
void BattlePassChestRewardOverlay::Piece::Fields(RecordFields& f) {
    f("sprite", sprite)("position", position)("size", size);
}

void BattlePassChestRewardOverlay::Look::Fields(RecordFields& f) {
    f("inside", inside)("box", box)("lid", lid)("bottom", bottom);
}

void BattlePassChestRewardOverlay::Show(const Drops& drops, Base::Action<> onDone,
                                        Reward::DropManagement dropManagement, Ref<UiRect> chest, EChest kind) {
    GameUIController* hud = GameUIController::TryGet();
    // Without a HUD nothing can be shown, but the caller still gets its answer.
    if (!hud) {
        if (onDone) onDone();
        return;
    }
    // Has to come before the search below, whose result is used without a null check.
    hud->PrepareOverlay<RewardOverlay>();
    const SceneObject& overlays = hud->UIUpperLayer().Owner();
    // Show starts over from the top once the other reward is gone. The lambda copies its
    // arguments, as this call returns long before then.
    if (auto* other = overlays.FindInChildren<RewardOverlay>(true); other->IsShown()) // its box stays as it is
        return other->CallWhenGone([=] { Show(drops, onDone, dropManagement, chest, kind); });
    Ref<BattlePassChestRewardOverlay> box = overlays.FindInChildren<BattlePassChestRewardOverlay>(true);
    // Without the component the reward is still shown, only with the box as it is.
    if (box) box->PutOn(box->LookOf(kind));
    hud->ShowReward({.drops = drops,
                     .onDone =
                         [box, onDone = std::move(onDone)] {
                             // The gift look returns before the caller is answered. In the other
                             // order, a chest opened from `onDone` would lose its look at once.
                             if (box) box->PutOn(box->_gift);
                             if (onDone) onDone();
                         },
                     .dropManagement = dropManagement,
                     .title = LocaleLibrary::Text(kind == EChest::Big ? "windows.battlepass.bigPrize.title"
                                                                      : "overlays.battlePassChestReward.title"),
                     .showPresent = true,
                     .presentReference = chest});
}

auto BattlePassChestRewardOverlay::LookOf(EChest kind) const -> const Look& {
    // Whatever is neither Free nor Gold gets the big look.
    return kind == EChest::Free ? _free : kind == EChest::Gold ? _gold : _big;
}

void BattlePassChestRewardOverlay::PutOn(const Look& look) {
    const auto dress = [](Image& image, const Piece& piece) {
        image.SetSprite(piece.sprite);
        UiRect& rect = image.Owner().GetRect();
        rect.SetAnchoredPosition(piece.position);
        rect.SetSizeDelta(piece.size);
    };
    dress(*_inside, look.inside);
    dress(*_box, look.box);
    dress(*_lid, look.lid);
    // The body is always centred; only its height differs between looks.
    _body->SetAnchoredPosition({0, look.bottom});
}

} // namespace Quillmont::Game
