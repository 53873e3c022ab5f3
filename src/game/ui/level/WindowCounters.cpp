/*
 * Wires the counters of a window: a tap on hard currency opens the bank, a tap on lives opens the
 * purchase of lives. SetPlace stores where the player comes from, and the stored values are read
 * only at the tap on hard currency.
 */
#include "game/ui/level/WindowCounters.h"
#include "game/player/Player.h"
#include "game/player/economy/LiveController.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/ShopWindows.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;

DECLARE_COMPONENT(WindowCounters, Component) {
    type.Field("lives", &WindowCounters::_lives)
        .Field("soft", &WindowCounters::_soft)
        .Field("hard", &WindowCounters::_hard);
}

void WindowCounters::OnAwake() {
    if (_hard) _hard->AddClickListener(Bind(this, &WindowCounters::OnHardClick));
    if (_lives) _lives->AddClickListener(Bind(this, &WindowCounters::OnLivesClick));
    auto& window = *Owner().FindInParents<Ui::Window>();
    // The pointers have different types, so the list names their common base; without it the
    // element type could not be deduced.
    for (Ui::BasePanel* panel : std::initializer_list<Ui::BasePanel*>{_lives.TryGet(), _soft.TryGet(), _hard.TryGet()})
        if (panel) window.TakeAlong(*panel);
}

void WindowCounters::SetPlace(std::string bankPlaceTag, std::string metaPlaceTag, bool fromRestartWindow) {
    _bankPlaceTag = std::move(bankPlaceTag);
    _metaPlaceTag = std::move(metaPlaceTag);
    _fromRestartWindow = fromRestartWindow;
}

void WindowCounters::OnHardClick(Ui::BaseButton&) {
    OpenBankWindow(_bankPlaceTag, _metaPlaceTag, _fromRestartWindow, nullptr, false);
}

void WindowCounters::OnLivesClick(Ui::BaseButton&) {
    const LiveController& lives = *Player::Get().Lives;
    // Nothing opens while lives are infinite or full, as there is nothing to buy then.
    if (!lives.IsInfinite() && !lives.IsFull()) OpenLivesBuyWindow(nullptr, false);
}

} // namespace Quillmont::Game
