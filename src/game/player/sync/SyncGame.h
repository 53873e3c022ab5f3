#pragma once
#include "base/Callback.h"
#include "game/player/save/PlayerData.h"

namespace Quillmont::Game {

/// The server's copy of the save.
struct ResponseGame {
    std::string lastSyncDevice;     ///< hash of the device that sent it; empty when none did
    std::int64_t lastSyncStamp = 0; ///< milliseconds; 0 when none was ever sent
    std::optional<Save::PlayerData> syncData;
    std::uint32_t _id = 0; ///< the player's number

    void Fields(Base::JsonFields& f);
    /// Whether `syncData` is a save that somebody played, not an empty record.
    bool HasSave() const { return syncData && syncData->stamp >= 0; }
};

struct SyncGetDataResponse {
    ResponseGame game;
    std::uint32_t sessionId = 0; ///< the server's session number

    void Fields(Base::JsonFields& f);
};

/// What the sync needs of the server's session and of the screen. This one stands in for a game without a server. Each
/// question is answered once, at once or later.
class ISyncGame {
public:
    virtual ~ISyncGame() = default;

    /// The request "sync.getData"; null when it failed.
    virtual void GetData(int sessionId, Base::Action<const SyncGetDataResponse*> onDone) {
        (void)sessionId;
        onDone(nullptr);
    }
    struct Upload {
        std::string game; ///< the form field: the whole save as JSON under "syncData"
        std::string deviceHash;
        int sessionId = 0;
        std::string version; ///< of the library in force
    };
    /// The request "sync.setData"; false when it failed.
    virtual void SetData(const Upload& upload, Base::Action<bool> onDone) {
        (void)upload;
        onDone(false);
    }

    /// Asks the player which save to go on with: true is that of this device.
    virtual void ChooseSave(const Save::PlayerData& local, const ResponseGame& server, Base::Action<bool> onChoice,
                            Base::Action<> onClosed) {
        (void)local, (void)server;
        onChoice(true);
        onClosed();
    }

    /// The home was made for a game that another one has replaced: it is made anew, if that is possible now.
    virtual void ShowNewSave() {}

    /// In a browser another tab may have taken the session over.
    virtual bool IsWebBuild() const { return false; }
    virtual void ShowSessionError() {}
};

} // namespace Quillmont::Game
