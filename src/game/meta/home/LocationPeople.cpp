/*
 * Loads the characters of a place, stands them on anchors and keeps track of them while they come
 * and go. _npcHandlers holds who is here, _savedCharacterPositions the anchors with their
 * positions before any heels, and _characterInfoCache the poses to return to. LoadNpcs fills the
 * first two, so it has to run before the methods that work on them. PlayDuring then starts the
 * emotions and remembers where they leave everybody.
 */
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/LocationScreen.h"
#include "game/meta/home/WaitingPlace.h"
#include "game/meta/story/NpcsManager.h"
#include "game/player/Player.h"
#include "game/player/quests/QuestController.h"
#include "platform/loop/Loop.h"
// Who is at home.

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Core::Debug;
using Core::ParallelProcess;

namespace {

constexpr int AT_HOME_EVERYWHERE = 1; ///< the person whose story it is

const QuestChapterLibItem* CurrentChapter() {
    const QuestController* quests = Player::Get().Quests;
    return quests ? quests->CurrentChapter() : nullptr;
}

/// Null for those who stand where they belong.
const WaitingPlace* WaitingPlaceOf(const SceneCharacter& character) {
    // A character without a library item, without a parent or under a place that is not taken
    // counts as standing where it belongs.
    const Transform* point = character.LibItem() ? character.GetTransform().Parent() : nullptr;
    const auto* waiting = point ? point->Owner().Find<WaitingPlace>() : nullptr;
    return waiting && waiting->IsTaken() ? waiting : nullptr;
}

/// Who stands beside somebody looks at them, who is alone to the right.
void FaceEachOther(const std::vector<SceneCharacter*>& people) {
    constexpr float BESIDE = 3;
    // At x 0, 2 and 4 the first looks right; the second has both neighbours at distance 2 and
    // turns to the one listed first. Somebody 3 or more away does not count, so way stays 3 and
    // the angle 0.
    for (SceneCharacter* one : people) {
        float way = BESIDE;
        for (const SceneCharacter* other : people) {
            const float there = other->GetTransform().Position().x - one->GetTransform().Position().x;
            if (other != one && std::abs(there) < std::abs(way)) way = there;
        }
        Vec3 angles = one->GetTransform().LocalAngles();
        angles.y = way < 0 ? 180 : 0;
        one->GetTransform().SetLocalAngles(angles);
    }
}

} // namespace

void LocationScreen::LoadNpcsStorage(Done onDone) {
    // onDone is not called while the application quits, so whatever waits for it does not start.
    if (Loop::IsQuitting()) return Debug::Log("LoadNpcsStorage return on isAppQuitting");
    if (auto* storage = NpcsStorage::TryGet())
        storage->LoadCurrentLocationCharacters(_targetLocationId, CurrentChapter(), std::move(onDone));
    else onDone();
}

std::vector<const NpcLibItem*> LocationScreen::ListPeople() {
    std::vector<const NpcLibItem*> people;
    const auto add = [&people](const NpcLibItem* npc) {
        // False also for somebody already in the list. Such a guest is not noted in
        // _guestCharacters, so OnQuestComplete does not send away a person who is at home here.
        if (!npc || std::find(people.begin(), people.end(), npc) != people.end()) return false;
        people.push_back(npc);
        return true;
    };
    if (const LocationLibItem* location = LocationLibrary::Get().GetItem(_targetLocationId)) add(location->Npc());
    add(NpcLibrary::Get().GetItem(AT_HOME_EVERYWHERE));
    const QuestChapterLibItem* chapter = CurrentChapter();
    if (!chapter || chapter->location != _targetLocationId) return people;
    for (const Guest& guest : chapter->guestCharacters)
        if (guest.ShouldBePresent() && add(NpcLibrary::Get().GetItem(guest.npc))) _guestCharacters.push_back(guest);
    return people;
}

void LocationScreen::LoadNpcs(Done onDone) {
    if (Loop::IsQuitting()) return Debug::Log("LocationScreen LoadNpcs return on isAppQuitting");
    NpcsManager* manager = NpcsManager::TryGet();
    if (!manager || !NpcsStorage::TryGet()) return onDone();
    manager->HideAll([] {});
    const auto process = std::make_shared<ParallelProcess>();
    for (const NpcLibItem* npc : ListPeople()) {
        Transform& anchor = NpcsManager::GetParent(npc->scenePath, _currentArtScene->CharactersRoot().GetTransform());
        // The position is saved before heels lift the anchor; LiftByShoes and LiftOf measure from
        // it.
        _savedCharacterPositions[npc->id] = {anchor, anchor.Position()};
        process->AddAsyncAction(Bind(this, [this, npc](Done done) { LoadNpc(*npc, std::move(done)); }));
    }
    process->Execute(std::move(onDone));
}

void LocationScreen::LoadNpc(const NpcLibItem& npc, Done onDone) {
    Transform& anchor = *_savedCharacterPositions.at(npc.id).first;
    NpcsStorage::Get().GetSceneCharacter(npc.id, NpcsStorage::NpcType::Scene, anchor, *this,
                                         Bind(this, [this, &npc, onDone](const HandlerRef& handler) {
                                             // Listed before the character is loaded, so
                                             // FindHandler can find those who are still being
                                             // dressed.
                                             _npcHandlers.push_back(handler);
                                             LoadCharacter(handler, npc, onDone);
                                         }));
}

void LocationScreen::LoadCharacter(const HandlerRef& handler, const NpcLibItem& npc, Done onDone) {
    SceneCharacter* character = handler->Character();
    if (!character) return onDone();
    // The character may be gone when loading ends. onDone is called all the same, since LoadNpcs
    // waits for each person.
    const auto stand = [this, character = Ref<SceneCharacter>(character), &npc, onDone] {
        if (character) LiftByShoes(*character, npc.id);
        onDone();
    };
    // First, since the visit may be over before the call below returns.
    if (auto* manager = NpcsManager::TryGet()) manager->AddNpcController(character->Owner(), npc);
    character->Load(npc.id, SceneCharacter::State::During, Bind(this, stand), true);
}

/// Heels stand on the floor, not in it.
void LocationScreen::LiftByShoes(const SceneCharacter& character, int npcId) {
    const auto saved = _savedCharacterPositions.find(npcId);
    if (saved == _savedCharacterPositions.end() || !saved->second.first) return;
    const float height = character.ShoesHeight() * character.GetTransform().WorldScale().y;
    // Counted from the saved position, not from the present one, so repeated calls do not add up.
    // Shoes of 0.1 at scale 2 lift by 0.2; a later pair of 0.05 leaves 0.1, not 0.3.
    saved->second.first->SetPosition(saved->second.second + Vec3{0, height, 0});
}

/// By the heels that somebody wears now; they may be others when they come back.
Vec3 LocationScreen::LiftOf(int npcId) const {
    const auto saved = _savedCharacterPositions.find(npcId);
    const Transform* anchor = saved == _savedCharacterPositions.end() ? nullptr : saved->second.first.TryGet();
    return anchor ? anchor->Position() - saved->second.second : Vec3();
}

void LocationScreen::TryUseNpcCache() {
    // Without a cache to use, old poses are dropped, so that Remember can store new ones.
    if (!HasCache()) return _characterInfoCache.clear();
    for (const HandlerRef& handler : _npcHandlers)
        if (SceneCharacter* character = handler->Character()) PutBack(*character);
}

/// Wherever a cutscene has left somebody: nobody stands in the furniture when it is over.
void LocationScreen::PutBack(SceneCharacter& character) const {
    // A taken waiting place goes before the remembered pose. Who has neither stays where they are.
    if (const WaitingPlace* waiting = WaitingPlaceOf(character))
        return character.GetTransform().SetLocalPosition(waiting->At());
    const auto found =
        character.LibItem() ? _characterInfoCache.find(character.LibItem()->id) : _characterInfoCache.end();
    if (found == _characterInfoCache.end()) return;
    character.GetTransform().SetPosition(found->second.position + LiftOf(found->first));
    character.GetTransform().SetAngles(found->second.angles);
}

void LocationScreen::Remember(const SceneCharacter& character, const Transform& place) {
    const int id = character.LibItem()->id;
    // try_emplace keeps the first pose until the cache is cleared. The lift is taken off here and
    // put on again in PutBack: y 1.2 with a lift of 0.2 is kept as 1.0, and with a lift of 0.05
    // becomes 1.05.
    _characterInfoCache.try_emplace(id, Pose{place.Position() - LiftOf(id), place.Angles()});
}

void LocationScreen::PlayDuring(Done onDone) {
    const auto process = std::make_shared<ParallelProcess>(false, "LocationScene.PlayDuring");
    const std::string emotion = _currentArtScene->SceneName();
    for (const HandlerRef& handler : _npcHandlers)
        process->AddAsyncAction(Bind(this, [this, handler, emotion](Done done) {
            SceneCharacter* character = handler->Character();
            if (!character) return done();
            // Who is at a waiting place is remembered at the pose of its parent object, so the
            // offset that PutBack applies there does not get into the cache.
            if (WaitingPlaceOf(*character)) Remember(*character, *character->GetTransform().Parent());
            PutBack(*character);
            character->PlayEmotion(emotion, "", false, Bind(this, [this, handler, done] {
                                       // Who has left meanwhile stands somewhere else.
                                       const bool isHere =
                                           std::ranges::find(_npcHandlers, handler) != _npcHandlers.end();
                                       const SceneCharacter* there = isHere ? handler->Character() : nullptr;
                                       if (there && there->LibItem()) Remember(*there, there->GetTransform());
                                       done();
                                   }));
        }));
    process->Execute(std::move(onDone));

    // This part does not wait for onDone. Somebody is turned only if their parent is one of the
    // saved anchors.
    std::vector<SceneCharacter*> atHome; // others are in a dialogue
    for (const HandlerRef& handler : _npcHandlers)
        for (const auto& [npc, saved] : _savedCharacterPositions)
            if (SceneCharacter* character = handler->Character();
                character && character->GetTransform().Parent() == saved.first.TryGet())
                atHome.push_back(character);
    FaceEachOther(atHome);
}

void LocationScreen::ShowMainNpc(Done onDone) {
    const LocationLibItem* location = LocationLibrary::Get().GetItem(_targetLocationId);
    const NpcsManager* manager = NpcsManager::TryGet();
    const SceneNpcController* npc = location && manager ? manager->FindNpc(location->npc) : nullptr;
    // Without the main character the camera does not move at all, even if something was bought.
    // With one, the bought decor goes first and the character is the fallback.
    if (!npc) return onDone();
    const SceneDecor* bought =
        _afterBuyDecor ? SceneDecorController::Get().FindDecor(_afterBuyDecor->Decor()) : nullptr;
    const auto place = bought ? bought->GetPosition() : std::nullopt;
    if (place) return CameraController::Get().ScrollMainCamera(*place, _mainCamera->Size(), 0, std::move(onDone));
    CameraController::Get().RestAt(npc->AnimatedPosition().x);
    onDone();
}

// Those who come and go.

LocationScreen::HandlerRef LocationScreen::FindHandler(int npcId) const {
    // Handlers without a character or a library item are skipped, so callers use both on what is
    // found without asking again.
    for (const HandlerRef& handler : _npcHandlers)
        if (const SceneCharacter* character = handler->Character())
            if (character->LibItem() && character->LibItem()->id == npcId) return handler;
    return nullptr;
}

void LocationScreen::OnNpcTaken(int npcId) {
    // Only the controller goes. The handler stays in the list, where OnNpcReturned looks for it.
    if (FindHandler(npcId))
        if (auto* manager = NpcsManager::TryGet()) manager->RemoveNpcController(npcId);
}

void LocationScreen::OnNpcReturned(int npcId) {
    const HandlerRef handler = FindHandler(npcId);
    if (!handler) return;
    // Loading again registers the controller that OnNpcTaken has removed and sets the anchor by
    // the shoes worn now.
    LoadCharacter(handler, *handler->Character()->LibItem(), [] {});
    PlayDuring([] {});
}

void LocationScreen::OnQuestComplete() {
    // A copy, because RemoveCharacter erases from _guestCharacters during the loop.
    for (const Guest& guest : std::vector(_guestCharacters))
        if (!guest.ShouldBePresent()) RemoveCharacter(guest.npc);
}

void LocationScreen::RemoveCharacter(int npcId) {
    const HandlerRef handler = FindHandler(npcId);
    if (!handler) return;
    // The controllers are removed while the handler still has its character, and only then is it
    // released. The local reference keeps the handler valid while the list lets go of it. A guest
    // without a handler has returned above and stays in _guestCharacters.
    if (auto* manager = NpcsManager::TryGet()) manager->RemoveNpcController(npcId);
    handler->Character()->DeleteCutsceneControllers();
    handler->Release();
    std::erase(_npcHandlers, handler);
    std::erase_if(_guestCharacters, [npcId](const Guest& guest) { return guest.npc == npcId; });
}

} // namespace Quillmont::Game
