// Random sequences, played in frames of random length, against a model that knows no frames: a flat list of what has
// to happen, by time, equal times in the order of the tree.
#include "base/Random.h"
#include "base/ScopeGuard.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Platform {
namespace {

/// All times are whole ticks, so that single and double precision agree on what is equal.
constexpr float TICK = 1.f / 64;

// A node of the random tree. `at` counts ticks from the beginning of one loop of the enclosing
// sequence; a callback has no length and no parts.
struct Part {
    enum class EKind { Callback, Tween, Sequence } kind = EKind::Callback;
    int id = 0;
    int at = 0;
    int length = 0; ///< of one loop
    int loops = 1;
    std::vector<Part> parts; ///< by time, equal times as inserted

    int Full() const { return length * loops; }
};

struct Happening {
    int time = 0;
    std::string name;
    std::vector<int> inside; ///< ids of the parts it belongs to
    bool operator==(const std::string& other) const { return name == other; }
};

class SequenceModel {
public:
    explicit SequenceModel(std::uint64_t seed) : _random(seed) {}

    // Makes up to five parts at ticks 0 to 11; the length is the latest end among them, or 0
    // without parts. Range leaves out its upper end. `depth` is how many more levels may lie
    // inside, so 2 gives at most three levels of sequences.
    Part MakeSequence(int depth) {
        Part made{Part::EKind::Sequence, _nextId++, 0, 0, _random.Range(0, 4) == 0 ? _random.Range(2, 4) : 1, {}};
        for (int i = _random.Range(0, 6); i > 0; --i) {
            Part part = MakePart(depth);
            part.at = _random.Range(0, 12);
            made.length = std::max(made.length, part.at + part.Full());
            // Inserting before the first part that begins later keeps the list sorted and equal
            // times in the order made: into 2, 5, 7 a new 5 goes right before the 7.
            const auto later =
                std::find_if(made.parts.begin(), made.parts.end(), [&](auto& p) { return p.at > part.at; });
            made.parts.insert(later, std::move(part));
        }
        return made;
    }

    /// What has to happen from `start` on. Starts are told once, however often a part runs.
    static void Expect(const Part& part, int start, bool isFirst, std::vector<int> inside,
                       std::vector<Happening>& all) {
        inside.push_back(part.id);
        const auto add = [&](int time, const char* what) {
            all.push_back({time, std::to_string(part.id) + what, inside});
        };
        if (part.kind == Part::EKind::Callback) return add(start, " call");
        if (isFirst) add(start, " start");
        // Sequence 1 of length 4 with 2 loops and callback 2 at tick 1 gives 1 start at 0, 2 call
        // at 1, 1 loop at 4, 2 call at 5, then 1 loop and 1 complete at 8. A tween has no parts
        // and adds only its loops here.
        for (int loop = 0; loop < part.loops; ++loop) {
            for (const Part& inner : part.parts)
                Expect(inner, start + loop * part.length + inner.at, isFirst && loop == 0, inside, all);
            // Comes after the parts of this loop and before those of the next, which settles the
            // order where both fall on one tick.
            add(start + (loop + 1) * part.length, " loop");
        }
        add(start + part.Full(), " complete");
    }

private:
    // 0 is a callback, 1 to 3 a tween and 4 a sequence, which cannot be drawn at depth 0; that
    // ends the recursion. Tweens last 0 to 8 ticks, so some take no time at all.
    Part MakePart(int depth) {
        const int kind = _random.Range(0, depth > 0 ? 5 : 4);
        if (kind == 0) return {Part::EKind::Callback, _nextId++, 0, 0, 1, {}};
        if (kind == 4) return MakeSequence(depth - 1);
        return {Part::EKind::Tween, _nextId++, 0, _random.Range(0, 9), _random.Range(0, 3) == 0 ? 2 : 1, {}};
    }

    Base::Random _random;
    int _nextId = 1;
};

/// Builds the parts as real tweens that write down what happens.
class SequenceModelTest : public testing::Test {
protected:
    void TearDown() override { Tweens::KillAll(); }

    // Works from the inside out: a part has its callbacks and loops before its parent takes it in,
    // because a tween inside a sequence refuses SetLoops. The order of `parts` becomes the order
    // of insertion, on which equal times depend.
    Tween Build(const Part& part) {
        Tween tween;
        if (part.kind == Part::EKind::Tween) {
            tween = _buildTween
                        ? _buildTween(part)
                        : Tweens::To([] { return 0.f; }, [](float) {}, 1.f, static_cast<float>(part.length) * TICK);
        } else {
            Sequence sequence = Sequence::Create();
            for (const Part& inner : part.parts) {
                const float at = static_cast<float>(inner.at) * TICK;
                // A callback has no handle and so no entry in _tweens; tests look there to tell
                // which parts they can act on.
                if (inner.kind == Part::EKind::Callback) sequence.InsertCallback(at, Note(inner.id, " call"));
                else sequence.Insert(at, Build(inner));
            }
            tween = sequence;
        }
        tween.OnStart(Note(part.id, " start")).OnLoop(Note(part.id, " loop")).OnComplete(Note(part.id, " complete"));
        tween.SetLoops(part.loops);
        _tweens[part.id] = tween;
        return tween;
    }

    // Returns a callback that writes the name down and, when that is entry number _actAfter
    // counted from 1, runs _act inside the call. The exchange empties _act first, so it runs once
    // even when the action causes more notes, as Complete does.
    Base::Action<> Note(int id, const char* what) {
        return [this, name = std::to_string(id) + what] {
            _seen.push_back(name);
            if (static_cast<int>(_seen.size()) == _actAfter && _act) std::exchange(_act, nullptr)();
        };
    }

    // Builds the tree of a seed and returns what has to be seen. Its tweens are live from here on,
    // so a test must play them out or kill them before the next seed.
    std::vector<Happening> Plan(std::uint64_t seed) {
        _seen.clear();
        _tweens.clear();
        SequenceModel model(seed);
        _root = model.MakeSequence(2);
        std::vector<Happening> plan;
        SequenceModel::Expect(_root, 0, true, {}, plan);
        // Expect lists whole loops of one part before the next part. The sort must be stable,
        // because equal times have to keep that order of the tree.
        std::stable_sort(plan.begin(), plan.end(), [](auto& a, auto& b) { return a.time < b.time; });
        _tween = Build(_root);
        return plan;
    }

    // A tick is 1/64 second, a power of two, so a float holds it exactly.
    void PlayTicks(int ticks) {
        const float seconds = static_cast<float>(ticks) * TICK;
        Tweens::RunPass(ETweenPass::Normal, seconds, seconds);
    }

    Part _root;
    Tween _tween;
    std::map<int, Tween> _tweens;
    std::vector<std::string> _seen;
    int _actAfter = 0;
    std::function<void()> _act;
    std::function<Tween(const Part&)> _buildTween;
};

std::vector<std::string> Names(const std::vector<Happening>& plan, int until = std::numeric_limits<int>::max()) {
    std::vector<std::string> names;
    for (const Happening& happening : plan)
        if (happening.time <= until) names.push_back(happening.name);
    return names;
}

TEST_F(SequenceModelTest, HappensInTimeOrderHoweverLongTheFrames) {
    for (std::uint64_t seed = 0; seed < 20000; ++seed) {
        const std::vector<Happening> plan = Plan(seed);
        Base::Random random(seed + 1);
        const int longest = random.Range(1, 40);
        for (int now = 0; _tween;) {
            // A step of 0 is a pass too: as the first one it must bring all that lies at tick 0.
            const int step = random.Range(0, longest + 1);
            now += step;
            PlayTicks(step);
            ASSERT_EQ(_seen, Names(plan, now)) << "seed " << seed << " at " << now;
        }
        ASSERT_EQ(_seen.size(), plan.size());
        ASSERT_EQ(Tweens::ActiveCount(), 0);
    }
}

TEST_F(SequenceModelTest, CompleteRunsAllThatIsPendingInOrder) {
    for (std::uint64_t seed = 0; seed < 20000; ++seed) {
        const std::vector<Happening> plan = Plan(seed);
        Base::Random random(seed + 1);
        // From outside, at any time and before the first pass too, or from inside any callback.
        if (random.Range(0, 2) == 0) {
            for (int i = random.Range(0, 4); i > 0; --i) PlayTicks(random.Range(0, 10));
        } else {
            _actAfter = random.Range(1, static_cast<int>(plan.size()) + 1);
            _act = [this] { _tween.Complete(); };
            // Otherwise the action runs inside the Complete below, one Complete within another.
            // 1000 ticks outlast any tree: an innermost sequence takes at most (11 + 16) * 3 = 81,
            // the one around it (11 + 81) * 3 = 276 and the root (11 + 276) * 3 = 861.
            if (random.Range(0, 2) == 0) PlayTicks(1000);
        }
        _tween.Complete();
        ASSERT_EQ(_seen, Names(plan)) << "seed " << seed;
        ASSERT_EQ(Tweens::ActiveCount(), 0);
    }
}

TEST_F(SequenceModelTest, KillInsideACallbackStopsAllThatFollows) {
    for (std::uint64_t seed = 0; seed < 20000; ++seed) {
        const std::vector<Happening> plan = Plan(seed);
        Base::Random random(seed + 1);
        _actAfter = random.Range(1, static_cast<int>(plan.size()) + 1);
        _act = [this] { _tween.Kill(); };
        for (int i = 0; i < 200 && _tween; ++i) PlayTicks(random.Range(0, 20));
        std::vector<std::string> expected = Names(plan);
        // The killing callback is the last one heard; even entries of the same tick are dropped.
        expected.resize(static_cast<std::size_t>(_actAfter));
        ASSERT_EQ(_seen, expected) << "seed " << seed;
        ASSERT_EQ(Tweens::ActiveCount(), 0);
    }
}

TEST_F(SequenceModelTest, PausingInsideACallbackLosesNothing) {
    for (std::uint64_t seed = 0; seed < 10000; ++seed) {
        const std::vector<Happening> plan = Plan(seed);
        Base::Random random(seed + 1);
        _actAfter = random.Range(1, static_cast<int>(plan.size()) + 1);
        _act = [this] { _tween.Pause(); };
        for (int i = 0; i < 400 && _tween; ++i) {
            PlayTicks(random.Range(0, 20));
            // While it plays, the action has not run yet or Play has already followed it; an ended
            // handle stops the loop.
            if (!_tween || _tween.IsPlaying()) continue;
            // What comes later than the callback waits, however long the frame was.
            ASSERT_EQ(_seen, Names(plan, plan[static_cast<std::size_t>(_actAfter) - 1].time)) << "seed " << seed;
            _tween.Play();
        }
        ASSERT_EQ(_seen, Names(plan)) << "seed " << seed;
    }
}

/// A part that is killed or completed by its own handle leaves the rest of the sequence as it was.
TEST_F(SequenceModelTest, PartsEndByTheirOwnHandles) {
    int tried = 0;
    for (std::uint64_t seed = 0; seed < 40000; ++seed) {
        std::vector<Happening> plan = Plan(seed);
        Base::Random random(seed + 1);
        const bool completes = random.Range(0, 2) == 0;
        const Happening picked = plan[static_cast<std::size_t>(random.Range(0, static_cast<int>(plan.size())))];
        // Expect puts a part's own id last, so back() tells whose happening this is.
        const int part = picked.inside.back();
        // Parts that run again and again would fall away from the later runs too; the model has no words for that.
        const auto runsOnce = [&](const Part& at, const auto& self) -> bool {
            if (at.id == part) return true;
            if (at.loops > 1 && std::count(picked.inside.begin(), picked.inside.end(), at.id)) return false;
            return std::all_of(at.parts.begin(), at.parts.end(), [&](const Part& p) { return self(p, self); });
        };
        if (part == _root.id || !_tweens.contains(part) || !runsOnce(_root, runsOnce)) {
            _tween.Kill();
            continue;
        }
        ++tried;
        _actAfter = random.Range(1, static_cast<int>(plan.size()) + 1);
        _act = [this, part, completes] {
            if (completes) _tweens[part].Complete();
            else _tweens[part].Kill();
        };
        // Up to the action all goes as planned. Completing then brings the part's remaining
        // entries at once, killing drops them. If the plan is 1 start, 2 start, 3 call, 2 loop, 2
        // complete, 1 loop, 1 complete and entry 2 completes part 2, then 2 loop and 2 complete
        // move ahead of 3 call.
        std::vector<Happening> expected(plan.begin(), plan.begin() + _actAfter), later;
        for (auto rest = plan.begin() + _actAfter; rest != plan.end(); ++rest) {
            // `inside` names all sequences around a happening, so when a sequence is picked, the
            // entries of its parts go with it.
            const bool concerned = std::count(rest->inside.begin(), rest->inside.end(), part) > 0;
            if (!concerned) later.push_back(*rest);
            else if (completes) expected.push_back(*rest);
        }
        expected.insert(expected.end(), later.begin(), later.end());
        for (int i = 0; i < 200 && _tween; ++i) PlayTicks(random.Range(0, 20));
        ASSERT_EQ(_seen, Names(expected))
            << "seed " << seed << " part " << part << (completes ? " completed" : " killed");
        ASSERT_EQ(Tweens::ActiveCount(), 0);
    }
    // Guards the test itself: enough seeds must have got past the skipping above.
    EXPECT_GT(tried, 5000);
}

/// Callbacks destroy what parts of the sequence move, and the sequence's own target too: nothing is written or called
/// for the dead at any later moment, and the rest goes on as planned.
TEST_F(SequenceModelTest, TargetsDieInCallbacks) {
    struct Target final : Referable {
        float Value() const { return value; }
        void SetValue(float now) { value = now; }
        float value = 0;
    };
    for (std::uint64_t seed = 0; seed < 40000; ++seed) {
        std::map<int, std::unique_ptr<Target>> targets;
        _buildTween = [&targets](const Part& part) {
            auto& target = targets[part.id] = std::make_unique<Target>();
            return Tweens::Property<&Target::Value, &Target::SetValue>(*target, 1,
                                                                       static_cast<float>(part.length) * TICK);
        };
        const std::vector<Happening> plan = Plan(seed);
        Base::Random random(seed + 1);
        const Happening& victim = plan[static_cast<std::size_t>(random.Range(0, static_cast<int>(plan.size())))];
        const int dead = victim.inside.back();
        if (!_tweens.contains(dead)) {
            _tween.Kill();
            continue;
        }
        // References into a map stay valid while others are added, so the action may keep this
        // one. A sequence has no target yet and gets one here.
        auto& target = targets[dead];
        if (!target) target = std::make_unique<Target>();
        _tweens[dead].SetTarget(*target);
        _actAfter = random.Range(1, static_cast<int>(plan.size()) + 1);
        _act = [&target] { target.reset(); };
        const int when = plan[static_cast<std::size_t>(_actAfter) - 1].time;
        std::vector<std::string> expected = Names({plan.begin(), plan.begin() + _actAfter});
        std::set<std::string> open; // what still happens to it at that very moment depends on the order of the parts
        // Entries of the dead part, and of all inside it, are not expected after the action. Those
        // at the same tick may come or not, so `open` collects them and they are taken out of
        // _seen before the comparison.
        for (auto rest = plan.begin() + _actAfter; rest != plan.end(); ++rest)
            if (!std::count(rest->inside.begin(), rest->inside.end(), dead)) expected.push_back(rest->name);
            else if (rest->time == when) open.insert(rest->name);
        for (int i = 0; i < 200 && _tween; ++i) PlayTicks(random.Range(0, 20));
        _seen.erase(
            std::remove_if(_seen.begin() + _actAfter, _seen.end(), [&](auto& name) { return open.contains(name); }),
            _seen.end());
        ASSERT_EQ(_seen, expected) << "seed " << seed << " part " << dead;
        ASSERT_EQ(Tweens::ActiveCount(), 0);
    }
}

/// Forward everything on the way happens, back nothing does, and what was passed over on the way back happens again.
TEST_F(SequenceModelTest, JumpsCallWhatLiesAhead) {
    for (std::uint64_t seed = 0; seed < 20000; ++seed) {
        const std::vector<Happening> plan = Plan(seed);
        Base::Random random(seed + 1);
        if (plan.back().time == 0) {
            _tween.Kill();
            continue;
        }
        std::set<std::string> begun;
        std::vector<std::string> expected;
        // Beginning at -1 makes tick 0 lie ahead of the first step.
        float now = -1; // in ticks; jumps end between two of them, where nothing happens
        while (now < static_cast<float>(plan.back().time)) {
            const bool jumps = random.Range(0, 3) == 0;
            // A jump goes either way and ends at least half a tick before the end, so only a frame
            // can finish the sequence. From 7.5 a jump to 3.5 expects nothing, and a frame of four
            // ticks then brings the entries at 4 to 7 again, without starts.
            const float next = jumps ? static_cast<float>(random.Range(0, plan.back().time)) + 0.5f
                                     : std::max(now, 0.f) + static_cast<float>(random.Range(0, 20));
            for (const Happening& happening : plan) {
                const auto time = static_cast<float>(happening.time);
                if (time <= now || time > next) continue;
                if (!happening.name.ends_with("start") || begun.insert(happening.name).second)
                    expected.push_back(happening.name);
            }
            // A frame keeps the half tick of an earlier jump, so the difference is a whole number
            // of ticks.
            if (jumps) _tween.GoTo(next * TICK);
            else PlayTicks(static_cast<int>(next - std::max(now, 0.f)));
            now = next;
            ASSERT_EQ(_seen, expected) << "seed " << seed << (jumps ? " jump to " : " at ") << now;
        }
        ASSERT_EQ(Tweens::ActiveCount(), 0);
    }
}

/// Everything happens in order, and once where the ease swings back on its way; loops that it swings back into repeat.
TEST_F(SequenceModelTest, AnEaseBendsTheWholeLine) {
    for (std::uint64_t seed = 0; seed < 20000; ++seed) {
        const std::vector<Happening> plan = Plan(seed);
        Base::Random random(seed + 1);
        constexpr EEase EASES[] = {EEase::InQuad, EEase::OutQuad, EEase::InOutSine, EEase::OutBack, EEase::OutBounce};
        const Ease ease(EASES[random.Range(0, static_cast<int>(std::size(EASES)))]);
        const auto length = static_cast<float>(_root.length);
        _tween.SetEase(ease);
        const std::vector<std::string> names = Names(plan);
        const bool repeats = std::set(names.begin(), names.end()).size() < names.size();
        // The reckoning below knows a single run of the root. Names that repeat come from inner
        // loops, and an ease that swings back could run those again.
        if (_root.loops > 1 || (repeats && ease.kind >= EEase::OutBack)) {
            _tween.Kill();
            continue;
        }
        float reached = 0;
        for (float now = 0; now < length;) {
            const int step = random.Range(1, 10);
            now += static_cast<float>(step);
            PlayTicks(step);
            // At gives the share of the way: InQuad halfway through 20 ticks gives 0.25, hence
            // tick 5.
            reached = std::min(length, std::max(reached, ease.At(now, length) * length));
            if (now >= length) break;
            const std::vector<Happening> inside(plan.begin(), plan.end() - 2); // its own end comes with its time
            // Floats may put an entry on either side of the reached point, so both answers pass:
            // at 5.995 that is everything up to 5 or everything up to 6.
            const auto least = Names(inside, static_cast<int>(std::floor(reached - 0.01f)));
            const auto most = Names(inside, static_cast<int>(std::floor(reached + 0.01f)));
            ASSERT_TRUE(_seen == least || _seen == most)
                << "seed " << seed << " ease " << static_cast<int>(ease.kind) << " at " << now;
        }
        // With a root of length 0 the loop above did not run, and this is its first pass.
        PlayTicks(1);
        ASSERT_EQ(_seen, Names(plan)) << "seed " << seed;
    }
}

/// Any callback may do anything to any tween and any target. Whatever comes of it, each tween is told once that it has
/// ended and hears nothing afterwards, and nothing is written to the dead.
TEST(TweenChaosTest, EveryTweenEndsOnceAndIsSilentThen) {
    struct Lamp final : Referable {
        float Light() const { return light; }
        void SetLight(float now) { light = now; }
        float light = 0;
    };
    for (std::uint64_t seed = 0; seed < 3000; ++seed) {
        Base::Random random(seed);
        std::vector<std::unique_ptr<Lamp>> lamps(6);
        std::vector<Tween> tweens;
        std::vector<int> ends; ///< how often each was told
        int depth = 0;
        std::function<void()> act;
        // Makes a tween, sometimes wrapped with others in a sequence, and lets each of its events
        // call `act`. Being a std::function, it can call itself for the parts.
        const std::function<Tween(int)> make = [&](int nesting) {
            auto& lamp = lamps[static_cast<std::size_t>(random.Range(0, 6))];
            if (!lamp) lamp = std::make_unique<Lamp>();
            const float seconds = static_cast<float>(random.Range(0, 6)) * TICK;
            Tween tween = Tweens::Property<&Lamp::Light, &Lamp::SetLight>(*lamp, 1, seconds);
            if (nesting > 0 && random.Range(0, 3) == 0) {
                Sequence sequence = Sequence::Create();
                sequence.Append(tween);
                for (int i = random.Range(0, 4); i > 0; --i)
                    sequence.Insert(static_cast<float>(i) * TICK, make(nesting - 1)).AppendCallback([&act] { act(); });
                if (random.Range(0, 2) == 0) sequence.SetTarget(*lamp);
                tween = sequence;
            }
            const std::size_t number = tweens.size();
            tweens.push_back(tween);
            ends.push_back(0);
            const auto hear = [&, number] {
                EXPECT_EQ(ends[number], 0) << "seed " << seed;
                act();
            };
            tween.OnStart(hear).OnUpdate(hear).OnLoop(hear).OnComplete(hear);
            tween.OnKill([&, number] {
                // Counted before acting, so an event that the action still sends to this tween is
                // noticed as too late.
                ++ends[number];
                act();
            });
            // Only the outermost tween can draw -1, which means endless.
            tween.SetLoops(random.Range(nesting == 2 ? -1 : 1, 3),
                           random.Range(0, 2) ? ELoopKind::Restart : ELoopKind::BackAndForth);
            tween.SetAutoKill(random.Range(0, 4) != 0).SetDelay(static_cast<float>(random.Range(0, 3)) * TICK);
            return tween;
        };
        act = [&] {
            // What this does to a tween may call it again from a callback; the limit on depth ends
            // that chain.
            if (depth >= 3 || random.Range(0, 3) != 0) return;
            const Base::ScopedValue deeper(depth, depth + 1);
            if (tweens.empty() || (tweens.size() < 60 && random.Range(0, 3) == 0)) return void(make(2));
            // A copy of the handle, because the action may add tweens and the vector may then move
            // its elements.
            Tween tween = tweens[static_cast<std::size_t>(random.Range(0, static_cast<int>(tweens.size())))];
            auto& lamp = lamps[static_cast<std::size_t>(random.Range(0, 6))];
            switch (random.Range(0, 11)) {
            case 0:
                return tween.Kill();
            case 1:
                return tween.Complete();
            case 2:
                return tween.Pause();
            case 3:
                return tween.Play();
            case 4:
                return tween.EndAfterLoop();
            case 5:
                return tween ? tween.Restart() : void();
            case 6:
            case 7:
                return tween ? tween.GoTo(static_cast<float>(random.Range(0, 12)) * TICK, depth == 1) : void();
            case 8:
                return lamp.reset();
            case 9:
                return lamp ? void(Tweens::KillTarget(*lamp, random.Range(0, 2) == 0)) : void();
            default:
                return lamp ? void(Tweens::CompleteTarget(*lamp)) : void();
            }
        };
        for (int frame = 0; frame < 60; ++frame) {
            act();
            const float seconds = static_cast<float>(random.Range(0, 5)) * TICK;
            Tweens::RunPass(ETweenPass::Normal, seconds, seconds);
        }
        // At this depth `act` returns at once, so callbacks run by KillAll cannot make new tweens.
        depth = 3;
        Tweens::KillAll();
        ASSERT_EQ(Tweens::ActiveCount(), 0);
        // Completed, killed, paused or endless, each tween has heard OnKill exactly once by now.
        for (std::size_t i = 0; i < ends.size(); ++i) ASSERT_EQ(ends[i], 1) << "seed " << seed << " tween " << i;
    }
}

/// Several tweens on few values, some one after the other and some at once: at any time the values are those that
/// frames of one tick each would have left.
TEST(SequenceValueTest, ValuesDoNotDependOnFrames) {
    struct Leaf {
        int value, at, length;
        float end, from = 0;
        bool begun = false;
    };
    for (std::uint64_t seed = 0; seed < 10000; ++seed) {
        Base::Random random(seed);
        std::vector<Leaf> leaves;
        int length = 0;
        for (int i = random.Range(1, 7); i > 0; --i) {
            leaves.push_back({random.Range(0, 2), random.Range(0, 20), random.Range(1, 15), random.Range(0.f, 100.f)});
            length = std::max(length, leaves.back().at + leaves.back().length);
        }
        std::array<float, 2> values{random.Range(0.f, 10.f), random.Range(0.f, 10.f)};

        Sequence sequence = Sequence::Create();
        const auto kind = random.Range(0, 2) ? ELoopKind::Restart : ELoopKind::BackAndForth;
        sequence.SetLoops(-1, kind);
        for (const Leaf& leaf : leaves) {
            float& value = values[static_cast<std::size_t>(leaf.value)];
            Tween tween = Tweens::To([&value] { return value; }, [&value](float now) { value = now; }, leaf.end,
                                     static_cast<float>(leaf.length) * TICK);
            sequence.Insert(static_cast<float>(leaf.at) * TICK, tween.SetEase(EEase::Linear));
        }

        // Leaves that begin together keep their order of insertion, as in the sequence; when two
        // write the same value in one tick, the later one wins.
        std::stable_sort(leaves.begin(), leaves.end(), [](auto& a, auto& b) { return a.at < b.at; });
        std::vector<std::array<float, 2>> expected;
        std::array<float, 2> model = values;
        for (int tick = 0; tick <= length; ++tick) {
            for (Leaf& leaf : leaves) {
                if (tick < leaf.at || tick > leaf.at + leaf.length) continue;
                float& value = model[static_cast<std::size_t>(leaf.value)];
                // Read at the leaf's first tick, after leaves earlier in the list have written
                // theirs. From 2 to 10 over 4 ticks, the value 3 ticks in is 2 + 8 * 3 / 4 = 8.
                if (!std::exchange(leaf.begun, true)) leaf.from = value;
                value = leaf.from +
                        (leaf.end - leaf.from) * static_cast<float>(tick - leaf.at) / static_cast<float>(leaf.length);
            }
            expected.push_back(model);
        }

        for (int now = 0, frame = 0; frame < 40; ++frame) {
            const int step = random.Range(0, 25);
            now += step;
            Tweens::RunPass(ETweenPass::Normal, static_cast<float>(step) * TICK, 0);
            const bool back = kind == ELoopKind::BackAndForth && now / length % 2 == 1;
            // With length 10, tick 13 is row 3 when loops restart and row 10 - 3 = 7 on the way
            // back. Tick 10 is row 0 after a restart, so all values must be back where they began.
            const auto& want = expected[static_cast<std::size_t>(back ? length - now % length : now % length)];
            for (std::size_t i = 0; i < values.size(); ++i)
                ASSERT_NEAR(values[i], want[i], 0.01f) << "seed " << seed << " frame " << frame << " tick " << now;
        }
        // The setters refer to `values`, which goes away with this round, and an endless sequence
        // would go on writing to it.
        sequence.Kill();
    }
}

} // namespace
} // namespace Quillmont::Platform
