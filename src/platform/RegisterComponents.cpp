/*
 * Hands the static type descriptor of each component class listed here, from scene basics through
 * drawing, input, animation and sound to the user interface, to ComponentTypes::Add, one after
 * another in the order of the list.
 */
#include "platform/RegisterComponents.h"
#include "platform/animation/Animator.h"
#include "platform/animation/TimelinePlayer.h"
#include "platform/audio/AudioSource.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/LineRenderer.h"
#include "platform/draw/SortingGroup.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/draw/TrailRenderer.h"
#include "platform/input/HitArea.h"
#include "platform/particles/ParticleSystem.h"
#include "platform/scene/Transform.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasScaler.h"
#include "platform/ui/DropDown.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Fitters.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/LayoutElement.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/RawImage.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Scrollbar.h"
#include "platform/ui/Slider.h"
#include "platform/ui/TextInput.h"
#include "platform/ui/Toggle.h"
#include "platform/video/VideoPlayer.h"

namespace Quillmont::Platform {

// Keeps no record of having run, so a second call passes the whole list to ComponentTypes::Add
// again. A new component class needs its header above and its own entry in the list to be
// registered from here.
void RegisterComponents() {
    // The list holds pointers because an initializer list cannot hold references, and this way the
    // descriptors are not copied into it. It is built in full before the loop body first runs, so
    // all the StaticType() calls are done before the first type is added.
    for (const ComponentType* type : {
             &Transform::StaticType(),
             &UiRect::StaticType(),
             &Camera::StaticType(),
             &SpriteRenderer::StaticType(),
             &LineRenderer::StaticType(),
             &TrailRenderer::StaticType(),
             &ParticleSystem::StaticType(),
             &SortingGroup::StaticType(),
             &Canvas::StaticType(),
             &CanvasGroup::StaticType(),
             &Mask::StaticType(),
             &BoxArea::StaticType(),
             &PolygonArea::StaticType(),
             &SceneTouches::StaticType(),
             &Animator::StaticType(),
             &TimelinePlayer::StaticType(),
             &AudioSource::StaticType(),
             &CanvasScaler::StaticType(),
             &EventSystem::StaticType(),
             &Image::StaticType(),
             &RawImage::StaticType(),
             &Label::StaticType(),
             &Button::StaticType(),
             &Toggle::StaticType(),
             &Slider::StaticType(),
             &Scrollbar::StaticType(),
             &ScrollView::StaticType(),
             &DropDown::StaticType(),
             &TextInput::StaticType(),
             &VideoPlayer::StaticType(),
             &LayoutElement::StaticType(),
             &RowLayout::StaticType(),
             &ColumnLayout::StaticType(),
             &GridLayout::StaticType(),
             &SizeFitter::StaticType(),
             &AspectFitter::StaticType(),
         })
        ComponentTypes::Add(*type);
}

} // namespace Quillmont::Platform
