/*
 * Shows either the helpers or the doubled money, as HasFactorDrop() decides in Load(), and fades
 * the content out when the overlay hides.
 */
#include "game/ui/ending/WinStreakOverlay.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(WinStreakOverlay, Ui::Overlay) {
    type.Field("title", &WinStreakOverlay::_title)
        .Field("content", &WinStreakOverlay::_content)
        .Field("helpers", &WinStreakOverlay::_helpers)
        .Field("doubledMoney", &WinStreakOverlay::_doubledMoney);
}

void WinStreakOverlay::Load() {
    constexpr float DARK = 0.907f;
    Hider().ChangeTargetColor(Ui::WindowsHider::Shade(DARK));
    _title->SetText(LocaleLibrary::Text("overlays.winStreak.title"));
    // Hiding fades the content to 0, so an overlay that is loaded again would otherwise stay
    // empty.
    _content->alpha = 1;
    const bool doublesMoney = WinStreakController::HasFactorDrop();
    _doubledMoney->SetActive(doublesMoney);
    _helpers->SetActive(!doublesMoney);
}

void WinStreakOverlay::AnimateHideChildren() {
    constexpr float FADE_TIME = 0.175f, DARK_FADES_AT = 0.1f;
    _fade.Kill();
    _fade = Sequence::Create();
    _fade.Insert(0, Ui::DOFadeDbg(*_content, "WinStreakOverlay::AnimateHideChildren", 0, FADE_TIME));
    // Reported 0.1 s into a fade of 0.175 s, so whatever follows overlaps its last 0.075 s.
    _fade.InsertCallback(DARK_FADES_AT, Bind(this, [this] { OnAnimateHideDone(); }));
}

} // namespace Quillmont::Game
