/*
 * Declares a dialog as a list of members and a list of phrases, each of which names its speaker by
 * number, and the library that holds such dialogs. The library turns validation on and supplies
 * the test for a single dialog.
 */
#pragma once
#include "core/library/Library.h"

namespace Quillmont::Game {

struct DialogLibItem final : Core::BaseLibItem {
    static constexpr std::string_view DIALOGUE_TYPE_COMMON = "common", DIALOGUE_TYPE_SMS = "sms",
                                      DIALOGUE_TYPE_BUBBLE = "bubble";
    struct Members {
        int npc = 0;
        std::string side; ///< "rightFirst" or "leftFirst"
        void Fields(Base::JsonFields& f);
    };
    struct Phrases {
        std::vector<std::string> text; ///< one of them is said
        int npc = 0;                   ///< who says it
        std::string emotion;
        void Fields(Base::JsonFields& f);
    };

    std::string name;
    std::string type;
    std::vector<Members> members;
    std::vector<Phrases> phrases;

    void Fields(Base::JsonFields& f);
};

class DialogLibrary final : public Core::BaseItemListLibrary<DialogLibrary, DialogLibItem> {
public:
    DialogLibrary();

protected:
    bool SupportsValidation() const override { return true; }
    // Returns false when a phrase holds an empty text; the dialog itself is not changed.
    bool TestItemIsValid(DialogLibItem& dialog) override;
};

} // namespace Quillmont::Game
