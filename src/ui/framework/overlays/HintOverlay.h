#pragma once
#include "platform/draw/Canvas.h"
#include "platform/scene/Template.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Shows something worth knowing while the game loads.
class HintOverlay final : public Component {
    COMPONENT(HintOverlay)
public:
    /// A hint at random: one of the templates or one of the pictures. `loaderText` is seen as long.
    void ShowHint(SceneObject& loaderText, Action<> onDone);
    void HideHint();

private:
    void ChooseHint();

    Ref<Transform> _hintPlace;
    Ref<CanvasGroup> _shadowCanvas;
    Ref<Image> _pictureImage;
    std::vector<std::shared_ptr<Template>> _hintTemplates;
    std::vector<std::shared_ptr<const Sprite>> _picSprites;

    Ref<SceneObject> _loaderText;
    Ref<CanvasGroup> _canvasGroup; ///< of the hint that was chosen
    Ref<Transform> _imageTransform;
    Sequence _sequence;
};

/// "Loading", and dots that come and go.
class LoaderText final : public Component {
    COMPONENT(LoaderText)
public:
    void StartLoading();
    void StopLoading();

private:
    static Routine AddDots(LoaderText& text);

    Ref<Label> _loaderText;
    int _loadingDotCount = 0;
    RoutineHandle _loadingRoutine;
};

} // namespace Quillmont::Ui
