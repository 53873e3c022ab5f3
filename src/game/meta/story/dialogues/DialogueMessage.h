#pragma once
#include "game/player/library/DialogLibrary.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

/// What a chat on the phone is made of.
namespace Quillmont::Game {

/// What somebody has written.
class DialogueMessage final : public Platform::Component {
    COMPONENT(DialogueMessage)
public:
    static constexpr float ShowDuration = 0.5f;

    void Set(const std::string& message, const std::string& name, std::shared_ptr<const Platform::Sprite> icon);
    Platform::Sequence Show(float delay, Base::Action<> onDone);
    void Dispose() { _tween.Kill(); }

private:
    void FitText();
    void ShowName(float delay);

    Platform::Ref<Platform::Image> _avatar;
    Platform::Ref<Platform::Label> _name, _message;
    Platform::Ref<Platform::UiRect> _nameBackground, _messageBackground; ///< the player's own have no name
    float _widest = 600;                                                 ///< of the bubble
    Platform::Sequence _tween;
};

/// One of the answers that the player chooses from. It reacts to one click.
class DialogueOption final : public Platform::Component {
    COMPONENT(DialogueOption)
public:
    using Listener = Base::Action<DialogueOption&>;

    Base::Event<DialogueOption&> OnHideDone;

    void SetPhrase(const DialogLibItem::Phrases& phrase, std::size_t phraseIndex, std::size_t choiceIndex);
    std::size_t ChoiceIdx() const { return _choiceIdx; }
    std::size_t PhraseIdx() const { return _phraseIdx; }
    const DialogLibItem::Phrases& Phrase() const { return _phrase; }

    void Show(float delay, Base::Action<> onDone);
    void SetClickListener(Listener onClick);
    void ClearClickListener();
    void Hide();
    void Dispose() { _tween.Kill(); }

private:
    void OnClick(Ui::BaseButton&);

    Platform::Ref<Platform::Label> _text;
    Platform::Ref<Ui::BaseButton> _button;
    Platform::Ref<Platform::Transform> _canvasGroup; ///< that grows and shrinks
    std::size_t _choiceIdx = 0, _phraseIdx = 0;
    DialogLibItem::Phrases _phrase;
    Platform::Tween _tween;
    Listener _onClick;
};

} // namespace Quillmont::Game
