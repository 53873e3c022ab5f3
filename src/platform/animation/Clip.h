#pragma once
#include "platform/assets/Asset.h"
#include "platform/math/Color.h"
#include "platform/math/Vector.h"
#include "platform/scene/ComponentType.h"
#include <vector>

namespace Quillmont::Platform {

class Sprite;

/// What a track of a clip writes on its node; it touches nothing else. Alpha is that of the node's canvas group, or else
/// of its renderer; Enabled switches the renderer alone.
enum class EClipValue : std::uint8_t {
    PositionX, PositionY, PositionZ, AngleX, AngleY, AngleZ, ScaleX, ScaleY, ScaleZ,
    AnchoredX, AnchoredY, Width, Height, Alpha, ColorR, ColorG, ColorB, Active, Sprite, Enabled, FillAmount,
    ViewSize, ViewX, ViewWidth,
};

/// How a value goes from one key to the next.
enum class EClipEase : std::uint8_t { Step, Linear, Smooth, In, Out, OutBack, OutElastic };

struct ClipKey {
    float time = 0;
    float value = 0;
    EClipEase ease = EClipEase::Smooth; ///< towards the next key
    std::shared_ptr<const Sprite> sprite; ///< of sprite tracks
};

struct ClipTrack {
    std::string node; ///< path below the object that is moved; empty is that itself; "*Name" lies at any depth
    EClipValue value = EClipValue::PositionX;
    std::vector<ClipKey> keys; ///< in time order
    std::uint32_t nodeIndex = 0; ///< in the clip's list of nodes

    /// The key at or before a time; the first one before it.
    std::size_t KeyAt(float time) const;
    float At(float time) const;
    bool IsSwitch() const; ///< goes in steps whatever the keys say
};

/// Calls an operation by name on all components of an object that have it.
struct ClipEvent {
    float time = 0;
    std::string operation;
    EventArg arg;

    void CallOn(const SceneObject& object) const;
};

class Clip final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Clip;
    using Asset::Asset;

    float length = 0;
    bool loops = false;
    std::vector<ClipTrack> tracks;
    std::vector<ClipEvent> events;  ///< in time order
    std::vector<std::string> nodes; ///< all that the tracks name

    /// Sorts what was put in and lists the nodes; whoever builds a clip by hand ends with it.
    void Arrange();

    /// Throws with the clip's name for everything that is wrong with the text.
    static std::shared_ptr<Clip> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);
};

} // namespace Quillmont::Platform
