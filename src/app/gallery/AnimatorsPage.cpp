#include "app/gallery/Exhibits.h"
#include "base/Json.h"
#include "platform/animation/Animator.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

/// The clips and the controller of this page, made from their text.
class PageClips final : public IAssetSource {
public:
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
        static constexpr std::pair<std::string_view, std::string_view> CLIPS[] = {
            {"Idle", R"({"length": 1.6, "loops": true, "events": [[0, "OnBeat"], [0.8, "OnBeat"]],
                "tracks": {"Body:scaleY": [[0, 1], [0.4, 0.9], [0.8, 1], [1.2, 0.9], [1.6, 1]], "Body:y": [[0, 0]],
                           "Body:angle": [[0, -8], [0.8, 8], [1.6, -8]], "Body:alpha": [[0, 1]], "Body:scaleX": [[0, 1]]}})"},
            {"Jump", R"({"length": 0.9, "events": [[0.7, "OnBeat"]],
                "tracks": {"Body:y": [[0, 0, "out"], [0.35, 130, "in"], [0.7, 0]], "Body:angle": [[0, 0, "linear"], [0.7, 360]],
                           "Body:scaleY": [[0, 0.7], [0.1, 1.15], [0.65, 1.1, "out"], [0.72, 0.7, "out-elastic"], [0.9, 1]]}})"},
            {"Hide",
             R"({"length": 0.5, "tracks": {"Body:alpha": [[0, 1], [0.5, 0]], "Body:scaleX": [[0, 1], [0.5, 0]]}})"},
        };
        for (const auto& [own, text] : CLIPS)
            if (kind == EAssetKind::Clip && own == name)
                return Clip::Parse(std::string(name), Base::Json::Parse(text), *this);
        return nullptr;
    }
};

/// Counts what the clips call.
class BeatCounter final : public Component {
    COMPONENT(BeatCounter)
public:
    void OnBeat() {
        ++_beats;
        if (!board) return;
        board->DestroyChildren();
        AddText(board->GetTransform(), std::to_string(_beats), GameText(34, "#fbe3bf"), {}, {200, 60});
    }
    Ref<SceneObject> board; ///< shows the number

private:
    int _beats = 0;
};
DECLARE_COMPONENT(BeatCounter, Component) { type.Operation("OnBeat", &BeatCounter::OnBeat); }

void AddBody(SceneObject& dancer, const char* picture, float scale) {
    SceneObject& body = SceneObject::Create("Body", &dancer.GetTransform());
    body.Add<CanvasGroup>();
    AddPicture(body.GetTransform(), picture, {}, scale);
}

Animator& AddDancer(const GalleryStage& stage, const char* name, const char* picture, Vec2 place) {
    static PageClips clips;
    static const auto controller = AnimatorController::Parse("Dancer", Base::Json::Parse(R"({
        "states": {"idle": "Idle", "jump": "Jump", "hide": "Hide"}, "parameters": {"jump": "trigger"},
        "transitions": [{"from": "idle", "to": "jump", "when": ["jump"], "exitTime": 1},
                        {"from": "jump", "to": "idle", "exitTime": 1, "crossFade": 0.2}]})"),
                                                             clips);
    SceneObject& dancer = SceneObject::Create(name, &stage.canvas);
    dancer.GetTransform().SetLocalPosition(place);
    AddCaption(dancer.GetTransform(), name, {0, -130});
    AddBody(dancer, picture, 1);
    SceneObject& board = SceneObject::Create("Board", &dancer.GetTransform());
    board.GetTransform().SetLocalPosition({110, 70});
    dancer.Add<BeatCounter>().board = board;
    auto& animator = dancer.Add<Animator>();
    animator.SetController(controller);
    return animator;
}

/// Does something to an animator again and again.
void Every(float seconds, Animator& animator, std::function<void(Animator&)> act) {
    Sequence sequence = Sequence::Create();
    sequence.AppendInterval(seconds).AppendCallback([dancer = Ref<Animator>(animator), act] { act(*dancer); });
    sequence.SetTarget(animator).SetLoops(-1);
}

} // namespace

/// States, speeds, transitions and switches; the numbers count clip events.
void AnimatorsPage(const GalleryStage& stage) {
    AddDancer(stage, "Idle", "simpleTile-red", {-340, 700});
    AddDancer(stage, "Three times as fast", "simpleTile-blue", {0, 700}).SetSpeed(3);
    Animator& held = AddDancer(stage, "Held at a quarter", "simpleTile-green", {340, 700});
    held.Play("idle", 0.25f);
    held.SetSpeed(0);

    Every(3, AddDancer(stage, "Trigger, at a loop's end", "simpleTile-yellow", {-340, 300}),
          [](Animator& dancer) { dancer.SetTrigger("jump"); });
    Every(1.5f, AddDancer(stage, "Played at once", "simpleTile-red", {0, 300}),
          [](Animator& dancer) { dancer.Play("jump", 0); });
    Every(1.5f, AddDancer(stage, "Cross-fade", "simpleTile-blue", {340, 300}),
          [](Animator& dancer) { dancer.CrossFade("jump", 0.3f); });

    Every(1, AddDancer(stage, "Switched off and on", "simpleTile-green", {-340, -100}),
          [](Animator& dancer) { dancer.SetEnabled(!dancer.IsEnabled()); });
    Every(1.1f, AddDancer(stage, "Object off and on", "simpleTile-yellow", {0, -100}), [](Animator& dancer) {
        dancer.Owner().SetActive(false);
        dancer.Owner().SetActive(true);
    });
    Every(2, AddDancer(stage, "Hide, then show", "simpleTile-red", {340, -100}),
          [](Animator& dancer) { dancer.Play(dancer.CurrentState() == "hide" ? "idle" : "hide"); });

    for (int i = 0; i < 40; ++i) {
        const Vec2 place{static_cast<float>(i % 10) * 100 - 450, static_cast<float>(i / 10) * -110 - 400};
        SceneObject& one = SceneObject::Create("Crowd", &stage.canvas);
        one.GetTransform().SetLocalPosition(place);
        AddBody(one, i % 3 ? "simpleTile-green" : "simpleTile-yellow", 0.8f);
        one.Add<BeatCounter>();
        auto& animator = one.Add<Animator>();
        animator.SetController(held.Controller());
        animator.Play("idle", static_cast<float>(i) * 0.07f);
    }
}

} // namespace Quillmont::App
