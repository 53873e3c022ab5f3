/*
 * Turns values into the width or the fill of a bar. `Progressbar` measures its rects first, then
 * scales progress into the space above the filler's least width, and measures again when its rect
 * changes. The other two are independent of it and take a fraction directly.
 */
#include "ui/framework/widgets/Progressbars.h"
#include "base/Log.h"
#include "base/Text.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(Progressbar, Component) {
    type.Field("fillerTransform", &Progressbar::_fillerTransform)
        .Field("fillerImageTransform", &Progressbar::_fillerImageTransform)
        .Field("fillerImageLayoutElement", &Progressbar::_fillerImageLayoutElement);
}
DECLARE_COMPONENT(QuestProgressbar, Progressbar) {}

void Progressbar::OnAwake() {
    OnProgressBarSizeChanged();
    WantRectChanges();
}

// A bar of 200 with a least width of 20 leaves 180 to grow in, so half progress gives 0.5 * 180 +
// 20 = 110.
void Progressbar::OnProgressBarSizeChanged() {
    _fillerImageMinWidth = _fillerImageLayoutElement->MinSize().x;
    _actualProgressbarWidth = _fillerTransform->Size().x - _fillerImageMinWidth;
    if (_loaded) Redraw();
}

// Does not redraw: the filler follows with the next update or change of size.
void Progressbar::Load(float minValue, float maxValue) {
    _minValue = minValue;
    _maxValue = maxValue;
    _loaded = true;
    UpdateCounters();
}

/// Nothing to do counts as done.
void Progressbar::UpdateValue(float value) {
    _currentValue = value;
    // The least value is not subtracted: from 10 to 30, a value of 15 gives 15 / 20 = 0.75.
    UpdateProgress(Range() > 0 ? value / Range() : 1);
}

void Progressbar::UpdateProgress(float progress) {
    _currentProgress = progress;
    Redraw();
}

void Progressbar::Redraw() {
    // Only progress is capped. `_currentValue` keeps the excess, so later deltas count from the
    // real value.
    _currentProgress = std::min(_currentProgress, 1.0f);
    _fillerImageTransform->SetSizeDelta(
        {_currentProgress * _actualProgressbarWidth + _fillerImageMinWidth, _fillerImageTransform->SizeDelta().y});
    UpdateCounters();
}

// Not capped: with 180 to grow in, a least width of 20 and a range of 10, the value 12 gives 236.
float Progressbar::WidthFor(float value) const {
    return _fillerImageMinWidth + (Range() > 0 ? _actualProgressbarWidth / Range() * value : _actualProgressbarWidth);
}

DECLARE_COMPONENT(ImageFilledProgressbar, Component) {
    type.Field("filler", &ImageFilledProgressbar::_filler)
        .Field("progressLabel", &ImageFilledProgressbar::_progressLabel);
}

void ImageFilledProgressbar::SetValue(float value) {
    // Keeps `OnAwake` from resetting a value that was set earlier.
    _isSet = true;
    _filler->SetFill(value);
    SetLabel(value);
}

void ImageFilledProgressbar::SetLabel(float progressVal) {
    // The cast cuts off: 0.999 shows 99%.
    _progressLabel->SetText(Base::Format("{0}%", static_cast<int>(progressVal * 100)));
}

DECLARE_COMPONENT(SlicedFilledProgressbar, Component) {
    type.Field("backgroundTransform", &SlicedFilledProgressbar::_backgroundTransform)
        .Field("fillerImg", &SlicedFilledProgressbar::_fillerImg)
        .Field("fillOrigin", &SlicedFilledProgressbar::_fillOrigin)
        .Field("fillAmount", &SlicedFilledProgressbar::_fillAmount);
}

void SlicedFilledProgressbar::OnAwake() {
    if (_fillerImg && _backgroundTransform) {
        const bool isRight = _fillOrigin == EFillOrigin::Right;
        UiRect& filler = _fillerImg->Owner().GetRect();
        // The pivot lies on the side where filling starts, so that edge stays put while the width
        // changes.
        filler.SetPivot({isRight ? 1.0f : 0.0f, filler.Pivot().y});
        filler.SetAnchoredPosition(
            {isRight ? _backgroundTransform->SizeDelta().x * 0.5f : 0, filler.AnchoredPosition().y});
    }
    Resize();
}

void SlicedFilledProgressbar::SetValue(float value) {
    _fillAmount = value;
    Resize();
}

// The amount is not capped: 1.5 on a background of 200 gives 300.
void SlicedFilledProgressbar::Resize() {
    if (!_backgroundTransform || !_fillerImg) {
        const char* missing = _backgroundTransform ? "_fillerImg" : "_backgroundTransform";
        return Base::Log::Warning(
            Base::Format("SlicedFilledProgressbar::OnChanged_FillAmount - NullReferenceException - {0}", missing));
    }
    UiRect& filler = _fillerImg->Owner().GetRect();
    filler.SetSizeDelta({_backgroundTransform->SizeDelta().x * _fillAmount, filler.SizeDelta().y});
}

} // namespace Quillmont::Ui
