/*
 * Draws a person made of flat sprites hung on bones. OnFrame settles face and blinking, advances
 * the pose, works out the view from the turn, places the bones and lets cloth swing; the order
 * matters, as later steps read what earlier ones set. Draw lists the pieces anew in _drawn when
 * _isOld is set or the pose is another one, and paints them by the matrices of their bones.
 * Entries of _drawn point into the parts, so they must not outlive them.
 */
#include "game/people/Figure.h"
#include "base/Random.h"
#include "base/Text.h"
#include "platform/draw/StoredTexture.h"
#include "platform/loop/Time.h"
#include "platform/scene/FieldCodecs.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float SHUT = 0.09f;     ///< seconds of a blink
constexpr float SYLLABLE = 0.1f;  ///< seconds that a talking mouth stays as it is
constexpr float THINNEST = 0.15f; ///< a figure seen from its edge, as a part of its width
constexpr float FRONT_UNTIL = 30; ///< degrees
// Layers whose look a blink or a talking mouth replaces. ChoiceOf compares them exactly, so a
// piece needs the very same number.
constexpr float EYES = 82.5f, LIPS = 82.7f;
// Draw skips the whole figure when this is out of sight, so a part reaching beyond it could vanish
// at the edge of the screen.
constexpr Rect ROOM{-0.9f, -0.2f, 1.8f, 2.6f}; ///< where anything of a figure can be, in metres

constexpr float Radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

Matrix Local(const Transform& transform) {
    return Matrix::FromPlacement(transform.LocalPosition(), transform.LocalAngles(), transform.LocalScale());
}

// `layers` must be sorted, as ListLayers leaves them; `wanted` may have any order, and an empty
// one gives false.
bool HasAny(const std::vector<float>& layers, const std::vector<float>& wanted) {
    return std::ranges::any_of(wanted, [&](float layer) { return std::ranges::binary_search(layers, layer); });
}

} // namespace

DECLARE_COMPONENT(Figure, Renderer) { type.Field("rig", &Figure::_rig); }

void Figure::OnAwake() {
    if (!_rig) throw Base::Error("a figure without a rig: " + Owner().Name());
    const SceneObject* skeleton = Owner().FindChild("Bones");
    if (!skeleton) throw Base::Error("a figure without bones: " + Owner().Name());
    _skeleton = &skeleton->GetTransform();
    for (std::size_t i = 1; i < BONE_COUNT; ++i) {
        const SceneObject* bone = skeleton->FindDescendant(ObjectOf(static_cast<EBone>(i)));
        if (!bone)
            throw Base::Error(Base::Format("{0} lacks the bone {1}", Owner().Name(), ObjectOf(static_cast<EBone>(i))));
        // The rest place is kept because PlaceBones starts from it every time; otherwise its
        // offsets would add up from frame to frame.
        _bones[i] = {&bone->GetTransform(), bone->GetTransform().LocalPosition()};
    }
    _motion.Begin(_rig->FindPose(_rig->rest), Base::Random::Shared().Range(0.f, 5.f));
    WantFrames(true);
}

void Figure::OnEnabled() {
    Turn();
    PlaceBones();
}

void Figure::Add(FigurePart& part) {
    _parts.push_back(&part);
    Refresh();
}

void Figure::Remove(FigurePart& part) {
    std::erase(_parts, &part);
    // Emptied at once: entries point at the part and its pieces, which may be gone before the next
    // Arrange.
    _drawn.clear();
    Refresh();
}

// ---- what it feels

void Figure::ShowEmotion(const std::string& emotion) {
    const FigureEmotion& shown = _rig->FindEmotion(emotion);
    _emotion = emotion;
    _next.clear();
    _emotionLeft = shown.seconds;
    SetMood(shown.mood);
    SetPose(shown.pose);
}

void Figure::SetPose(const std::string& pose) { _motion.GoTo(_rig->FindPose(pose)); }

void Figure::SetMood(const std::string& mood) {
    if (mood == _mood) return;
    _mood = mood;
    _blink = SHUT;
    Refresh();
}

void Figure::SetTalking(bool isTalking) {
    _talks = isTalking;
    // The mouth is open during the last 0.1 seconds of the count, so talk starts with an open
    // mouth. Feel then counts from 0.2, which gives 0.1 seconds shut and 0.1 open in turn.
    _talk = SYLLABLE;
}

void Figure::SetFacing(bool isFacing) {
    _isFacing = isFacing;
    Turn();
}

void Figure::ExpectLarge() const {
    for (const FigurePart* part : _parts)
        for (const FigurePiece& piece : part->Pieces())
            for (const FigurePiece::Look& look : _isFacing ? piece.front : piece.side)
                if (const auto* page = look.sprite ? StoredTexture::From(look.sprite->GetTexture().get()) : nullptr)
                    page->ExpectLarge();
}

void Figure::Feel(float seconds) {
    // Tested before the subtraction, so the pose is reset once, when the time runs out. An emotion
    // of 0 seconds does not end this way and keeps its pose.
    if (_emotionLeft > 0 && (_emotionLeft -= seconds) <= 0) SetPose("");
    if (_emotionLeft <= 0 && !_next.empty()) ShowEmotion(std::exchange(_next, {}));

    _blink -= seconds;
    if ((_untilBlink -= seconds) <= 0) {
        const bool twice = Base::Random::Shared().Range(0, 6) == 0;
        _blink = SHUT;
        // The second of two blinks starts 2.5 * 0.09 = 0.225 seconds after the first, which leaves
        // the eyes open for 0.135 seconds between them.
        _untilBlink = twice ? 2.5f * SHUT : Base::Random::Shared().Range(2.5f, 5.f);
    }
    if (_talks && (_talk -= seconds) <= 0) _talk = SYLLABLE * 2;
    const bool isShut = _blink > 0, isOpen = _talks && _talk <= SYLLABLE;
    if (isShut != _eyesShut || isOpen != _mouthOpen) Refresh();
    _eyesShut = isShut;
    _mouthOpen = isOpen;
}

// ---- how it stands

void Figure::OnFrame() {
    Feel(Time::Step());
    _motion.Advance(Time::Step());
    Turn();
    PlaceBones();
    SwingOn(Time::Step());
}

/// What hangs feels how its bone moves in the world: by the pose, and with whoever carries the person.
void Figure::SwingOn(float seconds) {
    const Matrix own = Upright();
    // Dividing by this takes the size of the figure out of world places: at scale 2 a height of 3
    // counts as 1.5. The lower limit avoids a division by zero at scale 0.
    const float metre = std::max(own.y.Length(), 1e-6f), side = _flips ? -1.0f : 1.0f;
    for (const FigurePart* part : _parts) {
        Cloth* cloth = part->GetCloth();
        if (!cloth) continue;
        const Transform& bone = *_bones[cloth->Bone()].place;
        const Vec3 place = (cloth->InfluenceTarget() ? *cloth->InfluenceTarget() : bone).Position();
        cloth->Advance(seconds, Vec2{place.x * side, place.y} / metre, bone);
    }
}

const Swing* Figure::SwingOf(const Drawn& drawn) {
    const Cloth* cloth = drawn.part->GetCloth();
    return cloth && cloth->Holds(*drawn.piece) && !cloth->GetSwing().IsAtRest() ? &cloth->GetSwing() : nullptr;
}

/// Whoever looks at us is seen from the front until turned away, and looks to where the turn went.
void Figure::Turn() {
    float angle = GetTransform().LocalAngles().y;
    // Turns 270 into -90, so that the sign tells the direction of the turn.
    if (angle > 180) angle -= 360;
    const float away = std::abs(angle);
    const bool isBehind = away > 90;
    const bool goesSomewhere = !_motion.Shown().near.empty(); // walking and sitting are seen from the side
    const bool fromSide = !_isFacing || goesSomewhere || (away >= FRONT_UNTIL && away <= 180 - FRONT_UNTIL);
    _width = std::max(THINNEST, std::abs(std::cos(Radians(angle))));
    // When facing us, a turn of 60 degrees is mirrored and one of -60 is not. Past 90 it is the
    // other way round: 120 is not mirrored, -120 is.
    _flips = _isFacing ? fromSide && (angle > 0) != isBehind : isBehind;
    // A change between front and side needs other sprites. _width and _flips need no new list, as
    // Upright applies them at every draw.
    if (fromSide != _fromSide) Refresh();
    _fromSide = fromSide;
}

void Figure::PlaceBones() {
    const PerBone<BoneTurn>& turns = _motion.Bones();
    PerBone<Vec2> places{};
    PerBone<float> angles{};
    // Relies on parents coming before their children in EBone, since places[above] and
    // angles[above] must be ready. The same places are summed up here in plain numbers because the
    // height of the feet is needed below.
    for (std::size_t i = 1; i < BONE_COUNT; ++i) {
        const EBone bone = static_cast<EBone>(i), above = ParentOf(bone);
        Vec3 place = _bones[i].rest;
        if (above != EBone::Ground) place.y *= turns[above].length;
        if (bone == EBone::Neck || bone == EBone::ArmL || bone == EBone::ArmR) place.y += _motion.Lift();
        _bones[i].place->SetLocalPosition(place);
        _bones[i].place->SetLocalAngles({0, 0, -turns[i].angle});
        const float angle = Radians(-angles[above]);
        places[i] = places[above] + Vec2{place.x * std::cos(angle) - place.y * std::sin(angle),
                                         place.x * std::sin(angle) + place.y * std::cos(angle)};
        angles[i] = angles[above] + turns[i].angle;
    }
    // The lower foot stands on the ground.
    const auto rest = [this](EBone bone) {
        float height = 0;
        for (; bone != EBone::Ground; bone = ParentOf(bone)) height += _bones[bone].rest.y;
        return height;
    };
    Vec3 hips = _bones[EBone::Hips].rest;
    // If the feet rest at 0.1 and the pose puts them at 0.3 and 0.25, the hips go down by 0.15.
    hips.y += rest(EBone::FootL) - std::min(places[EBone::FootL].y, places[EBone::FootR].y);
    _bones[EBone::Hips].place->SetLocalPosition(hips);
}

// ---- how it is drawn

const std::string& Figure::ChoiceOf(const FigurePiece& piece, const FigurePose& pose) const {
    static const std::string BLINK = "blink", TALK = "talk";
    if (piece.by == FigurePiece::EBy::Gesture) {
        // Entry 1 is for HandR, entry 0 for any other bone. A pose that names no gesture for the
        // hand leaves it to the rig.
        const std::size_t side = piece.bone == EBone::HandR;
        return pose.hands[side].empty() ? _rig->hands[side] : pose.hands[side];
    }
    if (_eyesShut && piece.layer == EYES) return BLINK;
    return _mouthOpen && piece.layer == LIPS ? TALK : _mood;
}

bool Figure::IsSeen(const FigurePiece& piece, const FigurePose& pose) const {
    // A held piece goes when the pose has its own gesture for that hand.
    if (piece.held && !pose.hands[piece.bone == EBone::HandR].empty()) return false;
    if (piece.seated && !pose.seat) return false;
    return !HasAny(_layers, piece.under) && (piece.with.empty() || HasAny(_layers, piece.with));
}

void Figure::ListLayers(const std::vector<FigurePart*>& parts) {
    _layers.clear();
    for (const FigurePart* part : parts)
        for (const FigurePiece& piece : part->Pieces()) _layers.push_back(piece.layer);
    std::ranges::sort(_layers);
}

void Figure::Arrange() {
    _isOld = false;
    const FigurePose& pose = _motion.Shown();
    _arranged = &pose;
    ListLayers(_parts);
    std::vector<FigurePart*> worn = _parts;
    // Each part is judged by the layers of all parts before any goes, so their order does not
    // matter, and two that exclude each other both go. The layers are then listed anew, as IsSeen
    // must judge by what is left.
    if (std::erase_if(worn, [this](const FigurePart* part) { return HasAny(_layers, part->Without()); }))
        ListLayers(worn);

    _drawn.clear();
    for (const FigurePart* part : worn)
        for (const FigurePiece& piece : part->Pieces()) {
            const Sprite* sprite = piece.Find(_fromSide, ChoiceOf(piece, pose)).get();
            if (!sprite || !IsSeen(piece, pose) || (!piece.joint.empty() && !part->FindJoint(piece.joint))) continue;
            Drawn& drawn = _drawn.emplace_back(Drawn{pose.LayerOf(piece.bone, piece.layer), &piece, part, sprite, {}});
            drawn.mesh.AddQuad(part->PlaceOf(*sprite), sprite->Uv(), {});
        }
    // Stable, so pieces on the same layer keep the order of their parts.
    std::ranges::stable_sort(_drawn, {}, &Drawn::layer);
}

int Figure::PieceCount() {
    Arrange();
    return static_cast<int>(_drawn.size());
}

/// Where it stands, without its own turn.
Matrix Figure::Upright() const {
    const Transform& own = GetTransform();
    Vec3 angles = own.LocalAngles();
    // The turn is not applied as a rotation: x is narrowed by _width instead, to half at 60
    // degrees, and negated when _flips is set.
    angles.y = 0;
    Matrix place = Matrix::FromPlacement(own.LocalPosition(), angles, own.LocalScale());
    if (own.Parent()) place = own.Parent()->ToWorld() * place;
    place.x = place.x * (_flips ? -_width : _width);
    return place;
}

Matrix Figure::PlaceOf(const Drawn& drawn, const PerBone<Matrix>& bones) const {
    const EBone bone = drawn.piece->bone;
    Matrix place = bones[bone];
    // The length stretches what is drawn on the bone itself; a piece on a joint starts from the
    // plain matrix of a bone.
    place.y = place.y * _motion.Bones()[bone].length;
    const Transform* joint = drawn.piece->joint.empty() ? nullptr : drawn.part->FindJoint(drawn.piece->joint);
    if (!joint) return place;
    // By the nearest of the bones above it.
    for (Matrix below = Local(*joint);; below = Local(*joint) * below) {
        joint = joint->Parent();
        const auto found = std::ranges::find(_bones, joint, [](const Bone& each) { return each.place.TryGet(); });
        // The test for null comes first because entry 0 of _bones is not filled by OnAwake, and a
        // chain that ends without a parent could match it.
        if (joint && found != _bones.end()) return bones[static_cast<std::size_t>(found - _bones.begin())] * below;
        if (!joint || joint == _skeleton.TryGet()) return bones[EBone::Ground] * below;
    }
}

void Figure::Draw(Painter& painter) {
    if (!painter.CanSee(ROOM, Upright())) return;
    if (_isOld || _arranged != &_motion.Shown()) Arrange();
    PerBone<Matrix> places;
    places[EBone::Ground] = Upright() * Local(*_skeleton);
    // Works upwards from Ground, so a parent's matrix must be ready before its child's, as in
    // PlaceBones.
    for (std::size_t i = 1; i < BONE_COUNT; ++i)
        places[i] = places[ParentOf(static_cast<EBone>(i))] * Local(*_bones[i].place);
    for (const Drawn& drawn : _drawn) {
        if (drawn.sprite->IsUnloaded()) continue;
        const Mesh* mesh = &drawn.mesh;
        // Declared outside the condition because `mesh` may point at it until the piece is
        // painted.
        Mesh bent;
        if (const Swing* swing = SwingOf(drawn)) {
            swing->Bend(drawn.part->PlaceOf(*drawn.sprite), drawn.sprite->Uv(), bent);
            mesh = &bent;
        }
        painter.Draw(*mesh, PlaceOf(drawn, places), drawn.sprite->GetTexture().get(), {},
                     drawn.part->GetMaterial().get());
    }
}

} // namespace Quillmont::Game
