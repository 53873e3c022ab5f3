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

template<class Do>
void WindowCounters::ForAll(Do&& act) {
    for (Ui::BasePanel* panel : std::initializer_list<Ui::BasePanel*>{_lives.TryGet(), _soft.TryGet(), _hard.TryGet()})
        if (panel) act(*panel);
}

void WindowCounters::SetPlace(std::string bankPlaceTag, std::string metaPlaceTag, bool fromRestartWindow) {
    _bankPlaceTag = std::move(bankPlaceTag);
    _metaPlaceTag = std::move(metaPlaceTag);
    _fromRestartWindow = fromRestartWindow;
}

void WindowCounters::Show() {
    if (_hard) {
        _hard->RemoveClickListener(Bind(this, &WindowCounters::OnHardClick));
        _hard->AddClickListener(Bind(this, &WindowCounters::OnHardClick));
    }
    if (_lives) {
        _lives->RemoveClickListener(Bind(this, &WindowCounters::OnLivesClick));
        _lives->AddClickListener(Bind(this, &WindowCounters::OnLivesClick));
    }
    ForAll([](Ui::BasePanel& panel) { panel.Show(); });
}

void WindowCounters::Hide() {
    ForAll([](Ui::BasePanel& panel) { panel.Hide(); });
}

void WindowCounters::Dispose() {
    ForAll([](Ui::BasePanel& panel) { panel.Dispose(); });
}

void WindowCounters::OnHardClick(Ui::BaseButton&) {
    OpenBankWindow(_bankPlaceTag, _metaPlaceTag, _fromRestartWindow, nullptr, false);
}

void WindowCounters::OnLivesClick(Ui::BaseButton&) {
    const LiveController& lives = *Player::Get().Lives;
    if (!lives.IsInfinite() && !lives.IsFull()) OpenLivesBuyWindow(nullptr, false);
}

} // namespace Quillmont::Game
