/*
 * Reads dialogs with their members and phrases from JSON, and checks each dialog for phrase texts
 * that are empty.
 */
#include "game/player/library/DialogLibrary.h"
#include "core/logging/Debug.h"

namespace Quillmont::Game {

void DialogLibItem::Members::Fields(Base::JsonFields& f) { f("npc", npc)("side", side); }
void DialogLibItem::Phrases::Fields(Base::JsonFields& f) { f("text", text)("npc", npc)("emotion", emotion); }

DialogLibrary::DialogLibrary() : BaseItemListLibrary("dialog", false) {}

void DialogLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("name", name)("type", type)("members", members)("phrases", phrases);
}

// The loop goes on after the first empty text, so one pass logs each of them. A dialog without
// phrases, or a phrase without texts, passes.
bool DialogLibrary::TestItemIsValid(DialogLibItem& dialog) {
    bool isValid = true;
    for (const DialogLibItem::Phrases& phrase : dialog.phrases)
        for (const std::string& text : phrase.text) {
            if (!text.empty()) continue;
            Core::Debug::LogErrorFormat("Диалог id: {0} - пустая фраза!", dialog.id);
            isValid = false;
        }
    return isValid;
}

} // namespace Quillmont::Game
