#pragma once
#include "game/people/SceneCharacter.h"
#include "game/player/library/QuestLibraries.h"
#include "platform/assets/Bundle.h"

namespace Quillmont::Game {

/// Somebody who shows a person: a screen, a window, a dialogue.
class INpcOwner {
public:
    INpcOwner() = default;
    INpcOwner(const INpcOwner&) = delete;
    INpcOwner& operator=(const INpcOwner&) = delete;
    virtual ~INpcOwner() = default;
    std::weak_ptr<const void> OwnerLife() const { return _life; }

private:
    std::shared_ptr<const char> _life = std::make_shared<char>();
};

/// An owner who wants to know when somebody else shows the person for a while.
class IHandlingNpcOwner : public INpcOwner {
public:
    virtual void OnNpcTaken(int npcId) = 0;
    virtual void OnNpcReturned(int npcId) = 0;
};

/// Every person whom the game shows, once for the scene and once for windows. Whoever shows one borrows it here. The
/// newest owner has it; when it is given back, it returns to the one before, and without any it is hidden.
class NpcsStorage final : public Base::Instance<NpcsStorage>, public Base::Trackable {
public:
    enum class NpcType : std::int32_t { Scene = 0, UI = 1 };

    /// What an owner has borrowed.
    class NpcHandler {
    public:
        NpcHandler(Platform::Ref<SceneCharacter> character, Base::Action<> onRelease, Base::Action<> onGet = nullptr)
            : _character(character), _onGet(std::move(onGet)), _onRelease(std::move(onRelease)), _got(!_onGet) {}

        /// None when the person could not be loaded, or is gone.
        SceneCharacter* Character() const { return _character.TryGet(); }
        void Get();     ///< only the first call counts
        void Release(); ///< once, and only after `Get`

    private:
        Platform::Ref<SceneCharacter> _character;
        Base::Action<> _onGet, _onRelease;
        bool _got, _released = false;
    };
    using HandlerRef = std::shared_ptr<NpcHandler>;

    NpcsStorage() = default;
    ~NpcsStorage() { Dispose(); }

    /// Always answers. With `delayedGet` the person stays where it is until the handler's `Get`.
    void GetSceneCharacter(int npcId, NpcType type, Platform::Transform& parent, INpcOwner& owner,
                           Base::Action<HandlerRef> onDone, bool delayedGet = false);

    /// Makes sure that everybody is there whom a location shows, and nobody else.
    void LoadCurrentLocationCharacters(int locationId, const QuestChapterLibItem* chapter, Base::Action<> onDone);
    void UnloadCurrentLocationCharacters(int locationId, const QuestChapterLibItem* chapter);

    void UpdateSkins(int npcId); ///< after the saved look has changed
    std::vector<SceneCharacter*> GetAllInstances(int npcId) const;
    void TryOnSkinsHack(int npcId, const SceneCharacter::Skins& skins, Base::Action<> onDone);
    void TryOnDefaultHack(int npcId, Base::Action<> onDone);

    void Dispose();

private:
    using Key = std::pair<int, NpcType>;
    struct OwnerInfo {
        INpcOwner* owner;
        std::weak_ptr<const void> life;
        Platform::Ref<Platform::Transform> parent;
    };
    struct StoredCharacter {
        Platform::Ref<SceneCharacter> character;
        std::vector<OwnerInfo> owners; ///< the newest first
        bool loaded = false;
    };
    using OnStored = Base::Action<StoredCharacter*>;

    void FindOrInstantiate(Key key, OnStored onDone, bool ignoreLoading);
    void Store(Key key, const std::shared_ptr<Platform::Bundle>& bundle);
    StoredCharacter* Find(Key key);
    HandlerRef Lend(Key key, const OwnerInfo& owner, bool delayedGet);
    std::vector<Platform::Ref<SceneCharacter>> Loaded(int npcId) const;
    void Take(Key key, const OwnerInfo& owner);
    void Release(Key key, const OwnerInfo& owner);
    void Remove(Key key);
    std::vector<Key> LocationKeys(int locationId, const QuestChapterLibItem* chapter) const;

    std::map<Key, StoredCharacter> _charactersByIdAndType;
    std::map<Key, std::vector<OnStored>> _waiting; ///< for somebody who is being made
    std::vector<Base::Action<>> _onCharactersLoaded;
    bool _loadingCharacters = false;
};

} // namespace Quillmont::Game
