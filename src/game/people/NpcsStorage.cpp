#include "game/people/NpcsStorage.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "game/people/IPeopleGame.h"
#include "game/player/library/HomeLibraries.h"
#include "platform/loop/Loop.h"
#include "platform/scene/EnumNames.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Format;

namespace {

void Log(const std::string& text) { Core::Debug::Log("NpcsStorage> " + text); }

std::string NameOfOwner(const INpcOwner* owner) { return owner ? Base::TypeName(typeid(*owner)) : "NONE"; }

/// As it came from its template, under somebody new; its animation starts afresh.
void Reset(SceneCharacter& character, Transform* parent) {
    character.Owner().SetActive(false);
    Transform& transform = character.GetTransform();
    transform.SetParent(parent, false);
    transform.SetLocalPosition({});
    transform.SetLocalAngles({});
    transform.SetLocalScale({1, 1, 1});
    character.Owner().SetActive(true);
}

void Hide(SceneCharacter& character) {
    character.Owner().SetActive(false);
    character.GetTransform().SetParent(nullptr);
}

} // namespace

void NpcsStorage::NpcHandler::Get() {
    if (!std::exchange(_got, true)) _onGet();
}

void NpcsStorage::NpcHandler::Release() {
    if (_got && !std::exchange(_released, true)) _onRelease();
}

// ---- making

NpcsStorage::StoredCharacter* NpcsStorage::Find(Key key) {
    const auto found = _charactersByIdAndType.find(key);
    if (found == _charactersByIdAndType.end()) return nullptr;
    const auto& character = found->second.character;
    if (character && !character->Owner().IsDestroyed()) return &found->second;
    _charactersByIdAndType.erase(found); // it went with whoever had it
    return nullptr;
}

void NpcsStorage::FindOrInstantiate(Key key, OnStored onDone, bool ignoreLoading) {
    if (_loadingCharacters && !ignoreLoading) {
        _onCharactersLoaded.push_back([this, key, onDone] { FindOrInstantiate(key, onDone, false); });
        return;
    }
    if (StoredCharacter* stored = Find(key)) return onDone(stored);
    std::vector<OnStored>& waiting = _waiting[key];
    waiting.push_back(std::move(onDone));
    if (waiting.size() > 1) return;

    const NpcLibItem* npc = NpcLibrary::Get().GetItem(key.first);
    const Core::BundleLibItem* bundle = npc ? npc->BaseAssetBundle() : nullptr;
    if (!bundle || !IPeopleGame::TryGet()) return Store(key, nullptr);
    IPeopleGame::Get().LoadBundle(
        *bundle, Base::Bind(this, [this, key](std::shared_ptr<Bundle> loaded) { Store(key, loaded); }));
}

void NpcsStorage::Store(Key key, const std::shared_ptr<Bundle>& bundle) {
    Loop::Guard("a person", [&] {
        const auto main = bundle ? bundle->Find<Template>("main") : nullptr;
        if (!main) return Core::Debug::LogError(Format("NPC {0} has no character \"main\"", key.first));
        SceneCharacter& character = main->Instantiate<SceneCharacter>();
        Hide(character);
        character.Init();
        _charactersByIdAndType[key] = {&character, {}, false};
    });
    for (const OnStored& waiting : std::exchange(_waiting[key], {}))
        Loop::Guard("somebody who waits for a person", [&] { waiting(Find(key)); });
}

// ---- lending

void NpcsStorage::GetSceneCharacter(int npcId, NpcType type, Transform& parent, INpcOwner& owner,
                                    Base::Action<HandlerRef> onDone, bool delayedGet) {
    const Key key(npcId, type);
    const OwnerInfo info{&owner, owner.OwnerLife(), &parent};
    FindOrInstantiate(
        key,
        [this, key, info, onDone, delayedGet](StoredCharacter* stored) {
            const Base::Action<> lend =
                Base::Bind(this, [this, key, info, onDone, delayedGet] { onDone(Lend(key, info, delayedGet)); });
            if (!stored || stored->loaded) return lend();
            stored->character->Load(
                key.first, key.second == NpcType::UI ? SceneCharacter::State::UI : SceneCharacter::State::During, lend,
                false);
        },
        false);
}

NpcsStorage::HandlerRef NpcsStorage::Lend(Key key, const OwnerInfo& owner, bool delayedGet) {
    StoredCharacter* stored = Find(key);
    if (!stored) return std::make_shared<NpcHandler>(nullptr, [] {});
    stored->loaded = true;
    const Base::Action<> take = Base::Bind(this, [this, key, owner] { Take(key, owner); });
    const Base::Action<> release = Base::Bind(this, [this, key, owner] { Release(key, owner); });
    if (!delayedGet) take();
    return std::make_shared<NpcHandler>(stored->character, release, delayedGet ? take : nullptr);
}

void NpcsStorage::Take(Key key, const OwnerInfo& owner) {
    StoredCharacter* stored = Find(key);
    if (!stored || owner.life.expired() || !owner.parent) return;
    std::erase_if(stored->owners, [](const OwnerInfo& other) { return other.life.expired(); });
    INpcOwner* before = stored->owners.empty() ? nullptr : stored->owners.front().owner;
    const std::string line =
        Format("Get character {0} of type {1} from {2} ", key.first, NameOf(key.second), NameOfOwner(before));
    if (before == owner.owner) return Log(line + "to ITSELF???");
    Log(line + "to " + NameOfOwner(owner.owner));
    stored->owners.insert(stored->owners.begin(), owner);
    Reset(*stored->character, owner.parent.TryGet());
    if (auto* handling = dynamic_cast<IHandlingNpcOwner*>(before))
        Loop::Guard("an owner whose person is taken", [&] { handling->OnNpcTaken(key.first); });
}

void NpcsStorage::Release(Key key, const OwnerInfo& owner) {
    std::string line = Format("Release character {0} of type {1} from {2}; ", key.first, NameOf(key.second),
                              NameOfOwner(owner.life.expired() ? nullptr : owner.owner));
    StoredCharacter* stored = Find(key);
    if (!stored) return Log(line + "ALREADY UNLOADED");
    std::vector<OwnerInfo>& owners = stored->owners;
    const auto found = std::ranges::find(owners, owner.owner, &OwnerInfo::owner);
    if (found == owners.end()) return Log(line + "CURRENT OWNER NOT FOUND");
    const bool wasNewest = found == owners.begin();
    owners.erase(found);
    std::erase_if(owners, [](const OwnerInfo& other) { return other.life.expired() || !other.parent; });
    if (owners.empty()) {
        Hide(*stored->character);
        return Log(line + "to NONE");
    }
    const OwnerInfo next = owners.front();
    if (!wasNewest) return Log(line + "to " + NameOfOwner(next.owner) + "; CURRENT OWNER IS NOT LAST");
    if (next.owner == owner.owner) return Log(line + "to ITSELF???");
    Log(line + "to " + NameOfOwner(next.owner));
    Reset(*stored->character, next.parent.TryGet());
    if (auto* handling = dynamic_cast<IHandlingNpcOwner*>(next.owner))
        Loop::Guard("an owner whose person returns", [&] { handling->OnNpcReturned(key.first); });
}

void NpcsStorage::Remove(Key key) {
    if (StoredCharacter* stored = Find(key)) stored->character->Owner().Destroy();
    _charactersByIdAndType.erase(key);
}

// ---- locations

std::vector<NpcsStorage::Key> NpcsStorage::LocationKeys(int locationId, const QuestChapterLibItem* chapter) const {
    constexpr int MAIN = NpcLibrary::MAIN_NPC_ID;
    std::vector<Key> keys{{MAIN, NpcType::UI}, {MAIN, NpcType::Scene}};
    const LocationLibItem* location = LocationLibrary::Get().GetItem(locationId);
    const int host = location ? location->npc : 0;
    if (host != 0 && host != MAIN) keys.emplace_back(host, NpcType::Scene);
    if (!chapter || chapter->location != locationId) return keys;
    for (const QuestChapterLibItem::GuestCharacter& guest : chapter->guestCharacters) {
        const Key key(guest.npc, NpcType::Scene);
        const bool hasLeft = IPeopleGame::TryGet() && IPeopleGame::Get().IsQuestCompleted(guest.removeAfterQuest);
        if (guest.npc != MAIN && !hasLeft && std::ranges::find(keys, key) == keys.end()) keys.push_back(key);
    }
    return keys;
}

void NpcsStorage::LoadCurrentLocationCharacters(int locationId, const QuestChapterLibItem* chapter,
                                                Base::Action<> onDone) {
    _loadingCharacters = true;
    const std::vector<Key> keys = LocationKeys(locationId, chapter);
    const auto all = std::make_shared<Core::ParallelProcess>();
    for (const Key& key : keys)
        all->AddAsyncAction([this, key](Base::Action<> done) {
            FindOrInstantiate(
                key, [done](StoredCharacter*) { done(); }, true);
        });
    all->Execute(Base::Bind(this, [this, keys, onDone] {
        std::vector<Key> others;
        for (const auto& [key, stored] : _charactersByIdAndType)
            if (std::ranges::find(keys, key) == keys.end()) others.push_back(key);
        for (const Key& key : others) Remove(key);
        _loadingCharacters = false;
        for (const Base::Action<>& queued : std::exchange(_onCharactersLoaded, {}))
            Loop::Guard("a request for a person", queued);
        if (onDone) onDone();
    }));
}

void NpcsStorage::UnloadCurrentLocationCharacters(int locationId, const QuestChapterLibItem* chapter) {
    for (const Key& key : LocationKeys(locationId, chapter)) Remove(key);
}

// ---- looks

std::vector<Ref<SceneCharacter>> NpcsStorage::Loaded(int npcId) const {
    std::vector<Ref<SceneCharacter>> loaded;
    for (const auto& [key, stored] : _charactersByIdAndType)
        if (key.first == npcId && stored.loaded && stored.character) loaded.push_back(stored.character);
    return loaded;
}

std::vector<SceneCharacter*> NpcsStorage::GetAllInstances(int npcId) const {
    std::vector<SceneCharacter*> all;
    for (const Ref<SceneCharacter>& character : Loaded(npcId)) all.push_back(character.TryGet());
    return all;
}

void NpcsStorage::UpdateSkins(int npcId) {
    for (const Ref<SceneCharacter>& character : Loaded(npcId))
        if (character) character->Reload(nullptr);
}

void NpcsStorage::TryOnSkinsHack(int npcId, const SceneCharacter::Skins& skins, Base::Action<> onDone) {
    const auto all = std::make_shared<Core::ParallelProcess>();
    for (const Ref<SceneCharacter>& character : Loaded(npcId))
        all->AddAsyncAction([character, skins](Base::Action<> done) {
            SceneCharacter::SetSkins(
                skins,
                [character](const NpcSkinLibItem& skin, Base::Action<> worn) {
                    if (character) character->TryOnSkin(skin, worn);
                    else worn();
                },
                done);
        });
    all->Execute(std::move(onDone));
}

void NpcsStorage::TryOnDefaultHack(int npcId, Base::Action<> onDone) {
    const auto all = std::make_shared<Core::ParallelProcess>();
    for (const Ref<SceneCharacter>& character : Loaded(npcId))
        all->AddAsyncAction([character](Base::Action<> done) {
            if (character) character->ReloadDefault(done);
            else done();
        });
    all->Execute(std::move(onDone));
}

void NpcsStorage::Dispose() {
    while (!_charactersByIdAndType.empty()) Remove(_charactersByIdAndType.begin()->first);
    DropCallbacks();
    ReleaseInstance();
}

} // namespace Quillmont::Game
