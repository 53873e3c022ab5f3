#include "game/meta/story/CurtainController.h"
#include "game/meta/story/IStoryGame.h"
#include "game/shell/windows/HomeWindows.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"
#include "ui/framework/RootContent.h"
#include "ui/framework/overlays/CutsceneHider.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

Transform* DialogLayer() {
    const auto* content = Ui::RootContent::TryGet();
    return content ? content->layerRefs.dialog.TryGet() : nullptr;
}

} // namespace

void HideBehindCaption(std::string_view info, Base::Action<> onHidden) {
    constexpr float LONGEST = 5, COMES = 1;
    if (Ui::HiderController::TryGet()) {
        Ui::CutsceneHider& hider = Ui::HiderController::Get().CreateCutsceneHider(LONGEST);
        hider.Load(Ui::EHiderLocale::SomeTimeLater);
        hider.Show();
    }
    Ui::DOVirtualDbg::DelayedCall(info, COMES, std::move(onHidden));
}

DECLARE_COMPONENT(SceneCurtain, Component) {
    type.Field("animationState", &SceneCurtain::_animationState);
    type.Field("skipButton", &SceneCurtain::_skipButton).Field("nextButton", &SceneCurtain::_nextButton);
}

void SceneCurtain::OnStart() {
    auto& actions = _animationState->statesEnterActions;
    actions.emplace("hidden", Bind(this, [this] { OnHide.Raise(); }));
    actions.emplace("shown", Bind(this, [this] { OnShow.Raise(); }));
    if (_skipButton) _skipButton->AddClickListener(Bind(this, &SceneCurtain::AskToSkip));
    if (_nextButton) _nextButton->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnNext.Raise(); }));
}

void SceneCurtain::OnDestroyed() {
    if (std::exchange(_skipperHandlerAdded, false))
        IStoryGame::Get().RemoveSkipHandler(Bind(this, &SceneCurtain::AskToSkipByWidget), IStoryGame::ESkip::SkipBtn);
}

void SceneCurtain::Show(bool showsSkip, bool now) {
    if (now) _animationState->animator->Play("shown", 0);
    _animationState->animator->SetBool("needShow", true);
    if (_nextButton) _nextButton->Owner().SetActive(true);
    SetSkipButton(showsSkip);
}

void SceneCurtain::Hide() {
    ForgetSkip();
    _animationState->animator->SetBool("needShow", false);
    if (_nextButton) _nextButton->Owner().SetActive(false);
    SetSkipButton(false);
}

bool SceneCurtain::IsShown() const { return !_nextButton || _nextButton->Owner().IsActive(); }

void SceneCurtain::SetSkipButton(bool isShown) {
    if (!_skipButton) return;
    _skipButton->Owner().SetActive(isShown);
    SyncSkipperWidget();
}

void SceneCurtain::SyncSkipperWidget() {
    const bool isShown = _skipButton->Owner().IsActive();
    if (std::exchange(_skipperHandlerAdded, isShown) == isShown) return;
    const Base::Action<> handler = Bind(this, &SceneCurtain::AskToSkipByWidget);
    if (isShown) IStoryGame::Get().AddSkipHandler(handler, IStoryGame::ESkip::SkipBtn);
    else IStoryGame::Get().RemoveSkipHandler(handler, IStoryGame::ESkip::SkipBtn);
}

void SceneCurtain::AskToSkip(Ui::BaseButton&) {
    if (Transform* dialog = DialogLayer()) {
        _dialogSiblingIndex = dialog->SiblingIndex();
        if (const auto& lower = Ui::RootContent::Get().layerRefs.uiLower)
            dialog->SetSiblingIndex(lower->SiblingIndex() + 1);
    }
    OpenSkipQuestWindow(Bind(this, &SceneCurtain::ResetDialogSiblingIndex),
                        Bind(this, [this, scene = _scenes] { Skip(scene); }), false);
}

void SceneCurtain::ResetDialogSiblingIndex() {
    if (Transform* dialog = DialogLayer()) dialog->SetSiblingIndex(_dialogSiblingIndex);
}

void SceneCurtain::Skip(int scene) {
    ResetDialogSiblingIndex();
    if (scene != _scenes) return;
    HideBehindCaption("SceneCurtain::Skip", Bind(this, [this, scene] {
                          if (scene == _scenes) OnSkip.Raise();
                      }));
}

CurtainController::CurtainController(Transform& root)
    : _curtain(Assets::Get<Template>("Curtain")->Instantiate<SceneCurtain>(&root)) {
    if (const SceneObject* separator = _curtain->Owner().FindChild("Separator")) _separator = separator->Find<Image>();
}

void CurtainController::Dispose() {
    Deactivate();
    if (_curtain) std::exchange(_curtain, {})->Owner().Destroy();
    ReleaseInstance();
}

void CurtainController::HideCurtain() {
    _curtain->Hide();
    IStoryGame::Get().StopTrackingCurrentSplitModeController();
}

void CurtainController::ShowSkipButton() {
    showSkipBtn = true;
    _curtain->ShowSkipButton();
}

void CurtainController::Activate() {
    if (std::exchange(_isActive, true)) return;
    const auto forward = [this](Base::Event<>& from, Base::Event<>& to) {
        return from.Subscribe(Bind(this, [&to] { to.Raise(); }));
    };
    _forwarded = {forward(_curtain->OnShow, OnCurtainShown), forward(_curtain->OnHide, OnCurtainHided),
                  forward(_curtain->OnSkip, OnSkip), forward(_curtain->OnNext, OnNext)};
}

void CurtainController::Deactivate() {
    _isActive = false;
    _forwarded = {};
}

} // namespace Quillmont::Game
