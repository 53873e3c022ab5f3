#pragma once
#include "game/player/economy/DropData.h"
#include "game/player/library/ResponseTargeting.h"
#include "game/player/sync/SyncGame.h"
#include "game/services/social/User.h"

// What the game's server answers. Everything may be missing.

namespace Quillmont::Game {

/// What the server decides for all players of this version. It may have words of its own for the windows of the
/// session.
struct InitControlData {
    struct VersionControlData {
        std::string title, description, selectBtn, date;
        void Fields(Base::JsonFields& f);
    };
    struct VersionAlertData {
        std::string title, confirmLabel, okLabel, cancelBtn, confirmBtn;
        std::vector<std::string> confirmationDictionary; ///< words that confirm
        void Fields(Base::JsonFields& f);
    };
    struct AppVersionData {
        std::string title, description, okBtn;
        void Fields(Base::JsonFields& f);
    };
    struct LibraryUpdateData {
        std::string title, description, okBtn, cancelBtn;
        void Fields(Base::JsonFields& f);
    };
    struct LibraryErrorData {
        std::string title, description, tryLater, retry, support;
        void Fields(Base::JsonFields& f);
    };
    struct DiskFullData {
        std::string title, description, okBtn;
        void Fields(Base::JsonFields& f);
    };
    struct WindowData {
        std::optional<VersionControlData> versionControl;
        std::optional<VersionAlertData> versionAlert;
        std::optional<AppVersionData> appVersion;
        std::optional<LibraryUpdateData> libraryUpdate;
        std::optional<LibraryErrorData> libraryError;
        std::optional<DiskFullData> diskFull;
        void Fields(Base::JsonFields& f);

        /// All of them. What the server leaves out the game says itself, in the player's language, or not at all before
        /// a library is loaded.
        static WindowData For(const InitControlData* control);
    };

    int chaptersCountForPreloading = 0; ///< after the current one; a new library waits for their bundles
    int bundleLoaderProcessCount = 0;   ///< downloads at one time
    WindowData window;
    std::string appVersionV2;               ///< an older game does not start
    std::string libraryUpdateVersionV2;     ///< an older one is asked to update
    std::string softLibraryUpdateVersionV2; ///< an older one keeps its library
    std::string marketUrl;                  ///< where newer ones are
    std::string downloadSizeFormat;         ///< the unit behind the size of downloads
    float afAttributionWaitingTime = 0;     ///< seconds
    bool afAttributionErrorEnable = false;

    void Fields(Base::JsonFields& f);
};

struct InitConnectionResponse {
    struct AuthvarsData {
        std::string platformId, locale;
        void Fields(Base::JsonFields& f);
    };
    /// The session.
    struct GameData {
        std::string apiUrl, staticUrl, pid;
        std::uint32_t userId = 0;
        AuthvarsData authvars;
        void Fields(Base::JsonFields& f);
    };
    struct LibraryData {
        std::string version;
        std::string url; ///< of the document, below the address of files; empty when there is none
        std::string name;
        void Fields(Base::JsonFields& f);
    };
    /// A test in which some players get another library.
    struct AbTestingItemData {
        int id = 0;
        std::vector<LibraryData> library; ///< the variants, by their names
        TargetingRules targeting;         ///< who may enter
        TargetingRules exitTargeting;     ///< who must leave; nobody stays when there are no rules
        bool available = false;
        void Fields(Base::JsonFields& f);
    };

    std::optional<GameData> game;
    std::optional<std::vector<AbTestingItemData>> abTesting;
    std::optional<InitControlData> initControl;
    std::vector<LibraryData> libraryList; ///< for the versions asked for, in their order

    void Fields(Base::JsonFields& f);
};

struct AuthorizeResponse {
    struct ResponseGeoIP {
        std::string country;
        void Fields(Base::JsonFields& f);
    };
    struct ResponseUser {
        ResponseGame game;
        std::int64_t creation = 0; ///< when the account was made, in milliseconds
        std::string type;          ///< "user", "admin" or "system"
        ResponseGeoIP geoIp;
        std::uint32_t sessionId = 0;
        void Fields(Base::JsonFields& f);
    };
    /// A present from the makers of the game.
    struct ResponseReward {
        int id = 0;
        std::string title, text;
        std::vector<DropData> drop;
        void Fields(Base::JsonFields& f);
    };

    ResponseUser user;
    std::vector<ResponseReward> rewards;

    void Fields(Base::JsonFields& f);
};

struct AbStartResponse {
    int abId = 0; ///< 0: in no test
    std::string abTrack;
    InitConnectionResponse::LibraryData library;

    void Fields(Base::JsonFields& f);
};

struct FriendsResponse {
    struct Friend {
        std::string uid, firstName, lastName, picLink50x50, picLink128x128, online, gender;
        std::uint32_t age = 0;
        std::uint64_t lastOnline = 0;
        bool isAppUser = false;
        void Fields(Base::JsonFields& f);
    };
    std::vector<Friend> friends;

    std::vector<User> Users() const;
    void Fields(Base::JsonFields& f);
};

} // namespace Quillmont::Game
