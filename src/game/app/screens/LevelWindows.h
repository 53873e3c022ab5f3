#pragma once
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/RoundInteractions.h"
#include "game/shell/IWindowGame.h"

namespace Quillmont::Game {

/// What windows ask while a level is played.
class LevelWindowGame : public IWindowGame {
public:
    /// The board rests while a window is open.
    Base::Subscription LockRound() const override {
        auto* interactions = M3::RoundInteractions::TryGet();
        if (!interactions) return {};
        interactions->AddM3RoundInteractionsLock();
        return Base::Subscription([] {
            if (auto* locked = M3::RoundInteractions::TryGet()) locked->RemoveM3RoundInteractionsLock();
        });
    }
    void PlayLevelClip(const std::string& clip) const override { M3::PlayLevelClip(clip); }
};

} // namespace Quillmont::Game
