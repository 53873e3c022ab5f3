#pragma once
#include "platform/animation/Clip.h"

namespace Quillmont::Platform {

/// Moves to another state by itself when its conditions hold; with neither conditions nor an exit time, at once.
struct AnimatorTransition {
    std::string to;
    float crossFade = 0; ///< seconds
    float exitTime = -1; ///< normalised time at which it leaves, in each run of a loop; below 0 at any time
    struct Condition {
        std::string parameter;
        enum class ETest { Set, NotSet, Above, Below } test = ETest::Set;
        float value = 0;
    };
    std::vector<Condition> conditions;
};

struct AnimatorState {
    std::string name;
    std::shared_ptr<const Clip> clip; ///< none shows nothing and takes no time
    float speed = 1;
    std::vector<AnimatorTransition> transitions; ///< the first whose time has come counts
};

/// The states of an animator; the first is the default one.
class AnimatorController final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::AnimatorController;
    using Asset::Asset;

    std::vector<AnimatorState> states;
    std::vector<AnimatorTransition> transitions; ///< from any state, before its own
    struct Parameter {
        std::string name;
        bool isTrigger = false;
        float value = 0;
    };
    std::vector<Parameter> parameters;

    /// By its whole name, or by what follows the last dot of it when no other state has that. -1 when there is none.
    int FindState(std::string_view name) const;
    int FindParameter(std::string_view name) const;

    /// Throws with the controller's name for everything that is wrong with the text.
    static std::shared_ptr<AnimatorController> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);
};

} // namespace Quillmont::Platform
