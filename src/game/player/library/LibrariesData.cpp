/*
 * Binds the keys of the library document to typed members and reads a whole document from text.
 * The constructor registers the lists and single values by key, Fields adds the three plain ones,
 * and TryParse feeds both from the text, one top-level member at a time.
 */
#include "game/player/library/LibrariesData.h"
#include "base/JsonMembers.h"

namespace Quillmont::Game {

LibrariesData::LibrariesData() {
    Member("advTargeting", advTargeting);
    Member("bank", bank);
    Member("bankType", bankType);
    Member("battlepass", battlepass);
    Member("boost", boost);
    Member("bundle", bundle);
    Member("control", control);
    Member("currency", currency);
    Member("daily", daily);
    Member("decor", decor);
    Member("decorSkins", decorSkins);
    Member("decorType", decorType);
    Member("dialog", dialog);
    Member("eventLevel", eventLevel);
    Member("fakeMail", fakeMail);
    Member("hideBoxPath", hideBoxPath);
    Member("level", level);
    Member("levelHardness", levelHardness);
    Member("locale", locale);
    Member("location", location);
    Member("market", market);
    Member("notificationMobile", notificationMobile);
    Member("npcBodyPart", npcBodyPart);
    Member("npc", npc);
    Member("npcSkins", npcSkins);
    Member("platformAction", platformAction);
    Member("quest", quest);
    Member("questChapter", questChapter);
    Member("questDrop", questDrop);
    Member("questRange", questRange);
    Member("rateWindow", rateWindow);
    Member("reward", reward);
    Member("room", room);
    Member("bots", bots);
    Member("avatars", avatars);
    Member("botNames", botNames);
    Member("tutorialStep", tutorialStep);
    Member("event", event);
    Member("stickers", stickers);
    Member("bankTypeGroup", bankTypeGroup);
}

// Wraps each top-level member in an object of its own and runs the usual Fields over it. This
// relies on Fields leaving members alone whose key is absent, or a later key would wipe an earlier
// one.
std::shared_ptr<LibrariesData> LibrariesData::TryParse(std::string_view text) {
    auto document = std::make_shared<LibrariesData>();
    const auto onMember = [&](const std::string& key, Base::Json value) {
        Base::Json json = Base::Json::Object();
        json.Set(key, std::move(value));
        Base::JsonFields fields = Base::JsonFields::Reader(json);
        document->Fields(fields);
    };
    try {
        Base::ParseJsonMembers(text, onMember);
        return document;
    } catch (const Base::JsonError&) {
        // What was read before the error is dropped with the document, so callers get a full one
        // or null. Exceptions of other types pass through.
        return nullptr;
    }
}

void LibrariesData::Fields(Base::JsonFields& f) {
    BaseLibrariesData::Fields(f);
    f("abId", abId)("overrideLibrary", overrideLibrary)("abTrack", abTrack);
}

} // namespace Quillmont::Game
