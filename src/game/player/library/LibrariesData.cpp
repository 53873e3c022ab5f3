#include "game/player/library/LibrariesData.h"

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

std::shared_ptr<LibrariesData> LibrariesData::TryParse(std::string text) {
    const auto json = Base::Json::TryParse(text);
    std::string().swap(text); // a document is big: its words need not lie in memory three times
    if (!json || !json->IsObject()) return nullptr;
    auto document = std::make_shared<LibrariesData>();
    Base::JsonFields fields = Base::JsonFields::Reader(*json);
    document->Fields(fields);
    return document;
}

void LibrariesData::Fields(Base::JsonFields& f) {
    BaseLibrariesData::Fields(f);
    f("abId", abId)("overrideLibrary", overrideLibrary)("abTrack", abTrack);
}

} // namespace Quillmont::Game
