#pragma once
#include "platform/animation/Clip.h"
#include "platform/draw/Camera.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/Renderer.h"
#include "platform/scene/SceneObject.h"

namespace Quillmont::Platform {

/// The nodes of one clip below one object: shows the clip there at any time.
class ClipPose {
public:
    ClipPose(std::shared_ptr<const Clip> clip, const SceneObject& root);

    /// Those of the clip's names; also while it writes, since whoever is switched on may ask for it.
    void FindNodes(const SceneObject& root);
    /// What the nodes show now, in the order of the tracks.
    void Read(std::vector<float>& values) const;
    /// Values named in `held` count as much as `share` lacks to 1; null when there are none.
    void Write(float time, const std::vector<float>* held = nullptr, float share = 1) const;

private:
    struct Node {
        Ref<SceneObject> object;
        Ref<CanvasGroup> group;
        Ref<Renderer> renderer;
        Ref<Camera> camera;
    };

    static float ReadValue(const Node& node, const SceneObject& object, EClipValue value);
    static void WriteValue(const Node& node, SceneObject& object, EClipValue value, float now);
    void WriteSwitch(const ClipTrack& track, float time) const;

    std::shared_ptr<const Clip> _clip;
    std::vector<Node> _nodes;
    bool _hasSwitches = false;
};

} // namespace Quillmont::Platform
