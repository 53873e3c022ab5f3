#pragma once
#include "game/meta/story/dialogues/PhrasePanel.h"

namespace Quillmont::Game {

/// Below the two who talk to each other, with the name of whoever speaks on a plate over its edge.
class DialoguePhrasePanel final : public PhrasePanel {
    COMPONENT(DialoguePhrasePanel)
public:
    Base::Event<> OnShow, OnHide; ///< it has come, or gone

    void Init();
    void Show(Done onDone);
    void Hide(Done onDone);

    void SetName(bool isLeft, const std::string& name) { _names[isLeft] = name; }
    /// The plate of whoever stands there; on wide screens the box also makes room for them.
    void ShowName(bool isLeft);
    void ShowDescriptionPanel(); ///< what a tap does
    void HideDescriptionPanel();
    void Clear() override;

private:
    void OnShowAnimationComplete() { OnShow.Raise(); }
    void OnHideAnimationComplete() { OnHide.Raise(); }

    /// Slides out of the box and back into it.
    class NamePanel {
    public:
        void Init(float transitionTime);
        void SetName(const std::string& name) { _nameLabel->SetText(name); }
        void Show();
        void Hide();
        void ResetPosition();
        void Fields(Platform::RecordFields& f);

    private:
        Platform::Tween MoveTo(float y, std::string_view debugInfo);

        Platform::Ref<Platform::Label> _nameLabel;
        Platform::Ref<Platform::UiRect> _rectTransform;
        Platform::Tween _nameTween;
        float _visibleY = 0, _hiddenY = 0;
        float _transitionTime = 0;
    };
    /// On wide screens the plate stands on the far side of the box.
    NamePanel& PanelOf(bool isLeft);
    void SetOffsets(bool isLeft);
    void OnScreenChanged();

    NamePanel _leftNamePanel, _rightNamePanel;
    Platform::Ref<Platform::Label> _description;
    float _characterSideOffset = 0, _otherSideOffset = 0;
    Platform::Tween _descriptionTween;
    std::array<std::string, 2> _names; ///< of the one on the right and the one on the left
    std::optional<bool> _speaker;      ///< whether it is the one on the left
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
