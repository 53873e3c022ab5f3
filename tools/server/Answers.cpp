/*
 * Answers the game's requests with JSON, by method name, from player records and from files in two
 * folders. `To` picks the handler; those that concern a player look the record up through
 * _players, and those that change it put the whole record back. The server's own folder comes
 * before the baked content: answers.json is laid over the init answer, and static files are looked
 * for first. Since answers.json is read anew each time, edits to it show at the next question.
 */
#include "server/Answers.h"
#include "base/Text.h"
#include "platform/crypto/Crypto.h"
#include "platform/files/Files.h"
#include "platform/loop/Time.h"
#include <algorithm>
#include <fstream>

namespace Quillmont::Server {

using Base::Json;
using Platform::Files;

namespace {

constexpr const char* CONTROL = R"({
    "chaptersCountForPreloading": 1,
    "bundleLoaderProcessCount": 8,
    "appVersionV2": "1.0.1",
    "libraryUpdateVersionV2": "",
    "softLibraryUpdateVersionV2": "",
    "marketUrl": "https://games.example/maplegrove",
    "downloadSizeFormat": "MB",
    "afAttributionWaitingTime": 0.5,
    "afAttributionErrorEnable": false
})";

Json MakeObject(std::initializer_list<Json::Member> members) {
    Json json = Json::Object();
    json.Members().assign(members);
    return json;
}

/// Members of objects one by one, everything else as a whole.
void PutOver(Json& json, const Json& other) {
    // Laying {"a": {"x": 5}} over {"a": {"x": 1, "y": 2}} gives {"a": {"x": 5, "y": 2}}, as
    // objects are gone into key by key. Anything else, lists included, is replaced here, which
    // also ends the recursion.
    if (!json.IsObject() || !other.IsObject()) {
        json = other;
        return;
    }
    for (const auto& [key, value] : other.Members()) {
        const Json* before = json.Find(key);
        Json merged = before ? *before : Json();
        PutOver(merged, value);
        json.Set(key, std::move(merged));
    }
}

} // namespace

// _players is built from the member _folder because the parameter has been moved from by then.
// Members are initialised in the order of their declaration, so _folder must stay above _players
// in the class.
Answers::Answers(std::string folder, std::string content)
    : _folder(std::move(folder)), _content(std::move(content)), _players(_folder + "/players") {}

Json Answers::To(const Question& question, const Form& form, const std::string& host, EMood mood) {
    const std::string& method = question.method;
    // A field that was not sent reads as an empty string, so a note without text still adds an
    // empty line to its log.
    const auto field = [&form](const char* name) {
        const auto found = form.find(name);
        return found == form.end() ? std::string() : found->second;
    };
    if (method == "initV3") return Init(question, host, mood);
    if (method == "authorize") return Authorize(question);
    if (method == "ab.startV3") return StartTest(question);
    if (method == "sync.getData") return GetSave(question);
    if (method == "sync.setData") return SetSave(question, form);
    if (method == "takeRewards") return TakeRewards(question);
    if (method == "social.getFriends") return MakeObject({{"friends", Friends(question, host)}});
    if (method == "stat.send") return Note("statistics.log", field("message"));
    if (method == "log") return Note("errors.log", field("doc"));
    if (method == "ping") return Json::Object();
    throw Base::Error("there is no method " + method);
}

Json Answers::Settings() const {
    const auto text = Files::TryRead(_folder + "/answers.json");
    return text ? Json::Parse(*text) : Json::Object();
}

Json Answers::Init(const Question& question, const std::string& host, EMood mood) const {
    // A registering game has no id yet, so one is made for it here and goes back to it in
    // authvars.
    const bool isNew = question.Argument("register") == "true";
    const Json player = _players.Get(isNew ? _players.NewPlatformId() : question.Argument("viewer_id"));
    const std::string locale = question.Argument("language");
    Json game = MakeObject({{"apiUrl", host},
                            {"staticUrl", host + "/static"},
                            {"pid", "1"},
                            {"userId", player["id"]},
                            {"authvars", MakeObject({{"platformId", player["platformId"]}, {"locale", locale}})}});
    // The short answer stops before libraryList is parsed, so a bad or absent list doesn't matter
    // to it.
    if (mood == EMood::Short) return MakeObject({{"game", std::move(game)}});
    Json libraries = Json::Array();
    const Json versions = Json::Parse(question.Argument("libraryList"));
    for (const Json& version : versions.Items()) libraries.Add(Library(version.AsText(), locale));
    Json control = Json::Parse(CONTROL);
    if (mood == EMood::TooOld) control.Set("appVersionV2", "999.0.0");
    Json answer = MakeObject({{"game", std::move(game)},
                              {"abTesting", Json::Array()},
                              {"initControl", std::move(control)},
                              {"libraryList", std::move(libraries)}});
    // Comes last so that answers.json has the final word, even over the version that TooOld sets.
    // Its abTesting list takes the place of the empty one whole.
    PutOver(answer, Settings());
    return answer;
}

/// A document of our own under static/library comes before the one that the game has been baked with.
Json Answers::Library(const std::string& version, const std::string& locale) const {
    // An empty version with locale en looks for library/main_en.json, version 7 for
    // library/7_en.json.
    const std::string name = "library/" + (version.empty() ? "main" : version) + "_" + locale + ".json";
    Json library = MakeObject({{"version", version}, {"url", ""}, {"name", ""}});
    if (File(name)) {
        library.Set("url", name);
    } else if (version.empty()) {
        // Only the library without a version falls back to the baked list. The loop doesn't stop
        // at a match, so the last file of the locale counts; with none the url stays empty.
        const Json list = Json::Parse(Files::TryRead(_content + "/LibraryList.txt").value_or("{}"));
        for (const Json& file : list["response"]["files"].Items())
            if (file["locale"].AsText() == locale) library.Set("url", file["fileName"]);
    }
    return library;
}

/// The game counts the days between its visits once it was told of one.
Json Answers::GameOf(const Json& player) const {
    // A copy is changed: the time stamp goes out with the answer but is not put into the player's
    // record here.
    Json game = player["game"];
    game.Set("_id", player["id"]);
    if (game["syncData"].IsObject() && game["syncData"]["lastTimeSeen"].AsInt() == 0) {
        Json save = game["syncData"];
        save.Set("lastTimeSeen", Platform::Time::UtcMilliseconds());
        game.Set("syncData", std::move(save));
    }
    return game;
}

Json Answers::Authorize(const Question& question) const {
    const Json player = _players.Get(question.Identity("platformId"));
    return MakeObject({{"user", MakeObject({{"game", GameOf(player)},
                                            {"creation", player["creation"]},
                                            {"type", player["type"]},
                                            {"geoIp", MakeObject({{"country", player["country"]}})},
                                            {"sessionId", player["sessionId"].AsInt()}})},
                       {"rewards", player["rewards"]}});
}

/// Everybody who may enter a test does, and gets its first variant.
Json Answers::StartTest(const Question& question) const {
    const std::vector<Json> fitting = Json::Parse(question.Argument("fitAb")).Items();
    const Json settings = Settings();
    // The order in answers.json decides, not that of fitAb: with tests 5 and 3 listed there and
    // fitAb [3, 5], test 5 is started. Without a match the answer is abId 0.
    for (const Json& test : settings["abTesting"].Items())
        if (std::ranges::find(fitting, test["id"]) != fitting.end())
            return MakeObject({{"abId", test["id"]}, {"abTrack", "track"}, {"library", test["library"][0]}});
    return MakeObject({{"abId", 0}});
}

Json Answers::GetSave(const Question& question) const {
    const Json player = _players.Get(question.Identity("platformId"));
    return MakeObject({{"game", GameOf(player)}, {"sessionId", player["sessionId"].AsInt()}});
}

Json Answers::SetSave(const Question& question, const Form& form) const {
    Json player = _players.Get(question.Identity("platformId"));
    const Json sent = Json::Parse(form.at("game"));
    // Checked before the record is put back, so a request without a save leaves the stored one as
    // it was. `at` above throws likewise when the field is missing.
    if (!sent["syncData"].IsObject()) throw Base::Error("no save came");
    player.Set("sessionId", Base::ParseInt(question.Argument("sessionId")).value_or(0));
    // The game object is built afresh, so of what the form's game holds only syncData is kept.
    player.Set("game", MakeObject({{"lastSyncDevice", question.Argument("deviceHash")},
                                   {"lastSyncStamp", Platform::Time::UtcMilliseconds()},
                                   {"syncData", sent["syncData"]}}));
    _players.Put(player);
    return Json::Object();
}

Json Answers::TakeRewards(const Question& question) const {
    const std::vector<Json> taken = Json::Parse(question.Argument("ids")).Items();
    Json player = _players.Get(question.Identity("platformId"));
    // Collects what stays instead of deleting: rewards 1, 2 and 3 with ids [2] leave 1 and 3, and
    // an id that is not there changes nothing.
    Json left = Json::Array();
    for (const Json& reward : player["rewards"].Items())
        if (std::ranges::find(taken, reward["id"]) == taken.end()) left.Add(reward);
    player.Set("rewards", std::move(left));
    _players.Put(player);
    return Json::Object();
}

/// Whoever else has an account here plays; some neighbours do not yet.
Json Answers::Friends(const Question& question, const std::string& host) const {
    Json friends = Json::Array();
    const auto add = [&](const std::string& uid, const std::string& name, const char* gender, bool isAppUser) {
        // The file is looked up by its plain name, while the link needs its spaces escaped: Player
        // 12.png becomes Player%2012.png.
        const std::string picture = "avatars/" + name + ".png", address = Base::Replace(picture, " ", "%20");
        friends.Add(MakeObject({{"uid", uid},
                                {"firstName", name},
                                {"gender", gender},
                                {"picLink50x50", File(picture) ? "https://" + host + "/static/" + address : ""},
                                {"isAppUser", isAppUser}}));
    };
    for (const Json& other : _players.Others(question.Identity("platformId"))) {
        const std::string id = std::to_string(other["id"].AsInt());
        add(id, "Player " + id, "female", true);
    }
    for (const auto& [name, gender] : {std::pair("Basil", "male"), {"Clover", "female"}, {"Linden", "male"}})
        add(std::string("neighbour-") + name, name, gender, false);
    return friends;
}

Json Answers::Note(const char* file, const std::string& line) const {
    std::ofstream(_folder + "/" + file, std::ios::app) << line << '\n';
    return Json::Object();
}

/// What the game was baked with lies there without the digest that its names end in.
std::optional<std::string> Answers::File(const std::string& path) const {
    const auto read = [](const std::string& folder, const std::string& name) {
        // A name that Inside gives no path for counts as a missing file.
        const auto full = Files::Inside(folder, name);
        return full ? Files::TryRead(*full) : std::nullopt;
    };
    if (auto bytes = read(_folder + "/static", path)) return bytes;
    // tiles-ab12.bundle becomes tiles, which is sought as bundles/tiles.bundle. Without a dash
    // rfind gives npos and the whole path is kept.
    const std::string stem = path.substr(0, path.rfind('-'));
    if (!path.starts_with("Library_")) return read(_content + "/bundles", stem + ".bundle");
    // Library files lie there packed: Library_en-ab12.json is read from Library_en.bin and
    // unpacked before it is returned.
    const auto packed = read(_content, stem + ".bin");
    return packed ? std::optional(Platform::Crypto::Gunzip(*packed)) : std::nullopt;
}

} // namespace Quillmont::Server
