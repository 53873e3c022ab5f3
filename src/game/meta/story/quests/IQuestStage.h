#pragma once
#include "base/Callback.h"
#include "base/Door.h"
#include "core/process/ProcessFactory.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/HomeLibraries.h"

namespace Quillmont::Game {

class ISceneDecor;
class QuestLibItem;
struct QuestStep;

/// What the story of quests asks of the places and of the dressing room. This one stands in for both: nothing is seen,
/// and every choice falls on what the player gets for nothing.
class IQuestStage : public Base::Door<IQuestStage> {
public:
    using Done = Base::Action<>;
    virtual ~IQuestStage() = default;

    /// To where the current quests are; at once when the player is there.
    virtual void GoToCurrentRange(Done onDone) { onDone(); }
    /// Is the player where this quest can tell its part? If not, that waits for the next screen.
    virtual bool CanTell(const QuestLibItem&) const { return true; }

    /// What else the player does once this dialogue is over, before the story goes on.
    virtual std::shared_ptr<Core::Process> AfterDialogue(const QuestStep&) {
        return Core::ProcessFactory::CreateEmpty();
    }

    /// For testers: the save is made as if the story had come to this quest. The game starts again after it.
    virtual void PrepareJump(int questId);
    /// Whether the story waits for the end of such a jump; then `onDone` hears of it.
    virtual bool TryFinishJump(const Done&) { return false; }

    // A place.

    virtual void UpdateDecorStates() {} ///< after a change of quests
    /// One of the two answers: the variant that the player keeps, or that they would rather think about it.
    virtual void ChooseDecor(const QuestLibItem& quest, ISceneDecor* decor, Base::Action<std::string> onSelectDone,
                             Done onSelectAborted);
    virtual void SwitchToDefaultState() {}
    virtual void ShowDecor(const DecorSkinLibItem&) {} ///< that the player has got without having chosen it

    // The dressing room. All of these concern whoever stands there.

    virtual bool IsDressing() const { return true; }
    virtual void PreInstantiateSkin(const NpcSkinLibItem&, Done onDone) { onDone(); }
    virtual void ShowQuestItems(const QuestLibItem& quest, Done onDone); ///< until the player has chosen one
    virtual void CharacterPlayDefaultEmotion() {}
    virtual void CharacterPlayIdleEmotion() {}
    virtual void ShowBodyPartAnimation(const NpcBodyPartLibItem&, Done onDone) { onDone(); }
    virtual void SetSkinFromRestore(const NpcSkinLibItem&) {}
    virtual void DeleteTempSkins() {}
    virtual void PlaySparkles() {} ///< their sound
};

} // namespace Quillmont::Game
