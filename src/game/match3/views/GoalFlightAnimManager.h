#pragma once
#include "core/scheduler/Juggler.h"
#include "game/match3/gfx/M3GfxBlock.h"
#include "game/match3/views/ViewInterfaces.h"

namespace Quillmont::Game::M3 {

class GoalMechGfx final : public MechGfx<GoalMechGfx> {
public:
    void Populate(LevelRound&) override {
        elements.Populate(25);
        shadows.Populate(25);
        arrivalFx.Populate(5);
    }
    M3GfxImagePool elements{"Goal_Element"}, shadows{"Goal_Shadow"};
    ByActivationM3GfxAnimationPool arrivalFx{"Goal_ArrivalFx", 0.5f};
};

/// The things that are on their way to the goal panel. They speed up along a line that bends aside.
class GoalFlightAnimManager final : public Core::IUpdateHandler {
public:
    static constexpr float OWN_WAY = -1; ///< each bends where it likes

    explicit GoalFlightAnimManager(std::function<void(const Goal&)> onArrived) : _onArrived(std::move(onArrived)) {}
    ~GoalFlightAnimManager();

    /// `from` is in the world of the user interface. Those with the same factor, from 0 to 1, bend to the same side.
    void ShowFlight(const Goal& goal, Vec3 from, IGoalFlyView& view, const GoalElement& element,
                    float shiftRandomFactor);

private:
    static constexpr float FLIGHT_ACC = 30; ///< units per square second
    static constexpr float FLIGHT_SHIFT_BALANCE = 0.5f;
    static constexpr float FLIGHT_SHIFT_VECTOR_MAGNITUDE = 0.75f;
    static constexpr float FLIGHT_CUSTOM_SHIFT_ANGLE_DELTA = 0.15f;

    struct Flight {
        const Goal* goal;
        M3PoolableGo* flying;
        M3GfxImage* shadow;
        Sequence shadowSeq;
        Vec3 start, shift;
        float duration, startScale, passedTime = 0;
        void Place() const;
    };
    void Update() override;
    static M3PoolableGo& MakeFlying(IGoalFlyView& view, const GoalElement& element);

    std::function<void(const Goal&)> _onArrived;
    std::vector<Flight> _flights;
};

} // namespace Quillmont::Game::M3
