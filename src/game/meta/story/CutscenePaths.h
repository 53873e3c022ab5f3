#pragma once
#include "platform/scene/SceneObject.h"

namespace Quillmont::Game {

/// How cutscenes name objects: "Characters/hazel/Hazel/*handL". A part that begins with "*" lies at any depth below the
/// one before it.
namespace CutscenePaths {

inline constexpr const char* CHARACTERS = "Characters";

/// Active objects alone, from any active one with the name of the first part. Null when there is none.
Platform::SceneObject* FindActive(const std::string& path);
/// One step down, switched on or off; null when there is none.
Platform::SceneObject* FindBelow(const Platform::SceneObject& object, const std::string& part);
/// The path of a character names a model as its third part: the one that stands there now takes its place.
std::string WithPresentModel(const std::string& path);

} // namespace CutscenePaths

} // namespace Quillmont::Game
