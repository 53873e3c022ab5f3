#pragma once
#include "game/people/NpcsStorage.h"
#include "game/ui/CharacterProjection.h"

namespace Quillmont::Game {

/// Whoever the player plays, and who is glad or sad with the player. Stands at a place of an overlay or a window and is
/// seen in a picture of it.
class LevelEndCharacter final : public Platform::Component, public IHandlingNpcOwner {
    COMPONENT(LevelEndCharacter)
public:
    /// `onShown` never comes when nobody can be had.
    void Show(Base::Action<> onShown);
    void PlayEmotion(const std::string& emotion);
    void TryOnSkin(const NpcSkinLibItem& skin); ///< for this time only
    void Clear();

protected:
    void OnDestroyed() override { Clear(); }

private:
    void Load(Base::Action<> onShown);
    void OnNpcTaken(int npcId) override;
    void OnNpcReturned(int npcId) override;
    void SetRendered(bool isRendered);

    Platform::Ref<Platform::RawImage> _picture;
    Platform::Ref<Platform::Transform> _place;
    NpcsStorage::HandlerRef _handler;
    std::unique_ptr<CharacterProjection> _projection;
    std::string _emotion;
    int _showId = 0; ///< answers for an earlier show are stale
};

} // namespace Quillmont::Game
