#pragma once
#include "base/Instance.h"
#include "game/meta/story/dialogues/DialogueController.h"
#include <deque>

namespace Quillmont::Game {

/// Shows the dialogues of the story, one at a time, each in the viewer of its type.
class GameDialogueManager final : public Base::Instance<GameDialogueManager>, public Base::Trackable {
public:
    using Done = Base::Action<>;

    explicit GameDialogueManager(Platform::Transform& dialoguesLayer);
    ~GameDialogueManager() { Dispose(); }
    void Dispose(); ///< whoever waits for a dialogue hears nothing more

    Base::Event<const DialogLibItem&> OnDialogueHide;
    Base::Event<> OnDialoguesComplete; ///< one has ended, and none waits

    /// Now, or after those that wait. Without `needClose` the viewer stays for one that follows. `onDone` runs while
    /// the dialogue is still the present one; at once for one that is shown or waits already.
    void ShowDialogue(const DialogLibItem* dialogue, bool needClose, Done onDone, bool canSkip);
    bool HasActiveDialogue() const { return static_cast<bool>(_currentDialogueViewer); }
    DialogueController* CommonDialogue() const { return _commonDialogue.TryGet(); }

private:
    struct ShowDialogueProcess {
        const DialogLibItem* dialogItem;
        bool needClose, canSkip;
        Done onDone;
        double start = 0;
        float firstTap = 0; ///< seconds until then; 0 when there was none
        int tapCount = 0;
    };

    DialogueController* ViewerOf(const DialogLibItem& dialogue) const;
    void Begin(ShowDialogueProcess dialogue);
    void End(bool needClose, bool skipped);
    void CountTap();

    Platform::Ref<DialogueController> _commonDialogue, _bubbleDialogue, _smsDialogue;
    std::deque<ShowDialogueProcess> _pendingDialogues;
    std::optional<ShowDialogueProcess> _currentShowDialogueProcess;
    Platform::Ref<DialogueController> _currentDialogueViewer;
    bool _hasOwnCurtain = false; ///< nobody else had shown it
    Base::Subscription _ended, _taps;
};

} // namespace Quillmont::Game
