#pragma once
#include "base/Event.h"
#include "platform/scene/SceneObject.h"

/// This floor speaks the platform's language: its names need no prefix here.
namespace Quillmont::Ui {

using namespace Platform;
using Base::Action;
using Base::Bind;
using Base::Event;

} // namespace Quillmont::Ui
