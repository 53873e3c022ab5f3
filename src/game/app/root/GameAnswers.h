#pragma once

/// What the parts below ask of the game, answered by the parts that know.
namespace Quillmont::Game::GameAnswers {

void Give();
void TakeBack();

} // namespace Quillmont::Game::GameAnswers
