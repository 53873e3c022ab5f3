#pragma once
#include "platform/assets/Asset.h"
#include "platform/math/Color.h"
#include "platform/math/Vector.h"
#include "platform/scene/ComponentType.h"
#include <vector>

namespace Quillmont::Platform {

class Sprite;

/// What a track of a clip writes on its node; it touches nothing else.
enum class EClipValue {
    PositionX, PositionY, PositionZ, AngleX, AngleY, AngleZ, ScaleX, ScaleY, ScaleZ,
    AnchoredX, AnchoredY, Width, Height, Alpha, ColorR, ColorG, ColorB, Active, Sprite, Enabled, FillAmount,
};

/// How a value goes from one key to the next.
enum class EClipEase { Step, Linear, Smooth, In, Out, OutBack, OutElastic };

struct ClipKey {
    float time = 0;
    float value = 0;
    EClipEase ease = EClipEase::Smooth; ///< towards the next key
    std::shared_ptr<const Asset> sprite; ///< of sprite tracks
};

struct ClipTrack {
    std::string node; ///< path below the animator's object; empty is the object itself
    EClipValue value = EClipValue::PositionX;
    std::vector<ClipKey> keys;
};

/// Calls an operation by name on the components beside the animator.
struct ClipEvent {
    float time = 0;
    std::string operation;
    EventArg arg;
};

class Clip final : public Asset {
public:
    static constexpr EAssetKind KIND = EAssetKind::Clip;
    using Asset::Asset;

    float length = 0;
    bool loops = false;
    std::vector<ClipTrack> tracks;
    std::vector<ClipEvent> events; ///< in time order

    static std::shared_ptr<Clip> Parse(const std::string& name, const Base::Json& text, IAssetSource& assets);
};

} // namespace Quillmont::Platform
