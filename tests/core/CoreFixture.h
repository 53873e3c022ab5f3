#pragma once
#include "core/scheduler/Juggler.h"
#include "platform/SceneFixture.h"

namespace Quillmont::Core {

/// A running scheduler in an empty scene.
class CoreTest : public Platform::SceneTest {
protected:
    CoreTest() {
        Juggler::Reset();
        juggler = Platform::SceneObject::Create("Juggler").Add<Juggler>();
        Juggler::Execute();
    }
    ~CoreTest() override { Juggler::Reset(); }

    Platform::Ref<Juggler> juggler;
};

} // namespace Quillmont::Core
