#pragma once
#include "base/Door.h"

namespace Quillmont::Platform {
class SceneObject;
class Transform;
} // namespace Quillmont::Platform

namespace Quillmont::Game {

/// What battle passes show around levels, besides what `IHomePass` has for who is out of moves. The answers here are
/// those of a game without any.
class ILevelPasses : public Base::Door<ILevelPasses> {
public:
    virtual ~ILevelPasses() = default;
    /// Offers a pass to who is out of lives; null when there is none to be bought.
    virtual Platform::SceneObject* CreateLivesPanel(Platform::Transform& /*place*/,
                                                    Base::Action<> /*onPurchased*/) const {
        return nullptr;
    }
    /// At home again: those that the last level brought go to their passes.
    virtual void ShowEarnedTickets(Base::Action<> onDone) const { onDone(); }
    /// Tickets that the level brings, if it is won; null when it brings none.
    virtual Platform::SceneObject* CreateReminder(Platform::Transform& /*place*/, int /*multiplier*/) const {
        return nullptr;
    }
};

} // namespace Quillmont::Game
