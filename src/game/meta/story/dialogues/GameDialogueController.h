#pragma once
#include "game/meta/story/dialogues/DialogCharacter.h"
#include "game/meta/story/dialogues/DialogueController.h"
#include "game/meta/story/dialogues/DialoguePhrasePanel.h"
#include "game/ui/CharacterProjection.h"

namespace Quillmont::Game {

/// Two people talk to each other; whoever speaks is seen.
class GameDialogueController final : public TappedDialogueController {
    COMPONENT(GameDialogueController)
public:
    void Init() override { _phrasePanel->Init(); }
    void Load(const DialogLibItem* dialogue, bool needClose, bool canSkip) override;
    void Dispose() override;

private:
    void Clear() override;
    void AnimateShowBackground(Done onDone) override;
    void AnimateShowRest(Done onDone) override;
    void AnimateHide(Done onDone) override;
    void LoadCharacters(Done onDone) override;
    void LoadPhrase() override;
    PhrasePanel* ShownPanel() const override { return _phrasePanel.TryGet(); }
    void ShowNextPageBtn() override { _phrasePanel->ShowNextPageBtn(); }

    /// Whatever the player has just looked at lies out of focus behind them; without a place, the picture of the game.
    void ShowRoom();
    void FadeToNextSpeaker(); ///< whoever has spoken is seen a little longer, as a picture
    void ShowSpeaker(DialogCharacter& slot, const DialogLibItem::Phrases& phrase);
    void LogFirstDialogue() const;

    Platform::Ref<Platform::CanvasGroup> _canvasGroup;
    Platform::Ref<Platform::Image> _chapterBg;
    Platform::Ref<Platform::RawImage> _room;
    Platform::Ref<DialogCharacter> _leftCharacter, _rightCharacter;
    Platform::Ref<Platform::RawImage> _characterProjection, _lastSpeaker;
    Platform::Ref<DialoguePhrasePanel> _phrasePanel;
    int _lastPhraseNpcId = 0;
    std::unique_ptr<CharacterProjection> _renderHandler;
};

} // namespace Quillmont::Game
