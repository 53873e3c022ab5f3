#pragma once
#include "server/Moods.h"
#include <functional>
#include <memory>

namespace Quillmont::Server {

/// A game server on this machine, for developers and tests. It runs in threads of its own until it is destroyed.
class GroveServer {
public:
    struct Options {
        std::string folder;     ///< where it keeps accounts, certificates and what it is told
        std::string content;    ///< what the game has been baked with
        std::string signingKey; ///< the game has the same
        int port = 0;           ///< 0: any that is free
    };
    explicit GroveServer(const Options& options); ///< throws when the port is taken
    ~GroveServer();

    std::string Host() const;                 ///< "localhost:8443"
    const std::string& AuthorityFile() const; ///< whoever is to trust it needs this
    Moods& GetMoods();

    /// Hears of each request: its method, whether it was signed well, and how it was answered. On any thread.
    void SetListener(std::function<void(const std::string& method, bool isSigned, EMood mood)> listener);

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

} // namespace Quillmont::Server
