#pragma once
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/LayoutElement.h"
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// A filler that grows from its least width to the length of the bar. Values are measured from 0: the smallest one only
/// shortens the range.
class Progressbar : public Component {
    COMPONENT(Progressbar)
public:
    virtual void Load(float minValue, float maxValue);
    void UpdateValue(float value);
    void UpdateDeltaValue(float value) { UpdateValue(_currentValue + value); }
    void UpdateProgress(float progress);
    /// Follows by itself when its size has changed.
    void OnProgressBarSizeChanged();

    float CurrentValue() const { return _currentValue; }
    float CurrentProgress() const { return _currentProgress; } ///< 1 at most

protected:
    void OnAwake() override;
    void OnRectChanged() override { OnProgressBarSizeChanged(); }
    virtual void UpdateCounters() {}
    UiRect& FillerRect() const { return *_fillerTransform; }
    /// The filler's width for a value, also beyond the bar's end.
    float WidthFor(float value) const;

private:
    float Range() const { return _maxValue - _minValue; }
    void Redraw();

    Ref<UiRect> _fillerTransform;      ///< as long as the bar
    Ref<UiRect> _fillerImageTransform; ///< what grows
    Ref<LayoutElement> _fillerImageLayoutElement;
    float _actualProgressbarWidth = 0, _fillerImageMinWidth = 0;
    float _minValue = 0, _maxValue = 1;
    float _currentValue = 0, _currentProgress = 0;
    bool _loaded = false;
};

class QuestProgressbar final : public Progressbar {
    COMPONENT(QuestProgressbar)
public:
    UiRect& FillerTransform() const { return FillerRect(); }
    float GetXByValue(float value) const { return WidthFor(value); }
};

/// Cuts its filler and writes the percentage.
class ImageFilledProgressbar final : public Component {
    COMPONENT(ImageFilledProgressbar)
public:
    float Value() const { return _filler->Fill(); }
    void SetValue(float value);
    void SetLabel(float progressVal);
    void ForceComplete() { SetValue(1); }

protected:
    void OnAwake() override {
        if (!_isSet) SetValue(0);
    }

private:
    Ref<Image> _filler;
    Ref<Label> _progressLabel;
    bool _isSet = false;
};

/// Makes its sliced filler longer, from either side.
class SlicedFilledProgressbar final : public Component {
    COMPONENT(SlicedFilledProgressbar)
public:
    enum class EFillOrigin { Left = 0, Right = 1 };

    float Value() const { return _fillAmount; }
    void SetValue(float value);
    void ForceComplete() { SetValue(1); }

protected:
    void OnAwake() override;

private:
    void Resize();

    Ref<UiRect> _backgroundTransform;
    Ref<Image> _fillerImg;
    EFillOrigin _fillOrigin = EFillOrigin::Left;
    float _fillAmount = 0;
};

} // namespace Quillmont::Ui
