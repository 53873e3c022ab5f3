/*
 * Moves a timeline's time along and has the mixers of its tracks show the moments on the way. A
 * frame goes from TimelineRunner to Advance, which turns real seconds into timeline time, then to
 * GoTo, which walks from moment to moment, and to Playback::Show, which finds the states of the
 * clips and calls the mixers. A mixer may stop, rebuild or move the player while it is called;
 * _jumps, _isShown and the shared _playback let the callers notice. While _isPlaying is true there
 * is a _playback, and Advance relies on that.
 */
#include "platform/animation/TimelinePlayer.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Phases.h"
#include "platform/loop/Time.h"
#include <algorithm>

namespace Quillmont::Platform {

namespace {

/// Steps of single precision add up to a little less than the lengths they should fill.
constexpr double NOTHING = 1e-6;
/// A frame follows no more jumps than that; what loops faster than it can be seen goes on in the next one.
constexpr int MOST_JUMPS = 16;

} // namespace

DECLARE_COMPONENT(TimelinePlayer, Component) {}

/// The mixers of all tracks that were not muted when it was made.
class TimelinePlayer::Playback {
public:
    /// With the mixers of the one before it, if there was one.
    explicit Playback(const std::shared_ptr<Timeline>& timeline, Playback* before = nullptr)
        : _timeline(timeline), _origin("timeline " + timeline->Name()) {
        if (before) speed = before->speed;
        for (TimelineTrack* track : timeline->Outputs()) {
            if (track->muted) continue;
            // A track that was already showing keeps its mixer and what that has begun; one that
            // was muted before gets a new mixer. The mixer of a track muted since goes with the
            // old playback.
            std::shared_ptr<TimelineMixer> mixer = before ? before->MixerOf(*track) : nullptr;
            if (!mixer) mixer = track->MakeMixer();
            if (!mixer) continue;
            track->CollectMoments(_moments);
            _rows.push_back({track, std::move(mixer), std::vector<ClipState>(track->clips.size())});
        }
        // GoTo should stop once at a moment, even when several tracks name it.
        std::sort(_moments.begin(), _moments.end());
        _moments.erase(std::unique(_moments.begin(), _moments.end()), _moments.end());
    }

    /// The first moment after `time`, or `until` when that comes clearly first.
    double NextMoment(double time, double until) const {
        const auto next = std::upper_bound(_moments.begin(), _moments.end(), time);
        // With moments at 1 and 2, the way from 0.5 to 1.2 stops at 1 and then at 1.2. A goal a
        // hair below 2 gives exactly 2, so a moment is not missed by rounding and mixers can
        // compare times with ==.
        return next == _moments.end() || *next > until + NOTHING ? until : *next;
    }

    void Show(TimelinePlayer& player, double time, bool isSkipping) {
        const std::shared_ptr<Playback> self = player._playback; // a mixer may end it
        for (Row& row : _rows) {
            FindStates(row, time);
            Loop::Guard(_origin, [&] {
                row.mixer->Show({player, player.Bound(*row.track), time, isSkipping, row.states});
            });
            // The remaining rows belong to a playback that was stopped or replaced. After a
            // Rebuild, GoTo shows the same time again with the new one.
            if (player._playback != self) return;
        }
    }

    void Stop(const TimelinePlayer& player) {
        for (const Row& row : _rows) Loop::Guard(_origin, [&] { row.mixer->OnStopped(player.Bound(*row.track)); });
    }

    double speed = 1;

private:
    struct Row {
        TimelineTrack* track;
        std::shared_ptr<TimelineMixer> mixer; ///< a playback that was built anew goes on with it
        std::vector<ClipState> states;
    };

    std::shared_ptr<TimelineMixer> MixerOf(const TimelineTrack& track) const {
        const auto row = std::ranges::find(_rows, &track, &Row::track);
        return row == _rows.end() ? nullptr : row->mixer;
    }

    void FindStates(Row& row, double time) const {
        for (std::size_t i = 0; i < row.states.size(); ++i) {
            const TimelineClip& clip = row.track->clips[i];
            // A clip's end is not part of it, except at the end of the timeline: a clip from 1 to
            // 2 has ended at 2 if the timeline lasts 3, but still plays there if it lasts 2, so a
            // held end keeps it.
            const bool isLast = time >= _timeline->duration - NOTHING && clip.End() >= _timeline->duration - NOTHING;
            const double passed = time - clip.start + NOTHING;
            ClipState& state = row.states[i];
            const double end =
                std::max(clip.End() - NOTHING, clip.start + NOTHING); // one without length has its moment
            state.isPlaying = passed >= 0 && (time < end || isLast);
            // With a blend of 0.5, a clip that began at 1 weighs about 0.4 at 1.2. Without a blend
            // the weight is 1 at once, and nothing is divided by 0.
            state.weight = !state.isPlaying ? 0 : passed < clip.blend ? static_cast<float>(passed / clip.blend) : 1;
        }
    }

    std::shared_ptr<Timeline> _timeline;
    std::string _origin; ///< of errors
    std::vector<Row> _rows;
    std::vector<double> _moments; ///< in order, each once
};

/// Advances the players that are switched on, in that order.
class TimelineRunner {
public:
    static void Add(TimelinePlayer& player) { Players().push_back(&player); }
    static void Remove(TimelinePlayer& player) {
        const auto found = std::find(Players().begin(), Players().end(), &player);
        // Only emptied, not erased: RunFrame may be walking the list, and its indexes must stay
        // right. It drops the empty places when the next frame begins.
        if (found != Players().end()) *found = nullptr;
    }
    static void RunFrame() {
        auto& players = Players();
        std::erase(players, nullptr);
        // Players switched on during this frame are added behind this count and wait for the next
        // one.
        const std::size_t count = players.size();
        for (std::size_t i = 0; i < count; ++i)
            if (players[i] && players[i]->_isPlaying)
                Loop::Guard("timeline", [player = players[i]] { player->Advance(Time::Step()); });
    }

private:
    static std::vector<TimelinePlayer*>& Players() {
        static auto* players = new std::vector<TimelinePlayer*>;
        return *players;
    }
};

void TimelinePlayer::OnEnabled() { TimelineRunner::Add(*this); }
void TimelinePlayer::OnDisabled() { TimelineRunner::Remove(*this); }

TimelinePlayer::Playback& TimelinePlayer::Current() {
    if (!_playback) _playback = std::make_shared<Playback>(_timeline);
    return *_playback;
}

void TimelinePlayer::SetTimeline(std::shared_ptr<Timeline> timeline) {
    Stop();
    _timeline = std::move(timeline);
}

void TimelinePlayer::Bind(const TimelineTrack& track, SceneObject* object) {
    // A new binding replaces the track's old one, and bindings whose objects are gone are cleared
    // out on the way.
    std::erase_if(_bindings, [&](const auto& binding) { return binding.first == track.Id() || !binding.second; });
    if (object) _bindings.emplace_back(track.Id(), object);
}

SceneObject* TimelinePlayer::Bound(const TimelineTrack& track) const {
    for (const auto& [id, object] : _bindings)
        if (id == track.Id()) return object.TryGet();
    return nullptr;
}

void TimelinePlayer::Play() {
    if (!_timeline) return;
    Current();
    _isPlaying = true;
}

void TimelinePlayer::Stop() {
    // Taken out first, so that a mixer or listener calling Stop again finds nothing left to end.
    // The local pointer keeps the mixers alive until all are told.
    const std::shared_ptr<Playback> ended = std::exchange(_playback, nullptr);
    _isPlaying = false;
    SetTime(0);
    if (!ended) return;
    ended->Stop(*this);
    Stopped.Raise(*this);
}

void TimelinePlayer::SetTime(double time) {
    _time = std::clamp(time, 0.0, Duration());
    _isShown = false;
    // Counts even when the time stays the same; a GoTo that is under way sees it and gives up.
    ++_jumps;
}

void TimelinePlayer::SkipTo(double time) {
    if (!_timeline) return;
    Current();
    time = std::clamp(time, 0.0, Duration());
    // Only the way forward is walked. Going back is a plain jump, after which GoTo shows just the
    // time it landed on.
    if (time < _time) SetTime(time);
    GoTo(time, true);
}

void TimelinePlayer::Evaluate() {
    if (!_timeline) return;
    Current();
    Show(false);
}

void TimelinePlayer::Rebuild() {
    const std::shared_ptr<Playback> before = _playback; // may be showing a moment right now
    if (!before) return;
    _playback = std::make_shared<Playback>(_timeline, before.get());
    _isShown = false;
}

bool TimelinePlayer::SetSpeed(double speed) {
    if (_playback) _playback->speed = speed;
    return _playback != nullptr;
}

double TimelinePlayer::Speed() const { return _playback ? _playback->speed : 0; }

void TimelinePlayer::Show(bool isSkipping) {
    _isShown = true;
    _playback->Show(*this, _time, isSkipping);
}

double TimelinePlayer::GoTo(double time, bool isSkipping) {
    const std::uint32_t jumps = _jumps;
    // A player that is switched off may still be sent somewhere; only being switched off on the
    // way ends the walk.
    const bool wasLive = IsActiveAndEnabled();
    double reached = _time;
    while (_jumps == jumps && (!_isShown || _time < time) && (!wasLive || IsActiveAndEnabled())) {
        // A time not yet shown is shown before it moves on, so a fresh start does not lose what
        // lies at 0.
        if (_isShown) reached = _time = _playback->NextMoment(_time, time);
        Show(isSkipping);
    }
    return reached;
}

void TimelinePlayer::Advance(double seconds) {
    // Still counts as playing, but has nothing to do until the time is set, the playback is
    // rebuilt or the end becomes Loop.
    if (_end == ETimelineEnd::Hold && _isShown && _time >= Duration()) return;
    // A speed below 0 counts as 0: time never runs backwards, and the present moment is shown each
    // frame.
    double left = seconds * std::max(0.0, _playback->speed);
    if (left == 0) return Show(false);
    for (int jumps = 0; left > NOTHING && jumps < MOST_JUMPS; ++jumps) {
        const double from = _time;
        const std::uint32_t before = _jumps;
        // Only the way really gone is used up. Looping over a length of 2, a step of 0.3 from 1.9
        // spends 0.1 up to the end and 0.2 from the start.
        left -= GoTo(std::min(from + left, Duration()), false) - from;
        if (!_isPlaying || !IsActiveAndEnabled()) return;
        // After a jump by a mixer, the rest of the step goes on from the new time, even if that is
        // the end.
        if (_jumps != before || _time < Duration()) continue;
        if (_end == ETimelineEnd::Hold) return;
        SetTime(0);
    }
}

namespace Phases {

void AdvanceTimelines() { TimelineRunner::RunFrame(); }

} // namespace Phases

} // namespace Quillmont::Platform
