#pragma once
#include "base/Json.h"

namespace Quillmont::Server {

/// The accounts: a file for each, which people may read and change while the server runs.
class Players {
public:
    explicit Players(std::string folder) : _folder(std::move(folder)) {}

    /// Makes one for a player who has none.
    Base::Json Get(const std::string& platformId) const;
    void Put(const Base::Json& player) const;
    std::vector<Base::Json> Others(const std::string& platformId) const;
    /// For somebody new.
    std::string NewPlatformId() const;

private:
    std::string PathOf(const std::string& platformId) const; ///< throws for what can't be an id
    std::string _folder;
};

} // namespace Quillmont::Server
