#pragma once
#include "base/Event.h"
#include "base/InlineFunction.h"
#include "base/Instance.h"
#include "engine/rules/LevelRound.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {
class Camera;
class Template;
} // namespace Quillmont::Platform

/// What shows a level of the match-3 engine and lets people play it. It speaks the languages of the engine and of the
/// platform: their names need no prefix here.
namespace Quillmont::Game::M3 {

using namespace Platform;
using namespace Match3Core;
using namespace Match3;
using Base::Action;
using Base::Bind;
using Base::Event;
using Platform::Camera; // the engine has an element of that name

/// A callback of a view. It costs no heap and holds up to 40 bytes of pointers and numbers. What waits with one is
/// dropped when the round is cleared, so capturing a view of the round is safe.
using M3Action = Base::InlineFunction<void()>;

} // namespace Quillmont::Game::M3
