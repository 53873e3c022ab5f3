#pragma once
#include "game/people/NpcsStorage.h"

namespace Quillmont::Game {

/// Where one of two people stands who talk to each other. Whoever is to stand there is borrowed at once, and comes when
/// they speak for the first time.
class DialogCharacter final : public Platform::Component, public INpcOwner {
    COMPONENT(DialogCharacter)
public:
    using Done = Base::Action<>;

    void SetCharacter(const NpcLibItem& npc, Done onDone);
    void Enable(Done onDone); ///< `onDone` when they are seen
    void Disable();
    void SetEmotion(const std::string& emotion, bool force);
    void Speak(const std::string& text); ///< moves the mouth for as long as that takes to say
    void Clear();

    const NpcLibItem* Npc() const { return _npc; }

private:
    struct Place {
        Platform::Vec2 anchor{0.5f, 0};
        Platform::Vec2 position;
        float scale = 1;
        void Fields(Platform::RecordFields& f);
    };

    void OnAwake() override;
    void OnDestroyed() override { Clear(); }
    void TakePlace();
    SceneCharacter* Character() const { return _npcHandler ? _npcHandler->Character() : nullptr; }
    void LoadFromAssets(Done onDone);
    void Bring();
    void OnBrought();

    Place _vertical, _horizontal; ///< on upright and on wide screens
    const NpcLibItem* _npc = nullptr;
    std::string _currentEmotion;
    NpcsStorage::HandlerRef _npcHandler;
    int _requests = 0; ///< counts them; earlier ones come too late
    bool _onceEnabled = false, _isBrought = false, _isWanted = false;
    Done _onCharLoaded;
    Platform::Tween _speech;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
