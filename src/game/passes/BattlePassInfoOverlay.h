#pragma once
#include "game/player/passes/BattlePass.h"
#include "game/shell/IWindowGame.h"
#include "game/ui/StepsOverlay.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game {

/// How a battle pass works.
class BattlePassInfoOverlay final : public StepsOverlay {
    COMPONENT(BattlePassInfoOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::Pass;
    void Load(const BattlePass::PassRef& pass, Base::Action<> onDone = nullptr);

private:
    std::vector<Platform::Ref<Platform::Image>> _tickets;
    int _stepsWithFilms = 0; ///< without what can't be bought then
};

} // namespace Quillmont::Game
