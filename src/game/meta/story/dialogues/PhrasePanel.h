#pragma once
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game {

/// A box with what somebody says. One phrase fades into the next, and a sign tells that a tap goes on.
class PhrasePanel : public Platform::Component {
    COMPONENT(PhrasePanel)
public:
    using Done = Base::Action<>;

    void SetPhraseText(const std::string& text);
    /// Ends a change of the text at once; false when there was none.
    bool CheckPhraseTextEnd();
    void ShowNextPageBtn();
    void HideNextPageBtn();
    virtual void Clear();

protected:
    PhrasePanel() = default;
    /// How long the motions last, against those of the usual panel.
    void AnimateShow(float pace, Done onDone);
    void AnimateHide(float pace, Done onDone);

private:
    void KillTextChange();

    Platform::Ref<Platform::Transform> _txtBgTransform;
    Platform::Ref<Platform::CanvasGroup> _canvasGroup;
    Platform::Ref<Platform::CanvasGroup> _textGroup; ///< comes with the panel, while changes fade the text itself
    Platform::Ref<Platform::Label> _phraseText;
    Platform::Ref<Platform::Image> _btnNextPageIcon;
    Platform::Sequence _textSequence, _animationSequence;
};

/// Over the head of whoever speaks, or beside a portrait.
class BubbleDialoguePhrasePanel final : public PhrasePanel {
    COMPONENT(BubbleDialoguePhrasePanel)
public:
    void Init() { Owner().SetActive(false); }
    void Show(Done onDone) { AnimateShow(PACE, std::move(onDone)); }
    void Hide(Done onDone) { AnimateHide(PACE, std::move(onDone)); }
    /// Without a sprite the picture stays.
    void SetCharacter(const std::string& name, std::shared_ptr<const Platform::Sprite> sprite);

private:
    static constexpr float PACE = 0.5f;

    Platform::Ref<Platform::Image> _image;
    Platform::Ref<Platform::Label> _name;
};

} // namespace Quillmont::Game
