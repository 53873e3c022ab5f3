#pragma once
#include "base/Event.h"
#include "platform/draw/Texture.h"
#include "platform/scene/Component.h"
#include <deque>

namespace Quillmont::Platform {

/// Shows a film in a texture of its own. Workers unpack a few pictures ahead; when they are late the last one stays.
/// Each film that is prepared ends in one of the two events, unless it is stopped.
class VideoPlayer final : public Component {
    COMPONENT(VideoPlayer)
public:
    Base::Event<> OnEnd;
    Base::Event<const std::string&> OnError;

    void Prepare(const std::string& file);
    bool IsPrepared() const { return _film && !_ready.empty(); } ///< the first picture is there
    void Play() { _isPlaying = _film != nullptr; }
    void Stop();
    bool IsPlaying() const { return _isPlaying; }

    std::int64_t Frame() const { return _frame; } ///< of the picture that is seen; -1 before the first
    /// What lies before it is passed over.
    void SetFrame(std::int64_t frame) { _skipTo = frame; }
    std::int64_t FrameCount() const;

    /// Null until it is prepared.
    const std::shared_ptr<Texture>& Picture() const { return _picture; }

protected:
    void OnAwake() override { WantFrames(true); }
    void OnFrame() override;
    void OnDestroyed() override { Stop(); }

private:
    struct Film;
    struct Work;
    void ReadAhead();
    void OnRead(const std::shared_ptr<Work>& work);
    void ShowNext();

    std::shared_ptr<Film> _film;
    std::deque<Pixels> _ready;
    std::shared_ptr<Texture> _picture;
    bool _isPlaying = false, _isReading = false, _isAtEnd = false;
    std::int64_t _frame = -1, _skipTo = 0;
    double _due = 0; ///< seconds until the next picture
};

} // namespace Quillmont::Platform
