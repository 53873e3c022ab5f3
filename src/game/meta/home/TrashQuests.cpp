/*
 * Finds the decor that a trash-removing quest changes by reading the object paths in its cutscene
 * timelines, and uses this to bring old records up to date. Add puts a quest on a waiting list
 * shared by the whole program. CreateFixProcess later picks the quests of one location, and each
 * of its actions looks for the decor and passes it to Repair, which writes the record and takes
 * the quest off the list.
 */
#include "game/meta/home/TrashQuests.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include "game/meta/story/CutscenesController.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/save/PlayerData.h"
#include <set>

namespace Quillmont::Game::TrashQuests {

using namespace Platform;
using Core::Debug;
using Done = Base::Action<>;

namespace {

// Quests are held by address, so they must outlive the list.
std::vector<const QuestLibItem*>& Waiting() {
    static std::vector<const QuestLibItem*> quests;
    return quests;
}

struct Found {
    SceneDecor* decor = nullptr;
    std::vector<std::string> states;
};

Found FindIn(Timeline& timeline, const Decors& decors) {
    Found found;
    const TimelineInfoTrack* track = CutscenesController::FindInfoTrack(&timeline);
    if (!track) return found;
    // A path such as "A/B/C" is tried as "A", "A/B" and "A/B/C", and the first decor with an equal
    // ScenePath is kept. States are gathered from all entries, even after the decor is known.
    for (const TimelineInfoTrack::TLInfo& entry : track->info) {
        std::string path;
        for (const std::string& part : Base::Split(entry.bingingObject, '/')) {
            if (part.starts_with(SceneDecor::TRASH_PREFIX)) found.states.push_back(part);
            path += path.empty() ? part : "/" + part;
            if (found.decor) continue;
            for (SceneDecor* decor : decors)
                if (decor->ScenePath() == path) found.decor = decor;
        }
    }
    return found;
}

/// What the record should have said since the quest ended.
void Repair(const QuestLibItem& quest, SceneDecor* decor, std::vector<std::string> states) {
    // The quest stays on the waiting list in this case, so a later process for its location tries
    // again.
    if (!decor)
        return Debug::LogWarningFormat("trash could not be removed for the fix of the quest {0}: no decor", quest.id);
    Player& player = Player::Get();
    player.GetData().quests.completedQuests.push_back({quest.id, Save::QuestData::QuestState::After, {}});
    std::erase(Waiting(), &quest);
    const std::string state = decor->GetStateToLoad();
    // A decor that no longer shows trash keeps its state; only the quest is recorded as completed.
    if (!state.starts_with(SceneDecor::TRASH_PREFIX)) return;
    states.push_back(state);
    // The greatest state in text order wins. The present one takes part, so the record never moves
    // to one that sorts before it.
    player.Decor->SetState(decor->ScenePath(), *std::max_element(states.begin(), states.end()));
}

} // namespace

void TryLoadDecorFromCutscene(const QuestLibItem& quest, const Decors& decors, OnFound onDone) {
    const Core::BundleLibItem* item = quest.IsDecorTrashRemoval() ? quest.BundleLibItem() : nullptr;
    if (!item) return onDone(nullptr, {});
    PlaceBundles::Get().Open(*item, [&quest, decors, onDone](const PlaceBundles::BundleRef& bundle) {
        // Counts cutscene steps only, and counts them even when their timeline is missing: a
        // cutscene, another kind of step and a cutscene look for After_1 and After_2. Without a
        // bundle every step is skipped and the error below is reached. On each path onDone is
        // called once.
        int number = 0;
        for (const QuestStep& step : quest.after) {
            if (!bundle || step.GetQuestStepType() != QuestStep::QuestStepType::cutscene) continue;
            const auto timeline = bundle->Find<Timeline>("After_" + std::to_string(++number));
            if (!timeline) continue;
            const Found found = FindIn(*timeline, decors);
            if (found.decor) return onDone(found.decor, found.states);
        }
        Debug::LogErrorFormat("no decor linked to the trash-removal quest {0} could be taken from its cutscene",
                              quest.id);
        onDone(nullptr, {});
    });
}

void Add(const QuestLibItem& quest) {
    auto& waiting = Waiting();
    if (std::find(waiting.begin(), waiting.end(), &quest) == waiting.end()) waiting.push_back(&quest);
}

std::shared_ptr<Core::Process> CreateFixProcess(int locationId, const Decors& decors) {
    auto process = std::make_shared<Core::ParallelProcess>();
    // The loop only adds actions. Repair erases from the same list, so it must not run before the
    // loop is over.
    for (const QuestLibItem* quest : Waiting()) {
        const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest);
        if (!chapter || chapter->location != locationId) continue;
        // The decors are copied as bare pointers and have to live until the process has ended.
        // Done is called even when Repair gives up, or the process would wait forever.
        process->AddAsyncAction([quest, decors](Done done) {
            TryLoadDecorFromCutscene(*quest, decors, [quest, done](SceneDecor* decor, std::vector<std::string> states) {
                Repair(*quest, decor, std::move(states));
                done();
            });
        });
    }
    return process;
}

} // namespace Quillmont::Game::TrashQuests
