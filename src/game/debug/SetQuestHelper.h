#pragma once
#include "game/meta/home/PlaceBundles.h"
#include "game/player/library/QuestLibraries.h"
#include "platform/animation/Timeline.h"
#include "platform/loop/Routine.h"

namespace Quillmont::Game {

class SceneDecor;

/// Takes the player to any quest, as if all before it had been played: first the save is made so, then the game starts
/// again, and behind a curtain everything that those quests do to the places passes by in a hurry.
class SetQuestHelper {
public:
    using Done = Base::Action<>;

    /// What the earlier quests give is the player's, and nothing else is.
    static void SetQuestData(int targetQuestId);
    /// After the restart: whether the story has to wait, because a jump is under way. `onDone` hears when that has
    /// ended, once.
    static bool TrySetQuest(const Done& onDone);

private:
    /// Something to pass by: a scene, a thing that is set up, or both.
    struct TimeLineData {
        std::shared_ptr<Platform::Timeline> TimelineAsset;
        Platform::Ref<SceneDecor> Decor;
        PlaceBundles::BundleRef bundle; ///< from which the scene came
    };
    struct Chapter {
        const QuestChapterLibItem* item;
        std::vector<const QuestLibItem*> quests;
    };

    static void GiveDecor(const QuestLibItem& quest);
    static void GiveClothes(const QuestLibItem& quest);
    static std::vector<Chapter> EarlierChapters(int questId);
    static Platform::Routine SetQuest(int questId, Done onDone);
    static Platform::Routine Replay(int questId);
    static Platform::Routine GetTimelines(const QuestLibItem& quest, std::vector<TimeLineData>& entries);
    static Platform::Routine PlayTimeline(const TimeLineData& entry);
    static Platform::Routine MoveToLocation(int locationId);
    static void CreateHackHider();
    static void DestroyHackHider();

    inline static int TargetQuestId = 0; ///< 0: no jump is to come
    inline static bool _isReplaying = false;
};

} // namespace Quillmont::Game
