#pragma once

namespace Quillmont::Game {

/// What the windows, panels and buttons of special offers and the shop are made of.
void RegisterOfferComponents();

} // namespace Quillmont::Game
