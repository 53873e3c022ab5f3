#pragma once
#include "game/people/FigureRig.h"

namespace Quillmont::Game {

/// What the bones of a person do as time passes: they go from pose to pose, breathe and sway. Any length of frame gives
/// the same result.
class FigureMotion {
public:
    static constexpr float BLEND = 0.3f; ///< seconds from one pose to the next

    /// `steps` must outlive this. `phase` keeps people from breathing in step.
    void Begin(const std::vector<FigurePose>& steps, float phase);
    void GoTo(const std::vector<FigurePose>& steps);
    void Hurry(); ///< the pose is reached at once
    void Advance(float seconds);

    const PerBone<BoneTurn>& Bones() const { return _bones; }
    float Lift() const { return _lift; } ///< how far breath raises the head and arms, in pixels
    /// Hands and layers change in the middle of the way.
    const FigurePose& Shown() const;

private:
    BoneTurn Wanted(EBone bone) const;
    void Pose();

    const std::vector<FigurePose>* _steps = nullptr;
    const std::vector<FigurePose>* _before = nullptr;
    PerBone<BoneTurn> _from, _bones;
    float _time = 0, _since = 0; ///< in all, and in this pose
    float _lift = 0;
};

} // namespace Quillmont::Game
