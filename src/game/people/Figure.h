#pragma once
#include "game/people/FigureMotion.h"
#include "game/people/FigurePart.h"
#include "game/people/IActor.h"
#include "platform/draw/Renderer.h"

namespace Quillmont::Game {

/// A person: draws all parts below its object as one, from back to front, each placed by its bone. It stands on its
/// origin and is measured in metres.
///
/// The bones are objects below the child "Bones". Each frame they take the pose first; whatever moves them afterwards,
/// a clip or a timeline, wins. Turning the object about its vertical axis narrows and flips the person.
class Figure final : public Platform::Renderer, public IActor {
    COMPONENT(Figure)
public:
    /// Mood and pose; an unknown name is "idle". Asked for again it begins anew.
    void ShowEmotion(const std::string& emotion) override;
    /// What follows once the present emotion has had its time.
    void ShowNext(const std::string& emotion) { _next = emotion; }
    const std::string& Emotion() const { return _emotion; }
    void SetPose(const std::string& pose);
    void HurryPose() { _motion.Hurry(); }  ///< is there already
    void SetMood(const std::string& mood); ///< the eyes change within a blink
    const std::string& Mood() const { return _mood; }
    void SetTalking(bool isTalking);

    /// Looks at the player when it is not turned; otherwise it looks to the right, over a shoulder.
    void SetFacing(bool isFacing);
    void ExpectLarge() const;                 ///< soon, somebody will see it from near
    bool IsFlipped() const { return _flips; } ///< looks to the left

    int PieceCount(); ///< pictures that make it up now

private:
    friend class FigurePart;
    void Add(FigurePart& part);
    void Remove(FigurePart& part);
    void Refresh() { _isOld = true; }

    void OnAwake() override;
    void OnEnabled() override;
    void OnFrame() override;
    void Draw(Platform::Painter& painter) override;

    void Feel(float seconds);
    void Turn();
    void PlaceBones();
    void SwingOn(float seconds);
    void Arrange();
    void ListLayers(const std::vector<FigurePart*>& parts);
    bool IsSeen(const FigurePiece& piece, const FigurePose& pose) const;
    const std::string& ChoiceOf(const FigurePiece& piece, const FigurePose& pose) const;
    Platform::Matrix Upright() const;

    struct Bone {
        Platform::Ref<Platform::Transform> place;
        Platform::Vec3 rest;
    };
    struct Drawn {
        float layer;
        const FigurePiece* piece;
        const FigurePart* part;
        const Platform::Sprite* sprite;
        Platform::Mesh mesh;
    };

    static const Swing* SwingOf(const Drawn& drawn); ///< null for what does not
    Platform::Matrix PlaceOf(const Drawn& drawn, const PerBone<Platform::Matrix>& bones) const;

    std::shared_ptr<const FigureRig> _rig;
    FigureMotion _motion;
    PerBone<Bone> _bones;
    Platform::Ref<Platform::Transform> _skeleton;
    std::vector<FigurePart*> _parts;
    std::vector<Drawn> _drawn;
    std::vector<float> _layers; ///< that are there, sorted
    const FigurePose* _arranged = nullptr;
    bool _isOld = true;

    std::string _emotion = "idle", _mood = "idle", _next;
    float _emotionLeft = 0; ///< seconds until the pose ends; 0 for one that stays
    float _untilBlink = 2, _blink = 0, _talk = 0;
    bool _talks = false, _mouthOpen = false, _eyesShut = false;
    bool _isFacing = false, _fromSide = true, _flips = false;
    float _width = 1;
};

} // namespace Quillmont::Game
