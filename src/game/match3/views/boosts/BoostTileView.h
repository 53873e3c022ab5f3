#pragma once
#include "game/match3/views/BoardView.h"
#include "game/match3/views/MechViews.h"

namespace Quillmont::Game::M3 {

/// No two boost tiles stir in step.
inline constexpr float BOOST_IDLE_SPEED_RATIO = 1.2f;
/// A boost tile made by a match waits until the matched tiles have run together.
inline constexpr float BOOST_EMERGENCE_DELAY = 0.15f;

/// A boost tile as it lies on the board: it stirs, is born in three ways, and bursts.
template<class T>
class BoostTileView : public OneAnimTileView<T>, public ISpawnableTileView {
public:
    void ShowAppear(float) override { this->ShowIdle(); }
    void ShowIdle() override {
        TileView::ShowIdle();
        LoopIdle();
    }
    void ShowStartSpawn() override { PlayBeforeIdle("appear"); }
    void ShowMatchSpawn() override {
        if (!_mainAnim) return;
        _mainAnim->GotoAndStop("emergence");
        PlayBeforeIdle("emergence", BOOST_EMERGENCE_DELAY);
    }
    void ShowColorBombSpawn() override {
        if (_mainAnim) _mainAnim->PlayOnce("afterSpinnerShow", [this] { _mainAnim->PlayLoop("spinner"); });
    }
    void ShowBlow() override {
        constexpr float CROSS_FADE = 0.167f;
        M3GfxAnimation* anim = std::exchange(_mainAnim, nullptr);
        if (!anim) return;
        BoardView::TransferToTileLayer(anim->Display());
        anim->PlayOnceAndRelease("blow", 1, CROSS_FADE);
    }

protected:
    using OneAnimTileView<T>::_mainAnim;

    void PerformFreeze() override {
        if (_mainAnim) _mainAnim->GotoAndStop("freeze");
    }
    void PerformUnfreeze() override { LoopIdle(); }

private:
    void LoopIdle() {
        if (_mainAnim) _mainAnim->PlayLoopWithRandomSpeed("idle", BOOST_IDLE_SPEED_RATIO, false);
    }
    void PlayBeforeIdle(std::string_view stateName, float delay = 0) {
        if (_mainAnim)
            _mainAnim->PlayOnce(
                stateName, [this] { ShowIdle(); }, 1, 0, delay);
    }
};

} // namespace Quillmont::Game::M3
