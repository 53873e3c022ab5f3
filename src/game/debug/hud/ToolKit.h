#pragma once
#include "platform/draw/Sprite.h"
#include "platform/scene/Template.h"
#include <map>

namespace Quillmont::Game {

/// The pieces that panels of the tools are put together from. They need no bundle, so the tools are there before
/// anything has been loaded, and when nothing can be.
class ToolKit final : private Platform::IAssetSource {
public:
    /// A copy of the piece; ToolKit.cpp lists them. Each is read when it is first needed.
    Platform::SceneObject& Make(std::string_view piece, Platform::Transform& parent);
    std::shared_ptr<const Platform::Sprite> Picture(std::string_view name);

private:
    std::shared_ptr<Platform::Template> Piece(std::string_view name);
    std::shared_ptr<Platform::Asset> Find(Platform::EAssetKind kind, std::string_view name) override;

    std::map<std::string, std::shared_ptr<Platform::Template>, std::less<>> _pieces;
    std::map<std::string, std::shared_ptr<Platform::Sprite>, std::less<>> _pictures;
};

} // namespace Quillmont::Game
