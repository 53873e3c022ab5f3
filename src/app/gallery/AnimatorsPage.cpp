/*
 * Builds a page of dancers driven by one animator controller, whose states and clips are written
 * as JSON in the code. AddDancer makes the picture, the animator and a counter on a card, and the
 * page then plays, triggers or switches most of them on repeating timers. The clips move a child
 * called Body and their events call OnBeat, so these names must agree between the JSON, the
 * objects and the registered operation.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Exhibits.h"
#include "app/gallery/Gallery.h"
#include "base/Json.h"
#include "platform/animation/Animator.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Label.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

/// The clips and the controller of this page, made from their text.
class PageClips final : public IAssetSource {
public:
    std::shared_ptr<Asset> Find(EAssetKind kind, std::string_view name) override {
        // Jump turns once and lands at 0.7, where its event fires too, then springs back into
        // shape by 0.9. Idle beats twice in its loop of 1.6, at 0 and 0.8. It also holds y, alpha
        // and scaleX at constant values, which puts back what Jump, Tall and Hide changed.
        static constexpr std::pair<std::string_view, std::string_view> CLIPS[] = {
            {"Idle", R"({"length": 1.6, "loops": true, "events": [[0, "OnBeat"], [0.8, "OnBeat"]],
                "tracks": {"Body:scaleY": [[0, 1], [0.4, 0.9], [0.8, 1], [1.2, 0.9], [1.6, 1]], "Body:y": [[0, 0]],
                           "Body:angle": [[0, -8], [0.8, 8], [1.6, -8]], "Body:alpha": [[0, 1]], "Body:scaleX": [[0, 1]]}})"},
            {"Jump", R"({"length": 0.9, "events": [[0.7, "OnBeat"]],
                "tracks": {"Body:y": [[0, 0, "out"], [0.35, 130, "in"], [0.7, 0]], "Body:angle": [[0, 0, "linear"], [0.7, 360]],
                           "Body:scaleY": [[0, 0.7], [0.1, 1.15], [0.65, 1.1, "out"], [0.72, 0.7, "out-elastic"], [0.9, 1]]}})"},
            {"Tall",
             R"({"length": 0.8, "loops": true, "tracks": {"Body:scaleY": [[0, 1.3], [0.4, 1.4], [0.8, 1.3]], "Body:scaleX": [[0, 0.8]], "Body:y": [[0, 20]]}})"},
            {"Hide",
             R"({"length": 0.5, "tracks": {"Body:alpha": [[0, 1], [0.5, 0]], "Body:scaleX": [[0, 1], [0.5, 0]]}})"},
        };
        // Each request parses the text anew. A kind other than a clip, or a name that is not in
        // the table, ends in null.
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
    // Clip events reach this through the name under which it is registered below, so renaming one
    // means changing the other and the JSON.
    void OnBeat() {
        ++_beats;
        if (board) board->SetText(std::to_string(_beats));
    }
    // Stays empty in the crowd, whose beats are counted but not shown.
    Ref<Label> board;

private:
    int _beats = 0;
};
DECLARE_COMPONENT(BeatCounter, Component) { type.Operation("OnBeat", &BeatCounter::OnBeat); }

// The picture is a child of Body rather than Body itself, so the scale given here multiplies with
// the scale that the clips write instead of being overwritten by it. The group gives the body an
// alpha to fade by.
void AddBody(SceneObject& dancer, const char* picture, float scale) {
    SceneObject& body = SceneObject::Create("Body", &dancer.GetTransform());
    body.Add<CanvasGroup>();
    AddPicture(body.GetTransform(), picture, {}, scale);
}

// The clips and the controller are static, so all dancers share one parsed set. The clips come
// first because parsing the controller takes them as its source.
Animator& AddDancer(UiRect& card, const char* picture) {
    static PageClips clips;
    // Two transitions lead from idle to tall, so either the switch or the number is enough; the
    // way back needs the switch off and the number below 2. No transition touches hide, which is
    // why the page enters and leaves it with Play.
    static const auto controller = AnimatorController::Parse("Dancer", Base::Json::Parse(R"({
        "states": {"idle": "Idle", "jump": "Jump", "hide": "Hide", "tall": "Tall"}, "parameters": {"jump": "trigger", "tall": false, "size": 0},
        "transitions": [{"from": "idle", "to": "jump", "when": ["jump"], "exitTime": 1},
                        {"from": "jump", "to": "idle", "exitTime": 1, "crossFade": 0.2},
                        {"from": "idle", "to": "tall", "when": ["tall"], "crossFade": 0.2}, {"from": "idle", "to": "tall", "when": ["size > 2"], "crossFade": 0.2},
                        {"from": "tall", "to": "idle", "when": ["!tall", "size < 2"], "crossFade": 0.2}]})"),
                                                             clips);
    SceneObject& dancer = SceneObject::Create("Dancer", &card);
    dancer.GetTransform().SetLocalPosition({0, -30});
    AddBody(dancer, picture, 1);
    auto& board = SceneObject::Create("Board", &card).Add<Label>();
    board.GetTransform().SetLocalPosition({130, 80});
    board.SetColor(ParseHtmlColor("#fbe3bf"));
    dancer.Add<BeatCounter>().board = board;
    auto& animator = dancer.Add<Animator>();
    animator.SetController(controller);
    return animator;
}

/// Does something to an animator again and again.
void Every(float seconds, Animator& animator, std::function<void(Animator&)> act) {
    Sequence sequence = Sequence::Create();
    // The interval comes first, so the first act happens after the given seconds and not at once.
    // The target ties this endless sequence to the animator it acts on.
    sequence.AppendInterval(seconds).AppendCallback([dancer = Ref<Animator>(animator), act] { act(*dancer); });
    sequence.SetTarget(animator).SetLoops(-1);
}

void AddCrowd(UiRect& card, const std::shared_ptr<const AnimatorController>& controller) {
    for (int i = 0; i < 20; ++i) {
        SceneObject& one = SceneObject::Create("Crowd", &card);
        // Five columns and four rows: number 7 is in column 2 of row 1, at {0, 24}.
        one.GetTransform().SetLocalPosition(
            {static_cast<float>(i % 5) * 64 - 128, static_cast<float>(i / 5) * -58 + 82});
        // Every third one is yellow, beginning with the first.
        AddBody(one, i % 3 ? "simpleTile-green" : "simpleTile-yellow", 0.5f);
        one.Add<BeatCounter>();
        auto& animator = one.Add<Animator>();
        animator.SetController(controller);
        // Starting points 0.07 apart keep the crowd out of step; the last one starts at 1.33.
        animator.Play("idle", static_cast<float>(i) * 0.07f);
    }
}

} // namespace

/// States, speeds, transitions and switches; the numbers count clip events.
void AnimatorsPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {380, 320});
    AddDancer(cards.Add("Idle"), "simpleTile-red");
    AddDancer(cards.Add("Three times as fast"), "simpleTile-blue").SetSpeed(3);
    Animator& held = AddDancer(cards.Add("Held at a quarter"), "simpleTile-green");
    // Play chooses the pose, and a speed of zero then keeps it there.
    held.Play("idle", 0.25f);
    held.SetSpeed(0);

    // The trigger only asks for the jump: the transition has an exit time of 1, so the idle loop
    // runs to its end first. The next two cards go to the state directly and don't wait.
    Every(3, AddDancer(cards.Add("Trigger, at a loop's end"), "simpleTile-yellow"),
          [](Animator& dancer) { dancer.SetTrigger("jump"); });
    Every(1.5f, AddDancer(cards.Add("Played at once"), "simpleTile-red"),
          [](Animator& dancer) { dancer.Play("jump", 0); });
    Every(1.5f, AddDancer(cards.Add("Cross-fade"), "simpleTile-blue"),
          [](Animator& dancer) { dancer.CrossFade("jump", 0.3f); });

    // The switch goes on when the dancer is idle and off otherwise, so the state that was reached
    // decides the next step.
    Every(1.2f, AddDancer(cards.Add("As long as a switch is on"), "simpleTile-purple"),
          [](Animator& dancer) { dancer.SetBool("tall", dancer.CurrentState() == "idle"); });
    // 3 is above the limit of 2 and leads to tall; 1 is below it and leads back.
    Every(1.2f, AddDancer(cards.Add("While a number is above 2"), "simpleTile-red"),
          [](Animator& dancer) { dancer.SetFloat("size", dancer.CurrentState() == "idle" ? 3.f : 1.f); });

    Every(1, AddDancer(cards.Add("Switched off and on"), "simpleTile-green"),
          [](Animator& dancer) { dancer.SetEnabled(!dancer.IsEnabled()); });
    // Both changes happen in one callback, so the card shows how a dancer goes on after its object
    // was off for no time at all.
    Every(1.1f, AddDancer(cards.Add("Object off and on"), "simpleTile-yellow"), [](Animator& dancer) {
        dancer.Owner().SetActive(false);
        dancer.Owner().SetActive(true);
    });
    Every(2, AddDancer(cards.Add("Hide, then show"), "simpleTile-red"),
          [](Animator& dancer) { dancer.Play(dancer.CurrentState() == "hide" ? "idle" : "hide"); });
    // The crowd shares the held dancer's controller but not its stillness, since speed belongs to
    // each animator.
    AddCrowd(cards.Add("Many, each from its own time"), held.Controller());
}

} // namespace Quillmont::App
