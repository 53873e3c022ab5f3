#pragma once
#include "game/match3/screen/M3Juggler.h"

namespace Quillmont::Game::M3 {

/// How tiles spring when something pushes them; speeds in units a second.
namespace PulsatorSettings {
inline constexpr float SLOWDOWN_COEF = 0.4f; ///< what is left of the speed after each swing
inline constexpr float ACC = 7;              ///< pull back, as a multiple of the speed
inline constexpr float LAND_VEL = 1.5f, LAND_VEL_2 = 1;
inline constexpr float SWAP_BACK_VEL = 0.5f;
} // namespace PulsatorSettings

/// Lets the content of a tile swing about its place and size until it rests. It costs nothing while it does.
class TileViewPulsator final : public IM3Updatable {
public:
    explicit TileViewPulsator(Transform& target) : _target(target) {}

    /// `offset` is where it rests from now on.
    void AddImpulse(float velX, float velY, Vec3 offset = {});
    void AddScaleImpulse(float velX, float velY);
    void Reset();

private:
    /// Half swings about 0, each a throw upward that falls back.
    struct AxisData {
        bool needUpdates = false;
        float pos = 0, vel = 0, acc = 0, startPos = 0, time = 0, endTime = 0;
        void AddImpulse(float impulse);
        void Advance(float step);
        void Reset();
    };
    void UpdateM3() override;
    void Join();

    Ref<Transform> _target;
    Vec3 _positionOffset;
    AxisData _x, _y, _xScale, _yScale;
};

} // namespace Quillmont::Game::M3
