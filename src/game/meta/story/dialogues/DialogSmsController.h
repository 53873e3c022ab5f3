#pragma once
#include "game/meta/story/dialogues/DialogueController.h"
#include "game/meta/story/dialogues/DialogueMessage.h"
#include "platform/animation/Animator.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/ScrollView.h"

namespace Quillmont::Game {

/// A chat on the phone. Messages arrive one after another; where the first member has more than one text, the player
/// chooses, and whoever answers has a text for each choice.
class DialogSmsController final : public DialogueController {
    COMPONENT(DialogSmsController)
public:
    void Init() override;

private:
    /// The chat as it lies on upright or on wide screens.
    struct OrientationContent {
        Platform::Ref<Platform::Transform> headerParent, lowerTextParent;
        Platform::Ref<Platform::SceneObject> background;
        Platform::Ref<Platform::UiRect> answerGroup;
        Platform::Ref<Platform::ColumnLayout> messageGroup;
        Platform::Ref<Platform::CanvasGroup> messageCanvasGroup;
        Platform::Ref<Platform::ScrollView> scroll;
        Platform::Ref<Ui::BaseButton> scrollButton;
        void Fields(Platform::RecordFields& f);
    };
    using Phrase = DialogLibItem::Phrases;

    void PrepareForActivation() override;
    void Clear() override;
    void AnimateShowBackground(Done onDone) override;
    void AnimateHide(Done onDone) override;
    void TryContinueDialogue() override { NextDialogue(); }
    void NextDialogue() override;
    void LoadCharacters(Done onDone) override;
    void LoadCharacter(int npcId, Done onDone);
    void LoadPhrase() override;

    void ShowPhrase(const Phrase& phrase, std::size_t message, Done onDone);
    void ShowOptions(const Phrase& phrase);
    void OnOptionsShown();
    void OnChoiceDone(DialogueOption& option);
    void OnOptionHidden(DialogueOption& option);
    void OnContinueButtonClick(Ui::BaseButton&);
    void WaitForDialogueComplete();
    void UpdateTime();
    std::array<Ui::BaseButton*, 3> TapButtons() const;
    void StopListening();
    void Turn();
    void ScrollDown();
    void SetMessagePadding(float padding);
    void ToggleSelectionBlinking(bool isOn, bool fromClear);
    void Blink();

    std::shared_ptr<const Platform::Template> _optionTemplate, _mainMessageTemplate, _otherMessageTemplate;
    Platform::Ref<Platform::Transform> _phone, _header, _lowerTextGroup;
    Platform::Ref<Ui::BaseButton> _continueButton;
    Platform::Ref<Platform::Label> _time, _continue, _selectAnswer;
    Platform::Ref<Platform::Animator> _continueAnimator;
    Platform::Ref<Platform::SceneObject> _continueArrow;
    OrientationContent _verticalContent, _horizontalContent, _enabledContent;
    Platform::Tween _timeTween, _scrollDownTween, _selectionTween, _showingMessageTween, _selectionStartTween;
    std::vector<Platform::Ref<DialogueOption>> _dialogueOptions;
    std::map<int, std::shared_ptr<const Platform::Sprite>> _characterIcons;
    int _mainNpcId = 0;
    std::size_t _lastChoice = 0;   ///< holds for later dialogues, too
    std::optional<Phrase> _chosen; ///< shown when the other answers have gone
    Base::Subscription _skipped, _screenChanged;
};

} // namespace Quillmont::Game
