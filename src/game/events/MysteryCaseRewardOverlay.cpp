/*
 * Shows the finds on the shared reward overlay with the big prize of hard money apart from the
 * rest. Show splits the drops for display and hands them to the HUD; if the overlay comes up at
 * once, SetApart and FillRows rearrange what it laid out, and Restore puts the rows back when the
 * rewards are done.
 */
#include "game/events/MysteryCaseRewardOverlay.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/GameUIController.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(MysteryCaseRewardOverlay, Component) {
    type.Field("drops", &MysteryCaseRewardOverlay::_drops)
        .Field("room", &MysteryCaseRewardOverlay::_room)
        .Field("roomBeside", &MysteryCaseRewardOverlay::_roomBeside);
}

void MysteryCaseRewardOverlay::Show(const Drops& drops, int grandPrize, Base::Action<> onDone) {
    GameUIController& hud = GameUIController::Get();
    Reward reward{.drops = drops, .onDone = std::move(onDone), .dropManagement = Reward::DropManagement::Fake};
    reward.title = LocaleLibrary::Text(grandPrize > 0 ? "overlays.mysteryCaseReward.withGrandPrizeTitle"
                                                      : "overlays.mysteryCaseReward.withoutGrandPrizeTitle");
    if (grandPrize == 0) return hud.ShowReward(std::move(reward));

    // With 150 hard money in `drops` and a grand prize of 100, `rest` keeps 50 and the prize gets
    // its own entry. If the prize is all of it, the entry left at 0 is erased.
    Drops rest = drops;
    rest.ChangeMoneyItem(CurrencyLibrary::HARD_ID, -grandPrize);
    std::erase_if(rest.money, [](const DropItem& money) { return money.value == 0; });
    reward.uiOnly = UIDrop::DatasOf(rest);
    const Drops::Items prize{DropItem::Money(CurrencyLibrary::HARD_ID, grandPrize)};
    const UIDrop::Data& last = reward.uiOnly.emplace_back(UIDrop::DatasOf(Drops(prize)).front());

    hud.PrepareOverlay<RewardOverlay>();
    const Ref<MysteryCaseRewardOverlay> place =
        hud.UIUpperLayer().Owner().FindInChildren<MysteryCaseRewardOverlay>(true);
    const bool comesNow = place && !hud.HasActiveOverlays(); // else it waits for its turn, and lies among the others
    if (comesNow)
        reward.onDone = [place, then = reward.onDone] {
            if (place) place->Restore();
            then();
        };
    // A copy, because `last` refers into `reward.uiOnly`, which is moved away by the next call.
    const UIDrop::Data apart = last;
    hud.ShowReward(std::move(reward));
    if (comesNow) place->SetApart(apart);
}

void MysteryCaseRewardOverlay::SetApart(const UIDrop::Data& prize) {
    _drops->SetParent(_roomBeside.TryGet(), false);
    // The loop goes on after a match: the rest may hold an equal amount, and the prize was
    // appended last.
    for (UIDrop* drop : _drops->Owner().FindAllInChildren<UIDrop>())
        if (drop->DropData().dropItem == prize.dropItem) _prize = drop;
    if (!_prize) return;
    _prize->GetTransform().SetParent(&GetTransform(), false);
    _prize->Owner().GetRect().SetAnchoredPosition({});
    FillRows();
    Loop::RunLayout();
}

/// In short rows the rest would be too small to see beside it.
void MysteryCaseRewardOverlay::FillRows() {
    constexpr std::size_t IN_ROW = 4;
    const std::vector<UIDrop*> rest = _drops->Owner().FindAllInChildren<UIDrop>();
    // Rounds up, with at least 4 in a row: 6 drops in 3 rows fill 4 and 2 and hide the third row,
    // while 10 in 2 rows give 5 each.
    const std::size_t rows = _drops->ChildCount(), inRow = std::max(IN_ROW, (rest.size() + rows - 1) / rows);
    for (std::size_t i = 0; i < rest.size(); ++i) rest[i]->GetTransform().SetParent(&_drops->Child(i / inRow), false);
    for (std::size_t row = 0; row < rows; ++row) _drops->Child(row).Owner().SetActive(row * inRow < rest.size());
}

void MysteryCaseRewardOverlay::Restore() {
    _drops->SetParent(_room.TryGet(), false);
    // The prize no longer lies under `_drops`, so it does not go back with the rows.
    if (_prize) _prize->Owner().Destroy();
}

} // namespace Quillmont::Game
