#pragma once

namespace Quillmont::App {

/// The library that came with the game, in the language of the device, for what is shown without the game around it.
void LoadShippedLibrary();

/// The same, and windows and captions take their texts from it until `Ui::IUiGame::Set(nullptr)`.
void ShowShippedTexts();

} // namespace Quillmont::App
