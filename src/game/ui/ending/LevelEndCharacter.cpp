/*
 * Borrows the main character from NpcsStorage, loads it at a given place and draws it into a
 * picture through a CharacterProjection. Lending and loading both answer later, so each callback
 * remembers the _showId it was started with and does nothing for the show if that has changed.
 * Clear raises the number, and Show begins with Clear.
 */
#include "game/ui/ending/LevelEndCharacter.h"
#include "game/shell/AppContent.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Bind;

DECLARE_COMPONENT(LevelEndCharacter, Component) {
    type.Field("picture", &LevelEndCharacter::_picture).Field("place", &LevelEndCharacter::_place);
}

void LevelEndCharacter::Show(Base::Action<> onShown) {
    Clear();
    if (!NpcsStorage::TryGet() || !AppContent::TryGet()) return;
    const auto onLent = [this, id = _showId, onShown](const NpcsStorage::HandlerRef& handler) {
        // A handler that comes too late is given back at once, since nothing here would hold it.
        if (id != _showId) return handler->Release();
        _handler = handler;
        Load(onShown);
    };
    NpcsStorage::Get().GetSceneCharacter(NpcLibrary::MAIN_NPC_ID, NpcsStorage::NpcType::UI, *_place, *this,
                                         Bind(this, onLent));
}

void LevelEndCharacter::Load(Base::Action<> onShown) {
    SceneCharacter* character = _handler->Character();
    if (!character) return;
    const auto onLoaded = [this, id = _showId, onShown] {
        if (id != _showId || !_handler->Character()) return;
        _handler->Character()->Owner().Get<Figure>().SetFacing(true);
        SetRendered(true);
        // An emotion asked for while the character was still loading was only remembered, and is
        // played now.
        if (!_emotion.empty()) PlayEmotion(_emotion);
        onShown();
    };
    character->Load(NpcLibrary::MAIN_NPC_ID, SceneCharacter::State::UI, Bind(this, onLoaded), false);
}

void LevelEndCharacter::PlayEmotion(const std::string& emotion) {
    _emotion = emotion;
    if (SceneCharacter* character = _handler ? _handler->Character() : nullptr)
        character->PlayEmotion(emotion, {}, false, nullptr);
}

void LevelEndCharacter::TryOnSkin(const NpcSkinLibItem& skin) {
    if (SceneCharacter* character = _handler ? _handler->Character() : nullptr) character->TryOnSkin(skin, nullptr);
}

void LevelEndCharacter::SetRendered(bool isRendered) {
    _projection = isRendered ? std::make_unique<CharacterProjection>(*_picture) : nullptr;
    if (_picture) _picture->Owner().SetActive(isRendered);
}

// The handler is kept while the character is away, so OnNpcReturned can load through it again.
void LevelEndCharacter::OnNpcTaken(int) { SetRendered(false); }

void LevelEndCharacter::OnNpcReturned(int) {
    if (_handler) Load(nullptr);
}

void LevelEndCharacter::Clear() {
    ++_showId;
    _emotion.clear();
    // The projection goes before the handler is released, so nobody is drawn who has already been
    // given back.
    SetRendered(false);
    if (const auto handler = std::exchange(_handler, nullptr)) handler->Release();
}

} // namespace Quillmont::Game
