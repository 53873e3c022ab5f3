#pragma once
#include "game/match3/screen/M3Juggler.h"

namespace Quillmont::Game::M3 {

/// Does one thing at a time, which may begin later and whose end somebody may await. The next thing takes the place of
/// both, and the callback of the last one is dropped.
class M3Performer : public IM3Updatable {
public:
    /// Drops what was to begin or end.
    void Cancel();

protected:
    void Begin(float delay);
    void Await(M3Action onDone);
    virtual void Start() = 0;      ///< now, or after the delay
    virtual bool TestIsDone() = 0; ///< each frame while the end is awaited
    virtual void Finish() = 0;     ///< at the end, before the callback

private:
    enum class EWait { Nothing, Delay, End };
    void UpdateM3() final;
    void SetWait(EWait wait);

    EWait _wait = EWait::Nothing;
    float _delay = 0;
    M3Action _onDone;
};

} // namespace Quillmont::Game::M3
