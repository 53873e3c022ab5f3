/*
 * Ties a clip to the objects below a root and carries values between the two. FindNodes looks up
 * the nodes in the clip's own order, so that a track's nodeIndex leads to its object and
 * components. Read collects what they show now; Write sets the clip's values for a time, blended
 * with such a collection when one is given, and does the switches last. ReadValue and WriteValue
 * pick their target by comparing places in EClipValue, so the order of that enum matters.
 */
#include "platform/animation/ClipPose.h"
#include "platform/device/Screen.h"
#include <algorithm>

namespace Quillmont::Platform {

namespace {

float PartOf(Vec3 all, int part) { return part == 0 ? all.x : part == 1 ? all.y : all.z; }

Vec3 With(Vec3 all, int part, float now) {
    (part == 0 ? all.x : part == 1 ? all.y : all.z) = now;
    return all;
}

// The star itself is cut off before the search, so "*Hand" looks for a descendant named "Hand".
const SceneObject* FindNode(const SceneObject& root, const std::string& path) {
    if (path.empty()) return &root;
    return path.front() == '*' ? root.FindDescendant(std::string_view(path).substr(1)) : root.FindChild(path);
}

/// Clips are made for screens of 9:16 or wider. A narrower one sees as much from side to side, and more above and
/// below.
float ScreenHeightening() {
    constexpr float NARROWEST = 9 / 16.f;
    const Vec2 screen = Screen::Size();
    // A screen of 1080 by 2400 gives 0.5625 * 2400 / 1080 = 1.25, so a view size of 5 is written
    // as 6.25. At 1080 by 1920 and wider it stays 1, as it does while the screen has no width.
    return screen.x > 0 ? std::max(1.f, NARROWEST * screen.y / screen.x) : 1;
}

float ReadView(const Camera& camera, EClipValue value) {
    // Undoes the factor of WriteView, so that held values are in the clip's own measure and are
    // not heightened twice when written back.
    if (value == EClipValue::ViewSize) return camera.settings.size / ScreenHeightening();
    return value == EClipValue::ViewX ? camera.settings.viewport.x : camera.settings.viewport.width;
}

void WriteView(Camera& camera, EClipValue value, float now) {
    if (value == EClipValue::ViewSize) camera.settings.size = now * ScreenHeightening();
    else (value == EClipValue::ViewX ? camera.settings.viewport.x : camera.settings.viewport.width) = now;
}

float& ChannelOf(Color& color, EClipValue value) {
    switch (value) {
    case EClipValue::ColorR:
        return color.r;
    case EClipValue::ColorG:
        return color.g;
    case EClipValue::ColorB:
        return color.b;
    default:
        // Alpha comes here when the node has no canvas group.
        return color.a;
    }
}

} // namespace

ClipPose::ClipPose(std::shared_ptr<const Clip> clip, const SceneObject& root) : _clip(std::move(clip)) {
    for (const ClipTrack& track : _clip->tracks) _hasSwitches |= track.IsSwitch();
    FindNodes(root);
}

void ClipPose::FindNodes(const SceneObject& root) {
    _nodes.clear();
    _nodes.reserve(_clip->nodes.size());
    for (const std::string& path : _clip->nodes) {
        Node& node = _nodes.emplace_back();
        const SceneObject* object = FindNode(root, path);
        // A node that is not found keeps its empty entry, or the indices of those after it would
        // shift; Read gives 0 for its tracks and Write passes them over.
        if (!object) continue;
        node.object = const_cast<SceneObject*>(object);
        node.group = object->Find<CanvasGroup>();
        node.renderer = object->Find<Renderer>();
        node.camera = object->Find<Camera>();
    }
}

void ClipPose::Read(std::vector<float>& values) const {
    values.clear();
    for (const ClipTrack& track : _clip->tracks) {
        const Node& node = _nodes[track.nodeIndex];
        const SceneObject* object = node.object.TryGet();
        // Every track gets an entry, if only 0, since Write looks up held values by the track's
        // index.
        values.push_back(object && !track.IsSwitch() ? ReadValue(node, *object, track.value) : 0);
    }
}

void ClipPose::Write(float time, const std::vector<float>* held, float share) const {
    for (std::size_t i = 0; i < _clip->tracks.size(); ++i) {
        const ClipTrack& track = _clip->tracks[i];
        const Node& node = _nodes[track.nodeIndex];
        SceneObject* object = node.object.TryGet();
        if (!object || track.IsSwitch()) continue;
        float value = track.At(time);
        if (held) {
            const bool isAngle = track.value >= EClipValue::AngleX && track.value <= EClipValue::AngleZ;
            const float way = value - (*held)[i];
            // Angles take the shorter way round: from a held 350 to 10 the way is 20, not -340, so
            // half a share gives 360, which looks like 0, instead of 180.
            value = (*held)[i] + (isAngle ? std::remainder(way, 360.f) : way) * share;
        }
        WriteValue(node, *object, track.value, value);
    }
    if (!_hasSwitches) return;
    // Last, since what is switched on or off hears of it inside the call and may do anything.
    for (const ClipTrack& track : _clip->tracks)
        if (track.IsSwitch()) WriteSwitch(track, time);
}

void ClipPose::WriteSwitch(const ClipTrack& track, float time) const {
    const Node& node = _nodes[track.nodeIndex];
    const ClipKey& key = track.keys[track.KeyAt(time)];
    // Both are taken out before anything is switched: SetActive may lead back into FindNodes,
    // which empties _nodes and leaves the reference to the node dangling.
    SceneObject* object = node.object.TryGet();
    Renderer* renderer = node.renderer.TryGet();
    if (track.value == EClipValue::Active && object) object->SetActive(key.value >= 0.5f);
    if (track.value == EClipValue::Enabled && renderer) renderer->SetEnabled(key.value >= 0.5f);
    // A missing renderer, or one that holds no sprite, gives null in the cast and is passed over.
    if (track.value == EClipValue::Sprite)
        if (auto* holder = dynamic_cast<ISpriteHolder*>(renderer)) holder->SetSprite(key.sprite);
}

float ClipPose::ReadValue(const Node& node, const SceneObject& object, EClipValue value) {
    const Transform& place = object.GetTransform();
    // AngleY has the number 4, and 4 % 3 = 1 picks y.
    const int part = static_cast<int>(value) % 3; // positions, angles and scales stand first, three each
    if (value <= EClipValue::PositionZ) return PartOf(place.LocalPosition(), part);
    if (value <= EClipValue::AngleZ) return PartOf(place.LocalAngles(), part);
    if (value <= EClipValue::ScaleZ) return PartOf(place.LocalScale(), part);
    if (value <= EClipValue::Height) {
        const UiRect* rect = object.TryRect();
        if (!rect) return 0;
        const Vec2 pair = value <= EClipValue::AnchoredY ? rect->AnchoredPosition() : rect->SizeDelta();
        return value == EClipValue::AnchoredX || value == EClipValue::Width ? pair.x : pair.y;
    }
    // The view values end the enum, so this must come before the renderer is asked, or they would
    // be taken for colour channels.
    if (value >= EClipValue::ViewSize) return node.camera ? ReadView(*node.camera, value) : 0;
    if (value == EClipValue::Alpha && node.group) return node.group->alpha;
    const Renderer* renderer = node.renderer.TryGet();
    // Without a renderer, alpha, colour and fill count as full.
    if (!renderer) return 1;
    if (value == EClipValue::FillAmount) {
        const auto* filled = dynamic_cast<const IFillHolder*>(renderer);
        return filled ? filled->Fill() : 1;
    }
    Color color = renderer->GetColor();
    return ChannelOf(color, value);
}

void ClipPose::WriteValue(const Node& node, SceneObject& object, EClipValue value, float now) {
    Transform& place = object.GetTransform();
    const int part = static_cast<int>(value) % 3;
    // The setters take all three parts, so the other two are read and written back unchanged.
    if (value <= EClipValue::PositionZ) return place.SetLocalPosition(With(place.LocalPosition(), part, now));
    if (value <= EClipValue::AngleZ) return place.SetLocalAngles(With(place.LocalAngles(), part, now));
    if (value <= EClipValue::ScaleZ) return place.SetLocalScale(With(place.LocalScale(), part, now));
    if (value <= EClipValue::Height) {
        UiRect* rect = object.TryRect();
        if (!rect) return;
        const Vec2 at = rect->AnchoredPosition(), size = rect->SizeDelta();
        if (value == EClipValue::AnchoredX) rect->SetAnchoredPosition({now, at.y});
        else if (value == EClipValue::AnchoredY) rect->SetAnchoredPosition({at.x, now});
        else if (value == EClipValue::Width) rect->SetSizeDelta({now, size.y});
        else rect->SetSizeDelta({size.x, now});
        return;
    }
    if (value >= EClipValue::ViewSize) {
        if (node.camera) WriteView(*node.camera, value, now);
        return;
    }
    if (value == EClipValue::Alpha && node.group) {
        node.group->alpha = now;
        return;
    }
    Renderer* renderer = node.renderer.TryGet();
    if (!renderer) return;
    if (value == EClipValue::FillAmount) {
        if (auto* filled = dynamic_cast<IFillHolder*>(renderer)) filled->SetFill(now);
        return;
    }
    // Only one channel is replaced, so the tracks for red, green, blue and alpha can write one
    // after another without undoing each other.
    Color color = renderer->GetColor();
    ChannelOf(color, value) = now;
    renderer->SetColor(color);
}

} // namespace Quillmont::Platform
