/*
 * Fades a random hint in and out and animates a loading caption beside it. ChooseHint sets
 * _canvasGroup and _imageTransform to whatever was picked, and the show and hide sequences work on
 * these two without knowing which kind it is. LoaderText is independent of that and runs its own
 * routine.
 */
#include "ui/framework/overlays/HintOverlay.h"
#include "base/Random.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(HintOverlay, Component) {
    type.Field("hintPlace", &HintOverlay::_hintPlace)
        .Field("shadowCanvas", &HintOverlay::_shadowCanvas)
        .Field("pictureImage", &HintOverlay::_pictureImage)
        .Field("hintTemplates", &HintOverlay::_hintTemplates)
        .Field("picSprites", &HintOverlay::_picSprites);
}

void HintOverlay::ChooseHint() {
    // A hint left from an earlier call is removed here too, because the hide sequence that would
    // remove it may be killed before it completes.
    _hintPlace->Owner().DestroyChildren();
    const auto templates = _hintTemplates.size(), all = templates + _picSprites.size();
    // One draw covers both lists, templates first: with 3 templates and 2 pictures, 1 is template
    // 1 and 4 is picture 4 - 3 = 1.
    const auto chosen = static_cast<std::size_t>(Base::Random::Shared().Range(0, static_cast<int>(all)));
    if (chosen < templates) {
        _canvasGroup = _hintPlace->Owner().Get<CanvasGroup>();
        _imageTransform = _hintTemplates[chosen]->Instantiate(_hintPlace.TryGet()).GetTransform();
    } else {
        _canvasGroup = _shadowCanvas;
        _pictureImage->SetSprite(_picSprites.at(chosen - templates));
        _imageTransform = _shadowCanvas->GetTransform();
    }
}

void HintOverlay::ShowHint(SceneObject& loaderText, Action<> onDone) {
    _loaderText = loaderText;
    ChooseHint();
    loaderText.SetActive(true);
    // A hide still under way must not complete now, or it would destroy the hint just made.
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.Append(DOFadeDbg(*_canvasGroup, "HintOverlay::ShowHint", 1, 0.5f))
        .Join(DOScaleDbg(*_imageTransform, "HintOverlay::ShowHint(2)", 1, 0.5f).SetEase(Ease(EEase::OutBack, 1.5f)))
        .OnComplete(std::move(onDone));
}

void HintOverlay::HideHint() {
    _sequence.Kill();
    if (_loaderText) _loaderText->SetActive(false);
    // Nothing has been chosen yet, or the hint is gone: there is nothing to fade.
    if (!_canvasGroup || !_imageTransform) return;
    _sequence = Sequence::Create();
    _sequence.Append(DOFadeDbg(*_canvasGroup, "HintOverlay::HideHint", 0, 0.3f))
        .Join(DOScaleDbg(*_imageTransform, "HintOverlay::HideHint(2)", 0.7f, 0.3f))
        .OnComplete(Bind(this, [this] { _hintPlace->Owner().DestroyChildren(); }));
}

DECLARE_COMPONENT(LoaderText, Component) { type.Field("loaderText", &LoaderText::_loaderText); }

void LoaderText::StartLoading() {
    _loaderText->SetText(IUiGame::Get().Text("overlays.loader.title"));
    Owner().SetActive(true);
    // Stopped first, so that a second start doesn't leave two routines adding dots to one label.
    StopRoutine(_loadingRoutine);
    _loadingRoutine = StartRoutine(AddDots(*this));
}

void LoaderText::StopLoading() {
    StopRoutine(_loadingRoutine);
    Owner().SetActive(false);
}

Routine LoaderText::AddDots(LoaderText& text) {
    constexpr int MOST = 3;
    while (true) {
        co_await Wait{0.5f};
        // Runs 0, 1, 2, 3 and back to 0, one step each half second.
        text._loadingDotCount = text._loadingDotCount >= MOST ? 0 : text._loadingDotCount + 1;
        const std::string dots(static_cast<std::size_t>(text._loadingDotCount), '.');
        text._loaderText->SetText(IUiGame::Get().Text("overlays.loader.title") + dots);
    }
}

} // namespace Quillmont::Ui
