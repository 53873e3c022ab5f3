/*
 * Stores each account as a JSON file named after its platform id. Get and Put both find the file
 * through PathOf, which checks the id first; Others goes through the folder itself.
 */
#include "server/Players.h"
#include "platform/crypto/Crypto.h"
#include "platform/files/Files.h"
#include "platform/loop/Time.h"
#include <algorithm>

namespace Quillmont::Server {

using Base::Json;
using Platform::Files;

std::string Players::PathOf(const std::string& platformId) const {
    // No dots or slashes get through, so the path stays directly in the folder. The cast is needed
    // because isalnum is undefined for negative chars.
    const auto isPlain = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '_'; };
    if (platformId.empty() || platformId.size() > 100 || !std::ranges::all_of(platformId, isPlain))
        throw Base::Error("this is no player's id");
    return _folder + "/" + platformId + ".json";
}

Json Players::Get(const std::string& platformId) const {
    if (const auto text = Files::TryRead(PathOf(platformId))) return Json::Parse(*text);
    Json player = Json::Object();
    // Counted before the new file is written: in an empty folder the first player gets 1000, the
    // next 1001.
    player.Set("id", static_cast<int>(1000 + Files::List(_folder).size()));
    player.Set("platformId", platformId);
    player.Set("type", "user");
    player.Set("country", "SE");
    player.Set("creation", Platform::Time::UtcMilliseconds());
    player.Set("rewards", Json::Array());
    player.Set("game", Json::Object());
    Put(player);
    return player;
}

void Players::Put(const Json& player) const {
    // The account's own platformId picks the file, so it must be present and valid.
    Files::Write(PathOf(player["platformId"].AsText()), player.WritePretty());
}

std::vector<Json> Players::Others(const std::string& platformId) const {
    std::vector<Json> others;
    for (const std::string& file : Files::List(_folder)) {
        const auto text = Files::TryRead(_folder + "/" + file);
        Json player = text ? Json::Parse(*text) : Json();
        if (player["platformId"].AsText() != platformId) others.push_back(std::move(player));
    }
    return others;
}

std::string Players::NewPlatformId() const { return "grove-" + Platform::Crypto::NewGuid(); }

} // namespace Quillmont::Server
