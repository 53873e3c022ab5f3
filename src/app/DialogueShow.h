#pragma once
#include "game/app/GameStage.h"
#include "game/people/NpcsStorage.h"
#include "game/meta/people/PeopleGame.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/dialogues/GameDialogueManager.h"
#include "ui/framework/overlays/CutsceneHider.h"

namespace Quillmont::App {

/// Shows one dialogue of the story over and over, without a place around it.
class DialogueShow final : public Base::Trackable {
public:
    explicit DialogueShow(const Game::DialogLibItem& dialogue);
    /// Null when the story has none of that name. Opens the library that came with the game.
    static const Game::DialogLibItem* Find(const std::string& name);

private:
    void Begin();

    const Game::DialogLibItem& _dialogue;
    Game::GameStage _stage;
    Ui::HiderController _hiders;
    Game::PeopleGame _people;
    Game::NpcsStorage _storage;
    Game::CurtainController _curtain;
    Game::GameDialogueManager _dialogues;
};

} // namespace Quillmont::App
