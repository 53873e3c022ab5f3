/*
 * Loads the bundle with a quest's scenes and those of the people in its dialogues, and holds them
 * until Release or Clear. Requests for the same scenes share one load, whose waiting callbacks lie
 * in _waiting until OnLoaded. A failed load of scenes is reported to the player and tried again,
 * whereas one of people does not hold the story up. Scenes are kept by bundle and people by quest.
 */
#include "game/meta/story/quests/QuestBundles.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "core/scheduler/Juggler.h"
#include "game/people/IPeopleGame.h"
#include "game/player/library/DialogLibrary.h"
#include "game/player/library/QuestLibraries.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/loop/Loop.h"
#include <set>

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

void QuestBundles::Load(const QuestLibItem& quest, Done onDone) {
    const Core::BundleLibItem* item = quest.BundleLibItem();
    // A quest without a usable bundle goes on at once, and nothing is stored for it.
    if (!item || item->bundleFile().binary.empty()) {
        Debug::LogWarningFormat(
            item ? "QuestsCutscenesController -> LoadQuestBundle: can't find file in bundle for quest id: {0}"
                 : "QuestsCutscenesController -> LoadQuestBundle: can't find bundle for quest id: {0}",
            quest.id);
        return onDone();
    }
    if (_loaded.contains(item->id)) return onDone();
    std::vector<Done>& waiting = _waiting[item->id];
    waiting.push_back(std::move(onDone));
    // Only the first in the list starts a request. If three quests ask for one bundle, it is
    // loaded once and all three hear of it in OnLoaded.
    if (waiting.size() == 1) Request(*item);
}

void QuestBundles::Request(const Core::BundleLibItem& item) {
    // Without a people game a null bundle is stored. It counts as loaded, so those who wait go on
    // and later calls return at once.
    if (!IPeopleGame::TryGet()) return OnLoaded(item, nullptr);
    IPeopleGame::Get().LoadBundle(item, Bind(this, [this, &item](std::shared_ptr<Bundle> bundle) {
                                      if (bundle) return OnLoaded(item, std::move(bundle));
                                      Debug::LogWarningFormat("ALERT: quest. bundle id: {0}", item.id);
                                      // The waiting list is kept while the alert is open, so
                                      // further calls of Load just join it. The same request is
                                      // then repeated after a frame, as often as it fails.
                                      OpenInternetAlertWindow(Bind(this,
                                                                   [this, &item] {
                                                                       Core::Juggler::InvokeAfterWaitFrame(
                                                                           Bind(this, [this, &item] { Request(item); }),
                                                                           0);
                                                                   }),
                                                              true);
                                  }));
}

void QuestBundles::OnLoaded(const Core::BundleLibItem& item, std::shared_ptr<Bundle> bundle) {
    // The list is taken out before anybody is called, so a callback may use Load or Clear without
    // changing what is being walked through. The bundle is stored first, so that Find already
    // gives it to them.
    const auto waiting = _waiting.extract(item.id);
    if (waiting.empty()) return; // nobody wants it any more
    _loaded[item.id] = std::move(bundle);
    for (const Done& done : waiting.mapped()) Loop::Guard("a quest that waits for its scenes", done);
}

void QuestBundles::LoadPeople(const QuestLibItem& quest, Done onDone) {
    if (_people.contains(quest.id) || !IPeopleGame::TryGet()) return onDone();
    // The empty entry marks the quest as requested. A second call therefore returns at once, even
    // while the bundles are still on their way.
    _people[quest.id];
    // A set, because several members may share a bundle and each should be loaded once. SMS
    // dialogues add nobody to it.
    std::set<const Core::BundleLibItem*> bundles;
    for (const std::vector<QuestStep>* steps : {&quest.before, &quest.after})
        for (const QuestStep& step : *steps)
            if (const DialogLibItem* dialogue = step.Dialogue();
                dialogue && dialogue->type != DialogLibItem::DIALOGUE_TYPE_SMS)
                for (const DialogLibItem::Members& member : dialogue->members)
                    if (const NpcLibItem* npc = NpcLibrary::Get().GetItem(member.npc))
                        bundles.insert(npc->BaseAssetBundle());
    const auto all = std::make_shared<Core::ParallelProcess>();
    for (const Core::BundleLibItem* item : bundles)
        if (item)
            all->AddAsyncAction([this, life = LifeToken(), item, id = quest.id](Done done) {
                IPeopleGame::Get().LoadBundle(*item, [this, life, id, done](std::shared_ptr<Bundle> bundle) {
                    // A bundle that arrives after Release or Clear finds no entry and is not kept.
                    // done runs in either case, or the parallel process would never end.
                    if (!life.expired() && _people.contains(id)) _people[id].push_back(std::move(bundle));
                    done();
                });
            });
    all->Execute(std::move(onDone));
}

std::shared_ptr<Bundle> QuestBundles::Find(const QuestLibItem& quest) const {
    // Null means either that the scenes are not loaded or that they were stored as null.
    const auto found = _loaded.find(quest.bundle);
    return found == _loaded.end() ? nullptr : found->second;
}

// Gives up only this object's share; whoever got a bundle from Find keeps it alive. A load of
// scenes that is still under way is not cancelled.
void QuestBundles::Release(const QuestLibItem& quest) {
    _loaded.erase(quest.bundle);
    _people.erase(quest.id);
}

void QuestBundles::Clear() {
    // Those still in _waiting are not called; a late OnLoaded would find no list and store
    // nothing.
    DropCallbacks();
    _loaded.clear();
    _people.clear();
    _waiting.clear();
}

} // namespace Quillmont::Game
