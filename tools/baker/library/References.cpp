/*
 * Tells from the place of a field in a record whether its number stands for another record, and of
 * which library. ForEachField walks a record and gives its visitor a path for each number and
 * text; FindReference takes such a path, compares it with the table from the top and stops at the
 * first row that fits. A row fits by whole keys at the end of the path, so a short one such as
 * "hardness" fits in any library and at any depth. A new row has to stand above shorter ones that
 * would fit the same path.
 */
#include "baker/library/References.h"
#include <algorithm>

namespace Quillmont::Bake {
namespace {

/// The first that fits counts, so what says more stands first.
constexpr Reference REFERENCES[] = {
    // drops and prices, wherever they stand
    {"currencyID", "currency"},
    {"boostID", "boost"},
    {"decorSkin.decor", "decorSkins"},
    {"decorID", "decorSkins"},
    {"wardrobeSkin.wardrobe", "npcSkins"},
    {"wardrobeID", "npcSkins"},
    // targeting
    {"data.decorSkin", "decorSkins", true},
    {"decorSkins.decorSkin", "decorSkins"},
    {"quest.startQuest", "quest", true},
    {"data.npcSkinUnavailable", "npcSkins", true},
    {"data.activeBattlePass", "battlepass", true},
    {"bpTimeLeft.battlePass", "battlepass", true},
    {"bpLevel.battlePass", "battlepass", true},
    {"boughtBankId", "bank", true},
    {"notBoughtBankId", "bank", true},
    // the story
    {"quest.bundle", "bundle", true},
    {"quest.decor", "decor", true},
    {"quest.makeup", "npcSkins"},
    {"stepDialog.dialog", "dialog", true},
    {"questRange.drop", "questDrop", true},
    {"quests.questId", "quest"},
    {"quests.requirements", "quest"},
    {"questChapter.quest", "questRange"},
    {"questChapter.drop", "questDrop"},
    {"questChapter.bundle", "bundle"},
    {"questChapter.location", "location"},
    {"guestCharacters.npc", "npc"},
    {"removeAfterQuest", "quest"},
    {"members.npc", "npc"},
    {"phrases.npc", "npc"},
    // places, things and people
    {"location.npc", "npc"},
    {"location.bundle", "bundle"},
    {"room.quest", "quest", true},
    {"room.location", "location"},
    {"initialStateBundleId", "bundle", true},
    {"decor.room", "room"},
    {"decorSkins.decorId", "decor"},
    {"decorSkins.bundleId", "bundle"},
    {"npc.bundle", "bundle"},
    {"npc.trashIdleQuest", "quest", true},
    {"conflictsWith", "npcBodyPart"},
    {"npcSkins.npcBodyPart", "npcBodyPart"},
    {"npcSkins.npc", "npc", true},
    {"npcSkins.bundle", "bundle"},
    {"avatars.uiBundle", "bundle"},
    {"avatars.skin", "npcSkins", true},
    // levels
    {"hardness", "levelHardness"},
    {"background", "bundle", true},
    // the shop
    {"bank.type", "bankType", true},
    {"bank.bundle", "bundle", true},
    {"linkBattlePass", "battlepass", true},
    {"linkBattlePassSecond", "battlepass", true},
    {"bankType.incompatibility", "bankType"},
    {"bankTypeGroup.bankTypeGroup", "bankType"},
    {"market.bundle", "bundle", true},
    // battle passes
    {"battlepass.firstEdition", "battlepass", true},
    {"battlepass.priceUnlock", "bank"},
    {"battlepass.uiBundle", "bundle"},
    {"battlepass.artBundle", "bundle"},
    {"battlepass.priorityDecor", "decorSkins"},
    {"battlepass.centralDecor", "decor", true},
    // events
    {"event.uiBundle", "bundle", true},
    {"event.artBundle", "bundle", true},
    {"event.incompatibility", "event"},
    {"event.centralDecor", "decor", true},
    {"event.event.dialog", "dialog", true},
    {"event.event.battlePassType", "battlepass", true},
    {"pages.stickers", "stickers"},
    {"decors.decorSkins", "decorSkins"},
    // the rest
    {"fakeMail.platformAction", "platformAction"},
    {"dailyBonusWindowBundle", "bundle", true},
    {"showMapQuestId", "quest", true},
};

// A list hands its own path on to its items, while an object adds a dot and the key: {"drop":
// [{"count": 3}]} in the library quest gives "quest.drop.count". Items of one list therefore share
// one path.
void Walk(const std::string& path, Base::Json& value, const VisitField& visit) {
    for (Base::Json& item : value.Items()) Walk(path, item, visit);
    for (auto& [key, member] : value.Members()) Walk(path + "." + key, member, visit);
    // The visitor gets the value itself and not a copy, so it may replace it on the spot. True,
    // false and null are passed over.
    if (value.IsNumber() || value.IsText()) visit(path, value);
}

} // namespace

void ForEachField(std::string_view library, Base::Json& record, const VisitField& visit) {
    Walk(std::string(library), record, visit);
}

bool IsField(std::string_view path, std::string_view field) {
    if (!path.ends_with(field)) return false;
    // The match has to begin at a key. For "decorSkins.decorId" and "decorId" this is 18 - 7 = 11,
    // and the character before it is the dot; "mydecorId" would be turned down. Case counts, so
    // "decorID" does not fit here.
    const std::size_t before = path.size() - field.size();
    return before == 0 || path[before - 1] == '.';
}

// The answer points into the constant table: it stays valid for the whole run and nobody has to
// free it. "quest.before.stepDialog.dialog" ends up at the row "stepDialog.dialog", which means a
// dialog or, for 0, none.
const Reference* FindReference(std::string_view path) {
    const auto* const found =
        std::ranges::find_if(REFERENCES, [path](const Reference& reference) { return IsField(path, reference.field); });
    return found == std::end(REFERENCES) ? nullptr : found;
}

} // namespace Quillmont::Bake
