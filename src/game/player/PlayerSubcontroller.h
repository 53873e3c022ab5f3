#pragma once
#include "base/Event.h"

namespace Quillmont::Game {

namespace Save {
struct PlayerData;
}

/// One of the player's features, such as money or lives. It works on its part of the save and tells of every change.
class PlayerSubcontroller : public Base::Trackable {
public:
    PlayerSubcontroller() = default;
    PlayerSubcontroller(const PlayerSubcontroller&) = delete;
    PlayerSubcontroller& operator=(const PlayerSubcontroller&) = delete;
    virtual ~PlayerSubcontroller() = default;

    /// Takes its part of the save, which stays at its address. Never keep a pointer to an item of a list.
    virtual void ReloadData(Save::PlayerData& data) = 0;
    virtual void Clear() = 0;   ///< lets go of it; another ReloadData and Init follow
    virtual void Init() = 0;    ///< begins to work: timers, whatever follows from the data
    virtual void Dispose() = 0; ///< stops for good

    Base::Event<> OnInternalDataChanged;

protected:
    /// After every change of the save: it is written some frames later and sent to the server.
    void DispatchInternalDataChanged();
};

} // namespace Quillmont::Game
