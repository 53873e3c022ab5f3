#pragma once
#include "game/meta/story/dialogues/DialogueController.h"
#include "game/meta/story/dialogues/PhrasePanel.h"
#include "game/player/library/CharacterLibraries.h"

namespace Quillmont::Game {

/// What people say, or what is written on Rosemary's labels, in bubbles over the place. Whoever the place belongs to
/// has one bubble, all others share the second, which shows their portrait.
class BubbleDialogueController final : public TappedDialogueController {
    COMPONENT(BubbleDialogueController)
public:
    void Init() override;
    void Dispose() override;

private:
    struct Speaker {
        const NpcLibItem* npc = nullptr;
        std::shared_ptr<const Platform::Sprite> sprite;
    };

    void Clear() override;
    void AnimateShowBackground(Done onDone) override;
    void AnimateHide(Done onDone) override;
    void LoadCharacters(Done onDone) override;
    void LoadCharacter(const NpcLibItem& npc, Done onDone);
    void LoadPhrase() override;
    /// Null: none of them.
    void ShowOnly(BubbleDialoguePhrasePanel* bubble, Done onDone);
    PhrasePanel* ShownPanel() const override { return _lastPanel.TryGet(); }
    void ShowNextPageBtn() override;

    Platform::Ref<Ui::BaseButton> _nextButton;
    Platform::Ref<BubbleDialoguePhrasePanel> _currentCharacterPanel, _otherCharacterPanel;
    Platform::Ref<BubbleDialoguePhrasePanel> _lastPanel; ///< that showed the last phrase
    std::shared_ptr<Core::Process> _change; ///< from one bubble to the other
    int _currentCharacter = 0, _lastCharacterId = 0;
    std::map<int, Speaker> _characters;
};

} // namespace Quillmont::Game
