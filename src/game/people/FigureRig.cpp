/*
 * Reads how a person stands and feels from JSON and answers questions about it by name. Parse
 * checks the names that poses and emotions refer to and throws at once, so the lookups can fall
 * back to rest without failing. LayerOf moves arms and the right leg to other depths, depending on
 * the pose.
 */
#include "game/people/FigureRig.h"
#include "base/Error.h"
#include "platform/scene/EnumNames.h"

namespace Quillmont::Game {

using Base::Json;

EBone ParentOf(EBone bone) {
    using enum EBone;
    // Listed in the order of EBone, so a new bone needs its entry at the same place. `Ground` is
    // its own parent: a walk upwards must stop there.
    static constexpr EBone PARENTS[BONE_COUNT] = {Ground, Ground,   Hips,     Body, Neck, Head, Body, Body,  ArmL,
                                                  ArmR,   ForearmL, ForearmR, Hips, Hips, LegL, LegR, ShinL, ShinR};
    return PARENTS[static_cast<std::size_t>(bone)];
}

std::string ObjectOf(EBone bone) {
    std::string name(Platform::NameOf(bone));
    name[0] = static_cast<char>(name[0] - 'A' + 'a');
    return name;
}

// The checks go from strongest to weakest, so `far` beats `over` and `near`. Dividing squeezes a
// limb into a narrow band and keeps the order of its parts: an arm's layer 40 becomes 6.8 when far
// and 69 when near, its layer 72 becomes 97 when over, and layer 30 of the right leg becomes 19.3.
float FigurePose::LayerOf(EBone bone, float layer) const {
    const std::string_view name = Platform::NameOf(bone);
    const char side = name.back();
    if (bone >= EBone::LegL) return side == 'R' && !(near + far).empty() ? 19 + layer / 100 : layer;
    if (bone < EBone::ArmL) return layer;
    const auto isIn = [side](const std::string& sides) { return sides.find(side) != std::string::npos; };
    if (isIn(far)) return 6 + layer / 50;
    if (isIn(over) && layer >= 70) return layer + 25;
    if (isIn(near) && layer < 70) return 65 + layer / 10;
    return layer;
}

namespace {

FigurePose ReadPose(const Json& json) {
    FigurePose pose;
    // Bones that are not mentioned keep angle 0 and length 1; a turn without a length gets 1 too.
    for (const auto& [name, turn] : json["bones"].Members()) {
        const auto bone = Platform::FindEnum<EBone>(name);
        if (!bone) throw Base::Error("a pose turns the unknown bone " + name);
        pose.bones[*bone] = {static_cast<float>(turn[0].AsDouble()), static_cast<float>(turn[1].AsDouble(1))};
    }
    for (std::size_t side = 0; side < 2; ++side) pose.hands[side] = json["hands"][side].AsText();
    pose.over = json["over"].AsText();
    pose.near = json["near"].AsText();
    pose.far = json["far"].AsText();
    pose.seat = json["seat"].AsBool();
    return pose;
}

} // namespace

std::shared_ptr<const FigureRig> FigureRig::Parse(const Json& json) {
    auto rig = std::make_shared<FigureRig>();
    rig->rest = json["rest"].AsText();
    for (std::size_t side = 0; side < 2; ++side) rig->hands[side] = json["hands"][side].AsText();
    // A name enters `poses` only together with a step, so no list is empty and taking its front is
    // allowed.
    for (const auto& [name, steps] : json["poses"].Members())
        for (const Json& step : steps.Items()) rig->poses[name].push_back(ReadPose(step));
    // FindPose relies on this: its `at(rest)` can't throw once the rest pose is known to exist.
    // Emotions come afterwards because they are checked against the finished poses.
    if (!rig->poses.contains(rig->rest)) throw Base::Error("a figure needs the pose in which it rests: " + rig->rest);
    for (const auto& [name, emotion] : json["emotions"].Members()) {
        const std::string& pose = emotion["pose"].AsText();
        if (!pose.empty() && !rig->poses.contains(pose)) throw Base::Error(name + " needs the pose " + pose);
        rig->emotions[name] = {emotion["mood"].AsText(), pose, static_cast<float>(emotion["seconds"].AsDouble())};
    }
    return rig;
}

const std::vector<FigurePose>& FigureRig::FindPose(const std::string& name) const {
    const auto found = poses.find(name);
    return found == poses.end() ? poses.at(rest) : found->second;
}

const FigureEmotion& FigureRig::FindEmotion(const std::string& name) const {
    static const FigureEmotion AT_REST{"idle", "", 0};
    const auto found = emotions.find(name);
    return found == emotions.end() ? AT_REST : found->second;
}

} // namespace Quillmont::Game
