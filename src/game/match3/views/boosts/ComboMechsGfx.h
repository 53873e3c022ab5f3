/*
 * Holds the pooled animations that the combo views draw from, and fills the pools ahead of play so
 * that a first combo need not create its pictures. The jet view borrows the double jet burst too.
 */
#pragma once
#include "game/match3/gfx/M3GfxBlock.h"

namespace Quillmont::Game::M3 {

/// The bursts of two boost tiles that meet.
class ComboMechsGfx final : public MechGfx<ComboMechsGfx> {
public:
    ByActivationM3GfxAnimationPool doubleBombExplosion{"Combo_DoubleBombExplosion", 2.2f};
    ByActivationM3GfxAnimationPool lineAndBombExplosion1{"Combo_LineAndBombExplosion1", 1.5f};
    ByActivationM3GfxAnimationPool lineAndBombExplosion2{"Combo_LineAndBombExplosion2", 1.5f};
    ByActivationM3GfxAnimationPool doubleLineExplosion{"Combo_DoubleLineExplosion", 1.5f};
    ByActivationM3GfxAnimationPool doubleJetExplosion{"Combo_DoubleJetExplosion", 1.5f};
    ByActivationM3GfxAnimationPool jetMatchAdd{"Combo_DoubleJetMatchAdd", 1.5f};
    ByActivationM3GfxAnimationPool colorBombAndBoostMatch{"Combo_ColorBombAndBoostMatch", 1.5f};
    ByActivationM3GfxAnimationPool doubleColorBombExplosion{"Combo_DoubleColorBombExplosion", 2.5f};
    // One pool for each axis of the swap; the handler picks by direction and hangs the two boxes
    // under the first two children, so both pictures need these.
    ByAnimatorM3GfxAnimationPool doubleColorBombHorSwap{"Combo_DoubleColorBombSwapHor"};
    ByAnimatorM3GfxAnimationPool doubleColorBombVerSwap{"Combo_DoubleColorBombSwapVer"};

    void Populate(LevelRound&) override {
        for (auto* pool : {&doubleBombExplosion, &lineAndBombExplosion1, &lineAndBombExplosion2, &doubleLineExplosion,
                           &doubleJetExplosion})
            pool->Populate(3);
        // Used by double jets as well as by a jet with another boost.
        jetMatchAdd.Populate(5);
        colorBombAndBoostMatch.Populate(5);
        doubleColorBombExplosion.Populate(1);
        doubleColorBombHorSwap.Populate(1);
        doubleColorBombVerSwap.Populate(1);
    }
};

} // namespace Quillmont::Game::M3
