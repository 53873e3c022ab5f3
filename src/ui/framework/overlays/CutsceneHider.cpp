/*
 * Shows a captioned curtain and hides an older one before a new one is made. Load stores the
 * caption and the callbacks that Show and Hide use, so it has to come first. HiderController keeps
 * the current curtain and a timer, and the timer ends in the same Hide as an explicit call.
 */
#include "ui/framework/overlays/CutsceneHider.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(CutsceneHider, Component) {
    type.Field("animator", &CutsceneHider::_animator).Field("text", &CutsceneHider::_text);
}

void CutsceneHider::Load(std::string_view text, Action<> onShow, Action<> onHide) {
    _text->SetText(text);
    _onShow = std::move(onShow);
    _onHide = std::move(onHide);
}

void CutsceneHider::Load(EHiderLocale text, Action<> onShow, Action<> onHide) {
    constexpr const char* TEXTS[] = {"cutsceneHider", "fewhoursearlier", "tobecontinued", "stillsometimelater",
                                     "andstill"};
    const auto index = static_cast<std::size_t>(text);
    // An index past the table yields an empty caption instead of a read out of bounds; 2 looks up
    // "overlays.tobecontinued".
    Load(index < std::size(TEXTS) ? IUiGame::Get().Text("overlays." + std::string(TEXTS[index])) : std::string(),
         std::move(onShow), std::move(onHide));
}

void CutsceneHider::Show() {
    _animator->Play("Show");
    _onShow();
}

void CutsceneHider::Hide() {
    _animator->Play("Hide");
    // _onHide runs at once, while the object lives another HIDE_TIME so that its animation can
    // play.
    DOVirtualDbg::DelayedCall("CutsceneHider::Hide", HIDE_TIME, Bind(this, [this] { Owner().Destroy(); }))
        .SetTarget(*this); // the game may end meanwhile
    _onHide();
}

CutsceneHider& HiderController::CreateCutsceneHider(float delay) {
    Hide();
    _hider = Assets::Get<Template>("CutsceneHider")->Instantiate<CutsceneHider>(_layer.TryGet());
    _autoCloseTween =
        DOVirtualDbg::DelayedCall("HiderController::CreateCutsceneHider", delay, Bind(this, &HiderController::Hide));
    return *_hider;
}

void HiderController::Hide() {
    _autoCloseTween.Kill();
    // Emptied before the curtain hides, so that an onHide callback that asks for a new curtain
    // doesn't meet the old one.
    const Ref<CutsceneHider> hider = std::exchange(_hider, nullptr);
    if (hider) hider->Hide();
}

void HiderController::Dispose() {
    Hide();
    ReleaseInstance();
}

} // namespace Quillmont::Ui
