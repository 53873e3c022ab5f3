/*
 * Checks tweens and sequences by small scenes with exact numbers. A test builds a tween, moves
 * time on by hand with Pass, since no game loop runs, and compares the moved values and the string
 * of notes that callbacks have left. Tweens are kept for the whole program, so the fixture kills
 * what remains after each test. It also collects log entries, because failures inside a tween are
 * reported there and do not reach the caller of the pass.
 */
#include "base/Error.h"
#include "base/Log.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/scene/SceneObject.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Platform {
namespace {

struct Lamp final : Referable {
    float Light() const { return light; }
    void SetLight(float now) {
        light = now;
        ++writes;
    }
    Vec3 Place() const { return place; }
    void SetPlace(Vec3 now) { place = now; }

    float light = 0;
    Vec3 place;
    int writes = 0;
};

class TweenTest : public testing::Test {
protected:
    TweenTest() {
        Base::Log::SetConsole(false);
        // The sink holds `this`, so the destructor has to remove it before _log goes away.
        _sink = Base::Log::AddSink([this](const Base::LogEntry& entry) { _log.push_back(entry); });
    }
    ~TweenTest() override {
        Tweens::KillAll();
        Base::Log::RemoveSink(_sink);
        Base::Log::SetConsole(true);
    }

    static void Pass(float seconds, float unscaled = 0, ETweenPass pass = ETweenPass::Normal) {
        Tweens::RunPass(pass, seconds, unscaled);
    }
    // Linear, so that the expected light is a plain fraction of the way.
    static Tween Shine(Lamp& lamp, float end, float seconds) {
        Tween tween = Tweens::Property<&Lamp::Light, &Lamp::SetLight>(lamp, end, seconds);
        tween.SetEase(EEase::Linear);
        return tween;
    }
    // Each call appends its text, so _notes shows the order of calls as well as their number.
    Base::Action<> Note(std::string text) {
        return [this, text] { _notes += text; };
    }

    Lamp _lamp;
    std::string _notes;
    std::vector<Base::LogEntry> _log;
    int _sink;
};

TEST_F(TweenTest, StartsInTheNextPassAndReadsItsStartThere) {
    Tween tween = Shine(_lamp, 10, 1);
    // Set after building to show that the start is not read yet. OnStart adds 1 before it is read,
    // so the way begins at 6.
    _lamp.light = 5;
    tween.OnStart([this] { _lamp.light += 1; });
    EXPECT_EQ(_lamp.writes, 0);
    Pass(0.5f);
    EXPECT_EQ(_lamp.light, 8); // half way from 6 to 10: it advanced in the frame it was built in
    Pass(0.5f);
    EXPECT_EQ(_lamp.light, 10);
    EXPECT_FALSE(tween);
    EXPECT_TRUE(tween.IsComplete());
}

TEST_F(TweenTest, WhatTakesNoTimeEndsInTheNextPass) {
    Tween tween = Shine(_lamp, 3, 0);
    Sequence empty = Sequence::Create();
    Tweens::Delay(0, Note("d"));
    tween.OnComplete(Note("t"));
    empty.OnComplete(Note("e"));
    EXPECT_EQ(_notes, "");
    Pass(0);
    // The order is that in which the three were built, tween, sequence, delay, and not that in
    // which their callbacks were attached.
    EXPECT_EQ(_notes, "ted");
    EXPECT_EQ(_lamp.light, 3);
    EXPECT_EQ(Tweens::ActiveCount(), 0);
}

TEST_F(TweenTest, WhatIsBuiltDuringAPassWaitsForTheNext) {
    Shine(_lamp, 1, 0).OnComplete([this] { Shine(_lamp, 2, 0).OnComplete(Note("second")); });
    Pass(1);
    EXPECT_EQ(_notes, "");
    EXPECT_EQ(_lamp.light, 1);
    Pass(1);
    EXPECT_EQ(_notes, "second");
}

TEST_F(TweenTest, FramesOfSinglePrecisionFillTheirLength) {
    for (const auto& [frame, count] : {std::pair{0.1f, 3}, {0.1f, 7}, {1 / 60.f, 12}, {1 / 60.f, 36}, {1 / 30.f, 21}}) {
        Tween tween = Shine(_lamp, 1, static_cast<float>(count) * frame);
        for (int i = 0; i < count; ++i) {
            // Summed float frames may fall just short of the length, yet the last one must end the
            // tween and no earlier one may.
            EXPECT_TRUE(tween) << frame << " x " << count;
            Pass(frame);
        }
        EXPECT_FALSE(tween) << frame << " x " << count;
    }
}

TEST_F(TweenTest, DelayLoopsAndClocks) {
    Shine(_lamp, 8, 1).SetDelay(1).SetLoops(3, ELoopKind::BackAndForth).OnLoop(Note("l")).OnComplete(Note("c"));
    // The delay takes the first second. Total times of 1.25 and 2 are 0.25 and 1 into the first
    // loop, giving 2 and 8; 2.5 is half way back, 3.5 half way forth again, and 4 ends the third
    // loop at 8.
    const std::pair<float, float> steps[] = {{0.75f, 0}, {0.5f, 2}, {0.75f, 8}, {0.5f, 4}, {1, 4}, {0.5f, 8}};
    for (const auto& [step, light] : steps) {
        Pass(step, 100);
        EXPECT_EQ(_lamp.light, light);
    }
    EXPECT_EQ(_notes, "lllc");

    Lamp late;
    Shine(_lamp, 0, 1).SetUnscaled();
    Shine(late, 4, 1).SetPass(ETweenPass::Late);
    // Only unscaled time passes and only in the normal pass: the first tween gets half way from 8
    // to 0, the late one does not move.
    Pass(0, 0.5f);
    EXPECT_EQ(_lamp.light, 4);
    EXPECT_EQ(late.light, 0);
    Pass(0.5f, 0, ETweenPass::Late);
    EXPECT_EQ(late.light, 2);
}

TEST_F(TweenTest, CompleteAndKill) {
    struct Case {
        const char* what;
        std::function<void(Tween&)> act;
        float light;
        const char* notes;
    };
    // The notes are s start, u update, L loop, c complete and k kill. For the endless one, 1.5
    // seconds give s, u, L and the u of the second loop; Complete then finishes that loop with u,
    // L, c, k. A kill leaves the light where it is and tells only k.
    const Case cases[] = {
        {"complete before the first pass", [](Tween& t) { t.Complete(); }, 6, "suLck"},
        {"complete in the middle", [](Tween& t) { Pass(0.5f), t.Complete(); }, 6, "suuLck"},
        {"complete while it is paused", [](Tween& t) { t.Pause(), Pass(9), t.Complete(); }, 6, "suLck"},
        {"complete during its delay", [](Tween& t) { t.SetDelay(5), Pass(1), t.Complete(); }, 6, "suLck"},
        {"kill", [](Tween& t) { Pass(0.5f), t.Kill(); }, 3, "suk"},
        {"kill before the first pass", [](Tween& t) { t.Kill(); }, 0, "k"},
        {"complete twice", [](Tween& t) { t.Complete(), t.Complete(); }, 6, "suLck"},
        {"complete an endless one", [](Tween& t) { t.SetLoops(-1), Pass(1.5f), t.Complete(); }, 6, "suLuuLck"},
        {"end after the loop", [](Tween& t) { t.SetLoops(-1), Pass(0.5f), t.EndAfterLoop(), Pass(7); }, 6, "suuLck"},
    };
    for (const Case& c : cases) {
        _lamp.light = 0;
        _notes.clear();
        Tween tween = Shine(_lamp, 6, 1);
        tween.OnStart(Note("s")).OnUpdate(Note("u")).OnLoop(Note("L")).OnComplete(Note("c")).OnKill(Note("k"));
        c.act(tween);
        EXPECT_EQ(_lamp.light, c.light) << c.what;
        EXPECT_EQ(_notes, c.notes) << c.what;
        EXPECT_FALSE(tween) << c.what;
    }
}

TEST_F(TweenTest, EndedOnesMayBeAskedAndEndedButNotChanged) {
    // A handle that never had a tween and one whose tween was killed have to behave alike.
    for (Tween tween : {Tween(), Shine(_lamp, 1, 0)}) {
        tween.Kill();
        tween.Kill(), tween.Complete(), tween.Pause(), tween.Play(), tween.EndAfterLoop();
        EXPECT_FALSE(tween.IsActive() || tween.IsPlaying() || !tween.IsComplete() || tween.Elapsed() != 0);
        EXPECT_THROW(tween.SetDelay(1), Base::Error);
        EXPECT_THROW(tween.Restart(), Base::Error);
        Sequence::Create().Append(tween); // nothing to play
    }
    Pass(0);
    EXPECT_EQ(Tweens::ActiveCount(), 0);
}

TEST_F(TweenTest, TargetsDie) {
    auto lamp = std::make_unique<Lamp>();
    Tween alone = Shine(*lamp, 1, 1);
    alone.SetDebugText("Room::Light", "Shine").OnComplete(Note("never")).OnKill(Note("k"));
    Sequence sequence = Sequence::Create();
    sequence.Append(Shine(*lamp, 1, 1)).Append(Shine(_lamp, 5, 1)).AppendCallback(Note("end"));
    Pass(0.5f);
    lamp.reset();
    Pass(0.25f);
    EXPECT_FALSE(alone);
    EXPECT_EQ(_notes, "k");
    // Two tweens have lost the lamp, but only the one that stands alone is reported; the part of
    // the sequence falls away quietly.
    ASSERT_EQ(_log.size(), 1u);
    EXPECT_EQ(_log[0].text, "Shine tween target fail! info: Room::Light");
    EXPECT_LT(_log[0].level, Base::ELogLevel::Error);
    Pass(2);
    EXPECT_EQ(_lamp.light, 5);
    EXPECT_EQ(_notes, "kend");
}

TEST_F(TweenTest, EndlessSequencesEndWhenNobodyIsLeftInThem) {
    struct Owner : Base::Trackable {};
    auto lamp = std::make_unique<Lamp>();
    auto owner = std::make_unique<Owner>();
    Sequence deserted = Sequence::Create(), inner = Sequence::Create(), timer = Sequence::Create();
    inner.Append(Shine(*lamp, 1, 1));
    // The sequence has three to lose: a nested tween and a direct one on the lamp, and a callback
    // bound to the owner. It may end only when all of them are gone.
    deserted.Append(inner).Append(Shine(*lamp, 0, 1)).AppendCallback(Base::Bind(owner.get(), [] {}));
    deserted.SetLoops(-1).OnKill(Note("k"));
    timer.AppendInterval(1).SetLoops(-1);
    Pass(2.5f);
    lamp.reset();
    Pass(4);
    EXPECT_TRUE(deserted) << "somebody is still to be called";
    owner.reset();
    Pass(4);
    EXPECT_FALSE(deserted);
    EXPECT_FALSE(inner);
    EXPECT_EQ(_notes, "k");
    // A sequence of a mere interval never had anybody in it, so it goes on.
    EXPECT_TRUE(timer);
}

TEST_F(TweenTest, ByTarget) {
    Lamp other;
    Tween mine = Shine(_lamp, 1, 1), others = Shine(other, 1, 1);
    Sequence sequence = Sequence::Create();
    sequence.Append(Shine(_lamp, 2, 1)).Join(Shine(other, 3, 1));
    EXPECT_TRUE(Tweens::IsTweening(_lamp));
    // Counts the tween that stands alone and the part inside the sequence. The sequence itself
    // stays, as it does when its other part is completed below.
    EXPECT_EQ(Tweens::KillTarget(_lamp), 2);
    EXPECT_FALSE(Tweens::IsTweening(_lamp));
    EXPECT_FALSE(mine);
    EXPECT_TRUE(others && sequence);
    EXPECT_EQ(Tweens::CompleteTarget(other), 2);
    EXPECT_EQ(other.light, 3);
    EXPECT_TRUE(sequence);
    Pass(1);
    EXPECT_EQ(Tweens::ActiveCount(), 0);
}

TEST_F(TweenTest, CallbacksThatFailLeaveTheRestRunning) {
    Shine(_lamp, 1, 1)
        .SetDebugText("Lamp::Flicker")
        .OnUpdate([] { throw Base::Error("no power!"); })
        .OnComplete(Note("c"));
    // An error in a callback is logged and the tween goes on to complete; an error in the setter
    // ends the tween without OnComplete.
    Tweens::To([] { return 0.f; }, [](float) { throw Base::Error("no bulb!"); }, 1, 1).OnComplete(Note("never"));
    Shine(_lamp, 2, 1).OnComplete(Note("d"));
    Pass(1);
    EXPECT_EQ(_notes, "cd");
    ASSERT_EQ(_log.size(), 2u);
    EXPECT_EQ(_log[0].level, Base::ELogLevel::Exception);
    EXPECT_NE(_log[0].text.find("no power!"), std::string::npos);
    EXPECT_EQ(Tweens::ActiveCount(), 0);
}

TEST_F(TweenTest, CallbacksMayDestroyTheirTarget) {
    SceneObject& object = SceneObject::Create("Coin");
    const Ref<SceneObject> coin = object;
    Sequence sequence = Sequence::Create();
    sequence.Append(Tweens::Scale(object.GetTransform(), 2, 1).OnComplete([coin] { coin->Destroy(); }));
    // Due in the same pass as the scaling, whose callback has just destroyed the object, so this
    // one must not complete. The sequence around it still does.
    sequence.Join(Tweens::MoveLocalX(object.GetTransform(), 2, 1).OnComplete(Note("never")));
    sequence.OnComplete(Note("done"));
    Pass(2);
    EXPECT_FALSE(coin);
    EXPECT_EQ(_notes, "done");
}

TEST_F(TweenTest, GettersAndSettersMayKillTheirTween) {
    for (const bool inGetter : {true, false}) {
        Tween tween;
        auto held = std::make_shared<int>();
        bool outlivedIt = false;
        const auto kill = [&, watch = std::weak_ptr(held)] {
            tween.Kill();
            outlivedIt = !watch.expired();
        };
        const auto get = [held, kill, inGetter] { return inGetter ? kill() : void(), 0.f; };
        tween = Tweens::To(
            get, [kill](float) { kill(); }, 1, 1);
        held.reset();
        Pass(0.5f);
        EXPECT_TRUE(outlivedIt) << "what a function holds lasts until it returns";
        EXPECT_FALSE(tween.IsActive());
        Pass(0.5f);
    }
}

TEST_F(TweenTest, KeptOnesRestart) {
    Tween tween = Shine(_lamp, 4, 1);
    tween.SetAutoKill(false).OnComplete(Note("c"));
    tween.Pause();
    Pass(5);
    EXPECT_EQ(_lamp.writes, 0);
    for (int i = 0; i < 2; ++i) {
        tween.Restart();
        Pass(0.25f);
        // A quarter of the way from 0 to 4. The second round begins with the light at 4 and still
        // expects 1, so Restart goes back to the start value read the first time.
        EXPECT_EQ(_lamp.light, 1);
        Pass(1);
        EXPECT_EQ(_lamp.light, 4);
        EXPECT_TRUE(tween && tween.IsComplete() && !tween.IsPlaying());
    }
    EXPECT_EQ(_notes, "cc");

    // One that restarts itself each time it ends still completes when asked.
    tween.OnComplete([&] { tween.Restart(); });
    tween.Restart();
    for (int i = 0; i < 5; ++i) Pass(1);
    EXPECT_TRUE(tween.IsPlaying());
    tween.Complete();
    // The callback refers to the local `tween`, so it must not stay hooked to a live tween after
    // the test.
    tween.Kill();
}

TEST_F(TweenTest, GoToCallsWhatLiesOnTheWay) {
    Sequence sequence = Sequence::Create();
    sequence.InsertCallback(1, Note("a")).InsertCallback(2, Note("b")).Insert(0, Shine(_lamp, 4, 4)).SetLoops(-1);
    sequence.GoTo(1.5f);
    EXPECT_EQ(_notes, "a");
    EXPECT_EQ(_lamp.light, 1.5f);
    EXPECT_TRUE(sequence.IsPlaying());
    // One loop lasts 4 seconds, so 5 is second 1 of the next loop: the way there passes b at 2 and
    // a at 5. The jump back to 0.5 calls nothing, and a second later a is passed again.
    sequence.GoTo(5);
    EXPECT_EQ(_notes, "aba");
    sequence.GoTo(0.5f);
    EXPECT_EQ(_lamp.light, 0.5f);
    Pass(1);
    EXPECT_EQ(_notes, "abaa");
}

TEST_F(TweenTest, SequencesArePlacedAsTold) {
    Sequence inner = Sequence::Create();
    // Join begins where the last appended part began. The delay counts as part of the first, which
    // ends at 1.5, so the joined one of 3 seconds gives the length.
    inner.Append(Shine(_lamp, 1, 1).SetDelay(0.5f)).Join(Shine(_lamp, 2, 3));
    EXPECT_EQ(inner.Duration(), 3);
    // The interval reaches to 4, the joined half second lies within it, and the callback at 6
    // holds the sequence open until then.
    inner.AppendInterval(1).Join(Shine(_lamp, 3, 0.5f)).AppendCallback({}).InsertCallback(6, Note("held open"));
    EXPECT_EQ(inner.Duration(), 6);
    Sequence outer = Sequence::Create();
    outer.Append(inner);
    EXPECT_EQ(outer.Duration(), 6);
    EXPECT_THROW(outer.Append(inner), Base::Error);
    EXPECT_THROW(inner.SetLoops(2), Base::Error);
    EXPECT_THROW(outer.Append(outer), Base::Error);
    outer.SetEase(EEase::InQuad);

    // Equal times run as inserted, also when they were reckoned in other ways.
    Sequence equal = Sequence::Create();
    // 0.1 plus a delay of 0.2 need not equal 0.3 in floats, yet both have to count as the same
    // time, with a before b.
    equal.InsertCallback(0.3f, Note("a")).Insert(0.1f, Shine(_lamp, 1, 1).SetDelay(0.2f).OnStart(Note("b")));
    equal.Complete();
    EXPECT_EQ(_notes, "ab");
    // Half of the outer 6 seconds under InQuad is a quarter of the way, so the inner sequence
    // stands at 1.5.
    Pass(3);
    EXPECT_NEAR(inner.Elapsed(), 1.5f, 1e-5f);
}

TEST_F(TweenTest, ValuesOfTransforms) {
    SceneObject& parent = SceneObject::Create("Parent");
    SceneObject& object = SceneObject::Create("Child", &parent.GetTransform());
    Transform& place = object.GetTransform();
    parent.GetTransform().SetLocalPosition({10, 0, 0});
    place.SetLocalAngles({0, 0, 350});

    Tweens::MoveLocalX(place, 3.4f, 1).SetSnapping();
    Tweens::MoveLocalY(place, 2, 1).SetRelative();
    Tweens::RotateLocal(place, {0, 0, 30}, 1).SetEase(EEase::Linear);
    // Moved after the tweens were built; the relative one adds its 2 to this y of 5 and ends at 7.
    place.SetLocalPosition({0, 5, 7});
    Pass(0.5f);
    EXPECT_NEAR(place.LocalAngles().z, 10, 1e-3f); // by way of 0
    // Each tween writes its own axis only: x and y are overwritten from their own reckoning,
    // snapped to 3 and raised to 7, while the new z of 9 stays.
    place.SetLocalPosition({0, 0, 9});
    Pass(0.5f);
    EXPECT_EQ(place.LocalPosition(), Vec3(3, 7, 9));

    Tweens::Move(place, {1, 2, 3}, 1).Complete();
    // Move aims at a place in the world, and the parent stands at x 10, so the local x is 1 - 10 =
    // -9.
    EXPECT_EQ(place.LocalPosition(), Vec3(-9, 2, 3));
    Tween turns = Tweens::RotateLocal(place, {0, 0, -720}, 4, true).SetRelative().SetEase(EEase::Linear);
    Pass(1);
    // Full turns are kept: a quarter of -720 is -180, and from 30 that leads to -150, the same as
    // 210.
    EXPECT_NEAR(place.LocalAngles().z, 210, 1e-3f);
    turns.Kill();
    EXPECT_FALSE(Tweens::PunchScale(place, {1, 1, 1}, 0));
    Tween punch = Tweens::PunchScale(place, {1, 1, 1}, 1);
    Pass(0.05f);
    EXPECT_GT(place.LocalScale().x, 1.5f);
    punch.Complete();
    EXPECT_NEAR(place.LocalScale().x, 1, 1e-5f);
    parent.Destroy();
}

TEST_F(TweenTest, AlphaAndColour) {
    SceneObject& object = SceneObject::Create("Leaf");
    auto& group = object.Add<CanvasGroup>();
    auto& sprite = object.Add<SpriteRenderer>();
    Tweens::Fade(group, 0, 1).SetEase(EEase::Linear);
    Tweens::Fade(sprite, 0.5f, 1).SetEase(EEase::Linear);
    Pass(0.5f);
    // Halves the colour in the middle of the fade. It must last, because Fade writes the alpha
    // only.
    sprite.SetColor(sprite.GetColor() * Color{0.5f, 0.5f, 0.5f, 1});
    Pass(0.5f);
    EXPECT_EQ(group.alpha, 0);
    EXPECT_EQ(sprite.GetColor(), (Color{0.5f, 0.5f, 0.5f, 0.5f}));
    Tweens::Tint(sprite, {1, 0, 0, 1}, 1).Complete();
    EXPECT_EQ(sprite.GetColor(), (Color{1, 0, 0, 1}));
    object.Destroy();
}

TEST_F(TweenTest, JumpsEndWhereTheyShould) {
    SceneObject& object = SceneObject::Create("Frog", nullptr, SceneObject::EKind::Ui);
    UiRect& rect = object.GetRect();
    for (const bool relative : {false, true}) {
        rect.SetAnchoredPosition({10, 20});
        Tweens::JumpAnchored(rect, {100, 50}, 30, 2, 1).SetRelative(relative);
        float highest = 0;
        for (int i = 0; i < 61; ++i) {
            Pass(1 / 60.f);
            highest = std::max(highest, rect.AnchoredPosition().y);
        }
        EXPECT_GT(highest, relative ? 80 : 60);
        // Relative applies to the height only: 20 + 50 = 70, while x ends at 100 both times.
        EXPECT_EQ(rect.AnchoredPosition(), Vec2(100, relative ? 70 : 50));
    }
    object.Destroy();
}

TEST_F(TweenTest, PathsAreWalkedAtEvenSpeed) {
    const Vec3 corners[] = {{1, 0}, {1, 9}};
    // The end point comes first, followed by the two control points; the check of the last place
    // below relies on that.
    const Vec3 curve[] = {{10, 0}, {0, 8}, {10, 8}};
    for (const auto& [points, kind] : {std::pair<std::span<const Vec3>, EPathKind>{corners, EPathKind::Linear},
                                       {corners, EPathKind::CatmullRom},
                                       {curve, EPathKind::CubicBezier}}) {
        SceneObject& object = SceneObject::Create("Bee");
        Transform& place = object.GetTransform();
        PathOptions options;
        options.kind = kind;
        options.lookAhead = 0.01f;
        Tweens::Path(place, points, 1, options).SetEase(EEase::Linear);
        Vec3 last;
        float shortest = 1e9f, longest = 0;
        for (int i = 0; i < 100; ++i) {
            Pass(0.01f);
            const Vec3 way = place.LocalPosition() - last;
            const float step = way.Length();
            shortest = std::min(shortest, step), longest = std::max(longest, step);
            const float ahead = std::atan2(way.y, way.x) * 57.29578f;
            if (kind == EPathKind::CubicBezier) {
                // The remainder takes whole turns out of the difference, so angles of 359 and -1
                // count as equal.
                EXPECT_NEAR(std::remainder(place.LocalAngles().z - ahead, 360.f), 0, 8);
            }
            last = place.LocalPosition();
        }
        EXPECT_GT(shortest, longest * 0.7f); // a corner is cut by a step
        EXPECT_NEAR((last - (kind == EPathKind::CubicBezier ? curve[0] : corners[1])).Length(), 0, 1e-4f);
        object.Destroy();
    }
}

TEST(EaseTest, CurvesMeetTheirEnds) {
    for (int kind = 0; kind <= static_cast<int>(EEase::InOutBounce); ++kind) {
        const Ease ease(static_cast<EEase>(kind));
        EXPECT_NEAR(ease.At(0, 2), 0, 1e-5f) << kind;
        EXPECT_NEAR(ease.At(2, 2), 1, 1e-5f) << kind;
        // Without any length a tween counts as finished.
        EXPECT_EQ(ease.At(0, 0), 1) << kind;
    }
    struct Case {
        Ease ease;
        float at, share;
    };
    // Time, with a length of 1, and the expected share of the way. OutQuad at 1.5 is 1 - (1 -
    // 1.5)^2 = 0.75, and OutSine at a third is the sine of 30 degrees.
    const Case cases[] = {
        {EEase::OutQuad, 0.5f, 0.75f},       {EEase::OutQuad, 1.5f, 0.75f}, // not cut at the end
        {EEase::InOutQuad, 0.25f, 0.125f},   {EEase::InCubic, 0.5f, 0.125f},
        {EEase::OutSine, 1 / 3.f, 0.5f},     {EEase::InBack, 0.5f, -0.0876975f},
        {EEase::OutBack, 0.5f, 1.0876975f},  {{EEase::OutElastic, 1, 0.4f}, 0.2f, 1.25f}, // half a swing on
        {EEase::OutBounce, 0.5f, 0.765625f}, {{EEase::Flash, 8}, 0.125f, 1},
        {{EEase::Flash, 8}, 1, 0},           {Ease([](float time, float) { return 7 * time; }), 0.5f, 3.5f},
    };
    for (const Case& c : cases)
        EXPECT_NEAR(c.ease.At(c.at), c.share, 1e-5f) << static_cast<int>(c.ease.kind) << " " << c.at;
}

} // namespace
} // namespace Quillmont::Platform
