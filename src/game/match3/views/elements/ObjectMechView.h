#pragma once
#include "engine/mechs/shared/MultiCellMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {

/// The view of a mech whose objects fill several cells, with a View for each that is made of its object. They last as
/// long as the round: what has left the board plays on.
template<class Mech, class View, class Listener>
class ObjectMechView : public MechViewOf<Mech>, public Listener {
public:
    using MechViewOf<Mech>::MechViewOf;

protected:
    void PerformLoad() override {
        for (const auto* object : this->_mech.Objects()) _views.try_emplace(object, *object);
        this->ListenTo(this->_mech.listener, *this);
    }
    View& ViewOf(const MultiCellObject& object) { return _views.at(&object); }
    auto& Views() { return _views; }

private:
    std::map<const MultiCellObject*, View> _views;
};

/// For what is reserved when it is hit, and leaves for its goal a little later.
inline GoalMechView& Goals() { return *LevelRoundView::Get().GetMechView<GoalMechView>(); }

/// The picture of a part of a template.
inline SpriteRenderer& PictureOf(const Transform& part) { return part.Owner().Get<SpriteRenderer>(); }

} // namespace Quillmont::Game::M3
