#pragma once
#include "core/process/ConditionalProcess.h"
#include "game/player/library/DialogLibrary.h"
#include "ui/framework/buttons/BaseButton.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game {

/// The button that skips a dialogue.
class DialogueSkipPanel final : public Ui::Panel {
    COMPONENT(DialogueSkipPanel)
};

/// Shows dialogues, one after another. Each ends once, whatever the player does meanwhile: what is asked for while it
/// goes, or for one that has gone, is passed over.
class DialogueController : public Platform::Component {
    COMPONENT(DialogueController)
public:
    using Done = Base::Action<>;

    Base::Event<bool, bool> OnDialogueHide; ///< whether it has hidden itself, and whether it was skipped

    virtual void Init() = 0; ///< once
    virtual void Load(const DialogLibItem* dialogue, bool needClose, bool canSkip);
    void Deactivate();
    virtual void Dispose();
    void DispatchDialogComplete(bool needClose, bool skipped) { OnDialogueHide.Raise(needClose, skipped); }
    bool CanSkip() const { return _canSkip; }

protected:
    DialogueController() = default;

    virtual void PrepareForActivation();
    virtual void Clear() = 0;
    // Each calls back once.
    virtual void AnimateShowBackground(Done onDone) { onDone(); }
    virtual void AnimateShowRest(Done onDone);
    virtual void AnimateHide(Done onDone);
    virtual void LoadCharacters(Done onDone) = 0;

    virtual void TryContinueDialogue() = 0;
    virtual void NextDialogue() = 0;
    virtual void LoadPhrase() = 0;

    void CompleteDialogue(bool skipped);
    void SkipDialog() { CompleteDialogue(true); }
    bool HasEnded() const { return _hasEnded; }

    const DialogLibItem* _dialogueLibItem = nullptr;
    int _previousDialogueLibItemId = 0;
    std::size_t _phraseIndex = 0; ///< of the next one
    int _textIndex = 0;           ///< phrases with a text so far
    bool _isActive = false;       ///< seen, with its people, so that the next dialogue goes on here

private:
    void Activate();
    void AskToSkip(Ui::BaseButton&);
    void Skip();
    void SkipBySkipper();
    void SetSkipper(bool isOn);

    Platform::Ref<DialogueSkipPanel> _skipPanel;
    Platform::Ref<Ui::BaseButton> _skipButton;
    bool _needClose = false, _canSkip = false;
    std::shared_ptr<Core::ConditionalProcess> _activateProcess;
    int _dialogues = 0; ///< counts them, so that a late skip does not end the next one
    bool _hasEnded = true;
    bool _isListening = false, _hasSkipper = false;
};

/// What viewers share that show a phrase until the player taps.
class TappedDialogueController : public DialogueController {
    COMPONENT(TappedDialogueController)
protected:
    TappedDialogueController() = default;

    virtual class PhrasePanel* ShownPanel() const = 0; ///< null before the first phrase
    virtual void ShowNextPageBtn() = 0;

    void PrepareForActivation() override;
    void Clear() override;
    void TryContinueDialogue() override;
    void NextDialogue() override;

private:
    void OnAvailable_SkipCutscene();
    int CountTexts() const;

    std::array<Base::Subscription, 3> _listening;
};

} // namespace Quillmont::Game
