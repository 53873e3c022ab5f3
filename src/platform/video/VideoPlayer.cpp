/*
 * Plays a film from a queue of unpacked pictures. ReadAhead sends a worker for as many as the
 * queue lacks, OnRead takes them in, and OnFrame shows those that are due and asks for more. Stop
 * forgets the film, and a worker that comes back for a forgotten one is ignored.
 */
#include "platform/video/VideoPlayer.h"
#include "platform/loop/Loop.h"
#include "platform/loop/Time.h"
#include "platform/video/FilmReader.h"

namespace Quillmont::Platform {

namespace {

constexpr std::size_t READY_AHEAD = 6;

} // namespace

DECLARE_COMPONENT(VideoPlayer, Component) {}

struct VideoPlayer::Film {
    std::string file;
    std::unique_ptr<FilmReader> reader; ///< opened by the first worker
};

/// What a worker brings.
struct VideoPlayer::Work {
    // Shared, so the reader outlives a Stop while a worker still uses it.
    std::shared_ptr<Film> film;
    std::vector<Pixels> pictures;
    bool isAtEnd = false;
    std::string fault;

    void Run(std::size_t count) {
        try {
            if (!film->reader) film->reader = std::make_unique<FilmReader>(film->file);
            while (pictures.size() < count && !isAtEnd)
                if (auto next = film->reader->Next()) pictures.push_back(std::move(*next));
                else isAtEnd = true;
        } catch (const std::exception& error) {
            fault = error.what();
        }
    }
};

void VideoPlayer::Prepare(const std::string& file) {
    Stop();
    _picture.reset();
    _film = std::make_shared<Film>();
    _film->file = file;
    ReadAhead();
}

void VideoPlayer::Stop() {
    _film.reset();
    _ready.clear();
    _isPlaying = _isReading = _isAtEnd = false;
    _frame = -1;
    // A place given to SetFrame is lost here, so it has to be set after Prepare.
    _skipTo = 0;
    _due = 0;
}

// Either condition means that a worker has brought pictures, so the reader exists.
std::int64_t VideoPlayer::FrameCount() const { return IsPrepared() || _frame >= 0 ? _film->reader->FrameCount() : 0; }

void VideoPlayer::ReadAhead() {
    // One worker at a time for a film: its reader cannot serve two.
    if (_isReading || _isAtEnd || _ready.size() >= READY_AHEAD) return;
    _isReading = true;
    const auto work = std::make_shared<Work>();
    work->film = _film;
    Loop::RunWorker([work, count = READY_AHEAD - _ready.size()] { work->Run(count); },
                    [work, self = Ref<VideoPlayer>(*this)] {
                        if (self && self->_film == work->film) self->OnRead(work);
                    });
}

void VideoPlayer::OnRead(const std::shared_ptr<Work>& work) {
    _isReading = false;
    _isAtEnd = work->isAtEnd;
    for (Pixels& picture : work->pictures) _ready.push_back(std::move(picture));
    if (!_picture && !_ready.empty()) {
        _picture = std::make_shared<Texture>("Film", Pixels(_ready.front().width, _ready.front().height));
        _picture->KeepPixels();
    }
    const bool isEmpty = _isAtEnd && _frame < 0 && _ready.empty();
    if (work->fault.empty() && !isEmpty) return;
    // Before the event, so that a listener may prepare another film without having it stopped.
    Stop();
    OnError(isEmpty ? "a film without pictures" : work->fault);
}

void VideoPlayer::OnFrame() {
    if (!_isPlaying) return;
    // With 0.01 seconds left, a step of 0.05 and 0.04 for each picture, the time goes from -0.04
    // to 0 and then to 0.04: two pictures are taken, and the later one stays.
    _due -= Time::UnscaledStep();
    while (_isPlaying && _due <= 0 && !_ready.empty()) ShowNext();
    if (!_isPlaying) return;
    // The last picture gets its full time before the film ends.
    if (_ready.empty() && _isAtEnd && _due <= 0) {
        Stop();
        return OnEnd();
    }
    _due = std::max(_due, 0.0); // whoever was late does not hurry afterwards
    ReadAhead();
}

void VideoPlayer::ShowNext() {
    ++_frame;
    // A picture that is passed over adds no time, so OnFrame goes straight on to the next one
    // while any are ready.
    if (_frame >= _skipTo) {
        _picture->Change(0, 0, _ready.front());
        _due += _film->reader->FrameTime();
    }
    _ready.pop_front();
}

} // namespace Quillmont::Platform
