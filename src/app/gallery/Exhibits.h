#pragma once
#include "platform/draw/SpriteRenderer.h"
#include "platform/scene/SceneObject.h"
#include "platform/text/TextLayout.h"

/// What several pages show: pictures and texts of the game, placed in canvas units.
namespace Quillmont::App {

/// The game's pictures, letters and sounds; they stay open, since pages come and go.
void OpenBundles();

/// The game's own, or a plain square when it was not baked.
std::shared_ptr<Platform::Sprite> GamePicture(std::string_view name);

Platform::SpriteRenderer& AddPicture(Platform::Transform& parent, std::string_view name, Platform::Vec2 place,
                                     float scale = 1);
/// A picture that lies in an object of its own, for what moves and grows: the object's scale begins at `scale`.
Platform::Transform& AddActor(Platform::Transform& parent, std::string_view name, Platform::Vec2 place,
                              float scale = 1);
/// Stretched in nine parts to this size.
Platform::SpriteRenderer& AddFrame(Platform::Transform& parent, std::string_view name, Platform::Vec2 place,
                                   Platform::Vec2 size);

Platform::TextStyle GameText(float size, std::string_view color = "#7b3b2e");
/// In a box around `place`.
void AddText(Platform::Transform& parent, std::string_view text, const Platform::TextStyle& style, Platform::Vec2 place,
             Platform::Vec2 box);

} // namespace Quillmont::App
