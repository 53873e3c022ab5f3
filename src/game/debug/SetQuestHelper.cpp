/*
 * Jumps to a quest in two steps that share static state. SetQuestData rebuilds what the player
 * owns from the preceding quests and remembers the target; TrySetQuest later takes that target and
 * starts one routine. The routine goes through the earlier chapters in order, moves to the place
 * of each, collects its timelines and skips through them, then moves to the target's own place.
 * The target is held in memory only, so both steps have to happen in the same process. Callbacks
 * of the game are turned into operations that the routines can wait for.
 */
#include "game/debug/SetQuestHelper.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "game/meta/home/LocationScreen.h"
#include "game/meta/home/SceneDecor.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/story/quests/IQuestStage.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/NpcController.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/AppContent.h"
#include "game/shell/IGameScreens.h"
#include "platform/scene/Scene.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

namespace {

// The hider is created and found again by this name alone.
constexpr const char* HIDER = "HackHider";

/// Lets a routine wait for whoever calls back.
template<class Begin>
std::shared_ptr<AsyncOperation> Await(Begin begin) {
    // The callback shares ownership, so the operation outlives whichever side lets go first. It
    // exists before begin runs, because begin may call back at once, as Open does without an item.
    auto operation = std::make_shared<AsyncOperation>();
    begin([operation] { operation->Finish(); });
    return operation;
}

/// A bundle that may take its time; whoever waits for it may be gone by then.
struct Opening {
    std::shared_ptr<PlaceBundles::BundleRef> bundle = std::make_shared<PlaceBundles::BundleRef>();
    std::shared_ptr<AsyncOperation> end;
};

// A missing item ends at once and leaves the reference empty, so callers must test the bundle
// after waiting. The callback holds the shared place and not the Opening, which may be gone when
// the answer comes.
Opening Open(const Core::BundleLibItem* item) {
    Opening opening;
    opening.end = Await([&](const Base::Action<>& done) {
        if (!item) return done();
        PlaceBundles::Get().Open(*item, [place = opening.bundle, done](const PlaceBundles::BundleRef& opened) {
            *place = opened;
            // Only after the reference is stored, since this wakes the one who reads it.
            done();
        });
    });
    return opening;
}

} // namespace

// --- The save, before the restart

void SetQuestHelper::SetQuestData(int targetQuestId) {
    TargetQuestId = targetQuestId;
    // A flag left from an unfinished jump would make TrySetQuest answer true without starting the
    // new one.
    _isReplaying = false;
    Player& player = Player::Get();
    // Everything is taken away before the gifts are handed out; the other way round the gifts
    // would go too.
    for (const NpcLibItem& npc : NpcLibrary::Get().EnumerateItems()) player.Npc->RemoveSkins(npc.id);
    player.Decor->RemoveSkins();
    for (const int id : player.Quests->GetPrecedingQuestIds(targetQuestId)) {
        const QuestLibItem* quest = QuestLibrary::Get().GetItem(id);
        if (!quest) continue;
        GiveDecor(*quest);
        GiveClothes(*quest);
    }
}

void SetQuestHelper::GiveDecor(const QuestLibItem& quest) {
    const DecorLibItem* decor = quest.DecorItem();
    if (!decor) return;
    // All default skins are given, but only the first is put up. Without any, the state of the
    // decor stays as it was.
    const auto free = DecorSkinLibrary::Get().EnumerateDefaultSkinsForDecor(decor->id);
    for (const DecorSkinLibItem* skin : free) Player::Get().Decor->AddSkin(decor->scenePath, skin->systemId);
    if (!free.empty()) Player::Get().Decor->SetState(decor->scenePath, free.front()->systemId);
}

/// Of several for one part of the body the last one is worn.
void SetQuestHelper::GiveClothes(const QuestLibItem& quest) {
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest.id);
    const LocationLibItem* location = chapter ? chapter->LocationLib() : nullptr;
    if (!location) return;
    NpcController& people = *Player::Get().Npc;
    // 0 means that nothing is to be put on after the loop. With makeup 11, 12, 13 of which 13 is
    // paid, the player gets 11 and 12 and wears 12; in a dressing setup each of the two is put on
    // as it is given.
    int last = 0;
    for (const int id : quest.makeup) {
        const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(id);
        if (!skin || skin->IsPaid()) continue;
        people.AddSkin(location->npc, id);
        if (quest.IsDressingSetup()) people.SetSkin(location->npc, id);
        else last = id;
    }
    if (last != 0) people.SetSkin(location->npc, last);
}

// --- The places, after it

bool SetQuestHelper::TrySetQuest(const Done& onDone) {
    if (_isReplaying) return true; // each place that it comes through asks again
    if (TargetQuestId == 0) return false;
    // Set before the routine starts, so that places entered on the way are told to wait and do not
    // start a second jump.
    _isReplaying = true;
    // The exchange uses the target up, so one call of SetQuestData leads to one jump. Only the
    // onDone handed over here is called; those of calls made during the replay are not kept.
    Core::Juggler::StartRoutine(SetQuest(std::exchange(TargetQuestId, 0), onDone));
    return true;
}

// Groups the quests by chapter and then sorts the chapters. If quests 1, 2, 3 belong to chapters
// B, A, B, the groups are B with 1 and 3, and A with 2; sorting puts A first if it is the earlier
// one, and the quests within a group keep their order.
std::vector<SetQuestHelper::Chapter> SetQuestHelper::EarlierChapters(int questId) {
    std::vector<Chapter> chapters;
    for (const int id : Player::Get().Quests->GetPrecedingQuestIds(questId)) {
        const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(id);
        auto place = std::ranges::find(chapters, chapter, &Chapter::item);
        // Inserting may move the whole vector, so the iterator that comes back replaces the old
        // one.
        if (place == chapters.end()) place = chapters.insert(place, {chapter, {}});
        place->quests.push_back(QuestLibrary::Get().GetItem(id));
    }
    std::ranges::stable_sort(
        chapters, {}, [](const Chapter& chapter) { return QuestChapterLibrary::Get().GetItemOrder(*chapter.item); });
    return chapters;
}

// Both parameters are taken by value, because the routine runs on after TrySetQuest has returned.
Routine SetQuestHelper::SetQuest(int questId, Done onDone) {
    CreateHackHider();
    try {
        co_await Replay(questId);
    } catch (...) {
        _isReplaying = false; // or no place would ever go on with the story again
        throw;
    }
    DestroyHackHider();
    // Cleared before onDone, so that whoever asks TrySetQuest from there is no longer told to
    // wait.
    _isReplaying = false;
    onDone();
}

Routine SetQuestHelper::Replay(int questId) {
    Debug::Log(Base::Format("<color=black>SetQuestHelper.SetQuest {0}</color>", questId));
    const int finalLocation = QuestChapterLibrary::Get().GetByQuest(questId)->location;
    Player::Get().Quests->SetQuest(questId);
    const std::vector<Chapter> chapters = EarlierChapters(questId);
    for (const Chapter& chapter : chapters) {
        // The move comes first, as GetTimelines asks SceneDecorController for the decor and would
        // otherwise ask while the previous place is shown.
        co_await MoveToLocation(chapter.item->location);
        std::vector<TimeLineData> entries;
        for (const QuestLibItem* quest : chapter.quests) co_await GetTimelines(*quest, entries);
        for (const TimeLineData& entry : entries) co_await PlayTimeline(entry);
    }
    if (auto* place = LocationScreen::TryGet()) place->EnableSceneCamera();
    Debug::Log("<color=black>SetQuestHelper.OnPlayTimelinesDone</color>");
    co_await MoveToLocation(finalLocation);
}

Routine SetQuestHelper::GetTimelines(const QuestLibItem& quest, std::vector<TimeLineData>& entries) {
    const auto add = [&](const PlaceBundles::BundleRef& bundle, const std::vector<QuestStep>& steps, const char* name) {
        // Counts cutscenes, not steps: a cutscene, another kind of step and a cutscene give
        // Before_1 and Before_2. A title that is missing is logged and still uses up its number.
        int count = 0;
        for (const QuestStep& step : steps) {
            if (step.GetQuestStepType() != QuestStep::QuestStepType::cutscene) continue;
            const std::string title = name + Base::ToText(++count);
            // The entry takes a bundle reference along, because story ends with this routine and
            // the timelines are played after it.
            if (auto timeline = bundle->Find<Timeline>(title)) entries.push_back({std::move(timeline), {}, bundle});
            else Debug::LogErrorFormat("GetTimelines Quest {0} {1} not found", quest.id, title);
        }
    };
    const Opening story = Open(quest.BundleLibItem());
    co_await story.end;
    if (*story.bundle) {
        add(*story.bundle, quest.before, "Before_");
        add(*story.bundle, quest.after, "After_");
    }
    const DecorLibItem* decor = quest.DecorItem();
    SceneDecor* thing = decor ? SceneDecorController::Get().FindDecor(decor) : nullptr;
    const auto* skin = thing ? DecorSkinLibrary::Get().GetItem(decor->id, SceneDecor::DEFAULT_VAR_STATE) : nullptr;
    if (!skin) co_return;
    const Opening things = Open(DecorSkinLibrary::FindBundleById(decor->id, SceneDecor::DEFAULT_VAR_STATE));
    co_await things.end;
    const PlaceBundles::BundleRef& bundle = *things.bundle;
    // Setup_1 may be missing; the entry then has no timeline, and PlayTimeline only restores the
    // decor.
    if (bundle) entries.push_back({bundle->Find<Timeline>("Setup_1"), *thing, bundle});
}

Routine SetQuestHelper::PlayTimeline(const TimeLineData& entry) {
    if (entry.TimelineAsset) {
        const auto player = QuestsCutscenesController::CreateCutscenesController(entry.TimelineAsset->Name());
        IQuestStage::Get().UpdateDecorStates();
        const auto played = Await([&](const Done& done) { player->SkipCutsceneDebug(entry.TimelineAsset, done); });
        co_await played;
        IQuestStage::Get().UpdateDecorStates();
        player->Dispose();
    }
    if (entry.Decor) {
        const auto restored = Await([&](const Done& done) { entry.Decor->RestoreDecor(done); });
        co_await restored;
    }
    // Even an entry with nothing to do gives up the rest of its frame, so a chapter is spread over
    // at least as many frames as it has entries.
    co_await EndOfFrame{};
}

Routine SetQuestHelper::MoveToLocation(int locationId) {
    constexpr float REST = 0.8f;
    Player::Get().CurrentLocationId = locationId;
    co_await Wait{REST};
    // Gives 0 if there is no location screen or another screen is the current one.
    const auto isThere = [] {
        const LocationScreen* place = LocationScreen::TryGet();
        const bool isShown = place && IGameScreens::Get().CurrentScreen() == place;
        return isShown ? place->CurrentLocationId() : 0;
    };
    // Chapters that follow each other in one place cost only the rest, not another switch.
    if (isThere() == locationId) co_return;
    auto params = std::make_shared<LocationScreenParamsForLoad>();
    params->locationId = locationId;
    const auto moved =
        Await([&](const Done& done) { IGameScreens::Get().SwitchToScreen(ScreenNames::LOCATION, true, params, done); });
    co_await moved;
    // Goes up through Replay to SetQuest, which clears the flag and throws it on. Asked for 3
    // while no place is shown, the text says 0 instead of 3.
    if (const int reached = isThere(); reached != locationId)
        throw Base::Error(Base::Format("Switched to location {0} instead of {1}", reached, locationId));
}

// --- The curtain

void SetQuestHelper::CreateHackHider() {
    constexpr int ORDER = 1000;
    constexpr float BEAT = 0.3f;
    // One that still stands goes first, since a name shared by two could not tell them apart.
    DestroyHackHider();
    UiRect& hider = SceneObject::Create(HIDER, &AppContent::Get().UiCanvas().GetTransform()).GetRect();
    // Anchors at both corners and no extra size make it fill its parent.
    hider.SetAnchors({0, 0}, {1, 1});
    hider.SetSizeDelta({0, 0});
    Canvas& canvas = hider.Owner().Add<Canvas>();
    canvas.SetOwnOrder(true);
    canvas.SetOrder(ORDER);
    hider.Owner().Add<Image>().SetColor({0, 0.24f, 0.3f, 0.8f});
    Label& text = SceneObject::Create("Text", &hider).Add<Label>();
    text.SetFontSize(90);
    text.SetWraps(false);
    text.SetText("ХАК ИДЕТ");
    Sequence beat = Sequence::Create();
    // Up to 1.1 and back to 1, at 0.3 each way, so one beat takes 0.6.
    beat.Append(Ui::DOScaleDbg(text.GetTransform(), "SetQuestHelper", 1.1f, BEAT).SetEase(EEase::InOutSine))
        .Append(Ui::DOScaleDbg(text.GetTransform(), "SetQuestHelper", 1, BEAT).SetEase(EEase::InOutSine))
        .SetLoops(-1);
}

void SetQuestHelper::DestroyHackHider() {
    // Without a hider nothing happens, so this can be called at any time.
    if (SceneObject* hider = Scenes::FindObject(HIDER)) hider->Destroy();
}

} // namespace Quillmont::Game
