/*
 * Makes the bubbles of a location and decides which of them are seen. Create matches quests to
 * decors, partly asynchronously, and then makes a bubble for each decor and one for each cluster.
 * Show takes single bubbles or clusters by the zoom of the camera, and OnZoom swaps them when the
 * zoom crosses the limit. Which quest a bubble stands for is not stored but asked anew from the
 * progress of the player. The remembered state tells OnZoom whether there is anything to swap.
 */
#include "game/meta/home/DecorBubbles.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "game/shell/AppContent.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/home/TrashQuests.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/quests/QuestController.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"
#include <set>

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

void DecorCluster::Fields(RecordFields& fields) { fields("bubblePlace", BubblePlace)("icon", Icon)("decors", Decors); }

DecorBubble& DecorBubbles::Make() {
    DecorBubble& bubble = Assets::Get<Template>("DecorBubble")
                              ->Instantiate<DecorBubble>(AppContent::Get().Layers().decorBubbles.TryGet());
    bubble.Init();
    return bubble;
}

void DecorBubbles::Create(int locationId, const std::vector<SceneDecor*>& decors, const DecorClusters& clusters,
                          Done onDone) {
    // Places outside the hub get no bubbles, but the caller is still told that it is done.
    if (!SceneDecorController::IsHubLocation(locationId)) return onDone();
    Quests quests;
    for (const QuestChapterLibItem* chapter : Player::Get().HubQuests->Chapters())
        if (chapter->location == locationId)
            for (const QuestLibItem* quest : chapter->GetQuests())
                if (quest->GetQuestType(true) == EQuestType::Decorating) quests.push_back(quest);

    // Shared, because the callbacks that fill it may run after Create has returned.
    const auto found = std::make_shared<std::map<const QuestLibItem*, SceneDecor*>>();
    const auto process = std::make_shared<Core::ParallelProcess>();
    for (const QuestLibItem* quest : quests) {
        if (!quest->IsDecorTrashRemoval()) {
            // A quest with decor 0 matches nothing, and emplace keeps the first decor if several
            // have the same id.
            for (SceneDecor* decor : decors)
                if (quest->decor && decor->LibraryId() == quest->decor) found->emplace(quest, decor);
            continue;
        }
        process->AddAsyncAction([quest, decors, found](Done done) {
            TrashQuests::TryLoadDecorFromCutscene(*quest, decors, [=](SceneDecor* decor, std::vector<std::string>) {
                if (decor) found->emplace(quest, decor);
                // Called even when no decor was found; otherwise the parallel process would never
                // end and no bubble would be made.
                done();
            });
        });
    }
    // The lambda copies the decors and clusters, since the caller's references may be dead when
    // the last search ends.
    process->Execute(Bind(this, [=, this] {
        std::map<SceneDecor*, Quests> ofDecor;
        // Two passes put clearing before furnishing, which NextQuest relies on: a decor with
        // furnishing quest 12 and clearing quest 11 gets the list 11, 12. Within a pass the order
        // of the chapters stays.
        for (const bool isTrash : {true, false})
            for (const QuestLibItem* quest : quests)
                if (quest->IsDecorTrashRemoval() == isTrash && found->contains(quest))
                    ofDecor[found->at(quest)].push_back(quest);
        MakeAll(locationId, decors, clusters, ofDecor);
        onDone();
    }));
}

void DecorBubbles::MakeAll(int locationId, const std::vector<SceneDecor*>& decors, const DecorClusters& clusters,
                           const std::map<SceneDecor*, Quests>& quests) {
    for (SceneDecor* decor : decors) {
        const auto own = quests.find(decor);
        // A decor without quests gets a bubble too, with an empty list, so that it can be edited.
        _bubbles.push_back({locationId, *decor, Make(), own == quests.end() ? Quests() : own->second});
    }
    for (const DecorCluster& cluster : clusters) {
        // Members are picked from the bubbles made above, so the clusters have to come second.
        std::vector<Ref<DecorBubble>> members;
        for (const DecorBubbleInfo& info : _bubbles)
            for (const Ref<SceneDecor>& decor : cluster.Decors)
                if (decor == info.decor) members.push_back(info.Bubble);
        DecorBubble& bubble = Make();
        // Clusters are loaded once, here; single bubbles are loaded when shown, as their quest
        // changes.
        bubble.Load(std::move(members), *cluster.BubblePlace, cluster.Icon);
        _clusterBubbles[locationId].emplace_back(bubble);
    }
}

void DecorBubbles::Destroy() {
    for (const DecorBubbleInfo& info : _bubbles)
        if (info.Bubble) info.Bubble->Owner().Destroy();
    for (const auto& [location, bubbles] : _clusterBubbles)
        for (const Ref<DecorBubble>& bubble : bubbles)
            if (bubble) bubble->Owner().Destroy();
    _bubbles.clear();
    _clusterBubbles.clear();
    // Keeps OnZoom quiet until the next Show.
    _bubbleState = BubbleState::Hidden;
}

DecorBubbles::BubbleState DecorBubbles::GetZoomState() {
    // A larger zoom shows more of the place, and the limit itself counts as far away: with a
    // clusterZoom of 6, a zoom of 6 gives clusters and 5.9 gives bubbles.
    return CameraController::Get().Zoom() >= ControlLibrary::Client()->clusterZoom ? BubbleState::Clusters
                                                                                   : BubbleState::Bubbles;
}

std::vector<DecorBubbles::Active> DecorBubbles::GetActiveDecors(bool tellMissingIcons) {
    // Decors that can be edited come first, then those with a current quest. One decor may be in
    // both parts; whoever loads the bubbles in this order ends with the quest.
    std::vector<Active> active;
    std::set<int> withoutIcon;
    for (DecorBubbleInfo& info : _bubbles) {
        if (info.locationId != _locationId || !info.decor || !info.decor->CheckDecorItemsContainsDecor()) continue;
        if (info.decor->BubbleIco()) active.push_back({&info, nullptr});
        else if (const auto id = info.decor->LibraryId()) withoutIcon.insert(*id);
    }
    if (tellMissingIcons && !withoutIcon.empty()) {
        std::vector<std::string> ids;
        for (const int id : withoutIcon) ids.push_back(std::to_string(id));
        Core::Debug::LogWarning("bubbles are not shown for the decors without icons: " + Base::Join(ids, ","));
    }
    const QuestController* hub = Player::Get().HubQuests;
    if (!hub) return active;
    for (const QuestController::QuestItem& current : hub->CurrentQuests())
        for (DecorBubbleInfo& info : _bubbles)
            if (const QuestLibItem* quest = info.NextQuest(); quest && quest->id == current.id) {
                // The location is tested inside the match, so a quest whose bubble is elsewhere
                // ends its search without an entry. Each quest takes one bubble at most.
                if (info.locationId == _locationId) active.push_back({&info, quest});
                break;
            }
    return active;
}

/// One may clear a place, and the next furnish it.
const QuestLibItem* DecorBubbles::DecorBubbleInfo::NextQuest() const {
    const QuestController* hub = Player::Get().HubQuests;
    // Finished quests stay in the list and are passed over: of 11 and 12, the answer is 12 once 11
    // is complete, and null after both. Without hub quests the first one counts as open.
    const auto isOpen = [hub](const QuestLibItem* quest) { return !hub || !hub->IsQuestComplete(quest->id); };
    const auto next = std::ranges::find_if(UnfinishedQuests, isOpen);
    return next == UnfinishedQuests.end() ? nullptr : *next;
}

void DecorBubbles::Show(bool initial) {
    _bubbleState = GetZoomState();
    if (_bubbleState == BubbleState::Bubbles) ShowRegularBubbles();
    else ShowClusters(initial);
}

void DecorBubbles::ShowRegularBubbles() {
    for (const Active& active : GetActiveDecors(true)) {
        // Loaded before it is shown, because Show works out the notification from the decor and
        // the quest.
        active.info->Bubble->Load(*active.info->decor, active.quest);
        active.info->Bubble->Show();
    }
}

void DecorBubbles::ShowClusters(bool initial) {
    std::vector<DecorBubble*> bubbles;
    for (const Active& active : GetActiveDecors(false)) {
        DecorBubble& bubble = *active.info->Bubble;
        bubbles.push_back(&bubble);
        // At first the single bubbles are loaded but stay hidden, only so that the clusters can
        // read their notifications. After a zoom they still hold what ShowRegularBubbles gave
        // them.
        if (!initial) continue;
        bubble.Load(*active.info->decor, active.quest);
        bubble.UpdateNotification();
    }
    // A cluster with no active member stays hidden. For a location without clusters the brackets
    // add an empty list, and the loop does nothing.
    for (const Ref<DecorBubble>& cluster : _clusterBubbles[_locationId])
        if (cluster->CheckAnyRelatedBubblesActive(bubbles)) cluster->Show();
}

void DecorBubbles::Hide() {
    _bubbleState = BubbleState::Hidden;
    for (const DecorBubbleInfo& info : _bubbles) info.Bubble->Hide();
    // Single bubbles are hidden in all locations, clusters only in the present one, so this must
    // run while _locationId still names the place on show.
    for (const Ref<DecorBubble>& cluster : _clusterBubbles[_locationId]) cluster->Hide();
}

void DecorBubbles::OnZoom() {
    // Zooming never brings hidden bubbles back, and moving on the same side of the limit changes
    // nothing.
    if (_bubbleState == BubbleState::Hidden || _bubbleState == GetZoomState()) return;
    // Show only switches its own kind on, so the other kind has to go first.
    Hide();
    Show(false);
}

std::optional<Vec3> DecorBubbles::OutOfSight(const Camera& camera) const {
    std::optional<Vec3> first;
    for (const DecorBubbleInfo& info : _bubbles) {
        // Bubbles that are not ready are skipped before their place is read, as it may never have
        // been set. While clusters are shown, no single bubble is ready and the answer is empty.
        if (!info.Bubble->IsReadyForInteraction()) continue;
        const Vec3 place = info.Bubble->BubblePlace()->Position(), seen = camera.WorldToViewport(place);
        // One bubble in view is enough for an empty answer. The edges count as outside: (0.5, 1.2)
        // is out of sight, and so is (0.5, 1).
        if (seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1) return std::nullopt;
        if (!first) first = place;
    }
    return first;
}

DecorBubble* DecorBubbles::FindBubble(int questId) const {
    // Compares only the next open quest of each bubble, so a furnishing quest is not found while
    // the clearing before it is open. The bubble may be hidden.
    for (const DecorBubbleInfo& info : _bubbles)
        if (const QuestLibItem* quest = info.NextQuest(); quest && quest->id == questId) return info.Bubble.TryGet();
    return nullptr;
}

DecorBubble* DecorBubbles::FindBubble(std::string_view scenePath) const {
    // The first bubble with that path is taken, from whatever location; decors that are gone are
    // skipped.
    for (const DecorBubbleInfo& info : _bubbles)
        if (info.decor && info.decor->ScenePath() == scenePath) return info.Bubble.TryGet();
    return nullptr;
}

} // namespace Quillmont::Game
