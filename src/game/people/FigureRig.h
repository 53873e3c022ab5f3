#pragma once
#include "base/Json.h"
#include "platform/scene/ComponentType.h"
#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Game {

/// The named bones of a person; `Ground` is where the person stands. L is the left of the picture when somebody looks
/// at us: the near side of whoever looks to the right.
enum class EBone {
    Ground,
    Hips,
    Body,
    Neck,
    Head,
    Tail, ///< where a braid hangs from
    ArmL,
    ArmR,
    ForearmL,
    ForearmR,
    HandL,
    HandR,
    LegL,
    LegR,
    ShinL,
    ShinR,
    FootL,
    FootR,
};
constexpr std::size_t BONE_COUNT = 18;
EBone ParentOf(EBone bone);       ///< of the hips it is the ground
std::string ObjectOf(EBone bone); ///< the name of its object, such as "armL"

struct BoneTurn {
    float angle = 0;  ///< degrees, clockwise
    float length = 1; ///< shorter when the bone points at us
};

template<class T>
struct PerBone : std::array<T, BONE_COUNT> {
    using std::array<T, BONE_COUNT>::operator[];
    T& operator[](EBone bone) { return (*this)[static_cast<std::size_t>(bone)]; }
    const T& operator[](EBone bone) const { return (*this)[static_cast<std::size_t>(bone)]; }
};

struct FigurePose {
    PerBone<BoneTurn> bones;
    std::array<std::string, 2> hands; ///< gestures, left and right; empty: the person's own, with what they hold
    /// Which arms (L, R) lie with their lower half before the head, wholly before the body, wholly behind it. The right
    /// leg lies behind the left one as soon as `near` or `far` is set.
    std::string over, near, far;
    bool seat = false;

    /// The layer of a part in this pose.
    float LayerOf(EBone bone, float layer) const;
};

/// How somebody feels and what that does to the body.
struct FigureEmotion {
    std::string mood, pose; ///< without a pose the person's own
    float seconds = 0;      ///< until they stand at rest again; 0: until something else happens
};

/// How one person stands, moves and feels: data of a template, shared by its copies.
struct FigureRig {
    static std::shared_ptr<const FigureRig> Parse(const Base::Json& json); ///< throws for what does not fit

    /// One pose, or the steps of a walk. An empty or unknown name is how the person stands at rest.
    const std::vector<FigurePose>& FindPose(const std::string& name) const;
    /// Unknown ones are told from nothing: the person is at rest.
    const FigureEmotion& FindEmotion(const std::string& name) const;

    std::string rest;
    std::array<std::string, 2> hands;
    std::map<std::string, std::vector<FigurePose>> poses;
    std::map<std::string, FigureEmotion> emotions;
};

} // namespace Quillmont::Game

template<>
struct Quillmont::Platform::FieldCodec<std::shared_ptr<const Quillmont::Game::FigureRig>> {
    using Rig = std::shared_ptr<const Game::FigureRig>;
    static void Read(Rig& to, const Base::Json& json, TemplateReader&) { to = Game::FigureRig::Parse(json); }
    static void Redirect(Rig&, const CloneMap&) {}
};
